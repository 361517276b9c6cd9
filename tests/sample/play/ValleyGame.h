// The whole game without a screen and faster than real time: the sample's content as it is packed for players, both of
// its servers, and the client, played by simulated input alone.
//
//     ValleyGame game;
//     game.Play(Evening::Play("Login"));
//     EXPECT_THAT(game.errors, testing::IsEmpty());
//
// In the environment VALLEY_SHOTS=FOLDER leaves a picture there for every three seconds of the game, VALLEY_PHONE=yes
// takes them as large as a phone's, and VALLEY_SERVER=PORT plays in the world that another process serves.
#pragma once

#include "client/Client.h"
#include "client/app/StartScenes.h"
#include "client/assets/patch/AssetBundleInfo.h"
#include "client/assets/pools/PooledAsset.h"
#include "client/frame/ApplicationStateController.h"
#include "client/frame/GameFrame.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/GamePath.h"
#include "engine/Engine.h"
#include "engine/core/Sequence.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "engine/json/Records.h"
#include "engine/platform/Platform.h"
#include "engine/render/Image.h"
#include "engine/render/Render.h"
#include "engine/text/Text.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/events/EventSystem.h"
#include "engine/ui/text/Text.h"
#include "sample/play/Evening.h"
#include "sample/play/Play.h"
#include "sample/play/VoiceMail.h"
#include "sample/server/ContentServer.h"
#include "sample/world/GameWorld.h"
#include "tests/engine/core/TestWorld.h"
#include "tests/sample/play/OtherThreads.h"

namespace client {

// Returns the folder of the packed content, which the build creates.
inline fs::path ValleyContent() {
    return fs::read_symlink("/proc/self/exe").parent_path() / "valley";
}

// Returns the people of the sample; the three heroes come first.
inline std::vector<sample::Nature> People() {
    return ReadJson<std::vector<sample::Nature>>(ReadTextFile("sample/content/people.json"), "people");
}

// Returns the area of an element on the screen, in pixels.
inline Rect PlaceOnScreen(const RectTransform& part) {
    const auto corners = part.worldCorners();
    const Camera* camera = Canvas::Above(part)->camera();
    const Vec2 low = ScreenPlace::Of(corners[0], camera), high = ScreenPlace::Of(corners[2], camera);
    return Rect::MinMax(low.x, low.y, high.x, high.y);
}

// Returns the text of the object at this path; empty if there is none.
inline std::string TextOf(const std::string& path) {
    const SceneObject* object = SceneObject::Find(path);
    const Text* text = object ? object->GetComponent<Text>() : nullptr;
    return text ? text->text() : "";
}
// Returns whether the text of the object at this path reports a problem that the game is trying to solve. Such texts
// end in three dots in every language.
inline bool TellsOfTrouble(const std::string& line) {
    return TextOf(line).ends_with("...");
}

struct ValleyGame {
    static inline bool wasPlayed = false;  // by this process
    ScratchFolder folder;
    sample::ContentServer files;
    std::unique_ptr<sample::GameWorld> valley;  // null while the server is down, or if another process runs it
    std::vector<std::string> errors;
    bool endsWithErrors = true;
    std::unique_ptr<Device> device;
    World world;
    sample::VoiceMail voices{folder / "voices"};
    double now = 0;
    double computed = 0;  // the processor time of the last frame, in milliseconds
    // each frame waits until sockets, files and servers are idle, so that every run is the same
    bool waitsForOthers = false;
    // uses the real clock, so that work with a time limit per frame is spread over several frames
    bool clockRuns = false;

    // `data`: the folder that another client left behind on its device.
    explicit ValleyGame(const fs::path& data = {}, std::unique_ptr<Device> eyes = Eyes(),
                        fs::path people = "sample/content/people.json")
        : device(std::move(eyes)), people_(std::move(people)) {
        wasPlayed = true;
        setenv("LC_ALL", "en_GB.UTF-8", 1);  // Tests know the heroes by their English names.
        const fs::path content = ValleyContent();
        const char* elsewhere = getenv("VALLEY_SERVER");
        if (!elsewhere) StartServer();
        if (!data.empty()) fs::copy(data, folder / "data", fs::copy_options::recursive);
        const auto list = AssetBundleInfoList::Read(ReadFile(content / "release/assetbundleServerInfo.bytes"), "list");
        for (const AssetBundleInfo& info : list.entries())
            files.Offer({info.filePath, info.version, info.group,
                         std::string(AsText(ReadFile(content / "release" / info.filePath)))});
        fs::copy(content / "shipped", folder / "shipped", fs::copy_options::recursive);
        std::string config = ReadTextFile("sample/AppConfig.json");
        config = ReplaceAll(config, "GAME_PORT", elsewhere ? elsewhere : std::to_string(valley->port()));
        WriteAtomically(folder / "shipped/AppConfig.json",
                        ReplaceAll(config, "CONTENT_PORT", std::to_string(files.port())));
        Platform::shippedFiles = (folder / "shipped").string();
        Platform::persistentData = (folder / "data").string();
        GamePath::m_IsInit = false;
        AppDataModel::Reset();
        ApplicationStateController::CurrentState = eApplicationState::eNone;
        Time::SetRealTime(now);
        InstallEngine(world, *device, AudioMixer::Output::Memory);
        Render::draws = false;
        InstallClient();
        VoiceService::Provide(&voices);
        sample::InstallPlay();
        StartScenes::Install();
        Scenes::Load("Start");
    }
    ~ValleyGame() {
        world.Quit();
        AudioMixer::Shutdown();
        Render::draws = true;
        Time::SetRealTime({});
        GameFrame::gameApplication.reset();
        GameFrame::isAppQuitted = false;
        GameFrame::UICamera = {};
        PooledAsset::IsApplicationQuited = false;
        Log::filter = LogType::Log;
        Log::RemoveListener(listener_);
        AppDataModel::Reset();
    }
    // Changes a byte within a downloaded bundle; the archive still opens.
    void HarmWithin(const char* bundle) const {
        const fs::path file = folder / "data/Windows" / bundle;
        std::string bytes = ReadTextFile(file);
        bytes[bytes.size() / 3] ^= 1;
        WriteAtomically(file, bytes);
    }

    void StartServer(uint16_t port = 0) {
        valley = std::make_unique<sample::GameWorld>(people_, port, sample::GameWorld::Clock::Given);
        valley->Keep(folder.path());
    }
    // From now on, heroes enter the game beside the smith, who offers them his wares.
    void BeginBesideTheSmith() const {
        for (const sample::Being& each : valley->Everybody())
            if (!each.nature.sells.empty()) valley->SetHome(each.nature.scene, each.place + Vec2{0.5f, -0.9f});
    }

    void Frame(float step = 0.05f) {
        now += double(step);
        Time::SetRealTime(clockRuns ? std::optional<double>() : now);
        if (valley) valley->Advance(step);
        OtherThreads::LetFinish();
        const char* album = getenv("VALLEY_SHOTS");
        if (album) Render::draws = now > 3 * shots_;
        const double begin = Computed();
        world.Frame(step);
        computed = Computed() - begin;
        if (album && Render::draws)
            WriteAtomically(fs::path(album) / fmt::format("{:03}.png", ++shots_), EncodePng(Render::screen().Read()));
        if (waitsForOthers) return OtherThreads::LetFinish();
        std::this_thread::sleep_for(std::chrono::microseconds(500));  // Lets the threads of sockets and files run.
    }
    // Plays until the sequence is done or the game was quit. An error ends it, too, unless `endsWithErrors` is false.
    void Play(Sequence part) {
        const SequenceHandle hand = RunSequence(std::move(part));
        while (!hand.isDone() && !world.quitAsked() && (errors.empty() || !endsWithErrors)) Frame();
    }
    template <class Condition>
    bool Until(Condition isSo, int seconds = 120) {
        for (double end = now + seconds; now < end && !isSo();) Frame();
        return isSo();
    }
    // With PICTURES=folder in the environment: saves what the player sees now.
    void TakePicture(const std::string& name) {
        const char* pictures = getenv("PICTURES");
        if (!pictures) return;
        Render::draws = true;
        Frame();
        Render::draws = false;
        WriteAtomically(fs::path(pictures) / fmt::format("{}_{}.png", device->height(), name),
                        EncodePng(Render::screen().Read()));
    }
    void Pass(double seconds) {
        for (const double end = now + seconds; now < end;) Frame();
    }

private:
    static std::unique_ptr<Device> Eyes() {
        return getenv("VALLEY_PHONE") ? Device::OffScreen(2340, 1080) : Device::OffScreen(1280, 720);
    }

    const fs::path people_;
    int shots_ = 0;
    // Returns this thread's processor time, so that a busy machine doesn't matter.
    static double Computed() {
        timespec time;
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return double(time.tv_sec) * 1e3 + double(time.tv_nsec) * 1e-6;
    }
    int listener_ = Log::AddListener([this](const std::string& message, const std::string& stack, LogType type) {
        if (type == LogType::Error || type == LogType::Exception || type == LogType::Assert)
            errors.push_back(message + "\n" + stack);
    });
};

// A process can only play one game: a second one would find what the first has left in static variables. `./test` starts a
// process for each test. If several tests run in one process, only the first of them plays.
struct OneGamePerProcess : testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        if (ValleyGame::wasPlayed) GTEST_SKIP() << "this process has already played a game";
    }
};
inline const bool skipsFurtherGames =
    (testing::UnitTest::GetInstance()->listeners().Append(new OneGamePerProcess), true);

}  // namespace client
