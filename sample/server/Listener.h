// Accepts connections on this machine and serves each on a thread of its own.
//
//     Listener listener(0, [](Connection& connection) { connection.Write("hello"); });   // 0: any free port
//
// Destroying it breaks all connections and waits for their threads.
#pragma once

#include <list>
#include <thread>

#include "engine/Common.h"

namespace sample {

// Faults that a server can simulate while it sends. Bytes are counted from the moment the pace is set.
struct Pace {
    size_t pieceSize = 0;     // most bytes in one send; 0: no limit
    int pauseMs = 0;          // pause after each send
    int64_t cutAfter = -1;    // number of bytes after which the connection is closed; -1: never
    int64_t stallAfter = -1;  // number of bytes after which nothing is sent, but the connection stays open; -1: never
};

class Connection {
public:
    explicit Connection(int handle) : handle_(handle) {}
    ~Connection();
    Connection(const Connection&) = delete;

    // Read and Write throw ConnectionLost if the other side has disconnected.
    std::string Read(size_t most = 65536);  // waits for at least one byte
    void Write(std::string_view bytes);

    // From now on, Write never waits: it throws ConnectionLost if the other side has left too much data unread.
    void NeverWait();

    // Breaks the connection: its own thread then gets ConnectionLost. Can be called on any thread.
    void Break();

    // Ignores everything that arrives from now on, as if the network had failed. The other side isn't told.
    void LoseNetwork();

    // Slows, splits or cuts off everything that is written from now on.
    void SetPace(const Pace& pace) {
        pace_ = pace;
        written_ = 0;
    }

private:
    void Send(std::string_view bytes);
    void WaitUntilBroken();

    int handle_, flags_ = 0;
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
