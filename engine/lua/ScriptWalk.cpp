#include "engine/lua/ScriptWalk.h"

#include "engine/lua/Machine.h"
#include "engine/lua/ScriptValue.h"

namespace engine {

using namespace script;

void WalkNumbers(const ScriptTable& table, const std::function<void(int key, lua_State* state, int place)>& entry) {
    StackGuard stack(table.home());
    lua_State* state = stack.state;
    table.Push(state);
    const int walked = lua_gettop(state);
    std::vector<double> keys;
    std::string stranger;
    for (lua_pushnil(state); stranger.empty() && lua_next(state, walked); lua_settop(state, walked + 1))
        if (lua_type(state, walked + 1) == LUA_TNUMBER)
            keys.push_back(lua_tonumber(state, walked + 1));
        else
            stranger = WrongValue(state, walked + 1, "").found;
    for (const double key : keys) {
        lua_settop(state, walked);
        lua_pushnumber(state, key);
        lua_rawget(state, walked);
        if (!lua_isnil(state, -1)) entry(Value<int>::From(key), state, walked + 1);
    }
    if (!stranger.empty()) throw BadArgument("a key has to be a number, not " + stranger);
}

}  // namespace engine
