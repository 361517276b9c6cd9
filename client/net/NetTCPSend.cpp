// The sending half of NetTCP.
#include "client/net/NetPoolManager.h"
#include "client/net/NetTCP.h"
#include "engine/core/Log.h"

namespace client {

static constexpr size_t MAX_BATCH = 262144;

bool NetTCP::SendToSrv(PacketHolder packet) {
    if (m_State != NetStatus::NS_COMMU) return false;
    if (!packet->IsValid()) {
        LogError("packet sys={} func={} is incomplete and not sent", packet->SysId, packet->MsgId);
        return false;
    }
    packet->Packet(Encoder);
    switch (sendMethodType) {
        case NetTCPSendMethodType::Sync:
            SendSync_Impl(packet->frame());
            break;
        case NetTCPSendMethodType::Async:
            SendAsync_Impl(std::move(packet));
            break;
        default:
            m_SendQueue.Push(std::move(packet));
    }
    return true;
}

// Resumes reading if it was paused, and sends queued frames in one piece: at least one frame, and further ones until
// the piece exceeds `maxSendBytesPerTick`.
void NetTCP::Update() {
    if (receivingRests_ && !NetPoolManager::Instance().IsRecvQueueFull()) {
        receivingRests_ = false;
        Receive();
    }
    if (m_SendQueue.size() == 0 || batchLeaving_) return;
    m_SendDataBuffer.clear();
    do {
        ByteView frame = m_SendQueue.front()->frame();
        if (m_SendDataBuffer.size() + frame.size() > MAX_BATCH) {
            LogWarning("unable to write packet is full");
            break;
        }
        m_SendDataBuffer.insert(m_SendDataBuffer.end(), frame.begin(), frame.end());
        m_SendQueue.Pop();
    } while (m_SendQueue.size() > 0 && int(m_SendDataBuffer.size()) <= maxSendBytesPerTick);
    if (sendMethodType == NetTCPSendMethodType::QueueSync)
        SendSync_Impl(m_SendDataBuffer);
    else
        SendAsyncQueue_Impl();
}

// Returns whether the receiving side reports a failure to send. Such a failure is often the first sign that the server
// has closed the connection. Messages that the server sent before may still be unread, and must be handled before the
// failure is reported.
bool NetTCP::IsLeftToReading(const SocketFault& fault) const {
    return m_State == NetStatus::NS_COMMU && fault.code != SocketCode::TimedOut;
}

bool NetTCP::SendSync_Impl(ByteView bytes) {
    auto socket = CurrentSocket();
    if (!socket || !socket->isConnected()) return false;
    if (SocketFault fault = socket->Send(bytes)) {
        if (!IsLeftToReading(fault))
            Fail(NetRet::NS_RET_SEND_BEGIN_ERROR, SocketCode::Success, fault.text, "Send Error:");
        return false;
    }
    S_UPLOADED += int64_t(bytes.size());
    return true;
}

void NetTCP::SendAsync_Impl(PacketHolder packet) {
    auto socket = CurrentSocket();
    if (!socket || !socket->isConnected()) return;
    ByteView frame = packet->frame();
    std::shared_ptr<NetPacket> sent = std::move(packet);
    socket->SendAsync(frame, [self = weak_from_this(), token = socket.get(), sent](const SocketFault& fault) {
        if (auto tcp = self.lock()) tcp->FinishAsyncSend(token, sent->frame().size(), fault);
    });
}

void NetTCP::SendAsyncQueue_Impl() {
    auto socket = CurrentSocket();
    if (!socket || !socket->isConnected()) return;
    batchLeaving_ = true;
    // The callback keeps the connection, and with it the buffer, alive; the socket releases it when it closes.
    socket->SendAsync(m_SendDataBuffer, [self = shared_from_this(), token = socket.get()](const SocketFault& fault) {
        self->FinishAsyncSend(token, self->m_SendDataBuffer.size(), fault);
        self->batchLeaving_ = false;
    });
}

void NetTCP::FinishAsyncSend(Token token, size_t size, const SocketFault& fault) {
    if (token != CurrentSocket().get()) return;
    if (fault && IsLeftToReading(fault)) return;
    if (fault) return Fail(NetRet::NS_RET_SEND_END_ERROR, fault.code, fault.text, "SendCallback Error:");
    S_UPLOADED += int64_t(size);
}

}  // namespace client
