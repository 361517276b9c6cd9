// Auto-play: he fights whom he finds, heals himself, and collects what lies around. The stick takes over the walking,
// not the fighting; a skill that is pressed comes first.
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
