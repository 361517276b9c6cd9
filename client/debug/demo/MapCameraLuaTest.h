// Lets scripts adjust the map's camera while it is in use:
//
//     Game.MapCameraLuaTest.XSpeed = 120
//
// The values are those of the component that was started last. Without one, they read as 0 and can't be written.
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
    // Registers the camera's values as properties that scripts can read and write.
    static void DescribeValues();

    BOOST_DESCRIBE_CLASS(MapCameraLuaTest, (Component), (VirtualCamera, Provider), (), ())
};

}  // namespace client
