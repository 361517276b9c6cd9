// A pet casts its chosen skill; see UsingSkill.
#pragma once

#include "client/entity/skills/CreatureSkills.h"
#include "client/gamestate/ai/UsingSkill.h"
#include "client/gamestate/ai/pet/AIStatePetBase.h"

namespace client {

// Adds two conditions of the pet to the casting that UsingSkill drives: what must hold before a
// cast, and what may interrupt the walk during one.
class AIStatePetUseSkill : public UsingSkill<AIStatePetBase> {
public:
    using UsingSkill::UsingSkill;
    // Callers pass the name of a state as the first argument, as in {GetName()}, and an empty list
    // is refused.
    bool PreCondition(AIState*, const AIArgs& args) override {
        return !args.empty() && m_Creature->skills().UsableSkill() && CanCast();
    }

protected:
    // Losing the ability to cast ends the state before anything else is tried. When
    // ChangeTargetToPlayer returns true, this update makes no approach.
    void WalkWhileCasting() override {
        if (!m_Creature->CanUseSkill())
            ErrorLeaveState();
        else if (!ChangeTargetToPlayer())
            ApproachEnemy(m_AffectRange, MOVE_TICK_INTERVAL);
    }
};

// Casts skills of one type only.
template <SkillType type>
class AIStatePetUseSkillOf : public AIStatePetUseSkill {
public:
    using AIStatePetUseSkill::AIStatePetUseSkill;
    // The base check goes first, so the type is compared only once a skill has been chosen.
    bool PreCondition(AIState* oldstate, const AIArgs& args) override {
        return AIStatePetUseSkill::PreCondition(oldstate, args) && IsMeantFor(type, "using wrong type of skill {0}");
    }
};
using AIStatePetHarm = AIStatePetUseSkillOf<SkillType::eHarmful>;
using AIStatePetHeal = AIStatePetUseSkillOf<SkillType::eHelpful>;

}  // namespace client
