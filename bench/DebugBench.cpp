// What the closed debug console costs per frame and per log entry: both are measured with and without its component in
// the scene.
#include <benchmark/benchmark.h>

#include "client/Client.h"
#include "client/debug/console/DebugScreen.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/input/Input.h"
#include "engine/ui/Interface.h"

namespace client {
namespace {

using namespace engine;

// Sets up a world with or without the console and counts the log entries that arrive. The listener
// captures this, so the object must stay where it was built until the destructor removes the
// listener.
struct Game {
    World world;
    int heard = 0;
    int listener = Log::AddListener([this](const std::string&, const std::string&, LogType) { ++heard; });

    explicit Game(bool withConsole) {
        // Stays off while the game exists; the destructor sets it to true whatever it was before.
        Log::echo = false;
        InstallClient();
        InstallInterface(world);
        Input::Install(world);
        if (withConsole) CreateDebugScreen();
        for (int i = 0; i < 10; ++i) world.Frame(0.02f);
    }
    ~Game() {
        Log::RemoveListener(listener);
        Log::echo = true;
    }
};

void Frames(benchmark::State& state) {
    Game game(state.range(0) != 0);
    for (auto _ : state) game.world.Frame(0.02f);
}
BENCHMARK(Frames)->Name("a frame/closed debug console")->Arg(1)->Arg(0)->Unit(benchmark::kNanosecond);

void LogLines(benchmark::State& state) {
    Game game(state.range(0) != 0);
    // Entries logged during the setup must not count, because the check below expects exactly one
    // per iteration.
    game.heard = 0;
    int64_t lines = 0;
    for (auto _ : state) LogInfo("wolf {} has left the village", ++lines);
    if (game.heard != lines) state.SkipWithError("a line was lost");
}
BENCHMARK(LogLines)->Name("a log line/closed debug console")->Arg(1)->Arg(0)->Unit(benchmark::kNanosecond);

}  // namespace
}  // namespace client
