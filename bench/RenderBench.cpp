// A full frame: 2,000 visible renderers with 50 materials, 200 of them skinned characters with 40 bones, drawn to a
// device that only counts. The baseline is a plain loop that culls, sorts and issues the same calls from flat arrays.
#include <benchmark/benchmark.h>

#include "engine/core/World.h"
#include "engine/math/Random.h"
#include "engine/render/Render.h"
#include "engine/render/SkinnedMeshRenderer.h"

namespace engine {
namespace {

// The figures are among the 2,000 things, which leaves 1,800 plain ones.
constexpr int things = 2000, figures = 200, materials = 50, bones = 40;

struct Crowd {
    // Outlives the world, which is declared after it.
    NullDevice device;
    World world;
    Camera* eye;
    // Holds the materials for as long as the crowd exists; AddFigure and the renderers get plain
    // pointers.
    std::vector<Strong<Material>> paints;
    Strong<Mesh> body = MakeAsset<Mesh>();

    Crowd() {
        InstallRender(world, device);
        eye = &SceneObject::Create("Eye").AddComponent<Camera>();
        eye->clearFlags = CameraClearFlags::SolidColor;
        for (int i = 0; i < materials; ++i) {
            paints.push_back(MakeAsset<Material>(Shader::Find("Color")));
            paints.back()->SetColor("_Color", Color::FromHsv(float(i) / materials, 1, 1));
        }
        body->SetPositions(Mesh::cube().positions());
        body->SetTriangles(Mesh::cube().indices());
        // Each of the 24 vertices has its full weight on the first bone. The figure still has all
        // 40 bones, so the work for its matrices stays the same.
        body->SetBones(std::vector<Vec4>(24, {1, 0, 0, 0}), std::vector<Vec4>(24));
        body->SetBindPoses(std::vector<Matrix4>(bones, Matrix4::Translation({0, -1, 0})));
        // A fixed seed gives both benchmarks the same crowd.
        Random random(1);
        for (int i = 0; i < things; ++i) {
            SceneObject& object = SceneObject::Create("Thing");
            object.transform().SetPosition(
                {random.Range(-8.0f, 8.0f), random.Range(-5.0f, 5.0f), random.Range(20.0f, 200.0f)});
            // Materials take turns: thing 123 gets number 23. Each one ends up on 40 things, four
            // of them figures.
            Material* paint = paints[size_t(i % materials)].get();
            if (i < figures) {
                AddFigure(object, paint);
                continue;
            }
            MeshRenderer& renderer = object.AddComponent<MeshRenderer>();
            renderer.SetMesh(&Mesh::cube());
            renderer.SetSharedMaterial(paint);
        }
        // Gets the first frame over with before anything is timed.
        world.Frame(0.02f);
    }

    void AddFigure(SceneObject& object, Material* paint) {
        std::vector<Ref<Transform>> skeleton;
        // Bone 0 hangs under the object and each later bone under the one with half its number, so
        // bone 5 is a child of bone 2. The parent is always made first.
        for (int i = 0; i < bones; ++i)
            skeleton.push_back(
                &SceneObject::Create("Bone", i ? &skeleton[size_t(i / 2)]->transform() : &object.transform())
                     .transform());
        SkinnedMeshRenderer& renderer = object.AddComponent<SkinnedMeshRenderer>();
        renderer.SetMesh(body.get());
        renderer.SetBones(skeleton);
        renderer.SetRootBone(skeleton[0].get());
        renderer.SetSharedMaterial(paint);
    }
};

void BM_Picture(benchmark::State& state) {
    Crowd crowd;
    // The setup has already drawn a frame, so only the difference counts.
    const int64_t before = crowd.device.drawCalls;
    // Draws without a world frame, so updates aren't part of the time.
    for (auto _ : state) Render::DrawFrame();
    state.counters["calls"] = double(crowd.device.drawCalls - before) / double(state.iterations());
}
BENCHMARK(BM_Picture)->Unit(benchmark::kMicrosecond);

// The baseline: draws the same frame without the engine's renderer, from only the data that this frame needs.
struct Plain {
    struct Thing {
        Bounds bounds;
        // The world matrix fills the front; the rest stays zero.
        std::array<Vec4, 6> constants{};
        // The skeleton is an index into skeletons, or -1 for a thing without bones.
        int material, skeleton;
    };
    std::vector<Thing> all;
    std::vector<std::array<Matrix4, bones>> skeletons;
    std::array<Matrix4, bones> bindPoses;
    std::array<std::array<Vec4, 4>, materials> values{};
    // Three rows for each of the 40 bones. One buffer serves all figures in turn.
    std::vector<Vec4> palette = std::vector<Vec4>(size_t(bones) * 3);
    struct Entry {
        uint64_t key;
        const Thing* thing;
    };
    // Kept between frames, so that later frames reuse its memory.
    std::vector<Entry> seen;

    explicit Plain(Crowd& crowd) {
        bindPoses.fill(Matrix4::Translation({0, -1, 0}));
        // Skinned renderers derive from MeshRenderer, so this finds the figures too; the cast
        // below tells them apart.
        for (MeshRenderer* renderer : SceneObject::FindComponents<MeshRenderer>()) {
            // Materials are dealt out in the order found instead of being looked up. Each still
            // gets 40 things.
            Thing thing{renderer->bounds(), {}, int(all.size()) % materials, -1};
            std::memcpy(thing.constants.data(), renderer->transform().localToWorld().data(), sizeof(Matrix4));
            if (auto* figure = dynamic_cast<SkinnedMeshRenderer*>(renderer)) {
                thing.skeleton = int(skeletons.size());
                std::array<Matrix4, bones>& skeleton = skeletons.emplace_back();
                // Nothing in the crowd moves, so matrices taken once stay right for each frame.
                for (size_t i = 0; i < bones; ++i) skeleton[i] = figure->bones()[i]->localToWorld();
            }
            all.push_back(thing);
        }
    }

    void Draw(Device& device, const Camera& eye) {
        const Frustum frustum = eye.frustum();
        const Vec3 from = eye.transform().position();
        seen.clear();
        for (const Thing& thing : all) {
            if (!frustum.Intersects(thing.bounds)) continue;
            const float distance = SqrDistance(thing.bounds.center, from);
            // The distance band is in the upper half of the key and the material in the lower
            // half. The bits of a positive float sort like its value, and the shift keeps the
            // exponent and two more bits, which makes four bands per doubling. Squared distances
            // 400 and 440 both fall into the band from 384 to 448, so those things are ordered by
            // material.
            seen.push_back(
                {uint64_t(std::bit_cast<uint32_t>(distance) >> 21) << 32 | uint64_t(thing.material), &thing});
        }
        // Entries with equal keys may come in any order, as they share both band and material.
        std::sort(seen.begin(), seen.end(), [](const Entry& a, const Entry& b) { return a.key < b.key; });
        DrawCall call;
        // All things use one program and one shape, so these are set once for the whole frame.
        call.program = call.geometry = 1;
        call.indexCount = 36;
        for (const Entry& entry : seen) {
            const Thing& thing = *entry.thing;
            call.material = {values[size_t(thing.material)], uint64_t(thing.material + 1)};
            call.object = {thing.constants, 0};
            // The call is reused, so without this a plain thing would carry the bones of the
            // figure before it.
            call.bones = {};
            if (thing.skeleton >= 0) {
                for (size_t i = 0; i < bones; ++i) {
                    // The bind pose applies first and takes a vertex into the space of its bone;
                    // the bone's matrix then takes it into the world.
                    const Matrix4 matrix = skeletons[size_t(thing.skeleton)][i] * bindPoses[i];
                    // The fourth row of such a matrix is (0, 0, 0, 1) and is left out. Bone 2
                    // fills entries 6 to 8.
                    for (int row = 0; row < 3; ++row)
                        palette[i * 3 + size_t(row)] = {matrix(row, 0), matrix(row, 1), matrix(row, 2), matrix(row, 3)};
                }
                call.bones = {palette, uint64_t(thing.skeleton + 1)};
            }
            // Comes before the next entry, because the next figure overwrites the palette.
            device.Draw(call);
        }
    }
};

void BM_PicturePlain(benchmark::State& state) {
    Crowd crowd;
    // Copies what it needs after the crowd's first frame, outside the timing. From then on it uses
    // only the crowd's device and camera.
    Plain plain(crowd);
    const int64_t before = crowd.device.drawCalls;
    for (auto _ : state) plain.Draw(crowd.device, *crowd.eye);
    // Comparable with the counter of BM_Picture, which shows whether both issue as many calls per
    // frame.
    state.counters["calls"] = double(crowd.device.drawCalls - before) / double(state.iterations());
}
BENCHMARK(BM_PicturePlain)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
