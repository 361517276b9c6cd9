#include "client/render/weather/RainDropRTSpace.h"

#include "client/render/quality/R4OQualityGlobalSettings.h"
#include "engine/core/Naming.h"
#include "engine/core/Time.h"
#include "engine/math/Numbers.h"
#include "engine/render/Render.h"

namespace client {

Material& RainDropRTPrefab::UpdateMaterial(float intensity) {
    static const int strength = PropertyId("_NormalStr");
    m_PostEffectMaterial->SetFloat(strength, m_RainDropNormalStr * intensity);
    return *m_PostEffectMaterial;
}

// ---- the kinds of drops

void RainDropRTSpace::Awake() {
    if (!s_Instance) {
        s_Instance = this;
        sceneObject().KeepAcrossScenes();
    }
    auto& all = s_Instance->m_RainDropRTPrefabArray;
    std::erase_if(all, [](const Ref<RainDropRTPrefab>& each) { return !each; });
    for (RainDropRTPrefab* drop : sceneObject().GetComponentsInChildren<RainDropRTPrefab>(true)) {
        drop->sceneObject().SetActive(false);
        all.emplace_back(drop);
    }
}

void RainDropRTSpace::SetActiveRainDrop(const std::string& name) {
    RainDropRTPrefab* found = nullptr;
    for (const Ref<RainDropRTPrefab>& each : m_RainDropRTPrefabArray)
        if (each && each->name() == name) found = each.get();
    Claim<Ref<RainDropRTPrefab>> before = std::move(named_);
    named_.Set(shown, found);  // a new claim, because the latest one has priority, even over that of R4ORainV2
}

void RainDropRTSpace::Show() {
    if (targetEffect) targetEffect->SetActiveRainDrop(shown.get().get());
}

void RainDropRTSpace::SetTargetEffect(RainDropPostEffect& effect) {
    targetEffect = &effect;
    if (shown.get()) Show();
}

// ---- the effect on the camera

void RainDropPostEffect::Start() {
    if (RainDropRTSpace* space = RainDropRTSpace::Instance()) space->SetTargetEffect(*this);
    SetEnabled(isVisible());
}
void RainDropPostEffect::OnEnable() {
    if (m_ActiveRainDrop) m_ActiveRainDrop->sceneObject().SetActive(true);
}
void RainDropPostEffect::OnDisable() {
    if (m_ActiveRainDrop) m_ActiveRainDrop->sceneObject().SetActive(false);
}

void RainDropPostEffect::SetActiveRainDrop(RainDropRTPrefab* drop) {
    if (m_ActiveRainDrop && m_ActiveRainDrop.get() != drop) m_ActiveRainDrop->sceneObject().SetActive(false);
    m_ActiveRainDrop = drop;
    if (!m_RainDropPostEffectControl) {
        m_RainDropPostEffectControl = &sceneObject().AddComponent<RainDropPostEffectControl>();
        m_RainDropPostEffectControl->m_Owner = this;
    }
    m_RainDropPostEffectControl->SetEnabled(drop);
    if (!drop) {
        m_RainDropIntensity = 0;
        return SetEnabled(false);
    }
    if (!drop->m_HasIntensityCurve && m_RainDropIntensity == 0) m_RainDropIntensity = 1;
    m_RenderTexture = MakeAsset<RenderTexture>(std::max(1, ToInt(float(Render::screenWidth()) * m_RainDropRTScale)),
                                               std::max(1, ToInt(float(Render::screenHeight()) * m_RainDropRTScale)));
    const int layer = std::max(0, Layers::Number(m_RainDropRTLayerName));
    if (drop->m_RainDropRTCamera) {
        drop->m_RainDropRTCamera->cullingMask = 1 << layer;
        drop->m_RainDropRTCamera->SetTargetTexture(m_RenderTexture.get());
    }
    if (drop->m_RainDropRTParticleSystem)
        for (Renderer* each : drop->m_RainDropRTParticleSystem->sceneObject().GetComponentsInChildren<Renderer>(true))
            each->sceneObject().SetLayer(layer);
    if (drop->m_PostEffectMaterial) drop->m_PostEffectMaterial->SetTexture("_NoiseTex", m_RenderTexture.get());
    drop->sceneObject().SetActive(activeAndEnabled());
}

bool RainDropPostEffect::isVisible() const {
    return m_ActiveRainDrop && m_ActiveRainDrop->m_PostEffectMaterial && m_RainDropIntensity >= 0.001f &&
           R4OQualityGlobalSettings::currentSetting().enableWeatherScreen;
}

void RainDropPostEffectControl::Update() {
    if (!m_Owner) return;
    if (const RainDropRTPrefab* drop = m_Owner->activeRainDrop(); drop && drop->m_HasIntensityCurve) {
        m_TimePass += Time::delta() * drop->IntensityCurveTimeScale;
        m_Owner->m_RainDropIntensity = drop->m_IntensityCurve.Evaluate(m_TimePass) * drop->IntensityCurveAmplitudeScale;
    }
    m_Owner->SetEnabled(m_Owner->isVisible());
}

void RainDropPostEffect::OnRenderImage(RenderTexture& source, RenderTexture& target) {
    if (isVisible()) Render::Blit(source, target, &m_ActiveRainDrop->UpdateMaterial(m_RainDropIntensity));
}

}  // namespace client
