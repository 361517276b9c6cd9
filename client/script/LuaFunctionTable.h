// Functions of a script table that are looked up once and then called by index or by name.
//
//     LuaFunctionTable hooks(scripts.Table("LuaApplication"), 5);
//     hooks.BindMethods<LuaAppEvent>();                     // binds slot i to the function named like enumerator i
//     hooks.Call(int(LuaAppEvent::onAppStart));             // returns false if the table has no such function
//
// LuaFunctionTable passes only the given arguments; the two other classes pass the table first. Functions may be
// replaced or released during a call.
#pragma once

#include "client/common/IScriptObject.h"
#include "engine/core/Lists.h"

namespace client {

class LuaSlots {
public:
    LuaSlots(ScriptTable table, int methodcount) : _luaRefTable(std::move(table)), _luaFunctions(size_t(methodcount)) {}
    ~LuaSlots() { Dispose(); }
    LuaSlots(const LuaSlots&) = delete;

    const ScriptFunction& At(int index) const { return engine::At(_luaFunctions, index); }
    bool Set(int index, const std::string& funcname);
    void Set(int index, ScriptFunction handle);
    // Releases the table and its functions. Nothing may be called afterwards.
    void Dispose();

    ScriptTable _luaRefTable;
    std::vector<ScriptFunction> _luaFunctions;
};

// Binds slot i to the script function that is named like the enumerator with the value i.
template <class Enum>
void BindMethods(auto& object, int count) {
    for (int i = 0; i < count; ++i)
        if (std::string name = TypeOf<Enum>().EnumName(i); !name.empty()) object.SetMethod(i, name);
}

class LuaFunctionTable {
public:
    LuaFunctionTable(ScriptTable table, int methodcount) : slots_(std::move(table), methodcount) {}

    const ScriptTable& GetLuaTable() const { return slots_._luaRefTable; }
    const ScriptFunction& GetMethod(int index) const { return slots_.At(index); }
    void SetMethod(int index, const std::string& funcname) { slots_.Set(index, funcname); }
    void SetMethod(int index, ScriptFunction handle) { slots_.Set(index, std::move(handle)); }
    template <class Enum>
    void BindMethods() {
        client::BindMethods<Enum>(*this, int(slots_._luaFunctions.size()));
    }
    bool Callable(int index) const { return bool(GetMethod(index)); }
    void Dispose() { slots_.Dispose(); }

    template <class... A>
    bool Call(int index, const A&... arguments) {
        const ScriptFunction& method = GetMethod(index);
        if (!method) return false;
        method(arguments...);
        return true;
    }
    // Calls the function in a slot and returns its integer result. Throws if the slot is empty.
    template <class... A>
    int CallIntRet(int index, const A&... arguments) {
        return GetMethod(index).template Call<int>(arguments...);
    }

private:
    LuaSlots slots_;
};

class LuaMethodTable : public IScriptIntKeyObject {
public:
    LuaMethodTable(ScriptTable table, int methodcount) : slots_(std::move(table), methodcount) {}

    const ScriptTable& GetLuaTable() const override { return slots_._luaRefTable; }
    const ScriptFunction& GetMethod(int index) const override { return slots_.At(index); }
    bool SetMethod(int index, const std::string& funcname) override { return slots_.Set(index, funcname); }
    void SetMethod(int index, ScriptFunction handle) { slots_.Set(index, std::move(handle)); }
    template <class Enum>
    void BindMethods() {
        client::BindMethods<Enum>(*this, int(slots_._luaFunctions.size()));
    }
    void Dispose() { slots_.Dispose(); }

private:
    LuaSlots slots_;
};

class LuaStringMethodTable : public IScriptStringKeyObject {
public:
    explicit LuaStringMethodTable(ScriptTable table) : _luaRefTable(std::move(table)) {}
    ~LuaStringMethodTable() override { Dispose(); }
    LuaStringMethodTable(const LuaStringMethodTable&) = delete;

    const ScriptTable& GetLuaTable() const override { return _luaRefTable; }
    const ScriptFunction& GetMethodWithName(std::string_view name) override;
    IScriptFunction GetFunction(std::string_view name) override { return IScriptFunction(_luaRefTable.Function(name)); }
    void Dispose();

private:
    ScriptTable _luaRefTable;
    std::vector<std::pair<std::string, ScriptFunction>> _luaFunctions;  // a vector, since there are only a few
};

}  // namespace client
