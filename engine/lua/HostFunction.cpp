/*
 * Wraps C++ functions as Lua closures and recognizes them when scripts hand them back.
 * PushHostFunction stores the function in userdata that becomes the closure's only upvalue; Run
 * fetches it from there for a call, and GetHostFunction for the way back to C++. OpenFunctions has
 * to run before the first push, since it registers the metatable whose __gc destroys the userdata.
 */
#include "engine/lua/HostFunction.h"

#include "engine/lua/Machine.h"

namespace engine::script {

static int Run(lua_State* state) {
    auto* held = As<HeldFunction>(state, lua_upvalueindex(1));
    const std::shared_ptr<void> function = held->function;  // keeps the function alive, even if the call releases it
    return held->run(state, function.get());
}

void PushHostFunction(lua_State* state, std::shared_ptr<void> function, RunHeld run) {
    Room(state, 8);
    new (lua_newuserdata(state, sizeof(HeldFunction)))
        HeldFunction{secret + HeldFunction::kind, run, std::move(function)};
    // The metatable is set only after construction, so the collector can't destroy an unfinished
    // HeldFunction.
    PushRegistered(state, machine->functions);
    lua_setmetatable(state, -2);
    lua_pushcclosure(state, Guarded<Run>, 1);
}

std::shared_ptr<void> GetHostFunction(lua_State* state, int index, RunHeld run) {
    // This C function proves that the closure comes from PushHostFunction and so has the upvalue
    // read next.
    if (lua_tocfunction(state, index) != Guarded<Run>) return nullptr;
    lua_getupvalue(state, index, 1);
    auto* held = As<HeldFunction>(state, -1);
    lua_pop(state, 1);
    return held && held->run == run ? held->function : nullptr;
}

void PushCallback(lua_State* state, const ScriptFunction& function, const ScriptHandle& self) {
    if (!self) return function.Push(state);
    PushList(state, 2);
    function.Push(state);
    PutElement(state, 1);
    self.Push(state);
    PutElement(state, 2);
    PushRegistered(state, machine->callbacks);
    lua_setmetatable(state, -2);
}

void OpenFunctions(lua_State* state) {
    lua_newtable(state);
    lua_pushcfunction(state, Collected<HeldFunction>);
    lua_setfield(state, -2, "__gc");
    machine->functions = luaL_ref(state, LUA_REGISTRYINDEX);
}

}  // namespace engine::script
