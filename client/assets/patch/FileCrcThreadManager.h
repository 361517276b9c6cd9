// Verifies files against their CRC-32 on worker threads.
//
//     FileCrcRequest request = FileCrcThreadManager::GetFileCrcRequest(path, info.crc);
//     co_await request;
//     if (!request.error().empty()) ...
//
// If a file is already being read, further requests share that read. Each request compares the result with its own
// checksum. Main thread only.
#pragma once

#include "client/Common.h"
#include "engine/jobs/ThreadPool.h"

namespace client {

class FileCrcRequest {
public:
    bool isDone() const { return reading_->job->isDone(); }
    // Valid when done; empty if the checksum matches.
    std::string error() const;

private:
    friend class FileCrcThreadManager;
    struct Reading {
        std::string filename, failure;
        int64_t crc = 0;
        JobHandle job;
    };
    std::shared_ptr<Reading> reading_;
    int64_t crc_ = 0;
};

class FileCrcThreadManager {
public:
    static FileCrcRequest GetFileCrcRequest(const std::string& filename, int64_t crc);

private:
    // By path: the read that all requests for the same file share. An entry expires with the last of these requests.
    static inline std::unordered_map<std::string, std::weak_ptr<FileCrcRequest::Reading>> m_RunningFileCrcRequest;
};

}  // namespace client
