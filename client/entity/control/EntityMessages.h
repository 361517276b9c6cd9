// Messages of the server about entities in the world: changed attributes, new names, death and removal.
#pragma once

#include "client/net/NetPacket.h"

namespace client {

class EntityMessages {
public:
    // Registers the message handlers.
    static void Register();
    // Also changes the name above the creature. Does nothing if there is no such creature.
    static void ChangeName(int64_t handle, const std::string& name);

private:
    static void Recv_RemoveEntity(NetPacket& packet);
    static void Recv_NPCAttributeChanged(NetPacket& packet);
    static void Recv_PlayerAttributeChanged(NetPacket& packet);
    static void Recv_EntityDead(NetPacket& packet);
    static void Recv_ChangeName(NetPacket& packet);
    static void Recv_EnterFlowableState(NetPacket& packet);
};

}  // namespace client
