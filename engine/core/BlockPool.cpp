#include "engine/core/BlockPool.h"

namespace engine {

// The sanitizers watch single allocations; a pool would hide them. Tests that count what the program takes from the
// heap by its operators count none of these, here as there.
#if __has_feature(address_sanitizer) || __has_feature(thread_sanitizer)

void* BlockPool::Take(size_t size) {
    if (void* block = std::malloc(size)) return block;
    throw std::bad_alloc();
}
void BlockPool::Give(void* block, size_t size) {
    std::free(block);
}

#else

namespace {

// What has to lie at multiples of 16 has such a size, too, and so has every block of its pool.
constexpr size_t step = 8, largest = 2048, chunkSize = 64 * 1024;

struct Size {
    void* free = nullptr;  // a chain through the blocks themselves
    char* next = nullptr;
    char* end = nullptr;
};
// Each thread has its own, so nobody waits; a block may end on another one than it began.
constinit thread_local std::array<Size, largest / step + 1> sizes;

}  // namespace

void* BlockPool::Take(size_t size) {
    if (size > largest) return ::operator new(size);
    size = (size + step - 1) / step * step;
    Size& pool = sizes[size / step];
    if (pool.free) return std::exchange(pool.free, *static_cast<void**>(pool.free));
    if (size_t(pool.end - pool.next) < size) {
        pool.next = static_cast<char*>(::operator new(chunkSize));
        pool.end = pool.next + chunkSize;
    }
    return std::exchange(pool.next, pool.next + size);
}

void BlockPool::Give(void* block, size_t size) {
    if (size > largest) return ::operator delete(block);
    Size& pool = sizes[(size + step - 1) / step];
    *static_cast<void**>(block) = std::exchange(pool.free, block);
}

#endif

}  // namespace engine
