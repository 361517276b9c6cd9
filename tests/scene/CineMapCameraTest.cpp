#include "client/scene/camera/CineMapCamera.h"

#include "client/frame/GameFrame.h"
#include "client/frame/config/OptionInterface.h"
#include "client/frame/config/SceneDefault.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "client/render/R4OSystem.h"
#include "client/render/shader/ShaderHelper.h"
#include "client/render/shadow/ShadowMgr.h"
#include "client/scene/SceneTypes.h"
#include "client/scene/camera/CameraDampingCurve.h"
#include "client/scene/camera/CameraPictureEffects.h"
#include "client/scene/camera/CameraTypes.h"
#include "client/scene/camera/ScriptedZoom.h"
#include "client/scene/camera/SeeThrough.h"
#include "client/scene/camera/SwitchScene.h"
#include "client/scene/camera/WallGuard.h"
#include "client/scene/live/MapManager.h"
#include "engine/core/SceneObject.h"
#include "engine/input/InputTrack.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Platform.h"
#include "engine/render/Material.h"
#include "engine/render/Render.h"
#include "engine/render/RenderTypes.h"
#include "tests/engine/core/TestWorld.h"
#include "tests/engine/input/Hands.h"

namespace client {
namespace {

// A hero, and the map's camera behind him.
struct CineMapCameraTest : testing::Test {
    NullDevice device;
    TestWorld world;
    Hands hands;
    Transform& hero = SceneObject::Create("hero").transform();
    CineMapCamera* map = nullptr;
    Camera* eye = nullptr;
    FramingFollower* follower = nullptr;
    OrbitAim* orbit = nullptr;

    CineMapCameraTest() {
        InstallRender(world, device);
        Input::Install(world);
        RegisterSceneCameraTypes();
        SceneDefault::DeclareNames();
        SceneObject& behind = SceneObject::Create("behind");
        follower = &behind.AddComponent<FramingFollower>();
        follower->SetDamping(Vec3::zero);
        orbit = &behind.AddComponent<OrbitAim>();
        orbit->vertical.value = 0;
        behind.AddComponent<ImpulseListener>();
        VirtualCamera& view = behind.AddComponent<VirtualCamera>();
        SceneObject& root = SceneObject::Create("root");
        root.AddComponent<CameraBrain>().defaultBlend.style = BlendStyle::Cut;
        SceneObject& child = SceneObject::Create("eye");
        child.transform().SetParent(&root.transform());
        eye = &child.AddComponent<Camera>();
        map = &root.AddComponent<CineMapCamera>([&](CineMapCamera& made) { made.defaultVcam = &view; });
        map->SetFollowTarget(&hero);
    }
    ~CineMapCameraTest() { CineMapCamera::OnQualityChange(false); }
    float Away() const { return Distance(eye->transform().position(), hero.position()); }
};

using testing::HasSubstr;

TEST_F(CineMapCameraTest, CameraStateWithTheLowestPriorityDecides) {
    CameraStateModule& states = MapCameraLocator::mapCameraStateModule();
    std::vector<bool> told;
    states.onCameraEnableChanged = [&](bool on) { told.push_back(on); };
    states.Push(CameraStateType::CutScene, false);
    EXPECT_FALSE(eye->enabled());
    states.Push(CameraStateType::CutScene, true);
    EXPECT_TRUE(eye->enabled()) << "a state that is pushed again takes the new flag";
    states.Push(CameraStateType::BlurScreen, 7, true);
    states.Push("mine", 50, false);
    EXPECT_FALSE(eye->enabled());
    states.Push("mine", 150, false);
    EXPECT_TRUE(eye->enabled()) << "a priority of 150 no longer beats the cut-scene";
    states.Pop(CameraStateType::CutScene);
    EXPECT_FALSE(eye->enabled());
    states.Pop("mine");
    states.Pop(CameraStateType::BlurScreen, "7");
    states.Pop("Active");
    EXPECT_TRUE(eye->enabled()) << "the state \"Active\" can't be removed";
    EXPECT_THAT(told, testing::ElementsAre(false, true, false, true, false, true)) << "only real changes are reported";

    Claim<bool> story;
    states.Push(CameraStateType::Loading, false);
    ClaimSwitch(story, *eye, false);
    states.Pop(CameraStateType::Loading);
    story.End();
    EXPECT_TRUE(eye->enabled());
    EXPECT_TRUE(told.back()) << "what pauses with the camera resumes with it";
}

TEST_F(CineMapCameraTest, LatestCameraStateDecidesAmongEqualPriorities) {
    CameraStateModule& states = MapCameraLocator::mapCameraStateModule();
    states.Push(CameraStateType::CutScene, false);
    states.Push("shop", 100, true);
    EXPECT_TRUE(eye->enabled());
    states.Push("map", 100, false);
    EXPECT_FALSE(eye->enabled());
    states.Push("shop", 100, true);
    EXPECT_FALSE(eye->enabled()) << "a state that is pushed again keeps its place";
    states.Pop("map");
    EXPECT_TRUE(eye->enabled());
}

TEST_F(CineMapCameraTest, PushingAStateToAMissingCameraLogsAnError) {
    CameraStateModule none(nullptr);
    none.Pop(CameraStateType::FromLua);
    EXPECT_THAT(world.TakeComplaints(), testing::IsEmpty());
    none.Push(CameraStateType::FromLua, false);
    EXPECT_THAT(world.TakeComplaints(), testing::ElementsAre("Missing Camera"));
}

TEST_F(CineMapCameraTest, IncompleteTableOfCameraStatesIsRefused) {
    EXPECT_FALSE(CameraState::SetPreDefines({{CameraStateType::Active, "", 1, true}}));
    EXPECT_THAT(world.TakeComplaints(), testing::ElementsAre(HasSubstr("lacks a kind")));
    EXPECT_EQ(CameraState::GetCameraState(CameraStateType::CutScene).priority, 100);
    EXPECT_EQ(CameraState::GetID(CameraStateType::BlurScreen, "-7"), "BlurScreen_-7");
}

TEST_F(CineMapCameraTest, CameraFollowsTheHeroAndJumpsAfterATeleport) {
    world.Frames(2);
    EXPECT_NEAR(Away(), 10, 0.01f);
    follower->SetDamping(Vec3::one);
    CineMapCamera* second = &SceneObject::Create("second").AddComponent<CineMapCamera>();
    EXPECT_FALSE(second->sceneObject().activeSelf());
    EXPECT_THAT(world.TakeComplaints(), testing::ElementsAre("场景镜头只能有一个,请删除second"));
    hero.SetPosition({100, 0, 0});
    world.Frame(0.02f);
    EXPECT_GT(Away(), 50) << "the camera glides at first";
    map->ResetCameraPositionNow();
    world.Frame(0.02f);
    EXPECT_NEAR(Away(), 10, 0.01f);
}

TEST_F(CineMapCameraTest, CurveZoomStopsAtTheLimits) {
    follower->distance = 28;  // Distance and zoom together are limited to 30.
    map->DOCurveZoom(AnimationCurve::Linear(0, 0, 1, 1), 1, 5);
    world.Frames(30, 0.04f);
    EXPECT_NEAR(follower->zoom(), 2, 0.1f);
    map->DOCurveZoom(AnimationCurve::Linear(0, 0, 1, 1), 0, -3);
    world.Frames(2);
    EXPECT_NEAR(follower->zoom(), -3, 0.01f) << "a zoom of 0 seconds applies at once";
}

TEST_F(CineMapCameraTest, AttackZoomKeepsTheMountsDistance) {
    map->SetDistanceOffset(3);
    AnimationCurve there = AnimationCurve::Linear(0, 0, 0.5f, 1);
    there.keys.push_back({1, 0});
    map->DOCurveZoom(there, 1, 4);
    world.Frames(5, 0.1f);
    EXPECT_GT(Away(), 15);
    world.Frames(8, 0.1f);
    EXPECT_NEAR(Away(), 13, 0.01f);
    map->SetDistanceOffset(0);
    world.Frames(2);
    EXPECT_NEAR(Away(), 10, 0.01f);
}

TEST_F(CineMapCameraTest, OffsetsAndDampingAreRestored) {
    map->SetTrackedObjectOffset({0, 1, 0});
    map->SetTrackedObjectOffset({0, 2, 0});
    for (float height : {1.0f, 0.0f, 0.0f}) {
        map->ResetTrackedObjectOffset();
        EXPECT_EQ(follower->trackedObjectOffset.get().y, height);
    }
    Strong<CineMapCameraDampingCurveScriptableObject> curve = MakeAsset<CineMapCameraDampingCurveScriptableObject>();
    curve->m_ChangeYDamping = true;
    curve->m_YDamping = 4;
    curve->m_CameraDampingAnimationCurve = AnimationCurve::Linear(0, 0, 0.1f, 1);
    map->SetCameraDampingThenRestore(curve.get());
    world.Frames(10);
    EXPECT_EQ(follower->damping(), Vec3(0, 4, 0));
    map->ResetCameraPositionNow();
    world.Frames(2);
    EXPECT_EQ(follower->damping(), Vec3::zero) << "as the template has it";
    curve->m_CameraDampingAnimationCurve = {};
    curve->m_CameraDampingAnimationTimeLength = -1;
    map->SetCameraDampingThenRestore(curve.get());
    EXPECT_FALSE(curve->isEnable());
}

TEST_F(CineMapCameraTest, DampingDependsOnTheCamerasSpeedAtAnyFrameRate) {
    follower->SetDamping(Vec3::one);
    auto& scale = map->sceneObject().AddComponent<CinemachineFramingTransposerDistanceDamping>();
    scale.m_DistanceDampingCurve = AnimationCurve::Linear(0, 1, 1, 0);
    scale.m_DistanceDampingCurveScale = 0.2f;
    for (int i = 0; i < 400; ++i) {
        const float seconds = i % 2 ? 1 / 30.0f : 1 / 120.0f;
        hero.SetPosition(hero.position() + Vec3::right * (6 * seconds));
        world.Frame(seconds);
        if (i > 300) ASSERT_NEAR(follower->damping().x, 0.75f, 0.05f) << "the camera moves at 6 metres per second";
    }
}

// He stands with his face to the camera, and turns round within a moment.
TEST_F(CineMapCameraTest, ViewTurnsSmoothlyBehindAHeroWhoBeginsToWalk) {
    world.Frames(100, 0.02f);
    const float goal = 60;
    float heading = 200, before = 0, speed = 0;
    const auto turn = [&] {
        hero.SetEulerAngles({0, heading = MoveTowards(heading, goal, 10), 0});
        world.Frame(0.02f);
        const float now = DeltaAngle(0, orbit->horizontal.value), change = (now - std::exchange(before, now)) / 0.02f;
        EXPECT_GE(change, 0) << "must not turn the wrong way first";
        EXPECT_LT(std::abs(change - std::exchange(speed, change)), 20) << "must not jerk";
    };
    map->AutoWalkCamera(true, 1);
    for (int i = 0; i < 70; ++i) turn();
    EXPECT_GT(before, 10);
    map->AutoWalkCamera(false, 1);
    for (int i = 0; i < 100; ++i) turn();
    EXPECT_LT(speed, 0.1f);
    map->AutoWalkCamera(true, 1);
    for (int i = 0; i < 250; ++i) turn();
    EXPECT_NEAR(before, goal, 1);
}

TEST_F(CineMapCameraTest, ViewStaysInADirectionThatWasJustSet) {
    for (const bool walks : {true, false}) {  // the view also turns on for a moment after the walk
        hero.SetEulerAngles({0, walks ? 60.0f : 170.0f, 0});
        map->AutoWalkCamera(true, 1);
        world.Frames(100, 0.02f);
        map->AutoWalkCamera(walks, 1);
        map->SetXAxisValue(-100);
        world.Frames(25, 0.02f);
        EXPECT_EQ(orbit->horizontal.value, -100) << walks;
    }
}

TEST_F(CineMapCameraTest, CameraRecentresOnlyTheRequestedAxisUntilAllLocksEnd) {
    map->AutoWalkCamera(true, 1);
    EXPECT_TRUE(orbit->horizontal.recentring.enabled);
    EXPECT_FALSE(orbit->vertical.recentring.enabled);
    const auto lock = [] { return &SceneObject::Create("lock").AddComponent<CinemachineSetLockRecenteringState>(); };
    MapCameraLocator::SetMapCamera(nullptr);
    auto *first = lock(), *second = lock();
    MapCameraLocator::SetMapCamera(map);  // In a scene's file, the camera may come after the locks.
    world.Frame(0.02f);
    first->SetEnabled(false);
    map->AutoWalkCamera(false, 0);
    EXPECT_TRUE(orbit->horizontal.recentring.enabled) << "one lock still holds";
    second->SetEnabled(false);
    OrbitAim& other = SceneObject::Create("other").AddComponent<OrbitAim>();
    map->SetPov(&other);
    EXPECT_TRUE(other.horizontal.recentring.enabled) << "the next camera takes over the recentring";
    MapCameraLocator::SetCameraAxisValue(0, 30);
    MapCameraLocator::SetCameraXAxisValue(-1);
    EXPECT_EQ(other.horizontal.value, 0);
    EXPECT_EQ(other.vertical.value, 30);
}

TEST_F(CineMapCameraTest, ViewBlendsFromACutSceneBackToTheMap) {
    world.Frame(0.1f);
    const Vec3 behind = eye->transform().position();
    Transform& cutScene = SceneObject::Create("cut-scene").transform();
    cutScene.SetPosition({0, 50, 0});
    cutScene.SetEulerAngles({30, 160, 0});
    cutScene.sceneObject().AddComponent<Camera>().fieldOfView = 20;
    for (int time = 0; time < 2; ++time) {
        map->StartBlend(cutScene, 0.5f, 0);
        world.Frame(0.1f);
        EXPECT_EQ(eye->transform().position(), cutScene.position());
        EXPECT_NEAR(eye->fieldOfView, 20, 0.01f);
        world.Frame(0.1f);
        const float left = Distance(eye->transform().position(), behind) / Distance(cutScene.position(), behind);
        EXPECT_NEAR(left, 0.64f, 0.01f);
        world.Frames(5, 0.1f);
        EXPECT_LT(Distance(eye->transform().position(), behind), 0.01f);
        EXPECT_EQ(orbit->horizontal.value, 0) << "the camera must keep the direction that the player has chosen";
    }
    EXPECT_EQ(map->defaultVcam->priority(), 0);
    map->StartBlend(cutScene, 0.5f, 0);
    map->StartBlend(cutScene, 0, 0);
    world.Frame(0.1f);
    EXPECT_LT(Distance(eye->transform().position(), behind), 0.01f) << "a blend of 0 seconds is a cut";
}

TEST_F(CineMapCameraTest, ViewDoesNotReturnToTheCameraOfAnEarlierCutScene) {
    Transform& entrance = SceneObject::Create("entrance").transform();
    entrance.SetPosition({30, 0, 0});
    VirtualCamera& film = SceneObject::Create("film").AddComponent<VirtualCamera>();  // remains after the cut-scene
    film.transform().SetPosition({0, 50, 0});
    for (int time = 0; time < 2; ++time) {
        film.SetPriority(100);
        world.Frame(0.1f);
        for (const Transform* from : {&film.transform(), &entrance}) {
            map->StartBlend(*from, 0.1f, 0);
            world.Frames(3, 0.1f);
            EXPECT_NEAR(Away(), 10, 0.01f) << from->name();
        }
    }
}

TEST_F(CineMapCameraTest, ViewReturnsToTheCameraOfThePlaceAfterACutScene) {
    VirtualCamera& place = SceneObject::Create("place").AddComponent<VirtualCamera>();  // as important as the map's
    place.transform().SetPosition({0, 20, 0});
    VirtualCamera& film = SceneObject::Create("film").AddComponent<VirtualCamera>();
    film.SetPriority(100);
    RegisterSceneTypes();
    auto& info = SceneObject::Create("info").AddComponent<MapResInfo>();
    info.virtualCameraArray = {&place};
    MapManager::Instance().SetMapResInfo(&info);
    Transform& plain = SceneObject::Create("a camera that is not virtual").transform();
    world.Frame(0.1f);
    for (const Transform* from : {&film.transform(), &plain, &plain}) {
        map->StartBlend(*from, 0.1f, 0);
        world.Frames(3, 0.1f);
        EXPECT_EQ(eye->transform().position(), place.transform().position()) << from->name();
    }
}

TEST_F(CineMapCameraTest, HitsShakeTheCameraFromANamedSource) {
    map->GenerateImpulse("", Vec3::up);  // Without impulse sources nothing shakes.
    map->impulseSources = {&SceneObject::Create("hit").AddComponent<ImpulseSource>(),
                           &SceneObject::Create("quake").AddComponent<ImpulseSource>()};
    EXPECT_EQ(map->GetSource("quake")->name(), "quake");
    EXPECT_EQ(map->GetSource("unknown")->name(), "hit");
    map->ResetCameraPositionNow();
    world.Frames(3);
    const Vec3 still = eye->transform().position();
    map->GenerateImpulse("quake", hero.position(), Vec3::up * 2, 0, 0.3f, 0.1f);
    world.Frames(3);
    EXPECT_GT(Distance(eye->transform().position(), still), 0.1f);
}

TEST_F(CineMapCameraTest, PostEffectsFollowQualityTierAndCameraState) {
    const auto shaders = MakeAsset<ShaderLoader>();
    shaders->m_ShaderQuality.resize(2);
    ShaderHelper::globalShaderMinimumQuality = 0;
    ShaderHelper::Initialize(*shaders);
    PostProcessLayer& layer = eye->sceneObject().AddComponent<PostProcessLayer>();
    map->postProcessLayer = &layer;
    auto& detector = eye->sceneObject().AddComponent<ActiveVolumeDetector>();
    Register<ShadowMgr>("SceneRender.ShadowMgr");
    Register<MapManager>("SceneSystem.MapManager");
    ShadowMgr& shadows = SceneObject::Create("shadows").AddComponent<ShadowMgr>();
    CineMapCamera::OnQualityChange(true);
    EXPECT_TRUE(layer.enabled() && detector.enablePostProcessLayer);
    map->cameraStateModule().Push(CameraStateType::CutScene, false);
    EXPECT_FALSE(layer.enabled() || detector.enablePostProcessLayer);
    EXPECT_TRUE(shadows.pause());
    EXPECT_EQ(ShaderHelper::currentQualityKeywordIndex, 0) << "a cut-scene's camera shows the same map";
    MapManager::Instance().PushMapCamera(CameraStateType::Loading, false);
    EXPECT_EQ(ShaderHelper::currentQualityKeywordIndex, 1) << "what replaces the map is seen from near";
    MapManager::Instance().PopMapCamera(CameraStateType::Loading);
    EXPECT_EQ(ShaderHelper::currentQualityKeywordIndex, 0) << "the cut-scene goes on";
    CineMapCamera::OnQualityChange(false);
    Claim<bool> story;
    ClaimSwitch(story, *eye, false);
    map->cameraStateModule().Pop(CameraStateType::CutScene);
    EXPECT_FALSE(layer.enabled()) << "the tier allows no post effects";
    EXPECT_FALSE(shadows.pause());
    EXPECT_EQ(ShaderHelper::currentQualityKeywordIndex, 0);
    ShaderHelper::Forget();
}

TEST_F(CineMapCameraTest, SceneChangeEffectPlaysOnceAndEnds) {
    MapCameraLocator::mapCamera()->EnableSwitchSceneEffect();  // The camera has no such effect yet, so nothing happens.
    auto& wave = eye->sceneObject().AddComponent<SwitchSceneWithWiggle>([](SwitchSceneWithWiggle& made) {
        made.amplitudeCurve = AnimationCurve::Linear(0, 0, 1, 0.1f);
        made.speedCurve = AnimationCurve::Constant(0, 1, 3);
    });
    EXPECT_FALSE(wave.enabled());
    wave.EnableEffect();
    world.Frames(2, 0.25f);
    EXPECT_NEAR(wave.amplitude, 0.05f, 1e-4f);
    wave.EnableEffect();
    EXPECT_EQ(wave.amplitude, 0) << "the effect starts again from the beginning";
    world.Frames(4, 0.25f);
    EXPECT_TRUE(wave.enabled());
    world.Frame(0.25f);
    EXPECT_FALSE(wave.enabled());
}

TEST_F(CineMapCameraTest, DoubleCameraModeDrawsActorsSeparately) {
    const int all = eye->cullingMask;
    eye->clearFlags = CameraClearFlags::Skybox;
    map->EnableDoubleCameraMode(true, Color::black);
    EXPECT_EQ(eye->cullingMask & map->FrontCamera->cullingMask, 0);
    map->OpenBackCamera(false);
    EXPECT_FALSE(eye->enabled());
    map->EnableDoubleCameraMode(false, Color::black);
    EXPECT_TRUE(eye->enabled());
    EXPECT_EQ(eye->cullingMask, all);
    EXPECT_EQ(eye->clearFlags, CameraClearFlags::Skybox);
}

TEST_F(CineMapCameraTest, RadialBlurGrowsHoldsAndFades) {
    OptionInterface::CameraEffects_SupportRadialBlur = false;
    RadialBlurAnimation& blur = eye->sceneObject().AddComponent<RadialBlurAnimation>();
    blur.Startup();
    EXPECT_FALSE(blur.enabled());
    OptionInterface::CameraEffects_SupportRadialBlur = true;
    blur.Startup();
    RadialBlurEffect& effect = *eye->GetComponent<RadialBlurEffect>();
    world.Frames(25, 0.05f);
    EXPECT_NEAR(effect.strength, 0.1f, 0.01f);
    world.Frames(30, 0.05f);
    EXPECT_LT(effect.strength, 0.07f);
    world.Frames(15, 0.05f);
    EXPECT_FALSE(effect.enabled() || blur.enabled());
}

TEST_F(CineMapCameraTest, AttackBlurRestoresTheCamerasOwnBlur) {
    auto& own = eye->sceneObject().AddComponent<RadialBlurEffect>();
    own.strength = 0.3f;
    RadialBlurAnimation& blur = RadialBlurAnimation::On(eye->sceneObject());
    EXPECT_TRUE(own.enabled());
    blur.Startup();
    world.Frames(25, 0.05f);
    EXPECT_NEAR(own.strength, 0.1f, 0.01f);
    own.SetEnabled(false);  // A cut-scene that ends meanwhile disables its blur.
    EXPECT_TRUE(own.enabled());
    world.Frames(60, 0.05f);
    EXPECT_FALSE(own.enabled());
    EXPECT_EQ(own.strength, 0.3f);
}

TEST_F(CineMapCameraTest, BlurStaysOffUntilItsAnimationStarts) {
    SceneObject& lens = SceneObject::Create("lens");
    lens.SetActive(false);  // In a template, the object has both components before it becomes active.
    auto& effect = lens.AddComponent<RadialBlurEffect>();
    auto& blur = lens.AddComponent<RadialBlurAnimation>();
    lens.SetActive(true);
    EXPECT_FALSE(effect.enabled()) << "the blur must not show for a single frame";
    world.Frame(0.05f);
    blur.Startup();
    world.Frame(0.05f);
    EXPECT_TRUE(effect.enabled());
    world.Frames(70, 0.05f);
    EXPECT_FALSE(effect.enabled());
}

// ---- fingers, mouse and keys

struct CineMapCameraInputTest : CineMapCameraTest {
    using Provider = CineMapCameraInputAxisProviderBase;
    CineMapCameraInputTest() {
        Register<Gestures>("engine.Gestures");
        SceneObject::Create("gestures").AddComponent<Gestures>();
    }
    Gesture Swipe(Vec2 moved, SwipeDirection way) {
        Gesture gesture;
        gesture.deltaPosition = moved;
        gesture.swipe = way;
        return gesture;
    }
};

TEST_F(CineMapCameraInputTest, SwipeSensitivityDependsOnTheSmallerScreenSide) {
    auto& input = map->defaultVcam->sceneObject().AddComponent<CineMapCameraEasyTouchInputAxisProvider>();
    world.Frame(0.02f);
    input.SetXAxisOper(Provider::AxisOperate::Swipe);
    const float all = 0.3f * float(std::min(Render::screenWidth(), Render::screenHeight()));
    Gestures::swipe.Fire(Swipe({all * 2, 0}, SwipeDirection::Right));
    EXPECT_EQ(input.GetAxisValue(0), 60);
    Gestures::swipe.Fire(Swipe({all / 2, all}, SwipeDirection::Right));
    EXPECT_NEAR(input.GetAxisValue(0), 30, 0.01f);
    EXPECT_EQ(input.GetAxisValue(1), 0) << "a horizontal swipe doesn't tilt the camera";
    input.swipeScreenPercent = 0;
    Gestures::swipe.Fire(Swipe({}, SwipeDirection::Right));
    EXPECT_EQ(input.GetAxisValue(0), 0) << "the value must be 0, not NaN";
    Gestures::swipeEnd.Fire(Gesture());
    input.enableInput = false;
    Gestures::swipe.Fire(Swipe({all, 0}, SwipeDirection::Right));
    EXPECT_EQ(input.GetAxisValue(0), 0);
}

TEST_F(CineMapCameraInputTest, UpwardSwipeAtTheLowestTiltZoomsIn) {
    auto& input = map->defaultVcam->sceneObject().AddComponent<CineMapCameraEasyTouchInputAxisProvider>();
    world.Frame(0.02f);
    input.SetYAxisOper(Provider::AxisOperate::Swipe);
    input.SetZoomOper(Provider::ZoomOperate::Pinch);
    orbit->vertical.value = orbit->vertical.minimum;
    Gestures::swipe.Fire(Swipe({0, 100}, SwipeDirection::Up));
    EXPECT_EQ(input.GetAxisValue(1), 0) << "the camera doesn't tilt any further";
    world.Frames(3);
    EXPECT_LT(follower->distance, 10);
    Gestures::swipeEnd.Fire(Gesture());
    const float distance = follower->distance;
    world.Frames(3);
    EXPECT_EQ(follower->distance, distance);
}

TEST_F(CineMapCameraInputTest, RestingFingersAfterAPinchDoNotZoom) {
    auto& input = map->defaultVcam->sceneObject().AddComponent<CineMapCameraEasyTouchInputAxisProvider>();
    world.Frame(0.02f);
    input.SetZoomOper(Provider::ZoomOperate::Pinch);
    const float before = follower->distance;
    Gesture gesture;
    gesture.fingerCount = 2;
    gesture.deltaPinch = 40;
    Gestures::pinch.Fire(gesture);
    world.Frame(0.02f);
    const float zoomed = follower->distance;
    EXPECT_LT(zoomed, before);
    world.Frames(20);
    EXPECT_EQ(follower->distance, zoomed);
}

// Recorded input of players, and its effect on the camera.
TEST_F(CineMapCameraInputTest, RecordedInputTurnsAndZoomsTheCamera) {
    Physics::Install(world);
    SceneObject& view = map->defaultVcam->sceneObject();
    view.AddComponent<MapCameraWallGuard>();
    auto& input = view.AddComponent<CineMapCameraEasyTouchInputAxisProvider>();
    auto heading = [&] { return eye->transform().forward(); };
    auto play = [&](PlatformKind device, const char* recorded) {
        Platform::kind = device;
        input.Start();
        Input::Play(InputTrack::Parse(recorded));
        world.Frames(20, 0.05f);
    };
    world.Frames(3);
    Vec3 before = heading();
    play(PlatformKind::WindowsPlayer, "0.1 mouse 1 down 300 200\n0.4 mouse 1 up 300 200\n");
    EXPECT_GT(Dot(before, heading()), 0.9999f) << "the way of the mouse to where its button is pressed doesn't count";
    play(PlatformKind::WindowsPlayer, "0.1 mouse 1 down 300 200\n0.12 mouse 1 move 400 200\n0.14 mouse 1 up 400 200\n");
    EXPECT_LT(Dot(before, heading()), 0.99f) << "a drag that is shorter than a frame turns";
    before = heading();
    play(PlatformKind::WindowsPlayer, "0.1 mouse 1 down 300 200\n0.2 mouse 1 move 400 200\n0.4 mouse 1 up 400 200\n");
    EXPECT_LT(Dot(before, heading()), 0.99f) << "the right button turns";
    play(PlatformKind::WindowsPlayer, "0.1 scroll 0 2\n");
    EXPECT_NEAR(Away(), 8, 0.1f) << "the wheel comes nearer";

    before = heading();
    play(PlatformKind::Android,
         "0.1 touch 0 down 300 200\n0.2 touch 0 move 340 200\n0.3 touch 0 move 380 200\n0.8 touch 0 up 380 200\n");
    EXPECT_LT(Dot(before, heading()), 0.99f) << "a finger turns, too";
    EXPECT_GT(Dot(before, heading()), 0.9f) << "but not while it rests";
    play(PlatformKind::Android,
         "0.1 touch 0 down 300 200\n0.1 touch 1 down 340 200\n0.2 touch 1 move 380 200\n0.3 touch 1 move 420 200\n"
         "0.4 touch 0 up 300 200\n0.4 touch 1 up 420 200\n");
    EXPECT_LT(Away(), 7.9f) << "two fingers that part come nearer";
    Platform::kind = PlatformKind::WindowsPlayer;

    const float free = Away();
    for (int layer : {SceneDefault::LAYER_WALL, SceneDefault::LAYER_NAV}) {
        SceneObject& wall = SceneObject::Create("wall or hill");
        wall.SetLayer(layer);
        wall.transform().SetPosition(hero.position() - heading() * 3);
        wall.AddComponent<SphereCollider>().radius = 0.5f;
        world.Frames(3);
        EXPECT_LT(Away(), 3.1f) << "a wall between hero and camera brings it nearer";
        DestroyImmediate(wall);
        world.Frame(0.02f);
        EXPECT_LT(Away(), 4) << "the camera returns smoothly";
        world.Frames(20, 0.05f);
        EXPECT_NEAR(Away(), free, 0.1f);
    }
}

TEST_F(CineMapCameraInputTest, KeysTurnAndTheWheelZooms) {
    auto& input = map->defaultVcam->sceneObject().AddComponent<CineMapCameraInputAxisProvider>();
    world.Frame(0.02f);
    hands.Key(int(KeyCode::D), true);
    for (const float seconds : {0.02f, 0.04f}) {
        world.Frame(seconds);
        EXPECT_FLOAT_EQ(input.GetAxisValue(0), 60 * seconds) << "the camera turns equally fast at any frame rate";
    }
    hands.Wheel(1);
    world.Frame(0.02f);
    EXPECT_LT(follower->distance, 10);
}

TEST_F(CineMapCameraInputTest, MovementsDuringACutSceneHaveNoEffectLater) {
    auto& input = map->defaultVcam->sceneObject().AddComponent<CineMapCameraInputAxisProvider>();
    world.Frame(0.02f);
    input.SetXAxisOper(Provider::AxisOperate::Swipe);
    input.SetZoomOper(Provider::ZoomOperate::Pinch);
    const Vec3 before = eye->transform().position();
    input.enableInput = false;
    VirtualCamera& film = SceneObject::Create("film").AddComponent<VirtualCamera>();
    film.SetPriority(100);
    Gesture gesture = Swipe({100, 0}, SwipeDirection::Right);
    gesture.deltaPinch = 4;
    Gestures::swipe.Fire(gesture);
    Gestures::pinch.Fire(gesture);
    world.Frame(0.02f);
    film.SetEnabled(false);
    input.enableInput = true;
    world.Frame(0.02f);
    EXPECT_EQ(eye->transform().position(), before);
    Gestures::pinchEnd.Fire(gesture);
    film.SetEnabled(true);
    Gestures::swipe.Fire(gesture);
    world.Frame(0.02f);
    film.SetEnabled(false);
    world.Frame(0.02f);
    EXPECT_EQ(eye->transform().position(), before)
        << "a cut-scene with only a camera of its own leaves the input enabled";
}

TEST_F(CineMapCameraInputTest, OnlyTheCameraThatIsShownZooms) {
    VirtualCamera& film = SceneObject::Create("film").AddComponent<VirtualCamera>();
    film.SetPriority(100);
    auto& filmsFollower = film.sceneObject().AddComponent<FramingFollower>();
    filmsFollower.distance = 10;
    SceneObject& vcam = map->defaultVcam->sceneObject();
    const auto distances = [&] {
        world.Frame(0.02f);
        hands.Wheel(1);
        world.Frame(0.02f);
        return std::pair(follower->distance, filmsFollower.distance);
    };
    const auto check = [&](CineMapCameraInputAxisProviderBase& input) {
        follower->distance = 10;
        film.SetEnabled(true);
        EXPECT_EQ(distances(), std::pair(10.0f, 10.0f));
        film.SetEnabled(false);
        EXPECT_LT(distances().first, 10);
        DestroyImmediate(input);
    };
    check(vcam.AddComponent<CineMapCameraInputAxisProvider>());
    check(vcam.AddComponent<CineMapCameraEasyTouchInputAxisProvider>());
    film.SetEnabled(true);
    vcam.AddComponent<CineMapCameraInputAxisProvider>([&](auto& made) { made.m_FramingTransposer = &filmsFollower; });
    EXPECT_LT(distances().second, 10) << "another camera can be configured";
}

TEST_F(CineMapCameraInputTest, WheelZoomsTheConfiguredOrDefaultCameraFollower) {
    auto& other = SceneObject::Create("other").AddComponent<FramingFollower>();
    other.distance = 10;
    struct {
        Ref<VirtualCamera> owner;
        Ref<FramingFollower> follower;
        FramingFollower& zoomed;
    } cases[] = {{map->defaultVcam, {}, *follower}, {map->defaultVcam, &other, other}};
    for (auto& each : cases) {
        auto& input = SceneObject::Create("input").AddComponent<CineMapCameraInputAxisProvider>([&](auto& made) {
            made.m_Owner = each.owner;
            made.m_FramingTransposer = each.follower;
        });
        EXPECT_EQ(input.POV.get(), orbit);
        world.Frame(0.02f);
        hands.Wheel(1);
        world.Frame(0.02f);
        EXPECT_LT(each.zoomed.distance, 10);
        DestroyImmediate(input.sceneObject());
    }
}

TEST_F(CineMapCameraTest, VignetteShowsOnEveryTierAndEndsCleanly) {
    auto& layer = eye->sceneObject().AddComponent<PostProcessLayer>();
    auto& detector = eye->sceneObject().AddComponent<ActiveVolumeDetector>();
    map->postProcessLayer = &layer;
    auto& look = map->defaultVcam->sceneObject().AddComponent<CameraPostProcessing>();
    look.profile = MakeAsset<PostProcessProfile>();
    look.profile->vignette.emplace();
    const Strong<VignetteCurve> edges = MakeAsset<VignetteCurve>();
    edges->intensityCurve = AnimationCurve::Constant(0, 1, 0.5f);
    auto& vignette = map->sceneObject().AddComponent<VignetteAnimation>([&](VignetteAnimation& made) {
        made.m_VignetteCurveArray = {edges};
        made.m_PostProcessLayer = &layer;
        made.m_TargetCamera = eye;
        made.m_CinemachinePostProcessing = &look;
    });
    for (bool strongTier : {false, true}) {
        CineMapCamera::OnQualityChange(strongTier);
        world.Frame(0.1f);
        vignette.StartAnimation(0, 1);
        world.Frames(5, 0.1f);
        EXPECT_TRUE(layer.enabled()) << strongTier;
        EXPECT_EQ(layer.Settings().vignette.intensity.value, 0.5f);
        vignette.StartAnimation(0, 1);  // Another hit restarts the animation.
        world.Frames(12, 0.1f);
        EXPECT_FALSE(layer.Settings().darkens()) << strongTier;
        EXPECT_FALSE(layer.enabled()) << "the layer is off when there is nothing to draw";
        EXPECT_EQ(detector.wantedBy, 0);
    }
}

TEST_F(CineMapCameraTest, SceneVignetteReturnsAfterAnAnimation) {
    auto& layer = eye->sceneObject().AddComponent<PostProcessLayer>();
    auto& look = map->defaultVcam->sceneObject().AddComponent<CameraPostProcessing>();
    look.profile = MakeAsset<PostProcessProfile>();
    look.profile->vignette.emplace();
    std::vector<Strong<VignetteCurve>> curves;
    for (const float strength : {0.5f, 0.2f, 0.3f})
        curves.emplace_back(MakeAsset<VignetteCurve>())->intensityCurve = AnimationCurve::Constant(0, 1, strength);
    auto& vignette = map->sceneObject().AddComponent<VignetteAnimation>([&](VignetteAnimation& made) {
        made.m_VignetteCurveArray = curves;
        made.m_PostProcessLayer = &layer;
        made.m_TargetCamera = eye;
        made.m_CinemachinePostProcessing = &look;
    });
    const auto seen = [&] {
        world.Frame(0.1f);
        return layer.Settings().darkens() ? layer.Settings().vignette.intensity.value : 0;
    };
    vignette.SetSceneVignette(1);
    EXPECT_FLOAT_EQ(seen(), 0.2f);
    vignette.SetSceneVignette(2);
    vignette.StartAnimation(0, 1);
    EXPECT_FLOAT_EQ(seen(), 0.5f);
    world.Frames(10, 0.1f);
    EXPECT_FLOAT_EQ(seen(), 0.3f);
    vignette.StartAnimation(0, 1);
    vignette.SetSceneVignette(1);
    EXPECT_FLOAT_EQ(seen(), 0.5f) << "the animation isn't over yet";
    world.Frames(10, 0.1f);
    EXPECT_FLOAT_EQ(seen(), 0.2f);
    vignette.SetSceneVignette(-1);
    EXPECT_EQ(seen(), 0);

    vignette.StartAnimation(0, 0);
    world.Frames(5, 1);
    EXPECT_FLOAT_EQ(seen(), 0.5f) << "an animation without an end stays";
    vignette.StartAnimation(1, 1);
    world.Frames(12, 0.1f);
    EXPECT_FLOAT_EQ(seen(), 0.5f);
    DestroyImmediate(vignette);
    EXPECT_EQ(seen(), 0) << "the profile is reset, since the next map may use it";
}

TEST_F(CineMapCameraTest, DepthOfFieldIsOnOnlyInCloseUps) {
    auto& look = map->defaultVcam->sceneObject().AddComponent<CameraPostProcessing>();
    look.profile = MakeAsset<PostProcessProfile>();
    const PostParameter<bool>& focuses = look.profile->depthOfField.emplace().enabled;
    auto& control = map->defaultVcam->sceneObject().AddComponent<CineMapCameraDOFControl>([&](auto& made) {
        made.m_CameraMode = CineMapCameraDOFControl::CameraMode::CinemachineVirtualCamera;
        made.m_Owner = map->defaultVcam;
        made.m_FramingTransposer = follower;
    });
    follower->minimumDistance = 3;
    const std::pair<float, bool> cases[] = {{4, false}, {3.9f, true}, {5, false}, {3, true}};
    for (const auto& [distance, isClose] : cases) {
        follower->distance = distance;
        world.Frame(0.02f);
        EXPECT_EQ(focuses.value, isClose) << distance;
    }
    control.SetEnabled(false);
    EXPECT_FALSE(focuses.value) << "the profile is reset, since others use it";
}

TEST_F(CineMapCameraTest, InvisibleObstaclesDoNotMoveTheCamera) {
    Physics::Install(world);
    Navigation::Install(world);
    map->defaultVcam->sceneObject().AddComponent<MapCameraWallGuard>();
    world.Frames(2);
    const float free = Away();
    SceneObject& between = SceneObject::Create("between");
    between.SetLayer(SceneDefault::LAYER_WALL);
    between.transform().SetPosition((hero.position() + eye->transform().position()) * 0.5f);
    between.AddComponent<BoxCollider>();
    world.Frames(2);
    EXPECT_LT(Away(), free / 2) << "a wall brings the camera nearer";
    between.AddComponent<NavMeshObstacle>();
    world.Frames(20, 0.05f);
    EXPECT_NEAR(Away(), free, 1e-3f);
}

TEST_F(CineMapCameraTest, CameraInFrontOfAWallOnlyMovesWhenItMust) {
    Physics::Install(world);
    map->defaultVcam->sceneObject().AddComponent<MapCameraWallGuard>();
    world.Frames(2);
    SceneObject& hill = SceneObject::Create("hill");
    hill.SetLayer(SceneDefault::LAYER_NAV);
    hill.transform().SetPosition((hero.position() + eye->transform().position()) * 0.5f);
    hill.AddComponent<BoxCollider>();
    world.Frames(2);
    const float before = Away();
    follower->distance = 6;
    world.Frame(0.02f);
    EXPECT_NEAR(Away(), before, 0.01f) << "the player zooms in, but the camera is near already";
    hero.SetPosition({200, 0, 200});
    map->ResetCameraPositionNow();
    world.Frame(0.02f);
    EXPECT_NEAR(Away(), 6, 0.01f) << "the wall is far away after a teleport";
    follower->distance = 9;
    world.Frame(0.02f);
    EXPECT_NEAR(Away(), 9, 0.01f) << "without walls, zooming isn't delayed";
}

TEST_F(CineMapCameraTest, WallBesideTheCameraMovesItGently) {
    Physics::Install(world);
    map->defaultVcam->sceneObject().AddComponent<MapCameraWallGuard>();
    world.Frames(2);
    const float free = Away();
    SceneObject& house = SceneObject::Create("house");
    house.SetLayer(SceneDefault::LAYER_WALL);
    house.transform().SetPosition(eye->transform().position() + eye->transform().right() + eye->transform().forward());
    house.AddComponent<BoxCollider>();
    world.Frame(0.02f);
    EXPECT_GT(Away(), free - 0.3f) << "the camera moves gently";
    world.Frames(20, 0.05f);
    EXPECT_LT(Away(), free - 0.5f);
    EXPECT_GT(Away(), free / 2);
    DestroyImmediate(house);
    world.Frames(20, 0.05f);
    EXPECT_NEAR(Away(), free, 0.01f);
}

TEST_F(CineMapCameraTest, HouseBehindTheHeroFadesAndLeavesRoomForTheCamera) {
    Physics::Install(world);
    Register<SEFader>("SEFader");
    map->defaultVcam->sceneObject().AddComponent<MapCameraWallGuard>();
    map->defaultVcam->sceneObject().AddComponent<MapCameraSeeThrough>();
    world.Frames(2);
    SceneObject& house = SceneObject::Create("house");
    house.AddComponent<MeshRenderer>();
    house.AddComponent<BoxCollider>();
    house.transform().SetPosition(hero.position() - eye->transform().forward() * 3);
    for (const auto& [layer, away, alpha] :
         {std::tuple(SceneDefault::LAYER_WALL, 3.0f, 0.0f), std::tuple(SceneDefault::LAYER_NAV, 2.2f, 1.0f)}) {
        house.SetLayer(layer);
        world.Frames(30, 0.05f);
        EXPECT_NEAR(Away(), away, 0.2f) << "a house fades, a hill stays";
        EXPECT_EQ(house.GetComponent<SEFader>()->m_Alpha, alpha);
    }
}

// The renderers of glTF models are below the object that has the collider.
TEST_F(CineMapCameraTest, ModelWithSeveralObjectsFadesUnlessTheGroundBelongsToIt) {
    Physics::Install(world);
    Register<SEFader>("SEFader");
    map->defaultVcam->sceneObject().AddComponent<MapCameraSeeThrough>();
    world.Frames(2);
    for (const bool hasGround : {false, true}) {
        SceneObject& shed = SceneObject::Create("shed");
        shed.SetLayer(SceneDefault::LAYER_WALL);
        shed.AddComponent<BoxCollider>();
        shed.transform().SetPosition(hero.position() - eye->transform().forward() * 3);
        SceneObject& planks = SceneObject::Create("planks", &shed.transform());
        planks.AddComponent<MeshRenderer>();
        if (hasGround) planks.AddComponent<BoxCollider>().sceneObject().SetLayer(SceneDefault::LAYER_NAV);
        world.Frames(10, 0.05f);
        const SEFader* fader = shed.GetComponent<SEFader>();
        EXPECT_EQ(fader ? fader->m_Alpha : 1, hasGround ? 1 : 0);
        DestroyImmediate(shed);
    }
}

// The walkable mesh of this map lies beside its visible ground. A house hides the hero.
TEST_F(CineMapCameraTest, GroundStaysWhenTheHouseOnItFades) {
    Physics::Install(world);
    Register<SEFader>("SEFader");
    map->defaultVcam->sceneObject().AddComponent<MapCameraSeeThrough>();
    world.Frames(2);
    SceneObject& walkable = SceneObject::Create("walkable");
    walkable.SetLayer(SceneDefault::LAYER_NAV);
    walkable.AddComponent<BoxCollider>().sceneObject().transform().SetLocalScale({500, 0.1f, 500});
    walkable.transform().SetPosition({0, -0.6f, 0});
    const auto show = [](SceneObject& object, Mesh& mesh) { object.AddComponent<MeshRenderer>().SetMesh(&mesh); };
    const auto alpha = [](const SceneObject& object) {
        const SEFader* fader = object.GetComponent<SEFader>();
        return fader ? fader->m_Alpha : 1;
    };
    const Vec3 place = hero.position() - eye->transform().forward() * 3;
    for (const Vec3& size : {Vec3{0.3f, 1, 0.3f}, Vec3{2, 1, 2}, Vec3{40, 1, 40}, Vec3{0.15f, 1, 10}}) {
        SceneObject &map = SceneObject::Create("map"), &ground = SceneObject::Create("ground", &map.transform());
        SceneObject& house = SceneObject::Create("house", &ground.transform());
        ground.transform().SetPosition(place - Vec3::up * 0.5f);
        ground.transform().SetLocalScale(size);  // the mesh measures 10 metres
        house.SetLayer(SceneDefault::LAYER_WALL);
        house.transform().SetPosition(place);
        house.transform().SetLocalScale({1 / size.x, 1, 1 / size.z});
        house.AddComponent<BoxCollider>();
        show(ground, Mesh::plane());
        show(SceneObject::Create("walls", &house.transform()), Mesh::cube());
        world.Frames(10, 0.05f);
        EXPECT_EQ(alpha(ground), 1) << size.x;
        EXPECT_EQ(alpha(house), 0) << size.x;
        // The collider belongs to the whole map.
        DestroyImmediate(*house.GetComponent<BoxCollider>());
        map.SetLayer(SceneDefault::LAYER_WALL);
        map.AddComponent<BoxCollider>([&](BoxCollider& box) { box.center = place; });
        world.Frames(10, 0.05f);
        EXPECT_EQ(alpha(map), 1) << size.x;
        DestroyImmediate(map);
    }
}

TEST_F(CineMapCameraTest, GroundStaysIfItsMeshArrivesAfterItsCollider) {
    Physics::Install(world);
    Register<SEFader>("SEFader");
    map->defaultVcam->sceneObject().AddComponent<MapCameraSeeThrough>();
    world.Frames(2);
    const Vec3 place = hero.position() - eye->transform().forward() * 3;
    const auto add = [&](const char* name, int layer, const Vec3& size) -> SceneObject& {
        SceneObject& made = SceneObject::Create(name);
        made.SetLayer(layer);
        made.transform().SetPosition(place);
        made.AddComponent<BoxCollider>([&](BoxCollider& box) { box.size = size; });
        return made;
    };
    add("walkable", SceneDefault::LAYER_NAV, {50, 0.1f, 50});
    SceneObject& map = add("map", SceneDefault::LAYER_WALL, {1, 1, 1});
    map.transform().SetLocalScale({1, 4, 1});
    map.AddComponent<MeshRenderer>().SetMesh(&Mesh::cube());  // a house, whose roof is above the walkable ground
    auto& ground = SceneObject::Create("ground", &map.transform()).AddComponent<MeshRenderer>();
    world.Frames(10, 0.05f);
    ASSERT_TRUE(map.GetComponent<SEFader>());
    EXPECT_EQ(map.GetComponent<SEFader>()->m_Alpha, 0);
    ground.SetMesh(&Mesh::plane());
    world.Frames(10, 0.05f);
    EXPECT_EQ(map.GetComponent<SEFader>()->m_Alpha, 1);
}

// The map is a single model. Where an invisible wall stands, the model has no ground, or nobody can walk on it.
TEST_F(CineMapCameraTest, MapStaysWhenAnInvisibleWallIsBeforeTheHero) {
    Physics::Install(world);
    Register<SEFader>("SEFader");
    map->defaultVcam->sceneObject().AddComponent<MapCameraSeeThrough>();
    world.Frames(2);
    const Vec3 place = hero.position() - eye->transform().forward() * 3;
    SceneObject& walkable = SceneObject::Create("walkable");
    walkable.SetLayer(SceneDefault::LAYER_NAV);
    walkable.transform().SetPosition({0, 0, 8});
    walkable.transform().SetLocalScale({20, 0.1f, 20});
    walkable.AddComponent<BoxCollider>();
    for (Mesh* lake : {&Mesh::quad(), &Mesh::plane()}) {  // a waterfall, or the bed of a lake
        SceneObject &land = SceneObject::Create("land"), &shore = SceneObject::Create("shore", &land.transform());
        land.transform().SetPosition(place);
        land.AddComponent<MeshRenderer>().SetMesh(lake);
        shore.transform().SetPosition({0, 0, 3});
        shore.AddComponent<MeshRenderer>().SetMesh(&Mesh::plane());
        SceneObject& wall = SceneObject::Create("wall", &land.transform());
        wall.SetLayer(SceneDefault::LAYER_WALL);
        wall.AddComponent<BoxCollider>();
        world.Frames(10, 0.05f);
        const SEFader* fader = land.GetComponent<SEFader>();
        EXPECT_EQ(fader ? fader->m_Alpha : 1, 1) << lake->name();
        DestroyImmediate(land);
    }
}

// Near the hero, nobody can walk on the highest surface of this map. It may be the sea beside a causeway, or a ceiling.
TEST_F(CineMapCameraTest, LargeMapStaysWithoutWalkableGroundNearTheHero) {
    Physics::Install(world);
    Register<SEFader>("SEFader");
    map->defaultVcam->sceneObject().AddComponent<MapCameraSeeThrough>();
    world.Frames(2);
    SceneObject &land = SceneObject::Create("land"), &wall = SceneObject::Create("wall", &land.transform());
    land.transform().SetLocalScale({10, 1, 10});
    land.AddComponent<MeshRenderer>().SetMesh(&Mesh::plane());
    wall.transform().SetLocalScale({0.1f, 1, 0.1f});
    wall.SetLayer(SceneDefault::LAYER_WALL);
    wall.transform().SetPosition(hero.position() - eye->transform().forward() * 3);
    wall.AddComponent<BoxCollider>();
    world.Frames(10, 0.05f);
    EXPECT_FALSE(land.GetComponent<SEFader>());
    DestroyImmediate(land);

    SceneObject& tiles = SceneObject::Create("tiles");
    tiles.SetLayer(SceneDefault::LAYER_WALL);
    tiles.AddComponent<BoxCollider>(
        [this](auto& box) { box.center = hero.position() - eye->transform().forward() * 3; });
    for (const Vec3& place : {Vec3{-20, 0, -20}, {-20, 0, 20}, {20, 0, -20}, {20, 0, 20}}) {
        SceneObject& tile = SceneObject::Create("tile", &tiles.transform());
        tile.transform().SetPosition(place);
        tile.transform().SetLocalScale({4, 1, 4});
        tile.AddComponent<MeshRenderer>().SetMesh(&Mesh::plane());
    }
    world.Frames(10, 0.05f);
    EXPECT_FALSE(tiles.GetComponent<SEFader>()) << "the map consists of many objects";
}

TEST_F(CineMapCameraTest, CastleBehindTheHeroFadesLikeAHouse) {
    Physics::Install(world);
    Register<SEFader>("SEFader");
    map->defaultVcam->sceneObject().AddComponent<MapCameraSeeThrough>();
    world.Frames(2);
    SceneObject& castle = SceneObject::Create("castle");
    castle.SetLayer(SceneDefault::LAYER_WALL);
    castle.transform().SetPosition(hero.position() - eye->transform().forward() * 27);
    castle.AddComponent<BoxCollider>([](auto& box) { box.size = {50, 12, 50}; });
    SceneObject& model = SceneObject::Create("model", &castle.transform());
    model.transform().SetLocal({}, Quat::Euler(0, 45, 0), {50, 12, 50});
    model.AddComponent<MeshRenderer>().SetMesh(&Mesh::cube());
    world.Frames(10, 0.05f);
    ASSERT_TRUE(castle.GetComponent<SEFader>());
    EXPECT_EQ(castle.GetComponent<SEFader>()->m_Alpha, 0);
}

// The house belongs to a tile of the ground that lies elsewhere. The bridge can be walked on, too.
TEST_F(CineMapCameraTest, HousesAndBridgesFadeWithoutDistantGround) {
    Physics::Install(world);
    Register<SEFader>("SEFader");
    map->defaultVcam->sceneObject().AddComponent<MapCameraSeeThrough>();
    world.Frames(2);
    const Vec3 place = hero.position() - eye->transform().forward() * 3;
    const auto add = [](const char* name, const Vec3& at, int layer, Transform* parent = nullptr) -> SceneObject& {
        SceneObject& made = SceneObject::Create(name, parent);
        made.transform().SetPosition(at);
        made.SetLayer(layer);
        return made;
    };
    const auto show = [](SceneObject& object) { object.AddComponent<MeshRenderer>().SetMesh(&Mesh::cube()); };
    SceneObject &tile = add("tile", place + Vec3{50, 0, 0}, 0),
                &house = add("house", place, SceneDefault::LAYER_WALL, &tile.transform());
    house.AddComponent<BoxCollider>();
    show(tile);
    show(add("walls", place, 0, &house.transform()));
    world.Frames(10, 0.05f);
    EXPECT_FALSE(tile.GetComponent<SEFader>());
    ASSERT_TRUE(house.GetComponent<SEFader>());
    EXPECT_EQ(house.GetComponent<SEFader>()->m_Alpha, 0);
    DestroyImmediate(tile);

    SceneObject& bridge = add("bridge", place, SceneDefault::LAYER_WALL);
    bridge.transform().SetLocalScale({70, 1, 1});
    bridge.AddComponent<BoxCollider>();
    show(bridge);
    for (const float height : {0.45f, -4.0f}) {
        SceneObject& walkable = add("walkable", place + Vec3::up * height, SceneDefault::LAYER_NAV);
        walkable.transform().SetLocalScale({50, 0.1f, 50});
        walkable.AddComponent<BoxCollider>();
    }
    world.Frames(10, 0.05f);
    ASSERT_TRUE(bridge.GetComponent<SEFader>());
    EXPECT_EQ(bridge.GetComponent<SEFader>()->m_Alpha, 0);
}

// The hero stands 10 metres before the camera; both move only when the test moves them.
TEST_F(CineMapCameraTest, SmallObjectsBeforeTheHeroFade) {
    Physics::Install(world);
    Register<SEFader>("SEFader");
    map->defaultVcam->sceneObject().AddComponent<MapCameraSeeThrough>();
    SceneObject& lantern = SceneObject::Create("lantern");
    lantern.AddComponent<MeshRenderer>();
    SceneObject& lamp = SceneObject::Create("lamp", &lantern.transform());
    lamp.SetLayer(R4OGlobals::distanceCullClosestLayer);
    lamp.AddComponent<SphereCollider>().isTrigger = true;
    world.Frames(2);
    const auto alpha = [&] {
        world.Frames(10, 0.05f);
        const SEFader* fader = lantern.GetComponent<SEFader>();
        return fader ? fader->m_Alpha : 1;
    };
    lantern.transform().SetPosition((hero.position() + eye->transform().position()) * 0.5f + Vec3::right * 3);
    EXPECT_EQ(alpha(), 1);
    lantern.transform().SetPosition((hero.position() + eye->transform().position()) * 0.5f);
    EXPECT_EQ(alpha(), 0);
    lantern.transform().SetPosition(eye->transform().position() + eye->transform().forward() + Vec3::right * 1.4f);
    EXPECT_EQ(alpha(), 0) << "right before the camera, though beside the hero";
    lamp.SetLayer(SceneDefault::LAYER_WALL);
    EXPECT_EQ(alpha(), 1) << "a house beside the view doesn't fade";
    lamp.SetLayer(R4OGlobals::distanceCullClosestLayer);
    lantern.transform().SetPosition((hero.position() + eye->transform().position()) * 0.5f);
    hero.SetPosition({8, 0, 0});
    EXPECT_EQ(alpha(), 1);
    hero.SetPosition({});
    EXPECT_EQ(alpha(), 0);
    map->defaultVcam->GetComponent<MapCameraSeeThrough>()->SetEnabled(false);
    EXPECT_EQ(alpha(), 1) << "the object is restored, since nothing else would do so later";
}

}  // namespace
}  // namespace client
