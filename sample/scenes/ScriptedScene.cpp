// Widgets that Lua scripts fill: a grid of a thousand entries, chapters of which the middle one is selected, item icons
// that copy a part, such as the lock, from a prototype when a script first needs it, and a list of changing length.
// Also gems: some float over cards, one moves between two slots.
#include "client/gui/GUITypes.h"
#include "client/gui/controls/AnimationBindSlot.h"
#include "client/gui/controls/CSGUIEllipseListExtend.h"
#include "client/gui/lists/CSGUISimpleList.h"
#include "client/gui/lists/EnhancedScrollerCellViewLua.h"
#include "client/gui/lists/EnhancedScrollerGridLua.h"
#include "client/gui/lists/EnhancedScrollerModifier.h"
#include "client/gui/windows/CSGUIItemIcon.h"
#include "client/script/LuaFunctionTable.h"
#include "client/ui/UITypes.h"
#include "engine/lua/ScriptOffers.h"
#include "engine/lua/ScriptState.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/controls/RecyclingList.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "sample/scenes/Skin.h"

namespace sample {
namespace {

using namespace client;

// Running this text defines the globals grid, book, tasks and Fill, which the C++ code below looks
// up by name, so a renamed one has to change in both places. The 4 in OnSetCellView is the number
// of columns: row 2, place 3 gives (2 - 1) * 4 + 3 = 7. Paint then gets floor(7 / 7) = 1 and picks
// the second colour, which entries 7 to 13 share. The list of tasks may not grow beyond the five
// names, because joining a nil name to the text is an error in Lua.
constexpr const char* script = R"(
    local colors = {Color.New(0.36, 0.74, 0.6, 1), Color.New(0.95, 0.77, 0.43, 1), Color.New(0.87, 0.42, 0.42, 1),
        Color.New(0.5, 0.62, 0.9, 1), Color.New(0.7, 0.55, 0.85, 1)}
    local function Paint(widget, number) widget:SetChildColor(-1, colors[number % #colors + 1]) end

    grid = {}
    function grid:OnSetCellView(row, _, _, ...)
        for place, cell in ipairs {...} do
            local number = (row - 1) * 4 + place
            cell:SetChildText(0, tostring(number))
            Paint(cell, math.floor(number / 7))
        end
    end

    book = {}
    function book:OnSetCellView(entry, _, page)
        page:SetChildText(0, 'Chapter ' .. entry)
    end
    function book:OnModifierFocusDataIndexChange(now) reading = now end

    tasks = {}
    local names = {'Feed the fox', 'Find the moon blade', 'Ask Bram for nails', 'Light the lamps', 'Sleep'}
    function tasks:OnSimpleRefresh(task, number)
        task:SetChildText(0, number .. '. ' .. names[number])
    end

    -- Parts of an icon, by the numbers of its prototype.
    local count, lock, news = 1, 2, 3
    function Fill(icon, number, turn)
        Paint(icon, number)
        if number % 3 == 1 then icon:SetChildText(count, 'x' .. number * 3 + turn) end
        icon:SetChildActive(lock, (number + turn) % 5 == 0)
        icon:SetChildActive(news, (number + turn) % 4 == 0)
    end)";

// The Lua state of the scene, which is destroyed with it.
struct Scripts : Component {
    // Build runs the script in this state before it makes a panel, since the tables and Fill exist
    // only after that run.
    ScriptState state;
    std::shared_ptr<LuaStringMethodTable> Table(const std::string& name) {
        return std::make_shared<LuaStringMethodTable>(state.Table(name));
    }
    BOOST_DESCRIBE_CLASS(Scripts, (Component), (), (), ())
};
// Needs the Scripts component that Build creates before its first call to this, because the result
// of the search is dereferenced as it is.
Scripts& TheScripts() {
    return *SceneObject::FindComponent<Scripts>();
}

// Templates go below an object that is switched off, so they stay out of sight while the lists and
// icons use them as models. Their own active flags are left alone; only the parent is off. A
// second call makes a second store.
Transform& Store(Transform& panel) {
    SceneObject& store = SceneObject::Create("Store", &panel);
    store.SetActive(false);
    return store.transform();
}
// The view cuts off what lies outside its rectangle, and the content moves inside it. The content
// starts with no height, as the number of entries is not known here. The caller adds the scroller
// that works with the returned list to the same object.
RecyclingList& MakeScroll(Transform& panel, const Rect& place) {
    UIImage& view = Box(panel, place, Skin::well, nullptr);
    view.sceneObject().AddComponent<RectMask>();
    UIImage& content = Box(view.transform(), {0, 0, place.width, 0}, Color::clear, nullptr);
    view.sceneObject().AddComponent<ScrollRect>([&](ScrollRect& made) {
        made.content = &content.rectTransform();
        made.horizontal = false;
    });
    return view.sceneObject().AddComponent<RecyclingList>();
}
// A box with a text. Scripts address the text as child 0 of the box.
template <class Widget = CSGUIWindowLua>
UIImage& Labelled(Transform& parent, const Rect& place, const Color& color, const Color& ink = Skin::ink) {
    UIImage& box = Box(parent, place, color);
    Text& label = Words(box.transform(), {0, 0, place.width, place.height}, "", 16, ink, TextAnchor::MiddleCenter);
    box.sceneObject().AddComponent<Widget>([&](Widget& made) { made.ChildTransformArray = {&label.transform()}; });
    return box;
}

// ---- lists

void MakeGrid(Transform& panel) {
    RecyclingList& scroll = MakeScroll(panel, {16, 54, 268, 206});
    // The unit that the grid repeats is a whole row, so the template is one row with four cells in
    // it.
    UIImage& row = Box(Store(panel), {0, 0, 268, 64}, Color::clear, nullptr);
    auto& cells = row.sceneObject().AddComponent<EnhancedScrollerGridColumn>();
    for (int i = 0; i < 4; ++i) {
        // Cells are 60 wide in steps of 65, which leaves gaps of 5. The last one starts at 6 + 3 *
        // 65 = 201 and ends at 261, inside the row's 268.
        UIImage& cell = Labelled(row.transform(), {6 + float(i) * 65, 4, 60, 56}, Color::white);
        cells.Cells.emplace_back(&cell.sceneObject().AddComponent<EnhancedScrollerCellViewLua>());
    }
    auto& grid = scroll.sceneObject().AddComponent<EnhancedScrollerGridLua>([&](EnhancedScrollerGridLua& made) {
        made.Scroller = &scroll;
        made.CellViewPrefabs = {&cells};
        // Has to agree with the four cells built above and with the 4 in the script's
        // grid:OnSetCellView, or the numbers of the entries would skip or repeat.
        made.Columns = 4;
    });
    grid.SetScriptObject(TheScripts().Table("grid"));
    // The data is set from the first frame on, not while the panel is being built. 250 rows of
    // four cells make the thousand entries, and 64 is the height of the row template. Once the
    // grid has cells the early return holds, so the movement is not started again.
    EachFrame(panel.sceneObject(), [&grid](float) {
        if (grid.NumberOfCells > 0) return;
        grid.InitData(250, 64);
        grid.AutoMove(40, 0, true, true, true);
    });
}

// Builds a list of chapters around a modifier, which gets an anchor, a size and a curve for the
// alpha. The script's book table fills the pages and is told when the focused entry changes.
void MakeBook(Transform& panel) {
    RecyclingList& scroll = MakeScroll(panel, {16, 54, 268, 206});
    UIImage& page = Labelled(Store(panel), {0, 0, 268, 46}, Skin::gold);
    page.sceneObject().AddComponent<CanvasGroup>();
    auto& cell = page.sceneObject().AddComponent<EnhancedScrollerCellViewLua>();
    // This mark hangs on the view and not on its content, so it stays put while the pages scroll.
    // Its 80 is (206 - 46) / 2, where the top edge of a page 46 high lies when that page is in the
    // middle of the view.
    UIImage& middle = Box(scroll.transform(), {0, 80, 1, 1}, Color::clear, nullptr);
    auto& book = scroll.sceneObject().AddComponent<EnhancedScrollerLua>([&](EnhancedScrollerLua& made) {
        made.Scroller = &scroll;
        made.CellViewPrefabs = {&cell};
    });
    book.m_EnhancedScrollerModifier =
        &scroll.sceneObject().AddComponent<EnhancedScrollerModifier>([&](EnhancedScrollerModifier& made) {
            made.m_Anchor = &middle.rectTransform();
            made.m_SizeRect = &RectTransform::Of(scroll.sceneObject());
            // Falls in a straight line from 1 at 0 to 0.1 at 1, so even the end of the curve
            // leaves a page faintly visible.
            made.m_AlphaCurve = AnimationCurve::Linear(0, 1, 1, 0.1f);
            made.m_SupportDepthMode = false;
            // The same 960 by 600 that Screen sets as the reference resolution of its
            // CanvasScaler.
            made.designWidth = 960;
            made.designHeight = 600;
        });
    book.SetScriptObject(TheScripts().Table("book"));
    // The data is set before the first jump, which comes after 1.3 seconds. The targets are 7, 14,
    // 21, 28, 35, then 42 % 36 = 6. As 7 and 36 have no common factor, all indices from 0 to 35
    // get their turn before one repeats, and all lie below the 40 entries.
    EachFrame(panel.sceneObject(), [&book, turn = 0](float time) mutable {
        if (book.NumberOfCells == 0) book.InitData(40, 46);
        if (time < float(turn + 1) * 1.3f) return;
        book.JumpToDataIndex(++turn * 7 % 36, 0, 0, true, int(Ease::InOutSine), 0.9f, {});
    });
}

// The window carries the script table and the list gets the window, so that tasks:OnSimpleRefresh
// can write the text of a task. The items are modelled on a labelled box in the store and go into
// the column.
void MakeTasks(Transform& panel) {
    auto& window = panel.sceneObject().AddComponent<CSGUIWindowLua>();
    window.SetScriptObject(TheScripts().Table("tasks"));
    UIImage& column = Box(panel, {20, 60, 260, 200}, Color::clear, nullptr);
    column.SetName("List");
    column.sceneObject().AddComponent<VerticalLayoutGroup>([](VerticalLayoutGroup& made) {
        made.spacing = 6;
        // With this off, the items keep their own 260 by 32 and the layout only places them. Five
        // of them need 5 * 32 + 4 * 6 = 184, which fits the column's 200.
        made.childControlWidth = made.childControlHeight = false;
    });
    auto& list = panel.sceneObject().AddComponent<CSGUISimpleList>([&](CSGUISimpleList& made) {
        made.winlua = &window;
        made.ItemPrefab = &Labelled(Store(panel), {0, 0, 260, 32}, Skin::slate, Skin::paper).sceneObject();
        made.Context = &column.transform();
    });
    EachFrame(panel.sceneObject(), [&list, turn = 0](float time) mutable {
        if (time < float(turn) * 1.1f) return;
        ++turn;
        // The length goes 2, 3, 4, 5, 4, 3, 2, 1 and starts again, one step every 1.1 seconds. It
        // stays between 1 and 5, so there is a name in the script for each task and the list is
        // never empty.
        list.SetListData(5 - std::abs(turn % 8 - 4));
    });
}

// ---- icons

CSGUIItemIcon& MakePrototype(Transform& store) {
    // Builds the one complete icon: a count at the lower right, a lock that covers it and a round
    // mark at the upper right corner. The icons of MakeIcons start as bare boxes and refer to this
    // one for their parts.
    UIImage& full = Box(store, {0, 0, 60, 60}, Color::white);
    Text& count = Words(full.transform(), {0, 36, 54, 20}, "", 15, Skin::ink, TextAnchor::MiddleRight);
    UIImage& lock = Box(full.transform(), {}, Skin::ink.withAlpha(0.6f));
    lock.rectTransform().Fill();
    UIImage& news = Box(full.transform(), {44, -4, 20, 20}, Skin::rose, &Skin::disc());
    Words(news.transform(), {0, 0, 20, 20}, "!", 14, Skin::paper, TextAnchor::MiddleCenter);
    return full.sceneObject().AddComponent<CSGUIItemIcon>([&](CSGUIItemIcon& made) {
        // The script knows the parts by these numbers, as its count, lock and news. A change here
        // needs the same change there.
        made.m_DynamicChildNodes = {{&count.transform(), 1}, {&lock.transform(), 2}, {&news.transform(), 3}};
    });
}

void MakeIcons(Transform& panel) {
    CSGUIItemIcon& prototype = MakePrototype(Store(panel));
    std::vector<CSGUIItemIcon*> icons;
    for (int i = 0; i < 12; ++i) {
        // Four icons to a row: number 5 is in column 1 of row 1, at x = 20 + 67 = 87 and y = 58 +
        // 68 = 126.
        UIImage& icon = Box(panel, {20 + float(i % 4) * 67, 58 + float(i / 4) * 68, 60, 60}, Color::white);
        icons.push_back(&icon.sceneObject().AddComponent<CSGUIItemIcon>([&](CSGUIItemIcon& made) {
            made.prefabPrototype = &prototype;
            made.m_ShouldSort = true;
        }));
    }
    const ScriptFunction fill = TheScripts().state.Function("Fill");
    // Captures by value, since the vector and the function are locals of MakeIcons and the
    // callback outlives them. The icons themselves belong to the panel, so the copied pointers
    // stay good as long as the callback's object does.
    EachFrame(panel.sceneObject(), [=, turn = 0](float time) mutable {
        if (time < float(turn) * 0.8f) return;
        ++turn;
        // Numbers start at 0 and turns at 1. In turn 1, icon 4 gets the text x13, from 4 * 3 + 1,
        // and its lock, as 4 + 1 is divisible by 5. Icon 3 gets the news mark, as 3 + 1 is
        // divisible by 4.
        for (size_t i = 0; i < icons.size(); ++i) fill(icons[i], int(i), turn);
    });
}

// ---- gems

UIImage& Gem(Transform& parent, const Vec2& place, float size) {
    UIImage& gem = Box(parent, {0, 0, size, size}, Color::white, Skin::signs().GetSprite("gem"));
    // MakeFloating passes this name to StartFlotage, so the two have to match.
    gem.SetName("Gem");
    gem.raycastTarget = false;
    // Box has anchored the gem to the upper left corner of its parent. From here on its place
    // counts from the parent's middle, with y upwards.
    gem.rectTransform().SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    gem.rectTransform().SetPivot({0.5f, 0.5f});
    gem.rectTransform().SetAnchoredPosition(place);
    return gem;
}
// Makes a box centred in its parent that also turns about its own centre, which the arms of
// MakeRide depend on. With an empty size it is a mere point to hang other things on.
RectTransform& Middle(Transform& parent, const Vec2& size, const Color& color) {
    UIImage& image = Box(parent, {0, 0, size.x, size.y}, color);
    image.rectTransform().SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    image.rectTransform().SetPivot({0.5f, 0.5f});
    image.rectTransform().SetAnchoredPosition({});
    return image.rectTransform();
}

void MakeFloating(Transform& panel) {
    UIImage& field = Box(panel, {10, 70, 280, 190}, Color::clear, nullptr);
    RectTransform& card = Middle(Store(panel), {60, 64}, Skin::slate);
    Gem(card, {0, 6}, 36);
    auto& list = field.sceneObject().AddComponent<CSGUIEllipseListExtend>([&](CSGUIEllipseListExtend& made) {
        made.m_Prefab = &card.sceneObject();
        // The back node is made before the front node, as later siblings are drawn over earlier
        // ones.
        made.m_BackParentNode = &Middle(field.transform(), {}, Color::clear);
        made.m_FrontParentNode = &Middle(field.transform(), {}, Color::clear);
        made.m_Width = 100;
        made.m_Height = 36;
        made.m_CreateCount = 6;
        made.m_FlotageTypeX = FlotageType::NONE;
        made.m_FlotageTypeY = FlotageType::ALL;
        // The keys span -100 to 100, the same number as m_Width, with the height of 34 at 0.
        made.m_FlotageCurveY.keys = {{.time = -100}, {.time = 0, .value = 34}, {.time = 100}};
    });
    list.IntializeEditor();
    list.StartFlotage("Gem");
    EachFrame(field.sceneObject(), [&list, turn = 0](float time) mutable {
        if (time < float(turn + 1) * 1.2f) return;
        // Indices here count from 1: the calls pass 2, 3, 4, 5, 6, 1 and so on, which stays within
        // the six cards.
        list.ScrollToIndex(++turn % 6 + 1);
    });
}

// Two arms turn in opposite directions with a seat at the end of each, and the gem changes seats
// every 1.8 seconds. The seats are children of the arms, so turning an arm carries its seat along.
void MakeRide(Transform& panel) {
    UIImage& field = Box(panel, {10, 60, 280, 200}, Color::clear, nullptr);
    auto& ride = panel.sceneObject().AddComponent<AnimationBindSlot>();
    std::vector<RectTransform*> arms;
    for (int i = 0; i < 2; ++i) {
        RectTransform& arm = Middle(field.transform(), {150 - float(i) * 60, 6}, Skin::line);
        arm.SetAnchoredPosition({i ? 72.0f : -56.0f, 0});
        RectTransform& place = Middle(arm, {34, 34}, Skin::slate);
        // Half the arm's length from its middle, so the seats circle at 75 and 45 from the pivots.
        place.SetAnchoredPosition({arm.size().x / 2, 0});
        ride.slots.push_back({"seat", &place, nullptr});
        arms.push_back(&arm);
    }
    RectTransform& gem = Gem(field.transform(), {}, 40).rectTransform();
    EachFrame(panel.sceneObject(), [&ride, &gem, arms, turn = 0](float time) mutable {
        // Comes before the early return, so the arms turn in each frame and not just when the gem
        // changes seats.
        for (size_t i = 0; i < arms.size(); ++i) arms[i]->SetLocalEulerAngles({0, 0, time * (i ? -110.0f : 70.0f)});
        if (time < float(turn) * 1.8f) return;
        ride.AddToSlots(turn++ % 2, &gem, 0, 0, false);
    });
}

// The order matters: the Scripts component has to exist before TheScripts is called, the script
// has to run before the panels ask for its tables, and its first line already calls Color.New, so
// the offers are bound before it runs.
void Build() {
    RegisterUITypes();
    RegisterGUITypes();
    Register<Scripts>("SampleScripts");
    SceneObject::Create("Scripts").AddComponent<Scripts>();
    for (ScriptOffer bind : ScriptOffers()) bind();
    TheScripts().state.Run(script);
    Eye({0, 3, -9}, {0, 1.2f, 0});
    Transform& screen = Screen();
    RectTransform& stage = Board(screen);
    constexpr std::pair<const char*, void (*)(Transform&)> panels[] = {
        {"A thousand", MakeGrid}, {"The middle counts", MakeBook}, {"Tasks", MakeTasks},
        {"Icons", MakeIcons},     {"Floating", MakeFloating},      {"A ride", MakeRide}};
    for (size_t i = 0; i < std::size(panels); ++i) {
        // Three panels to a row: number 4 lands at x = 18 + 312 = 330 and y = 18 + 286 = 304. Two
        // rows end at 578 of the stage's 600, so a seventh panel would fall off the bottom.
        const Rect place{18 + float(i % 3) * 312, 18 + float(i / 3) * 286, 300, 274};
        panels[i].second(Panel(stage, place, panels[i].first));
    }
}

}  // namespace

// Hands Build over without calling it, so nothing is created at this point.
void AddScriptedScene() {
    SampleScenes::Add("scripted", "A thousand entries, chapters, tasks and icons that a script fills; gems that ride",
                      Build);
}

}  // namespace sample
