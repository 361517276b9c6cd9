#include "engine/jobs/ParallelFor.h"

#include "engine/jobs/ThreadPool.h"

namespace engine {
namespace {

struct Loop {
    size_t count, batch, batches;
    const std::function<void(size_t, size_t)>* use;  // alive while a batch is left to take
    std::atomic<size_t> taken = 0, finished = 0;
    std::mutex lock;
    std::exception_ptr error;

    void TakeBatches() {
        for (size_t i; (i = taken.fetch_add(1)) < batches;) {
            try {
                (*use)(i* batch, std::min(count, (i + 1) * batch));
            } catch (...) {
                std::scoped_lock guard(lock);
                if (!error) error = std::current_exception();
            }
            if (finished.fetch_add(1) + 1 == batches) finished.notify_all();
        }
    }
};

}  // namespace

void ParallelFor(size_t count, size_t batch, const std::function<void(size_t, size_t)>& use) {
    if (count == 0) return;
    batch = std::max<size_t>(batch, 1);
    if (count <= batch) return use(0, count);
    // Helpers that come too late find nothing left, so the loop is shared and nobody waits for them.
    auto loop = std::make_shared<Loop>();
    loop->count = count;
    loop->batch = batch;
    loop->batches = (count + batch - 1) / batch;
    loop->use = &use;
    size_t helpers = std::min(loop->batches - 1, ThreadPool::Shared().size());
    for (size_t i = 0; i < helpers; ++i) ThreadPool::Shared().Start([loop](const Job&) { loop->TakeBatches(); });
    loop->TakeBatches();
    for (size_t finished; (finished = loop->finished) < loop->batches;) loop->finished.wait(finished);
    if (loop->error) std::rethrow_exception(loop->error);
}

}  // namespace engine
