// The client's program: the main loop around the client library, with a window or off screen.
#include <unistd.h>

#include <csignal>
#include <thread>

#include "client/Client.h"
#include "client/app/StartScenes.h"
#include "client/assets/patch/RebootHelper.h"
#include "engine/Engine.h"
#include "engine/content/Bundle.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/StandardStreams.h"
#include "engine/core/Time.h"
#include "engine/device/Window.h"
#include "engine/files/Files.h"
#include "engine/input/Input.h"
#include "engine/platform/Application.h"
#include "engine/platform/FolderOwner.h"
#include "engine/platform/Platform.h"
#include "engine/render/Image.h"
#include "engine/render/Render.h"
#include "sample/play/Evening.h"
#include "sample/play/PeopleSeen.h"
#include "sample/play/Play.h"
#include "sample/play/VoiceMail.h"
#include "sample/program/Options.h"
#include "sample/program/Times.h"
#include "sample/scenes/Kit.h"

namespace sample {
namespace {

using namespace engine;

volatile std::sig_atomic_t interrupted = 0;

// The first signal ends the main loop. The second ends the process at once, in case a script loops for ever.
void Interrupt(int signal) {
    interrupted = 1;
    std::signal(signal, SIG_DFL);
}

// Counts logged errors for the exit code.
struct ErrorCount {
    int errors = 0;
    int listener = Log::AddListener([this](const std::string&, const std::string&, LogType type) {
        errors += type == LogType::Error || type == LogType::Exception || type == LogType::Assert;
    });
    ~ErrorCount() { Log::RemoveListener(listener); }
};

class Program {
public:
    explicit Program(const Options& options) : options_(options) {
        Platform::shippedFiles = fs::absolute(options.shipped).string();
        Platform::persistentData = fs::absolute(options.data).string();
        if (!options.offscreen) window_ = std::make_unique<Window>("The valley", options.width, options.height);
        device_.emplace(window_ ? Device::ForWindow(*window_) : Device::OffScreen(options.width, options.height));
        RunAsOwnerOf(Platform::persistentData, options.shots);  // must come before any file is written
        // off screen, sounds are only played if a sound driver is chosen
        const bool isHeard = window_ || std::getenv("ALSOFT_DRIVERS");
        InstallEngine(world_, *device_, isHeard ? AudioMixer::Output::Speakers : AudioMixer::Output::Silence);
        if (window_) Input::Listen(*window_);
        client::InstallClient();
        VoiceService::Provide(&voices_);
        InstallPlay();
        times_.emplace(world_, *device_);
        SampleScenes::Install();
        client::StartScenes::Install();
        Scenes::Load(options.scene.empty() ? "Start" : SceneToOpen());
        if (!options.evening.empty()) evening_ = RunSequence(Evening::Play(options.evening, options.until));
    }
    ~Program() {
        world_.Quit();
        AudioMixer::Shutdown();
    }

    int Run() {
        double last = Time::realTime(), begin = last;
        while (!interrupted && !world_.quitAsked() && !(window_ && window_->closed())) {
            double now = Time::realTime();
            if (options_.seconds > 0 && now - begin >= options_.seconds) break;
            if (!options_.until.empty() && evening_.isDone()) break;
            if (window_) window_->Poll();
            if (window_ && window_->resting()) {
                std::this_thread::sleep_for(std::chrono::milliseconds(50));
                last = Time::realTime();
                continue;
            }
            // Rendering in software is slow. Off screen, only the frames that are saved as pictures are drawn, if any
            // are to be saved.
            const bool isKept = !options_.shots.empty() && now - begin >= shotsTaken_ + 1;
            Render::draws = isKept || (window_ ? window_->isSeen() : options_.shots.empty());
            times_->BeginFrame();
            world_.Frame(float(std::min(now - last, Time::longestFrame)));
            times_->NotePicture();
            if (isKept) {  // saving takes long, so this frame isn't timed
                TakeShot();
            } else {
                times_->EndFrame();
            }
            last = now;
            Application::HoldBack(now, window_ && Render::draws ? 0 : 60);  // in a window, the display sets the pace
        }
        if (options_.scene.empty()) std::fputs(times_->Tell().c_str(), stdout);  // fmt::print could throw
        if (!options_.until.empty()) ProveArrival();
        return errors_.errors == 0 ? 0 : 1;
    }

private:
    // Returns the scene named on the command line: a sample scene such as "fog", or one from a bundle, such as
    // "out/map/village.ab:Village".
    std::string SceneToOpen() {
        size_t end = options_.scene.find(".ab:");
        if (end == std::string::npos) {
            const auto& known = SampleScenes::all();
            if (std::none_of(known.begin(), known.end(), [&](auto& each) { return each.name == options_.scene; }))
                throw BadArgument(
                    fmt::format("there is no scene \"{}\"; run with --list to see all scenes", options_.scene));
            return options_.scene;
        }
        StockShaders();
        Bundle::Open(options_.scene.substr(0, end + 3));
        return options_.scene.substr(end + 4);
    }

    void ProveArrival() {
        if (!evening_.isDone()) LogError("The automatic play didn't reach the scene \"{}\" in time", options_.until);
        const size_t seen = PixelsOfPeople();
        const size_t fewest = size_t(options_.width) * options_.height / 1000;
        if (seen < fewest) LogError("No player is visible: characters cover only {} pixels of the picture", seen);
        if (errors_.errors == 0)
            fmt::print("The automatic play reached the scene \"{}\"; characters cover {} pixels of the picture\n",
                       options_.until, seen);
        if (!options_.shots.empty()) TakeShot();
    }

    void TakeShot() {
        fs::path path = fs::path(options_.shots) / fmt::format("{:03}.png", ++shotsTaken_);
        WriteAtomically(path, EncodePng(Render::screen().Read()));
    }

    const Options& options_;
    ErrorCount errors_;
    std::unique_ptr<Window> window_;
    std::optional<TimedDevice> device_;
    World world_;
    std::optional<Times> times_;  // created after the engine and client, so that it measures their work
    VoiceMail voices_{fs::absolute(options_.data) / "voices"};
    SequenceHandle evening_;
    int shotsTaken_ = 0;
};

}  // namespace
}  // namespace sample

int main(int count, char** words) {
    using namespace sample;
    OutliveReaders();
    try {
        Options options = Options::Read(count, words);
        if (options.help) {
            fmt::print("{}", Options::usage());
            return 0;
        }
        if (options.list) {
            SampleScenes::Install();
            for (const SampleScene& scene : SampleScenes::all()) fmt::print("{:<16}{}\n", scene.name, scene.about);
            return 0;
        }
        for (int signal : {SIGINT, SIGTERM}) std::signal(signal, Interrupt);
        int code = Program(options).Run();
        if (client::RebootHelper::restartAsked) execv("/proc/self/exe", words);
        return code;
    } catch (const std::exception& e) {
        PrintError(fmt::format("The client can't run: {}\n", e.what()));
        return 2;
    }
}
