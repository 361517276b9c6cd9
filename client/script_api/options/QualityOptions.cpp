#include "client/script_api/options/QualityOptions.h"

#include "client/assets/bundles/AssetCacheManager.h"
#include "client/entity/culling/OtherCullRules.h"
#include "client/frame/config/ApplicationDefines.h"
#include "client/frame/config/OptionInterface.h"
#include "client/render/quality/DynamicResolutionManager.h"
#include "client/render/quality/R4OQualityGlobalSettings.h"
#include "client/render/quality/R4OQualitySettingsBriskBehaviour.h"
#include "client/scene/live/SceneObjectLayerManager.h"
#include "client/script_api/options/PerformanceInterface.h"
#include "engine/platform/Application.h"
#include "engine/render/Quality.h"
#include "engine/render/Shader.h"

namespace client {

// ---- graphics quality

void QualityOptions::SetQualitySettingLevel(int index, bool applyExpensiveChanges) {
    OptionInterface::qualitySettingsLevel = std::min(index, OptionInterface::qualitySettingsMaxLevel);
    Quality::SetLevel(index);
    if (OptionInterface::forceStreamingMipmapsActive) Quality::current().streamingMipmapsActive = true;
    ApplicationDefines::ApplyAutoAntiAliasingFromGPU();
    if (auto* tiers = R4OQualitySettingsBriskBehaviour::instance()) tiers->SetQualitySetting(index);
}
void QualityOptions::SetTemperatureSettings(int index) {
    if (auto* tiers = R4OQualitySettingsBriskBehaviour::instance()) tiers->SetTemperatureSetting(index);
    SetTargetFrameRate(R4OQualityGlobalSettings::targetFrameRate);
}
void QualityOptions::SetTargetFrameRate(int frameRate) {
    R4OQualityGlobalSettings::targetFrameRate = frameRate;
    R4OQualityGlobalSettings::SetTargetFrameRate(frameRate);
}
int QualityOptions::GetTargetFrameRate(int& realFrameRate) {
    realFrameRate = Application::targetFrameRate;
    return R4OQualityGlobalSettings::targetFrameRate;
}
void QualityOptions::SetShaderKeyword(const std::string& name, bool flag) {
    flag ? Shader::EnableKeyword(name) : Shader::DisableKeyword(name);
}

// ---- effects and outfits of other creatures

void QualityOptions::OtherCullRules_SetEnableEffectRuleEntityType(const std::vector<int>& types) {
    OtherCullRules::Instance().SetEnableEffectRuleEntityType(types);
}
void QualityOptions::OtherCullRules_SetEnableEffectRuleMonsterType(const std::vector<int>& types) {
    OtherCullRules::Instance().SetEnableEffectRuleMonsterType(types);
}
void QualityOptions::OtherCullRules_SetDisableEffectRuleMonsterTypeID(const std::vector<int>& types) {
    OtherCullRules::Instance().SetDisableEffectRuleMonsterTypeID(types);
}
void QualityOptions::OtherCullRules_ApplyEffectRule(bool enable) {
    OtherCullRules::Instance().ApplyEffectRule(enable);
}
void QualityOptions::OtherCullRules_ApplyOutfitRule(const std::vector<int>& parts, bool refresh) {
    OtherCullRules::Instance().ApplyOutfitRule(parts);
}

// ---- caches and buffers

void QualityOptions::SetAssetCacheParam(int index, float cullTime, float tickTime, int cacheMax) {
    if (AssetCacheManager* cache = AssetCacheManager::Instance()) cache->m_TickTime = tickTime;
}
void QualityOptions::SetMapManagerOptions(float VisibleCheckEnterInterval, float VisibleCheckLeaveInterval) {
    SceneObjectLayerManager::s_CheckInvisibleTimeoutTimeInterval = VisibleCheckLeaveInterval;
}
void QualityOptions::DynamicResolutionManager_SetResizeBuffers(float scale) {
    if (DynamicResolutionManager* manager = DynamicResolutionManager::Instance()) manager->ResizeBuffers(scale);
}
bool QualityOptions::DynamicResolutionManager_GetLatestTimings(double& gpuFrameTime, double& cpuFrameTime) {
    gpuFrameTime = cpuFrameTime = 0;
    DynamicResolutionManager* manager = DynamicResolutionManager::Instance();
    return manager && manager->GetLatestTimings(gpuFrameTime, cpuFrameTime);
}

// ---- the frame rate

void QualityOptions::PerformanceInterface_Enable(bool flag, int uppdateCheckFrameCount, float) {
    PerformanceInterface* performance = PerformanceInterface::Instance();
    if (!performance) return;
    if (uppdateCheckFrameCount > 0) performance->m_UppdateCheckFrameCount = uppdateCheckFrameCount;
    flag ? performance->Resume() : performance->Pause();
}
void QualityOptions::PerformanceInterface_ResetFPSCounter() {
    if (PerformanceInterface* performance = PerformanceInterface::Instance()) performance->ResetFPSCounter();
}
int QualityOptions::PerformanceInterface_GetFrameTimeCounter(double& averageFPS, double& averageUnscaledDeltaTime) {
    const PerformanceInterface* performance = PerformanceInterface::Instance();
    if (!performance) return 0;
    averageFPS = performance->frameTimeCounter().averageFPS();
    averageUnscaledDeltaTime = performance->frameTimeCounter().averageUnscaledDeltaTime();
    return performance->frameTimeCounter().fpsSamplesCount();
}

}  // namespace client
