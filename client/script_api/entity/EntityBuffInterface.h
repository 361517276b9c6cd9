// Lets scripts add buffs to creatures, and choose which changes of each kind of entity they are notified of.
//
//     local glow = Lua.EntityInterface.Creature_AddBuff(wolf, 1203, 1)      -- its handle: -1, -2, ...
//     Lua.EntityInterface.Creature_RemoveBuff(wolf, glow)
#pragma once

#include "client/net/AttributeStructs.h"

namespace client {

class EntityBuffInterface {
public:
    // Add a buff to a creature. If the creature doesn't exist, these log an error and return false or 0.
    static bool Creature_AddBuff(int id, int BuffID, int64_t BuffHandle, int BuffLayer);
    static int64_t Creature_AddBuff(int id, int BuffID, int BuffLayer) {
        return Creature_AddBuff(id, BuffID, BuffLayer, 0);
    }
    static int64_t Creature_AddBuff(int id, int BuffID, int layer, int level);
    static bool Creature_RemoveBuff(int id, int64_t BuffHandle);
    // Shows the effects of a buff without adding the buff.
    static int64_t Creature_StartBuffEffect(int id, int BuffID);
    static bool Creature_EndBuffEffect(int id, int64_t BuffHandle);
    static CountedPtr<otherPlayerbufferStruct> Creature_TestBuffer(int id, int64_t buffHandle);
    static int64_t AddOtherPlayerbufferStructFromJson(int creatureID, const std::string& json);

    // Chooses the attributes that entities' script tables contain, and those whose changes scripts are notified of. nil
    // keeps the current choice.
    static void SetEntityDataControl(int entityType, const std::optional<std::vector<int>>& totable,
                                     const std::optional<std::vector<int>>& change);
    // Returns true if scripts have chosen the attributes, even if they chose none.
    static bool HasAttributeList(int entityType) { return withAttributeList_.count(entityType) > 0; }
    // Selects further buffs that scripts are notified of: by the buffs' ids, their effects and their groups.
    using Ids = std::optional<std::vector<int>>;
    static void SetEntityBuffControl(int entityType, const Ids& buff_lua_should_care_lookup,
                                     const Ids& buff_effect_lua_should_care_lookup,
                                     const Ids& buff_groupId_lua_should_care_lookup);

    BOOST_DESCRIBE_CLASS(EntityBuffInterface, (),
                         ((bool(int, int, int64_t, int))Creature_AddBuff, (int64_t(int, int, int))Creature_AddBuff,
                          (int64_t(int, int, int, int))Creature_AddBuff, Creature_RemoveBuff, Creature_StartBuffEffect,
                          Creature_EndBuffEffect, Creature_TestBuffer, AddOtherPlayerbufferStructFromJson,
                          SetEntityDataControl, SetEntityBuffControl),
                         (), ())

private:
    static inline std::set<int> withAttributeList_;  // entity types for which scripts have chosen attributes
};

}  // namespace client
