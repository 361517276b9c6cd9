// Closes the log file after all other listeners have quit.
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/frame/contracts/IGameStateListener.h"
#include "client/frame/log/GameLogger.h"

namespace client {

class ResourceStateManager : public Singleton<ResourceStateManager>,
                             public IGameStateListener,
                             public IGameModeListener {
public:
    void QuitApplication() override { GameLogger::Fini(); }
};

}  // namespace client
