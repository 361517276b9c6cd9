// The player's own deeds move the picture; those of others leave it alone.
#include "client/actor/animation/ActorAnimPlayableBriskBehaviour.h"
#include "client/scene/SceneDefault.h"
#include "client/scene/camera/CameraTypes.h"
#include "client/scene/camera/CineMapCamera.h"
#include "client/scene/camera/CurveZoom.h"
#include "client/scene/live/MapManager.h"
#include "engine/render/Render.h"
#include "engine/render/RenderTypes.h"
#include "tests/action/ActingWorld.h"

namespace client {
namespace {

TEST(CameraLeavesTest, OnlyTheDeedsThatAreMeantMoveThePicture) {
    NullDevice device;
    ActingWorld world;
    InstallRender(world, device);
    RegisterSceneCameraTypes();
    SceneDefault::DeclareNames();
    SceneObject& root = SceneObject::Create("root");
    root.AddComponent<CameraBrain>();
    SceneObject& eye = SceneObject::Create("eye");
    eye.transform().SetParent(&root.transform());
    eye.AddComponent<Camera>();
    VirtualCamera& view = SceneObject::Create("behind").AddComponent<VirtualCamera>();
    root.AddComponent<CineMapCamera>([&](CineMapCamera& made) { made.defaultVcam = &view; });

    auto zooms = [&](Creature& creature, const char* who) {
        world.Run(fmt::format(R"({{"ZoomCamera": {{"zoom": 3, "duration": 1, "{}": true}}}})", who), &creature);
        EXPECT_EQ(world.runner->OnUpdate(), ActionStatus::Success);
        auto* zoom = view.GetComponent<CinemachineFramingTransposerDotween>();
        if (zoom) DestroyImmediate(*zoom);
        return zoom != nullptr;
    };
    Creature& player = world.Create(TYPE_MAIN_PLAYER);
    EXPECT_TRUE(zooms(player, "OnlyMainPlayer"));
    EXPECT_FALSE(zooms(world.hero, "OnlyMainPlayer"));
    Creature& pet = world.Create(TYPE_PLAYER_PET);
    EXPECT_FALSE(zooms(pet, "OnlyPlayerPet"));
    EXPECT_TRUE(zooms(world.hero, "OnlyPlayerPet"));
}

// The own camera of a creature that appears shows it until the graph is over.
TEST(CameraLeavesTest, AnEntranceHasItsOwnCamera) {
    NullDevice device;
    ActingWorld world;
    InstallRender(world, device);
    RegisterSceneCameraTypes();
    SceneDefault::DeclareNames();
    Register<MapManager>("MapManager");
    SceneObject& root = SceneObject::Create("root");
    root.AddComponent<CameraBrain>();
    Camera& map = SceneObject::Create("eye").AddComponent<Camera>();
    map.transform().SetParent(&root.transform());
    root.AddComponent<CineMapCamera>();
    SceneObject& rig = SceneObject::Create("rig");
    rig.transform().SetParent(&world.hero.transform());
    rig.AddComponent<Camera>();
    world.hero.sceneObject().AddComponent<ActorEntryAnimationSettings>(
        [&](ActorEntryAnimationSettings& made) { made.SpawnCamera = &rig; });
    EXPECT_FALSE(rig.activeSelf());

    world.Run(R"({"Sequence": [{"Wait": {"waitTime": 1}}, {"SwitchToSpawnCamera": {}},
                               {"SwitchToMapCamera": {"IsLerp": true}}]})",
              &world.hero);
    EXPECT_TRUE(rig.activeSelf());
    EXPECT_FALSE(map.enabled());
    world.runner->Disable();
    EXPECT_FALSE(rig.activeSelf());
    EXPECT_TRUE(map.enabled());
}

}  // namespace
}  // namespace client
