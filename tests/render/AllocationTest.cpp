// Grass while the camera turns: each frame must reuse the memory of the previous ones.
#include "client/frame/FrameTypes.h"
#include "client/render/grass/GrassSystemInstancingBuffer.h"
#include "client/render/quality/QualityTypes.h"
#include "engine/core/Naming.h"
#include "tests/CountAllocations.h"
#include "tests/engine/render/Stage.h"

namespace client {
namespace {

struct Meadow {
    std::vector<GrassTrunkData> clumps;
    NullDevice device;
    TestWorld world;
    Camera* eye = nullptr;
    GrassSystemInstancingBuffer* grass = nullptr;

    Meadow() {
        InstallRender(world, device);
        RegisterFrameTypes();
        RegisterRenderingTypes();
        Tags::Declare({"MainCamera"});
        eye = &SceneObject::Create("Eye").AddComponent<Camera>();
        eye->sceneObject().SetTag("MainCamera");
        std::vector<BoundingSphereData> sown(60);
        for (size_t i = 0; i < sown.size(); ++i) {
            const Vec3 place = Quat::Euler(0, float(i) * 6, 0) * Vec3{0, 0, 10 + float(i % 7) * 13};
            sown[i] = {{place, Vec3::one}, std::vector<BoundingSphereTransform>(150, {place})};
        }
        clumps = GrassTrunkData::Read(GrassTrunkData::Write(sown));
        grass = &SceneObject::Create("Grass").AddComponent<GrassSystemInstancingBuffer>([](auto& made) {
            made.vegetationLODSettings = {{{{&Mesh::quad(), MakeAsset<Material>(Shader::Find("Color"))}}}};
        });
        grass->SetGrassTrunkData(clumps);
    }
    void Turn(int frames) {
        for (int i = 0; i < frames; ++i) {
            eye->transform().SetEulerAngles({0, float(i % 36) * 50, 0});
            world.Frame(0.02f);
        }
    }
};

TEST(GrassAllocationTest, GrassAllocatesNothingWhileTheCameraTurns) {
    Meadow meadow;
    meadow.Turn(72);
    const int64_t before = allocations, drawn = meadow.device.instances;
    meadow.Turn(72);
    EXPECT_EQ(allocations - before, 0);
    EXPECT_GT(meadow.device.instances, drawn + 72 * 500);
}

}  // namespace
}  // namespace client
