// Unpacks zip archives, on any thread.
//
//     Decompress(true).UnZip("pack.zip", folder);    // tells its progress through UnzipEvents
#pragma once

#include "client/Common.h"
#include "engine/files/Bytes.h"

namespace client {

// Where news of unpacking goes; the application connects them to its events.
struct UnzipEvents {
    // Any thread: archive name or address, packed bytes passed, all of them. Comes about once for each hundredth.
    static inline std::function<void(const std::string& archive, uint32_t passed, uint32_t total)> progress;
    // Main thread: the final `UNZIPSTATE` and the archive's address.
    static inline std::function<void(int state, const std::string& url)> complete;
};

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
