// The state of the map's barriers, which is requested from the server after each map load.
#pragma once

#include "client/frame/MsgDispatcher.h"

namespace client {

class NetPacket;

class Barriers {
public:
    static void StartupApplication();
    static void QuitApplication();

private:
    static void OnMessageMapLoadFinish(const MsgDispatcher::Parms& args);
    static void Recv_ObstacleList(NetPacket& packet);
    static void Recv_ObstacleChange(NetPacket& packet);
};

}  // namespace client
