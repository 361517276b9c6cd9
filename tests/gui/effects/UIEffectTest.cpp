// Effects in windows.
#include "client/effects/play/EffectObject.h"
#include "client/gui/GUITypes.h"
#include "client/gui/effects/CSGUIEffect.h"
#include "client/gui/effects/CSGUIEffectController.h"
#include "client/gui/effects/TouchUIElementEffect.h"
#include "client/gui/kit/CSGUIManager.h"
#include "client/gui/windows/CSGUIWindowLua.h"
#include "client/script/LuaFunctionTable.h"
#include "client/script_api/game/EffectInterface.h"
#include "client/ui/UITypes.h"
#include "engine/lua/ScriptState.h"
#include "engine/render/RenderTypes.h"
#include "engine/ui/InterfaceTypes.h"
#include "tests/effects/EffectWorld.h"

namespace client {
namespace {

struct UIEffectTest : testing::Test {
    EffectWorld world;
    ScriptState scripts;
    CSGUIWindowLua* window;
    CSGUIEffect* spark;

    UIEffectTest() {
        RegisterRenderTypes();
        RegisterInterfaceTypes();
        RegisterGUITypes();
        RegisterUITypes();
        world.AddEffect(7, world.AddTemplate<ParticleSystemLoopController>("spark"));
        scripts.Run("told = '' window = {OnArrive = function(self, id) told = told .. id .. ' ' end}");
        SceneObject& layer = SceneObject::Create("layer");
        SceneObject::Create("GUI_ROOT").AddComponent<CSGUIManager>([&](CSGUIManager& made) {
            made.defaultCanvas = &layer.AddComponent<Canvas>();
        });
        window = &SceneObject::Create("window").AddComponent<CSGUIWindowLua>();
        window->SetScriptObject(std::make_shared<LuaStringMethodTable>(scripts.Table("window")));
        spark = &SceneObject::Create("spark", &window->transform()).AddComponent<CSGUIEffect>([&](CSGUIEffect& made) {
            made.winLua = window;
            made.mEventName = "OnArrive";
        });
    }
    int playing() const { return world.effects->EffectObjectCount(); }
};

TEST_F(UIEffectTest, EffectReturnsWithItsWindowAfterEveryWayOfHiding) {
    int played = 0;
    for (HideType way : {HideType::scale, HideType::position, HideType::canvas, HideType::active}) {
        auto& opened = SceneObject::Create("window").AddComponent<CSGUIWindowLua>();
        opened.hideType = way;
        auto& glow = SceneObject::Create("glow", &opened.transform()).AddComponent<CSGUIEffect>([&](CSGUIEffect& made) {
            made.winLua = &opened;
        });
        glow.PlayEffect(7);
        const SceneObject& shown = world.effects->FindEffect(++played)->sceneObject();
        for (int time = 0; time < 2; ++time) {
            opened.SetVisible(false);
            EXPECT_FALSE(shown.activeInHierarchy());
            opened.SetVisible(true);
            EXPECT_TRUE(shown.activeInHierarchy()) << boost::describe::enum_to_string(way, "?");
        }
    }
}

TEST_F(UIEffectTest, EffectIsDrawnInFrontOfItsWindow) {
    world.AddEffect(8, world.AddTemplate<ParticleSystemLoopController>("layers", [](auto& made) {
        made.sceneObject().template AddComponent<ParticleSystem>();
        SceneObject& front = SceneObject::Create("front", &made.transform());
        front.AddComponent<ParticleSystem>().SetSortingOrder(1);
    }));
    window->sceneObject().GetOrAddComponent<Canvas>().SetSortingOrder(20);
    spark->SortOrder = 5;
    for (int time = 1; time <= 2; ++time) {  // the second time, the effect comes from its pool
        spark->PlayEffect(8);
        world.Frame(0.02f);
        std::vector<int> orders;
        for (ParticleSystem* each : spark->sceneObject().GetComponentsInChildren<ParticleSystem>())
            orders.push_back(each->sortingOrder());
        EXPECT_THAT(orders, testing::ElementsAre(25, 26)) << time;
        spark->PlayEffect(0);
        for (int i = 0; i < 10; ++i) world.Frame(0.1f);
    }
}

TEST_F(UIEffectTest, EffectIsHiddenAndEndsWithItsWindow) {
    spark->PlayEffect(7);
    ASSERT_TRUE(spark->isPlaying());
    EffectObjectBase& effect = *world.effects->FindEffect(1);
    window->SetVisible(false);  // The window is hidden by its scale, which doesn't affect particles in world space.
    EXPECT_FALSE(effect.sceneObject().activeSelf());
    window->SetVisible(true);
    EXPECT_TRUE(effect.sceneObject().activeSelf());
    window->SetVisible(false);
    spark->PlayEffect(7);
    EXPECT_FALSE(world.effects->FindEffect(2)->sceneObject().activeSelf())
        << "an effect that starts meanwhile must be hidden, too";
    window->Show();
    EXPECT_TRUE(world.effects->FindEffect(2)->sceneObject().activeSelf());
    spark->PlayEffect(0);
    EXPECT_EQ(playing(), 0);
    SceneObject::Create("a child of the template", &spark->transform());
    spark->StopEffect();
    world.Frame(0.02f);
    EXPECT_EQ(spark->transform().childCount(), 1) << "only children with effects must be removed";

    spark->PlayEffect(7);
    world.Frames(2);
    const auto& shown = dynamic_cast<EffectObject&>(*world.effects->FindEffect(3));
    const Ref<SceneObject> picture = &shown.parSysCtrl()->sceneObject();
    Destroy(window->sceneObject());
    world.Frames(2);
    EXPECT_EQ(playing(), 0);
    EXPECT_TRUE(picture) << "the model must be back in its pool";
}

TEST_F(UIEffectTest, FlyingEffectReachesItsTargetAndReportsIt) {
    Transform& bag = SceneObject::Create("bag").transform();
    spark->mDstPosition = &bag;
    spark->PlayEffectMove(7, 0, true, 0);
    world.Frames(5, 0.1f);
    EXPECT_TRUE(spark->isPlaying());
    bag.SetPosition({50, 0, 0});
    world.Frame(0.1f);
    EXPECT_NEAR(world.effects->FindEffect(1)->transform().position().x, 30, 6);
    world.Frames(6, 0.1f);
    EXPECT_EQ(playing(), 0);
    scripts.Run("function Told() return told end");
    EXPECT_EQ(scripts.Function("Told").Call<std::string>(), "7 ");
}

TEST_F(UIEffectTest, EffectPlayedAfterAFlyingOneResumesWhenShownAgain) {
    world.AddEffect(8, world.AddTemplate<ParticleSystemLifeFader>("glow", [](ParticleSystemLifeFader& made) {
        made.StopEmission = {&made.sceneObject().AddComponent<ParticleSystem>()};
    }));
    Transform& bag = SceneObject::Create("bag").transform();
    spark->mDstPosition = &bag;
    spark->PlayEffectMove(7, 1, false, 0.5f);
    spark->PlayEffect(8);
    world.Frames(8, 0.1f);
    const auto* glow = spark->sceneObject().GetComponentInChildren<ParticleSystem>();
    ASSERT_TRUE(glow && glow->emission);
    spark->SetEnabled(false);
    EXPECT_FALSE(glow->emission);
    spark->SetEnabled(true);
    EXPECT_TRUE(glow->emission);
}

TEST_F(UIEffectTest, ScriptsPlayEffectsOnChildren) {
    EffectInterface::OfferWidgetOperations();
    window->ChildTransformArray = {&spark->transform()};
    scripts.Set("w", window);
    const std::pair<const char*, bool> calls[] = {{"w:SetChildPlayEffect(0, 7, 0)", true},
                                                  {"w:SetChildPlayEffectEx(0, 7, 'CanvasBottom', 3, 5, nil)", true},
                                                  {"w:SetChildPlayEffectEx(0, 7, 'CanvasBottom', 3, 5, 'glow')", true},
                                                  {"w:SetChildPlayEffectEx(0, 7, 'CanvasBottom', 3, 5, '')", false}};
    for (const auto& [call, plays] : calls) {
        scripts.Run(fmt::format("function Play() return {} end", call));
        const EffectObjectBase* effect = world.effects->FindEffect(scripts.Function("Play").Call<int>());
        ASSERT_EQ(effect != nullptr, plays) << call;
        if (effect) EXPECT_TRUE(effect->transform().IsChildOf(spark->transform())) << call;
    }
    EXPECT_EQ(playing(), 3);
    EffectInterface::StopEffectByMark("glow");
    EXPECT_EQ(playing(), 2);
}

TEST_F(UIEffectTest, EffectBannerFadesInStaysAndEnds) {
    auto& banner = SceneObject::Create("banner").AddComponent<CSGUIEffectController>([](CSGUIEffectController& made) {
        made.m_fadinSpeed = 0.1f;
        made.m_timeout = 2;
    });
    SceneObject& original = SceneObject::Create("picture");
    original.AddComponent<PooledAssetOwnerBriskBehaviour>();
    AssetPoolLoader::CreatePrefabPool(PoolManager::GetSpawnPool(CSGUIEffectController::poolname), "banner.ab",
                                      original.transform(), nullptr);
    banner.LoadEffect("banner.ab");
    banner.LoadEffect("banner.ab");
    world.Frames(9, 0.05f);
    CanvasGroup& group = *banner.GetComponent<CanvasGroup>();
    EXPECT_LT(group.alpha(), 0.99f);
    world.Frame(0.05f);
    EXPECT_EQ(group.alpha(), 1);
    EXPECT_EQ(banner.transform().childCount(), 1) << "the first request must be replaced";
    world.Frames(32, 0.05f);
    EXPECT_FALSE(banner.sceneObject().activeSelf());
    const Ref<SceneObject> picture = &banner.transform().Child(0).sceneObject();
    banner.KillSelf();
    world.Frames(2);
    EXPECT_TRUE(picture) << "the object must be back in its pool";
}

TEST_F(UIEffectTest, ShaderEffectsAreSwitchedOnAndOff) {
    SceneObject& object = SceneObject::Create("button");
    UIImage& image = object.AddComponent<UIImage>();
    auto& glow = object.AddComponent<UIEffectBase>([](UIEffectBase& made) {
        made.SetEnabled(false);
        made.effectMaterial = MakeAsset<Material>(nullptr);
    });
    auto& all = object.AddComponent<CSGUIEffectCoffeeUIExtensions>();
    all.m_UIEffectBaseArray = {&glow};
    all.PlayEffect(0);
    EXPECT_EQ(image.material(), glow.effectMaterial.get());
    all.StopEffect(0);
    EXPECT_EQ(image.material(), nullptr);
}

}  // namespace
}  // namespace client
