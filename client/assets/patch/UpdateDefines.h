// Constants, time-outs and log options for updates.
#pragma once

#include "client/Common.h"
#include "engine/files/Checksum.h"

namespace engine {
class WebRequest;
}

namespace client {

class UpdateDefines {
public:
    // Download groups. Scripts create further groups at run time, with ids from RUNTIME_GROUPID_BASE downwards.
    static constexpr int BASE_GROUP = 0;
    static constexpr int SCENE_GROUPID_PREFIX = 1000000000;
    static constexpr int RUNTIME_GROUPID_BASE = -1000000000;
    static bool IsRuntimeGroup(int groupID) { return groupID < -999999999; }

    static constexpr const char* server_filename = "assetbundleServerInfo.bytes";
    static constexpr const char* local_filename = "localFileListVersion.bytes";
    static constexpr const char* baseBundleName = "base.ab";

    static inline bool IsSaveAsJson = false;  // also saves each file list as readable JSON
    static inline bool UpdateLog = false;
    static inline bool UpdateLogFile = false;  // also writes the update log to "updatelog.txt"
    static inline bool enableLogKilnWebRequestError = false;
    static inline int webRequestTimeout = 30;  // seconds
    static inline int downloadFileListManifestTimeout = 120;

    // Settings and counters of the application and its scripts. The update code itself doesn't use them.
    static inline bool logWWW = false;
    static inline float logWWWInterval = 1;
    static inline bool checkResponseCode = true;
    static constexpr int responseCodeOK = 200;
    static inline std::function<void(int groupID, int downloadAmount)> groupDownloadProgress;
    static inline std::unordered_map<int, int64_t> totalGroupDownloaded, tempGroupDownloaded;

    // Arguments: number of files of the group that have arrived, number of all its files, name and size of the latest
    // file, and average speed in bytes per second.
    using OnDownloadProgress = std::function<void(int downloadCount, int maxCount, const std::string& filename,
                                                  int64_t fileSize, float speed)>;

    // Returns whether a finished request succeeded. If not, `error` describes the failure; with `textRequest`, it also
    // contains the response body.
    static bool IsKilnWebRequestFinishOK(const WebRequest& request, const std::string& url, std::string& error,
                                         bool textRequest, bool logError);

    static void WriteUpdateLog(const std::string& log);
    static std::string MD5ComputeHash(ByteView bytes) { return Md5(bytes); }
};

// Writes a line to the update log. The text is only formatted if the log is enabled.
template <class... A>
void LogUpdate(fmt::format_string<A...> text, A&&... args) {
    if (UpdateDefines::UpdateLog) UpdateDefines::WriteUpdateLog(fmt::format(text, std::forward<A>(args)...));
}

}  // namespace client
