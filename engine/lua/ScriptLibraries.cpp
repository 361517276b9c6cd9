// The libraries that scripts can use: Lua's own except `ffi`, and those that they load by `require`.
#include "engine/json/Json.h"
#include "engine/lua/Machine.h"

extern "C" int luaopen_lpeg(lua_State*);
extern "C" int luaopen_cjson(lua_State*);
extern "C" int luaopen_cjson_safe(lua_State*);

namespace engine::script {

// Lua limits only its own stack. C functions that call scripts also take some of the thread's stack, and may do so in
// an infinite recursion. A phone's thread may have no more than a megabyte. Coroutines get less: an error takes long to
// pass through a thousand of them, since each adds its place to the text.
constexpr size_t maxStack = 768 << 10, maxStackForCoroutines = 256 << 10;

static bool IsStackFull(size_t most) {
    return machine->firstFrame > reinterpret_cast<uintptr_t>(__builtin_frame_address(0)) + most;
}
bool IsStackFull() {
    return IsStackFull(maxStack);
}
// Returns to Lua whether the thread's stack is too full to resume another coroutine. The base script asks before each
// resume: Lua's own resume functions can't be wrapped in `Watched`, since the JIT compiler has to recognize them.
static int IsFullForCoroutines(lua_State* state) {
    return lua_pushboolean(state, IsStackFull(maxStackForCoroutines)), 1;
}

static int Watched(lua_State* state) {
    if (IsStackFull()) return luaL_error(state, "stack overflow");
    const int own = lua_isfunction(state, lua_upvalueindex(1)) ? 1 : 2;
    return lua_tocfunction(state, lua_upvalueindex(own))(state);
}

// Replaces functions of the library on top of the stack by ones that check the thread's stack first.
static void Watch(lua_State* state, std::initializer_list<const char*> functions) {
    for (const char* function : functions) {
        lua_getfield(state, -1, function);
        // `print` reads its first upvalue, so the new function must have the same one
        const bool hasOwn = lua_getupvalue(state, -1, 1);
        if (hasOwn) lua_insert(state, -2);
        lua_pushcclosure(state, Watched, 1 + hasOwn);
        lua_setfield(state, -2, function);
    }
}

// Watches those of Lua's own C functions that call scripts, for example to compare the elements of a list. Functions
// that the JIT compiler handles needn't be watched, since scripts that they call use only Lua's stack. C++ functions
// are watched where they call scripts (ScriptCall.cpp).
static void WatchLibraries(lua_State* state) {
    lua_pushvalue(state, LUA_GLOBALSINDEX);
    Watch(state, {"print", "load", "collectgarbage"});
    lua_getfield(state, -1, LUA_TABLIBNAME);
    Watch(state, {"sort"});
    lua_getfield(state, -2, LUA_STRLIBNAME);
    Watch(state, {"gsub", "format"});
    lua_pop(state, 3);
    lua_register(state, "IsStackFull", IsFullForCoroutines);
}

static int OpenLpeg(lua_State* state) {
    luaopen_lpeg(state);
    Watch(state, {"match"});
    return 1;
}

static int DecodeJson(lua_State* state) {
    size_t size = 0;
    const char* text = lua_tolstring(state, 1, &size);
    if (const std::string_view plain(text, size);
        plain.find("\\ud") != plain.npos || plain.find("\\uD") != plain.npos) {
        const std::string whole = WithWholeCharacters(std::string(plain));
        lua_pushlstring(state, whole.data(), whole.size());
        lua_replace(state, 1);
    }
    // the original function expects cjson's settings as its first upvalue
    return lua_tocfunction(state, lua_upvalueindex(2))(state);
}

template <lua_CFunction open>
static int OpenJson(lua_State* state) {
    open(state);
    lua_getfield(state, -1, "decode");
    lua_getupvalue(state, -1, 1);
    lua_insert(state, -2);
    lua_pushcclosure(state, DecodeJson, 2);
    lua_setfield(state, -2, "decode");
    return 1;
}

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

// Keeps scripts from accessing memory directly. Any number such as 5LL would load `ffi`, but only once, so it is loaded
// here and hidden. String buffers are removed, since they give out bare addresses.
static void WithholdBareMemory(lua_State* state) {
    Open(state, LUA_FFILIBNAME, luaopen_ffi);
    lua_getglobal(state, "package");
    lua_getfield(state, -1, "preload");
    lua_pushnil(state);
    lua_setfield(state, -2, "string.buffer");
    lua_getfield(state, -2, "loaded");
    lua_getfield(state, -1, LUA_FFILIBNAME);
    luaL_ref(state, LUA_REGISTRYINDEX);  // keeps `ffi` loaded: 64-bit numbers need it as long as the state exists
    lua_pushnil(state);
    lua_setfield(state, -2, LUA_FFILIBNAME);
    lua_pop(state, 3);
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
    WithholdBareMemory(state);
    WatchLibraries(state);
    Provide(state, "lpeg", OpenLpeg);
    Provide(state, "cjson", OpenJson<luaopen_cjson>);
    Provide(state, "cjson.safe", OpenJson<luaopen_cjson_safe>);
}

}  // namespace engine::script
