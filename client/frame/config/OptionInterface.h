// Values that scripts tune while the game runs.
//
//     Lua.OptionInterface.FloatTextYOffset = 0.5
#pragma once

#include "client/Common.h"

namespace client {

class OptionInterface {
public:
    static inline float FloatTextYOffset = 0;       // lifts the texts that fly up over creatures
    static inline int qualitySettingsMaxLevel = 3;  // a quality level below it asks for reduced bundles

    static inline float SceneObject_check_canMove_range = 2;  // how far an entity's place may lie from the walkable

    BOOST_DESCRIBE_CLASS(OptionInterface, (),
                         (FloatTextYOffset, qualitySettingsMaxLevel, SceneObject_check_canMove_range), (), ())
};

}  // namespace client
