#include "engine/render/Camera.h"

#include "engine/core/Naming.h"
#include "engine/render/CullingGroup.h"
#include "tests/engine/render/Stage.h"

namespace engine {
namespace {

using testing::ElementsAre;

// Draws nothing: positions and culling need no picture.
struct CameraTest : testing::Test {
    NullDevice device{200, 100};
    TestWorld world;
    CameraTest() { InstallRender(world, device); }
    Camera& camera = (void(Register<Camera>("engine.Camera")), SceneObject::Create("Eye").AddComponent<Camera>());
};

TEST_F(CameraTest, PositionsConvertToTheScreenAndBack) {
    camera.transform().SetPosition({1, 2, 3});
    camera.transform().SetEulerAngles({20, 70, 5});
    const Vec3 ahead = camera.transform().TransformPoint({0, 0, 10});
    EXPECT_EQ(camera.WorldToScreen(ahead), (Vec3{100, 50, 10}));
    for (bool flat : {false, true}) {
        camera.orthographic = flat;
        camera.viewport = {0.25f, 0, 0.5f, 1};
        const Vec3 place = camera.transform().TransformPoint({1, -0.5f, 7});
        const Vec3 screen = camera.WorldToScreen(place);
        EXPECT_NEAR(screen.z, 7, 1e-4f);
        EXPECT_LT(Distance(camera.ScreenToWorld(screen), place), 1e-3f);
        const Ray ray = camera.ScreenRay(screen.xy());
        EXPECT_LT(Distance(ray.At(Distance(ray.origin, place)), place), 1e-3f);
        EXPECT_NEAR(camera.WorldToScreen(ray.origin).z, camera.nearPlane, 1e-3f);
    }
    camera.orthographic = false;
    EXPECT_EQ(camera.ScreenToWorld({17, 80, 0}), camera.transform().position())
        << "at distance 0 it is the camera's own place";
}

TEST_F(CameraTest, MainCameraIsTheEnabledOneWithItsTag) {
    Tags::Declare({"MainCamera"});
    EXPECT_EQ(Camera::main(), nullptr);
    camera.sceneObject().SetTag("MainCamera");
    EXPECT_EQ(Camera::main(), &camera);
    camera.SetEnabled(false);
    EXPECT_EQ(Camera::main(), nullptr);
}

TEST_F(CameraTest, LayerCullDistancesHideFarObjects) {
    auto cubeAt = [&](float z, int layer) -> MeshRenderer& {
        SceneObject& object = SceneObject::Create("Cube");
        object.transform().SetPosition({0, 0, z});
        object.SetLayer(layer);
        MeshRenderer& renderer = object.AddComponent<MeshRenderer>();
        renderer.SetMesh(&Mesh::cube());
        return renderer;
    };
    MeshRenderer &near = cubeAt(10.4f, 3), &far = cubeAt(10.6f, 3), &other = cubeAt(50, 4);
    camera.layerCullDistances[3] = 10;
    world.Frame(0.02f);
    EXPECT_TRUE(near.isVisible()) << "the object's nearest point counts";
    EXPECT_FALSE(far.isVisible());
    EXPECT_TRUE(other.isVisible());
}

TEST_F(CameraTest, CullingGroupReportsVisibilityAndDistanceChanges) {
    auto spheres = std::make_shared<std::vector<BoundingSphere>>(
        std::vector<BoundingSphere>{{{0, 0, 5}, 1}, {{0, 0, 15}, 1}, {{0, 0, -15}, 1}});
    CullingGroup group;
    std::vector<std::string> events;
    group.onStateChanged = [&](const CullingGroupEvent& e) {
        events.push_back(fmt::format("{}: {} to {}, band {} to {}", e.index, e.wasVisible, e.isVisible,
                                     e.previousDistance, e.currentDistance));
    };
    group.SetSpheres(spheres);
    group.SetCount(3);
    group.SetDistances({10, 12});
    group.SetReference(&camera.transform());
    group.SetTargetCamera(&camera);
    camera.SetEnabled(false);
    world.Frame(0.02f);
    EXPECT_TRUE(events.empty());
    camera.SetEnabled(true);
    world.Frame(0.02f);
    EXPECT_THAT(events, ElementsAre("0: false to true, band 0 to 0", "1: false to true, band 0 to 2",
                                    "2: false to false, band 0 to 2"));
    events.clear();
    group.EraseSwapBack(0);
    EXPECT_EQ(group.count(), 2);
    EXPECT_EQ(group.Distance(0), 2);
    (*spheres)[0].position.z = -11;
    world.Frame(0.02f);
    EXPECT_THAT(events, ElementsAre("0: false to false, band 2 to 1"));
    EXPECT_THROW(group.SetCount(4), OutOfRange);
}

TEST_F(CameraTest, ReplacedCullingSpheresReportOnlyChanges) {
    auto spheres = std::make_shared<std::vector<BoundingSphere>>(2, BoundingSphere{{0, 0, 5}, 1});
    CullingGroup group;
    group.SetSpheres(spheres);
    group.SetCount(2);
    group.SetTargetCamera(&camera);
    world.Frame(0.02f);
    std::vector<std::string> events;
    group.onStateChanged = [&](const CullingGroupEvent& e) {
        events.push_back(fmt::format("{}: {} to {}", e.index, e.wasVisible, e.isVisible));
    };
    auto larger = std::make_shared<std::vector<BoundingSphere>>(*spheres);
    (*larger)[1].position.z = -50;
    larger->resize(5, {{0, 0, 5}, 1});
    group.SetSpheres(larger);
    group.SetCount(3);
    EXPECT_TRUE(group.IsVisible(0));
    world.Frame(0.02f);
    EXPECT_THAT(events, ElementsAre("1: true to false", "2: false to true"));
}

TEST_F(CameraTest, CullingGroupMayBeDestroyedInItsOwnEvent) {
    struct Owner {
        int heard = 0;
        CullingGroup group;
    };
    auto owner = std::make_unique<Owner>();
    owner->group.SetSpheres(std::make_shared<std::vector<BoundingSphere>>(3, BoundingSphere{{0, 0, 5}, 1}));
    owner->group.SetCount(3);
    owner->group.SetTargetCamera(&camera);
    owner->group.onStateChanged = [&, self = owner.get()](const CullingGroupEvent&) {
        ++self->heard;
        owner.reset();
    };
    world.Frame(0.02f);
    EXPECT_EQ(owner, nullptr);
}

}  // namespace
}  // namespace engine
