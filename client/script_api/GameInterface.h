// The game's services for scripts, in families of their own, and what the server says of the map's barriers, which it
// is asked about after each load.
//
//     Lua.GameInterface.SoundManager_PlayBgMusic(12)
//     Lua.GameInterface.SendPlayerWarning("your bag is full")
#pragma once

#include "client/frame/MsgDispatcher.h"
#include "client/frame/contracts/IGameStateListener.h"
#include "client/script_api/game/AttributeListeners.h"
#include "client/script_api/game/GameCameras.h"
#include "client/script_api/game/GameDevices.h"
#include "client/script_api/game/GameNotices.h"
#include "client/script_api/game/GameSounds.h"
#include "client/script_api/game/GameTargets.h"

namespace client {

class NetPacket;

class GameInterface : public Singleton<GameInterface>,
                      public IGameStateListener,
                      public AttributeListeners,
                      public GameCameras,
                      public GameDevices,
                      public GameNotices,
                      public GameSounds,
                      public GameTargets {
public:
    static void Bind();  // to the scripts in use

    void StartupApplication() override;
    void EnterGameState() override;
    void LeaveGameState() override;
    void QuitApplication() override;

    BOOST_DESCRIBE_CLASS(GameInterface, (), (), (), ())

private:
    static void OnMessageMapLoadFinish(const MsgDispatcher::Parms& args);
    static void Recv_ObstacleList(NetPacket& packet);
    static void Recv_ObstacleChange(NetPacket& packet);
};

}  // namespace client
