#include "client/gamestate/trees/PlayEffectTasks.h"

#include "client/actor/slots/AttachmentBehavior.h"
#include "client/assets/bundles/AssetBundleNameLOD.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/effects/play/IEffectManager.h"
#include "engine/core/Time.h"

namespace client {

EffectObject* PlayEffectBase::Play() {
    EffectObject* effect = nullptr;
    if (!IsPlayable(lowestLOD) || !EffectSystemLocator::effectManager->PlayEffect(
                                      effect, EffectID.As<int>(), AssetBundleNameLOD::MaxIfNone(EffectLODLevel)))
        return nullptr;
    EffectHandle = effect->Handle();
    return effect;
}

EffectObjectBase* PlayEffectBase::Running() const {
    const int handle = EffectHandle.As<int>();
    return handle != 0 ? EffectSystemLocator::effectManager->FindEffect(handle) : nullptr;
}

void PlayEffectBase::Begin() {
    RemoveTimePassed = 0;
    if (EffectObject* effect = Play()) effect->transform().SetPosition(Position.As<Vec3>());
}

TaskStatus PlayEffectBase::Tick() {
    if (DelayRemoveTime <= 0) return TaskStatus::Success;
    RemoveTimePassed += Time::delta();
    if (RemoveTimePassed <= DelayRemoveTime) return TaskStatus::Running;
    if (EffectObjectBase* effect = Running()) effect->RequestSleep(false);
    return TaskStatus::Success;
}

void PlayEffectBase::TreeEnd() {
    EffectObjectBase* effect = RemoveWhenComplete ? Running() : nullptr;
    if (effect) effect->RequestSleep(false);
}

// ---- playing effects on objects

Transform* PlayEffectOnGameObject::FindParent(SceneObject& target) const {
    const auto name = EffectHPName.As<std::string>();
    return name.empty() ? &target.transform() : target.transform().Find(name);
}

Transform* PlayEffectOnHPNode::FindParent(SceneObject& target) const {
    const auto* body = target.GetComponent<AttachmentBehavior>();
    Transform* node = nullptr;
    const auto name = EffectHPName.As<std::string>();
    return !name.empty() && body && body->GetHardPoint(name, node) ? node : &target.transform();
}

void PlayEffectOnGameObject::Begin() {
    RemoveTimePassed = 0;
    EffectObject* effect = Play();
    if (!effect) return;
    const Vec3 position = Position.As<Vec3>();
    if (position != Vec3()) effect->transform().SetPosition(position);
    if (Transform* parent = FindParent(DefaultObject(InputGameObject)))
        effect->transform().SetParent(parent, Placement::Local);
}

void PlayEffectOnSelfActor::TreeEnd() {
    PlayEffectBase::TreeEnd();
    EffectObjectBase* effect = UnFollowParentWhenComplete ? Running() : nullptr;
    if (!effect) return;
    if (FollowParent)
        effect->DetachMovement();
    else
        EffectSystemLocator::effectManager->Detaching(effect->transform());
}

}  // namespace client
