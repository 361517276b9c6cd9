// Virtual cameras that find their own place or targets, whoever else steers the map's camera.
#pragma once

#include "client/Common.h"
#include "engine/render/rig/RigStages.h"

namespace client {

// Gives its camera fixed targets.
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

// Borrows the targets of the map's own camera.
class CinemachineSetFollowLookAtWithMapCamera : public Component {
public:
    void SetFollowLookAt();
    void OnEnable() override { SetFollowLookAt(); }
    BOOST_DESCRIBE_CLASS(CinemachineSetFollowLookAtWithMapCamera, (Component), (SetFollowLookAt), (), ())
};

// Stands at the nearest of some fixed points.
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

// A virtual camera that looks for its point whenever it gets somebody to follow.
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

// On a target group: turns from one member towards another, `m_Speed` degrees a second.
class CineMapCameraDueTargetGroupForward : public Component {
public:
    float m_Speed = 1;
    int m_SourceIndex = 0, m_TargetIndex = 1;
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(CineMapCameraDueTargetGroupForward, (Component), (m_Speed, m_SourceIndex, m_TargetIndex), (),
                         ())
};

}  // namespace client
