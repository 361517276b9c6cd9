/*
 * Lets scripts use C++ lists and maps in place and converts both to and from script tables.
 * `PushLive` wraps a pointer and its `LiveKind` in a userdata; when a script indexes, assigns or
 * measures it, `Read`, `Write` and `Count` check through `Live` that the object still exists and
 * then call the functions of that `LiveKind`. The conversions in the header walk a list with
 * `CheckList` and `PushElement`, and a map with `PushMap` and `NextPair`, which accept such a
 * userdata as well as a table. `OpenCollections` has to run before `PushLive`, which takes the
 * shared metatable from `machine->collections`.
 */
#include "engine/lua/ScriptLists.h"

#include "engine/core/Log.h"
#include "engine/lua/Machine.h"

namespace engine::script {

// ---- creating script tables

void PushList(lua_State* state, size_t count) {
    Room(state, 12);
    // The size only reserves room. It is capped at 2^20, so that a huge count neither overflows
    // the int nor takes its memory at once; the table still grows as elements arrive.
    lua_createtable(state, int(std::min<size_t>(count, 1 << 20)), 0);
}
void PutElement(lua_State* state, size_t number) {
    lua_rawseti(state, -2, int(number));
}
void PutPair(lua_State* state) {
    lua_rawset(state, -3);
}

// ---- C++ lists and maps

static HeldLive& Live(lua_State* state, int index) {
    auto* live = As<HeldLive>(state, index);
    if (!live) throw WrongValue(state, index, "a list or map");
    // A value pushed with `whole` 0 has nothing set in `watched`, so this test lets it through.
    if (live->watched.everSet() && !live->watched)
        throw MissingObject(live->live->isMap ? "a map of a destroyed object was used"
                                              : "a list of a destroyed object was used");
    return *live;
}

void PushLive(lua_State* state, int whole, void* held, const LiveKind& kind) {
    Room(state, 8);
    HeldLive live{secret + HeldLive::kind, &kind, held, {}, {}};
    if (auto* object = whole ? As<HeldObject>(state, whole) : nullptr) {
        live.watched = object->watched;
        live.owner = object->owner;
    }
    // The metatable is set after this, so `__gc` can't run on memory in which no HeldLive has been
    // constructed yet.
    new (lua_newuserdata(state, sizeof(HeldLive))) HeldLive(std::move(live));
    PushRegistered(state, machine->collections);
    lua_setmetatable(state, -2);
}

size_t CheckPlace(lua_State* state, size_t count) {
    const double number = GetNumber(state, -2);
    // Written as a negation so that NaN is refused, too. With 3 elements, the numbers 1 to 4 pass
    // and give the places 0 to 3; 2.7 gives place 1.
    if (!(number >= 1 && number <= double(count + 1)))
        throw OutOfRange(fmt::format("a list of {} elements can't be written at index {}", count, number));
    return size_t(number) - 1;
}
void ThrowFixed() {
    throw OutOfRange("a list of fixed length can't grow");
}

bool PushCopy(lua_State* state, int index) {
    HeldLive& live = Live(state, index);
    if (!live.live->isMap) {
        const size_t count = live.live->count(live.held);
        PushList(state, count);
        for (size_t i = 1; i <= count; ++i) {
            // `read` pushes the value and leaves the number below it, which is the pair that
            // `PutPair` expects.
            lua_pushnumber(state, double(i));
            live.live->read(state, live.held);
            PutPair(state);
        }
        return false;
    }
    PushList(state, 0);
    live.live->pushKeys(state, live.held);
    for (int i = 1, count = int(lua_objlen(state, -1)); i <= count; ++i) {
        lua_rawgeti(state, -1, i);
        live.live->read(state, live.held);
        // Above the new table lie the list of keys, the key and its value, hence -4.
        lua_rawset(state, -4);
    }
    lua_pop(state, 1);
    return true;
}

// ---- reading lists and maps of scripts

// Logs the script's line if it passes a table with names as keys where a list is expected. Such a table has no list
// elements, so all of it would be lost silently.
static void ReportNames(lua_State* state, int index) {
    StackGuard stack;
    lua_pushvalue(state, index);
    lua_pushnil(state);
    // An empty table has no first pair. It is a valid empty list, so it isn't reported.
    if (!lua_next(state, -2)) return;
    luaL_where(state, 1);
    const std::string place(GetText(state, -1));
    // `insert` succeeds once for each place, so a line that runs again and again logs a single
    // warning.
    if (machine->reported.insert(place).second) LogWarning("{}a list was expected, not a table of names", place);
}

size_t CheckList(lua_State* state, int index) {
    if (lua_isnoneornil(state, index)) return 0;
    // A C++ map gets past this branch and, being no table, makes the next check throw.
    if (As<HeldLive>(state, index) && !Live(state, index).live->isMap)
        return Live(state, index).live->count(Live(state, index).held);
    if (lua_type(state, index) != LUA_TTABLE) throw WrongValue(state, index, "an array");
    const size_t count = lua_objlen(state, index);
    if (count == 0) ReportNames(state, index);
    return count;
}

// Remembers which element is read next, so that an error text can name it. To be called before anything is pushed,
// since `index` may count from the top of the stack.
static void Remember(lua_State* state, int index, int valuesAbove, size_t number) {
    const int top = lua_gettop(state), container = index < 0 ? top + 1 + index : index;
    std::vector<WalkedElement>& walked = machine->walked;
    while (!walked.empty() && walked.back().place != container) walked.pop_back();
    // The second number is where the value will lie. With 5 values on the stack, an element comes
    // to 6, but a map's value to 8, above the table and the key.
    walked.push_back({container, top + valuesAbove, number});
}

void PushElement(lua_State* state, int index, size_t number) {
    Room(state, 12);
    Remember(state, index, 1, number);
    if (lua_type(state, index) == LUA_TTABLE) return lua_rawgeti(state, index, int(number));
    // Looked up before the number is pushed, which would shift a negative `index`. If the list has
    // become shorter during the walk, `read` gives nil.
    HeldLive& live = Live(state, index);
    lua_pushnumber(state, double(number));
    live.live->read(state, live.held);
    lua_remove(state, -2);
}

// A script's table is walked itself, not copied, so it must get no new keys until `NextPair`
// returns false. Nil counts as an empty map, and a C++ list gives a map with the keys from 1 to
// its length.
void PushMap(lua_State* state, int index) {
    Room(state, 12);
    Remember(state, index, 3, 0);
    if (lua_isnoneornil(state, index))
        lua_newtable(state);
    else if (As<HeldLive>(state, index))
        PushCopy(state, index);
    else if (lua_type(state, index) == LUA_TTABLE)
        lua_pushvalue(state, index);
    else
        throw WrongValue(state, index, "a table");
    lua_pushnil(state);
}

bool NextPair(lua_State* state) {
    // The caller must have popped the value but not the key, from which `lua_next` continues. At
    // the end `lua_next` has popped the key itself, so just the table is left to remove.
    if (lua_next(state, -2)) return true;
    lua_pop(state, 1);
    return false;
}

// ---- scripts read and change C++ lists and maps

static int Read(lua_State* state) {
    HeldLive& live = Live(state, 1);
    live.live->read(state, live.held);
    return 1;
}
static int Write(lua_State* state) {
    HeldLive& live = Live(state, 1);
    live.live->write(state, live.held);
    return 0;
}
static int Count(lua_State* state) {
    HeldLive& live = Live(state, 1);
    lua_pushnumber(state, double(live.live->count(live.held)));
    return 1;
}
// Returns to `pairs` a table with the keys of a map, or nothing for a list.
static int Keys(lua_State* state) {
    HeldLive& live = Live(state, 1);
    // The kind of a list has a null `pushKeys`, so this check must come before the call.
    if (!live.live->isMap) return 0;
    live.live->pushKeys(state, live.held);
    return 1;
}
static int ToText(lua_State* state) {
    HeldLive& live = Live(state, 1);
    PushText(state, fmt::format("{} of {}", live.live->isMap ? "map" : "list", live.live->count(live.held)));
    return 1;
}

void OpenCollections(lua_State* state) {
    constexpr luaL_Reg operations[] = {{"__index", Guarded<Read>},    {"__newindex", Guarded<Write>},
                                       {"__len", Guarded<Count>},     {"__tostring", Guarded<ToText>},
                                       {"__gc", Collected<HeldLive>}, {nullptr, nullptr}};
    lua_newtable(state);
    luaL_register(state, nullptr, operations);
    lua_pushboolean(state, false);  // hides the metatable from scripts
    lua_setfield(state, -2, "__metatable");
    machine->collections = luaL_ref(state, LUA_REGISTRYINDEX);
    lua_register(state, "KeysOf", Guarded<Keys>);
}

}  // namespace engine::script
