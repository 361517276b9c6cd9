// Touch input: taps and long presses, a button that grows, a picture that is zoomed with two fingers, a tutorial that
// lets only one button through, and a figure that is turned by swipes. A recording demonstrates them once at the start.
#include "client/effects/addons/EM_RotateAroundWithEasyTouch.h"
#include "client/ui/UITypes.h"
#include "client/ui/touch/ClickZoom.h"
#include "client/ui/touch/EventPassing.h"
#include "client/ui/touch/TouchEvent.h"
#include "client/ui/transitions/tweens/TouchDoTweenEvent.h"
#include "engine/core/Naming.h"
#include "engine/input/InputTrack.h"
#include "engine/ui/RectMask.h"
#include "sample/scenes/Figure.h"
#include "sample/scenes/Skin.h"

namespace sample {
namespace {

using namespace client;

void AddTaps(Transform& panel) {
    // The callbacks below hold this text by reference, so it has to live as long as the heart.
    // Both are children of the same panel.
    Text& told = Words(panel, {20, 168, 260, 26}, "tap, or hold for a while", 15, Skin::mist, TextAnchor::MiddleCenter);
    told.SetName("Told");
    UIImage& heart = Box(panel, {40, 66, 90, 90}, Color::white, Skin::signs().GetSprite("heart"));
    TouchEvent& touch = *TouchEvent::Get(heart.sceneObject());
    touch.doZoom = true;
    // The count lives in the callback itself, which is why the lambda is mutable. It is raised
    // before it is printed, so the first tap shows 1.
    touch.OnClickListen = [&told, taps = 0](SceneObject*) mutable {
        told.SetText(fmt::format("tapped {} times", ++taps));
    };
    touch.OnLongKeyListen = [&told](SceneObject*) { told.SetText("held  长按"); };

    UIImage& coin = Box(panel, {166, 66, 90, 90}, Color::white, Skin::signs().GetSprite("coin"));
    // With the pivot in the middle, the coin grows evenly to all sides. Moving the pivot would
    // shift the coin, so its position is set again to the centre of its box: 166 + 45 = 211 and 66
    // + 45 = 111, negative because y points up here.
    coin.rectTransform().SetPivot({0.5f, 0.5f});
    coin.rectTransform().SetAnchoredPosition({211, -111});
    TweenAnimation& grow = coin.sceneObject().AddComponent<TweenAnimation>();
    coin.sceneObject().AddComponent<TouchDoTweenEvent>([&](TouchDoTweenEvent& made) {
        made.doTweenAnimation = &grow;
        made.dotweenAnimationType = TweenAnimationType::Scale;
        made.downEaseType = Ease::OutBack;
    });
}

void AddPicture(Transform& panel) {
    UIImage& view = Box(panel, {20, 56, 260, 146}, Skin::well, nullptr);
    // The picture is 300 x 300 and the window only 260 x 146, so the mask has to cut off what
    // sticks out.
    view.sceneObject().AddComponent<RectMask>();
    RawImage& picture = SceneObject::Create("Map", &view.transform()).AddComponent<RawImage>();
    picture.SetTexture(&Noise());
    picture.SetColor({0.55f, 0.85f, 0.6f, 1});
    picture.rectTransform().SetSizeDelta({300, 300});
    // The stars are children of the picture and move and scale with it. They lie on an ellipse,
    // one radian apart: i = 0 is at (90, 0), i = 1 at about (49, 50).
    for (int i = 0; i < 6; ++i) {
        UIImage& sign = Box(picture.transform(), {}, Color::white, Skin::signs().GetSprite("star0"));
        // A star that took touches would catch fingers meant for the picture below it.
        sign.raycastTarget = false;
        sign.rectTransform().SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
        sign.rectTransform().SetSizeDelta({26, 26});
        sign.rectTransform().SetAnchoredPosition({std::cos(float(i)) * 90, std::sin(float(i)) * 60});
    }
    auto& scroll =
        view.sceneObject().AddComponent<ScrollRect>([&](ScrollRect& made) { made.content = &picture.rectTransform(); });
    // Zooming and scrolling work on the same rectangle. The zoom also needs the scroll view's
    // address, so the scroll view is made first.
    picture.sceneObject().AddComponent<ClickZoom>([&](ClickZoom& made) {
        made.rectTrans = &picture.rectTransform();
        made.scrollRect = &scroll;
        made.speed = 0.06f;
    });
}

// Adds three buttons below a cover that passes on the presses of only one of them.
void AddLesson(Transform& panel) {
    Text& told = Words(panel, {20, 168, 260, 26}, "open your bag", 15, Skin::mist, TextAnchor::MiddleCenter);
    told.SetName("Told");
    std::vector<Button*> buttons;
    // The number of buttons made so far gives the column. It is read before the new button is
    // appended, so x becomes 20, 110 and 200.
    for (const char* name : {"Map", "Bag", "Shop"})
        buttons.push_back(&PushButton(panel, {20 + float(buttons.size()) * 90, 90, 80, 40}, name));
    buttons[1]->onClick.Add([&told] { told.SetText("well done!  很好"); });
    // These texts can only appear if a press gets past the cover, which makes such a mistake
    // visible at once.
    for (int i : {0, 2}) buttons[size_t(i)]->onClick.Add([&told] { told.SetText("this never comes through"); });
    // Made after the buttons, so it lies above them and meets the touches first. It spans x 6 to
    // 290 and y 48 to 164, which covers all three buttons.
    UIImage& shade = Box(panel, {6, 48, 284, 116}, Color::black.withAlpha(0.55f));
    shade.SetName("Cover");
    // A highlight with a margin of 6 around the second button, which spans x 110 to 190 and y 90
    // to 130. It lies above the cover, so it must not take touches itself.
    UIImage& light = Box(panel, {104, 84, 92, 52}, Skin::gold.withAlpha(0.35f));
    light.raycastTarget = false;
    shade.sceneObject().AddComponent<UIEventBlocker>([&](UIEventBlocker& made) {
        made.FocusedGameObjects = {&buttons[1]->sceneObject()};
        // The callback gets the object that was met. Only a button changes the text; a press on
        // anything else leaves it as it is.
        made.Missed.Add([&told, bag = &buttons[1]->sceneObject()](SceneObject* met) {
            if (met->GetComponent<Button>()) told.SetText("not that one: your bag");
        });
    });
}

// Two overlapping cards that both receive the press.
void AddThrough(Transform& panel) {
    // The second card is shifted by 70 and 24, so the two overlap from x 120 to 180 and y 86 to
    // 146. A press must land there to reach both.
    for (int i = 0; i < 2; ++i) {
        UIImage& card = Box(panel, {50 + float(i) * 70, 62 + float(i) * 24, 130, 84}, i ? Skin::jade : Skin::rose);
        card.SetName(i ? "High" : "Low");
        Text& count = Words(card.transform(), {8, 4, 60, 30}, "0", 20, Skin::ink);
        card.sceneObject().AddComponent<Button>().onClick.Add(
            [&count, sum = 0]() mutable { count.SetText(std::to_string(++sum)); });
        // Only the upper card needs this: it is the one that would otherwise keep the press from
        // the card beneath.
        if (i == 1) card.sceneObject().AddComponent<TrriggerNoBlock>();
    }
    Words(panel, {20, 174, 260, 26}, "one press, both count", 15, Skin::mist, TextAnchor::MiddleCenter);
}

// The recorded demonstration. Positions are given from the upper left corner of a screen of 960 x 600.
InputTrack Hand(const Canvas& canvas) {
    std::string text;
    // The track counts y from the bottom, so the height is turned over: (108, 160) becomes "108
    // 440".
    const auto at = [](float x, float y) { return fmt::format("{} {}", x, 600 - y); };
    const auto tap = [&](float time, float hold, float x, float y) {
        text += fmt::format("{} touch 0 down {}\n{} touch 0 up {}\n", time, at(x, y), time + hold, at(x, y));
    };
    // The positions follow the panels' layout in Build. The first panel starts at (24, 50) and its
    // heart is centred at (85, 111) within it, so the heart's middle is at (109, 161). When a
    // panel or button moves, these numbers must move too.
    tap(0.4f, 0.1f, 108, 160);
    // The same place, held for 0.9 seconds instead of 0.1, to show the long press.
    tap(0.8f, 0.9f, 108, 160);
    tap(2, 0.3f, 234, 160);
    text += fmt::format("2.6 touch 0 down {}\n2.6 touch 1 down {}\n", at(460, 200), at(500, 200));
    // Each finger moves 3 units outwards per step, so their distance grows from 40 to 136. The
    // last move comes at 3.24 seconds, before both fingers lift at 3.4.
    for (int i = 1; i <= 16; ++i)
        text += fmt::format("{0} touch 0 move {1}\n{0} touch 1 move {2}\n", 2.6f + float(i) * 0.04f,
                            at(460 - float(i) * 3, 200), at(500 + float(i) * 3, 200));
    text += fmt::format("3.4 touch 0 up {}\n3.4 touch 1 up {}\n", at(412, 200), at(548, 200));
    // First a button that the cover refuses, then the one it lets through.
    tap(3.8f, 0.1f, 84, 420);
    tap(4.6f, 0.1f, 174, 420);
    tap(5.2f, 0.1f, 470, 430);
    // The panels end at x 626, so this swipe from 700 to 868 passes to the right of them, where
    // the figure stands.
    text += fmt::format("5.8 touch 0 down {}\n", at(700, 560));
    for (int i = 1; i <= 12; ++i)
        text += fmt::format("{} touch 0 move {}\n", 5.8f + float(i) * 0.04f, at(700 + float(i) * 14, 560));
    text += fmt::format("6.4 touch 0 up {}\n", at(868, 560));
    InputTrack track = InputTrack::Parse(text);
    // The text is written in canvas units; the scale factor turns them into the units of the real
    // screen.
    for (InputTrack::Entry& entry : track.entries) entry.event.position *= canvas.scaleFactor();
    return track;
}

void Build() {
    RegisterUITypes();
    Register<EM_RotateAroundWithEasyTouch>("EM_RotateAroundWithEasyTouch");
    // Camera and target share x -1.9, so the figure at x 0 appears right of the middle, beside the
    // panels.
    Eye({-1.9f, 1.6f, -5}, {-1.9f, 1.1f, 0});
    Tags::Declare({"UI_Camera"});
    Sun();
    Ground();
    SceneObject::Create("Gestures").AddComponent<Gestures>();
    Figure figure = Figure::Make({0, 0, 0});
    figure.object->SetName("Figure to turn");
    figure.object->transform().SetEulerAngles({0, 180, 0});
    figure.object->AddComponent<EM_RotateAroundWithEasyTouch>([](EM_RotateAroundWithEasyTouch& made) {
        made.m_RotateSpeed = 0.6f;
        made.m_SmoothTime = 0.25f;
    });
    Transform& screen = Screen();
    constexpr std::pair<const char*, void (*)(Transform&)> panels[] = {{"Tap and hold 点按", AddTaps},
                                                                       {"Two fingers 缩放", AddPicture},
                                                                       {"A lesson 引导", AddLesson},
                                                                       {"Both 穿透", AddThrough}};
    // Two columns and two rows: i = 3 gives x 24 + 306 = 330 and y 50 + 262 = 312. Hand relies on
    // these places.
    for (size_t i = 0; i < std::size(panels); ++i)
        panels[i].second(Panel(screen, {24 + float(i % 2) * 306, 50 + float(i / 2) * 262, 296, 220}, panels[i].first));
    // The canvas has no size before the first frame.
    EachFrame(screen.sceneObject(), [&screen, begun = false](float) mutable {
        // exchange returns the old value, so the track starts on the first call and never again
        // for this build.
        if (!std::exchange(begun, true)) Input::Play(Hand(*screen.GetComponent<Canvas>()));
    });
}

}  // namespace

void AddPressScene() {
    SampleScenes::Add("press", "Taps and long presses, two fingers on a map, a lesson for beginners, a figure to turn",
                      Build);
}

}  // namespace sample
