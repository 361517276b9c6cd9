#include "client/frame/FrameTypes.h"
#include "client/frame/device/ScreenShotHelper.h"
#include "client/frame/device/WindowComponents.h"
#include "engine/files/Files.h"
#include "engine/platform/DesktopWindow.h"
#include "engine/platform/Platform.h"
#include "engine/render/Image.h"
#include "tests/ReadOnly.h"
#include "tests/engine/render/Stage.h"

namespace client {
namespace {

using testing::ElementsAre;

}  // namespace

TEST(DesktopWindow, WindowIsCentredAndTitled) {
    TestWorld world;
    RegisterFrameTypes();
    std::vector<std::string> calls;
    DesktopWindow::size = [] { return DesktopWindow::Size{901, 600}; };
    DesktopWindow::screenSize = [] { return DesktopWindow::Size{800, 1000}; };
    DesktopWindow::setPosition = [&](int x, int y) { calls.push_back(fmt::format("at {} {}", x, y)); };
    DesktopWindow::setTitle = [&](const std::string& title) { calls.push_back(title); };
    SceneObject& object = SceneObject::Create("window");
    object.AddComponent<PCSetWindowPositionCenter>();
    object.AddComponent<PCWindowsTitleNameCompoment>([](auto& made) { made.titileName = "游戏"; });
    world.Frame(0.1f);
    EXPECT_THAT(calls, ElementsAre("at -50 200", "游戏"));
    EXPECT_THROW(MinimumWindowSize::Set(-1, 5), BadArgument);
    EXPECT_FALSE(MinimumWindowSize::enabled());
}

TEST(ScreenShot, ScreenshotCallbackReportsSuccessOrFailure) {
    ScratchFolder folder;
    WriteAtomically(folder / "screenShot.png", "an old one");
    Stage stage(32, 24);
    auto take = [&](const std::string& where) {
        Platform::persistentData = where;
        std::string answer;
        ScreenShotHelper::CaptureScreenshot([&](bool success, const std::string& path) {
            answer = fmt::format("{} {}", success, fs::path(path).filename().string());
        });
        for (int i = 0; i < 1000 && answer.empty(); ++i) {
            stage.world.Frame(0.05f);
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        return answer;
    };
    EXPECT_EQ(take(folder.path().string()), "true screenShot.png");
    EXPECT_EQ(DecodeImage(ReadFile(folder / "screenShot.png")).width, 32);
    const ReadOnly locked(folder.path());
    EXPECT_EQ(take(folder.path().string()), "false screenShot.png") << "the old picture is still there";
    EXPECT_EQ(stage.world.TakeComplaints().size(), 1u) << "expected the reason for the failure";
}

}  // namespace client
