// Windows and single elements animated by tweens.
#include "client/ui/UITypes.h"
#include "client/ui/transitions/tweens/EnableTweens.h"
#include "client/ui/transitions/tweens/SequenceTween.h"
#include "client/ui/transitions/tweens/TouchDoTweenEvent.h"
#include "client/ui/transitions/tweens/TweenUITransition.h"
#include "client/ui/transitions/tweens/TweenValue.h"
#include "client/ui/transitions/tweens/UITweenTransition.h"
#include "engine/render/RenderTypes.h"
#include "engine/ui/InterfaceTypes.h"
#include "tests/engine/ui/TestScreen.h"

namespace client {
namespace {

struct TweenTransitionsTest : testing::Test {
    TestScreen screen;
    UIImage& image;
    RectTransform& rect;

    TweenTransitionsTest() : image(Ready().Add<UIImage>("thing", {30, 40, 200, 100})), rect(image.rectTransform()) {}
    TestScreen& Ready() {
        Tweens::Install(screen.world);
        RegisterRenderTypes();
        RegisterInterfaceTypes();
        RegisterUITypes();
        return screen;
    }
    void Pass(float seconds) {
        for (float passed = 0; passed < seconds - 0.01f; passed += 0.05f) screen.world.Frame(0.05f);
    }
};

TEST_F(TweenTransitionsTest, EachKindOfTweenEntersAndExits) {
    image.SetColor(Color::white.withAlpha(0.6f));
    const Vec3 far{0, -800, 0}, home{30, 40, 0};
    struct Case {
        eTweenType kind;
        Vec3 value, start, shown, gone;
    };
    const Case cases[] = {
        {eTweenType::eFade, far, {}, {0.6f, 0, 0}, {}},
        {eTweenType::eScale, {2, 2, 2}, {2, 2, 2}, Vec3::one, {}},
        {eTweenType::eFadeGroup, far, {}, {1, 0, 0}, {}},
        {eTweenType::eMove, far, far, home, far},
        {eTweenType::eSize, {10, 20, 0}, {10, 20, 0}, {200, 100, 0}, {10, 20, 0}},
        {eTweenType::eRotate, {0, 0, 90}, {0, 0, 90}, {}, {0, 0, 90}},
    };
    auto near = [](const Vec3& a, const Vec3& b) { return (a - b).length() < 0.01f; };
    for (const Case& each : cases) {
        SCOPED_TRACE(int(each.kind));
        auto& transition = image.sceneObject().AddComponent<TweenUITransition>([&](TweenUITransition& made) {
            made.EntryTweenType = made.ExitTweenType = each.kind;
            made.EntryTweenValue = made.ExitTweenValue = each.value;
        });
        const auto now = [&] { return UIElementTweens(image.sceneObject()).Get(each.kind); };
        transition.EntryTransition();
        EXPECT_TRUE(near(now(), each.start));
        Pass(0.6f);
        EXPECT_TRUE(near(now(), each.shown));
        transition.ExitTransition();
        Pass(0.25f);
        const Vec3 halfway = now();
        transition.StopTransition();
        Pass(0.5f);
        EXPECT_TRUE(near(now(), halfway)) << "the tween stays where it was stopped";
        transition.ExitTransition();
        Pass(0.6f);
        EXPECT_TRUE(near(now(), each.gone));
        transition.EntryTransition();
        Pass(0.6f);
        DestroyImmediate(transition);
    }
}

TEST_F(TweenTransitionsTest, ExitMayUseAnotherTweenThanEntry) {
    auto& transition = image.sceneObject().AddComponent<TweenUITransition>([&](TweenUITransition& made) {
        made.EntryTweenType = eTweenType::eMove;
        made.EntryTweenValue = {0, -800, 0};
        made.ExitTweenType = eTweenType::eFadeGroup;
    });
    for (int round = 0; round < 2; ++round) {
        transition.EntryTransition();
        Pass(0.6f);
        EXPECT_EQ(rect.anchoredPosition(), (Vec2{30, 40}));
        EXPECT_EQ(image.GetComponent<CanvasGroup>()->alpha(), 1);
        transition.ExitTransition();
        Pass(0.6f);
        EXPECT_EQ(image.GetComponent<CanvasGroup>()->alpha(), 0);
    }
}

TEST_F(TweenTransitionsTest, FadeInWorksWithoutAFadeOut) {
    auto& transition = image.sceneObject().AddComponent<TweenUITransition>(
        [&](TweenUITransition& made) { made.EntryTweenType = eTweenType::eFade; });
    transition.EntryTransition();
    Pass(0.6f);
    EXPECT_EQ(image.color().a, 1);
    auto& bare = screen.Add<CanvasGroup>("bare", {0, 0, 10, 10})
                     .sceneObject()
                     .AddComponent<TweenUITransition>([&](TweenUITransition& made) {
                         made.EntryTweenType = made.ExitTweenType = eTweenType::eFade;
                     });
    bare.EntryTransition();
    bare.ExitTransition();
    Pass(0.6f);
    EXPECT_TRUE(screen.world.TakeComplaints().empty());
}

UITweenTransitionData Movement(eTweenType kind, const Vec3& value, float seconds, float delay = 0) {
    auto config = MakeAsset<UITweenTransitionConfig>();
    config->TweenType = kind;
    config->TweenValue = value;
    config->TweenDuration = seconds;
    return {config, delay};
}

TEST_F(TweenTransitionsTest, TargetsAreRelativeToTheSizeOrAbsolute) {
    auto& transition = image.sceneObject().AddComponent<UITweenTransition>([&](UITweenTransition& made) {
        made.m_DataEntry = {Movement(eTweenType::eMove, {0.5f, 0, 0}, 0.2f), {}};
        made.m_DataExit = {Movement(eTweenType::eSize, {}, 0.3f), Movement(eTweenType::eScale, {}, 0.2f, 0.05f), {}};
    });
    EXPECT_FLOAT_EQ(transition.killTime(), 0.25f) << "the last movement determines the time";
    const std::pair<Vec3, Vec3> places[] = {
        {{0.5f, 0, 0}, {130, 40, 0}}, {{0.5f, 40, 0}, {130, 80, 0}}, {{300, 40, 0}, {300, 40, 0}}, {{}, {}}};
    for (const auto& [asked, place] : places) EXPECT_EQ(transition.GetOffsetPosition(asked), place);

    transition.EntryTransition();
    EXPECT_EQ(rect.anchoredPosition(), (Vec2{130, 40}));
    Pass(0.1f);
    transition.EntryTransition();
    EXPECT_EQ(rect.anchoredPosition(), (Vec2{130, 40})) << "starts again from the beginning";
    Pass(0.3f);
    EXPECT_EQ(rect.anchoredPosition(), (Vec2{30, 40}));
    transition.ExitTransition();
    Pass(0.5f);
    EXPECT_EQ(rect.sizeDelta(), Vec2());
    EXPECT_EQ(rect.localScale(), Vec3::zero);
    transition.StopTransition();
    EXPECT_EQ(rect.sizeDelta(), (Vec2{200, 100}));
    EXPECT_EQ(rect.localScale(), Vec3::one);
}

TEST_F(TweenTransitionsTest, ItemsMoveUpWhenAnotherIsHidden) {
    std::vector<SequenceTween*> items;
    SceneObject& column = screen.Add<CanvasGroup>("column", {0, 0, 100, 300}).sceneObject();
    column.SetActive(false);
    for (const float y : {0.0f, -60.0f, -120.0f}) {
        SceneObject& item = screen.Add<CanvasGroup>("item", {0, y, 100, 50}, &column.transform()).sceneObject();
        items.push_back(&item.AddComponent<SequenceTween>([](SequenceTween& made) {
            made.EnableTweenType = eTweenType::eMove;
            made.IsEnableApha = true;
        }));
        item.SetActive(false);
    }
    column.AddComponent<SequenceTweenController>([&](SequenceTweenController& made) {
        // The column only has places for two items.
        for (SequenceTween* each : {items[0], items[1]}) made.LookupList.emplace_back(each);
    });
    column.SetActive(true);
    items[2]->S_Controller = column.GetComponent<SequenceTweenController>();
    auto show = [&](size_t i, bool on) {
        items[i]->sceneObject().SetActive(on);
        Pass(0.6f);
    };
    auto y = [&](size_t i) { return RectTransform::Of(items[i]->sceneObject()).anchoredPosition().y; };
    show(1, true);
    EXPECT_EQ(y(1), 0) << "the first free place, whichever item comes";
    EXPECT_NEAR(items[1]->GetComponent<CanvasGroup>()->alpha(), 0.3f, 0.01f);
    show(0, true);
    EXPECT_EQ(y(0), -60);
    show(2, true);
    EXPECT_EQ(y(2), -120) << "without a free place it waits where it is";
    show(1, false);
    EXPECT_EQ(y(0), 0);
    EXPECT_EQ(y(2), -60);
    show(0, false);
    items[0]->EnableTweenType = eTweenType::eNone;
    items[0]->SetAnchoredPosition({0, -60});
    show(0, true);
    EXPECT_EQ(y(0), -60) << "an item that can't move would stay at the start of the others' way";
}

// The column may come after its items in the template, and the items may name it there. Then it needn't list them all.
TEST_F(TweenTransitionsTest, ItemsThatAwakeBeforeTheirColumnLeaveNoGap) {
    for (const bool isNamed : {false, true}) {
        SceneObject& window = screen.Add<CanvasGroup>("window", {0, 0, 100, 300}).sceneObject();
        window.SetActive(false);
        std::vector<SequenceTween*> items;
        for (const float y : {0.0f, -60.0f, -120.0f}) {
            SceneObject& item = screen.Add<CanvasGroup>("item", {0, y, 100, 50}, &window.transform()).sceneObject();
            items.push_back(&item.AddComponent<SequenceTween>());
            items.back()->EnableTweenType = eTweenType::eMove;
        }
        items[0]->sceneObject().SetActive(false);
        auto& column = SceneObject::Create("column", &window.transform()).AddComponent<SequenceTweenController>();
        column.LookupList = {items[0], items[1]};
        if (!isNamed) column.LookupList.push_back(items[2]);
        for (SequenceTween* each : items)
            if (isNamed) each->S_Controller = &column;
        window.SetActive(true);
        auto places = [&] {
            Pass(0.6f);
            std::vector<float> found;
            for (SequenceTween* each : items)
                if (each->activeAndEnabled())
                    found.push_back(RectTransform::Of(each->sceneObject()).anchoredPosition().y);
            return found;
        };
        EXPECT_THAT(places(), testing::ElementsAre(0, -60)) << isNamed;
        items[1]->sceneObject().SetActive(false);
        EXPECT_THAT(places(), testing::ElementsAre(0)) << isNamed;
        items[0]->sceneObject().SetActive(true);
        EXPECT_THAT(places(), testing::ElementsAre(-60, 0)) << isNamed;
    }
}

TEST_F(TweenTransitionsTest, TweenedValueReportsItsProgress) {
    auto& value = image.sceneObject().AddComponent<TweenFloat>();
    value.Duration = 1;
    value.EaseFunc = Ease::Linear;
    std::vector<float> told;
    int ends = 0;
    value.SetCallbacks([&](float now) { told.push_back(now); },
                       [&] {
                           if (++ends == 1) value.StartTween(5, 6);
                       });
    value.StartTween(10, 20);
    for (int i = 0; i < 4; ++i) screen.world.Frame(0.3f);
    EXPECT_THAT(told, testing::ElementsAre(testing::FloatEq(13), testing::FloatEq(16), testing::FloatEq(19), 20));
    EXPECT_TRUE(value.enabled()) << "started again by the listener of its end";
    value.Duration = 0;
    screen.world.Frame(0.3f);
    EXPECT_EQ(told.back(), 6);
    EXPECT_EQ(ends, 2);
    EXPECT_FALSE(value.enabled());
}

TEST_F(TweenTransitionsTest, PressedElementsGrowAndShownOnesFadeIn) {
    auto& press = image.sceneObject().AddComponent<TouchDoTweenEvent>([&](TouchDoTweenEvent& made) {
        made.doTweenAnimation = &image.sceneObject().AddComponent<TweenAnimation>();
        made.dotweenAnimationType = TweenAnimationType::Scale;
    });
    auto& fade = image.sceneObject().AddComponent<UITransitionDOTweenCanvasGroupAlpha>([&](auto& made) {
        image.sceneObject().template AddComponent<CanvasGroup>();
        made.config = MakeAsset<UITransitionDOTweenConfig>();
        made.config->toValue.x = 0.5f;
    });
    EXPECT_EQ(fade.target->alpha(), 0);
    Pass(0.1f);
    EXPECT_EQ(rect.localScale(), Vec3::one);
    PointerEventData finger;
    press.OnPointerDown(finger);
    Pass(0.4f);
    EXPECT_FLOAT_EQ(rect.localScale().x, 1.2f);
    press.OnPointerUp(finger);
    Pass(0.6f);
    EXPECT_FLOAT_EQ(rect.localScale().x, 1);
    EXPECT_FLOAT_EQ(fade.target->alpha(), 0.5f);
    press.OnPointerDown(finger);
    Pass(0.4f);
    press.OnPointerUp(finger);
    rect.SetLocalScale(Vec3::zero);  // The click's callback hides the button by its scale.
    Pass(0.6f);
    EXPECT_EQ(rect.localScale(), Vec3::zero);
    rect.SetLocalScale(Vec3::one);
    press.OnPointerDown(finger);
    Pass(0.4f);
    press.SetEnabled(false);
    EXPECT_FLOAT_EQ(rect.localScale().x, 1) << "the window was closed under the finger";
    press.SetEnabled(true);
    press.OnPointerDown(finger);
    press.SetEnabled(false);
    Pass(0.4f);
    EXPECT_FLOAT_EQ(rect.localScale().x, 1) << "also in the frame of the press";
    press.SetEnabled(true);
    rect.SetLocalScale(Vec3::zero);
    press.SetEnabled(false);
    EXPECT_EQ(rect.localScale().x, 0) << "nothing was pressed this time";
    fade.SetEnabled(false);
    fade.SetEnabled(true);
    EXPECT_EQ(fade.target->alpha(), 0);
}

}  // namespace
}  // namespace client
