// Who hears a message of the server first: the scripts, and what they leave, the program's own handlers.
#include "client/net/NetworkManager.h"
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
        Handler handler = found->second;  // it may register another in its place
        handler(packet);
    } else {
        Unhandled(sysID, funcID);
    }
}

// Each kind is told once, then at the tenth, the hundredth and so on: a newer server may send thousands a minute.
void NetworkManager::Unhandled(uint8_t sysID, uint8_t funcID) {
    const int64_t count = ++unhandled_[uint16_t(sysID << 8 | funcID)];
    int64_t told = 1;
    while (told < count) told *= 10;
    if (count == 1)
        LogWarning("Unhandled Protocl sysID = {} funcID = {}", sysID, funcID);
    else if (count == told)
        LogWarning("Unhandled Protocl sysID = {} funcID = {}, {} times so far", sysID, funcID, count);
}

}  // namespace client
