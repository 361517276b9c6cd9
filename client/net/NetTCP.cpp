#include "client/net/NetTCP.h"

#include "client/net/NetPoolManager.h"
#include "engine/core/Log.h"
#include "engine/net/Network.h"

namespace client {

NetTCP::NetTCP(uint32_t connectionID) : connectionID(connectionID) {}

void NetTCP::SetCallbacks(NetCallbacks callbacks) {
    std::scoped_lock guard(m_CallbackLocker);
    std::swap(callbacks_, callbacks);
}

std::shared_ptr<TcpSocket> NetTCP::CurrentSocket() const {
    std::scoped_lock guard(m_ConnLocker);
    return socket_;
}

bool NetTCP::Status() const {
    auto socket = CurrentSocket();
    return socket && socket->isConnected();
}

// Moves the connection from one state of its set-up to the next. Returns false if it isn't in the state `from`, because
// it was closed in the meantime.
bool NetTCP::Advance(NetStatus from, NetStatus to) {
    return m_State.compare_exchange_strong(from, to);
}

bool NetTCP::Connect(const std::string& address, int remotePort) {
    if (Status()) return true;
    address_ = address;
    port_ = remotePort;
    try {
        auto socket = std::make_shared<TcpSocket>(
            address, remotePort, TcpSocket::TimeOuts{.sendMs = s_SEND_TIMEOUT, .receiveMs = s_RECV_TIMEOUT});
        LogInfo("NetTCP.BeginConnect {} {} -> {} {} {}", address, remotePort, address, remotePort,
                FamilyOf(address) == AddressFamily::IPv6 ? "IPv6" : "IPv4");
        {
            std::scoped_lock guard(m_ConnLocker);
            socket_ = socket;
        }
        socket->Connect([self = weak_from_this(), token = socket.get()](const SocketFault& fault) {
            if (auto tcp = self.lock()) tcp->ConnectionCallback(token, fault);
        });
        return true;
    } catch (const std::exception& e) {
        Fail(NetRet::NS_RET_CONNECT_BEGIN_ERROR, SocketCode::SocketError, e.what());
        return false;
    }
}

void NetTCP::Disconnect() {
    m_State = NetStatus::NS_CLOSE;
    std::shared_ptr<TcpSocket> socket;
    {
        std::scoped_lock guard(m_ConnLocker);
        socket.swap(socket_);
    }
    if (socket) socket->Close();
    std::scoped_lock guard(m_CallbackLocker);
    callbacks_.OnConnected = callbacks_.OnCommunicated = nullptr;
    if (auto disconnected = std::exchange(callbacks_.OnDisconnect, nullptr)) disconnected();
}

void NetTCP::ConnectionCallback(Token token, const SocketFault& fault) {
    if (token != CurrentSocket().get() || !Advance(NetStatus::NS_NONE, NetStatus::NS_CONNECT)) return;
    if (fault) return Fail(NetRet::NS_RET_CONNECT_END_ERROR, fault.code, fault.text);
    {
        std::scoped_lock guard(m_CallbackLocker);
        if (callbacks_.OnConnected) callbacks_.OnConnected(connectionID);
    }
    SetSafe();
    Receive();
}

void NetTCP::Receive() {
    if (auto socket = CurrentSocket())
        socket->WhenReadable([self = weak_from_this(), token = socket.get()](const SocketFault& fault) {
            if (auto tcp = self.lock()) tcp->ReceiveBody(token, fault);
        });
}

void NetTCP::ProcessNetMsg() {
    while (PacketHolder packet = reader_.Next()) {
        if (m_State != NetStatus::NS_COMMU) return;
        packet->connectionID = connectionID;
        NetPoolManager::Instance().AddRecvPacket(std::move(packet));
    }
}

}  // namespace client
