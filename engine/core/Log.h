// Writes lines to the log, from any thread, even before any set-up.
//
//     LogWarning("bundle {} has no index, skipped", name);
//     catch (const std::exception& e) { LogException(e, "timer 12"); }
//
// A line that passes the filter reaches the listeners on the main thread: at once if it was logged there, else at the
// start of the next frame. A line that a listener logs is delivered after the current one, never inside it.
#pragma once

#include "engine/Common.h"

namespace engine {

enum class LogType { Error = 0, Assert = 1, Warning = 2, Log = 3, Exception = 4 };
BOOST_DESCRIBE_ENUM(LogType, Error, Assert, Warning, Log, Exception)

class Log {
public:
    using Listener = std::function<void(const std::string& message, const std::string& stack, LogType type)>;

    // Which lines are logged. Exceptions always are; other types only if their number is at most `filter`, and never if
    // `filter` is Exception. While `enabled` is false, nothing is logged.
    static std::atomic<bool> enabled;
    static std::atomic<LogType> filter;
    // Lines also go to standard error, in the form "warning: text". On by default.
    static bool echo;

    static int AddListener(Listener listener);
    static void RemoveListener(int id);

    static void Write(LogType type, std::string message, std::string stack = {});
    static bool Passes(LogType type);
    // Delivers the lines of other threads. Called at the head of each frame.
    static void Drain();
};

template <class... A>
void LogInfo(fmt::format_string<A...> text, A&&... args) {
    if (Log::Passes(LogType::Log)) Log::Write(LogType::Log, fmt::format(text, std::forward<A>(args)...));
}
template <class... A>
void LogWarning(fmt::format_string<A...> text, A&&... args) {
    if (Log::Passes(LogType::Warning)) Log::Write(LogType::Warning, fmt::format(text, std::forward<A>(args)...));
}
template <class... A>
void LogError(fmt::format_string<A...> text, A&&... args) {
    if (Log::Passes(LogType::Error)) Log::Write(LogType::Error, fmt::format(text, std::forward<A>(args)...));
}
// `where` names the code that failed, such as "Update of Orbit on \"Moon\"".
void LogException(const std::exception& error, std::string_view where = {});

}  // namespace engine
