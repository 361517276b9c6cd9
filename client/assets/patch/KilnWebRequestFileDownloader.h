// Downloads one file. It arrives beside its place under a temporary name and takes it only when it is whole and right.
//
//     auto download = std::make_shared<KilnWebRequestFileDownloader>(url, path, size, crc);
//     download->crc = crc;
//     co_await KilnWebRequestFileDownloader::SendWebRequest(download);
//     if (!download->error.empty()) ...                    // what stood at `path` still stands there
//
// Nothing is tried again here. The file may be code, so it doesn't come over plain http, unless `isCode` is cleared.
#pragma once

#include "client/assets/patch/PathLock.h"
#include "engine/core/Sequence.h"
#include "engine/web/WebRequest.h"

namespace client {

// Kept for the option registry.
struct ToFileDownloadHandler {
    static inline int constResumeMinSize = 2097152;  // bytes
};

class KilnWebRequestFileDownloader {
public:
    // Off: files are not tested against their CRC-32.
    static inline bool supportCRC = true;
    // Seconds: a transfer without a byte for so long has failed. Other requests of the client keep to it, too.
    static inline int stallTimeout = 30;

    // A length of 0 is unknown. The number belongs to the temporary name, so that only a download of the same version
    // goes on with what is there.
    KilnWebRequestFileDownloader(std::string url, std::string downloadFilePath, int64_t remoteFileLength,
                                 int64_t appendNameHash)
        : url(std::move(url)),
          downloadFilePath(std::move(downloadFilePath)),
          m_RemoteFileLength(remoteFileLength),
          m_AppendNameHash(appendNameHash),
          lock_(TemporaryPath()) {}

    std::string url, downloadFilePath;
    bool supportDownloadResume = false;
    int64_t crc = 0;  // 0: no test
    bool isCode = true;
    bool staysAside = false;  // what has arrived keeps its temporary name, as it can't take its place yet

    std::string error;  // empty on success
    bool isDone = false, hasStalled = false;
    float downloadProgress() const { return isDone ? 1 : request_ ? begun_ + (1 - begun_) * request_->progress() : 0; }

    static Sequence SendWebRequest(std::shared_ptr<KilnWebRequestFileDownloader> self);
    // What has arrived stays here after an error.
    std::string TemporaryPath() const { return TemporaryPath(downloadFilePath, m_AppendNameHash); }
    static std::string TemporaryPath(const std::string& downloadFilePath, int64_t appendNameHash);

private:
    static Sequence Fetch(std::shared_ptr<KilnWebRequestFileDownloader> self);
    void TakeFile(const std::string& file);
    void PrepareResumeDownload(const std::string& file);
    std::string CheckLength(const std::string& file) const;

    int64_t m_RemoteFileLength, m_AppendNameHash;
    PathLock lock_;                      // another game may fetch the same
    std::optional<WebRequest> request_;  // while it runs
    float begun_ = 0;                    // the share that an earlier try has brought
};

}  // namespace client
