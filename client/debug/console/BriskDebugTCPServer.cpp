// The console only works with a server that knows the key. Until the server has proved that, log entries are queued and
// its commands are ignored.
#include "client/debug/console/BriskDebugTCP.h"

namespace client {

// ---- verifying the server

void BriskDebugTCP::Greet() {
    m_DebugTCP->Send("[Log]:OnConnected\n");
    m_DebugTCP->Send(deviceID);
    check_.Begin(fmt::format("{}:{}", m_DebugTCP->Address, m_DebugTCP->Port));
    m_DebugTCP->Send(check_.question());
}

void BriskDebugTCP::WatchCheck() {
    if (check_.passed()) return;
    check_.Wait();
    if (garbled_)
        ServerFailed("sent an invalid answer");
    else if (check_.state() == ServerCheck::State::Failed)
        ServerFailed("doesn't know the key");
}

void BriskDebugTCP::ServerPassed() {
    m_DebugTCP->packetReader.maxPayload = DebugUtils::PacketReader::largestPayload;
    LetPlainLinesPass(true);
    for (const std::string& line : std::exchange(held_, {})) m_DebugTCP->Send(line);
    LogInfo("the debug server {}:{} is verified: it knows the key", m_DebugTCP->Address, m_DebugTCP->Port);
}

void BriskDebugTCP::ServerFailed(const char* reason) {
    LogWarning("the debug server {}:{} {}, so the debug console disconnects from it", m_DebugTCP->Address,
               m_DebugTCP->Port, reason);
    Disconnect();
}

// Lets log entries of type Log pass the log's filter, or restores the filter. Most commands reply by such entries, but
// opening the console limits the log to warnings and errors.
void BriskDebugTCP::LetPlainLinesPass(bool pass) {
    if (pass && !Log::Passes(LogType::Log)) filterBefore_ = Log::filter.exchange(LogType::Log);
    if (!pass && filterBefore_) Log::filter = *std::exchange(filterBefore_, std::nullopt);
}

// ---- sending log entries and replies

void BriskDebugTCP::RedirectLog(bool flag) {
    if (flag == logListener_.has_value()) return;
    if (!flag) {
        Log::RemoveListener(*std::exchange(logListener_, std::nullopt));
        return;
    }
    logListener_ = Log::AddListener([this](const std::string& message, const std::string& stack, LogType type) {
        Tell(fmt::format("[{}]:{}\n{}", TypeOf<LogType>().EnumName(int(type)), message, stack));
    });
}

void BriskDebugTCP::Tell(const std::string& line) {
    if (!m_DebugTCP || !m_IsConnected) return;
    if (check_.passed()) return m_DebugTCP->Send(line);
    if (held_.size() == maxWaitingLines) held_.pop_front();
    held_.push_back(line);
}

void BriskDebugTCP::Echo(const std::string& msg) {
    Tell("[echo]" + msg);
}

// ---- receiving packets

void BriskDebugTCP::HandleNextPacket() {
    if (!m_DebugTCP) return;
    // Other packets may arrive before the server has proved that it knows the key. They are ignored.
    while (const DebugUtils::PacketHolder packet = m_DebugTCP->GetMessage()) {
        if (check_.passed()) return Handle(*packet);
        if (packet->type == DebugUtils::PacketType::String) check_.Hear(packet->stringData());
        if (check_.passed()) return ServerPassed();
    }
}

}  // namespace client
