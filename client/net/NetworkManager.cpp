#include "client/net/NetworkManager.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"

namespace client {

using enum GlobalEventType;

// Turns the service's callbacks into global events, and listens to these. The events contain the service, and the
// connection's id or the error.
NetworkManager::NetworkManager() {
    MsgDispatcher::AddEventListener(SOCKET_ERROR_EVENT, {this, &NetworkManager::OnSocketErrorEvent});
    MsgDispatcher::AddEventListener(SOCKET_CONNECT, {this, &NetworkManager::OnSocketConnect});
    MsgDispatcher::AddEventListener(SOCKET_COMMUNICATE, {this, &NetworkManager::OnSocketCommunicate});
    NetWorkService::s_OnConnected = [](NetWorkService& service) {
        MsgDispatcher::SendMessageDelay(SOCKET_CONNECT, {&service, service.connectionID()});
    };
    NetWorkService::s_OnCommunicated = [](NetWorkService& service) {
        MsgDispatcher::SendMessageDelay(SOCKET_COMMUNICATE, {&service, service.connectionID()});
    };
    NetWorkService::s_OnSocketError = [](NetWorkService& service, const NetErrorEvent& error) {
        MsgDispatcher::SendMessageDelay(SOCKET_ERROR_EVENT, {&service, error});
    };
    NetWorkService::OnRecvPacketHandler = [this](NetWorkService&, uint8_t sid, uint8_t fid, NetPacket& packet,
                                                 bool& isExpensive) {
        OnSocketReceviePacket(sid, fid, packet, isExpensive);
    };
}

NetworkManager::~NetworkManager() {
    NetWorkService::OnRecvPacketHandler = nullptr;
    MsgDispatcher::RemoveEventListener(SOCKET_ERROR_EVENT, {this, &NetworkManager::OnSocketErrorEvent});
    MsgDispatcher::RemoveEventListener(SOCKET_CONNECT, {this, &NetworkManager::OnSocketConnect});
    MsgDispatcher::RemoveEventListener(SOCKET_COMMUNICATE, {this, &NetworkManager::OnSocketCommunicate});
}

NetWorkService& NetworkManager::service() const {
    if (!mNetWorkService) throw InvalidOperation("the network is not set up yet");
    return *mNetWorkService;
}

uint32_t NetworkManager::Connect(const std::string& address, int port) {
    serverIP_ = address;
    serverPort_ = port;
    socketState_ = eSocketHelperState::eConnecting;
    return service().Connect(address, port);
}

void NetworkManager::Disconnect() {
    socketState_ = eSocketHelperState::eDisconnected;
    service().Disconnect();
}

PacketHolder NetworkManager::CreatePacket(uint8_t sysId, uint8_t msgId) {
    return service().CreatePacket(sysId, msgId);
}

void NetworkManager::SendPacket(PacketHolder packet) {
    if (packet) service().SendPacket(std::move(packet));
}

// Changes the connection's state after an event. An event that arrives after a disconnect, or after a newer connection
// was started, is ignored.
void NetworkManager::Advance(uint32_t connectionID, eSocketHelperState state) {
    if (connectionID == service().connectionID() && socketState_ != eSocketHelperState::eDisconnected)
        socketState_ = state;
}

void NetworkManager::OnSocketConnect(const MsgDispatcher::Parms& parms) {
    auto connectionID = parms.at(1).As<uint32_t>();
    Advance(connectionID, eSocketHelperState::eConnected);
    LogInfo("OnSocketConnect");
    if (onSocketConnectDelegate) onSocketConnectDelegate(connectionID);
}

void NetworkManager::OnSocketCommunicate(const MsgDispatcher::Parms& parms) {
    auto connectionID = parms.at(1).As<uint32_t>();
    Advance(connectionID, eSocketHelperState::eCommunication);
    LogInfo("OnSocketCommunicate");
    if (onSocketCommunicateDelegate) onSocketCommunicateDelegate(connectionID);
}

// Reports a connection error to the scripts, even if the error belongs to an earlier connection and a new one has been
// started.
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
