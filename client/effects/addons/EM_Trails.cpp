#include "client/effects/addons/EM_Trails.h"

namespace client {

Sequence EM_DelayEnableTrailRenderers::EnableLater() {
    co_await Seconds(m_DelayEnableWaitDuration);
    for (const Ref<TrailRenderer>& trail : m_TrailRendererArray) {
        if (!trail) continue;
        trail->Clear();
        trail->SetEnabled(true);
    }
}

void EM_DelayEnableTrailRenderers::OnDisable() {
    StopAllSequences();
    if (!m_DisableBehaviourArrayWhenOnDisable) return;
    for (const Ref<TrailRenderer>& trail : m_TrailRendererArray)
        if (trail) trail->SetEnabled(false);
}

void EM_TrailRenderersPositionGuard::Show(bool show) {
    for (const Ref<TrailRenderer>& trail : m_TrailRenderers) {
        if (!trail) continue;
        if (show) trail->Clear();
        trail->SetEnabled(show);
    }
}

void EM_TrailRenderersPositionGuard::Start() {
    if (m_TrailRenderers.empty())
        for (TrailRenderer* trail : sceneObject().GetComponentsInChildren<TrailRenderer>(true))
            m_TrailRenderers.push_back(trail);
    if (m_TrailRenderers.empty()) return SetEnabled(false);
    Show(false);
    m_HasStarted = true;
}

void EM_TrailRenderersPositionGuard::OnEnable() {
    if (!m_HasStarted) return;
    m_CachedPosition.reset();
    Show(false);
}

void EM_TrailRenderersPositionGuard::LateUpdate() {
    const Vec3 now = transform().position();
    if (!m_CachedPosition) {
        m_CachedPosition = now;
        Show(true);
    } else if (Distance(now, *m_CachedPosition) > m_SafeDistance) {
        m_CachedPosition.reset();
        Show(false);
    } else {
        m_CachedPosition = now;
    }
}

}  // namespace client
