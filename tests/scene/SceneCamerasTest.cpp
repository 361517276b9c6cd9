#include "client/scene/camera/SceneCameras.h"

#include "engine/render/RenderTypes.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

TEST(SceneCameras, MapCameraIsDisabledWhileAWindowUsesItsOwn) {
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

TEST(SceneCameras, MainCameraReturnsAfterTheLastReplacementEnds) {
    TestWorld world;
    RegisterRenderTypes();
    Register<CameraSwitcher>("CameraSwitcher");
    const auto make = [](const char* name, bool on) {
        SceneObject& eye = SceneObject::Create(name);
        eye.SetTag("MainCamera");
        Camera& camera = eye.AddComponent<Camera>();
        camera.SetEnabled(on);
        return &camera;
    };
    const auto shown = [] { return Camera::main() ? Camera::main()->name() : "none"; };
    make("main", true);
    auto &first = make("first", false)->sceneObject().AddComponent<CameraSwitcher>(),
         &second = make("second", false)->sceneObject().AddComponent<CameraSwitcher>();
    for (const bool firstEndsFirst : {true, false}) {
        SCOPED_TRACE(firstEndsFirst);
        first.DisableMainCamera();
        first.DisableMainCamera();
        EXPECT_EQ(shown(), "first");
        second.DisableMainCamera();
        EXPECT_EQ(shown(), "second");
        (firstEndsFirst ? first : second).EnableMainCamera();
        EXPECT_EQ(shown(), firstEndsFirst ? "second" : "first");
        (firstEndsFirst ? second : first).EnableMainCamera();
        EXPECT_EQ(shown(), "main");
    }
}

TEST(SceneCameras, RemovingOneOfTwoFogsKeepsTheOther) {
    TestWorld world;
    RegisterRenderTypes();
    Register<RuntimeRenderSettings>("RuntimeRenderSettings");
    RenderSettings& air = RenderSettings::active();
    const auto make = [](float density) {
        return &SceneObject::Create("mist").AddComponent<RuntimeRenderSettings>([=](RuntimeRenderSettings& made) {
            made.enableFog = true;
            made.fogDensity = density;
        });
    };
    for (bool firstGoesFirst : {true, false}) {
        air.fogDensity = 0.25f;
        RuntimeRenderSettings *first = make(0.5f), *second = make(0.75f);
        world.Frame(0.02f);
        EXPECT_EQ(air.fogDensity, 0.75f);
        air.fogDensity = 0.125f;  // the map's own fog, which isn't visible while other fogs exist
        DestroyImmediate((firstGoesFirst ? first : second)->sceneObject());
        EXPECT_EQ(air.fogDensity, firstGoesFirst ? 0.75f : 0.5f);
        DestroyImmediate((firstGoesFirst ? second : first)->sceneObject());
        EXPECT_EQ(air.fogDensity, 0.125f);
        EXPECT_FALSE(air.fog);
    }
}

}  // namespace
}  // namespace client
