// Unpacks zip archives. Thread-safe.
//
//     Decompress(true).UnZip("pack.zip", folder);    // sends UNZIP_PROGRESS events
#pragma once

#include "client/Common.h"
#include "engine/files/Bytes.h"

namespace client {

class Decompress {
public:
    static constexpr size_t BUFFER_SIZE = 4096;

    // `cancelled` is called before each block; if it returns true, unpacking stops.
    explicit Decompress(bool progress, std::function<bool()> cancelled = nullptr)
        : m_bProgress(progress), cancelled_(std::move(cancelled)) {}

    // Unpacks an archive into `ZipedFolder`. Reads the archive from `memStream` if it is given, otherwise from the
    // file. Fails at the first entry whose path lies outside the folder; entries unpacked before it remain. Errors are
    // logged.
    bool UnZip(const std::string& FileToUpZip, const std::string& ZipedFolder,
               std::shared_ptr<const Bytes> memStream = nullptr);

private:
    void UnZipEntries(const std::string& archive, const std::string& folder, const std::shared_ptr<const Bytes>& bytes);

    bool m_bProgress;
    std::function<bool()> cancelled_;
};

}  // namespace client
