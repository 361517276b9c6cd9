#include "client/assets/patch/KilnWebRequestFileDownloader.h"

#include "client/assets/patch/FileCrcThreadManager.h"
#include "client/assets/patch/UpdateDefines.h"
#include "engine/core/Log.h"
#include "engine/files/Removing.h"

namespace client {

std::string KilnWebRequestFileDownloader::TemporaryPath(const std::string& file, int64_t appendNameHash) {
    const fs::path path = file;
    return (path.parent_path() / path.stem()).string() + fmt::format("-{}", appendNameHash);
}

Sequence KilnWebRequestFileDownloader::SendWebRequest(std::shared_ptr<KilnWebRequestFileDownloader> self) {
    const std::string file = self->TemporaryPath();
    if (self->m_AppendNameHash == 0 || self->m_RemoteFileLength == 0) self->supportDownloadResume = false;
    const bool isTested = supportCRC && self->crc != 0;
    for (;;) {
        self->error.clear();
        self->begun_ = 0;
        // The file may be complete already, if an earlier attempt was interrupted after the last byte.
        const bool isHere = isTested && self->supportDownloadResume && fs::is_regular_file(fs::symlink_status(file)) &&
                            self->CheckLength(file).empty();
        if (!isHere) co_await Fetch(self);
        if (!self->error.empty()) break;  // the received data are kept for the next attempt
        self->error = self->CheckLength(file);
        if (self->error.empty() && isTested) {
            FileCrcRequest test = FileCrcThreadManager::GetFileCrcRequest(file, self->crc);
            co_await test;
            self->error = test.error();
        }
        if (self->error.empty()) break;
        // The received file is damaged, or it is something else, for example a hotel's login page. If a part of it came
        // from an earlier attempt, the whole file is downloaded again.
        fs::remove(file);
        if (!isHere && self->begun_ == 0) break;
    }
    if (self->error.empty()) {
        JobHandle move = ThreadPool::Shared().Start(
            [from = file, to = self->staysAside ? file : self->downloadFilePath](const Job&) {
                MakeWayFor(to);
                MoveIntoPlace(from, to);
            });
        co_await move;
        try {
            move->RethrowError();
        } catch (const std::exception& e) {
            LogException(e, "download");
            self->error = fmt::format("Rename File Exception {}", file);
        }
    }
    self->lock_.Release();
    self->isDone = true;
}

Sequence KilnWebRequestFileDownloader::Fetch(std::shared_ptr<KilnWebRequestFileDownloader> self) {
    try {
        self->request_ = WebRequest::Get(self->url);
        self->request_->SetStallTimeout(stallTimeout);
        self->request_->SetSizeLimit(self->m_RemoteFileLength);
        if (self->isCode) self->request_->DemandHttps();
        self->TakeFile(self->TemporaryPath());
        self->PrepareResumeDownload(self->TemporaryPath());
        self->request_->Send();
    } catch (const std::exception& e) {
        self->error = fmt::format("[FDL] {}", e.what());
    }
    if (self->error.empty()) {
        co_await *self->request_;
        UpdateDefines::IsKilnWebRequestFinishOK(*self->request_, std::string(WithoutQuery(self->url)), self->error,
                                                false, true);
        self->hasStalled = self->request_->hasStalled();
    }
    self->request_.reset();
}

// Creates the file if it is missing, and locks it: two clients that write to the same file would damage it. Throws if
// another client has locked it.
void KilnWebRequestFileDownloader::TakeFile(const std::string& file) {
    MakeWayFor(file);
    AppendToFile(file, {});
    lock_.Release();  // the lock may belong to a file that was removed
    if (!lock_.TakeAlone())
        throw InvalidOperation(fmt::format("another running client is already downloading {}", file));
}

// Resumes an interrupted download, or starts from the beginning.
void KilnWebRequestFileDownloader::PrepareResumeDownload(const std::string& file) {
    int64_t length = int64_t(fs::file_size(file));
    if (supportDownloadResume && length > 0 && length < m_RemoteFileLength) {
        request_->SetHeader("Range", fmt::format("bytes={}-", length));
        request_->SaveTo(file, WebRequest::FileMode::Append);
        begun_ = float(double(length) / double(m_RemoteFileLength));
        return;
    }
    if (supportDownloadResume && length > 0)
        LogError("DownloadedFile={} is in Same FileLenth={}", file, m_RemoteFileLength);
    fs::resize_file(file, 0);
    request_->SaveTo(file, WebRequest::FileMode::Create);
}

std::string KilnWebRequestFileDownloader::CheckLength(const std::string& file) const {
    if (m_RemoteFileLength == 0) return "";
    if (!fs::exists(file)) return fmt::format("[FDL] File {} NOT Exists", file);
    int64_t length = int64_t(fs::file_size(file));
    if (length == m_RemoteFileLength) return "";
    return fmt::format("[FDL] File {} Length mismatch local={} remote={}", file, length, m_RemoteFileLength);
}

}  // namespace client
