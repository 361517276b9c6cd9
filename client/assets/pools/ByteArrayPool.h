// Large buffers, kept for a while after their use.
//
//     ByteArray buffer = ByteArrayPool::Alloc(fileSize);    // 1 to 8 MiB, all zeros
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
    static constexpr float shrinkTimeout = 33, lastChunkShrinkTimeout = 180;  // seconds without use
    static constexpr float s_ShrinkTickTimeInterval = 3;

    static int GetPreallocatedBufferSize(int64_t fileSize);
    static ByteArray Alloc(int64_t bufferSize) { return AllocChunk(GetPreallocatedBufferSize(bufferSize)); }
    static ByteArray AllocChunk(int size);
    static void Free(ByteArray array);

    // Once a frame: every three seconds one buffer of each size that nobody needed lately goes.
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
