// Third-person camera for a demo actor. The right mouse button, or the left one with Control, rotates it; the wheel
// zooms.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/core/Transform.h"
#include "engine/render/Camera.h"

namespace client::R4OSupport::SceneNavigation {

using namespace engine;

class R4ODemoThirdCamera : public Component {
public:
    Ref<Camera> m_BackgroundCamera;  // gets the same position and field of view as ChildCamera
    Ref<Camera> ChildCamera;         // the first camera below this object
    Ref<Transform> target;           // if null, the first demo actor
    float rotationSpeed = 30, followSpeedRatio = 1, translateSmoothTime = 0.3f;
    float lookAtOffset = 0;  // the camera looks at a point this many metres above the target
    float minDistance = 3, maxDistance = 20, distance = 20, distanceOffset = 0, zoomSpeed = 1;
    bool AllowXAxis = true, AllowYAxis = true;
    float XAxisSpeed = 1, YAxisSpeed = 1;
    // Widens the field of view by m_LookFOVOffset degrees for each second that remains of m_LookOffsetTime.
    float m_LookFOVOffset = 0, m_LookOffsetTime = 0;
    bool m_LookOffset = false;

    // Starts a gradual rotation of the camera to these angles.
    void TurnTo(const Vec3& eulerAngles);

    void Awake() override;
    void LateUpdate() override;
    void LateUpdate_Impl(float time);
    BOOST_DESCRIBE_CLASS(R4ODemoThirdCamera, (Component),
                         (m_BackgroundCamera, ChildCamera, target, rotationSpeed, followSpeedRatio, translateSmoothTime,
                          lookAtOffset, minDistance, maxDistance, distance, distanceOffset, zoomSpeed, AllowXAxis,
                          AllowYAxis, XAxisSpeed, YAxisSpeed, m_LookFOVOffset, m_LookOffsetTime, m_LookOffset, TurnTo),
                         (), ())

private:
    void FindTargets();
    void TakeInput();
    void FollowTarget(const Vec3& place, float time);
    Quat Turn(float time);
    void Place(float time);
    void LimitLayers();

    bool m_IsWasLookAtSet = false;
    Vec3 m_WasLookAtPosition, translateSmoothVelocity;
    Quat m_WasLookAtRotation;
    Vec3 m_StartAngle, m_EndAngle;  // degrees
    bool m_IsRotNow = true;         // rotating from m_StartAngle to m_EndAngle
    float m_CurRotationDistance = 0, m_TotalRotationDistance = 0;
    float m_ChildCameraFOV = 60;
    bool layersKnown_ = false;
};

}  // namespace client::R4OSupport::SceneNavigation
