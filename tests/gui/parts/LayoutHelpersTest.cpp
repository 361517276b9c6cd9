#include "client/frame/GameFrame.h"
#include "client/gui/GUITypes.h"
#include "client/gui/layout/CSGUIAutoLayout.h"
#include "client/gui/layout/CSGUIContentSizeFitter.h"
#include "client/gui/layout/CSGUIFollowTarget.h"
#include "client/gui/layout/CSGUIGridLayoutAnimation.h"
#include "client/gui/layout/SelfAdaptionLayout.h"
#include "engine/render/RenderTypes.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/ui/layout/LayoutElement.h"
#include "tests/engine/ui/TestScreen.h"

namespace client {
namespace {

struct LayoutHelpersTest : testing::Test {
    TestScreen screen;
    LayoutHelpersTest() {
        RegisterRenderTypes();
        RegisterInterfaceTypes();
        RegisterGUITypes();
    }
};

TEST_F(LayoutHelpersTest, TooltipIsPlacedOnTheFreeSideOfItsIcon) {
    EXPECT_EQ(CSGUIAutoLayout::GetQuadrant({400, 100, 0}), 0) << "a point on the border belongs to quadrant 0";
    EXPECT_EQ(CSGUIAutoLayout::GetQuadrant({401, 100, 0}), 1);
    EXPECT_EQ(CSGUIAutoLayout::GetQuadrant({500, 500, 0}), 2);
    EXPECT_EQ(CSGUIAutoLayout::GetQuadrant({100, 500, 0}), 3);
    UIImage& tip = screen.Add<UIImage>("tip", {0, 0, 200, 300});
    tip.rectTransform().SetPivot({0.5f, 0.5f});
    CSGUIAutoLayout& layout = SceneObject::Create("layout").AddComponent<CSGUIAutoLayout>();
    layout.self_transform = &tip.rectTransform();
    layout.IsShowLinkPanel = false;
    auto place = [&](const Vec3& icon, bool byAnchor) {
        byAnchor ? layout.AutoLayoutByAnchor(icon) : layout.AutoLayoutByPosition(icon);
        const std::array<Vec3, 4> corners = tip.rectTransform().worldCorners();
        const Vec3 origin = screen.canvas->rectTransform().worldCorners()[0];
        return Rect::MinMax(corners[0].x - origin.x, corners[0].y - origin.y, corners[2].x - origin.x,
                            corners[2].y - origin.y);
    };
    for (bool byAnchor : {false, true})
        for (const Vec3& icon : {Vec3{60, 60, 0}, {740, 60, 0}, {740, 540, 0}, {60, 540, 0}}) {
            const Rect lies = place(icon, byAnchor);
            const Rect own{icon.x - 46, icon.y - 46, 92, 92};
            EXPECT_FALSE(lies.Overlaps(own)) << icon.x << " " << icon.y;
            EXPECT_GE(lies.y, -0.1f);
            EXPECT_LE(lies.yMax(), 600.1f);
            EXPECT_TRUE(lies.x >= 0 && lies.xMax() <= 800);
        }
}

TEST_F(LayoutHelpersTest, ContentSizeFitterRoundsAndResizesItsTarget) {
    RectTransform& other = screen.Add<UIImage>("frame", {0, 0, 5, 7}).rectTransform();
    RectTransform& own = screen.Add<UIImage>("text", {0, 0, 10, 10}).rectTransform();
    own.sceneObject().AddComponent<LayoutElement>([](LayoutElement& made) { made.preferredWidth = 120.2f; });
    own.sceneObject().AddComponent<CSGUIContentSizeFitter>([&](CSGUIContentSizeFitter& made) {
        made.horizontalFit = FitMode::PreferredSize;
        made.ceilToInt = true;
        made.target = &other;
        made.minSize = {100, 0};
        made.maxSize = {200, 0};
        made.expandSize = {10, 0};
    });
    screen.Frame();
    EXPECT_EQ(own.sizeDelta().x, 121);
    EXPECT_EQ(other.sizeDelta(), Vec2(131, 7));
}

TEST_F(LayoutHelpersTest, PartsShareTheWidthOfARow) {
    RectTransform& row = screen.Add<UIImage>("row", {0, 0, 600, 50}).rectTransform();
    for (float range : {50.0f, 30.0f, 40.0f})
        RectTransform::Of(SceneObject::Create("part", &row))
            .sceneObject()
            .AddComponent<SelfAdaptionLayoutChild>()
            .Range = range;
    auto& layout = row.sceneObject().AddComponent<SelfAdaptionLayoutParent>();
    auto part = [&](int i) -> RectTransform& { return RectTransform::Of(layout.Children[size_t(i)]->sceneObject()); };
    EXPECT_EQ(part(1).size().x, 150);
    EXPECT_EQ(part(2).anchoredPosition().x, 400);
    part(0).sceneObject().SetActive(false);
    row.SetSizeDelta({100, 50});
    screen.Frame();
    EXPECT_EQ(part(1).size().x, 30) << "ranges must be percentages when all parts have room";
    EXPECT_EQ(part(2).anchoredPosition().x, 30);
}

TEST_F(LayoutHelpersTest, GridFoldsAndUnfoldsAnimated) {
    SceneObject& grid = screen.Add<UIImage>("grid", {0, 0, 300, 300}).sceneObject();
    grid.AddComponent<CanvasGroup>();
    grid.AddComponent<GridLayoutGroup>().cellSize = {100, 40};
    auto& folding = grid.AddComponent<CSGUIGridLayoutAnimation>();
    folding.m_AnimationDuration = 0.5f;
    folding.CollaspeAnimation();
    for (int i = 0; i < 10; ++i) screen.world.Frame(0.05f);
    GridLayoutGroup& group = *grid.GetComponent<GridLayoutGroup>();
    EXPECT_LT(group.cellSize.x, 20);
    screen.world.Frame(0.05f);
    EXPECT_EQ(group.cellSize, Vec2(0, 40));
    EXPECT_FALSE(grid.GetComponent<CanvasGroup>()->interactable());
    folding.ExpandAnimation();
    screen.world.Frame(0.05f);
    grid.SetActive(false);
    EXPECT_EQ(grid.GetComponent<CanvasGroup>()->alpha(), 1) << "the window was closed during the animation";
    grid.SetActive(true);
    for (int i = 0; i < 25; ++i) screen.world.Frame(0.05f);
    EXPECT_EQ(group.cellSize, Vec2(100, 40));
}

TEST_F(LayoutHelpersTest, FollowerKeepsItsHeightWhenItsTargetRises) {
    SceneObject &hero = SceneObject::Create("hero"), &sign = SceneObject::Create("sign");
    hero.transform().SetPosition({1, 2, 3});
    auto& follower = sign.AddComponent<CSGUIFollowTarget>();
    follower.m_offsetPos = {0, 1, 0};
    follower.SetData(&hero.transform(), nullptr);
    hero.transform().SetPosition({5, 9, 3});
    screen.world.Frame(0.02f);
    EXPECT_EQ(sign.transform().position(), Vec3(5, 4, 3));
    Destroy(hero);
    screen.world.Frame(0.02f);
    screen.world.Frame(0.02f);
    EXPECT_EQ(sign.transform().position(), Vec3(5, 4, 3));
}

}  // namespace
}  // namespace client
