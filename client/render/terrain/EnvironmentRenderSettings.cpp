#include "client/render/terrain/EnvironmentRenderSettings.h"

namespace client {

EnvironmentRenderSettings EnvironmentRenderSettings::OfScene() {
    const RenderSettings& now = RenderSettings::active();
    return {now.customReflection,    now.defaultReflectionMode, now.ambientLight, now.ambientGroundColor,
            now.ambientEquatorColor, now.ambientSkyColor,       now.ambientMode};
}

void EnvironmentRenderSettingProfile::Apply(Light* mainLight) const {
    if (mainLight) mainLight->intensity = mainLightintensity;
    sceneEnvironmentRenderSettings.Apply();
}
void EnvironmentRenderSettingProfile::Apply(Light* mainLight, ProfileClaim& forAWhile) const {
    if (mainLight) forAWhile.mainLight.Set(*mainLight, mainLightintensity);
    forAWhile.scene.Set(RenderSettings::active().lightParts(), sceneEnvironmentRenderSettings.parts());
}
void EnvironmentRenderSettingProfile::LoadFromScene(const Light* mainLight) {
    if (mainLight) mainLightintensity = mainLight->intensity;
    sceneEnvironmentRenderSettings = EnvironmentRenderSettings::OfScene();
}

void EnvironmentRenderSettingBriskBehaviour::Start() {
    started_ = true;
    OnEnable();
}
void EnvironmentRenderSettingBriskBehaviour::OnEnable() {
    if (started_ && environmentRenderSettingProfile) environmentRenderSettingProfile->Apply(mainLight.get(), light_);
}

}  // namespace client
