// What windows, chat and entities see of their script tables.
//
//     std::shared_ptr<IScriptStringKeyObject> window = ...;
//     window->Call("OnShow", 12, true);                 // false when the table has no such function
//     std::shared_ptr<IScriptIntKeyObject> entity = ...;
//     entity->Call(int(EntityEvent::OnHit), damage);    // by the number under which SetMethod bound it
//
// In both the table itself goes first, so the functions are its methods. A script error arrives as ScriptError.
#pragma once

#include "client/Common.h"
#include "engine/lua/ScriptCall.h"

namespace client {

// A held function, called in steps where the arguments come from several places. Calls may nest.
class IScriptFunction : public ScriptFunction {
public:
    IScriptFunction() = default;
    explicit IScriptFunction(ScriptFunction function) : ScriptFunction(std::move(function)) {}

    void BeginPCall() { calls_.push_back(std::make_unique<ScriptCall>(*this)); }
    template <class T>
    void Push(const T& value) {
        calls_.back()->Push(value);
    }
    // After an error the call is over.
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
    // Throws for an index outside the slots.
    virtual const ScriptFunction& GetMethod(int index) const = 0;
    // False, and the slot stays as it was, when the table has no such function.
    virtual bool SetMethod(int index, const std::string& funcname) = 0;

    bool Callable(int index) const { return bool(GetMethod(index)); }
    template <class... A>
    bool Call(int index, const A&... arguments) {
        const ScriptFunction& method = GetMethod(index);
        if (!method) return false;
        method(GetLuaTable(), arguments...);
        return true;
    }
    // Throws for an empty slot.
    template <class... A>
    int CallIntRet(int index, const A&... arguments) {
        return GetMethod(index).template Call<int>(GetLuaTable(), arguments...);
    }
};

class IScriptStringKeyObject {
public:
    virtual ~IScriptStringKeyObject() = default;
    virtual const ScriptTable& GetLuaTable() const = 0;
    // Found functions are remembered; a missing one may come later.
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

// Handed to a script, such an object is its table.
template <class T>
    requires(std::is_base_of_v<client::IScriptIntKeyObject, T> || std::is_base_of_v<client::IScriptStringKeyObject, T>)
struct engine::script::Value<T> {
    static void Push(lua_State* state, const T& object) { object.GetLuaTable().Push(state); }
};
