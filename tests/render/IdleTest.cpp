// What happens when the screen isn't touched for a while.
#include "client/frame/MsgDispatcher.h"
#include "client/frame/device/PhoneNativeHelper.h"
#include "client/render/quality/CustomQuality.h"
#include "client/render/quality/SavePowerModeSet.h"
#include "tests/engine/input/Hands.h"
#include "tests/render/RenderingWorld.h"

namespace client {
namespace {

struct IdleTest : testing::Test {
    RenderingWorld stage;
    Hands hands;

    IdleTest() { Input::Install(stage.world); }
    void Tap() {
        hands.Touch(0, {50, 50});
        stage.Frame();
        hands.Lift(0);
        stage.Frame();
    }
};

TEST_F(IdleTest, ScreenSaverStartsOnceAfterTheLastTouch) {
    struct Ear {
        int heard = 0;
        void Hear(const MsgDispatcher::Parms&) { ++heard; }
    } ear;
    MsgDispatcher::AddEventListener(GlobalEventType::EVT_ENTER_SCREEN_SAVER, {&ear, &Ear::Hear});
    stage.Put<ScreenSaverModeSet>([](ScreenSaverModeSet& made) { made.myTime = 4; });
    stage.world.Frames(30, 0.2f);
    EXPECT_EQ(ear.heard, 0) << "must not start before the first touch";
    Tap();
    stage.world.Frames(15, 0.2f);
    Tap();
    stage.world.Frames(15, 0.2f);
    EXPECT_EQ(ear.heard, 0);
    stage.world.Frames(40, 0.2f);
    EXPECT_EQ(ear.heard, 1);
    MsgDispatcher::RemoveEventListener(GlobalEventType::EVT_ENTER_SCREEN_SAVER, {&ear, &Ear::Hear});
}

TEST_F(IdleTest, DimmedScreenReturnsToItsBrightness) {
    IPhoneNative& phone = PhoneNativeHelperManager::Instance();
    phone.SetBrightness(0.7f);
    auto& power = stage.Put<SavePowerModeSet>();
    Tap();
    power.coolTime = 2;
    stage.world.Frames(15, 0.2f);
    EXPECT_TRUE(SavePowerModeSet::isSaveMode);
    EXPECT_EQ(phone.GetBrightness(), 0.1f);
    power.OnApplicationFocus(true);
    power.OnApplicationPause(true);
    EXPECT_EQ(phone.GetBrightness(), 0.7f) << "other apps must have the original brightness";
    power.OnApplicationFocus(true);
    EXPECT_EQ(phone.GetBrightness(), 0.1f);
    // In the second round, power saving is disabled while the screen is dimmed.
    for (const bool isOn : {true, false}) {
        SavePowerModeSet::SetModeSetValue(isOn);
        Tap();
        EXPECT_FALSE(SavePowerModeSet::isSaveMode) << isOn;
        EXPECT_EQ(phone.GetBrightness(), 0.7f);
        power.coolTime = 1;
        power.CoolTimeStart();
        EXPECT_TRUE(SavePowerModeSet::isSaveMode);
    }
    power.OnApplicationQuit();
    SavePowerModeSet::isSaveMode = false;
}

TEST_F(IdleTest, ReducedResolutionKeepsTheScreensShape) {
    const auto size = [] { return std::pair(Render::screenWidth(), Render::screenHeight()); };
    stage.Put<SavePowerModeSet>();
    stage.Frame();
    SavePowerModeSet::SetApplicationResolution(0.5f);
    EXPECT_EQ(size(), std::pair(80, 60));
    const NullDevice turned(120, 160);  // The screen is rotated: the device created last is used.
    EXPECT_EQ(size(), std::pair(60, 80));
    SavePowerModeSet::SetApplicationResolution(0.25f);
    EXPECT_EQ(size(), std::pair(30, 40));
    SavePowerModeSet::RestoreResolution();
    EXPECT_EQ(size(), std::pair(120, 160));
}

TEST_F(IdleTest, SkinWeightsReturnToThoseOfTheQualityLevel) {
    QualitySettingsDefault::CreateFromText(
        R"({"qualitySettingsDefaultData": [{"skinWeights": 1}, {"skinWeights": 2}, {"skinWeights": 255}]})");
    auto& bones = QualitySettingsDefault::Instance();
    const int before = Quality::level();
    for (auto [level, wanted] : {std::pair(0, 0), {1, 1}, {2, 2}}) {
        Quality::SetLevel(level);
        bones.SetUIActorQuality();
        EXPECT_EQ(CustomQuality::skinWeights(), 2);
        bones.Restore();
        EXPECT_EQ(CustomQuality::skinWeights(), wanted);
        bones.SetUIActorQuality();
        CustomQuality::SetSkinWeights(1);
        EXPECT_EQ(CustomQuality::skinWeights(), 2);
        bones.Restore();
        EXPECT_EQ(CustomQuality::skinWeights(), 1) << "a value that scripts set meanwhile must be kept";
    }
    CustomQuality::SetTextureQuality(3);
    EXPECT_EQ(Quality::current().textureLimit, 0);
    std::string text;
    CustomQuality::GetQualitySettingsProperty(text);
    EXPECT_NE(text.find("\tvSyncCount : "), std::string::npos);
    Quality::SetLevel(before);
}

}  // namespace
}  // namespace client
