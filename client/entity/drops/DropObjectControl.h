// Network messages about drops: pickup requests and the server's replies.
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/frame/contracts/IGameStateListener.h"
#include "client/net/NetPacket.h"

namespace client {

class DropObjectControl : public Singleton<DropObjectControl>, public IGameStateListener {
public:
    static void ReqPickupDropObject(int64_t handle);
    void StartupApplication() override;

private:
    static void RecvPickupDropObject(NetPacket& packet);
    static void RecvRemoveDropObject(NetPacket& packet);
    static void RecvUpdateDropTimeOut(NetPacket& packet);
    static void RecvCreateClientDropObject(NetPacket& packet);
    static void RecvCreateClientDropObjectFly(NetPacket& packet);
};

}  // namespace client
