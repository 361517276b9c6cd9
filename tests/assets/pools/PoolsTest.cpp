#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "client/assets/pools/ListPool.h"
#include "client/assets/pools/MemoryObjectPoolManager.h"
#include "client/assets/pools/RenderTexturePool.h"

namespace client {
namespace {

using testing::Each;
using testing::EndsWith;
using testing::HasSubstr;

struct Packet : IRecyclable {
    int size = 0, recycled = 0;
    int ByteLength() const { return size; }
    void OnRecycle() override { ++recycled; }
    virtual ~Packet() = default;
};
struct BigPacket : Packet {};

TEST(ObjectPool, PoolKeepsObjectsUpToItsLimitAndCountsThem) {
    auto& pool = *new ObjectPool<Packet>("limited", [](Packet& packet) { packet.OnRecycle(); }, 2);
    std::vector<std::unique_ptr<Packet>> out;
    for (int i = 0; i < 4; ++i) out.push_back(pool.Get());
    Packet* last = out.back().get();
    std::swap(out[2], out[3]);  // The pool keeps three objects and reuses the last of them first.
    for (auto& each : out) pool.Recycle(std::move(each));
    EXPECT_EQ(pool.countInactive(), 3) << "the pool keeps one object more than its limit";
    EXPECT_EQ(pool.countAll(), 3);
    std::unique_ptr<Packet> again = pool.Get();
    EXPECT_EQ(again.get(), last);
    EXPECT_EQ(again->recycled, 1);
    EXPECT_THAT(ObjectPoolStatistics::GetStatistics(), HasSubstr("\n\tlimited=2\n"));
    ObjectPoolStatistics::ClearObjectPools();
    EXPECT_EQ(pool.countInactive(), 0);
}

TEST(ObjectPool, ListsAreReusedEmptyAndArraysZeroed) {
    const int* memory;
    {
        PooledList<int> list;
        list->assign(100, 7);
        memory = list->data();
    }
    PooledList<int> again;
    EXPECT_TRUE(again->empty());
    EXPECT_EQ(again->data(), memory);

    std::vector<int> array = ArrayPool<int>::Get(3);
    array[1] = 5;
    ArrayPool<int>::Recycle(std::move(array));
    EXPECT_EQ(ArrayPool<int>::Get(4).size(), 4u);
    array = ArrayPool<int>::Get(3);
    EXPECT_EQ(array.size(), 3u);
    EXPECT_THAT(array, Each(0));
}

TEST(ObjectPool, PoolByKindRejectsOtherClasses) {
    ObjectPoolDictionaryUtils::Cache<int, Packet> free;
    ObjectPoolDictionaryUtils::Recycle(free, 1, std::make_unique<Packet>());
    EXPECT_TRUE(free.empty()) << "an object must be dropped if its kind was never requested";
    std::unique_ptr<BigPacket> big = ObjectPoolDictionaryUtils::Get<BigPacket>(free, 1);
    BigPacket* same = big.get();
    ObjectPoolDictionaryUtils::Recycle(free, 1, std::move(big));
    big = ObjectPoolDictionaryUtils::Get<BigPacket>(free, 1);
    EXPECT_EQ(big.get(), same);
    ObjectPoolDictionaryUtils::Recycle(free, 1, std::make_unique<Packet>());
    EXPECT_THROW(ObjectPoolDictionaryUtils::Get<BigPacket>(free, 1), WrongType);
}

TEST(MemoryObjectPool, PacketsAreReusedFromTheSameOrASmallerSizeClass) {
    MemoryObjectPoolManager<Packet> pool(256, 5, 64);
    EXPECT_THAT(pool.PrintPool(), EndsWith("Total data size : 0 (0.0kb)\n"));
    for (int asked : {1000, 100, 0}) {
        auto packet = std::make_unique<Packet>();
        packet->size = 300;
        pool.Push(std::move(packet));
        EXPECT_TRUE(pool.Pop(asked)) << asked;
    }
    for (int size : {2048, 300, 10}) {
        auto packet = std::make_unique<Packet>();
        packet->size = size;
        pool.Push(std::move(packet));
    }
    EXPECT_THAT(pool.PrintPool(), HasSubstr("\tindex=0 above=1024 count=1 dataSize=2048 (2.0kb)\n"));
    EXPECT_EQ(pool.Pop(1023)->size, 300);
    EXPECT_EQ(pool.Pop(1023)->size, 10);
    EXPECT_EQ(pool.Pop(1)->size, 2048);
    EXPECT_FALSE(pool.Pop(1));
    EXPECT_EQ(pool.byteLength(), 0);
}

TEST(RenderTexturePool, ReleasedRenderTexturesAreReused) {
    Strong<RenderTexture> first = RenderTexturePool::Get(64, 32, 24, PixelFormat::Rgba8);
    EXPECT_THAT(first->name(), EndsWith("_64x32_depth-24_format-Rgba8"));
    Strong<RenderTexture> second = RenderTexturePool::Get(64, 32, 24, PixelFormat::Rgba8);
    EXPECT_NE(first, second);
    RenderTexture* free = first.get();
    RenderTexturePool::Recycle(std::move(first));
    EXPECT_NE(RenderTexturePool::Get(64, 32, 0, PixelFormat::Rgba8).get(), free);
    EXPECT_EQ(RenderTexturePool::Get(64, 32, 24, PixelFormat::Rgba8).get(), free);
}

}  // namespace
}  // namespace client
