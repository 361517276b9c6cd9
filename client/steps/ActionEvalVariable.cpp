/*
 * Compares creature attributes with other values for action graphs. WithAttribute reads an
 * attribute with the getter for its eDataType and passes it to a generic lambda, which selects the
 * comparison at compile time by the type it receives. EvalAttr nests two such reads, while the
 * methods for global values go on to Compare or Contains, which search the storage for exactly
 * that type. The result for types that can't be compared depends on the method: -1, 1 or false.
 */
#include "client/steps/ActionEvalVariable.h"

#include "client/entity/world/EntityManager.h"
#include "client/net/EntityAttribute.h"
#include "client/tables/EntityTables.h"
#include "engine/core/Errors.h"

namespace client {
namespace {

// Calls `use` with the attribute's value in its own type. Returns `otherwise` for types that can't be compared.
template <class R, class Use>
R WithAttribute(eDataType type, const NetAttributeBase& record, int key, R otherwise, Use use) {
    // Each case instantiates `use` with the getter's type, so a lambda passed here must compile
    // and return R for all of them.
    switch (type) {
        case eDataType::Int:
            return use(record.GetIntGuard(key));
        case eDataType::UInt:
            return use(record.GetUIntGuard(key));
        case eDataType::Int64:
            return use(record.GetLongGuard(key));
        case eDataType::UInt64:
            return use(record.GetULongGuard(key));
        case eDataType::String:
            return use(record.GetStringGuard(key));
        default:
            return otherwise;
    }
}

// Strings arrive as an optional, which callers must test before they read the text.
template <class T>
constexpr bool isText = std::is_same_v<T, std::optional<std::string>>;

}  // namespace

// Must not return: Find dereferences its iterator right after this call.
void ActionEvalVariable::ThrowUnknown(int id) {
    throw KeyNotFound(fmt::format("no global variable {} of this type was set for action graphs", id));
}

// Both attributes are read as `type`, so T and U agree at run time. The branch for different types
// is needed because the compiler instantiates every pair. A missing string in `src` gives 1, even
// if the one in `dst` is missing too; if only `dst` lacks it, the result is -1.
int ActionEvalVariable::EvalAttr(eDataType type, const NetAttributeBase& src, int src_key, const NetAttributeBase& dst,
                                 int dst_key) {
    return WithAttribute(type, src, src_key, -1, [&]<class T>(const T& mine) {
        return WithAttribute(type, dst, dst_key, -1, [&]<class U>(const U& other) {
            if constexpr (!std::is_same_v<T, U>)
                return -1;
            else if constexpr (isText<T>)
                return !mine ? 1 : !other ? -1 : Order(*mine, *other);
            else
                return Order(mine, other);
        });
    });
}

// The result -1 can also mean that there is no local player or that it has no attributes.
int ActionEvalVariable::EvalAttr2Player(eDataType type, const NetAttributeBase& src, int src_key, int dst_key) {
    const Creature* player = EntityManager::MainPlayer();
    return player && player->EntityAttr() ? EvalAttr(type, src, src_key, *player->EntityAttr(), dst_key) : -1;
}

// The number is the first operand: localVar 20 and an attribute of 30 give Order(20, 30) = -1.
// Strings and uint64_t always give -1; an int64_t can't hold every uint64_t.
int ActionEvalVariable::EvalAttr2Number(eDataType type, const NetAttributeBase& src, int src_key, int64_t localVar) {
    return WithAttribute(type, src, src_key, -1, [&]<class T>(const T& value) {
        if constexpr (isText<T> || std::is_same_v<T, uint64_t>)
            return -1;
        else
            return Order(localVar, int64_t(value));
    });
}

// Types that can't be compared give 1 here, not -1. A missing string gives -1 before the global
// value is looked up, so it doesn't throw even if that value isn't set.
int ActionEvalVariable::EvalAttr2Value(eDataType type, const NetAttributeBase& src, int src_key, int globalVarID) {
    return WithAttribute(type, src, src_key, 1, [&]<class T>(const T& value) {
        if constexpr (isText<T>)
            return value ? Compare(globalVarID, *value) : -1;
        else
            return Compare(globalVarID, value);
    });
}

// The list must have been set with the attribute's own type as its element type. A list of another
// type counts as not set, and Contains throws.
bool ActionEvalVariable::EvalAttr2List(eDataType type, const NetAttributeBase& src, int src_key, int globalVarID) {
    return WithAttribute(type, src, src_key, false, [&]<class T>(const T& value) {
        if constexpr (isText<T>)
            return value && Contains(globalVarID, *value);
        else
            return Contains(globalVarID, value);
    });
}

// Tests for a common bit: value 6 and mask 3 share bit 2, so the result is true; 4 and 3 share
// none. The mask is converted to the attribute's type first, so a narrower type drops its upper
// bits.
bool ActionEvalVariable::EvalAttrBand(eDataType type, const NetAttributeBase& src, int src_key, int64_t localVar) {
    return WithAttribute(type, src, src_key, false, [&]<class T>(const T& value) {
        if constexpr (isText<T> || std::is_same_v<T, uint64_t>)
            return false;
        else
            return (value & T(localVar)) != 0;
    });
}

// Creatures without a monster configuration return false before the lookup, so an unset list
// throws only for monsters.
bool ActionEvalVariable::IsMonsterType(const ICreature& creature, int globalVarID) {
    const monsterconfig* monster = creature.monsterConfig();
    return monster && Contains(globalVarID, monster->monsterType);
}
bool ActionEvalVariable::IsFriendly(const ICreature& creature) {
    const Creature* player = EntityManager::MainPlayer();
    return player && player->IsFriendly(creature);
}
bool ActionEvalVariable::IsEnemy(const ICreature& creature) {
    const Creature* player = EntityManager::MainPlayer();
    return player && player->IsEnemy(creature);
}

}  // namespace client
