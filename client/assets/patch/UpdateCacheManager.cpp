/*
 * Asks UpdateManager about each path, hands the outdated bundles to WWWLoader and passes each
 * result on to the one callback that all requests share.
 */
#include "client/assets/patch/UpdateCacheManager.h"

#include "client/assets/patch/UpdateManager.h"

namespace client {

UpdateCacheManager::Need UpdateCacheManager::DownloadFiles(const std::vector<std::string>& paths,
                                                           eABLoadPriority priority, const std::string& downloadId) {
    Need need;
    for (const std::string& path : paths) {
        eFileLocation location;
        AssetBundleInfoPtr info;
        if (!UpdateManager::Instance()->CheckDownload(path, location, info)) continue;
        ++need.fileCount;
        // A path that is listed twice and needs a download is counted twice.
        need.size += info->fileSize;
        WWWLoader::Instance()->StartDownload(
            info, priority, IsCheckCRC,
            [self = Ref(this), downloadId](const AssetBundleInfo& file, const std::string& error) {
                // The callback is looked up when the file finishes, so one that is set after the
                // request still gets the report.
                if (self && self->m_OnDownloadFinish)
                    self->m_OnDownloadFinish(downloadId, error, file.filePath, file.fileSize);
            });
    }
    return need;
}

}  // namespace client
