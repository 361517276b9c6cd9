#include "client/render/weather/R4OEnvironmentV2.h"

#include "client/render/quality/R4OQualityGlobalSettings.h"
#include "engine/core/SceneObject.h"

namespace client {

void R4OEnvironmentV2::OnEnable() {
    s_Instance = this;
    values_.Release();  // so that this tint applies even if another one was set after it
    UpdateValue();
    // Applies the quality tier, which may have been chosen before this map was loaded.
    if (!R4OQualityGlobalSettings::currentSetting().enableWeather) sceneObject().SetActive(false);
}

void R4OEnvironmentV2::OnDisable() {
    if (R4OQualityGlobalSettings::currentSetting().enableWeather) values_.Release();
}

void R4OEnvironmentV2::ShowWeather(bool enableWeather) {
    if (s_Instance) s_Instance->sceneObject().SetActive(enableWeather);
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
