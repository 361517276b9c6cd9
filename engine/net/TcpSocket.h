// One TCP connection. Callbacks run on the network threads, never inside the call that asked for them; everything may
// be called from any thread. Nothing of the caller's is touched between calls, so it may die at any moment.
//
//     TcpSocket socket("127.0.0.1", 7000);                       // numeric addresses only
//     socket.Connect([&](const SocketFault& fault) { ... });
//     socket.WhenReadable([&](const SocketFault& fault) {        // one such wait at a time
//         size_t count = socket.ReadSome(buffer, failed);        // 0: the other side has closed
//     });
//     SocketFault fault = socket.Send(bytes);                    // all of them, or a fault
#pragma once

#include "engine/files/Bytes.h"
#include "engine/net/SocketFault.h"

namespace engine {

class TcpSocket {
public:
    using Callback = std::function<void(const SocketFault&)>;
    struct TimeOuts {
        int sendMs = 1000;       // for a whole blocking send
        int receiveMs = 300000;  // without a byte
    };

    // Throws BadArgument when `address` is not a numeric IPv4 or IPv6 address.
    TcpSocket(const std::string& address, int port) : TcpSocket(address, port, TimeOuts()) {}
    TcpSocket(const std::string& address, int port, TimeOuts timeOuts);
    ~TcpSocket();  // closes
    TcpSocket(const TcpSocket&) = delete;

    void Connect(Callback done);  // again after a refusal or `Close`, too
    bool isConnected() const;

    void WhenReadable(Callback ready);
    // What has arrived, without waiting. 0 without a fault: the other side has closed.
    size_t ReadSome(std::span<uint8_t> buffer, SocketFault& fault);

    // Blocks until all bytes have left, or the time-out has passed. Waits for asynchronous sends before it.
    SocketFault Send(ByteView bytes);
    // `bytes` must live until `done` is called. Sends leave in the order of the calls.
    void SendAsync(ByteView bytes, Callback done);

    // Breaks the connection. Outstanding callbacks get OperationAborted.
    void Close();

private:
    struct State;
    std::shared_ptr<State> state_;
};

}  // namespace engine
