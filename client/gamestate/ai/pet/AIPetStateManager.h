// A pet that fights: it waits at its owner's side, takes on his enemies, steps back from those that come too close,
// heals the team, and runs back when a chase leads too far. A plan that fails ends in "idle".
#pragma once

#include "client/gamestate/ai/pet/AIStatePetBase.h"

namespace client {

class AIPetStateManager : public AIStateManager {
public:
    void InitAI(Creature& creature) override;
    // Kept for the states that look at them.
    bool OnRecvAIMessage(const CountedPtr<AIMessage>& message) override;

protected:
    void InitStates() override;
    bool Think() override;

private:
    // True when they changed its state.
    bool HealThinking();
    bool AwayOfEnemyThinking();

    float _mbattleRangePassed = 0, _mHealTimePassed = 0;  // seconds since the last time
};

}  // namespace client
