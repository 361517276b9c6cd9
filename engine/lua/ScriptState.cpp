#include "engine/lua/ScriptState.h"

#include <random>

#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "engine/lua/Machine.h"
#include "engine/lua/Protobuf.h"
#include "engine/platform/SystemLanguage.h"

namespace engine {
namespace script {

Machine* machine = nullptr;
static std::vector<Machine*> machines;  // all states, the oldest first
const uint64_t secret = uint64_t(std::random_device()()) << 32 | std::random_device()();

const Object& Life(const ScriptHandle& handle) {
    return *handle.home()->life;
}

// Lua's error handler: returns the error message as text, and stores the call stack in `machine->traceback`.
static int OnError(lua_State* state) {
    if (lua_type(state, 1) != LUA_TSTRING && !luaL_callmeta(state, 1, "__tostring")) {
        lua_pushstring(state, lua_type(state, 1) == LUA_TNUMBER ? lua_tostring(state, 1) : luaL_typename(state, 1));
    }
    luaL_traceback(state, state, nullptr, 1);
    machine->traceback = lua_tostring(state, -1);
    lua_pop(state, 1);
    return 1;
}

// Called for an error outside of any protected call, such as when memory runs out. Throws it without a call stack.
static int OnPanic(lua_State* state) {
    const char* text = lua_tostring(state, -1);
    throw ScriptError(text ? text : "an error outside any call");
}

struct ScriptLife : Object {};

}  // namespace script

using namespace script;

// The search function behind `require`.
int LoadScriptModule(lua_State* state) {
    std::string path(GetText(state, 1));
    if (path.empty()) throw BadArgument("a module without a name was required");
    std::replace(path.begin(), path.end(), '.', '/');
    ScriptState& scripts = ScriptState::current();
    std::optional<ScriptState::Module> module = scripts.loader_ ? scripts.loader_(path) : std::nullopt;
    if (!module) {
        PushText(state, fmt::format("\n\tno module \"{}\"", path));
        return 1;
    }
    const std::string& bytes = module->bytes;
    size_t start = bytes.starts_with("\xEF\xBB\xBF") ? 3 : 0;
    if (luaL_loadbufferx(state, bytes.data() + start, bytes.size() - start, ("@" + path).c_str(),
                         module->mayBePrecompiled ? "bt" : "t"))
        throw ScriptError(lua_tostring(state, -1));
    return 1;
}

// Logs the use of a missing member, since a silent nil costs script authors hours. The script's line is found at level
// 3, behind the two functions of the base script that looked up the member.
static int ReportMissing(lua_State* state) {
    luaL_where(state, 3);
    LogWarning("{}{} has no member \"{}\"", GetText(state, -1), GetText(state, 1), GetText(state, 2));
    return 0;
}

ScriptState::ScriptState() : machine_(std::make_unique<Machine>()) {
    lua_State* state = main_ = luaL_newstate();
    if (!state) throw InvalidOperation("no memory for a script state");
    machine_->main = machine_->running = state;
    machine_->scripts = this;
    machine_->firstFrame = reinterpret_cast<uintptr_t>(__builtin_frame_address(0));
    machine_->life = new ScriptLife;
    machine_->link = std::make_shared<ScriptLink>(machine_.get());
    machines.push_back(machine_.get());
    if (!machine) machine = machine_.get();
    Using here(*this);
    lua_atpanic(state, OnPanic);

    OpenLibraries(state);
    lua_pushcfunction(state, OnError);
    lua_pushvalue(state, -1);  // this copy of the error handler stays at the bottom of the main stack
    machine->onError = luaL_ref(state, LUA_REGISTRYINDEX);
    OpenLongs(state);
    OpenObjects(state);
    OpenCollections(state);
    OpenFunctions(state);
    OpenStruct();
    OpenProtobuf();
    SetFunction("LoadModule", LoadScriptModule);
    SetFunction("ReportMissing", ReportMissing);
    SetFunction("SystemLanguage", [](lua_State* state) { return PushText(state, SystemLanguage()), 1; });

    // The base script returns the metatables of vectors, and the functions that define and describe classes.
    StackGuard stack;
    if (luaL_loadbuffer(state, baseScript, std::strlen(baseScript), "=base"))
        throw ScriptError(lua_tostring(state, -1));
    ProtectedCall(state, 0, 8);
    machine->kindOfMember = luaL_ref(state, LUA_REGISTRYINDEX);
    machine->defineClass = luaL_ref(state, LUA_REGISTRYINDEX);
    machine->callbacks = luaL_ref(state, LUA_REGISTRYINDEX);
    for (size_t i = machine->vectors.size(); i-- > 0;) machine->vectors[i] = luaL_ref(state, LUA_REGISTRYINDEX);
}

ScriptState::~ScriptState() {
    Machine* const before = std::exchange(machine, machine_.get());
    delete machine_->life;
    machine_->link->isOpen = false;
    lua_close(main_);
    std::erase(machines, machine_.get());
    machine = before != machine_.get() ? before : machines.empty() ? nullptr : machines.front();
}

ScriptState::Using::Using(ScriptState& scripts) : before_(std::exchange(machine, scripts.machine_.get())) {}
ScriptState::Using::~Using() {
    machine = before_;
}

ScriptState& ScriptState::current() {
    if (!machine) throw InvalidOperation("there is no script state");
    return *machine->scripts;
}
bool ScriptState::exists() {
    return machine;
}
lua_State* ScriptState::running() {
    return machine ? machine->running : nullptr;
}

void ScriptState::SetLoader(Loader loader) {
    loader_ = std::move(loader);
}

void ScriptState::Require(const std::string& module) {
    Function("require")(module);
}

void ScriptState::Run(const std::string& text, const std::string& name) {
    StackGuard stack(machine_.get());
    if (luaL_loadbufferx(stack.state, text.data(), text.size(), ("=" + name).c_str(), "t"))
        throw ScriptError(lua_tostring(stack.state, -1));
    ProtectedCall(stack.state, 0, 0);
}

// ---- global variables of the scripts

bool ScriptState::PushGlobal(std::string_view name) const {
    lua_State* state = machine->running;
    lua_pushvalue(state, LUA_GLOBALSINDEX);
    for (size_t start = 0; start <= name.size();) {
        if (!lua_istable(state, -1)) return false;
        size_t end = std::min(name.find('.', start), name.size());
        PushText(state, name.substr(start, end - start));
        PushField(state);
        start = end + 1;
    }
    return true;
}

ScriptFunction ScriptState::Function(std::string_view name) const {
    StackGuard stack(machine_.get());
    return PushGlobal(name) && lua_isfunction(stack.state, -1) ? ScriptFunction(stack.state, -1) : ScriptFunction();
}

ScriptTable ScriptState::Table(std::string_view name) const {
    StackGuard stack(machine_.get());
    return PushGlobal(name) && lua_istable(stack.state, -1) ? ScriptTable(stack.state, -1) : ScriptTable();
}

void ScriptState::StoreGlobal(std::string_view name) {
    lua_State* state = machine->running;
    int value = lua_gettop(state);
    lua_pushvalue(state, LUA_GLOBALSINDEX);
    size_t start = 0;
    for (size_t dot; (dot = name.find('.', start)) != name.npos; start = dot + 1) {
        // On the stack: ... outer, name, outer[name]
        PushText(state, name.substr(start, dot - start));
        lua_pushvalue(state, -1);
        lua_rawget(state, -3);
        if (!lua_istable(state, -1)) {
            lua_pop(state, 1);
            lua_newtable(state);  // on the stack: outer, name, new; then name and new once more for the assignment
            lua_pushvalue(state, -2);
            lua_pushvalue(state, -2);
            lua_rawset(state, -5);
        }
        lua_replace(state, -3);  // continues with the inner table, which takes the place of the outer one on the stack
        lua_pop(state, 1);
    }
    PushText(state, name.substr(start));
    lua_pushvalue(state, value);
    lua_rawset(state, -3);
    lua_settop(state, value - 1);
}

static int CallHost(lua_State* state) {
    auto function = reinterpret_cast<int (*)(lua_State*)>(lua_touserdata(state, lua_upvalueindex(1)));
    try {
        Running here(state);
        machine->walked.clear();
        return function(state);
    } catch (const std::exception& e) {
        PushErrorText(state, e);
    }
    return lua_error(state);
}

void ScriptState::SetFunction(std::string_view name, int (*function)(lua_State*)) {
    StackGuard stack(machine_.get());
    lua_pushlightuserdata(stack.state, reinterpret_cast<void*>(function));
    lua_pushcclosure(stack.state, CallHost, 1);
    StoreGlobal(name);
}

// ---- stack and memory

int ScriptState::stackTop() const {
    return lua_gettop(main_) - 1;  // the error handler lies below
}
bool ScriptState::isBusy() const {
    return machine_->nestedCalls > 0;
}
void ScriptState::ClearStack() {
    lua_settop(main_, 1);
}

std::string ScriptState::DescribeStack() const {
    std::string text;
    for (int i = 1; i <= stackTop(); ++i) {
        int place = i + 1, type = lua_type(main_, place);
        text += fmt::format("{}: {}", i, lua_typename(main_, type));
        if (type == LUA_TSTRING)
            text += fmt::format(" \"{}\"", std::string_view(lua_tostring(main_, place)).substr(0, 80));
        if (type == LUA_TNUMBER) text += fmt::format(" {}", lua_tonumber(main_, place));
        if (type == LUA_TBOOLEAN) text += lua_toboolean(main_, place) ? " true" : " false";
        text += "\n";
    }
    return text;
}

void ScriptState::Collect() {
    Using here(*this);
    lua_gc(machine->running, LUA_GCCOLLECT, 0);
    lua_gc(machine->running, LUA_GCCOLLECT, 0);  // frees what finalizers have released
}
bool ScriptState::CollectStep(int size) {
    Using here(*this);
    return lua_gc(machine->running, LUA_GCSTEP, size) == 1;
}
double ScriptState::usedKilobytes() const {
    return lua_gc(main_, LUA_GCCOUNT, 0) + lua_gc(main_, LUA_GCCOUNTB, 0) / 1024.0;
}

}  // namespace engine
