// The connection to the game server: connects, agrees on a key, cuts what arrives into packets, sends.
//
//     auto tcp = std::make_shared<NetTCP>(connectionID);
//     tcp->SetCallbacks({...});
//     tcp->Connect("192.0.2.1", 7000);
//
// Made for one connection and never used again after it. The main thread connects, disconnects and sends; receiving,
// and with it the handshake, runs on the network threads, one callback at a time. Received packets wait in
// NetPoolManager for the main thread.
#pragma once

#include "client/net/Encrypt.h"
#include "client/net/FrameReader.h"
#include "client/net/INetProtocolInterface.h"
#include "engine/net/TcpSocket.h"

namespace client {

enum class NetStatus {
    NS_NONE = 0,
    NS_CONNECT = 1,
    NS_ENCRYREQ = 2,  // connected, salt not sent yet
    NS_ENCRYACK = 3,  // waiting for the server's salt
    NS_COMMU = 4,     // packets may go both ways
    NS_LOGIN = 5,
    NS_LOGIN_SERVER_READY = 6,
    NS_CLOSE = -1
};

enum class NetTCPSendMethodType {
    Sync = 0,       // at once, blocking
    Async = 1,      // at once
    QueueSync = 2,  // gathered, once per frame, blocking
    QueueAsync = 3  // gathered, once per frame
};

class NetTCP final : public INetProtocolInterface, public std::enable_shared_from_this<NetTCP> {
public:
    static int s_SEND_TIMEOUT, s_RECV_TIMEOUT;  // ms
    static inline std::atomic<int64_t> S_DOWNLOADED = 0, S_UPLOADED = 0;
    static inline NetTCPSendMethodType sendMethodType = NetTCPSendMethodType::QueueSync;
    static inline int maxSendBytesPerTick = 2048;  // what is gathered stops growing there

    explicit NetTCP(uint32_t connectionID);

    void SetCallbacks(NetCallbacks callbacks) override;
    const std::string& Address() const override { return address_; }
    int Port() const override { return port_; }
    bool Connect(const std::string& address, int remotePort) override;
    void Disconnect() override;
    bool SendToSrv(PacketHolder packet) override;
    void Update() override;

    bool Status() const;
    NetStatus state() const { return m_State; }

    // Sent first of all when not empty.
    std::string StringKeyForConnection;

private:
    using Token = const TcpSocket*;  // tells late completions of an abandoned socket

    std::shared_ptr<TcpSocket> CurrentSocket() const;
    bool Advance(NetStatus from, NetStatus to);
    void Fail(NetRet kind, SocketCode code, const std::string& message, const char* log = nullptr);

    void ConnectionCallback(Token token, const SocketFault& fault);
    void SetSafe();
    void Receive();
    void ReceiveBody(Token token, SocketFault fault);
    void RecvSalt();
    void ProcessNetMsg();

    bool SendSync_Impl(ByteView bytes);
    void SendAsync_Impl(PacketHolder packet);
    void SendAsyncQueue_Impl();
    bool IsLeftToReading(const SocketFault& fault) const;
    void FinishAsyncSend(Token token, size_t size, const SocketFault& fault);

    const uint32_t connectionID;
    std::string address_;
    int port_ = 0;
    std::atomic<NetStatus> m_State = NetStatus::NS_NONE;

    mutable std::mutex m_ConnLocker;  // guards the pointer only
    std::shared_ptr<TcpSocket> socket_;

    std::recursive_mutex m_CallbackLocker;  // held while a callback runs
    NetCallbacks callbacks_;

    Encrypt Encoder;  // written by the handshake, before NS_COMMU; only read afterwards
    int32_t m_Salt = 0;

    // Receiving side. One wait is outstanding at a time, so no lock.
    FrameReader reader_;
    std::atomic<bool> receivingRests_ = false;  // until the main thread has caught up

    // Main thread.
    PacketQueue m_SendQueue;
    Bytes m_SendDataBuffer;
    std::atomic<bool> batchLeaving_ = false;  // an asynchronous send still reads the buffer
};

}  // namespace client
