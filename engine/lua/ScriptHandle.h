// Functions and tables of the scripts, held by the host.
//
//     ScriptFunction open = ScriptState::current().Function("Open");
//     if (open) open(12, "left", &door);                    // a script error arrives as ScriptError
//     int code = open.Call<int>(door);                      // its first result
//     signal.Add(open.As<void(int)>(self));                 // equal to others of the same function and self
//
//     ScriptTable pet = ScriptTable::New();
//     pet.Set("name", "Rex");
//     int age = pet.Get<int>("age");                        // 0 when it has none
//
// Copies share one hold. Using a released one throws; releasing twice, or after the scripts have ended, is harmless,
// and allowed on any thread. What calls functions or reads tables includes `engine/lua/ScriptCall.h`.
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
    // Takes hold of the value at a place of the script stack; nil gives an empty handle.
    ScriptHandle(lua_State* state, int index);

    // False when empty, released, or when the scripts have ended.
    explicit operator bool() const;
    void Release();
    // Throws when it is empty or released.
    void Push(lua_State* state) const;
    // Of the state that it belongs to. Throws when it is empty or released.
    script::Machine* home() const;
    // The same for all handles of one value, 0 when empty.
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

    // A host callback. `self`, if any, goes first. It counts as empty once the scripts have ended.
    template <class Signature>
    Delegate<Signature> As(const ScriptHandle& self = {}) const;
};

class ScriptTable : public ScriptHandle {
public:
    using ScriptHandle::ScriptHandle;
    static ScriptTable New();

    // Fields are found as scripts find them, also by inheritance. Keys are numbers or texts.
    template <class T, class K>
    T Get(const K& key) const;
    template <class T, class K>
    void Set(const K& key, const T& value);
    ScriptFunction Function(std::string_view name) const;  // empty when the field is no function
    int length() const;
};

}  // namespace engine
