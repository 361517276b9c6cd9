// Windows that adapt to the screen cutout and to different devices, and the common scale of the interface layers.
#include "client/common/CommonTypes.h"
#include "client/common/components/DOTweenBuilder.h"
#include "client/frame/MsgDispatcher.h"
#include "client/gui/GUITypes.h"
#include "client/gui/kit/CSGUIManager.h"
#include "client/gui/screen/CSGUIDeviceAutoFit.h"
#include "client/gui/screen/GUISettings.h"
#include "client/gui/screen/SafeAreaAdapter.h"
#include "client/gui/screen/UIAdaption.h"
#include "client/gui/windows/CSGUIVisibleModule.h"
#include "client/render/quality/SavePowerModeSet.h"
#include "client/ui/UITypes.h"
#include "client/ui/transitions/UITransitionBriskBehaviour.h"
#include "client/ui/transitions/tweens/TweenUITransition.h"
#include "client/ui/transitions/tweens/UITweenTransition.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/events/EventSystem.h"
#include "tests/engine/ui/TestScreen.h"

namespace client {
namespace {

using enum ScreenOrientation;

struct ScreenFitTest : testing::Test {
    TestScreen screen;
    ScreenFitTest() {
        RegisterGUITypes();
        RegisterUITypes();
        RegisterCommonTypes();
        DeviceInfo::orientation = LandscapeLeft;
        SafeAreaAdapter::SetCutoutSize(45);
    }
    ~ScreenFitTest() {
        MsgDispatcher::Instance().OnDestroy();
        DeviceInfo::orientation = LandscapeLeft;
        SafeAreaAdapter::SetCutoutSize(0);
    }

    RectTransform& Node(const char* name) {
        RectTransform& node = SceneObject::Create(name, &screen.canvas->transform()).AddComponent<RectTransform>();
        node.SetSizeDelta({1334, 750});
        return node;
    }
    static SafeAreaAdapter& AdapterFor(RectTransform& node) {
        return node.sceneObject().AddComponent<SafeAreaAdapter>(
            [&](SafeAreaAdapter& made) { made.adapterChildNodes = {&node}; });
    }
    static void Turn(ScreenOrientation to) {
        DeviceInfo::orientation = to;
        MsgDispatcher::SendMessage(GlobalEventType::FIT_SCREEN_FOR_WINDOW);
    }
    static Vec2 PlaceAndWidth(const RectTransform& node) { return {node.localPosition().x, node.sizeDelta().x}; }
};

TEST_F(ScreenFitTest, WindowsKeepClearOfTheCutoutOnBothSides) {
    struct {
        bool isFull;
        int canOffset, cutout;
        Vec2 left, right;
    } cases[] = {{true, 0, 45, {22, 1289}, {-22, 1289}},
                 {false, 1, 45, {45, 1334}, {0, 1334}},
                 {false, -1, 45, {0, 1334}, {-45, 1334}},
                 {true, 0, -45, {-22, 1379}, {22, 1379}},
                 {true, 7, 45, {0, 1289}, {0, 1289}}};
    for (const auto& each : cases) {
        DeviceInfo::orientation = LandscapeLeft;
        SafeAreaAdapter::SetCutoutSize(each.cutout);
        RectTransform& node = Node("window");
        SafeAreaAdapter& adapter = AdapterFor(node);
        adapter.Init(each.isFull, true, each.canOffset);
        EXPECT_EQ(PlaceAndWidth(node), each.left);
        Turn(LandscapeRight);
        EXPECT_EQ(PlaceAndWidth(node), each.right);
        Turn(Portrait);
        EXPECT_EQ(PlaceAndWidth(node), each.right) << "portrait orientation must change nothing";
        adapter.Init(each.isFull, false, each.canOffset);
        Turn(LandscapeLeft);
        EXPECT_EQ(PlaceAndWidth(node), Vec2(0, 1334)) << "an adapter that isn't the master must not react by itself";
        adapter.Init();
        adapter.Init(each.isFull, true, each.canOffset);
        EXPECT_EQ(PlaceAndWidth(node), each.left) << "initialising it again must not move it further";
        adapter.SetSkipChange(true);
        Turn(LandscapeRight);
        EXPECT_EQ(PlaceAndWidth(node), each.left);
        DestroyImmediate(node.sceneObject());
    }
}

TEST_F(ScreenFitTest, WindowResetByItsScriptAvoidsTheCutoutAfterRotation) {
    RectTransform& node = Node("window");
    AdapterFor(node).Init(false, true, 0);
    for (const ScreenOrientation side : {LandscapeRight, LandscapeLeft, LandscapeRight}) {
        node.SetAnchoredPosition({});
        Turn(side);
        EXPECT_EQ(node.localPosition().x, side == LandscapeLeft ? 45 : -45);
    }
}

TEST_F(ScreenFitTest, HiddenWindowReturnsClearOfTheCutout) {
    for (const HideType kind : {HideType::position, HideType::targetPosition}) {
        DeviceInfo::orientation = LandscapeLeft;
        RectTransform& node = Node("window");
        AdapterFor(node).Init(false, true, 0);
        CSGUIVisibleModule window(node.sceneObject(), kind);
        window.SetVisible(false);
        Turn(LandscapeRight);
        EXPECT_GT(std::abs(node.localPosition().x), 5000);
        window.SetVisible(true);
        EXPECT_EQ(node.localPosition(), Vec3(-45, 0, 0));
        DestroyImmediate(node.sceneObject());
    }
}

TEST_F(ScreenFitTest, WindowHiddenDuringItsEntryStaysHidden) {
    Tweens::Install(screen.world);
    for (const HideType kind : {HideType::scale, HideType::position, HideType::targetPosition}) {
        RectTransform& node = Node("window");
        auto& way = node.sceneObject().AddComponent<TweenUITransition>([&](TweenUITransition& made) {
            made.EntryTweenType = kind == HideType::scale ? eTweenType::eScale : eTweenType::eMove;
        });
        node.sceneObject().AddComponent<DOTweenBuilder>(
            [](DOTweenBuilder& made) { made.mDOTweenScale = {{.value = Vec3::one}}; });
        CSGUIVisibleModule window(node.sceneObject(), kind);
        way.EntryTransition();
        screen.world.Frame(0.1f);
        window.SetVisible(false);
        screen.world.Frames(8, 0.1f);
        EXPECT_TRUE(node.localPosition().x > 5000 || node.localScale() == Vec3::zero) << int(kind);
        window.SetVisible(true);
        EXPECT_EQ(node.localPosition(), Vec3::zero);
        EXPECT_EQ(node.localScale(), Vec3::one);
        DestroyImmediate(node.sceneObject());
    }
}

TEST_F(ScreenFitTest, WindowHiddenDuringItsExitReportsTheExitsEnd) {
    Tweens::Install(screen.world);
    RectTransform& node = Node("window");
    std::string told;
    const Tween opening = Tweens::Scale(node, Vec3::one, 1)
                              .SetStart({})
                              .SetAutoKill(false)
                              .OnComplete([&] { told += "opened "; })
                              .OnRewind([&] { told += "left "; });
    screen.world.Frame(0.5f);
    opening.PlayBackward();
    screen.world.Frame(0.1f);
    CSGUIVisibleModule window(node.sceneObject(), HideType::scale);
    window.SetVisible(false);
    EXPECT_EQ(told, "left ");
    window.SetVisible(true);
    opening.PlayForward();
    screen.world.Frame(0.5f);
    EXPECT_NEAR(node.localScale().x, 0.75f, 0.2f) << "must appear as before";
}

TEST_F(ScreenFitTest, WindowEntryEndsClearOfTheCutout) {
    Tweens::Install(screen.world);
    RectTransform &bar = Node("bar"), &bag = Node("bag");
    const Vec3 away{320, 0, 0};
    auto slide = MakeAsset<UITweenTransitionConfig>();
    slide->TweenType = eTweenType::eMove;
    slide->TweenValue = away;
    const std::vector<UITransition*> transitions{
        &bar.sceneObject().AddComponent<TweenUITransition>([&](TweenUITransition& made) {
            made.EntryTweenType = eTweenType::eMove;
            made.EntryTweenValue = away;
        }),
        &bag.sceneObject().AddComponent<UITweenTransition>(
            [&](UITweenTransition& made) { made.m_DataEntry = {{slide, 0}}; })};
    const auto comeHome = [&](auto meanwhile) {
        for (UITransition* each : transitions) each->EntryTransition();
        screen.world.Frame(0.1f);
        meanwhile();
        for (int i = 0; i < 8; ++i) screen.world.Frame(0.1f);
        EXPECT_EQ(bar.localPosition().x, bag.localPosition().x);
        return bar.localPosition().x;
    };
    EXPECT_EQ(comeHome([&] {
                  for (RectTransform* each : {&bar, &bag}) AdapterFor(*each).Init(false, true, 0);
              }),
              45)
        << "the cutout changed during the entry";
    EXPECT_EQ(comeHome([] {}), 45);
    EXPECT_EQ(comeHome([] { Turn(LandscapeRight); }), -45);
    RectTransform& panel = Node("panel");
    const auto& curves = panel.sceneObject().AddComponent<UITransitionBriskBehaviour>();
    AdapterFor(panel).Init(false, true, 0);
    EXPECT_EQ(curves.anchoredPosition.x, -45);
}

TEST_F(ScreenFitTest, MainAdapterUpdatesOthersDespiteDestroyedNodes) {
    RectTransform &master = Node("master"), &other = Node("other"), &lost = Node("lost");
    AdapterFor(master).Init(true, true, 0);
    other.sceneObject()
        .AddComponent<SafeAreaAdapter>([&](SafeAreaAdapter& made) { made.adapterChildNodes = {&lost, &other}; })
        .Init(false, false, 0);
    DestroyImmediate(lost.sceneObject());
    Turn(LandscapeRight);
    EXPECT_EQ(other.localPosition().x, -45);
    EXPECT_THAT(screen.world.TakeComplaints(), testing::IsEmpty());
    MsgDispatcher::SendMessage(GlobalEventType::EVT_SAFEAREAADPTER);
    EXPECT_THAT(screen.world.TakeComplaints(),
                testing::ElementsAre(testing::StartsWith("自适应报错了；窗口：other  报错：")));

    RectTransform& late = Node("late");
    SafeAreaAdapter& adapter = AdapterFor(late);
    late.sceneObject().AddComponent<SafeAreaAdapterInitTrigger>(
        [&](SafeAreaAdapterInitTrigger& trigger) { trigger.safeAreaAdapter = &adapter; });
    EXPECT_EQ(late.localPosition().x, 0);
    MsgDispatcher::SendMessage(GlobalEventType::INIT_SAFE_AREA_ADAPTER);
    EXPECT_EQ(late.localPosition().x, -45);
}

TEST_F(ScreenFitTest, DevicesHaveTheirOwnLayouts) {
    CSGUIDeviceAutoFit::SetCurrentResolution("wide");
    CSGUIDeviceAutoFit::OnAssetLoadFinish(
        R"({"bag.ab": {"resolutions": {"wide": {"resolutionInfo": {"isDislodgeAction": true, "anchorMin": {"x": 0, "y": 0},
            "anchorMax": {"x": 1, "y": 1}, "pivot": {"x": 0.5, "y": 0.5}, "anchoredPosition": {"x": 10, "y": 20},
            "sizeDelta": {"x": -40, "y": 0}, "localScale": {"x": 1, "y": 1, "z": 1}, "direction": 1, "offsetForBang": {"x": 30, "y": 0}},
            "childsResolution": {"Title": {"sizeDelta": {"x": 5, "y": 6}, "anchoredPosition": {"x": 1, "y": 2}}, "Gone": {}}}}},
           "shop.ab": {"resolutions": {"narrow": {}}}})");
    RectTransform& bag = Node("bag");
    RectTransform& title = SceneObject::Create("Title", &bag).AddComponent<RectTransform>();
    AnimatorUITransition& transition = bag.sceneObject().AddComponent<AnimatorUITransition>();
    CSGUIDeviceAutoFit::ApplyResolution("bag.ab", &bag.sceneObject());
    EXPECT_EQ(bag.anchoredPosition(), Vec2(40, 20));
    EXPECT_EQ(bag.size(), Vec2(760, 600));
    EXPECT_EQ(title.sizeDelta(), Vec2(5, 6));
    EXPECT_FALSE(transition.enabled());
    CSGUIDeviceAutoFit::SetLandscape(LandscapeRight);
    CSGUIDeviceAutoFit::ApplyResolution("bag.ab", &bag.sceneObject());
    EXPECT_EQ(bag.anchoredPosition(), Vec2(10, 20));
    EXPECT_EQ(CSGUIDeviceAutoFit::GetWindowChildResolutionAnchoredPosition("bag.ab", "Title"), Vec3(1, 2, 0));
    EXPECT_EQ(CSGUIDeviceAutoFit::GetWindowResolutionSizeDelta("shop.ab"), Vec2());
    EXPECT_THROW(CSGUIDeviceAutoFit::OnAssetLoadFinish("[1"), FormatError);
    CSGUIDeviceAutoFit::SetLandscapeFactor(1, -1);
}

TEST_F(ScreenFitTest, InterfaceLayersExceptTheLastShareOneScale) {
    SceneObject& object = SceneObject::Create("settings");
    GUISettings& settings = object.AddComponent<GUISettings>();
    std::vector<CanvasScaler*> layers;
    for (int i = 0; i < 5; ++i) {
        layers.push_back(&SceneObject::Create("layer").AddComponent<CanvasScaler>());
        settings.UICanvas.push_back(&layers.back()->transform());
    }
    DestroyImmediate(layers[2]->sceneObject());
    layers[0]->referenceResolution = {1280, 720};
    layers[0]->match = 1;
    object.AddComponent<InitCanvasScalerScript>().InitCanvasScaler();
    EXPECT_EQ(layers[3]->referenceResolution, Vec2(1280, 720));
    EXPECT_EQ(layers[3]->match, 0);
    EXPECT_EQ(layers[4]->referenceResolution, Vec2(800, 600));
}

TEST_F(ScreenFitTest, TouchesStayOffTheMapAlsoWhileNoCameraShowsTheInterface) {
    Register<SavePowerModeSet>("SavePowerModeSet");
    auto& manager = SceneObject::Create("manager").AddComponent<CSGUIManager>();
    auto& events = SceneObject::Create("events").AddComponent<EventSystem>();
    Camera& eye = SceneObject::Create("eye").AddComponent<Camera>();
    screen.canvas->SetCamera(&eye);
    screen.canvas->SetKind(CanvasKind::Camera);
    UIImage& shield = screen.Add<UIImage>("shield", {0, 0, 800, 600});
    shield.sceneObject().AddComponent<Canvas>();
    shield.sceneObject().AddComponent<GraphicRaycaster>();
    SceneObject::Create("settings").AddComponent<GUISettings>([&](GUISettings& made) {
        made.UICanvas = {&shield.transform()};
        made.UITouchMaskID = 0;
    });
    eye.SetEnabled(false);
    for (const bool mayTouch : {false, true}) {
        manager.SetTouchActive(mayTouch);
        screen.world.Frame(0.02f);
        std::vector<RaycastResult> met;
        events.RaycastAll({400, 300}, met);
        EXPECT_EQ(met.empty(), mayTouch);
    }
}

TEST_F(ScreenFitTest, ElementsKeepTheirShareOfTheScreen) {
    RectTransform& node = Node("stretched");
    node.SetSizeDelta({});
    node.SetLocalPosition({320, 180, 0});
    node.sceneObject().AddComponent<UILocation>();
    UIAdaption& adaption = node.sceneObject().AddComponent<UIAdaption>();
    screen.world.Frame(0.02f);
    EXPECT_EQ(node.localPosition(), Vec3(200, 150, 0));
    EXPECT_NEAR(node.localScale().x, 600.0f / 720, 1e-5f);
    node.SetLocalScale(Vec3::one);
    adaption.orgSize = {8000, 6000};
    adaption.Adaption();
    EXPECT_NEAR(node.localScale().x, 0.4f, 1e-5f);
}

}  // namespace
}  // namespace client
