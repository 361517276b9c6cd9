// Limits the time that a frame spends on received messages to `maxNetPacketHandlingPreTick`. Further messages wait for
// the next frame.
#include "client/net/NetPoolManager.h"
#include "client/net/NetWorkService.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace client {

// Dispatches at least one packet, and stops after the one that exceeds the budget.
void NetWorkService::BroadcastPacketLoop() {
    uint32_t start = Time::Milliseconds();
    do {
        PacketHolder packet = NetPoolManager::Instance().GetRecvPacket();
        if (!packet) return;
        BroadcastPacket(std::move(packet));
    } while (int(Time::Milliseconds() - start) <= maxNetPacketHandlingPreTick);
}

void NetWorkService::BroadcastPacketLoopLantency() {
    if (Time::time() - LastFakeLatencyRecv < FakeLatencyDown) return;
    LastFakeLatencyRecv = Time::time();
    if (PacketHolder packet = NetPoolManager::Instance().GetRecvPacket()) BroadcastPacket(std::move(packet));
}

void NetWorkService::BroadcastPacket(PacketHolder packet) {
    if (!_mTcpService || packet->connectionID != m_ConnectionID || !OnRecvPacketHandler) return;
    bool isExpensive = false;
    try {
        OnRecvPacketHandler(*this, packet->SysId, packet->MsgId, *packet, isExpensive);
    } catch (const std::exception& e) {
        LogException(e, fmt::format("packet sys={} func={}", packet->SysId, packet->MsgId));
    }
}

}  // namespace client
