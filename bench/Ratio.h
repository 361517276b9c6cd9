// Ours and its baseline by turns in one case, so that both meet the same machine. The case's time is ours; its "ratio"
// says how many times as long as the baseline that is, in the middle of all turns.
//
//     void Rays(benchmark::State& state) {
//         Land land;
//         MeasureRatio(state, [&] { return land.Hits(); }, [&] { return land.HitsByBullet(); });
//     }
//     BENCHMARK(Rays)->UseManualTime();
#pragma once

#include <benchmark/benchmark.h>

#include <ctime>

#include "engine/Common.h"

namespace engine {

// Both have to answer the same number. Libraries that approximate may be off by a thousandth.
template <class Ours, class Plain>
void MeasureRatio(benchmark::State& state, const Ours& ours, const Plain& plain) {
    if (const double wanted = plain(); std::abs(ours() - wanted) > 0.001 * wanted)
        return state.SkipWithError("the baseline answers something else");
    auto timeOf = [](const auto& work) {
        const std::clock_t begin = std::clock();  // the processor's: others may be at work beside
        benchmark::DoNotOptimize(work());
        return double(std::clock() - begin) / CLOCKS_PER_SEC;
    };
    std::vector<double> ratios;
    for (auto _ : state) {
        const double own = timeOf(ours);
        ratios.push_back(own / timeOf(plain));
        state.SetIterationTime(own);
    }
    const auto middle = ratios.begin() + ptrdiff_t(ratios.size() / 2);
    std::nth_element(ratios.begin(), middle, ratios.end());
    state.counters["ratio"] = *middle;
}

}  // namespace engine
