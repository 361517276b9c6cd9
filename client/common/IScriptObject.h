// The Lua tables behind windows, chat and entities, as the C++ code sees them.
//
//     std::shared_ptr<IScriptStringKeyObject> window = ...;
//     window->Call("OnShow", 12, true);                 // returns false if the table has no such function
//     std::shared_ptr<IScriptIntKeyObject> entity = ...;
//     entity->Call(int(EntityEvent::OnHit), damage);    // by the index under which SetMethod bound the function
//
// The table itself is passed as the first argument, so that the functions are its methods. A script error throws
// ScriptError.
#pragma once

#include "client/Common.h"
#include "engine/lua/ScriptCall.h"

namespace client {

// A stored function whose arguments can be pushed one at a time, from several places. Calls may be nested.
class IScriptFunction : public ScriptFunction {
public:
    IScriptFunction() = default;
    explicit IScriptFunction(ScriptFunction function) : ScriptFunction(std::move(function)) {}

    void BeginPCall() { calls_.push_back(std::make_unique<ScriptCall>(*this)); }
    template <class T>
    void Push(const T& value) {
        calls_.back()->Push(value);
    }
    // Calls the function with the pushed arguments. If the function fails, the caller must not call EndPCall.
    void PCall() {
        try {
            calls_.back()->Run();
        } catch (...) {
            EndPCall();
            throw;
        }
    }
    template <class T>
    T Result() const {
        return calls_.back()->template Result<T>();
    }
    void EndPCall() { calls_.pop_back(); }
    template <class... A>
    void Call(const A&... arguments) const {
        (*this)(arguments...);
    }

private:
    std::vector<std::unique_ptr<ScriptCall>> calls_;
};

class IScriptIntKeyObject {
public:
    virtual ~IScriptIntKeyObject() = default;
    virtual const ScriptTable& GetLuaTable() const = 0;
    // Returns the function in a slot. Throws if the index is out of range.
    virtual const ScriptFunction& GetMethod(int index) const = 0;
    // Stores the table's function of this name in a slot. Returns false and keeps the slot's old function if the table
    // has no such function.
    virtual bool SetMethod(int index, const std::string& funcname) = 0;

    bool Callable(int index) const { return bool(GetMethod(index)); }
    template <class... A>
    bool Call(int index, const A&... arguments) {
        const ScriptFunction& method = GetMethod(index);
        if (!method) return false;
        method(GetLuaTable(), arguments...);
        return true;
    }
    // Calls the function in a slot and returns its integer result. Throws if the slot is empty.
    template <class... A>
    int CallIntRet(int index, const A&... arguments) {
        return GetMethod(index).template Call<int>(GetLuaTable(), arguments...);
    }
};

class IScriptStringKeyObject {
public:
    virtual ~IScriptStringKeyObject() = default;
    virtual const ScriptTable& GetLuaTable() const = 0;
    // Returns the table's function of this name, or an empty function if there is none. Functions that were found are
    // cached.
    virtual const ScriptFunction& GetMethodWithName(std::string_view name) = 0;
    virtual IScriptFunction GetFunction(std::string_view name) = 0;

    template <class... A>
    bool Call(std::string_view name, const A&... arguments) {
        const ScriptFunction& method = GetMethodWithName(name);
        if (!method) return false;
        method(GetLuaTable(), arguments...);
        return true;
    }
};

}  // namespace client

// Lets C++ code pass an IScriptIntKeyObject or IScriptStringKeyObject to a script, which receives the object's Lua
// table.
template <class T>
    requires(std::is_base_of_v<client::IScriptIntKeyObject, T> || std::is_base_of_v<client::IScriptStringKeyObject, T>)
struct engine::script::Value<T> {
    static void Push(lua_State* state, const T& object) { object.GetLuaTable().Push(state); }
};
