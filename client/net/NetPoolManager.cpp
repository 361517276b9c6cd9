#include "client/net/NetPoolManager.h"

namespace client {

// Intentionally leaked: packets are returned until the process ends.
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
    // A single huge packet must not take up the pool's whole budget.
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

// ---- received packets that wait for the main thread. Beyond `recvQueueByteMax`, connections stop reading until it has
// caught up.

void NetPoolManager::AddRecvPacket(PacketHolder packet) {
    std::scoped_lock guard(Locker);
    m_RecvPacketsBytes += packet->ByteLength();
    m_RecvPacketsQueue.Push(std::move(packet));
}

PacketHolder NetPoolManager::GetRecvPacket() {
    std::scoped_lock guard(Locker);
    PacketHolder packet = m_RecvPacketsQueue.Pop();
    if (packet) m_RecvPacketsBytes -= packet->ByteLength();
    return packet;
}

int NetPoolManager::RecvPacketSize() const {
    std::scoped_lock guard(Locker);
    return m_RecvPacketsQueue.size();
}

bool NetPoolManager::IsRecvQueueFull() const {
    std::scoped_lock guard(Locker);
    return m_RecvPacketsBytes >= recvQueueByteMax;
}

void NetPoolManager::OnDisconnect() {
    PacketQueue dropped;  // destroyed after the lock is released, since returning packets takes the same lock
    std::scoped_lock guard(Locker);
    m_RecvPacketsQueue.Swap(dropped);
    m_RecvPacketsBytes = 0;
}

}  // namespace client
