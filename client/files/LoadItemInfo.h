// One stage of the loading screen: its share of the progress, and how long it is expected to take.
#pragma once

#include "client/Common.h"

namespace client {

struct LoadItemInfo {
    int stage = 0;
    float start = 0, end = 0;
    float guessLoadTime = 1;  // seconds
    float m_TimePassed = 0, m_LoadTime = 0;
    BOOST_DESCRIBE_CLASS(LoadItemInfo, (), (stage, start, end, guessLoadTime), (), ())
};

}  // namespace client
