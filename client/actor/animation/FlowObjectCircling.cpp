// The movement of an object that floats beside a creature: it stays behind the creature while the creature walks, and
// circles it after the creature has stood for a while.
#include "client/actor/animation/FlowObject.h"
#include "client/effects/play/HowEffectsEnd.h"
#include "engine/core/Time.h"

namespace client {

void FlowObject::SetAroundInfo(const zhibaomodelconfig& config, float extraAngle) {
    m_Config = &config;
    firstAngle = float(config.InitAngle) + extraAngle;
    if (const auto& v = config.RevolvePos; v.size() >= 3) radiusVect = {v[0], v[1], v[2]};
    speedAround = float(config.RevolveVel);
    speedSelf = float(config.RotateVel);
    Mode = config.RotateVel == 0 ? FlowMode::eRotateAround : FlowMode::eRotateSelfAndAround;
    if (const auto& v = config.ModelRotate; v.size() >= 3) transform().SetLocalEulerAngles({v[0], v[1], v[2]});
    if (config.ModelScale) transform().SetLocalScale(Vec3::one * config.ModelScale[0]);
    // Makes its particles scale with the object.
    if (auto* particles = sceneObject().GetComponentInChildren<ParticleSystemLifeController>()) {
        particles->ScaleModelType = ParticleScaling::Hierarchy;
        particles->SetScaleMode();
    }
    m_ShowTime = config.ShowTime.size() > 0 ? float(config.ShowTime[0]) * 0.001f : 0;
    m_HideTime = config.ShowTime.size() > 1 ? float(config.ShowTime[1]) * 0.001f : 0;
    Follow(firstAngle, 0);
}

void FlowObject::LateUpdate() {
    if (TargetTransform) switch (Mode) {
            case FlowMode::eFollowAndRotate:
                transform().SetRotation(TargetTransform->rotation());
                [[fallthrough]];
            case FlowMode::eFollow:
                transform().SetPosition(TargetTransform->position());
                break;
            case FlowMode::eRotateSelfAndAround:
                transform().Rotate({0, speedSelf * Time::delta(), 0});
                [[fallthrough]];
            case FlowMode::eRotateAround:
                RotateAround();
                break;
            default:
                break;
        }
    Blink();
}

void FlowObject::Follow(float angle, float smoothTime) {
    if (!TargetTransform) return;
    const Vec3 behind = Quat::AngleAxis(angle, TargetTransform->up()) * -TargetTransform->forward();
    m_MoveTarget = TargetTransform->position() + behind * radiusVect.x + Vec3::up * radiusVect.y;
    const bool isLost = Distance(m_preCaculatePosition, m_MoveTarget) >= 1280;
    const float time = isLost ? std::min(smoothTime, 0.02f) : smoothTime;
    constexpr float anySpeed = std::numeric_limits<float>::infinity();
    m_preCaculatePosition =
        time > 0 ? SmoothDamp(m_preCaculatePosition, m_MoveTarget, m_MoveVelocity, time, anySpeed, Time::delta())
                 : m_MoveTarget;
    transform().SetPosition(m_preCaculatePosition);
}

void FlowObject::Rest() {
    m_AroundAngle = m_AroundIntervalTime = 0;
    m_IsRotateAround = false;
}

void FlowObject::RotateAround() {
    if ((TargetTransform->position() - m_perPos).sqrLength() >= 1e-10f) {
        m_perPos = TargetTransform->position();
        m_IsPlayerMove = true;
    }
    if (m_IsPlayerMove) {
        Rest();
        Follow(firstAngle, moveSmoothTime);
        m_IsPlayerMove = Distance(transform().position(), m_MoveTarget) > moveStopDistance;
        return;
    }
    if (m_AroundIntervalTime < radiusVect.z)
        m_AroundIntervalTime += Time::delta();
    else
        m_IsRotateAround = true;
    if (!m_IsRotateAround) return;
    m_AroundAngle += speedAround * Time::delta();
    if (std::fabs(m_AroundAngle) >= 360)
        Rest();
    else
        Follow(firstAngle + m_AroundAngle, moveSmoothTime);
}

}  // namespace client
