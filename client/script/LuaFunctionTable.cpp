#include "client/script/LuaFunctionTable.h"

namespace client {

bool LuaSlots::Set(int index, const std::string& funcname) {
    ScriptFunction found = _luaRefTable.Function(funcname);
    ScriptFunction& slot = engine::At(_luaFunctions, index);
    if (!found) return false;
    slot = std::move(found);
    return true;
}

void LuaSlots::Set(int index, ScriptFunction handle) {
    engine::At(_luaFunctions, index) = std::move(handle);
}

void LuaSlots::Dispose() {
    _luaRefTable.Release();
    for (ScriptFunction& function : _luaFunctions) function.Release();
}

const ScriptFunction& LuaStringMethodTable::GetMethodWithName(std::string_view name) {
    static const ScriptFunction none;
    for (auto& [known, function] : _luaFunctions)
        if (known == name) return function;
    ScriptFunction found = _luaRefTable.Function(name);
    return found ? _luaFunctions.emplace_back(name, std::move(found)).second : none;
}

void LuaStringMethodTable::Dispose() {
    _luaRefTable.Release();
    for (auto& [name, function] : _luaFunctions) function.Release();
}

}  // namespace client
