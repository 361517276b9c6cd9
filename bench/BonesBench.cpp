// Hair in a crowd: 300 chains of 12 bones, two steps a frame.
#include <benchmark/benchmark.h>

#include "client/actor/bones/SpringChain.h"
#include "engine/core/World.h"
#include "engine/jobs/ThreadPool.h"

namespace client {
namespace {

constexpr int chainCount = 300, boneCount = 12;

struct Crowd {
    World world;
    struct Chain {
        std::vector<SpringPoint> points;
        SpringChain bones{};
    };
    std::vector<Chain> chains{size_t(chainCount)};
    SpringChain::Forces forces{.steps = 2, .force = {0.001f, 0, 0}};

    Crowd() {
        for (Chain& chain : chains) {
            SpringChainBuilder made;
            Transform& root = SceneObject::Create("bone").transform();
            Transform* last = &root;
            for (int i = 1; i < boneCount; ++i) {
                last = &SceneObject::Create("bone", last).transform();
                last->SetLocalPosition({0, -0.1f, 0});
            }
            made.AddTree(root);
            for (auto member : {&SpringPoint::m_Damping, &SpringPoint::m_Elasticity, &SpringPoint::m_Stiffness})
                made.Spread(member, 0.1f, {});
            chain.points = std::move(made.points);
        }
        for (Chain& chain : chains) chain.bones.Read(chain.points);
    }
    void Swing(size_t begin, size_t end) {
        for (size_t i = begin; i < end; ++i) chains[i].bones.Swing(chains[i].points, forces);
    }
    float Sum() const {
        float sum = 0;
        for (const Chain& chain : chains)
            for (const SpringPoint& point : chain.points) sum += point.m_Position.x + point.m_Position.y;
        return sum;
    }
};

void WholeFrame(benchmark::State& state) {
    Crowd crowd;
    for (auto _ : state)
        for (Crowd::Chain& chain : crowd.chains) {
            SpringChain::Restore(chain.points);
            chain.bones.Read(chain.points);
            chain.bones.Swing(chain.points, crowd.forces);
            chain.bones.Write(chain.points);
        }
}
BENCHMARK(WholeFrame)->Name("300 chains, bones read and written")->Unit(benchmark::kMicrosecond)->UseRealTime();

void Sums(benchmark::State& state) {
    Crowd crowd;
    const size_t threads = size_t(state.range(0)), share = chainCount / threads;
    ThreadPool pool(threads);
    for (auto _ : state) {
        if (threads == 1) {
            crowd.Swing(0, chainCount);
            continue;
        }
        std::vector<JobHandle> parts;
        for (size_t i = 1; i < threads; ++i)
            parts.push_back(pool.Start([&, i](const Job&) { crowd.Swing(i * share, (i + 1) * share); }));
        crowd.Swing(0, share);
        for (const JobHandle& part : parts) part->Wait();
    }
    state.counters["frames' sum"] = crowd.Sum();
}
BENCHMARK(Sums)
    ->Name("300 chains, sums only")
    ->ArgName("threads")
    ->Arg(1)
    ->Arg(4)
    ->Iterations(2000)
    ->Unit(benchmark::kMicrosecond)
    ->UseRealTime();

// The same sums, written down plainly for one chain after the other.
void PlainLoop(benchmark::State& state) {
    struct Point {
        Vec3 position, previous, offset;
    };
    std::vector<std::array<Point, boneCount>> chains(chainCount);
    for (auto& chain : chains)
        for (int i = 0; i < boneCount; ++i) {
            chain[size_t(i)].position = chain[size_t(i)].previous = {0, -0.1f * float(i), 0};
            chain[size_t(i)].offset = {0, i ? -0.1f : 0, 0};
        }
    std::array<Quat, boneCount> turns;
    for (auto _ : state)
        for (auto& chain : chains) {
            for (int step = 0; step < 2; ++step)
                for (size_t i = 1; i < boneCount; ++i) {
                    Point& point = chain[i];
                    const Vec3 speed = point.position - point.previous, parent = chain[i - 1].position;
                    point.previous = point.position;
                    point.position += speed * 0.9f + Vec3{0.001f, 0, 0};
                    const Vec3 rest = parent + point.offset;
                    point.position += (rest - point.position) * 0.1f;
                    const float length = point.offset.length(), most = length * 1.8f;
                    const Vec3 back = rest - point.position;
                    if (back.length() > most) point.position += back * ((back.length() - most) / back.length());
                    const Vec3 away = point.position - parent;
                    point.position = parent + away * (length / away.length());
                }
            turns[0] = Quat::identity;
            for (size_t i = 1; i < boneCount; ++i) {
                const Vec3 now = chain[i].position - chain[i - 1].position;
                turns[i] = Quat::FromTo(turns[i - 1] * chain[i].offset, now) * turns[i - 1];
            }
            benchmark::DoNotOptimize(turns);
        }
}
BENCHMARK(PlainLoop)->Name("300 chains, plain loop")->Unit(benchmark::kMicrosecond)->UseRealTime();

}  // namespace
}  // namespace client
