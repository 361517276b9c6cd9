#include "client/assets/patch/UpdateDefines.h"

#include "client/frame/config/GamePath.h"
#include "client/frame/log/GameLogger.h"
#include "engine/core/Attempt.h"
#include "engine/files/Files.h"
#include "engine/text/DateTime.h"
#include "engine/web/WebRequest.h"

namespace client {

bool UpdateDefines::IsKilnWebRequestFinishOK(const WebRequest& request, const std::string& url, std::string& error,
                                             bool textRequest, bool logError) {
    error.clear();
    if (request.result() == WebResult::Success) return true;
    error = fmt::format("[WREQ] url = {}\n result = {}\n error = {}\n content = {}", url,
                        boost::describe::enum_to_string(request.result(), "?"), request.error().value_or(""),
                        textRequest ? request.content() : "");
    if (enableLogKilnWebRequestError && logError) LogError("{}", error);
    return false;
}

void UpdateDefines::WriteUpdateLog(const std::string& log) {
    LogInfo("{}", log);
    if (!UpdateLogFile) return;
    // If the log can't be written, for example because the disk is full, the caller must still be able to continue.
    Attempt("updatelog.txt", [&] {
        const fs::path file = JoinPath(GamePath::writablePath, "updatelog.txt");
        std::error_code missing;
        const auto size = fs::file_size(file, missing);
        if (!missing && size > uintmax_t(LogOutPutThread::largestFile)) fs::remove(file);
        constexpr size_t longestLine = 16 * 1024;  // file lists may contain texts of any length
        AppendToFile(file, AsBytes(fmt::format("[{}]{}\n", DateTime::UtcNow().Text(), log.substr(0, longestLine))));
    });
}

}  // namespace client
