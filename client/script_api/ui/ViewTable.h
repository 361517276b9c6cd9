// Applies many small changes in one call, each to the node at a given path:
//
//     Lua.UIHelper.SubmitViewTable(window, {
//         {"Head/Name", 8, "Anna"},          -- 8: its text, 9: its colour
//         {"Head/New", 2, false},            -- 2: hidden
//     })
//
// The other operations are defined in ViewTable.cpp.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/lua/ScriptHandle.h"

namespace client {

class ViewTable {
public:
    static void SubmitViewTable(SceneObject& root, const ScriptTable& changes);
    BOOST_DESCRIBE_CLASS(ViewTable, (), (SubmitViewTable), (), ())
};

}  // namespace client
