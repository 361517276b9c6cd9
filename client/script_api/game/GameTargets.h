// The local player's target and skills, and nearby entities.
//
//     local wolf, way = Lua.GameInterface.Player_FindClosestEntityHandle(enemies, 100)     -- within 10 m, squared
//     Lua.GameInterface.SetPlayerLockedHandle(wolf, true)
#pragma once

#include "client/entity/creature/Creature.h"
#include "client/entity/skills/SkillUsage.h"
#include "engine/lua/ScriptHandle.h"

namespace client {

BOOST_DESCRIBE_STRUCT(SkillUsage, (), (ID, Level, CDTime, enabled, type, slotType, group, priority, LastUseTime))

class GameTargets {
public:
    // ---- the local player's target; 0 if there is none
    static int64_t GetPlayerLockedHandle();
    static void SetPlayerLockedHandle(int64_t t, bool postMessage);
    static bool PlayerTargetNextEnemy(int targetMaxCount) { return PlayerTargetNextEnemyEx(targetMaxCount, 2); }
    static bool PlayerTargetNextEnemyEx(int targetMaxCount, int sortType);

    // ---- nearby entities. `typo` is a mask of camps and kinds; distances are squared.
    static Creature* Player_FindClosestEntity(int typo, float sqrDistance, float& distance);
    static int64_t Player_FindClosestEntityHandle(int typo, float sqrDistance, float& distance);
    static Creature* EntityManager_FindClosestEntity(int64_t handle, int typo, float sqrDistance, float& distance);
    static int64_t EntityManager_FindClosestEntityHandle(int64_t handle, int typo, float sqrDistance, float& distance);
    static bool Player_IsEnemy(int64_t handle);
    static bool Player_IsAttackable(int64_t handle);
    static int64_t GetSceneObjectHandleFromGameObject(SceneObject* go);
    static int GetDropObjectCount();
    static void ChangeMainPlayerName(int64_t handle, const std::string& name);

    // ---- detectors; see EntityDetector
    static uint32_t EntityDetector_StartCheck(int64_t ownerhandle, float interval, float range, float nearR,
                                              const ScriptFunction& callback, const std::vector<int>& checkargs);
    static void EntityDetector_StopCheck(uint32_t key);
    static void EntityDetector_PauseCheck(uint32_t key, bool flag);

    // ---- skills. A row: slot type, skill, level, remaining cooldown in ms, an ignored value, usable, type, group,
    // priority.
    using Row = std::vector<int>;
    static std::shared_ptr<SkillUsage> UpdateEntitySkill(Creature& creature, const Row& input);
    static std::shared_ptr<SkillUsage> UpdateSkill(const Row& input, bool add);
    static void CleanupSkill();
    static int PlayerUseSkillSlot(int id, bool breakCurrentAI);  // 0: used, 1: scheduled, -1: refused
    static bool PlayerScheduleUseSkillSlot(int id);
    static void PlayerSetSkillUserOrder(const std::vector<int>& order, int orderIndex);
    // Returns the buff's description with the numbers for this level and layer, both counted from 1. Returns an empty
    // text if the buff has no such level or layer.
    static std::string GetBuffDesc(int buffID, int level, int layer);

    BOOST_DESCRIBE_CLASS(GameTargets, (),
                         (GetPlayerLockedHandle, SetPlayerLockedHandle, PlayerTargetNextEnemy, PlayerTargetNextEnemyEx,
                          Player_FindClosestEntity, Player_FindClosestEntityHandle, EntityManager_FindClosestEntity,
                          EntityManager_FindClosestEntityHandle, Player_IsEnemy, Player_IsAttackable,
                          GetSceneObjectHandleFromGameObject, GetDropObjectCount, ChangeMainPlayerName,
                          EntityDetector_StartCheck, EntityDetector_StopCheck, EntityDetector_PauseCheck, UpdateSkill,
                          CleanupSkill, PlayerUseSkillSlot, PlayerSetSkillUserOrder, GetBuffDesc),
                         (), ())
};

}  // namespace client
