// Gives creatures what answers to the ground. Each once; a second call changes nothing.
//
//     Lua.MapEventInterface.CreateFootMarkEffectControl(handle)
#pragma once

#include "client/Common.h"

namespace client {

class MapEventInterface {
public:
    // The local player's or another's.
    static void CreateFootMarkEffectControl(int64_t handle);
    static void Create_Ground_RunEffectControl(int64_t handle);
    static void Create_Ground_EnvirSoundControl(int64_t handle);
    static void Create_Ground_FogEffectControl(int64_t handle);
    static void Create_Ground_CameraEffectControl(int64_t handle);

    BOOST_DESCRIBE_CLASS(MapEventInterface, (),
                         (CreateFootMarkEffectControl, Create_Ground_RunEffectControl, Create_Ground_EnvirSoundControl,
                          Create_Ground_FogEffectControl, Create_Ground_CameraEffectControl),
                         (), ())
};

}  // namespace client
