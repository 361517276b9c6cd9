// Lists that scripts fill: rows, grids, carousels, and icons that create their parts on demand.
#include "client/gui/GUITypes.h"
#include "client/gui/lists/EnhancedScrollerCellViewLua.h"
#include "client/gui/lists/EnhancedScrollerGridLua.h"
#include "client/gui/lists/EnhancedScrollerModifier.h"
#include "client/gui/windows/CSGUIItemIcon.h"
#include "client/script/LuaFunctionTable.h"
#include "client/ui/UITypes.h"
#include "client/ui/transitions/UICurveTransitionConfig.h"
#include "client/ui/transitions/UITransitionBriskBehaviour.h"
#include "engine/content/Template.h"
#include "engine/lua/ScriptOffers.h"
#include "engine/lua/ScriptState.h"
#include "engine/render/RenderTypes.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "tests/engine/ui/TestScreen.h"

namespace client {
namespace {

struct ScriptListsTest : testing::Test {
    TestScreen screen;
    ScriptState scripts;

    ScriptListsTest() {
        RegisterRenderTypes();
        RegisterInterfaceTypes();
        RegisterGUITypes();
        RegisterUITypes();
        for (ScriptOffer bind : ScriptOffers()) bind();
        scripts.Run("log = '' function Note(...) log = log .. table.concat({...}, ' ') .. '; ' end bag = {}");
    }

    // Creates a list of the given type with a view 200 units high and one cell template.
    template <class T = EnhancedScrollerLua>
    T& Make(const std::string& kind, const std::string& fields, const std::string& cell) {
        const auto made = Template::FromJson(fmt::format(
            R"({{"components": {{"RectTransform": {{"sizeDelta": [200, 200]}}, "ScrollRect": {{"content": "Content"}},
                "RecyclingList": {{}}, "{}": {{"Scroller": ".", "CellViewPrefabs": ["Cell"]{}}}}},
                "children": [{{"name": "Content", "components": {{"RectTransform": {{}}}}}}, {}]}})",
            kind, fields, cell));
        T& list = *Instantiate(*made, {.parent = &screen.canvas->transform()}).template GetComponent<T>();
        scripts.Set("list", &list);
        return list;
    }
    void Bind(CSGUIWidgetBase& widget) {
        widget.SetScriptObject(std::make_shared<LuaStringMethodTable>(scripts.Table("bag")));
    }
    std::string Told() {
        scripts.Run("function Told() local said = log log = '' return said end");
        return scripts.Function("Told").Call<std::string>();
    }
};

constexpr const char* plainCell = R"({"name": "Cell", "active": false, "components": {"RectTransform": {},
    "Button": {}, "Lua.CSGUIWindowLua": {}, "Lua.EnhancedScrollerClickCellViewLua":
        {"touchEventMethodName": "OnTouch", "touchEventFlag": 8}}})";

TEST_F(ScriptListsTest, LongListCountsItsEntriesFromOne) {
    EnhancedScrollerLua& list = Make("Lua.EnhancedScrollerLua",
                                     R"(, "IsOnScrollEndCall": true, "IsOnScrollLeaveTopCall": true,
                                        "PassInActiveAsArgument": true)",
                                     plainCell);
    scripts.Run(R"(
        function bag:OnSetCellView(entry, cell, widget, active) Note(entry, widget and 'w', tostring(active)) end
        function bag:OnRefreshCellView(entry) Note('refresh', entry) end
        function bag:OnScrollEndCall() Note('end') end
        function bag:OnScrollLeaveTopCall() Note('left top') end
        function bag:OnTouch(event, count, entry, widget) Note('touch', event, count, entry) end
        function bag:CellCall(entry, cell, view) Note('cell', entry, tostring(view)) end)");
    Bind(list);
    scripts.Run("list:InitData(1000, 100) count, first, last = list:GetVisibleCellViewDataIndexRange()");
    EXPECT_EQ(Told(), "1 w true; 2 w true; ");
    scripts.Run("Note(count, first, last) list:SetLuaTable(1, {[400000000] = 0.5})");
    EXPECT_EQ(Told(), "2 0 1; ");
    EXPECT_EQ(list.GetCell(1, 0)->transform().localScale().x, 0.5f);

    list.Scroller->SetScrollPosition(100);
    EXPECT_EQ(Told(), "1 w false; 3 w true; left top; ");
    list.GetCell(2, 0)->GetComponent<Button>()->onClick.Fire();
    list.GetActiveCellView(2)->CallCellFunction("CellCall");
    list.DoRefreshCellView(2);
    EXPECT_EQ(Told(), "touch 8 1 3; cell 3 nil; refresh 3; ");
    list.Scroller->SetScrollPosition(1e6f);
    EXPECT_THAT(Told(), testing::EndsWith("end; "));
    list.Scroller->SetScrollPosition(1e6f);
    EXPECT_EQ(Told(), "");

    scripts.Run("list:InitCellCellProperty({{0, 20}, {0}}) list:InitData(3, 100)");
    EXPECT_EQ(list.Scroller->GetScrollPositionForDataIndex(2), 120);
    scripts.Run("list:InitData(0, 1) Note(list:GetVisibleCellViewDataIndexRange())");
    EXPECT_THAT(Told(), testing::EndsWith("0 -1 -1; "));
    list.InitData(3, 50);
    DestroyImmediate(list.sceneObject());  // must not log errors about its cells
}

TEST_F(ScriptListsTest, ListCanBeFilledBeforeItsTabIsShown) {
    SceneObject& tab = SceneObject::Create("tab", &screen.canvas->transform());
    tab.SetActive(false);
    EnhancedScrollerLua& list =
        Instantiate(Make("Lua.EnhancedScrollerLua", "", plainCell), {.parent = &tab.transform()});
    scripts.Run("function bag:OnSetCellView(entry, cell, widget) widget:SetChildScale(-1, 0.5) Note(entry) end");
    Bind(list);
    list.InitData(3, 50);
    tab.SetActive(true);
    screen.world.Frame(0.1f);
    EXPECT_EQ(Told(), "1; 2; 3; ");
    EXPECT_EQ(list.Scroller->activeCellViews().size(), 3u);
}

TEST_F(ScriptListsTest, CellsOfAClosingWindowDoNotCallItsScript) {
    EnhancedScrollerLua& list = Make("Lua.EnhancedScrollerLua", "", plainCell);
    auto& window = SceneObject::Create("window", &screen.canvas->transform()).AddComponent<CSGUIWindowLua>();
    auto& page = SceneObject::Create("page", &window.transform()).AddComponent<CSGUIWindowLua>();
    list.transform().SetParent(&page.transform());
    scripts.Run("function bag:OnSetCellView() end function bag:OnTouch() Note('touch') end");
    Bind(list);
    list.InitData(3, 50);
    Button& cell = *list.GetCell(0, 0)->GetComponent<Button>();
    cell.onClick.Fire();
    EXPECT_EQ(Told(), "touch; ");
    window.WindowKillTime = 1;
    window.Close();
    screen.world.Frame(0.1f);
    cell.onClick.Fire();
    list.GetActiveCellView(0)->CallCellFunction("OnTouch");
    EXPECT_EQ(Told(), "") << "the script has released the window already";
    window.Show();
    cell.onClick.Fire();
    EXPECT_EQ(Told(), "touch; ");
}

TEST_F(ScriptListsTest, CellsSlideInAsTheirTransitionSays) {
    EnhancedScrollerLua& list = Make("Lua.EnhancedScrollerLua", "", R"({"name": "Cell", "active": false,
        "components": {"RectTransform": {}, "Lua.EnhancedScrollerCellViewLua": {}},
        "children": [{"name": "Inside", "components": {"RectTransform": {}}}]})");
    const auto way = MakeAsset<UICurveTransitionConfig_UDLR>();
    way->transitionType = TransitionType::VerticalLayoutGroupUDLR;
    way->animationCurves.assign(2, AnimationCurve::Linear(0, 0, 1, 1));
    way->direction = 1;
    SceneObject& content = list.Scroller->scrollRect().content->sceneObject();
    content.AddComponent<VerticalLayoutGroup>();  // Lists that don't recycle their cells have such a layout.
    content.AddComponent<UITransitionBriskBehaviour>([&](auto& made) { made.config = way; });
    Bind(list);
    list.InitData(10, 50);
    for (int i = 0; i < 5; ++i) screen.world.Frame(0.5f);
    list.Scroller->SetScrollPosition(100);  // The first cells now show later entries.
    scripts.Run("list:PlayTransitionRunner()");
    EXPECT_EQ(content.GetComponent<CanvasGroup>()->alpha(), 0) << "must be invisible until the transition starts";
    const std::vector<ListCell*> cells = list.Scroller->activeCellViews();
    ASSERT_EQ(cells.size(), 4u);
    const auto inside = [](const ListCell& cell) {
        return RectTransform::Of(cell.transform().Child(0).sceneObject()).anchoredPosition().x;
    };
    screen.world.Frame(0.5f);
    for (int i = 0; i < 4; ++i) {
        const ListCell& cell = *cells[size_t(i)];
        EXPECT_NEAR(inside(cell), 250 * (i + 1) / 4.0f, 0.1f) << "cells must move one after the other";
        EXPECT_NEAR(cell.rectTransform().offsetMax().y, -50 * (i + 2), 0.1f)
            << "cells must keep their vertical position";
    }
    screen.world.Frame(0.6f);
    for (const ListCell* cell : cells) {
        EXPECT_EQ(inside(*cell), 0);
        EXPECT_EQ(cell->GetComponent<CanvasGroup>()->alpha(), 1);
    }
    // The player chooses a short page while the cells are still moving, then a long one.
    for (const int entries : {1, 10}) {
        scripts.Run("list:PlayTransitionRunner()");
        screen.world.Frame(0.5f);
        list.InitData(entries, 50);
    }
    screen.world.Frame(0.6f);
    for (const ListCell* cell : list.Scroller->activeCellViews())
        EXPECT_EQ(cell->GetComponent<CanvasGroup>()->alpha(), 1) << cell->dataIndex;
    scripts.Run("list:PlayTransitionRunner()");
    content.GetComponent<UITransitionBriskBehaviour>()->SetConfig(MakeAsset<UICurveTransitionConfig>().get());
    EXPECT_EQ(content.GetComponent<CanvasGroup>()->alpha(), 1) << "another config ends the transition";
    screen.world.TakeComplaints();  // Discards the warning that no script fills the cells.
}

TEST_F(ScriptListsTest, GridShowsSeveralEntriesPerRow) {
    auto& grid = Make<EnhancedScrollerGridLua>("Lua.EnhancedScrollerGridLua", R"(, "Columns": 2)", R"({"name": "Cell",
        "active": false, "components": {"RectTransform": {}, "Lua.EnhancedScrollerGridColumn": {"Cells": ["A", "B"]}},
        "children": [{"name": "A", "components": {"Lua.CSGUIWindowLua": {}, "Lua.EnhancedScrollerCellViewLua": {}}},
                     {"name": "B", "components": {"Lua.CSGUIWindowLua": {}, "Lua.EnhancedScrollerCellViewLua": {}}}]})");
    scripts.Run("function bag:OnSetCellView(row, cell, view, a, b) Note(row, a.widgetID, b.widgetID) end");
    Bind(grid);
    grid.InitData(50, 100);
    EXPECT_EQ(Told(), "1 0 1; 2 0 1; ");
    SceneObject& tab = SceneObject::Create("tab", &screen.canvas->transform());
    tab.SetActive(false);
    EnhancedScrollerLua& hidden = Instantiate(grid, {.parent = &tab.transform()});
    Bind(hidden);
    hidden.InitData(50, 100);
    EXPECT_EQ(Told(), "1 0 1; 2 0 1; ") << "must also work before its tab was ever shown";
    EXPECT_EQ(grid.GetActiveCellView(3)->name(), "B");
    EXPECT_EQ(grid.GetActiveCellView(3)->dataIndex, 3);
    EXPECT_EQ(grid.GetActiveCellView(4), nullptr);
    grid.Columns = 0;
    EXPECT_NO_THROW(grid.GetActiveCellView(1));
    grid.Columns = 3;
    grid.InitData(50, 100);
    EXPECT_THAT(screen.world.TakeComplaints(), testing::ElementsAre(testing::HasSubstr("has 3 columns")))
        << "expected a warning that the third cells are never visible";
}

TEST_F(ScriptListsTest, ListRowsAndTheirCellsHaveSeparateWidgets) {
    EnhancedScrollerLua& list = Make("Lua.EnhancedScrollerLua", "", R"({"name": "Cell", "active": false,
        "components": {"RectTransform": {}, "Lua.CSGUIWindowLua": {"widgetID": 7},
            "Lua.EnhancedScrollerRowViewLua": {"Cells": ["A", "B"]}},
        "children": [{"name": "A", "components": {"Lua.CSGUIWindowLua": {}}},
                     {"name": "B", "components": {"Lua.CSGUIWindowLua": {}}}]})");
    scripts.Run("function bag:OnSetCellView(row, cell, widget) Note(row, widget.widgetID) end");
    Bind(list);
    list.InitData(1, 100);
    EXPECT_EQ(Told(), "1 7; ");
    scripts.Run("list:SetCellLuaTable(0, 1, {[400000000] = 0.5}) list:SetCellLuaTable(0, {[0] = {[400000000] = 2}})");
    EXPECT_EQ(list.GetCell(0, 0, 0)->transform().localScale().x, 2);
    EXPECT_EQ(list.GetCell(0, 0, 1)->transform().localScale().x, 0.5f);
    EXPECT_EQ(list.GetCell(0, 1, 0), nullptr) << "there is only one row";
}

TEST_F(ScriptListsTest, CellClosestToTheCentreHasTheFocus) {
    EXPECT_EQ(EnhancedScrollerModifier::ScaleFor({1280, 720}, {2400, 1080}), Vec2(1.25f, 1));
    EXPECT_EQ(EnhancedScrollerModifier::ScaleFor({1280, 720}, {2048, 1536}), Vec2(1, 0.75f));
    EnhancedScrollerLua& list =
        Make("Lua.EnhancedScrollerLua", R"(, "m_EnhancedScrollerModifier": "."}, "Lua.EnhancedScrollerModifier": {
            "m_Anchor": ".", "m_SizeRect": ".", "designWidth": 800, "designHeight": 600)",
             R"({"name": "Cell", "active": false, "components": {"RectTransform": {}, "CanvasGroup": {},
                "Lua.EnhancedScrollerCellViewLua": {}}})");
    list.m_EnhancedScrollerModifier->m_AlphaCurve = AnimationCurve::Linear(0, 1, 1, 0);
    scripts.Run(R"(function bag:OnSetCellView() end
        function bag:OnModifierFocusDataIndexChange(now, before) Note('focus', now, before) end)");
    Bind(list);
    list.InitData(9, 80);
    EXPECT_EQ(Told(), "focus 2 0; ");
    EXPECT_EQ(list.GetModifierCurrentFocusDataIndex(), 1);
    EXPECT_LT(list.GetActiveCellView(0)->GetComponent<CanvasGroup>()->alpha(),
              list.GetActiveCellView(1)->GetComponent<CanvasGroup>()->alpha());
    list.Scroller->SetScrollPosition(90);
    EXPECT_EQ(Told(), "focus 3 2; ");
    list.InitData(0, 80);
    EXPECT_EQ(Told(), "focus 0 3; ");
}

TEST_F(ScriptListsTest, IconCopiesMissingPartsFromItsPrototype) {
    const auto full = Template::FromJson(R"({"components": {"Lua.CSGUIItemIcon": {"m_DynamicChildNodes":
        [{"target": "Back"}, {"target": "Count", "id": 3}, {"target": "Stars", "id": 7, "extractChildren": true}]}},
        "children": [{"name": "Back"}, {"name": "Count"}, {"name": "Stars", "children": [{"name": "1"}, {"name": "2"}]}]})");
    const auto light = Template::FromJson(R"({"components": {"Lua.CSGUIItemIcon": {"m_ShouldSort": true,
        "m_DynamicChildNodes": [{"target": "Back"}]}}, "children": [{"name": "Back"}]})");
    auto& icon = *Instantiate(*light).GetComponent<CSGUIItemIcon>();
    icon.prefabPrototype = full->root().GetComponent<CSGUIItemIcon>();
    icon.SetChildActive(7, false);
    EXPECT_EQ(icon.transform().childCount(), 1) << "a part must not be copied just to be hidden";
    icon.SetChildActive(0, false);
    EXPECT_FALSE(icon.GetChildTransform(0)->sceneObject().activeSelf())
        << "the icon's own parts must be available at once";
    Transform* second = icon.GetChildTransform(100000 + 7 * 100 + 1);
    EXPECT_EQ(second->name(), "2");
    EXPECT_EQ(icon.GetChildTransform(7), second->parent());
    EXPECT_EQ(icon.GetChildTransform(3)->siblingIndex(), 1) << "copied parts must be in the prototype's order";
    EXPECT_EQ(second->parent()->siblingIndex(), 2);
    EXPECT_THROW(icon.GetChildTransform(5), KeyNotFound);
    EXPECT_THROW(icon.GetChildTransform(100000 + 3 * 100), OutOfRange);
    EXPECT_THAT(icon.prefabPrototype->FetchFirstLevelChildren(), testing::HasSubstr("\tStars_2=100701,\n"));
    fs::remove_all("LocalFile");

    SceneObject& closed = SceneObject::Create("closed");
    closed.SetActive(false);
    auto& other = *Instantiate(*light, {.parent = &closed.transform()}).GetComponent<CSGUIItemIcon>();
    other.prefabPrototype = full->root().GetComponent<CSGUIItemIcon>();
    other.SetChildImageActive(3, false);
    EXPECT_FALSE(other.GetChildTransform(3)->sceneObject().activeSelf()) << "the part must be copied and hidden";
    EXPECT_EQ(other.GetChildTransform(3)->parent(), &other.transform()) << "must work before the icon has awoken";
}

}  // namespace
}  // namespace client
