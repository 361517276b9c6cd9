// Spreads a short loop over the caller's thread and a few helpers, and returns when all of it is done.
//
//     ParallelFor(visible.size(), 256, [&](size_t begin, size_t end) { Cull(begin, end); });
//
// `use` gets batches of at most `batch` indices and may write only data that belongs to them. `finish` runs on the
// caller's thread for each batch that is done, while others are still in progress. The first error is thrown to the
// caller. While another loop is running, a loop uses only the caller's thread.
#pragma once

#include "engine/Common.h"

namespace engine {

constexpr size_t ParallelThreads = 4;  // with more threads, waiting for each other would take longer than the work

using LoopBatch = std::function<void(size_t begin, size_t end)>;
void ParallelFor(size_t count, size_t batch, const LoopBatch& use, const LoopBatch& finish = nullptr);

}  // namespace engine
