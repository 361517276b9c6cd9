// Functions of the scripts' table CS, which work on whole tables at once: entities from received records with the
// scripts' own tables, attributes and buffs as tables, who is near, and lists of skills.
//
//     function OnRecvPacket(sid, pid, handle, name, id, type, record)
//         local wolf = CS.CreateNPC(record, type, type, -1, -1, setmetatable({}, Wolf))
//         local attributes = CS.entity_attr_totable(record, type, 1)
//
// Each wants exactly its arguments. Where nothing is found, nothing comes back.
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
