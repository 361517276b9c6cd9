// A skill was pressed whose target is too far away: he walks or dashes there, casts, and is done. What he presses
// meanwhile follows.
#pragma once

#include "client/gamestate/ai/player/AIStatePlayerBase.h"

namespace client {

class AIManagerPlayerUseSkill : public AIPlayerStateManager {
protected:
    void InitStates() override;
};

}  // namespace client
