// 100,000 components with a per-frame hook, compared with a loop of plain virtual calls that do the same.
#include <benchmark/benchmark.h>

#include "engine/core/World.h"

namespace engine {
namespace {

constexpr int count = 100000;

class Counter : public Component {
public:
    int64_t sum = 0;
    void Update() override { sum += 3; }
    BOOST_DESCRIBE_CLASS(Counter, (Component), (), (), ())
};

struct Plain {
    int64_t sum = 0;
    std::array<char, 150> rest{};  // makes the object as large as a component
    virtual ~Plain() = default;
    virtual void Update() { sum += 3; }
};

void Hooks(benchmark::State& state) {
    Register<Counter>("bench.Counter");
    World world;
    std::vector<Counter*> counters;
    for (int i = 0; i < count; ++i) counters.push_back(&SceneObject::Create("counter").AddComponent<Counter>());
    // This unmeasured frame is already the first Update of each counter, which is why `frames`
    // starts at 1. After ten measured frames it is 11, and each sum has to be 33.
    world.Frame(0.01f);
    int64_t frames = 1;
    for (auto _ : state) {
        world.Frame(0);
        ++frames;
    }
    // The check compares totals, so a single missed or extra call leaves a sum that is off by 3.
    for (Counter* counter : counters)
        if (counter->sum != frames * 3) state.SkipWithError("a hook was missed");
}
BENCHMARK(Hooks)->Name("100,000 update hooks/ours")->Unit(benchmark::kMicrosecond);

void VirtualCalls(benchmark::State& state) {
    std::vector<std::unique_ptr<Plain>> things;
    for (int i = 0; i < count; ++i) things.push_back(std::make_unique<Plain>());
    for (auto _ : state) {
        for (const auto& thing : things) thing->Update();
        // Makes the compiler assume that the sums are read here. Without it, the additions of
        // several rounds could be merged into one.
        benchmark::ClobberMemory();
    }
}
BENCHMARK(VirtualCalls)->Name("100,000 update hooks/plain virtual calls")->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
