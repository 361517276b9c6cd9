// What has arrived and waits for the game. From `recvQueueByteMax` on connections stop reading until it has caught up.
#include "client/net/NetPoolManager.h"

namespace client {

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
    PacketQueue dropped;  // emptied outside the lock, which giving packets back needs
    std::scoped_lock guard(Locker);
    m_RecvPacketsQueue.Swap(dropped);
    m_RecvPacketsBytes = 0;
}

}  // namespace client
