// One stage of loading a map, as the loading screen shows it: its share of the progress bar and its expected duration.
#pragma once

#include "client/Common.h"

namespace client {

enum class LoadProgressStage {
    LoadConfig = 0,
    LoadSceneAssetBundle = 1,
    LoadScene = 2,
    LoadMapObject = 3,
    LoadEffect = 4,
    LoadTriggers = 5,
    LoadSounds = 6,
    InitR4OSettings = 7,
    AfterLoadGC = 8
};
BOOST_DESCRIBE_ENUM(LoadProgressStage, LoadConfig, LoadSceneAssetBundle, LoadScene, LoadMapObject, LoadEffect,
                    LoadTriggers, LoadSounds, InitR4OSettings, AfterLoadGC)

struct LoadItemInfo {
    LoadProgressStage stage = LoadProgressStage::LoadConfig;
    float start = 0, end = 0;       // the stage's part of the progress bar, in percent
    float guessLoadTime = 1;        // expected duration in seconds
    bool followsSceneLoad = false;  // also advances with the progress that the scene loader reports
    BOOST_DESCRIBE_CLASS(LoadItemInfo, (), (stage, start, end, guessLoadTime, followsSceneLoad), (), ())
};

}  // namespace client
