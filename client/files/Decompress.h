// Unpacks zip archives, on any thread.
//
//     Decompress(true).UnZip("pack.zip", folder);    // UNZIP_PROGRESS tells how far it is
#pragma once

#include "client/Common.h"
#include "engine/files/Bytes.h"

namespace client {

class Decompress {
public:
    static constexpr size_t BUFFER_SIZE = 4096;

    // `cancelled` is asked before every block.
    explicit Decompress(bool progress, std::function<bool()> cancelled = nullptr)
        : m_bProgress(progress), cancelled_(std::move(cancelled)) {}

    // From the archive's bytes when `memStream` is given, else from the file. An entry that would land outside the
    // folder fails the whole; what was unpacked before it stays. Errors are logged.
    bool UnZip(const std::string& FileToUpZip, const std::string& ZipedFolder,
               std::shared_ptr<const Bytes> memStream = nullptr);

private:
    void UnZipEntries(const std::string& archive, const std::string& folder, const std::shared_ptr<const Bytes>& bytes);

    bool m_bProgress;
    std::function<bool()> cancelled_;
};

}  // namespace client
