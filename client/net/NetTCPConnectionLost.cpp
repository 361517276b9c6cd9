// Decides when the connection counts as lost: the server closes it or sends nothing for too long, or sending fails. The
// scripts are notified and decide when to reconnect.
#include "client/net/NetPoolManager.h"
#include "client/net/NetTCP.h"
#include "engine/core/Log.h"

namespace client {

int NetTCP::s_SEND_TIMEOUT = 1000;    // maximum time for sending one packet, in milliseconds
int NetTCP::s_RECV_TIMEOUT = 300000;  // maximum time without a received byte, in milliseconds

void NetTCP::ReceiveBody(Token token, SocketFault fault) {
    auto socket = CurrentSocket();
    if (m_State == NetStatus::NS_CLOSE || !socket || token != socket.get()) return;
    size_t count = fault ? 0 : socket->ReadSome(reader_.room(), fault);
    if (fault && fault.code != SocketCode::WouldBlock)
        return Fail(NetRet::NS_RET_RECV_END_ERROR, fault.code, fault.text, "Recv Error:");
    if (!fault && count == 0) return Fail(NetRet::NS_RET_RECV_REMOTE_CLOSE, SocketCode::SocketError, "closed");
    S_DOWNLOADED += int64_t(count);
    reader_.Add(count);
    if (m_State == NetStatus::NS_ENCRYACK) RecvSalt();
    if (m_State == NetStatus::NS_COMMU) ProcessNetMsg();
    if (NetPoolManager::Instance().IsRecvQueueFull())
        receivingRests_ = true;
    else
        Receive();
}

// Closes the connection and reports the failure. Later failures are ignored, since they follow from the first one.
void NetTCP::Fail(NetRet kind, SocketCode code, const std::string& message, const char* log) {
    if (m_State.exchange(NetStatus::NS_CLOSE) == NetStatus::NS_CLOSE) return;
    Disconnect();
    if (log) LogWarning("{}{}", log, message);
    std::scoped_lock guard(m_CallbackLocker);
    if (callbacks_.OnError) callbacks_.OnError({kind, code, message, connectionID});
}

}  // namespace client
