// The physics of hair in a crowd: 300 chains of 12 bones, two steps per frame.
#include <benchmark/benchmark.h>

#include "client/actor/bones/SpringChain.h"
#include "engine/core/World.h"
#include "engine/jobs/ParallelFor.h"

namespace client {
namespace {

// Simulates the same chains in three ways: whole frames from reading the roots to writing the
// transforms, the simulation alone, and a plain loop over simple structs. Crowd owns the chains
// and splits a frame into the steps ReadRoots, Swing and Write, which have to run in this order.
// Frames also advances a second crowd on one thread and requires identical results, so dividing
// the work among threads must not change a single bit.
constexpr int chainCount = 300, boneCount = 12;

struct Crowd {
    struct Chain {
        std::vector<SpringPoint> points;
        SpringChain bones{};
    };
    std::vector<Chain> chains{size_t(chainCount)};
    std::vector<const Transform*> drawn;
    SpringChain::Forces forces{.steps = 2, .force = {0.001f, 0, 0}};

    Crowd() {
        for (Chain& chain : chains) {
            SpringChainBuilder made;
            Transform& root = SceneObject::Create("bone").transform();
            Transform* last = &root;
            // Starts at 1 because the root already counts, which makes 12 bones, each 0.1 below
            // its parent.
            for (int i = 1; i < boneCount; ++i) {
                last = &SceneObject::Create("bone", last).transform();
                last->SetLocalPosition({0, -0.1f, 0});
            }
            made.AddTree(root);
            // Must come before the points are moved out of the builder below.
            for (const SpringPoint& point : made.points) drawn.push_back(point.m_Transform.get());
            // Gives the three settings the same value of 0.1 on all points, by way of pointers to
            // members. PlainLoop has these values as the constants 0.9 and 0.1.
            for (auto member : {&SpringPoint::m_Damping, &SpringPoint::m_Elasticity, &SpringPoint::m_Stiffness})
                made.Spread(member, 0.1f, {});
            chain.points = std::move(made.points);
        }
        for (Chain& chain : chains) chain.bones.Read(chain.points);
    }
    // Works on a range of chains. A chain's simulation uses only its own points and the shared
    // forces, so ranges that don't overlap can run on different threads.
    void Swing(size_t begin, size_t end) {
        for (size_t i = begin; i < end; ++i) chains[i].bones.Swing(chains[i].points, forces);
    }
    // Reads the roots, simulates and writes the bones, as a model does late in each frame.
    void Frame(size_t threads) {
        for (Chain& chain : chains) chain.bones.ReadRoots();
        constexpr size_t batch = 16;  // the batch size that models use
        // For one thread the batch is as large as the whole, so there is a single range of 300.
        // Otherwise 300 chains make 18 full batches of 16 and one of 12.
        ParallelFor(
            chainCount, threads == 1 ? chainCount : batch, [this](size_t begin, size_t end) { Swing(begin, end); },
            [this](size_t begin, size_t end) {
                for (size_t i = begin; i < end; ++i) chains[i].bones.Write(chains[i].points);
            });
    }
    // Reads the bones as rendering would, so that the transforms are up to date at the start of the next frame.
    float Look() const {
        // The bones are always added in the same order, so two crowds with equal positions give
        // exactly equal sums.
        float sum = 0;
        for (const Transform* bone : drawn) sum += bone->position().x;
        return sum;
    }
};

void Frames(benchmark::State& state) {
    using Clock = std::chrono::steady_clock;
    const size_t threads = size_t(state.range(0));
    World world;
    Crowd crowd, alone;
    for (auto _ : state) {
        const Clock::time_point begin = Clock::now();
        crowd.Frame(threads);
        // Only the crowd's own frame is timed. The reference crowd and the calls to Look come
        // after the clock has been read.
        state.SetIterationTime(std::chrono::duration<double>(Clock::now() - begin).count());
        // Has to advance exactly once per iteration, or the two crowds would be at different steps
        // when compared.
        alone.Frame(1);
        if (crowd.Look() != alone.Look()) return state.SkipWithError("threads change the numbers");
    }
}
BENCHMARK(Frames)
    ->Name("300 chains, from bones to bones")
    ->ArgName("threads")
    ->Arg(1)
    ->Arg(ParallelThreads)
    ->Unit(benchmark::kMicrosecond)
    ->UseManualTime();

void Sums(benchmark::State& state) {
    World world;
    Crowd crowd;
    // Skips reading the roots and writing the transforms, and runs all chains on the calling
    // thread.
    for (auto _ : state) crowd.Swing(0, chainCount);
}
BENCHMARK(Sums)->Name("300 chains, sums only")->Unit(benchmark::kMicrosecond);

// The baseline: the same calculation in a plain loop, one chain after another.
void PlainLoop(benchmark::State& state) {
    struct Point {
        Vec3 position, previous, local, offset;
        Quat localRotation, rotation, turned;
    };
    std::vector<std::array<Point, boneCount>> chains(chainCount);
    for (auto& chain : chains)
        for (int i = 0; i < boneCount; ++i) {
            // The chain hangs straight down, with point 3 at -0.3. Equal current and previous
            // positions mean that it starts at rest.
            chain[size_t(i)].position = chain[size_t(i)].previous = {0, -0.1f * float(i), 0};
            chain[size_t(i)].local = {0, i ? -0.1f : 0, 0};
        }
    for (auto _ : state)
        for (auto& chain : chains) {
            for (size_t i = 1; i < boneCount; ++i) {
                // Goes from parent to child, because each rotation builds on the one before it.
                // The root is left out and keeps its own.
                chain[i].rotation = chain[i - 1].rotation * chain[i].localRotation;
                chain[i].offset = chain[i - 1].rotation * chain[i].local;
            }
            for (int step = 0; step < 2; ++step)
                for (size_t i = 1; i < boneCount; ++i) {
                    Point& point = chain[i];
                    // Speed isn't stored; it is the distance covered since the previous step. The
                    // parent has already moved in this step, as the loop goes down the chain.
                    const Vec3 speed = point.position - point.previous, parent = chain[i - 1].position;
                    point.previous = point.position;
                    point.position += speed * 0.9f + Vec3{0.001f, 0, 0};
                    const Vec3 rest = parent + point.offset;
                    point.position += (rest - point.position) * 0.1f;
                    const float length = point.offset.length(), most = length * 1.8f;
                    const Vec3 back = rest - point.position;
                    // For a bone of 0.1 the limit is 0.18. A point 0.2 away from its rest position
                    // moves back by (0.2 - 0.18) / 0.2, a tenth of the way, and ends up exactly at
                    // the limit.
                    if (back.length() > most) point.position += back * ((back.length() - most) / back.length());
                    const Vec3 away = point.position - parent;
                    // Puts the point back at the bone's length from its parent, since the steps
                    // above may have stretched or shortened the bone.
                    point.position = parent + away * (length / away.length());
                }
            Quat turn, above;
            for (size_t i = 0; i < boneCount; ++i) {
                // The last bone has no child to point to, so it keeps the turn of the bone above
                // it.
                if (i + 1 < boneCount)
                    turn = Quat::FromTo(turn * chain[i + 1].offset, chain[i + 1].position - chain[i].position) * turn;
                const Quat rotation = turn * chain[i].rotation;
                // Turns the world rotation into one relative to the parent, whose final rotation
                // is still in above.
                chain[i].turned = above.inverse() * rotation;
                above = rotation;
            }
            benchmark::DoNotOptimize(chain);
        }
}
BENCHMARK(PlainLoop)->Name("300 chains, plain loop")->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace client
