// Functions of the Lua table CS, which exchange whole tables with scripts. They create entities from received records
// and the scripts' own tables, return attributes and buffs as tables, search for nearby entities and set lists of
// skills.
//
//     function OnRecvPacket(sid, pid, handle, name, id, type, record)
//         local wolf = CS.CreateNPC(record, type, type, -1, -1, setmetatable({}, Wolf))
//         local attributes = CS.entity_attr_totable(record, type, 1)
//
// Each function requires its exact number of arguments. If it finds nothing, it returns nothing.
#pragma once

#include "client/Common.h"

struct lua_State;

namespace client {

struct LuaCustomExport {
    static void Bind();

private:
    static void BindEntities();
    static void BindTables();
    static void BindSearches();
};

}  // namespace client
