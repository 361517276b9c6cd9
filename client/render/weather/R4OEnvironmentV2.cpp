#include "client/render/weather/R4OEnvironmentV2.h"

#include "client/render/quality/R4OQualityGlobalSettings.h"
#include "engine/core/SceneObject.h"

namespace client {

void R4OEnvironmentV2::Awake() {
    s_Instance = this;
    UpdateValue();
    // Applies the quality tier, which may have been chosen before this map was loaded.
    if (!R4OQualityGlobalSettings::currentSetting().enableWeather) sceneObject().SetActive(false);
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
