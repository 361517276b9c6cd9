// A Lua state for tools, separate from the game's.
//
//     LuaClientEditor tools;
//     tools.Init("/work/scripts", "require 'exporter'");
//     LuaClientEditor::LoadLuaTableFromFile("skills.lua", [](const ScriptTable& skills) { ... });
#pragma once

#include "client/Common.h"
#include "engine/lua/ScriptState.h"

namespace client {

class LuaClientEditor {
public:
    ~LuaClientEditor() { Dispose(); }

    // Creates the state and runs `script`. Modules are loaded from the folder `path`.
    void Init(const std::string& path, const std::string& script);
    void Fini() { Dispose(); }
    void Dispose();
    ScriptState* luaState() const { return state_.get(); }

    // Passes `action` the table that a file returns. The table is only valid during the call.
    static void LoadLuaTableFromFile(const std::string& file, const std::function<void(const ScriptTable&)>& action);

private:
    std::unique_ptr<ScriptState> state_;
    bool loadFromBundle = false;
};

}  // namespace client
