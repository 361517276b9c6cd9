#include "engine/jobs/ParallelFor.h"

#include <thread>

namespace engine {
namespace {

// One running ParallelFor. Each thread begins with its own part of the loop, whose data may still be in its cache from
// the last such loop, and then helps the others.
class Loop {
public:
    Loop(size_t count, size_t batch, const LoopBatch& use, const LoopBatch& finish)
        : count_(count), batch_(batch), use_(use), finish_(finish), done_((count + batch - 1) / batch) {
        for (size_t i = 0; i < parts_.size(); ++i) {
            parts_[i].next = parts_[i].finished = done_.size() * i / parts_.size();
            parts_[i].end = done_.size() * (i + 1) / parts_.size();
        }
    }

    // Runs one batch. Returns false if there is none left.
    bool TakeBatch(size_t thread) {
        for (size_t i = 0; i < parts_.size(); ++i) {
            Part& part = parts_[(thread + i) % parts_.size()];
            if (part.next >= part.end) continue;
            const size_t index = part.next++;
            if (index >= part.end) continue;
            Call(use_, index);
            done_[index] = true;
            return true;
        }
        return false;
    }

    // Runs on the caller's thread until all batches are done.
    void Run() {
        while (std::ranges::any_of(parts_, [](const Part& part) { return part.finished < part.end; }))
            if (!FinishBatch() && !TakeBatch(0)) Pause();
    }
    void Pause() {
        if (++pauses_ > 1000) std::this_thread::yield();
    }

    void RethrowError() const {
        if (error_) std::rethrow_exception(error_);
    }

private:
    struct Part {  // the batches that one thread begins with, given by their indices
        std::atomic<size_t> next = 0;
        size_t finished = 0, end = 0;
    };

    bool FinishBatch() {
        for (Part& part : parts_) {
            if (part.finished == part.end || !done_[part.finished]) continue;
            const size_t index = part.finished++;
            if (finish_) Call(finish_, index);
            return true;
        }
        return false;
    }
    void Call(const LoopBatch& what, size_t index) {
        try {
            what(index * batch_, std::min(count_, (index + 1) * batch_));
        } catch (...) {
            std::scoped_lock guard(lock_);
            if (!error_) error_ = std::current_exception();
        }
    }

    const size_t count_, batch_;
    const LoopBatch &use_, &finish_;
    std::array<Part, ParallelThreads> parts_;
    std::vector<std::atomic<bool>> done_;
    int pauses_ = 0;
    std::mutex lock_;
    std::exception_ptr error_;
};

// A few threads that help one loop at a time. The loops are so short that the threads of a pool would find their jobs
// too late. So a single notification wakes all helpers, and the caller spins, instead of sleeping, until the last
// helper is done.
class Crew {
public:
    static Crew& Shared() {
        // Never destroyed, since static objects may still run loops while the process ends; only its threads are
        // joined.
        static Crew* crew = [] {
            std::atexit([] { Shared().Quit(); });
            return new Crew;
        }();
        return *crew;
    }

    // Runs the loop with the helpers, or without them if they are busy with another loop.
    void Run(Loop& loop) {
        if (busy_.exchange(true)) return loop.Run();
        loop_ = &loop;
        Call();
        loop.Run();
        loop_ = nullptr;
        while (helping_ > 0) loop.Pause();
        busy_ = false;
    }

private:
    Crew() {
        for (size_t i = 1; i < ParallelThreads; ++i) threads_.emplace_back([this, i] { Help(i); });
    }
    void Call() {
        ++calls_;
        calls_.notify_all();
    }
    void Help(size_t thread) {
        for (uint32_t heard = 0; !quitting_;) {
            calls_.wait(heard);
            heard = calls_;
            ++helping_;  // the helper is counted before it reads `loop_`, so that the caller of that loop waits for it
            if (Loop* loop = loop_)
                while (loop->TakeBatch(thread)) {
                }
            --helping_;
        }
    }
    void Quit() {
        while (busy_.exchange(true)) std::this_thread::yield();  // from now on all loops run without helpers
        quitting_ = true;
        Call();
        for (std::thread& each : threads_) each.join();
    }

    std::atomic<Loop*> loop_ = nullptr;
    std::atomic<uint32_t> calls_ = 0, helping_ = 0;
    std::atomic<bool> busy_ = false, quitting_ = false;
    std::vector<std::thread> threads_;
};

}  // namespace

void ParallelFor(size_t count, size_t batch, const LoopBatch& use, const LoopBatch& finish) {
    if (count == 0) return;
    batch = std::clamp<size_t>(batch, 1, count);
    if (count == batch) {
        use(0, count);
        if (finish) finish(0, count);
        return;
    }
    Loop loop(count, batch, use, finish);
    Crew::Shared().Run(loop);
    loop.RethrowError();
}

}  // namespace engine
