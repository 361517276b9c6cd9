#include "client/assets/patch/UpdateManager.h"

#include "client/assets/patch/HalfDownloads.h"
#include "client/assets/patch/LatestList.h"
#include "tests/FullDisk.h"
#include "tests/assets/AssetWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

TEST(UpdateManager, UpToDateCopyOfAFileIsLocated) {
    struct Case {
        int local, builtIn, server;  // the file's version in each place; 0 if it doesn't exist there
        eFileLocation location;
        bool download;
    };
    using enum eFileLocation;
    for (Case c : std::initializer_list<Case>{{5, 7, 7, eStreamingAsset, false},
                                              {7, 5, 8, eRemoteServer, true},
                                              {7, 5, 7, eWritablePath, false},
                                              {7, 7, 7, eWritablePath, false},
                                              {0, 0, 1, eRemoteServer, true},
                                              {3, 0, 3, eWritablePath, false},
                                              {0, 4, 4, eStreamingAsset, false},
                                              {0, 4, 5, eRemoteServer, true},
                                              {3, 4, 0, eNone, false}}) {
        SCOPED_TRACE(fmt::format("local {} built-in {} server {}", c.local, c.builtIn, c.server));
        AssetWorld world;
        sample::ContentServer server;
        server.Offer({"other.ab", 9});
        if (c.builtIn) world.Ship({"a.ab", c.builtIn});
        if (c.server) server.Offer({"a.ab", c.server});
        world.StartPatching(server.address() + "/files");
        ASSERT_EQ(world.FetchList(server.address() + "/list"), 9);
        if (c.local) world.updates->UpdateLocalFileVersion(AssetWorld::Describe({"a.ab", c.local}));

        eFileLocation location;
        AssetBundleInfoPtr info;
        EXPECT_EQ(world.updates->CheckDownload("a.ab", location, info), c.download);
        EXPECT_EQ(location, c.location) << NameOf(location);
        if (c.server)
            EXPECT_EQ(info->version, c.server);
        else
            EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("no file found in serverlist:a.ab")));
    }
}

TEST(UpdateManager, OnlyACompleteFileListIsAccepted) {
    sample::ContentServer server;
    server.Offer({"a.ab", 3, 0, std::string(100, 'a')});
    AssetWorld world;
    world.Ship({"a.ab", 2});
    world.StartPatching(server.address() + "/files/");
    EXPECT_EQ(AppDataModel::GetVersionJsonByKey("INSTALL_FLAG"), 1) << "there is no list from the server yet";
    std::string list = server.address() + "/list", kept = UpdateManager::AbsoluteServerABInfoFileExternal();

    server.SetFaults({.pace = {.cutAfter = 20}});
    EXPECT_EQ(world.FetchList(list), -1);
    server.SetFaults({.status = 404});
    EXPECT_EQ(world.FetchList(list), -1);
    server.SetFaults({});
    EXPECT_EQ(world.FetchList(list, std::string(32, '0')), -1);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("ServerAssetBundleListCrc Miss Match = 0000")));
    EXPECT_EQ(world.FetchList(server.address() + "/information"), -1) << "this file isn't a list";
    EXPECT_EQ(world.updates->GetAssetBundleInfo("a.ab")->version, 2);
    EXPECT_FALSE(fs::exists(kept));

    EXPECT_EQ(world.FetchList(list), 3);
    EXPECT_EQ(world.updates->GetAssetBundleInfo("a.ab")->version, 3);
    EXPECT_EQ(world.FetchList(list, Md5OfFile(kept)), 3) << "the stored list must be unchanged";
    EXPECT_EQ(world.updates->GetDownloadURL("a.ab"), server.address() + "/files/3/a.ab");

    // The next start uses the stored list, or the shipped one if that is damaged.
    world.StartPatching("x");
    EXPECT_EQ(world.updates->GetAssetBundleInfo("a.ab")->version, 3);
    WriteAtomically(kept, std::string_view("rubbish"));
    world.StartPatching("x");
    EXPECT_EQ(world.updates->GetAssetBundleInfo("a.ab")->version, 2);
    EXPECT_EQ(world.TakeComplaints().size(), 2u);
    EXPECT_FALSE(fs::exists(kept));
}

TEST(UpdateManager, InterruptedFileListIsContinuedAndDownloadedOnce) {
    sample::ContentServer server;
    for (int i = 0; i < 30; ++i) server.Offer({fmt::format("{}.ab", i), 2, 0, "x"});
    AssetWorld world;
    world.Ship({"a.ab", 1});
    world.StartPatching(server.address() + "/files");
    const std::string list = server.address() + "/list", kept = UpdateManager::AbsoluteServerABInfoFileExternal();
    ASSERT_EQ(world.FetchList(list), 2);
    const std::string md5 = Md5OfFile(kept);

    constexpr int piece = 100;
    server.SetFaults({.pace = {.cutAfter = piece}});
    int attempts = 1;
    while (world.FetchList(list, md5) < 0 && attempts < 100) ++attempts;
    EXPECT_EQ(attempts, (int(fs::file_size(kept)) + piece - 1) / piece);
    server.SetFaults({.status = 503});
    EXPECT_EQ(world.FetchList(list, md5), 2) << "the list is on the device already";

    server.SetFaults({});
    for (const size_t length : {fs::file_size(kept) / 2, fs::file_size(kept), fs::file_size(kept) * 2}) {
        const std::vector<fs::path> latest = FilesBelow(kept + ".latest");
        ASSERT_EQ(latest.size(), 1u) << "outdated lists must be removed";
        WriteAtomically(latest[0], std::string(length, '?'));
        EXPECT_EQ(world.FetchList(list, md5), 2) << "a damaged part must not prevent the download";
    }
    {
        const LatestList another(md5);
        another.Clear();
        EXPECT_EQ(world.FetchList(list, md5), 2) << "another client is downloading the same list";
        EXPECT_TRUE(another.Read().empty());
    }
    EXPECT_EQ(world.FetchList(list, std::string(32, '0')), -1);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("ServerAssetBundleListCrc Miss Match = 0000")));
}

TEST(UpdateManager, StartFailsWithAnErrorWithoutTheShippedList) {
    AssetWorld world;
    SequenceHandle start = world.updates->StartSequence(world.updates->Initialize());
    ASSERT_TRUE(world.RunUntil([&] { return start.isDone(); }));
    std::vector<std::string> complaints = world.TakeComplaints();
    ASSERT_FALSE(complaints.empty());
    EXPECT_THAT(complaints.back(), HasSubstr("ReadResourceInfoListInternal error-> file://"));
}

TEST(UpdateManager, FilesAreDeletedAfterTheirRecords) {
    AssetWorld world;
    for (int i = 0; i < 6; ++i) world.Ship({fmt::format("g{}/{}.ab", i % 2, i), 1, i % 2, "shipped"});
    world.StartPatching("");
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("SetCDNBaseURL input url is empty redirect to")));
    auto download = [&](const std::string& path, int group) {
        WriteAtomically(WritableBundlePath(path), std::string_view("new"));
        world.updates->UpdateLocalFileVersion(AssetWorld::Describe({path, 2, group}));
    };
    for (int i = 0; i < 6; ++i) download(fmt::format("g{}/{}.ab", i % 2, i), i % 2);
    download("gone.ab", 5);  // The server doesn't offer this file any more.
    auto table = [] {
        LocalVersionTable read;
        LoadLocalVersionFile(UpdateManager::AbsoluteLocalABInfoFile(), read);
        return read;
    };

    bool done = false;
    world.updates->DeleteGroup(1, 1, [&] { done = true; });
    EXPECT_EQ(table().size(), 3u) << "the records must be removed before the first file";
    EXPECT_EQ(world.Downloaded("g1/5.ab"), "new") << "only two files may be deleted per frame";
    ASSERT_TRUE(world.RunUntil([&] { return done; }));
    for (const char* path : {"g1/1.ab", "g1/3.ab", "g1/5.ab", "gone.ab"}) EXPECT_EQ(world.Downloaded(path), "") << path;
    EXPECT_EQ(world.Downloaded("g0/4.ab"), "new");

    done = false;
    world.updates->DeleteAll(0, [&] { done = true; });
    EXPECT_TRUE(table().empty());
    download("g0/4.ab", 0);  // This file is downloaded again while the others are being deleted.
    ASSERT_TRUE(world.RunUntil([&] { return done; }));
    EXPECT_EQ(world.Downloaded("g0/2.ab"), "");
    EXPECT_EQ(world.Downloaded("g0/4.ab"), "new");
}

TEST(UpdateManager, NewlyDownloadedFileIsNotDeleted) {
    AssetWorld world;
    world.StartPatching("file://" + (world.folder / "files").string());
    // Becomes true when the test catches the moment after the worker has moved the file and before the main thread has
    // recorded it.
    bool caught = false;
    for (int version = 1; version < 50 && !caught; ++version) {
        const sample::ContentServer::File file{"a.ab", version, 1, std::to_string(version)};
        WriteAtomically(world.folder / fmt::format("files/{}/a.ab", version), file.bytes);
        auto info = std::make_shared<AssetBundleInfo>(AssetWorld::Describe(file));
        bool done = false;
        auto recorded = [&] { return world.updates->GetLocalFileVersion("a.ab") == version; };
        world.downloads->StartDownload(info, eABLoadPriority::eNormal, true, [&](auto&, auto&) { done = true; });
        ASSERT_TRUE(world.RunUntil([&] { return world.Downloaded("a.ab") == file.bytes || done; }));
        caught = version > 1 && !recorded();
        if (caught) world.updates->DeleteAll(0, nullptr);
        ASSERT_TRUE(world.RunUntil([&] { return done; }));
        EXPECT_TRUE(recorded());
        EXPECT_EQ(world.Downloaded("a.ab"), file.bytes);
    }
    EXPECT_TRUE(caught);
    world.TakeComplaints();
}

TEST(UpdateManager, ReinstallRestoresTheShippedContent) {
    AssetWorld world;
    AppDataModel::SetAppConfig(PropertiesReader::Load("version: 17"));
    world.Ship({"base.ab", 1, 0, "shipped"});
    world.Ship({"map.ab", 1, 4, "shipped"});
    world.StartPatching("x");
    for (const char* path : {"base.ab", "map.ab"}) {
        WriteAtomically(WritableBundlePath(path), std::string_view("new"));
        world.updates->UpdateLocalFileVersion(AssetWorld::Describe({path, 2, path[0] == 'b' ? 0 : 4}));
    }
    bool done = false;
    world.updates->ReInstall(1, [&] { done = true; });
    ASSERT_TRUE(world.RunUntil([&] { return done; }));
    FileAssetInfo info;
    EXPECT_EQ(world.updates->GetLocalFile("base.ab", info), eFileLocation::eStreamingAsset);
    EXPECT_EQ(world.updates->GetLocalFile("map.ab", info), eFileLocation::eStreamingAsset);
    EXPECT_EQ(world.Downloaded("map.ab"), "new") << "must be kept, because a later release may contain it again";
    EXPECT_EQ(world.Downloaded("base.ab"), "");
    EXPECT_EQ(AppDataModel::GetResourceVersion(), 17);
    EXPECT_TRUE(fs::exists(UpdateManager::AbsoluteServerABInfoFileExternal()));

    // This manager installs the content before it has read its table of local files.
    UpdateManager& installs = SceneObject::Create("install").AddComponent<UpdateManager>();
    done = false;
    installs.ReInstall(1, [&] { done = true; });
    ASSERT_TRUE(world.RunUntil([&] { return done; }));
    EXPECT_EQ(installs.GetLocalFileVersion("map.ab"), 2);
}

TEST(UpdateManager, PartialDownloadsOfOlderVersionsAreDeleted) {
    sample::ContentServer server;
    AssetWorld world;
    const sample::ContentServer::File old{"ui/a.ab", 3, 0, std::string(1000, 'o')},
        kept{"b.ab", 3, 0, std::string(900, 'k')};
    server.Offer(old);
    server.Offer(kept);
    world.StartPatching(server.address() + "/files");
    ASSERT_EQ(world.FetchList(server.address() + "/list"), 3);
    server.SetFaults({.pace = {.cutAfter = 100}});
    int answers = 0;
    for (const char* path : {"ui/a.ab", "b.ab"})
        world.downloads->StartDownload(world.updates->GetAssetBundleInfo(path), eABLoadPriority::eNormal, true,
                                       [&](auto&, const std::string&) { ++answers; });
    ASSERT_TRUE(world.RunUntil([&] { return answers == 2; }));
    auto half = [](const sample::ContentServer::File& file) {
        return fmt::format("{}-{}", file.path.substr(0, file.path.size() - 3), AssetWorld::Describe(file).crc);
    };
    ASSERT_EQ(world.Downloaded(half(old)).size(), 100u);

    const fs::path folder = GamePath::writableAssetBundlePath, outside = world.folder / "photos";
    WriteAtomically(outside / "holiday-2023", std::string_view("sea"));
    WriteAtomically(folder / "ui/a-12", std::string_view("mine"));
    fs::create_directory_symlink(outside, folder / "photos");
    server.SetFaults({});
    server.Offer({"ui/a.ab", 4, 0, "new"});
    for (bool isRecordDamaged : {false, true}) {
        if (isRecordDamaged) WriteAtomically(folder / "begunDownloads.txt", "12 ../photos/holiday.ab\n-\nx y\n12\n\n");
        world.StartPatching(server.address() + "/files");  // The next start must still know of the partial downloads.
        ASSERT_EQ(world.FetchList(server.address() + "/list"), 4);
        EXPECT_EQ(world.Downloaded(half(old)), "");
        EXPECT_EQ(world.Downloaded(half(kept)).size(), 100u) << "must continue with the downloaded part";
        EXPECT_EQ(world.Downloaded("ui/a-12"), "mine");
        EXPECT_EQ(ReadTextFile(outside / "holiday-2023"), "sea");
    }
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("../photos/holiday.ab"))) << "must be reported once";
}

TEST(UpdateManager, UnrecordedPartialDownloadsAreDeletedButNoSimilarFiles) {
    for (bool beginsAnother : {false, true}) {  // whether another download begins before the first file list arrives
        SCOPED_TRACE(beginsAnother);
        sample::ContentServer server;
        server.Offer({"ui/a.ab", 3, 0, "new"});
        AssetWorld world;
        world.Ship({"ui/a.ab", 1, 0, "old"});
        world.StartPatching(server.address() + "/files");
        const fs::path folder = GamePath::writableAssetBundlePath;
        const std::string archive = "PK\3\4 and so on";
        WriteAtomically(folder / "ui/a-1234567890", archive);
        const std::vector<std::pair<const char*, std::string>> others{{"ui/a-20231224", archive},
                                                                      {"ui/a-9876543210", archive},
                                                                      {"ui/a-123456789", "dear diary"},
                                                                      {"ui/mine-1234567890", archive}};
        for (auto& [name, content] : others) WriteAtomically(folder / name, content);
        fs::create_symlink("mine-1234567890", folder / "ui/a-1111111111");
        if (beginsAnother) HalfDownloads::NoteBegun({AssetWorld::Describe({"ui/b.ab", 1, 0, "b"})});
        ASSERT_EQ(world.FetchList(server.address() + "/list"), 3);
        EXPECT_FALSE(fs::exists(folder / "ui/a-1234567890"));
        for (auto& [name, content] : others) EXPECT_EQ(world.Downloaded(name), content);
        EXPECT_TRUE(fs::is_symlink(folder / "ui/a-1111111111"));
    }
}

static Sequence Start(UpdateManager* updates, bool* isUp) {
    co_await updates->Initialize();
    *isUp = true;
}

TEST(UpdateManager, StartSucceedsWithAFullDiskOrAFolderInPlaceOfAFile) {
    sample::ContentServer server;
    server.Offer({"a.ab", 3, 0, "new"});
    AssetWorld world;
    world.Ship({"a.ab", 2, 0, "shipped"});
    world.StartPatching(server.address() + "/files");
    const fs::path table = UpdateManager::AbsoluteLocalABInfoFile(),
                   list = UpdateManager::AbsoluteServerABInfoFileExternal();
    WriteAtomically(table, std::string_view("rubbish"));
    {
        const FullDisk full;
        bool isUp = false;
        RunSequence(Start(world.updates, &isUp));
        EXPECT_TRUE(world.RunUntil([&] { return isUp; }, 5));
        bool isDeleted = false;
        world.updates->DeleteAll(1, [&] { isDeleted = true; });
        EXPECT_TRUE(world.RunUntil([&] { return isDeleted; }, 5))
            << "files must be deleted even on a full disk, to make room";
    }
    EXPECT_THAT(world.TakeComplaints(), testing::Contains(HasSubstr("File too large")));

    for (const fs::path& file : {table, list}) {
        fs::remove(file);
        fs::create_directories(file / "with something in it");
    }
    world.StartPatching(server.address() + "/files");
    ASSERT_EQ(world.FetchList(server.address() + "/list"), 3);
    world.updates->UpdateLocalFileVersion(*world.updates->GetAssetBundleInfo("a.ab"));
    EXPECT_TRUE(fs::is_regular_file(table) && fs::is_regular_file(list));
    world.TakeComplaints();
}

// Both servers offer all files; only their lists differ.
struct ServerRollback : testing::Test {
    sample::ContentServer before, now;
    AssetWorld world;

    ServerRollback() {
        world.Ship({"shipped.ab", 1, 9, "x"});
        for (sample::ContentServer* server : {&before, &now}) server->Offer({"old.ab", 2, 0, "old"});
        before.Offer({"changed.ab", 2, 0, "before"});
        now.Offer({"changed.ab", 3, 0, "now"});
        now.Offer({"new.ab", 3, 0, "new"});
    }
    void Update(sample::ContentServer& server) {
        world.StartPatching(server.address() + "/files");
        ASSERT_GT(world.FetchList(server.address() + "/list"), 0);
        int count = 0;
        std::optional<std::string> result;
        world.updates->DownloadGroup(
            0, eABLoadPriority::eNormal, nullptr, [&](const std::string& error, int, int) { result = error; }, count);
        if (count > 0) ASSERT_TRUE(world.RunUntil([&] { return result.has_value(); }));
        EXPECT_EQ(result.value_or(""), "");
        EXPECT_TRUE(world.updates->KeepRelease({"changed.ab"}));
    }
};

TEST_F(ServerRollback, UpdatedClientKeepsItsReleaseOnAnOlderServer) {
    Update(now);
    EXPECT_EQ(world.FetchList(before.address() + "/list"), 3)
        << "an outdated mirror must be ignored during the same run";
    Update(before);
    EXPECT_FALSE(world.updates->IsNeedDownload("new.ab"));
    EXPECT_TRUE(world.updates->GetAssetBundleInfo("new.ab"));
    EXPECT_EQ(world.Downloaded("changed.ab"), "now");
    EXPECT_THAT(world.TakeComplaints(), testing::Each(HasSubstr("release 3 is complete on this device")));
}

TEST_F(ServerRollback, MissingFileIsDownloadedFromAnOlderServer) {
    Update(now);
    EXPECT_EQ(world.Downloaded("changed.ab"), "now");
    fs::remove(WritableBundlePath("old.ab"));
    Update(before);
    EXPECT_EQ(world.Downloaded("changed.ab"), "now");
    EXPECT_EQ(world.Downloaded("old.ab"), "old");
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("old.ab is missing or incomplete")));
}

TEST(UpdateManager, OtherDownloadsCannotOverwriteBundlesOrTheirFolders) {
    AssetWorld world;
    world.Ship({"ui/windows.ab", 1, 0, "x"});
    world.StartPatching("x");
    const auto isRefused = [&](const char* name) {
        try {
            world.updates->RefuseOwnFile((GamePath::writableAssetBundlePath + name));
        } catch (const BadArgument&) {
            return true;
        }
        return false;
    };
    for (const char* name : {"/ui/windows.ab", "/UI/x/../Windows.ab", "/ui", "/ui/", "/ui/windows.ab/picture.png", "",
                             "/", "/..", "/localFileListVersion.bytes", "/fileSums.txt", "/begunDownloads.txt"})
        EXPECT_TRUE(isRefused(name)) << name;
    for (const char* name : {"/ui/windows", "/ui/windows.abc", "/u", "/uis", "/../picture.png"})
        EXPECT_FALSE(isRefused(name)) << name;
}

TEST(UpdateManager, IncompleteReleaseIsNotUsedWithoutTheServer) {
    sample::ContentServer server;
    server.Offer({"a.ab", 2, 0, "whole"});
    AssetWorld world;
    world.Ship({"shipped.ab", 1, 9, "x"});
    world.StartPatching(server.address() + "/files");
    ASSERT_EQ(world.FetchList(server.address() + "/list"), 2);
    const AssetBundleInfoPtr info = world.updates->GetAssetBundleInfo("a.ab");
    const fs::path file = WritableBundlePath("a.ab");
    for (const char* left : {"whole", "", "who"}) {
        WriteAtomically(file, std::string_view(left));
        world.updates->UpdateLocalFileVersion(*info);
        world.StartPatching("x");
        EXPECT_EQ(world.updates->KeepRelease({"a.ab"}), left == std::string_view("whole")) << left;
    }
    world.TakeComplaints();
}

TEST(UpdateManager, UpdateFailsIfADownloadedFileIsMissingAtTheEnd) {
    sample::ContentServer server;
    for (const char* path : {"a.ab", "b.ab"}) server.Offer({path, 2, 0, path});
    AssetWorld world;
    world.Ship({"shipped.ab", 1, 9, "x"});
    world.StartPatching(server.address() + "/files");
    for (bool isLost : {true, false}) {
        ASSERT_EQ(world.FetchList(server.address() + "/list"), 2);
        int count = 0;
        std::optional<std::string> result;
        auto loseTheFirst = [&](int done, int, const std::string& path, int64_t, float) {
            const AssetBundleInfoPtr info = world.updates->GetAssetBundleInfo(path);
            if (isLost && done == 1)
                fs::remove(KilnWebRequestFileDownloader::TemporaryPath(info->writableFilePath(), info->crc));
        };
        world.updates->DownloadGroup(
            0, eABLoadPriority::eNormal, loseTheFirst, [&](const std::string& error, int, int) { result = error; },
            count);
        EXPECT_EQ(count, isLost ? 2 : 1);
        ASSERT_TRUE(world.RunUntil([&] { return result.has_value(); }));
        EXPECT_EQ(world.updates->KeepRelease({"a.ab"}), !isLost) << "half of the release is missing";
    }
    world.TakeComplaints();
}

}  // namespace
}  // namespace client
