// Runs work on other threads.
//
//     auto checksum = std::make_shared<std::string>();
//     JobHandle job = ThreadPool::Shared().Start([=](const Job&) { *checksum = Md5OfFile(path); });
//     ...each frame: if (job->isDone()) Use(*checksum);     // or let a sequence wait for it
//
// An error in the work is kept in the job: `job->RethrowError()`.
#pragma once

#include <condition_variable>
#include <thread>

#include "engine/core/Priority.h"

namespace engine {

class Job {
public:
    // True once the work has ended, even by an error. Everything that it wrote can be read then.
    bool isDone() const { return done_.load(std::memory_order_acquire); }
    void Wait() const { done_.wait(false, std::memory_order_acquire); }

    // Asks the work to stop; work that takes long has to poll `cancelled`. Work that hasn't begun yet won't begin.
    void Cancel() { cancelled_ = true; }
    bool cancelled() const { return cancelled_; }

    // To be called after the end: rethrows the error of the work, if there was one.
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

    // The pool of the whole process, with one thread per core. Quits by itself when the process ends.
    static ThreadPool& Shared();

    // Runs the work on one of the pool's threads. Jobs begin by their priority, then in the order of these calls. After
    // `Quit`, the work never runs: the returned job is cancelled and done.
    JobHandle Start(Priority priority, std::function<void(const Job&)> work);
    JobHandle Start(std::function<void(const Job&)> work);  // with the priority 0
    // From now on `Start` runs the job before it returns, so that tests always run in the same order.
    void WorkAtOnce() { atOnce_ = true; }
    // Cancels all jobs and waits for those that are running.
    void Quit();

    size_t size() const { return threads_.size(); }

private:
    void Work();

    std::mutex lock_;
    std::condition_variable wake_;
    WaitingWork<JobHandle> waiting_;
    std::vector<JobHandle> running_;
    bool quitting_ = false;
    std::atomic<bool> atOnce_ = false;
    std::vector<std::thread> threads_;
};

}  // namespace engine
