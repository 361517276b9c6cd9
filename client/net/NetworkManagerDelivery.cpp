// The order in which a server's message is offered: first to the scripts, then to the C++ handlers.
#include "client/net/NetworkManager.h"
#include "client/net/TimesSoFar.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace client {

void NetworkManager::Register(uint8_t sysID, uint8_t funcID, Handler handler) {
    _mProtocolHandler[uint16_t(sysID << 8 | funcID)] = std::move(handler);
}

void NetworkManager::OnSocketReceviePacket(uint8_t sysID, uint8_t funcID, NetPacket& packet, bool& IsExpensivePacket) {
    lastRecvTime_ = Time::realTime();
    if (onSocketReceviePacketDelegate && onSocketReceviePacketDelegate(sysID, funcID, packet, IsExpensivePacket))
        return;
    auto found = _mProtocolHandler.find(uint16_t(sysID << 8 | funcID));
    if (found != _mProtocolHandler.end() && found->second) {
        Handler handler = found->second;  // a copy, since the handler may register another in its place
        handler(packet);
    } else {
        Unhandled(sysID, funcID);
    }
}

void NetworkManager::ExpectEnd(const NetPacket& packet, size_t left) {
    if (left == 0) return;
    if (auto times = TimesSoFar(++Instance().tooLong_[uint16_t(packet.SysId << 8 | packet.MsgId)]))
        LogWarning("message {} {} is {} bytes longer than expected{}", packet.SysId, packet.MsgId, left, *times);
}

void NetworkManager::Unhandled(uint8_t sysID, uint8_t funcID) {
    if (auto times = TimesSoFar(++unhandled_[uint16_t(sysID << 8 | funcID)]))
        LogWarning("Unhandled Protocl sysID = {} funcID = {}{}", sysID, funcID, *times);
}

}  // namespace client
