// Changes the damping of the map's camera for a while, for example when the local player takes a certain pose
// (PoseHeightOffsetScriptableObject::cameraDampConfig).
#pragma once

#include "client/Common.h"
#include "engine/core/Asset.h"
#include "engine/math/Curve.h"
#include "engine/render/rig/RigStages.h"

namespace client {

class CineMapCameraDampingCurveScriptableObject : public Asset {
public:
    bool m_ChangeXDamping = false, m_ChangeYDamping = false, m_ChangeZDamping = false;
    float m_XDamping = 0, m_YDamping = 0, m_ZDamping = 0;
    AnimationCurve m_CameraDampingAnimationCurve;  // weight of this damping, 0 to 1, over the seconds since its start

    bool isEnable() const { return m_IsEnable && (m_ChangeXDamping || m_ChangeYDamping || m_ChangeZDamping); }
    // Applies the damping as it is `time` seconds after its start. Returns true when the curve has ended.
    bool OnUpdate(FramingFollower& follower, Claim<Vec3>& claim, float time);

    BOOST_DESCRIBE_CLASS(CineMapCameraDampingCurveScriptableObject, (Asset),
                         (m_ChangeXDamping, m_XDamping, m_ChangeYDamping, m_YDamping, m_ChangeZDamping, m_ZDamping,
                          m_CameraDampingAnimationCurve, m_CameraDampingAnimationTimeLength, m_IsEnable),
                         (), ())

    float m_CameraDampingAnimationTimeLength = -1;  // seconds; -1: the length of the curve
    bool m_IsEnable = true;
};

}  // namespace client
