// A script queries a creature: through the facade, and through a function written by hand with the Lua API that
// performs the same checks and lookups. Also measures the time it takes to bind all facades when the scripts start.
#include <benchmark/benchmark.h>

#include <lua.hpp>

#include "client/Client.h"
#include "client/net/NetTypes.h"
#include "client/script/EngineClasses.h"
#include "client/script_api/entity/EntityInterface.h"
#include "engine/lua/ScriptOffers.h"
#include "tests/entity/ManagedWorld.h"

namespace client {
namespace {

int MoveSpeedByHand(lua_State* state) {
    if (lua_gettop(state) != 1) return luaL_error(state, "Creature_MoveSpeed takes 1 argument");
    const int id = int(luaL_checknumber(state, 1));
    Creature* creature = nullptr;
    if (!Creature::GetObject(id, creature))
        return luaL_error(state, "Creature_MoveSpeed entity not found or already despawn %d", id);
    lua_pushnumber(state, double(creature->MoveSpeed()));
    return 1;
}

void AskCreature(benchmark::State& state, const char* facade) {
    WithManagedEntities<World> world;
    RegisterNetTypes();
    BindNetTypes();
    EntityInterface::OfferToScripts();
    EntityInterface::Bind();
    lua_State* lua = world.scripts.main();
    lua_newtable(lua);
    lua_pushcfunction(lua, MoveSpeedByHand);
    lua_setfield(lua, -2, "Creature_MoveSpeed");
    lua_setglobal(lua, "ByHand");

    Creature& wolf = world.Spawn(TYPE_MONSTER, {32, 0, 34});
    wolf.SetMoveSpeed(2);
    world.scripts.Run(fmt::format(R"(
        local E, id = {}, {}
        function Ask()
            local sum = 0
            for i = 1, 1000 do sum = sum + E.Creature_MoveSpeed(id) end
            return sum
        end)",
                                  facade, wolf.objectLookupID));
    const ScriptFunction ask = world.scripts.Function("Ask");
    for (auto _ : state)
        if (ask.Call<double>() != 2000) return state.SkipWithError("a speed was read wrongly");
    state.SetItemsProcessed(int64_t(state.iterations()) * 1000);
}
BENCHMARK_CAPTURE(AskCreature, ByHand, "ByHand");
BENCHMARK_CAPTURE(AskCreature, Facade, "Lua.EntityInterface");

// Binds everything that scripts may use. Measures only the bindings from EntityInterface on, nearly all of which are
// facades: script classes that combine several C++ classes.
void BindFacades(benchmark::State& state) {
    World world;
    InstallClient();
    const std::vector<ScriptOffer>& offers = ScriptOffers();
    const auto first = std::find(offers.begin(), offers.end(), &EntityInterface::Bind);
    if (first == offers.end()) return state.SkipWithError("there are no facades");
    for (auto _ : state) {
        state.PauseTiming();
        auto scripts = std::make_unique<ScriptState>();
        BindEngineClasses();
        std::for_each(offers.begin(), first, [](ScriptOffer bind) { bind(); });
        state.ResumeTiming();
        std::for_each(first, offers.end(), [](ScriptOffer bind) { bind(); });
        state.PauseTiming();
        scripts.reset();
        state.ResumeTiming();
    }
}
BENCHMARK(BindFacades)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace client
