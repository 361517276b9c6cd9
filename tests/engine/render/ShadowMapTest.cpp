// Shadows of a directional light, checked by the brightness of the ground below a ball. The camera looks straight down;
// the shadow falls to the right of the ball.
#include "engine/render/Light.h"
#include "engine/render/Quality.h"
#include "tests/engine/render/Stage.h"

namespace engine {
namespace {

struct ShadowMapTest : testing::Test {
    Stage stage;
    Strong<Material> paint = MakeAsset<Material>(Shader::Find("Plain"));
    Light* sun;
    MeshRenderer *ground, *ball;
    QualityLevel quality = Quality::current();

    ShadowMapTest() {
        RenderSettings::active().ambientLight = {0.2f, 0.2f, 0.2f, 1};
        stage.eye->transform().SetPosition({0, 10, 0});
        stage.eye->transform().SetEulerAngles({90, 0, 0});
        ground = &stage.Show(Mesh::plane(), paint, {});
        ball = &stage.Show(Mesh::sphere(), paint, {-1, 2, 0});
        sun = &SceneObject::Create("Sun").AddComponent<Light>();
        sun->transform().SetEulerAngles({45, 90, 0});
        sun->shadows = LightShadows::Soft;
    }
    ~ShadowMapTest() override { Quality::current() = quality; }

    // Returns the brightness of the ground at a place on the x axis.
    float GroundAt(float x) {
        stage.Frame();
        const Vec3 place = stage.eye->WorldToViewport({x, 0, 0});
        return stage.At(place.x, place.y).g;
    }
};

TEST_F(ShadowMapTest, OnlySolidObjectsInTheLightCastShadowsOnThoseThatReceiveThem) {
    constexpr float shadow = 1, sunlit = -4;
    const float light = GroundAt(sunlit);
    struct Case {
        const char* name;
        std::function<void()> change;
        bool isDark;
    };
    const Strong<Material> glass = MakeAsset<Material>(Shader::Find("Texture"));
    const Case cases[] = {
        {"soft", [] {}, true},
        {"hard", [&] { sun->shadows = LightShadows::Hard; }, true},
        {"none", [&] { sun->shadows = LightShadows::None; }, false},
        {"soft again", [&] { sun->shadows = LightShadows::Soft; }, true},
        {"switched off by the quality", [] { Quality::current().shadows = 0; }, false},
        {"out of the quality's range", [] { Quality::current().shadows = 2, Quality::current().shadowDistance = 5; },
         false},
        {"in range, hard", [] { Quality::current().shadows = 1, Quality::current().shadowDistance = 40; }, true},
        {"the ground receives none", [&] { ground->receiveShadows = false; }, false},
        {"it does", [&] { ground->receiveShadows = true; }, true},
        {"the ball casts none", [&] { ball->shadowCastingMode = ShadowCastingMode::Off; }, false},
        {"the ball is only a shadow", [&] { ball->shadowCastingMode = ShadowCastingMode::ShadowsOnly; }, true},
        {"the light doesn't reach the ball", [&] { sun->cullingMask = 1, ball->sceneObject().SetLayer(4); }, false},
        {"it does", [&] { sun->cullingMask = -1; }, true},
        {"the ball is of glass", [&] { ball->SetSharedMaterial(glass.get()); }, false},
        {"of glass and stone", [&] { ball->SetSharedMaterials({glass, paint}); }, true}};
    for (const Case& each : cases) {
        each.change();
        if (each.isDark)
            EXPECT_LT(GroundAt(shadow), light * 0.4f) << each.name;
        else
            EXPECT_NEAR(GroundAt(shadow), light, 0.02f) << each.name;
        EXPECT_NEAR(GroundAt(sunlit), light, 0.02f) << each.name;
        const bool isHidden = ball->shadowCastingMode == ShadowCastingMode::ShadowsOnly;
        EXPECT_EQ(ball->isVisible(), !isHidden) << each.name;
        if (isHidden) stage.world.Frames(2);
    }
}

TEST_F(ShadowMapTest, BrightestLightThatCastsShadowsDecides) {
    sun->shadows = LightShadows::None;
    Light& lamp = SceneObject::Create("Lamp").AddComponent<Light>([](Light& made) {
        made.intensity = 0.5f;
        made.shadows = LightShadows::Hard;
    });
    lamp.transform().SetEulerAngles({45, -90, 0});  // its shadow falls to the left
    const float light = GroundAt(3);
    EXPECT_LT(GroundAt(-3), light - 0.2f) << "the lamp's shadow";
    EXPECT_NEAR(GroundAt(1), light, 0.02f) << "the sun casts none, although it is brighter";
    DestroyImmediate(lamp.sceneObject());
    EXPECT_NEAR(GroundAt(-3), GroundAt(3), 0.02f);
}

TEST_F(ShadowMapTest, ObjectBehindTheCameraCastsItsShadowIntoTheView) {
    const float shaded = GroundAt(1);
    ball->transform().SetPosition({-13, 14, 0});  // in the same ray of light, but above the camera
    EXPECT_NEAR(GroundAt(1), shaded, 0.05f);
}

TEST_F(ShadowMapTest, SurfacesDoNotShadeThemselves) {
    ball->SetEnabled(false);
    for (const float height : {80.0f, 45.0f, 20.0f}) {
        sun->transform().SetEulerAngles({height, 30, 0});
        stage.Frame();
        float least = 1, most = 0;
        for (int x = 0; x < stage.picture.width; ++x) {
            const float light = stage.picture.At(x, stage.picture.height / 2).g;
            least = std::min(least, light > 0 ? light : 1);
            most = std::max(most, light);
        }
        EXPECT_NEAR(least, most, 0.02f) << "the sun is " << height << " degrees above the horizon";
    }
}

TEST(ShadowMapCostTest, LightWithoutShadowsCostsNoDrawCall) {
    NullDevice device;
    TestWorld world;
    InstallRender(world, device);
    SceneObject::Create("Eye").AddComponent<Camera>();
    SceneObject& stone = SceneObject::Create("Stone");
    stone.transform().SetPosition({0, 0, 5});
    MeshRenderer& renderer = stone.AddComponent<MeshRenderer>();
    renderer.SetMesh(&Mesh::cube());
    renderer.SetSharedMaterial(MakeAsset<Material>(Shader::Find("Plain")).get());
    const auto cost = [&] {
        world.Frames(2);  // the first frame may create textures and programs
        const std::array before{device.drawCalls, device.targetChanges, device.clears, int64_t(device.alive)};
        world.Frame(0.02f);
        return std::array{device.drawCalls - before[0], device.targetChanges - before[1], device.clears - before[2],
                          int64_t(device.alive) - before[3]};
    };
    const auto dark = cost();
    Light& sun = SceneObject::Create("Sun").AddComponent<Light>();
    EXPECT_EQ(cost(), dark);
    sun.shadows = LightShadows::Soft;
    EXPECT_EQ(cost()[0], dark[0] + 1) << "the stone is drawn into the shadow map, too";
    sun.shadows = LightShadows::None;
    EXPECT_EQ(cost(), dark);
}

}  // namespace
}  // namespace engine
