// What the map's camera follows, its distance and damping, and when it recentres behind the local player.
#include "client/scene/camera/CameraDampingCurve.h"
#include "client/scene/camera/CineMapCamera.h"
#include "client/scene/camera/FollowLookAt.h"
#include "client/scene/camera/ScriptedZoom.h"
#include "engine/core/Time.h"

namespace client {

// ---- follow and look-at targets

void CineMapCamera::SetFollowTarget(const std::shared_ptr<IGameEntityPtr>& target, bool now) {
    SetFollowTarget(target && target->handle() != 0 ? target->cameraFollowTarget() : nullptr);
}

void CineMapCamera::SetFollowTarget(Transform* target) {
    defaultVcam->SetFollow(target);
    if (postProcessLayer && m_PostProcessTriggerWithFollowTarget)
        postProcessLayer->volumeTrigger = target ? target : cachedTransform();
}

bool CineMapCamera::GetFollowTarget(Transform*& target) const {
    return (target = defaultVcam ? defaultVcam->follow() : nullptr) != nullptr;
}

void CineMapCamera::StartFollow(const std::shared_ptr<IGameEntityPtr>& target, bool now) {
    SetFollowTarget(target, now);
    defaultVcam->SetLookAt(defaultVcam->follow());
}

void CineMapCamera::StopFollow() {
    defaultVcam->SetFollow(nullptr);
    defaultVcam->SetLookAt(nullptr);
}

void CineMapCamera::SetLookAt(const Vec3& position, bool now) {
    if (!spot) spot = &SceneObject::Create("LookAtSpot").transform();
    spot->SetPosition(position);
    SetLookAt(spot.get());
}

void CineMapCamera::SetActiveVirtualCameraFollowLookAt(Transform* follow, Transform* lookAt) {
    // A copy, because setting a target may activate objects with further virtual cameras.
    const std::vector<VirtualCamera*> cameras = CameraRig::cameras();
    for (VirtualCamera* camera : cameras) {
        if (camera->GetComponent<CinemachineSetFollowLookAt>()) continue;
        camera->SetFollow(follow);
        const bool looksAtGroup =
            camera->lookAt() && camera->lookAt()->sceneObject().GetComponentInChildren<TargetGroup>(true);
        if (!looksAtGroup) camera->SetLookAt(lookAt);
    }
}

// ---- distance and damping

void CineMapCamera::SetBodyDamping(const Vec3& damping) {
    if (m_FramingTransposer) m_FramingTransposer->SetDamping(damping);
}
void CineMapCamera::SetDeadZone(float w, float h) {
    if (!m_FramingTransposer) return;
    m_FramingTransposer->deadZoneWidth = w;
    m_FramingTransposer->deadZoneHeight = h;
}
void CineMapCamera::SetSoftZone(float w, float h) {
    if (!m_FramingTransposer) return;
    m_FramingTransposer->softZoneWidth = w;
    m_FramingTransposer->softZoneHeight = h;
}

void CineMapCamera::DOCurveZoom(const AnimationCurve& animationCurve, float duration, float speed) {
    if (CameraRig::cameras().empty()) return;
    VirtualCamera& live = *CameraRig::cameras().front();
    auto* zoom = live.GetComponent<CinemachineFramingTransposerDotween>();
    if (!zoom) zoom = &live.sceneObject().AddComponent<CinemachineFramingTransposerDotween>();
    zoom->DODistance(live, animationCurve, duration, speed);
}

void CineMapCamera::StopDamping() {
    m_SetBodyDampingCoroutine.Stop();
    poseDamping_.End();
}

void CineMapCamera::ResetCameraPositionNow() {
    if (!m_FramingTransposer) return;
    StopDamping();
    m_FramingTransposer->Snap();
    if (defaultVcam) defaultVcam->Invalidate();
}

void CineMapCamera::SetCameraDampingThenRestore(CineMapCameraDampingCurveScriptableObject* cameraDampConfig) {
    if (!cameraDampConfig) return;
    StopDamping();
    m_SetBodyDampingCoroutine =
        StartSequence(AnimateDamping(Strong<CineMapCameraDampingCurveScriptableObject>(cameraDampConfig)));
}

Sequence CineMapCamera::AnimateDamping(Strong<CineMapCameraDampingCurveScriptableObject> curve) {
    for (float time = 0; m_FramingTransposer && !curve->OnUpdate(*m_FramingTransposer, poseDamping_, time);) {
        time += Time::delta();
        co_await NextFrame();
    }
}

void CineMapCamera::SetTrackedObjectOffset(const Vec3& offset) {
    SetTrackedObjectOffset(offset, m_CineMapCameraFollowState.emplace_back());
}
void CineMapCamera::SetTrackedObjectOffset(const Vec3& offset, Claim<Vec3>& claim) {
    if (m_FramingTransposer) claim.Set(m_FramingTransposer->trackedObjectOffset, offset);
}
void CineMapCamera::ResetTrackedObjectOffset() {
    if (!m_CineMapCameraFollowState.empty()) m_CineMapCameraFollowState.pop_back();
}
void CineMapCamera::SetCameraOffset(const Vec3& offset) {
    if (cameraOffset) cameraOffset->offset = offset;
}

// ---- recentring the camera while the game walks the local player to a destination

void CineMapCamera::AutoWalkCamera(bool enable, int model) {
    if (m_lockRecentering || !m_Pov) return;
    if (model != 2) m_Pov->horizontal.recentring.enabled = m_HorizontalRecentering = enable;
    if (model != 1) m_Pov->vertical.recentring.enabled = m_VerticalRecentering = enable;
}

void CineMapCamera::SetPov(OrbitAim* pov) {
    m_Pov = pov;
    if (!pov) return;
    pov->horizontal.recentring.enabled = m_HorizontalRecentering;
    pov->vertical.recentring.enabled = m_VerticalRecentering;
}

}  // namespace client
