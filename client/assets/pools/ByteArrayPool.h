// Large buffers that are kept for some time after their use.
//
//     ByteArray buffer = ByteArrayPool::Alloc(fileSize);    // 1 to 8 MiB, filled with zeros
//     ByteArrayPool::Free(std::move(buffer));
//
// Main thread only.
#pragma once

#include "client/Common.h"
#include "engine/files/Bytes.h"

namespace client {

using ByteArray = Bytes;

class ByteArrayPool {
public:
    // An unused buffer is freed if no buffer of its size has been requested for this number of seconds. The second
    // value is for the last unused buffer of a size.
    static constexpr float shrinkTimeout = 33, lastChunkShrinkTimeout = 180;
    static constexpr float s_ShrinkTickTimeInterval = 3;

    static int GetPreallocatedBufferSize(int64_t fileSize);
    static ByteArray Alloc(int64_t bufferSize) { return AllocChunk(GetPreallocatedBufferSize(bufferSize)); }
    static ByteArray AllocChunk(int size);
    static void Free(ByteArray array);

    // Call it once per frame. Every three seconds it frees one buffer of each size that hasn't been requested for some
    // time.
    static void ShrinkTick();
    static void Clear() { s_ByteArrayPool.clear(); }

private:
    struct ByteArrayStack {
        std::vector<ByteArray> free;
        double lastUseTime = 0;
    };
    static inline std::map<int, ByteArrayStack> s_ByteArrayPool;
    static inline float s_ShrinkTickTimePass = 0;
};

}  // namespace client
