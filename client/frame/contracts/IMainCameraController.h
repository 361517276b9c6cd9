// What drives the main map camera: the map's camera rig, or the camera of a staged scene that takes over for a while.
#pragma once

#include "client/frame/contracts/IGameEntityPtr.h"
#include "engine/render/Camera.h"

namespace client {

class IMainCameraController {
public:
    virtual Camera* targetCamera() const = 0;
    virtual void SetFollowTarget(const std::shared_ptr<IGameEntityPtr>& target, bool now) = 0;
    // False and none when nobody is followed.
    virtual bool GetFollowTarget(Transform*& target) const = 0;
    virtual float cameraDistance() const = 0;
    virtual float maxCameraDistance() const = 0;

protected:
    ~IMainCameraController() = default;
};

}  // namespace client
