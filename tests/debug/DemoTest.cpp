// Tests the calculations of the demos, and that the demos restore everything they change.
#include "client/debug/demo/ArtPreviewEntry.h"
#include "client/debug/demo/MapCameraLuaTest.h"
#include "client/debug/demo/OverdrawGameCamera.h"
#include "client/debug/demo/R4ODemoActor.h"
#include "client/debug/demo/R4ODemoThirdCamera.h"
#include "client/debug/demo/TrapezoidAOIDemo.h"
#include "client/render/terrain/R4OCameraEffectZone.h"
#include "engine/core/Naming.h"
#include "engine/core/Transform.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/RenderTypes.h"
#include "tests/engine/input/Hands.h"
#include "tests/script/ScriptWorld.h"

namespace client {
namespace {

using namespace R4OSupport::SceneNavigation;

struct DemoTest : testing::Test {
    ScriptWorld world;
    Camera& camera = MakeCamera();
    ~DemoTest() override { world.world.TakeComplaints(); }
    static Camera& MakeCamera() {
        RegisterRenderTypes();
        return SceneObject::Create("camera").AddComponent<Camera>();
    }
};

TEST_F(DemoTest, CameraSeesATrapezoidOfTheGround) {
    camera.transform().SetPosition({0, 1, -4});
    camera.SetAspect(1);
    camera.fieldOfView = 90;
    camera.nearPlane = 1;
    camera.farPlane = 21;
    SceneObject& marker = SceneObject::Create("marker");
    auto& demo = SceneObject::Create("demo").AddComponent<TrapezoidAOIDemo>([&](TrapezoidAOIDemo& made) {
        made.camera = &camera;
        made.player = &SceneObject::Create("player").transform();
        made.sphereTemplate = &marker;
    });
    world.world.Frames(2);
    // The trapezoid is 8 metres wide at the player and 42 at its far end, 32 metres away.
    const std::pair<Vec3, bool> places[] = {{{0, 0, 10}, true},  {{10, 0, 20}, true},  {{-10, 0, 20}, true},
                                            {{10, 0, 1}, false}, {{-10, 0, 1}, false}, {{0, 0, -1}, false},
                                            {{0, 0, 33}, false}, {{22, 0, 31}, false}, {{3.9f, 0, 0.5f}, true}};
    for (const auto& [place, isInside] : places) {
        EXPECT_EQ(demo.IsPointInTrapezoid(place), isInside) << place.x << " " << place.z;
        EXPECT_EQ(demo.IsPointInTrapezoidByPoly(place), isInside) << place.x << " " << place.z;
        EXPECT_EQ(demo.IsPointInTrapezoidByRay(place), isInside) << place.x << " " << place.z;
    }
    EXPECT_TRUE(demo.IsPointInTrapezoid({4, 0, 0})) << "a corner must count as inside";
    ASSERT_EQ(demo.markers().size(), 441u);
    const auto shown = [&] {
        return std::count_if(demo.markers().begin(), demo.markers().end(),
                             [](const auto& each) { return each->activeSelf(); });
    };
    camera.transform().SetPosition({0.00001f, 1, -4});
    world.world.Frame(0.02f);
    EXPECT_EQ(shown(), 441) << "the markers must stay until the camera moves";
    camera.transform().SetPosition({0.5f, 1, -4});
    world.world.Frame(0.02f);
    EXPECT_LT(shown(), 230);
    EXPECT_GT(shown(), 80);
}

TEST_F(DemoTest, ScriptsTuneTheExistingMapCamera) {
    world.Start();
    world.Run("MapCameraLuaTest.XSpeed = 5");
    EXPECT_EQ(world.Eval<float>("MapCameraLuaTest.XSpeed"), 0) << "there is no map camera yet";
    SceneObject& view = SceneObject::Create("view");
    OrbitAim& orbit = view.AddComponent<OrbitAim>();
    auto& input = view.AddComponent<CineMapCameraInputAxisProvider>();
    view.AddComponent<MapCameraLuaTest>([&](MapCameraLuaTest& made) {
        made.VirtualCamera = &view.AddComponent<VirtualCamera>();
        made.Provider = &input;
    });
    world.world.Frame(0.02f);
    world.Run("MapCameraLuaTest.XSpeed = 120 MapCameraLuaTest.bottomMove = 3");
    EXPECT_EQ(orbit.horizontal.speed, 120);
    EXPECT_EQ(input.bottomMove, 3);
    EXPECT_EQ(world.Eval<float>("MapCameraLuaTest.XSpeed"), 120);
}

TEST_F(DemoTest, OverdrawViewRestoresTheCamera) {
    camera.cullingMask = 0b1010;
    SceneObject& view = SceneObject::Create("view");
    auto& overdraw =
        view.AddComponent<EffectDebugUtils::OverdrawGameCamera>([&](EffectDebugUtils::OverdrawGameCamera& made) {
            made.m_Cameras.push_back(
                {.camera = &camera, .clearFlags = CameraClearFlags::SolidColor, .hiddenLayer = 0b0110});
        });
    EXPECT_EQ(camera.cullingMask, 0b1100);
    overdraw.m_ShaderTag = "Queue";
    world.world.Frame(0.02f);
    EXPECT_EQ(camera.cullingMask, 0b1100);
    view.SetActive(false);
    EXPECT_EQ(camera.cullingMask, 0b1010);
    EXPECT_EQ(camera.clearFlags, CameraClearFlags::Skybox);
}

TEST_F(DemoTest, ArtPreviewSceneReplacesTheLoginScene) {
    const int source = Scenes::AddSource([](const std::string& name) -> Scenes::Builder {
        if (name == "Main" || name == "192") return [] { SceneObject::Create("LoginSceneRoot_1(Clone)"); };
        return nullptr;
    });
    SceneObject& waiting = SceneObject::Create("waiting");
    waiting.SetActive(false);
    SceneObject::Create("entry").AddComponent<ArtPreviewEntry>(
        [&](ArtPreviewEntry& entry) { entry.waitPreviewReadyRoot = &waiting; });
    world.world.Frames(3);
    EXPECT_TRUE(waiting.activeSelf());
    Scenes::Load("192", LoadMode::Added);
    world.world.Frames(2);
    MsgDispatcher::SendMessage(GlobalEventType::EVT_ACTIVE_SCENE_LOADED_DONE, {"Main"});
    EXPECT_TRUE(waiting.activeSelf()) << "must wait for the preview scene";
    MsgDispatcher::SendMessage(GlobalEventType::EVT_ACTIVE_SCENE_LOADED_DONE, {"192"});
    world.world.Frames(3);
    EXPECT_FALSE(waiting.activeSelf());
    EXPECT_FALSE(Scenes::Find("192"));
    EXPECT_FALSE(SceneObject::Find("LoginSceneRoot_1(Clone)"));
    Scenes::RemoveSource(source);
}

TEST_F(DemoTest, DemoActorWalksToTheClickAndTheCameraFollows) {
    Physics::Install(world.world);
    Input::Install(world.world);
    Tags::Declare({"MainCamera"});
    camera.sceneObject().SetTag("MainCamera");
    SceneObject::Create("ground").AddComponent<BoxCollider>([](BoxCollider& box) { box.size = {100, 0.01f, 100}; });
    SceneObject& hero = SceneObject::Create("hero");
    hero.AddComponent<R4ODemoActor>([](R4ODemoActor& actor) {
        actor.MoveSpeed = 2;
        actor.touchLayerMask = Physics::allLayers;
    });
    SceneObject& rig = SceneObject::Create("rig");
    rig.transform().SetEulerAngles({90, 0, 0});
    camera.transform().SetParent(&rig.transform());
    auto& eye = rig.AddComponent<R4ODemoThirdCamera>([](R4ODemoThirdCamera& made) { made.translateSmoothTime = 0; });
    world.world.Frames(2);
    EXPECT_LT(Distance(rig.transform().position(), Vec3{0, 20, 0}), 0.01f)
        << "the camera must be right above the actor";

    Hands hands;
    const auto click = [&](const Vec3& goal) {
        const Vec3 onScreen = camera.WorldToScreen(goal);
        hands.PointTo({onScreen.x, onScreen.y});
        hands.Press();
        world.world.Frame(0.02f);
        hands.Release();
        world.world.Frames(100);
    };
    const Vec3 goal{4, 0, 3};
    click(goal);
    EXPECT_NEAR(Distance(hero.transform().position(), goal), 1, 0.1f)
        << "the actor must stop one metre before its goal";
    EXPECT_GT(hero.transform().forward().x, 0.7f);
    hero.GetComponent<R4ODemoActor>()->MoveSpeed = 10000;
    click({0, 0, 3});
    EXPECT_LT(hero.transform().forward().x, -0.7f) << "must turn even if it arrives at once";
    eye.distance = 50;
    world.world.Frame(0.02f);
    EXPECT_EQ(eye.distance, 20);
}

TEST_F(DemoTest, EffectZonesFollowTheHeroAgainAfterDemoActorsAreGone) {
    auto& asked = R4OCameraEffectZoneManager::detectCenterFunc;
    const auto before = std::exchange(asked, [](Vec3& center) {
        center = {1, 2, 3};
        return true;
    });
    const auto center = [&] {
        Vec3 place;
        EXPECT_TRUE(asked && asked(place));
        return place;
    };
    SceneObject& idle = SceneObject::Create("idle");
    idle.AddComponent<R4ODemoActor>();
    DestroyImmediate(idle);
    EXPECT_EQ(center(), Vec3(1, 2, 3)) << "an actor that has never started must not change the centre";
    SceneObject &first = SceneObject::Create("first"), &second = SceneObject::Create("second");
    for (SceneObject* each : {&first, &second}) {
        each->AddComponent<R4ODemoActor>();
        world.world.Frame(0.02f);
    }
    EXPECT_EQ(center(), second.transform().position());
    DestroyImmediate(first);
    DestroyImmediate(second);
    EXPECT_EQ(center(), Vec3(1, 2, 3));
    asked = before;
}

}  // namespace
}  // namespace client
