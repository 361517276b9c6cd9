// Access to the map camera for code that zooms, shakes or switches it, or turns objects towards it.
#pragma once

#include "client/frame/contracts/IMapCamera.h"

namespace client {

class MapCameraLocator {
public:
    static IMapCamera* mapCamera() { return s_MapCamera.get(); }
    static void SetMapCamera(IMapCamera* camera) { s_MapCamera = camera; }
    static bool hasMapCamera() { return bool(s_MapCamera); }
    // Returns the camera that shows the map, or null if there is none.
    static Camera* mainMapCamera() { return s_MapCamera ? s_MapCamera->targetCamera() : nullptr; }
    // Returns the map camera's states. Without a map camera, returns a substitute that keeps states but switches
    // nothing.
    static CameraStateModule& mapCameraStateModule();

    // Selects the UI camera that objects turn to. A negative index selects the map camera again.
    static void SetLookAtXZWithUICameraIndex(int index) { s_LookAtXZWithUICamera = index; }
    static bool TryGetLookAtXZCamera(Camera*& camera);

    // Turn the map camera around its target. Values below 0 leave an axis unchanged. `SetCameraAxisValue` also ignores
    // 0.
    static void SetCameraXAxisValue(float value);
    static void SetCameraYAxisValue(float value);
    static void SetCameraAxisValue(float xValue, float yValue);

private:
    static inline Ref<IMapCamera> s_MapCamera;
    static inline int s_LookAtXZWithUICamera = -1;
};

}  // namespace client
