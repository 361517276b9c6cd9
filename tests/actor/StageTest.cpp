// Helper components for stages and cut-scenes: behaviour trees, looking at targets, formations, single clips.
#include "client/actor/animation/ActorAnimPlayableBriskBehaviour.h"
#include "client/actor/animation/AnimatorComponents.h"
#include "client/actor/animation/EnvironmentDrivenAnimator.h"
#include "client/actor/animation/FLookSetTarget.h"
#include "client/actor/model/ActorBehavior.h"
#include "client/actor/slots/AttachmentBehaviorEffectGroup.h"
#include "client/assets/loaders/ActionDataSourceLoader.h"
#include "client/entity/clips/ActorAnimEventPreview.h"
#include "client/entity/clips/ClipTypes.h"
#include "client/entity/hits/ActorFormation.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "tests/actor/ActorWorld.h"
#include "tests/entity/EntityTestWorld.h"

namespace client {
namespace {

using testing::ElementsAre;

struct StageTest : testing::Test {
    ActorWorld world;
    SceneObject& model = SceneObject::Create("Model");
    Transform& hand = SceneObject::Create("hand", &model.transform()).transform();

    static Strong<AnimationClip> Raise(float height) {
        Strong<AnimationClip> clip = MakeAsset<AnimationClip>();
        clip->length = 1;
        clip->ChangeBones().push_back({"hand", {{0, 1}, {{0, height, 0}, {0, height, 0}}}, {}, {}});
        return clip;
    }
    Animator& AddAnimator(std::vector<AnimatorParameter> parameters) {
        Strong<AnimatorController> controller = MakeAsset<AnimatorController>();
        controller->ChangeParameters() = std::move(parameters);
        AnimatorLayer& layer = controller->ChangeLayers().emplace_back();
        layer.machine.initial = "stand";
        layer.machine.states = {{.name = "stand", .clip = Raise(0)}, {.name = "rest", .tag = "calm", .clip = Raise(0)}};
        Animator& animator = model.AddComponent<Animator>();
        animator.SetController(controller);
        return animator;
    }
};

TEST_F(StageTest, BehaviourTreesStartByNameAndReportEvents) {
    AddBehaviourKinds();
    world.Add("behavior.ab", {{"greet", "behaviour", R"({"root": {"TaskWait": {"seconds": {"variable": "pause"}}}})"}});
    world.Start();
    SequenceHandle load = RunSequence(ExternalBehaviorTreeManager::Load());
    ASSERT_TRUE(world.RunUntil([&] { return load.isDone(); }));

    auto& behavior = model.AddComponent<ActorBehavior>();
    EXPECT_FALSE(behavior.SetCurrentBehavior("greet")) << "no tree can be set before the component has started";
    EXPECT_EQ(behavior.GetBehaviorState(), -1);
    world.Frame(0.02f);
    std::vector<std::string> events;
    behavior.SetBehaviorEvent(nullptr, true, true, false);
    behavior.SetBehaviorEvent(
        [&](const std::string& event) -> int {
            events.push_back(event);
            throw std::runtime_error("no ears");
        },
        true, true, false);
    EXPECT_FALSE(behavior.SetCurrentBehavior("unknown"));
    ASSERT_TRUE(behavior.SetCurrentBehavior("greet"));
    behavior.SetBehaviorValue("pause", 0.5f);
    EXPECT_TRUE(behavior.EnableBehavior());
    world.Frames(3, 0.1f);
    EXPECT_EQ(behavior.GetBehaviorState(), int(TaskStatus::Running));
    world.Frames(10, 0.1f);
    EXPECT_EQ(behavior.GetBehaviorState(), int(TaskStatus::Success));
    EXPECT_THAT(events, ElementsAre("bt_start", "bt_end"));
    EXPECT_EQ(world.TakeComplaints().size(), 2u);

    behavior.EnableBehavior();
    world.Frame(0.02f);
    model.SetActive(false);
    world.Frames(10, 0.1f);
    EXPECT_THAT(events, ElementsAre("bt_start", "bt_end", "bt_start"))
        << "a hidden model must end its tree without an event";
    EXPECT_EQ(world.TakeComplaints().size(), 1u);
    ExternalBehaviorTreeManager::Clear();
}

TEST_F(StageTest, HeadsTurnAfterADelayAndOnlyInCalmStates) {
    Transform& camera = SceneObject::Create("Camera").transform();
    auto& look = SceneObject::Create("Stage").AddComponent<FLookSetTarget>();
    EXPECT_FALSE(look.SetLookAt(model, &camera, 1)) << "the model has no look animator yet";
    auto& neck = model.AddComponent<LookAnimator>();
    EXPECT_TRUE(look.SetLookAt(model, &camera, 0.3f));
    EXPECT_FLOAT_EQ(neck.leadBoneWeight, 0.3f);
    world.Frames(10, 0.1f);
    // The object is hidden and shown again, as when its window opens.
    for (bool shows : {false, true}) look.sceneObject().SetActive(shows);
    world.Frames(19, 0.1f);
    EXPECT_FALSE(neck.target());
    world.Frames(2, 0.1f);
    EXPECT_EQ(neck.target(), &camera);

    look.ResetLookAt();
    Animator& animator = AddAnimator({});
    look.m_WaitUntilEnterAnimationStateTag = {"calm"};
    EXPECT_TRUE(look.SetLookAt(model, &camera, -1));
    world.Frames(100, 0.1f);
    EXPECT_FALSE(neck.target());
    animator.Play("rest");
    world.Frames(31, 0.1f);
    EXPECT_EQ(neck.target(), &camera);
    EXPECT_FLOAT_EQ(neck.leadBoneWeight, 0.3f);

    FLookSetTarget::enableGlobal = false;
    EXPECT_FALSE(look.SetLookAt(model, &camera, 1));
    EXPECT_FALSE(neck.enabled());
    FLookSetTarget::enableGlobal = true;
}

TEST_F(StageTest, SingleClipOverridesTheControllerAndFadesBack) {
    AddAnimator({});
    auto& player = model.AddComponent<ActorAnimPlayableBriskBehaviour>();
    player.playableAnimationClip = {{7, Raise(4), 2}};
    EXPECT_FALSE(player.PlayPlayableGraph(8));
    ASSERT_TRUE(player.PlayPlayableGraph(7));
    world.Frames(9, 0.1f);
    EXPECT_FLOAT_EQ(hand.localPosition().y, 4);
    world.Frames(3, 0.1f);
    EXPECT_NEAR(hand.localPosition().y, 2, 0.9f) << "must be fading back";
    world.Frames(5, 0.1f);
    EXPECT_FLOAT_EQ(hand.localPosition().y, 0);
    player.PlayPlayableGraph(7);
    player.SetEnabled(false);
    world.Frame(0.1f);
    EXPECT_FLOAT_EQ(hand.localPosition().y, 0);
}

TEST_F(StageTest, AnimatorGetsTheHeightAboveWaterOrGround) {
    Animator& animator = AddAnimator({{"fHeightOfPlane"}});
    auto lay = [](const char* name, int layer, float height) -> SceneObject& {
        SceneObject& plane = SceneObject::Create(name);
        plane.SetLayer(layer);
        plane.transform().SetPosition({0, height - 0.5f, 0});
        plane.AddComponent<BoxCollider>();
        return plane;
    };
    SceneObject& ground = lay("Ground", 8, 1);
    SceneObject& water = lay("Water", 4, 4);
    auto& driven = model.AddComponent<EnvironmentDrivenAnimatorBriskBehaviour>();
    driven.m_EnvironmentDrivenAnimatorAsset = MakeAsset<EnvironmentDrivenAnimatorAsset>();
    driven.m_EnvironmentDrivenAnimatorAsset->m_GroundSurfaceLayers = 1 << 8;
    driven.m_EnvironmentDrivenAnimatorAsset->m_WaterSurfaceLayers = 1 << 4;
    driven.m_EnvironmentDrivenAnimatorAsset->m_RaycastDistance = 40;
    model.AddComponent<EnvironmentDrivenAnimatorBriskBehaviourTarget>();
    auto heightAt = [&](float y) {
        model.transform().SetPosition({0, y, 0});
        world.Frame(0.02f);
        return animator.GetFloat("fHeightOfPlane");
    };
    EXPECT_FLOAT_EQ(heightAt(3), -1);
    EXPECT_FLOAT_EQ(heightAt(9), 2);
    water.SetActive(false);
    EXPECT_FLOAT_EQ(heightAt(0.5f), 0.5f) << "the height above the ground is never negative";
    ground.SetActive(false);
    EXPECT_FLOAT_EQ(heightAt(2.5f), 1.5f) << "must be relative to the last surface found";
}

TEST_F(StageTest, DelayedActionStartsAndMountEffectShowsWhileRiding) {
    Animator& animator = AddAnimator({{"nStateID", ParameterType::Int}, {"tBreak", ParameterType::Bool}});
    auto& action = model.AddComponent<WeddingNpcAction>();
    action.delaytime = 2;
    action.StateID = 5;
    world.Frames(19, 0.1f);
    EXPECT_EQ(animator.GetInteger("nStateID"), 0);
    world.Frames(2, 0.1f);
    EXPECT_EQ(animator.GetInteger("nStateID"), 5);
    EXPECT_TRUE(animator.GetBool("tBreak"));

    auto& rider = SceneObject::Create("Rider").AddComponent<Wearer>();
    SceneObject& dust = SceneObject::Create("Dust", &model.transform());
    dust.SetActive(false);
    model.AddComponent<HideMountEffect>().ShowInMoveTransformArray = {&dust.transform()};
    rider.moves = true;
    world.Frame(0.02f);
    EXPECT_FALSE(dust.activeSelf()) << "nobody rides the mount";
    model.transform().SetParent(&rider.transform());
    world.Frame(0.02f);
    EXPECT_TRUE(dust.activeSelf());
    rider.moves = false;
    world.Frame(0.02f);
    EXPECT_FALSE(dust.activeSelf());
}

TEST_F(StageTest, AnimationPreviewReplacesClipsAndReusesCameraShakeSources) {
    RegisterClipTypes();
    ImpulseSource& shake = SceneObject::Create("shake").AddComponent<ImpulseSource>();
    auto& sources = ActorAnimEventHandlerManager::Instance();
    ImpulseSource& copy = sources.GetCinemachineImpulseSource(shake);
    EXPECT_NE(&copy, &shake);
    EXPECT_EQ(&sources.GetCinemachineImpulseSource(shake), &copy);

    const auto original = MakeAsset<AnimationClip>(), tried = MakeAsset<AnimationClip>();
    const auto controller = MakeAsset<AnimatorController>();
    controller->ChangeLayers().emplace_back().machine.states = {{.name = "0", .clip = original}};
    auto& preview = model.AddComponent<TestActorAnimEventHandler>();
    preview.animatorOverrideController = MakeAsset<AnimatorOverrideController>();
    preview.animatorOverrideController->controller = controller;
    preview.targetAnimationClip = tried;
    model.AddComponent<Animator>();
    preview.PlayAnimationClip();
    EXPECT_EQ(preview.animatorOverrideController->ClipFor(original.get()), tried.get());
    EXPECT_TRUE(preview.actorAnimEventHandler());

    using Effect = AttachmentBehaviorEffectGroup::EffectData;
    EXPECT_EQ(Effect::FindHPName("Wolf_Effc_HP_RH_out"), "HP RH");
    EXPECT_EQ(Effect::FindHPName("wolf_effc_ENV"), "");
    EXPECT_EQ(Effect::FindHPName("wolf"), "");
}

TEST(Formation, FormationPlacesStayOnWalkableGround) {
    EntityTestWorld world;
    Navigation::Install(world);
    Navigation::Add(NavMeshData::Build({{{0, 0, 0}, {30, 0, 0}, {30, 0, 40}, {0, 0, 40}}, {0, 2, 1, 0, 3, 2}}));
    Creature& hero = world.Create(TYPE_MONSTER);
    Register<ActorFormation>("ActorSystem.ActorFormation");
    auto& formation = hero.sceneObject().AddComponent<ActorFormation>();
    formation.AddPoint(0, 2, 1);
    hero.SetTargetDir(90);
    const std::vector<FormationUnit>& units = formation.CapturePosition({20, 0, 20});
    ASSERT_EQ(units.size(), 1u);
    EXPECT_EQ(units[0].mOwner, 0);
    EXPECT_EQ(units[0].mType, 1);
    const Vec3 place = units[0].mPosition;
    EXPECT_LT(Distance(place, {22, 0, 20}), 0.2f);
    formation.CapturePosition({40, 0, 20});
    EXPECT_EQ(units[0].mOwner, -1);
    EXPECT_EQ(units[0].mPosition, place) << "a unit without valid ground must keep its last place";
    Navigation::Clear();
}

}  // namespace
}  // namespace client
