// Rules written by scripts: functions about a creature, used by name wherever creatures are hidden, selected or
// labelled; variables and lists that rules read; and the callbacks through which actions call script functions.
//
//     local E = Lua.EntityInterface
//     E.EntityEvalFunction_DefineBoolFunction("eval_block_friendly", 1, function(handle)
//         return friends[handle] and 1 or 0
//     end)
//
// Only the newest version of a function is kept; each definition returns the version in force. If a function fails, the
// result is 0 or empty, and the error is logged once.
#pragma once

#include "client/Common.h"
#include "engine/core/Delegate.h"

namespace client {

class Creature;

class EntityEvalInterface {
public:
    using Rule = std::function<double(const std::string& handle)>;
    using TextRule = std::function<std::string(const std::string& handle)>;
    template <class Args>
    using LuaMethodDelegate = std::function<bool(const std::string& methodName, Creature*, const std::vector<Args>&)>;

    static int EntityEvalFunction_DefineBoolFunction(const std::string& name, int ver, const Rule& callback);
    static int EntityEvalFunction_DefineInt32Function(const std::string& name, int ver, const Rule& callback);
    static int EntityEvalFunction_DefineDoubleFunction(const std::string& name, int ver, const Rule& callback);
    static int EntityEvalFunction_DefineStringFunction(const std::string& name, int ver, const TextRule& callback);

    static void EvalFunctionGlobalVariable_DefineInt(const std::string& index, int ver, int val);
    static void EvalFunctionGlobalVariable_DefineIntArray(const std::string& index, int ver,
                                                          const std::vector<int>& val);

    // Clears all lists defined below.
    static void EntityEvalFunction_InitGlobalVariableCount(int count);
    static void EvalFunctionGlobalVariable_DefineGlobalInt32Array(int index, const std::vector<int>& val);
    static void EvalFunctionGlobalVariable_DefineGlobalDoubleArray(int index, const std::vector<double>& val);
    static void EvalFunctionGlobalVariable_DefineGlobalInt64Array(int index, const std::vector<int64_t>& val);
    static void EvalFunctionGlobalVariable_DefineGlobalStringArray(int index, const std::vector<std::string>& val);

    static void EntityManager_SetLuaFunctionWithStringArray(const LuaMethodDelegate<std::string>& callback);
    static void EntityManager_SetLuaFunctionWithIntArray(const LuaMethodDelegate<int>& callback);

    BOOST_DESCRIBE_CLASS(EntityEvalInterface, (),
                         (EntityEvalFunction_DefineBoolFunction, EntityEvalFunction_DefineInt32Function,
                          EntityEvalFunction_DefineDoubleFunction, EntityEvalFunction_DefineStringFunction,
                          EvalFunctionGlobalVariable_DefineInt, EvalFunctionGlobalVariable_DefineIntArray,
                          EntityEvalFunction_InitGlobalVariableCount, EvalFunctionGlobalVariable_DefineGlobalInt32Array,
                          EvalFunctionGlobalVariable_DefineGlobalDoubleArray,
                          EvalFunctionGlobalVariable_DefineGlobalInt64Array,
                          EvalFunctionGlobalVariable_DefineGlobalStringArray,
                          EntityManager_SetLuaFunctionWithStringArray, EntityManager_SetLuaFunctionWithIntArray),
                         (), ())
};

}  // namespace client
