// Downloads one file. It is stored under a temporary name beside its final path, and moved there only when it is
// complete and verified.
//
//     auto download = std::make_shared<KilnWebRequestFileDownloader>(url, path, size, crc);
//     download->crc = crc;
//     co_await KilnWebRequestFileDownloader::SendWebRequest(download);
//     if (!download->error.empty()) ...                    // the previous file at `path` is unchanged
//
// Failed downloads aren't retried here. The file may contain code, so plain http is refused unless `isCode` is false.
#pragma once

#include "client/assets/patch/PathLock.h"
#include "engine/core/Sequence.h"
#include "engine/web/WebRequest.h"

namespace client {

// Has no effect, but exists as an option that scripts and the configuration may set.
struct ToFileDownloadHandler {
    static inline int constResumeMinSize = 2097152;  // bytes
};

class KilnWebRequestFileDownloader {
public:
    // If false, files aren't verified against their CRC-32.
    static inline bool supportCRC = true;
    // A transfer fails after this many seconds without data. Other requests of the client use the value, too.
    static inline int stallTimeout = 30;

    // `remoteFileLength` is 0 if unknown. `appendNameHash` becomes part of the temporary name, so that only a download
    // of the same version is resumed.
    KilnWebRequestFileDownloader(std::string url, std::string downloadFilePath, int64_t remoteFileLength,
                                 int64_t appendNameHash)
        : url(std::move(url)),
          downloadFilePath(std::move(downloadFilePath)),
          m_RemoteFileLength(remoteFileLength),
          m_AppendNameHash(appendNameHash),
          lock_(TemporaryPath()) {}

    std::string url, downloadFilePath;
    bool supportDownloadResume = false;
    int64_t crc = 0;  // 0: not verified
    bool isCode = true;
    bool staysAside = false;  // the complete file keeps its temporary name, since it can't be used yet

    std::string error;  // empty on success
    bool isDone = false, hasStalled = false;
    float downloadProgress() const { return isDone ? 1 : request_ ? begun_ + (1 - begun_) * request_->progress() : 0; }

    static Sequence SendWebRequest(std::shared_ptr<KilnWebRequestFileDownloader> self);
    // The path of the received data, which stay there after an error.
    std::string TemporaryPath() const { return TemporaryPath(downloadFilePath, m_AppendNameHash); }
    static std::string TemporaryPath(const std::string& downloadFilePath, int64_t appendNameHash);

private:
    static Sequence Fetch(std::shared_ptr<KilnWebRequestFileDownloader> self);
    void TakeFile(const std::string& file);
    void PrepareResumeDownload(const std::string& file);
    std::string CheckLength(const std::string& file) const;

    int64_t m_RemoteFileLength, m_AppendNameHash;
    PathLock lock_;                      // another running client may download the same file
    std::optional<WebRequest> request_;  // set while the transfer runs
    float begun_ = 0;                    // fraction of the file that earlier attempts have received
};

}  // namespace client
