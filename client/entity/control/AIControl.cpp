#include "client/entity/control/AIControl.h"

#include "client/entity/control/FindCreature.h"
#include "client/net/Protocols.h"

namespace client {

using namespace Protocols;

static void Recv_EnterAIState(NetPacket& packet) {
    int64_t handle, target;
    uint8_t type;
    int extra;
    Protocol_26::Protocol_92_recv(packet, handle, type, target, extra);
    if (Creature* creature = FindCreature(handle)) creature->EnterServerAIState(type, target, extra);
}

static void Recv_LeaveAIState(NetPacket& packet) {
    int64_t handle;
    uint8_t type;
    Protocol_26::Protocol_93_recv(packet, handle, type);
    if (Creature* creature = FindCreature(handle)) creature->LeaveServerAIState(type);
}

void AIControl::StartupApplication() {
    NetworkManager::Instance().Register(26, 92, Recv_EnterAIState);
    NetworkManager::Instance().Register(26, 93, Recv_LeaveAIState);
}

}  // namespace client
