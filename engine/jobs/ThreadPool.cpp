#include "engine/jobs/ThreadPool.h"

#include <cstdlib>

namespace engine {

void Job::Run() {
    if (!cancelled()) {
        try {
            work_(*this);
        } catch (...) {
            error_ = std::current_exception();
        }
    }
    work_ = nullptr;
    done_.store(true, std::memory_order_release);
    done_.notify_all();
}

ThreadPool::ThreadPool(size_t threads) {
    for (size_t i = 0; i < threads; ++i) threads_.emplace_back([this] { Work(); });
}

ThreadPool& ThreadPool::Shared() {
    // Never destroyed, since statics may still start work while the process ends; only its threads are joined.
    static ThreadPool* pool = [] {
        std::atexit([] { Shared().Quit(); });
        return new ThreadPool(std::max(2u, std::thread::hardware_concurrency()));
    }();
    return *pool;
}

JobHandle ThreadPool::Start(std::function<void(const Job&)> work) {
    return Start(std::make_shared<std::atomic<int>>(0), std::move(work));
}

JobHandle ThreadPool::Start(Priority priority, std::function<void(const Job&)> work) {
    JobHandle job = std::make_shared<Job>();
    job->work_ = std::move(work);
    {
        std::scoped_lock guard(lock_);
        if (quitting_) {
            job->Cancel();
        } else if (!atOnce_) {
            waiting_.emplace_back(std::move(priority), job);
            wake_.notify_one();
            return job;
        }
    }
    job->Run();
    return job;
}

void ThreadPool::Work() {
    std::unique_lock guard(lock_);
    for (;;) {
        wake_.wait(guard, [&] { return quitting_ || !waiting_.empty(); });
        if (waiting_.empty()) return;
        JobHandle job = TakeNext(waiting_);
        running_.push_back(job);
        guard.unlock();
        job->Run();
        guard.lock();
        std::erase(running_, job);
    }
}

void ThreadPool::Quit() {
    {
        std::scoped_lock guard(lock_);
        quitting_ = true;
        for (auto& [priority, job] : waiting_) job->Cancel();
        for (auto& job : running_) job->Cancel();
    }
    wake_.notify_all();
    for (auto& thread : threads_)
        if (thread.joinable()) thread.join();
}

}  // namespace engine
