// What a fighting pet does; AIPetStateManager names them.
#pragma once

#include "client/gamestate/ai/pet/AIPetFollowStateManager.h"
#include "client/gamestate/ai/pet/AIStatePetUseSkill.h"

namespace client {

// Waits for an enemy, at its owner's side.
class AIStatePetIdle : public AIStatePetBase {
public:
    using AIStatePetBase::AIStatePetBase;
    void Enter(AIState* oldstate, const AIArgs& args) override;

protected:
    void SelfUpdate() override;

private:
    double mIdleToLosttargetStart = 0;  // game time
};

// After its target, until it can cast at it.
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

// A few steps back from an enemy that came too close.
class AIStatePetAway : public AIStatePetBase {
public:
    using AIStatePetBase::AIStatePetBase;
    bool PreCondition(AIState*, const AIArgs&) override { return m_Creature->CanWalk(); }
    void Enter(AIState* oldstate, const AIArgs& args) override;

protected:
    void SelfUpdate() override;
};

// After a teammate, until it can heal him.
class AIStatePetHealFollow : public AIStatePetBase {
public:
    using AIStatePetBase::AIStatePetBase;
    bool PreCondition(AIState* oldstate, const AIArgs& args) override;

protected:
    void SelfUpdate() override;
};

// Has waited for long: looks around its owner and his team.
class AIStatePetLostTarget : public AIStatePetBase {
public:
    using AIStatePetBase::AIStatePetBase;
    bool PreCondition(AIState*, const AIArgs&) override { return m_Creature->CanWalk(); }

protected:
    void SelfUpdate() override;
};

// Nobody panics yet.
class AIStatePetDummy : public AIStatePetBase {
public:
    using AIStatePetBase::AIStatePetBase;
    void Enter(AIState* oldstate, const AIArgs& args) override;

protected:
    void SelfUpdate() override { ChangeState(AIDefines::state_idle); }
};

// To the place that it was given.
class AIStatePetMove : public AIStatePetBase {
public:
    using AIStatePetBase::AIStatePetBase;
    bool PreCondition(AIState*, const AIArgs& args) override { return !args.empty() && m_Creature->CanWalk(); }
    void Enter(AIState* oldstate, const AIArgs& args) override;

protected:
    void SelfUpdate() override;
};

}  // namespace client
