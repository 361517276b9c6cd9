// Requests the state of the map's barriers from the server after each map load, and opens and closes them as the server
// says.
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
