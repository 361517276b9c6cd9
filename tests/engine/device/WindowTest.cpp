#include "engine/device/Window.h"

#include <SDL.h>

#include "engine/core/SceneObject.h"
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

TEST(WindowTest, ClipboardIsReadWhenTheWindowGetsTheFocus) {
    TestWorld world;
    ASSERT_EQ(SDL_VideoInit("offscreen"), 0) << SDL_GetError();
    SDL_SetClipboardText("copied elsewhere");
    Say(SDL_WINDOWEVENT, SDL_WINDOWEVENT_FOCUS_GAINED);
    EXPECT_EQ(std::exchange(DeviceInfo::clipboard, ""), "copied elsewhere");
    SDL_VideoQuit();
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
