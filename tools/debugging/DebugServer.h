// The server of the client's debug console: proves to the client that it knows the key, shows what the client logs, and
// sends it console lines and files.
//
//     DebugServer server(0, key, [](const std::string& line) { fmt::print("{}\n", line); });
//     server.Send("player.attr");
//     server.Push("patch.lua", content);
//
// It proves this only to clients that connected to its own address. Otherwise another server could forward a client's
// question to this one and pass off the answer as its own. Control characters in the shown lines are escaped, since the
// lines contain players' names. `show` is called on the thread of the client's connection.
#pragma once

#include "client/debug/remote/Packet.h"
#include "sample/server/Listener.h"

namespace tools {

class DebugServer {
public:
    using Show = std::function<void(const std::string& line)>;
    DebugServer(uint16_t port, std::string key, Show show);  // port 0: any free one

    uint16_t port() const { return listener_.port(); }
    int clientCount() const;  // clients to which the server has proved that it knows the key
    // Send a console line or a file to all clients to which the server has proved that it knows the key.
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
    sample::Listener listener_;  // declared last, so that its threads end before the other members are destroyed
};

}  // namespace tools
