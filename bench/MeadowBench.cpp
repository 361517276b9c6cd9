// A frame of the meadow as the player sees it on arrival: the draw calls and triangles, and the processor time of the
// client. The device doesn't actually draw.
#include <benchmark/benchmark.h>

#include "bench/FreshTables.h"
#include "engine/lua/ScriptState.h"
#include "sample/program/TimedDevice.h"

namespace client {
namespace {

struct Cost {
    double calls, triangles;
};

// Measures the cost of a frame after everything visible has been loaded.
Cost CostOfPicture(ValleyGame& game, const sample::TimedDevice& device) {
    Render::draws = true;
    game.Pass(5);
    const int64_t calls = device.drawCalls(), triangles = device.triangles();
    Render::DrawFrame();
    return {double(device.drawCalls() - calls), double(device.triangles() - triangles)};
}

void Evening_PictureOfTheMeadow(benchmark::State& state) {
    constexpr double maxCalls = 150, maxTriangles = 200'000;  // the limits for phones
    auto eyes = std::make_unique<sample::TimedDevice>(std::make_unique<NullDevice>());
    const sample::TimedDevice& device = *eyes;
    ValleyGame game({}, std::move(eyes));
    game.valley->SetHome(2, {50, 51});
    ReadTablesAnew(game);
    game.Play(sample::Evening::Login());
    game.Pass(20);  // the meadow's opening cut-scene has to end first
    const Cost finest = CostOfPicture(game, device);
    for (auto _ : state) Render::DrawFrame();
    const auto choose = [](int quality) {
        ScriptState::current().Run(
            fmt::format("require('lua.memory').quality = {} require('lua.windows.settings').Apply()", quality));
    };
    choose(3);
    const Cost quickest = CostOfPicture(game, device);
    choose(1);  // restores the setting for the following benchmarks
    state.counters["calls"] = finest.calls;
    state.counters["triangles"] = finest.triangles;
    state.counters["quickest calls"] = quickest.calls;
    state.counters["quickest triangles"] = quickest.triangles;
    if (finest.calls > maxCalls || finest.triangles > maxTriangles)
        state.SkipWithError("phones can't draw the meadow in time");
    if (2 * quickest.calls > finest.calls || 2 * quickest.triangles > finest.triangles)
        state.SkipWithError("the quickest picture costs more than half");
}
BENCHMARK(Evening_PictureOfTheMeadow)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace client
