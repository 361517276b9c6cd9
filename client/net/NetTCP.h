// The TCP connection to the game server: connects, agrees on a key, cuts the received bytes into packets, and sends.
//
//     auto tcp = std::make_shared<NetTCP>(connectionID);
//     tcp->SetCallbacks({...});
//     tcp->Connect("192.0.2.1", 7000);
//
// Each object serves one connection and is never reused. The main thread connects, disconnects and sends. The handshake
// and all receiving run on the network threads, one callback at a time. Received packets wait in NetPoolManager for the
// main thread.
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
    NS_COMMU = 4,     // packets may be sent and received
    NS_LOGIN = 5,
    NS_LOGIN_SERVER_READY = 6,
    NS_CLOSE = -1
};

enum class NetTCPSendMethodType {
    Sync = 0,       // immediately, blocking
    Async = 1,      // sent immediately, without blocking the caller
    QueueSync = 2,  // queued, sent once per frame, blocking
    QueueAsync = 3  // queued, sent once per frame
};

class NetTCP final : public INetProtocolInterface, public std::enable_shared_from_this<NetTCP> {
public:
    static int s_SEND_TIMEOUT, s_RECV_TIMEOUT;  // milliseconds
    static inline std::atomic<int64_t> S_DOWNLOADED = 0, S_UPLOADED = 0;
    static inline NetTCPSendMethodType sendMethodType = NetTCPSendMethodType::QueueSync;
    static inline int maxSendBytesPerTick = 2048;  // queued packets are joined into one send up to this size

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

    // Sent before the handshake unless it is empty.
    std::string StringKeyForConnection;

private:
    // identifies the socket that a callback belongs to, so that callbacks of an abandoned socket are ignored
    using Token = const TcpSocket*;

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

    mutable std::mutex m_ConnLocker;  // guards only the pointer to the socket
    std::shared_ptr<TcpSocket> socket_;

    std::recursive_mutex m_CallbackLocker;  // held while a callback runs
    NetCallbacks callbacks_;

    Encrypt Encoder;  // written during the handshake, read-only from NS_COMMU on
    int32_t m_Salt = 0;

    // The receiving side. Only one read is outstanding at a time, so that it needs no lock.
    FrameReader reader_;
    // true while reading pauses, until the main thread has caught up with the received packets
    std::atomic<bool> receivingRests_ = false;

    // Used on the main thread only.
    PacketQueue m_SendQueue;
    Bytes m_SendDataBuffer;
    std::atomic<bool> batchLeaving_ = false;  // an asynchronous send is still reading the buffer
};

}  // namespace client
