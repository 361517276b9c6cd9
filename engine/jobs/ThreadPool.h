// Runs work on other threads.
//
//     auto sum = std::make_shared<std::string>();
//     JobHandle job = ThreadPool::Shared().Start([=](const Job&) { *sum = Md5OfFile(path); });
//     ...each frame: if (job->isDone()) Use(*sum);          // or let a sequence wait for it
//
// An error ends up in the job, not in the process: `job->RethrowError()`.
#pragma once

#include <condition_variable>
#include <thread>

#include "engine/Common.h"

namespace engine {

class Job {
public:
    // True once the work has ended, however it ended. All that it wrote can be read then.
    bool isDone() const { return done_.load(std::memory_order_acquire); }
    void Wait() const { done_.wait(false, std::memory_order_acquire); }

    // A wish: work that takes long looks at it now and then. Work that hasn't begun never does.
    void Cancel() { cancelled_ = true; }
    bool cancelled() const { return cancelled_; }

    // After the end: throws what the work threw.
    void RethrowError() const {
        if (error_) std::rethrow_exception(error_);
    }
    bool failed() const { return error_ != nullptr; }

private:
    friend class ThreadPool;
    void Run();

    std::function<void(const Job&)> work_;
    std::exception_ptr error_;
    std::atomic<bool> done_ = false, cancelled_ = false;
};

using JobHandle = std::shared_ptr<Job>;

class ThreadPool {
public:
    explicit ThreadPool(size_t threads);
    ~ThreadPool() { Quit(); }
    ThreadPool(const ThreadPool&) = delete;

    // The process's pool, one thread per core. Quits by itself when the process ends.
    static ThreadPool& Shared();

    // Jobs begin in the order of their start. After Quit a job ends at once, cancelled.
    JobHandle Start(std::function<void(const Job&)> work);
    // From now on a job is done when `Start` returns, so that all runs the same each time. For tests.
    void WorkAtOnce() { atOnce_ = true; }
    // Cancels everything and waits for what is running.
    void Quit();

    size_t size() const { return threads_.size(); }

private:
    void Work();

    std::mutex lock_;
    std::condition_variable wake_;
    std::deque<JobHandle> waiting_;
    std::vector<JobHandle> running_;
    bool quitting_ = false;
    std::atomic<bool> atOnce_ = false;
    std::vector<std::thread> threads_;
};

}  // namespace engine
