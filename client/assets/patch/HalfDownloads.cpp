// What becomes of a download that broke off: the next try goes on from it, or begins anew (`supportDownloadResume`).
#include "client/assets/patch/KilnWebRequestFileDownloader.h"
#include "client/assets/patch/UpdateManager.h"
#include "client/frame/config/GamePath.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/jobs/ThreadPool.h"

namespace client {

std::string KilnWebRequestFileDownloader::TemporaryPath() const {
    fs::path path = downloadFilePath;
    return (path.parent_path() / path.stem()).string() + fmt::format("-{}", m_AppendNameHash);
}

void KilnWebRequestFileDownloader::PrepareResumeDownload(const std::string& file) {
    int64_t length = fs::exists(file) ? int64_t(fs::file_size(file)) : 0;
    if (supportDownloadResume && length > 0 && length < m_RemoteFileLength) {
        request_->SetHeader("Range", fmt::format("bytes={}-", length));
        request_->SaveTo(file, WebRequest::FileMode::Append);
        return;
    }
    if (supportDownloadResume && length > 0)
        LogError("DownloadedFile={} is in Same FileLenth={}", file, m_RemoteFileLength);
    fs::remove(file);
    request_->SaveTo(file, WebRequest::FileMode::Create);
}

// What was begun of older versions will never be finished: "ui/login-1234" is left of "ui/login.ab".
void UpdateManager::RemoveHalfDownloads() const {
    std::set<fs::path> wanted;
    const fs::path root = GamePath::writableAssetBundlePath;
    for (const AssetBundleInfo& info : external_.entries()) {
        wanted.insert(root / info.filePath);
        wanted.insert((root / info.filePath).replace_extension().string() + fmt::format("-{}", info.crc));
    }
    ThreadPool::Shared().Start([root, wanted = std::move(wanted)](const Job& job) {
        for (const fs::path& file : FilesBelow(root)) {
            if (job.cancelled()) return;
            const std::string name = file.filename().string();
            const size_t dash = name.rfind('-');
            const bool isHalf = dash != name.npos && dash + 2 < name.size() &&
                                name.find_first_not_of("0123456789", dash + 1) == name.npos;
            std::error_code gone;
            if (isHalf && !wanted.contains(file)) fs::remove(file, gone);
        }
    });
}

}  // namespace client
