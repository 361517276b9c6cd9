// The way to the map's camera for those who turn with it.
#pragma once

#include "client/frame/GameFrame.h"

namespace client {

class MapCameraLocator {
public:
    static bool hasMapCamera() { return GameFrame::hasMapCamera(); }
    static Camera* mainMapCamera() { return GameFrame::mainMapCamera(); }

    // Lets a camera of the interface lead them; a negative index gives the lead back to the map's.
    static void SetLookAtXZWithUICameraIndex(int index) { s_LookAtXZWithUICamera = index; }
    static bool TryGetLookAtXZCamera(Camera*& camera) {
        if (s_LookAtXZWithUICamera >= 0) return GameFrame::UICamera.TryGetCamera(s_LookAtXZWithUICamera, camera);
        return (camera = mainMapCamera()) != nullptr;
    }

private:
    static inline int s_LookAtXZWithUICamera = -1;
};

}  // namespace client
