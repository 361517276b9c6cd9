// The root of a camera that shows a map. In double-camera mode a second camera draws the actors on top, so that the
// scenery behind them can be hidden.
#pragma once

#include "client/frame/contracts/IMainCameraController.h"
#include "engine/core/FieldClaim.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"

namespace client {

// Implements the interface of map cameras with functions that do nothing.
class MainCameraControllerBase : public Component, public IMainCameraController {
public:
    void SetFollowTarget(const std::shared_ptr<IGameEntityPtr>& target, bool now) override {}
    bool GetFollowTarget(Transform*& target) const override { return (target = nullptr); }
    float cameraDistance() const override { return 0; }
    float maxCameraDistance() const override { return 0; }

    BOOST_DESCRIBE_CLASS(MainCameraControllerBase, (Component), (), (), ())
};

class MapCameraRootBase : public MainCameraControllerBase {
public:
    Ref<Camera> ChildCamera, FrontCamera;
    int FrontCameraCulling;  // the layers that the front camera draws

    MapCameraRootBase();
    Camera* targetCamera() const override { return ChildCamera.get(); }
    bool m_IsDoubleCameraMode = false;
    void EnableDoubleCameraMode(bool enabelMode, const Color& backColor);
    // Shows or hides the scenery. If `open` is false, only the actors are drawn, in front of the background colour.
    void OpenBackCamera(bool open);

    BOOST_DESCRIBE_CLASS(MapCameraRootBase, (MainCameraControllerBase),
                         (ChildCamera, FrontCamera, FrontCameraCulling, EnableDoubleCameraMode, OpenBackCamera), (), ())

private:
    Camera& MakeFrontCamera() const;
    // Settings of the map's own camera, claimed during double-camera mode.
    FieldClaim<&Camera::cullingMask> seen_;
    FieldClaim<&Camera::clearFlags> beginsWith_;
    FieldClaim<&Camera::backgroundColor> background_;
    Claim<bool> closed_;
};

class MapCameraRoot : public MapCameraRootBase {
    BOOST_DESCRIBE_CLASS(MapCameraRoot, (MapCameraRootBase), (), (), ())
};

}  // namespace client
