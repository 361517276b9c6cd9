// What the rest of the game asks of the camera through which the player sees the map.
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
    // Jumps to where it would have glided.
    virtual void ResetCameraPositionNow() = 0;
    // Turns back behind a hero who walks by himself. Model 1 turns sideways only, 2 up and down only.
    virtual void AutoWalkCamera(bool enable, int model) = 0;
    virtual void SetLockRecenteringState(bool state) = 0;
    virtual void LockRecentering(bool state, Claim<bool>& claim) = 0;  // for as long as the claim lasts
    virtual void SetXAxisValue(float value) = 0;
    virtual void SetYAxisValue(float value) = 0;

    virtual void DOCurveZoom(const AnimationCurve& animationCurve, float duration, float speed) = 0;
    // Blends from where `cam` is to the map's own view; at once for 0 seconds.
    virtual void StartBlend(const Transform& cam, float duration, int ease) = 0;
    virtual void SetCameraDampingThenRestore(CineMapCameraDampingCurveScriptableObject* cameraDampConfig) = 0;
    virtual void SetGrayScaleEnable(bool flag) = 0;
    virtual void EnableSwitchSceneEffect() = 0;

    // Rows of the camera table. None applies by itself; the stored one comes back after a cut-scene.
    virtual const camera_config* SetMapCameraParams(int cameraId, bool storeValue) = 0;
    virtual void RestoreDefaultCameraParams() = 0;
    virtual void RestoreStoredCameraParams() = 0;

    // From the developers' console.
    virtual void OnRemoteControlMouseWheel(float wheelValue, float zoomSpeed) = 0;
    virtual void OnRemoteControlAngleChange(float x, float y, float scaleX, float scaleY) = 0;

protected:
    ~IMapCamera() = default;
};

}  // namespace client
