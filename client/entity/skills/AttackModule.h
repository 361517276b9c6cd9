// A creature's normal attacks, one after the other. Who waits too long begins again with the first.
#pragma once

#include "client/entity/skills/SkillModule.h"

namespace client {

class AttackModule {
public:
    std::vector<int> m_NormalAttackIDList;

    // The attack whose turn it is; -1 without any that the creature has.
    int GetNormalAttackID(const SkillModule& skills);
    int GetNextAttackIndex() const { return m_NextAttack; }
    bool IsAttack(int id) const;

    // These do nothing for other skills.
    void CheckAndMarkUseNormalAttack(int id);
    void CheckAndResetNormalAttackQueue(int id);
    void Remove(int id) { std::erase(m_NormalAttackIDList, id); }

private:
    double m_AttackStartTime = 0;  // unscaled time of the last one; 0: none yet
    int m_NextAttack = 0;
};

}  // namespace client
