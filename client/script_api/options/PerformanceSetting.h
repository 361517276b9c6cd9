// One performance tier: the share of the target frame rate below which it applies, and how much may then be loaded and
// instantiated in a frame, both while a map loads and during play. Times are in milliseconds.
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
    void Apply() const;  // never called, so these values have no effect
    BOOST_DESCRIBE_CLASS(SkillSetting, (), (collideEffectInterval, collideEffectThursholdGlobalScale), (), ())
};

struct PerformanceSetting {
    std::string name;
    float targetFrameRatePercent = 1;
    // the tier is chosen below this frame rate; computed at each check from targetFrameRatePercent
    float frameRateBelow = 0;
    LoadSetting loadSetting;
    InstantiateSetting poolSetting, gameObjectSetting;
    SkillSetting skillSetting;
    BOOST_DESCRIBE_CLASS(PerformanceSetting, (),
                         (name, targetFrameRatePercent, loadSetting, poolSetting, gameObjectSetting, skillSetting), (),
                         ())
};

}  // namespace client
