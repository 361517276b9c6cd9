// Decides which messages are logged: only errors, unless the configuration says otherwise. They are written to a file
// only if `log.enableFileLog` is set.
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/GamePath.h"
#include "client/frame/log/GameLogger.h"
#include "engine/files/Files.h"

namespace client {

void GameLogger::ReadSettings() {
    using Config = AppDataModel;
    enableFileLog = Config::AppConfig_GetBool("log.enableFileLog");
    supportToastLog = Config::AppConfig_GetBool("log.supportToastLog");
    Log::filter = LogType(Config::AppConfig_GetInt("log.filterLogType"));
    const std::string logFile = Config::AppConfig_GetString("log.logFile", "log.txt").value_or("");
    Init(logFile.empty() ? "" : JoinPath(GamePath::logPath, logFile),
         Config::AppConfig_GetInt("log.logFileLevel", LoggerLevel::ERROR));
}

static bool IsError(LogType type) {
    return type == LogType::Error || type == LogType::Assert || type == LogType::Exception;
}

int GameLogger::GetLoggerLevel(LogType type) {
    return IsError(type) ? LoggerLevel::ERROR : type == LogType::Warning ? LoggerLevel::WARNNING : LoggerLevel::LOG;
}

void GameLogger::LogInfo(const std::string& msg) {
    if (Log::Passes(LogType::Log))
        Log::Write(LogType::Log, msg);
    else if (enableFileLog && m_LogFileThread)
        m_LogFileThread->Log(msg, "", LogType::Log);
}

void GameLogger::HandleLog(const std::string& logString, const std::string& stackTrace, LogType type) {
    if (GetLoggerLevel(type) >= _printLogLevel && enableFileLog) m_LogFileThread->Log(logString, stackTrace, type);
}

}  // namespace client
