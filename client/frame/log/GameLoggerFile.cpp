// Writes the log files: a new one at every start. The five before it are kept.
#include <unistd.h>

#include "client/frame/log/GameLogger.h"
#include "engine/core/Attempt.h"
#include "engine/files/Files.h"
#include "engine/text/DateTime.h"

namespace client {
namespace {

constexpr size_t maxOldFiles = 5;

std::string Dashes(size_t count) {
    return std::string(count, '-') + "\n";
}

// Returns whether the name is `stem` followed by a number, as `GameLogger::Init` creates it.
bool IsOwnFile(const fs::path& path, const std::string& stem) {
    std::string name = path.stem().string();
    return path.extension() == ".txt" && name.size() > stem.size() && name.starts_with(stem) &&
           name.find_first_not_of("0123456789", stem.size()) == name.npos;
}

// Removes the oldest file if there are more than five.
void Prune(const fs::path& folder, const std::string& stem) {
    std::vector<std::pair<fs::file_time_type, fs::path>> old;
    for (const fs::directory_entry& file : fs::directory_iterator(folder))
        if (file.is_regular_file() && IsOwnFile(file.path(), stem))
            old.emplace_back(file.last_write_time(), file.path());
    if (old.size() > maxOldFiles) fs::remove(std::min_element(old.begin(), old.end())->second);
}

}  // namespace

void LogOutPutThread::Init(const std::string& path) {
    m_LogWriter = std::fopen(path.c_str(), "w+");
    if (!m_LogWriter) LogError("LogOutPutThread Init Exception:{}: {}", path, std::strerror(errno));
}

void LogOutPutThread::Log(const std::string& content, const std::string& track, LogType type) {
    if (!m_LogWriter) return;
    static const std::string frame = Dashes(117);
    std::string entry = GameLogger::GetLoggerLevel(type) == LoggerLevel::ERROR
                            ? frame + content + "\n" + track + "\n" + frame
                            : content + "\n";
    std::fseek(m_LogWriter, 0, SEEK_END);  // `SaveLogFile` also appends to this file
    if (std::ftell(m_LogWriter) + int64_t(entry.size()) > largestFile) MakeRoom();
    std::fwrite(entry.data(), 1, entry.size(), m_LogWriter);
    std::fflush(m_LogWriter);
}

// Keeps the beginning and the end of the file. What is between them mostly repeats.
void LogOutPutThread::MakeRoom() {
    const long kept = long(largestFile / 4);  // bytes at the beginning, and as many at the end
    std::string latest(size_t(kept), '\0');
    std::fseek(m_LogWriter, -kept, SEEK_END);
    latest.resize(std::fread(latest.data(), 1, latest.size(), m_LogWriter));
    latest.erase(0, latest.find('\n') + 1);  // removes the incomplete first line
    if (ftruncate(fileno(m_LogWriter), kept) != 0) return;
    std::fseek(m_LogWriter, kept, SEEK_SET);
    std::fputs("\n... the log was full, a part is missing here ...\n", m_LogWriter);
    std::fwrite(latest.data(), 1, latest.size(), m_LogWriter);
}

void LogOutPutThread::Close() {
    if (m_LogWriter) std::fclose(std::exchange(m_LogWriter, nullptr));
}

void GameLogger::Init(const std::string& path, int logLevel) {
    _printLogLevel = logLevel;
    if (std::exchange(s_Inited, true)) return;
    // If the folder isn't writable, the program starts without a log file.
    fs::path file = path;
    if (!path.empty()) {
        _logFilename = path;
        Attempt("making room for the log", [&] {
            fs::remove(file);
            if (file.has_parent_path()) fs::create_directories(file.parent_path());
        });
    }
    InitPHPLog();
    if (!enableFileLog || path.empty()) return;

    fs::path folder = file.has_parent_path() ? file.parent_path() : ".";
    Attempt("removing the oldest log", [&] { Prune(folder, file.stem().string()); });
    int64_t fileTime = (DateTime::UtcNow() - DateTime::Of(1601, 1, 1)).count();
    _logFilename = (folder / fmt::format("{}{}.txt", file.stem().string(), fileTime)).string();
    m_LogFileThread = std::make_unique<LogOutPutThread>();
    m_LogFileThread->Init(_logFilename);
    RegisterLogCallBack(HandleLog);
}

void GameLogger::Fini() {
    if (enableFileLog && m_LogFileThread) m_LogFileThread->Close();
}

void GameLogger::SaveLogFile(const std::string& text, bool) {
    if (_logFilename.empty()) return;
    std::string line = Dashes(47);
    Attempt("a text for the log",
            [&] { AppendToFile(_logFilename, AsBytes(line + DateTime::UtcNow().Text() + "\n" + line + text + "\n")); });
}

}  // namespace client
