#include "client/debug/preview/LuaClientEditor.h"

#include "client/script/LuaManager.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"

namespace client {

void LuaClientEditor::Init(const std::string& path, const std::string& script) {
    Dispose();
    loadFromBundle = std::exchange(LuaManager::lua_from_bundle, false);
    state_ = std::make_unique<ScriptState>();
    state_->SetLoader([path](const std::string& module) -> std::optional<ScriptState::Module> {
        const fs::path file = JoinInside(path, module + ".lua");
        if (!fs::exists(file)) return std::nullopt;
        return ScriptState::Module{ReadTextFile(file)};
    });
    const ScriptState::Using here(*state_);
    const std::string search = fmt::format("package.path = package.path .. \";{}/?.lua\"", path);
    LogInfo("{}", search);
    state_->Run(search, "LuaState");
    if (!script.empty()) state_->Run(script, "LuaState");
}

void LuaClientEditor::Dispose() {
    if (!state_) return;
    state_.reset();
    LuaManager::lua_from_bundle = loadFromBundle;
}

void LuaClientEditor::LoadLuaTableFromFile(const std::string& file,
                                           const std::function<void(const ScriptTable&)>& action) {
    ScriptState state;
    const ScriptState::Using here(state);
    state.Run("function Load(...) " + ReadTextFile(file) + "\nend", file);
    action(state.Function("Load").Call<ScriptTable>());
}

}  // namespace client
