// Runs the benchmarks. The game's log would clutter the results, so only its errors are printed, each once, at the end.
#include <benchmark/benchmark.h>

#include <set>

#include "engine/core/Log.h"

int main(int count, char** words) {
    using namespace engine;
    benchmark::Initialize(&count, words);
    if (benchmark::ReportUnrecognizedArguments(count, words)) return 1;
    Log::echo = false;
    std::set<std::string> errors;
    Log::AddListener([&](const std::string& text, const std::string&, LogType type) {
        if (type != LogType::Log && type != LogType::Warning) errors.insert(text);
    });
    benchmark::RunSpecifiedBenchmarks();
    for (const std::string& error : errors) fmt::print(stderr, "error: {}\n", error);
}
