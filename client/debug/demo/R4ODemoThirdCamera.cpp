#include "client/debug/demo/R4ODemoThirdCamera.h"

#include "client/debug/demo/R4ODemoActor.h"
#include "client/render/R4OSystem.h"
#include "client/render/terrain/R4OMapCameraDistanceLayerSettings.h"
#include "client/render/water/R4OGlassPlane.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"

namespace client::R4OSupport::SceneNavigation {

void R4ODemoThirdCamera::Awake() {
    FindTargets();
    m_EndAngle = transform().eulerAngles();
    for (R4OGlassPlane* water : SceneObject::FindComponents<R4OGlassPlane>()) water->m_CurrentCamera = ChildCamera;
}

void R4ODemoThirdCamera::FindTargets() {
    if (Camera* found = sceneObject().GetComponentInChildren<Camera>(true)) {
        ChildCamera = found;
        m_ChildCameraFOV = found->fieldOfView;
        m_IsWasLookAtSet = false;
    }
    if (target) return;
    if (const auto* actor = SceneObject::FindComponent<R4ODemoActor>()) target = &actor->transform();
}

void R4ODemoThirdCamera::LateUpdate() {
    LateUpdate_Impl(Time::delta());
}

void R4ODemoThirdCamera::LateUpdate_Impl(float time) {
    if (!target) return;
    TakeInput();
    FollowTarget(target->position() + Vec3::up * lookAtOffset, time);
    Place(time);
    if (!std::exchange(layersKnown_, true)) LimitLayers();
}

void R4ODemoThirdCamera::TakeInput() {
    const bool control = Input::IsHeld(KeyCode::LeftControl) || Input::IsHeld(KeyCode::RightControl);
    if (Input::IsMouseHeld(1) || (Input::IsMouseHeld(0) && control)) {
        if (AllowYAxis) m_EndAngle.y += Input::Axis("Mouse X") * XAxisSpeed;
        if (AllowXAxis) m_EndAngle.x -= Input::Axis("Mouse Y") * YAxisSpeed;
    }
    distance = Clamp(distance - Input::Axis("Mouse ScrollWheel") * zoomSpeed, minDistance, maxDistance);
}

void R4ODemoThirdCamera::FollowTarget(const Vec3& place, float time) {
    if (!m_IsWasLookAtSet || time < 0) {
        m_IsWasLookAtSet = true;
        m_WasLookAtPosition = place;
        m_StartAngle = m_EndAngle;
        m_WasLookAtRotation = Quat::Euler(m_EndAngle);
        translateSmoothVelocity = {};
        m_IsRotNow = false;
        m_CurRotationDistance = 1;
        m_TotalRotationDistance = 0;
        return;
    }
    m_WasLookAtRotation = Turn(time);
    const float seconds = translateSmoothTime / followSpeedRatio;
    m_WasLookAtPosition = seconds > 0 ? SmoothDamp(m_WasLookAtPosition, place, translateSmoothVelocity, seconds,
                                                   std::numeric_limits<float>::infinity(), time)
                                      : place;
}

void R4ODemoThirdCamera::TurnTo(const Vec3& eulerAngles) {
    m_StartAngle = m_WasLookAtRotation.euler();
    m_EndAngle = eulerAngles;
    m_CurRotationDistance = 0;
    m_TotalRotationDistance = Angle(Quat::Euler(m_StartAngle), Quat::Euler(m_EndAngle));
    m_IsRotNow = true;
}

Quat R4ODemoThirdCamera::Turn(float time) {
    const Quat end = Quat::Euler(m_EndAngle);
    if (!m_IsRotNow) return end;
    m_CurRotationDistance += rotationSpeed * time * followSpeedRatio;
    m_IsRotNow = m_CurRotationDistance < m_TotalRotationDistance;
    return m_IsRotNow ? Slerp(Quat::Euler(m_StartAngle), end, m_CurRotationDistance / m_TotalRotationDistance) : end;
}

void R4ODemoThirdCamera::Place(float time) {
    if (m_LookOffset && ChildCamera) {
        ChildCamera->fieldOfView = m_ChildCameraFOV + m_LookOffsetTime * m_LookFOVOffset;
        m_LookOffsetTime -= time;
        m_LookOffset = m_LookOffsetTime >= 0;
    }
    const Vec3 forward = m_WasLookAtRotation.forward();
    transform().SetPosition(m_WasLookAtPosition - forward * (distance + distanceOffset));
    transform().SetForward(forward);
    if (!m_BackgroundCamera || !ChildCamera) return;
    m_BackgroundCamera->transform().SetPosition(ChildCamera->transform().position());
    m_BackgroundCamera->transform().SetRotation(ChildCamera->transform().rotation());
    m_BackgroundCamera->fieldOfView = ChildCamera->fieldOfView;
}

void R4ODemoThirdCamera::LimitLayers() {
    if (!ChildCamera) return;
    auto* settings = SceneObject::FindComponent<R4OMapCameraDistanceLayerSettings>();
    ChildCamera->layerCullSpherical = settings != nullptr;
    if (!settings) return;
    const R4OMapCameraDistanceLayerProfile& profile = settings->cameraDistanceLayerProfile();
    const std::pair<int, float> distances[] = {
        {R4OGlobals::distanceCullClosestLayer, profile.m_ClosestCullDistance},
        {R4OGlobals::distanceCullCloseLayer, profile.m_CloseCullDistance},
        {R4OGlobals::distanceCullMiddleLayer, profile.m_MiddleCullDistance},
        {R4OGlobals::distanceCullFarLayer, profile.m_FarCullDistance},
        {R4OGlobals::distanceCullFarestLayer, profile.m_FarestCullDistance},
        {R4OGlobals::reflectiveLayer, profile.m_ReflectiveDistance},
        {R4OGlobals::distanceReflectiveLayer_0, profile.m_ReflectiveFarDistance_0},
        {R4OGlobals::distanceReflectiveLayer_1, profile.m_ReflectiveFarDistance_1},
    };
    for (const auto& [layer, farthest] : distances) ChildCamera->layerCullDistances[size_t(layer)] = farthest;
}

}  // namespace client::R4OSupport::SceneNavigation
