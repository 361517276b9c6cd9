// How action graphs change a creature's appearance, and what they show on the screen.
#include "client/actor/bones/DynamicBoneForce.h"
#include "client/actor/ghosts/EffectGhostMotion.h"
#include "client/common/components/LifetimeComponents.h"
#include "client/entity/player/StorySystem.h"
#include "client/gui/GUITypes.h"
#include "client/gui/kit/CSGUIManager.h"
#include "client/gui/masks/CSGUIMaskManager.h"
#include "client/gui/masks/GUIMasks.h"
#include "client/gui/overlays/BossBornUIController.h"
#include "client/scene/live/MapManager.h"
#include "client/steps/DOCreatureFlow.h"
#include "client/tables/BuffEffectTables.h"
#include "client/tables/SharedTable.h"
#include "engine/tween/Tween.h"
#include "engine/ui/InterfaceTypes.h"
#include "tests/assets/BundleWorld.h"
#include "tests/entity/ActingWorld.h"

namespace client {
namespace {

struct LookStepsTest : testing::Test {
    ActingWorld world;
    TestHero& hero = world.hero;

    void Run(const std::string& graph) { world.Run(graph, &hero); }
    // Returns the seconds until the node is done.
    float TimeOf(const std::string& node) {
        Run(node);
        float seconds = 0;
        while (world.runner->OnUpdate() == ActionStatus::Running && seconds < 5) {
            world.Frame(0.1f);
            seconds += 0.1f;
        }
        return seconds;
    }
};

TEST_F(LookStepsTest, FadesLastAsLongAsTheirNodesSay) {
    EXPECT_NEAR(TimeOf(R"({"FadeInShader": {"Duration": 0.5, "FadeInTime": 1.2}})"), 1.2f, 0.21f);
    EXPECT_NEAR(TimeOf(R"({"FadeOutShader": {"Duration": 1500, "GridFadeOut": true}})"), 1.5f, 0.21f);
    EXPECT_NEAR(TimeOf(R"({"DissolveShader": {"Duration": 0}})"), 0.1f, 0.05f);
    EXPECT_NEAR(TimeOf(R"({"ReappearShader": {"Duration": 0.6, "EdgeColor": [1, 0, 0, 1]}})"), 0.6f, 0.21f);
}

TEST_F(LookStepsTest, GhostImagesEndWithTheGraph) {
    Run(R"({"Parallel": [{"GhostMotion": {"ghostMotionMode": "Tail", "ghostTailDistance": 0.3, "includeParts": ["eBody", "eWeapon"],
                                          "ghostMeshMaxPerRenderer": 4, "stopGenerateGhostWhenComplete": true}}, {"Idle": {}}]})");
    world.runner->OnUpdate();
    const auto* ghosts = hero.GetComponent<EffectGhostMotion>();
    ASSERT_TRUE(ghosts);
    EXPECT_EQ(ghosts->ghostTailDistance, 0.3f);
    EXPECT_EQ(ghosts->includeParts.size(), 2u);
    EXPECT_EQ(ghosts->ghostMaxPerRenderer, 4);
    world.runner->Disable();
    EXPECT_EQ(ghosts->ghostMaxPerRenderer, 0);
    Run(R"({"GhostMotion": {}})");
    world.runner->OnUpdate();
    EXPECT_THAT(ghosts->includeParts, testing::ElementsAre(eRenderBody::eBody)) << "without parts, nothing is shown";
    EXPECT_EQ(ghosts->ghostMotionMode, GhostMotionMode::Tail) << "without a mode, nothing is shown";
}

TEST_F(LookStepsTest, OnlyLightCreaturesAreThrownUp) {
    const std::string toss = R"({"AddFlowForce": {"JumpTime": 0.5, "JumpHeight": 1}})";
    hero.BodySpeedWeight = 80;
    Run(toss);
    EXPECT_EQ(world.runner->OnUpdate(), ActionStatus::Success);
    EXPECT_FALSE(hero.GetComponent<DOCreatureFlow>());
    hero.BodySpeedWeight = 0;
    Run(toss);
    EXPECT_EQ(world.runner->OnUpdate(), ActionStatus::Running);
    world.runner->Disable();
}

TEST_F(LookStepsTest, CreatureThatDiesInTheAirDoesNotLandOnItsFeet) {
    struct {
        const char* what;
        bool hasNoHealth, isDeadBefore, isDeadAtLanding, lands;
    } cases[] = {{"lives", false, false, false, true},
                 {"dies in the air", false, false, true, false},
                 {"thrown by the last hit, whose death is reported next", true, false, true, false},
                 {"thrown by its death", true, true, true, true}};
    Tweens::Install(world);
    hero.BodySpeedWeight = 0;
    for (const auto& each : cases) {
        hero.isDead = each.hasNoHealth;
        hero.m_IsDeadCommandRunning = each.isDeadBefore;
        Run(R"({"AddFlowForce": {"JumpTime": 0.5, "JumpHeight": 1, "LandAnimationID": 1053}})");
        world.runner->OnUpdate();
        hero.m_IsDeadCommandRunning = each.isDeadAtLanding;
        world.Frames(20, 0.05f);
        EXPECT_EQ(hero.animation == 1053, each.lands) << each.what;
        world.runner->Disable();
    }
    hero.isDead = hero.m_IsDeadCommandRunning = false;
    Run(R"({"AddFlowForce": {"JumpTime": 0.5, "JumpHeight": 1}})");
    world.runner->OnUpdate();
    hero.CommandServerWalk({60, 0, 60}, 1, false);
    world.Frames(20, 0.05f);
    EXPECT_EQ(hero.animation, ActorAnimationID::walk) << "must not glide along if it was ordered to walk on meanwhile";
}

TEST_F(LookStepsTest, ForcesReachOnlyBonesWithTheirFlag) {
    auto chain = [&](uint32_t flag) {
        return &SceneObject::Create("chain", &hero.transform()).AddComponent<DynamicBoneForce>([&](auto& made) {
            made.forceFlag = flag;
        });
    };
    const DynamicBoneForce *hair = chain(3), *cloak = chain(4);
    Run(R"({"SetDynamicBoneForce": {"forceFlag": 2, "forceVec": [0, 0, 1], "forceDuration": 2}})");
    world.runner->OnUpdate();
    EXPECT_EQ(hair->duration, 2);
    EXPECT_EQ(cloak->duration, 0);
}

TEST_F(LookStepsTest, GraphHidesNamesAndWindowsAndShowsThemAgain) {
    Register<CSGUIMaskManager>("CSGUIMaskManager");
    Register<GUIMaskByScale>("GUIMaskByScale");
    auto& masks = SceneObject::Create("masks").AddComponent<CSGUIMaskManager>();
    for (int type = 2; type <= 4096; type *= 2)
        SceneObject::Create("layer").AddComponent<GUIMaskByScale>(
            [=](GUIMaskByScale& layer) { layer.windowType = type; });
    world.Frame(0.02f);
    auto run = [&](const char* graph) {
        Run(graph);
        world.runner->OnUpdate();
        world.runner->Disable();
        return masks.currentMaskValue;
    };
    EXPECT_EQ(run(R"({"JumpOpen": {"isShowHUD": false}})"), int(GUIWindowType::HUDName));
    EXPECT_EQ(run(R"({"JumpOpen": {"isShowHUD": true}})"), 0);
    run(R"({"JumpOpen": {"isShowHUD": false}})");
    StorySystem::Instance().LeaveGameState();
    EXPECT_EQ(masks.currentMaskValue, 0) << "names are visible again for the next hero";
    EXPECT_EQ(run(R"({"SendUIMessage": {"openUI": false, "windowName": "MainWin"}})"),
              16 + 2 + 4 + 8 + 32 + 1024 + 4096);
    BossBornUIController::Instance()->Init();
    MsgDispatcher::SendMessage(GlobalEventType::REQ_SHOW_WINDOW, {true, false, "mainwin"});
    EXPECT_EQ(masks.currentMaskValue, 0);
    BossBornUIController::Instance()->UnRegesterEventListener();
}

TEST(OverlaysTest, OverlayStaysUntilAnotherNodeRemovesIt) {
    WithGraphs<BundleWorld> world;
    RegisterInterfaceTypes();
    RegisterGUITypes();
    RegisterCommonTypes();
    SceneObject& layer = SceneObject::Create("layer");
    SceneObject::Create("GUI_ROOT").AddComponent<CSGUIManager>([&](CSGUIManager& made) {
        made.defaultCanvas = &layer.AddComponent<Canvas>();
    });
    world.BundleWorld::Add("ui/windows/ospreyobjects/stamp.ab",
                           {{"Stamp", "template", R"({"components": {"RectTransform": {}}})"}});
    world.StartBundles();
    const auto shown = [] { return int(SceneObject::FindComponents<GameObjectDelayDestroy>().size()); };
    world.Run(R"({"ShowOspreyObject": {"windowName": "Stamp", "LifeTime": 60, "CanvasIndex": -1}})");
    world.runner->OnUpdate();
    EXPECT_TRUE(world.RunUntil([&] { return shown() == 1; }));
    world.Run(R"({"ShowOspreyObject": {"windowName": "Stamp", "openUI": false}})");
    world.runner->OnUpdate();
    world.Frame(0.02f);
    EXPECT_EQ(shown(), 0);
}

}  // namespace
}  // namespace client
