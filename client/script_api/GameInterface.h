// The game's services for scripts, combined from several classes.
//
//     Lua.GameInterface.SoundManager_PlayBgMusic(12)
//     Lua.GameInterface.SendPlayerWarning("your bag is full")
#pragma once

#include "client/entity/control/AttributeListeners.h"
#include "client/frame/base/Singleton.h"
#include "client/frame/contracts/IGameStateListener.h"
#include "client/script_api/game/GameCameras.h"
#include "client/script_api/game/GameDevices.h"
#include "client/script_api/game/GameNotices.h"
#include "client/script_api/game/GameSounds.h"
#include "client/script_api/game/GameTargets.h"

namespace client {

class GameInterface : public Singleton<GameInterface>,
                      public IGameStateListener,
                      public AttributeListeners,
                      public GameCameras,
                      public GameDevices,
                      public GameNotices,
                      public GameSounds,
                      public GameTargets {
public:
    static void Bind();  // makes these functions available to the current Lua state

    void StartupApplication() override;
    void EnterGameState() override;
    void LeaveGameState() override;
    void QuitApplication() override;

    BOOST_DESCRIBE_CLASS(GameInterface, (), (), (), ())
};

}  // namespace client
