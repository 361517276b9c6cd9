// Whatever happens to a device, one complete release must remain playable, and the next update must succeed. The test
// kills the client at random moments, damages lists and files, fills or locks the disk, breaks connections, uses
// outdated mirrors and new program versions, reinstalls, and runs two clients at once. Set ATTACKS=COUNT and
// SEED=NUMBER in the environment to try more.
#include <sys/wait.h>

#include <fstream>

#include "engine/math/Random.h"
#include "tests/FullDisk.h"
#include "tests/ReadOnly.h"
#include "tests/assets/AssetWorld.h"

namespace client {
namespace {

constexpr int releases = 5;
const std::vector<std::string> names{"base.ab",        "ui/windows.ab",  "ui/pictures.ab",
                                     "map/village.ab", "other/songs.ab", "other/films.ab"};

// Returns the version of a file in a release. Each release changes some of the files.
int VersionIn(int release, size_t file) {
    const int step = int(file) + 1;
    return std::max(1, release / step * step);
}
// Returns 1 for files that are only downloaded when needed: the videos and, in some releases, the songs.
int GroupIn(int release, size_t file) {
    return file == 5 || (file == 4 && release % 2 == 0) ? 1 : 0;
}
sample::ContentServer::File File(int release, size_t file) {
    const int version = VersionIn(release, file);
    return {names[file], version, GroupIn(release, file), std::string(3000, char('0' + version)) + names[file]};
}

using Faults = sample::ContentServer::Faults;
const Faults faults[] = {{},
                         {.status = 503},
                         {.pace = {.cutAfter = 1000}, .only = "/files"},
                         {.status = 404, .only = "windows"},
                         {.spoilFiles = true, .only = "village"},
                         {.pace = {.pieceSize = 1000, .pauseMs = 3}}};

// One mirror for each release and fault. They run in a separate process, because this one must not have threads when it
// forks.
class Mirrors {
public:
    Mirrors() {
        int ends[2];
        EXPECT_EQ(pipe(ends), 0);
        process_ = fork();
        if (process_ == 0) {
            std::deque<sample::ContentServer> servers;
            for (int release = 1; release <= releases; ++release)
                for (const Faults& fault : faults) {
                    sample::ContentServer& server = servers.emplace_back();
                    for (size_t file = 0; file < names.size(); ++file) server.Offer(File(release, file));
                    server.Offer({"newest.ab", release, 0, std::to_string(release)});
                    server.SetFaults(fault);
                    const int port = server.port();
                    if (write(ends[1], &port, sizeof port) != sizeof port) _exit(1);
                }
            for (;;) pause();
        }
        for (auto& release : ports_)
            for (int& port : release) EXPECT_EQ(read(ends[0], &port, sizeof port), ssize_t(sizeof port));
        close(ends[0]);
        close(ends[1]);
    }
    ~Mirrors() {
        kill(process_, SIGKILL);
        waitpid(process_, nullptr, 0);
    }
    std::string Address(int release, int fault) const {
        return fmt::format("http://127.0.0.1:{}", ports_[size_t(release - 1)][size_t(fault)]);
    }

private:
    pid_t process_;
    std::array<std::array<int, std::size(faults)>, releases> ports_{};
};

class ReleaseAttack : public testing::Test {
protected:
    Mirrors mirrors;
    ScratchFolder folder;
    int program = 1;  // the release whose files are shipped with the program

    template <class Work>
    static pid_t Begin(Work work) {
        const pid_t process = fork();
        if (process != 0) return process;
        try {
            _exit(work());
        } catch (const std::exception& e) {
            std::fprintf(stderr, "%s\n", e.what());
            _exit(101);  // a failure: no release has this number
        }
    }
    static int End(pid_t process) {
        int status = 0;
        waitpid(process, &status, 0);
        return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
    }

    void Start(AssetWorld& world, const std::string& address) const {
        world.Ship(File(program, 0));
        world.StartPatching(address + "/files");
    }
    // What happens between the client's start and its update.
    enum Prelude {
        nothing,
        reinstall,
        anotherUpdate,
        aFileByItself,
        fullDisk,
        diskThatFillsUp,
        fullAtTheEnd,
        readOnly,
        preludes
    };
    void Begin(AssetWorld& world, Prelude prelude, const std::string& address) const {
        if (prelude == reinstall) {
            bool isDone = false;
            world.updates->ReInstall(1, [&] { isDone = true; });
            world.RunUntil([&] { return isDone; });
            return world.StartPatching(address + "/files");
        }
        if (prelude == nothing || prelude >= fullDisk || world.FetchList(address + "/list") <= 0) return;
        int count = 0;
        if (prelude == anotherUpdate) {
            world.updates->DownloadGroup(0, eABLoadPriority::eNormal, nullptr, [](auto&&...) {}, count);
            world.Frames(5);
            return world.updates->Stop();
        }
        const auto request = world.downloads->StartDownloadAssetbundle(world.updates->GetAssetBundleInfo(names[1]),
                                                                       eABLoadPriority::eNormal, true);
        world.RunUntil([&] { return request->isDone(); });
    }

    // Updates the client as the scripts do. Returns the release that is playable then, or 0 if an error is shown to the
    // player.
    int Update(int release, int fault, int lingers = 0, Prelude prelude = nothing, int other = 1) const {
        AssetWorld world(folder.path());
        const std::string address = mirrors.Address(release, fault);
        Start(world, address);
        Begin(world, prelude, mirrors.Address(other, 0));
        std::optional<FullDisk> full;
        std::optional<ReadOnly> locked;
        if (prelude == fullDisk) full.emplace();
        if (prelude == diskThatFillsUp) full.emplace(rlim_t(1000 * other));
        if (prelude == readOnly) locked.emplace(folder.path());
        world.updates->SetCDNBaseURL(address + "/files");
        std::optional<std::string> result;
        int count = 0;
        const bool hasList = world.FetchList(address + "/list") > 0;
        const auto fill = [&](int done, int all, auto&&...) {
            if (prelude == fullAtTheEnd && done == all && !full) full.emplace();
        };
        if (hasList)
            world.updates->DownloadGroup(
                0, eABLoadPriority::eNormal, fill, [&](const std::string& error, int, int) { result = error; }, count);
        world.RunUntil([&] { return count == 0 || (result && world.downloads->GetDownloadingCount() == 0); });
        const bool isThere = count > 0 ? result == "" : hasList;
        if (!isThere) world.updates->KeepRelease({});
        int plays = Plays(world);
        if (plays < 100) {
            // Files that are missing or damaged are downloaded while the game runs, and so are those that are only
            // needed now. If the game can't start yet, only the base group is downloaded again.
            for (int group = 0; group <= (plays > 0 ? 1 : 0); ++group) {
                result.reset();
                world.updates->DownloadGroup(
                    group, eABLoadPriority::eNormal, nullptr,
                    [&](const std::string& error, int, int) { result = error; }, count);
                world.RunUntil([&] { return count == 0 || (result && world.downloads->GetDownloadingCount() == 0); });
            }
            const int later = Plays(world);
            plays = plays == 0 || later == plays ? later : 100;
        }
        // Keeps checking for `lingers` milliseconds, since another client may update the same folder meanwhile.
        for (int i = 0; i < lingers && plays > 0; ++i, usleep(1000))
            if (Plays(world) != plays) plays = 100;
        world.TakeComplaints();
        return plays;
    }
    int PlayOffline(Prelude disk = nothing) const {
        AssetWorld world(folder.path());
        world.Ship(File(program, 0));
        world.ShipList();
        std::optional<FullDisk> full;
        std::optional<ReadOnly> locked;
        if (disk == fullDisk) full.emplace();
        if (disk == readOnly) locked.emplace(folder.path());
        world.StartPatching("http://127.0.0.1:1");
        world.updates->KeepRelease({});
        const int plays = Plays(world);
        world.TakeComplaints();
        return plays;
    }
    // Returns the number of the release that can be played. Returns 0 if a file is missing or damaged, which the client
    // reports to the player, and 100 if the client would mix files of two releases.
    static int Plays(AssetWorld& world) {
        const auto read = [&](const std::string& name) -> std::string {
            world.updates->VerifyNow(name);
            eFileLocation location;
            AssetBundleInfoPtr info;
            if (world.updates->CheckDownload(name, location, info) || !info) return "";
            return ReadTextFile(info->GetAssetBundleFullPath(location));
        };
        const int release = std::atoi(read("newest.ab").c_str());
        for (size_t file = 0; file < names.size(); ++file) {
            const std::string bytes = read(names[file]);
            if (bytes.empty() && release > 0 && GroupIn(release, file) != 0) continue;
            if (bytes.empty()) return 0;
            if (release > 0 && bytes != File(release, file).bytes) return 100;
        }
        return release;
    }

    void Harm(const fs::path& file, Random& random) {
        std::string bytes = ReadTextFile(file);
        const auto date = fs::last_write_time(file);
        switch (random.Range(0, 5)) {
            case 0:
                fs::remove(file);
                break;
            case 1:
                fs::resize_file(file, bytes.size() / 2);
                break;
            case 2:
                if (bytes.empty()) break;
                bytes[size_t(random.Range(0, int(bytes.size())))] ^= char(1 << random.Range(0, 7));
                std::ofstream(file, std::ios::binary) << bytes;
                // Bit rot: the contents change, the modification time doesn't. The client only notices this when it
                // opens the file. Files of a release that isn't in use yet have no extension and aren't opened, so they
                // always get a new time.
                if (random.Range(0, 2) == 0 && file.has_extension()) fs::last_write_time(file, date);
                break;
            case 3:
                fs::remove(file);
                fs::create_directories(file / "with something in it");
                break;
            case 4:
                std::ofstream(file, std::ios::binary) << ReadTextFile(FilesBelow(folder / "user/bundles")[0]);
        }
    }
};

TEST_F(ReleaseAttack, OneCompleteReleaseSurvivesRandomFaultsAndKills) {
    const auto number = [](const char* name, int otherwise) {
        return getenv(name) ? std::atoi(getenv(name)) : otherwise;
    };
    const int seed = number("SEED", 1);
    Random random(seed);
    std::string story;
    bool isInOrder = true;
    int had = 0;  // the newest release that was complete on the device; 0 if its files may have been damaged since
    for (int round = 0; round < number("ATTACKS", 60) && !HasFailure(); ++round) {
        const int mirror = random.Range(1, releases + 1), fault = random.Range(0, int(std::size(faults)));
        const std::vector<fs::path> files = FilesBelow(folder / "user/bundles");
        const int deed = random.Range(0, 7);
        if (deed == 0) {
            const int plays = End(Begin([&] { return Update(mirror, fault); }));
            story += fmt::format("\nupdate to {} with fault {}: {} plays", mirror, fault, plays);
            EXPECT_GE(plays, had);
        } else if (deed == 1) {
            const auto prelude = Prelude(random.Range(nothing, fullDisk));
            const pid_t process = Begin([&] { return Update(mirror, fault, 0, prelude, releases); });
            const int pause = random.Range(0, 120);
            usleep(useconds_t(pause * 1000));
            kill(process, SIGKILL);
            isInOrder = false;
            story += fmt::format("\nupdate to {} with fault {} after prelude {}: killed after {} ms", mirror, fault,
                                 int(prelude), pause);
            End(process);
        } else if (deed == 2 && !files.empty()) {
            const fs::path& file = files[size_t(random.Range(0, int(files.size())))];
            story += fmt::format("\nharm to {}", file.filename().string());
            Harm(file, random);
            if (file.extension() == ".ab") had = 0;
        } else if (deed == 3) {
            const int other = random.Range(1, releases + 1);
            const pid_t one = Begin([&] { return Update(mirror, 0, 100); }),
                        two = Begin([&] { return Update(other, 0, 50); });
            const int first = End(one), second = End(two);
            story += fmt::format("\ntwo at once, to {} and {}: {} and {} play", mirror, other, first, second);
            EXPECT_LT(std::max(first, second), 100);
        } else if (deed == 4 && random.Range(0, 4) == 0) {
            program = random.Range(1, releases + 1);
            story += fmt::format("\na program of release {}", program);
            // The release may be incomplete now, since it may have used files that were shipped with the old program.
            had = 0;
        } else if (deed == 5) {
            const int other = random.Range(1, releases + 1);
            const auto prelude = Prelude(random.Range(1, preludes));
            const int plays = End(Begin([&] { return Update(mirror, fault, 0, prelude, other); }));
            story += fmt::format("\nupdate to {} with fault {} after prelude {} with {}: {} plays", mirror, fault,
                                 int(prelude), other, plays);
            EXPECT_GE(plays, had);
            EXPECT_LT(plays, 100);
        } else if (deed == 6 && !files.empty()) {
            // Any result is allowed for this run; only the next start must succeed.
            const pid_t process = Begin([&] { return Update(mirror, fault); });
            const fs::path& file = files[size_t(random.Range(0, int(files.size())))];
            const int pause = random.Range(0, 120);
            usleep(useconds_t(pause * 1000));
            story += fmt::format("\nupdate to {} with fault {}, harm to {} after {} ms", mirror, fault,
                                 file.filename().string(), pause);
            try {
                if (fs::is_regular_file(file)) Harm(file, random);
            } catch (const std::exception&) {  // the client has just moved the file
            }
            End(process);
            had = 0;
        }
        if (round % 16 == 15) {
            story += "\na new device";
            fs::remove_all(folder / "user");
            had = 0;
        }
        // The test doesn't make the disk read-only for the first start after a kill: the killed update may have moved
        // only some files into place, and the client must be able to undo this.
        const auto disk =
            std::array{nothing, nothing, fullDisk, isInOrder ? readOnly : nothing}[size_t(random.Range(0, 4))];
        isInOrder = true;
        const int offline = End(Begin([&] { return PlayOffline(disk); }));
        story += fmt::format("\n    without the server, disk {}: {} plays", int(disk), offline);
        EXPECT_GE(offline, had);
        EXPECT_LT(offline, 100);
        had = std::max(had, offline);
        if (round % 4 == 3) {
            const int healthy = End(Begin([&] { return Update(mirror, 0); }));
            story += fmt::format("\n    all is well again, and {} offered: {} plays", mirror, healthy);
            EXPECT_GE(healthy, std::max(had, mirror));
            EXPECT_LE(healthy, releases);
            had = healthy;
        }
    }
    if (getenv("STORY")) std::puts(story.c_str());
    if (HasFailure()) ADD_FAILURE() << "seed " << seed << story;
}

}  // namespace
}  // namespace client
