#include "engine/jobs/ParallelFor.h"

#include <thread>

namespace engine {
namespace {

struct Loop {
    size_t count, batch;
    const std::function<void(size_t, size_t)>& use;
    std::atomic<size_t> next = 0;
    std::mutex lock{};
    std::exception_ptr error = nullptr;

    void TakeBatches() {
        for (size_t begin; (begin = next.fetch_add(batch)) < count;) {
            try {
                use(begin, std::min(count, begin + batch));
            } catch (...) {
                std::scoped_lock guard(lock);
                if (!error) error = std::current_exception();
            }
        }
    }
};

// Helps one loop at a time. A loop is over before a pool's threads would have found their jobs, so one call wakes all
// of them, and who called them doesn't sleep until the last is done.
class Crew {
public:
    static Crew& Shared() {
        // Never destroyed, since statics may still have loops while the process ends; only its threads are joined.
        static Crew* crew = [] {
            std::atexit([] { Shared().Quit(); });
            return new Crew;
        }();
        return *crew;
    }

    // False when it helps another one.
    bool Share(Loop& loop) {
        if (busy_.exchange(true)) return false;
        loop_ = &loop;
        Call();
        loop.TakeBatches();
        loop_ = nullptr;
        for (int looks = 0; helping_ > 0; ++looks)
            if (looks > 1000) std::this_thread::yield();
        busy_ = false;
        return true;
    }

private:
    Crew() {
        for (size_t i = 1; i < ParallelThreads; ++i) threads_.emplace_back([this] { Help(); });
    }
    void Call() {
        ++calls_;
        calls_.notify_all();
    }
    void Help() {
        for (uint32_t heard = 0; !quitting_;) {
            calls_.wait(heard);
            heard = calls_;
            ++helping_;  // before it looks: a loop that is still there then waits for it
            if (Loop* loop = loop_) loop->TakeBatches();
            --helping_;
        }
    }
    void Quit() {
        while (busy_.exchange(true)) std::this_thread::yield();  // from now on all loops run alone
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

void ParallelFor(size_t count, size_t batch, const std::function<void(size_t, size_t)>& use) {
    if (count == 0) return;
    batch = std::clamp<size_t>(batch, 1, count);
    if (count == batch) return use(0, count);
    Loop loop{.count = count, .batch = batch, .use = use};
    if (!Crew::Shared().Share(loop)) loop.TakeBatches();
    if (loop.error) std::rethrow_exception(loop.error);
}

}  // namespace engine
