#include "client/assets/patch/FileCrcThreadManager.h"

#include "engine/files/Checksum.h"

namespace client {

std::string FileCrcRequest::error() const {
    if (!reading_->failure.empty()) return "[w]" + reading_->failure;
    if (reading_->crc == crc_) return "";
    return fmt::format("[w] {} crc error {} != {}", reading_->filename, crc_, reading_->crc);
}

FileCrcRequest FileCrcThreadManager::GetFileCrcRequest(const std::string& filename, int64_t crc) {
    std::erase_if(m_RunningFileCrcRequest, [](auto& entry) { return entry.second.expired(); });
    FileCrcRequest request;
    request.crc_ = crc;
    std::weak_ptr<FileCrcRequest::Reading>& running = m_RunningFileCrcRequest[filename];
    request.reading_ = running.lock();
    if (request.reading_) return request;

    request.reading_ = std::make_shared<FileCrcRequest::Reading>();
    request.reading_->filename = filename;
    running = request.reading_;
    // The job has only a weak reference to the result. So the result expires, and the read is no longer shared, when
    // all requests for it are gone.
    request.reading_->job =
        ThreadPool::Shared().Start([reading = std::weak_ptr(request.reading_), filename](const Job& job) {
            int64_t sum = 0;
            std::string failure;
            try {
                sum = Crc32OfFile(filename, [&job] { return job.cancelled(); });
            } catch (const std::exception& e) {
                failure = e.what();
            }
            if (auto waiting = reading.lock()) {
                waiting->crc = sum;
                waiting->failure = std::move(failure);
            }
        });
    return request;
}

}  // namespace client
