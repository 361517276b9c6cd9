// A map's fog, as it came and nearer on weak devices; and its sun.
#include "client/render/quality/R4OMapSettings.h"
#include "client/render/quality/R4OQualityGlobalSettings.h"
#include "client/render/terrain/BillboardConstraintLateUpdate.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Light.h"

namespace client {

// ---- the fog

void R4OMapSettings::SetupRenderSettings(bool onExport) {
    if (fogSettings && !onExport) return;
    const RenderSettings& now = RenderSettings::active();
    fogSettings = {now.fog.own(),        now.fogMode.own(),          now.fogColor.own(),
                   now.fogDensity.own(), now.fogStartDistance.own(), now.fogEndDistance.own()};
}

void R4OMapSettings::ApplyRenderSettings() {
    if (!useEnvironmentRenderSettingProfile) return;
    if (m_EnvironmentRenderSettingProfile) m_EnvironmentRenderSettingProfile->Apply(m_KeyLight.get());
    ResetFogSettings();
}

void R4OMapSettings::ResetFogSettings() {
    if (!fogSettings) return;
    const float rate = R4OQualityGlobalSettings::currentSetting().fogDistanceRate;
    RenderSettings& now = RenderSettings::active();
    now.fog = fogSettings->fog;
    now.fogMode = fogSettings->fogMode;
    now.fogColor = fogSettings->fogColor;
    now.fogDensity = fogSettings->fogDensity;
    now.fogStartDistance = fogSettings->fogStartDistance * rate;
    now.fogEndDistance = fogSettings->fogEndDistance * rate;
}

// ---- the sun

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
