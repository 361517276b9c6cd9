#include "engine/core/SceneObject.h"
#include "engine/render/effects/LineRenderer.h"
#include "engine/render/effects/ParticleSystem.h"
#include "engine/render/effects/TrailRenderer.h"
#include "tests/engine/render/Stage.h"

namespace engine {
namespace {

struct EffectsTest : testing::Test {
    NullDevice device{200, 100};
    TestWorld world;
    EffectsTest() { InstallRender(world, device); }
};

TEST_F(EffectsTest, StoppedParticleSystemLetsItsParticlesLiveOn) {
    SceneObject& object = SceneObject::Create("Smoke");
    ParticleSystem& system = object.AddComponent<ParticleSystem>([](ParticleSystem& each) {
        each.rateOverTime = 100;
        each.startLifetime = 1;
        each.bursts = {{0, 7}};
    });
    ParticleSystem& child = SceneObject::Create("Sparks", &object.transform()).AddComponent<ParticleSystem>();
    EXPECT_TRUE(system.isPlaying() && child.isPlaying());
    SceneObject& hidden = SceneObject::Create("Hidden", &object.transform());
    hidden.SetActive(false);
    ParticleSystem& quiet = hidden.AddComponent<ParticleSystem>([](ParticleSystem& each) { each.playOnAwake = false; });
    system.Play();
    hidden.SetActive(true);
    EXPECT_FALSE(quiet.isPlaying()) << "Play of the parent doesn't start a child that was hidden";
    world.Frame(0.1f);
    EXPECT_EQ(system.particleCount(), 17);
    system.Pause(false);
    world.Frame(0.5f);
    EXPECT_EQ(system.particleCount(), 17);
    EXPECT_TRUE(system.isPaused());
    system.Play();
    system.emission = false;
    world.Frame(0.1f);
    EXPECT_EQ(system.particleCount(), 17);
    system.emission = true;
    system.Stop();
    EXPECT_FALSE(child.isPlaying()) << "Stop also stops child systems";
    world.Frame(0.5f);
    EXPECT_EQ(system.particleCount(), 17) << "Stop keeps the living particles";
    world.Frame(0.5f);
    EXPECT_EQ(system.particleCount(), 0);
    object.SetActive(false);
    object.SetActive(true);
    EXPECT_TRUE(system.isPlaying()) << "playOnAwake starts the system at every activation";
    world.Frame(0.1f);
    EXPECT_EQ(system.particleCount(), 17);
    object.SetActive(false);
    EXPECT_EQ(system.particleCount(), 0);
}

TEST_F(EffectsTest, ParticlesCanBeReadAndWrittenBack) {
    ParticleSystem& system = SceneObject::Create("Stars").AddComponent<ParticleSystem>([](ParticleSystem& each) {
        each.rateOverTime = 0;
        each.startSpeed = 0;
        each.maxParticles = 5;
        each.looping = false;
        each.duration = 0.1f;
    });
    system.Emit(20);
    EXPECT_EQ(system.particleCount(), 5);
    std::vector<Particle> particles = system.particles();
    particles[0].remainingLifetime = 0;
    particles[1].position = {1, 2, 3};
    particles[1].velocity = {10, 0, 0};
    system.SetParticles(particles);
    world.Frame(0.05f);
    EXPECT_EQ(system.particleCount(), 4);
    EXPECT_EQ(system.particles()[0].position, (Vec3{1.5f, 2, 3}));
    world.Frame(0.1f);
    EXPECT_FALSE(system.isPlaying()) << "its duration is over";
}

TEST(EffectLayersTest, DrawOrderStaysWhileParticlesMove) {
    struct Listener : NullDevice {
        std::vector<GpuId> drawn;
        void Draw(const DrawCall& call) override { drawn.push_back(call.geometry); }
    } device;
    TestWorld world;
    InstallRender(world, device);
    SceneObject::Create("Eye").AddComponent<Camera>().clearFlags = CameraClearFlags::SolidColor;
    std::vector<SceneObject*> layers;
    for (int i = 0; i < 3; ++i) {
        layers.push_back(&SceneObject::Create("Layer"));
        layers[size_t(i)]->transform().SetPosition({0, 0, 10});
        Strong<Material> material = MakeAsset<Material>(Shader::Find("Texture"));
        // Systems with equal materials would share a draw call.
        material->SetColor("_Color", {1, 1, 1, 0.2f * float(i + 1)});
        layers[size_t(i)]->AddComponent<ParticleSystem>([&](ParticleSystem& each) {
            each.startLifetime = {0.5f, 1};
            each.SetSharedMaterial(material.get());
        });
    }
    world.Frame(0.5f);
    const std::vector<GpuId> order = std::exchange(device.drawn, {});
    for (int i = 0; i < 50; ++i) {
        world.Frame(0.03f);
        ASSERT_EQ(std::exchange(device.drawn, {}), order) << "the order stays while particles move";
    }
    DestroyImmediate(*layers[0]);
    world.Frame(0.03f);
    EXPECT_EQ(device.drawn, std::vector<GpuId>(order.begin() + 1, order.end()))
        << "the others keep their order when one system is destroyed";
}

TEST_F(EffectsTest, ParticlesWithInfiniteLifetimeStay) {
    SceneObject::Create("Eye").AddComponent<Camera>();
    ParticleSystem& system = SceneObject::Create("Stars").AddComponent<ParticleSystem>([](ParticleSystem& each) {
        each.startLifetime = std::numeric_limits<float>::infinity();
        each.sheetColumns = 4;
        each.sizeOverLifetime.keys = {{0, 1}, {1, 0}};
    });
    system.transform().SetPosition({0, 0, 3});
    world.Frame(0.5f);
    EXPECT_EQ(system.particleCount(), 5);
    EXPECT_TRUE(system.isVisible());
}

TEST_F(EffectsTest, TrailKeepsOnlyPointsWithinItsTime) {
    SceneObject& object = SceneObject::Create("Star");
    TrailRenderer& trail = object.AddComponent<TrailRenderer>([](TrailRenderer& each) { each.time = 0.5f; });
    for (int i = 0; i < 20; ++i) {
        object.transform().SetPosition({float(i), 0, 0});
        world.Frame(0.1f);
    }
    EXPECT_NEAR(trail.positionCount(), 6, 1);
    EXPECT_NEAR(trail.bounds().size().x, 6, 1.1f);
    trail.Clear();
    EXPECT_EQ(trail.positionCount(), 0);
}

TEST_F(EffectsTest, BurstOfAZeroLengthSystemComesOnce) {
    ParticleSystem& flash = SceneObject::Create("Flash").AddComponent<ParticleSystem>([](ParticleSystem& each) {
        each.looping = false;
        each.duration = 0;
        each.bursts = {{0, 7}};
    });
    for (int i = 0; i < 3; ++i) world.Frame(0.02f);
    EXPECT_EQ(flash.particleCount(), 7);
}

// No part of the trail lies where the object moved without emitting.
TEST(RibbonTest, TrailLeavesAGapWhereItDidNotEmit) {
    Stage stage;
    SceneObject& star = SceneObject::Create("Star");
    TrailRenderer& trail = star.AddComponent<TrailRenderer>();
    trail.SetSharedMaterial(stage.Plain(Color::red).get());
    for (const float x : {-2.0f, -1.5f, -1.0f, -0.5f, 0.5f, 1.0f, 1.5f, 2.0f}) {
        trail.emitting = std::fabs(x) >= 1;
        star.transform().SetPosition({x, 0, 4});
        stage.Frame();
    }
    EXPECT_TRUE(Near(stage.At(0.25f, 0.5f), Color::red));
    EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), Color::black));
    EXPECT_TRUE(Near(stage.At(0.75f, 0.5f), Color::red));
}

TEST(RibbonTest, LoopOfTwoPointsIsDrawnAsALine) {
    Stage stage;
    LineRenderer& line = SceneObject::Create("Line").AddComponent<LineRenderer>();
    line.SetSharedMaterial(stage.Plain(Color::white).get());
    line.colors.colorKeys = {{Color::red, 0}, {Color::green, 1}};
    line.SetPositions({{-2, 0, 4}, {2, 0, 4}});
    for (const bool loop : {false, true}) {
        line.loop = loop;
        stage.Frame();
        EXPECT_TRUE(Near(stage.At(0.2f, 0.5f), Color::red, 0.2f)) << loop;
        EXPECT_TRUE(Near(stage.At(0.8f, 0.5f), Color::green, 0.2f)) << loop;
    }
}

TEST_F(EffectsTest, LocalLineHasWorldBoundsAndChecksItsIndex) {
    LineRenderer& line = SceneObject::Create("Line").AddComponent<LineRenderer>();
    line.useWorldSpace = false;
    line.transform().SetPosition({10, 0, 0});
    line.SetPositions({{0, 0, 0}, {2, 0, 0}, {2, 0, 4}});
    line.startWidth = line.endWidth = 0;
    EXPECT_EQ(line.bounds().center, (Vec3{11, 0, 2}));
    EXPECT_THROW(line.SetPosition(3, {}), OutOfRange);
}

TEST_F(EffectsTest, LineStaysVisibleWhenSwitchedToLocalSpace) {
    SceneObject::Create("Eye").AddComponent<Camera>();
    LineRenderer& line = SceneObject::Create("Line").AddComponent<LineRenderer>();
    line.SetPositions({{-1, 0, -9}, {1, 0, -9}});
    world.Frame(0.02f);
    line.useWorldSpace = false;
    line.transform().SetPosition({0, 0, 14});
    world.Frame(0.02f);
    EXPECT_TRUE(line.isVisible());
}

}  // namespace
}  // namespace engine
