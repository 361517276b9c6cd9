// The interface of the map camera for the rest of the game.
//
//     if (IMapCamera* camera = MapCameraLocator::mapCamera()) camera->ResetCameraPositionNow();   // after a teleport
#pragma once

#include "client/frame/CameraState.h"
#include "client/frame/contracts/IMainCameraController.h"
#include "engine/core/Claimed.h"
#include "engine/math/Curve.h"

namespace client {

struct camera_config;
class CineMapCameraDampingCurveScriptableObject;

class IMapCamera {
public:
    virtual Camera* targetCamera() const = 0;
    virtual Transform* cachedTransform() const = 0;
    virtual CameraStateModule& cameraStateModule() = 0;

    virtual float distance() const = 0;
    virtual void SetDistance(float distance) = 0;
    virtual void SetDistanceOffset(float offset) = 0;

    virtual void StartFollow(const std::shared_ptr<IGameEntityPtr>& target, bool now) = 0;
    virtual void StopFollow() = 0;
    virtual void SetLookAt(const Vec3& position, bool now) = 0;
    // Moves to the target position at once, without smoothing.
    virtual void ResetCameraPositionNow() = 0;
    // Sets whether the camera turns behind the local player during automatic walks. `model` 1 turns only sideways, 2
    // only up and down.
    virtual void AutoWalkCamera(bool enable, int model) = 0;
    virtual void SetLockRecenteringState(bool state) = 0;
    // like SetLockRecenteringState, but only while the claim lasts
    virtual void LockRecentering(bool state, Claim<bool>& claim) = 0;
    virtual void SetXAxisValue(float value) = 0;
    virtual void SetYAxisValue(float value) = 0;

    virtual void DOCurveZoom(const AnimationCurve& animationCurve, float duration, float speed) = 0;
    // Blends from the position of `cam` to the map's own view. 0 seconds: at once.
    virtual void StartBlend(const Transform& cam, float duration, int ease) = 0;
    virtual void SetCameraDampingThenRestore(CineMapCameraDampingCurveScriptableObject* cameraDampConfig) = 0;
    virtual void SetGrayScaleEnable(bool flag) = 0;
    virtual void EnableSwitchSceneEffect() = 0;

    // Select a row of the camera table, without applying its values to the camera. The stored row is selected again
    // after a cut-scene.
    virtual const camera_config* SetMapCameraParams(int cameraId, bool storeValue) = 0;
    virtual void RestoreDefaultCameraParams() = 0;
    virtual void RestoreStoredCameraParams() = 0;

    // Zoom and turn the camera by input from the developers' console.
    virtual void OnRemoteControlMouseWheel(float wheelValue, float zoomSpeed) = 0;
    virtual void OnRemoteControlAngleChange(float x, float y, float scaleX, float scaleY) = 0;

protected:
    ~IMapCamera() = default;
};

}  // namespace client
