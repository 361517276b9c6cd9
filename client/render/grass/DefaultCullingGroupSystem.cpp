#include "client/render/grass/DefaultCullingGroupSystem.h"

namespace client {

void DefaultCullingGroupSystem::OnEnable() {
    Camera::preRender.Add({this, &DefaultCullingGroupSystem::OnPreRender});
}
void DefaultCullingGroupSystem::OnDisable() {
    Camera::preRender.Remove({this, &DefaultCullingGroupSystem::OnPreRender});
}

void DefaultCullingGroupSystem::OnTrunksChanged() {
    auto spheres = std::make_shared<std::vector<BoundingSphere>>();
    for (GrassTrunkData& trunk : *m_Trunks) {
        trunk.owner = m_Owner.get();
        trunk.isVisible = false;
        trunk.currentDistanceIndex = 0;
        spheres->push_back({trunk.centerPos, trunk.radius()});
    }
    LogInfo("GrassSystemInstancingBuffer new CullingGroup");
    m_CullingGroup = std::make_unique<CullingGroup>();
    m_CullingGroup->onStateChanged = [this](const CullingGroupEvent& event) { OnCullingGroupEventStateChange(event); };
    m_CullingGroup->SetSpheres(spheres);
    m_CullingGroup->SetCount(int(spheres->size()));
}

void DefaultCullingGroupSystem::OnCameraChanged() {
    m_CullingGroup->SetTargetCamera(m_TargetCamera.get());
    m_CullingGroup->SetReference(&m_TargetCamera->transform());
    m_CullingGroupDirtyCount = CullingGroupDirtyMax;
}
void DefaultCullingGroupSystem::SetCullingGroupBoundingDistances(const std::vector<float>& distances) {
    if (m_CullingGroup) m_CullingGroup->SetDistances(distances);
    // collect again: each level of detail leaves out a different share of the plants
    m_CullingGroupDirtyCount = CullingGroupDirtyMax;
    newLevelFrames_ = 2;
}

void DefaultCullingGroupSystem::OnCullingGroupEventStateChange(const CullingGroupEvent& event) {
    if (!m_Owner) return;
    const bool matters = event.hasBecomeVisible() || event.hasBecomeInvisible() || newLevelFrames_ > 0;
    m_CullingGroupDirtyCount += matters ? CullingGroupDirtyMax : 1;
    GrassTrunkData& trunk = (*m_Trunks)[size_t(event.index)];
    trunk.isVisible = event.isVisible;
    trunk.currentDistanceIndex = event.currentDistance;
    m_Owner->SetDirty();
}

// Returns whether the visible grass must be collected again. This never happens while the camera is disabled; once it
// is enabled again, all grass is collected.
bool DefaultCullingGroupSystem::ShouldUpdate() {
    if (!m_TargetCamera || !works()) return false;
    if (!m_TargetCamera->activeAndEnabled()) m_CullingGroupDirtyCount = CullingGroupDirtyMax;
    if (!m_TargetCamera->activeAndEnabled() || m_CullingGroupDirtyCount < CullingGroupDirtyMax) return false;
    m_CullingGroupDirtyCount = 0;
    return true;
}

int DefaultCullingGroupSystem::OnUpdate() {
    newLevelFrames_ = std::max(0, newLevelFrames_ - 1);
    if (!ShouldUpdate()) return 0;
    Collect();
    m_RenderDirty = true;
    return 0;
}
void DefaultCullingGroupSystem::OnLateUpdate() {
    const bool changed = std::exchange(m_RenderDirty, false);
    if (works() && (changed || m_Owner->drawsEachFrame())) m_Owner->Render();
}
// Draws what the camera has just found. Otherwise, the first picture after a cut would show bare ground.
void DefaultCullingGroupSystem::OnPreRender(Camera& camera) {
    if (&camera != m_TargetCamera.get() || !m_Owner || m_Owner->drawsEachFrame() || !ShouldUpdate()) return;
    Collect();
    m_Owner->Render();
}

void DefaultCullingGroupSystem::Collect() {
    m_Owner->ClearBuffer();
    for (const GrassTrunkData& trunk : *m_Trunks)
        if (trunk.isVisible) m_Owner->AddBuffer(trunk);
}

}  // namespace client
