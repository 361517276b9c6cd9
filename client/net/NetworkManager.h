// The game's access to the network. Message handlers register here by system id and message id. Each received packet is
// first passed to the receive hook (the protocol parser), then to its handler.
//
//     NetworkManager::Instance().Register(5, 2, [](NetPacket& packet) { ... });
//     uint32_t connection = NetworkManager::Instance().Connect("192.0.2.1", 7000);
//
// Main thread. What happens on the network threads arrives here as global events (SOCKET_CONNECT, SOCKET_COMMUNICATE,
// SOCKET_ERROR_EVENT), a frame or more later.
#pragma once

#include "client/frame/MsgDispatcher.h"
#include "client/net/NetWorkService.h"

namespace client {

enum class eSocketHelperState { eDisconnected = 0, eConnecting = 1, eConnected = 2, eCommunication = 3 };

class NetworkManager : public Singleton<NetworkManager> {
public:
    using Handler = std::function<void(NetPacket&)>;

    NetworkManager();
    ~NetworkManager();

    using ConnectionDelegate = Delegate<void(uint32_t id)>;
    using ErrorDelegate =
        Delegate<void(const std::string& type, const std::string& code, const std::string& error, uint32_t id)>;
    ConnectionDelegate onSocketConnectDelegate, onSocketCommunicateDelegate;
    ErrorDelegate onSocketErrorEventDelegate;
    // The receive hook, to which each packet is passed first. Returns true if it has handled the packet.
    std::function<bool(uint8_t sysID, uint8_t funcID, NetPacket&, bool& IsExpensivePacket)>
        onSocketReceviePacketDelegate;

    // Sets the service that makes the connections. It must exist until it is replaced or detached by passing null.
    void SetNetWorkService(NetWorkService* service) { mNetWorkService = service; }
    NetWorkService* GetNetWorkService() const { return mNetWorkService; }

    uint32_t Connect(const std::string& address, int port);
    void Disconnect();
    eSocketHelperState SocketState() const { return socketState_; }
    const std::string& ServerIP() const { return serverIP_; }
    int ServerPort() const { return serverPort_; }
    // when the last packet was received, in seconds of real time since the start
    double LastRecvTime() const { return lastRecvTime_; }

    PacketHolder CreatePacket(uint8_t sysId, uint8_t msgId);
    void SendPacket(PacketHolder packet);

    // Sets the function that handles a message, in place of an earlier one. Null removes the handler.
    void Register(uint8_t sysID, uint8_t funcID, Handler handler);

    // To be called after the last field of a received message. Logs a warning if there are bytes left.
    static void ExpectEnd(const NetPacket& packet) { ExpectEnd(packet, packet.rest().size()); }
    static void ExpectEnd(const NetPacket& packet, size_t left);

private:
    NetWorkService& service() const;
    void Advance(uint32_t connectionID, eSocketHelperState state);
    void OnSocketConnect(const MsgDispatcher::Parms& parms);
    void OnSocketCommunicate(const MsgDispatcher::Parms& parms);
    void OnSocketErrorEvent(const MsgDispatcher::Parms& parms);
    void Unhandled(uint8_t sysID, uint8_t funcID);
    void OnSocketReceviePacket(uint8_t sysID, uint8_t funcID, NetPacket& packet, bool& IsExpensivePacket);

    std::unordered_map<uint16_t, Handler> _mProtocolHandler;
    std::unordered_map<uint16_t, int64_t> unhandled_;  // number of packets without a handler, by message
    std::unordered_map<uint16_t, int64_t> tooLong_;    // number of packets with more than the expected fields
    NetWorkService* mNetWorkService = nullptr;
    eSocketHelperState socketState_ = eSocketHelperState::eDisconnected;
    std::string serverIP_;
    int serverPort_ = 0;
    double lastRecvTime_ = 0;
};

}  // namespace client
