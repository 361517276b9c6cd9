#include "client/common/JobThread.h"

#include "engine/core/Log.h"
#include "engine/jobs/ThreadPool.h"

namespace client {

std::shared_ptr<JobThreadRequest> JobThread::DOJob(JobDelegate jobCallback) {
    auto request = std::make_shared<JobThreadRequest>(std::move(jobCallback));
    ThreadPool::Shared().Start([request](const Job&) {
        try {
            request->jobCallback(*request);
        } catch (const std::exception& e) {
            LogException(e, "background job");
        }
        request->Done();
    });
    return request;
}

}  // namespace client
