#include "client/script/CallLuaFunctionBriskBehavior.h"

#include "engine/core/Log.h"
#include "engine/lua/ScriptState.h"

namespace client {

template <class... A>
static void CallGlobal(const std::string& name, A... arguments) {
    ScriptFunction function = ScriptState::current().Function(name);
    function ? function(arguments...) : LogWarning("Lua function {} not exists", name);
}

void CallLuaFunctionBriskBehavior::CallLuaFunction() {
    CallGlobal(functionName);
}
void CallLuaFunctionBriskBehavior::CallLuaFunction(bool flag) {
    CallGlobal(functionName, flag);
}

}  // namespace client
