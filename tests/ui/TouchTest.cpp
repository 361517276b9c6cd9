// Touches on parts of windows, and the listeners that are told of them.
#include "client/frame/MsgDispatcher.h"
#include "client/ui/UITypes.h"
#include "client/ui/touch/EventPassing.h"
#include "client/ui/touch/PointerListeners.h"
#include "client/ui/touch/TouchEvent.h"
#include "client/ui/touch/UIEventNotifier.h"
#include "client/ui/touch/UIScrollRect2.h"
#include "engine/lua/ScriptOffers.h"
#include "engine/lua/ScriptState.h"
#include "engine/tween/Tween.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/events/EventSystem.h"
#include "tests/engine/input/Hands.h"
#include "tests/engine/ui/TestScreen.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct TouchTest : testing::Test {
    TestScreen screen;
    Hands hands;
    std::vector<std::string> heard;

    TouchTest() {
        Input::Install(screen.world);
        Tweens::Install(screen.world);
        RegisterUITypes();
        SceneObject::Create("events").AddComponent<EventSystem>();
        SceneObject::Create("gestures").AddComponent<Gestures>();
        screen.canvas->sceneObject().AddComponent<GraphicRaycaster>();
    }
    ~TouchTest() { MsgDispatcher::Instance().OnDestroy(); }

    SceneObject& Box(const char* name, const Rect& place = {100, 100, 100, 100}) {
        return screen.Add<UIImage>(name, place).sceneObject();
    }
    std::vector<std::string> Frame(float seconds = 0.02f) {
        heard.clear();
        screen.world.Frame(seconds);
        return heard;
    }
    auto Note(std::string what) {
        return [this, what](SceneObject*) { heard.push_back(what); };
    }
    TouchEvent& Key() {
        TouchEvent& touch = *TouchEvent::Get(Box("key"));
        touch.OnClickListen = Note("click");
        touch.OnPressDown = Note("down");
        touch.OnPressUp = Note("up");
        return touch;
    }
    void Press(const Vec2& at) {
        hands.PointTo(at);
        hands.Press();
    }
};

TEST_F(TouchTest, ClicksLongPressesAndMovesAreToldApart) {
    TouchEvent& touch = Key();
    struct {
        float move, hold;
        bool hasLong;
        std::vector<std::string> told;
    } cases[] = {{0, 0.1f, true, {"up", "click"}},
                 {15, 0.1f, true, {"up", "click"}},
                 {15.5f, 0.1f, true, {"up"}},
                 {0, 0.6f, true, {"up"}},
                 {0, 0.6f, false, {"up", "click"}}};
    Frame();
    for (const auto& each : cases) {
        touch.OnLongKeyListen = nullptr;
        if (each.hasLong) touch.OnLongKeyListen = Note("long");
        Press({150, 150});
        EXPECT_THAT(Frame(), ElementsAre("down"));
        hands.PointTo({150 + std::floor(each.move), 150 + (each.move > 15 ? 4.0f : 0)});
        Frame();
        EXPECT_EQ(Frame(each.hold) == std::vector<std::string>{"long"}, each.hasLong && each.hold > 0.5f);
        hands.Release();
        EXPECT_EQ(Frame(), each.told) << each.move << " " << each.hold;
        EXPECT_THAT(Frame(1), IsEmpty());
    }
    touch.OnClickListen = [](SceneObject* object) { DestroyImmediate(*object); };
    touch.ClickInvoke();
}

TEST_F(TouchTest, QuickPressInASlowFrameIsAClick) {
    TouchEvent& touch = Key();
    touch.OnLongKeyListen = Note("long");
    touch.doZoom = true;
    touch.doDownTime = 0.5f;
    Frame();
    Press({150, 150});
    hands.Release();
    EXPECT_THAT(Frame(0.3f), ElementsAre("down"));
    EXPECT_THAT(Frame(0.3f), ElementsAre("up", "click"));
    for (int i = 0; i < 10; ++i) EXPECT_THAT(Frame(0.1f), IsEmpty());
    EXPECT_EQ(touch.transform().localScale().x, 1);
}

TEST_F(TouchTest, FailingListenerDoesNotPreventTheClick) {
    TouchEvent& touch = Key();
    touch.OnPressDown = touch.OnPressUp = [](SceneObject*) { throw BadArgument("a script's error"); };
    Frame();
    for (int press = 0; press < 2; ++press) {
        Press({150, 150});
        EXPECT_THAT(Frame(), IsEmpty());
        hands.Release();
        EXPECT_THAT(Frame(), ElementsAre("click"));
    }
    EXPECT_EQ(screen.world.TakeComplaints().size(), 4u);
}

// A press belongs to one finger. It ends when this finger is lifted, when the element is hidden or when the client
// pauses, whatever other fingers do.
TEST_F(TouchTest, PressEndsWithItsFingerItsWindowOrAPause) {
    TouchEvent& touch = Key();
    touch.OnLongKeyListen = Note("long");
    Frame();
    hands.Touch(0, {600, 300});
    Frame();
    hands.Touch(1, {150, 150});
    EXPECT_THAT(Frame(), ElementsAre("down"));
    hands.Touch(2, {160, 150});
    EXPECT_THAT(Frame(0.6f), ElementsAre("long"));
    hands.Lift(0);
    hands.Lift(2);
    EXPECT_THAT(Frame(), IsEmpty()) << "other fingers don't matter";
    hands.Lift(1);
    EXPECT_THAT(Frame(), ElementsAre("up"));

    hands.Touch(1, {150, 150});
    EXPECT_THAT(Frame(), ElementsAre("down"));
    heard.clear();
    touch.sceneObject().SetActive(false);
    EXPECT_THAT(heard, ElementsAre("up"));
    hands.Lift(1);
    touch.sceneObject().SetActive(true);
    Frame();

    hands.Touch(1, {150, 150});
    Frame();
    touch.SetEnabled(false);
    touch.SetEnabled(true);
    EXPECT_THAT(heard, ElementsAre("down", "up"));
    hands.Lift(1);
    EXPECT_THAT(Frame(), IsEmpty()) << "the press was over before";
    touch.OnPressDown = [&](SceneObject*) {
        touch.SetEnabled(false);
        touch.SetEnabled(true);
    };
    hands.Touch(1, {150, 150});
    EXPECT_THAT(Frame(), ElementsAre("up"));
    hands.Lift(1);
    EXPECT_THAT(Frame(), IsEmpty());
    touch.OnPressDown = Note("down");

    hands.Touch(1, {150, 150});
    Frame();
    screen.world.Pause(true);  // A phone call pauses the client.
    screen.world.Pause(false);
    EXPECT_THAT(Frame(), ElementsAre("up"));

    Press({150, 150});
    Frame();
    screen.world.Focus(false);  // Another window gets the focus, so the button counts as released.
    hands.Release();
    EXPECT_THAT(heard, ElementsAre("down", "up"));
    EXPECT_THAT(Frame(), IsEmpty()) << "no click";
}

TEST_F(TouchTest, ScriptsGetPointerEventsAndListsStillScroll) {
    ScriptState scripts;
    for (ScriptOffer bind : ScriptOffers()) bind();
    SceneObject &list = Box("list", {0, 0, 400, 400}), &cell = Box("cell");
    cell.transform().SetParent(&list.transform());
    RectTransform& content = screen.Add<UIImage>("content", {0, 0, 400, 900}, &list.transform()).rectTransform();
    list.AddComponent<ScrollRect>([&](ScrollRect& scroll) { scroll.content = &content; });
    cell.transform().SetAsLastSibling();
    scripts.Run(R"(
        function Bind(open, closed)
            local listener = NonBlockEventListener.Get(open)
            local function click(position, delta) told = (told or '') .. ' ' .. position.x end
            listener:BindPointerClick(click)
            listener:BindPointerClick(function() error('one script fails') end)
            listener:BindPointerClick(click)
            BlockEventListener.Get(closed):BindDrag(function(position, delta) dragged = delta.x end)
        end
        function Told() return told end
        function Dragged() return dragged end)");
    scripts.Function("Bind")(&cell, &Box("closed", {600, 0, 100, 100}));
    Frame();
    Press({150, 150});
    Frame();
    hands.Release();
    Frame();
    EXPECT_EQ(scripts.Function("Told").Call<std::string>(), " 150 150");
    EXPECT_THAT(screen.world.TakeComplaints(), ElementsAre(testing::HasSubstr("one script fails")));
    Press({150, 150});
    Frame();
    hands.PointTo({150, 250});
    Frame();
    Frame();
    EXPECT_TRUE(list.GetComponent<ScrollRect>()->dragging());
    hands.Release();
    Frame();
    Press({620, 50});
    Frame();
    hands.PointTo({650, 50});
    Frame();
    EXPECT_EQ(scripts.Function("Dragged").Call<double>(), 30);
    hands.Release();
    Frame();
}

TEST_F(TouchTest, TouchPassedOnReachesEachCoveredElementOnce) {
    int passed = 0;
    MsgDispatcher::AddEventListener(GlobalEventType::TRIGGER_PASSEVENT, {[&](auto&) { ++passed; }, {1, 0}});
    for (const char* name : {"low", "middle", "high"}) {
        SceneObject& box = Box(name);
        TouchEvent::Get(box);
        box.AddComponent<Button>().onClick.Add([this, name] { heard.push_back(name); });
        if (*name != 'l') box.AddComponent<TrriggerNoBlock>();
    }
    Frame();
    Press({150, 150});
    Frame();
    hands.Release();
    EXPECT_THAT(Frame(), ElementsAre("high", "middle", "low"));
    MsgDispatcher::Instance().CheckDelay();
    MsgDispatcher::Instance().CheckDelay();
    EXPECT_GE(passed, 1);
}

TEST_F(TouchTest, TutorialBlocksClicksOnAllButItsOwnButtons) {
    SceneObject &meant = Box("meant"), &other = Box("other", {100, 100, 20, 20}), &cover = Box("cover");
    for (SceneObject* box : {&meant, &other})
        box->AddComponent<Button>().onClick.Add([this, box] { heard.push_back(box->name()); });
    UIEventBlocker& blocker = cover.AddComponent<UIEventBlocker>();
    blocker.FocusedGameObjects = {&meant};
    int hits = 0, misses = 0;
    blocker.Hitted.Add([&](SceneObject*) { ++hits; });
    blocker.Missed.Add([&](SceneObject*) { ++misses; });
    Frame();
    Press({110, 110});
    Frame();
    hands.Release();
    EXPECT_THAT(Frame(), ElementsAre("meant")) << "one click, although the button also reacts to keys";
    EXPECT_EQ(hits, 4);
    EXPECT_EQ(misses, 4);
    Box("glass").AddComponent<TrriggerNoBlock>();
    Frame();
    Press({110, 110});
    Frame();
    hands.Release();
    EXPECT_THAT(Frame(), ElementsAre("meant")) << "one click through another cover, too";
}

TEST_F(TouchTest, TapsOnNamedElementsOthersOrTheWorldAreReportedApart) {
    SceneObject& icon = Box("icon");
    Box("other", {300, 100, 50, 50});
    auto& notifier = SceneObject::Create("lesson").AddComponent<UIEventNotifierName>();
    notifier.TouchingUIGameObjectNames = {"icon"};
    notifier.onMatchUIElement.listeners.Add([this] { heard.push_back("icon"); });
    notifier.onMisMatchUIElement.listeners.Add([this] { heard.push_back("other"); });
    notifier.onTouchWorld.listeners.Add([this] { heard.push_back("world"); });
    Gestures::pickInterface = [&](const Vec2& at) {
        return at.x < 210 ? &icon : at.x < 360 ? SceneObject::Find("Canvas/other") : nullptr;
    };
    const auto tap = [&](const Vec2& at) {
        Press(at);
        Frame();
        hands.Release();
        return Frame();
    };
    Frame();
    EXPECT_THAT(tap({150, 150}), ElementsAre("icon"));
    EXPECT_THAT(tap({320, 120}), ElementsAre("other"));
    EXPECT_THAT(tap({600, 500}), ElementsAre("world"));
    notifier.SetEnabled(false);
    notifier.SetEnabled(true);
    EXPECT_THAT(tap({150, 150}), ElementsAre("icon")) << "the element is still registered only once";
    notifier.SetEnabled(false);
    EXPECT_THAT(tap({150, 150}), IsEmpty());
    Gestures::pickInterface = nullptr;
}

TEST_F(TouchTest, NewChatMessagesWaitWhileThePlayerReadsOlderOnes) {
    const auto add = [&](const char* name, float x) -> UIScrollRect2& {
        RectTransform& view = screen.Add<UIImage>(name, {x, 0, 200, 200}).rectTransform();
        RectTransform& content = screen.Add<UIImage>("content", {x, 0, 200, 600}, &view).rectTransform();
        return view.sceneObject().AddComponent<UIScrollRect2>([&](UIScrollRect2& made) {
            made.content = &content;
            made.movementType = MovementType::Clamped;
        });
    };
    add("another one, at its end", 300);
    UIScrollRect2& list = add("view", 0);
    int shown = 0;
    list.showNewMessages = [&] { ++shown; };
    Frame();
    Press({100, 150});
    Frame();
    hands.PointTo({100, 120});
    Frame();
    hands.PointTo({100, 100});
    Frame();
    EXPECT_TRUE(list.IsNotAppendChatBox);
    EXPECT_EQ(shown, 0);
    hands.PointTo({100, 190});
    Frame();
    EXPECT_FALSE(list.IsNotAppendChatBox);
    EXPECT_EQ(shown, 1);
    hands.PointTo({100, 100});
    Frame();
    hands.Release();
    Frame();
    EXPECT_TRUE(list.IsNotAppendChatBox);
    list.SetVelocity({0, 5000});
    for (int i = 0; i < 5; ++i) Frame();
    EXPECT_FALSE(list.IsNotAppendChatBox) << "a flick has scrolled back to the end";
    EXPECT_EQ(shown, 2);
    PointerEventData wheel;
    for (const float step : {1.0f, -1.0f}) {
        wheel.scrollDelta = {0, step};
        list.OnScroll(wheel);
        EXPECT_EQ(list.IsNotAppendChatBox, step > 0);
    }
    EXPECT_EQ(shown, 3);
}

}  // namespace
}  // namespace client
