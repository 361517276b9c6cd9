#include "client/render/terrain/R4OLights.h"

#include "client/frame/GameFrame.h"
#include "client/render/terrain/BillboardConstraintLateUpdate.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Light.h"

namespace client {

void R4OSunLightDirection::FindLight() {
    if (R4OLight* sun = SceneObject::FindComponent<R4OLight>())
        m_TargetLight = &sun->transform();
    else if (Light* light = SceneObject::FindComponent<Light>())
        m_TargetLight = &light->transform();
}

void R4OSunLightDirection::Update() {
    if (!m_TargetLight) return;
    transform().SetPosition(m_TargetLight->position());
    transform().SetRotation(m_TargetLight->rotation());
}

void R4OLightScaler::Scale() {
    for (Light* light : sceneObject().GetComponentsInChildren<Light>(true)) {
        auto* first = light->GetComponent<R4OScaleInfo>();
        if (!first) (first = &light->sceneObject().AddComponent<R4OScaleInfo>())->lightRange = light->range;
        if (first->intensity < 0) first->intensity = light->intensity;
        if (light->lightType == LightType::Directional) continue;
        light->range = first->lightRange * scaleFactor;
        light->intensity = first->intensity * intensityScaleFactor;
    }
}

void R4OPostProcessVolume::Start() {
    if (!GameFrame::isPlaying) return;
    SetQuality(R4OQualityGlobalSettings::currentSetting().postEffectIndex());
    R4OQualityGlobalSettings::onQualitySettingsChange.Add({this, &R4OPostProcessVolume::OnQualitySettingsChange});
}
void R4OPostProcessVolume::OnDestroy() {
    R4OQualityGlobalSettings::onQualitySettingsChange.Remove({this, &R4OPostProcessVolume::OnQualitySettingsChange});
}

void R4OPostProcessVolume::SetQuality(int index) {
    if (m_CurrentIndex == index) return;
    m_CurrentIndex = index;
    const std::vector<Ref<SceneObject>> volumes = m_PostProcessVolume;
    for (size_t i = 0; i < volumes.size(); ++i)
        if (volumes[i]) volumes[i]->SetActive(int(i) == index);
}

}  // namespace client
