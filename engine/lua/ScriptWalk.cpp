#include "engine/lua/ScriptWalk.h"

#include <numeric>

#include "engine/lua/Machine.h"
#include "engine/lua/ScriptValue.h"

namespace engine {

using namespace script;

namespace {

struct Entry {
    int key;
    // stack index of the key's value; 0: the stack had no room for it, so the value is read from the table again
    int place;
};

// Brings entries with neighbouring keys close together. The data that callers look up for such keys mostly lies side by
// side in memory, so more of it is found in the processor's cache.
void Gather(std::vector<Entry>& entries) {
    constexpr uint32_t heaps = 2048;
    if (entries.size() < 100) return;
    std::array<uint32_t, heaps + 1> begin{};
    for (const Entry& entry : entries) ++begin[uint32_t(entry.key) % heaps + 1];
    std::partial_sum(begin.begin(), begin.end(), begin.begin());
    std::vector<Entry> gathered(entries.size());
    for (const Entry& entry : entries) gathered[begin[uint32_t(entry.key) % heaps]++] = entry;
    entries.swap(gathered);
}

}  // namespace

void WalkNumbers(const ScriptTable& table, const std::function<void(int key, lua_State* state, int place)>& entry) {
    constexpr int step = 256;
    StackGuard stack(table.home());
    lua_State* state = stack.state;
    table.Push(state);
    const int walked = lua_gettop(state);
    std::vector<Entry> entries;
    std::string stranger;
    int last = walked, room = walked;  // stack index of the newest value, and the highest index that is allowed
    lua_pushnil(state);
    while (lua_next(state, walked)) {
        if (lua_type(state, -2) != LUA_TNUMBER) {
            stranger = WrongValue(state, -2, "").found;
            break;
        }
        if (last == room && lua_checkstack(state, step + 10)) room += step;
        entries.push_back({int(lua_tointeger(state, -2)), last < room ? ++last : 0});
        entries.back().place ? lua_insert(state, -2) : lua_settop(state, -2);
    }
    Gather(entries);
    for (const auto& [key, place] : entries) {
        if (place) {
            entry(key, state, place);
            continue;
        }
        lua_settop(state, last);
        lua_rawgeti(state, walked, key);
        if (!lua_isnil(state, -1)) entry(key, state, last + 1);
    }
    if (!stranger.empty()) throw BadArgument("a key has to be a number, not " + stranger);
}

}  // namespace engine
