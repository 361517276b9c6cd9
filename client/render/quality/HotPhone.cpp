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

const std::vector<R4OTemperatureSettings>& R4OQualitySettingsBriskBehaviour::temperaturePresets() {
    static const std::vector<R4OTemperatureSettings> none;
    for (auto each = s_Instances.rbegin(); each != s_Instances.rend(); ++each)
        if (*each && (*each)->m_GlobalQualityAsset && !(*each)->m_GlobalQualityAsset->temperatureSettings.empty())
            return (*each)->m_GlobalQualityAsset->temperatureSettings;
    return none;
}

void R4OQualitySettingsBriskBehaviour::SetTemperatureSetting(int index) {
    const std::vector<R4OTemperatureSettings>& presets = temperaturePresets();
    if (index < 0 || size_t(index) >= presets.size()) return LogWarning("there is no temperature preset {}", index);
    R4OQualityGlobalSettings::SetTemperatureSettings(presets[size_t(index)], index);
    R4OQualityGlobalSettings::ApplyTemperatureSettings();
}

}  // namespace client
