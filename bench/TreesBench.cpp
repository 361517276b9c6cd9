// Spatial searches, compared with a loop over a plain list of the same objects. Both must find the same number.
#include <benchmark/benchmark.h>

#include "client/common/BoundsOctree.h"
#include "client/common/PointOctree.h"
#include "client/common/QuadTree.h"
#include "engine/math/Random.h"

namespace client {
namespace {

constexpr float kHalfMap = 200;

struct Things {
    std::vector<std::pair<int, Bounds>> list;
    std::vector<Frustum> views;
    std::vector<Vec3> places;

    explicit Things(int64_t count) {
        Random random(1);
        auto anywhere = [&] {
            return Vec3{random.Range(-kHalfMap, kHalfMap), random.Range(0.0f, 20.0f),
                        random.Range(-kHalfMap, kHalfMap)};
        };
        for (int i = 0; i < count; ++i) list.emplace_back(i, Bounds{anywhere(), Vec3::one * random.Range(0.2f, 3.0f)});
        for (int i = 0; i < 64; ++i) {
            places.push_back(anywhere());
            views.emplace_back(Matrix4::Perspective(50, 1.8f, 0.3f, 120) *
                               Matrix4::View(places[i], Quat::Euler(20, random.Range(0.0f, 360.0f), 0)));
        }
    }
};

// Runs both searches once to compare their results, and then measures the selected one.
template <class Ours, class Plain>
void Compare(benchmark::State& state, const Things& things, const Ours& ours, const Plain& plain) {
    const bool runOurs = state.range(1);
    for (size_t i = 0; i < things.places.size(); ++i)
        if (ours(i) != plain(i)) return state.SkipWithError("the tree found something else than the list");
    size_t i = 0;
    for (auto _ : state) {
        benchmark::DoNotOptimize(runOurs ? ours(i) : plain(i));
        i = (i + 1) % things.places.size();
    }
}

void InView(benchmark::State& state) {
    Things things(state.range(0));
    BoundsOctree<int> tree(100, {}, 5, 1.25f);
    for (auto& [id, box] : things.list) tree.Add(id, box);
    std::vector<int> found;
    Compare(
        state, things,
        [&](size_t i) {
            found.clear();
            tree.GetWithinFrustum(things.views[i].planes, found);
            return found.size();
        },
        [&](size_t i) {
            found.clear();
            for (auto& [id, box] : things.list)
                if (things.views[i].Intersects(box)) found.push_back(id);
            return found.size();
        });
}

void NearPlace(benchmark::State& state) {
    Things things(state.range(0));
    PointOctree<int> tree(100, {}, 5);
    for (auto& [id, box] : things.list) tree.Add(id, box.center);
    std::vector<int> found;
    Compare(
        state, things,
        [&](size_t i) {
            tree.GetNearbyNonAlloc(things.places[i], 15, found);
            return found.size();
        },
        [&](size_t i) {
            found.clear();
            for (auto& [id, box] : things.list)
                if (SqrDistance(box.center, things.places[i]) <= 15 * 15) found.push_back(id);
            return found.size();
        });
}

void InRectangle(benchmark::State& state) {
    using namespace Hearthkit::Quadtree;
    struct Item : IHasRect {
        Rect place;
        Rect Rectangle() const override { return place; }
        int id() const override { return 0; }
    };
    Things things(state.range(0));
    std::vector<Item> items(things.list.size());
    QuadTree<Item> tree(Rect{-256, -256, 512, 512});
    for (size_t i = 0; i < items.size(); ++i) {
        items[i].place = RectExtension::CreateRectFromBounds(things.list[i].second);
        tree.Insert(&items[i]);
    }
    std::vector<Item*> found;
    auto area = [&](size_t i) { return Rect{things.places[i].x - 15, things.places[i].z - 15, 30, 30}; };
    Compare(
        state, things,
        [&](size_t i) {
            found.clear();
            tree.Query(area(i), found);
            return found.size();
        },
        [&](size_t i) {
            found.clear();
            for (Item& item : items)
                if (area(i).Overlaps(item.Rectangle())) found.push_back(&item);
            return found.size();
        });
}

void Sizes(benchmark::internal::Benchmark* bench) {
    bench->ArgNames({"things", "tree"});
    for (int things : {1000, 10000})
        for (int tree : {0, 1}) bench->Args({things, tree});
}
BENCHMARK(InView)->Apply(Sizes);
BENCHMARK(NearPlace)->Apply(Sizes);
BENCHMARK(InRectangle)->Apply(Sizes);

}  // namespace
}  // namespace client
