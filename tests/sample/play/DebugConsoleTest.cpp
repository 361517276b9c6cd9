// The debug console over the running game, opened and used by touch or mouse alone.
#include "client/debug/console/BriskDebugTCP.h"
#include "client/debug/console/CSGUIErrorBox.h"
#include "client/scene/camera/CineMapCameraInput.h"
#include "engine/platform/Application.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/controls/ScrollRect.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/events/EventSystem.h"
#include "engine/ui/text/Text.h"
#include "tests/sample/play/ValleyGame.h"

namespace client {
namespace {

using sample::Hand;

struct Screen {
    int width, height;
    bool hasMouse;
};
void PrintTo(const Screen& screen, std::ostream* out) {
    *out << screen.width << " x " << screen.height << (screen.hasMouse ? " with a mouse" : " with a finger");
}

struct DebugConsole : testing::TestWithParam<Screen> {
    const std::string panel = "DebugConsole(Clone)/Panel/";

    void SetUp() override { Hand::hasMouse = GetParam().hasMouse; }
    void TearDown() override { Hand::hasMouse = false; }

    static Sequence Open() {
        const Vec2 corner{30, float(GetParam().height) - 30};
        co_await Hand::Rest(corner, 11);
        for (int i = 0; i < 5; ++i) co_await Hand::Rest(corner);
        co_await Hand::See("DebugConsole(Clone)/Panel", 5);
    }
    std::string WordsOf(const std::string& path) const {
        const SceneObject* object = SceneObject::Find(panel + path);
        const Text* text = object ? object->GetComponentInChildren<Text>() : nullptr;
        return text ? text->text() : "(nothing)";
    }
    // Returns texts that leave the screen or their area. Text that can be scrolled into view doesn't count.
    static std::vector<std::string> CutOff() {
        std::vector<std::string> found;
        for (const char* root : {"DebugConsole(Clone)", "DebugScreen"})
            SceneObject::Find(root)->ForEachInTree([&](SceneObject& each) {
                auto* text = each.activeInHierarchy() ? each.GetComponent<Text>() : nullptr;
                if (!text || each.GetComponentInParent<ScrollRect>()) return;
                const auto corners = text->rectTransform().worldCorners();
                const Camera* camera = text->canvas()->camera();
                const Vec2 low = ScreenPlace::Of(corners[0], camera), high = ScreenPlace::Of(corners[2], camera);
                const bool isOutside = low.x < 0 || low.y < 0 || high.x > float(GetParam().width) + 0.5f ||
                                       high.y > float(GetParam().height) + 0.5f;
                if (isOutside || text->preferredHeight() > text->rectTransform().size().y + 1)
                    found.push_back(CSGUIErrorBox::PathOf(each.transform()) + ": " + text->text());
            });
        return found;
    }
};

TEST_P(DebugConsole, ConsoleOpensAndWorksOverTheRunningGame) {
    ValleyGame game({}, Device::OffScreen(GetParam().width, GetParam().height));
    game.endsWithErrors = false;
    game.Play(sample::Evening::Login());
    game.Play(Open());
    const std::pair<const char*, const char*> tabs[] = {{"Memory", "memory:"},
                                                        {"Settings", "QualitySettings"},
                                                        {"Phone", "GetRAMTotalSpace"},
                                                        {"System", "Screen.currentResolution"},
                                                        {"Buffs", "buff_handle = "}};
    for (const auto& [tab, words] : tabs) {
        game.Play(Hand::Touch(panel + "ShortCut/" + tab));
        game.Pass(0.5);
        EXPECT_THAT(WordsOf("Info/View/Content"), testing::HasSubstr(words));
        EXPECT_THAT(CutOff(), testing::IsEmpty()) << tab;
        game.TakePicture(tab);
    }
    game.Play(Hand::Touch(panel + "ShortCut/Memory"));
    game.Play(Hand::Swipe(panel + "Info/View", {0, 200}));
    EXPECT_GT(SceneObject::Find(panel + "Info/View/Content")->GetComponent<RectTransform>()->anchoredPosition().y, 50);
    game.TakePicture("MemoryPushed");
    game.Play(Hand::Touch(panel + "Info/Close"));

    game.Play(Hand::Touch(panel + "ShortCut/Statistics"));
    game.Play(Hand::Touch(panel + "ShortCut/Log"));
    LogWarning("a hen has crossed the road");
    LogError("a wolf has lost its way");
    LogWarning("the hen is back");
    game.Pass(0.5);
    EXPECT_THAT(WordsOf("Statistics"), testing::HasSubstr("ping:"));
    EXPECT_THAT(WordsOf("LogPage/View/Content"), testing::HasSubstr("the hen is back"));
    game.TakePicture("Errors");
    game.Play(Hand::Touch("DebugScreen/ErrorBox(Clone)/Show"));
    EXPECT_THAT(CutOff(), testing::IsEmpty());
    game.TakePicture("Log");
    game.Play(Hand::Touch(panel + "LogPage/Previous"));
    EXPECT_THAT(WordsOf("LogPage/View/Content"), testing::HasSubstr("a wolf"));
    game.Play(Hand::Touch(panel + "LogPage/Kinds"));
    game.TakePicture("Kinds");
    game.Play(Hand::Touch("DebugConsole(Clone)/Dropdown List/Item 2: 错误"));
    EXPECT_EQ(WordsOf("LogPage/Index") + "/" + WordsOf("LogPage/Count"), "1/1");

    BriskDebugTCP::Instance()->OnSumit("entity.attrView");
    game.Pass(0.5);
    EXPECT_THAT(WordsOf("LogView/View/Content"), testing::HasSubstr("AbnormalConditions:")) << "the state of the hero";
    game.TakePicture("Hero");
    game.Play(Hand::Touch(panel + "LogView/Close"));

    for (const char* more : {"Quality", "Camera", "Deep"}) game.Play(Hand::Touch(panel + "ShortCut/" + more));
    game.Pass(0.5);
    game.TakePicture("More");
    EXPECT_THAT(CutOff(), testing::IsEmpty());
    game.Play(Hand::Touch(panel + "Quality/Close"));
    const CineMapCameraEasyTouchInputAxisProvider& camera = *CineMapCameraEasyTouchInputAxisProvider::Instance;
    const std::string tuning = "MapCamera/Tuning/Panel/";
    game.Play(Hand::Touch(panel + "Camera/Input"));
    game.Play(Hand::Swipe(tuning + "zoomSpeed/Slider/Handle", {80, 0}));
    game.TakePicture("Tuning");
    EXPECT_GT(camera.zoomSpeed, 1.5f);
    EXPECT_EQ(std::tuple(camera.swipeScreenPercent, camera.m_AxisXAngleSpeed), std::tuple(0.3f, 60));
    game.Play(Hand::Touch(tuning + "Close"));
    game.Play(Hand::Touch(panel + "ShortCut/Scene"));
    game.Pass(0.5);
    game.TakePicture("Scene");
    game.Play(Hand::Touch(panel + "Top/Rate"));
    EXPECT_NEAR(Application::targetFrameRate, 60, 2);
    game.Play(Hand::Touch(panel + "Open"));
    for (const char* part : {"Input", "Top/Rate", "ShortCut"})
        EXPECT_FALSE(Hand::Sees(panel + part)) << "the console still covers the game's buttons";
    game.Play(Hand::Touch("DebugScreen/ErrorBox(Clone)/Show"));
    game.Play(Hand::Press(KeyCode('m')));
    game.Play(Hand::Touch("AreaMap/View/List/Map2", 5));
    game.Pass(0.5);
    EXPECT_TRUE(Hand::Sees("AreaMap/View/List/Map1")) << "the error box covers this button";
}

INSTANTIATE_TEST_SUITE_P(Screens, DebugConsole, testing::Values(Screen{1280, 720, false}, Screen{2340, 1080, true}));

}  // namespace
}  // namespace client
