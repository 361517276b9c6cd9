#include "client/frame/log/LocalLog.h"

#include "engine/core/Attempt.h"
#include "engine/files/Files.h"
#include "engine/text/DateTime.h"

namespace client {

LocalLog::LocalLog(const std::string& prefix, PrefixMode prefixMode, bool enabled, std::string logFileName)
    : logPrefix(prefixMode == PrefixMode::None ? prefix : "LocalLog> [" + prefix + "] "),
      enabled(enabled),
      logFileName(std::move(logFileName)) {
    LocalLogGroup& group = LocalLogGroup::s_LocalLogDictionary()[logPrefix];
    if (!group.m_Enabled) this->enabled = false;
    group.m_Data.push_back(this);
}

LocalLog::~LocalLog() {
    std::erase(LocalLogGroup::s_LocalLogDictionary()[logPrefix].m_Data, this);
}

void LocalLog::Write(LogType type, const std::string& text) {
    const std::string line = indentLevelString + logPrefix + text;
    Log::Write(type, line);
    if (!logFileName.empty())
        Attempt(logFileName, [&] { AppendToFile(logFileName, AsBytes(DateTime::Now().Text() + " : " + line + "\n")); });
    if (onLog) onLog(line + "\n");
}

// Returns the groups by prefix. The map is never destroyed, since static logs unregister when the process ends.
std::unordered_map<std::string, LocalLogGroup>& LocalLogGroup::s_LocalLogDictionary() {
    static auto* groups = new std::unordered_map<std::string, LocalLogGroup>;
    return *groups;
}

LocalLogGroup* LocalLogGroup::Find(const std::string& prefix) {
    auto found = s_LocalLogDictionary().find(prefix);
    return found == s_LocalLogDictionary().end() ? nullptr : &found->second;
}

void LocalLogGroup::SetEnabled(bool enabled) {
    m_Enabled = enabled;
    for (LocalLog* log : m_Data) log->enabled = enabled;
}

}  // namespace client
