// Transitions by curves: their timing and direction, over children and layouts that appear and change.
#include "client/gui/windows/CSGUIVisibleModule.h"
#include "client/ui/UITypes.h"
#include "client/ui/transitions/UICurveTransitionConfig.h"
#include "client/ui/transitions/UITransitionBriskListManager.h"
#include "engine/render/RenderTypes.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/ui/controls/RecyclingList.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "tests/engine/ui/TestScreen.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::FloatNear;

struct CurveTransitionsTest : testing::Test {
    TestScreen screen;
    CurveTransitionsTest() {
        RegisterRenderTypes();
        RegisterInterfaceTypes();
        RegisterUITypes();
        UITransitionRunner::pool().clear();
    }

    static Strong<UICurveTransitionConfig_UDLR> Config(TransitionType type, int curves) {
        auto config = MakeAsset<UICurveTransitionConfig_UDLR>();
        config->transitionType = type;
        config->animationCurves.assign(size_t(curves), AnimationCurve::Linear(0, 0, 1, 1));
        return config;
    }
    template <class Group = CanvasGroup>
    SceneObject& Box(int children) {
        SceneObject& box = screen.Add<Group>("box", {0, 0, 300, 300}).sceneObject();
        for (int i = 0; i < children; ++i) screen.Add<CanvasGroup>("child", {0, 0, 50, 40}, &box.transform());
        return box;
    }
    static UITransitionBriskBehaviour& Play(SceneObject& box, const Strong<UICurveTransitionConfig_UDLR>& config,
                                            const std::function<void(UITransitionBriskBehaviour&)>& fill = nullptr) {
        return box.AddComponent<UITransitionBriskBehaviour>([&](UITransitionBriskBehaviour& made) {
            made.config = config;
            if (fill) fill(made);
        });
    }
    static std::vector<float> Alphas(const SceneObject& box) {
        std::vector<float> alphas;
        for (const Transform* child : box.transform().children())
            alphas.push_back(child->GetComponent<CanvasGroup>()->alpha());
        return alphas;
    }
};

TEST_F(CurveTransitionsTest, TransitionTakesItsTimeAndEndsExactly) {
    struct Case {
        const char* what;
        float duration, prefer, delay;
        bool reverse, force;
        std::vector<float> alphas;  // the expected alpha at the start and after each frame of 0.4 s
    };
    const Case cases[] = {
        {"the config's duration", -1, 1, -1, false, false, {1, 0.4f, 0.8f, 1, 1}},
        {"its own duration", 0.8f, 9, -1, false, false, {1, 0.5f, 1, 1}},
        {"reversed", -1, 1, -1, true, false, {1, 0.6f, 0.2f, 0, 0}},
        {"delayed", -1, 1, 0.5f, false, true, {0, 0, 0.4f, 0.8f, 1}},
        {"reversed and delayed", -1, 1, 0.5f, true, true, {1, 1, 0.6f, 0.2f, 0}},
        {"no duration", 0, 0, -1, false, false, {1, 1, 1}},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        const auto config = Config(TransitionType::FadeAndTranslation, 1);
        config->preferDuration = each.prefer;
        SceneObject& box = Box(0);
        Play(box, config, [&](auto& made) {
            made.duration = each.duration;
            made.delay = each.delay;
            made.reverse = each.reverse;
            made.forceUpdateOnEnable = each.force;
        });
        for (size_t i = 0; i < each.alphas.size(); ++i) {
            if (i > 0) screen.world.Frame(0.4f);
            EXPECT_NEAR(box.GetComponent<CanvasGroup>()->alpha(), each.alphas[i], 1e-5) << i;
        }
    }
}

TEST_F(CurveTransitionsTest, HidingAWindowEndsItsRunningTransition) {
    const auto slide = Config(TransitionType::FadeAndTranslation, 2);
    slide->enableHorizontal = true;
    for (const bool isOn : {true, false}) {
        SceneObject& box = Box(0);
        UITransitionBriskBehaviour& way = Play(box, slide);
        screen.world.Frame(0.3f);
        way.SetEnabled(isOn);
        const Vec3 place = box.transform().localPosition();
        CSGUIVisibleModule window(box, HideType::position);
        window.SetVisible(false);
        screen.world.Frame(0.1f);
        EXPECT_GT(box.transform().localPosition().x, 5000);
        window.SetVisible(true);
        EXPECT_EQ(box.transform().localPosition() != place, isOn);
    }
}

TEST_F(CurveTransitionsTest, ChildrenAnimateOneAfterAnother) {
    SceneObject& box = Box(3);
    auto& fade = Play(box, Config(TransitionType::ChildrenFader, 1));
    fade.SetNormalizedTime(0.5f);
    EXPECT_THAT(Alphas(box), ElementsAre(FloatNear(2 / 3.0f, 1e-5f), FloatNear(1 / 3.0f, 1e-5f), 0));
    screen.world.Frame(5);
    EXPECT_EQ(fade.normalizedTime(), 0.5f) << "a time set by hand stops the automatic progress";
    fade.SetNormalizedTime(1);
    EXPECT_THAT(Alphas(box), ElementsAre(1, 1, 1));

    SceneObject& late = Box(0);
    auto& grow = Play(late, Config(TransitionType::ChildrenLocalScaler, 3));
    screen.world.Frame(5);
    screen.Add<CanvasGroup>("child", {0, 0, 50, 40}, &late.transform());
    screen.Add<CanvasGroup>("child", {0, 0, 50, 40}, &late.transform());
    screen.world.Frame(0.75f);
    EXPECT_EQ(late.transform().Child(0).localScale(), Vec3::one) << "the transition waited for its children";
    EXPECT_EQ(late.transform().Child(1).localScale(), Vec3::one * 0.5f);
    DestroyImmediate(late.transform().Child(1).sceneObject());
    grow.SetNormalizedTime(0.75f);
    EXPECT_EQ(late.transform().Child(0).localScale(), Vec3::one * 0.5f) << "only one child is left";
}

TEST_F(CurveTransitionsTest, LayoutValuesAreRestoredAfterAnInterruptedTransition) {
    SceneObject& column = Box<VerticalLayoutGroup>(2);
    auto& group = *column.GetComponent<VerticalLayoutGroup>();
    group.childControlHeight = false;
    group.spacing = 10;
    const auto config = Config(TransitionType::VerticalLayoutGroupSpace, 2);
    auto& open = Play(column, config);
    screen.world.Frame(0.5f);
    EXPECT_EQ(group.spacing, -15);
    open.SetConfig(config.get());
    EXPECT_EQ(group.spacing, 10) << "the next transition must not take the half-open column for the original";
    screen.world.Frame(0.25f);
    EXPECT_EQ(group.spacing, -2.5f);
    open.SetEnabled(false);
    EXPECT_EQ(group.spacing, 10);

    SceneObject& grid = Box<GridLayoutGroup>(1);
    auto& cells = *grid.GetComponent<GridLayoutGroup>();
    cells.cellSize = {100, 120};
    auto& grow = Play(grid, Config(TransitionType::GridLayoutGroupCellSize, 3));
    grow.SetNormalizedTime(0.5f);
    EXPECT_EQ(cells.cellSize, (Vec2{50, 60}));
    DestroyImmediate(grow);
    EXPECT_EQ(cells.cellSize, (Vec2{100, 120}));
}

TEST_F(CurveTransitionsTest, ListCellsSlideIn) {
    SceneObject& list = Box<VerticalLayoutGroup>(5);
    for (int i = 0; i < 3; ++i) {
        SceneObject& cell = list.transform().Child(i).sceneObject();
        cell.AddComponent<ListCell>();
        screen.Add<CanvasGroup>("inside", {7, 9, 10, 10}, &cell.transform());
    }
    const auto config = Config(TransitionType::VerticalLayoutGroupUDLR, 2);
    config->direction = -1;
    auto& slide = Play(list, config);
    EXPECT_EQ(list.GetComponent<CanvasGroup>()->alpha(), 0) << "invisible until the transition starts";
    slide.SetNormalizedTime(0.5f);
    EXPECT_EQ(list.GetComponent<CanvasGroup>()->alpha(), 1);
    auto inside = [&](int i) { return RectTransform::From(&list.transform().Child(i).Child(0))->anchoredPosition(); };
    EXPECT_NEAR(inside(0).x, -50, 1e-3);
    EXPECT_NEAR(inside(2).x, -150, 1e-3);
    EXPECT_EQ(inside(2).y, 9);
    slide.SetNormalizedTime(0.8f);
    EXPECT_NEAR(inside(2).x, 0, 1e-3);
}

TEST_F(CurveTransitionsTest, UnsuitableConfigsAreLoggedAndDoNothing) {
    Play(Box(2), Config(TransitionType::HorizontalLayoutGroupSpace, 2));
    Play(Box(2), Config(TransitionType::ChildrenFader, 0));
    auto& nothing = Play(Box(2), Config(TransitionType::None, 1));
    nothing.SetNormalizedTime(1);
    screen.world.Frame(0.1f);
    EXPECT_THAT(screen.world.TakeComplaints(),
                ElementsAre("Expected Component HorizontalLayoutGroup", "Expected Curves 1 in \"\""));
}

TEST_F(CurveTransitionsTest, ListPlaysAllItsTransitionsInBothDirections) {
    SceneObject &first = Box(1), &second = Box(1);
    const auto fade = Config(TransitionType::FadeAndTranslation, 1);
    auto& list = Box(0).AddComponent<UITransitionBriskListManager>();
    list.config = fade;
    list.transitionList = {&Play(first, nullptr), nullptr, &Play(second, fade)};
    second.SetActive(false);
    list.PlayUITransition(UITransitionBriskListManager::reversed);
    EXPECT_TRUE(second.activeSelf());
    screen.world.Frame(0.25f);
    EXPECT_EQ(first.GetComponent<CanvasGroup>()->alpha(), 0.75f) << "the first transition got the list's config";
    EXPECT_EQ(second.GetComponent<CanvasGroup>()->alpha(), 0.75f);
    list.PlayUITransition(0);
    screen.world.Frame(0.25f);
    EXPECT_EQ(second.GetComponent<CanvasGroup>()->alpha(), 0.25f);

    DestroyImmediate(first);
    DestroyImmediate(second);
    EXPECT_EQ(UITransitionRunner::pool().size(), 2u);
    Play(Box(0), fade);
    EXPECT_EQ(UITransitionRunner::pool().size(), 1u);
    screen.world.Frame(0.1f);
    EXPECT_EQ(fade->strongCount(), 4)
        << "held here, by the list, by the running transition and by its runner, but not by idle ones";
}

}  // namespace
}  // namespace client
