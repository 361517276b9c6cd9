// Small packets must not cost an allocation each. This program counts what its threads take from the heap.
// The thread sanitizer has a heap of its own and can't be counted.
#if !__has_feature(thread_sanitizer)
#include <gtest/gtest.h>

#include "client/net/NetPoolManager.h"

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

namespace client {

TEST(Allocations, PacketsGoThroughQueuesWithoutAny) {
    auto round = [&](int packets) {
        for (int i = 0; i < packets; ++i) {
            PacketHolder packet = NetPoolManager::Instance().GetNetPacket(1, 2, i);
            packet->WriteInt(i);
            packet->BeginRead_Test(1, 2);
            NetPoolManager::Instance().AddRecvPacket(std::move(packet));
        }
        int64_t sum = 0;
        while (PacketHolder packet = NetPoolManager::Instance().GetRecvPacket()) {
            packet->Unwind();
            sum += packet->ReadInt();
        }
        EXPECT_EQ(sum, int64_t(packets) * (packets - 1) / 2);
    };
    round(1000);
    int64_t before = allocations;
    for (int i = 0; i < 100; ++i) round(1000);
    EXPECT_EQ(allocations - before, 0);
}

}  // namespace client
#endif
