// Runs work on another thread; a sequence can wait for the result.
//
//     auto sum = std::make_shared<std::string>();
//     co_await JobThread::DOJob([=](JobThreadRequest&) { *sum = Md5OfFile(path); });
#pragma once

#include "client/Common.h"

namespace client {

class JobThreadRequest;
using JobDelegate = std::function<void(JobThreadRequest&)>;

class JobThreadRequest {
public:
    explicit JobThreadRequest(JobDelegate callback) : jobCallback(std::move(callback)) {}
    JobDelegate jobCallback;
    std::atomic<bool> IsDone = false;
    // Marks the job as finished, which ends the wait for it. Called automatically when the job returns or throws; the
    // job may call it earlier.
    void Done() { IsDone = true; }
    bool isDone() const { return IsDone; }
};

class JobThread {
public:
    static std::shared_ptr<JobThreadRequest> DOJob(JobDelegate jobCallback);
};

}  // namespace client
