// What a phone that gets hot goes without, whatever its quality tier allows.
#include "client/render/quality/R4OQualityGlobalSettings.h"
#include "client/render/quality/R4OQualitySettings.h"
#include "client/render/quality/R4OQualitySettingsBriskBehaviour.h"
#include "engine/core/Log.h"

namespace client {

using Global = R4OQualityGlobalSettings;

bool R4OQualitySettings::enablePostEffect() const {
    return m_EnablePostEffect && Global::temperatureSettings().enablePostEffect;
}
bool R4OQualitySettings::enableColorGrading() const {
    return m_EnableColorGrading && Global::temperatureSettings().enableColorGrading;
}
bool R4OQualitySettings::enableWiggle() const {
    return m_EnableWiggle && Global::temperatureSettings().enableWiggle;
}
bool R4OQualitySettings::enableProjectiveShadowMap() const {
    return m_EnableProjectiveShadowMap && Global::temperatureSettings().enableProjectiveShadowMap;
}
float R4OQualitySettings::farClipPlanePercent() const {
    return std::min(m_FarClipPlanePercent, Global::temperatureSettings().farClipPlanePercent);
}

void R4OQualityGlobalSettings::SetTemperatureSettings(const R4OTemperatureSettings& val, int index) {
    m_TemperatureSettings = val;
    temperatureSettingIndex_ = index;
}

void R4OQualitySettingsBriskBehaviour::SetTemperatureSetting(int index) {
    if (!m_GlobalQualityAsset || index < 0 || size_t(index) >= m_GlobalQualityAsset->temperatureSettings.size())
        return LogWarning("there is no temperature preset {}", index);
    R4OQualityGlobalSettings::SetTemperatureSettings(m_GlobalQualityAsset->temperatureSettings[size_t(index)], index);
    R4OQualityGlobalSettings::ApplyTemperatureSettings();
}

}  // namespace client
