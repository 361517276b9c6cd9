// Controls the main map camera: either the map's camera rig, or for a while the camera of a cut-scene.
#pragma once

#include "client/frame/contracts/IGameEntityPtr.h"
#include "engine/render/Camera.h"

namespace client {

class IMainCameraController {
public:
    virtual Camera* targetCamera() const = 0;
    virtual void SetFollowTarget(const std::shared_ptr<IGameEntityPtr>& target, bool now) = 0;
    // Gets the transform that the camera follows. Returns false and a null target if the camera follows nothing.
    virtual bool GetFollowTarget(Transform*& target) const = 0;
    virtual float cameraDistance() const = 0;
    virtual float maxCameraDistance() const = 0;

protected:
    ~IMainCameraController() = default;
};

}  // namespace client
