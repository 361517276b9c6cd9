/*
 * Holds the tier and the temperature limits that the rest of the client reads, and pushes a tier
 * change out to the systems that depend on it. Storing a value and announcing it are separate
 * steps, so a caller has to set the tier or the limits first and apply them afterwards.
 */
#include "client/render/quality/R4OQualityGlobalSettings.h"

#include "client/effects/play/EffectSystemLocator.h"
#include "client/render/quality/R4OMapSettings.h"
#include "client/render/quality/R4OQualitySettings.h"
#include "client/render/shader/ShaderGlobals.h"
#include "client/render/water/R4OGlassPlane.h"
#include "client/render/weather/R4OEnvironmentV2.h"
#include "engine/platform/Application.h"

namespace client {

R4OQualitySettings& R4OQualityGlobalSettings::currentSetting() {
    // This fallback is one shared object, so a value written through the returned reference stays
    // in it.
    static R4OQualitySettings plain;
    return currentSetting_ ? *currentSetting_ : plain;
}

void R4OQualityGlobalSettings::SetTargetFrameRate(int frameRate) {
    Application::targetFrameRate = frameRate;
}

void R4OQualityGlobalSettings::SetTemperatureSettings(const R4OTemperatureSettings& val, int index) {
    m_TemperatureSettings = val;
    temperatureSettingIndex_ = index;
}

// Notifies the listeners and then sets the values that have no listener.
void R4OQualityGlobalSettings::ApplyCurrentSetting() {
    const R4OQualitySettings& tier = currentSetting();
    ApplyChanges(Mode::QualitySettings);
    ShaderGlobalKeywords::SetEnableSceneSpecular(tier.enableGloss);
    R4OEnvironmentV2::ShowWeather(tier.enableWeather);
    // The map reads `fogDistanceRate` from the current tier itself, so no value is passed. Without
    // a map there is no fog to rescale.
    if (R4OMapSettings* map = R4OMapSettings::Instance()) map->ResetFogSettings();
    R4OGlassPlane::globalReflectionMode = tier.glassPlaneReflectionMode;
    EffectSystemLocator::OnEffectLODChanged(tier.effectLOD(), R4OQualitySettings::maxEffectLOD);
}

}  // namespace client
