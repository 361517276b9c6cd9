// The client's side of the connection to a debug server.
//
//     tcp.OnConnectedCallback = [](uint32_t id) { ... };       // on a network thread, like all callbacks
//     tcp.Connect("127.0.0.1", 9527);
//     while (PacketHolder packet = tcp.GetMessage()) ...       // on the main thread
//
// After a failure, call `Disconnect(true)` before the next attempt. Received packets wait in a queue. While that is
// full, nothing more is read from the socket.
#pragma once

#include "client/debug/remote/Packet.h"
#include "client/net/INetProtocolInterface.h"
#include "client/net/NetTCP.h"

namespace client::DebugUtils {

class DebugTCP : public std::enable_shared_from_this<DebugTCP> {
public:
    static constexpr size_t MAX_RECV_BUFF = 1024 * 1024;
    static constexpr size_t maxWaiting = 64 * 1024 * 1024;             // bytes in the queue
    static inline int s_RECV_TIMEOUT = 300000, s_SEND_TIMEOUT = 1000;  // ms
    static inline std::atomic<int64_t> S_DOWNLOADED = 0, S_UPLOADED = 0;

    // Held while any callback runs, including those of `packetReader`. Lock it to change a callback.
    std::recursive_mutex callbackLock;
    std::function<void(uint32_t id)> OnConnectedCallback;
    std::function<void()> OnDisconnectCallback;
    std::function<void(const NetErrorEvent& error)> OnErrorCallback;
    PacketReader packetReader;
    PacketWritter packetWritter;

    DebugTCP() : _mRecvBuff(MAX_RECV_BUFF) {}
    ~DebugTCP();

    // Starts to connect. Returns false if that isn't possible. Does nothing and returns true if it is already
    // connected.
    bool Connect(const std::string& address, int remotePort);
    void Send(std::string_view message);
    PacketHolder GetMessage();
    void Clear();
    void Disconnect(bool reset);
    bool Status() const;

    std::string Address;
    int Port = 0;

private:
    using Token = const TcpSocket*;  // identifies a connection, so that late callbacks of an earlier one are ignored

    std::shared_ptr<TcpSocket> CurrentSocket() const;
    void Close();
    void Fail(Token token, NetRet kind, SocketCode code, const std::string& message, const char* log = nullptr);
    void OnConnect(Token token, const SocketFault& fault);
    void Receive();
    void OnReceive(Token token, SocketFault fault);
    void Enqueue(PacketHolder packet);
    bool RestIfFull();

    std::atomic<uint32_t> connectionID = 0;
    std::atomic<NetStatus> _mState = NetStatus::NS_NONE;
    mutable std::mutex _mConnLocker;  // guards only the pointer `socket_`
    std::shared_ptr<TcpSocket> socket_;
    Bytes _mRecvBuff;  // received data; one buffer is enough, since only one read is pending at a time

    std::mutex queueLock_;
    std::deque<PacketHolder> m_MessageQueue;
    size_t waiting_ = 0;  // number of bytes in m_MessageQueue
    bool rests_ = false;  // whether reading pauses until the queue has room again
};

}  // namespace client::DebugUtils
