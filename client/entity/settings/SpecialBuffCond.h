// Conditions under which only some skills can be cast: those whose row has one of the conditions' bits.
#pragma once

#include "client/entity/creature/eEntityStates.h"

namespace client {

struct SkillConditionSpecialBuffCond {
    uint32_t abnormalCondition = 0;
    int specialBuffCond = 0;
    BOOST_DESCRIBE_CLASS(SkillConditionSpecialBuffCond, (), (abnormalCondition, specialBuffCond), (), ())

    // The game's configuration may bring its own.
    static inline std::vector<SkillConditionSpecialBuffCond>& All() {
        static auto& all = *new std::vector<SkillConditionSpecialBuffCond>{{eAbnormalConditions::eBuffDizzy, 1},
                                                                           {eAbnormalConditions::eBuffFear, 4},
                                                                           {eAbnormalConditions::eBuffSlient, 2}};
        return all;
    }
};

}  // namespace client
