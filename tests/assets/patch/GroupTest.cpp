#include "client/assets/patch/DownloadEntry.h"
#include "client/assets/patch/UpdateCacheManager.h"
#include "engine/core/Errors.h"
#include "tests/assets/AssetWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::StartsWith;
using testing::UnorderedElementsAre;

struct GroupTest : testing::Test {
    sample::ContentServer server;
    AssetWorld world;
    std::vector<std::string> results, progress;

    void SetUp() override {
        for (const char* name : {"a", "b", "c"}) server.Offer({name, 3, 7, std::string(1000, *name)});
        server.Offer({"d", 5, 8, "d"});
        world.StartPatching(server.address() + "/files");
        ASSERT_EQ(world.FetchList(server.address() + "/list"), 5);
        WWWLoader::downloadingMax = 1;  // one download at a time, so that their order can be checked
    }
    void TearDown() override {
        WWWLoader::downloadingMax = 4;
        UpdateManager::isStopDownloadWhenError = false;
    }
    int64_t Download(int group) {
        int count;
        return world.updates->DownloadGroup(
            group, eABLoadPriority::eNormal,
            [&](int done, int all, const std::string& file, int64_t size, float speed) {
                progress.push_back(fmt::format("{}/{} {} {}", done, all, file, size));
                EXPECT_GT(speed, 0);
            },
            [&](const std::string& error, int id, int version) {
                results.push_back(fmt::format("{} {} {}", id, version, error));
            },
            count);
    }
    bool Idle() { return world.downloads->GetDownloadingCount() == 0 && world.downloads->GetWaiting().empty(); }
};

TEST_F(GroupTest, GroupDownloadReportsProgressAndIsRecorded) {
    EXPECT_EQ(Download(7), 3000);
    EXPECT_EQ(Download(8), -1) << "only one group may be downloaded at a time";
    ASSERT_TRUE(world.RunUntil([&] { return progress.size() == 1; }));
    DownloadEntry::Progress now = world.updates->currentDownloadingGroup()->GetProgress();
    EXPECT_EQ(now.downloadedCount, 1);
    EXPECT_EQ(now.totalCount, 3);
    EXPECT_GE(now.downloadedSize, 1000);
    ASSERT_TRUE(world.RunUntil([&] { return !results.empty(); }));
    EXPECT_THAT(progress, ElementsAre("1/3 a 1000", "2/3 b 1000", "3/3 c 1000"));
    EXPECT_THAT(results, ElementsAre("7 3 "));
    EXPECT_EQ(AppDataModel::GetGroupVersion(7), 3);
    EXPECT_EQ(Download(7), 0);
    EXPECT_FALSE(world.updates->IsBusy());
}

TEST_F(GroupTest, GroupFailureIsReportedOnceAndARetryDownloadsTheFailedFileLast) {
    for (bool stop : {false, true}) {
        SCOPED_TRACE(stop);
        UpdateManager::isStopDownloadWhenError = stop;
        results.clear();
        server.SetFaults({.status = 500});
        Download(7);
        ASSERT_TRUE(world.RunUntil([&] { return !results.empty(); }));
        EXPECT_THAT(results, ElementsAre(StartsWith("7 3 a;[WREQ]")));
        EXPECT_EQ(world.downloads->GetWaiting().size(), stop ? 0u : 2u);

        // The remaining downloads of this group fail while the next group runs, which must not be affected.
        int count;
        world.updates->SetDownloadGroup(
            8, eABLoadPriority::eNormal, nullptr, [&](auto&, int, int) { ADD_FAILURE(); }, count);
        ASSERT_TRUE(world.RunUntil([&] { return Idle(); }));
        EXPECT_EQ(results.size(), 1u);
        EXPECT_TRUE(world.updates->IsBusy());
        world.updates->Stop();
    }
    server.SetFaults({});
    progress.clear();
    Download(7);
    ASSERT_TRUE(world.RunUntil([&] { return progress.size() == 3; }));
    EXPECT_THAT(progress, ElementsAre(StartsWith("1/3 b"), StartsWith("2/3 c"), StartsWith("3/3 a")));
}

TEST_F(GroupTest, GroupRetriedAtOnceReportsEachFileOnce) {
    server.SetFaults({.status = 500, .only = "/a"});
    for (size_t attempt : {1, 2}) {
        Download(7);
        ASSERT_TRUE(world.RunUntil([&] { return results.size() == attempt; }));
        server.SetFaults({});
    }
    EXPECT_THAT(progress, ElementsAre(StartsWith("1/3 b"), StartsWith("2/3 c"), StartsWith("3/3 a")));
}

TEST_F(GroupTest, StoppingARetriedGroupStopsItsFailedAttemptToo) {
    server.SetFaults({.status = 500, .only = "/a"});
    Download(7);
    ASSERT_TRUE(world.RunUntil([&] { return results.size() == 1; }));
    Download(7);
    world.updates->Stop();
    EXPECT_THAT(world.downloads->GetWaiting(), IsEmpty());
}

TEST_F(GroupTest, StoppedGroupsDoNotCallBack) {
    Download(7);
    world.Frame(0.01f);
    world.updates->Stop();
    ASSERT_TRUE(world.RunUntil([&] { return Idle(); }));
    EXPECT_THAT(results, IsEmpty());
    EXPECT_EQ(world.updates->GetTotalNeedUpdateFileSize(7).files.size(), 2u)
        << "the file that was being downloaded must be kept";
}

TEST_F(GroupTest, ScriptsCanDefineGroups) {
    int id = UpdateDefines::RUNTIME_GROUPID_BASE - 1;
    world.updates->SetAssetBundleGroup(
        id, {world.updates->GetAssetBundleInfo("d"), world.updates->GetAssetBundleInfo("a")});
    EXPECT_THROW(world.updates->SetAssetBundleGroup(id, {}), DuplicateKey);
    EXPECT_THAT(world.updates->GetAssetbundlesByGroupID(7), ElementsAre("a", "b", "c"))
        << "the listed groups must not change";
    server.SetFaults({.pace = {.pieceSize = 50, .pauseMs = 5}});
    EXPECT_EQ(Download(id), 1001);
    ASSERT_TRUE(world.RunUntil([&] {
        const DownloadEntry* group = world.updates->currentDownloadingGroup();
        const int64_t size = group ? group->GetProgress().downloadedSize : 0;
        return size > 1 && size < 1001;
    })) << "the progress within a file must be reported";
    EXPECT_EQ(world.downloads->GetDownloadProgress(id).size(), 1u);
    ASSERT_TRUE(world.RunUntil([&] { return !results.empty(); }));
    EXPECT_EQ(AppDataModel::GetGroupVersion(id), 5);

    bool isDeleted = false;
    world.updates->DeleteGroup(id, 10, [&] { isDeleted = true; });
    ASSERT_TRUE(world.RunUntil([&] { return isDeleted; }));
    EXPECT_EQ(world.Downloaded("a") + world.Downloaded("d"), "");
    EXPECT_EQ(AppDataModel::GetGroupVersion(id), 0);
    EXPECT_EQ(world.updates->GetTotalNeedUpdateFileSize(id).size, 1001);
}

TEST_F(GroupTest, DeletingAScriptDefinedGroupKeepsTheBaseGroup) {
    server.Offer({"base", 6, UpdateDefines::BASE_GROUP, "base"});
    ASSERT_EQ(world.FetchList(server.address() + "/list"), 6);
    for (int group : {UpdateDefines::BASE_GROUP, 7}) {
        Download(group);
        ASSERT_TRUE(world.RunUntil([&] { return !std::exchange(results, {}).empty(); }));
    }
    const int id = UpdateDefines::RUNTIME_GROUPID_BASE - 1;
    world.updates->SetAssetBundleGroup(
        id, {world.updates->GetAssetBundleInfo("base"), world.updates->GetAssetBundleInfo("a")});
    bool isDeleted = false;
    world.updates->DeleteGroup(id, 10, [&] { isDeleted = true; });
    ASSERT_TRUE(world.RunUntil([&] { return isDeleted; }));
    EXPECT_EQ(world.Downloaded("base"), "base");
    EXPECT_EQ(world.Downloaded("a"), "");
    EXPECT_EQ(AppDataModel::GetGroupVersion(7), 0) << "one of its files is missing";

    server.Offer({"b", 3, UpdateDefines::BASE_GROUP, std::string(1000, 'b')});
    world.FetchList(server.address() + "/list");
    isDeleted = false;
    world.updates->DeleteGroup(7, 10, [&] { isDeleted = true; });
    ASSERT_TRUE(world.RunUntil([&] { return isDeleted; }));
    EXPECT_FALSE(world.updates->IsNeedDownload("b")) << "the newer list has this file in the base group";
    EXPECT_TRUE(world.updates->IsNeedDownload("c"));
}

TEST_F(GroupTest, GroupDeletedDuringItsDownloadIsNotRecordedAsComplete) {
    Download(7);
    ASSERT_TRUE(world.RunUntil([&] { return progress.size() == 1; }));
    world.updates->DeleteGroup(7, 10, nullptr);
    ASSERT_TRUE(world.RunUntil([&] { return !results.empty(); }));
    EXPECT_EQ(world.Downloaded("a"), "");
    EXPECT_EQ(AppDataModel::GetGroupVersion(7), 0);
    results.clear();
    EXPECT_EQ(Download(7), 1000) << "only the missing file must be downloaded";
    ASSERT_TRUE(world.RunUntil([&] { return !results.empty(); }));
    EXPECT_EQ(AppDataModel::GetGroupVersion(7), 3);
}

TEST_F(GroupTest, BackgroundDownloadsReportUnderTheirOwnId) {
    auto& cache = world.updates->sceneObject().AddComponent<UpdateCacheManager>();
    cache.SetDownloadFinishCallback([&](auto& id, auto& error, auto& path, int64_t size) {
        results.push_back(fmt::format("{} {} {}{}", id, path, size, error));
    });
    EXPECT_EQ(cache.DownloadFiles({"a", "d"}, eABLoadPriority::eLow, "A").size, 1001);
    EXPECT_EQ(cache.DownloadFiles({"a"}, eABLoadPriority::eLow, "B").fileCount, 1);
    ASSERT_TRUE(world.RunUntil([&] { return results.size() == 3; }));
    EXPECT_THAT(results, UnorderedElementsAre("A a 1000", "B a 1000", "A d 1"));
    EXPECT_EQ(server.requests().size(), 3u);
    EXPECT_EQ(cache.DownloadFiles({"a"}, eABLoadPriority::eLow, "C").fileCount, 0);
}

TEST_F(GroupTest, GroupAndPackSizesAreCalculated) {
    PackInfoTable& table = world.updates->packInfo;
    EXPECT_TRUE(table.CheckDownloadedAll());
    EXPECT_EQ(table.GetPackSize(1), -1);
    EXPECT_EQ(table.CheckDownloadInPack(1), 0);
    EXPECT_EQ(table.GetPackFileCount(1), std::nullopt);

    table.InitGroupList(std::vector<int>{7, 3, 12, 4096, 7, 4, 20, 9999, 8, 1, 1, 5});
    EXPECT_EQ(table.GetGroupSize(7), 4096);
    table.packs[1] = {.size = 3'000'000'000, .groupInfo = {{7, {4096, 3, 12}}, {8, {5, 1, 1}}}};
    AppDataModel::SetGroupVersion(8, 2);
    AppDataModel::SetVersionJsonByKey("pkg_donwload_size1", 1'000'000'000);
    EXPECT_THAT(table.GetNeedDownloadGroupInPack(1), ElementsAre(7));
    EXPECT_EQ(table.CheckDownloadInPack(1), 2'000'000'000);
    EXPECT_EQ(table.GetPackFileCount(1), std::pair(0, 13));
    EXPECT_THAT(world.updates->GetTotalNeedUpdatePackageSize(1), ElementsAre(7, 3000, 3, 8, 1, 1));
}

TEST_F(GroupTest, ThrowingListenerDoesNotStopAGroupDownload) {
    int count;
    world.updates->DownloadGroup(
        7, eABLoadPriority::eNormal, [](int, int, const std::string&, int64_t, float) { throw Failure("a script's"); },
        [&](const std::string& error, int, int) { results.push_back(error); }, count);
    ASSERT_TRUE(world.RunUntil([&] { return !results.empty(); }));
    EXPECT_THAT(results, ElementsAre(""));
    EXPECT_FALSE(world.updates->IsBusy());
    EXPECT_EQ(world.TakeComplaints().size(), 3u);
}

// While a release is being published, its mirrors have different lists.
TEST(ReleaseTest, ChangingListsDuringAnUpdateLeaveNoPartialRelease) {
    AssetWorld world;
    sample::ContentServer mirror, ahead;
    for (const char* name : {"a", "b"}) {
        world.Ship({name, 1, 0, "old"});
        mirror.Offer({name, 2, 0, "new"});
        ahead.Offer({name, 3, 0, "newest"});
    }
    world.StartPatching(mirror.address() + "/files");
    auto update = [&] {
        EXPECT_EQ(world.FetchList(mirror.address() + "/list"), 2);
        int count;
        std::optional<std::string> result;
        world.updates->DownloadGroup(
            0, eABLoadPriority::eNormal, nullptr, [&](const std::string& error, int, int) { result = error; }, count);
        EXPECT_TRUE(world.RunUntil([&] { return result && world.downloads->GetDownloadingCount() == 0; }));
        return result->empty();
    };
    mirror.SetFaults({.status = 404, .only = "/b"});
    EXPECT_FALSE(update());
    EXPECT_EQ(world.Downloaded("a"), "") << "must wait until the other file is there, too";
    EXPECT_EQ(world.FetchList(ahead.address() + "/list"), 3);
    mirror.SetFaults({});
    EXPECT_TRUE(update());
    EXPECT_EQ(world.Downloaded("a"), "new");
    EXPECT_EQ(world.Downloaded("b"), "new");
}

}  // namespace
}  // namespace client
