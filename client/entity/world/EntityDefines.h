// Who is whose enemy. A creature's camp lies in the top four bits of its camp value; for each camp stands which others
// are its enemies and friends. It need not be mutual.
//
//     EntityDefines::Init();
//     if (EntityDefines::IsEnemy(player.campValue(), wolf.campValue())) ...
#pragma once

#include "client/Common.h"

namespace client {

struct EntityCommonConfig;

class EntityDefines {
public:
    // ---- sizes, speeds and times in metres, degrees and seconds; the server and the tables count in centimetres,
    // milliseconds and whole percents
    static constexpr float CMETER_TO_METER = 0.01f, METER_TO_CMETER = 100, MSEC_TO_SEC = 0.001f, PERCENT_100 = 0.01f;
    static constexpr float HALF_GRID = 0.5f, EPSILON_SQR = 1e-4f, EPSILON_SQR_DECIMETER = 0.01f,
                           EPSILON_SQR_LOOSE = 0.625f;
    static constexpr int AIGroupNone = 0, AIGroupPlayer = 1, AIGroupOthers = 2;
    static constexpr int CampTypeMax = 25, MONSTER_TYPE_BOSS = 2, NPCHUD_PREFAB_INDEX = 1;
    // Nodes of a model.
    static constexpr const char *HP_HITMASS = "HP_TAG_HIT", *HP_TAG_BILLBOARD = "HP_TAG_BILLBOARD",
                                *HP_FLOATING_TEXT = "HP_FLOATING_TEXT", *HP_TAG_CAMERA_FOLLOW = "HP_TAG_CAMERA_FOLLOW";
    static constexpr float MOUNT_SHADOW_SCALE_FACTOR_X = 2, MOUNT_SHADOW_SCALE_FACTOR_Z = 3;

    static inline float DEFAULT_MOVESPEED = 2, DEFAULT_TURNSPEED = 720;
    static inline float EntityBodyMaxWeight = 100, MinKickDistance = 0.1f, MinAttackPortRadius = 1.4f;
    static inline float SkillCollideHeight = 5;  // a skill reaches so far up and down
    static inline float FlowDropTime = 1, PET_RELIVE_CD = 45, MELEE_RANGE = 3, SceneTrapHideDelay = 1,
                        EffectLoadDelay = 0.1f;
    static inline float s_CullOutTime = 0.75f, s_CullOutCallbackTime = 0.7f, s_CullInTime = 0.5f;  // fades
    static inline float SceneObjectMoveTowardMaxDistanceDelta = 0.1f;  // up or down in one step
    static inline float SampleCanMoveMaxDistance = 1, OverHeadNodePosOffset = -0.75f;
    static inline float characterControllerHeight = 1, characterControllerRadius = 1;
    static inline int characterControllerDirection = 1;
    static inline bool ShowEmotWhenNPCDetectPlayer = false, HideEntityWithRenderLayer = false;

    // Built-in values until the entities' configuration has been read.
    static EntityCommonConfig& entityCommonConfig();

    // ---- camps
    static inline int MainPlayerAndPetCampValue = int(0x80000000), EnemyPlayerCampValue = 0x40000000,
                      NeutralCampValue = 0x20000000, EnemyNPCValue = 0x10000000, CampMaskValue = int(0xF0000000),
                      NeutralOrFriendlyCampValue = int(0xA0000000), PlayerOwnFlagValue = 0x08000000;

    // The relations of the local player's camp; scripts add those of others.
    static void Init();
    static bool IsEnemy(int Camp1, int Camp2) { return Stands(EntityEnemy, Camp1, Camp2); }
    static bool IsFriendly(int Camp1, int Camp2) { return Stands(EntityFriendly, Camp1, Camp2); }
    static bool IsNeutralOrFriendly(int Camp1, int Camp2) { return Stands(EntityNeutralOrFriendly, Camp1, Camp2); }
    // Mode 0 friendly, 1 neutral or friendly, any other enemy.
    static void SetEntityRelationFlags(int mode, int key, int campValue);

    BOOST_DESCRIBE_CLASS(EntityDefines, (),
                         (MainPlayerAndPetCampValue, EnemyPlayerCampValue, NeutralCampValue, EnemyNPCValue,
                          CampMaskValue, NeutralOrFriendlyCampValue, IsEnemy, IsFriendly, IsNeutralOrFriendly,
                          SetEntityRelationFlags),
                         (), ())

private:
    using Relation = std::unordered_map<int, int>;  // a camp, the camps that stand so to it
    static bool Stands(const Relation& relation, int camp, int other);
    static inline Relation EntityEnemy, EntityFriendly, EntityNeutralOrFriendly;
};

}  // namespace client
