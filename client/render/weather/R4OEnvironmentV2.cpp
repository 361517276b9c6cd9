#include "client/render/weather/R4OEnvironmentV2.h"

#include "client/render/quality/R4OQualityGlobalSettings.h"
#include "engine/core/SceneObject.h"

namespace client {

void R4OEnvironmentV2::OnEnable() {
    s_Instance = this;
    values_.Release();  // so that this tint applies even if another one was set after it
    UpdateValue();
    // Applies the quality tier, which may have been chosen before this map was loaded.
    isHiddenByTier_ = !R4OQualityGlobalSettings::currentSetting().enableWeather;
    if (isHiddenByTier_) sceneObject().SetActive(false);
}

void R4OEnvironmentV2::OnDisable() {
    if (R4OQualityGlobalSettings::currentSetting().enableWeather) values_.Release();
}

// Called after each change of a quality option. Weather that a script has switched off stays off.
void R4OEnvironmentV2::ShowWeather(bool enableWeather) {
    R4OEnvironmentV2* weather = s_Instance.get();
    if (!weather || !(enableWeather ? weather->isHiddenByTier_ : weather->sceneObject().activeSelf())) return;
    weather->isHiddenByTier_ = !enableWeather;
    weather->sceneObject().SetActive(enableWeather);
}

void R4OEnvironmentV2::UpdateValue() {
    static const int ambient = PropertyId("_R4O_EnvironmentAmbientColor");
    values_.SetVector(ambient, {AmbientColor.r, AmbientColor.g, AmbientColor.b, AmbientIntensity * weatherAmbient});
}

void R4OEnvironment::OnEnable() {
    values_.SetKeyword("R4O_ENVIRONMENT", true);
    values_.SetColor("_R4O_EnvironmentAmbientColor", AmbientColor);
    values_.SetFloat("_R4O_EnvironmentAmbientIntensity", AmbientIntensity);
}

}  // namespace client
