// One protected call of a script function, step by step, for arguments whose types are known only at run time.
// Otherwise, call the `ScriptFunction` itself.
//
//     ScriptCall call(handler);
//     call.Push(12).Push("left");
//     call.Run();                       // throws ScriptError
//     int code = call.Result<int>();    // valid as long as `call` exists; 0 for nil
//
// Calls may be nested. However a call ends, it leaves the script stack as it was before. It runs in the current
// coroutine, if there is one; a function that tries to yield there fails with an error.
#pragma once

#include "engine/lua/ScriptValue.h"

namespace engine {

class ScriptCall {
public:
    explicit ScriptCall(const ScriptHandle& function, int maxArguments = 20);

    template <class T>
    ScriptCall& Push(const T& value) {
        script::Push(stack_.state, value);
        return *this;
    }
    // Calls the function. If `arguments` is left out, all values that were pushed are passed.
    void Run(int results = 1, int arguments = -1);
    template <class T>
    T Result(int number = 1) const {
        int index = function_ - 1 + number;
        if constexpr (script::IsNumber<T> && !script::IsLong<T>)
            return script::Value<T>::From(script::GetNumberOrNil(stack_.state, index));
        else
            return script::IsNil(stack_.state, index) ? T() : script::Get<T>(stack_.state, index);
    }
    // Returns Lua's state, for callers that push arguments by hand.
    lua_State* state() const { return stack_.state; }

private:
    script::StackGuard stack_;
    int function_;  // index of the function on the stack, later that of the first result
};

template <class... A>
void ScriptFunction::operator()(const A&... arguments) const {
    ScriptCall call(*this);
    (call.Push(arguments), ...);
    call.Run(0, sizeof...(A));
}

template <class R, class... A>
R ScriptFunction::Call(const A&... arguments) const {
    ScriptCall call(*this);
    (call.Push(arguments), ...);
    call.Run(1, sizeof...(A));
    return call.Result<R>();
}

namespace script {

// returns an object that is destroyed together with the handle's script state
const Object& Life(const ScriptHandle& handle);

template <class Signature>
struct Callback;
template <class R, class... A>
struct Callback<R(A...)> {
    ScriptFunction function;
    ScriptHandle self;
    R operator()(A... arguments) const {
        ScriptCall call(function);
        if (self) call.Push(self);
        (call.Push(arguments), ...);
        if constexpr (std::is_void_v<R>) {
            call.Run(0);
        } else {
            call.Run(1);
            return call.Result<R>();
        }
    }
};

// Read and write a field as scripts see it, including metamethods, in a protected call.
void PushField(lua_State* state);   // table, key -> table, value
void StoreField(lua_State* state);  // table, key, value -> nothing

}  // namespace script

template <class Signature>
Delegate<Signature> ScriptFunction::As(const ScriptHandle& self) const {
    if (!*this) return nullptr;
    return {script::Callback<Signature>{*this, self}, {identity(), self.identity()}, script::Life(*this)};
}

template <class T, class K>
T ScriptTable::Get(const K& key) const {
    script::StackGuard stack(home());
    Push(stack.state);
    script::Push(stack.state, key);
    script::PushField(stack.state);
    return script::IsNil(stack.state, -1) ? T() : script::Get<T>(stack.state, -1);
}

template <class T, class K>
void ScriptTable::Set(const K& key, const T& value) {
    script::StackGuard stack(home());
    Push(stack.state);
    script::Push(stack.state, key);
    script::Push(stack.state, value);
    script::StoreField(stack.state);
}

}  // namespace engine
