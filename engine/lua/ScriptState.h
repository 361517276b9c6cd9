// The state in which scripts run: LuaJIT (Lua 5.1) with its own libraries except `ffi`, and with lpeg, cjson, struct
// and pb.
//
//     ScriptState scripts;
//     scripts.SetLoader(readModule);                        // returns std::nullopt for an unknown module
//     BindClass<Door>();                                    // engine/lua/ScriptClass.h
//     scripts.Require("base.main");                         // asks the loader for "base/main"
//     scripts.Function("Main")();
//
// Main thread only. An error in a script is thrown as ScriptError, with Lua's message, which names the place in the
// script.
//
// There may be several states, each with its own globals and classes; a handle knows to which state its value belongs.
// Functions that don't name a state (BindClass, ScriptTable::New) use the current one: while a script runs, that is the
// script's own state. This makes another state current until the end of the scope:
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
        bool mayBePrecompiled = false;  // precompiled code can corrupt memory: allow it only from verified sources
    };
    // Returns the script module at a path, or std::nullopt if there is none; may throw.
    using Loader = std::function<std::optional<Module>(const std::string& path)>;

    ScriptState();
    ~ScriptState();
    ScriptState(const ScriptState&) = delete;
    ScriptState& operator=(const ScriptState&) = delete;
    static ScriptState& current();  // throws if there is no state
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
    // Runs a piece of script text; `name` appears in error texts.
    void Run(const std::string& text, const std::string& name = "chunk");

    // Return a global, also inside a table ("CS.Send"); empty if it doesn't exist.
    ScriptFunction Function(std::string_view name) const;
    ScriptTable Table(std::string_view name) const;
    // Sets a global, and creates the tables on the way to it.
    template <class T>
    void Set(std::string_view name, const T& value) {
        script::StackGuard stack(machine_.get());
        script::Push(stack.state, value);
        StoreGlobal(name);
    }
    // Adds a C++ function that is written by hand: it reads its arguments from index 1 on, pushes its results and
    // returns their number. Its exceptions become script errors.
    void SetFunction(std::string_view name, int (*function)(lua_State*));

    // Returns how many values lie on the main stack. Between calls, any value there was left behind by mistake.
    int stackTop() const;
    std::string DescribeStack() const;
    void ClearStack();

    void Collect();  // frees everything that isn't referenced
    // does a part of a garbage collection; returns true when the collection is complete
    bool CollectStep(int size = 1);
    double usedKilobytes() const;

    // True while a script is running: the state must not be destroyed then.
    bool isBusy() const;
    lua_State* main() const { return main_; }
    // Returns the coroutine that is running, or the main state.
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
