#include "client/actor/slots/FadeAnimation.h"

#include "client/actor/slots/AttachmentBehavior.h"
#include "engine/core/Time.h"

namespace client {

void FadeAnimation::Play(bool) {
    m_Begun = true;
    SetEnabled(true);
    if (m_AnimationType != AnimationType::NONE) Fade(m_AnimationType);
}

// Fetches the renderer proxies each time, because those of the model's previous use are invalid.
void FadeAnimation::Fade(AnimationType type) {
    auto* model = GetComponent<AttachmentBehavior>();
    if (!model || type == m_Running) return;
    if (!std::exchange(m_Registered, true)) model->AddAttachmentBehaviorModifier(*this);
    ResetMaterials();
    model->materials().GetRendererProxy([this](RendererProxy& proxy) {
        const bool hasAlpha = proxy.defaultMaterials()[0]->HasProperty("_Alpha");
        m_MaterialAnimation.emplace_back(
            proxy, hasAlpha ? MaterialAnimationType::Transparent : MaterialAnimationType::Fade, m_FadeShader);
    });
    for (ProxyFade& each : m_MaterialAnimation) each.Begin(type == AnimationType::Fadein ? 0 : 1);
    m_Running = type;
    m_Now = 0;
}

void FadeAnimation::Update() {
    if (!m_Begun) Play(false);
    if (m_Running == AnimationType::NONE) return;
    const bool comes = m_Running == AnimationType::Fadein;
    const float time = comes ? m_AppearTime : m_DisappearTime;
    m_Now += Time::delta();
    const float share = time > 0 ? Clamp01(m_Now / time) : 1;
    for (ProxyFade& each : m_MaterialAnimation) each.Lerp(comes ? share : 1 - share);
    if (share < 1) return;
    m_Running = AnimationType::NONE;
    if (comes) ResetMaterials();
}

void FadeAnimation::ResetMaterials() {
    for (ProxyFade& each : m_MaterialAnimation) each.End();
    m_MaterialAnimation.clear();
}
void FadeAnimation::OnDespawn() {
    ResetMaterials();
    m_Running = AnimationType::NONE;
    m_Begun = false;
}

}  // namespace client
