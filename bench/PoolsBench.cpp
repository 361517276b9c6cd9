// An object tree of 40 nodes taken from its pool, compared with a new copy. 64 trees at once, as in a crowded scene.
#include <benchmark/benchmark.h>

#include "client/assets/AssetTypes.h"
#include "client/assets/pools/PoolManager.h"
#include "client/assets/pools/PooledAsset.h"
#include "client/common/CommonTypes.h"
#include "client/common/components/MotionComponents.h"
#include "engine/core/Instantiate.h"
#include "engine/core/World.h"
#include "engine/render/RenderTypes.h"
#include "engine/render/Renderer.h"

namespace client {
namespace {

// The root counts as one of the 40 objects.
constexpr int objects = 40, figures = 64;

struct Figures {
    Figures() {
        RegisterAssetTypes();
        RegisterCommonTypes();
        RegisterRenderTypes();
        figure = &SceneObject::Create("figure");
        figure->AddComponent<PooledAssetOwnerBriskBehaviour>();
        std::vector<Transform*> bones{&figure->transform()};
        while (int(bones.size()) < objects) {
            // The parent is already in the list, since a third of the size is a smaller index:
            // bone 7 hangs under entry 2. That gives a branching tree instead of a chain.
            SceneObject& bone = SceneObject::Create(fmt::format("bone{}", bones.size()), bones[bones.size() / 3]);
            // Tested before the new bone is added, so bones 4, 8 and so on up to 36 get a
            // renderer: nine in all. Bones 10, 20 and 30 rotate.
            if (bones.size() % 4 == 0) bone.AddComponent<MeshRenderer>();
            if (bones.size() % 10 == 0) bone.AddComponent<EasyRotation>();
            bones.push_back(&bone.transform());
        }
        // Inactive, so that it costs nothing per frame. A real template would be in a bundle.
        figure->SetActive(false);
    }
    World world;
    SceneObject* figure;
};

void SpawnFromPool(benchmark::State& state) {
    Figures all;
    SpawnPool& pool = PoolManager::Create("[Pool]Bench");
    auto copies = std::make_unique<PrefabPool>(all.figure->transform());
    // The check at the end finds the pool by this name.
    copies->prefabPoolName = "figure";
    // As many as one iteration takes, so that spawning can do without new copies.
    copies->preloadAmount = figures;
    pool.CreatePrefabPool(std::move(copies));
    std::vector<PooledAssetPtr> spawned(figures);
    for (auto _ : state) {
        for (PooledAssetPtr& each : spawned)
            each =
                PooledAsset::Create<PooledAsset>(pool, pool.Spawn(all.figure->transform(), {1, 2, 3})->sceneObject());
        state.PauseTiming();
        // Returns the trees untimed, so that the next iteration finds all 64 in the pool.
        for (PooledAssetPtr& each : spawned) each->Despawn();
        state.ResumeTiming();
    }
    // More than 64 would mean that the timing included making copies.
    if (pool.GetPrefabPool("figure")->totalCount() != figures) state.SkipWithError("made new ones");
    state.SetItemsProcessed(state.iterations() * figures);
}
BENCHMARK(SpawnFromPool)->Unit(benchmark::kMicrosecond);

void CloneAnew(benchmark::State& state) {
    Figures all;
    std::vector<SceneObject*> copies(figures);
    for (auto _ : state) {
        for (SceneObject*& each : copies) {
            each = &Instantiate(*all.figure, {.position = Vec3{1, 2, 3}});
            // The template is inactive, so switching the copy on belongs to the timed work.
            each->SetActive(true);
        }
        state.PauseTiming();
        // Without this, each iteration would leave 64 trees, or 2,560 objects, in the scene.
        for (SceneObject* each : copies) DestroyImmediate(*each);
        all.world.Frame(0.01f);
        state.ResumeTiming();
    }
    // Counts trees, as the pool's benchmark does, so the two rates can be compared.
    state.SetItemsProcessed(state.iterations() * figures);
}
BENCHMARK(CloneAnew)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace client
