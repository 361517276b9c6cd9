// How detailed an entity is drawn and how often it is updated, depending on its distance to the camera.
//
//     config->Initialize(false);
//     EntityLODSettingData* level = config->GetEntityEffectQuality(qualityType, squaredDistance, 0);
//     if (level->canPlayHitEffectFromCaster()) ...
#pragma once

#include "client/Common.h"
#include "engine/core/Asset.h"
#include "engine/math/Color.h"
#include "engine/math/Curve.h"

namespace client {

// Values of `m_EffectQuality`: 3 highest, 2 high, 1 medium, 0 low, -1 never shown, -255 always highest.
struct EffectQuality {
    int m_EffectQuality = 3;
    bool m_EnableCasterHitEffect = false;
    int m_CollideEffectThurshold = 0;  // below this number of live hit effects a new one is always allowed
    // the probability, 0 to 1, that a new hit effect is allowed once there are `m_CollideEffectThurshold` live ones
    float m_CollideEffectRate = 0;

    static inline bool enableEffectQualityOverride = false;
    static inline int effectQualityOverride = 0;

    int effectQuality() const;
};
BOOST_DESCRIBE_STRUCT(EffectQuality, (),
                      (m_EffectQuality, m_EnableCasterHitEffect, m_CollideEffectThurshold, m_CollideEffectRate))

// The effect quality for each global quality tier, or a single entry that applies to all tiers.
class EntityEffectQualityData : public Asset {
public:
    std::vector<EffectQuality> m_EntityGlobalQuality = {{}};

    static inline float collideEffectThursholdGlobalScale = 1;
    static inline float SkillEffects_CollideEffect_Interval = 0.1f;  // minimum seconds between two hit effects on one
                                                                     // creature
    // Returns the number of live effects of the group "hit".
    static inline std::function<int()> countHitEffects = [] { return 0; };

    int effectQuality() const { return Current().effectQuality(); }
    bool enableCasterHitEffect() const { return Current().m_EnableCasterHitEffect; }
    bool canPlayHitEffectFromCaster() const;

    BOOST_DESCRIBE_CLASS(EntityEffectQualityData, (Asset), (m_EntityGlobalQuality), (), ())

private:
    const EffectQuality& Current() const;
};

// Settings for creatures at one level of detail.
class EntityLODSettingData : public Asset {
public:
    float distance = 0;  // the level applies up to this distance, in metres
    int skinQuality = 0;
    bool enableDynamicBone = false, m_DynamicBoneEnable = false;
    Strong<EntityEffectQualityData> m_EntityGlobalQualitySettingData;
    int materialQuality = 0, meshQuality = 0;
    bool isFaceModelVisible = false, supportFaceModel = false;
    float updateInterval = 0, culledUpdateInterval = 0.5f, loadModuleUpdateInterval = 0.1f;

    bool dynamicBoneEnable() const { return m_DynamicBoneEnable; }
    int effectQuality() const {
        return m_EntityGlobalQualitySettingData ? m_EntityGlobalQualitySettingData->effectQuality() : 0;
    }
    bool enableCasterHitEffect() const {
        return m_EntityGlobalQualitySettingData && m_EntityGlobalQualitySettingData->enableCasterHitEffect();
    }
    bool canPlayHitEffectFromCaster() const {
        return m_EntityGlobalQualitySettingData && m_EntityGlobalQualitySettingData->canPlayHitEffectFromCaster();
    }
    // Returns whether the caster's level of detail allows a hit effect. Returns false if there is no level.
    static bool enablePlayHitEffectFromCaster(const EntityLODSettingData* levelOfCaster) {
        return levelOfCaster && levelOfCaster->enableCasterHitEffect();
    }

    BOOST_DESCRIBE_CLASS(EntityLODSettingData, (Asset),
                         (distance, skinQuality, enableDynamicBone, m_DynamicBoneEnable,
                          m_EntityGlobalQualitySettingData, materialQuality, meshQuality, isFaceModelVisible,
                          supportFaceModel, updateInterval, culledUpdateInterval, loadModuleUpdateInterval),
                         (), ())

    int distanceIndex = 0;
    float distanceSQR = 0, defaultDistance = 0;
    void SetDistance(float metres);
};

// The levels of detail of one kind of entity, nearest first.
class EntityLODSettingDataGroup : public Asset {
public:
    int m_QualityType = 0;  // 0 default, 1 large boss
    std::vector<Strong<EntityLODSettingData>> m_EntityLODSettingDatas = std::vector<Strong<EntityLODSettingData>>(3);

    void Initialize();
    void SetDistance(int index, float distance);
    void SetLODDistances(const std::vector<float>& distances);
    void RestoreDefaultDistances();
    // Returns the first level, from `startIndex` on, that applies at this distance, or the last level if there is none.
    EntityLODSettingData* GetEntityEffectQuality(float distanceSQR, int startIndex) const;
    EntityLODSettingData* GetEntityEffectQuality(int index) const;
    EntityLODSettingData* lowestLOD() const;
    float distanceFarest() const { return lowestLOD()->distanceSQR; }

    BOOST_DESCRIBE_CLASS(EntityLODSettingDataGroup, (Asset), (m_QualityType, m_EntityLODSettingDatas), (), ())
};

class EntityQualityConfigAsset : public Asset {
public:
    float m_HUDProjectiveScaleDistance = 30, m_HUDProjectiveMinScale = 0.25f;
    float culledEntityDistanceWeightScale = 1.25f;
    bool debugPlayerCenterCull = false;
    float playerMovingAOCPosOffset = 10, playerMovingAOCPosOffsetSpeed = 1;
    float m_EntityCullInterval = 0.033333335f;
    AnimationCurve m_HUDDistance2CameraCurve;
    float m_HUDDistance2CameraMax = 30;
    AnimationCurve m_HUDDistance2PlayerCurve;
    float m_HUDDistance2PlayerMax = 30;
    float m_HUDEffectVisibleAlpha = 0.9f;
    std::vector<Strong<EntityLODSettingDataGroup>> m_EntityLODSettingDataGroup;
    Strong<EntityLODSettingData> m_OutOfFrustumLOD, m_MainPlayerLODSettingData, m_BestLODData;

    static inline Strong<EntityLODSettingData> bestLOD, mainPlayerLOD, lowestLOD, outOfFrustumLOD;

    // Reads the groups. Does nothing if already initialised, unless `force` is set. Throws if no group has quality type
    // 0 or if two groups have the same type.
    void Initialize(bool force);

    // Returns the levels of detail for this type of entity, or those of type 0 if the type is unknown.
    EntityLODSettingDataGroup* GetEntityLODSettingData(int entityQualityType) const;
    EntityLODSettingData* GetEntityEffectQuality(int entityQualityType, float distanceSQR, int startIndex) const;
    EntityLODSettingData* GetEntityEffectQuality(int entityQualityType, int index) const;
    void SetLODDistances(const std::vector<float>& distances);
    void RestoreDefaultDistances();

    float HUDProjectiveScaleDistanceSQR() const { return m_HUDProjectiveScaleDistanceSQR; }
    float entityCullInterval() const { return m_EntityCullInterval; }
    // Return the size and the opacity of an overhead display. It shrinks with the distance to the camera, and fades
    // with the distances to the camera and to the local player.
    float GetHUDProjectiveScale(float cameraDistanceSQR) const;
    float GetHUDAlpha(float cameraDistanceSQR, float playerDistanceSQR) const;
    bool GetEffectVisibleWithAlpha(float alpha) const { return alpha >= m_HUDEffectVisibleAlpha; }

    BOOST_DESCRIBE_CLASS(EntityQualityConfigAsset, (Asset),
                         (m_HUDProjectiveScaleDistance, m_HUDProjectiveMinScale, culledEntityDistanceWeightScale,
                          debugPlayerCenterCull, playerMovingAOCPosOffset, playerMovingAOCPosOffsetSpeed,
                          m_EntityCullInterval, m_HUDDistance2CameraCurve, m_HUDDistance2CameraMax,
                          m_HUDDistance2PlayerCurve, m_HUDDistance2PlayerMax, m_HUDEffectVisibleAlpha,
                          m_EntityLODSettingDataGroup, m_OutOfFrustumLOD, m_MainPlayerLODSettingData, m_BestLODData),
                         (), ())

private:
    bool m_InitializeOnce = false;
    float m_HUDProjectiveScaleDistanceSQR = 0, m_HUDDistance2CameraMaxSQR = 900, m_HUDDistance2PlayerMaxSQR = 900;
    std::unordered_map<int, Strong<EntityLODSettingDataGroup>> m_EntityLODSettingDataGroupLookup;
};

}  // namespace client
