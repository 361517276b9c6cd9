// Action graphs that play effects and stop them.
#include "client/render/grass/ForceMapRenderer.h"
#include "client/scene/camera/CameraTypes.h"
#include "client/scene/camera/CineMapCamera.h"
#include "client/steps/Steps.h"
#include "engine/animation/Animator.h"
#include "engine/render/Render.h"
#include "tests/entity/SkillWorld.h"

namespace client {
namespace {

struct EffectStepsTest : testing::Test {
    WithGraphs<WithEntities<EffectWorld>> world;
    Creature& hero = world.Create();

    EffectStepsTest() { world.AddEffect(7, world.AddTemplate<ParticleSystemLoopController>("spark")); }
    int Playing() {
        world.Frames(3, 0.2f);  // Effects that have ended are removed within these frames.
        return world.effects->EffectObjectCount();
    }
};

TEST_F(EffectStepsTest, EffectLastsAsLongAsItsNodeSays) {
    world.Run(R"({"PlayEffectOnPosition": {"EffectID": 7, "Position": [3, 0, 4], "DelayRemoveTime": 1}})", &hero);
    EXPECT_EQ(world.Tick(), ActionStatus::Running);
    ASSERT_EQ(world.effects->EffectObjectCount(), 1);
    EXPECT_EQ(world.Tick(0.5f), ActionStatus::Running);
    EXPECT_EQ(world.Tick(0.6f), ActionStatus::Success);
    EXPECT_EQ(Playing(), 0);
}

TEST_F(EffectStepsTest, LaterNodeStopsTheEffect) {
    world.Run(R"({"Sequence": [
        {"PlayEffectOnPosition": {"EffectID": 7, "EffectHandle": "#EFFECT_HANDLE"}},
        {"Wait": {"waitTime": 0.5}},
        {"StopEffect": {"EffectHandle": "#EFFECT_HANDLE", "DestroyEffect": true}}]})",
              &hero);
    world.Tick();
    EXPECT_EQ(Playing(), 1);
    for (int i = 0; i < 5; ++i) world.Tick(0.3f);
    EXPECT_EQ(Playing(), 0);
}

TEST_F(EffectStepsTest, EffectEndsWithItsGraph) {
    world.Run(R"({"Parallel": [{"PlayEffectOnPosition": {"EffectID": 7, "RemoveWhenComplete": true}},
                               {"PlayEffectOnPosition": {"EffectID": 7}}, {"Idle": {}}]})",
              &hero);
    world.Tick();
    EXPECT_EQ(Playing(), 2);
    world.runner->Disable();
    EXPECT_EQ(Playing(), 1);
}

// Effects play on the player, on an object of the scene, and on an object found by its name.
TEST(EffectPlacesTest, EffectsAppearWhereTheirNodesSay) {
    SkillWorld world;
    world.AddEffect(7, world.AddTemplate<ParticleSystemLoopController>("spark"));
    Creature& hero = *world.fighter;
    auto play = [&](const std::string& graph) {
        world.Run(graph, &hero);
        world.runner->SetSharedVariable(G_INPUT_VALUE0, Ref<SceneObject>(&hero.sceneObject()));
        world.runner->OnUpdate();
        const int handle = world.runner->GetSharedVariable<int>(N_EFFECT_HANDLE);
        EffectObjectBase* effect = world.effects->FindEffect(handle);
        EXPECT_TRUE(effect) << graph;
        return effect ? effect->transform().position() - hero.GetPosition3D() : Vec3::zero;
    };
    EXPECT_EQ(
        play(R"({"PlayEffectOnGameObject": {"EffectID": 7, "EffectHandle": "#EFFECT_HANDLE", "Position": [0, 2, 0],
                                                  "EffectLODLevel": 0, "InputGameObject": "#INPUT_VALUE0"}})"),
        Vec3(0, 2, 0));
    EXPECT_EQ(play(R"({"PlayEffectOnSelfActor": {"EffectID": 7, "EffectHandle": "#EFFECT_HANDLE", "Position": [0, 1, 0],
                                                 "IsPositionOnly": true, "EffectGUID": "aura",
                                                 "EffectGUIDAccessor": "Set"}})"),
              Vec3(0, 1, 0));
    const int aura = world.runner->GetSharedVariable<int>(N_EFFECT_HANDLE);
    play(R"({"PlayEffectOnSelfActor": {"EffectHandle": "#EFFECT_HANDLE", "IsPositionOnly": true, "EffectGUID": "aura",
                                       "EffectGUIDAccessor": "Get"}})");
    EXPECT_EQ(world.runner->GetSharedVariable<int>(N_EFFECT_HANDLE), aura) << "the node finds the same effect";
    play(R"({"PlayEffectBase": {"EffectID": 7, "EffectHandle": "#EFFECT_HANDLE", "EffectLODLevel": 0}})");

    NullDevice device;
    InstallRender(world, device);
    RegisterSceneCameraTypes();
    SceneDefault::DeclareNames();
    SceneObject& root = SceneObject::Create("root");
    root.AddComponent<CameraBrain>();
    const Camera& eye = SceneObject::Create("eye", &root.transform()).AddComponent<Camera>();
    root.AddComponent<CineMapCamera>();
    AssetBundleNameLOD::Instance().Initialize({"spark.ab", "spark-lod1.ab"});
    play(R"({"PlayEffectOnCamera": {"EffectID": 7, "EffectHandle": "#EFFECT_HANDLE"}})");
    ASSERT_EQ(eye.transform().childCount(), 1);
    EXPECT_EQ(eye.transform().children()[0]->GetComponent<EffectObject>()->assetbundleName, "spark.ab")
        << "the best variant is the default";
}

TEST(EffectPlacesTest, NodesChooseTheVariantOfTheirEffect) {
    SkillWorld world;
    world.AddEffect(7, world.AddTemplate<ParticleSystemLoopController>("spark"));
    AssetBundleNameLOD::Instance().Initialize({"spark.ab", "spark-lod1.ab", "spark-lod2.ab", "spark-lod3.ab"});
    auto bundle = [&](const char* node, const char* mode) {
        world.Run(fmt::format(R"({{"{}": {{"EffectID": 7, "EffectHandle": "#EFFECT_HANDLE"{}}}}})", node, mode),
                  world.fighter);
        world.runner->OnUpdate();
        return world.effects->FindEffect(world.runner->GetSharedVariable<int>(N_EFFECT_HANDLE))->assetbundleName;
    };
    EXPECT_EQ(bundle("PlayEffectOnPosition", ""), "spark.ab");
    EXPECT_EQ(bundle("PlayEffectOnSelfActor", R"(, "effectLODOverriderMode": "Lower")"), "spark-lod1.ab");
    EXPECT_EQ(bundle("PlayEffectOnSelfActor", R"(, "effectLODOverriderMode": "Lowest")"), "spark-lod3.ab");
    EXPECT_EQ(bundle("PlayEffectOnSelfActor", R"(, "effectLODOverriderMode": "Highest")"), "spark.ab");
}

TEST(EffectPlacesTest, EffectCanBeAnimatedAndPressGrassDown) {
    SkillWorld world;
    Animator::Install(world);
    const Strong<AnimatorController> moves = MakeAsset<AnimatorController>();
    moves->ChangeParameters() = {{"nStateID", ParameterType::Int}, {"tBreak", ParameterType::Trigger}};
    world.AddEffect(
        7, world.AddTemplate<ParticleSystemLoopController>("spark", [&](ParticleSystemLoopController& made) {
            made.sceneObject().AddComponent<Animator>([&](Animator& animator) { animator.SetController(moves.get()); });
        }));
    EffectObject* effect = world.Play(7, LifeTimeType::Loop);
    ASSERT_TRUE(effect && world.RunUntil([&] { return effect->sceneObject().GetComponentInChildren<Animator>(); }));
    auto run = [&](const char* graph) {
        world.Add("test", graph);
        world.runner->SetOwner(world.fighter);
        world.runner->SetRootAction("test");
        world.runner->SetSharedVariable(N_EFFECT_HANDLE, effect->Handle());
        world.runner->Enable();
        EXPECT_EQ(world.runner->OnUpdate(), ActionStatus::Success);
    };
    run(R"({"RunEffectAnimator": {"EffectHandle": "#EFFECT_HANDLE", "AnimationID": 4}})");
    EXPECT_EQ(effect->sceneObject().GetComponentInChildren<Animator>()->GetInteger("nStateID"), 4);

    const char* press = R"({"AddForceMapImpact": {"EffectHandle": "#EFFECT_HANDLE", "forceMapMode": "Circle",
                                                  "forceMapRadius": 3, "forceMapLifetime": 1}})";
    run(press);  // Without grass nothing happens.
    Register<ForceMapRenderer>("ForceMapRenderer");
    auto& grass = SceneObject::Create("grass").AddComponent<ForceMapRenderer>(
        [&](ForceMapRenderer& made) { made.m_Target = &world.fighter->transform(); });
    run(press);
    EXPECT_EQ(grass.forceCount(), 1);
}

}  // namespace
}  // namespace client
