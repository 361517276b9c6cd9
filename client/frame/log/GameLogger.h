// Writes the engine's log to a new file at every start, and shows messages on the screen.
//
//     GameLogger::enableFileLog = true;
//     GameLogger::Init(JoinPath(GamePath::logPath, "log.txt"), LoggerLevel::ERROR);   // "log133793472151234567.txt"
//     GameLogger::ShowToast("背包已满");
//
// Errors are written with their stack, between lines of dashes; other messages take one line. Logging also works before
// `Init`, through the engine's log. Main thread.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/core/Log.h"

namespace client {

struct LoggerLevel {
    enum : int { LOG = 1, WARNNING = 2, ERROR = 3 };
};

// Writes entries to the log file and flushes each at once. In spite of its name it isn't a thread. An entry that can't
// be written is dropped, as logging that error would end up here again.
class LogOutPutThread {
public:
    ~LogOutPutThread() { Close(); }
    // Opens the log file. An existing one is overwritten.
    void Init(const std::string& path);
    void Log(const std::string& content, const std::string& track, LogType type);
    void Close();

    static inline int64_t largestFile = 16 << 20;  // bytes; if a log file grows larger, its middle is removed

private:
    void MakeRoom();
    std::FILE* m_LogWriter = nullptr;
};

class GameLogger {
public:
    static inline std::atomic<int> frameCount = 0;
    static inline bool supportToastLog = false;
    // logs the beginning and end of each asset's loading; switched by the debug console
    static inline bool sLogIO = false;
    static inline bool enableFileLog = false;

    // Set by the modules that show messages on the screen.
    static inline std::function<void(const std::string& text, float seconds)> showToastAction;
    static inline std::function<void(const std::string& text)> showNotifyAction;
    static inline std::function<void(const std::string& condition, const std::string& stackTrace, LogType type)>
        showErrorBoxAction;

    // Opens the log file. `logLevel` is the lowest level that is written to it. Further calls change only the level.
    static void Init(const std::string& path, int logLevel);
    static void Fini();
    // Reads the settings from the configuration and calls `Init`.
    static void ReadSettings();
    static const std::string& logFilename() { return _logFilename; }
    static int fileLevel() { return _printLogLevel; }
    static int GetLoggerLevel(LogType type);

    // Logs a message. If the engine's log filters plain messages out, writes it only to the log file.
    static void LogInfo(const std::string& msg);
    static void LogWithType(LogType type, const std::string& message);
    static void ShowToast(const std::string& message, LogType logType = LogType::Log, float delay = 2);
    static void ShowToastOnly(const std::string& message, float delay = 2);
    static void ToastLog(const std::string& msg, float delay = 2);  // shown to testers only
    static void ShowNotify(const std::string& msg, LogType logType = LogType::Log);
    static void ShowErrorBox(const std::string& condition, const std::string& stackTrace, LogType type);

    static void RegisterLogCallBack(Log::Listener callback);
    // Appends a text with the present time to the log file.
    static void SaveLogFile(const std::string& text, bool force = false);
    static std::string Serialize(const std::vector<std::string>& items) {
        return fmt::format("{}", fmt::join(items, "  ,  "));
    }
    static void InitPHPLog();

private:
    static void HandleLog(const std::string& logString, const std::string& stackTrace, LogType type);

    static inline int _printLogLevel = LoggerLevel::LOG;
    static inline std::string _logFilename;
    static inline std::unique_ptr<LogOutPutThread> m_LogFileThread;
    static inline bool s_Inited = false;
};

// Copies the frame count to `GameLogger::frameCount`, which any thread may read.
class LoggerBriskBehaviour : public Component {
public:
    void Update() override;
    BOOST_DESCRIBE_CLASS(LoggerBriskBehaviour, (Component), (), (), ())
};

}  // namespace client
