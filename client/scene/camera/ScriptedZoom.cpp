#include "client/scene/camera/ScriptedZoom.h"

#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"

namespace client {

void CinemachineFramingTransposerDotween::DODistance(VirtualCamera& activeVirtualCamera,
                                                     const AnimationCurve& animationCurve, float duration, float zoom) {
    m_FramingTransposer = activeVirtualCamera.GetComponent<FramingFollower>();
    if (!m_FramingTransposer) return SetEnabled(false);
    m_AnimationCurve = animationCurve;
    m_Duration = duration;
    m_TimePassed = 0;
    const float distance = m_FramingTransposer->distance;
    m_Zoom = zoom > 0 ? std::min(zoom, m_FramingTransposer->maximumDistance - distance)
                      : std::max(zoom, m_FramingTransposer->minimumDistance - distance);
    if (m_Zoom != 0) SetEnabled(true);
}

void CinemachineFramingTransposerDotween::Update() {
    const bool isOver = !m_FramingTransposer || !(m_TimePassed < m_Duration);
    if (isOver) SetEnabled(false);
    if (!m_FramingTransposer) return;
    const float share = isOver ? 1 : m_TimePassed / m_Duration;
    m_FramingTransposer->ZoomBy(m_AnimationCurve.Evaluate(share) * m_Zoom, zoom_);
    m_TimePassed += Time::delta();
}

void CinemachineFramingTransposerDistanceOffsetProxy::Awake() {
    if (m_ActiveVirtualCamera) m_FramingTransposer = m_ActiveVirtualCamera->GetComponent<FramingFollower>();
}
void CinemachineFramingTransposerDistanceOffsetProxy::LateUpdate() {
    if (m_FramingTransposer) m_FramingTransposer->ZoomBy(m_CameraDistanceOffset, zoom_);
}

void CinemachineFramingTransposerDistanceDamping::Awake() {
    m_Brain = GetComponent<CameraBrain>();
    if (Camera* camera = sceneObject().GetComponentInChildren<Camera>()) m_TargetCameraTransform = &camera->transform();
    if (m_TargetCameraTransform) m_TargetCameraTransformLastPos = m_TargetCameraTransform->position();
    if (m_Brain) m_Brain->cameraActivated.Add({this, &CinemachineFramingTransposerDistanceDamping::OnCameraActivated});
}

void CinemachineFramingTransposerDistanceDamping::OnCameraActivated(VirtualCamera*, VirtualCamera*) {
    m_CinemachineFramingTransposer = nullptr;
    damping_.End();
    m_Dirty = true;
}

void CinemachineFramingTransposerDistanceDamping::FindFollower() {
    VirtualCamera* live = m_Brain ? m_Brain->activeCamera() : nullptr;
    FramingFollower* follower = live ? live->GetComponent<FramingFollower>() : nullptr;
    if (!follower) return;
    m_CinemachineFramingTransposer = follower;
    m_Dirty = false;
    CopyDamping();
}
// Copies the virtual camera's damping in every frame, because it may change at any time, for example on a mount.
void CinemachineFramingTransposerDistanceDamping::CopyDamping() {
    if (!m_CopyDampingFromVirtualCamera) return;
    const Vec3& wanted = m_CinemachineFramingTransposer->DampingBelow(damping_);
    m_XDamping = wanted.x;
    m_YDamping = wanted.y;
    m_ZDamping = wanted.z;
}

void CinemachineFramingTransposerDistanceDamping::LateUpdate() {
    if (!m_TargetCameraTransform) return;
    const Vec3 before = std::exchange(m_TargetCameraTransformLastPos, m_TargetCameraTransform->position());
    if (m_Dirty) return FindFollower();  // the damping is scaled from the next frame on
    if (!m_CinemachineFramingTransposer || m_DistanceDampingCurveScale == 0) return;
    CopyDamping();
    // The curve is made for the distance per frame at 60 frames per second.
    const float frames = std::max(Time::delta() * 60, 1e-3f);
    const float moved = (m_TargetCameraTransformLastPos - before).sqrLength() / (frames * frames);
    const float share =
        m_DistanceDampingCurve.Evaluate(moved / (m_DistanceDampingCurveScale * m_DistanceDampingCurveScale));
    m_CinemachineFramingTransposer->SetDamping(Vec3{m_XDamping, m_YDamping, m_ZDamping} * share, damping_);
}

}  // namespace client
