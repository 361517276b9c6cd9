#include "engine/core/BlockPool.h"

namespace engine {

// The sanitizers watch single allocations, which a pool would hide, so each block comes from the heap here. It comes
// from malloc, because some tests count calls of operator new, and blocks of the pool don't show there either.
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

// Block sizes are multiples of 8 bytes. The size of a type that is aligned to 16 bytes is a multiple of 16, so all
// blocks of its pool are aligned as well.
constexpr size_t step = 8, largest = 2048, chunkSize = 64 * 1024;

struct Size {
    void* free = nullptr;  // free blocks, linked through their own memory
    char* next = nullptr;
    char* end = nullptr;
};
// Each thread has its own pools, so no lock is needed. A block may be returned on another thread; it then joins that
// thread's pool.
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
