#include "client/entity/creature/CreatureBody.h"

#include "client/actor/model/Actor.h"
#include "client/actor/slots/AttachmentSlot.h"
#include "client/effects/material/MaterialGroupSwitcher.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/looks/AppearModule.h"
#include "client/entity/looks/AttachNodeModule.h"
#include "client/entity/modules/ColliderModule.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/entity/settings/EntityCommonConfig.h"
#include "client/entity/stateeffects/StateEffectManager.h"

namespace client {

// ---- animations

int CreatureBody::CurrentAnimationID() const {
    return hasActor() ? actor()->CurrentAnimationID() : -1;
}
bool CreatureBody::IsAnimationIdle() const {
    return hasActor() && actor()->IsAnimationIdle();
}
int CreatureBody::CurrentAnimationPose() const {
    return hasActor() ? actor()->CurrentAnimationPose() : 0;
}
void CreatureBody::SetAnimatorSpeed(float speed) {
    if (hasActor()) actor()->SetSpeed(speed, false);
}
void CreatureBody::SwitchToBornAnimator(int index, float forceUpdateInterval) {
    if (!hasActor()) return;
    actor()->SwitchToBornAnimator(index);
    if (forceUpdateInterval >= 0) actor()->ForceUpdateAnimator(forceUpdateInterval);
}
void CreatureBody::SwitchToNormalAnimator() {
    if (hasActor()) actor()->SwitchToNormalAnimator(0);
}
void CreatureBody::SwitchToAnimator(int id, int mode) {
    if (hasActor()) actor()->SwitchToAnimator(id, mode);
}
void CreatureBody::SwitchToAnimator(const std::string& id, int mode) {
    if (hasActor()) actor()->SwitchToAnimator(id, mode);
}
void CreatureBody::RunAnimator(int animationID, bool bLeaveState, float PlaySpeed) {
    if (hasActor() && animationID >= 0) actor()->RunAnimator(animationID, bLeaveState, PlaySpeed);
}
void CreatureBody::StopAnimator() {
    if (hasActor()) actor()->StopAnimator();
}
void CreatureBody::LeaveAnimation() {
    if (hasActor()) actor()->SetLeave(true);
}
void CreatureBody::ResetAnimation() {
    if (hasActor()) actor()->ResetAnimation();
}

// Called after a change of the model, so that the new one continues the old one's animation.
void CreatureBody::ResetAnimationID() {
    if (!hasActor()) return;
    const RestoreAnimationInfo* restored = nullptr;
    const int playing = CurrentAnimationID();
    if (EntityDefines::entityCommonConfig().IsRestoreAnimationAfterChangeBody(playing, restored)) {
        SetAnimator(restored->actionID < 0 ? playing : restored->actionID, restored->actionLeave);
        actor()->ForceUpdateAnimator(restored->forceUpdateTime);
    } else if (m_DefaultAnimationID >= 1) {
        SetAnimator(m_DefaultAnimationID, false);
    } else if (IsRunningMoveCommand()) {
        SetAnimator(ActorAnimationID::walk, false);
    }
}

void CreatureBody::RefreshAnimatorParameters() {
    if (hasActor()) actor()->RefreshAnimatorParameters();
}
void CreatureBody::SetRuntimeAnimatorController(int id) {
    if (hasActor()) actor()->SetRuntimeAnimatorController(id);
}
void CreatureBody::SetAnimator(int animationID, bool leaving) {
    if (hasActor()) actor()->SetAnimator(animationID, leaving);
}
void CreatureBody::ReplaceAnimationID(int keyID, int valueID) {
    if (hasActor()) actor()->ReplaceAnimationID(keyID, valueID);
}
void CreatureBody::RemoveAnimationID(int keyID) {
    if (hasActor()) actor()->RemoveAnimationID(keyID);
}
void CreatureBody::SetClockID(const std::string& clockID) {
    if (hasActor()) actor()->SetClockID(clockID);
}

void CreatureBody::PlayAppearAnimation(int materialAnimationType, int materialType, float materialTime,
                                       int moveAnimationType, float moveSpeed, float moveTime,
                                       std::function<void()> finishCallBack) {
    appearModule()->PlayAppearAnimation({.fade = AppearAnimationType(materialAnimationType),
                                         .material = MaterialAnimationType(materialType),
                                         .move = AppearAnimationType(moveAnimationType),
                                         .fadeTime = materialTime,
                                         .moveTime = moveTime,
                                         .speed = moveSpeed},
                                        std::move(finishCallBack));
}

// ---- poses

void CreatureBody::SetAnimatorPose(int iPose, bool trigger) {
    if (hasActor()) actor()->SetAnimatorPose(iPose, trigger);
}
void CreatureBody::PushAnimatorPose(int iPose, int priority, const std::string& heightOffsetName, bool trigger) {
    if (hasActor())
        actor()->PushAnimatorPose(iPose, priority, PoseHeightOffsetScriptableObject::Named(heightOffsetName), trigger);
}
void CreatureBody::PushAnimatorPose(int iPose, int priority, const Strong<Asset>& heightOffset, bool trigger) {
    if (hasActor())
        actor()->PushAnimatorPose(iPose, priority,
                                  PoseHeightOffset(dynamic_cast<PoseHeightOffsetScriptableObject*>(heightOffset.get())),
                                  trigger);
}
void CreatureBody::PopAnimatorPose(int priority) {
    if (hasActor()) actor()->PopAnimatorPose(priority);
}
void CreatureBody::SetAnimatorHighestPriorityPose(bool trigger) {
    if (hasActor()) actor()->SetAnimatorHighestPriorityPose(trigger);
}
void CreatureBody::SetAnimatorFlag(int flag) {
    if (hasActor()) actor()->SetAnimatorFlag(flag);
}
void CreatureBody::SetAnimatorIdleID(float value) {
    if (hasActor()) actor()->SetAnimatorIdleID(value);
}

// ---- nodes

bool CreatureBody::FindNode(const std::string& name, Transform*& node, bool, bool) {
    if (name.empty()) return (node = &transform()) != nullptr;
    if (hasActor() && actor()->GetAttachmentPoint(name, node, false)) return true;
    node = transform().Find(name);
    return node != nullptr;
}
bool CreatureBody::FindBone(const std::string& name, Transform*& node, bool, bool) {
    if (name.empty()) return (node = &transform()) != nullptr;
    if (hasActor() && actor()->GetAttachmentPoint(name, node, false)) return true;
    if (attachNode()->FindNode(name, node)) return true;
    node = &transform();
    return false;
}
bool CreatureBody::FindAttachNode(const std::string& nodeName, Transform*& node) {
    return attachNode()->FindNode(nodeName, node);
}
void CreatureBody::SetPosHeightOffset(const PoseHeightOffset& heightOffset) {
    attachNode()->SetPosHeightOffset(heightOffset);
}
// Returns the node that the camera follows. It is created by the first call.
Transform* CreatureBody::cameraFollowTarget() const {
    return const_cast<CreatureBody*>(this)->attachNode()->cameraFollowTarget();
}
Vec3 CreatureBody::BillBoardPosition() const {
    const AttachNodeModule* nodes = FindModule<AttachNodeModule>();
    return nodes ? nodes->BillBoardPosition() : GetBoundTop();
}
Vec3 CreatureBody::FloatingTextPosition() const {
    const AttachNodeModule* nodes = FindModule<AttachNodeModule>();
    return nodes ? nodes->FloatingTextPosition() : GetHitMassCenter();
}
Transform* CreatureBody::ModelRoot() const {
    return hasActor() ? &actor()->modelRoot() : &transform();
}
Transform& CreatureBody::bodyTransform() const {
    engine::SceneObject* body = hasActor() ? actor()->mainAsset() : nullptr;
    return body ? body->transform() : transform();
}
float CreatureBody::GetBoundWidth() const {
    const ColliderModule* capsule = FindModule<ColliderModule>();
    return capsule ? capsule->radius() : 1;
}
float CreatureBody::GetBoundHeight() const {
    const ColliderModule* capsule = FindModule<ColliderModule>();
    return capsule ? capsule->height() : EntityDefines::characterControllerHeight;
}

// ---- materials and size

// Switches the skin of all models. Flashes, fades and the looks of buffs then change private copies of the new skin.
static void ChangeSkin(CreatureBody& body, auto change) {
    const auto forEachProxy = [&](const std::function<void(RendererProxy&)>& call) {
        for (Actor* each : {body.actor(), body.hasActor() ? body.actor()->mountActor() : nullptr})
            if (each) each->ForeachAttachment([&](AttachmentSlot& slot) { slot.GetRendererProxy(call); });
    };
    forEachProxy([](RendererProxy&) {});  // creates the proxies, which keep the original skin for the pool
    for (MaterialSwitcher* each : body.sceneObject().GetComponentsInChildren<MaterialSwitcher>()) {
        const Renderer* skin = each->mRenderer.get();
        const Materials before = skin ? skin->sharedMaterials() : Materials();
        change(*each);
        if (!skin || skin->sharedMaterials() == before) continue;
        forEachProxy([=](RendererProxy& proxy) {
            if (proxy.renderer() != skin) return;
            // The first skin of the template may differ from the model's: its table row can name another material.
            each->isChanged() ? proxy.WearSkin(skin->sharedMaterials()) : proxy.RemoveSkin();
        });
    }
    if (auto* effects = body.FindModule<StateEffectManager>()) effects->RestartMaterial();
}
void CreatureBody::SwitchMaterial(int id) {
    ChangeSkin(*this, [=](MaterialSwitcher& each) { each.Change(id); });
}
void CreatureBody::RestoreMaterial() {
    ChangeSkin(*this, [](MaterialSwitcher& each) { each.Restore(); });
}
void CreatureBody::SetModelSize(float x, float y, float z) {
    if (!hasActor()) return;
    actor()->SetModelSize_Lerp({x, y, z}, 0);  // ends a gradual size change that is still running
    actor()->modelRoot().SetLocalScale({x, y, z});
}
void CreatureBody::SetModelSize_Lerp(float x, float y, float z, float t) {
    if (hasActor()) actor()->SetModelSize_Lerp({x, y, z}, t);
}

}  // namespace client
