#include "client/entity/looks/TweenModule.h"

#include "client/actor/animation/AppearAnimationBase.h"
#include "client/actor/model/Actor.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/creature/OffGroundReason.h"
#include "client/entity/settings/CommandDefaults.h"

namespace client {

// A model that walks in or out of view by itself doesn't count: that walk has its own end.
static bool PlaysWalk(const Creature& creature) {
    if (creature.CurrentAnimationID() != ActorAnimationID::walk) return false;
    const engine::SceneObject* body = creature.hasActor() ? creature.actor()->mainAsset() : nullptr;
    return !body || std::ranges::none_of(body->GetComponents<AppearAnimationBase>(), &AppearAnimationBase::isMoving);
}

// Ends the movement state, unless the creature really walks. If its model started the walk animation during the tween,
// because the creature counted as moving, the idle animation is played instead.
void TweenModule::StopMoving() {
    const bool walks = m_Owner.IsWalking();
    m_Owner.SetIsMoving(walks);
    if (!walks && !m_PlayedWalkBefore && PlaysWalk(m_Owner)) m_Owner.RunIdleAnimator();
}

void TweenModule::Begin(Tween tween, bool isOnGround, bool backToGround) {
    m_MoveTweener = tween;
    tween.OnComplete([this, backToGround] {
        m_MoveTweener = {};
        StopMoving();
        if (backToGround) m_Owner.SetOnGround(true, OffGroundReason::Tween);
    });
    m_PlayedWalkBefore = PlaysWalk(m_Owner);
    m_Owner.SetIsMoving(true);
    m_Owner.SetOnGround(isOnGround, OffGroundReason::Tween);
}

void TweenModule::StartMoveTween(const Vec3& target, Ease ease, float moveSpeed, bool isOnGround) {
    EndMoveTween(false);
    m_MoveTweenTarget = target;
    Begin(Tweens::MoveLocal(m_Owner.transform(), target, moveSpeed).SetSpeedBased().SetEase(ease), isOnGround, true);
}

void TweenModule::StartJumpTween(const Vec3& target, float JumpPower, int JumpTimes, Ease ease, float moveSpeed,
                                 bool forceGround) {
    EndMoveTween(false);
    m_MoveTweenTarget = target;
    const float seconds = Distance(m_Owner.GetPosition3D(), target) / moveSpeed;
    if (!(seconds > 0) || !std::isfinite(seconds)) return;
    Vec3 landing = target;
    if (forceGround) {
        m_Owner.SetOnGround(true, OffGroundReason::Tween);
        float ground = 0;
        if (m_Owner.DetectGround(target.x, target.z, ground)) landing.y = ground;
    }
    Begin(Tweens::Jump(m_Owner.transform(), landing, JumpPower, JumpTimes, seconds).SetEase(ease), false, true);
}

void TweenModule::StartSink(float SinkValue, Ease ease, float SinkSpeed) {
    EndMoveTween(false);
    m_MoveTweenTarget = m_Owner.GetPosition3D();  // if the creature is stopped, it comes up where it has sunk
    const float depth = m_MoveTweenTarget.y - SinkValue;
    Begin(Tweens::MoveLocalAxis(m_Owner.transform(), 1, depth, SinkSpeed).SetSpeedBased().SetEase(ease), false, false);
}

void TweenModule::EndMoveTween(bool snapToTarget) {
    if (!HasMoveTween()) return;
    std::exchange(m_MoveTweener, {}).Kill();
    m_Owner.SetOnGround(true, OffGroundReason::Tween);
    if (snapToTarget) {
        if (m_Owner.Distance2DSqr(m_MoveTweenTarget) > EntityDefines::EPSILON_SQR_LOOSE)
            m_Owner.transform().SetPosition(m_MoveTweenTarget);
        m_Owner.DetectGround();
    }
    StopMoving();
}

float TweenModule::MoveTweenElapsedDirectionalPercentage() const {
    return HasMoveTween() ? m_MoveTweener.directionalShare() : -1;
}

}  // namespace client
