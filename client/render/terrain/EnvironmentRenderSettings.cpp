#include "client/render/terrain/EnvironmentRenderSettings.h"

namespace client {

void EnvironmentRenderSettings::Apply() const {
    RenderSettings& now = RenderSettings::active();
    now.customReflection = customReflection;
    now.defaultReflectionMode = defaultReflectionMode;
    now.ambientLight = ambientLight;
    now.ambientGroundColor = ambientGroundColor;
    now.ambientEquatorColor = ambientEquatorColor;
    now.ambientSkyColor = ambientSkyColor;
    now.ambientMode = ambientMode;
}

EnvironmentRenderSettings EnvironmentRenderSettings::OfScene() {
    const RenderSettings& now = RenderSettings::active();
    return {now.customReflection,    now.defaultReflectionMode, now.ambientLight, now.ambientGroundColor,
            now.ambientEquatorColor, now.ambientSkyColor,       now.ambientMode};
}

void EnvironmentRenderSettingProfile::Apply(Light* mainLight) const {
    if (mainLight) mainLight->intensity = mainLightintensity;
    sceneEnvironmentRenderSettings.Apply();
}
void EnvironmentRenderSettingProfile::LoadFromScene(const Light* mainLight) {
    if (mainLight) mainLightintensity = mainLight->intensity;
    sceneEnvironmentRenderSettings = EnvironmentRenderSettings::OfScene();
}

void EnvironmentRenderSettingBriskBehaviour::Start() {
    if (!environmentRenderSettingProfile) return;
    before_ = EnvironmentRenderSettings::OfScene();
    environmentRenderSettingProfile->Apply(mainLight.get());
}
// Unless others have changed it since.
void EnvironmentRenderSettingBriskBehaviour::OnDestroy() {
    if (before_ &&
        EnvironmentRenderSettings::OfScene() == environmentRenderSettingProfile->sceneEnvironmentRenderSettings)
        before_->Apply();
}

}  // namespace client
