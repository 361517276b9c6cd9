// Receives the AI states that the server sets for creatures. Some of them make a creature turn, stop or choose a
// target.
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/frame/contracts/IGameStateListener.h"

namespace client {

class AIControl : public Singleton<AIControl>, public IGameStateListener {
public:
    // Registers the message handlers.
    void StartupApplication() override;
};

}  // namespace client
