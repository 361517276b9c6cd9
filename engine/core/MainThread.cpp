#include "engine/core/MainThread.h"

#include <cassert>
#include <thread>

#include "engine/core/Log.h"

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
    for (auto& item : work) {
        try {
            item();
        } catch (const std::exception& e) {
            LogException(e, "work handed to the main thread");
        }
    }
}

}  // namespace engine
