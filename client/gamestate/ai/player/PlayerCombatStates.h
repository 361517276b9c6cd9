// States in which the local player fights automatically: casting, dashing, and walking until the target is in range.
// Several machines register them under their own names.
#pragma once

#include "client/entity/skills/CreatureSkills.h"
#include "client/gamestate/ai/UsingSkill.h"
#include "client/gamestate/ai/player/AIStatePlayerBase.h"

namespace client {

class AIStatePlayerUseSkill : public UsingSkill<AIStatePlayerBase> {
public:
    using UsingSkill::UsingSkill;
    bool PreCondition(AIState*, const AIArgs&) override { return m_Creature->skills().UsableSkill() != nullptr; }
    void Enter(AIState* oldstate, const AIArgs& args) override;

protected:
    void WalkWhileCasting() override;

private:
    bool m_IsAttack = false;
};

class AIStatePlayerHarm : public AIStatePlayerUseSkill {
public:
    using AIStatePlayerUseSkill::AIStatePlayerUseSkill;
    bool PreCondition(AIState*, const AIArgs&) override { return IsMeantFor(SkillType::eHarmful, ""); }
    void Enter(AIState* oldstate, const AIArgs& args) override;
    void Leave(AIState* newstate) override;
};

// Runs the dash that CreatureSkills::UseDartSkill has chosen.
class AIStatePlayerDart : public AIStatePlayerBase {
public:
    using AIStatePlayerBase::AIStatePlayerBase;
    void Enter(AIState* oldstate, const AIArgs& args) override;
    void Leave(AIState* newstate) override;

protected:
    void SelfUpdate() override;

private:
    bool UseNextSkill();

    int m_DartCommandGUID = 0;
};

class AIStatePlayerSeekAndChaseEnemy : public AIStatePlayerBase {
public:
    using AIStatePlayerBase::AIStatePlayerBase;
    bool PreCondition(AIState*, const AIArgs&) override { return m_Player->CurrentTarget() || AwareEnemyInRange(); }
    void Enter(AIState* oldstate, const AIArgs& args) override;
    void Leave(AIState* newstate) override;

protected:
    void SelfUpdate() override;

private:
    bool HasSkillForTarget();
};

}  // namespace client
