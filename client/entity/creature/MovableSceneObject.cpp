#include "client/entity/creature/MovableSceneObject.h"

#include "client/entity/creature/OffGroundReason.h"
#include "client/entity/creature/SceneObject.h"
#include "client/entity/looks/TweenModule.h"
#include "client/entity/world/EntityDefines.h"

namespace client {

void MovableSceneObject::SetMoveSpeed(float value) {
    m_MoveSpeed = value;
    if (const auto callback = mMoveSpeedChangeCallback) callback(value);
}
void MovableSceneObject::OnMoveSpeedChange(int new_value, int old_value) {
    SetMoveSpeed(float(new_value) * EntityDefines::CMETER_TO_METER);
}

void MovableSceneObject::StopMovement() {
    EndMoveTween(false);
    SetIsMoving(false);
    SetOnGround(true, OffGroundReason::Tween);
}

// ---- settings from the template

void SceneObjectSettings::Start() {
    auto* entity = GetComponent<EntitySystem::SceneObject>();
    if (!entity) return;
    entity->sampleHeightFromTile = sampleHeightFromTile;
    entity->detectGroundXZRotationSpeed = detectGroundXZRotationSpeed;
}

// ---- tweens

void MovableSceneObject::StartMoveTween(const Vec3& target, Ease ease, float moveSpeed, bool isOnGround) {
    Module<TweenModule>()->StartMoveTween(target, ease, moveSpeed, isOnGround);
}
void MovableSceneObject::StartJumpTween(const Vec3& target, float JumpPower, int JumpTimes, Ease ease, float moveSpeed,
                                        bool forceGround) {
    Module<TweenModule>()->StartJumpTween(target, JumpPower, JumpTimes, ease, moveSpeed, forceGround);
}
void MovableSceneObject::StartSink(float SinkValue, Ease ease, float SinkSpeed) {
    Module<TweenModule>()->StartSink(SinkValue, ease, SinkSpeed);
}
void MovableSceneObject::EndMoveTween(bool snapToTarget) {
    if (TweenModule* tween = FindModule<TweenModule>()) tween->EndMoveTween(snapToTarget);
}
bool MovableSceneObject::HasMoveTween() const {
    const TweenModule* tween = FindModule<TweenModule>();
    return tween && tween->HasMoveTween();
}
float MovableSceneObject::MoveTweenElapsedDirectionalPercentage() const {
    const TweenModule* tween = FindModule<TweenModule>();
    return tween ? tween->MoveTweenElapsedDirectionalPercentage() : -1;
}

}  // namespace client
