// Creates packets, passes them from the network threads to the main thread, and pools them for reuse. Thread-safe.
//
//     PacketHolder packet = NetPoolManager::Instance().GetNetPacket(1, 2, series);   // returned automatically
#pragma once

#include "client/assets/pools/MemoryObjectPoolManager.h"
#include "client/net/NetPacket.h"

namespace client {

class NetPoolManager {
public:
    static constexpr int netPacketPoolByteMax = 1048576;  // total size of the pooled packets
    // From this amount of waiting data on, connections stop reading, so that TCP makes the server wait.
    static constexpr int64_t recvQueueByteMax = 8 << 20;

    static NetPoolManager& Instance();

    // Returns a packet for a received frame of `packSize` bytes, or with 0 a packet to be written.
    PacketHolder GetNetPacket(int packSize);
    PacketHolder GetNetPacket(uint8_t sysId, uint8_t msgId, int packSeries);
    void RecycleNetPacket(std::unique_ptr<NetPacket> packet);

    void AddRecvPacket(PacketHolder packet);
    PacketHolder GetRecvPacket();  // the oldest received packet, or null
    int RecvPacketSize() const;
    bool IsRecvQueueFull() const;
    // Drops the received packets that are still waiting.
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
