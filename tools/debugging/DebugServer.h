// The other end of the client's debug console: proves that it knows the key, shows what the client tells, and sends it
// lines and files.
//
//     DebugServer server(0, key, [](const std::string& line) { fmt::print("{}\n", line); });
//     server.Send("player.attr");
//     server.Push("patch.lua", content);
//
// It answers only clients that have called its own address, so that nobody can pass their questions on to it. What it
// shows holds players' names: control characters come as text. Callbacks run on the client's thread.
#pragma once

#include "client/debug/remote/Packet.h"
#include "sample/server/Listener.h"

namespace tools {

class DebugServer {
public:
    using Show = std::function<void(const std::string& line)>;
    DebugServer(uint16_t port, std::string key, Show show);  // port 0: any free one

    uint16_t port() const { return listener_.port(); }
    int clientCount() const;  // those that have been answered
    // To all of them.
    void Send(std::string_view line);
    void Push(const std::string& name, std::string_view content);
    void BreakConnections() { listener_.BreakConnections(); }

    static std::string Printable(std::string_view text);

private:
    void Serve(sample::Connection& connection);
    void Hear(sample::Connection& connection, const std::string& text);
    void SendToAll(engine::ByteView packet);
    bool IsOwnAddress(std::string_view question) const;

    const std::string key_;
    const Show show_;
    mutable std::mutex lock_;
    std::vector<sample::Connection*> known_;
    client::DebugUtils::PacketWritter writer_;
    sample::Listener listener_;  // last: its threads use the rest
};

}  // namespace tools
