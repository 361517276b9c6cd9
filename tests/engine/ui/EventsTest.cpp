// Sends touches, mouse movements and keys as window events, and checks which callbacks the controls receive, in order.
#include "engine/ui/events/EventSystem.h"

#include "engine/core/Instantiate.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/ScrollRect.h"
#include "engine/ui/controls/Toggle.h"
#include "tests/engine/input/Hands.h"
#include "tests/engine/ui/TestScreen.h"

namespace engine {
namespace {

std::vector<std::string> heard;

class Listener : public Component,
                 public PointerDownHandler,
                 public PointerUpHandler,
                 public PointerClickHandler,
                 public PointerEnterHandler,
                 public PointerExitHandler {
public:
    void OnPointerDown(PointerEventData&) override { Note("down"); }
    void OnPointerUp(PointerEventData&) override { Note("up"); }
    void OnPointerClick(PointerEventData& event) override { Note(event.clickCount > 1 ? "click again" : "click"); }
    void OnPointerEnter(PointerEventData&) override { Note("enter"); }
    void OnPointerExit(PointerEventData&) override { Note("exit"); }
    BOOST_DESCRIBE_CLASS(Listener, (Component), (), (), ())

private:
    void Note(const char* what) { heard.push_back(name() + " " + what); }
};

class Draggable : public Component,
                  public BeginDragHandler,
                  public DragHandler,
                  public EndDragHandler,
                  public DropHandler,
                  public ScrollHandler {
public:
    void OnBeginDrag(PointerEventData&) override { heard.push_back(name() + " begin drag"); }
    void OnDrag(PointerEventData& event) override {
        heard.push_back(fmt::format("{} drag {:.0f}", name(), event.delta.x));
    }
    void OnEndDrag(PointerEventData&) override { heard.push_back(name() + " end drag"); }
    void OnDrop(PointerEventData&) override { heard.push_back(name() + " drop"); }
    void OnScroll(PointerEventData& event) override {
        heard.push_back(fmt::format("{} scroll {:.0f}", name(), event.scrollDelta.y));
    }
    BOOST_DESCRIBE_CLASS(Draggable, (Component), (), (), ())
};

class EndOfTouches : public Component, public PointerDownHandler {
public:
    bool isShort = false;
    void OnPointerDown(PointerEventData&) override {
        EventSystem& events = *EventSystem::current();
        events.SetEnabled(false);
        events.SetEnabled(isShort);
    }
    BOOST_DESCRIBE_CLASS(EndOfTouches, (Component), (), (), ())
};

struct EventsTest : testing::Test {
    TestScreen screen;
    Hands hands;
    EventSystem* events;

    EventsTest() {
        Input::Install(screen.world);
        Register<Listener>("test.Listener");
        Register<Draggable>("test.Draggable");
        Register<EndOfTouches>("test.EndOfTouches");
        events = &SceneObject::Create("events").AddComponent<EventSystem>();
        screen.canvas->sceneObject().AddComponent<GraphicRaycaster>();
        heard.clear();
    }
    UIImage& Box(const char* name, const Rect& place, Transform* parent = nullptr) {
        return screen.Add<UIImage>(name, place, parent);
    }
    std::vector<std::string> Frame() {
        heard.clear();
        screen.world.Frame(0.02f);
        return heard;
    }
};
using testing::ElementsAre;

TEST_F(EventsTest, TouchRaisesPointerEventsAndAClick) {
    Box("button", {100, 100, 100, 50}).sceneObject().AddComponent<Listener>();
    Frame();
    hands.Touch(0, {150, 120});
    EXPECT_THAT(Frame(), ElementsAre("button enter", "button down"));
    EXPECT_TRUE(events->IsPointerOverObject(0));
    hands.Lift(0);
    EXPECT_THAT(Frame(), ElementsAre("button up", "button click", "button exit"));
    EXPECT_THAT(Frame(), ElementsAre()) << "no pointer stays where the finger was";
    hands.Touch(0, {150, 120});
    Frame();
    hands.Move(0, {500, 500});
    hands.Lift(0);
    EXPECT_THAT(Frame(), ElementsAre("button exit", "button up")) << "released elsewhere, so no click";
}

TEST_F(EventsTest, LosingTheWindowFocusReleasesOnlyHeldControls) {
    Box("button", {100, 100, 100, 50}).sceneObject().AddComponent<Listener>();
    hands.PointTo({150, 120});
    for (const char* click : {"button click", "button click again"}) {
        Frame();
        hands.Press();
        Frame();
        hands.Release();
        EXPECT_THAT(Frame(), ElementsAre("button up", click));
    }
    heard.clear();
    events->OnApplicationFocus(false);
    EXPECT_THAT(heard, ElementsAre()) << "the button was released long ago";
    hands.Press();
    Frame();
    for (int i = 0; i < 2; ++i) events->OnApplicationFocus(false);
    EXPECT_THAT(heard, ElementsAre("button down", "button up"));
}

TEST_F(EventsTest, InterruptedDragIsNeitherAClickNorADrop) {
    UIImage& card = Box("card", {0, 0, 400, 400});
    card.sceneObject().AddComponent<Listener>();
    card.sceneObject().AddComponent<Draggable>();
    const std::function<void()> ways[] = {[&] { events->OnApplicationFocus(false); },
                                          [&] { events->SetEnabled(false); }};
    Frame();
    for (const auto& takeAway : ways) {
        hands.Touch(0, {50, 120});
        Frame();
        hands.Move(0, {90, 120});
        Frame();
        heard.clear();
        takeAway();
        EXPECT_THAT(heard, ElementsAre("card up", "card end drag", "card exit")) << "neither a click nor a drop";
        events->SetEnabled(true);
        hands.Lift(0);
        EXPECT_THAT(Frame(), testing::Not(testing::Contains("card click")));
    }
}

TEST_F(EventsTest, FingerThatRestsDuringAPinchDoesNotClick) {
    UIImage& view = Box("view", {0, 0, 400, 400});
    view.sceneObject().AddComponent<Draggable>();
    Box("map", {0, 0, 400, 400}, &view.transform()).sceneObject().AddComponent<Listener>();
    Box("sword", {500, 0, 100, 100}).sceneObject().AddComponent<Listener>();
    Frame();
    for (const auto& [finger, at] : {std::pair(0, Vec2{50, 50}), {1, {200, 50}}, {2, {550, 50}}})
        hands.Touch(finger, at);
    Frame();
    hands.Move(1, {300, 50});
    Frame();
    for (int finger : {1, 0, 2}) hands.Lift(finger);
    const std::vector<std::string> told = Frame();
    EXPECT_THAT(told, testing::Not(testing::Contains("map click")));
    EXPECT_THAT(told, testing::Contains("sword click")) << "a control outside the pinched view still gets its click";
}

TEST_F(EventsTest, DisabledEventSystemSendsExitToHoveredControls) {
    Box("button", {0, 0, 100, 100}).sceneObject().AddComponent<Listener>();
    Frame();
    hands.PointTo({50, 50});
    EXPECT_THAT(Frame(), ElementsAre("button enter"));
    heard.clear();
    events->SetEnabled(false);
    EXPECT_THAT(heard, ElementsAre("button exit")) << "the button would stay highlighted until the mouse comes back";
}

TEST_F(EventsTest, ParentGetsExitWhenItsTouchedChildIsDestroyed) {
    UIImage& row = Box("row", {0, 0, 400, 100});
    row.sceneObject().AddComponent<Listener>();
    for (const bool isLifted : {true, false}) {
        SceneObject& prize = Box("prize", {0, 0, 100, 100}, &row.transform()).sceneObject();
        Frame();
        hands.Touch(0, {50, 50});
        EXPECT_THAT(Frame(), ElementsAre("row enter", "row down"));
        DestroyImmediate(prize);
        isLifted ? hands.Lift(0) : hands.Move(0, {500, 50});
        EXPECT_THAT(Frame(), testing::Contains("row exit")) << "the row would stay highlighted for ever";
        hands.Lift(0);
        Frame();
    }
}

TEST_F(EventsTest, EnablingAnotherEventSystemReleasesHeldControls) {
    Box("stick", {0, 0, 100, 100}).sceneObject().AddComponent<Listener>();
    Frame();
    hands.Touch(0, {50, 50});
    Frame();
    heard.clear();
    EventSystem& others = SceneObject::Create("another map's").AddComponent<EventSystem>();
    EXPECT_THAT(heard, ElementsAre("stick up", "stick exit")) << "nothing would tell the stick when the finger leaves";
    hands.Lift(0);
    Frame();
    others.SetEnabled(false);
    hands.Touch(0, {50, 50});
    EXPECT_THAT(Frame(), ElementsAre("stick enter", "stick down"));
}

TEST_F(EventsTest, ControlThatDisablesTouchesIsReleased) {
    Button& button = Box("button", {0, 0, 100, 100}).sceneObject().AddComponent<Button>();
    EndOfTouches& end = button.sceneObject().AddComponent<EndOfTouches>();
    Frame();
    for (const bool isShort : {true, false}) {
        end.isShort = isShort;
        hands.Touch(0, {50, 50});
        Frame();
        EXPECT_FALSE(button.pressed());
        hands.Lift(0);
        Frame();
    }
}

TEST_F(EventsTest, ReleaseIsReportedBeforeAPressElsewhere) {
    Box("a", {0, 0, 100, 100}).sceneObject().AddComponent<Listener>();
    Box("b", {200, 0, 100, 100}).sceneObject().AddComponent<Listener>();
    Frame();
    hands.PointTo({50, 50});
    hands.Press();
    EXPECT_THAT(Frame(), ElementsAre("a enter", "a down"));
    hands.Release();
    hands.PointTo({250, 50});
    hands.Press();
    EXPECT_THAT(Frame(), ElementsAre("a up", "a click"));
    EXPECT_THAT(Frame(), ElementsAre("a exit", "b enter", "b down"));
    hands.Touch(0, {500, 500});
    Frame();
    hands.Release();
    EXPECT_THAT(Frame(), ElementsAre("b up")) << "the mouse button's release counts although a finger is down";
}

TEST_F(EventsTest, ListScrollsByDragsThatStartOnItsCells) {
    UIImage& list = Box("list", {0, 0, 400, 400});
    list.sceneObject().AddComponent<Draggable>();
    Box("cell", {0, 100, 400, 50}, &list.transform()).sceneObject().AddComponent<Listener>();
    Frame();
    hands.Touch(0, {50, 120});
    EXPECT_THAT(Frame(), ElementsAre("cell enter", "cell down"));
    hands.Move(0, {55, 120});
    EXPECT_THAT(Frame(), ElementsAre()) << "too short for a drag";
    hands.Move(0, {80, 120});
    EXPECT_THAT(Frame(), ElementsAre("list begin drag", "cell up", "list drag 25"));
    hands.Lift(0);
    EXPECT_THAT(Frame(), ElementsAre("list drop", "list end drag", "cell exit")) << "a drag is no click";
    hands.PointTo({50, 120});
    hands.Wheel(2);
    EXPECT_THAT(Frame(), ElementsAre("cell enter", "list scroll 2"));
}

TEST_F(EventsTest, ClickComesBeforeTheEndOfADragOfTheSameObject) {
    UIImage& card = Box("card", {0, 0, 400, 400});
    card.sceneObject().AddComponent<Listener>();
    card.sceneObject().AddComponent<Draggable>();
    Frame();
    hands.Touch(0, {50, 120});
    Frame();
    hands.Move(0, {90, 120});
    Frame();
    hands.Lift(0);
    EXPECT_THAT(Frame(), ElementsAre("card up", "card click", "card end drag", "card exit"))
        << "so that the click's handler may cancel the drop";
}

TEST_F(EventsTest, RaycastsHitTheFrontmostElement) {
    auto top = [&](const Vec2& at) {
        std::vector<RaycastResult> results;
        events->RaycastAll(at, results);
        return results.empty() ? std::string("nothing") : results[0].object->name();
    };
    UIImage& low = Box("low", {0, 0, 100, 100});
    UIImage& high = Box("high", {50, 0, 100, 100});
    Frame();
    EXPECT_EQ(top({75, 50}), "high");
    high.raycastTarget = false;
    EXPECT_EQ(top({75, 50}), "low");
    high.raycastTarget = true;
    low.transform().SetAsLastSibling();
    Frame();
    EXPECT_EQ(top({75, 50}), "low");
    CanvasGroup& group = low.sceneObject().AddComponent<CanvasGroup>();
    group.blocksRaycasts = false;
    EXPECT_EQ(top({75, 50}), "high");
    high.transform().SetLocalScale({});
    Frame();
    EXPECT_EQ(top({75, 50}), "nothing") << "elements of scale 0 can't be touched";

    RawImage& clear = screen.Add<RawImage>("clear", {300, 0, 50, 50});  // This image has no texture.
    Frame();
    clear.rectTransform().SetAnchoredPosition({400, 0});
    Frame();
    EXPECT_EQ(top({325, 25}), "nothing");
    EXPECT_EQ(top({425, 25}), "clear") << "elements that draw nothing can be touched, at their current place";

    // A second canvas above the first has a mask. The mask's children can only be hit inside the mask.
    Canvas& other = SceneObject::Create("other").AddComponent<Canvas>();
    GraphicRaycaster& receiver = other.sceneObject().AddComponent<GraphicRaycaster>();
    RectMask& mask = screen.Add<RectMask>("mask", {0, 0, 50, 600}, &other.transform());
    Box("far", {0, 0, 800, 600}, &mask.transform());
    group.blocksRaycasts = true;
    Frame();
    EXPECT_EQ(top({25, 50}), "far");
    EXPECT_EQ(top({75, 50}), "low");
    screen.canvas->SetSortingOrder(1);
    EXPECT_EQ(top({25, 50}), "low");
    screen.canvas->SetSortingOrder(0);
    receiver.SetEnabled(false);
    EXPECT_EQ(top({25, 50}), "low");
}

TEST_F(EventsTest, WhatIsNotDrawnCannotBeTouched) {
    Camera& eye = SceneObject::Create("eye").AddComponent<Camera>();
    screen.canvas->SetCamera(&eye);
    screen.canvas->SetKind(CanvasKind::Camera);
    UIImage& window = Box("window", {0, 0, 100, 100});
    UIImage& page = Box("page", {0, 0, 100, 100}, &window.transform());
    Canvas& canvas = window.sceneObject().AddComponent<Canvas>();
    page.sceneObject().AddComponent<Canvas>();
    page.sceneObject().AddComponent<GraphicRaycaster>();
    auto touched = [&] {
        Frame();
        std::vector<RaycastResult> results;
        events->RaycastAll({50, 50}, results);
        return !results.empty();
    };
    EXPECT_TRUE(touched());
    canvas.SetEnabled(false);
    EXPECT_FALSE(touched()) << "the canvas above is disabled";
    canvas.SetEnabled(true);
    page.sceneObject().SetLayer(21);
    eye.cullingMask = ~(1 << 21);
    EXPECT_FALSE(touched()) << "the camera doesn't see its layer";
    eye.cullingMask = ~0;
    eye.SetEnabled(false);
    EXPECT_FALSE(touched()) << "the camera is off";
    page.GetComponent<GraphicRaycaster>()->worksUnseen = true;
    EXPECT_TRUE(touched()) << "it keeps touches from the map";
    page.GetComponent<GraphicRaycaster>()->worksUnseen = false;
    eye.SetEnabled(true);
    EXPECT_TRUE(touched());
}

TEST_F(EventsTest, ButtonsRespectInteractableAndSelection) {
    Button& button = Box("ok", {0, 0, 100, 100}).sceneObject().AddComponent<Button>();
    int clicks = 0;
    button.onClick.Add([&] { ++clicks; });
    Frame();
    auto click = [&] {
        hands.PointTo({50, 50});
        hands.Press();
        Frame();
        hands.Release();
        Frame();
        return clicks;
    };
    EXPECT_EQ(click(), 1);
    EXPECT_EQ(events->selected(), &button.sceneObject());
    hands.Strike(SDLK_RETURN);
    Frame();
    EXPECT_EQ(clicks, 2);
    button.SetInteractable(false);
    EXPECT_EQ(click(), 2);
    button.SetInteractable(true);
    screen.canvas->sceneObject().AddComponent<CanvasGroup>().SetInteractable(false);
    EXPECT_EQ(click(), 2);
    for (int i = 0; i < 10; ++i) Frame();
    EXPECT_EQ(button.GetComponent<Graphic>()->tint(), button.colors.disabledColor)
        << "the button shows that it is disabled";
    screen.canvas->GetComponent<CanvasGroup>()->SetInteractable(true);
    events->SetSelected(&button.sceneObject());
    button.SetEnabled(false);
    EXPECT_EQ(events->selected(), nullptr);
    EXPECT_EQ(click(), 2);
    button.onClick.Fire();  // Code can fire the event even while the button is disabled.
    EXPECT_EQ(clicks, 3);

    // A click also calls operations that a template names. In a copy of the button, it calls them on the copy's own
    // children.
    Toggle& toggle = Box("tick", {}, &button.transform()).sceneObject().AddComponent<Toggle>();
    button.onClick.calls.push_back({&toggle, "SetIsOn", false});
    Button& copy = Instantiate(button);
    copy.onClick.Fire();
    EXPECT_TRUE(toggle.isOn());
    EXPECT_FALSE(copy.transform().Child(0).sceneObject().GetComponent<Toggle>()->isOn());
    EXPECT_EQ(clicks, 3) << "listeners stay with the original";
    events->SetEnabled(false);
    EXPECT_EQ(EventSystem::current(), nullptr);
    EXPECT_EQ(click(), 3);
}

TEST_F(EventsTest, ReparentedButtonLooksDisabledInANonInteractableGroup) {
    CanvasGroup &locked = screen.Add<CanvasGroup>("locked", {0, 0, 400, 400}),
                &free = screen.Add<CanvasGroup>("free", {0, 0, 400, 400}, &locked.transform());
    locked.SetInteractable(false);
    UIImage& box = Box("button", {0, 0, 100, 100});
    Button& button = box.sceneObject().AddComponent<Button>();
    button.colors.fadeDuration = 0;
    const auto looksLocked = [&] { return box.tint() == button.colors.disabledColor; };
    EXPECT_FALSE(looksLocked());
    button.transform().SetParent(&free.transform());
    EXPECT_TRUE(looksLocked());
    free.SetIgnoreParentGroups(true);
    EXPECT_FALSE(looksLocked());
    free.SetIgnoreParentGroups(false);
    button.transform().SetParent(&screen.canvas->transform());
    EXPECT_FALSE(looksLocked());
}

TEST_F(EventsTest, ClickHandlerMayDestroyTheWholeInterface) {
    Button& button = Box("leave", {0, 0, 100, 100}).sceneObject().AddComponent<Button>();
    button.onClick.Add([&] {
        DestroyImmediate(events->sceneObject());
        DestroyImmediate(screen.canvas->sceneObject());
    });
    Frame();
    hands.PointTo({50, 50});
    hands.Press();
    Frame();
    hands.Release();
    Frame();
    EXPECT_EQ(EventSystem::current(), nullptr);
    Frame();
}

TEST_F(EventsTest, WorldCanvasesAreSortedAndTouchedByDistance) {
    Camera& eye = SceneObject::Create("eye").AddComponent<Camera>();
    eye.sceneObject().SetTag("MainCamera");
    eye.clearFlags = CameraClearFlags::SolidColor;
    eye.backgroundColor = Color::black;
    // Two boards of 2 x 2 metres, both turned by 30 degrees. The nearer one is created first.
    auto board = [&](const char* name, const Vec3& at, const Color& color) {
        Canvas& canvas = SceneObject::Create(name).AddComponent<Canvas>();
        canvas.SetKind(CanvasKind::World);
        canvas.rectTransform().SetSizeDelta({200, 200});
        canvas.transform().SetLocalScale(Vec3::one * 0.01f);
        canvas.transform().SetPosition(at);
        canvas.transform().SetEulerAngles({0, 30, 0});
        canvas.sceneObject().AddComponent<GraphicRaycaster>();
        UIImage& face = SceneObject::Create(std::string(name) + " face", &canvas.transform()).AddComponent<UIImage>();
        face.rectTransform().Fill();
        face.SetColor(color);
        face.sceneObject().AddComponent<Listener>();
    };
    board("near", {0, 0, 4}, Color::red);
    board("far", {0.5f, 0, 5}, Color::green);
    screen.Frame();
    EXPECT_TRUE(Near(screen.picture.At(400, 300), Color::red)) << "the nearer one covers the other";
    const Vec2 beside = eye.WorldToScreen({1.2f, 0, 4.6f}).xy();
    EXPECT_TRUE(Near(screen.picture.At(int(beside.x), int(beside.y)), Color::green));
    hands.Touch(0, {400, 300});
    EXPECT_THAT(Frame(), ElementsAre("near face enter", "near face down"));
    hands.Lift(0);
    Frame();
    hands.Touch(0, beside);
    EXPECT_THAT(Frame(), ElementsAre("far face enter", "far face down"));
}

TEST_F(EventsTest, ScreenPositionsConvertThroughCameras) {
    Camera& eye = SceneObject::Create("eye").AddComponent<Camera>();
    eye.fieldOfView = 60;
    eye.transform().SetPosition({10, 5, 0});
    screen.canvas->SetKind(CanvasKind::Camera);
    screen.canvas->SetCamera(&eye);
    UIImage& box = Box("box", {100, 100, 100, 100});
    Frame();
    EXPECT_TRUE(ScreenPlace::Contains(box.rectTransform(), {150, 150}, &eye));
    EXPECT_FALSE(ScreenPlace::Contains(box.rectTransform(), {250, 150}, &eye));
    const Vec2 at = *ScreenPlace::ToLocal(box.rectTransform(), {130, 160}, &eye);
    EXPECT_NEAR(at.x, 30, 0.1f);
    EXPECT_NEAR(at.y, 60, 0.1f);
    EXPECT_LT(
        Distance(ScreenPlace::Of(*ScreenPlace::ToWorld(box.rectTransform(), {130, 160}, &eye), &eye), Vec2(130, 160)),
        0.1f);
    eye.transform().SetEulerAngles({0, 90, 0});  // The camera now looks along the canvas's plane.
    EXPECT_FALSE(ScreenPlace::ToLocal(box.rectTransform(), {400, 300}, &eye));
}

}  // namespace
}  // namespace engine
