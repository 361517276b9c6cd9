#include "client/render/culling/R4OEffectCullGroupSphereManager.h"

#include "client/render/R4OSystem.h"
#include "engine/core/Lists.h"

namespace client {

void R4OEffectCullGroupSphereManager::Awake() {
    R4OQualityGlobalSettings::onQualitySettingsChange.Add(
        {this, &R4OEffectCullGroupSphereManager::SetCullingGroupBoundingDistances});
}
void R4OEffectCullGroupSphereManager::OnDestroy() {
    R4OQualityGlobalSettings::onQualitySettingsChange.Remove(
        {this, &R4OEffectCullGroupSphereManager::SetCullingGroupBoundingDistances});
    m_CullingGroup.reset();
}
void R4OEffectCullGroupSphereManager::OnEnable() {
    if (m_CullingGroup) m_CullingGroup->enabled = true;
}
void R4OEffectCullGroupSphereManager::OnDisable() {
    if (m_CullingGroup) m_CullingGroup->enabled = false;
}

void R4OEffectCullGroupSphereManager::OnAfterSceneLoaded(bool) {
    m_CullingGroup.reset();
    Camera* camera = R4OSystemLocator::R4OSystemInstance().mainCamera();
    if (!camera) camera = Camera::main();
    if (m_R4OCullGroupSphereData.empty() || !camera) return;
    auto spheres = std::make_shared<std::vector<BoundingSphere>>();
    for (R4OCullGroupSphereData& each : m_R4OCullGroupSphereData) {
        spheres->push_back({each.m_Position, each.m_Radius});
        for (const Ref<ParticleSystem>& effect : each.particleSystems)
            if (effect) effect->emission = false;  // emission is off until the sphere becomes visible
    }
    m_CullingGroup = std::make_unique<CullingGroup>();
    m_CullingGroup->SetSpheres(spheres);
    m_CullingGroup->SetCount(int(spheres->size()));
    m_CullingGroup->onStateChanged = [this](const CullingGroupEvent& event) {
        m_R4OCullGroupSphereData[size_t(event.index)].OnCullingGroupStateChanged(event);
    };
    SetCullingGroupBoundingDistances(R4OQualityGlobalSettings::currentSetting(), {});
    SetCullingGroupCamera(camera);
}

void R4OEffectCullGroupSphereManager::SetCullingGroupBoundingDistances(const R4OQualitySettings& settings,
                                                                       R4OQualityGlobalSettings::Mode) {
    runtimeDistances_ = m_Distances;
    for (float& each : runtimeDistances_) each *= settings.cullGroupDistanceScale;
    if (m_CullingGroup) m_CullingGroup->SetDistances(runtimeDistances_);
}
void R4OEffectCullGroupSphereManager::SetCullingGroupCamera(Camera* camera) {
    if (!m_CullingGroup || !camera) return;
    m_CullingGroup->SetTargetCamera(camera);
    m_CullingGroup->SetReference(&camera->transform());
}

// ---- for the tools that prepare maps

void R4OEffectCullGroupSphereManager::Check() const {
    for (size_t i = 0; i < m_R4OCullGroupSphereData.size(); ++i) m_R4OCullGroupSphereData[i].Check(int(i));
}
void R4OEffectCullGroupSphereManager::Check(std::vector<ParticleSystem*>& particleSysAll) const {
    for (const R4OCullGroupSphereData& sphere : m_R4OCullGroupSphereData)
        std::erase_if(particleSysAll,
                      [&](ParticleSystem* each) { return Contains(sphere.particleSystems, Ref(each)); });
}

void R4OEffectCullGroupSphereManager::Restore() {
    m_CullingGroup.reset();
    for (R4OCullGroupSphereData& each : std::exchange(m_R4OCullGroupSphereData, {})) each.Restore();
    for (R4OCullGroupSphere* each : SceneObject::FindComponents<R4OCullGroupSphere>()) DestroyImmediate(*each);
}

void R4OEffectCullGroupSphereManager::OnAfterSceneExport() {
    std::vector<Ref<R4OCullGroupSphere>> marks;
    for (const Ref<Transform>& root : m_Roots)
        if (root)
            for (auto* each : root->sceneObject().GetComponentsInChildren<R4OCullGroupSphere>(true))
                marks.emplace_back(each);
    for (R4OCullGroupSphereData& each : m_R4OCullGroupSphereData) each.BecomeInVisible();
    for (const Ref<R4OCullGroupSphere>& each : marks)
        if (each) DestroyImmediate(*each);
}

}  // namespace client
