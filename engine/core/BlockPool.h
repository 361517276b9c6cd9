// Memory for many things of one size, side by side in the order in which they were asked for: whoever walks them in
// that order finds the next one already on its way. Blocks are used again, never given back.
#pragma once

#include "engine/Common.h"

namespace engine {

class BlockPool {
public:
    static void* Take(size_t size);
    static void Give(void* block, size_t size);
};

}  // namespace engine
