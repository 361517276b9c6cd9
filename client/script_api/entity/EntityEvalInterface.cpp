/*
 * Passes what scripts define on to the client: rules go to EntityEvalFunction, variables and lists
 * to their registries, and method callbacks to static members of EntityManager. The four kinds of
 * rule share one template, Define, which wraps the script function and converts its answer. The
 * numbered lists depend on order: setting their count clears them, so it has to come before the
 * lists are defined.
 */
#include "client/script_api/entity/EntityEvalInterface.h"

#include "client/entity/world/EntityEvalFunction.h"
#include "client/entity/world/EntityManager.h"
#include "engine/math/Numbers.h"

namespace client {

// ---- rules: script functions about a creature

// Defines a rule, a script function that returns a value for a creature. Its errors are logged once and not passed on,
// since rules are called for many creatures in a row, in the middle of other work.
template <class R, class Ask, class Convert>
static int Define(const std::string& name, int ver, const Ask& callback, Convert convert) {
    // Shared, so that copies of the rule use one flag, and so that the lambda, whose own captures
    // are const, can still set it. A new definition starts with a fresh flag and can log again.
    auto hasFailed = std::make_shared<bool>(false);
    // Captures by value: the rule outlives this call, and with it the references `name` and
    // `callback`.
    return EntityEvalFunction::Instance().DefineFunction<R>(name, ver, [=](ICreature& creature) -> R {
        try {
            // The script gets the handle as decimal text, so 42 arrives as "42". Conversion is
            // inside the try block too, so an answer that makes it throw counts as a failure of
            // the rule.
            return convert(callback(std::to_string(creature.handle())));
        } catch (const std::exception& e) {
            // exchange returns the old value: false at the first failure, which is logged, and
            // true from then on.
            if (!std::exchange(*hasFailed, true)) LogException(e, name);
            // A value-initialized R is false, 0 or an empty string, depending on the kind of rule.
            return R();
        }
    });
}

int EntityEvalInterface::EntityEvalFunction_DefineBoolFunction(const std::string& name, int ver, const Rule& callback) {
    // Scripts answer with a number, not a boolean: 1 means true, 0 and -1 mean false.
    return Define<bool>(name, ver, callback, [](double answer) { return ToInt(answer) > 0; });
}
int EntityEvalInterface::EntityEvalFunction_DefineInt32Function(const std::string& name, int ver,
                                                                const Rule& callback) {
    return Define<int>(name, ver, callback, ToInt);
}
int EntityEvalInterface::EntityEvalFunction_DefineDoubleFunction(const std::string& name, int ver,
                                                                 const Rule& callback) {
    return Define<double>(name, ver, callback, std::identity());
}
int EntityEvalInterface::EntityEvalFunction_DefineStringFunction(const std::string& name, int ver,
                                                                 const TextRule& callback) {
    return Define<std::string>(name, ver, callback, std::identity());
}

// ---- variables and lists that the rules read

void EntityEvalInterface::EvalFunctionGlobalVariable_DefineInt(const std::string& index, int ver, int val) {
    EvalFunctionGenericVariableInt::Instance().Define(index, ver, val);
}
void EntityEvalInterface::EvalFunctionGlobalVariable_DefineIntArray(const std::string& index, int ver,
                                                                    const std::vector<int>& val) {
    EvalFunctionGenericVariableIntArray::Instance().Define(index, ver, val);
}

void EntityEvalInterface::EntityEvalFunction_InitGlobalVariableCount(int count) {
    EvalFunctionGlobalVariable::Instance().InitGlobalVariableCount(count);
}
void EntityEvalInterface::EvalFunctionGlobalVariable_DefineGlobalInt32Array(int index, const std::vector<int>& val) {
    // The element type of `val` selects the overload of DefineGlobalVariable, here and in the
    // three functions below.
    EvalFunctionGlobalVariable::Instance().DefineGlobalVariable(index, val);
}
void EntityEvalInterface::EvalFunctionGlobalVariable_DefineGlobalDoubleArray(int index,
                                                                             const std::vector<double>& val) {
    EvalFunctionGlobalVariable::Instance().DefineGlobalVariable(index, val);
}
void EntityEvalInterface::EvalFunctionGlobalVariable_DefineGlobalInt64Array(int index,
                                                                            const std::vector<int64_t>& val) {
    EvalFunctionGlobalVariable::Instance().DefineGlobalVariable(index, val);
}
void EntityEvalInterface::EvalFunctionGlobalVariable_DefineGlobalStringArray(int index,
                                                                             const std::vector<std::string>& val) {
    EvalFunctionGlobalVariable::Instance().DefineGlobalVariable(index, val);
}

// ---- calls into the scripts

template <class Args>
static EntityManager::LuaMethod<Args> Method(const EntityEvalInterface::LuaMethodDelegate<Args>& callback) {
    // Keeps an unset callback recognizable as null. Wrapped in the lambda, it would look set and
    // throw std::bad_function_call when called.
    if (!callback) return nullptr;
    // Holds its own copy of the callback and adapts the creature from a reference to the pointer
    // that the script side takes.
    return [callback](const std::string& methodName, Creature& creature, const std::vector<Args>& arguments) {
        return callback(methodName, &creature, arguments);
    };
}
void EntityEvalInterface::EntityManager_SetLuaFunctionWithStringArray(const LuaMethodDelegate<std::string>& callback) {
    EntityManager::luaFunctionWithStringArray = Method(callback);
}
void EntityEvalInterface::EntityManager_SetLuaFunctionWithIntArray(const LuaMethodDelegate<int>& callback) {
    EntityManager::luaFunctionWithIntArray = Method(callback);
}

}  // namespace client
