// The local player's actions move the camera; those of others don't.
#include "client/actor/animation/ActorAnimPlayableBriskBehaviour.h"
#include "client/frame/config/AppDataModel_Option.h"
#include "client/frame/config/SceneDefault.h"
#include "client/scene/camera/CameraPictureEffects.h"
#include "client/scene/camera/CameraTypes.h"
#include "client/scene/camera/CineMapCamera.h"
#include "client/scene/camera/ScriptedZoom.h"
#include "client/scene/live/MapManager.h"
#include "engine/animation/Animator.h"
#include "engine/render/Render.h"
#include "engine/render/RenderTypes.h"
#include "tests/entity/ActingWorld.h"

namespace client {
namespace {

struct CameraStepsTest : testing::Test {
    NullDevice device;
    ActingWorld world;
    Creature* player = nullptr;
    VirtualCamera* view = nullptr;
    Camera* eye = nullptr;
    CineMapCamera* map = nullptr;

    CameraStepsTest() {
        InstallRender(world, device);
        Animator::Install(world);
        RegisterSceneCameraTypes();
        Register<MapManager>("MapManager");
        SceneDefault::DeclareNames();
        player = &world.Create(TYPE_MAIN_PLAYER);
        SceneObject& root = SceneObject::Create("root");
        root.AddComponent<CameraBrain>();
        eye = &SceneObject::Create("eye", &root.transform()).AddComponent<Camera>();
        view = &SceneObject::Create("behind").AddComponent<VirtualCamera>();
        view->sceneObject().AddComponent<ImpulseListener>();
        map = &root.AddComponent<CineMapCamera>([&](CineMapCamera& made) { made.defaultVcam = view; });
    }
    ActionStatus Run(const std::string& graph, Creature& creature) {
        world.Run(graph, &creature);
        return world.runner->OnUpdate();
    }
};

TEST_F(CameraStepsTest, ZoomLimitedToAKindOfCreatureLeavesOthersAlone) {
    auto zooms = [&](Creature& creature, const char* who) {
        const ActionStatus status =
            Run(fmt::format(R"({{"ZoomCamera": {{"zoom": 3, "duration": 1, "{}": true}}}})", who), creature);
        EXPECT_EQ(status, ActionStatus::Success);
        auto* zoom = view->GetComponent<CinemachineFramingTransposerDotween>();
        if (zoom) DestroyImmediate(*zoom);
        return zoom != nullptr;
    };
    EXPECT_TRUE(zooms(*player, "OnlyMainPlayer"));
    EXPECT_FALSE(zooms(world.hero, "OnlyMainPlayer"));
    Creature& pet = world.Create(TYPE_PLAYER_PET);
    EXPECT_FALSE(zooms(pet, "OnlyPlayerPet"));
    EXPECT_TRUE(zooms(world.hero, "OnlyPlayerPet"));
}

TEST_F(CameraStepsTest, HitsShakeTheCamera) {
    map->impulseSources = {&SceneObject::Create("hit").AddComponent<ImpulseSource>()};
    auto shakes = [&](const char* kind, const char* more, Creature& creature) {
        world.Frames(40, 0.05f);
        const Vec3 still = eye->transform().position();
        Run(fmt::format(R"({{"{}": {{"velocity": [0, 2, 0], "sustainTime": 0.3, "decayTime": 0.1{}}}}})", kind, more),
            creature);
        world.Frames(3);
        return Distance(eye->transform().position(), still) > 0.05f;
    };
    EXPECT_TRUE(shakes("PunchCamera", R"(, "velocityMode": "velocity")", *player));
    EXPECT_TRUE(shakes("ShakeCamera", R"(, "velocityMode": "cameraXYPlane", "velocityScale": 0)", *player));
    EXPECT_FALSE(shakes("PunchCamera", R"(, "velocityMode": "velocity", "velocityScale": 0)", *player));
    EXPECT_FALSE(shakes("PunchCamera", R"(, "velocityMode": "velocity", "onlySupportMainPlayer": true)", world.hero));
}

TEST_F(CameraStepsTest, BlurVignetteAndCameraParametersAreApplied) {
    EXPECT_EQ(Run(R"({"RadialBlurCamera": {"OnlyMainPlayer": true, "StrengthMid": 0.4}})", *player),
              ActionStatus::Success);
    ASSERT_TRUE(eye->GetComponent<RadialBlurAnimation>());
    EXPECT_EQ(eye->GetComponent<RadialBlurAnimation>()->StrengthMid, 0.4f);

    const Strong<VignetteCurve> edges = MakeAsset<VignetteCurve>();
    CameraPostProcessing& look = view->sceneObject().AddComponent<CameraPostProcessing>();
    look.profile = MakeAsset<PostProcessProfile>();
    look.profile->vignette.emplace();
    map->sceneObject().AddComponent<VignetteAnimation>([&](VignetteAnimation& made) {
        made.m_VignetteCurveArray = {edges};
        made.m_PostProcessLayer = &eye->sceneObject().AddComponent<PostProcessLayer>();
        made.m_TargetCamera = eye;
        made.m_CinemachinePostProcessing = &look;
    });
    EXPECT_EQ(Run(R"({"VignetteCamera": {"duration": 1, "OnlyMainPlayer": true}})", *player), ActionStatus::Running);
    EXPECT_TRUE(look.profile->vignette->enabled.value);
    world.runner->Disable();

    const Strong<AnimatorController> ways = MakeAsset<AnimatorController>();
    ways->ChangeParameters() = {{"ActionID", ParameterType::Int}, {"ActionTrigger", ParameterType::Trigger}};
    map->cameraOffset = &view->sceneObject().AddComponent<CameraOffset>();
    Animator& root =
        view->sceneObject().AddComponent<Animator>([&](Animator& made) { made.SetController(ways.get()); });
    Run(R"({"SetCameraParams": {"OnlyPlayer": true, "CompleteAction": "eBackToSceneDefault"}})", *player);
    EXPECT_EQ(root.GetInteger("ActionID"), 2);
    AppDataModel_Option::RegOption();
    AppDataModel::SetOption("option.SetCameraParams.globalEnabled", false);
    Run(R"({"SetCameraParams": {"OnlyPlayer": true, "CompleteAction": "eBackToStored"}})", *player);
    EXPECT_EQ(root.GetInteger("ActionID"), 2) << "scripts have switched these off";
    AppDataModel::SetOption("option.SetCameraParams.globalEnabled", true);
    EXPECT_EQ(Run(R"({"LocalRotateCamera": {"duration": 1}})", *player), ActionStatus::Success);
}

TEST_F(CameraStepsTest, ViewBlendsBackFromAnotherCamera) {
    world.Frame(0.1f);
    Camera& close = SceneObject::Create("close", &world.hero.transform()).AddComponent<Camera>();
    close.transform().SetPosition({0, 50, 0});
    const char* glide = R"({"Parallel": [{"MapCameraBlender": {"transfromPathName": "close", "blendDuration": 0.5,
        "disableCameraWhenBlend": true, "blendWhenComplete": true}}, {"Idle": {}}]})";
    EXPECT_EQ(Run(glide, world.hero), ActionStatus::Running);
    EXPECT_TRUE(close.enabled());
    world.runner->Disable();
    EXPECT_FALSE(close.enabled());
    world.Frame(0.1f);
    EXPECT_EQ(eye->transform().position(), Vec3(0, 50, 0));
    world.Frames(6, 0.1f);
    EXPECT_EQ(eye->transform().position(), Vec3::zero);
}

// When a creature appears, its own camera shows it until the graph has ended.
TEST_F(CameraStepsTest, SpawnAnimationUsesTheCreaturesOwnCamera) {
    SceneObject& rig = SceneObject::Create("rig", &world.hero.transform());
    rig.AddComponent<Camera>();
    world.hero.sceneObject().AddComponent<ActorEntryAnimationSettings>(
        [&](ActorEntryAnimationSettings& made) { made.SpawnCamera = &rig; });
    EXPECT_FALSE(rig.activeSelf());
    rig.transform().SetPosition({0, 50, 0});
    world.Frame(0.1f);

    world.Run(R"({"Sequence": [{"Wait": {"waitTime": 1}}, {"SwitchToSpawnCamera": {}},
                               {"SwitchToMapCamera": {"IsLerp": true}}]})",
              &world.hero);
    EXPECT_TRUE(rig.activeSelf());
    EXPECT_FALSE(eye->enabled());
    world.runner->Disable();
    EXPECT_FALSE(rig.activeSelf());
    EXPECT_TRUE(eye->enabled());
    world.Frame(0.1f);
    EXPECT_EQ(eye->transform().position(), rig.transform().position());
    world.Frames(11, 0.1f);
    EXPECT_EQ(eye->transform().position(), Vec3::zero);

    Run(R"({"SwitchToMapCamera": {"IsLerp": true}})", world.hero);
    world.Frame(0.1f);
    EXPECT_EQ(eye->transform().position(), Vec3::zero) << "the creature's camera hasn't been shown this time";
}

}  // namespace
}  // namespace client
