// A meadow of 100,000 blades in 1,000 clumps, with a camera that turns so fast that the visible set is rebuilt in every
// frame. The baseline is a plain loop that tests the same spheres, copies the same matrices, and records and plays the
// same draw calls.
#include <benchmark/benchmark.h>

#include "client/frame/FrameTypes.h"
#include "client/render/grass/GrassSystemInstancingBuffer.h"
#include "client/render/grass/InstancingCommandBuffer.h"
#include "client/render/quality/QualityTypes.h"
#include "engine/core/Naming.h"
#include "engine/core/World.h"
#include "engine/math/Random.h"
#include "engine/render/Render.h"

namespace client {
namespace {

constexpr int clumpCount = 1000, bladesEach = 100, kinds = 2, levels = 3;
constexpr float reach[levels] = {30, 60, 90};

struct Meadow {
    std::vector<GrassTrunkData> clumps;
    // `device` stands before `world`, so it is destroyed after it and outlives the world that was
    // set up to draw with it.
    NullDevice device;
    World world;
    Camera* eye;
    std::vector<VegetationSettings> looks;
    float turn = 0;

    Meadow() {
        InstallRender(world, device);
        RegisterFrameTypes();
        RegisterRenderingTypes();
        Tags::Declare({"MainCamera"});
        eye = &SceneObject::Create("Eye").AddComponent<Camera>();
        eye->sceneObject().SetTag("MainCamera");
        // The fixed seed gives both contestants the same meadow.
        Random random(1);
        std::vector<BoundingSphereData> sown(clumpCount);
        for (BoundingSphereData& clump : sown) {
            // The root spreads the clumps evenly over the disc, where a plain random radius would
            // crowd them in the middle. A draw of 0.25 gives a radius of 47.5, and about a quarter
            // of the clumps lie within it, just as a quarter of the area does.
            const float way = std::sqrt(random.Range(0.0f, 1.0f)) * 95, angle = random.Range(0.0f, 2 * kPi);
            clump.bounds = {{std::cos(angle) * way, 0, std::sin(angle) * way}, Vec3::one * 1.5f};
            for (int i = 0; i < bladesEach; ++i)
                clump.children.push_back({clump.bounds.center + Vec3{random.Range(-1.0f, 1.0f), 0, 0}, Vec3::one,
                                          Quat::Euler(0, random.Range(0.0f, 359.0f), 0),
                                          uint8_t(random.Range(0, kinds))});
        }
        clumps = GrassTrunkData::Read(GrassTrunkData::Write(sown));
        for (int kind = 0; kind < kinds; ++kind) {
            VegetationSettings& look = looks.emplace_back();
            for (int level = 0; level < levels; ++level)
                look.lodSettings.push_back({&Mesh::quad(), MakeAsset<Material>(Shader::Find("Color"))});
        }
    }
    // The angle grows without being wrapped: 77, 154, and 385 in the fifth frame, which is the
    // same direction as 25.
    void Turn() { eye->transform().SetEulerAngles({0, turn += 77, 0}); }
};

struct Ours : Meadow {
    GrassSystemInstancingBuffer* grass;

    Ours() {
        grass = &SceneObject::Create("Grass").AddComponent<GrassSystemInstancingBuffer>([this](auto& made) {
            made.vegetationLODSettings = looks;
            made.lodSparse2 = made.lodSparse3 = 0;
        });
        grass->SetGrassTrunkData(clumps);
    }
    void Frame() {
        Turn();
        world.Frame(0.02f);
    }
};

struct Plain : Meadow {
    CommandBuffer orders;
    // Clearing these lists keeps their memory, so after some frames they hardly allocate any more.
    std::vector<Matrix4> seen[levels][kinds];

    void Gather() {
        for (auto& level : seen)
            for (std::vector<Matrix4>& kind : level) kind.clear();
        const Frustum view = eye->frustum();
        const Vec3 from = eye->transform().position();
        for (const GrassTrunkData& clump : clumps) {
            // A sphere is kept unless it lies wholly behind one of the planes. With a radius of 2,
            // a centre 1.5 behind a plane passes and one 2.5 behind it doesn't.
            if (!std::all_of(view.planes.begin(), view.planes.end(),
                             [&](const Plane& side) { return side.Distance(clump.centerPos) >= -clump.radius(); }))
                continue;
            const float away = Distance(clump.centerPos, from);
            // Finds the first reach that is greater than the distance: 29 gives level 0, exactly
            // 30 gives 1, 75 gives 2. From 90 on the result is 3, which is no level, so the clump
            // is skipped.
            const auto level = size_t(std::upper_bound(reach, reach + levels, away) - reach);
            if (level == levels) continue;
            for (size_t i = 0; i < size_t(clump.childCount); ++i)
                seen[level][clump.m_GrassType[i]].push_back(clump.m_GrassMatrix[i]);
        }
    }
    void Frame() {
        Turn();
        // Needs the camera's new direction, so it comes after Turn.
        Gather();
        orders.Clear();
        for (size_t level = 0; level < levels; ++level)
            for (size_t kind = 0; kind < kinds; ++kind) {
                std::span<const Matrix4> rest = seen[level][kind];
                const VegetationLODSettings& look = looks[kind].lodSettings[level];
                // Splits a list that is longer than one call may hold. The last call takes what is
                // left, and an empty list makes no call at all.
                while (!rest.empty()) {
                    const size_t some = std::min(rest.size(), InstancingCommandBuffer::maxInstanceCount);
                    orders.DrawInstanced(*look.instanceMesh, 0, *look.instanceMaterial, rest.first(some));
                    rest = rest.subspan(some);
                }
            }
        orders.Play();
    }
};

template <class Way>
void BM_Grass(benchmark::State& state) {
    Way way;
    // Lets lists grow to their usual size before the measurement.
    for (int i = 0; i < 20; ++i) way.Frame();
    // The device's totals include the warm-up, so they are noted here and subtracted below. The
    // counters then show blades and calls per measured frame.
    const int64_t blades = way.device.instances, calls = way.device.drawCalls;
    for (auto _ : state) way.Frame();
    state.counters["blades"] = double(way.device.instances - blades) / double(state.iterations());
    state.counters["calls"] = double(way.device.drawCalls - calls) / double(state.iterations());
}
BENCHMARK(BM_Grass<Ours>)->Unit(benchmark::kMicrosecond);
BENCHMARK(BM_Grass<Plain>)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace client
