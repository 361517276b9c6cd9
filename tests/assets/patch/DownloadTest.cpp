/*
 * Checks the file downloader against a real local server that can cut, slow down or spoil its
 * answers. Start offers files and fetches their list, Ask queues a download by path, and Note
 * records the outcome in answers while the test runs frames. A path followed by a bare colon means
 * success. Several tests change static settings of the downloader and put them back, since these
 * outlast the fixture.
 */
#include "client/assets/patch/KilnWebRequestFileDownloader.h"
#include "engine/core/Lists.h"
#include "tests/assets/AssetWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// The server is declared before the world and therefore destroyed after it, so it is still there
// while the world shuts down.
struct DownloadTest : testing::Test {
    sample::ContentServer server;
    AssetWorld world;
    std::vector<std::string> answers;  // the result of each request, as "path:error"

    // The files must be offered before the list is fetched, because Ask looks them up in that
    // list.
    void Start(std::vector<sample::ContentServer::File> files) {
        for (auto& file : files) server.Offer(file);
        world.StartPatching(server.address() + "/files");
        ASSERT_GT(world.FetchList(server.address() + "/list"), 0);
    }
    WWWLoader::Callback Note(std::string who = "") {
        return [this, who](const AssetBundleInfo& info, const std::string& error) {
            answers.push_back(who + info.filePath + ":" + error);
        };
    }
    // Looks the file up anew on each call, so a request made after a newer list carries the newer
    // version.
    void Ask(const std::string& path, eABLoadPriority priority = eABLoadPriority::eNormal, std::string who = "") {
        world.downloads->StartDownload(world.updates->GetAssetBundleInfo(path), priority, true, Note(who));
    }
};

TEST_F(DownloadTest, EveryFaultIsReportedOnceAndTheNextTrySucceeds) {
    std::string fresh(50'000, 'n');
    // As 7 is odd, the pattern repeats after 256 bytes and not sooner. A part joined at a wrong
    // place therefore shows, unless it is off by a multiple of 256.
    for (size_t i = 0; i < fresh.size(); ++i) fresh[i] = char(i * 7);
    Start({{"a/big.ab", 2, 0, fresh}});
    fs::path target = WritableBundlePath("a/big.ab");
    // The case with one byte every 20 ms receives at most 50 bytes a second and is never silent
    // for long, so it has to be ended for being too slow rather than for stalling.
    KilnWebRequestFileDownloader::stallTimeout = 1;
    struct Case {
        const char* what;
        sample::ContentServer::Faults faults;
        bool resume;
        const char* error;
    };
    for (Case c : std::initializer_list<Case>{
             {"cut off", {.pace = {.cutAfter = 20'000}}, false, "ConnectionError"},
             {"cut off, then the rest is asked for", {.pace = {.cutAfter = 20'000}}, true, "ConnectionError"},
             {"stalls", {.pace = {.stallAfter = 20'000}}, false, "nothing received for 1 s"},
             {"sends a byte now and then", {.pace = {.pieceSize = 1, .pauseMs = 20}}, false, "bytes received in 1 s"},
             {"answers with an error", {.status = 503}, false, "HTTP status 503"},
             {"spoiled", {.spoilFiles = true}, false, "crc error"},
             {"spoiled, and resuming", {.spoilFiles = true}, true, "crc error"}}) {
        // A server that ignores ranges sends the whole file when asked for the rest, and the
        // result must still be right.
        for (bool ignoresRange : {false, true}) {
            SCOPED_TRACE(fmt::format("{}, {}", c.what, ignoresRange ? "ranges ignored" : "ranges served"));
            // Stands for an older version on disk, which a failed download must leave untouched.
            WriteAtomically(target, std::string_view("old"));
            WWWLoader::supportDownloadResume = c.resume;
            answers.clear();
            server.SetFaults(c.faults);
            Ask("a/big.ab");
            ASSERT_TRUE(world.RunUntil([&] { return !answers.empty(); }));
            // These extra frames would reveal a second report of the same fault.
            world.Frames(3);
            EXPECT_THAT(answers, ElementsAre(HasSubstr(c.error)));
            EXPECT_EQ(ReadTextFile(target), "old");
            EXPECT_TRUE(world.updates->IsNeedDownload("a/big.ab"));

            // Replaces the fault of this case, so the retry meets a working server.
            server.SetFaults({.ignoreRange = ignoresRange});
            Ask("a/big.ab");
            ASSERT_TRUE(world.RunUntil([&] { return answers.size() == 2; }));
            EXPECT_EQ(answers[1], "a/big.ab:");
            EXPECT_TRUE(AsText(ReadFile(target)) == fresh);
            bool asked = server.requests().back().headers.contains("range");
            // A range is expected just for the cut-off case with resuming. The spoiled case with
            // resuming has no cut, and its bad content must be dropped instead of continued.
            EXPECT_EQ(asked, c.resume && c.faults.pace.cutAfter > 0);
            EXPECT_EQ(FilesBelow(target.parent_path()).size(), 1u) << "no temporary file must be left";
            // Without its version record the file counts as missing again, so the next round
            // downloads it afresh.
            world.updates->RemoveLocalVersionFileRecord("a/big.ab");
            world.TakeComplaints();
        }
    }
    WWWLoader::supportDownloadResume = true;
}

// This test leaves the client's download settings at their defaults.
TEST_F(DownloadTest, LargeFileArrivesOverAConnectionThatKeepsBreaking) {
    std::string large(100'000, 'n');
    for (size_t i = 0; i < large.size(); ++i) large[i] = char(i * 7);
    Start({{"big.ab", 2, 0, large}});
    // Each try gets 30,000 bytes further, so three tries leave 90,000 of 100,000 in place. The
    // fourth starts at 0.9, which is the least progress accepted below.
    server.SetFaults({.pace = {.cutAfter = 30'000}});
    for (size_t tries = 1; tries <= 3; ++tries) {
        Ask("big.ab");
        ASSERT_TRUE(world.RunUntil([&] {
            EXPECT_LT(world.downloads->GetProgress("big.ab"), 0.95f) << "a broken download isn't complete";
            return answers.size() == tries;
        }));
    }
    // The remaining 10,000 bytes come in 20 pieces with pauses of 10 ms, which leaves time to
    // observe the progress on the way.
    server.SetFaults({.pace = {.pieceSize = 500, .pauseMs = 10}});
    Ask("big.ab");
    float least = 1;
    ASSERT_TRUE(world.RunUntil([&] {
        // Zero is skipped, since it is also what may be seen before the download reports anything.
        if (const float now = world.downloads->GetProgress("big.ab"); now > 0) least = std::min(least, now);
        return answers.size() == 4;
    }));
    EXPECT_GE(least, 0.9f) << "the progress must not restart";
    EXPECT_EQ(answers.back(), "big.ab:");
    EXPECT_TRUE(world.Downloaded("big.ab") == large);
}

TEST_F(DownloadTest, PartialFileWithForeignContentIsDownloadedAfresh) {
    const std::string page = "<html>Room number, please</html>";
    Start({{"big.ab", 2, 0, std::string(1000, 'n')}});
    const AssetBundleInfoPtr info = world.updates->GetAssetBundleInfo("big.ab");
    // Puts the page where an interrupted download would have left its part. The path depends on
    // the target and its checksum, so this is the file a resumed download would continue. The
    // caller must see a single success.
    WriteAtomically(KilnWebRequestFileDownloader::TemporaryPath(info->writableFilePath(), info->crc), page);
    Ask("big.ab");
    ASSERT_TRUE(world.RunUntil([&] { return !answers.empty(); }));
    EXPECT_THAT(answers, ElementsAre("big.ab:"));
}

TEST_F(DownloadTest, FourDownloadsRunByPriorityAndDuplicatesAreShared) {
    std::vector<sample::ContentServer::File> files;
    // The third value is 1 for a, c and e and 0 for b, d and f, as the code of 'a' is 97.
    for (char name = 'a'; name <= 'f'; ++name) files.push_back({std::string(1, name), 1, name % 2, "x"});
    Start(files);
    server.SetFaults({.pace = {.pieceSize = 1, .pauseMs = 60}});
    for (auto& file : files) Ask(file.path);
    // Joins the queued request for f and raises it to the front, while the next line moves b
    // behind the others. With four slots this gives f, a, c, d and leaves b and e waiting.
    Ask("f", eABLoadPriority::eHigh, "again ");
    Ask("b", eABLoadPriority::eLow, "late ");
    EXPECT_EQ(world.downloads->GetWaiting().size(), 6u);
    world.Frame(0.01f);
    EXPECT_THAT(world.downloads->GetDownloading(), ElementsAre("f", "a", "c", "d"));
    // Of the four running files, a and c were offered with the value 1.
    EXPECT_EQ(world.downloads->GetDownloadProgress(1).size(), 2u);
    EXPECT_EQ(world.downloads->GetDownloadProgress().size(), 4u);
    // Six requests and two repeats make eight answers, although each file is fetched once.
    ASSERT_TRUE(world.RunUntil([&] { return answers.size() == 8; }));
    EXPECT_EQ(server.requests().size(), 7u) << "expected one request for the list and one per file";
    EXPECT_LT(IndexOf(answers, std::string("f:")), IndexOf(answers, std::string("again f:")));
    EXPECT_THAT(world.downloads->GetDownloadProgress(), IsEmpty());
}

TEST_F(DownloadTest, CancelWithdrawsOnlyDownloadsThatHaveNotStarted) {
    Start({{"a", 1, 0, "x"}, {"b", 1, 0, "x"}});
    // The same callback object goes to StartDownload and Cancel, because it tells apart the
    // requests that share a file.
    WWWLoader::Callback first = Note("first "), second = Note("second ");
    AssetBundleInfoPtr a = world.updates->GetAssetBundleInfo("a"), b = world.updates->GetAssetBundleInfo("b");
    world.downloads->StartDownload(a, eABLoadPriority::eHigh, true, first);
    world.downloads->StartDownload(a, eABLoadPriority::eHigh, true, second);
    world.downloads->StartDownload(b, eABLoadPriority::eHigh, true, first);
    world.downloads->Cancel(*b, first);
    // The second request still wants a, so a stays in the queue. b had a single request and is
    // gone.
    world.downloads->Cancel(*a, first);
    EXPECT_THAT(world.downloads->GetWaiting(), ElementsAre("a"));
    world.Frame(0.01f);
    // Too late to stop the transfer, but the callback must still be dropped, so answers stays
    // empty.
    world.downloads->Cancel(*a, second);
    EXPECT_THAT(world.downloads->GetDownloading(), ElementsAre("a"));
    ASSERT_TRUE(world.RunUntil([&] { return world.downloads->GetDownloadingCount() == 0; }));
    EXPECT_THAT(answers, IsEmpty());
    EXPECT_EQ(world.updates->GetLocalFileVersion("a"), 1) << "a running download must be finished and recorded";
    EXPECT_EQ(world.updates->GetLocalFileVersion("b"), std::nullopt);
}

TEST_F(DownloadTest, PendingDownloadsSwitchToTheVersionOfANewerList) {
    Start({{"runs.ab", 1, 0, std::string(3000, 'o')},
           {"waits.ab", 1, 0, "old"},
           {"stays.ab", 1, 0, std::string(3000, 's')}});
    // Three slots are taken by the picture, runs.ab and stays.ab, which keeps waits.ab in the
    // queue until the newer list is there.
    WWWLoader::downloadingMax = 3;
    server.SetFaults({.pace = {.pieceSize = 100, .pauseMs = 20}});
    // Has its own address and isn't in the list by this name, so a newer list must not affect it.
    world.downloads->StartDownload(AssetBundleInfo::Create("picture.png", 0, 0, server.address() + "/files/1/stays.ab"),
                                   eABLoadPriority::eHigh, true, Note());
    for (const char* path : {"runs.ab", "stays.ab", "waits.ab"}) Ask(path);
    ASSERT_TRUE(world.RunUntil([&] {
        const auto running = world.downloads->GetDownloadProgress();
        // Waits until all three have received something, so that the new list arrives in the
        // middle of their transfers.
        return running.size() == 3 && std::ranges::all_of(running, [](auto& file) { return file.progress > 0; });
    }));
    server.SetFaults({});
    server.Offer({"runs.ab", 2, 0, "new"});
    server.Offer({"waits.ab", 2, 0, "new"});
    ASSERT_EQ(world.FetchList(server.address() + "/list"), 2);
    EXPECT_THAT(world.downloads->GetDownloading(), ElementsAre("picture.png", "runs.ab", "stays.ab"));
    // This request already carries version 2 and must be answered together with the one that began
    // with version 1.
    Ask("runs.ab", eABLoadPriority::eNormal, "late ");
    ASSERT_TRUE(world.RunUntil([&] { return answers.size() == 5; }));
    EXPECT_THAT(answers,
                testing::UnorderedElementsAre("picture.png:", "runs.ab:", "late runs.ab:", "waits.ab:", "stays.ab:"));
    for (const char* path : {"runs.ab", "waits.ab"}) {
        EXPECT_EQ(world.Downloaded(path), "new");
        EXPECT_EQ(world.updates->GetLocalFileVersion(path), 2);
    }
    for (const char* path : {"stays.ab", "picture.png"}) EXPECT_EQ(world.Downloaded(path), std::string(3000, 's'));
    WWWLoader::downloadingMax = 4;
}

TEST_F(DownloadTest, DownloadsStartWhileTheGameIsPaused) {
    Start({{"a", 1, 0, "x"}});
    WWWLoader::downloadTimeCheckInterval = 0.05f;
    // Game time stands still from here on, so the check interval has to elapse independently of
    // the time scale.
    Time::SetScale(0);
    Ask("a");
    EXPECT_TRUE(world.RunUntil([&] { return !answers.empty(); }));
    Time::SetScale(1);
}

TEST_F(DownloadTest, DownloadReplacesFoldersAndDoesNotWriteThroughLinks) {
    Start({{"ui/a.ab", 1, 0, "bundle"}});
    const fs::path target = WritableBundlePath("ui/a.ab"), letter = world.folder / "letter";
    const AssetBundleInfoPtr info = world.updates->GetAssetBundleInfo("ui/a.ab");
    // The name under which the download is written before it is complete. The "aside" cases put an
    // obstacle there.
    const fs::path half = KilnWebRequestFileDownloader::TemporaryPath(target, info->crc);
    for (bool resume : {false, true}) {
        WWWLoader::supportDownloadResume = resume;
        for (const char* there : {"folder", "folder aside", "link aside", "file instead of its folder"}) {
            SCOPED_TRACE(there);
            // Removes whatever the previous round left, even when the parent is a plain file.
            fs::remove_all(target.parent_path());
            WriteAtomically(letter, std::string_view("dear"));
            if (there == std::string_view("folder")) fs::create_directories(target / "deep");
            if (there == std::string_view("folder aside")) fs::create_directories(half / "deep");
            if (there == std::string_view("file instead of its folder"))
                WriteAtomically(target.parent_path(), std::string_view("x"));
            if (there == std::string_view("link aside")) {
                fs::create_directories(target.parent_path());
                // Writing through this link would change the letter, which is checked after the
                // download.
                fs::create_symlink(letter, half);
            }
            answers.clear();
            Ask("ui/a.ab");
            ASSERT_TRUE(world.RunUntil([&] { return !answers.empty(); }));
            EXPECT_THAT(answers, ElementsAre("ui/a.ab:"));
            EXPECT_EQ(world.Downloaded("ui/a.ab"), "bundle");
            EXPECT_EQ(ReadTextFile(letter), "dear");
            world.updates->RemoveLocalVersionFileRecord("ui/a.ab");
        }
    }
    WWWLoader::supportDownloadResume = true;
}

TEST_F(DownloadTest, NoDownloadStartsForPresentFilesOrWhileDownloadsAreDisabled) {
    Start({{"a", 1, 0, "x"}, {"b", 1, 0, "x"}, {"c", 1, 0, "x"}});
    // Records a as present without downloading it. Asking for it must then succeed at once, with a
    // complaint.
    world.updates->UpdateLocalFileVersion(*world.updates->GetAssetBundleInfo("a"));
    Ask("a");
    Ask("c");
    WWWLoader::enableDownload = false;
    Ask("b");
    Ask("c");
    // Switched on again before any frame has run. b keeps its refusal, which must have been
    // decided when it was asked for, while the second request for c joins the earlier one.
    WWWLoader::enableDownload = true;
    ASSERT_TRUE(world.RunUntil([&] { return answers.size() == 4; }));
    EXPECT_THAT(answers, ElementsAre("a:", "b:[FDL] downloads are switched off", "c:", "c:"))
        << "c had been requested before downloads were disabled";
    EXPECT_THAT(world.TakeComplaints(),
                ElementsAre(HasSubstr("AssetBundle Is already Downloaded a fileLoc=eWritablePath")));

    // This picture has an address of its own and isn't in the file list.
    auto request = world.downloads->StartDownloadAssetbundle(
        AssetBundleInfo::Create("pictures/b.png", 0, 0, server.address() + "/files/1/b"), eABLoadPriority::eLow, false);
    ASSERT_TRUE(world.RunUntil([&] { return request->isDone(); }));
    EXPECT_EQ(request->error, "");
    EXPECT_EQ(world.Downloaded("pictures/b.png"), "x");
    request = world.downloads->StartDownloadAssetbundle(
        AssetBundleInfo::Create("../b.png", 0, 0, server.address() + "/files/1/b"), eABLoadPriority::eLow, false);
    // The same address worked just before, so it is the target path, leading out of the folder,
    // that must cause the error.
    ASSERT_TRUE(world.RunUntil([&] { return request->isDone(); }));
    EXPECT_THAT(request->error, HasSubstr("../b.png"));
}

}  // namespace
}  // namespace client
