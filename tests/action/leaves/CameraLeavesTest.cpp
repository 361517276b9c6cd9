// The player's own deeds move the picture; those of others leave it alone.
#include "client/scene/SceneDefault.h"
#include "client/scene/camera/CameraTypes.h"
#include "client/scene/camera/CineMapCamera.h"
#include "client/scene/camera/CurveZoom.h"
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

}  // namespace
}  // namespace client
