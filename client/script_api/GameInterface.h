// The game's services for scripts, and the server's messages that belong to them. Here: what the server says of the
// map's barriers, which it is asked about after each load.
#pragma once

#include "client/frame/MsgDispatcher.h"
#include "client/frame/contracts/IGameStateListener.h"

namespace client {

class NetPacket;

class GameInterface : public Singleton<GameInterface>, public IGameStateListener {
public:
    void StartupApplication() override;
    void QuitApplication() override;

private:
    static void OnMessageMapLoadFinish(const MsgDispatcher::Parms& args);
    static void Recv_ObstacleList(NetPacket& packet);
    static void Recv_ObstacleChange(NetPacket& packet);
};

}  // namespace client
