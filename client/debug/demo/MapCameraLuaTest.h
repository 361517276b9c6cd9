// Lets scripts tune the map's camera while one looks through it:
//
//     Game.MapCameraLuaTest.XSpeed = 120
//
// The values are those of the camera that was placed last; without one they read 0 and nothing is written.
#pragma once

#include "client/scene/camera/CineMapCameraInput.h"

namespace client {

class MapCameraLuaTest : public Component {
public:
    Ref<engine::VirtualCamera> VirtualCamera;
    Ref<CineMapCameraInputAxisProvider> Provider;

    static inline Ref<OrbitAim> POV;
    static inline Ref<CineMapCameraInputAxisProvider> ProviderInstance;
    static inline Ref<FramingFollower> Transposer;

    void Start() override;
    // Adds the values to what is known about the class.
    static void DescribeValues();

    BOOST_DESCRIBE_CLASS(MapCameraLuaTest, (Component), (VirtualCamera, Provider), (), ())
};

}  // namespace client
