// Health bars with layers, burning transitions, prize wheels, trees with lines, and small animations.
#include "client/gui/GUITypes.h"
#include "client/gui/controls/CircleRoulette.h"
#include "client/gui/widgets/CSGUIMultiProgressbar.h"
#include "client/script/LuaFunctionTable.h"
#include "client/ui/UITypes.h"
#include "client/ui/controls/CSGUISampleBurnBlender.h"
#include "client/ui/controls/CSGUITreeLineMap.h"
#include "client/ui/controls/CircleRoulette2023.h"
#include "client/ui/controls/GameObjectChildActiveController.h"
#include "client/ui/controls/GameQuarrin_ShiMingWin.h"
#include "client/ui/controls/SmallMotions.h"
#include "client/ui/controls/ZFBrowserWarpper.h"
#include "engine/lua/ScriptState.h"
#include "engine/render/RenderTypes.h"
#include "engine/tween/Tween.h"
#include "engine/ui/InterfaceTypes.h"
#include "tests/engine/ui/TestScreen.h"

namespace client {
namespace {

using testing::ElementsAre;

struct SmallControlsTest : testing::Test {
    TestScreen screen;
    ScriptState scripts;
    std::vector<std::string> events;

    SmallControlsTest() {
        Tweens::Install(screen.world);
        RegisterRenderTypes();
        RegisterInterfaceTypes();
        RegisterGUITypes();
        RegisterUITypes();
    }
    ~SmallControlsTest() { MsgDispatcher::Instance().OnDestroy(); }
    UIImage& Image(const std::string& name, const Rect& place = {0, 0, 20, 20}, Transform* parent = nullptr) {
        return screen.Add<UIImage>(name, place, parent);
    }
};

TEST_F(SmallControlsTest, HealthBarLayersAlternate) {
    auto layer = [&](const char* name) {
        return &Image(name).sceneObject().AddComponent<CSGUIProgressbarMultiLayer>([](auto& made) {
            made.SubLayerCSGUIProgressbar = &SceneObject::Create("slow").AddComponent<CSGUIProgressbar>();
        });
    };
    UIImage &odd = Image("odd look"), &even = Image("even look"), &below = Image("below");
    odd.SetSprite(Sprite::Make(&Texture::white()).get());
    even.SetSprite(Sprite::Make(&Texture::white()).get());
    auto& bar = SceneObject::Create("bar").AddComponent<CSGUIMultiProgressbar>([&](CSGUIMultiProgressbar& made) {
        made.hpLayerBar1 = layer("1");
        made.hpLayerBar2 = layer("2");
        made.hpBar1 = &made.hpLayerBar1->sceneObject();
        made.hpBar2 = &made.hpLayerBar2->sceneObject();
        made.backBar = &below.sceneObject();
        made.backBarImage = &below;
        made.hpBar1_image = &odd;
        made.hpBar2_image = &even;
    });
    EXPECT_FALSE(bar.hpBar1->activeSelf() || bar.hpBar2->activeSelf());
    struct Case {
        int layer;
        uint64_t health, most, size;
        int value;
    };
    const Case cases[] = {
        {3, 3250, 5000, 1000, 25}, {3, 3000, 5000, 1000, 100}, {5, 5000, 5000, 1000, 100}, {1, 0, 5000, 1000, -1},
        {4, 3999, 5000, 1000, 99}, {2, 2500, 5000, 0, 50},     {2, 0, 0, 0, -1},
    };
    for (const Case& each : cases) {
        bar.Animate(each.layer, 5, each.health, each.most, each.size, false);
        screen.world.Frame(0.05f);
        const bool isOdd = each.layer % 2 == 1;
        EXPECT_EQ((isOdd ? bar.hpLayerBar1 : bar.hpLayerBar2)->Value(), each.value) << each.health;
        EXPECT_EQ(bar.hpBar1->activeSelf(), isOdd);
        EXPECT_EQ(below.sprite(), (isOdd ? even : odd).sprite());
        EXPECT_EQ(bar.backBar->activeSelf(), each.layer != 5);
    }
    bar.Animate(1, 5, 0.5f, true);
    EXPECT_GT(bar.hpLayerBar1->Value(), 50) << "the value is animated";
}

TEST_F(SmallControlsTest, FrontViewBurnsAwayOverTheBackView) {
    auto eye = [](const char* name) { return &SceneObject::Create(name).AddComponent<Camera>(); };
    RawImage& output = screen.Add<RawImage>("output", {0, 0, 800, 600});
    Ref<CSGUISampleBurnBlender> blender =
        &SceneObject::Create("blender").AddComponent<CSGUISampleBurnBlender>([&](CSGUISampleBurnBlender& made) {
            made.m_CameraMode = CSGUISampleBurnBlender::CameraInitMode::InitFrontCameraAsMain;
            made.Material = MakeAsset<Material>(nullptr);
            made.FontCamera = eye("front");
            made.BackCamera = eye("back");
            made.OutputImage = &output;
            made.Duration = 0.5f;
            made.m_BlendCurve = AnimationCurve::Linear(0, 0, 1, 2);
        });
    const Ref<Camera> front = blender->FontCamera, back = blender->BackCamera;
    EXPECT_TRUE(front->enabled() && !back->enabled() && !output.enabled());
    screen.world.Frame(0.05f);
    auto amount = [&] { return output.material()->GetFloat("_BurnAmount"); };
    for (int i = 0; i < 2; ++i) {
        MsgDispatcher::SendMessage(GlobalEventType::EVT_ReStartSampleBurnBlend);
        EXPECT_TRUE(front->enabled() && back->enabled() && output.enabled());
        EXPECT_NE(back->targetTexture(), nullptr);
        screen.world.Frame(0.25f);
        EXPECT_FLOAT_EQ(amount(), 1);
    }
    screen.world.Frame(0.25f);
    EXPECT_FLOAT_EQ(amount(), 2);
    EXPECT_TRUE(!front->enabled() && back->enabled() && !output.enabled());
    EXPECT_EQ(back->targetTexture(), nullptr);
    for (const bool isHidden : {false, true}) {
        blender->sceneObject().SetActive(!isHidden);
        MsgDispatcher::SendMessage(GlobalEventType::EVT_ReStartSampleBurnBlend);
        blender->sceneObject().SetActive(false);
        EXPECT_TRUE(back->enabled() && !back->targetTexture()) << "the screen would stay black";
    }
    blender->sceneObject().SetActive(true);
    MsgDispatcher::SendMessage(GlobalEventType::EVT_ReStartSampleBurnBlend);
    DestroyImmediate(blender->sceneObject());
    EXPECT_EQ(front->targetTexture(), nullptr) << "its render textures are released with it";
    MsgDispatcher::SendMessage(GlobalEventType::EVT_ReStartSampleBurnBlend);

    SceneObject::Create("idle").AddComponent<CSGUISampleBurnBlender>();
    screen.world.Frame(0.05f);
    EXPECT_THAT(screen.world.TakeComplaints(), ElementsAre("Material是空，"));
}

TEST_F(SmallControlsTest, PrizeWheelStopsAtItsPrize) {
    auto& window = screen.Add<CSGUIWindowLua>("window", {0, 0, 400, 300});
    scripts.Run("prizes = {} table_ = {Stopped = function(self, window, number) prizes[#prizes + 1] = number end}");
    window.SetScriptObject(std::make_shared<LuaStringMethodTable>(scripts.Table("table_")));
    for (const bool clockwise : {false, true}) {
        auto& wheel = screen.Add<CircleRoulette>("wheel", {0, 0, 200, 200});
        wheel.ParentRoot = &wheel.transform();
        wheel.ChildPrefab = &Image("prize").sceneObject();
        wheel.GenChildCount = 7;
        wheel.IsClockWise = clockwise;
        wheel.Rolltime = 2;
        wheel.RollSpeed = 50;
        wheel.RealRollSpeed = 7;
        wheel.winlua = &window;
        wheel.EndCallBack = "Stopped";
        wheel.RunCircle();
        screen.world.Frame(0.05f);
        const Transform& fourth = *wheel.m_RouleetGroup->transform().Find("4");
        EXPECT_NEAR(fourth.localEulerAngles().z, clockwise ? 207 : 153, 1e-2);
        for (const int prize : {4, 6, 4}) {
            wheel.SetAwardIndex(prize);
            for (int i = 0; i < 200 && wheel.isTurning(); ++i) screen.world.Frame(0.05f);
            EXPECT_NEAR(wheel.m_Pointer->transform().localEulerAngles().z,
                        wheel.GoList[size_t(prize) - 1]->transform().localEulerAngles().z, 0.1);
        }
        DestroyImmediate(wheel.sceneObject());
    }
    EXPECT_EQ(scripts.Table("prizes").Get<int>(2), 6);
}

TEST_F(SmallControlsTest, AngleWheelStopsAtItsAngle) {
    std::vector<std::string> stopped;
    MsgDispatcher::AddEventListener(
        GlobalEventType::EVT_CIRCLEROULETE2023_CALLBACK,
        {[&](const MsgDispatcher::Parms& told) { stopped.push_back(told[0].As<std::string>()); }});
    auto& wheel = Image("wheel").sceneObject().AddComponent<CircleRoulette2023>();
    EXPECT_EQ(wheel.GetID().size(), 32u);
    wheel.SetID("lucky");
    wheel.SetOpenDeceleration(true);
    struct Case {
        int clockwise;
        float from, to;
        // the expected number of frames until the wheel stops; it turns by 50 degrees a frame and slows down in the
        // last round
        int frames;
    };
    const Case cases[] = {{1, 350, 10, 39}, {2, 30, 90, 45}, {1, -30, 10, 40}};
    for (const Case& each : cases) {
        wheel.SetClockwise(each.clockwise);
        wheel.SetClockwise(7);
        wheel.SetAngleImmediate(each.from);
        wheel.SetAngle(each.to);
        const size_t before = stopped.size();
        int frames = 0;
        for (; stopped.size() == before && frames < 100; ++frames) screen.world.Frame(0.05f);
        EXPECT_EQ(frames, each.frames) << each.from;
        EXPECT_EQ(wheel.GetAngle(), each.to);
        EXPECT_NEAR(wheel.transform().eulerAngles().z, 360 - each.to, 1e-2);
    }
    EXPECT_THAT(stopped, ElementsAre("lucky", "lucky", "lucky"));
    wheel.SetAngle(50);
    wheel.SetAngleImmediate(20);
    screen.world.Frames(60, 0.05f);
    EXPECT_EQ(wheel.GetAngle(), 20);
    EXPECT_EQ(stopped.size(), 3u) << "setting the angle at once calls no listener";
}

TEST_F(SmallControlsTest, TreeNodesGetConnectingLines) {
    auto node = [&](const char* name, int level, Vec2 place, CSGUITreeNode* above) {
        UIImage& image = Image(name, {place.x, place.y, 0, 0}, above ? &above->transform() : nullptr);
        return &image.sceneObject().AddComponent<CSGUITreeNode>([&](CSGUITreeNode& made) { made.level = level; });
    };
    CSGUITreeNode* root = node("node root", 1, {400, 300}, nullptr);
    CSGUITreeNode* trunk = node("node trunk", 2, {0, -80}, root);
    const Vec2 places[] = {{-120, 0}, {120, 0}, {0, -50}};
    std::vector<Ref<CSGUITreeNode>> leaves;
    for (const Vec2& place : places) leaves.emplace_back(node("node leaf", 3, place, trunk));
    const Strong<Sprite> plain = Sprite::Make(&Texture::white()), marked = Sprite::Make(&Texture::white());
    auto& map = SceneObject::Create("map").AddComponent<CSGUITreeLineMap>([&](CSGUITreeLineMap& made) {
        made.linePrefab = &Image("line").sceneObject();
        made.pointPrefab = &Image("light").sceneObject();
        made.pointRoot = &root->transform();
        made.normalSprite = plain;
        made.hlSprite = marked;
        made.tailNodes = leaves;
        made.pointMaxCount = 3;
        made.SetDegree(2);
    });
    map.DrawAllLine();
    EXPECT_EQ(map.allLines.size(), 3u) << "two leaves fit, the trunk has one line";
    EXPECT_FALSE(leaves[2]->parentLine);
    auto expect = [](const CSGUITreeNode& of, Vec2 middle, float angle, float length) {
        const RectTransform& line = *RectTransform::From(of.parentLine.get());
        EXPECT_EQ(line.anchoredPosition(), middle);
        EXPECT_NEAR(std::remainder(line.localEulerAngles().z - angle, 360.0f), 0, 1e-2);
        EXPECT_EQ(line.sizeDelta(), (Vec2{length, 10}));
    };
    expect(*trunk, {0, -40}, 90, 80);
    expect(*leaves[0], {-60, 0}, -180, 120);
    expect(*leaves[1], {60, 0}, 0, 120);
    EXPECT_LT(leaves[0]->parentLine->siblingIndex(), leaves[0]->transform().siblingIndex()) << "lines lie behind icons";

    auto sprite = [](const CSGUITreeNode& of) { return of.parentLine->GetComponent<UIImage>()->sprite(); };
    map.SetLineHL(&leaves[0]->sceneObject(), 3, false);
    EXPECT_EQ(sprite(*leaves[0]), plain.get()) << "more steps than are highlighted";
    map.SetLineHL(&leaves[0]->sceneObject(), 2, false);
    EXPECT_EQ(sprite(*leaves[0]), marked.get());
    EXPECT_EQ(sprite(*trunk), marked.get());
    EXPECT_EQ(sprite(*leaves[1]), plain.get());
    map.DrawAllLine();
    map.ResetAllLine(false);
    EXPECT_EQ(sprite(*trunk), plain.get()) << "also after the lines were drawn again";

    map.CreateAllLightPoints();
    EXPECT_EQ(map.allLightPoints[2]->name(), "point2");
    map.StartPointAnim(0, 0, 0);
    const Transform& point = map.allLightPoints[0]->transform();
    EXPECT_EQ(point.parent(), &leaves[0]->transform());
    screen.world.Frame(0.05f);
    for (int i = 0; i < 19; ++i) screen.world.Frame(0.1f);
    EXPECT_LT((point.position() - root->transform().position()).length(), 15)
        << "the light is nearly at the root after two segments";
    EXPECT_EQ(CSGUITreeLineMap::GetParentNodeByLevel(leaves[0].get(), 9), root);
    map.StartPointAnim(0, 0, 9);
    EXPECT_EQ(point.parent(), &root->transform());
    screen.world.Frame(0.1f);
}

TEST_F(SmallControlsTest, AnimatedElementsRotateRiseAndHide) {
    auto& turn = Image("turning").sceneObject().AddComponent<AutoRotation>();
    turn.EulerAngleSpeed = {0, 0, 90};
    auto& flow = Image("rising", {5, 5, 10, 10}).sceneObject().AddComponent<UpgradeFlow>();
    const RectTransform& rect = RectTransform::Of(flow.sceneObject());
    screen.world.Frame(0.5f);
    EXPECT_NEAR(turn.transform().localEulerAngles().z, 45, 1e-3);
    EXPECT_EQ(rect.anchoredPosition(), (Vec2{5, 10}));
    EXPECT_EQ(rect.localScale(), (Vec3{0.75f, 0.75f, 0}));
    screen.world.Frame(5);
    EXPECT_EQ(rect.anchoredPosition(), (Vec2{5, 15}));
    const uint32_t place = rect.version();
    screen.world.Frame(0.1f);
    EXPECT_EQ(rect.version(), place) << "an element at rest isn't redrawn";
    flow.sceneObject().SetActive(false);
    EXPECT_EQ(rect.anchoredPosition(), (Vec2{5, 5}));

    SceneObject& parent = Image("parent").sceneObject();
    for (int i = 0; i < 3; ++i) Image("child", {}, &parent.transform());
    auto active = [&](int i) { return parent.transform().Child(i).sceneObject().activeSelf(); };
    parent.transform().Child(1).sceneObject().SetActive(false);
    GameObjectChildActiveController children(parent);
    children.ActiveChild(false);
    EXPECT_FALSE(active(0) || active(1) || active(2));
    children.RestoreChild();
    EXPECT_TRUE(active(0) && !active(1) && active(2))
        << "each child returns to its own state, although they share a name";
}

TEST_F(SmallControlsTest, WebPageClosesItsWindowOrTheGame) {
    SceneObject::Create("window").AddComponent<GameQuarrin_ShiMingWin>();
    screen.world.Frame(0.05f);
    ZFBrowserWarpper::InvokeJSFunc("hello", {});
    EXPECT_THAT(screen.world.TakeComplaints(), ElementsAre("_registerMethod = null", "_call = null"));

    ZFBrowserWarpper::PageCallback page;
    ZFBrowserWarpper::_registerMethod = [&](const std::string& name, ZFBrowserWarpper::PageCallback call) {
        if (name == "closeWindow") page = std::move(call);
    };
    int closed = 0;
    MsgDispatcher::AddEventListener(GlobalEventType::EVT_SEND_CLOSEWIN, {[&](auto&) { ++closed; }});
    SceneObject::Create("window").AddComponent<GameQuarrin_ShiMingWin>();
    screen.world.Frame(0.05f);
    for (const char* how : {"1", "2", ""}) page(how);
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(screen.world.quitAsked());
    page("0");
    EXPECT_TRUE(screen.world.quitAsked());
    ZFBrowserWarpper::_registerMethod = nullptr;
}

}  // namespace
}  // namespace client
