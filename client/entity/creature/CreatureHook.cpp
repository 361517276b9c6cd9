#include "client/entity/creature/CreatureHook.h"

#include "client/gamestate/input/PlayerAvatarControl.h"

namespace client {

std::vector<Ref<TransformHook>> CreatureHook::Points() const {
    const Transform* body = owner->thisTransform();
    if (!body) return {};
    auto points = body->sceneObject().GetComponentsInChildren<TransformHook>();
    return {points.begin(), points.end()};
}

void CreatureHook::RunAction(int actionID) {
    if (actionID != 0) owner->CommandAny(actionID, 0);
}

bool CreatureHook::Hook(int srcActionID, ICreature& dst, int dstActionID, const std::string& HP) {
    return owner->hasActor() && enabled() && Hook_Impl(srcActionID, dst, HP);
}

bool CreatureHook::Hook_Impl(int srcActionID, ICreature& dst, const std::string& HP) {
    if (&dst == PlayerAvatarControl::playerAvatar()) owner->SetDontCullFlag(DontCullFlag::DontCullHook, true);
    const std::vector<Ref<TransformHook>> points = Points();
    auto last = std::find_if(points.rbegin(), points.rend(), [&](auto& point) { return point->name() == HP; });
    if (last == points.rend()) return false;
    RunAction(srcActionID);
    if (!*last) return false;
    TransformHook& point = **last;
    m_ChildCreatureID.insert(dst.objectLookupID);
    point.SetTargetNode(dst.thisTransform());
    point.targetNodeID = dst.objectLookupID;
    dst.OnHook(point, *owner);
    return true;
}

bool CreatureHook::TryHook(const std::string& HP, const WaitHook& waitHook) {
    ICreature* dst = waitHook.dstPtr ? waitHook.dstPtr->rawObject() : nullptr;
    return !dst || Hook_Impl(waitHook.srcActionID, *dst, HP);
}

bool CreatureHook::UnHook(const std::string& HP, int srcActionID, int dstActionID) {
    if (m_ChildCreatureID.empty()) return false;
    RunAction(srcActionID);
    const std::vector<Ref<TransformHook>> points = Points();
    auto first = std::find_if(points.begin(), points.end(), [&](auto& point) { return point->name() == HP; });
    if (first != points.end()) UnHookChild(**first, dstActionID);
    return false;
}

void CreatureHook::UnHookChild(TransformHook& hook, int dstActionID) {
    m_ChildCreatureID.erase(hook.targetNodeID);
    Transform* node = hook.targetNode();
    if (ICreature* child = node ? node->GetComponent<ICreature>() : nullptr) {
        child->OnUnHook(*owner);
        if (dstActionID > 0)
            child->CommandAny(dstActionID, 0);
        else if (dstActionID == idle)
            child->RunAnimatorIdle();
    }
    hook.SetTargetNode(nullptr);
    hook.targetNodeID = 0;
}

void CreatureHook::UnHookAll(int srcActionID, int dstActionID) {
    if (m_ChildCreatureID.empty()) return;
    RunAction(srcActionID);
    for (const Ref<TransformHook>& point : Points())
        if (point) UnHookChild(*point, dstActionID);
    m_ChildCreatureID.clear();
}

void CreatureHook::ShowChildren(bool visible) {
    for (int id : std::vector<int>(m_ChildCreatureID.begin(), m_ChildCreatureID.end()))
        if (ICreature * child; ICreature::sLookup().Get(id, child)) child->SetRendererLayerVisible(visible, true);
}

}  // namespace client
