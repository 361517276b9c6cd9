// What runs in every frame, beside a plain loop over the same calls.
#include <benchmark/benchmark.h>

#include "client/app/AppTypes.h"
#include "client/app/MsgDispatcher.h"
#include "client/app/TimerComponent.h"
#include "client/app/TimerManager.h"
#include "client/common/CommonTypes.h"
#include "client/common/Scheduler.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"

namespace client {
namespace {

constexpr int count = 10000;

// The plain loops call through a function object, too: whoever calls an unknown listener must.
void Listeners(benchmark::State& state) {
    World world;
    MsgDispatcher::Instance();
    int64_t heard = 0;
    std::vector<std::function<void(const MsgDispatcher::Parms&)>> plain;
    for (int i = 0; i < count; ++i) {
        auto listener = [&heard](const MsgDispatcher::Parms& parms) { heard += int64_t(parms.size()); };
        MsgDispatcher::AddEventListener(GlobalEventType::LOAD_LEVEL, listener);
        plain.push_back(listener);
    }
    const MsgDispatcher::Parms parms{1, 2};
    for (auto _ : state) {
        if (state.range(0))
            MsgDispatcher::SendMessage(GlobalEventType::LOAD_LEVEL, parms);
        else
            for (auto& listener : plain) listener(parms);
        benchmark::DoNotOptimize(heard);
    }
    MsgDispatcher::Instance().OnDestroy();
}
BENCHMARK(Listeners)->ArgName("ours")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

// Running ones, of which one in a hundred calls back.
void ObjectTimers(benchmark::State& state) {
    World world;
    Log::echo = false;
    RegisterAppTypes();
    auto& timers = SceneObject::Create("timers").AddComponent<TimerComponent>();
    struct Plain {
        float left;
        std::function<void(uint32_t, float, uint32_t)> call;
    };
    int64_t heard = 0;
    std::vector<Plain> plain;
    for (int i = 0; i < count; ++i) {
        auto call = [&heard](uint32_t, float, uint32_t) { ++heard; };
        timers.StartTimer(1, 0, call);
        plain.push_back({1, call});
    }
    world.Frame(0.01f);
    for (auto _ : state) {
        if (state.range(0)) {
            timers.Update();
        } else {
            for (Plain& each : plain)
                if ((each.left -= 0.01f) <= 0) each.left = 1, each.call(1, 0, 1);
        }
        benchmark::DoNotOptimize(heard);
    }
}
BENCHMARK(ObjectTimers)->ArgName("ours")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

void ScheduledCalls(benchmark::State& state) {
    World world;
    RegisterCommonTypes();
    auto& scheduler = SceneObject::Create("scheduler").AddComponent<Scheduler>();
    struct Plain {
        double due;
        std::function<void()> call;
    };
    std::vector<Plain> plain;
    int64_t heard = 0;
    for (int i = 0; i < count; ++i) {
        scheduler.AddDelayCallback(1e6f, [&heard] { ++heard; });
        plain.push_back({1e6, [&heard] { ++heard; }});
    }
    world.Frame(0.01f);
    for (auto _ : state) {
        if (state.range(0)) {
            scheduler.Update();
        } else {
            const double now = Time::exactTime();
            for (Plain& each : plain)
                if (now > each.due) each.call();
        }
        benchmark::DoNotOptimize(heard);
    }
}
BENCHMARK(ScheduledCalls)->ArgName("ours")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace client
