#include "engine/lua/ScriptCall.h"

#include "engine/core/MainThread.h"
#include "engine/lua/Machine.h"

namespace engine {

using namespace script;

// ---- room on the script stack

[[noreturn, gnu::cold, gnu::noinline]] static void ThrowEnded() {
    throw InvalidOperation("the script state was closed");
}
[[noreturn, gnu::cold, gnu::noinline]] static void ThrowOverflow() {
    throw ScriptError("stack overflow");
}

[[noreturn, gnu::cold, gnu::noinline]] static void ThrowUnusable(bool wasReleased) {
    throw InvalidOperation(wasReleased ? "a released script value was used" : "an empty script value was used");
}

void script::Room(lua_State* state, int values) {
    if (!lua_checkstack(state, values)) ThrowOverflow();
}

StackGuard::StackGuard(int room) : StackGuard(machine, room) {}

StackGuard::StackGuard(Machine* wanted, int room) : before_(machine), own_(wanted) {
    if (!wanted) ThrowEnded();
    state = wanted->running;
    top = lua_gettop(state);
    machine = wanted;
    // While no script runs, 32 values need no check: the stack is nearly empty, and Lua guarantees 40 places.
    if (!machine->isOutside || top + room > 32) Room(state, room);
}
StackGuard::~StackGuard() {
    if (machine != own_) return;  // the state was destroyed meanwhile, with its stack
    lua_settop(state, top);
    machine = before_;
}

// ---- handles to script values

void ScriptLink::Release(int reference) {
    if (!isOpen) return;
    std::scoped_lock guard(lock);
    released.push_back(reference);
    hasReleased = true;
}

// Removes the values of released handles from Lua's registry. Handles may be released on any thread, but only the main
// thread may use Lua, so this is called when it creates the next handle.
static void FreeReleased(lua_State* state) {
    std::vector<int> released;
    {
        std::scoped_lock guard(machine->link->lock);
        released.swap(machine->link->released);
        machine->link->hasReleased = false;
    }
    for (int reference : released) luaL_unref(state, LUA_REGISTRYINDEX, reference);
}

ScriptHandle::ScriptHandle(lua_State* state, int index) {
    if (lua_isnoneornil(state, index)) return;
    AssertMainThread();
    Room(state, 4);
    lua_pushvalue(state, index);
    uint64_t identity = reinterpret_cast<uintptr_t>(lua_topointer(state, -1));
    if (machine->link->hasReleased) FreeReleased(state);
    body_ = std::make_shared<Body>(machine->link, luaL_ref(state, LUA_REGISTRYINDEX), identity);
}

void ScriptHandle::Body::Release() {
    if (int held = std::exchange(reference, LUA_NOREF); held != LUA_NOREF) link->Release(held);
}

ScriptHandle::operator bool() const {
    return body_ && body_->reference != LUA_NOREF && body_->link->isOpen;
}

script::Machine* ScriptHandle::home() const {
    if (*this) return body_->link->machine;
    if (!machine) ThrowEnded();
    ThrowUnusable(bool(body_));
}

void ScriptHandle::Release() {
    if (body_) body_->Release();
}

void ScriptHandle::Push(lua_State* state) const {
    if (!*this) ThrowUnusable(bool(body_));
    if (body_->link->machine != machine) throw InvalidOperation("a script value belongs to another state");
    PushRegistered(state, body_->reference);
}

ScriptTable ScriptTable::New() {
    StackGuard stack;
    lua_newtable(stack.state);
    return ScriptTable(stack.state, -1);
}

ScriptFunction ScriptTable::Function(std::string_view name) const {
    StackGuard stack(home());
    Push(stack.state);
    PushText(stack.state, name);
    PushField(stack.state);
    return lua_isfunction(stack.state, -1) ? ScriptFunction(stack.state, -1) : ScriptFunction();
}

int ScriptTable::length() const {
    StackGuard stack(home());
    Push(stack.state);
    return int(lua_objlen(stack.state, -1));
}

// ---- calls of script functions

// For calls that are made while no script runs, the error handler lies at the bottom of the main stack. Nested calls
// push a copy of their own.
ScriptCall::ScriptCall(const ScriptHandle& function, int maxArguments)
    : stack_(function.home(), maxArguments + 4), function_(stack_.top + 1) {
    if (!machine->isOutside) {
        PushRegistered(stack_.state, machine->onError);
        ++function_;
    }
    function.Push(stack_.state);
}

[[noreturn, gnu::cold, gnu::noinline]] static void ThrowFailure(lua_State* state) {
    const char* text = lua_tostring(state, -1);
    throw ScriptError(text ? text : "an error without text", std::exchange(machine->traceback, {}));
}
[[noreturn, gnu::cold, gnu::noinline]] static void ThrowInfinite() {
    throw ScriptError("C++ and Lua functions call each other endlessly");
}

static void RunProtected(lua_State* state, int arguments, int results, int handler) {
    if (machine->nestedCalls >= maxNestedCalls || IsStackFull()) ThrowInfinite();
    ++machine->nestedCalls;
    int failure = lua_pcall(state, arguments, results, handler);
    --machine->nestedCalls;
    if (failure) ThrowFailure(state);
}

void ScriptCall::Run(int results, int arguments) {
    if (arguments < 0) arguments = lua_gettop(stack_.state) - function_;
    bool usesKeptHandler = function_ == stack_.top + 1;
    RunProtected(stack_.state, arguments, results, usesKeptHandler ? 1 : function_ - 1);
}

void script::ProtectedCall(lua_State* state, int arguments, int results) {
    int handler = lua_gettop(state) - arguments;
    PushRegistered(state, machine->onError);
    lua_insert(state, handler);
    RunProtected(state, arguments, results, handler);
    lua_remove(state, handler);
}

// ---- fields of tables, which scripts may have given metamethods

static int Index(lua_State* state) {
    return lua_gettable(state, 1), 1;
}
static int NewIndex(lua_State* state) {
    return lua_settable(state, 1), 0;
}

void script::PushField(lua_State* state) {
    if (!lua_getmetatable(state, -2)) {
        lua_rawget(state, -2);
        return;
    }
    lua_pop(state, 1);
    lua_pushcfunction(state, Index);
    lua_pushvalue(state, -3);
    lua_pushvalue(state, -3);
    lua_remove(state, -4);
    ProtectedCall(state, 2, 1);
}

void script::StoreField(lua_State* state) {
    lua_pushcfunction(state, NewIndex);
    lua_insert(state, -4);
    ProtectedCall(state, 3, 0);
}

}  // namespace engine
