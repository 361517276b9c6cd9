// Lets scripts make a creature react to the ground it walks on, for example with footmarks, sounds or fog. Calling a
// function again for the same creature has no effect.
//
//     MapEventInterface.Instance:CreateFootMarkEffectControl(handle)          -- in scripts
#pragma once

#include "client/frame/base/Singleton.h"

namespace client {

class MapEventInterface : public Singleton<MapEventInterface> {
public:
    using LivesForever = void;

    // Adds the component for footmarks. The local player gets another class than all other creatures.
    void CreateFootMarkEffectControl(int64_t handle);
    void Create_Ground_RunEffectControl(int64_t handle);
    void Create_Ground_EnvirSoundControl(int64_t handle);
    void Create_Ground_FogEffectControl(int64_t handle);
    void Create_Ground_CameraEffectControl(int64_t handle);
    void Create_MapEventTrigger(int64_t handle);

    BOOST_DESCRIBE_CLASS(MapEventInterface, (),
                         (CreateFootMarkEffectControl, Create_Ground_RunEffectControl, Create_Ground_EnvirSoundControl,
                          Create_Ground_FogEffectControl, Create_Ground_CameraEffectControl, Create_MapEventTrigger),
                         (), ())
};

}  // namespace client
