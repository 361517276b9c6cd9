// What the player does while he plays alone; AIPlayerStateHook names them.
#pragma once

#include "client/gamestate/ai/player/PlayerCombatStates.h"

namespace client {

// Looks for something to do.
class AIStateHookIdle : public AIStatePlayerBase {
public:
    using AIStatePlayerBase::AIStatePlayerBase;
    void Enter(AIState* oldstate, const AIArgs& args) override;

protected:
    void SelfUpdate() override;

private:
    bool PickUp();
    void CheckEnemies();

    float m_NotifyNoEnemyTimePassed = 0;  // seconds since the scripts heard of it
    int m_CheckDropObjectCnt = 0;         // times in a row that no drop was worth it
};

// Gets at its target with the skill that it prefers, or that was pressed.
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

    // Each answers true when it had something to do.
    bool IsCurrentUsableSkillInVaild();
    bool IsTargetInVaild();
    bool IsCloseEnoughToTarget();
    bool UseDartSkill();
    bool IsJoyStickMoving();
    void WalkToTarget();
    void Go(const char* state, const AIArgs& args = {});  // or to the error state

    float distance_ = 0;        // to the target
    double m_WalkCallTime = 0;  // game time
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

// Walks to the drop that it was given, and waits there until it is his.
class AIStateHookSeekAndCollect : public AIStatePlayerBase {
public:
    using AIStatePlayerBase::AIStatePlayerBase;
    void Enter(AIState* oldstate, const AIArgs& args) override;

protected:
    void SelfUpdate() override;

private:
    std::shared_ptr<CreaturePtr> m_TargetPtr;
    double m_ArriveTimeStamp = -1;  // unscaled time; -1 on the way
};

}  // namespace client
