// Maps: the ground queries of moving creatures, a frame over 50,000 streamed objects, and the longest frame while the
// sample's largest map loads.
#include <benchmark/benchmark.h>

#include "client/scene/ground/GridMap.h"
#include "client/scene/live/SceneObjectLayer.h"
#include "client/scene/loading/MapLoader.h"
#include "client/scene/objects/SESceneData.h"
#include "engine/math/Random.h"
#include "engine/render/RenderTypes.h"
#include "tests/sample/play/ValleyGame.h"

namespace client {
namespace {

// ---- ground queries of moving creatures

constexpr int side = 512;

// Holds the same ground twice, as plain heights for the loop by hand and as nodes in the global
// GridMap. The fixed seed gives both benchmarks the same places.
struct Walkers {
    std::vector<float> heights = std::vector<float>(side * side);
    std::vector<Vec2> places;

    Walkers() {
        ASNodeInfoList list;
        list.numCol = list.numRow = side;
        for (int x = 0; x < side; ++x)
            for (int z = 0; z < side; ++z) {
                const float y = std::sin(float(x) * 0.1f) * 3;
                // Rows of equal z follow each other, so x = 3, z = 2 is at 2 * 512 + 3 = 1027.
                // GroundByHand relies on this order. The nodes are added column by column instead,
                // but each carries its own x and z.
                heights[size_t(z * side + x)] = y;
                list.nodeArray.push_back({x, y, z, 1});
            }
        GridMap::Instance().initASNodeInfoList(list);
        Random random(1);
        // Stays below 511, because a place in cell 510 still needs the corners at 511, the last
        // ones there are. The y of a place is its z on the map.
        for (int i = 0; i < 100'000; ++i) places.push_back({random.Range(0.0f, 510.9f), random.Range(0.0f, 510.9f)});
    }
    // The map is global and would otherwise outlive this benchmark.
    ~Walkers() { GridMap::Release(); }
};

void GroundOurs(benchmark::State& state) {
    Walkers walkers;
    double sum = 0;
    for (auto _ : state) {
        // Starts anew in each pass, so the counter shows the sum of one pass, however many the
        // library runs. Similar sums in both benchmarks show that they answer the same questions.
        sum = 0;
        for (const Vec2& place : walkers.places) {
            GridMap& ground = GridMap::Instance();
            float y = 0;
            if (ground.CanMove(int(place.x), int(place.y)) && ground.DetectGround(place.x, place.y, y)) sum += y;
        }
    }
    state.counters["sum"] = sum;
}
BENCHMARK(GroundOurs)->Name("100,000 questions about the ground/ours")->Unit(benchmark::kMicrosecond);

void GroundByHand(benchmark::State& state) {
    Walkers walkers;
    double sum = 0;
    for (auto _ : state) {
        sum = 0;
        for (const Vec2& place : walkers.places) {
            const int x = int(place.x), z = int(place.y);
            if (x < 0 || z < 0 || x >= side - 1 || z >= side - 1) continue;
            const float* cell = &walkers.heights[size_t(z * side + x)];
            if (std::isnan(cell[0]) || std::isnan(cell[1]) || std::isnan(cell[side]) || std::isnan(cell[side + 1]))
                continue;
            const float right = place.x - float(x), up = place.y - float(z);
            // Blends along x on both edges of the cell, then between the edges along z. Corners 1,
            // 2 below and 3, 4 above with right = 0.5 and up = 0.25 give 1.5 and 3.5, and so 2.
            sum += Lerp(Lerp(cell[0], cell[1], right), Lerp(cell[side], cell[side + 1], right), up);
        }
    }
    state.counters["sum"] = sum;
}
BENCHMARK(GroundByHand)->Name("100,000 questions about the ground/by hand")->Unit(benchmark::kMicrosecond);

// ---- a frame over streamed objects

constexpr int streamed = 50'000;

struct Scenery {
    World world;
    Camera* eye = nullptr;
    std::shared_ptr<SESceneData> data = std::make_shared<SESceneData>();

    Scenery() {
        RegisterRenderTypes();
        eye = &SceneObject::Create("eye").AddComponent<Camera>();
        Random random(1);
        for (int i = 0; i < streamed; ++i)
            data->SceneChunkList.push_back(
                {.position = {random.Range(-400.0f, 400.0f), 0, random.Range(-400.0f, 400.0f)},
                 .activeBoundRadius = 3});
    }
    void Turn() { eye->transform().SetEulerAngles({0, heading += 3, 0}); }
    float heading = 0;
};

void StreamingOurs(benchmark::State& state) {
    Scenery scenery;
    SceneObjectLayer::Objects objects;
    for (const SceneObjConfig& config : scenery.data->SceneChunkList)
        objects.push_back(std::make_shared<LiveSceneObj>(std::shared_ptr<const SceneObjConfig>(scenery.data, &config)));
    SceneObjectLayer layer(eSceneLayer::eObject, std::move(objects), true);
    layer.SetCamera(scenery.eye);
    for (auto _ : state) {
        scenery.Turn();
        // Culling has to follow the turn and precede CheckVisible, or the layer would work with
        // the view of the frame before.
        CullingGroup::UpdateFor(*scenery.eye);
        layer.CheckVisible({}, 0);
    }
}
BENCHMARK(StreamingOurs)->Name("frame over 50,000 streamed objects/ours")->Unit(benchmark::kMicrosecond);

void StreamingByHand(benchmark::State& state) {
    Scenery scenery;
    std::vector<bool> seen(streamed), shown(streamed);
    std::deque<int> coming;
    for (auto _ : state) {
        scenery.Turn();
        const Frustum view = scenery.eye->frustum();
        for (size_t i = 0; i < seen.size(); ++i) {
            const SceneObjConfig& object = scenery.data->SceneChunkList[i];
            bool now = true;
            for (const Plane& plane : view.planes)
                now = now && plane.Distance(object.position) >= -object.activeBoundRadius;
            // Queues an object when it comes into view, not in each frame that it stays there.
            if (now && !seen[i]) coming.push_back(int(i));
            seen[i] = now;
        }
        // Shows at most four objects in a frame. Those that have left the view while waiting are
        // dropped without using up one of the four, as continue still runs pop_front.
        for (int left = 4; left > 0 && !coming.empty(); coming.pop_front()) {
            if (!seen[size_t(coming.front())]) continue;
            shown[size_t(coming.front())] = true;
            --left;
        }
    }
}
BENCHMARK(StreamingByHand)->Name("frame over 50,000 streamed objects/by hand")->Unit(benchmark::kMicrosecond);

// ---- loading a map

// Reports the longest frame between choosing a hero and standing in the meadow.
double LongestFrame() {
    // nothing is drawn, because the one-time cost of rendering isn't measured here
    ValleyGame game({}, std::make_unique<NullDevice>());
    game.valley->SetHome(2, {50, 51});
    game.clockRuns = true;
    const SequenceHandle hand = RunSequence(sample::Evening::Login());
    double longest = 0;
    auto isLoading = [] { return MapLoader::hasInstance() && MapLoader::Instance()->IsLoadingMap(); };
    while (!hand.isDone()) {
        const bool wasLoading = isLoading();
        game.Frame();
        // Asking before and after the frame also counts the frame in which loading begins and the
        // one in which it ends.
        if (wasLoading || isLoading()) longest = std::max(longest, game.computed);
    }
    return longest;
}

// Runs in another process, which prints its result, since a game leaves global state behind.
double LongestFrameElsewhere() {
    const std::string program = fs::read_symlink("/proc/self/exe").string();
    FILE* game = popen(fmt::format("IS_GAME=1 '{}' '--benchmark_filter=longest frame'", program).c_str(), "r");
    double longest = 0;
    // A line that doesn't match leaves the value alone, so other output of the process does no
    // harm. If the process can't start or prints no result, 0 remains, which MapComes reports as
    // an error.
    for (char line[4096]; game && fgets(line, sizeof line, game);) std::sscanf(line, "longest frame: %lf", &longest);
    if (game) pclose(game);
    return longest;
}

void MapComes(benchmark::State& state) {
    // Has to come first: the started process runs this same benchmark, and would otherwise start
    // another one in turn.
    if (getenv("IS_GAME")) {
        fmt::print("longest frame: {}\n", LongestFrame());
        return state.SkipWithError("the other process tells");
    }
    // Static, so the other process runs once even if the library calls this function repeatedly.
    static const double longest = LongestFrameElsewhere();
    if (longest == 0) return state.SkipWithError("the meadow can't be reached");
    // The frame time is in milliseconds, while the library expects seconds.
    for (auto _ : state) state.SetIterationTime(longest / 1000);
}
BENCHMARK(MapComes)
    ->Name("the sample's largest map comes/longest frame")
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime()
    ->Iterations(1);

}  // namespace
}  // namespace client
