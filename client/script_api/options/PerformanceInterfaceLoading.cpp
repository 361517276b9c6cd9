// How much may be loaded and instantiated in a frame: less at a low frame rate, more while a map loads.
#include "client/script_api/options/PerformanceInterface.h"
#include "engine/core/Time.h"
#include "engine/platform/Application.h"

namespace client {

void PerformanceInterface::CheckSwitchSetting() {
    if (!Time::IsDue(m_SwitchSettingTimePass, m_SwitchSettingInterval)) return;
    const int wished = Application::targetFrameRate == -1 ? 60 : Application::targetFrameRate;
    curretTargetFrameRate = IsFixedFrameRateMode() ? m_FixedFrameRate : wished;
    for (PerformanceSetting& tier : m_PerformanceSetting) {
        tier.frameRateBelow = tier.targetFrameRatePercent * float(curretTargetFrameRate);
        if (FPS < tier.frameRateBelow) return Apply(tier);
    }
}

int PerformanceInterface::loadAssetMaxCount() const {
    if (!m_ActivePerformanceSetting) return m_DefaultPerformanceSetting->loadAssetMaxCount();
    const LoadSetting& load = m_ActivePerformanceSetting->loadSetting;
    return m_IsLoadingScene ? load.loadMapLoadAssetMaxCount : load.gamePlayLoadAssetMaxCount;
}
static int CountOf(const InstantiateSetting& setting, bool isLoading) {
    return isLoading ? setting.loadMapInstantiateHitMaxCount : setting.gamePlayInstantiateHitMaxCount;
}
static int TimeOf(const InstantiateSetting& setting, bool isLoading) {
    return isLoading ? setting.loadMapInstantiateHitMaxTime : setting.gamePlayInstantiateHitMaxTime;
}
int PerformanceInterface::poolInstantiateMaxCount() const {
    return m_ActivePerformanceSetting ? CountOf(m_ActivePerformanceSetting->poolSetting, m_IsLoadingScene)
                                      : m_DefaultPerformanceSetting->poolInstantiateMaxCount();
}
int PerformanceInterface::poolInstantiateMaxTime() const {
    return m_ActivePerformanceSetting ? TimeOf(m_ActivePerformanceSetting->poolSetting, m_IsLoadingScene)
                                      : m_DefaultPerformanceSetting->poolInstantiateMaxTime();
}
int PerformanceInterface::gameObjectInstantiateMaxCount() const {
    return m_ActivePerformanceSetting ? CountOf(m_ActivePerformanceSetting->gameObjectSetting, m_IsLoadingScene)
                                      : m_DefaultPerformanceSetting->gameObjectInstantiateMaxCount();
}
int PerformanceInterface::gameObjectInstantiateMaxTime() const {
    return m_ActivePerformanceSetting ? TimeOf(m_ActivePerformanceSetting->gameObjectSetting, m_IsLoadingScene)
                                      : m_DefaultPerformanceSetting->gameObjectInstantiateMaxTime();
}

}  // namespace client
