#include "client/app/AppTypes.h"
#include "client/chat/PonticelloHelper.h"
#include "client/common/Compression.h"
#include "client/common/Utility.h"
#include "client/common/components/Preload.h"
#include "client/effects/sound/SoundDataModel.h"
#include "client/frame/device/ScreenShotHelper.h"
#include "client/frame/device/WindowComponents.h"
#include "engine/audio/AudioClip.h"
#include "engine/core/Errors.h"
#include "engine/files/Files.h"
#include "engine/platform/DesktopWindow.h"
#include "engine/platform/Platform.h"
#include "engine/render/Image.h"
#include "tests/engine/render/Stage.h"

namespace client {
namespace {

using testing::ElementsAre;

}  // namespace

TEST(DesktopWindow, IsCentredAndNamed) {
    TestWorld world;
    RegisterAppTypes();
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

TEST(ScreenShot, AnswersWithThePictureOrAfterThreeSeconds) {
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
    EXPECT_EQ(take("/proc/nowhere"), "false screenShot.png");
    EXPECT_EQ(stage.world.TakeComplaints().size(), 1u) << "why it couldn't be written";
}

TEST(PonticelloHelper, ChangesTempoAndKeepsTheForm) {
    TestWorld world;
    Bytes wav(44 + 32000);
    const uint32_t head[] = {0x46464952, 36 + 32000, 0x45564157, 0x20746d66, 16,   0x00010001,
                             16000,      32000,      0x00100002, 0x61746164, 32000};
    std::memcpy(wav.data(), head, 44);
    for (int i = 0; i < 16000; ++i) {
        int16_t sample = int16_t(8000 * std::sin(float(i) * 0.1f));
        std::memcpy(&wav[44 + size_t(i) * 2], &sample, 2);
    }
    EXPECT_EQ(PonticelloHelper::Ponticello(wav, 2, 0), wav) << "only phones change it";
    std::optional<Bytes> faster = PonticelloHelper::PonticelloAndroid(wav, 2, 3);
    ASSERT_TRUE(faster);
    Strong<AudioClip> clip = AudioClip::Decode(*faster, "faster");
    EXPECT_EQ(clip->frequency(), 16000);
    EXPECT_NEAR(clip->length(), 0.5f, 0.1f);
    EXPECT_FALSE(PonticelloHelper::PonticelloAndroid(Bytes(40), 2, 3));
    EXPECT_EQ(world.TakeComplaints().size(), 1u);
}

TEST(Preload, MakesOneCopyAFrameUnderTheTemplatesNames) {
    TestWorld world;
    RegisterAppTypes();
    SceneObject &a = SceneObject::Create("a"), &b = SceneObject::Create("b");
    Transform& owner = SceneObject::Create("owner").transform();
    owner.sceneObject().AddComponent<Preload>([&](Preload& made) { made.prefabs = {&a, &b}; });
    world.Frame(0.1f);
    EXPECT_EQ(owner.childCount(), 0);
    world.Frame(0.1f);
    EXPECT_EQ(owner.childCount(), 1);
    world.Frame(0.1f);
    ASSERT_EQ(owner.childCount(), 2);
    EXPECT_EQ(Utility::GetNodePathTree(owner.Child(1), "/"), "owner/b");
    EXPECT_EQ(Utility::GetNodePathTree(owner.Child(1), "/", &owner.Child(1)), "b");
}

TEST(XXTEA, BringsEveryLengthBackAndKnowsAWrongKey) {
    for (size_t length = 0; length < 10; ++length)
        for (std::string key : {"", "abc", "twenty characters..."}) {
            Bytes plain(length, uint8_t(length + 1));
            EXPECT_EQ(XXTEAHelper::Decrypt(XXTEAHelper::Encrypt(plain, key), key), plain) << length << key;
        }
    // The published cipher: 2 words, key 1 2 3 4.
    const Bytes key{1, 0, 0, 0, 2, 0, 0, 0, 3, 0, 0, 0, 4, 0, 0, 0};
    Bytes secret = XXTEAHelper::Encrypt(Bytes{'a', 'b', 'c', 'd'}, key);
    EXPECT_EQ(secret.size(), 8u);
    EXPECT_THROW(XXTEAHelper::Decrypt(secret, "other"), FormatError);
}

TEST(Compression, TextsComeBack) {
    for (std::string text : {std::string(), std::string("你好"), std::string(10000, 'x')})
        EXPECT_EQ(Compression::UnCompressString(Compression::CompressString(text)), text);
    EXPECT_LT(Compression::CompressString(std::string(10000, 'x')).size(), 200u);
    EXPECT_THROW(Compression::UnCompressString("no!"), FormatError);
}

}  // namespace client
