// One stage of a map's load on the loading screen: its share of the progress, and how long it is expected to take.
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
    float start = 0, end = 0;       // percent
    float guessLoadTime = 1;        // seconds
    bool followsSceneLoad = false;  // also moves with the scene that is being loaded
    BOOST_DESCRIBE_CLASS(LoadItemInfo, (), (stage, start, end, guessLoadTime, followsSceneLoad), (), ())
};

}  // namespace client
