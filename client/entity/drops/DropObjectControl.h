// The talk with the server about drops: asking for them, and what becomes of them.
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
