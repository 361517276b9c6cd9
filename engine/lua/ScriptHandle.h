// Handles with which C++ code keeps Lua functions and tables.
//
//     ScriptFunction open = ScriptState::current().Function("Open");
//     if (open) open(12, "left", &door);                    // a script error arrives as ScriptError
//     int code = open.Call<int>(door);                      // its first result
//     signal.Add(open.As<void(int)>(self));                 // equal to others of the same function and self
//
//     ScriptTable pet = ScriptTable::New();
//     pet.Set("name", "Rex");
//     int age = pet.Get<int>("age");                        // 0 if there is no such field
//
// Copies share one reference. Using a released handle throws. Releasing it twice, or after the scripts have ended, is
// harmless, and allowed on any thread. Files that call functions or read tables include `engine/lua/ScriptCall.h`.
#pragma once

#include "engine/core/Delegate.h"
#include "engine/core/Errors.h"

struct lua_State;

namespace engine {

namespace script {
struct Machine;
}

class ScriptHandle {
public:
    ScriptHandle() = default;
    // Holds the value at an index of the script stack; nil gives an empty handle.
    ScriptHandle(lua_State* state, int index);

    // False if the handle is empty or released, or if the scripts have ended.
    explicit operator bool() const;
    void Release();
    // Pushes the value onto the script stack. Throws if the handle is empty or released.
    void Push(lua_State* state) const;
    // Returns the script state that the value belongs to. Throws if the handle is empty or released.
    script::Machine* home() const;
    // Returns a number that is the same for all handles of one value; 0 if the handle is empty.
    uint64_t identity() const { return body_ ? body_->identity : 0; }
    friend bool operator==(const ScriptHandle& a, const ScriptHandle& b) { return a.identity() == b.identity(); }

private:
    struct Body {
        std::shared_ptr<class ScriptLink> link;
        int reference;
        uint64_t identity;
        ~Body() { Release(); }
        void Release();
    };
    std::shared_ptr<Body> body_;
};

class ScriptFunction : public ScriptHandle {
public:
    using ScriptHandle::ScriptHandle;

    template <class... A>
    void operator()(const A&... arguments) const;
    template <class R, class... A>
    R Call(const A&... arguments) const;

    // Returns a C++ callback, which passes `self`, if given, as the first argument. It counts as empty once the
    // scripts have ended.
    template <class Signature>
    Delegate<Signature> As(const ScriptHandle& self = {}) const;
};

class ScriptTable : public ScriptHandle {
public:
    using ScriptHandle::ScriptHandle;
    static ScriptTable New();

    // Read and write a field as scripts do, so inherited fields are found, too. Keys are numbers or texts.
    template <class T, class K>
    T Get(const K& key) const;
    template <class T, class K>
    void Set(const K& key, const T& value);
    ScriptFunction Function(std::string_view name) const;  // empty if the field isn't a function
    int length() const;
};

}  // namespace engine
