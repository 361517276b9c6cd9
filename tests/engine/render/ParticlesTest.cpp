#include "engine/core/SceneObject.h"
#include "engine/render/CommandBuffer.h"
#include "engine/render/effects/ParticleSystem.h"
#include "tests/CountAllocations.h"
#include "tests/engine/render/Stage.h"

namespace engine {
namespace {

// Particles, and other things that are drawn anew in each frame.
struct ParticlesTest : testing::Test {
    NullDevice device{200, 100};
    TestWorld world;
    ParticlesTest() { InstallRender(world, device); }
};

// Hierarchy: the scales of the system and its parents apply to everything. Local: only the system's own scale does.
// Shape: all scales apply, but only to the start positions.
TEST_F(ParticlesTest, ScalingModesApplyInBothSimulationSpaces) {
    struct Case {
        ParticleScaling mode;
        float spread, rest;  // the expected scale of the start positions, and that of speed, size and gravity
    };
    for (const Case& each :
         {Case{ParticleScaling::Hierarchy, 6, 6}, {ParticleScaling::Local, 3, 3}, {ParticleScaling::Shape, 6, 1}})
        for (const ParticleSpace space : {ParticleSpace::Local, ParticleSpace::World}) {
            SceneObject& window = SceneObject::Create("Window");
            window.transform().SetLocalScale(Vec3::one * 2);
            SceneObject& object = SceneObject::Create("Fountain", &window.transform());
            object.transform().SetLocalScale(Vec3::one * 3);
            ParticleSystem& system = object.AddComponent<ParticleSystem>([&](ParticleSystem& system) {
                system.scalingMode = each.mode;
                system.simulationSpace = space;
                system.rateOverTime = 0;
                system.shape = EmitterShape::Box;
                system.boxSize = {1000, 0, 0};
                system.startSize = 0;
                system.startSpeed = 0;
                system.maxParticles = 2000;
            });
            system.Emit(2000);
            EXPECT_NEAR(system.bounds().size().x, 1000 * each.spread, 10 * each.spread) << int(each.mode) << int(space);

            system.Clear();
            system.boxSize = Vec3::zero;
            system.startSpeed = 10;
            system.gravity = 1;
            system.Emit(1);
            system.Simulate(0.05f);
            const Vec3 place = system.bounds().center;
            EXPECT_NEAR(place.z, 0.5f * each.rest, 1e-3f) << int(each.mode) << int(space);
            EXPECT_NEAR(place.y, -9.81f * 0.0025f * each.rest, 1e-3f) << int(each.mode) << int(space);

            system.startSize = 2;
            system.Emit(1);
            EXPECT_NEAR(system.bounds().size().y, 3 * each.rest, 0.2f * each.rest) << int(each.mode) << int(space);
            DestroyImmediate(window);
        }
}

TEST_F(ParticlesTest, MovingObjectsLeaveAnEvenTrailAtAnyFrameRate) {
    for (const float frame : {0.01f, 0.05f, 0.12f}) {
        ParticleSystem& tail = SceneObject::Create("Fireball").AddComponent<ParticleSystem>([](ParticleSystem& each) {
            each.simulationSpace = ParticleSpace::World;
            each.rateOverTime = 100;
            each.shape = EmitterShape::Point;
            each.startSpeed = 0;
        });
        const auto fly = [&] {
            for (float time = 0; time < 1; time += frame) {
                tail.transform().Translate(Vec3::forward * (10 * frame));
                world.Frame(frame);
            }
        };
        fly();
        tail.transform().SetPosition({0, 0, 50});  // to the next enemy, where no trail leads
        fly();
        std::vector<float> gaps;
        for (int i = 1; i < tail.particleCount(); ++i)
            gaps.push_back(tail.particles()[size_t(i)].position.z - tail.particles()[size_t(i) - 1].position.z);
        std::ranges::sort(gaps);
        ASSERT_GT(gaps.size(), 150u);
        EXPECT_NEAR(gaps[gaps.size() - 2], 0.1f, 0.02f) << frame;
        EXPECT_GT(gaps.back(), 35) << frame;
        DestroyImmediate(tail.sceneObject());
    }
}

TEST_F(ParticlesTest, ParticlesStartOnlyWhereTheShapeTextureIsOpaque) {
    Image picture(2, 1, Color::red);
    picture.Set(1, 0, Color::clear);
    ParticleSystem& system = SceneObject::Create("Cloak").AddComponent<ParticleSystem>([&](ParticleSystem& each) {
        each.rateOverTime = 0;
        each.shape = EmitterShape::Box;
        each.shapeTexture = Texture::From(picture);
        each.shapeClipThreshold = 0.5f;
    });
    system.Emit(500);
    EXPECT_NEAR(system.particleCount(), 250, 60);
    for (const Particle& particle : system.particles()) {
        EXPECT_LE(particle.position.x, 0.01f);
        EXPECT_EQ(particle.startColor, Color::red);
    }
}

TEST_F(ParticlesTest, SteadyParticleSystemsAllocateNoMemory) {
    SceneObject::Create("Eye").AddComponent<Camera>();
    ParticleSystem& system = SceneObject::Create("Stars").AddComponent<ParticleSystem>([](ParticleSystem& each) {
        each.rateOverTime = 500;
        each.startLifetime = 0.5f;
    });
    system.SetSharedMaterial(MakeAsset<Material>(Shader::Find("Texture")).get());
    system.transform().SetPosition({0, 0, 3});
    world.Frames(100, 0.02f);
    const int64_t before = allocations;
    world.Frames(50, 0.02f);
    EXPECT_TRUE(system.isVisible());
    EXPECT_LT(allocations - before, 50);
}

TEST_F(ParticlesTest, DrawsRecordedInEachFrameAllocateNoMemory) {
    Camera& eye = SceneObject::Create("Eye").AddComponent<Camera>();
    Strong<Material> material = MakeAsset<Material>(Shader::Find("Color"));
    auto meadow = std::make_shared<CommandBuffer>("meadow");
    eye.AddCommandBuffer(CameraEvent::AfterOpaque, meadow);
    const std::vector<Matrix4> places(200);
    auto record = [&] {
        meadow->Clear();
        for (int i = 0; i < 20; ++i) {
            meadow->Draw(Mesh::cube(), Matrix4::identity, *material);
            meadow->DrawInstanced(Mesh::cube(), 0, *material, places);
            Render::DrawMesh(Mesh::cube(), Matrix4::identity, *material);
        }
        world.Frame(0.02f);
    };
    for (int i = 0; i < 3; ++i) record();
    const int64_t before = allocations, calls = device.drawCalls;
    record();
    EXPECT_GE(device.drawCalls - calls, 41) << "the meshes of Render::DrawMesh share one call";
    EXPECT_LT(allocations - before, 10);
}

}  // namespace
}  // namespace engine
