#include "client/net/NetPoolManager.h"

namespace client {

// Never destroyed: packets come back until the process ends.
NetPoolManager& NetPoolManager::Instance() {
    static NetPoolManager* instance = new NetPoolManager;
    return *instance;
}

PacketHolder NetPoolManager::GetNetPacket(int packSize) {
    std::unique_ptr<NetPacket> packet;
    {
        std::scoped_lock guard(Locker);
        packet = m_MemoryObjectPoolManager.Pop(packSize);
    }
    return PacketHolder(packet ? packet.release() : new NetPacket);
}

PacketHolder NetPoolManager::GetNetPacket(uint8_t sysId, uint8_t msgId, int packSeries) {
    PacketHolder packet = GetNetPacket(0);
    packet->InitWrite(sysId, msgId, packSeries);
    return packet;
}

void NetPoolManager::RecycleNetPacket(std::unique_ptr<NetPacket> packet) {
    packet->Reset();
    std::scoped_lock guard(Locker);
    // One huge packet must not keep all others out.
    if (m_MemoryObjectPoolManager.byteLength() + packet->ByteLength() <= netPacketPoolByteMax)
        m_MemoryObjectPoolManager.Push(std::move(packet));
}

int NetPoolManager::PacketPoolCount() const {
    std::scoped_lock guard(Locker);
    return m_MemoryObjectPoolManager.objectCount();
}

int NetPoolManager::PacketPoolSize() const {
    std::scoped_lock guard(Locker);
    return m_MemoryObjectPoolManager.byteLength();
}

std::string NetPoolManager::PrintPool() const {
    std::scoped_lock guard(Locker);
    return m_MemoryObjectPoolManager.PrintPool();
}

}  // namespace client
