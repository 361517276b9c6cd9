#include "tests/assets/AssetWorld.h"
#include "tests/assets/kill/KillAtChange.h"

namespace client {
namespace {

constexpr int oldVersion = 1, newVersion = 2;

std::string Content(const std::string& name, int version) {
    return name + std::string(size_t(2000 * version), char('0' + version));
}
const std::vector<std::string> names{"base.ab", "ui/a.ab", "ui/b.ab"};

// Runs the content server in a separate process, because this one must not have threads when it forks.
class ServerProcess {
public:
    ServerProcess() {
        int ends[2];
        EXPECT_EQ(pipe(ends), 0);
        process_ = fork();
        if (process_ == 0) {
            sample::ContentServer server;
            for (const std::string& name : names) server.Offer({name, newVersion, 0, Content(name, newVersion)});
            server.SetFaults({.pace = {.pieceSize = 2000, .pauseMs = 2}});
            int port = server.port();
            if (write(ends[1], &port, sizeof port) != sizeof port) _exit(1);
            for (;;) pause();
        }
        EXPECT_EQ(read(ends[0], &port_, sizeof port_), ssize_t(sizeof port_));
        close(ends[0]);
        close(ends[1]);
    }
    ~ServerProcess() {
        kill(process_, SIGKILL);
        waitpid(process_, nullptr, 0);
    }
    std::string address() const { return fmt::format("http://127.0.0.1:{}", port_); }

private:
    pid_t process_;
    int port_ = 0;
};

struct PatchKillTest : testing::Test {
    ServerProcess server;
    ScratchFolder folder;

    void PrepareOldContent() {
        fs::remove_all(folder / "user");
        GamePath::writableAssetBundlePath = (folder / "user/bundles").string();
        LocalVersionTable table;
        for (const std::string& name : names) {
            WriteAtomically(WritableBundlePath(name), Content(name, oldVersion));
            table[name] = {oldVersion, 0};
        }
        SaveLocalVersionFile(UpdateManager::AbsoluteLocalABInfoFile(), table);
    }

    // Starts the client, downloads all updates and returns the number of files it fetched.
    int Patch() const {
        AssetWorld world(folder.path());
        world.Ship({"shipped.ab", 1, 9, "x"});
        world.StartPatching(server.address() + "/files");
        if (world.FetchList(server.address() + "/list") != newVersion) return 100;
        int fetched = 0, count = 0;
        std::optional<std::string> result;
        auto progress = [&](int, int, const std::string&, int64_t, float) { ++fetched; };
        auto done = [&](const std::string& error, int, int) { result = error; };
        if (world.updates->DownloadGroup(0, eABLoadPriority::eNormal, progress, done, count) == 0) return 0;
        return world.RunUntil([&] { return result.has_value(); }) && *result == "" ? fetched : 101;
    }

    // Starts the client without the server. Returns the number of updated files, or 100 if old and new files would be
    // used together.
    int Start() const {
        AssetWorld world(folder.path());
        world.Ship({"shipped.ab", 1, 9, "x"});
        world.StartPatching("x");
        const int current = CheckContent();
        if (testing::Test::HasFailure() || (current != 0 && current != int(names.size()))) return 100;
        return int(std::ranges::count_if(names, [&](const std::string& name) {
            return world.updates->HasArrived(AssetWorld::Describe({name, newVersion, 0, Content(name, newVersion)}));
        }));
    }

    // Expects each file to be complete and at least as new as its record. Returns the number of files that are up to
    // date.
    int CheckContent() const {
        LocalVersionTable table;
        EXPECT_TRUE(LoadLocalVersionFile(UpdateManager::AbsoluteLocalABInfoFile(), table));
        int current = 0;
        for (const std::string& name : names) {
            fs::path file = WritableBundlePath(name);
            std::string content = fs::exists(file) ? ReadTextFile(file) : "";
            int version = content == Content(name, newVersion)   ? newVersion
                          : content == Content(name, oldVersion) ? oldVersion
                                                                 : 0;
            EXPECT_TRUE(version || content.empty()) << name << " is torn: " << content.size() << " bytes";
            const FileAssetInfo* recorded = table.Find(name);
            EXPECT_LE(recorded ? recorded->version : 0, version) << name;
            current += recorded && recorded->version == newVersion;
        }
        std::string list = UpdateManager::AbsoluteServerABInfoFileExternal();
        if (fs::exists(list)) EXPECT_NO_THROW(AssetBundleInfoList::Read(ReadFile(list), list));
        return current;
    }
};

TEST_F(PatchKillTest, OneReleaseStaysCompleteWhenTheUpdateIsKilledAtAnyChange) {
    int changes = 1;
    for (;; ++changes) {
        SCOPED_TRACE(fmt::format("killed after change {}", changes));
        PrepareOldContent();
        KillOutcome outcome = KillAtChange(folder / "user", changes, [&] { return Patch(); });
        if (outcome.finished) {
            EXPECT_EQ(outcome.result, int(names.size()));
            break;
        }
        const int arrived = KillAtChange(folder / "user", 1'000'000, [&] { return Start(); }).result;
        EXPECT_LE(arrived, int(names.size())) << "old and new files would be used together";
        KillOutcome next = KillAtChange(folder / "user", 1'000'000, [&] { return Patch(); });
        EXPECT_EQ(next.result, int(names.size()) - arrived) << "must download exactly the missing files";
        EXPECT_EQ(CheckContent(), int(names.size()));
        if (HasFailure()) break;
    }
    EXPECT_GT(changes, 20);
}

TEST_F(PatchKillTest, NoFileIsRecordedButMissingAfterAKilledDeletion) {
    auto clean = [&] {
        AssetWorld world(folder.path());
        world.Ship({"base.ab", 1, 0, "x"});
        world.StartPatching("x");
        bool deleted = false, installed = false;
        world.updates->DeleteGroup(0, 0, [&] { deleted = true; });
        if (!world.RunUntil([&] { return deleted; })) return 1;
        world.updates->ReInstall(1, [&] { installed = true; });
        const bool isDone = world.RunUntil([&] { return installed; });
        world.TakeComplaints();  // Discards the warning that the shipped bundle has another size.
        return isDone ? 0 : 1;
    };
    int changes = 1;
    for (;; ++changes) {
        SCOPED_TRACE(fmt::format("killed after change {}", changes));
        PrepareOldContent();
        KillOutcome outcome = KillAtChange(folder / "user", changes, clean);
        CheckContent();
        if (outcome.finished || HasFailure()) {
            EXPECT_EQ(outcome.result, 0);
            break;
        }
    }
    EXPECT_GT(changes, 6);
}

}  // namespace
}  // namespace client
