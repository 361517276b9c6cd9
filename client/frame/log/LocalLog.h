// A log for one subsystem. Its lines begin with a prefix, and all logs with the same prefix can be switched off
// together.
//
//     LocalLog log("Map", LocalLog::PrefixMode::SQBracketSpace);
//     log.LogInfo("tiles are there");                    // "LocalLog> [Map] tiles are there"
//     log.LogWarning("tile {} is missing", tile);
//     LocalLogGroup::Find("LocalLog> [Map] ")->SetEnabled(false);
#pragma once

#include "client/Common.h"
#include "engine/core/Log.h"

namespace client {

class LocalLogGroup;

class LocalLog {
public:
    enum class PrefixMode { None = 0, SQBracketSpace = 1 };

    // With a file name, the lines are also written to that file, each with the time.
    explicit LocalLog(const std::string& prefix, PrefixMode prefixMode = PrefixMode::None, bool enabled = true,
                      std::string logFileName = {});
    ~LocalLog();
    LocalLog(const LocalLog&) = delete;

    const std::string logPrefix;
    bool enabled;
    std::string indentLevelString;
    std::function<void(const std::string& line)> onLog;

    template <class... A>
    void LogInfo(fmt::format_string<A...> text, A&&... args) {
        if (enabled) Write(LogType::Log, fmt::format(text, std::forward<A>(args)...));
    }
    template <class... A>
    void LogWarning(fmt::format_string<A...> text, A&&... args) {
        if (enabled) Write(LogType::Warning, fmt::format(text, std::forward<A>(args)...));
    }

private:
    void Write(LogType type, const std::string& text);
    const std::string logFileName;
};

class LocalLogGroup {
public:
    // Returns the logs with this prefix as a group, or null if there never was one.
    static LocalLogGroup* Find(const std::string& prefix);
    bool enabled() const { return m_Enabled; }
    void SetEnabled(bool enabled);

private:
    friend class LocalLog;
    static std::unordered_map<std::string, LocalLogGroup>& s_LocalLogDictionary();
    std::vector<LocalLog*> m_Data;
    bool m_Enabled = true;
};

}  // namespace client
