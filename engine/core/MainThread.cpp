#include "engine/core/MainThread.h"

#include <cassert>
#include <thread>

#include "engine/core/Claimed.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace engine {
namespace {

std::atomic<std::thread::id> mainThread{std::this_thread::get_id()};

struct Queue {
    std::mutex lock;
    std::vector<std::function<void()>> work;
};

Queue& queue() {
    static Queue* queue = new Queue;
    return *queue;
}

struct SpreadWork {
    WaitingWork<std::function<void()>> waiting;
    Claimed<Priority> priority = std::make_shared<std::atomic<int>>(std::numeric_limits<int>::max());
};

SpreadWork& spreadWork() {
    static auto* work = new SpreadWork;
    return *work;
}

void RunPosted(const std::function<void()>& work) {
    try {
        work();
    } catch (const std::exception& e) {
        LogException(e, "work handed to the main thread");
    }
}

}  // namespace

bool IsMainThread() {
    return std::this_thread::get_id() == mainThread.load(std::memory_order_relaxed);
}

void AssertMainThread() {
    assert(IsMainThread() && "game state belongs to the main thread");
}

void MainThread::Adopt() {
    mainThread = std::this_thread::get_id();
}

void MainThread::Post(std::function<void()> work) {
    std::scoped_lock guard(queue().lock);
    queue().work.push_back(std::move(work));
}

void MainThread::Drain() {
    std::vector<std::function<void()>> work;
    {
        std::scoped_lock guard(queue().lock);
        work.swap(queue().work);
    }
    for (auto& item : work) RunPosted(item);
    auto& waiting = spreadWork().waiting;
    if (waiting.empty()) return;
    using Clock = std::chrono::steady_clock;
    const auto end = Clock::now() + std::chrono::duration<double>(Time::unscaledDelta() / 4);
    for (bool isFirst = true; !waiting.empty() && (isFirst || Clock::now() < end); isFirst = false)
        RunPosted(TakeNext(waiting));
}

void MainThread::Spread(std::function<void()> work) {
    AssertMainThread();
    spreadWork().waiting.emplace_back(spreadWork().priority, std::move(work));
}

void MainThread::Await(const Priority& priority, const std::function<void()>& begin, std::function<void()> done) {
    SpreadWork& all = spreadWork();
    const Claim<Priority> ours(all.priority, priority);
    const size_t before = all.waiting.size();
    begin();
    all.waiting.size() == before ? done() : Spread(std::move(done));
}

}  // namespace engine
