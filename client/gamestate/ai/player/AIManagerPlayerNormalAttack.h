// State machine behind the attack button: a single press gives one attack, a held button a chain of attacks
// (PlayerAvatar::StartNormalAttack). The player walks to the target if necessary. m_ExecutionCount is 1 while the
// button is held, 0 afterwards.
#pragma once

#include "client/gamestate/ai/player/AIStatePlayerBase.h"

namespace client {

class AIManagerPlayerNormalAttack : public AIPlayerStateManager {
protected:
    void InitStates() override;
};

}  // namespace client
