// Which release of the content the client uses: always one complete release, whatever happens to the device, its lists
// and the mirrors. Each release has its own mirror here, so the mirror of an earlier release stands for an outdated
// mirror or a server that has been rolled back.
#include <fstream>

#include "client/assets/patch/HalfDownloads.h"
#include "client/assets/patch/PathLock.h"
#include "tests/FullDisk.h"
#include "tests/ReadOnly.h"
#include "tests/assets/AssetWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

const std::vector<std::string> names{"scripts.ab", "windows.ab", "pictures.ab"};

struct WhichRelease : testing::Test {
    std::map<int, sample::ContentServer> mirrors;
    AssetWorld world;

    WhichRelease() {
        for (int release : {2, 3, 4}) {
            for (const char* name : {"scripts.ab", "windows.ab"}) mirrors[release].Offer(File(name, release));
            mirrors[release].Offer(File("pictures.ab", 2));  // This file is the same in all releases.
        }
    }
    ~WhichRelease() override { world.TakeComplaints(); }

    // Returns a file for the server. All versions have the same length and differ only in their contents.
    static sample::ContentServer::File File(const std::string& name, int version) {
        return {name, version, 0, std::string(1000, char('0' + version))};
    }
    void Start(int mirror = 0) {
        world.StartPatching(mirror ? mirrors[mirror].address() + "/files" : "http://127.0.0.1:1");
    }
    // Updates the client as the scripts do at each start. Returns whether all files have arrived.
    bool Update(int mirror, const std::string& list = "/list") {
        Start(mirror);
        EXPECT_GT(world.FetchList(mirrors[mirror].address() + list), 0);
        int count = 0;
        std::optional<std::string> result;
        world.updates->DownloadGroup(
            0, eABLoadPriority::eNormal, nullptr, [&](const std::string& error, int, int) { result = error; }, count);
        EXPECT_TRUE(world.RunUntil([&] { return count == 0 || (result && !world.downloads->GetDownloadingCount()); }));
        const bool isDone = result.value_or("").empty();
        if (!isDone) world.updates->KeepRelease({});
        return isDone;
    }
    // Returns the release of each file that is in use, or 0 for a missing file.
    std::vector<int> Plays() {
        std::vector<int> releases;
        for (const std::string& name : names) {
            eFileLocation location;
            AssetBundleInfoPtr info;
            const bool isHere = !world.updates->CheckDownload(name, location, info) && info;
            const std::string bytes = isHere ? ReadTextFile(info->GetAssetBundleFullPath(location)) : "0";
            releases.push_back(bytes[0] - '0');
        }
        return releases;
    }
    size_t FilesAsked(int mirror) {
        return size_t(std::ranges::count_if(mirrors[mirror].requests(),
                                            [](auto& request) { return request.path.starts_with("/files"); }));
    }
    static void Flip(const std::string& file, size_t at) {
        std::string bytes = ReadTextFile(file);
        bytes[at % bytes.size()] ^= 1;
        WriteAtomically(file, bytes);
    }
};

TEST_F(WhichRelease, OutdatedMirrorRemovesNoNewerFiles) {
    ASSERT_TRUE(Update(3));
    mirrors[4].SetFaults({.status = 404, .only = "windows"});
    EXPECT_FALSE(Update(4));
    EXPECT_THAT(Plays(), ElementsAre(3, 3, 2));
    mirrors[2].SetFaults({.status = 503, .only = "/files"});
    EXPECT_TRUE(Update(2)) << "nothing must be downloaded from an outdated mirror";
    EXPECT_THAT(Plays(), ElementsAre(3, 3, 2));
    Start();
    EXPECT_THAT(Plays(), ElementsAre(3, 3, 2));
    mirrors[4].SetFaults({});
    EXPECT_TRUE(Update(4));
    EXPECT_THAT(Plays(), ElementsAre(4, 4, 2));
    EXPECT_EQ(FilesAsked(4), 3u) << "files that had been downloaded must not be requested again";
}

TEST_F(WhichRelease, DamagedFileLetsTheServersOlderReleaseReplaceTheNewer) {
    for (const char* harm : {"flipped", "gone"}) {
        SCOPED_TRACE(harm);
        ASSERT_TRUE(Update(4));
        const std::string file = WritableBundlePath("windows.ab");
        harm == std::string_view("gone") ? void(fs::remove(file)) : Flip(file, 500);
        mirrors[3].SetFaults({.status = 503, .only = "windows"});
        EXPECT_FALSE(Update(3));
        EXPECT_EQ(world.Downloaded("scripts.ab")[0], '4') << "nothing must change until the older release is complete";
        mirrors[3].SetFaults({});
        EXPECT_TRUE(Update(3));
        EXPECT_THAT(Plays(), ElementsAre(3, 3, 2));
    }
}

// The client has the base files of release 3, but not its map, and only some files of release 4. Then it is started
// several times with a server that offers release 2, which has no map.
TEST_F(WhichRelease, RepeatedStartsWithOutdatedMirrorsKeepTheRelease) {
    mirrors[3].Offer({"map.ab", 3, 1, "map"});
    ASSERT_TRUE(Update(3));
    mirrors[4].SetFaults({.status = 404, .only = "windows"});
    EXPECT_FALSE(Update(4));
    for (int evening = 0; evening < 3; ++evening) {
        ASSERT_TRUE(Update(2));
        ASSERT_THAT(Plays(), ElementsAre(3, 3, 2)) << "another release is in use at start " << evening;
        const auto map = world.downloads->StartDownloadAssetbundle(world.updates->GetAssetBundleInfo("map.ab"),
                                                                   eABLoadPriority::eNormal, true);
        ASSERT_TRUE(world.RunUntil([&] { return map->isDone(); }));
        EXPECT_NE(map->error, "");
    }
    mirrors[4].SetFaults({});
    ASSERT_TRUE(Update(4));
    EXPECT_THAT(Plays(), ElementsAre(4, 4, 2));
    EXPECT_EQ(FilesAsked(4), 3u) << "files that had been downloaded must not be requested again";
}

// Simulates bit rot: the contents of a file change, its modification time doesn't.
TEST_F(WhichRelease, BaseBundlesAreVerifiedBeforeAnOfflineStart) {
    ASSERT_TRUE(Update(3));
    const std::string file = WritableBundlePath("windows.ab");
    const auto date = fs::last_write_time(file);
    std::fstream(file, std::ios::in | std::ios::out | std::ios::binary).write("x", 1);
    fs::last_write_time(file, date);
    Start();
    EXPECT_TRUE(world.updates->KeepRelease({"scripts.ab"}));
    EXPECT_FALSE(world.updates->KeepRelease(names));
}

TEST_F(WhichRelease, FilesAreNotMovedAsideIfTheMoveCannotBeRecorded) {
    ASSERT_TRUE(Update(3));
    {
        PathLock other(GamePath::writableAssetBundlePath);
        ASSERT_TRUE(other.Share());
        Update(4);
    }
    AppendToFile(JoinPath(GamePath::writableAssetBundlePath, HalfDownloads::record), Bytes(100'000, '\n'));
    {
        const FullDisk full(50'000);
        Start();
        EXPECT_THAT(Plays(), ElementsAre(3, 3, 2));
    }
    Start();
    EXPECT_THAT(Plays(), ElementsAre(4, 4, 2));
}

// The update was interrupted between the list and its files, and the downloaded files have filled the disk.
TEST_F(WhichRelease, StartSucceedsWithAFullDiskAfterAnInterruptedUpdate) {
    ASSERT_TRUE(Update(3));
    {
        PathLock other(GamePath::writableAssetBundlePath);
        ASSERT_TRUE(other.Share());
        Update(4);
    }
    Bytes list = ReadFile(UpdateManager::AbsoluteServerABInfoFileExternal());
    const uint32_t sum = Crc32(list);
    for (int shift = 0; shift < 32; shift += 8) list.push_back(uint8_t(sum >> shift));
    for (const char* name : {"assetbundleServerInfo.before.bytes", "assetbundleServerInfo.before.copy.bytes"})
        WriteAtomically(JoinPath(GamePath::writableAssetBundlePath, name), list);
    {
        const FullDisk full;
        Start();
        EXPECT_THAT(Plays(), ElementsAre(4, 4, 2));
    }
    for (const fs::path& file : FilesBelow(GamePath::writableAssetBundlePath))
        EXPECT_FALSE(ReadTextFile(file) == File("", 3).bytes) << file << " would never be deleted";
}

// The client was once started as root, and interrupted during an update. One file had arrived, the download of another one
// had begun. They and the record of downloads are root's.
TEST_F(WhichRelease, FilesOfAnotherUserDontStopUpdates) {
    ASSERT_TRUE(Update(3));
    const fs::path folder = GamePath::writableAssetBundlePath;
    for (const auto& [name, length] : {std::pair("scripts.ab", 1000), {"windows.ab", 3}}) {
        const AssetBundleInfo next = AssetWorld::Describe(File(name, 4));
        const std::string begun = KilnWebRequestFileDownloader::TemporaryPath(next.writableFilePath(), next.crc);
        WriteAtomically(begun, std::string(size_t(length), '4'));
        fs::permissions(begun, fs::perms(0444));
    }
    for (const fs::path& own : {world.folder, world.folder / "shipped", folder.parent_path(), folder})
        fs::permissions(own, fs::perms::all);
    const ReadOnly record(folder / HalfDownloads::record);
    world.TakeComplaints();
    EXPECT_TRUE(Update(4));
    EXPECT_THAT(Plays(), ElementsAre(4, 4, 2));
    EXPECT_THAT(world.TakeComplaints(), IsEmpty());
}

// The operator has used a version number twice.
TEST_F(WhichRelease, ShippedFilesAreAlsoComparedByChecksum) {
    world.Ship({"scripts.ab", 3, 0, File("scripts.ab", 1).bytes});
    ASSERT_TRUE(Update(3));
    EXPECT_THAT(Plays(), ElementsAre(3, 3, 2));
    Start();
    EXPECT_THAT(Plays(), ElementsAre(3, 3, 2));
}

TEST_F(WhichRelease, ShippedFilesAreNotDownloadedForAListWithoutChecksums) {
    std::vector<AssetBundleInfo> entries;
    for (const std::string& name : names) {
        world.Ship(File(name, 2));
        entries.push_back(AssetWorld::Describe(File(name, 2)));
        entries.back().crc = 0;
    }
    const Bytes list = AssetBundleInfoList("", entries).Write();
    mirrors[2].Offer({"list.ab", 1, 0, std::string(AsText(list))});
    Start(2);
    ASSERT_EQ(world.FetchList(mirrors[2].address() + "/files/1/list.ab"), 2);
    for (const std::string& name : names) EXPECT_FALSE(world.updates->IsNeedDownload(name)) << name;
}

// The files of both releases have the same size, so only their versions tell them apart.
TEST_F(WhichRelease, InterruptedUpdateLeavesNoFilesToTheNextReleaseWithoutChecksums) {
    for (int release : {3, 4}) {
        std::vector<AssetBundleInfo> entries;
        for (const std::string& name : names) {
            entries.push_back(AssetWorld::Describe(File(name, name == "pictures.ab" ? 2 : release)));
            entries.back().crc = 0;
        }
        mirrors[release].Offer({"list.ab", 1, 0, std::string(AsText(AssetBundleInfoList("", entries).Write()))});
    }
    mirrors[3].SetFaults({.status = 404, .only = "windows"});
    EXPECT_FALSE(Update(3, "/files/1/list.ab"));
    EXPECT_TRUE(Update(4, "/files/1/list.ab"));
    EXPECT_THAT(Plays(), ElementsAre(4, 4, 2));
}

// The downloaded release is incomplete, but the program ships with the whole game.
TEST_F(WhichRelease, OlderShippedReleaseIsUsedWhenTheNewerIsIncomplete) {
    for (const std::string& name : names) world.Ship(File(name, 2));
    ASSERT_TRUE(Update(3));
    fs::remove(WritableBundlePath("windows.ab"));
    Start();
    EXPECT_TRUE(world.updates->KeepRelease(names));
    EXPECT_THAT(Plays(), ElementsAre(2, 2, 2));
    ASSERT_TRUE(Update(3));
    EXPECT_THAT(Plays(), ElementsAre(3, 3, 2));
}

TEST_F(WhichRelease, EitherCopyOfTheListShowsThatAReleaseWasComplete) {
    EXPECT_FALSE(UpdateManager::WasAnyWhole());
    for (const char* lost : {"assetbundleServerInfo.before.bytes", "assetbundleServerInfo.before.copy.bytes"}) {
        ASSERT_TRUE(Update(3));
        ASSERT_TRUE(fs::remove(JoinPath(GamePath::writableAssetBundlePath, lost)));
        EXPECT_TRUE(UpdateManager::WasAnyWhole());
    }
}

// The record of checksums is trimmed when it grows this long. If existing files lost their checksums then, the client
// would have to read all of them again at every second start.
TEST_F(WhichRelease, TrimmedChecksumRecordKeepsExistingFiles) {
    ASSERT_TRUE(Update(3));
    const std::string record = JoinPath(GamePath::writableAssetBundlePath, FileSums::record);
    std::string old;
    for (int i = 0; i < 25'000; ++i) old += fmt::format("{} 1 1 1\n", i);
    AppendToFile(record, AsBytes(old));
    for (int start = 0; start < 2; ++start) {
        FileSums sums;
        sums.Load();
        EXPECT_TRUE(sums.IsUnchanged(WritableBundlePath("windows.ab")));
    }
    EXPECT_LT(fs::file_size(record), 10'000u);
}

TEST_F(WhichRelease, NewestReleaseIsUsedAgainOnceAnOlderServerSuppliesItsFile) {
    ASSERT_TRUE(Update(4));
    Flip(WritableBundlePath("pictures.ab"), 500);
    EXPECT_TRUE(Update(3));
    EXPECT_THAT(Plays(), ElementsAre(4, 4, 2));
}

TEST_F(WhichRelease, ServersReleaseIsUsedEvenIfTheProgramShipsANewerFile) {
    world.Ship(File("scripts.ab", 5));
    for (int start = 0; start < 2; ++start) {
        EXPECT_TRUE(Update(4));
        EXPECT_THAT(Plays(), ElementsAre(4, 4, 2));
    }
    Start();
    EXPECT_THAT(Plays(), ElementsAre(4, 4, 2));
}

TEST_F(WhichRelease, ReleaseSurvivesDamageToItsListsAndTables) {
    ASSERT_TRUE(Update(4));
    const size_t asked = FilesAsked(4);
    std::vector<std::pair<std::string, std::string>> whole;
    for (const fs::path& file : FilesBelow(GamePath::writableAssetBundlePath))
        if (file.extension() != ".ab") whole.emplace_back(file.string(), ReadTextFile(file));
    ASSERT_GE(whole.size(), 4u);
    for (auto& [file, bytes] : whole) {
        for (int at = -2; at < int(bytes.size()); at += at < 0 ? 1 : 7) {
            SCOPED_TRACE(fmt::format("{} at {}", file, at));
            WriteAtomically(file, at == -1 ? bytes.substr(0, bytes.size() / 2) : bytes);
            if (at == -2) fs::remove(file);
            if (at >= 0) Flip(file, size_t(at));
            Start();
            ASSERT_THAT(Plays(), ElementsAre(4, 4, 2)) << "must be playable without the server";
            ASSERT_TRUE(Update(4));
            ASSERT_EQ(FilesAsked(4), asked) << "nothing must be downloaded again";
            ASSERT_THAT(Plays(), ElementsAre(4, 4, 2));
        }
    }
}

TEST_F(WhichRelease, UpdateWaitsWhileAnotherClientUsesTheFolder) {
    ASSERT_TRUE(Update(3));
    {
        PathLock other(GamePath::writableAssetBundlePath);
        ASSERT_TRUE(other.Share());
        EXPECT_FALSE(Update(4));
        EXPECT_THAT(Plays(), ElementsAre(3, 3, 2));
        EXPECT_TRUE(Update(4)) << "no file is missing";
        EXPECT_THAT(Plays(), ElementsAre(3, 3, 2));
        EXPECT_EQ(world.Downloaded("windows.ab")[0], '3');
    }
    Start();
    EXPECT_THAT(Plays(), ElementsAre(4, 4, 2)) << "all files are there by now";
    EXPECT_TRUE(Update(4));
    EXPECT_EQ(FilesAsked(4), 2u);
}

TEST_F(WhichRelease, NoReleaseIsUsedWhileAnotherClientMovesFiles) {
    ASSERT_TRUE(Update(3));
    const std::string place = WritableBundlePath("windows.ab"), aside = place + ".aside";
    fs::rename(place, aside);
    Start();  // windows.ab is missing, so the client finds no complete release to use
    fs::rename(aside, place);
    {
        PathLock other(GamePath::writableAssetBundlePath);
        ASSERT_TRUE(other.TakeAlone());
        EXPECT_FALSE(world.updates->KeepRelease(names));
    }
    EXPECT_TRUE(world.updates->KeepRelease(names));
    EXPECT_THAT(Plays(), ElementsAre(3, 3, 2));
}

// Another client that shares the folder may be running a different release, which this client doesn't know. So this
// client must not replace that release's files by those of its own.
TEST_F(WhichRelease, RestoringAReleaseKeepsFilesInUseByAnotherClient) {
    ASSERT_TRUE(Update(3));
    const std::string place = WritableBundlePath("windows.ab");
    fs::rename(place,
               KilnWebRequestFileDownloader::TemporaryPath(place, AssetWorld::Describe(File("windows.ab", 3)).crc));
    WriteAtomically(place, File("windows.ab", 4).bytes);
    {
        PathLock other(GamePath::writableAssetBundlePath);
        ASSERT_TRUE(other.Share());
        Start();
        world.updates->KeepRelease({});
        EXPECT_EQ(world.Downloaded("windows.ab")[0], '4');
    }
    EXPECT_TRUE(world.updates->KeepRelease(names));
    EXPECT_THAT(Plays(), ElementsAre(3, 3, 2));
}

// Deleting many small files at once would take seconds.
TEST_F(WhichRelease, OldReleaseIsDeletedGraduallyAndContinuesAfterARestart) {
    constexpr int count = 100;
    std::vector<AssetBundleInfo> before, next;
    const auto beside = [](const AssetBundleInfo& info) {
        return fs::path(KilnWebRequestFileDownloader::TemporaryPath(info.writableFilePath(), info.crc));
    };
    for (int i = 0; i < count; ++i) {
        const std::string name = fmt::format("{}.ab", i);
        before.push_back(AssetWorld::Describe(File(name, 3)));
        next.push_back(AssetWorld::Describe(File(name, 4)));
        WriteAtomically(before.back().writableFilePath(), File(name, 3).bytes);
    }
    const auto offer = [&](const std::vector<AssetBundleInfo>& files) {
        const Bytes list = AssetBundleInfoList("", files).Write();
        WriteAtomically(UpdateManager::AbsoluteServerABInfoFileExternal(), list);
        world.updates->NoteSum(UpdateManager::AbsoluteServerABInfoFileExternal(), Crc32(list));
        Start();
    };
    const auto left = [&] {
        return std::ranges::count_if(before, [&](auto& info) { return fs::exists(beside(info)); });
    };
    offer(before);
    for (int i = 0; i < count; ++i) WriteAtomically(beside(next[size_t(i)]), File(next[size_t(i)].filePath, 4).bytes);
    offer(next);
    EXPECT_EQ(world.Downloaded("99.ab")[0], '4');
    EXPECT_GT(left(), count / 2);
    world.updates->StopAllSequences();
    const auto whenStopped = left();
    world.Frames(count);
    EXPECT_EQ(left(), whenStopped);
    mirrors[4].SetFaults({});
    world.FetchList(mirrors[4].address() + "/list");
    world.Frames(count);
    EXPECT_EQ(left(), 0);
}

TEST_F(WhichRelease, UpdateReplacesFilesThatMatchNoFileListAndKeepsNoCopy) {
    ASSERT_TRUE(Update(3));
    WriteAtomically(WritableBundlePath("windows.ab"), std::string_view("of no list"));
    ASSERT_TRUE(Update(4));
    EXPECT_THAT(Plays(), ElementsAre(4, 4, 2));
    world.Frames(20);
    for (const fs::path& file : FilesBelow(GamePath::writableAssetBundlePath))
        EXPECT_NE(ReadTextFile(file), "of no list") << file;
}

// To lock the folder exclusively, a client releases its shared lock for a moment, in which the other client may lock
// it.
TEST(PathLock, ExclusiveLockIsNeverGrantedWhileTwoClientsShareTheFolder) {
    ScratchFolder folder;
    std::atomic<int> alone = 0, sharing = 0;
    const auto play = [&] {
        PathLock lock(folder.path().string());
        lock.Share();
        for (++sharing; sharing < 2;) std::this_thread::yield();
        for (int i = 0; i < 20'000; ++i) alone += lock.TakeAlone();
        for (++sharing; sharing < 4;) std::this_thread::yield();
    };
    std::thread one(play), two(play);
    one.join();
    two.join();
    EXPECT_EQ(alone, 0);
}

// The other threads also request the exclusive lock, but hold no shared one.
TEST(PathLock, FailedExclusiveLockKeepsTheSharedOne) {
    ScratchFolder folder;
    const std::string path = folder.path().string();
    std::atomic<bool> isOver = false;
    std::vector<std::thread> others;
    for (int i = 0; i < 3; ++i)
        others.emplace_back([&] {
            for (PathLock lock(path); !isOver; lock.Release()) {
                lock.Share();
                lock.Release();
                lock.TakeAlone();
            }
        });
    PathLock lock(path);
    while (!lock.Share()) std::this_thread::yield();
    int lost = 0;
    for (int i = 0; i < 20'000; ++i) {
        if (!lock.TakeAlone()) lost += !PathLock(path).Share();
        lock.Share();
    }
    isOver = true;
    for (std::thread& other : others) other.join();
    EXPECT_EQ(lost, 0);
}

TEST_F(WhichRelease, OldFileIsRestoredAfterASingleNewerOneWasDownloaded) {
    ASSERT_TRUE(Update(3));
    const auto need = [&] {
        ASSERT_EQ(world.FetchList(mirrors[4].address() + "/list"), 4);
        world.updates->SetCDNBaseURL(mirrors[4].address() + "/files");
        const auto request = world.downloads->StartDownloadAssetbundle(world.updates->GetAssetBundleInfo("windows.ab"),
                                                                       eABLoadPriority::eNormal, true);
        ASSERT_TRUE(world.RunUntil([&] { return request->isDone(); }));
        EXPECT_THAT(Plays(), ElementsAre(0, 4, 2));
    };
    need();
    {
        const FullDisk full;  // Other programs have filled the disk.
        EXPECT_TRUE(world.updates->KeepRelease(names));
        EXPECT_THAT(Plays(), ElementsAre(3, 3, 2));
    }
    need();
    EXPECT_EQ(FilesAsked(4), 1u) << "the file had only been moved aside";
    fs::remove(WritableBundlePath("pictures.ab"));
    EXPECT_FALSE(world.updates->KeepRelease(names));
    EXPECT_THAT(Plays(), ElementsAre(3, 3, 0)) << "the file must be restored although its release is incomplete";
}

TEST_F(WhichRelease, RemainingFilesAreUsedOfflineAndMissingOnesDownloadedLater) {
    ASSERT_TRUE(Update(3));
    fs::remove(WritableBundlePath("windows.ab"));
    fs::resize_file(WritableBundlePath("pictures.ab"), 10);
    Start();
    EXPECT_TRUE(world.updates->KeepRelease({"scripts.ab"}));
    EXPECT_THAT(Plays(), ElementsAre(3, 0, 0));
    world.updates->SetCDNBaseURL(mirrors[3].address() + "/files");
    int count = 0;
    std::optional<std::string> result;
    world.updates->DownloadGroup(
        0, eABLoadPriority::eNormal, nullptr, [&](const std::string& error, int, int) { result = error; }, count);
    EXPECT_EQ(count, 2);
    EXPECT_TRUE(world.RunUntil([&] { return result.has_value(); }));
    EXPECT_THAT(Plays(), ElementsAre(3, 3, 2));
}

TEST_F(WhichRelease, WithoutChecksumsFilesAreComparedBySize) {
    KilnWebRequestFileDownloader::supportCRC = false;
    for (int release : {3, 4}) {
        EXPECT_TRUE(Update(release));
        EXPECT_THAT(Plays(), ElementsAre(release, release, 2));
        Start();
        EXPECT_THAT(Plays(), ElementsAre(release, release, 2));
    }
    EXPECT_EQ(FilesAsked(4), 2u);
    KilnWebRequestFileDownloader::supportCRC = true;
}

// Even with such a table, the client must be able to start without a network.
TEST_F(WhichRelease, TableWithPathsOutsideTheFolderCountsAsDamaged) {
    ASSERT_TRUE(Update(3));
    const std::string table = UpdateManager::AbsoluteLocalABInfoFile(), whole = ReadTextFile(table);
    for (const char* name : {"/indows.ab", "c:ndows.ab", "../dows.ab"}) {
        SCOPED_TRACE(name);
        std::string harmed = whole;
        harmed.replace(harmed.find("windows.ab"), 10, name);
        WriteAtomically(table, harmed);
        Start();
        EXPECT_THAT(Plays(), ElementsAre(3, 3, 2));
    }
}

// Before any release has been complete, only the checksum shows whether the list is as the server sent it.
TEST_F(WhichRelease, DamagedListOfTheFirstReleaseDoesNotBlockUpdates) {
    mirrors[3].SetFaults({.status = 404, .only = "windows"});
    EXPECT_FALSE(Update(3));
    const std::string list = UpdateManager::AbsoluteServerABInfoFileExternal();
    std::string bytes = ReadTextFile(list);
    bytes[bytes.find("windows.ab") + 10 + 3] ^= 0x40;  // Changes the highest byte of this file's version.
    WriteAtomically(list, bytes);
    mirrors[3].SetFaults({});
    ASSERT_TRUE(Update(3));
    ASSERT_TRUE(Update(4));
    EXPECT_THAT(Plays(), ElementsAre(4, 4, 2));
}

// The server replaces a single faulty file, for example one of the start-up scripts, by its older version. All other
// files, and the highest version in the list, stay the same.
TEST_F(WhichRelease, FileRolledBackByTheServerStaysRolledBackAfterARestart) {
    world.Ship(File("scripts.ab", 2));
    for (const auto& file : {File("scripts.ab", 2), File("windows.ab", 4), File("pictures.ab", 2)})
        mirrors[5].Offer(file);
    ASSERT_TRUE(Update(4));
    EXPECT_THAT(Plays(), ElementsAre(4, 4, 2));
    ASSERT_TRUE(Update(5));
    EXPECT_THAT(Plays(), ElementsAre(2, 4, 2));
    Start();
    EXPECT_THAT(Plays(), ElementsAre(2, 4, 2));
}

// A damaged file is downloaded again while the game runs. This also completes the next release, which must wait for the
// next start.
TEST_F(WhichRelease, NewReleaseIsNotActivatedWhileAnotherIsInUse) {
    ASSERT_TRUE(Update(3));
    fs::remove(WritableBundlePath("pictures.ab"));
    mirrors[4].SetFaults({.status = 503, .only = "pictures"});
    EXPECT_FALSE(Update(4));
    EXPECT_THAT(Plays(), ElementsAre(3, 3, 0));
    mirrors[4].SetFaults({});
    int count = 0;
    std::optional<std::string> result;
    world.updates->DownloadGroup(
        0, eABLoadPriority::eNormal, nullptr, [&](const std::string& error, int, int) { result = error; }, count);
    EXPECT_TRUE(world.RunUntil([&] { return result.has_value(); }));
    EXPECT_EQ(result, "");
    EXPECT_THAT(Plays(), ElementsAre(3, 3, 2));
    Start();
    EXPECT_THAT(Plays(), ElementsAre(4, 4, 2));
}

// The client was started with the old release because another client was using the folder. That client has been closed
// since.
TEST_F(WhichRelease, PostponedReleaseIsNotActivatedWhileAnotherIsInUse) {
    ASSERT_TRUE(Update(3));
    {
        PathLock other(GamePath::writableAssetBundlePath);
        ASSERT_TRUE(other.Share());
        EXPECT_FALSE(Update(4));
        EXPECT_TRUE(Update(4)) << "no file is missing";
    }
    Flip(WritableBundlePath("pictures.ab"), 500);
    world.updates->VerifyNow("pictures.ab");
    EXPECT_THAT(Plays(), ElementsAre(3, 3, 0));
    int count = 0;
    std::optional<std::string> result;
    world.updates->DownloadGroup(
        0, eABLoadPriority::eNormal, nullptr, [&](const std::string& error, int, int) { result = error; }, count);
    EXPECT_TRUE(world.RunUntil([&] { return result.has_value(); }));
    EXPECT_THAT(Plays(), ElementsAre(3, 3, 2));
}

// Earlier clients stored a release's file list only once, in the file that a new installation overwrites with the list
// shipped with the program.
TEST_F(WhichRelease, NewProgramKeepsTheReleaseOfAnEarlierClient) {
    ASSERT_TRUE(Update(3));
    for (const fs::path& file : FilesBelow(GamePath::writableAssetBundlePath))
        if (file.filename().string().find(".before.") != std::string::npos || file.extension() == ".txt")
            fs::remove(file);
    UpdateManager& installs = SceneObject::Create("install").AddComponent<UpdateManager>();
    bool isDone = false;
    installs.ReInstall(1, [&] { isDone = true; });
    ASSERT_TRUE(world.RunUntil([&] { return isDone; }));
    Start();
    EXPECT_THAT(Plays(), ElementsAre(3, 3, 2));
}

// The disk was filled between writing the two copies of the next release's list.
TEST_F(WhichRelease, CurrentReleaseStaysInUseWhileAFullDiskDelaysTheNext) {
    ASSERT_TRUE(Update(4));
    const std::string before = JoinPath(GamePath::writableAssetBundlePath, "assetbundleServerInfo.before.bytes"),
                      next = ReadTextFile(before);
    fs::remove_all(GamePath::writableAssetBundlePath);
    ASSERT_TRUE(Update(3));
    {
        PathLock other(GamePath::writableAssetBundlePath);
        ASSERT_TRUE(other.Share());
        Update(4);
    }
    WriteAtomically(before, next);
    {
        const FullDisk full;
        Start();
        EXPECT_THAT(Plays(), ElementsAre(3, 3, 2));
    }
    Start();
    EXPECT_THAT(Plays(), ElementsAre(4, 4, 2));
}

// The client retries every few seconds, each time perhaps with another mirror.
TEST_F(WhichRelease, PartialUpdateSurvivesAnOutdatedMirrorInTheSameRun) {
    ASSERT_TRUE(Update(3));
    mirrors[4].SetFaults({.status = 404, .only = "windows"});
    EXPECT_FALSE(Update(4));
    EXPECT_EQ(world.FetchList(mirrors[3].address() + "/list"), 3);
    world.Frames(20);
    mirrors[4].SetFaults({});
    EXPECT_TRUE(Update(4));
    EXPECT_THAT(Plays(), ElementsAre(4, 4, 2));
    EXPECT_EQ(FilesAsked(4), 3u) << "only the missing file may be requested twice";
}

// The disk has room for the last file of the release, but not for the release's file list.
TEST_F(WhichRelease, FirstReleaseReportsAnErrorUntilItCanBeActivated) {
    Start(3);
    ASSERT_EQ(world.FetchList(mirrors[3].address() + "/list"), 3);
    std::optional<FullDisk> full;
    int count = 0;
    std::optional<std::string> result;
    world.updates->DownloadGroup(
        0, eABLoadPriority::eNormal, [&](int done, int all, auto&&...) { done == all ? void(full.emplace()) : void(); },
        [&](const std::string& error, int, int) { result = error; }, count);
    ASSERT_TRUE(world.RunUntil([&] { return result.has_value(); }));
    EXPECT_NE(result, "");
    EXPECT_FALSE(Update(3));
    full.reset();
    EXPECT_TRUE(Update(3));
    EXPECT_THAT(Plays(), ElementsAre(3, 3, 2));
    EXPECT_EQ(FilesAsked(3), 3u);
}

TEST_F(WhichRelease, ReinstallKeepsTheRemainingFilesUsable) {
    ASSERT_TRUE(Update(3));
    fs::remove(WritableBundlePath("windows.ab"));
    Start();
    ASSERT_TRUE(world.updates->KeepRelease({"scripts.ab"}));
    bool isDone = false;
    world.updates->ReInstall(1, [&] { isDone = true; });
    ASSERT_TRUE(world.RunUntil([&] { return isDone; }));
    EXPECT_THAT(Plays(), ElementsAre(3, 0, 2));
    ASSERT_TRUE(Update(3));
    EXPECT_THAT(Plays(), ElementsAre(3, 3, 2));
}

TEST_F(WhichRelease, EqualFilesWithDifferentExtensionsAreBothDownloaded) {
    for (const char* name : {"twin.ab", "twin.bytes"}) mirrors[5].Offer({name, 5, 0, "twin"});
    Update(5);  // The temporary files of both downloads have the same name.
    EXPECT_TRUE(Update(5));
    for (const char* name : {"twin.ab", "twin.bytes"}) EXPECT_EQ(world.Downloaded(name), "twin");
}

TEST_F(WhichRelease, ShippedFullGameIsPreferredToAnIncompleteOlderRelease) {
    ASSERT_TRUE(Update(3));
    fs::remove(WritableBundlePath("windows.ab"));
    for (const std::string& name : names) world.Ship(File(name, 5));
    Start();
    EXPECT_TRUE(world.updates->KeepRelease(names));
    EXPECT_THAT(Plays(), ElementsAre(5, 5, 5));
    ASSERT_TRUE(Update(4));
    EXPECT_THAT(Plays(), ElementsAre(4, 4, 2)) << "the server's release must be used";
}

}  // namespace
}  // namespace client
