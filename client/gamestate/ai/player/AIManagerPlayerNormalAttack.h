// The attack button: one press gives one attack, a held button a chain of them (PlayerAvatar::StartNormalAttack). He
// walks to his target where needed. m_ExecutionCount is 1 while the button is held, 0 afterwards.
#pragma once

#include "client/gamestate/ai/player/AIStatePlayerBase.h"

namespace client {

class AIManagerPlayerNormalAttack : public AIPlayerStateManager {
protected:
    void InitStates() override;
};

}  // namespace client
