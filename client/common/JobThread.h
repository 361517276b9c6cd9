// Work for another thread that a sequence can wait for.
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
    // Comes by itself at the job's end, also when it throws. A job may say so earlier.
    void Done() { IsDone = true; }
    bool isDone() const { return IsDone; }
};

class JobThread {
public:
    static std::shared_ptr<JobThreadRequest> DOJob(JobDelegate jobCallback);
};

}  // namespace client
