// Test scenes for designers: the tabs of a window and the settings of a list of cards.
#include "client/gui/GUITypes.h"
#include "client/gui/controls/preview/CSGUICodeGenScene.h"
#include "client/gui/controls/preview/UIEnhanceScrollViewHorizontalCardDemo.h"
#include "client/gui/windows/CSGUIWindowLua.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "sample/scenes/Skin.h"

namespace sample {
namespace {

using namespace client;

// Builds two panels side by side: a window with three tabs, and a sideways list of 30 cards. Store
// gives each panel an inactive parent for its template, so the template itself stays out of sight.
// MakeTabs and MakeCards wire their components to these templates, then hand control to a frame
// callback that picks the next tab every 1.5 seconds or jumps through the cards every 2. Build
// registers the GUI types first, because both panels add such components.
Transform& Store(Transform& panel) {
    SceneObject& store = SceneObject::Create("Store", &panel);
    store.SetActive(false);
    return store.transform();
}

UIImage& MakeTab(Transform& store) {
    UIImage& tab = Box(store, {0, 0, 120, 40}, Skin::slate);
    tab.SetName("Tab");
    UIImage& chosen = Box(tab.transform(), {0, 34, 120, 6}, Skin::gold);
    Words(tab.transform(), {0, 0, 120, 36}, "", 16, Skin::paper, TextAnchor::MiddleCenter);
    // As the toggle's graphic, the gold strip shows while the tab is chosen.
    tab.sceneObject().AddComponent<Toggle>().graphic = &chosen;
    return tab;
}

void MakeTabs(Transform& panel) {
    panel.sceneObject().AddComponent<CSGUIWindowLua>(
        [&](CSGUIWindowLua& made) { made.TransformPrefabArray = {&MakeTab(Store(panel)).transform()}; });
    UIImage& bar = Box(panel, {20, 60, 400, 40}, Color::clear, nullptr);
    bar.SetName("Bar");
    bar.sceneObject().AddComponent<ToggleGroup>();
    bar.sceneObject().AddComponent<HorizontalLayoutGroup>([](HorizontalLayoutGroup& made) {
        made.spacing = 10;
        made.childControlWidth = made.childControlHeight = false;
    });
    auto& tabs = panel.sceneObject().AddComponent<CSGUICodeGenTab>();
    tabs.targetGameObject = &panel.sceneObject();
    // The three pictures share one place, so the tabs must show them one at a time. Each name
    // serves as tab title, object name and sprite key at once.
    for (const char* name : {"coin", "gem", "heart"}) {
        UIImage& goods = Box(panel, {130, 170, 180, 180}, Color::white, Skin::signs().GetSprite(name));
        goods.SetName(name);
        TabOperation show;
        show.opCode = TabOperationCode::ShowWindow;
        show.SetWindowObject(&goods.sceneObject());
        tabs.tabList.push_back({name, {show}});
    }
    // The preview is created once tabList is full, so it meets the finished list.
    SceneObject::Create("Preview").AddComponent<CSGUICodeGenScene>(
        [&](CSGUICodeGenScene& made) { made.tabs = {&tabs}; });
    EachFrame(bar.sceneObject(), [&bar, turn = 0](float time) mutable {
        // The first change goes to child 1, then 2, then 0. The 3 must equal the number of names
        // above, and the tabs must hang directly below the bar by the first change.
        if (time >= float(turn + 1) * 1.5f) bar.transform().Child(++turn % 3).GetComponent<Toggle>()->SetIsOn(true);
    });
}

void MakeCards(Transform& panel) {
    UIImage& view = Box(panel, {20, 140, 400, 220}, Skin::well, nullptr);
    view.sceneObject().AddComponent<RectMask>();
    UIImage& content = Box(view.transform(), {0, 0, 0, 220}, Color::clear, nullptr);
    view.sceneObject().AddComponent<ScrollRect>([&](ScrollRect& made) {
        made.content = &content.rectTransform();
        made.vertical = false;
    });
    view.sceneObject().AddComponent<RecyclingList>([](RecyclingList& made) {
        made.scrollDirection = 1;
        made.spacing = 12;
    });
    UIImage& card = Box(Store(panel), {0, 0, 130, 220}, Color::white);
    Words(card.transform(), {0, 0, 130, 220}, "", 40, Skin::paper, TextAnchor::MiddleCenter);
    auto& cards = panel.sceneObject().AddComponent<UIEnhanceScrollViewHorizontalCardDemo>([&](auto& made) {
        made.CellViewPrefabs = {&card.sceneObject().AddComponent<ListCell>()};
        made.NumberOfCells = 30;
        // This list runs sideways, so the value matches the card's width of 130 and not its height
        // of 220.
        made.CellHeight = 130;
        made.FocusTween = true;
        made.duration = 1;
    });
    EachFrame(panel.sceneObject(), [&cards, turn = 0](float time) mutable {
        if (time < float(turn + 1) * 2) return;
        // Jumps to 4, 8 and so on up to 24, then 28 % 27 = 1 and on from there. The remainder
        // stays below 27, well within the 30 cells. The target is a field, so it is set before
        // Jump is called.
        cards.jumpToDataIndex = ++turn * 4 % 27;
        cards.Jump();
    });
}

void Build() {
    RegisterGUITypes();
    Eye({0, 3, -9}, {0, 1.2f, 0});
    Transform& screen = Screen();
    RectTransform& stage = Board(screen);
    MakeTabs(Panel(stage, {26, 60, 440, 480}, "Tabs"));
    MakeCards(Panel(stage, {494, 60, 440, 480}, "Cards"));
}

}  // namespace

void AddTryoutScene() {
    SampleScenes::Add("tryout", "Where designers try the tabs of a window and a list of cards", Build);
}

}  // namespace sample
