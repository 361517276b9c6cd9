// Small components of the game's windows: a rolling number and stars that appear one by one, tabs with named styles, a
// question with a time-out, health orbs, check boxes, and a window over a blurred screenshot.
#include "client/frame/GameFrame.h"
#include "client/gui/GUITypes.h"
#include "client/gui/blur/CSGUIBlurScreenShotCanvas.h"
#include "client/gui/controls/CSGUIRadioGroup.h"
#include "client/gui/controls/OrbFill.h"
#include "client/gui/controls/Toggles.h"
#include "client/gui/display/DOTweenOneByOne.h"
#include "client/gui/style/UIGraphicStyleStateBriskBehaviour.h"
#include "client/gui/widgets/CSGUIProgressbar.h"
#include "client/gui/widgets/CSGUITimeoutController.h"
#include "client/gui/widgets/RollNumText.h"
#include "client/ui/UITypes.h"
#include "client/ui/touch/CSGUIClicker.h"
#include "sample/scenes/Skin.h"

namespace sample {
namespace {

using namespace client;

// Places a square image by its centre. With the pivot in the middle, the anchored position names
// that point, and later scaling or resizing spreads evenly around it. `middle.y` counts downwards
// while anchored positions grow upwards, hence the minus.
UIImage& Round(Transform& parent, const Vec2& middle, float size, const Color& color, Sprite* sprite = &Skin::disc()) {
    UIImage& image = Box(parent, {0, 0, size, size}, color, sprite);
    image.rectTransform().SetPivot({0.5f, 0.5f});
    image.rectTransform().SetAnchoredPosition({middle.x, -middle.y});
    return image;
}

// ---- prizes

void MakePrizes(Transform& panel) {
    Round(panel, {52, 92}, 46, Color::white, Skin::signs().GetSprite("coin"));
    Text& amount = Words(panel, {90, 66, 190, 52}, "", 34, Skin::gold);
    // The roller sits on the same object as the text `amount`, and the round below changes the
    // number through it rather than through SetText.
    auto& coins = amount.sceneObject().AddComponent<RollNumText>([](RollNumText& made) { made.AniTime = 1; });
    auto& stars = panel.sceneObject().AddComponent<DOTweenOneByOne>();
    for (int i = 0; i < 5; ++i) {
        UIImage& star = Round(panel, {46 + float(i) * 52, 190}, 46, Color::white, Skin::signs().GetSprite("star0"));
        // A star starts at scale zero and stays unseen until its tween runs from 0 to 1.
        // `autoPlay` is off because the sequence in `stars` decides when each one begins.
        star.rectTransform().SetLocalScale(Vec3::zero);
        stars.Append(&star.sceneObject().AddComponent<TweenAnimation>([](TweenAnimation& made) {
            made.animationType = TweenAnimationType::Scale;
            made.autoPlay = false;
            made.SetValues(0, 1);
            made.duration = 0.5f;
            made.easeType = Ease::OutBack;
        }));
    }
    // A round starts at 0, 3, 6 seconds and so on. Capturing by reference works after this
    // function returns because `coins` and `stars` are themselves references to components; a
    // plain local captured this way would dangle.
    EachFrame(panel.sceneObject(), [&, turn = 0](float time) mutable {
        if (time < float(turn) * 3) return;
        ++turn;
        // `turn` has already been raised, so the targets are 1250, 5000, 11250: the square of the
        // round times 1250.
        coins.SetValue(int64_t(turn) * turn * 1250, true);
        // Every star goes back to its start before the first one plays; otherwise those of the
        // last round would still stand at full size.
        for (const Ref<TweenAnimation>& each : stars.animations) each->Rewind();
        stars.PlayOneByOne();
    });
}

// ---- tabs

Strong<UIGraphicStyleStateGroup> Looks() {
    auto look = [](const char* name, const Color& color) {
        const auto made = MakeAsset<UIGraphicStyleState>();
        made->m_StateName = name;
        made->color = color;
        return made;
    };
    const auto group = MakeAsset<UIGraphicStyleStateGroup>();
    // The lines below reach the states by position, 1 for "chosen" and 2 for "locked", while the
    // tabs ask for them by name. Reordering this list means changing the indices too.
    group->states = {look("calm", Skin::line), look("chosen", {0.72f, 0.5f, 0.2f, 1}), look("locked", Skin::well)};
    // The punch is set on "chosen" alone, so the jump marks the tab being picked and not the ones
    // falling back to "calm".
    group->states[1]->onChangeStateEventMode = UIGraphicStyleState::OnChangeStateAnimationMode::DOTweenPunchScale;
    group->states[1]->m_ChangeStateEvent_v0 = {0.15f, 0.15f, 0};
    group->states[1]->m_ChangeStateEvent_f0 = 6;
    group->states[1]->m_Duration = 0.5f;
    group->states[2]->selectableInteractableMode = UIGraphicStyleState::SelectableInteractableMode::Disable;
    return group;
}

// Builds four tabs and drives the first three in turn. A tab's look changes through its style
// behaviour, both for a click and for the timer, so the two ways can't drift apart.
void MakeTabs(Transform& panel) {
    std::vector<UIGraphicStyleStateBriskBehaviour*> tabs;
    for (const char* name : {"Arms", "Potions", "Gems", "Letters"}) {
        // Round makes squares, so the size 1 is just a placeholder until SetSizeDelta below. What
        // counts is the centred pivot: the punch then swells the tab around its middle. The
        // centres lie at 82, 130, 178 and 226.
        UIImage& tab = Round(panel, {150, 82 + float(tabs.size()) * 48}, 1, Color::white, &Skin::round());
        tab.SetImageType(ImageType::Sliced);
        tab.rectTransform().SetSizeDelta({240, 40});
        Words(tab.transform(), {0, 0, 240, 40}, name, 16, Skin::paper, TextAnchor::MiddleCenter);
        tab.sceneObject().AddComponent<Button>();
        tabs.push_back(&tab.sceneObject().AddComponent<UIGraphicStyleStateBriskBehaviour>(
            [](UIGraphicStyleStateBriskBehaviour& made) {
                // Looks() runs once per tab, so each tab owns its group, and editing one tab's
                // states leaves the others alone.
                made.group = Looks();
                made.initialStateName = "calm";
            }));
    }
    // "Letters" is locked once here. The loop in `choose` stops before it, so later choices don't
    // unlock it.
    tabs.back()->Apply("locked", false, false);
    // The pointers are copied into the closure because the click listeners and the timer use it
    // after `tabs` is gone. Passing 3 would match no tab and set the three others to "calm".
    auto choose = [tabs](size_t chosen) {
        for (size_t i = 0; i < 3; ++i) tabs[i]->Apply(i == chosen ? "chosen" : "calm", false, true);
    };
    for (size_t i = 0; i < tabs.size(); ++i) tabs[i]->GetComponent<Button>()->onClick.Add([choose, i] { choose(i); });
    EachFrame(panel.sceneObject(), [choose, turn = 0](float time) mutable {
        // Picks 0, 1, 2, 0 and so on, every 1.4 seconds. A tab clicked by hand keeps its look
        // until the next of these steps.
        if (time >= float(turn) * 1.4f) choose(size_t(turn++) % 3);
    });
}

// ---- a question with a time-out

void MakeQuestion(Transform& panel) {
    Text& words = Words(panel, {20, 58, 260, 60}, "Join Mira's group?", 17, Skin::paper, TextAnchor::MiddleCenter);
    words.SetName("Question");
    Button &yes = PushButton(panel, {24, 132, 120, 42}, "Yes", Skin::jade),
           &no = PushButton(panel, {156, 132, 120, 42}, "No");
    Box(panel, {24, 206, 252, 12}, Skin::well);
    UIImage& fill = Box(panel, {24, 206, 252, 12}, Skin::gold);
    fill.SetImageType(ImageType::Filled);
    fill.SetFillMethod(FillMethod::Horizontal);
    auto& bar =
        fill.sceneObject().AddComponent<CSGUIProgressbar>([&](CSGUIProgressbar& made) { made.progressImage = &fill; });
    // The bar and the time-out share this length, so the bar runs for as long as the question
    // waits. Change it here rather than in one of the two controllers.
    constexpr float patience = 3;
    auto& run = fill.sceneObject().AddComponent<CSGUIProgressbarController>([&](CSGUIProgressbarController& made) {
        made.m_target = &bar;
        made.m_start = 100;
        made.m_duration = patience;
    });
    // The time-out targets the No button, so silence leads to the same button as a refusal.
    auto& timeout = no.sceneObject().AddComponent<CSGUIButtonTimeoutController>([&](auto& made) {
        made.m_target = &no;
        made.m_time_inteval = patience;
        made.m_count_max = 1;
    });
    // One round: the question replaces the answer left from the round before, then the time-out
    // and the bar start together. Starting them apart would make the bar lie about the time left.
    auto ask = [&] {
        words.SetText("Join Mira's group?");
        timeout.StartTimeout();
        run.StartProgress();
    };
    yes.onClick.Add([&] { words.SetText("You are in it."); });
    no.onClick.Add([&] { words.SetText("Another time."); });
    EachFrame(panel.sceneObject(), [ask, turn = 0](float time) mutable {
        // Rounds begin at 0, 5, 10 seconds. With 3 seconds of patience, 2 remain for reading the
        // answer. A round must stay longer than `patience`.
        if (time < float(turn) * 5) return;
        ++turn;
        ask();
    });
}

// ---- orbs that fill like a health bar

void MakeVessels(Transform& panel) {
    std::vector<OrbFill*> orbs;
    for (const Color& color : {Skin::rose, Color{0.35f, 0.55f, 0.95f, 1}}) {
        // `orbs` grows at the end of each pass, so its size is the index of the orb being built:
        // centres at 84 and 216.
        const Vec2 middle{84 + float(orbs.size()) * 132, 156};
        // Three discs on one centre, drawn from back to front. Widths of 122, 114 and 110 leave a
        // rim of 4 units and a dark gap of 2 around the liquid.
        Round(panel, middle, 122, Skin::line);
        Round(panel, middle, 114, Skin::well);
        UIImage& liquid = Round(panel, middle, 110, color);
        liquid.SetImageType(ImageType::Filled);
        liquid.SetFillMethod(FillMethod::Vertical);
        // The bright line on the liquid's surface is a child of the liquid and as wide as it.
        // OrbFill receives it as `surface`.
        UIImage& light = Box(liquid.transform(), {0, 0, 110, 3}, Skin::paper.withAlpha(0.7f), nullptr);
        light.rectTransform().SetPivot({0.5f, 0.5f});
        orbs.push_back(&liquid.sceneObject().AddComponent<OrbFill>([&](OrbFill& made) {
            made.surface = &light.rectTransform();
            made.Speed = 0.6f;
        }));
    }
    EachFrame(panel.sceneObject(), [orbs, turn = 0](float time) mutable {
        if (time < float(turn) * 1.1f) return;
        ++turn;
        // Gives whole percents from 0 to 99, so an orb is never asked to be quite full. The first
        // round asks for 0.37 and 0.82, the second for 0.74 and 0.19; the offset of 45 keeps the
        // two orbs apart.
        for (size_t i = 0; i < orbs.size(); ++i) orbs[i]->SetFill(float((turn * 37 + int(i) * 45) % 100) / 100);
    });
}

// ---- check boxes, a radio group and a long press

void MakeMarks(Transform& panel) {
    Text& told =
        Words(panel, {20, 222, 260, 34}, "Hold the disc for a moment", 15, Skin::mist, TextAnchor::MiddleCenter);
    told.SetName("Pressed");
    for (int i = 0; i < 3; ++i) {
        UIImage& box = Box(panel, {28 + float(i) * 44, 62, 34, 34}, Skin::well);
        UIImage& tick = Box(box.transform(), {8, 8, 18, 18}, Skin::jade);
        // The tick lies over the box and would otherwise catch the press meant for the check box.
        tick.raycastTarget = false;
        box.sceneObject().AddComponent<CSGUICheckBox>(
            [&](CSGUICheckBox& made) { made.OverlayTransform = &tick.transform(); });
    }
    auto& marks = panel.sceneObject().AddComponent<CSGUIRadioGroupOverLayer>([&](CSGUIRadioGroupOverLayer& made) {
        // The order of this list is the numbering SetRadio uses: item 0 is the leftmost box.
        for (int i = 0; i < 5; ++i)
            made.RadioItemList.emplace_back(&Box(panel, {24 + float(i) * 52, 120, 44, 44}, Skin::slate).transform());
        // Made after the boxes, so it is drawn over them. At 38 against their 44 it leaves a
        // margin of 3 units on each side, and it lets presses through to the box below.
        UIImage& ring = Box(panel, {3, 3, 38, 38}, Skin::gold);
        ring.raycastTarget = false;
        made.SelectTransfrom = &ring.transform();
    });
    UIImage& disc = Round(panel, {236, 80}, 52, Skin::rose);
    // The clicker has an object of its own, stretched over the disc, so the place that takes
    // presses follows the disc's size.
    auto& clicker = SceneObject::Create("Place", &disc.transform()).AddComponent<CSGUIClicker>();
    clicker.rectTransform().Fill();
    clicker.OnClickEvent.Add([&] { told.SetText("A short press"); });
    clicker.OnLongPress.Add([&] { told.SetText("A long one: its click doesn't count"); });
    EachFrame(panel.sceneObject(), [&marks, turn = 0](float time) mutable {
        // Steps of two through five boxes give 0, 2, 4, 1, 3 and then 0 again. As 2 and 5 share no
        // factor, each box gets its turn.
        if (time >= float(turn) * 0.8f) marks.SetRadio(turn++ * 2 % 5);
    });
}

// ---- a window over a blurred screenshot

void MakeFrosted(Transform& panel) {
    RawImage& picture = SceneObject::Create("Picture", &panel).AddComponent<RawImage>();
    Lay(picture, {14, 50, 272, 214});
    // Off for now, as nothing has been put into the picture yet.
    picture.SetEnabled(false);
    Words(panel, {14, 50, 272, 214}, "The world, a moment ago", 17, Skin::paper, TextAnchor::MiddleCenter);
    auto& blur = SceneObject::Create("Window", &panel).AddComponent<CSGUIBlurScreenShotCanvas>([&](auto& made) {
        made.m_RawImage = &picture;
        // This mode goes with GameFrame::UICamera, which Build fills before it makes the panels.
        made.m_CameraMode = CameraMode::UICamera;
        made.m_RenderTextureDownSize = 8;
    });
    EachFrame(panel.sceneObject(), [&blur, turn = 0](float time) mutable {
        // `turn + 1` puts the first renewal at 2 seconds instead of the very start, when the scene
        // has just been built.
        if (time < float(turn + 1) * 2) return;
        ++turn;
        blur.SetEnabled(false);  // switching it off and on takes a new screenshot
        blur.SetEnabled(true);
    });
}

void Build() {
    // The component types are registered before the panels below add such components.
    RegisterUITypes();
    RegisterGUITypes();
    Camera& eye = Eye({0, 2.4f, -7}, {0, 0.8f, 0});
    // Emptied before adding, so cameras left by an earlier scene don't stay in it. This scene uses
    // the world's camera in the role of the interface's.
    GameFrame::UICamera = {};
    GameFrame::UICamera.AddCamera(&eye);
    Sun();
    Ground();
    for (int i = 0; i < 7; ++i) {
        MeshRenderer& ball = Put(Mesh::sphere(), Paint("Scene/Lit", i % 2 ? Skin::gold : Skin::jade), {});
        EachFrame(ball.sceneObject(), [&ball, i](float time) {
            // Seven balls 0.9 radians apart cover 6.3, about a full circle, so they are spread
            // evenly. At half a radian per second a round takes some 12.6 seconds.
            const float angle = time * 0.5f + float(i) * 0.9f;
            ball.transform().SetPosition({3.2f * std::sin(angle), 0.6f, 3.2f * std::cos(angle)});
        });
    }
    RectTransform& stage = SceneObject::Create("Stage", &Screen()).AddComponent<RectTransform>();
    stage.SetSizeDelta({960, 600});
    constexpr std::pair<const char*, void (*)(Transform&)> panels[] = {
        {"Prizes", MakePrizes},   {"Tabs", MakeTabs},   {"A question", MakeQuestion},
        {"Vessels", MakeVessels}, {"Marks", MakeMarks}, {"Frosted glass", MakeFrosted}};
    for (size_t i = 0; i < std::size(panels); ++i) {
        // A grid of three columns and two rows with gaps of 12: x is 18, 330 or 642 and y is 18 or
        // 304. The last column ends at 942, which leaves 18 on the right of the 960 wide stage as
        // on the left. A seventh panel would start a third row, below the stage.
        const Rect place{18 + float(i % 3) * 312, 18 + float(i / 3) * 286, 300, 274};
        panels[i].second(Panel(stage, place, panels[i].first));
    }
}

}  // namespace

void AddHelpersScene() {
    SampleScenes::Add("helpers",
                      "Numbers that roll, tabs, a question that answers itself, vessels, marks, frosted glass", Build);
}

}  // namespace sample
