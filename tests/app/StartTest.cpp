// Runs the client's real start-up from its first scene on, in a folder of its own.
#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>

#include "client/Client.h"
#include "client/app/FirstInstallScript.h"
#include "client/app/MainEntry.h"
#include "client/app/StartScenes.h"
#include "client/assets/patch/AssetBundleInfo.h"
#include "client/assets/patch/UpdateDefines.h"
#include "client/files/DataLoader.h"
#include "client/frame/ApplicationStateController.h"
#include "client/frame/GameFrame.h"
#include "client/frame/Looper.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/base/Utility.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/ApplicationDefines.h"
#include "client/frame/config/GamePath.h"
#include "client/frame/contracts/IGameApplication.h"
#include "client/frame/contracts/IGameStateHub.h"
#include "client/frame/log/GameLogger.h"
#include "client/render/R4OSystem.h"
#include "client/script/LuaManager.h"
#include "engine/content/AssetKinds.h"
#include "engine/files/Checksum.h"
#include "engine/files/Files.h"
#include "engine/lua/ScriptState.h"
#include "engine/platform/DeviceInfo.h"
#include "engine/platform/Platform.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Interface.h"
#include "engine/ui/controls/Slider.h"
#include "tests/ReadOnly.h"
#include "tests/WaitUntil.h"
#include "tests/engine/core/TestWorld.h"
#include "tests/engine/render/Stage.h"
#include "tools/packing/Packer.h"

// After this many files have been renamed to their final names, the process exits as if it had been killed. 0: never.
static int filesUntilKill = 0;

extern "C" int rename(const char* from, const char* to) noexcept {
    int result = renameat(AT_FDCWD, from, AT_FDCWD, to);
    if (filesUntilKill > 0 && --filesUntilKill == 0) _exit(9);
    return result;
}

namespace client {
namespace {

using testing::Contains;
using testing::HasSubstr;

struct Client {
    TestWorld world;
    fs::path folder;

    explicit Client(const fs::path& folder) : folder(folder) {
        InstallClient();
        Platform::shippedFiles = (folder / "shipped").string();
        Platform::persistentData = (folder / "data").string();
        GamePath::m_IsInit = false;
        AppDataModel::Reset();
        ApplicationStateController::CurrentState = eApplicationState::eNone;
        static int source = Scenes::AddSource([](const std::string& name) -> Scenes::Builder {
            if (name == "FirstInstall")
                return [] { SceneObject::Create("install").AddComponent<FirstInstallScript>(); };
            if (name == "Loading") return [] {};
            return nullptr;
        });
        (void)source;
        SceneObject::Create("application").AddComponent<ApplicationStateController>();
        SceneObject::Create("start").AddComponent<MainEntry>();
    }
    ~Client() {
        world.Quit();
        GameFrame::gameApplication.reset();
        GameFrame::isAppQuitted = false;
        Log::filter = LogType::Log;
        AppDataModel::Reset();
        world.TakeComplaints();
    }

    static void Ship(const fs::path& folder, const std::string& config) {
        WriteAtomically(folder / "shipped/AppConfig.json", config);
        WriteAtomically(folder / "shipped/lua/a.ab", std::string(1000, 'a'));
        WriteAtomically(folder / "shipped/b.ab", std::string(1000, 'b'));
        WriteAtomically(folder / "shipped" / Utility::GetPlatformName() / UpdateDefines::server_filename,
                        AssetBundleInfoList("shipped", {}).Write());
    }
    bool RunUntil(eApplicationState state, double seconds = 20) {
        for (double end = Time::realTime() + seconds; Time::realTime() < end; usleep(300)) {
            world.Frame(0.01f);
            if (ApplicationStateController::CurrentState == state) return true;
        }
        return false;
    }
    std::string Read(const char* file) const {
        return fs::exists(folder / "data" / file) ? ReadTextFile(folder / "data" / file) : "";
    }
};

const std::string config =
    "version:12\nKilnEngine.version:5\ninstall_bundles:lua/a.ab,,/"
    "b.ab\nlog.filterLogType:3\nopenBugly:true\nno_update:true\n";

struct Listener : Component, IAppliactionStateEvent {
    std::vector<std::string>* calls;
    bool fails = false;
    void OnApplicationStateChange(eApplicationState, eApplicationState now) override {
        if (fails) throw InvalidOperation("one listener fails");
        calls->push_back(fmt::format("state {} quitted {}", int(now), GameFrame::isAppQuitted));
    }
    BOOST_DESCRIBE_CLASS(Listener, (Component), (), (), ())
};

struct StartTest : testing::Test {
    ScratchFolder folder;
};

// Starts the client with the given folder in a separate process that is killed after `killAfter` files. Returns its
// exit status.
int StartProcess(const fs::path& folder, int killAfter) {
    std::vector<std::string> variables{"START_FOLDER=" + folder.string(),
                                       fmt::format("START_KILL_AFTER={}", killAfter)};
    char* environment[] = {variables[0].data(), variables[1].data(), nullptr};
    const char* arguments[] = {"start", "--gtest_filter=ProcessOfItsOwn.*", "--gtest_also_run_disabled_tests", nullptr};
    pid_t process = 0;
    posix_spawn_file_actions_t quiet;
    posix_spawn_file_actions_init(&quiet);
    std::string log = (folder / "process.log").string();
    for (int stream : {1, 2})
        posix_spawn_file_actions_addopen(&quiet, stream, log.c_str(), O_WRONLY | O_CREAT | O_APPEND, 0644);
    posix_spawn(&process, "/proc/self/exe", &quiet, nullptr, const_cast<char**>(arguments), environment);
    posix_spawn_file_actions_destroy(&quiet);
    int status = 0;
    waitpid(process, &status, 0);
    return WEXITSTATUS(status);
}

}  // namespace

TEST_F(StartTest, OnlyFirstAndUpdatedStartsInstallBundles) {
    Client::Ship(folder.path(), config);
    {
        Client client(folder.path());
        ASSERT_TRUE(client.RunUntil(eApplicationState::eInstall));
        EXPECT_EQ(SceneObject::Find("[Runtime]Loaders")->scene(), &Scenes::persistent());
        EXPECT_THAT(MainEntryState::criticalInfo(), Contains("no_update = true"));
        EXPECT_FALSE(ApplicationDefines::enableAndroidPlinthProxy);
        ASSERT_TRUE(client.RunUntil(eApplicationState::eLoading));
        EXPECT_EQ(client.Read("version.json"),
                  "INSTALL_FLAG:1\r\ng0:12\r\nKilnEngine.version:5\r\nAPP_OPEN_COUNT:1\r\nAPI_LEVEL:25031801\r\n");
        EXPECT_EQ(client.Read("lua/a.ab"), std::string(1000, 'a'));
        EXPECT_EQ(client.Read("b.ab"), std::string(1000, 'b'));
    }
    {
        Client client(folder.path());
        ASSERT_TRUE(client.RunUntil(eApplicationState::eLoading));
        EXPECT_THAT(client.Read("version.json"), HasSubstr("APP_OPEN_COUNT:2"));
        AppDataModel::SetGroupVersion(7, 3);
        AppDataModel::SetOpenAppCount(0);  // An interrupted installation leaves the number of starts at 0.
    }
    {
        Client client(folder.path());
        ASSERT_TRUE(client.RunUntil(eApplicationState::eInstall));
        ASSERT_TRUE(client.RunUntil(eApplicationState::eLoading));
        EXPECT_THAT(client.Read("version.json"), testing::Not(HasSubstr("g7")))
            << "a new installation must start with an empty folder";
    }
    WriteAtomically(folder / "shipped/AppConfig.json", "version:13\nKilnEngine.version:5\ninstall_bundles:b.ab\n");
    WriteAtomically(folder / "shipped/b.ab", "new");
    Client client(folder.path());
    ASSERT_TRUE(client.RunUntil(eApplicationState::eInstall));
    EXPECT_EQ(FirstInstallScript::sWritablePathVersion, 12);
    EXPECT_EQ(FirstInstallScript::sAppVersion, 13);
    ASSERT_TRUE(client.RunUntil(eApplicationState::eLoading));
    EXPECT_EQ(client.Read("b.ab"), "new");
    EXPECT_THAT(client.Read("version.json"), HasSubstr("g0:13"));
}

TEST_F(StartTest, CompleteInstallationStartsFromAReadOnlyFolder) {
    Client::Ship(folder.path(),
                 "version:13\nKilnEngine.version:5\ninstall_bundles:lua/a.ab,/b.ab\nlog.enableFileLog:true\n");
    ASSERT_EQ(StartProcess(folder.path(), 0), 0);
    for (int i = 0; i < 7; ++i) WriteAtomically(folder / fmt::format("data/log{}.txt", i), "old");
    ReadOnly locked(folder.path());
    Client client(folder.path());
    EXPECT_TRUE(client.RunUntil(eApplicationState::eLoading));
    GameLogger::SaveLogFile("as scripts do");
}

TEST_F(StartTest, BundleThatCannotBeCopiedFailsTheInstallation) {
    std::string shown;
    GameLogger::showErrorBoxAction = [&](const std::string& text, const std::string&, LogType) { shown = text; };
    WriteAtomically(folder / "outside.ab", "x");
    Client::Ship(folder.path(), "version:12\ninstall_bundles:b.ab,../outside.ab\n");
    {
        Client client(folder.path());
        client.world.Frame(0);
        for (int i = 0; i < 4000 && shown.empty(); ++i) client.RunUntil(eApplicationState::eLoading, 0.005);
        EXPECT_EQ(shown, "unable install ../outside.ab");
        EXPECT_EQ(ApplicationStateController::CurrentState, eApplicationState::eInstall);
    }
    Client again(folder.path());
    EXPECT_TRUE(again.RunUntil(eApplicationState::eInstall)) << "the next start must try to install again";
    GameLogger::showErrorBoxAction = nullptr;
}

TEST_F(StartTest, BundleThatTheProgramLacksIsSkipped) {
    Client::Ship(folder.path(), "version:12\ninstall_bundles:missing.ab,b.ab\n");
    Client client(folder.path());
    EXPECT_TRUE(client.RunUntil(eApplicationState::eLoading));
    EXPECT_EQ(client.Read("b.ab"), std::string(1000, 'b'));
}

// A new version of the program starts in a folder with downloaded bundles, into which it also copies its shipped
// bundles.
struct ProgramUpdate : StartTest {
    const std::string platform = Utility::GetPlatformName(), installs = "install_bundles:" + platform + "/base.ab";

    void Start(const std::string& config) {
        Client::Ship(folder.path(), config + "\nKilnEngine.version:5\n");
        WriteAtomically(folder / "shipped" / platform / "base.ab", std::string_view("the program's own"));
        Client client(folder.path());
        bool isBroken = false;
        GameLogger::showErrorBoxAction = [&](auto&&...) { isBroken = true; };
        for (int i = 0; i < 4000 && !isBroken && !client.RunUntil(eApplicationState::eLoading, 0.005); ++i) {
        }
        GameLogger::showErrorBoxAction = nullptr;
        EXPECT_EQ(isBroken, config.find("missing") != config.npos);
    }
    void Download(const std::vector<std::string>& names, const std::vector<std::string>& missing = {}) {
        std::vector<AssetBundleInfo> list;
        for (const std::string& name : names) {
            WriteAtomically(folder / "data" / platform / name, name);
            list.push_back(
                {.filePath = name, .version = 7, .crc = Crc32(AsBytes(name)), .fileSize = int64_t(name.size())});
        }
        for (const std::string& name : missing)
            list.push_back({.filePath = name, .version = 7, .crc = 1, .fileSize = 1});
        WriteAtomically(folder / "data" / platform / UpdateDefines::server_filename,
                        AssetBundleInfoList("downloaded", list).Write());
    }
    std::string Downloaded(const std::string& name) const {
        const fs::path file = folder / "data" / platform / name;
        return fs::exists(file) ? ReadTextFile(file) : "";
    }
};

TEST_F(ProgramUpdate, CompleteDownloadedReleaseIsNotOverwritten) {
    Start("version:12\n" + installs);
    EXPECT_EQ(Downloaded("base.ab"), "the program's own");
    Download({"base.ab", "village.ab"});
    Start("version:13\n" + installs);
    EXPECT_EQ(AppDataModel::GetResourceVersion(), 13);
    EXPECT_EQ(Downloaded("base.ab"), "base.ab");
}

// Downloads are discarded only if they belong to another engine version.
TEST_F(ProgramUpdate, LostVersionFileDoesNotDiscardDownloads) {
    const fs::path bundles = folder / "data" / platform, whole = bundles / "assetbundleServerInfo.before.bytes";
    Start("version:12\n" + installs);
    Download({"base.ab"});
    fs::copy(bundles / UpdateDefines::server_filename, whole);
    fs::remove(folder / "data/version.json");
    Start("version:12\n" + installs);
    EXPECT_EQ(Downloaded("base.ab"), "base.ab");
    EXPECT_TRUE(fs::exists(whole));
    WriteAtomically(folder / "data/version.json", std::string_view("KilnEngine.version:4\ng0:12\n"));
    Start("version:12\n" + installs);
    EXPECT_EQ(Downloaded("base.ab"), "the program's own");
    EXPECT_FALSE(fs::exists(whole));
}

// An installation fails when the disk is full, for example. The downloads may have taken hours, so they must be kept.
TEST_F(ProgramUpdate, FailedInstallationKeepsDownloads) {
    Start("version:12\n" + installs);
    Download({"village.ab"}, {"meadow.ab"});
    for (int attempt = 0; attempt < 2; ++attempt) Start("version:13\n" + installs + ",../missing.ab");
    Start("version:13\n" + installs);
    EXPECT_EQ(Downloaded("village.ab"), "village.ab");
}

TEST_F(StartTest, DamagedVersionOrConfigurationFilesDoNotPreventAStart) {
    Client::Ship(folder.path(), config);
    for (const char* file : {"version.json", "AppConfig.json"}) {
        for (const char* damage : {"g0:1r\nversion:1r\n", "version:12\nversion:12\n", "a folder"}) {
            const fs::path path = folder / "data" / file;
            fs::remove_all(path);
            damage == std::string_view("a folder") ? void(fs::create_directories(path / "x"))
                                                   : WriteAtomically(path, std::string_view(damage));
            for (int start : {1, 2}) {
                Client client(folder.path());
                EXPECT_TRUE(client.RunUntil(eApplicationState::eLoading)) << start << file << damage;
                EXPECT_EQ(AppDataModel::GetAppResourceVersion(), 12);
            }
            fs::remove_all(path);
        }
    }
}

TEST_F(StartTest, QuittingNotifiesAllListenersInOrder) {
    Register<Listener>("Listener");
    Client::Ship(folder.path(), config);
    std::vector<std::string> calls;
    Client client(folder.path());
    ASSERT_TRUE(client.RunUntil(eApplicationState::eLoading));
    EXPECT_FALSE(R4OSystemLocator::R4OSystemInstance().isDefault()) << "the game must have installed its own system";
    auto& broken = SceneObject::Create("broken").AddComponent<Listener>([](Listener& made) { made.fails = true; });
    ApplicationStateController::m_Events.push_back(&broken);
    auto& listener = SceneObject::Create("hub").AddComponent<Listener>([&](Listener& made) { made.calls = &calls; });
    ApplicationStateController::m_Events.push_back(&listener);
    MsgDispatcher::AddEventListener(GlobalEventType::APPLICATION_EVT_QUIT,
                                    [&](const Variant::List&) { calls.push_back("quit event"); });
    ApplicationStateController::ChangeState(int(eApplicationState::eLogin));
    ApplicationStateController::ChangeState(int(eApplicationState::eLogin));
    EXPECT_TRUE(GameFrame::isPlaying);
    client.world.Quit();
    EXPECT_THAT(calls, testing::ElementsAre("state 4 quitted false", "quit event", "state 6 quitted false"));
    EXPECT_TRUE(GameFrame::isQuitted());
    EXPECT_FALSE(GameFrame::isPlaying);
}

// Runs the client on a screen, from its first scene to the login.
TEST_F(StartTest, BuiltInScenesLeadToTheLogin) {
    Client::Ship(folder.path(), config + "entry:base.main\n");
    WriteAtomically(folder / "content/base/main.lua", std::string_view(R"(
        LuaApplication = {}
        function Main()
            Lua.MessageInterface.AddEventListener(GlobalEventType.APPLICATION_EVT_UPDATE_INITUI, function() asked = true end)
        end)"));
    WriteAtomically(folder / "content/config/setting/assetbundle_property.json", std::string_view("[]"));
    packing::Pack({.source = folder / "content", .target = folder / "release"});
    packing::Ship(folder / "release", folder / "shipped/Windows", {"Windows", "base.ab", "config.ab"});
    AddContentKinds();
    Platform::shippedFiles = (folder / "shipped").string();
    Platform::persistentData = (folder / "data").string();
    GamePath::m_IsInit = false;
    AppDataModel::Reset();
    ApplicationStateController::CurrentState = eApplicationState::eNone;
    Stage stage(320, 180);
    InstallInterface(stage.world);
    Tweens::Install(stage.world);
    DestroyImmediate(stage.eye->sceneObject());
    InstallClient();
    StartScenes::Install();
    Scenes::Load("Start");
    bool loaded = false;
    auto frames = [&](auto done) { return WaitUntil(done, [&] { stage.world.Frame(0.02f); }); };
    ASSERT_TRUE(frames([&] { return Scenes::Find("Loading") && SceneObject::Find("[Runtime]GameModeManager"); }));
    struct Control : IGameStateListener {
        bool started = false;
        void StartupApplication() override { started = true; }
    } control;
    IGameStateHub::Instance().RegisterControl(control);
    MsgDispatcher::AddEventListener(GlobalEventType::APPLICATION_EVT_CS_INITLOAD_FINISH,
                                    [&](const Variant::List&) { loaded = control.started; });
    ASSERT_TRUE(frames([] { return LuaManager::Singleton() && LuaManager::Singleton()->IsLuaStateReady(); }));
    std::string told;
    const int listener = Log::AddListener([&](const std::string& text, const std::string&, LogType) { told += text; });
    for (int i = 0; i < 20; ++i) stage.world.Frame(0.02f);
    Log::RemoveListener(listener);
    EXPECT_FALSE(loaded) << "the scripts must finish patching first";
    EXPECT_THAT(told, HasSubstr("start-up waits until the scripts send APPLICATION_EVT_LUA_UPDATE_FINISH"));
    ScriptState::current().Run("function WasAsked() return asked end");
    EXPECT_TRUE(ScriptState::current().Function("WasAsked").Call<bool>())
        << "the scripts must be asked to show their first window";
    AppDataModel::SetVersionJsonWriteFileInterval(1);
    AppDataModel::SetGroupVersion(7, 3);
    for (int i = 0; i < 20; ++i) stage.world.Frame(0.02f);
    EXPECT_THAT(ReadTextFile(JoinPath(GamePath::cachePath, "version.json")), HasSubstr("g7:3"));
    EXPECT_GT(DeviceInfo::systemMemorySize, 0);
    const Ref<Slider> bar = SceneObject::FindComponent<Slider>();
    bar->SetValue(0.5f);
    stage.Frame();
    EXPECT_GT(stage.At(0.3f, 0.107f).r, 0.8f) << "the left half of the progress bar must be bright";
    EXPECT_LT(stage.At(0.7f, 0.107f).r, 0.3f);
    DataLoader::Instance().ReloadBundles();  // The scripts do this after patching.
    MsgDispatcher::SendMessage(GlobalEventType::APPLICATION_EVT_LUA_UPDATE_FINISH);
    float least = 1;
    EXPECT_TRUE(frames([&] {
        if (bar) least = std::min(least, bar->value());
        return loaded && !SceneObject::Find("Loading");
    }));
    EXPECT_GE(least, 0.5f) << "the bar must not jump back from where the scripts left it";
    EXPECT_TRUE(bar) << "the loading screen must stay until the login window is there";
    EXPECT_TRUE(frames([&] { return !bar; }));
    stage.Frame();
    EXPECT_GT(stage.At(0.5f, 0.5f).b, 0.1f)
        << "the screen must show the dusk colour, not black, until the first window opens";
    stage.world.Quit();
    GameFrame::gameApplication.reset();
    GameFrame::isAppQuitted = false;
    Log::filter = LogType::Log;
    MsgDispatcher::Instance().OnDestroy();
    AppDataModel::Reset();
    EXPECT_THAT(stage.world.TakeComplaints(), AllOf(Contains(HasSubstr("brings no quality tiers")),
                                                    Contains(HasSubstr("brings no game configuration"))))
        << "missing settings must be logged, and the client must start without them";
}

// Run by StartProcess in a process of its own.
TEST(ProcessOfItsOwn, DISABLED_ClientStartThatMayBeKilled) {
    filesUntilKill = atoi(getenv("START_KILL_AFTER"));
    Client client(getenv("START_FOLDER"));
    ASSERT_TRUE(client.RunUntil(eApplicationState::eLoading));
    filesUntilKill = 0;
    EXPECT_EQ(client.Read("lua/a.ab") + client.Read("b.ab"), std::string(1000, 'a') + std::string(1000, 'b'));
    EXPECT_EQ(AppDataModel::GetResourceVersion(), 13);
    EXPECT_EQ(AppDataModel::GetAPILevel(), 25031801);
}

TEST_F(StartTest, ClientStartsAfterBeingKilledDuringInstallationOrUpdate) {
    for (bool update : {false, true}) {
        int kills = 0;
        for (int files = 1;; ++files) {
            fs::remove_all(folder / "data");
            if (update) {
                Client::Ship(folder.path(), config);
                Client before(folder.path());
                ASSERT_TRUE(before.RunUntil(eApplicationState::eLoading));
            }
            Client::Ship(folder.path(), "version:13\nKilnEngine.version:5\ninstall_bundles:lua/a.ab,/b.ab\n");
            if (update) WriteAtomically(folder / "data/b.ab", "old");
            if (StartProcess(folder.path(), files) != 9) break;
            ++kills;
            ASSERT_EQ(StartProcess(folder.path(), 0), 0)
                << "killed after " << files << " files, update " << update << "\n"
                << ReadTextFile(folder / "process.log");
        }
        EXPECT_GE(kills, 5) << "update " << update;
    }
}

}  // namespace client
