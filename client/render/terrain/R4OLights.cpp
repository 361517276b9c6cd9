#include "client/render/terrain/R4OLights.h"

#include "client/frame/GameFrame.h"
#include "client/render/quality/R4OMapSettings.h"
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

// ---- the map's sun

Light* R4OMapSettings::FindKeyLight() const {
    return dynamicLightRoot ? dynamicLightRoot->sceneObject().GetComponentInChildren<Light>() : nullptr;
}
void R4OMapSettings::EnableKeyLight(bool lightEnabled) {
    if (m_KeyLight) m_KeyLight->SetEnabled(lightEnabled);
}

// Below an object that follows the camera it keeps only how steeply it falls.
void R4OMapSettings::TurnKeyLightToCamera() {
    if (!m_KeyLight || !keyLightAlwaysOppositToCamera) return;
    Transform& light = m_KeyLight->transform();
    if (light.sceneObject().GetComponentInParent<BillboardConstraintLateUpdate>(true)) return;
    SceneObject& constraint = SceneObject::Create("LightDirConstraint", light.parent());
    constraint.transform().SetPosition(light.position());
    constraint.AddComponent<BillboardConstraintLateUpdate>();
    const float steep = std::fmod(light.eulerAngles().x, 180.0f);
    light.SetRotation(Quat::Euler(steep > 90 ? 180 - steep : steep, 0, 0));
    light.SetPosition(Vec3::zero);
    light.SetParent(&constraint.transform(), Placement::Local);
}

}  // namespace client
