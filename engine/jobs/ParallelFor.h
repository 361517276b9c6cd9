// Spreads a loop over the shared pool's threads and the caller's own, and returns when all of it is done.
//
//     ParallelFor(visible.size(), 256, [&](size_t begin, size_t end) { Cull(begin, end); });
//
// `use` gets batches of at most `batch` indexes and writes only what belongs to them. The first error is thrown here.
#pragma once

#include "engine/Common.h"

namespace engine {

void ParallelFor(size_t count, size_t batch, const std::function<void(size_t begin, size_t end)>& use);

}  // namespace engine
