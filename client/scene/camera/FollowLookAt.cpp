#include "client/scene/camera/FollowLookAt.h"

#include "client/scene/camera/CineMapCamera.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"

namespace client {

void CinemachineSetFollowLookAt::SetFollowLook() {
    if (!virtualCamera) return;
    virtualCamera->SetFollow(follow.get());
    virtualCamera->SetLookAt(lookAt.get());
}
bool CinemachineSetFollowLookAt::OnTransition(VirtualCamera&, VirtualCamera*) {
    SetFollowLook();
    return true;
}
void CinemachineSetFollowLookAt::AfterStage(VirtualCamera&, RigStage stage, CameraPose&, float) {
    if (stage == RigStage::Aim && isUpdateCheck) SetFollowLook();
}

void CinemachineSetFollowLookAtWithMapCamera::SetFollowLookAt() {
    CineMapCamera* map = CineMapCamera::Instance();
    VirtualCamera* own = GetComponent<VirtualCamera>();
    if (!map || !map->defaultVcam || !own) return;
    own->SetFollow(map->defaultVcam->follow());
    own->SetLookAt(map->defaultVcam->lookAt());
}

Transform* CinemachineSerachClosePosition::virtualCameraFollow() const {
    VirtualCamera* camera = GetComponent<VirtualCamera>();
    return camera ? camera->follow() : nullptr;
}

void CinemachineSerachClosePosition::SerachCloseCineCamera() {
    Transform* followed = virtualCameraFollow();
    if (!followed) return;
    Transform* closest = nullptr;
    float shortest = std::numeric_limits<float>::max();
    for (const Ref<Transform>& point : points) {
        const float away = point ? (point->position() - followed->position()).sqrLength() : shortest;
        if (away >= shortest) continue;
        shortest = away;
        closest = point.get();
    }
    if (!closest) return;
    if (m_CurrentClosePosition) m_CurrentClosePosition->sceneObject().SetActive(false);
    closest->sceneObject().SetActive(true);
    GetComponent<VirtualCamera>()->ForcePlacement(closest->position(), closest->rotation());
    m_CurrentClosePosition = closest;
}

bool CinemachineSerachClosePosition::OnTransition(VirtualCamera&, VirtualCamera*) {
    SerachCloseCineCamera();
    return true;
}

void CinemachineSerachClosePosition::AfterStage(VirtualCamera&, RigStage stage, CameraPose& pose, float) {
    if (stage != RigStage::Aim || !isUpdateCheck || m_CurrentFollow.get() == virtualCameraFollow()) return;
    m_CurrentFollow = virtualCameraFollow();
    SerachCloseCineCamera();
    if (!m_CurrentFollow || !m_CurrentClosePosition) return;
    // The search has moved the camera to the closest point. This frame's pose was computed before and would move it
    // back.
    pose.position = m_CurrentClosePosition->position();
    pose.rotation = m_CurrentClosePosition->rotation();
}

void CinemachineEnableCineCameraWithDistance::SetFollow(Transform* target) {
    VirtualCamera::SetFollow(target);
    SerachCloseCineCamera();
}
CinemachineSerachClosePosition* CinemachineEnableCineCameraWithDistance::serachClosePositionComponent() {
    if (!m_CinemachineSerachClosePosition)
        m_CinemachineSerachClosePosition = GetComponent<CinemachineSerachClosePosition>();
    return m_CinemachineSerachClosePosition.get();
}
void CinemachineEnableCineCameraWithDistance::SerachCloseCineCamera() {
    if (auto* search = serachClosePositionComponent()) search->SerachCloseCineCamera();
}
void CinemachineEnableCineCameraWithDistance::OnEnable() {
    VirtualCamera::OnEnable();
    SerachCloseCineCamera();
}

void CineMapCameraDueTargetGroupForward::LateUpdate() {
    const TargetGroup* group = GetComponent<TargetGroup>();
    auto member = [&](int index) -> Transform* {
        return index >= 0 && index < int(group->members.size()) ? group->members[size_t(index)].target.get() : nullptr;
    };
    if (!group || group->members.size() < 2 || !member(m_SourceIndex) || !member(m_TargetIndex)) return;
    const Vec3 way = (member(m_TargetIndex)->position() - member(m_SourceIndex)->position()).normalized();
    if (way == Vec3::zero) return;
    transform().SetRotation(
        RotateTowards(transform().rotation(), Quat::LookRotation(way, Vec3::up), m_Speed * Time::delta()));
}

}  // namespace client
