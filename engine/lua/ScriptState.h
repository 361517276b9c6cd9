// The state in which scripts live: LuaJIT (Lua 5.1) with its own libraries but `ffi`, and lpeg, cjson, struct and an
// empty pb.
//
//     ScriptState scripts;
//     scripts.SetLoader(readModule);                        // none: there is no such module
//     BindClass<Door>();                                    // engine/lua/ScriptClass.h
//     scripts.Require("base.main");                         // asks the loader for "base/main"
//     scripts.Function("Main")();
//
// Main thread only. Errors in scripts arrive as ScriptError, with the script's text and place.
//
// There may be others beside it, each with its own globals and classes; handles know theirs. What asks for no state in
// particular (BindClass, ScriptTable::New) gets the one in use. That is the one whose scripts run, or:
//
//     ScriptState::Using here(tools);
//     BindClass<Door>();
#pragma once

#include "engine/lua/ScriptCall.h"

namespace engine {

class ScriptState {
public:
    struct Module {
        std::string bytes;
        bool mayBePrecompiled = false;  // such code can corrupt the machine: only from sources that were checked
    };
    // None when there is no such module; may throw.
    using Loader = std::function<std::optional<Module>(const std::string& path)>;

    ScriptState();
    ~ScriptState();
    ScriptState(const ScriptState&) = delete;
    ScriptState& operator=(const ScriptState&) = delete;
    static ScriptState& current();  // the one in use; throws when there is none
    static bool exists();

    class Using {
    public:
        explicit Using(ScriptState& scripts);
        ~Using();
        Using(const Using&) = delete;

    private:
        script::Machine* before_;
    };

    void SetLoader(Loader loader);
    void Require(const std::string& module);
    // A piece of script text; `name` shows in errors.
    void Run(const std::string& text, const std::string& name = "chunk");

    // Globals, also "CS.Send" inside a table; empty when there is none.
    ScriptFunction Function(std::string_view name) const;
    ScriptTable Table(std::string_view name) const;
    // Sets a global, making the tables on the way.
    template <class T>
    void Set(std::string_view name, const T& value) {
        script::StackGuard stack(machine_.get());
        script::Push(stack.state, value);
        StoreGlobal(name);
    }
    // A hand-written function: it reads its arguments from 1 upward, pushes results and answers their count.
    // What it throws becomes a script error.
    void SetFunction(std::string_view name, int (*function)(lua_State*));

    // Values left on the main stack, which is 0 between calls.
    int stackTop() const;
    std::string DescribeStack() const;
    void ClearStack();

    void Collect();                  // everything that nobody holds
    bool CollectStep(int size = 1);  // a little of it; true when a round is complete
    double usedKilobytes() const;

    // A script is running: the state can't end now.
    bool isBusy() const;
    lua_State* main() const { return main_; }
    // Where the scripts are now: the main state or a coroutine.
    static lua_State* running();

private:
    friend int LoadScriptModule(lua_State* state);
    void StoreGlobal(std::string_view name);
    bool PushGlobal(std::string_view name) const;

    std::unique_ptr<script::Machine> machine_;
    lua_State* main_ = nullptr;
    Loader loader_;
};

}  // namespace engine
