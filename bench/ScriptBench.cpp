// Calls between C++ and Lua, compared with the same calls written by hand with the Lua API.
#include <benchmark/benchmark.h>

#include <lua.hpp>

#include "client/script/LuaFunctionTable.h"
#include "client/script/TimerHelper.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"
#include "engine/lua/ScriptClass.h"
#include "engine/lua/ScriptState.h"

namespace engine {
namespace {

struct Counter : std::enable_shared_from_this<Counter> {
    double sum = 0;
    void Add(int value) { sum += value; }
    void AddTo(int value) { sum += value; }
    void AddTo(const std::string&) {}
    void AddTo(int, int) {}
    void AddLong(int64_t value) { sum += double(value); }
    BOOST_DESCRIBE_CLASS(Counter, (),
                         (sum, Add, (void(int))AddTo, (void(const std::string&))AddTo, (void(int, int))AddTo, AddLong),
                         (), ())
};

struct PlainCounter {
    Counter* counter;
};

int AddByHand(lua_State* state) {
    auto* held = static_cast<PlainCounter*>(luaL_checkudata(state, 1, "PlainCounter"));
    if (lua_gettop(state) != 2) return luaL_error(state, "Add takes one argument");
    if (!held->counter) return luaL_error(state, "a destroyed counter was used");
    held->counter->Add(int(luaL_checknumber(state, 2)));
    return 0;
}

struct Scripts {
    World world;
    ScriptState state;
    std::shared_ptr<Counter> counter = std::make_shared<Counter>();

    Scripts() {
        BindClass<Counter>("Counter");
        state.Set("ours", counter);
        lua_State* lua = state.main();
        static_cast<PlainCounter*>(lua_newuserdata(lua, sizeof(PlainCounter)))->counter = counter.get();
        luaL_newmetatable(lua, "PlainCounter");
        lua_newtable(lua);
        lua_pushcfunction(lua, AddByHand);
        lua_setfield(lua, -2, "Add");
        lua_setfield(lua, -2, "__index");
        lua_setmetatable(lua, -2);
        lua_setglobal(lua, "byHand");
    }
};

// Measures a script loop of 1,000 calls.
void FromScript(benchmark::State& state, const char* call) {
    Scripts scripts;
    scripts.state.Run(fmt::format(
        "local ours, byHand, long = ours, byHand, Int64(1) function Loop() for i = 1, 1000 do {} end end", call));
    ScriptFunction loop = scripts.state.Function("Loop");
    int64_t rounds = 0;
    for (auto _ : state) {
        loop();
        ++rounds;
    }
    if (scripts.counter->sum != double(rounds) * 1000) state.SkipWithError("some calls were lost");
    state.SetItemsProcessed(rounds * 1000);
}
BENCHMARK_CAPTURE(FromScript, ByHand, "byHand:Add(1)");
BENCHMARK_CAPTURE(FromScript, Bound, "ours:Add(1)");
BENCHMARK_CAPTURE(FromScript, BoundOneOfThree, "ours:AddTo(1)");
BENCHMARK_CAPTURE(FromScript, BoundLong, "ours:AddLong(long)");

int OnError(lua_State* state) {
    luaL_traceback(state, state, lua_tostring(state, 1), 1);
    return 1;
}

constexpr const char* adder = "sum = 0 function Add(a, b) sum = sum + a + b return sum end";

void ToScriptByHand(benchmark::State& state, int results) {
    Scripts scripts;
    scripts.state.Run(adder);
    lua_State* lua = scripts.state.main();
    lua_pushcfunction(lua, OnError);
    int onError = luaL_ref(lua, LUA_REGISTRYINDEX);
    lua_getglobal(lua, "Add");
    int add = luaL_ref(lua, LUA_REGISTRYINDEX);
    double sum = 0, expected = 0;
    for (auto _ : state) {
        int top = lua_gettop(lua);
        lua_rawgeti(lua, LUA_REGISTRYINDEX, onError);
        lua_rawgeti(lua, LUA_REGISTRYINDEX, add);
        lua_pushnumber(lua, 1);
        lua_pushnumber(lua, 2);
        if (lua_pcall(lua, 2, results, top + 1)) throw ScriptError(lua_tostring(lua, -1));
        if (results) sum = lua_tonumber(lua, -1);
        lua_settop(lua, top);
        expected += 3;
    }
    if (!results) sum = scripts.state.Table("_G").Get<double>("sum");
    if (sum != expected) state.SkipWithError("some calls were lost");
}
BENCHMARK_CAPTURE(ToScriptByHand, Result, 1);
BENCHMARK_CAPTURE(ToScriptByHand, NoResult, 0);

void ToScript(benchmark::State& state) {
    Scripts scripts;
    scripts.state.Run(adder);
    ScriptFunction add = scripts.state.Function("Add");
    double sum = 0, expected = 0;
    for (auto _ : state) {
        sum = add.Call<double>(1, 2);
        expected += 3;
    }
    if (sum != expected) state.SkipWithError("some calls were lost");
}
BENCHMARK(ToScript);

// ---- calls of script functions, by slot and by name

void CallOften(benchmark::State& state, auto call) {
    double expected = 0;
    for (auto _ : state) {
        call();
        expected += 3;
    }
    if (ScriptState::current().Table("_G").Get<double>("sum") != expected) state.SkipWithError("some calls were lost");
}
void ToScriptBySlot(benchmark::State& state, bool withResult) {
    Scripts scripts;
    scripts.state.Run(adder);
    client::LuaFunctionTable table(scripts.state.Table("_G"), 1);
    table.SetMethod(0, "Add");
    if (withResult)
        CallOften(state, [&] { benchmark::DoNotOptimize(table.CallIntRet(0, 1, 2)); });
    else
        CallOften(state, [&] { table.Call(0, 1, 2); });
}
BENCHMARK_CAPTURE(ToScriptBySlot, Result, true);
BENCHMARK_CAPTURE(ToScriptBySlot, NoResult, false);
void ToScriptByName(benchmark::State& state) {
    Scripts scripts;
    scripts.state.Run("sum = 0 function Add(self, a, b) sum = sum + a + b return sum end");
    client::LuaStringMethodTable table(scripts.state.Table("_G"));
    CallOften(state, [&] { table.Call("Add", 1, 2); });
}
BENCHMARK(ToScriptByName);

// ---- a frame with 10,000 waiting timers, compared with a loop over their times

constexpr int timerCount = 10000;

void WaitingTimers(benchmark::State& state) {
    Register<client::TimerHelper>("Lua.TimerHelper");
    Scripts scripts;
    scripts.state.Run("function Never() error('it is not time') end");
    ScriptFunction never = scripts.state.Function("Never");
    client::TimerHelper& timers = SceneObject::Create("timers").AddComponent<client::TimerHelper>();
    for (int i = 0; i < timerCount; ++i) client::TimerHelper::StartTimer(1, 1000.0f + float(i), 1, true, never);
    for (auto _ : state) timers.Update();
    if (client::TimerHelper::GetRunningID().size() != timerCount) state.SkipWithError("some timers were lost");
}
BENCHMARK(WaitingTimers);

void WaitingTimers_PlainWalk(benchmark::State& state) {
    std::vector<float> due;
    for (int i = 0; i < timerCount; ++i) due.push_back(Time::time() + 1000 + float(i));
    size_t fired = 0;
    for (auto _ : state) {
        float now = Time::time();
        benchmark::DoNotOptimize(due.data());
        for (size_t i = 0; i < due.size(); ++i)
            if (due[i] <= now) benchmark::DoNotOptimize(++fired);
    }
    if (fired) state.SkipWithError("a time was read wrongly");
}
BENCHMARK(WaitingTimers_PlainWalk);

}  // namespace
}  // namespace engine
