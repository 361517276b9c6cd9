// Tests files against their CRC-32 on pool threads.
//
//     FileCrcRequest request = FileCrcThreadManager::GetFileCrcRequest(path, info.crc);
//     co_await request;
//     if (!request.error().empty()) ...
//
// Who asks for a file that is being read already joins that reading; each is told whether it matches their own number.
// Main thread only.
#pragma once

#include "client/Common.h"
#include "engine/jobs/ThreadPool.h"

namespace client {

class FileCrcRequest {
public:
    bool isDone() const { return reading_->job->isDone(); }
    // After the end; empty when the file matches.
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
    // Forgotten with the last request that holds it.
    static inline std::unordered_map<std::string, std::weak_ptr<FileCrcRequest::Reading>> m_RunningFileCrcRequest;
};

}  // namespace client
