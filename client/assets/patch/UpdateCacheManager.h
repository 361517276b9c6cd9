// Downloads named bundles in the background and reports each file with the id of its request.
#pragma once

#include "client/assets/patch/WWWLoader.h"

namespace client {

class UpdateCacheManager : public SharedSingletonBehaviour<UpdateCacheManager> {
public:
    using DownloadFinish = std::function<void(const std::string& downloadId, const std::string& error,
                                              const std::string& path, int64_t size)>;
    struct Need {
        int fileCount = 0;
        int64_t size = 0;
    };

    static inline bool IsCheckCRC = true;

    void SetDownloadFinishCallback(DownloadFinish callback) { m_OnDownloadFinish = std::move(callback); }
    // Downloads the bundles that aren't up to date, and returns their number and total size.
    Need DownloadFiles(const std::vector<std::string>& paths, eABLoadPriority priority, const std::string& downloadId);

    BOOST_DESCRIBE_CLASS(UpdateCacheManager, (Component), (), (), ())

private:
    DownloadFinish m_OnDownloadFinish;
};

}  // namespace client
