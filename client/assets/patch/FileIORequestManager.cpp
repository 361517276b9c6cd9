/*
 * Runs file work on the shared thread pool in two ways. FileIORequestManager queues requests, and
 * its Update starts them and later marks them as done, so a queued request makes no progress
 * without Update. FileWriteThread starts its jobs at once, outside this queue and its limits, and
 * its requests are done as soon as their job is.
 */
#include "client/assets/patch/FileIORequestManager.h"

#include "engine/files/Checksum.h"
#include "engine/files/Files.h"

namespace client {
namespace {

// An expected value of 0 skips the calculation and passes, so BeginVerifyFile with crc 0 only
// shows that the file can be read.
void TestCrc(ByteView bytes, int64_t expected) {
    int64_t crc = expected == 0 ? 0 : Crc32(bytes);
    if (crc != expected) throw FileError(fmt::format(" crc error {} != {}", expected, crc));
}

}  // namespace

std::shared_ptr<FileReadCRCRequest> FileReadCRCRequest::Create(const std::string& filename) {
    auto request = std::make_shared<FileReadCRCRequest>(filename);
    FileIORequestManager::Instance()->Add(request);
    return request;
}

void FileReadCRCRequest::ReadFileContent(const Job& job) {
    crc_ = Crc32OfFile(filename(), [&job] { return job.cancelled(); });
}

bool FileIORequestManager::IsBusy(const std::string& filename) const {
    return std::any_of(m_RunningFileIORequests.begin(), m_RunningFileIORequests.end(),
                       [&](const auto& running) { return running->filename() == filename; });
}

void FileIORequestManager::Update() {
    // Finished requests go first, which frees their places and file names for the loop below. The
    // assignment sets the flag and also returns true, which removes the request.
    std::erase_if(m_RunningFileIORequests, [](const auto& request) {
        if (!request->job_->isDone()) return false;
        return request->isDone_ = true;
    });
    // After a start, i stays, since the next request moves into its place. With A, A, B waiting
    // and nothing running, the first A starts, the second is passed over as busy, and B starts.
    // The second A stays first in the queue.
    for (size_t i = 0; i < m_WaitingFileIORequests.size() && m_RunningFileIORequests.size() < MAX_RUNNING_REQUEST;) {
        std::shared_ptr<FileIORequest> request = m_WaitingFileIORequests[i];
        if (IsBusy(request->filename())) {
            ++i;
            continue;
        }
        m_WaitingFileIORequests.erase(m_WaitingFileIORequests.begin() + std::ptrdiff_t(i));
        m_RunningFileIORequests.push_back(request);
        request->job_ = ThreadPool::Shared().Start([request](const Job& job) {
            try {
                request->ReadFileContent(job);
            } catch (const std::exception& e) {
                request->error_ = e.what();
            }
        });
    }
}

FileWriteThread::Request FileWriteThread::Start(char tag, std::function<void()> work) {
    auto request = std::make_shared<FileWriteRequest>();
    // The job has only a weak reference to the request, since the caller may have given it up.
    request->job = ThreadPool::Shared().Start([tag, work = std::move(work), weak = std::weak_ptr(request)](const Job&) {
        std::string error;
        try {
            work();
        } catch (const std::exception& e) {
            // The tag tells writing from verifying: a mismatch while writing gives "[w] crc error
            // 5 != 7".
            error = fmt::format("[{}]{}", tag, e.what());
        }
        if (Request waiting = weak.lock()) waiting->error = std::move(error);
    });
    return request;
}

FileWriteThread::Request FileWriteThread::BeginWriteFile(const std::string& filename, std::vector<uint8_t> bytes,
                                                         int64_t crc) {
    return Start('w', [filename, bytes = std::move(bytes), crc] {
        TestCrc(bytes, crc);
        WriteAtomically(filename, bytes);
    });
}

FileWriteThread::Request FileWriteThread::BeginVerifyFile(const std::string& filename, int64_t crc) {
    return Start('r', [filename, crc] { TestCrc(ReadFile(filename), crc); });
}

}  // namespace client
