#include "client/actor/animation/FlowObject.h"

#include "client/effects/play/ParticleControllers.h"
#include "client/hud/HUDDisplays.h"
#include "engine/core/Time.h"

namespace client {

// ---- its lives

void FlowObject::OnCreateFromSpawnPool(PooledAsset&) {
    CacheRenderers();
    Mode = FlowMode::eDisabled;
}
void FlowObject::OnRespawnFromSpawnPool() {
    m_UpdateToVisible = false;
    m_UpdateVisibleTimePassed = 0;
    m_IsPlayerMove = m_IsVisibleAndEnabled = true;
    m_perPos = {};
    Rest();
    SetEnabled(true);
}
void FlowObject::OnDespawnToSpawnPool() {
    Unlink();
    SetVisible(true);  // for its next owner
    setFlowEffectVisibleAction = nullptr;
    Mode = FlowMode::eDisabled;
    m_Target = nullptr;
    m_Config = nullptr;
    m_ShowTime = m_HideTime = 0;
    SetEnabled(false);
    RendererGroupBehaviour::OnDespawnToSpawnPool();
}

void FlowObject::OnDestroy() {
    Unlink();
    RendererGroupBehaviour::OnDestroy();
}

void FlowObject::SetAroundInfo(const zhibaomodelconfig& config, float extraAngle) {
    m_Config = &config;
    firstAngle = float(config.InitAngle) + extraAngle;
    if (const auto& v = config.RevolvePos; v.size() >= 3) radiusVect = {v[0], v[1], v[2]};
    speedAround = float(config.RevolveVel);
    speedSelf = float(config.RotateVel);
    Mode = config.RotateVel == 0 ? FlowMode::eRotateAround : FlowMode::eRotateSelfAndAround;
    if (const auto& v = config.ModelRotate; v.size() >= 3) transform().SetLocalEulerAngles({v[0], v[1], v[2]});
    if (config.ModelScale) transform().SetLocalScale(Vec3::one * config.ModelScale[0]);
    // Its particles grow and shrink with it.
    if (auto* particles = sceneObject().GetComponentInChildren<ParticleSystemLifeController>()) {
        particles->ScaleModelType = ParticleScaling::Hierarchy;
        particles->SetScaleMode();
    }
    m_ShowTime = config.ShowTime.size() > 0 ? float(config.ShowTime[0]) * 0.001f : 0;
    m_HideTime = config.ShowTime.size() > 1 ? float(config.ShowTime[1]) * 0.001f : 0;
    Follow(firstAngle, 0);
}

// ---- shown or hidden

void FlowObject::SetVisible(bool value) {
    SetRendererEnable(value);
    if (const auto call = setFlowEffectVisibleAction) call(value);
}
void FlowObject::SetEnabledByOwner(bool value) {
    m_IsVisibleAndEnabled = value;
    SetVisible(value);
}

void FlowObject::Blink() {
    if (m_ShowTime <= 0 && m_HideTime <= 0) return;
    m_UpdateVisibleTimePassed += Time::delta();
    if (m_UpdateVisibleTimePassed <= (m_UpdateToVisible ? m_ShowTime : m_HideTime)) return;
    m_UpdateVisibleTimePassed = 0;
    if (m_IsVisibleAndEnabled) SetVisible(m_UpdateToVisible);
    m_UpdateToVisible = !m_UpdateToVisible;
}

// ---- what it says

IHUDComponent* FlowObject::Display() {
    if (!m_HudHP) m_HudHP = HUDDisplays::Link(HUDTypeID::Type2D, *this, m_HUDPrefabIndex);
    return m_HudHP.get();
}
void FlowObject::Unlink() {
    const Ref<IHUDComponent> last = std::exchange(m_HudHP, nullptr);
    if (last) last->UnlinkActor();
}

void FlowObject::SetChat(const std::string& str) {
    if (IHUDComponent* display = Display()) display->SetChat(str);
}
void FlowObject::SetChatDialogue(const std::string& str, float time) {
    if (IHUDComponent* display = Display()) display->SetChatDialogue(str, time);
}

// ---- its way

void FlowObject::LateUpdate() {
    if (m_Target) switch (Mode) {
            case FlowMode::eFollowAndRotate:
                transform().SetRotation(m_Target->rotation());
                [[fallthrough]];
            case FlowMode::eFollow:
                transform().SetPosition(m_Target->position());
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
    if (!m_Target) return;
    const Vec3 behind = Quat::AngleAxis(angle, m_Target->up()) * -m_Target->forward();
    m_MoveTarget = m_Target->position() + behind * radiusVect.x + Vec3::up * radiusVect.y;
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
    if ((m_Target->position() - m_perPos).sqrLength() >= 1e-10f) {
        m_perPos = m_Target->position();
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
