#include "client/actor/animation/FlowObject.h"

#include "client/hud/HUDDisplays.h"
#include "engine/core/Time.h"

namespace client {

// ---- lifecycle

void FlowObject::OnCreateFromSpawnPool(PooledAsset&) {
    CacheRenderers();
    Mode = FlowMode::eDisabled;
}
void FlowObject::OnDestroy() {
    Unlink();
    RendererGroupBehaviour::OnDestroy();
}

// ---- visibility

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

// ---- speech bubbles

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

}  // namespace client
