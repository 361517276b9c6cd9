/*
 * Checks packing and unpacking of zip archives, directly, through a background worker and through
 * a helper object that first downloads the archive. Results arrive in different ways: as return
 * values, as a code passed to the task, or as events sent by MsgDispatcher. The fixture collects
 * the events, and tests of asynchronous work run frames of the test world until the expected
 * number of results is there. Failures in unpacking are logged as well, and the tests take these
 * complaints and compare them.
 */
#include <gmock/gmock.h>

#include "client/files/Compress.h"
#include "client/files/CrcVerify.h"
#include "client/files/Decompress.h"
#include "client/files/DecompressManager.h"
#include "client/files/FileTypes.h"
#include "client/files/UnZipHelper.h"
#include "client/frame/MsgDispatcher.h"
#include "engine/core/Errors.h"
#include "engine/core/SceneObject.h"
#include "engine/files/Files.h"
#include "engine/files/ZipWriter.h"
#include "tests/WaitUntil.h"
#include "tests/engine/core/TestWorld.h"

namespace client {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;

struct UnzipTest : testing::Test {
    TestWorld world;
    ScratchFolder folder;
    std::vector<std::pair<uint32_t, uint32_t>> progress;
    std::vector<std::pair<int, std::string>> ends;

    UnzipTest() {
        RegisterFileTypes();
        // The listeners capture the fixture, so the destructor releases the dispatcher before the
        // vectors they fill are gone.
        MsgDispatcher::AddEventListener(GlobalEventType::UNZIP_PROGRESS, [this](const MsgDispatcher::Parms& parms) {
            progress.emplace_back(parms[1].As<uint32_t>(), parms[2].As<uint32_t>());
        });
        MsgDispatcher::AddEventListener(GlobalEventType::UNZIP_COMPLETE, [this](const MsgDispatcher::Parms& parms) {
            ends.emplace_back(parms[0].As<int>(), parms[1].As<std::string>());
        });
    }
    ~UnzipTest() { MsgDispatcher::Release(); }
    std::string Path(const std::string& name) { return (folder / name).string(); }
    // Advances the world by one short frame at a time, since the worker and the helper need frames
    // to go on while the test waits.
    template <class Condition>
    bool RunUntil(Condition condition) {
        return WaitUntil(condition, [&] { world.Frame(0.02f); });
    }
};

// Tasks are sent as copies, so the results are collected through a pointer to a vector of the
// test, which must outlive the worker's use of them.
struct TestTask : IDecompressTask {
    std::string file, target;
    std::optional<std::string> md5;
    std::shared_ptr<const Bytes> memory;
    std::vector<int>* results = nullptr;
    bool unpack = true;

    std::string getZipFileName() override { return file; }
    std::string getDestFoldName() override { return target; }
    std::optional<std::string> getFileCRC() override { return md5; }
    bool IsZip() override { return unpack; }
    void OnFinishDecompress(CommonStateCode code) override { results->push_back(static_cast<int>(code)); }
    std::shared_ptr<const Bytes> getMemoryStream() override { return memory; }
};

TEST_F(UnzipTest, PackedFilesUnpackUnchanged) {
    WriteAtomically(folder / "tree/a.txt", std::string(50'000, 'a'));
    WriteAtomically(folder / "tree/in/两.txt", std::string_view("b"));
    fs::create_directories(folder / "tree/empty");
    int64_t size = Compress::Zip(Path("tree/"), Path("a.zip"), 9);
    EXPECT_EQ(size, static_cast<int64_t>(fs::file_size(folder / "a.zip")));
    EXPECT_TRUE(Decompress(true).UnZip(Path("a.zip"), Path("out")));
    EXPECT_EQ(ReadFile(folder / "out/tree/a.txt"), ReadFile(folder / "tree/a.txt"));
    EXPECT_EQ(ReadTextFile(folder / "out/tree/in/两.txt"), "b");
    EXPECT_TRUE(fs::is_directory(folder / "out/tree/empty"));
    while (progress.empty() || progress.back().first != size) MsgDispatcher::Instance().CheckDelay();
    // Progress is counted in bytes of the archive, not of the unpacked files, so both numbers end
    // at the size that Zip returned.
    EXPECT_THAT(progress, ElementsAre(std::pair(uint32_t(size), uint32_t(size))))
        << "only the latest progress must be queued";

    // A missing source is reported in two ways: Zip returns -1, while ZipFile throws.
    EXPECT_EQ(Compress::Zip(Path("none"), Path("b.zip"), 9), -1);
    EXPECT_THROW(Compress::ZipFile(Path("none"), Path("b.zip"), 9), FileNotFound);
}

TEST_F(UnzipTest, EntriesOutsideTheFolderAreRejectedByName) {
    // The names cover a climb at the start, a climb after a normal folder, an absolute path and a
    // backslash. The folder out2 matters because its path begins with that of out, so comparing
    // only the beginning of the text would accept it. The good entry comes first and stays on disk
    // after the failure.
    for (const char* name : {"../outside/x", "a/../../out2/x", "/tmp/x", "..\\x"}) {
        ZipWriter zip;
        zip.Add("good", "good");
        zip.Add(name, "bad");
        EXPECT_FALSE(Decompress(false).UnZip("memory", Path("out"), std::make_shared<Bytes>(zip.Finish())));
        EXPECT_THAT(world.TakeComplaints(), ElementsAre(AllOf(HasSubstr("zip error:"), HasSubstr(name))));
        EXPECT_THAT(FilesBelow(folder.path()), ElementsAre(folder / "out/good"));
    }
}

TEST_F(UnzipTest, WorkerVerifiesAndUnpacksInOrder) {
    ZipWriter zip(0);
    zip.Add("a.txt", std::string(1000, 'x'));
    Bytes good = zip.Finish(), damaged = good;
    // The checksum sent for this archive is computed from the damaged bytes. It therefore matches,
    // and the fault is found only during unpacking, which gives 12 instead of 11.
    damaged[500] ^= 1;
    WriteAtomically(folder / "good.zip", good);
    WriteAtomically(folder / "damaged.zip", damaged);
    std::string md5 = CrcVerify::GenMD5(good), upper = md5;
    for (char& c : upper) c = static_cast<char>(std::toupper(c));

    std::vector<int> results;
    // Each call copies the task and completes the copy. The test can thus go on changing one task
    // between calls, and a field that isn't changed carries over: missing.zip is sent with the
    // checksum of the damaged archive.
    auto send = [&](TestTask task) {
        task.target = Path("out");
        task.results = &results;
        DecompressManager::Instance().SendTask(std::make_shared<TestTask>(task));
    };
    TestTask task;
    task.file = Path("good.zip");
    task.md5 = md5;
    send(task);
    task.md5 = upper;
    send(task);  // The checksum is case-sensitive.
    task.file = Path("damaged.zip");
    task.md5 = CrcVerify::GenMD5(damaged);
    send(task);
    task.file = Path("missing.zip");
    send(task);
    task.md5 = std::nullopt;
    task.unpack = false;
    send(task);  // Without a checksum and without unpacking, the missing file is never read.
    task.unpack = true;
    task.file = Path(std::string(300, 'x'));  // This name is too long for a file.
    send(task);
    TestTask inMemory;
    inMemory.memory = std::make_shared<Bytes>(good);
    inMemory.md5 = md5;
    send(inMemory);
    EXPECT_TRUE(RunUntil([&] { return results.size() == 7; }));
    // The codes stand in the order of sending: 0 for success, 11 when the checksum can't be
    // confirmed, including for a missing file, and 12 when unpacking fails. One failed task
    // doesn't stop those after it. Of the four failures only two are logged.
    EXPECT_THAT(results, ElementsAre(0, 11, 12, 11, 0, 12, 0));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("zip error:"), HasSubstr("is not exist")));

    send(inMemory);  // This starts a new worker, since the first has ended.
    EXPECT_TRUE(RunUntil([&] { return results.size() == 8; }));
}

TEST_F(UnzipTest, HelperDownloadsUnpacksReportsAndIsDestroyed) {
    ZipWriter zip;
    zip.Add("a.txt", "a");
    // The space in the name shows that a file URL is accepted with the space left as it is.
    zip.WriteTo(folder / "a b.zip");
    std::string url = "file://" + Path("a b.zip");
    UnZipHelper::Create(url, Path("out"));
    EXPECT_TRUE(RunUntil([&] { return ends.size() == 1; }));
    EXPECT_EQ(ends[0], std::pair(5, url));
    EXPECT_EQ(ReadTextFile(folder / "out/a.txt"), "a");
    // The helper's object may still exist when its event arrives, so one more frame is run before
    // it has to be gone.
    world.Frame(0.02f);
    EXPECT_EQ(SceneObject::Find("UnZipHelper@" + url), nullptr);

    UnZipHelper::Create("file:///none.zip", Path("out"));
    EXPECT_TRUE(RunUntil([&] { return ends.size() == 2; }));
    // A failed download also ends with an event, so a listener gets an answer in both cases: 5
    // after success and 3 here.
    EXPECT_EQ(ends[1].first, 3);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(testing::StartsWith("Unzip Error")));
}

}  // namespace client
