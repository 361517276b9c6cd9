// What the server says of entities that are here: they change, get another name, die and go.
#pragma once

#include "client/net/NetPacket.h"

namespace client {

class EntityMessages {
public:
    // Hears the server from here on.
    static void Register();

private:
    static void Recv_RemoveEntity(NetPacket& packet);
    static void Recv_NPCAttributeChanged(NetPacket& packet);
    static void Recv_PlayerAttributeChanged(NetPacket& packet);
    static void Recv_EntityDead(NetPacket& packet);
    static void Recv_ChangeName(NetPacket& packet);
    static void Recv_EnterFlowableState(NetPacket& packet);
};

}  // namespace client
