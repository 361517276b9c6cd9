// Auto-play: the local player fights nearby enemies, heals and collects loot without input. The joystick replaces the
// automatic walking but not the fighting. A skill that the user presses takes precedence.
//
//     player.StartAI("", AIManagerType::eAuto);
#pragma once

#include "client/gamestate/ai/player/AIStatePlayerBase.h"

namespace client {

class AIPlayerStateHook : public AIPlayerStateManager {
protected:
    void InitStates() override;
};

}  // namespace client
