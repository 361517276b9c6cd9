// One TCP connection. All functions may be called from any thread. Callbacks run on the network threads, never inside
// the call that they were given to. Except by `SendAsync`, no memory of the caller is used after a call has returned.
//
//     TcpSocket socket("127.0.0.1", 7000);                       // numeric addresses only
//     socket.Connect([&](const SocketFault& fault) { ... });
//     socket.WhenReadable([&](const SocketFault& fault) {        // one such wait at a time
//         size_t count = socket.ReadSome(buffer, failed);        // 0: the other side has closed
//     });
//     SocketFault fault = socket.Send(bytes);                    // sends all bytes or returns a fault
#pragma once

#include "engine/files/Bytes.h"
#include "engine/net/SocketFault.h"

namespace engine {

class TcpSocket {
public:
    using Callback = std::function<void(const SocketFault&)>;
    struct TimeOuts {
        int sendMs = 1000;       // time limit for a whole blocking send
        int receiveMs = 300000;  // the longest wait for a byte
        // the longest time for which the other computer can't be reached; its system also responds for a busy program
        int unreachableMs = 10000;
    };

    // Throws BadArgument when `address` is not a numeric IPv4 or IPv6 address.
    TcpSocket(const std::string& address, int port) : TcpSocket(address, port, TimeOuts()) {}
    TcpSocket(const std::string& address, int port, TimeOuts timeOuts);
    ~TcpSocket();  // closes the connection
    TcpSocket(const TcpSocket&) = delete;

    void Connect(Callback done);  // connects in the background; also allowed after a refusal or `Close`
    bool isConnected() const;

    void WhenReadable(Callback ready);
    // Reads what has arrived, without waiting. Returns 0 without a fault if the other side has closed the connection.
    size_t ReadSome(std::span<uint8_t> buffer, SocketFault& fault);

    // Blocks until all bytes are sent or the time-out has passed. Waits for earlier asynchronous sends.
    SocketFault Send(ByteView bytes);
    // Sends all bytes in the background. `bytes` must live until `done` is called. Sends leave in the order of the
    // calls.
    void SendAsync(ByteView bytes, Callback done);

    // Breaks the connection. Outstanding callbacks get OperationAborted.
    void Close();

private:
    struct State;
    std::shared_ptr<State> state_;
};

}  // namespace engine
