// The scene for character previews: its script functions, its stage and its light.
#include "client/actor/slots/AttachmentSlot.h"
#include "client/common/components/ScreenSnap.h"
#include "client/entity/culling/EntityCullManager.h"
#include "client/entity/player/PlayerInput.h"
#include "client/figures/stage/UIStageActor.h"
#include "client/figures/stage/templates/UIActorPlayerWaterStepControl.h"
#include "client/figures/stage/templates/UIActorStageMirrorPlane.h"
#include "client/figures/stage/templates/UIActorStageRotationRoot.h"
#include "client/figures/stage/templates/UIActorStageSettings.h"
#include "client/frame/GameFrame.h"
#include "client/render/quality/QualityTypes.h"
#include "client/render/shader/ShaderHelper.h"
#include "engine/render/effects/LineRenderer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "tests/figures/StageWorld.h"

namespace client {
namespace {

using testing::ElementsAre;

struct SceneTest : testing::Test {
    StageWorld world;
    bool LightIsOn() { return UIActorScene::GetActorLightActiveState(); }
};

// Without the scene these calls must do nothing; with it, each must work or log why it can't.
const std::vector<std::string> calls{"CreatePlayer(0, true, 0)",
                                     "CreatePlayer(1, false, 5, 0)",
                                     "ChangeModel(0, 1, 0, 0, 0)",
                                     "ChangeModel(0, 1, 5, 3, 0, 0, 0)",
                                     "ChangeModelAndPlaySkill(1, 1, 0, 0, 7)",
                                     "LoadWeapon(0, 5)",
                                     "LoadAttachment(0, 6, 3)",
                                     "ChangeBody(0, 1)",
                                     "ShowPlayer(0, true)",
                                     "ShowPlayerNotClearEff(0, true)",
                                     "VisiblePlayer(0, true)",
                                     "SwapActorPlayer(0, 1)",
                                     "SwapActorPlayer(0, 1)",
                                     "SetPlayerRotation(0, 0, 5, 0)",
                                     "SetPlayerRootRotation(0, 0, 5, 0)",
                                     "EnablePlayerRotation(0, true)",
                                     "SetPlayerRotateSpeed(0, 0)",
                                     "SetPlayerRendererLayer(0, 22)",
                                     "RunPlayerAnimator(0, 1, 0, 0)",
                                     "SetIdleID(0, 1, -1)",
                                     "SetPlayerAnimation(0, 1)",
                                     "SetPlayerAnimation(0, 'walk')",
                                     "SetPlayerPose(0, 0)",
                                     "SetAnimatorCullingMode(0, 1)",
                                     "PlayPlayerEffect(0, 'HP_RH', 1, 0, 0, 0)",
                                     "StopPlayerEffect(0, 'HP_RH')",
                                     "RemoveAllPlayerEffect(0)",
                                     "RemovePlayerRootEffect(0)",
                                     "PlayPlayerRootEffect(0, {1})",
                                     "UseSkill(0, 7, true)",
                                     "RunBehavior(0, 7)",
                                     "RemoveSkillAction(0)",
                                     "ShowTable(0, true)",
                                     "LoadTable(0, 'table.ab')",
                                     "UnloadTable(0)",
                                     "SetTableOffset(0, 1, 2, 3)",
                                     "SetTableRotation(0, 1, 2, 3)",
                                     "SetTableScale(0, 1, 2, 3)",
                                     "LoadParentNode(0, 0, '')",
                                     "SetRootLocalTransform(0, 'PlayerRoot', Vector3(), Vector3(), Vector3(1, 1, 1))",
                                     "SetLoadedCallback(function() end, function() end)",
                                     "SetPlayerLoadedCallback(0, function() end, function() end)",
                                     "SetPlayerSkillCompleteCallback(0, function() end)",
                                     "EnableFLookAnimator(true)",
                                     "GetLookAtNode()",
                                     "UIActorPlayer_GetCreatureClientID(0)",
                                     "GetCreatureID(0)",
                                     "GetUIActorPlayerWorldPosition(0)",
                                     "DefineUIActorPlayerPosition(0, Vector3())",
                                     "DefineUIActorPlayerWorldPosition(0, Vector3())",
                                     "CaculateSnapPosition(0, 3)",
                                     "DefineUIActorPlayerPositionAddSnapPosition(0, Vector3())",
                                     "SnapUIActorPlayerToScreenPos(0, 0, 3)",
                                     "SnapUIActorPlayerToScreenPos(0, anchor, 3)",
                                     "GetEffectPosByHP(0, 'HP_RH', 0)",
                                     "SetSystemIndex('Wing', 1, 0, 0, 0, 0, 1)",
                                     "ShowScene(0, 0.5, 0.5, 1)",
                                     "ShowAndResetScene(true)",
                                     "HideScene()",
                                     "EnableSceneCamera()",
                                     "SetCameraAngleX(3)",
                                     "SetCameraOffset(0, 1, 2)",
                                     "SetCameraParam(3, 0, 1, 2, 40)",
                                     "SetCameraFOV(40)",
                                     "SetCameraOrthographicSize(2)",
                                     "SetCameraProjection(false)",
                                     "SetCameraGray(true)",
                                     "SetPostProcessingProfile('night')",
                                     "EnablePostProcessingProfile(-1)",
                                     "PlayCameraEffect({1, 1})",
                                     "RemoveCameraEffect()",
                                     "ShowStage(true)",
                                     "ShowStageEffect(true)",
                                     "LoadStage('cave.ab', 'mist.ab', 3, function() end)",
                                     "LoadStageEffect('mist.ab', 3)",
                                     "UnloadStage()",
                                     "PlayStageBackgroundEffect(1, 0, 0, 0)",
                                     "RemoveStageBackgroundEffect(3)",
                                     "RemoveStageBackgroundEffect()",
                                     "SetStageOffset(1, 2, 3)",
                                     "SetStageEffectOffset(1, 2, 3)",
                                     "SetStageChildActive(0, true)",
                                     "SetChildAnimatorEnable(0, true)",
                                     "SetStageCreateRotObject(3, 1, 90)",
                                     "SetStageRotRootObjectVisible(0, 0, true)",
                                     "SetChildActive(0, true)",
                                     "SetActorLightActive(true, false)",
                                     "GetActorLightActiveState()",
                                     "SetClipPlaneOffset(0.1)",
                                     "EnableHighEffectModel(true)",
                                     "SetAllRootParam(3, Vector3())",
                                     "ResetAllRoot()",
                                     "SetAllRootActive(true)",
                                     "SetActorRootActive(true)",
                                     "SetOtherRootActive(true)",
                                     "SetTableRootActive(true)",
                                     "SetShadowLightRootActive(true)",
                                     "ChangeOther(1, 'table.ab', Vector3(), Vector3(), Vector3(1, 1, 1))",
                                     "SetOther(2, 'table.ab', Vector3(), Vector3(), Vector3(1, 1, 1))",
                                     "ShowOther(1, false)",
                                     "ClearOthers()",
                                     "SetLineRenderer({{1, 2, 3}, {4}})",
                                     "SetLineRendererByHP(0, {'HP_RH', 'HP_LH'})",
                                     "EnableLineRenderer(false)",
                                     "SetCanvasFader(0.5, 0.1, function() end)",
                                     "SetTimeController('slow')",
                                     "PlayCreateRoleAnimation(3)",
                                     "UnloadPlayerModel(0)",
                                     "UnloadPlayer(0)",
                                     "DestoryPlayers({1, 7})",
                                     "ClearPlayers()"};

TEST_F(SceneTest, NoScriptFunctionThrowsWithOrWithoutTheScene) {
    world.Add("none.ab", {{"none", "text", ""}});
    world.scripts.Run("anchor = nil");
    for (const std::string& each : calls) {
        if (each.starts_with("Snap")) continue;
        EXPECT_NO_THROW(world.scripts.Run("stage." + each)) << each;
    }
    EXPECT_FALSE(world.Eval<bool>("stage.hasInstance"));
    EXPECT_EQ(world.Eval<int>("stage.GetCreatureID(0)"), 0);
    world.TakeComplaints();
    world.Build();
    SceneObject& anchor = SceneObject::Create("anchor");
    world.scripts.Run("function Take(object) anchor = object return true end");
    world.scripts.Function("Take").Call<bool>(&anchor.transform());
    for (const std::string& each : calls) {
        EXPECT_NO_THROW(world.scripts.Run("stage." + each)) << each;
        EXPECT_THAT(world.TakeComplaints(), ElementsAre()) << each;
        world.Frame(0.02f);
        world.TakeComplaints();
    }
    EXPECT_TRUE(world.Eval<bool>("stage.hasInstance"));
    for (const char* each : {"EnableCamera(true)", "ShakeCamera(0.1, 1, 10, 90)", "SetCustomReflection(0)",
                             "EnableFLookAnimatorLook(0, true)", "SetFLookAnimatorLookParameters(0, {1, 2, 3})",
                             "SetUIActorPlayerAnimatorControllerNameTag(0, 'Born')"})
        EXPECT_NO_THROW(world.scripts.Run(fmt::format("stage.Instance:{}", each))) << each;
}

TEST_F(SceneTest, ShowingTheSceneSuspendsTheWorld) {
    world.Build();
    world.scripts.Run("stage.ShowScene(10, 1, 0, -3)");
    UIActorCamera& eye = *world.scene->actorCamera;
    EXPECT_EQ(eye.transform().localPosition(), Vec3(1, -1, -3));
    EXPECT_EQ(eye.cam->fieldOfView, 40);
    EXPECT_EQ(GameFrame::UISceneCamera(), eye.cam.get());
    EXPECT_TRUE(EntityCullManager::m_IgnoreSkillNetPacket && LightIsOn());

    world.scripts.Run("stage.Instance:ShakeCamera(0.2, 1, 10, 90)");
    world.Frame(0.1f);
    world.scripts.Run("stage.Instance:ShakeCamera(0.2, 1, 10, 90)");
    world.Frames(5, 0.1f);
    EXPECT_EQ(eye.transform().localPosition(), Vec3(1, -1, -3))
        << "the camera must return to its position after shaking";

    ASSERT_TRUE(world.RunUntil([&] { return !eye.postProcessingProfilePAK.empty(); }));
    world.scripts.Run("stage.SetPostProcessingProfile('night')");
    EXPECT_EQ(eye.postProcessVolume->profile->name(), "night");
    world.scripts.Run("stage.SetCameraGray(true)");
    EXPECT_FALSE(eye.postProcessComponent->enabled());
    world.scripts.Run("stage.EnablePostProcessingProfile(4)");
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("辉光配置索引有错误,当前索引为4,请检查辉光配置!!!"));

    world.scripts.Run("stage.HideScene()");
    EXPECT_FALSE(GameFrame::UISceneCamera() || LightIsOn());
    EXPECT_TRUE(EntityCullManager::m_IgnoreSkillNetPacket) << "must last until the world is restored";
    world.scripts.Run("stage.EnableSceneCamera()");
    EXPECT_FALSE(EntityCullManager::m_IgnoreSkillNetPacket);
}

TEST_F(SceneTest, ClosingWindowLeavesInputDisabledDuringACutScene) {
    world.Build();
    Register<PlayerInput>("Test.PlayerInput");
    SceneObject::Create("hands").AddComponent<PlayerInput>();
    const auto hears = [] { return Gestures::doubleTap.size() > 0; };
    EXPECT_TRUE(hears());
    world.scripts.Run("stage.ShowScene(0, 0.5, 0.5, 1)");
    EXPECT_FALSE(hears());
    world.scripts.Run("stage.HideScene() stage.EnableSceneCamera()");
    EXPECT_TRUE(hears());
    PlayerInput::UnSubcribe();
    world.scripts.Run("stage.ShowScene(0, 0.5, 0.5, 1) stage.HideScene() stage.EnableSceneCamera()");
    EXPECT_FALSE(hears());
}

TEST_F(SceneTest, StageLoadedAfterTheSceneWasHiddenStaysHidden) {
    world.Build();
    world.scripts.Run("stage.ShowScene(0, 0.5, 0.5, 1) stage.LoadStage('pond.ab', '', 1, nil) stage.HideScene()");
    ASSERT_TRUE(world.RunUntil([&] { return world.scene->actorStage->stageObj() != nullptr; }));
    world.Frames(3);
    EXPECT_FALSE(GameFrame::UISceneCamera()) << "the stage's camera would cover the map";

    world.scripts.Run("stage.SetActorRootActive(false) stage.CreatePlayer(0, false, 0) stage.ChangeBody(0, 1)");
    EXPECT_EQ(world.scene->actorRoot->childCount(), 1);
    ASSERT_TRUE(world.RunUntil([&] { return world.player().HasLoadBodyFinish(); }));
    for (const auto& [change, body] : {std::pair{"ChangeModel", 1}, {"ChangeBody", 2}, {"ChangeModel", 1}}) {
        world.scripts.Run(
            fmt::format("stage.{}(0, {}{})", change, body, change == std::string("ChangeModel") ? ", 0, 0, 0" : ""));
        ASSERT_TRUE(world.RunUntil([&] { return world.player().HasLoadBodyFinish(); }));
        EXPECT_EQ(world.player().bodySlot()->GetConfigID(), body);
    }
}

TEST_F(SceneTest, ClosingOneStageKeepsTheOthersCamera) {
    world.Build();
    const auto open = [](const char* name) {
        SceneObject& eye = SceneObject::Create(name);
        Camera& camera = eye.AddComponent<Camera>();
        return &eye.AddComponent<UIActorCamera>([&](UIActorCamera& made) { made.cam = &camera; });
    };
    const auto shaders = MakeAsset<ShaderLoader>();
    shaders->m_ShaderQuality.resize(3);
    ShaderHelper::Initialize(*shaders);
    ShaderHelper::SetSceneShaderDetialLevel(0);
    UIActorCamera *first = open("first"), *second = open("second");
    first->SetEnabled(false);
    EXPECT_EQ(ShaderHelper::currentQualityKeywordIndex, 2) << "previews must use the best shader quality";
    EXPECT_EQ(GameFrame::UISceneCamera(), second->cam.get())
        << "the second stage was opened before the first one closed";
    first->SetEnabled(true);
    first->SetEnabled(false);
    EXPECT_EQ(GameFrame::UISceneCamera(), second->cam.get()) << "the second stage is still open";
    second->SetEnabled(false);
    EXPECT_FALSE(GameFrame::UISceneCamera());
    EXPECT_EQ(ShaderHelper::currentQualityKeywordIndex, 0) << "the player's quality setting must be restored";
    ShaderHelper::Forget();
}

TEST_F(SceneTest, SceneCameraAndLightReturnAfterAStageWithItsOwn) {
    RegisterRenderingTypes();
    world.Build();
    world.scripts.Run("stage.ShowScene(0, 0.5, 0.5, 1)");
    SceneObject& stage = SceneObject::Create("stage", &world.scene->actorStage->transform());
    stage.AddComponent<Camera>();
    stage.AddComponent<UIActorStageSettings>([](UIActorStageSettings& made) { made.enableUIActorSceneLight = false; });
    auto& lamp = stage.AddComponent<EnvironmentRenderSettingBriskBehaviour>();
    lamp.SetEnabled(false);
    world.Frame(0.02f);
    EXPECT_FALSE(GameFrame::UISceneCamera() || LightIsOn());
    world.scripts.Run("stage.HideScene() stage.ShowScene(0, 0.5, 0.5, 1)");
    EXPECT_FALSE(GameFrame::UISceneCamera() || LightIsOn());
    EXPECT_FALSE(lamp.enabled()) << "the author had disabled this light";
    DestroyImmediate(stage);
    EXPECT_TRUE(GameFrame::UISceneCamera() && LightIsOn()) << "without them the characters would be invisible";
}

TEST_F(SceneTest, LightOfTheWorldIsRestored) {
    RegisterRenderingTypes();
    world.Build();
    RenderSettings& air = RenderSettings::active();
    air.ambientMode = AmbientMode::Flat;
    air.ambientLight = Color::green;
    const auto light = [](const Color& color) {
        auto made = MakeAsset<EnvironmentRenderSettingProfile>();
        made->sceneEnvironmentRenderSettings.ambientMode = AmbientMode::Flat;
        made->sceneEnvironmentRenderSettings.ambientLight = color;
        return made;
    };
    world.scene->environmentRenderSettingProfile = {light(Color::red)};
    for (bool stageHasItsOwn : {false, true}) {
        world.scripts.Run("stage.ShowAndResetScene(true)");
        world.scripts.Run("stage.ShowAndResetScene(true)");
        EXPECT_EQ(air.ambientLight, Color::red);
        SceneObject& stage = SceneObject::Create("stage", &world.scene->actorStage->transform());
        if (stageHasItsOwn)
            stage.AddComponent<EnvironmentRenderSettingBriskBehaviour>(
                [&](auto& made) { made.environmentRenderSettingProfile = light(Color::blue); });
        world.Frame(0.02f);
        EXPECT_EQ(air.ambientLight, stageHasItsOwn ? Color::blue : Color::red);
        world.scripts.Run("stage.HideScene()");
        EXPECT_EQ(air.ambientLight, Color::green);
        DestroyImmediate(stage);
        EXPECT_EQ(air.ambientLight, Color::green);
    }
    world.scripts.Run("stage.EnableSceneCamera()");
    Light& sun = SceneObject::Create("sun").AddComponent<Light>();
    SceneObject& cave = SceneObject::Create("cave");
    cave.AddComponent<EnvironmentRenderSettingBriskBehaviour>([&](auto& made) {
        made.environmentRenderSettingProfile = light(Color::blue);
        made.mainLight = &sun;
    });
    world.Frame(0.02f);
    EXPECT_EQ(sun.intensity, 0.6f);
    DestroyImmediate(cave);
    EXPECT_EQ(air.ambientLight, Color::green);
    EXPECT_EQ(sun.intensity, 1);
}

TEST_F(SceneTest, LastRequestedStageIsShown) {
    world.Build();
    UIActorStage& stage = *world.scene->actorStage;
    std::vector<std::string> news;
    stage.onNodeReady = [&](int kind, int key, SceneObject* placed) {
        news.push_back(fmt::format("{} {} {}", kind, key, placed ? placed->name() : ""));
    };
    stage.LoadStage("cave.ab", 1);
    stage.LoadStageEffect("mist.ab", 1);
    stage.LoadStage("pond.ab", 2);
    ASSERT_TRUE(world.RunUntil([&] { return stage.stageObj() != nullptr; }));
    world.Frames(5);
    EXPECT_THAT(news, ElementsAre("1 2 Pond(Clone)"));
    EXPECT_FALSE(LightIsOn()) << "this stage has a light of its own";
    stage.LoadStageEffect("mist.ab", 3);
    ASSERT_TRUE(world.RunUntil([&] { return news.size() == 2; }));
    EXPECT_EQ(news.back(), "2 3 ");
    stage.LoadStage("", 4);
    world.Frames(5);
    EXPECT_TRUE(stage.stageObj());
    stage.Unload();
    EXPECT_FALSE(stage.stageObj());
    EXPECT_TRUE(LightIsOn());
}

TEST_F(SceneTest, SharedLightStaysOnWhileAnyCharacterUsesIt) {
    world.Build();
    Light& lamp = *world.scene->lightRoot->sceneObject().GetComponentInChildren<Light>(true);
    world.scene->lightRoot->sceneObject().SetActive(true);
    world.scene->lightController = UIActorSceneLightController(&world.scene->lightRoot->sceneObject());
    SceneObject& a = SceneObject::Create("a");
    SceneObject& b = SceneObject::Create("b");
    UIActorScene::SetActorLightActive(false, false);
    EXPECT_FALSE(LightIsOn());
    UIActorScene::UseActorLight(a.transform(), true, LightShadows::None);
    UIActorScene::UseActorLight(b.transform(), true, LightShadows::Hard);
    UIActorScene::UseActorLight(a.transform(), false, LightShadows::None);
    EXPECT_TRUE(LightIsOn());
    EXPECT_EQ(lamp.shadows, LightShadows::Hard);
    UIActorScene::SetActorLightActive(true, false);
    UIActorScene::UseActorLight(b.transform(), false, LightShadows::None);
    EXPECT_TRUE(LightIsOn());
    EXPECT_EQ(lamp.shadows, LightShadows::Soft) << "without a user the lamp must have its own shadow setting";
    UIActorScene::UseActorLight(a.transform(), true, LightShadows::None);
    DestroyImmediate(a);
    UIActorScene::SetActorLightActive(false, false);
    EXPECT_FALSE(LightIsOn()) << "a destroyed user must not keep the light on";
    world.scripts.Run("stage.Instance.lightController:SetActorLightActive(true)");
    EXPECT_TRUE(LightIsOn());
}

TEST_F(SceneTest, StageObjectsOrbitTheirCentre) {
    auto& root = SceneObject::Create("root").AddComponent<UIActorStageRotationRoot>();
    root.transform().SetPosition({5, 0, 0});
    root.prefabs = {&SceneObject::Create("orb")};
    root.CreateRotObject(7, 2, 90);
    auto orbs = root.sceneObject().GetComponentsInChildren<UIActorStageRotationFowllow>(true);
    ASSERT_EQ(orbs.size(), 7u);
    EXPECT_EQ(orbs[6]->angle, 306) << "angles must be whole degrees";
    EXPECT_NEAR(orbs[0]->transform().localPosition().z, 2, 0.001f);
    root.CreateRotObject(2, 2, 90);
    EXPECT_TRUE(orbs[1]->sceneObject().activeSelf() && !orbs[2]->sceneObject().activeSelf());
    world.Frame(1);
    EXPECT_NEAR(orbs[0]->transform().position().x, 6, 0.001f)
        << "expected a quarter of the circle, 1 m from the centre";
    root.VisibleObject(1, 0, false);
    root.VisibleObject(1, 3, false);
    EXPECT_FALSE(orbs[1]->sceneObject().activeSelf());
    root.CreateRotObject(0, 1, 90);
    EXPECT_FALSE(orbs[0]->sceneObject().activeSelf());
}

TEST_F(SceneTest, WaterDistortionGrowsAndShrinks) {
    world.Build();
    const Strong<Material> ring = MakeAsset<Material>(nullptr);
    ring->SetFloat("_Step", 30);
    SceneObject& object = SceneObject::Create("ring", &world.scene->transform());
    auto& water = object.AddComponent<UIActorPlayerWaterStepControl>([&](auto& made) {
        made.m_TargetMaterial = ring;
        made.m_DistortionScalePropName = "_Step";
        made.m_ScaleSpeed = 100;
    });
    EXPECT_EQ(world.scene->waterStepControl(), &water);
    water.ScaleDistortion(true);
    world.Frame(0.1f);
    EXPECT_GT(ring->GetFloat("_Step"), 9);
    EXPECT_LT(ring->GetFloat("_Step"), 30);
    world.Frames(5, 0.1f);
    EXPECT_EQ(ring->GetFloat("_Step"), 30);
    water.ScaleDistortion(false);
    world.Frames(9, 0.1f);
    EXPECT_EQ(ring->GetFloat("_Step"), 0);
    DestroyImmediate(object);
    EXPECT_EQ(ring->GetFloat("_Step"), 30) << "the shared material must be restored";
    EXPECT_FALSE(world.scene->waterStepControl());
}

TEST_F(SceneTest, StageMirrorsFindTheirCamera) {
    world.Build();
    Register<R4OGlassPlaneReflectionCamera>("R4OSupport.R4OGlassPlaneReflectionCamera");
    SceneObject& pond = SceneObject::Create("pond", &world.scene->transform());
    auto& glass = SceneObject::Create("mirror", &pond.transform()).AddComponent<MeshRenderer>();
    glass.SetMesh(&Mesh::cube());
    auto& reflected = SceneObject::Create("reflected").AddComponent<Camera>();
    auto& mirror = glass.sceneObject().AddComponent<MirrorReflection>([&](MirrorReflection& made) {
        made.m_ReflectionCamera = &reflected;
        made.m_GlassPlanes = {Ref<Renderer>(&glass)};
    });
    mirror.sceneObject().SetActive(false);
    auto& night = SceneObject::Create("night", &pond.transform()).AddComponent<UIActorSceneRuntimeBackgroundSetting>();
    night.m_NameTag = "night sky";
    night.m_TargetCamera = &night.sceneObject().AddComponent<Camera>();
    night.transform().SetPosition({0, 0, -5});
    auto& plane = pond.AddComponent<UIActorStageMirrorPlane>([&](auto& made) {
        made.m_TargetMirror = &mirror;
        made.m_NameTag = "^night";
    });
    world.Frame(0.02f);
    EXPECT_EQ(mirror.m_TargetCamera.get(), world.scene->GetUIActorCamera());
    EXPECT_TRUE(mirror.sceneObject().activeSelf());
    plane.m_CameraDetectMode = UIActorStageMirrorPlane::CameraDetectMode::UIActorSceneRuntimeBackgroundCamera;
    world.Frame(0.02f);
    EXPECT_EQ(mirror.m_TargetCamera, night.m_TargetCamera);
    EXPECT_TRUE(reflected.enabled());
    night.m_TargetCamera->SetEnabled(false);
    SceneObject::Create("map's eye").AddComponent<Camera>().transform().SetPosition({0, 0, -9});
    world.Frame(0.02f);
    EXPECT_FALSE(reflected.enabled()) << "other cameras don't matter";
    pond.transform().SetParent(nullptr);
    world.Frame(0.02f);
    EXPECT_FALSE(mirror.sceneObject().activeSelf()) << "without the scene there must be no mirror";
}

TEST_F(SceneTest, LineFollowsTheAttachedEffects) {
    world.Build();
    UIActorPlayer& player = world.scene->FindOrCreatePlayer(0);
    player.ChangeModel(1, 0, 0, 0);
    ASSERT_TRUE(world.RunUntil([&] { return player.HasLoadBodyFinish(); }));
    world.scripts.Run(
        "stage.PlayPlayerEffect(0, 'HP_RH', 1, 0, 1, 0)  stage.SetLineRendererByHP(0, {'HP_RH', 'HP_LH'})");
    const LineRenderer& line = *world.scene->lineRenderer;
    EXPECT_THAT(line.positions(), ElementsAre(Vec3(0, 1, 0), Vec3()));
    player.transform().SetPosition({4, 0, 0});
    world.Frame(0.02f);
    EXPECT_THAT(line.positions(), ElementsAre(Vec3(4, 1, 0), Vec3()));
}

TEST_F(SceneTest, OtherObjectsArePlacedBesideTheCharacters) {
    world.Build();
    UIActorScene& scene = *world.scene;
    const auto there = [&](const char* name) {
        const Transform* thing = scene.otherRoot->Find("UIOther3")->Find(name);
        return thing && thing->sceneObject().activeInHierarchy();
    };
    scene.SetOther(3, "table.ab", {1, 2, 3}, {0, 90, 0}, {2, 2, 2});
    ASSERT_TRUE(world.RunUntil([&] { return there("Table(Clone)"); }));
    EXPECT_EQ(scene.otherRoot->Find("UIOther3/Table(Clone)")->position(), Vec3(1, 2, 3));
    scene.SetOther(3, "missing.ab", {}, {}, Vec3::one);
    world.Frames(30);
    EXPECT_FALSE(there("Table(Clone)"));
    scene.SetOther(3, "missing.ab", {}, {}, Vec3::one);
    EXPECT_FALSE(there("Table(Clone)")) << "this object has another name";
    scene.SetOther(3, "table.ab", {}, {}, Vec3::one);
    EXPECT_TRUE(there("Table(Clone)"));
    scene.ClearOthers();
    world.Frame(0.02f);
    EXPECT_EQ(scene.otherRoot->childCount(), 0);
    world.TakeComplaints();

    std::vector<int> told;
    scene.SetCanvasFader(0, 0.5f, [&] { told.push_back(1); });
    scene.SetCanvasFader(1, 0.1f, [&] { told.push_back(2); });
    world.Frames(10, 0.1f);
    EXPECT_THAT(told, ElementsAre(1, 2));
    EXPECT_TRUE(scene.canvasFader->blocksRaycasts && scene.canvasFader->GetComponent<Canvas>()->enabled());
}

TEST_F(SceneTest, SingleStageActorIsCreatedAndReplaced) {
    world.Build();
    auto& one = SceneObject::Create("one").AddComponent<UIStageActor>();
    one.Init(3, &one.transform(), nullptr, 1, {1, 0, 0}, 2, 0, {});
    one.CreatActor();
    ASSERT_TRUE(one.actor());
    EXPECT_EQ(one.actor()->name(), "ActorTransform_3");
    ASSERT_TRUE(world.RunUntil([&] { return one.actor()->IsBodyReady(); }));
    EXPECT_EQ(one.actor()->transform().localPosition(), Vec3(1, 0, 0));
    EXPECT_EQ(one.actor()->transform().localScale(), Vec3(2, 2, 2));
    one.RefreshData(-1, 1, 0);
    EXPECT_FALSE(one.actor());
    one.RefreshData(2, 1, 0);
    EXPECT_TRUE(one.actor());
    EXPECT_EQ(one.CheckActor(one.sceneObject().instanceId()), 3);
    EXPECT_EQ(one.CheckActor(0), -1);
}

}  // namespace
}  // namespace client
