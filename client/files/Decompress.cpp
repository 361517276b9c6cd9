/*
 * Unpacks an archive entry by entry and sends progress events on the way. `UnZip` is the boundary
 * for errors: whatever `UnZipEntries` throws, including a cancellation, is logged and becomes
 * false. `Progress` thins out the events, as blocks are small and numerous.
 */
#include "client/files/Decompress.h"

#include "client/frame/MsgDispatcher.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/files/ZipReader.h"

namespace client {
namespace {

class Progress {
public:
    // One step is a hundredth of the total: 5,000,000 bytes give 50,000. Below 100 bytes the step
    // is 0, so each block sends an event.
    Progress(bool wanted, const std::string& archive, uint64_t total)
        : wanted_(wanted), archive_(archive), total_(total), step_(total / 100) {}

    // Reports the threshold, not the position, and moves by one step a call. With a step of 10,
    // `Reach(35)` reports 10 and a following `Reach(36)` reports 20.
    void Reach(uint64_t position) {
        if (!wanted_ || position < threshold_) return;
        threshold_ += step_;
        Tell(threshold_);
    }
    void Finish() {
        // Packed sizes leave out the archive's headers, so the sum stays short of the total; this
        // sends the final value.
        if (wanted_) Tell(total_);
    }

private:
    void Tell(uint64_t value) {
        MsgDispatcher::SendMessageDelay(GlobalEventType::UNZIP_PROGRESS,
                                        {archive_, static_cast<uint32_t>(value), static_cast<uint32_t>(total_)});
    }
    bool wanted_;
    // A reference, so the name must outlive this object.
    const std::string& archive_;
    uint64_t total_, step_, threshold_ = 0;
};

}  // namespace

bool Decompress::UnZip(const std::string& FileToUpZip, const std::string& ZipedFolder,
                       std::shared_ptr<const Bytes> memStream) {
    std::error_code unreachable;  // an invalid name counts as a missing file
    if (!memStream && !fs::exists(FileToUpZip, unreachable)) {
        LogError("{} is not exist", FileToUpZip);
        return false;
    }
    try {
        UnZipEntries(FileToUpZip, ZipedFolder, memStream);
        return true;
    } catch (const std::exception& e) {
        LogError("zip error:{}", e.what());
        return false;
    }
}

void Decompress::UnZipEntries(const std::string& archive, const std::string& folder,
                              const std::shared_ptr<const Bytes>& bytes) {
    fs::create_directories(folder);
    ZipReader zip = bytes ? ZipReader::FromMemory(bytes, archive) : ZipReader::FromFile(archive);
    Progress progress(m_bProgress, archive, bytes ? bytes->size() : fs::file_size(archive));
    uint64_t passed = 0;
    for (size_t i = 0; i < zip.entries().size(); ++i) {
        const ZipReader::Entry& entry = zip.entries()[i];
        if (entry.name.empty() || entry.name == "./") continue;
        fs::path target = JoinInside(folder, entry.name);
        if (entry.name.ends_with('/') || entry.name.ends_with('\\')) {
            fs::create_directories(target);
            continue;
        }
        AtomicFile file(target);
        uint64_t unpacked = 0;
        zip.ReadBlocks(i, BUFFER_SIZE, [&](ByteView block) {
            // Throwing leaves the loop before `Commit`, so the current entry is never committed.
            if (cancelled_ && cancelled_()) throw InvalidOperation("stopped while unpacking");
            file.Write(block);
            unpacked += block.size();
            // Estimates the position within the archive. For 1000 packed and 4000 unpacked bytes,
            // 2000 written bytes count as 500. Dividing first would round down to 0 until the
            // entry's end.
            progress.Reach(passed + entry.packedSize * unpacked / entry.size);
            return true;
        });
        file.Commit(false);
        passed += entry.packedSize;
    }
    progress.Finish();
}

}  // namespace client
