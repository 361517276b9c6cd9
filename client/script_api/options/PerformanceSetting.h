// One tier of performance: below which share of the wished frame rate it applies, and how much loading and copying a
// frame may hold then, while a map loads and while one plays. Times are milliseconds.
#pragma once

#include "client/Common.h"

namespace client {

struct LoadSetting {
    int gamePlayLoadAssetMaxCount = 4, loadMapLoadAssetMaxCount = 8;
    BOOST_DESCRIBE_CLASS(LoadSetting, (), (gamePlayLoadAssetMaxCount, loadMapLoadAssetMaxCount), (), ())
};

struct InstantiateSetting {
    int loadMapInstantiateHitMaxCount = 4, loadMapInstantiateHitMaxTime = 1000;
    int gamePlayInstantiateHitMaxCount = 2, gamePlayInstantiateHitMaxTime = 50;
    BOOST_DESCRIBE_CLASS(InstantiateSetting, (),
                         (loadMapInstantiateHitMaxCount, loadMapInstantiateHitMaxTime, gamePlayInstantiateHitMaxCount,
                          gamePlayInstantiateHitMaxTime),
                         (), ())
};

struct SkillSetting {
    float collideEffectInterval = 0, collideEffectThursholdGlobalScale = 1;
    void Apply() const;  // tiers don't do it by themselves
    BOOST_DESCRIBE_CLASS(SkillSetting, (), (collideEffectInterval, collideEffectThursholdGlobalScale), (), ())
};

struct PerformanceSetting {
    std::string name;
    float targetFrameRatePercent = 1;
    float frameRateBelow = 0;  // what that came to last
    LoadSetting loadSetting;
    InstantiateSetting poolSetting, gameObjectSetting;
    SkillSetting skillSetting;
    BOOST_DESCRIBE_CLASS(PerformanceSetting, (),
                         (name, targetFrameRatePercent, loadSetting, poolSetting, gameObjectSetting, skillSetting), (),
                         ())
};

}  // namespace client
