// Counts this thread's heap allocations by replacing the program's operator new: include it in one file of a test
// program. The thread sanitizer uses its own heap, whose allocations can't be counted.
//
//     int64_t before = allocations;
//     world.Frames(100);
//     EXPECT_EQ(allocations - before, 0);
#pragma once

#include <cstdlib>
#include <new>

static thread_local int64_t allocations = 0;

static void* Allocate(size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size ? size : 1)) return memory;
    throw std::bad_alloc();
}
void* operator new(size_t size) {
    return Allocate(size);
}
void* operator new[](size_t size) {
    return Allocate(size);
}
void* operator new(size_t size, const std::nothrow_t&) noexcept {
    return Allocate(size);
}
void* operator new[](size_t size, const std::nothrow_t&) noexcept {
    return Allocate(size);
}
void operator delete(void* memory) noexcept {
    std::free(memory);
}
void operator delete[](void* memory) noexcept {
    std::free(memory);
}
void operator delete(void* memory, size_t) noexcept {
    std::free(memory);
}
void operator delete[](void* memory, size_t) noexcept {
    std::free(memory);
}
