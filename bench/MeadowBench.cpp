// The meadow's picture as the hero sees it on his arrival: what it asks of the drawing device, which draws nothing
// here, and what that costs the program.
#include <benchmark/benchmark.h>

#include "bench/FreshTables.h"
#include "sample/program/TimedDevice.h"

namespace client {
namespace {

void Evening_PictureOfTheMeadow(benchmark::State& state) {
    constexpr double mostCalls = 150, mostTriangles = 200'000;  // what phones have time for
    auto eyes = std::make_unique<sample::TimedDevice>(std::make_unique<NullDevice>());
    const sample::TimedDevice& device = *eyes;
    ValleyGame game({}, std::move(eyes));
    game.valley->SetHome(2, {50, 51});
    ReadTablesAnew(game);
    game.Play(sample::Evening::Login());
    game.Pass(14);  // the meadow has a story to tell first
    Render::draws = true;
    Render::DrawFrame();
    const int64_t calls = device.drawCalls(), triangles = device.triangles();
    for (auto _ : state) Render::DrawFrame();
    auto each = [&](int64_t sum) { return double(sum) / double(state.iterations()); };
    state.counters["calls"] = each(device.drawCalls() - calls);
    state.counters["triangles"] = each(device.triangles() - triangles);
    if (state.counters["calls"] > mostCalls || state.counters["triangles"] > mostTriangles)
        state.SkipWithError("phones can't draw the meadow in time");
}
BENCHMARK(Evening_PictureOfTheMeadow)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace client
