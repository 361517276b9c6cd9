// Virtual cameras that find their own position or targets, independently of the map camera's targets.
#pragma once

#include "client/Common.h"
#include "engine/render/rig/RigStages.h"

namespace client {

// Gives its camera fixed follow and look-at targets.
class CinemachineSetFollowLookAt : public RigExtension {
public:
    Ref<VirtualCamera> virtualCamera;
    bool isUpdateCheck = false;
    Ref<Transform> follow, lookAt;

    void SetFollowLook();
    void OnEnable() override { SetFollowLook(); }
    bool OnTransition(VirtualCamera& camera, VirtualCamera* from) override;
    void AfterStage(VirtualCamera& camera, RigStage stage, CameraPose& pose, float delta) override;
    BOOST_DESCRIBE_CLASS(CinemachineSetFollowLookAt, (RigExtension),
                         (virtualCamera, isUpdateCheck, follow, lookAt, SetFollowLook), (), ())
};

// Gives the virtual camera on its object the targets of the map's default virtual camera.
class CinemachineSetFollowLookAtWithMapCamera : public Component {
public:
    void SetFollowLookAt();
    void OnEnable() override { SetFollowLookAt(); }
    BOOST_DESCRIBE_CLASS(CinemachineSetFollowLookAtWithMapCamera, (Component), (SetFollowLookAt), (), ())
};

// Places its camera at whichever of some fixed points is closest to the follow target.
class CinemachineSerachClosePosition : public RigExtension {
public:
    bool isUpdateCheck = false;
    std::vector<Ref<Transform>> points;

    Transform* virtualCameraFollow() const;
    void SerachCloseCineCamera();
    void OnEnable() override { SerachCloseCineCamera(); }
    bool OnTransition(VirtualCamera& camera, VirtualCamera* from) override;
    void AfterStage(VirtualCamera& camera, RigStage stage, CameraPose& pose, float delta) override;
    BOOST_DESCRIBE_CLASS(CinemachineSerachClosePosition, (RigExtension), (isUpdateCheck, points, SerachCloseCineCamera),
                         (), ())

private:
    Ref<Transform> m_CurrentFollow, m_CurrentClosePosition;
};

// A virtual camera that moves to the closest of the points in its CinemachineSerachClosePosition whenever it gets a new
// follow target.
class CinemachineEnableCineCameraWithDistance : public VirtualCamera {
public:
    void SetFollow(Transform* target) override;
    CinemachineSerachClosePosition* serachClosePositionComponent();
    void SerachCloseCineCamera();
    void OnEnable() override;
    BOOST_DESCRIBE_CLASS(CinemachineEnableCineCameraWithDistance, (VirtualCamera), (SerachCloseCineCamera), (), ())

private:
    Ref<CinemachineSerachClosePosition> m_CinemachineSerachClosePosition;
};

// Turns the target group on its object towards the direction from one member to another, at `m_Speed` degrees per
// second.
class CineMapCameraDueTargetGroupForward : public Component {
public:
    float m_Speed = 1;
    int m_SourceIndex = 0, m_TargetIndex = 1;
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(CineMapCameraDueTargetGroupForward, (Component), (m_Speed, m_SourceIndex, m_TargetIndex), (),
                         ())
};

}  // namespace client
