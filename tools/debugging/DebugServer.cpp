#include "tools/debugging/DebugServer.h"

#include "engine/files/BinaryWriter.h"
#include "engine/files/Checksum.h"
#include "engine/text/Text.h"

namespace tools {

using namespace client::DebugUtils;
using namespace engine;

constexpr std::string_view checkMark = "[check] ";

DebugServer::DebugServer(uint16_t port, std::string key, Show show)
    : key_(std::move(key)),
      show_(std::move(show)),
      listener_(port, [this](sample::Connection& connection) { Serve(connection); }) {}

int DebugServer::clientCount() const {
    std::scoped_lock guard(lock_);
    return int(known_.size());
}

std::string DebugServer::Printable(std::string_view text) {
    std::string shown;
    for (const char c : text) {
        const bool isPlain = uint8_t(c) >= 0x20 && c != 0x7f;
        if (c == '\r') continue;  // some answers have it at the end of each line
        shown += isPlain || c == '\n' || c == '\t' ? std::string(1, c) : fmt::format("\\x{:02x}", uint8_t(c));
    }
    return shown;
}

void DebugServer::Serve(sample::Connection& connection) {
    struct Leaving {
        DebugServer& server;
        sample::Connection& connection;
        ~Leaving() {
            std::scoped_lock guard(server.lock_);
            std::erase(server.known_, &connection);
        }
    } leaving{*this, connection};
    PacketReader reader;
    for (;;) {
        const std::string bytes = connection.Read();
        reader.Read(AsBytes(bytes), [&](PacketHolder packet) {
            if (packet->type == PacketType::String) Hear(connection, packet->stringData());
        });
    }
}

// Returns whether the client that asks is connected to this server's address. A question consists of "[check] ", random
// digits, a blank and the address that the client connected to.
bool DebugServer::IsOwnAddress(std::string_view question) const {
    const std::string_view address = question.substr(question.rfind(' ') + 1);
    return address == fmt::format("127.0.0.1:{}", port());
}

void DebugServer::Hear(sample::Connection& connection, const std::string& text) {
    if (!text.starts_with(checkMark)) return show_(Printable(text));
    if (!IsOwnAddress(text))
        return show_("Ignored a request that was meant for another debug server: " + Printable(text));
    std::scoped_lock guard(lock_);
    writer_.Write(std::string(checkMark) + HmacSha256(key_, text));
    connection.Write(AsText(writer_.buffer()));
    known_.push_back(&connection);
}

void DebugServer::SendToAll(ByteView packet) {
    if (known_.empty()) show_("no game is connected");
    for (sample::Connection* each : known_) try {
            each->Write(AsText(packet));
        } catch (const sample::ConnectionLost&) {
        }  // a lost connection is removed from `known_` by the thread that serves it
}

void DebugServer::Send(std::string_view line) {
    std::scoped_lock guard(lock_);
    writer_.Write(line);
    SendToAll(writer_.buffer());
}

void DebugServer::Push(const std::string& name, std::string_view content) {
    BinaryWriter payload;
    payload.Write<uint16_t>(uint16_t(name.size()));
    payload.WriteBytes(AsBytes(name));
    payload.WriteBytes(AsBytes(content));
    std::scoped_lock guard(lock_);
    writer_.Write(payload.bytes(), PacketType::File);
    SendToAll(writer_.buffer());
}

}  // namespace tools
