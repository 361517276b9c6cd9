// Allocates blocks of equal size side by side, in the order of the requests, so that code which walks the objects in
// that order finds the next one already in the CPU cache. Returned blocks are reused, but never given back to the
// system.
#pragma once

#include "engine/Common.h"

namespace engine {

class BlockPool {
public:
    static void* Take(size_t size);
    static void Give(void* block, size_t size);
};

}  // namespace engine
