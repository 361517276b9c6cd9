// Shows, hides, masks, animates and presses a window at random. Meanwhile, only what is seen may be touched. Once all has
// ended, the window must look and react like a new one.
#include "client/common/CommonTypes.h"
#include "client/common/components/DOTweenBuilder.h"
#include "client/frame/MsgDispatcher.h"
#include "client/gui/GUITypes.h"
#include "client/gui/controls/CSGUICoolDown.h"
#include "client/gui/controls/CSGUIRadioGroup.h"
#include "client/gui/display/DOTweenProxyExtensions.h"
#include "client/gui/masks/CSGUIMaskManager.h"
#include "client/gui/masks/GUIMasks.h"
#include "client/gui/style/UIGraphicStyleStateBriskBehaviour.h"
#include "client/gui/windows/CSGUIWindowLua.h"
#include "client/ui/UITypes.h"
#include "client/ui/touch/TouchEffect.h"
#include "client/ui/transitions/UICurveTransitionConfig.h"
#include "client/ui/transitions/tweens/TouchDoTweenEvent.h"
#include "client/ui/transitions/tweens/TweenUITransition.h"
#include "engine/render/RenderTypes.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/ui/controls/Button.h"
#include "tests/RandomStory.h"
#include "tests/engine/input/Hands.h"
#include "tests/engine/ui/TestScreen.h"

namespace client {
namespace {

struct WindowsAtRandomTest : testing::Test {
    TestScreen screen{30, 20};  // tiny, since drawing takes most of the time
    Hands hands;
    Random chance{0};
    EventSystem* events;
    CSGUIMaskManager* masks;
    Strong<UIGraphicStyleStateGroup> styles = MakeAsset<UIGraphicStyleStateGroup>();
    Strong<UICurveTransitionConfig> slide = MakeAsset<UICurveTransitionConfig>();
    std::string told, clicked, faults;

    // The present window, with a page that is a window, too.
    SceneObject *root = nullptr, *layer = nullptr;
    CSGUIWindowLua *window = nullptr, *page = nullptr;
    UIImage *press = nullptr, *tab = nullptr, *skill = nullptr, *dot = nullptr, *link = nullptr;
    std::vector<UIImage*> buttons;
    std::set<UIImage*> small;                      // hidden by a scale of 0
    std::vector<std::pair<UIImage*, Vec2>> parts;  // with their places

    // How a window moves by itself.
    const std::vector<std::pair<const char*, std::function<void(CSGUIWindowLua&)>>> motions{
        {"stays", [](auto&) {}},
        {"flies in and shrinks",
         [](CSGUIWindowLua& it) {
             it.TweenUITransitionList = {&Add<TweenUITransition>(it, [](TweenUITransition& made) {
                 made.EntryTweenType = eTweenType::eMove;
                 made.EntryTweenValue = {0, -200, 0};
                 made.ExitTweenType = eTweenType::eScale;
             })};
             it.WindowKillTime = 0.5f;
         }},
        {"fades",
         [](CSGUIWindowLua& it) {
             it.TweenUITransitionList = {&Add<TweenUITransition>(it, [](TweenUITransition& made) {
                 made.EntryTweenType = made.ExitTweenType = eTweenType::eFadeGroup;
             })};
             it.WindowKillTime = 0.5f;
         }},
        {"slides in",
         [this](auto& it) { Add<UITransitionBriskBehaviour>(it, [&](auto& made) { made.config = slide.get(); }); }},
        {"moves up",
         [](auto& it) {
             RectTransform::Of(it.sceneObject()).SetAnchoredPosition({0, -50});
             Add<DOTweenBuilder>(it, [](DOTweenBuilder& made) { made.mDOTweenMove.resize(1); });
         }},
        {"pops up",
         [](auto& it) { Animate(it, TweenAnimationType::Scale, Vec3::one, 1).startValue = Vec3::one * 0.5f; }},
        {"pulses", [](auto& it) { Animate(it, TweenAnimationType::Scale, Vec3::one * 0.9f, -1); }},
        {"sways", [](auto& it) { Animate(it, TweenAnimationType::AnchoredPosition, {10, 10, 0}, -1); }},
        {"dances",
         [](auto& it) {
             Tweens::NewSequence()
                 .Append(Tweens::Scale(it.transform(), Vec3::one * 0.9f, 0.2f))
                 .Append(Tweens::Scale(it.transform(), Vec3::one, 0.2f))
                 .SetLoops(-1);
         }},
    };

    const std::vector<std::pair<const char*, std::function<void()>>> steps{
        {"wait", [this] { Pass(chance.Range(0.05f, 0.5f)); }},
        {"slow frame", [this] { screen.world.Frame(chance.Range(0.2f, 2.0f)); }},
        {"show", [this] { window->Show(); }},
        {"hide", [this] { window->SetVisible(false); }},
        {"unhide", [this] { window->SetVisible(true); }},
        {"hide page", [this] { page->SetVisible(false); }},
        {"unhide page", [this] { page->SetVisible(true); }},
        {"switch layer", [this] { layer->SetActive(!layer->activeSelf()); }},
        {"mask", [this] { masks->MaskWindowWithId(1, 1 << chance.Range(0, 8)); }},
        {"unmask", [this] { masks->UnMaskWindowWithId(1); }},
        {"touch",
         [this] {
             hands.Touch(0, PlaceOf(Any()));
             screen.world.Frame(0.02f);
         }},
        {"lift", [this] { hands.Lift(0); }},
        {"style", [this] { StyleOf(Any()).Apply(chance.Range(0, 2) ? "punched" : "shaken", true, true); }},
        {"punch", [this] { DOTweenProxyExtensions::DOPunchScale(Any().transform(), Vec3::one * 0.3f, 0.5f, 5, 1); }},
        {"punch window",
         [this] { DOTweenProxyExtensions::DOPunchScale(window->transform(), Vec3::one * 0.3f, 0.5f, 5, 1); }},
        {"make small",
         [this] {
             UIImage* chosen = std::array{press, tab, skill, link}[size_t(chance.Range(0, 4))];
             told += " " + chosen->name();
             chosen->transform().SetLocalScale(Vec3::zero);
             small.insert(chosen);
         }},
        {"cool down", [this] { skill->GetComponent<CSGUICoolDown>()->SetCoolDown(chance.Range(0.05f, 0.5f)); }},
        {"choose", [this] { window->GetComponent<CSGUIRadioGroup>()->SetRadio(chance.Range(0, 2)); }},
        {"news", [this] { dot->GetComponent<CSGUIRedDot>()->SetRedDotNum(chance.Range(0, 2)); }},
        {"play back",
         [this] {
             auto* tween = window->GetComponent<TweenAnimation>();
             if (tween && window->isVisible()) tween->PlayBackward();
         }},
    };

    WindowsAtRandomTest() {
        Tweens::Install(screen.world);
        Input::Install(screen.world);
        RegisterRenderTypes();
        RegisterInterfaceTypes();
        RegisterCommonTypes();
        RegisterGUITypes();
        RegisterUITypes();
        events = &SceneObject::Create("events").AddComponent<EventSystem>();
        masks = &SceneObject::Create("masks").AddComponent<CSGUIMaskManager>();
        using enum UIGraphicStyleState::OnChangeStateAnimationMode;
        for (const auto& [name, mode] :
             {std::pair{"plain", None}, {"punched", DOTweenPunchScale}, {"shaken", DOTweenShakeScale}}) {
            auto& state = styles->states.emplace_back(MakeAsset<UIGraphicStyleState>());
            state->m_StateName = name;
            state->color = Color::green;
            state->onChangeStateEventMode = mode;
            state->m_ChangeStateEvent_f0 = 5;
        }
        slide->transitionType = TransitionType::FadeAndTranslation;
        slide->enableHorizontal = true;
        slide->animationCurves = {AnimationCurve::Linear(0, 0, 1, 1), AnimationCurve::Linear(0, 1, 1, 0),
                                  AnimationCurve::Linear(0, 0, 1, 0)};
    }
    ~WindowsAtRandomTest() override { MsgDispatcher::Instance().OnDestroy(); }

    // ---- the window

    template <class T>
    static T& Add(Component& to, auto fill) {
        return to.sceneObject().AddComponent<T>([&](T& made) { fill(made); });
    }
    static TweenAnimation& Animate(Component& what, TweenAnimationType type, const Vec3& end, int loops) {
        return Add<TweenAnimation>(what, [&](TweenAnimation& made) {
            made.animationType = type;
            made.endValue = end;
            made.loops = loops;
            made.loopType = LoopType::Yoyo;
        });
    }
    UIImage& Part(const char* name, const Vec2& place, const Vec2& size, Transform& parent) {
        UIImage& image = SceneObject::Create(name, &parent).AddComponent<UIImage>();
        image.rectTransform().SetAnchoredPosition(place);
        image.rectTransform().SetSizeDelta(size);
        parts.emplace_back(&image, place);
        return image;
    }
    CSGUIWindowLua& AddWindow(const char* name, const Vec2& size, Transform& parent) {
        const auto& [motion, move] = motions[size_t(chance.Range(0, int(motions.size())))];
        auto& made = Add<CSGUIWindowLua>(Part(name, {}, size, parent), [&](CSGUIWindowLua& made) {
            made.hideType = HideType(chance.Range(0, 5));
            move(made);
        });
        told += fmt::format("{} {}, hides by its {}; ", name, motion, TypeOf<HideType>().EnumName(int(made.hideType)));
        return made;
    }
    UIImage* AddButton(const char* name, const Vec2& place, Component& parent) {
        UIImage& image = Part(name, place, {40, 40}, parent.transform());
        image.SetColor(Color::green);
        Add<Button>(image, [&](Button& made) { made.onClick.Add([this, name] { clicked += name; }); });
        Add<UIGraphicStyleStateBriskBehaviour>(image, [&](auto& made) { made.group = styles; });
        buttons.push_back(&image);
        return &image;
    }
    template <class... Masks>
    static void AddMasks(SceneObject& object, int firstType) {
        (object.AddComponent<Masks>([&](auto& made) { made.windowType = std::exchange(firstType, firstType * 2); }),
         ...);
    }

    void Open() {
        root = &SceneObject::Create("root");
        Camera& eye = SceneObject::Create("eye", &root->transform()).AddComponent<Camera>();
        eye.cullingMask = ~(1 << unseenLayer);
        eye.clearFlags = CameraClearFlags::SolidColor;
        eye.backgroundColor = Color::black;
        layer = &SceneObject::Create("layer", &root->transform());
        auto& canvas = layer->AddComponent<Canvas>();
        canvas.SetCamera(&eye);
        canvas.SetKind(CanvasKind::Camera);
        canvas.SetScaleFactor(0.1f);
        layer->AddComponent<GraphicRaycaster>();
        AddMasks<GUIMaskByScale, GUIMaskGameObject, GUIMaskByCanvasActive>(*layer, 1);
        layer->GetComponent<GUIMaskByCanvasActive>()->m_CanvasMode = CanvasMode::enable;
        AddMasks<GUIMaskByLayer, GUIMaskCanvas, GUIMaskByCanvasActive, GUIMaskByCamera, GUIMaskByCameraLayer>(*root, 8);

        buttons.clear();
        parts.clear();
        small.clear();
        window = &AddWindow("window", {250, 150}, layer->transform());
        page = &AddWindow("page", {60, 60}, window->transform());
        page->sceneObject().GetOrAddComponent<Canvas>().SetOverrideSorting(true);
        page->sceneObject().GetOrAddComponent<GraphicRaycaster>();

        press = AddButton("press", {-90, -40}, *window);
        tab = AddButton("tab", {90, -40}, *window);
        skill = AddButton("skill", {-90, 40}, *window);
        dot = AddButton("dot", {90, 40}, *window);
        link = AddButton("link", {}, *page);
        for (UIImage* each : {press, skill, link}) Add<TouchEffect>(*each, [](auto&) {});
        Add<TouchDoTweenEvent>(*tab, [&](TouchDoTweenEvent& made) {
            made.doTweenAnimation = &Animate(*tab, TweenAnimationType::Scale, {}, 1);
            made.dotweenAnimationType = TweenAnimationType::Scale;
        });
        Add<CSGUICoolDown>(*skill, [](auto&) {});
        Animate(*dot, TweenAnimationType::Scale, Vec3::one * 1.2f, -1);
        Add<CSGUIRedDot>(*dot, [](auto&) {}).SetRedDotNum(1);
        Add<CSGUIRadioGroup>(*window, [&](CSGUIRadioGroup& made) {
            made.RadioItemList = {&press->transform(), &tab->transform()};
            made.selecteSprite = Sprite::Make(&Texture::white());
        });
    }

    // ---- the story

    void Pass(float seconds, float step = 0.05f) {
        for (float passed = 0; passed < seconds - 0.001f; passed += step) screen.world.Frame(step);
    }
    UIImage& Any() {
        UIImage& button = *buttons[size_t(chance.Range(0, int(buttons.size())))];
        told += " " + button.name();
        screen.world.Frame(0.02f);
        return button;
    }
    static UIGraphicStyleStateBriskBehaviour& StyleOf(const UIImage& button) {
        return *button.GetComponent<UIGraphicStyleStateBriskBehaviour>();
    }

    // Plays a story, whose first seed makes the window. Returns what is wrong with it.
    std::string Play(const RandomStory& story) {
        chance.Seed(story[0]);
        told.clear();
        Open();
        for (size_t i = 1; i < story.size(); ++i) {
            chance.Seed(story[i]);
            const auto& [name, act] = steps[size_t(chance.Range(0, int(steps.size())))];
            told += name;
            act();
            told += ", ";
        }
        faults.clear();
        CheckTouches();
        End();
        CheckIsNew();
        DestroyImmediate(*root);
        Tweens::Clear();
        return faults.empty() ? "" : told + "then " + faults;
    }
    // Ends what the story has begun, as scripts and players do.
    void End() {
        hands.Lift(0);
        masks->Reset();
        layer->SetActive(true);
        window->Show();
        page->Show();
        for (CSGUIWindowLua* each : {window, page})
            if (auto* tween = each->GetComponent<TweenAnimation>()) tween->PlayForward();
        for (UIImage* each : small) each->transform().SetLocalScale(Vec3::one);
        for (const UIImage* each : buttons) StyleOf(*each).Apply("plain", false, true);
        window->GetComponent<CSGUIRadioGroup>()->SetRadio(-1);
        dot->GetComponent<CSGUIRedDot>()->SetRedDotNum(1);
        Pass(2, 0.1f);
        for (const Tween& each : Tweens::Matching())
            if (each.loops() < 0) each.Rewind();
        screen.Frame();
    }

    // ---- what the player sees

    void Report(bool isWrong, const Component& part, const char* what) {
        if (isWrong) faults += part.name() + " " + what + "; ";
    }
    Vec2 PlaceOf(const UIImage& image) const {
        return ScreenPlace::Of(image.transform().position(), Canvas::CameraOf(image.transform()));
    }
    Color ColorOf(const UIImage& image) const {
        const Vec2 place = PlaceOf(image);
        return Rect{0, 0, 30, 20}.Contains(place) ? screen.picture.At(int(place.x), int(place.y)) : Color::black;
    }
    void CheckTouches() {
        Pass(0.6f);
        screen.Frame();
        for (UIImage* each : buttons) {
            const Color seen = ColorOf(*each);
            const bool isSeen = seen.g > seen.r + 0.02f,
                       isHidden = !window->isVisible() || (each == link && !page->isVisible()) || small.contains(each);
            std::vector<RaycastResult> met;
            if (Rect{0, 0, 30, 20}.Contains(PlaceOf(*each))) events->RaycastAll(PlaceOf(*each), met);
            const bool isTouched = !met.empty() && met[0].object == &each->sceneObject();
            Report(isSeen && isHidden, *each, "is seen, though it is hidden");
            Report(isSeen && !isTouched, *each, "can't be touched");
            Report(!isSeen && isTouched, *each, "can be touched, but not seen");
        }
    }
    void CheckIsNew() {
        for (const auto& [part, place] : parts) {
            Report(Distance(part->rectTransform().anchoredPosition(), place) > 0.01f, *part, "isn't in its place");
            Report(Distance(part->transform().localScale(), Vec3::one) > 0.001f, *part, "has another size");
            Report(part->overrideSprite(), *part, "is marked");
        }
        for (const UIImage* each : buttons) {
            Report(!Near(ColorOf(*each), Color::green), *each, "isn't seen");
            clicked.clear();
            hands.Touch(0, PlaceOf(*each));
            screen.world.Frame(0.02f);
            hands.Lift(0);
            screen.world.Frame(0.02f);
            Report(clicked != each->name(), *each, "gets no click");
        }
    }
};

TEST_F(WindowsAtRandomTest, WindowIsLikeNewInTheEnd) {
    // Use 100000 stories after changes to windows, tweens or touches.
    const auto play = [this](const RandomStory& story) { return story.empty() ? "" : Play(story); };
    EXPECT_EQ(ShortestFailure({.seed = 1, .stories = 1000, .steps = 10}, play), "");
}

}  // namespace
}  // namespace client
