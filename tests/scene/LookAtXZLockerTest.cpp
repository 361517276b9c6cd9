#include "client/common/components/LookAtXZLocker.h"

#include "client/common/CommonTypes.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "client/scene/camera/CameraTypes.h"
#include "client/scene/camera/CineMapCamera.h"
#include "tests/engine/core/TestWorld.h"

namespace client {

TEST(CameraLookAtXZLocker, NodesTurnOnceTowardsTheMapsCamera) {
    TestWorld world;
    RegisterCommonTypes();
    RegisterSceneCameraTypes();
    Register<Camera>("Camera");
    Camera& camera = SceneObject::Create("camera").AddComponent<Camera>();
    camera.transform().SetEulerAngles({20, 40, 0});
    auto& sign = SceneObject::Create("sign").AddComponent<CameraLookAtXZLocker>();
    world.Frame(0.1f);
    EXPECT_EQ(sign.transform().rotation(), Quat::identity);
    SceneObject& root = SceneObject::Create("root");
    root.SetActive(false);
    MapCameraLocator::SetMapCamera(
        &root.AddComponent<CineMapCamera>([&](CineMapCamera& made) { made.ChildCamera = &camera; }));
    world.Frame(0.1f);
    EXPECT_EQ(sign.transform().rotation(), Quat::Euler(0, 40, 0)) << "the node waited for the camera";
    camera.transform().SetEulerAngles({20, 80, 0});
    world.Frame(0.1f);
    EXPECT_EQ(sign.transform().rotation(), Quat::Euler(0, 40, 0));
    sign.SetEnabled(false);
    sign.SetEnabled(true);
    world.Frame(0.1f);
    EXPECT_EQ(sign.transform().rotation(), Quat::Euler(0, 80, 0));
    MapCameraLocator::SetMapCamera(nullptr);
}

}  // namespace client
