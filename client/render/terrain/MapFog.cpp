// A map's fog: as it came, and nearer on weak devices.
#include "client/render/quality/R4OMapSettings.h"
#include "client/render/quality/R4OQualityGlobalSettings.h"

namespace client {

void R4OMapSettings::SetupRenderSettings(bool onExport) {
    if (fogSettings && !onExport) return;
    const RenderSettings& now = RenderSettings::active();
    fogSettings = {now.fog, now.fogMode, now.fogColor, now.fogDensity, now.fogStartDistance, now.fogEndDistance};
}

void R4OMapSettings::ApplyRenderSettings() {
    if (!useEnvironmentRenderSettingProfile) return;
    if (m_EnvironmentRenderSettingProfile) m_EnvironmentRenderSettingProfile->Apply(m_KeyLight.get());
    ResetFogSettings();
}

void R4OMapSettings::ResetFogSettings() {
    if (!fogSettings) return;
    const float rate = R4OQualityGlobalSettings::currentSetting().fogDistanceRate;
    RenderSettings& now = RenderSettings::active();
    now.fog = fogSettings->fog;
    now.fogMode = fogSettings->fogMode;
    now.fogColor = fogSettings->fogColor;
    now.fogDensity = fogSettings->fogDensity;
    now.fogStartDistance = fogSettings->fogStartDistance * rate;
    now.fogEndDistance = fogSettings->fogEndDistance * rate;
}

}  // namespace client
