#include "client/entity/looks/TweenModule.h"

#include "client/entity/creature/Creature.h"

namespace client {

static constexpr int tweenReason = 1;  // why it isn't on the ground

void TweenModule::Reset() {
    m_Owner.SetIsMoving(false);
    m_Owner.SetOnGround(true, tweenReason);
}

void TweenModule::Begin(Tween tween, bool backToGround) {
    m_MoveTweener = tween;
    tween.OnComplete([this, backToGround] {
        m_MoveTweener = {};
        m_Owner.SetIsMoving(false);
        if (backToGround) m_Owner.SetOnGround(true, tweenReason);
    });
    m_Owner.SetIsMoving(true);
}

void TweenModule::StartMoveTween(const Vec3& target, Ease ease, float moveSpeed, bool isOnGround) {
    EndMoveTween(false);
    m_MoveTweenTarget = target;
    Begin(Tweens::MoveLocal(m_Owner.transform(), target, moveSpeed).SetSpeedBased().SetEase(ease), true);
    m_Owner.SetOnGround(isOnGround, tweenReason);
}

void TweenModule::StartJumpTween(const Vec3& target, float JumpPower, int JumpTimes, Ease ease, float moveSpeed,
                                 bool forceGround) {
    EndMoveTween(false);
    m_MoveTweenTarget = target;
    const float seconds = Distance(m_Owner.GetPosition3D(), target) / moveSpeed;
    if (!(seconds > 0) || !std::isfinite(seconds)) return;
    Vec3 landing = target;
    if (forceGround) {
        m_Owner.SetOnGround(true, tweenReason);
        float ground = 0;
        if (m_Owner.DetectGround(target.x, target.z, ground)) landing.y = ground;
    }
    Begin(Tweens::Jump(m_Owner.transform(), landing, JumpPower, JumpTimes, seconds).SetEase(ease), true);
}

void TweenModule::StartSink(float SinkValue, Ease ease, float SinkSpeed) {
    EndMoveTween(false);
    const float depth = m_Owner.GetPosition3D().y - SinkValue;
    Begin(Tweens::MoveLocalAxis(m_Owner.transform(), 1, depth, SinkSpeed).SetSpeedBased().SetEase(ease), false);
    m_Owner.SetOnGround(false, tweenReason);
}

void TweenModule::EndMoveTween(bool snapToTarget) {
    if (!HasMoveTween()) return;
    std::exchange(m_MoveTweener, {}).Kill();
    if (snapToTarget) {
        if (m_Owner.Distance2DSqr(m_MoveTweenTarget) > EntityDefines::EPSILON_SQR_LOOSE)
            m_Owner.transform().SetPosition(m_MoveTweenTarget);
        m_Owner.DetectGround();
    }
    Reset();
}

float TweenModule::MoveTweenElapsedDirectionalPercentage() const {
    return HasMoveTween() ? m_MoveTweener.directionalShare() : -1;
}

}  // namespace client
