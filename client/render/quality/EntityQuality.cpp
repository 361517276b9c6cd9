#include "client/render/quality/EntityQuality.h"

#include "client/assets/bundles/AssetBundleNameLOD.h"
#include "client/render/quality/R4OQualitySettingsBriskBehaviour.h"
#include "engine/math/Numbers.h"
#include "engine/math/Random.h"
#include "engine/math/Scalar.h"

namespace client {

// ---- effect quality

int EffectQuality::effectQuality() const {
    if (!enableEffectQualityOverride) return m_EffectQuality;
    return AssetBundleNameLOD::GetOverrideEffectQuality(m_EffectQuality, effectQualityOverride);
}

const EffectQuality& EntityEffectQualityData::Current() const {
    const auto* tier = R4OQualitySettingsBriskBehaviour::instance();
    const size_t index = tier && m_EntityGlobalQuality.size() > 1 ? size_t(tier->currentQualityIndex()) : 0;
    if (index >= m_EntityGlobalQuality.size())
        throw OutOfRange(fmt::format("\"{}\" has no effect quality for tier {}", name(), index));
    return m_EntityGlobalQuality[index];
}

bool EntityEffectQualityData::canPlayHitEffectFromCaster() const {
    const EffectQuality& quality = Current();
    if (quality.m_CollideEffectThurshold <= 0) return true;
    int threshold = ToInt(quality.m_CollideEffectThurshold * collideEffectThursholdGlobalScale);
    if (threshold >= 1 && countHitEffects() < threshold) return true;
    return Random::Shared().Value() <= quality.m_CollideEffectRate;
}

// ---- a single level of detail

void EntityLODSettingData::SetDistance(float metres) {
    distance = metres;
    distanceSQR = metres * metres;
}

// ---- the levels of one kind of entity

void EntityLODSettingDataGroup::Initialize() {
    for (size_t i = 0; i < m_EntityLODSettingDatas.size(); ++i) {
        EntityLODSettingData& level = *m_EntityLODSettingDatas[i];
        level.distanceIndex = static_cast<int>(i);
        level.defaultDistance = level.distance;
        level.SetDistance(level.distance);
    }
}

void EntityLODSettingDataGroup::SetDistance(int index, float distance) {
    GetEntityEffectQuality(index)->SetDistance(distance);
}

void EntityLODSettingDataGroup::SetLODDistances(const std::vector<float>& distances) {
    RestoreDefaultDistances();  // for levels beyond the end of `distances`
    for (size_t i = 0; i < std::min(distances.size(), m_EntityLODSettingDatas.size()); ++i)
        m_EntityLODSettingDatas[i]->SetDistance(distances[i]);
}

void EntityLODSettingDataGroup::RestoreDefaultDistances() {
    for (auto& level : m_EntityLODSettingDatas) level->SetDistance(level->defaultDistance);
}

EntityLODSettingData* EntityLODSettingDataGroup::GetEntityEffectQuality(float distanceSQR, int startIndex) const {
    for (size_t i = static_cast<size_t>(std::max(startIndex, 0)); i < m_EntityLODSettingDatas.size(); ++i)
        if (m_EntityLODSettingDatas[i]->distanceSQR > distanceSQR) return m_EntityLODSettingDatas[i].get();
    return lowestLOD();
}

EntityLODSettingData* EntityLODSettingDataGroup::GetEntityEffectQuality(int index) const {
    if (index < 0 || static_cast<size_t>(index) >= m_EntityLODSettingDatas.size())
        throw OutOfRange(fmt::format("\"{}\" has no level {}", name(), index));
    return m_EntityLODSettingDatas[index].get();
}

EntityLODSettingData* EntityLODSettingDataGroup::lowestLOD() const {
    return GetEntityEffectQuality(static_cast<int>(m_EntityLODSettingDatas.size()) - 1);
}

// ---- the levels of detail of all kinds of entities

void EntityQualityConfigAsset::Initialize(bool force) {
    if (m_InitializeOnce && !force) return;
    m_InitializeOnce = true;
    auto squared = [](float value) { return value * value; };
    m_HUDProjectiveScaleDistanceSQR = squared(m_HUDProjectiveScaleDistance);
    m_HUDDistance2CameraMaxSQR = squared(m_HUDDistance2CameraMax);
    m_HUDDistance2PlayerMaxSQR = squared(m_HUDDistance2PlayerMax);

    m_EntityLODSettingDataGroupLookup.clear();
    for (auto& group : m_EntityLODSettingDataGroup) {
        group->Initialize();
        if (!m_EntityLODSettingDataGroupLookup.emplace(group->m_QualityType, group).second)
            throw DuplicateKey(fmt::format("\"{}\" has two groups of quality type {}", name(), group->m_QualityType));
    }
    lowestLOD = GetEntityLODSettingData(0)->lowestLOD();
    outOfFrustumLOD = m_OutOfFrustumLOD;
    mainPlayerLOD = m_MainPlayerLODSettingData;
    bestLOD = m_BestLODData;
}

EntityLODSettingDataGroup* EntityQualityConfigAsset::GetEntityLODSettingData(int entityQualityType) const {
    for (int type : {entityQualityType, 0})
        if (auto found = m_EntityLODSettingDataGroupLookup.find(type); found != m_EntityLODSettingDataGroupLookup.end())
            return found->second.get();
    throw KeyNotFound(fmt::format("\"{}\" has no group of quality type 0", name()));
}

EntityLODSettingData* EntityQualityConfigAsset::GetEntityEffectQuality(int entityQualityType, float distanceSQR,
                                                                       int startIndex) const {
    return GetEntityLODSettingData(entityQualityType)->GetEntityEffectQuality(distanceSQR, startIndex);
}

EntityLODSettingData* EntityQualityConfigAsset::GetEntityEffectQuality(int entityQualityType, int index) const {
    return GetEntityLODSettingData(entityQualityType)->GetEntityEffectQuality(index);
}

void EntityQualityConfigAsset::SetLODDistances(const std::vector<float>& distances) {
    for (auto& group : m_EntityLODSettingDataGroup) group->SetLODDistances(distances);
}

void EntityQualityConfigAsset::RestoreDefaultDistances() {
    for (auto& group : m_EntityLODSettingDataGroup) group->RestoreDefaultDistances();
}

float EntityQualityConfigAsset::GetHUDProjectiveScale(float cameraDistanceSQR) const {
    return std::max(1 - Clamp01(cameraDistanceSQR / m_HUDProjectiveScaleDistanceSQR), m_HUDProjectiveMinScale);
}

float EntityQualityConfigAsset::GetHUDAlpha(float cameraDistanceSQR, float playerDistanceSQR) const {
    return m_HUDDistance2CameraCurve.Evaluate(cameraDistanceSQR / m_HUDDistance2CameraMaxSQR) *
           m_HUDDistance2PlayerCurve.Evaluate(playerDistanceSQR / m_HUDDistance2PlayerMaxSQR);
}

}  // namespace client
