#include "client/entity/creature/CarriedCreatures.h"

#include "client/entity/creature/Creature.h"
#include "client/frame/contracts/LocalPlayer.h"
#include "client/tables/BuffEffectTables.h"

namespace client {

// Defined here because the tables module doesn't know creatures.
bool buffconfig::Hook(ICreature& source, ICreature& destination) const {
    if (!hasHookData()) throw InvalidOperation(fmt::format("buff {} has no hook data", id));
    return source.Hook(buffJsonData->hookSrcActionID, destination, buffJsonData->hookDstActionID,
                       *buffJsonData->hookHP);
}

// Returns the points at which `carrier` can carry creatures. They are weak references, because callers run scripts
// between two points, and a script may destroy the next point.
static std::vector<Ref<TransformHook>> PointsOf(const ICreature& carrier) {
    const Transform* body = carrier.thisTransform();
    if (!body) return {};
    auto points = body->sceneObject().GetComponentsInChildren<TransformHook>();
    return {points.begin(), points.end()};
}
static void RunAction(ICreature& creature, int actionID) {
    if (actionID != 0) creature.CommandAny(actionID, 0);
}

// Returns true if `carrier` carries `other`, directly or through further creatures. Two creatures that carried each
// other would follow their own hook points for ever.
static bool Carries(const ICreature& carrier, const ICreature& other) {
    for (const Ref<TransformHook>& point : PointsOf(carrier)) {
        const Transform* node = point->targetNode();
        const ICreature* carried = node ? node->GetComponent<ICreature>() : nullptr;
        if (carried && (carried == &other || Carries(*carried, other))) return true;
    }
    return false;
}

std::set<int> CarriedCreatures::Ids(const ICreature& carrier) {
    std::set<int> ids;
    for (const Ref<TransformHook>& point : PointsOf(carrier))
        if (point->targetNode()) ids.insert(point->targetNodeID);
    return ids;
}

static void LetGo(ICreature& carrier, ICreature& child) {
    if (&child == LocalPlayer::creature()) carrier.SetDontCullFlag(DontCullFlag::DontCullHook, false);
    child.OnUnHook(carrier);
}

bool CarriedCreatures::Hook(ICreature& carrier, int srcActionID, ICreature& dst, const std::string& HP) {
    if (&dst == &carrier || Carries(dst, carrier)) return false;
    const std::vector<Ref<TransformHook>> points = PointsOf(carrier);
    auto last = std::find_if(points.rbegin(), points.rend(), [&](auto& point) { return point->name() == HP; });
    if (last == points.rend()) return false;
    RunAction(carrier, srcActionID);
    if (!*last) return false;
    TransformHook& point = **last;
    point.SetTargetNode(dst.thisTransform());
    point.targetNodeID = dst.objectLookupID;
    dst.OnHook(point, carrier);  // Leaves its former point first, which may belong to the same carrier.
    if (&dst == LocalPlayer::creature()) carrier.SetDontCullFlag(DontCullFlag::DontCullHook, true);
    point.onLostCallback = [from = carrier.objectLookupID, tell = std::move(point.onLostCallback)](
                               int id, TransformHook::LostTargetFlag why) {
        ICreature *carrier = nullptr, *lost = nullptr;
        if (id != 0 && ICreature::sLookup().Get(id, lost))
            LetGo(ICreature::sLookup().Get(from, carrier) ? *carrier : *lost, *lost);
        if (tell) tell(id, why);
    };
    return true;
}

void CarriedCreatures::UnHook(ICreature& carrier, const std::string& HP, int srcActionID, int dstActionID,
                              const ICreature* who) {
    for (const Ref<TransformHook>& point : PointsOf(carrier)) {
        if (point->name() != HP || !point->targetNode()) continue;
        if (who && point->targetNodeID != who->objectLookupID) continue;
        RunAction(carrier, srcActionID);
        if (point) UnHookChild(carrier, *point, dstActionID);
        return;
    }
}

void CarriedCreatures::UnHookChild(ICreature& carrier, TransformHook& hook, int dstActionID) {
    const int id = std::exchange(hook.targetNodeID, 0);
    Transform* node = hook.targetNode();
    hook.SetTargetNode(nullptr);
    ICreature* child = node ? node->GetComponent<ICreature>() : nullptr;
    if (!child || child->objectLookupID != id) return;
    LetGo(carrier, *child);
    if (dstActionID > 0)
        child->CommandAny(dstActionID, 0);
    else if (dstActionID == idle)
        child->RunAnimatorIdle();
}

void CarriedCreatures::UnHookAll(ICreature& carrier, int srcActionID, int dstActionID) {
    if (Ids(carrier).empty()) return;
    RunAction(carrier, srcActionID);
    for (const Ref<TransformHook>& point : PointsOf(carrier))
        if (point) UnHookChild(carrier, *point, dstActionID);
}

}  // namespace client
