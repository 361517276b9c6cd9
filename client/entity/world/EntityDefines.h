// Rules between entities: which are enemies, and which may be attacked or hit. Also computes positions around a point,
// for example for the attackers of a target.
//
//     EntityDefines::Init();
//     if (EntityDefines::IsEnemy(player.campValue(), wolf.campValue())) ...
//
// A camp is stored in the top four bits of a camp value. For each camp, tables list its enemies and friends; the
// relation need not be mutual.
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
    // ---- sizes, speeds and times, in metres, degrees and seconds. The server and the tables use centimetres,
    // milliseconds and whole percents.
    static constexpr float CMETER_TO_METER = 0.01f, METER_TO_CMETER = 100, MSEC_TO_SEC = 0.001f, PERCENT_100 = 0.01f;
    static constexpr float HALF_GRID = 0.5f, EPSILON_SQR = 1e-4f, EPSILON_SQR_DECIMETER = 0.01f,
                           EPSILON_SQR_LOOSE = 0.625f;
    static constexpr int AIGroupNone = 0, AIGroupPlayer = 1, AIGroupOthers = 2;
    static constexpr int CampTypeMax = 25, MONSTER_TYPE_BOSS = 2, NPCHUD_PREFAB_INDEX = 1;
    static constexpr uint8_t ASTAR_WEIGHT_COST = 10;
    // Names of nodes in models.
    static constexpr const char *HP_HITMASS = "HP_TAG_HIT", *HP_TAG_BILLBOARD = "HP_TAG_BILLBOARD",
                                *HP_FLOATING_TEXT = "HP_FLOATING_TEXT", *HP_TAG_CAMERA_FOLLOW = "HP_TAG_CAMERA_FOLLOW";
    static constexpr float MOUNT_SHADOW_SCALE_FACTOR_X = 2, MOUNT_SHADOW_SCALE_FACTOR_Z = 3;

    static inline float DEFAULT_MOVESPEED = 2, DEFAULT_TURNSPEED = 720;
    static inline float EntityBodyMaxWeight = 100, MinKickDistance = 0.1f, MinAttackPortRadius = 1.4f;
    static inline float SkillCollideHeight = 5;  // how many metres above and below its caster a skill hits
    static inline float FlowDropTime = 1, PET_RELIVE_CD = 45, MELEE_RANGE = 3, SceneTrapHideDelay = 1,
                        EffectLoadDelay = 0.1f;
    // Fade times in seconds.
    static inline float s_CullOutTime = 0.75f, s_CullOutCallbackTime = 0.7f, s_CullInTime = 0.5f;
    // how far one call of MoveTowardGround moves an entity at most, in metres
    static inline float SceneObjectMoveTowardMaxDistanceDelta = 0.1f;
    static inline float SampleCanMoveMaxDistance = 1, OverHeadNodePosOffset = -0.75f;
    static inline float characterControllerHeight = 1, characterControllerRadius = 1;
    static inline int characterControllerDirection = 1;
    static inline bool ShowEmotWhenNPCDetectPlayer = false, HideEntityWithRenderLayer = false;

    // ---- the configuration; default settings until it is loaded
    static EntityConfig* entityConfig();
    static void SetEntityConfig(EntityConfig* config);
    static EntityCommonConfig& entityCommonConfig();

    // ---- camps
    static inline int MainPlayerAndPetCampValue = int(0x80000000), EnemyPlayerCampValue = 0x40000000,
                      NeutralCampValue = 0x20000000, EnemyNPCValue = 0x10000000, CampMaskValue = int(0xF0000000),
                      NeutralOrFriendlyCampValue = int(0xA0000000), PlayerOwnFlagValue = 0x08000000;

    // Sets up the relations of the local player's camp; scripts add those of other camps.
    static void Init();
    // Return the camps that the given camp regards as enemies, as friends, or as neutral or friends.
    static int GetEntityEnemyCamp(int Flag) { return Related(EntityEnemy, Flag); }
    static int GetEntityFriendlyCamp(int Flag) { return Related(EntityFriendly, Flag); }
    static int GetEntityNeutralOrFriendlyCamp(int Flag) { return Related(EntityNeutralOrFriendly, Flag); }
    static bool IsEnemy(int Camp1, int Camp2) { return Camp2 & GetEntityEnemyCamp(Camp1); }
    static bool IsFriendly(int Camp1, int Camp2) { return Camp2 & GetEntityFriendlyCamp(Camp1); }
    static bool IsNeutralOrFriendly(int Camp1, int Camp2) { return Camp2 & GetEntityNeutralOrFriendlyCamp(Camp1); }
    // Sets which camps (`campValue`) are friends of the camp `key` (`mode` 0), neutral or friends (1) or enemies (any
    // other value).
    static void SetEntityRelationFlags(int mode, int key, int campValue);
    // Returns 1 for different sides, 2 for the same side, 0 if neither has a side.
    static int CheckEnemyByStandPoint(int sp1, int sp2) { return sp1 != sp2 ? 1 : sp1 != 0 ? 2 : 0; }

    // ---- players; all functions return false for other entities
    static bool IsSameTeam(const Creature& p0, const Creature& p1);
    static bool IsSameGuild(const Creature& p0, const Creature& p1);
    static bool IsSameServer(const Creature& p0, const Creature& p1);
    static bool IsSameStandPoint(const Creature& p0, const Creature& p1);
    static bool IsGrayName(const Creature& p0);
    static bool IsRedName(const Creature& p0);
    static bool IsCollectionState(uint32_t actorState) { return actorState & 1 << 3; }

    // ---- monsters
    static void SetMonsterEntityTypes(const std::vector<int>& entityTypes);  // adds to the types that count as monsters
    static bool IsMonsterType(const Creature& cc);
    static bool IsEntitySpawning(const Creature& obj);
    // True unless the monster's type marks it as special, such as a boss. Also true for creatures without a
    // configuration.
    static bool IsCommonMonsterUnsafe(const Creature& target);

    // ---- hits and skills
    using EntityCollideFilter = Delegate<bool(const std::string& attacker, const std::string& target, uint8_t)>;
    // Replaces the built-in rule of IsNotAttackable. The filter returns true if the target may NOT be attacked.
    static void SetEntityCollideFilterLuaFunc(EntityCollideFilter func) {
        m_EntityCollideFilterLuaFunc = std::move(func);
    }
    static bool IsNotAttackable(const Creature& mainEnt, const Creature& ent);
    // Returns true if an attack by `mainEnt` can't hit `ent`. `inputFlag`: mask of the camps and kinds that can be hit.
    static bool IsNotCollidable(Creature& mainEnt, const Creature& ent, int inputFlag, bool ignoreDead, bool ignoreSelf,
                                float mainEntHeight, float SkillCollideHeight);
    static bool IsEnemyNotCollidable(Creature& mainEnt, const Creature& ent, int inputFlag, bool ignoreDead,
                                     bool ignoreSelf, float mainEntHeight, float SkillCollideHeight);
    // Returns the factor for how far and how high a hit throws the creature: the heavier the creature, the smaller the
    // factor.
    static float EntityWeightPower(const Creature& c, float MaxWeight);

    static bool IsSkillEffectDisabled(const Creature& creature);
    static bool IsSkillEffectEnabled(const Creature& creature) { return !IsSkillEffectDisabled(creature); }
    static bool IsEntityShowRecvDamage(int type);
    static bool IsEntitySupportMountAnimation(int type);

    static bool CanDoSomething(Creature& mainEnt);
    static bool CanAcceptNewCommand(Creature& mainEnt);

    // ---- showing and hiding; `flag` is the reason (HideEntityReasonFlag)
    static void SetCreatureModelVisible(Creature& mainEnt, bool isVisible, bool isShadowVisible, bool isHUDVisibe,
                                        bool deselectWhenHide, int flag);
    static void SetCreatureRendererVisible(Creature& mainEnt, bool isVisible, bool isShadowVisible, bool isHUDVisibe,
                                           bool deselectWhenHide, int flag);
    static void RestoreVisible(Creature& mainEnt, int flag);

    // ---- positions around a point, as offsets from it
    static std::vector<Vec3> GetCirclePoints(int n, float radius);
    static Vec3 GetCirclePosition(float p, float radius);  // p: position on the circle, from 0 to 1
    static std::vector<Vec3> GetOneCirclePositionList(float targetRadius, int wantPosNum);
    // Returns `wantPosNum` positions on concentric rings. The innermost ring has the radius `targetRadius`, at least
    // one metre, and each further ring is a metre wider.
    static std::vector<Vec3> GetMutilCirclePositionList(float targetRadius, int wantPosNum);
    static const std::vector<Vec3>& GetAttackPort(int rangeID);
    // Returns the walkable position on a circle around the target that is nearest to (resX, resZ), or zero if there is
    // none.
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
    // maps each camp to a bit mask of the camps that are, for example, its enemies
    using Relation = std::unordered_map<int, int>;
    static int Related(const Relation& relation, int camp);

    static inline Relation EntityEnemy, EntityFriendly, EntityNeutralOrFriendly;
    static inline std::set<int> MonsterEntityTypes;
    static inline EntityCollideFilter m_EntityCollideFilterLuaFunc;
};

}  // namespace client
