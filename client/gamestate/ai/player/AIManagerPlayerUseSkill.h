// State machine for a skill whose target is out of range: the player walks or dashes there and casts it. A skill that
// is pressed meanwhile is cast next.
#pragma once

#include "client/gamestate/ai/player/AIStatePlayerBase.h"

namespace client {

class AIManagerPlayerUseSkill : public AIPlayerStateManager {
protected:
    void InitStates() override;
};

}  // namespace client
