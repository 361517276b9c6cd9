// Grids, simple lists, clipping, and the shading at the edges of scroll views.
#include "client/gui/GUITypes.h"
#include "client/gui/lists/BaseScrollView.h"
#include "client/gui/lists/CSGUIListClipper.h"
#include "client/gui/lists/CSGUIScrollRectFakeMask.h"
#include "client/gui/lists/CSGUISimpleList.h"
#include "client/gui/windows/CSGUIWindowLua.h"
#include "client/script/LuaFunctionTable.h"
#include "engine/lua/ScriptState.h"
#include "engine/render/RenderTypes.h"
#include "engine/tween/Tween.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/ui/UIImage.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

struct ListsTest : testing::Test {
    TestWorld world;
    ListsTest() {
        Tweens::Install(world);
        RegisterRenderTypes();
        RegisterInterfaceTypes();
        RegisterGUITypes();
    }
    static RectTransform& Make(const std::string& name, const Vec2& size, Transform* parent = nullptr) {
        RectTransform& made = RectTransform::Of(SceneObject::Create(name, parent));
        made.SetAnchors({0, 1}, {0, 1});
        made.SetPivot({0, 1});
        made.SetAnchoredPosition({});
        made.SetSizeDelta(size);
        return made;
    }
};

TEST_F(ListsTest, SlotsAreArrangedInAGrid) {
    BaseScrollView& view = SceneObject::Create("bag").AddComponent<BaseScrollView>();
    view.slotItem = &SceneObject::Create("slot");
    view.cachRrect = &Make("content", {0, 0});
    view.content = &view.cachRrect->sceneObject();
    auto places = [&] {
        std::vector<std::pair<float, float>> all;
        for (const auto& slot : view.GetAllGrid())
            all.emplace_back(slot->transform().localPosition().x, slot->transform().localPosition().y);
        view.ReMoveAllGrids();
        return all;
    };
    view.CreateGrids(2, 0, false, true);
    EXPECT_EQ(view.cachRrect->sizeDelta(), Vec2(523, 205));
    std::vector<std::pair<float, float>> slots = places();
    ASSERT_EQ(slots.size(), 10u);
    EXPECT_EQ(slots[4], std::pair(419.0f, -3.0f));
    EXPECT_EQ(slots[5], std::pair(3.0f, -107.0f));
    view.CreateGrids(2, 0, true, false);
    slots = places();
    EXPECT_EQ(slots[0], std::pair(-211.0f, -3.0f));
    EXPECT_EQ(slots[5], std::pair(-211.0f, -60.0f));
    view.CreateGrids(0, 4, false, false);
    view.ReCreateGrids(3);
    EXPECT_EQ(places().size(), 5u) << "expected only the third row";
}

TEST_F(ListsTest, ScriptFillsASimpleList) {
    ScriptState scripts;
    scripts.Run("told = {} window = {OnSimpleRefresh = function(self, item, i) told[#told + 1] = i end}");
    CSGUIWindowLua& window = SceneObject::Create("window").AddComponent<CSGUIWindowLua>();
    window.SetScriptObject(std::make_shared<LuaStringMethodTable>(scripts.Table("window")));
    CSGUISimpleList& list = SceneObject::Create("list").AddComponent<CSGUISimpleList>();
    list.ItemPrefab = &SceneObject::Create("item");
    list.Context = &list.transform();
    auto told = [&] {
        scripts.Run("function Told() local all = table.concat(told, ' ') told = {} return all end");
        return scripts.Function("Told").Call<std::string>();
    };
    list.SetListDataAndWinlua(3, &window);
    EXPECT_EQ(told(), "1 2 3");
    list.SetListData(1);
    EXPECT_EQ(told(), "1");
    EXPECT_FALSE(list.items()[2]->activeSelf());
    list.SetListData(3);
    EXPECT_EQ(list.transform().childCount(), 3) << "hidden items must be reused";
    told();
    list.RefreshItem(1);
    list.RefreshItem(3);
    EXPECT_EQ(told(), "1");
}

TEST_F(ListsTest, OnlyVisibleItemsAreActive) {
    CSGUIListClipper& clipper = SceneObject::Create("list").AddComponent<CSGUIListClipper>();
    clipper.ViewPort = &Make("view", {100, 100});
    clipper.Content = &Make("content", {100, 200}, clipper.ViewPort.get());
    for (int i = 0; i < 4; ++i) {
        clipper.ItemList.emplace_back(&Make("item", {100, 50}, clipper.Content.get()));
        clipper.ItemList.back()->SetAnchoredPosition({0, -50.0f * float(i)});
    }
    clipper.RefreshVisible();
    EXPECT_EQ(clipper.TopBound, 0);
    EXPECT_EQ(clipper.BottomBound, 2);
    EXPECT_FALSE(clipper.ItemList[3]->sceneObject().activeSelf());
    clipper.Content->SetAnchoredPosition({0, 101});
    world.Frame(0.02f);
    EXPECT_EQ(clipper.TopBound, 0) << "must not change until an update is requested";
    clipper.mNeedUpdateClip = true;
    world.Frame(0.02f);
    EXPECT_EQ(clipper.TopBound, 2);
    EXPECT_EQ(clipper.BottomBound, 3);

    clipper.IsVertical = false;
    clipper.ViewPort->SetSizeDelta({250, 100});
    for (const float start : {0.0f, 1.0f}) {
        SCOPED_TRACE(start == 0 ? "begins on the left" : "begins on the right");
        const float onwards = start == 0 ? 1 : -1;
        const auto place = [&](RectTransform& rect, float x) {
            rect.SetAnchors({start, 1}, {start, 1});
            rect.SetPivot({start, 1});
            rect.SetAnchoredPosition({onwards * x, 0});
        };
        place(*clipper.Content, -110);
        for (int i = 0; i < 4; ++i) place(*clipper.ItemList[size_t(i)], 100.0f * float(i));
        clipper.mNeedUpdateClip = true;
        world.Frame(0.02f);
        EXPECT_EQ(clipper.TopBound, 1);
        EXPECT_EQ(clipper.BottomBound, 3);
    }
}

TEST_F(ListsTest, EdgeShadesShowThatThereIsMoreToScroll) {
    ScrollRect& scroll = Make("scroll", {100, 100}).sceneObject().AddComponent<ScrollRect>();
    scroll.content = &Make("content", {100, 400}, &scroll.transform());
    scroll.movementType = MovementType::Unrestricted;
    scroll.inertia = false;
    CSGUIScrollRectFakeMask& shades =
        SceneObject::Create("shades", &scroll.transform()).AddComponent<CSGUIScrollRectFakeMask>();
    shades.m_TopImage = &SceneObject::Create("top").AddComponent<UIImage>();
    shades.m_BottomImage = &SceneObject::Create("bottom").AddComponent<UIImage>();
    world.Frame(0.02f);
    auto shown = [&](float at) {
        scroll.SetVerticalNormalizedPosition(at);
        world.Frames(40);
        return std::pair(shades.m_TopImage->color().a, shades.m_BottomImage->color().a);
    };
    EXPECT_EQ(shown(0.95f), std::pair(0.0f, 1.0f));
    EXPECT_EQ(shown(0.5f), std::pair(1.0f, 1.0f));
    EXPECT_EQ(shown(0.05f), std::pair(1.0f, 0.0f));
    scroll.content->SetSizeDelta({100, 80});
    EXPECT_EQ(shown(0.5f), std::pair(0.0f, 0.0f));
}

TEST_F(ListsTest, EdgeShadesOfHorizontalListsLieAtTheSideWithMoreContent) {
    ScrollRect& scroll = Make("scroll", {100, 100}).sceneObject().AddComponent<ScrollRect>();
    scroll.content = &Make("content", {400, 100}, &scroll.transform());
    scroll.movementType = MovementType::Unrestricted;
    scroll.inertia = false;
    CSGUIScrollRectFakeMask& shades =
        SceneObject::Create("shades", &scroll.transform()).AddComponent<CSGUIScrollRectFakeMask>();
    shades.m_LeftImage = &SceneObject::Create("left").AddComponent<UIImage>();
    shades.m_RightImage = &SceneObject::Create("right").AddComponent<UIImage>();
    world.Frame(0.02f);
    for (const auto& [at, left, right] : {std::tuple(0.02f, 0.0f, 1.0f), {0.5f, 1.0f, 1.0f}, {0.98f, 1.0f, 0.0f}}) {
        scroll.SetHorizontalNormalizedPosition(at);
        world.Frames(40);
        EXPECT_EQ(shades.m_LeftImage->color().a, left) << at;
        EXPECT_EQ(shades.m_RightImage->color().a, right) << at;
    }
}

}  // namespace
}  // namespace client
