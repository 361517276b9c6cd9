// A script state of its own for tools, beside the game's.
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

    // Modules come from the folder `path` until it is disposed of.
    void Init(const std::string& path, const std::string& script);
    void Fini() { Dispose(); }
    void Dispose();
    ScriptState* luaState() const { return state_.get(); }

    // The table that a file returns. It lives as long as the call.
    static void LoadLuaTableFromFile(const std::string& file, const std::function<void(const ScriptTable&)>& action);

private:
    std::unique_ptr<ScriptState> state_;
    bool loadFromBundle = false;
};

}  // namespace client
