// Functions of a script table, found once and then called by number or name.
//
//     LuaFunctionTable hooks(scripts.Table("LuaApplication"), 5);
//     hooks.BindMethods<LuaAppEvent>();                     // slot 0 is the function named like the member 0 ...
//     hooks.Call(int(LuaAppEvent::onAppStart));             // false when the table has none
//
// LuaFunctionTable passes the arguments alone, the two others their table first. All may be replaced or released from
// inside a call.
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
    // Lets go of the table and its functions; no call may follow.
    void Dispose();

    ScriptTable _luaRefTable;
    std::vector<ScriptFunction> _luaFunctions;
};

// Binds every slot to the function that is named like the enumeration's member of that number.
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
    // Throws for an empty slot.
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
    std::vector<std::pair<std::string, ScriptFunction>> _luaFunctions;  // a handful
};

}  // namespace client
