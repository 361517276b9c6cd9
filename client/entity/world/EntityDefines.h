// The rules between entities: who is whose enemy, who may be attacked or hit, and where several of them find a place.
//
//     EntityDefines::Init();
//     if (EntityDefines::IsEnemy(player.campValue(), wolf.campValue())) ...
//
// A camp lies in the top four bits of its value; for each stands which others are its enemies and friends. It need not
// be mutual.
#pragma once

#include "client/Common.h"
#include "engine/core/Delegate.h"
#include "engine/math/Vec.h"

namespace engine {
class Transform;
}

namespace client {

class Creature;
class EntityConfig;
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
    static constexpr uint8_t ASTAR_WEIGHT_COST = 10;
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
    static inline float SceneObjectMoveTowardMaxDistanceDelta = 0.1f;                              // in one step
    static inline float SampleCanMoveMaxDistance = 1, OverHeadNodePosOffset = -0.75f;
    static inline float characterControllerHeight = 1, characterControllerRadius = 1;
    static inline int characterControllerDirection = 1;
    static inline bool ShowEmotWhenNPCDetectPlayer = false, HideEntityWithRenderLayer = false;

    // ---- the configuration; built-in settings until it has been read
    static EntityConfig* entityConfig();
    static void SetEntityConfig(EntityConfig* config);
    static EntityCommonConfig& entityCommonConfig();

    // ---- camps
    static inline int MainPlayerAndPetCampValue = int(0x80000000), EnemyPlayerCampValue = 0x40000000,
                      NeutralCampValue = 0x20000000, EnemyNPCValue = 0x10000000, CampMaskValue = int(0xF0000000),
                      NeutralOrFriendlyCampValue = int(0xA0000000), PlayerOwnFlagValue = 0x08000000;

    // The relations of the local player's camp; scripts add those of others.
    static void Init();
    // The camps that stand so to the first one.
    static int GetEntityEnemyCamp(int Flag) { return Related(EntityEnemy, Flag); }
    static int GetEntityFriendlyCamp(int Flag) { return Related(EntityFriendly, Flag); }
    static int GetEntityNeutralOrFriendlyCamp(int Flag) { return Related(EntityNeutralOrFriendly, Flag); }
    static bool IsEnemy(int Camp1, int Camp2) { return Camp2 & GetEntityEnemyCamp(Camp1); }
    static bool IsFriendly(int Camp1, int Camp2) { return Camp2 & GetEntityFriendlyCamp(Camp1); }
    static bool IsNeutralOrFriendly(int Camp1, int Camp2) { return Camp2 & GetEntityNeutralOrFriendlyCamp(Camp1); }
    // Mode 0 friendly, 1 neutral or friendly, any other enemy.
    static void SetEntityRelationFlags(int mode, int key, int campValue);
    // 1 for different sides, 2 for the same, 0 when neither has one.
    static int CheckEnemyByStandPoint(int sp1, int sp2) { return sp1 != sp2 ? 1 : sp1 != 0 ? 2 : 0; }

    // ---- players; false for who is none
    static bool IsSameTeam(const Creature& p0, const Creature& p1);
    static bool IsSameGuild(const Creature& p0, const Creature& p1);
    static bool IsSameServer(const Creature& p0, const Creature& p1);
    static bool IsSameStandPoint(const Creature& p0, const Creature& p1);
    static bool IsGrayName(const Creature& p0);
    static bool IsRedName(const Creature& p0);
    static bool IsCollectionState(uint32_t actorState) { return actorState & 1 << 3; }

    // ---- monsters
    static void SetMonsterEntityTypes(const std::vector<int>& entityTypes);  // beside those that are
    static bool IsMonsterType(const Creature& cc);
    static bool IsEntitySpawning(const Creature& obj);
    // Not a boss or the like; also who has no configuration.
    static bool IsCommonMonsterUnsafe(const Creature& target);

    // ---- blows and skills
    using EntityCollideFilter = Delegate<bool(const std::string& attacker, const std::string& target, uint8_t)>;
    // In place of the host's rule on who may be attacked; it answers true for who may not.
    static void SetEntityCollideFilterLuaFunc(EntityCollideFilter func) {
        m_EntityCollideFilterLuaFunc = std::move(func);
    }
    static bool IsNotAttackable(const Creature& mainEnt, const Creature& ent);
    // `inputFlag`: the camps and kinds that are meant.
    static bool IsNotCollidable(Creature& mainEnt, const Creature& ent, int inputFlag, bool ignoreDead, bool ignoreSelf,
                                float mainEntHeight, float SkillCollideHeight);
    static bool IsEnemyNotCollidable(Creature& mainEnt, const Creature& ent, int inputFlag, bool ignoreDead,
                                     bool ignoreSelf, float mainEntHeight, float SkillCollideHeight);
    static float EntityWeightPower(const Creature& c, float MaxWeight);  // how much a blow moves it

    static bool IsSkillEffectDisabled(const Creature& creature);
    static bool IsSkillEffectEnabled(const Creature& creature) { return !IsSkillEffectDisabled(creature); }
    static bool IsEntityShowRecvDamage(int type);
    static bool IsEntitySupportMountAnimation(int type);

    static bool CanDoSomething(Creature& mainEnt);
    static bool CanAcceptNewCommand(Creature& mainEnt);

    // ---- showing and hiding, for one reason (HideEntityReasonFlag)
    static void SetCreatureModelVisible(Creature& mainEnt, bool isVisible, bool isShadowVisible, bool isHUDVisibe,
                                        bool deselectWhenHide, int flag);
    static void SetCreatureRendererVisible(Creature& mainEnt, bool isVisible, bool isShadowVisible, bool isHUDVisibe,
                                           bool deselectWhenHide, int flag);
    static void RestoreVisible(Creature& mainEnt, int flag);

    // ---- places around a point, as offsets from it
    static std::vector<Vec3> GetCirclePoints(int n, float radius);
    static Vec3 GetCirclePosition(float p, float radius);  // p: 0 to 1, once round
    static std::vector<Vec3> GetOneCirclePositionList(float targetRadius, int wantPosNum);
    // On as many rings as it takes, a metre apart.
    static std::vector<Vec3> GetMutilCirclePositionList(float targetRadius, int wantPosNum);
    static const std::vector<Vec3>& GetAttackPort(int rangeID);
    // The walkable place on a circle round the target that is nearest to (resX, resZ); zero when there is none.
    static Vec2 GetNearbyPos(float resX, float resZ, float targetX, float targetZ, float targetRadius, int pointNum);
    static bool Position2DEquals(const Vec3& src, const Vec3& dst, float srqMagnitude) {
        return SqrDistance(src.xz(), dst.xz()) < srqMagnitude;
    }
    static int GetTileDistance(const Transform& src, const Transform& dst);
    static Vec3 GetOverHeadNodePos(const Creature& target);

    BOOST_DESCRIBE_CLASS(EntityDefines, (),
                         (MainPlayerAndPetCampValue, EnemyPlayerCampValue, NeutralCampValue, EnemyNPCValue,
                          CampMaskValue, NeutralOrFriendlyCampValue, PlayerOwnFlagValue, SkillCollideHeight,
                          s_CullOutTime, s_CullOutCallbackTime, s_CullInTime, IsEnemy, IsFriendly, IsNeutralOrFriendly,
                          SetEntityRelationFlags, SetMonsterEntityTypes),
                         (), ())

private:
    using Relation = std::unordered_map<int, int>;  // a camp, the camps that stand so to it
    static int Related(const Relation& relation, int camp);

    static inline Relation EntityEnemy, EntityFriendly, EntityNeutralOrFriendly;
    static inline std::set<int> MonsterEntityTypes;
    static inline EntityCollideFilter m_EntityCollideFilterLuaFunc;
};

}  // namespace client
