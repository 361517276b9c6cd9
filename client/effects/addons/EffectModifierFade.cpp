#include "client/effects/addons/EffectModifierFade.h"

#include "engine/core/Time.h"
#include "engine/render/Material.h"

namespace client {

void EffectModifierFadeBase::Awake() {
    for (Renderer* renderer : sceneObject().GetComponentsInChildren<Renderer>()) {
        Faded& faded = m_MaterialColorInfoList.emplace_back();
        faded.renderer = renderer;
        const Material* material = renderer->sharedMaterial();
        for (const char* name : {"_Color", "_TintColor"})
            if (material && material->HasProperty(name)) faded.nameId = PropertyId(name);
        if (!faded.nameId) continue;
        faded.endColor = material->GetColor(faded.nameId);
        faded.startColor = faded.endColor;
        faded.startColor.a = 0;
        if (!(faded.endColor.a > 0)) faded.startColor = Color::black;
    }
    SetEnabled(false);
}

void EffectModifierFadeBase::UpdateRender(float t) {
    static PropertyBlock block;
    for (const Faded& faded : m_MaterialColorInfoList) {
        if (!faded.nameId || !faded.renderer) continue;
        faded.renderer->GetPropertyBlock(block);
        block.SetColor(faded.nameId, Lerp(faded.startColor, faded.endColor, t));
        faded.renderer->SetPropertyBlock(&block);
    }
}
void EffectModifierFadeBase::ShowRenderers(bool show) {
    for (const Faded& faded : m_MaterialColorInfoList)
        if (faded.renderer) faded.renderer->SetEnabled(show);
}

void EffectModifierFade::Play(int flag) {
    if (enabled()) return;
    m_IsFadeOut = flag == 0;
    SetEnabled(true);
}
void EffectModifierFade::OnEnable() {
    m_TimePassed = 0;
    if (!m_IsFadeOut && m_ChangeRenderer) OnRenderersShow();
}
void EffectModifierFade::LateUpdate() {
    m_TimePassed += Time::delta();
    if (m_TimePassed <= m_Duration) {
        const float share = Share(m_TimePassed, m_Duration);
        return UpdateRender(m_IsFadeOut ? 1 - share : share);
    }
    UpdateRender(m_IsFadeOut ? 0 : 1);
    SetEnabled(false);
    if (m_IsFadeOut && m_ChangeRenderer) OnRenderersHide();
}

void EffectModifierFadeLoop::Play(int) {
    if (enabled()) return;
    SetEnabled(true);
    if (fadeState == FadeState::HIDE) Enter(FadeState::SHOW);
}
void EffectModifierFadeLoop::Enter(FadeState state) {
    if (state == FadeState::HIDE) OnRenderersHide();
    if (fadeState == FadeState::HIDE) OnRenderersShow();
    if (state == FadeState::SHOW) UpdateRender(1);
    if (state == FadeState::APPEAR) UpdateRender(0);
    fadeState = state;
    m_TimePassed = 0;
}
void EffectModifierFadeLoop::LateUpdate() {
    using enum FadeState;
    struct Phase {
        float seconds;
        FadeState next;
    };
    const Phase phases[] = {
        {0, NONE}, {appearTime, SHOW}, {showTime, DISAPPEAR}, {disappearTime, HIDE}, {hideTime, APPEAR}};
    const Phase& phase = phases[int(fadeState)];
    if (fadeState == NONE) return;
    m_TimePassed += Time::delta();
    if (m_TimePassed > phase.seconds) return Enter(phase.next);
    // Fading out uses the duration of fading in, too; `disappearTime` only decides when the phase ends.
    if (fadeState == APPEAR) UpdateRender(Share(m_TimePassed, appearTime));
    if (fadeState == DISAPPEAR) UpdateRender(1 - Share(m_TimePassed, appearTime));
}

}  // namespace client
