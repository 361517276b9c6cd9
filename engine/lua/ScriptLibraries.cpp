// Which ready-made libraries scripts find: Lua's own but `ffi`, and those that they get by `require`.
#include "engine/lua/Machine.h"

extern "C" int luaopen_lpeg(lua_State*);
extern "C" int luaopen_cjson(lua_State*);
extern "C" int luaopen_cjson_safe(lua_State*);

namespace engine::script {

static void Open(lua_State* state, const char* name, lua_CFunction open) {
    lua_pushcfunction(state, open);
    lua_pushstring(state, name);
    lua_call(state, 1, 0);
}

static void Provide(lua_State* state, const char* module, lua_CFunction open) {
    lua_getglobal(state, "package");
    lua_getfield(state, -1, "preload");
    lua_pushcfunction(state, open);
    lua_setfield(state, -2, module);
    lua_pop(state, 2);
}

void OpenLibraries(lua_State* state) {
    Open(state, "", luaopen_base);
    Open(state, LUA_LOADLIBNAME, luaopen_package);
    Open(state, LUA_TABLIBNAME, luaopen_table);
    Open(state, LUA_IOLIBNAME, luaopen_io);
    Open(state, LUA_OSLIBNAME, luaopen_os);
    Open(state, LUA_STRLIBNAME, luaopen_string);
    Open(state, LUA_MATHLIBNAME, luaopen_math);
    Open(state, LUA_DBLIBNAME, luaopen_debug);
    Open(state, LUA_BITLIBNAME, luaopen_bit);
    Open(state, LUA_JITLIBNAME, luaopen_jit);
    Provide(state, "lpeg", luaopen_lpeg);
    Provide(state, "cjson", luaopen_cjson);
    Provide(state, "cjson.safe", luaopen_cjson_safe);
}

}  // namespace engine::script
