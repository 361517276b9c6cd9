// One stage of a map's load on the loading screen: its share of the progress, and how long it is expected to take.
#pragma once

#include "client/Common.h"

namespace client {

struct LoadItemInfo {
    int stage = 0;
    float start = 0, end = 0;       // percent
    float guessLoadTime = 1;        // seconds
    bool followsSceneLoad = false;  // also moves with the scene that is being loaded
    BOOST_DESCRIBE_CLASS(LoadItemInfo, (), (stage, start, end, guessLoadTime, followsSceneLoad), (), ())
};

}  // namespace client
