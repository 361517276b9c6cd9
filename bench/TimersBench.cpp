// 10,000 listeners, timers and scheduled callbacks, each compared with a plain loop over as many functions or times.
#include <benchmark/benchmark.h>

#include "client/common/Scheduler.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/time/TimerComponent.h"
#include "client/frame/time/TimerManager.h"
#include "engine/core/World.h"

namespace client {
namespace {

constexpr int count = 10000;
constexpr GlobalEventType event = GlobalEventType::FIT_SCREEN_FOR_WINDOW;

void ListenersPlain(benchmark::State& state) {
    int64_t heard = 0;
    std::vector<std::function<void(const Variant::List&)>> listeners;
    for (int i = 0; i < count; ++i) listeners.push_back([&heard, i](const Variant::List&) { heard += i; });
    const Variant::List none;
    for (auto _ : state)
        for (auto& listener : listeners) listener(none);
    benchmark::DoNotOptimize(heard);
}
BENCHMARK(ListenersPlain);

void Listeners(benchmark::State& state) {
    World world;
    int64_t heard = 0;
    for (int i = 0; i < count; ++i)
        MsgDispatcher::AddEventListener(event, [&heard, i](const Variant::List&) { heard += i; });
    for (auto _ : state) MsgDispatcher::SendMessage(event);
    if (heard != int64_t(count) * (count - 1) / 2 * int64_t(state.iterations()))
        state.SkipWithError("some heard nothing");
    MsgDispatcher::Instance().OnDestroy();
}
BENCHMARK(Listeners);

// Timers that are due in every update. The plain loop calls the same functions.
void TimersPlain(benchmark::State& state) {
    int64_t calls = 0;
    std::vector<TimerManager::Timer> timers;
    for (int i = 0; i < count; ++i)
        timers.push_back(std::make_shared<TimerObject>(i, TimerType::Tick, 0.0f, 0.0f, 0.0f,
                                                       [&calls, i](TimerObject&) { calls += i; }));
    for (auto _ : state)
        for (TimerManager::Timer& timer : timers) timer->Trigger();
    benchmark::DoNotOptimize(calls);
}
BENCHMARK(TimersPlain);

void Timers(benchmark::State& state) {
    World world;
    Register<TimerManager>("TimerManager");
    int64_t calls = 0;
    for (int i = 0; i < count; ++i)
        TimerManager::Instance().RegisterTickTimer([&calls, i](TimerObject&) { calls += i; });
    for (auto _ : state) TimerManager::Instance().Update();
    if (calls != int64_t(count) * (count - 1) / 2 * int64_t(state.iterations()))
        state.SkipWithError("some weren't called");
}
BENCHMARK(Timers);

// Timers that aren't due yet, as most of them in most frames.
void WaitingPlain(benchmark::State& state) {
    struct Entry {
        double due;
        std::function<void()> callback;
    };
    std::vector<Entry> entries(count, Entry{1e9, [] {}});
    double now = 1;
    benchmark::DoNotOptimize(now);
    for (auto _ : state)
        for (Entry& entry : entries) {
            if (now > entry.due) entry.callback();
            benchmark::DoNotOptimize(entry.due);
        }
}
BENCHMARK(WaitingPlain);

void WaitingScheduled(benchmark::State& state) {
    World world;
    Register<Scheduler>("Scheduler");
    auto& scheduler = SceneObject::Create("mode").AddComponent<Scheduler>();
    for (int i = 0; i < count; ++i) scheduler.AddDelayCallback(1e9f, [] {});
    for (auto _ : state) scheduler.Update();
}
BENCHMARK(WaitingScheduled);

void CountdownPlain(benchmark::State& state) {
    struct Entry {
        float left;
        std::function<void()> callback;
    };
    std::vector<Entry> entries(count, Entry{1e9f, [] {}});
    float delta = 0.02f;
    benchmark::DoNotOptimize(delta);
    for (auto _ : state) {
        for (Entry& entry : entries)
            if ((entry.left -= delta) <= 0) entry.callback();
        benchmark::ClobberMemory();
    }
}
BENCHMARK(CountdownPlain);

void CountdownObjectTimers(benchmark::State& state) {
    World world;
    Register<TimerComponent>("TimerComponent");
    auto& timers = SceneObject::Create("widget").AddComponent<TimerComponent>();
    for (int i = 0; i < count; ++i) timers.StartTimer(1e9f, 1, [](uint32_t, float, uint32_t) {});
    for (auto _ : state) timers.Update();
}
BENCHMARK(CountdownObjectTimers);

}  // namespace
}  // namespace client
