// Graphic styles by name, rolling numbers, consecutive tweens, and guides for new players.
#include "client/gui/GUITypes.h"
#include "client/gui/display/DOTweenOneByOne.h"
#include "client/gui/effects/UIEffect.h"
#include "client/gui/guide/CSGUIGuideTag.h"
#include "client/gui/guide/NewBieGuideMask.h"
#include "client/gui/kit/GUIConfig.h"
#include "client/gui/style/UIGraphicStyleStateBriskBehaviour.h"
#include "client/gui/widgets/CSGUIRedDot.h"
#include "client/gui/widgets/RollNumText.h"
#include "client/ui/UITypes.h"
#include "client/ui/controls/ImageEx.h"
#include "client/ui/display/GraphicMaterials.h"
#include "engine/core/Errors.h"
#include "engine/render/RenderTypes.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/text/Text.h"
#include "tests/engine/ui/TestScreen.h"

namespace client {
namespace {

struct LooksAndGuidesTest : testing::Test {
    TestScreen screen;
    LooksAndGuidesTest() {
        Tweens::Install(screen.world);
        RegisterRenderTypes();
        RegisterInterfaceTypes();
        RegisterGUITypes();
        RegisterUITypes();
    }
    ~LooksAndGuidesTest() { Tweens::Clear(); }
};

TEST_F(LooksAndGuidesTest, NumberRollsUpToItsNewValue) {
    Text& text = screen.Add<Text>("coins", {0, 0, 100, 20});
    RollNumText& coins = text.sceneObject().AddComponent<RollNumText>();
    auto roll = [&](int64_t to) {
        coins.SetValue(to, true);
        std::string seen = text.text();
        for (int i = 0; i < 20; ++i) {
            screen.world.Frame(0.05f);
            if (!seen.ends_with(text.text())) seen += " " + text.text();
        }
        return seen;
    };
    EXPECT_EQ(roll(100), "100");
    EXPECT_EQ(roll(150), "100 110 120 130 140 150");
    EXPECT_EQ(roll(90), "90") << "a lower value must be shown at once";
    coins.isShowDown = true;
    EXPECT_EQ(roll(30), "90 78 66 54 42 30");
    EXPECT_EQ(roll(33), "30 33");
    EXPECT_THAT(roll(60'000'000'033), testing::StartsWith("33 12000000033 24000000033"));
    coins.Rate = 0;
    EXPECT_THAT(roll(60'000'000'040), testing::EndsWith(" 60000000040"));
}

TEST_F(LooksAndGuidesTest, GraphicAppliesItsStyleStates) {
    auto make = [](const char* name, Color color, const char* keyword) {
        const auto state = MakeAsset<UIGraphicStyleState>();
        state->SetName(name);
        state->color = color;
        state->material = MakeAsset<Material>(nullptr);
        state->material->SetName(name);
        state->fontMaterialKeyword = keyword;
        return state;
    };
    const auto calm = make("calm", Color::white, "GLOW"), wild = make("wild", Color::red, "BURN");
    wild->selectableInteractableMode = UIGraphicStyleState::SelectableInteractableMode::Disable;
    wild->onChangeStateEventMode = UIGraphicStyleState::OnChangeStateAnimationMode::DOTweenPunchScale;
    UIImage& image = screen.Add<UIImage>("tab", {0, 0, 50, 50});
    Button& button = image.sceneObject().AddComponent<Button>();
    TextMeshGraphic& label = screen.Add<TextMeshGraphic>("label", {0, 0, 50, 50}, &image.transform());
    std::string told;
    auto& style = image.sceneObject().AddComponent<UIGraphicStyleStateBriskBehaviour>([&](auto& made) {
        made.group = MakeAsset<UIGraphicStyleStateGroup>();
        made.group->states = {calm, wild};
        made.initialStateName = "calm";
        made.m_GraphicStyleStateChangeEvent = {{.stateName = "calm"}, {.stateName = "wild"}};
        made.m_GraphicStyleStateChangeEvent[0].stateLeaveEvent.listeners.Add([&] { told += "calm no more, "; });
        made.m_GraphicStyleStateChangeEvent[1].stateEnterEvent.listeners.Add([&] { told += "wild"; });
    });
    EXPECT_TRUE(label.fontMaterial().IsKeywordEnabled("GLOW"));
    style.Apply("wild", false, true);
    style.Apply("wild", false, true);
    EXPECT_EQ(told, "calm no more, wild");
    EXPECT_EQ(image.color(), Color::red);
    EXPECT_EQ(image.material()->name(), "wild");
    EXPECT_FALSE(button.interactable());
    EXPECT_TRUE(label.fontMaterial().IsKeywordEnabled("BURN") && !label.fontMaterial().IsKeywordEnabled("GLOW"));
    EXPECT_EQ(Tweens::Matching().size(), 1u);
    style.Apply("unknown", false, true);
    EXPECT_EQ(image.color(), Color::red) << "an unknown state must change nothing";
    DestroyImmediate(style);
    EXPECT_TRUE(Tweens::Matching().empty());
}

TEST_F(LooksAndGuidesTest, OneByOneListStartsItsTweensInTurn) {
    auto& all = SceneObject::Create("row").AddComponent<DOTweenOneByOne>();
    for (int i = 0; i < 3; ++i)
        all.Append(&SceneObject::Create("star").AddComponent<TweenAnimation>([](TweenAnimation& made) {
            made.animationType = TweenAnimationType::LocalMove;
            made.startValue = Vec3{1, 0, 0};
            made.endValue = {10, 0, 0};
            made.duration = 9;
        }));
    auto moving = [&] {
        std::string which;
        for (const auto& each : all.animations) which += each->transform().localPosition().x > 1 ? "x" : "-";
        return which;
    };
    EXPECT_EQ(all.PlayOneByOne(), 3);
    for (const auto& each : all.animations)
        EXPECT_EQ(each->transform().localPosition().x, 1) << "a waiting tween must show its start value";
    screen.world.Frames(4, 0.05f);
    EXPECT_EQ(moving(), "x--");
    screen.world.Frames(4, 0.05f);
    EXPECT_EQ(moving(), "xx-");
    all.Append(nullptr);
    EXPECT_THAT(screen.world.TakeComplaints(), testing::ElementsAre("Can not insert when playing"));
    all.sceneObject().SetActive(false);
    EXPECT_FALSE(all.isPlaying()) << "a disabled list must be free again";
    EXPECT_EQ(moving(), "xxx") << "tweens that are still waiting must show their end value";
    all.CompleteAll();
    EXPECT_EQ(moving(), "xxx");
    all.RemoveToEnd(1);
    EXPECT_EQ(all.animations.size(), 1u);
    EXPECT_THROW(all.RemoveAt(1), OutOfRange);
}

TEST_F(LooksAndGuidesTest, GuideFindsItsTargetAndDarkensTheRest) {
    RectTransform& first = screen.Add<RectTransform>("Ok", {100, 50, 200, 40});
    first.sceneObject().AddComponent<CSGUIGuideTag>();
    Transform& second = SceneObject::Create("Ok").transform();
    second.sceneObject().AddComponent<CSGUIGuideTag>();
    EXPECT_EQ(CSGUIGuideTag::GetGuideTag("Ok"), &second);
    second.sceneObject().SetActive(false);
    EXPECT_EQ(CSGUIGuideTag::GetGuideTag("Ok"), &first);

    UIImage& dark = screen.Add<UIImage>("dark", {0, 0, 800, 600});
    const auto material = MakeAsset<Material>(nullptr);
    dark.SetMaterial(material.get());
    auto& mask =
        dark.sceneObject().AddComponent<NewBieGuideMask>([&](NewBieGuideMask& made) { made.m_Canvas = screen.canvas; });
    mask.ShowTargetArea(0, 0, 0, 0);
    EXPECT_EQ(material->GetFloat("_ShowMask"), 0) << "there is no target yet";
    mask.MaskDotweenStartFromTarget(&first, -5, -5, 5, 5);
    EXPECT_EQ(material->GetVector("_MaskRect"), Vec4(95, 45, 305, 95));
    EXPECT_EQ(mask.GetScale(), 1);
    screen.world.Frames(60, 0.02f);
    EXPECT_TRUE(!mask.IsStart() && mask.GetScale() == 0);
    EXPECT_EQ(material->GetFloat("_ShowMask"), 1);
    // The target moves, as when the phone is rotated.
    first.SetAnchoredPosition(first.anchoredPosition() + Vec2{0, 100});
    screen.Frame();
    EXPECT_EQ(material->GetVector("_MaskRect"), Vec4(95, 145, 305, 195));
    // The list around the target is laid out after the guide has begun.
    RectTransform& list = screen.Add<RectTransform>("list", {0, 0, 400, 400});
    RectTransform& row = screen.Add<RectTransform>("row", {10, 20, 100, 40}, &list);
    mask.MaskDotweenStartFromTarget(&row, 0, 0, 0, 0);
    list.SetAnchoredPosition({0, 200});
    screen.Frame();
    EXPECT_EQ(material->GetVector("_MaskRect"), Vec4(10, 220, 110, 260));
    row.SetSizeDelta({150, 40});
    screen.Frame();
    EXPECT_EQ(material->GetVector("_MaskRect"), Vec4(10, 220, 160, 260));
}

TEST_F(LooksAndGuidesTest, RedDotWithoutNewsIsHidden) {
    auto& dot = screen.Add<UIImage>("dot", {0, 0, 9, 9}).sceneObject().AddComponent<CSGUIRedDot>();
    dot.SetRedDotNum(0);
    EXPECT_EQ(dot.transform().localScale(), Vec3::zero);
    dot.SetRedDotNum(2);
    EXPECT_EQ(dot.transform().localScale(), Vec3::one);

    for (const int atFirst : {0, 2}) {
        auto& pulsing = screen.Add<UIImage>("pulsing", {0, 0, 9, 9}).sceneObject().AddComponent<CSGUIRedDot>();
        pulsing.sceneObject().AddComponent<TweenAnimation>([](TweenAnimation& made) {
            made.animationType = TweenAnimationType::Scale;
            made.endValue = Vec3::one * 1.2f;
            made.loops = -1;
            made.loopType = LoopType::Yoyo;
        });
        for (const int news : {atFirst, 0, 2, 0}) {
            pulsing.SetRedDotNum(news);
            screen.world.Frames(5, 0.1f);
            EXPECT_EQ(pulsing.transform().localScale().x > 1, news > 0);
        }
    }

    // With HideType::position, the template places the dot out of view, where it is hidden. An offset moves it into
    // view.
    auto& far = screen.Add<UIImage>("far", {0, 0, 9, 9}).sceneObject().AddComponent<CSGUIRedDot>([](CSGUIRedDot& made) {
        made.hideType = HideType::position;
    });
    const Vec3 unseen = far.transform().localPosition();
    for (const int news : {0, 2, 0, 2}) {
        far.SetRedDotNum(news);
        EXPECT_EQ(far.transform().localPosition(), unseen + (news ? CSGUIVisibleModule::OUT_OF_VIEW_3D : Vec3::zero));
    }
}

TEST_F(LooksAndGuidesTest, GreyedImageRestoresItsOwnMaterial) {
    const auto gray = MakeAsset<Material>(nullptr), own = MakeAsset<Material>(nullptr);
    SceneObject::Create("config").AddComponent<GUIConfig>([&](GUIConfig& made) {
        made.uiGrayMat = gray;
        made.mDOTweenInfo.push_back({.name = "pop"});
    });
    EXPECT_TRUE(DOTweenBuilder::getSharedInfo("pop") && !DOTweenBuilder::getSharedInfo("hop"));
    ImageEx& image = screen.Add<ImageEx>("icon", {0, 0, 10, 10});
    image.SetMaterial(own.get());
    image.SetGray(true);
    EXPECT_EQ(image.material(), gray.get());
    image.SetGray(false);
    EXPECT_EQ(image.material(), own.get());

    auto& glow = image.sceneObject().AddComponent<UIEffectBase>([&](UIEffectBase& made) {
        made.SetEnabled(false);
        made.effectMaterial = MakeAsset<Material>(nullptr);
    });
    for (bool glowEndsFirst : {true, false}) {
        glow.SetEnabled(true);
        image.SetGray(true);
        glowEndsFirst ? glow.SetEnabled(false) : image.SetGray(false);
        EXPECT_EQ(image.material(), (glowEndsFirst ? gray : glow.effectMaterial).get());
        glowEndsFirst ? image.SetGray(false) : glow.SetEnabled(false);
        EXPECT_EQ(image.material(), own.get());
    }
    image.SetGray(true);
    auto& heat = image.sceneObject().AddComponent<SetGraphicMaterialProperty>();
    heat.SetKeyword("_HOT", true);
    EXPECT_EQ(image.material(), gray.get()) << "a keyword must not end the grey look";
    image.SetGray(false);
    EXPECT_TRUE(image.material()->IsKeywordEnabled("_HOT"));
    image.renderMode = RenderMode::MaterialMode;
    image.SetGray(true);
    EXPECT_EQ(image.material()->GetFloat("_Gray"), 1);
    EXPECT_EQ(own->GetFloat("_Gray"), 0) << "the material is shared and must not change";
    heat.SetKeyword("_HOT", false);
    EXPECT_FALSE(image.material()->IsKeywordEnabled("_HOT"));
    image.SetGray(false);
    EXPECT_EQ(image.material()->GetFloat("_Gray"), 0);
}

}  // namespace
}  // namespace client
