// Spreads long work over all cores.
//
//     OnAllCores(bundles.size(), [&](size_t i) { packed[i] = Compress(bundles[i]); });
//
// Returns when all of it is done, then throws the error with the lowest number, if there was one. ParallelFor is for
// loops that end within a frame: it has fewer threads, which don't sleep while they wait.
#pragma once

#include "engine/jobs/ThreadPool.h"

namespace packing {

inline void OnAllCores(size_t count, const std::function<void(size_t)>& work) {
    std::vector<engine::JobHandle> jobs;
    for (size_t i = 0; i < count; ++i)
        jobs.push_back(engine::ThreadPool::Shared().Start([&work, i](const engine::Job&) { work(i); }));
    for (const engine::JobHandle& job : jobs) job->Wait();
    for (const engine::JobHandle& job : jobs) job->RethrowError();
}

}  // namespace packing
