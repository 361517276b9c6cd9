// Comparisons for action graphs. They compare attributes of a creature with numbers, with attributes of the local
// player, or with global values, which scripts set and which have a number as their id.
//
//     ActionEvalVariable::Set(7, 20);                                              // called by scripts
//     int order = ActionEvalVariable::EvalAttr2Value(eDataType::Int, attributes, creature_def::P_LEVEL, 7);
//
// Comparisons return -1, 0 or 1 if the first operand is less than, equal to or greater than the second. Strings are
// compared by code points.
#pragma once

#include "client/entity/creature/ICreature.h"
#include "client/net/NetAttributeBase.h"

namespace client {

enum class eCompareType : int32_t {
    equal = 0,
    not_equal = 1,
    greater = 2,
    greater_equal = 3,
    less = 4,
    less_equal = 5,
    band = 6  // at least one common bit
};
BOOST_DESCRIBE_ENUM(eCompareType, equal, not_equal, greater, greater_equal, less, less_equal, band)

class ActionEvalVariable {
public:
    // Sets the global value `id`: a single value, or a list for Contains.
    template <class T>
    static void Set(int id, T value) {
        Variables<T>()[id] = std::move(value);
    }
    // Compare a global value with another value. Both throw KeyNotFound if the global value isn't set.
    template <class T>
    static int Compare(int globalVarID, const T& input) {
        return Order(Find<T>(globalVarID), input);
    }
    template <class T>
    static bool Contains(int globalVarID, const T& input) {
        const std::vector<T>& list = Find<std::vector<T>>(globalVarID);
        return std::find(list.begin(), list.end(), input) != list.end();
    }

    // Compares an attribute of `src` with one of `dst`.
    static int EvalAttr(eDataType type, const NetAttributeBase& src, int src_key, const NetAttributeBase& dst,
                        int dst_key);
    static int EvalAttr2Player(eDataType type, const NetAttributeBase& src, int src_key, int dst_key);
    // Compare the number or the global value (first operand) with the attribute (second operand).
    static int EvalAttr2Number(eDataType type, const NetAttributeBase& src, int src_key, int64_t localVar);
    static int EvalAttr2Value(eDataType type, const NetAttributeBase& src, int src_key, int globalVarID);
    static bool EvalAttr2List(eDataType type, const NetAttributeBase& src, int src_key, int globalVarID);
    static bool EvalAttrBand(eDataType type, const NetAttributeBase& src, int src_key, int64_t localVar);

    // Returns whether the creature is a monster whose type is in a global list.
    static bool IsMonsterType(const ICreature& creature, int globalVarID);
    // Return how the creature is related to the local player. Both return false if there is no local player.
    static bool IsFriendly(const ICreature& creature);
    static bool IsEnemy(const ICreature& creature);

    template <class T>
    static int Order(const T& a, const T& b) {
        return a < b ? -1 : b < a ? 1 : 0;
    }

private:
    template <class T>
    static std::unordered_map<int, T>& Variables() {
        static std::unordered_map<int, T> variables;
        return variables;
    }
    template <class T>
    static const T& Find(int id) {
        auto found = Variables<T>().find(id);
        if (found == Variables<T>().end()) ThrowUnknown(id);
        return found->second;
    }
    [[noreturn]] static void ThrowUnknown(int id);
};

}  // namespace client
