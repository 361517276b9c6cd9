#include "engine/device/Window.h"

#include <SDL.h>

#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/platform/Application.h"
#include "engine/platform/DeviceInfo.h"
#include "tests/engine/core/TestWorld.h"

namespace engine {
namespace {

std::vector<std::string> heard;

struct Ear : Component {
    void OnApplicationFocus(bool focused) override { heard.push_back(focused ? "focus" : "no focus"); }
    void OnApplicationPause(bool paused) override { heard.push_back(paused ? "pause" : "go on"); }
    BOOST_DESCRIBE_CLASS(Ear, (Component), (), (), ())
};

void Say(uint32_t type, uint8_t windowEvent = 0) {
    SDL_Event event{};
    event.type = type;
    event.window.event = windowEvent;
    Window::TellWorld(event);
}

}  // namespace

TEST(WindowTest, SystemEventsReachComponentsAsFocusAndPause) {
    TestWorld world;
    Register<Ear>("Test.Ear");
    SceneObject::Create("ear").AddComponent<Ear>();
    const bool background = std::exchange(Application::runInBackground, true);
    Say(SDL_WINDOWEVENT, SDL_WINDOWEVENT_FOCUS_LOST);
    Say(SDL_WINDOWEVENT, SDL_WINDOWEVENT_FOCUS_LOST);
    Say(SDL_WINDOWEVENT, SDL_WINDOWEVENT_FOCUS_GAINED);
    EXPECT_THAT(std::exchange(heard, {}), testing::ElementsAre("no focus", "focus"))
        << "no pause, since the program runs on in the background";
    Application::runInBackground = false;
    Say(SDL_WINDOWEVENT, SDL_WINDOWEVENT_FOCUS_LOST);
    Say(SDL_WINDOWEVENT, SDL_WINDOWEVENT_FOCUS_GAINED);
    EXPECT_THAT(std::exchange(heard, {}), testing::ElementsAre("no focus", "pause", "focus", "go on"));
    Say(SDL_APP_WILLENTERBACKGROUND);
    EXPECT_THAT(heard, testing::ElementsAre("pause"));
    Application::runInBackground = background;
}

TEST(WindowTest, CooldownsGoOnWhileAPhoneShowsAnotherProgram) {
    TestWorld world;
    const double begin = Time::exactUnscaledTime(), game = Time::exactTime();
    Time::SetRealTime(100);
    Say(SDL_APP_WILLENTERBACKGROUND);
    Time::SetRealTime(130);
    world.Frame(0.1f);  // a late frame
    Say(SDL_APP_WILLENTERBACKGROUND);
    Time::SetRealTime(160);
    Say(SDL_APP_DIDENTERFOREGROUND);
    Time::SetRealTime({});
    EXPECT_NEAR(Time::exactUnscaledTime() - begin, 60, 0.001);
    EXPECT_NEAR(Time::exactTime() - game, 0.1, 0.001) << "the game itself has rested";
}

TEST(WindowTest, ClipboardIsReadOnlyForPasting) {
    TestWorld world;
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    const Window window("copies", 64, 64);
    SDL_SetClipboardText("copied before");
    Say(SDL_WINDOWEVENT, SDL_WINDOWEVENT_FOCUS_GAINED);
    EXPECT_EQ(DeviceInfo::clipboard, "")
        << "reading it with the focus could clear it while the program that owns it is busy";
    SDL_SetClipboardText("copied while the window had the keyboard");
    EXPECT_EQ(DeviceInfo::ReadClipboard(), "copied while the window had the keyboard");
    DeviceInfo::clipboard.clear();
}

TEST(WindowTest, KeysAreNotTextUntilSomebodyTypes) {
    TestWorld world;
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    const Window window("keys", 64, 64);
    EXPECT_FALSE(SDL_IsTextInputActive()) << "an input method would take the game's keys";
}

TEST(WindowTest, OrientationFollowsTheDevicesRotationEvents) {
    TestWorld world;
    const ScreenOrientation before = DeviceInfo::orientation;
    for (auto [told, expected] : {std::pair(SDL_ORIENTATION_LANDSCAPE_FLIPPED, ScreenOrientation::LandscapeRight),
                                  {SDL_ORIENTATION_UNKNOWN, ScreenOrientation::LandscapeRight},
                                  {SDL_ORIENTATION_PORTRAIT, ScreenOrientation::Portrait},
                                  {SDL_ORIENTATION_LANDSCAPE, ScreenOrientation::LandscapeLeft}}) {
        SDL_Event event{};
        event.type = SDL_DISPLAYEVENT;
        event.display.event = SDL_DISPLAYEVENT_ORIENTATION;
        event.display.data1 = told;
        Window::TellWorld(event);
        EXPECT_EQ(DeviceInfo::orientation, expected);
    }
    DeviceInfo::orientation = before;
}

}  // namespace engine
