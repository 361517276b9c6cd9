// The chain of a creature's normal attacks, which are used in turn. After a long pause the chain starts again.
#pragma once

#include "client/entity/skills/SkillModule.h"

namespace client {

class AttackModule {
public:
    std::vector<int> m_NormalAttackIDList;

    // Returns the id of the next attack, or -1 if the creature has no such skill.
    int GetNormalAttackID(const SkillModule& skills);
    int GetNextAttackIndex() const { return m_NextAttack; }
    bool IsAttack(int id) const;

    // CheckAndMarkUseNormalAttack continues the chain after an attack, CheckAndResetNormalAttackQueue restarts it. Both
    // do nothing if the skill isn't a normal attack.
    void CheckAndMarkUseNormalAttack(int id);
    void CheckAndResetNormalAttackQueue(int id);
    void Remove(int id) { std::erase(m_NormalAttackIDList, id); }

private:
    double m_AttackStartTime = 0;  // unscaled time of the last attack; 0: none yet
    int m_NextAttack = 0;
};

}  // namespace client
