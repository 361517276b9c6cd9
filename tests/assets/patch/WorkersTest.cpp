#include "client/assets/patch/FileCrcThreadManager.h"
#include "client/assets/patch/FileIORequestManager.h"
#include "client/assets/pools/ByteArrayPool.h"
#include "tests/WaitUntil.h"
#include "tests/assets/AssetWorld.h"

namespace client {
namespace {

using testing::HasSubstr;
using testing::StartsWith;

TEST(FileWorkers, ChecksumRequestsAreAnsweredIndividually) {
    AssetWorld world;
    std::string path = (world.folder / "a.bin").string();
    WriteAtomically(path, std::string(100'000, 'a'));
    int64_t crc = Crc32OfFile(path);
    FileCrcRequest right = FileCrcThreadManager::GetFileCrcRequest(path, crc);
    FileCrcRequest wrong = FileCrcThreadManager::GetFileCrcRequest(path, 5);
    FileCrcRequest missing = FileCrcThreadManager::GetFileCrcRequest(path + "x", 5);
    ASSERT_TRUE(world.RunUntil([&] { return right.isDone() && wrong.isDone() && missing.isDone(); }));
    EXPECT_EQ(right.error(), "");
    EXPECT_EQ(wrong.error(), fmt::format("[w] {} crc error 5 != {}", path, crc));
    EXPECT_THAT(missing.error(), StartsWith("[w]"));
}

TEST(FileWorkers, TwoFileRequestsRunAtATimeButNeverOnTheSameFile) {
    AssetWorld world;
    world.updates->sceneObject().AddComponent<FileIORequestManager>();
    static std::atomic<int> running, most, same;
    running = most = same = 0;
    struct Slow : FileIORequest {
        using FileIORequest::FileIORequest;
        void ReadFileContent(const Job&) override {
            most = std::max<int>(most, ++running);
            if (filename() == "a" && ++same > 1) most = 99;
            WaitUntil([] { return most > 1; });  // The first request waits for the second, however late that starts.
            usleep(3000);
            if (filename() == "a") --same;
            --running;
            if (filename() == "b") throw FileError("b is bad");
        }
    };
    std::vector<std::shared_ptr<FileIORequest>> all;
    for (const char* name : {"a", "a", "b", "c", "a"}) {
        all.push_back(std::make_shared<Slow>(name));
        FileIORequestManager::Instance()->Add(all.back());
    }
    ASSERT_TRUE(
        world.RunUntil([&] { return std::all_of(all.begin(), all.end(), [](auto& r) { return r->isDone(); }); }));
    EXPECT_EQ(most, 2);
    EXPECT_EQ(all[2]->error(), "b is bad");

    auto crc = FileReadCRCRequest::Create((world.folder / "none").string());
    ASSERT_TRUE(world.RunUntil([&] { return crc->isDone(); }));
    EXPECT_THAT(crc->error(), HasSubstr("none"));
}

TEST(FileWorkers, FileIsNotWrittenIfItsChecksumIsWrong) {
    AssetWorld world;
    std::string path = (world.folder / "a.bin").string();
    WriteAtomically(path, std::string_view("old"));
    Bytes bytes = ToBytes("new");
    for (int64_t crc : {int64_t(1), int64_t(Crc32(bytes))}) {
        auto write = FileWriteThread::BeginWriteFile(path, bytes, crc);
        ASSERT_TRUE(world.RunUntil([&] { return write->isDone(); }));
        EXPECT_EQ(write->error, crc == 1 ? fmt::format("[w] crc error 1 != {}", Crc32(bytes)) : "");
        EXPECT_EQ(ReadTextFile(path), crc == 1 ? "old" : "new");
    }
    auto verify = FileWriteThread::BeginVerifyFile(path, 1);
    ASSERT_TRUE(world.RunUntil([&] { return verify->isDone(); }));
    EXPECT_THAT(verify->error, StartsWith("[r] crc error 1 != "));
}

TEST(ByteArrayPool, BufferSizesAreRoundedToFixedStepsAndBuffersReused) {
    for (auto [asked, size] : std::initializer_list<std::pair<int64_t, int>>{{0, 1 << 20},
                                                                             {1048575, 1 << 20},
                                                                             {1048576, 2 << 20},
                                                                             {2097152, 4 << 20},
                                                                             {4194304, 8 << 20},
                                                                             {20 << 20, 8 << 20}})
        EXPECT_EQ(ByteArrayPool::GetPreallocatedBufferSize(asked), size) << asked;
    ByteArrayPool::Clear();
    ByteArray array = ByteArrayPool::AllocChunk(16);
    array[3] = 7;
    const uint8_t* memory = array.data();
    ByteArrayPool::Free(std::move(array));
    array = ByteArrayPool::AllocChunk(16);
    EXPECT_EQ(array.data(), memory);
    EXPECT_EQ(array[3], 0);
    ByteArrayPool::Clear();
}

}  // namespace
}  // namespace client
