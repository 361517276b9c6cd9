// Options for scripts in addition to the plain values of OptionInterface: graphics quality, frame rate, and which
// effects and outfits of other creatures are shown.
//
//     Lua.OptionInterface.SetGraphicsQuality(0)             -- 0 the best, 2 the quickest
//     Lua.OptionInterface.SetTargetFrameRate(30)
#pragma once

#include "client/Common.h"

namespace client {

class QualityOptions {
public:
    static void InitGraphicsQuality(int graphicsQuality);
    // Sets the level of graphics quality, also for existing objects.
    static void SetGraphicsQuality(int graphicsQuality);
    static void SetQualitySettingLevel(int index, bool applyExpensiveChanges);
    static void SetTemperatureSettings(int index);
    static void SetTargetFrameRate(int frameRate);
    static int GetTargetFrameRate(int& realFrameRate);
    static void SetShaderKeyword(const std::string& name, bool flag);

    static void OtherCullRules_SetEnableEffectRuleEntityType(const std::vector<int>& types);
    static void OtherCullRules_SetEnableEffectRuleMonsterType(const std::vector<int>& types);
    static void OtherCullRules_SetDisableEffectRuleMonsterTypeID(const std::vector<int>& types);
    static void OtherCullRules_ApplyEffectRule(bool enable);
    static void OtherCullRules_ApplyOutfitRule(const std::vector<int>& parts, bool refresh);

    static void SetAssetCacheParam(int index, float cullTime, float tickTime, int cacheMax);
    static void SetMapManagerOptions(float VisibleCheckEnterInterval, float VisibleCheckLeaveInterval);
    static void DynamicResolutionManager_SetResizeBuffers(float scale);
    static bool DynamicResolutionManager_GetLatestTimings(double& gpuFrameTime, double& cpuFrameTime);

    // ---- measuring the frame rate. Without a PerformanceInterface, nothing is measured.
    static void PerformanceInterface_Enable(bool flag, int uppdateCheckFrameCount, float sampleFPSAfterResumeDelay);
    static void PerformanceInterface_ResetFPSCounter();
    static int PerformanceInterface_GetFrameTimeCounter(double& averageFPS, double& averageUnscaledDeltaTime);

    BOOST_DESCRIBE_CLASS(QualityOptions, (),
                         (InitGraphicsQuality, SetGraphicsQuality, SetQualitySettingLevel, SetTemperatureSettings,
                          SetTargetFrameRate, GetTargetFrameRate, SetShaderKeyword,
                          OtherCullRules_SetEnableEffectRuleEntityType, OtherCullRules_SetEnableEffectRuleMonsterType,
                          OtherCullRules_SetDisableEffectRuleMonsterTypeID, OtherCullRules_ApplyEffectRule,
                          OtherCullRules_ApplyOutfitRule, SetAssetCacheParam, SetMapManagerOptions,
                          DynamicResolutionManager_SetResizeBuffers, DynamicResolutionManager_GetLatestTimings,
                          PerformanceInterface_Enable, PerformanceInterface_ResetFPSCounter,
                          PerformanceInterface_GetFrameTimeCounter),
                         (), ())
};

}  // namespace client
