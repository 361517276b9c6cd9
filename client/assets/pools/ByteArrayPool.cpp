#include "client/assets/pools/ByteArrayPool.h"

#include "engine/core/Time.h"

namespace client {

int ByteArrayPool::GetPreallocatedBufferSize(int64_t fileSize) {
    constexpr int megabyte = 1 << 20;
    for (int size = megabyte; size < 8 * megabyte; size *= 2)
        if (fileSize < size) return size;
    return 8 * megabyte;
}

ByteArray ByteArrayPool::AllocChunk(int size) {
    ByteArrayStack& stack = s_ByteArrayPool[size];
    stack.lastUseTime = Time::realTime();
    if (stack.free.empty()) return ByteArray(size_t(size));
    ByteArray array = std::move(stack.free.back());
    stack.free.pop_back();
    std::fill(array.begin(), array.end(), uint8_t(0));
    return array;
}

void ByteArrayPool::Free(ByteArray array) {
    s_ByteArrayPool[int(array.size())].free.push_back(std::move(array));
}

void ByteArrayPool::ShrinkTick() {
    if (!Time::IsDue(s_ShrinkTickTimePass, s_ShrinkTickTimeInterval)) return;
    for (auto& [size, stack] : s_ByteArrayPool) {
        if (stack.free.empty()) continue;
        float timeout = stack.free.size() == 1 ? lastChunkShrinkTimeout : shrinkTimeout;
        if (Time::realTime() - stack.lastUseTime > timeout) stack.free.pop_back();
    }
}

}  // namespace client
