// Changes the follow distance of a virtual camera: along a curve, by an animation clip, or depending on the camera's
// speed.
#pragma once

#include "client/Common.h"
#include "engine/math/Curve.h"
#include "engine/render/rig/RigStages.h"

namespace client {

// Zooms along a curve. It is added to the virtual camera on the first zoom.
class CinemachineFramingTransposerDotween : public Component {
public:
    // Changes the distance by `zoom` metres within the follower's limits; negative values zoom in.
    void DODistance(VirtualCamera& activeVirtualCamera, const AnimationCurve& animationCurve, float duration,
                    float zoom);
    void Update() override;
    BOOST_DESCRIBE_CLASS(CinemachineFramingTransposerDotween, (Component), (), (), ())

private:
    AnimationCurve m_AnimationCurve;
    float m_Duration = 0, m_Zoom = 0, m_TimePassed = 0;
    Ref<FramingFollower> m_FramingTransposer;
    Claim<float> zoom_;
};

// Lets an animation clip zoom: the clip animates m_CameraDistanceOffset.
class CinemachineFramingTransposerDistanceOffsetProxy : public Component {
public:
    Ref<VirtualCamera> m_ActiveVirtualCamera;
    float m_CameraDistanceOffset = 0;
    void Awake() override;
    void LateUpdate() override;
    void OnDisable() override { zoom_.End(); }
    BOOST_DESCRIBE_CLASS(CinemachineFramingTransposerDistanceOffsetProxy, (Component),
                         (m_ActiveVirtualCamera, m_CameraDistanceOffset), (), ())

private:
    Ref<FramingFollower> m_FramingTransposer;
    Claim<float> zoom_;
};

// Sits on the object of the CameraBrain. Scales the damping of the active virtual camera by a curve over the camera's
// speed.
class CinemachineFramingTransposerDistanceDamping : public Component {
public:
    AnimationCurve m_DistanceDampingCurve;
    float m_DistanceDampingCurveScale = 1, m_XDamping = 1, m_YDamping = 1, m_ZDamping = 1;
    bool m_CopyDampingFromVirtualCamera = false;

    Vec3 currentDistanceDamping() const {
        return m_CinemachineFramingTransposer ? m_CinemachineFramingTransposer->damping() : Vec3::zero;
    }
    void Awake() override;
    void LateUpdate() override;
    void OnDisable() override { damping_.End(); }
    BOOST_DESCRIBE_CLASS(CinemachineFramingTransposerDistanceDamping, (Component),
                         (m_DistanceDampingCurve, m_DistanceDampingCurveScale, m_XDamping, m_YDamping, m_ZDamping,
                          m_CopyDampingFromVirtualCamera),
                         (), ())

private:
    void OnCameraActivated(VirtualCamera*, VirtualCamera*);
    void FindFollower();
    void CopyDamping();

    Ref<CameraBrain> m_Brain;
    Ref<FramingFollower> m_CinemachineFramingTransposer;
    Ref<Transform> m_TargetCameraTransform;
    Vec3 m_TargetCameraTransformLastPos;
    bool m_Dirty = true;
    Claim<Vec3> damping_;
};

}  // namespace client
