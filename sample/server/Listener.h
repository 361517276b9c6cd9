// Waits for connections on this machine and gives each a thread of its own.
//
//     Listener listener(0, [](Connection& connection) { connection.Write("hello"); });   // 0: any free port
//
// Destroying it breaks all connections and waits for their threads.
#pragma once

#include <list>
#include <thread>

#include "engine/Common.h"

namespace sample {

// How a server may misbehave while it writes. Counts are bytes written since it was set.
struct Pace {
    size_t pieceSize = 0;     // one send holds at most this many bytes; 0 for no limit
    int pauseMs = 0;          // after each piece
    int64_t cutAfter = -1;    // break the connection there
    int64_t stallAfter = -1;  // write nothing from there on, but stay connected
};

class Connection {
public:
    explicit Connection(int handle) : handle_(handle) {}
    ~Connection();
    Connection(const Connection&) = delete;

    // All throw ConnectionLost when the other side is gone.
    std::string Read(size_t most = 65536);  // what has arrived, at least a byte
    void Write(std::string_view bytes);

    // Who takes nothing for so long is gone, too.
    void SetPatience(int seconds);

    // Any thread may break a connection; its own thread then gets ConnectionLost.
    void Break();

    // From here on; its counts begin anew.
    void SetPace(const Pace& pace) {
        pace_ = pace;
        written_ = 0;
    }

private:
    void Send(std::string_view bytes);
    void WaitUntilBroken();

    int handle_;
    Pace pace_;
    int64_t written_ = 0;
};

class ConnectionLost : public std::runtime_error {
public:
    ConnectionLost() : std::runtime_error("connection lost") {}
};

class Listener {
public:
    using Serve = std::function<void(Connection&)>;

    Listener(uint16_t port, Serve serve);
    ~Listener();

    uint16_t port() const { return port_; }
    void BreakConnections();

private:
    struct Served {
        explicit Served(int handle) : connection(handle) {}
        Connection connection;
        std::thread thread;
        bool over = false;
    };

    void Accept();
    void Run(Served& served);
    void Reap();

    int handle_;
    uint16_t port_ = 0;
    Serve serve_;
    std::mutex lock_;
    std::list<Served> served_;
    std::thread thread_;
};

}  // namespace sample
