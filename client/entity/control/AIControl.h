// States of the server's own AI, which creatures mirror: some make them turn, stop or choose a target.
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/frame/contracts/IGameStateListener.h"

namespace client {

class AIControl : public Singleton<AIControl>, public IGameStateListener {
public:
    // Hears the server from here on.
    void StartupApplication() override;
};

}  // namespace client
