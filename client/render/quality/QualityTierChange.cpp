// What a change of the quality tier sets, beside what listeners do by themselves.
#include "client/effects/play/EffectSystemLocator.h"
#include "client/render/quality/R4OMapSettings.h"
#include "client/render/quality/R4OQualityGlobalSettings.h"
#include "client/render/shader/ShaderGlobals.h"
#include "client/render/water/R4OGlassPlane.h"
#include "client/render/weather/R4OEnvironmentV2.h"

namespace client {

void R4OQualityGlobalSettings::ApplyCurrentSetting() {
    const R4OQualitySettings& tier = currentSetting();
    ApplyChanges(Mode::QualitySettings);
    ShaderGlobalKeywords::SetEnableSceneSpecular(tier.enableGloss);
    R4OEnvironmentV2::ShowWeather(tier.enableWeather);
    if (R4OMapSettings* map = R4OMapSettings::Instance()) map->ResetFogSettings();
    R4OGlassPlane::globalReflectionMode = tier.glassPlaneReflectionMode;
    EffectSystemLocator::OnEffectLODChanged(tier.effectLOD(), R4OQualitySettings::maxEffectLOD);
}

}  // namespace client
