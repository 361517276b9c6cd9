// State machine of a fighting pet: it waits at its owner's side, attacks the owner's enemies, steps back from enemies
// that come too close, heals the team, and returns when a chase leads too far. If a state can't be entered, the pet
// goes back to "idle".
#pragma once

#include "client/gamestate/ai/pet/AIStatePetBase.h"

namespace client {

class AIPetStateManager : public AIStateManager {
public:
    void InitAI(Creature& creature) override;
    // Queues the message for the states that have the tag eProcessMessage.
    bool OnRecvAIMessage(const CountedPtr<AIMessage>& message) override;

protected:
    void InitStates() override;
    bool Think() override;

private:
    // Check whether the pet should heal a wounded teammate, or step back from an enemy. If so, they change its state
    // and return true.
    bool HealThinking();
    bool AwayOfEnemyThinking();

    // Seconds since the pet last stepped back, and last looked for wounded teammates.
    float _mbattleRangePassed = 0, _mHealTimePassed = 0;
};

}  // namespace client
