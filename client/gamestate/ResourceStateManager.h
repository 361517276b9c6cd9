// Closes the log file, after everybody else has quit.
#pragma once

#include "client/app/GameLogger.h"
#include "client/common/Singleton.h"
#include "client/gamestate/IGameStateListener.h"

namespace client {

class ResourceStateManager : public Singleton<ResourceStateManager>,
                             public IGameStateListener,
                             public IGameModeListener {
public:
    void QuitApplication() override { GameLogger::Fini(); }
};

}  // namespace client
