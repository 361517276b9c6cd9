/*
 * Blends the camera's damping towards the configured values by a weight that the curve gives for
 * the time since the start.
 */
#include "client/scene/camera/CameraDampingCurve.h"

#include "engine/math/Scalar.h"

namespace client {

bool CineMapCameraDampingCurveScriptableObject::OnUpdate(FramingFollower& follower, Claim<Vec3>& claim, float time) {
    // A negative length means that it hasn't been taken from the curve yet. An empty curve ends
    // the effect at once.
    if (m_CameraDampingAnimationTimeLength < 0) {
        m_IsEnable = !m_CameraDampingAnimationCurve.keys.empty();
        if (!m_IsEnable) return true;
        m_CameraDampingAnimationTimeLength = m_CameraDampingAnimationCurve.keys.back().time;
    }
    const float share = std::clamp(m_CameraDampingAnimationCurve.Evaluate(time), 0.0f, 1.0f);
    // Starts from the damping beneath this claim, otherwise each frame would blend its own last
    // result again.
    Vec3 damping = follower.DampingBelow(claim);
    // With 1 below, 3 configured and a share of 0.25, the damping is 1.5.
    if (m_ChangeXDamping) damping.x = Lerp(damping.x, m_XDamping, share);
    if (m_ChangeYDamping) damping.y = Lerp(damping.y, m_YDamping, share);
    if (m_ChangeZDamping) damping.z = Lerp(damping.z, m_ZDamping, share);
    share > 0 ? follower.SetDamping(damping, claim) : claim.End();
    return m_CameraDampingAnimationTimeLength < time;
}

}  // namespace client
