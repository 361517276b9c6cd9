#include "client/scene/objects/SESceneCullGroupManager.h"

#include "client/render/ShownCamera.h"

namespace client {
namespace {

// Stores the new value and returns whether it differs from the old one.
bool Changes(bool& kept, bool value) {
    return std::exchange(kept, value) != value;
}

void SwitchAll(const auto& parts, bool on, std::vector<Claim<bool>>& off) {
    off.clear();
    if (on) return;
    for (const auto& each : parts)
        if (each) ClaimSwitch(off.emplace_back(), *each, false);
}

}  // namespace

void SESceneCullGroup::SetRendererEnable(bool value) {
    if (Changes(m_RenderersEnabled, value)) SwitchAll(renderers, value, hidden_);
}
void SESceneCullGroup::SetAnimatorEnable(bool value) {
    if (Changes(m_AnimatorEnabled, value)) SwitchAll(animator, value, still_);
}
void SESceneCullGroup::SetParticleSystemEnabled(bool value) {
    if (!Changes(m_ParticleSystemEnabled, value)) return;
    for (const Ref<ParticleSystem>& each : std::exchange(stopped_, {}))
        if (each) each->Play(false);
    if (value) return;
    for (const Ref<ParticleSystem>& each : particleSystem) {
        if (!each || !each->isPlaying()) continue;
        each->Stop(false);
        stopped_.push_back(each);
    }
}

void SESceneCullGroup::ForceEnable(bool value) {
    m_Enabled = value;
    SetParticleSystemEnabled(value);
    SetAnimatorEnable(value);
    SetRendererEnable(value);
}

void SESceneCullGroup::SetLOD(const SESceneCullLOD& lod) {
    m_Enabled = true;
    SetAnimatorEnable(!lod.cullAnimator);
    SetParticleSystemEnabled(!lod.cullParticleSystem);
    SetRendererEnable(!lod.cullRenderer);
}

void SESceneCullGroupManager::Start() {
    if (m_SESceneCullGroup.empty()) return;
    auto spheres = std::make_shared<std::vector<BoundingSphere>>();
    for (const SESceneCullGroup& group : m_SESceneCullGroup)
        spheres->push_back({group.packedBounds.xyz(), group.packedBounds.w});
    m_CullingGroup = std::make_unique<CullingGroup>();
    m_CullingGroup->SetSpheres(spheres);
    m_CullingGroup->SetCount(int(spheres->size()));
    m_CullingGroup->SetDistances({40, 80, 120});
    m_CullingGroup->onStateChanged = [this](const CullingGroupEvent& event) { StateChanged(event); };
}

void SESceneCullGroupManager::LateUpdate() {
    Camera* camera = ShownCamera();
    if (!m_CullingGroup || !camera) return;
    m_CullingGroup->SetReference(&camera->transform());
    m_CullingGroup->SetTargetCamera(camera);
}

void SESceneCullGroupManager::StateChanged(const CullingGroupEvent& event) {
    SESceneCullGroup& group = m_SESceneCullGroup[size_t(event.index)];
    const int band = event.currentDistance;
    if (event.hasBecomeInvisible()) {
        if (group.enabled()) group.ForceEnable(false);
    } else if (band >= 1 && band <= std::ssize(m_SESceneCullLOD)) {
        group.SetLOD(m_SESceneCullLOD[size_t(band - 1)]);
    } else {
        group.ForceEnable(band == 0);
    }
}

}  // namespace client
