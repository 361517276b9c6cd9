// States of a fighting pet; AIPetStateManager registers them under their names.
#pragma once

#include "client/gamestate/ai/pet/AIPetFollowStateManager.h"
#include "client/gamestate/ai/pet/AIStatePetUseSkill.h"

namespace client {

// Waits at its owner's side for an enemy.
class AIStatePetIdle : public AIStatePetBase {
public:
    using AIStatePetBase::AIStatePetBase;
    void Enter(AIState* oldstate, const AIArgs& args) override;

protected:
    void SelfUpdate() override;

private:
    double mIdleToLosttargetStart = 0;  // game time at which this state was entered
};

// Follows the pet's target until it is in casting range.
class AIStatePetChase : public AIStatePetBase {
public:
    using AIStatePetBase::AIStatePetBase;
    bool PreCondition(AIState* oldstate, const AIArgs& args) override;
    void Enter(AIState* oldstate, const AIArgs& args) override;

protected:
    void SelfUpdate() override;

private:
    bool IsOver(const PlayerAvatar& owner) const;
};

// Takes a few steps back from an enemy that came too close.
class AIStatePetAway : public AIStatePetBase {
public:
    using AIStatePetBase::AIStatePetBase;
    bool PreCondition(AIState*, const AIArgs&) override { return m_Creature->CanWalk(); }
    void Enter(AIState* oldstate, const AIArgs& args) override;

protected:
    void SelfUpdate() override;
};

// Follows a teammate until it is in range of a healing skill.
class AIStatePetHealFollow : public AIStatePetBase {
public:
    using AIStatePetBase::AIStatePetBase;
    bool PreCondition(AIState* oldstate, const AIArgs& args) override;

protected:
    void SelfUpdate() override;
};

// Entered after a long time in idle: looks for enemies around the owner and the team.
class AIStatePetLostTarget : public AIStatePetBase {
public:
    using AIStatePetBase::AIStatePetBase;
    bool PreCondition(AIState*, const AIArgs&) override { return m_Creature->CanWalk(); }

protected:
    void SelfUpdate() override;
};

// Placeholder for the state "panic", which isn't implemented. Returns to idle.
class AIStatePetDummy : public AIStatePetBase {
public:
    using AIStatePetBase::AIStatePetBase;
    void Enter(AIState* oldstate, const AIArgs& args) override;

protected:
    void SelfUpdate() override { ChangeState(AIDefines::state_idle); }
};

// Walks to the position given as an argument.
class AIStatePetMove : public AIStatePetBase {
public:
    using AIStatePetBase::AIStatePetBase;
    bool PreCondition(AIState*, const AIArgs& args) override { return !args.empty() && m_Creature->CanWalk(); }
    void Enter(AIState* oldstate, const AIArgs& args) override;

protected:
    void SelfUpdate() override;
};

}  // namespace client
