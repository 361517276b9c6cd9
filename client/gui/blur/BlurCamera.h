// The camera whose picture a window blurs.
#pragma once

#include "client/frame/CameraState.h"

namespace client {

enum class CameraMode { MapCamera = 0, UICamera = 1, UIActorCamera = 2 };
BOOST_DESCRIBE_ENUM(CameraMode, MapCamera, UICamera, UIActorCamera)
enum class CameraModeSecond { MapCamera = 0, UICamera = 1, UIActorCamera = 2, None = 3 };
BOOST_DESCRIBE_ENUM(CameraModeSecond, MapCamera, UICamera, UIActorCamera, None)

Camera* BlurCamera(int mode, int uiCameraIndex);

// Switches the map's camera on or off while `window` covers the map. With nullopt, the window withdraws its request.
void SetMapCamera(CameraStateType state, const Component& window, std::optional<bool> on);

}  // namespace client
