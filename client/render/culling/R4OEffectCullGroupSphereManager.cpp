#include "client/render/culling/R4OEffectCullGroupSphereManager.h"

#include "client/render/R4OSystem.h"
#include "engine/core/SceneObject.h"

namespace client {

void R4OCullGroupSphereData::Init(SceneObject& object, bool initializeSize, bool setDefaultState) {
    particleSystems.clear();
    Vec3 size;
    for (ParticleSystem* effect : object.GetComponentsInChildren<ParticleSystem>()) {
        particleSystems.emplace_back(effect);
        size = Max(size, effect->bounds().extents * 2);
        if (setDefaultState) effect->emission = effect->playOnAwake = false;
    }
    m_Position = object.transform().position();
    if (initializeSize || m_Radius < 1e-6f) m_Radius = std::clamp(std::max({size.x, size.y, size.z}), 2.0f, 5.0f);
}

// What is in the air lives on.
void R4OCullGroupSphereData::Show(bool visible) {
    if (std::exchange(m_WasVisible, visible) == visible) return;
    for (const Ref<ParticleSystem>& each : particleSystems) {
        if (!each) continue;
        each->emission = visible;
        if (visible) each->Play();
    }
}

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
            if (effect) effect->emission = false;  // until it is seen
    }
    m_CullingGroup = std::make_unique<CullingGroup>();
    m_CullingGroup->SetSpheres(spheres);
    m_CullingGroup->SetCount(int(spheres->size()));
    m_CullingGroup->onStateChanged = [this](const CullingGroupEvent& event) {
        m_R4OCullGroupSphereData[size_t(event.index)].OnCullingGroupStateChanged(event);
    };
    SetCullingGroupBoundingDistances(R4OQualityGlobalSettings::currentSetting(), {});
    SetCullingGroupCamera(camera);
    m_CullingGroup->SetReference(&camera->transform());
}

void R4OEffectCullGroupSphereManager::SetCullingGroupBoundingDistances(const R4OQualitySettings& settings,
                                                                       R4OQualityGlobalSettings::Mode) {
    runtimeDistances_ = m_Distances;
    for (float& each : runtimeDistances_) each *= settings.cullGroupDistanceScale;
    if (m_CullingGroup) m_CullingGroup->SetDistances(runtimeDistances_);
}
void R4OEffectCullGroupSphereManager::SetCullingGroupCamera(Camera* camera) {
    if (m_CullingGroup) m_CullingGroup->SetTargetCamera(camera);
}

}  // namespace client
