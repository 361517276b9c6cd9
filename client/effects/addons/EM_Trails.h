// Glowing streaks behind parts of an effect: when they begin, and that none is drawn when their object jumps.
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

// Trails don't draw a streak when their object jumps.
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
