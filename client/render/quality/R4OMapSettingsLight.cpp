// A map's fog, which ends nearer on weak devices, and its key light.
#include "client/render/quality/R4OMapSettings.h"
#include "client/render/quality/R4OQualityGlobalSettings.h"
#include "client/render/terrain/BillboardConstraintLateUpdate.h"
#include "engine/core/Scene.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Light.h"

namespace client {

// ---- the fog

void R4OMapSettings::SetupRenderSettings(bool onExport) {
    // Both entries are the same scene when the map's own scene is active. The second pass is then
    // skipped, or with `onExport` stores the same values again.
    for (const Scene* scene : {sceneObject().scene(), &Scenes::active()}) {
        // A remembered value has to stay, because ResetFogSettings writes scaled distances back
        // into the scene. Remembering those would scale them twice: 100 at a rate of 0.5 becomes
        // 50, and then 25.
        if (fogSettings.contains(scene->name()) && !onExport) continue;
        const RenderSettings& now = RenderSettings::Of(*scene);
        fogSettings[scene->name()] = {now.fog.own(),        now.fogMode.own(),          now.fogColor.own(),
                                      now.fogDensity.own(), now.fogStartDistance.own(), now.fogEndDistance.own()};
    }
}

void R4OMapSettings::ApplyRenderSettings() {
    if (!useEnvironmentRenderSettingProfile) return;
    // The profile goes first, so the remembered fog set by ResetFogSettings has the last word.
    if (m_EnvironmentRenderSettingProfile) m_EnvironmentRenderSettingProfile->Apply(m_KeyLight.get());
    ResetFogSettings();
}

void R4OMapSettings::ResetFogSettings() {
    const float rate = R4OQualityGlobalSettings::currentSetting().fogDistanceRate;
    // The distances are always computed from the remembered values, so repeated calls do not add
    // up. Scenes that are no longer found are skipped, and the density is not scaled.
    for (const auto& [name, fog] : fogSettings)
        if (const Scene* scene = Scenes::Find(name))
            RenderSettings::Of(*scene).fogParts() =
                std::tuple(fog.fog, fog.fogColor, fog.fogMode, fog.fogStartDistance * rate, fog.fogEndDistance * rate,
                           fog.fogDensity);
}

// ---- the key light

Light* R4OMapSettings::FindKeyLight() const {
    return dynamicLightRoot ? dynamicLightRoot->sceneObject().GetComponentInChildren<Light>() : nullptr;
}

void R4OMapSettings::EnableKeyLight(bool lightEnabled) {
    if (m_KeyLight) m_KeyLight->SetEnabled(lightEnabled);
}

// Makes the light a child of a new object that always turns to the camera. The light keeps its elevation, but no longer
// its horizontal direction.
void R4OMapSettings::TurnKeyLightToCamera() {
    if (!m_KeyLight || !keyLightAlwaysOppositToCamera) return;
    Transform& light = m_KeyLight->transform();
    // A light that already hangs below a constraint is left alone, so a second call does not nest
    // another one.
    if (light.sceneObject().GetComponentInParent<BillboardConstraintLateUpdate>(true)) return;
    SceneObject& constraint = SceneObject::Create("LightDirConstraint", light.parent());
    // The position must be copied before the light's own position is set to zero below.
    constraint.transform().SetPosition(light.position());
    constraint.AddComponent<BillboardConstraintLateUpdate>();
    // Folds the elevation into 0 to 90 degrees: 130 becomes 50, and 50 stays 50.
    const float steep = std::fmod(light.eulerAngles().x, 180.0f);
    light.SetRotation(Quat::Euler(steep > 90 ? 180 - steep : steep, 0, 0));
    light.SetPosition(Vec3::zero);
    light.SetParent(&constraint.transform(), Placement::Local);
}

}  // namespace client
