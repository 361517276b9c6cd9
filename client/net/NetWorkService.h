// Connects the network threads with the frame: creates a transport for each connection, numbers sent packets, and
// dispatches received ones within a time budget per frame.
//
// Main thread, except for the `s_On...` hooks, which may run on network threads and must only queue the event for the
// main thread. When the server closes the connection, everything it has sent is dispatched before the loss is reported;
// after a call of `Disconnect`, nothing is dispatched any more.
#pragma once

#include "client/frame/ILoopAble.h"
#include "client/net/INetProtocolInterface.h"

namespace client {

class NetWorkService : public ILoopAble {
public:
    // time for dispatching received packets, in milliseconds per frame
    static inline int maxNetPacketHandlingPreTick = 33;

    // Called when a connection has been established, when its handshake is complete, and when it fails. Set once,
    // before the first connection.
    static inline std::function<void(NetWorkService&)> s_OnConnected, s_OnCommunicated;
    static inline std::function<void(NetWorkService&, const NetErrorEvent&)> s_OnSocketError;
    // Called for each received packet, which is valid only during the call.
    static inline std::function<void(NetWorkService&, uint8_t sid, uint8_t fid, NetPacket&, bool& IsExpensivePacket)>
        OnRecvPacketHandler;

    // Seconds by which packets are delayed to simulate a slow network; 0 turns it off.
    static inline float FakeLatencyUP = 0, FakeLatencyDown = 0;

    NetWorkService() = default;
    ~NetWorkService() override;
    NetWorkService(const NetWorkService&) = delete;

    // Returns the id of the new connection. Success and failure are reported through the hooks.
    uint32_t Connect(const std::string& address, int port);
    void Disconnect();

    PacketHolder CreatePacket(uint8_t sysId, uint8_t msgId);
    void SendPacket(PacketHolder packet);
    // Dispatches the packet as if the server had sent it.
    void AddRecvNetPacket(PacketHolder packet);

    uint32_t connectionID() const { return m_ConnectionID; }
    bool isCommunicating() const { return m_IsCommunicating; }
    std::string IPAddress() const { return _mTcpService ? _mTcpService->Address() : std::string(); }
    int Port() const { return _mTcpService ? _mTcpService->Port() : 0; }

    void OnUpdate() override;
    void OnDestroy() override { Disconnect(); }

private:
    void ReleaseTransport();
    void TellAfterLastPacket(const NetErrorEvent& error);
    void TellLoss();
    void SendPacketLantency();
    void BroadcastPacketLoop();
    void BroadcastPacketLoopLantency();
    void BroadcastPacket(PacketHolder packet);

    std::shared_ptr<INetProtocolInterface> _mTcpService;
    std::atomic<uint32_t> m_ConnectionID = 0;
    std::atomic<bool> m_IsCommunicating = false;
    int32_t PackSeries = 0;
    std::mutex lossLock_;
    // the connection's last error; reported once all earlier packets have been dispatched
    std::optional<NetErrorEvent> loss_;
    PacketQueue mSendQueue;  // packets delayed by FakeLatencyUP
    float LastFakeLatencySended = 0, LastFakeLatencyRecv = 0;
};

}  // namespace client
