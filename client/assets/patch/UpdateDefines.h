// The constants, time-outs and log switches of patching.
#pragma once

#include "client/Common.h"
#include "engine/files/Checksum.h"

namespace engine {
class WebRequest;
}

namespace client {

class UpdateDefines {
public:
    // Download groups. Scripts assemble further ones at run time, from RUNTIME_GROUPID_BASE downwards.
    static constexpr int BASE_GROUP = 0;
    static constexpr int SCENE_GROUPID_PREFIX = 1000000000;
    static constexpr int RUNTIME_GROUPID_BASE = -1000000000;
    static bool IsRuntimeGroup(int groupID) { return groupID < -999999999; }

    static constexpr const char* server_filename = "assetbundleServerInfo.bytes";
    static constexpr const char* local_filename = "localFileListVersion.bytes";
    static constexpr const char* baseBundleName = "base.ab";

    static inline bool IsSaveAsJson = false;  // readable copies beside the lists
    static inline bool UpdateLog = false;
    static inline bool UpdateLogFile = false;  // "updatelog.txt" too
    static inline bool enableLogKilnWebRequestError = false;
    static inline int webRequestTimeout = 30;  // seconds
    static inline int downloadFileListManifestTimeout = 120;

    // Stored for the application and its scripts; patching itself doesn't ask.
    static inline bool logWWW = false;
    static inline float logWWWInterval = 1;
    static inline bool checkResponseCode = true;
    static constexpr int responseCodeOK = 200;
    static inline std::function<void(int groupID, int downloadAmount)> groupDownloadProgress;
    static inline std::unordered_map<int, int64_t> totalGroupDownloaded, tempGroupDownloaded;

    // Files of a group that have arrived, of how many; the last one's name and size, and bytes per second so far.
    using OnDownloadProgress = std::function<void(int downloadCount, int maxCount, const std::string& filename,
                                                  int64_t fileSize, float speed)>;

    // Tells whether a finished request succeeded, else why not. `textRequest`: the body belongs to the story.
    static bool IsKilnWebRequestFinishOK(const WebRequest& request, const std::string& url, std::string& error,
                                         bool textRequest, bool logError);

    static void WriteUpdateLog(const std::string& log);
    static std::string MD5ComputeHash(ByteView bytes) { return Md5(bytes); }
};

// A line of the update log, formatted only when somebody wants it.
template <class... A>
void LogUpdate(fmt::format_string<A...> text, A&&... args) {
    if (UpdateDefines::UpdateLog) UpdateDefines::WriteUpdateLog(fmt::format(text, std::forward<A>(args)...));
}

}  // namespace client
