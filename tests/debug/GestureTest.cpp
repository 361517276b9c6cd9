// Opening the debug console on a device without a keyboard.
#include "client/Client.h"
#include "client/debug/console/DebugScreen.h"
#include "client/frame/config/GamePath.h"
#include "client/frame/log/GameLogger.h"
#include "engine/files/Files.h"
#include "tests/engine/input/Hands.h"
#include "tests/engine/ui/TestScreen.h"

namespace client {
namespace {

struct GestureTest : testing::TestWithParam<Vec2> {
    ScratchFolder folder;
    Picture screen{int(GetParam().x), int(GetParam().y)};
    Hands hands;
    std::string told;
    const Vec2 corner{20, GetParam().y - 20};

    GestureTest() {
        InstallClient();
        InstallInterface(screen.world);
        Input::Install(screen.world);
        GamePath::writablePath = GamePath::cachePath = GamePath::logPath = folder.path().string();
        GameLogger::showToastAction = [this](const std::string& message, float) { told += message + "\n"; };
        CreateDebugScreen();
        screen.world.Frames(3);
    }
    ~GestureTest() override {
        GameLogger::showToastAction = nullptr;
        GameLogger::Init("", LoggerLevel::ERROR);
        Log::filter = LogType::Log;
        screen.world.TakeComplaints();
    }
    void Hold(const Vec2& place, float seconds) {
        hands.Touch(0, place);
        screen.world.Frames(int(seconds * 4) + 1, 0.25f);
        hands.Lift(0);
        screen.world.Frames(2, 0.1f);
    }
    bool Told(const char* text) const { return told.find(text) != told.npos; }
};

TEST_P(GestureTest, LongPressAndFiveTapsOpenTheConsole) {
    GameLogger::Init("", LoggerLevel::LOG);
    Hold(corner, 8);
    Hold(corner, 8);
    EXPECT_FALSE(Told("more clicks")) << "lifting the finger must restart the countdown";
    Hold(corner, 11);
    EXPECT_TRUE(Told("Enable DebugMode with 5 more clicks"));
    for (int i = 0; i < 4; ++i) Hold(corner, 0.2f);
    EXPECT_FALSE(Told("Loading Debugger"));
    Hold({200, 200}, 0.2f);
    for (int i = 0; i < 5; ++i) Hold(corner, 0.2f);
    EXPECT_FALSE(Told("Loading Debugger")) << "a tap elsewhere must restart the count";
    Hold(corner, 11);
    for (int i = 0; i < 5; ++i) Hold(corner, 0.2f);
    EXPECT_TRUE(Told("Loading Debugger"));
    EXPECT_EQ(GameLogger::fileLevel(), LoggerLevel::LOG) << "the log file still receives everything";
}

INSTANTIATE_TEST_SUITE_P(Screens, GestureTest, testing::Values(Vec2{1280, 720}, Vec2{2340, 1080}));

}  // namespace
}  // namespace client
