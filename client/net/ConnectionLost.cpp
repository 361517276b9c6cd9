// When the connection counts as lost: the server closes it or is silent for too long, or nothing can be sent any more.
// The scripts hear of it, and decide when to connect again.
#include "client/net/ConnectionState.h"
#include "client/net/NetPoolManager.h"
#include "client/net/NetTCP.h"
#include "client/net/NetworkManager.h"
#include "engine/core/Log.h"

namespace client {

int NetTCP::s_SEND_TIMEOUT = 1000;           // ms for one packet
int NetTCP::s_RECV_TIMEOUT = 300000;         // ms without a byte
float ConnectionState::LatencyTimeout = 30;  // s until the scripts give up on an answer to their heartbeat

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

// The first failure closes and is told; what else fails because of it is not.
void NetTCP::Fail(NetRet kind, SocketCode code, const std::string& message, const char* log) {
    if (m_State.exchange(NetStatus::NS_CLOSE) == NetStatus::NS_CLOSE) return;
    Disconnect();
    if (log) LogWarning("{}{}", log, message);
    std::scoped_lock guard(m_CallbackLocker);
    if (callbacks_.OnError) callbacks_.OnError({kind, code, message, connectionID});
}

// The error of an earlier connection may come after a new one was begun; the scripts hear of it all the same.
void NetworkManager::OnSocketErrorEvent(const MsgDispatcher::Parms& parms) {
    if (parms.size() != 2) {
        LogError("a socket error came with {} values in place of 2", parms.size());
        return;
    }
    auto error = parms[1].As<NetErrorEvent>();
    if (error.m_connectID == service().connectionID()) socketState_ = eSocketHelperState::eDisconnected;
    std::string type = boost::describe::enum_to_string(error.m_errorType, "");
    std::string code = NameOf(error.m_errorCode);
    LogWarning("OnSocketErrorEvent : {},{},{},{}", type, code, error.m_errorMsg, error.m_connectID);
    if (onSocketErrorEventDelegate) onSocketErrorEventDelegate(type, code, error.m_errorMsg, error.m_connectID);
}

}  // namespace client
