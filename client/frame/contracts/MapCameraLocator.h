// The way to the map's camera, for all who zoom it, shake it, switch it off or turn with it.
#pragma once

#include "client/frame/contracts/IMapCamera.h"

namespace client {

class MapCameraLocator {
public:
    static IMapCamera* mapCamera() { return s_MapCamera.get(); }
    static void SetMapCamera(IMapCamera* camera) { s_MapCamera = camera; }
    static bool hasMapCamera() { return bool(s_MapCamera); }
    // None without a map camera.
    static Camera* mainMapCamera() { return s_MapCamera ? s_MapCamera->targetCamera() : nullptr; }
    // Without a map camera a stand-by, which keeps states and switches nothing.
    static CameraStateModule& mapCameraStateModule();

    // Lets a camera of the interface lead those who turn with it; a negative index gives the lead back to the map's.
    static void SetLookAtXZWithUICameraIndex(int index) { s_LookAtXZWithUICamera = index; }
    static bool TryGetLookAtXZCamera(Camera*& camera);

    // Below 0 leaves an axis alone; the pair leaves it alone for 0, too.
    static void SetCameraXAxisValue(float value);
    static void SetCameraYAxisValue(float value);
    static void SetCameraAxisValue(float xValue, float yValue);

private:
    static inline Ref<IMapCamera> s_MapCamera;
    static inline int s_LookAtXZWithUICamera = -1;
};

}  // namespace client
