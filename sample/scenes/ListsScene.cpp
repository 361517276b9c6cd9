// Lists of the game's windows: a grid of slots with shaded ends, a list of cards that jumps to an entry, a chat with a
// line for news, a grid that folds away, and cells that share the width of their row.
#include "client/gui/GUITypes.h"
#include "client/gui/controls/preview/UIEnhanceScrollViewHorizontalCardDemo.h"
#include "client/gui/layout/CSGUIContentSizeFitter.h"
#include "client/gui/layout/CSGUIGridLayoutAnimation.h"
#include "client/gui/layout/SelfAdaptionLayout.h"
#include "client/gui/lists/BaseScrollView.h"
#include "client/gui/lists/CSGUIScrollRectFakeMask.h"
#include "client/gui/lists/UIChatQuickView.h"
#include "client/ui/UITypes.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/controls/RecyclingList.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "sample/scenes/Skin.h"

namespace sample {
namespace {

using namespace client;

constexpr Color colors[] = {Skin::jade, Skin::gold, Skin::rose, {0.5f, 0.62f, 0.9f, 1}, {0.7f, 0.55f, 0.85f, 1}};
Color ColorOf(size_t number) {
    // The remainder repeats the five colours without end, so number 5 is jade again and no number
    // is out of range.
    return colors[number % std::size(colors)];
}

// The view clips what lies outside it, and the content inside is what moves. The content starts
// with a height of 0, since its entries are added later by the callers. Scrolling is vertical
// only.
ScrollRect& View(Transform& panel, const Rect& place) {
    UIImage& view = Box(panel, place, Skin::well, nullptr);
    view.sceneObject().AddComponent<RectMask>();
    UIImage& content = Box(view.transform(), {0, 0, place.width, 0}, Color::clear, nullptr);
    content.SetName("Content");
    return view.sceneObject().AddComponent<ScrollRect>([&](ScrollRect& made) {
        made.content = &content.rectTransform();
        made.horizontal = false;
    });
}
// Creates an inactive parent for templates, so that only their copies are visible.
Transform& Store(Transform& panel) {
    SceneObject& store = SceneObject::Create("Store", &panel);
    store.SetActive(false);
    return store.transform();
}

// ---- a grid of slots with shaded ends

void AddShades(ScrollRect& scroll, const Rect& view) {
    // The strips are siblings of the scroll view, not children of it. So they neither move with
    // the content nor get clipped, and they lie above it because they are made later.
    auto shade = [&](float y) {
        UIImage& made =
            Box(*scroll.transform().parent(), {view.x, y, view.width, 12}, Skin::ink.withAlpha(0.8f), nullptr);
        // Lets pointer input through to the slots below.
        made.raycastTarget = false;
        return &made;
    };
    scroll.sceneObject().AddComponent<CSGUIScrollRectFakeMask>([&](CSGUIScrollRectFakeMask& made) {
        made.m_ScrollRect = &scroll;
        made.m_TopImage = shade(view.y);
        // For a view from y = 54 with a height of 206, yMax is 260, so this strip covers 248 to
        // 260 and the upper one 54 to 66.
        made.m_BottomImage = shade(view.yMax() - 12);
        made.m_FadeDuration = 0.3f;
    });
}

void MakeSlots(Transform& panel) {
    const Rect place{16, 54, 268, 206};
    ScrollRect& scroll = View(panel, place);
    auto& slots = scroll.sceneObject().AddComponent<BaseScrollView>([&](BaseScrollView& made) {
        made.slotItem = &Box(Store(panel), {0, 0, 56, 56}, Color::white).sceneObject();
        made.cachRrect = scroll.content;
        made.content = &scroll.content->sceneObject();
        made.itemWidth = made.itemHeight = 56;
        // The vertical offset is negative because rows go downwards while y points up. Four slots
        // take 4 * 56 + 3 * 8 = 248 of the 268 units of width.
        made.itemOffsetX = 8;
        made.itemOffsetY = -8;
    });
    slots.CreateGrids(9, 4, false, false);
    // Has to exist before BindData, whose callback enters every slot into its list.
    auto& clipper = scroll.sceneObject().AddComponent<CSGUIListClipper>([&](CSGUIListClipper& made) {
        made.ViewPort = &RectTransform::Of(scroll.sceneObject());
        made.Content = scroll.content;
    });
    slots.BindData([&](const std::vector<Ref<SceneObject>>& all) {
        for (size_t i = 0; i < all.size(); ++i) {
            // The colour changes after every three slots: 0 to 2 are jade, 3 to 5 gold. The labels
            // count from 1.
            all[i]->GetComponent<UIImage>()->SetColor(ColorOf(i / 3));
            Words(all[i]->transform(), {0, 0, 56, 56}, std::to_string(i + 1), 17, Skin::ink, TextAnchor::MiddleCenter);
            clipper.ItemList.emplace_back(&RectTransform::Of(*all[i]));
        }
    });
    AddShades(scroll, place);
    // Capturing by reference is sound here because slots, scroll and clipper are themselves
    // references to components. A plain local value such as place would be gone by the time this
    // runs.
    EachFrame(scroll.sceneObject(), [&](float time) {
        // The cosine starts at 1 and reaches 0 after about 4.5 seconds, so the list travels from
        // one end to the other and back. It pauses while the list is being scrolled by other
        // means.
        if (!slots.isScrolling) scroll.SetVerticalNormalizedPosition(0.5f + 0.5f * std::cos(time * 0.7f));
        // The content may have moved in this frame, so the clipper is told to look at its items
        // again.
        clipper.mNeedUpdateClip = true;
    });
}

// ---- cards

void MakeCards(Transform& panel) {
    ScrollRect& scroll = View(panel, {16, 54, 268, 206});
    scroll.sceneObject().AddComponent<RecyclingList>([](RecyclingList& list) { list.spacing = 6; });
    UIImage& card = Box(Store(panel), {0, 0, 268, 50}, Color::white);
    Words(card.transform(), {0, 0, 268, 50}, "", 20, Skin::ink, TextAnchor::MiddleCenter);
    auto& demo = scroll.sceneObject().AddComponent<UIEnhanceScrollViewHorizontalCardDemo>(
        [&](UIEnhanceScrollViewHorizontalCardDemo& made) {
            made.NumberOfCells = 500;
            made.CellHeight = 50;
            made.FocusTween = true;
            made.duration = 0.8f;
            made.CellViewPrefabs = {&card.sceneObject().AddComponent<ListCell>()};
            made.onCreateCellView = [](ListCell& cell) {
                // The colour comes from the entry's number, which is read from the cell's name.
                // The name must therefore begin with a number; std::stoi throws otherwise.
                cell.GetComponent<UIImage>()->SetColor(ColorOf(size_t(std::stoi(cell.name()))));
            };
        });
    // Jumps every 1.5 seconds, which leaves time for the tween of 0.8 seconds. The targets are 37,
    // 74 and so on; turn 14 would be 518 and wraps to 18, so the index stays below the number of
    // cells.
    EachFrame(panel.sceneObject(), [&demo, turn = 0](float time) mutable {
        if (time < float(turn + 1) * 1.5f) return;
        demo.jumpToDataIndex = ++turn * 37 % demo.NumberOfCells;
        demo.Jump();
    });
}

// ---- a chat

struct ShortLine : CSGUIChatBoxBaseTMP {
    // Replaces the layout of the base class with a fixed size, so a line is 26 high whatever its
    // text is.
    void DOLayout() override { ChatBoxRectTransform->SetSizeDelta({268, 26}); }
    BOOST_DESCRIBE_CLASS(ShortLine, (CSGUIChatBoxBaseTMP), (), (), ())
};

template <class Line>
SceneObject& MakeLine(Transform& parent, float width) {
    // The box carries the line component and its child carries the text, joined through ChatField.
    // The text is inset by 6 at the left and right and by 3 at the top and bottom.
    UIImage& line = Box(parent, {0, 0, width, 26}, Color::clear, nullptr);
    line.raycastTarget = false;
    auto& text = SceneObject::Create("Text", &line.transform()).AddComponent<TextMeshProOspreyChatBox>();
    Lay(text, {6, 3, width - 12, 20});
    text.SetFontSize(15);
    text.SetColor(Skin::paper);
    line.sceneObject().AddComponent<Line>([&](Line& made) { made.ChatField = &text; });
    return line.sceneObject();
}

// The template for the times in the chat, which stand in the middle of the list.
SceneObject& MakeTime(Transform& store) {
    SceneObject& time = MakeLine<ChatTimeScript>(store, 268);
    // Moves the anchors from the corner to the middle of the upper edge, so that the time is
    // centred in lists of other widths too.
    RectTransform::Of(time).SetAnchors({0.5f, 1}, {0.5f, 1});
    auto& text = *time.GetComponent<ChatTimeScript>()->ChatField;
    text.SetAlignment(TextAnchor::UpperCenter);
    // With these anchors and this pivot, the text's position counts from the middle of the box's
    // lower edge to the middle of the text's own upper edge.
    text.rectTransform().SetAnchors({0.5f, 0}, {0.5f, 0});
    text.rectTransform().SetPivot({0.5f, 1});
    return time;
}

void MakeChat(Transform& panel) {
    ScrollRect& scroll = View(panel, {16, 88, 268, 172});
    Transform& store = Store(panel);
    SceneObject& time = MakeTime(store);
    auto& list = scroll.sceneObject().AddComponent<CSGUIChatBoxList>([&](CSGUIChatBoxList& made) {
        made.ScrollRect = &scroll;
        made.ChatPrefab = {&MakeLine<ShortLine>(store, 268)};
        made.ChatTime = &time;
    });
    UIImage& strip = Box(panel, {16, 54, 268, 26}, Skin::slate, nullptr);
    strip.sceneObject().AddComponent<RectMask>();
    auto& news = panel.sceneObject().AddComponent<UIChatQuickView>([&](UIChatQuickView& made) {
        made.chatBoxList = &list;
        // Both lines lie at the same place in the masked strip and start inactive, so the strip is
        // empty until there is news.
        for (int i = 0; i < 2; ++i) {
            SceneObject& line = MakeLine<ShortLine>(strip.transform(), 268);
            line.SetActive(false);
            made.oneLiner.emplace_back(line.GetComponent<CSGUIChatBoxBaseTMP>());
        }
    });
    news.AddOneliner("Anna has found the Moon Blade!");
    news.AddOneliner("The gate opens in five minutes.");
    // Static, because the callback below still reads it after this function has returned.
    static constexpr const char* lines[] = {"Is anybody at the pond?", "I am, with two foxes.", "Wait for me!",
                                            "Who lends me a lantern?", "Ask Bram, he has plenty."};
    // Adds a line every 0.9 seconds, the first at once. Here time is the parameter, which hides
    // the template of the same name.
    EachFrame(panel.sceneObject(), [&, turn = 0](float time) mutable {
        if (time < float(turn) * 0.9f) return;
        // A time goes before every fifth line: turn 0 gives 20:00, turn 5 gives 20:01, and the
        // minutes start again after 59. The turn is raised only in the next statement, so both use
        // the same number.
        if (turn % 5 == 0) list.AddChatTime(fmt::format("20:{:02}", turn / 5 % 60));
        list.OnRecvSystemMessage(0, "", "ChatWindow", lines[size_t(turn++) % std::size(lines)], "");
    });
}

// ---- a grid

void MakeGrid(Transform& panel) {
    UIImage& box = Box(panel, {20, 60, 260, 190}, Color::clear, nullptr);
    box.sceneObject().AddComponent<CanvasGroup>();
    box.sceneObject().AddComponent<GridLayoutGroup>([](GridLayoutGroup& made) {
        // Twelve cells fit as four columns and three rows: 4 * 60 + 3 * 6 = 258 of 260 in width,
        // and 3 * 56 + 2 * 8 = 184 of 190 in height.
        made.cellSize = {60, 56};
        made.spacing = {6, 8};
    });
    // The boxes get an empty rectangle, since the layout group gives them their size and place.
    for (size_t i = 0; i < 12; ++i) Box(box.transform(), {}, ColorOf(i));
    auto& folding = box.sceneObject().AddComponent<CSGUIGridLayoutAnimation>(
        [](CSGUIGridLayoutAnimation& made) { made.m_AnimationDuration = made.m_FadeDuration = 0.9f; });
    EachFrame(panel.sceneObject(), [&folding, turn = 0](float time) mutable {
        if (time < float(turn + 1) * 1.6f) return;
        // Odd turns fold and even turns unfold, beginning with a fold at 1.6 seconds. The
        // animation takes 0.9 seconds, so it ends before the next turn.
        ++turn % 2 ? folding.CollaspeAnimation() : folding.ExpandAnimation();
    });
}

// ---- a row whose width is divided among its cells, and a frame that fits its text

void MakeRow(Transform& panel) {
    UIImage& row = Box(panel, {20, 66, 260, 56}, Skin::well, nullptr);
    // The ranges add up to 100. Divided by 10 they also serve as colour numbers: 5, 3 and 2 give
    // the colours 0, 3 and 2. The width of 50 is just a start value.
    for (const float range : {50.0f, 30.0f, 20.0f}) {
        UIImage& part = Box(row.transform(), {0, 0, 50, 56}, ColorOf(size_t(range / 10)));
        part.sceneObject().AddComponent<SelfAdaptionLayoutChild>().Range = range;
    }
    // Added last, when all three children are in place.
    row.sceneObject().AddComponent<SelfAdaptionLayoutParent>();

    UIImage& frame = Box(panel, {20, 160, 10, 40}, Skin::slate);
    Text& words = Words(panel, {32, 160, 10, 40}, "", 17);
    words.sceneObject().AddComponent<CSGUIContentSizeFitter>([&](CSGUIContentSizeFitter& made) {
        made.horizontalFit = FitMode::PreferredSize;
        made.ceilToInt = true;
        made.target = &frame.rectTransform();
        made.maxSize = {260, 0};
        // The frame is 24 wider than the text. The text begins 12 to the right of the frame, at 32
        // instead of 20, so the margin is 12 on both sides.
        made.expandSize = {24, 0};
    });
    EachFrame(panel.sceneObject(), [&](float time) {
        row.rectTransform().SetSizeDelta({180 + 80 * std::cos(time), 56});
        const std::string all = "Good evening, traveller!";
        // Types nine characters a second. The text has 24 characters and the length runs from 0 to
        // 35; substr cuts off what exceeds the text, so the full sentence stays for about 1.3
        // seconds before it starts again from nothing.
        words.SetText(all.substr(0, size_t(time * 9) % (all.size() + 12)));
    });
}

void Build() {
    RegisterUITypes();
    RegisterGUITypes();
    Register<ShortLine>("ShortLine");
    Eye({0, 3, -9}, {0, 1.2f, 0});
    Transform& screen = Screen();
    RectTransform& stage = Board(screen);
    constexpr std::pair<const char*, void (*)(Transform&)> panels[] = {{"Slots", MakeSlots},
                                                                       {"Cards", MakeCards},
                                                                       {"Chat", MakeChat},
                                                                       {"A grid folds", MakeGrid},
                                                                       {"Shares", MakeRow}};
    for (size_t i = 0; i < std::size(panels); ++i) {
        // Three panels fill the first row. The two of the second row are shifted by 156, half a
        // column, to centre them: panel 3 is at x = 174 and panel 4 at x = 486.
        const Rect place{18 + float(i % 3) * 312 + (i > 2 ? 156.0f : 0), 18 + float(i / 3) * 286, 300, 274};
        panels[i].second(Panel(stage, place, panels[i].first));
    }
}

}  // namespace

void AddListsScene() {
    SampleScenes::Add("lists", "Slots, cards, a chat with a line for everybody, a grid that folds, parts of a row",
                      Build);
}

}  // namespace sample
