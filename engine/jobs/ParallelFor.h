// Spreads a short loop over the caller's thread and a few helpers, and returns when all of it is done.
//
//     ParallelFor(visible.size(), 256, [&](size_t begin, size_t end) { Cull(begin, end); });
//
// `use` gets batches of at most `batch` indexes and writes only what belongs to them. What only the caller's thread may
// do with a batch that is done goes into `finish`, which comes while others are still at work. The first error is
// thrown here. A loop within another one, or beside it, runs alone.
#pragma once

#include "engine/Common.h"

namespace engine {

constexpr size_t ParallelThreads = 4;  // more would wait for each other longer than they work

using LoopBatch = std::function<void(size_t begin, size_t end)>;
void ParallelFor(size_t count, size_t batch, const LoopBatch& use, const LoopBatch& finish = nullptr);

}  // namespace engine
