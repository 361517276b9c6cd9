// Reads the tables that play asks for most, one a frame, so that the first question to each doesn't hold up the game:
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
