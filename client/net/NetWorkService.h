// The bridge between the connection's threads and the frame: makes a transport for every connect, numbers packets, and
// dispatches what was received within a budget of milliseconds per frame.
//
// Main thread, but for the `s_On...` hooks, which may run on network threads and only hand on. When the server closes,
// all that it has sent is dispatched before the loss is told; after an own `Disconnect` nothing is.
#pragma once

#include "client/frame/ILoopAble.h"
#include "client/net/INetProtocolInterface.h"

namespace client {

class NetWorkService : public ILoopAble {
public:
    static inline int maxNetPacketHandlingPreTick = 33;  // ms

    // Set once, before the first connect.
    static inline std::function<void(NetWorkService&)> s_OnConnected, s_OnCommunicated;
    static inline std::function<void(NetWorkService&, const NetErrorEvent&)> s_OnSocketError;
    // Has the packet only for the length of the call.
    static inline std::function<void(NetWorkService&, uint8_t sid, uint8_t fid, NetPacket&, bool& IsExpensivePacket)>
        OnRecvPacketHandler;

    // Seconds by which packets are held back, to try out a slow network; 0 is off.
    static inline float FakeLatencyUP = 0, FakeLatencyDown = 0;

    NetWorkService() = default;
    ~NetWorkService() override;
    NetWorkService(const NetWorkService&) = delete;

    // The new connection's id. Whatever happens arrives through the hooks.
    uint32_t Connect(const std::string& address, int port);
    void Disconnect();

    PacketHolder CreatePacket(uint8_t sysId, uint8_t msgId);
    void SendPacket(PacketHolder packet);
    // Dispatched like a packet from the server.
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
    std::optional<NetErrorEvent> loss_;  // until all that came before it has been dispatched
    PacketQueue mSendQueue;              // held back by FakeLatencyUP
    float LastFakeLatencySended = 0, LastFakeLatencyRecv = 0;
};

}  // namespace client
