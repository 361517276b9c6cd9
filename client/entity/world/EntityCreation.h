// Lets scripts create entities: from a record that the server sent and left to the scripts, or from a record of their
// own, whose handle only this client knows.
//
//     local record = Lua.EntityInterface.GenMonsterAttr("Wolf", 120, 32.5, 40, 90, 7, 2)
//     local wolf = Lua.EntityInterface.CreateClientEntity(record, true)      -- its lookup id, for Creature_...
//     Lua.EntityInterface.RemoveClientEntity(wolf, 0.5)
#pragma once

#include "client/net/EntityAttribute.h"
#include "engine/lua/ScriptHandle.h"

namespace client {

class EntityCreation {
public:
    static constexpr int64_t firstClientHandle = 0x7000000000000;
    static inline int64_t s_handles = 0;
    static int64_t GenerateClientHandle() { return firstClientHandle + ++s_handles; }

    // ---- records, each with a new handle
    static CountedPtr<actor_attr> NewPlayerAttr();
    static CountedPtr<monster_attr> NewMonsterAttr();
    // Creates the record of a monster. Position in metres, direction in degrees.
    static CountedPtr<monster_attr> GenMonsterAttr(const std::string& name, int modelID, float x, float y, float dir,
                                                   int ID, int type);
    // Creates the record of a drop that shows an award. Position in centimetres.
    static CountedPtr<monster_attr> GenClientDropAttr(const std::string& name, int awardType, int awardId, int count,
                                                      int x, int y, int type);

    // ---- entities. The functions that create one return its lookup id. With `withVisibleCheck`, the entity is
    // switched off while the player is far away.
    static int CreateEntity(const CountedPtr<entity_attr>& attr, int teamID) { return CreateEntity(attr, {}, teamID); }
    static int CreateEntity(const CountedPtr<entity_attr>& attr, const ScriptTable& luaTable, int teamID);
    static int CreateClientEntity(int type, bool withVisibleCheck) {
        return CreateClientEntity(type, {}, withVisibleCheck);
    }
    static int CreateClientEntity(int type, const ScriptTable& luaTable, bool withVisibleCheck);
    static int CreateClientEntity(const CountedPtr<creature_attr>& attr, bool withVisibleCheck) {
        return CreateClientEntity(attr, {}, withVisibleCheck);
    }
    static int CreateClientEntity(const CountedPtr<creature_attr>& attr, const ScriptTable& luaTable,
                                  bool withVisibleCheck);

    // Removes the entity from the world. Its model disappears after `delay` seconds at the latest.
    static void RemoveClientEntity(int id, float delay);
    static void RemoveClientEntity(int64_t handle, float delay);
    static void RemoveAllClientEntity();  // removes only entities that were created with `withVisibleCheck`

    BOOST_DESCRIBE_CLASS(EntityCreation, (),
                         (GenerateClientHandle, NewPlayerAttr, NewMonsterAttr, GenMonsterAttr, GenClientDropAttr,
                          (int(const CountedPtr<entity_attr>&, int))CreateEntity,
                          (int(const CountedPtr<entity_attr>&, const ScriptTable&, int))CreateEntity,
                          (int(int, bool))CreateClientEntity, (int(int, const ScriptTable&, bool))CreateClientEntity,
                          (int(const CountedPtr<creature_attr>&, bool))CreateClientEntity,
                          (int(const CountedPtr<creature_attr>&, const ScriptTable&, bool))CreateClientEntity,
                          (void(int, float))RemoveClientEntity, (void(int64_t, float))RemoveClientEntity,
                          RemoveAllClientEntity),
                         (), ())
};

}  // namespace client
