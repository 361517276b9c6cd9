// How many megabytes a phone's graphics chip moves to main memory and back for each frame, at 2340 x 1080. A cheap phone
// can move about 200 in a 60th of a second, and each one costs battery.
#include <benchmark/benchmark.h>

#include "bench/FreshTables.h"
#include "tests/engine/device/PhoneDriver.h"

namespace client {
namespace {

struct Place {
    const char *name, *evening;
    // The most megabytes: if the chip averages the samples of a pixel, and if it can't.
    double limit, limitWithoutAveraging;
};
constexpr Place places[] = {{"village", "Village", 25, 105}, {"meadow", "Fight", 95, 325}};

void Traffic_OfAFrame(benchmark::State& state) {
    const Place& place = places[state.range(0)];
    PhoneDriver driver(true);
    ValleyGame game({}, Device::OffScreen(2340, 1080));
    game.valley->SetHomeFor(place.evening);
    ReadTablesAnew(game);
    game.Play(sample::Evening::Login());
    game.Pass(20);  // the meadow's opening cut-scene has to end first
    const auto measure = [&](bool averagesOnChip) {
        driver.averagesOnChip = averagesOnChip;
        Render::screen().Resize(1, 1);  // the screen's texture is created anew
        Render::draws = true;
        for (int i = 0; i < 3; ++i) game.Frame();
        driver.TakeMegabytes();
        Render::DrawFrame();
        return driver.TakeMegabytes();
    };
    const double least = measure(true), most = measure(false);
    for (auto _ : state) Render::DrawFrame();
    state.SetLabel(place.name);
    state.counters["MB"] = least;
    state.counters["MB without averaging on the chip"] = most;
    if (least > place.limit || most > place.limitWithoutAveraging)
        state.SkipWithError("phones have to move too much memory for a frame");
}
BENCHMARK(Traffic_OfAFrame)->DenseRange(0, 1)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace client
