// One line of log, from any thread, before any set-up.
//
//     LogWarning("bundle {} has no index, skipped", name);
//     catch (const std::exception& e) { LogException(e, "timer 12"); }
//
// A line that passes the filter reaches `Log::received` on the main thread: at once when logged there, at the head of
// the next frame from elsewhere. A line logged inside a listener follows the present one, never nests.
#pragma once

#include "engine/Common.h"

namespace engine {

enum class LogType { Error = 0, Assert = 1, Warning = 2, Log = 3, Exception = 4 };
BOOST_DESCRIBE_ENUM(LogType, Error, Assert, Warning, Log, Exception)

class Log {
public:
    using Listener = std::function<void(const std::string& message, const std::string& stack, LogType type)>;

    // Exceptions always pass; other types when their number is at most `filter`. Exception (4) passes exceptions only.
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
// `where` names who failed: "Update of Orbit on \"Moon\"".
void LogException(const std::exception& error, std::string_view where = {});

}  // namespace engine
