// Where packets are made, pass from the network threads to the main thread, and come back for reuse. Any thread.
//
//     PacketHolder packet = NetPoolManager::Instance().GetNetPacket(1, 2, series);   // goes back by itself
#pragma once

#include "client/assets/pools/MemoryObjectPoolManager.h"
#include "client/net/NetPacket.h"

namespace client {

class NetPoolManager {
public:
    static constexpr int netPacketPoolByteMax = 1048576;  // the pool never holds more
    // From there on connections leave what comes to the network, and the sender has to wait.
    static constexpr int64_t recvQueueByteMax = 8 << 20;

    static NetPoolManager& Instance();

    // For a received frame of `packSize` bytes; 0 for a packet to write.
    PacketHolder GetNetPacket(int packSize);
    PacketHolder GetNetPacket(uint8_t sysId, uint8_t msgId, int packSeries);
    void RecycleNetPacket(std::unique_ptr<NetPacket> packet);

    void AddRecvPacket(PacketHolder packet);
    PacketHolder GetRecvPacket();  // the oldest, or none
    int RecvPacketSize() const;
    bool IsRecvQueueFull() const;
    // What waits is dropped.
    void OnDisconnect();

    int PacketPoolCount() const;
    int PacketPoolSize() const;
    std::string PrintPool() const;

private:
    mutable std::mutex Locker;
    PacketQueue m_RecvPacketsQueue;
    int64_t m_RecvPacketsBytes = 0;
    MemoryObjectPoolManager<NetPacket> m_MemoryObjectPoolManager{256, 5, 64};
};

}  // namespace client
