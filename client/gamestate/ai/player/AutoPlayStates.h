// States of auto-play; AIPlayerStateHook registers them under their names.
#pragma once

#include "client/gamestate/ai/player/PlayerCombatStates.h"

namespace client {

// Looks for loot and enemies.
class AIStateHookIdle : public AIStatePlayerBase {
public:
    using AIStatePlayerBase::AIStatePlayerBase;
    void Enter(AIState* oldstate, const AIArgs& args) override;

protected:
    void SelfUpdate() override;

private:
    bool PickUp();
    void CheckEnemies();

    float m_NotifyNoEnemyTimePassed = 0;  // seconds since the scripts were last told that there is no enemy
    int m_CheckDropObjectCnt = 0;         // successive checks that found no suitable drop
};

// Approaches the target until it is in range of the preferred skill, or of the one that the user has pressed.
class AIStateHookSeekAndChase : public AIStatePlayerBase {
public:
    using AIStatePlayerBase::AIStatePlayerBase;
    bool PreCondition(AIState*, const AIArgs&) override { return OverrideUsableSkill() || ChooseAttackSkill(); }
    void Enter(AIState* oldstate, const AIArgs& args) override;
    void Leave(AIState* newstate) override;

protected:
    void SelfUpdate() override;

private:
    static constexpr float MOVE_TICK_INTERVAL = 0.2f;

    // The steps of an update, in this order. When one returns true, the steps after it are skipped.
    bool IsCurrentUsableSkillInVaild();
    bool IsTargetInVaild();
    bool IsCloseEnoughToTarget();
    bool UseDartSkill();
    bool IsJoyStickMoving();
    void WalkToTarget();
    // changes to another state, or to the error state if that fails
    void Go(const char* state, const AIArgs& args = {});

    float distance_ = 0;        // metres to the target
    double m_WalkCallTime = 0;  // game time of the last walk command
};

class AIStateHookHarm : public AIStatePlayerUseSkill {
public:
    using AIStatePlayerUseSkill::AIStatePlayerUseSkill;
    bool PreCondition(AIState*, const AIArgs&) override {
        return IsMeantFor(SkillType::eHarmful, "using wrong type of skill {0} expect Harm got {1}");
    }
};
class AIStateHookHeal : public AIStatePlayerUseSkill {
public:
    using AIStatePlayerUseSkill::AIStatePlayerUseSkill;
    bool PreCondition(AIState*, const AIArgs&) override {
        return IsMeantFor(SkillType::eHelpful, "using wrong type of skill {0}");
    }
};

// Walks to the drop given as an argument, and waits beside it until it is picked up or the time-out has passed.
class AIStateHookSeekAndCollect : public AIStatePlayerBase {
public:
    using AIStatePlayerBase::AIStatePlayerBase;
    void Enter(AIState* oldstate, const AIArgs& args) override;

protected:
    void SelfUpdate() override;

private:
    std::shared_ptr<CreaturePtr> m_TargetPtr;
    double m_ArriveTimeStamp = -1;  // unscaled time of the arrival at the drop; -1 while walking
};

}  // namespace client
