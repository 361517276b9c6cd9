// The internal data of a Lua state, and helper functions for the Lua stack. Only used by the files of this folder.
#pragma once

#include <lua.hpp>

#include "engine/lua/ScriptValue.h"

namespace engine {

class ScriptState;

// Connects script handles with their state. It outlives the state, so handles can be released at any time and on any
// thread.
class ScriptLink {
public:
    std::mutex lock;
    std::vector<int> released;
    std::atomic<bool> hasReleased = false;
    std::atomic<bool> isOpen = true;
    script::Machine* const machine;
    explicit ScriptLink(script::Machine* machine) : machine(machine) {}

    void Release(int reference);
};

namespace script {

inline constexpr int maxDepth = 64;         // nesting depth of tables
inline constexpr int maxNestedCalls = 150;  // nesting depth of calls from C++ to Lua to C++ to Lua ...

// What scripts know of a class, as references in Lua's registry.
struct ScriptClass {
    int table = 0, metatable = 0;
    int face = 0;  // the table that scripts find under the class's name
    bool isBound = false;
};

// An element of a script's list or map that C++ code is reading, and its container. Used for error texts.
struct WalkedElement {
    int container, place;  // indices on the stack
    // the element's number in a list, from 1; 0 for an entry of a map, whose key is on the stack below the value
    size_t number;
};

// The data of one script state. `vectors` and the numbers from `onError` to `callbacks` are references in Lua's
// registry.
struct Machine {
    ScriptState* scripts = nullptr;
    lua_State* main = nullptr;
    lua_State* running = nullptr;
    bool isOutside = true;  // true while no script is calling a C++ function
    int nestedCalls = 0;
    uintptr_t firstFrame = 0;  // address on the thread's stack when the state was created
    int onError = 0, objects = 0, defineClass = 0, kindOfMember = 0, longs = 0, collections = 0, functions = 0,
        callbacks = 0;
    std::array<int, 5> vectors{};
    std::string traceback;  // call stack of the last error
    std::vector<WalkedElement> walked;
    // script lines that passed a table of names instead of a list, which is logged once
    std::set<std::string> reported;
    std::shared_ptr<ScriptLink> link;
    std::unordered_map<const Type*, ScriptClass> classes;
    // keeps the data alive to which bound C++ functions in scripts point
    std::vector<std::shared_ptr<const void>> bindings;
    Object* life = nullptr;
};
extern Machine* machine;  // the current state; null if there is none

inline void PushRegistered(lua_State* state, int reference) {
    lua_rawgeti(state, LUA_REGISTRYINDEX, reference);
}

// While a script calls a C++ function: stores the coroutine in which that script runs.
class Running {
public:
    explicit Running(lua_State* state)
        : before_(std::exchange(machine->running, state)), wasOutside_(std::exchange(machine->isOutside, false)) {}
    ~Running() {
        machine->running = before_;
        machine->isOutside = wasOutside_;
    }

private:
    lua_State* before_;
    bool wasOutside_;
};

// Calls the function on the stack with its arguments. Throws ScriptError.
void ProtectedCall(lua_State* state, int arguments, int results);
// Pushes the message for a script error.
void PushErrorText(lua_State* state, const std::exception& error);
void Room(lua_State* state, int values);

// Userdata of C++ objects is recognized by its size and by a number that no script can know.
extern const uint64_t secret;
template <class T>
T* As(lua_State* state, int index) {
    // light userdata is rejected below, since its length is 0
    auto* data = static_cast<T*>(lua_touserdata(state, index));
    return data && lua_objlen(state, index) == sizeof(T) && data->mark == secret + T::kind ? data : nullptr;
}

struct Long {
    static constexpr int kind = 1;
    uint64_t mark;
    int64_t value;
    uint64_t isUnsigned;
};

struct HeldObject {
    static constexpr int kind = 2;
    uint64_t mark;
    const Type* type;
    // Address of the object, relative to `watched`. When a transform is replaced by one of another type, all Refs to
    // it, such as `watched`, refer to the new one; the userdata then does so, too. Without a watched object, this is
    // the plain address.
    uintptr_t place;
    const Type* lastType;  // the type that the object was last converted to
    uintptr_t lastPlace;
    Ref<Object> watched;
    std::shared_ptr<void> owner;

    static uintptr_t PlaceOf(const void* object, const Object* watched) {
        return reinterpret_cast<uintptr_t>(object) - reinterpret_cast<uintptr_t>(watched);
    }
    static void* At(uintptr_t place, const Object* watched) {
        return reinterpret_cast<void*>(reinterpret_cast<uintptr_t>(watched) + place);
    }
    void* object() const { return At(place, watched.get()); }
};

// A list or map inside a C++ object.
struct HeldLive {
    static constexpr int kind = 3;
    uint64_t mark;
    const LiveKind* live;
    void* held;
    Ref<Object> watched;
    std::shared_ptr<void> owner;
};
// Pushes a Lua table with the entries of the C++ list or map at `index`. Returns true for a map.
bool PushCopy(lua_State* state, int index);

struct HeldFunction {
    static constexpr int kind = 4;
    uint64_t mark;
    RunHeld run;
    std::shared_ptr<void> function;
};

// Destroys userdata for the garbage collector, through which no exception may pass.
template <class T>
int Collected(lua_State* state) {
    if (auto* held = As<T>(state, 1)) {
        Running here(state);
        held->mark = 0;
        held->~T();
    }
    return 0;
}
// Calls a C++ function and turns its exceptions into script errors.
template <int (*function)(lua_State*)>
int Guarded(lua_State* state) {
    try {
        Running here(state);
        machine->walked.clear();
        return function(state);
    } catch (const std::exception& e) {
        PushErrorText(state, e);
    }
    return lua_error(state);
}

void OpenLibraries(lua_State* state);
bool IsStackFull();  // whether scripts and the functions they call have used up their share of the thread's stack
void OpenStruct();
void OpenLongs(lua_State* state);
void OpenObjects(lua_State* state);
void OpenCollections(lua_State* state);
void OpenFunctions(lua_State* state);
int NewObjectMetatable(lua_State* state);
const ScriptClass& ClassFor(const Type& type);
bool IsVector(const Type& type);
extern const char* const baseScript;

}  // namespace script
}  // namespace engine
