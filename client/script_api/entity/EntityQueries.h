// Queries about entities, for scripts. They return entities as plain tables, whose contents scripts define first:
//
//     Lua.EntityInterface.SetEntityResultAttr(1, {6, 8, 14, -2})             -- pairs: kind of value, attribute
//     local wolf = Lua.EntityInterface.GetEntityAttr(handle, 1, true)        -- wolf[8], wolf[-2], wolf.pos, wolf.cid
#pragma once

#include "client/Common.h"
#include "engine/lua/ScriptHandle.h"

namespace client {

class Creature;

class EntityQueries {
public:
    static void SetEntityResultAttr(int id, const std::vector<int>& keys) { s_EntityResultAttr[id] = keys; }
    static ScriptTable EntityToLuaTable(Creature& inputEnt, const std::vector<int>& keys, bool withTransform);

    // Returns an entity as a table, or nil if there is no such entity.
    static ScriptTable GetEntityAttr(int64_t handle, int retKey, bool withTransform);
    // Returns the selectable entity that is closest to the entity `handle`, or nil. `sqrDistance` limits the search;
    // `distance` is set to the squared distance.
    static ScriptTable CollideClosestEntity(int64_t handle, int retKey, int typo, bool withTransform,
                                            bool checkSelectable, float sqrDistance, float& distance);
    // Returns all selectable entities of these kinds whose abnormal conditions, masked with `checkAbnormalFlag`, equal
    // `checkAbnormalValue`. Returns an empty list unless both `checkSelectable` and `checkAbnormal` are true.
    static ScriptTable CollideEntity(int retKey, int typo, bool withTransform, bool checkSelectable, bool checkAbnormal,
                                     uint32_t checkAbnormalFlag, uint32_t checkAbnormalValue);
    static int64_t HasEntityOfType(int type);  // returns the configuration id of an entity of this type, or 0

    static bool IsCreatureValid(int id);
    // Return the creature if it has the class in the function's name, otherwise null.
    static Creature* GetMonster(int id) { return Find(id, "Monster"); }
    static Creature* GetHumanMonster(int id) { return Find(id, "HumanMonster"); }
    static Creature* GetCollectableCreature(int id) { return Find(id, "CollectableCreature"); }
    static Creature* GetCollectableMapObject(int id) { return Find(id, "MapObject"); }
    static Creature* GetPlayerAvatar(int id) { return Find(id, "PlayerAvatar"); }
    static Creature* GetOtherPlayer(int id) { return Find(id, "OtherPlayer"); }
    static Creature* GetOtherPet(int id) { return Find(id, "OtherPet"); }
    static Creature* GetPlayerPet(int id) { return Find(id, "PlayerPet"); }

    // Finds a position at which the local player can stand beside the creature.
    static void Creaute_NearbyPosition(int id, float& x, float& z);

    BOOST_DESCRIBE_CLASS(EntityQueries, (),
                         (SetEntityResultAttr, EntityToLuaTable, GetEntityAttr, CollideClosestEntity, CollideEntity,
                          HasEntityOfType, IsCreatureValid, GetMonster, GetHumanMonster, GetCollectableCreature,
                          GetCollectableMapObject, GetPlayerAvatar, GetOtherPlayer, GetOtherPet, GetPlayerPet,
                          Creaute_NearbyPosition),
                         (), ())

private:
    static const std::vector<int>& Layout(int retKey);
    static Creature* Find(int id, const char* className);

    static inline std::unordered_map<int, std::vector<int>> s_EntityResultAttr;
};

}  // namespace client
