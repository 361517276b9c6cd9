// Measures our code and its baseline alternately in one case, so that both run under the same conditions. The case's
// time is that of our code; its counter "ratio" is the median of our time divided by the baseline's.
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

// Measures both functions, which must return the same number. A tolerance of a thousandth allows for libraries that
// approximate.
template <class Ours, class Plain>
void MeasureRatio(benchmark::State& state, const Ours& ours, const Plain& plain) {
    if (const double wanted = plain(); std::abs(ours() - wanted) > 0.001 * wanted)
        return state.SkipWithError("the baseline answers something else");
    auto timeOf = [](const auto& work) {
        const std::clock_t begin = std::clock();  // processor time, which other processes don't affect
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
