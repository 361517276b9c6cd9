#include "client/scene/camera/SceneCameras.h"

#include "engine/render/RenderTypes.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

TEST(SceneCameras, ThatOfTheNextMapRestsAfterTheLastMapHasGone) {
    TestWorld world;
    RegisterRenderTypes();
    Register<CreateOrSelectSceneCamera>("CreateOrSelectSceneCamera");
    const auto make = [](bool isSecond) {
        SceneObject& eye = SceneObject::Create("eye");
        Camera& camera = eye.AddComponent<Camera>();
        eye.AddComponent<CreateOrSelectSceneCamera>(
            [&](CreateOrSelectSceneCamera& made) { made.m_IsCreateSceneCamera = isSecond; });
        return &camera;
    };
    Camera *last = make(false), *next = make(false);
    DestroyImmediate(last->sceneObject());
    Camera* window = make(true);
    EXPECT_FALSE(next->enabled());
    DestroyImmediate(window->sceneObject());
    EXPECT_TRUE(next->enabled());
}

}  // namespace
}  // namespace client
