// A frame of the whole game: 200 creatures fight in view of the player, with models, skills, effects, overhead displays
// and scripts, controlled by the sample's server. Nothing is rendered.
#include <benchmark/benchmark.h>

#include "bench/FreshTables.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityManager.h"
#include "engine/core/FrameCosts.h"
#include "engine/lua/ScriptState.h"

namespace client {
namespace {

constexpr float frame = 1 / 60.0f;

// Returns three heroes and `each` pairs of equally strong opponents as JSON. The pairs stand in a square in front of
// the player.
std::string Armies(int each) {
    const std::string hero = R"({"kind": "Hero", "body": 11, "weapon": 1, "scene": 2, "hp": 1000000, "speed": 3.4,
        "blow": 1, "round": [[54, 52]], "skills": [101]})";
    std::string people = "[" + hero + "," + hero + "," + hero;  // the player chooses one of three heroes
    for (int i = 0; i < each; ++i) {
        const float x = 46 + 1.7f * float(i % 10), z = 56 + 1.7f * float(i / 10);
        people += fmt::format(
            R"(,{{"name": "Fighter {0}", "kind": "Player", "id": {1}, "body": {2}, "weapon": 1, "scene": 2, "hp": 1000000,
            "speed": 3, "blow": 3, "round": [[{3}, {4}]], "skills": [101, 103, 111, 113]}},
            {{"name": "Beast {0}", "kind": "Monster", "id": {5}, "body": {6}, "scene": 2, "hp": 1000000, "speed": 2,
            "blow": 3, "round": [[{7}, {4}]], "skills": [201]}})",
            i, 100 + i, 11 + i % 3, x, z, 1 + i % 2, 101 + i % 2, x + 0.9f);
    }
    return people + "]";
}

// Raises the limits of the culling, so that all creatures are drawn.
constexpr const char* drawAll = R"(
    Lua.EntityInterface.EntityCullManager_SetOtherPlayerCullRule("cull_player", true, 0, 200, false)
    Lua.EntityInterface.EntityCullManager_SetMonsterCullRule("cull_monster", true, 0, 200, ""))";

void BeginBattle(ValleyGame& game) {
    ReadTablesAnew(game);
    game.Play(sample::Evening::Login());
    ScriptState::current().Run(drawAll);
    game.Pass(14);  // the meadow's opening cut-scene has to end first
    ScriptState::current().Run("require('lua.chat').Say('@war')");
    game.Pass(8);
}

template <class Condition>
int Count(Condition isSo) {
    int count = 0;
    for (auto& [handle, creature] : EntityManager::Instance()->entities()) count += creature && isSo(*creature);
    return count;
}

void Evening_OfTwoHundredFighters(benchmark::State& state) {
    ScratchFolder folder;
    fs::create_directory_symlink(fs::absolute("sample/content/config"), folder / "config");
    WriteAtomically(folder / "people.json", Armies(100));
    ValleyGame game({}, Device::OffScreen(1280, 720), folder / "people.json");
    BeginBattle(game);
    FrameCosts costs;
    int64_t frames = 0;
    for (auto _ : state) {
        state.PauseTiming();
        Time::SetRealTime(game.now += double(frame));
        game.valley->Advance(frame);
        state.ResumeTiming();
        game.world.Frame(frame);
        ++frames;
    }
    for (const FrameCosts::Entry& entry : costs.Largest(10))
        fmt::print("{:8.3f} ms  {}\n", entry.seconds * 1000 / double(frames), entry.what);
    state.counters["creatures"] = Count([](const Creature& each) { return each.IsBodyLoaded() && each.IsVisible(); });
    state.counters["wounded"] = Count([](const Creature& each) { return each.HP() < each.MAXHP(); });
    if (!game.errors.empty()) state.SkipWithError(game.errors[0].c_str());
}
BENCHMARK(Evening_OfTwoHundredFighters)->Iterations(200)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace client
