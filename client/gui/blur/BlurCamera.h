// Through which camera a window looks at what it blurs.
#pragma once

#include "client/frame/CameraState.h"

namespace client {

enum class CameraMode { MapCamera = 0, UICamera = 1, UIActorCamera = 2 };
BOOST_DESCRIBE_ENUM(CameraMode, MapCamera, UICamera, UIActorCamera)
enum class CameraModeSecond { MapCamera = 0, UICamera = 1, UIActorCamera = 2, None = 3 };
BOOST_DESCRIBE_ENUM(CameraModeSecond, MapCamera, UICamera, UIActorCamera, None)

Camera* BlurCamera(int mode, int uiCameraIndex);

// Whether the map is drawn behind a window: on, off, or no longer the window's business.
void SetMapCamera(CameraStateType state, const Component& window, std::optional<bool> on);

}  // namespace client
