#include "engine/core/Log.h"

#include "engine/core/Errors.h"
#include "engine/core/MainThread.h"
#include "engine/core/StandardStreams.h"

namespace engine {
namespace {

struct Line {
    std::string message, stack;
    LogType type;
};

struct Hub {
    std::mutex lock;
    std::deque<Line> waiting;
    std::vector<std::pair<int, Log::Listener>> listeners;  // main thread only
    int nextId = 1;
    bool delivering = false;
};

// Never destroyed: destructors of static objects still log.
Hub& hub() {
    static Hub* hub = new Hub;
    return *hub;
}

const char* Prefix(LogType type) {
    switch (type) {
        case LogType::Error:
            return "error: ";
        case LogType::Assert:
            return "assert: ";
        case LogType::Warning:
            return "warning: ";
        case LogType::Exception:
            return "exception: ";
        default:
            return "";
    }
}

// Limits the length of a text, since servers and scripts may produce any. Never cuts a UTF-8 character in two.
void Shorten(std::string& text) {
    constexpr size_t most = 16 * 1024;
    if (text.size() <= most) return;
    size_t end = most;
    while (end > most - 3 && (text[end] & 0xC0) == 0x80) --end;
    const size_t rest = text.size() - end;
    text.resize(end);
    text.shrink_to_fit();
    text += fmt::format("... and {} bytes more", rest);
}

}  // namespace

std::atomic<bool> Log::enabled = true;
std::atomic<LogType> Log::filter = LogType::Log;
bool Log::echo = true;

int Log::AddListener(Listener listener) {
    hub().listeners.emplace_back(hub().nextId, std::move(listener));
    return hub().nextId++;
}

void Log::RemoveListener(int id) {
    for (auto& [listenerId, listener] : hub().listeners)
        if (listenerId == id) listener = nullptr;
    if (!hub().delivering) std::erase_if(hub().listeners, [](auto& entry) { return !entry.second; });
}

bool Log::Passes(LogType type) {
    if (!enabled) return false;
    const LogType most = filter;
    return type == LogType::Exception || (most != LogType::Exception && type <= most);
}

void Log::Write(LogType type, std::string message, std::string stack) {
    if (!Passes(type)) return;
    Shorten(message);
    Shorten(stack);
    if (echo) PrintError(fmt::format("{}{}\n{}", Prefix(type), message, stack.empty() ? "" : stack + "\n"));
    {
        std::scoped_lock guard(hub().lock);
        hub().waiting.push_back({std::move(message), std::move(stack), type});
    }
    if (IsMainThread()) Drain();
}

void Log::Drain() {
    if (hub().delivering) return;
    hub().delivering = true;
    for (;;) {
        Line line;
        {
            std::scoped_lock guard(hub().lock);
            if (hub().waiting.empty()) break;
            line = std::move(hub().waiting.front());
            hub().waiting.pop_front();
        }
        for (size_t i = 0; i < hub().listeners.size(); ++i) {
            Listener listener = hub().listeners[i].second;
            if (!listener) continue;
            try {
                listener(line.message, line.stack, line.type);
            } catch (const std::exception& e) {
                PrintError(fmt::format("exception: a log listener failed: {}\n", e.what()));
            }
        }
    }
    hub().delivering = false;
    std::erase_if(hub().listeners, [](auto& entry) { return !entry.second; });
}

void LogException(const std::exception& error, std::string_view where) {
    auto* script = dynamic_cast<const ScriptError*>(&error);
    Log::Write(LogType::Exception, where.empty() ? error.what() : fmt::format("{}: {}", where, error.what()),
               script ? script->stack : "");
}

}  // namespace engine
