// Puts the engine's log into a file of its own at every start, and shows messages on screen once there is a screen.
//
//     GameLogger::enableFileLog = true;
//     GameLogger::Init(JoinPath(GamePath::logPath, "log.txt"), LoggerLevel::ERROR);   // "log133793472151234567.txt"
//     GameLogger::ShowToast("背包已满");
//
// Errors are framed by lines of dashes and carry their stack, everything else is its line alone. Works before `Init`
// too: the engine's log is there from the first moment. Main thread.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/core/Log.h"

namespace client {

struct LoggerLevel {
    enum : int { LOG = 1, WARNNING = 2, ERROR = 3 };
};

// No thread, despite its name: writes each entry through to the disk's cache at once. An entry that can't be written is
// dropped: a complaint would come back here.
class LogOutPutThread {
public:
    ~LogOutPutThread() { Close(); }
    // Replaces an existing file.
    void Init(const std::string& path);
    void Log(const std::string& content, const std::string& track, LogType type);
    void Close();

    static inline int64_t largestFile = 16 << 20;  // whoever makes the game complain can't fill the disk

private:
    void MakeRoom();
    std::FILE* m_LogWriter = nullptr;
};

class GameLogger {
public:
    static inline std::atomic<int> frameCount = 0;
    static inline bool supportToastLog = false;
    static inline bool sLogIO = false;  // the debug console's
    static inline bool enableFileLog = false;

    // Set by those who own a screen.
    static inline std::function<void(const std::string& text, float seconds)> showToastAction;
    static inline std::function<void(const std::string& text)> showNotifyAction;
    static inline std::function<void(const std::string& condition, const std::string& stackTrace, LogType type)>
        showErrorBoxAction;

    // `logLevel` is the lowest that reaches the file. Calls after the first change only that.
    static void Init(const std::string& path, int logLevel);
    static void Fini();
    // `Init` as the configuration says.
    static void ReadSettings();
    static const std::string& logFilename() { return _logFilename; }
    static int GetLoggerLevel(LogType type);

    // Reaches the file even when the engine's log lets no plain messages through.
    static void LogInfo(const std::string& msg);
    static void LogWithType(LogType type, const std::string& message);
    static void ShowToast(const std::string& message, LogType logType = LogType::Log, float delay = 2);
    static void ShowToastOnly(const std::string& message, float delay = 2);
    static void ToastLog(const std::string& msg, float delay = 2);  // for testers
    static void ShowNotify(const std::string& msg, LogType logType = LogType::Log);
    static void ShowErrorBox(const std::string& condition, const std::string& stackTrace, LogType type);

    static void RegisterLogCallBack(Log::Listener callback);
    // Appends a text with the time to the log file.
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

// Copies the frame count for lines that other threads log.
class LoggerBriskBehaviour : public Component {
public:
    void Update() override;
    BOOST_DESCRIBE_CLASS(LoggerBriskBehaviour, (Component), (), (), ())
};

}  // namespace client
