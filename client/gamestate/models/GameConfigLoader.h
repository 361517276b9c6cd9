// Loads the most used tables ahead of time, one per frame, so that their first use doesn't cause a hitch:
//
//     GameConfigLoader.PreloadGameConfig()        -- scripts, while a map loads
#pragma once

#include "client/Common.h"

namespace client {

class GameConfigLoader {
public:
    static void PreloadGameConfig();

    BOOST_DESCRIBE_CLASS(GameConfigLoader, (), (PreloadGameConfig), (), ())
};

}  // namespace client
