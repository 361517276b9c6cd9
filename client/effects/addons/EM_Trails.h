// Controls the trail renderers of an effect: enables them after a delay, and hides them when their object jumps.
#pragma once

#include "client/effects/addons/EM_Motion.h"
#include "engine/render/effects/TrailRenderer.h"

namespace client {

class EM_DelayEnableTrailRenderers : public EM_MotionBehaviour {
public:
    float m_DelayEnableWaitDuration = 0;
    std::vector<Ref<TrailRenderer>> m_TrailRendererArray;
    bool m_DisableBehaviourArrayWhenOnDisable = true;
    void OnEnable() override { StartSequence(EnableLater()); }
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(EM_DelayEnableTrailRenderers, (EM_MotionBehaviour),
                         (m_DelayEnableWaitDuration, m_TrailRendererArray, m_DisableBehaviourArrayWhenOnDisable), (),
                         ())

private:
    Sequence EnableLater();
};

// Hides and clears trails when their object moves further than `m_SafeDistance` in one frame, which would draw a long
// streak.
class EM_TrailRenderersPositionGuard : public EM_MotionBehaviour {
public:
    float m_SafeDistance = 5;
    std::vector<Ref<TrailRenderer>> m_TrailRenderers;
    void Start() override;
    void OnEnable() override;
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(EM_TrailRenderersPositionGuard, (EM_MotionBehaviour), (m_SafeDistance, m_TrailRenderers), (),
                         ())

private:
    void Show(bool show);
    std::optional<Vec3> m_CachedPosition;
    bool m_HasStarted = false;
};

}  // namespace client
