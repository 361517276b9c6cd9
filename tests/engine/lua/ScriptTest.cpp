/*
 * Checks the script state itself: calls between C++ and Lua, error reports, runaway recursion,
 * coroutines, handles, modules and 64-bit integers. The tests run Lua text, fetch globals as
 * handles, call them and convert the results. `ErrorOf` turns a ScriptError into its message for
 * comparison. Most tests share a fixture whose destructor checks that the Lua stack is empty
 * again; those about small thread stacks or the end of a state build their own.
 */
#include "engine/lua/ScriptState.h"

#include <pthread.h>

#include "tests/engine/core/TestWorld.h"

namespace engine {
namespace {

using testing::HasSubstr;

struct ScriptTest : testing::Test {
    TestWorld world;
    ScriptState scripts;

    std::string ErrorOf(auto work) {
        try {
            work();
        } catch (const ScriptError& e) {
            return e.what();
        }
        return "no error";
    }
    std::string ErrorOfText(const std::string& text) {
        return ErrorOf([&] { scripts.Run(text); });
    }
    template <class T>
    T Eval(const std::string& expression) {
        // Adds the `return` itself, so it takes an expression, not statements.
        scripts.Run("function Eval() return " + expression + " end");
        return scripts.Function("Eval").Call<T>();
    }
    // Whatever a test did, errors included, the host must have popped all it pushed; a leftover
    // value shows here.
    ~ScriptTest() { EXPECT_EQ(scripts.stackTop(), 0); }
};

TEST_F(ScriptTest, CallsPassValuesAndGiveResults) {
    scripts.Run("function Join(a, b, c) return tostring(a) .. '|' .. tostring(b) .. '|' .. tostring(c) end");
    ScriptFunction join = scripts.Function("Join");
    EXPECT_EQ(join.Call<std::string>(12, "x", true), "12|x|true");
    // As a plain Lua number 2^60 would print as 1.1529215046068e+18; the full digits show that it
    // arrived as a 64-bit integer.
    EXPECT_EQ(join.Call<std::string>(Vec3{1, 2, 3.5f}, nullptr, int64_t(1) << 60),
              "(1, 2, 3.5)|nil|1152921504606846976");
    // Fractions are cut off and nil reads as 0, but the numeric string further down is refused,
    // not converted.
    EXPECT_EQ(Eval<int>("3.9"), 3);
    EXPECT_EQ(Eval<int>("nil"), 0);
    EXPECT_EQ(Eval<uint64_t>("UInt64('18446744073709551615')"), ~0ull);
    EXPECT_EQ(Eval<Vec3>("Vector3(1, 2, 3) * 2"), (Vec3{2, 4, 6}));
    EXPECT_EQ(Eval<std::vector<int>>("{3, 4}"), (std::vector<int>{3, 4}));
    EXPECT_THROW(Eval<int>("'12'"), BadArgument);
    EXPECT_FALSE(scripts.Function("Nobody"));
}

TEST_F(ScriptTest, ErrorsCarryTheirMessageLineAndStack) {
    scripts.Run("function Fail() local t = nil; return t.x end\nfunction Odd() error({}) end", "door.lua");
    try {
        scripts.Function("Fail")();
        FAIL();
    } catch (const ScriptError& e) {
        EXPECT_THAT(e.what(), HasSubstr("door.lua:1: attempt to index local 't'"));
        EXPECT_THAT(e.stack, HasSubstr("door.lua:1: in function"));
    }
    // An error value without text is reported by its type name.
    EXPECT_EQ(ErrorOf([&] { scripts.Function("Odd")(); }), "table");
    EXPECT_THAT(ErrorOfText("x = = 1"), HasSubstr("chunk:1: unexpected symbol"));
}

TEST_F(ScriptTest, InfiniteRecursionEndsInErrors) {
    scripts.Set("again", ScriptFunction());
    // The addition keeps `f()` from being a tail call, which would reuse its frame and loop
    // forever.
    EXPECT_THAT(ErrorOfText("local function f() return 1 + f() end f()"), HasSubstr("stack overflow"));
    EXPECT_THAT(
        ErrorOfText(
            "local t = setmetatable({}, {}) getmetatable(t).__index = function(t, k) return t[k] end return t.x"),
        HasSubstr("overflow"));
    // These recurse through `gsub`, coroutines and LPeg. Each coroutine, for one, has a Lua stack
    // of its own, so the depth of a single Lua stack wouldn't bound them.
    for (const char* infinite : {
             "local names = {me = '$me'} local function Fill(text) return (text:gsub('$(%w+)', function(name) return "
             "Fill(names[name]) end)) end Fill('$me')",
             "local function f() coroutine.wrap(f)() end f()",
             "local function f() assert(coroutine.resume(coroutine.create(f))) end f()",
             "local word word = require('lpeg').P(1) / function(text) return word:match(text) end word:match('a')",
         }) {
        SCOPED_TRACE(infinite);
        EXPECT_THAT(ErrorOfText(infinite), testing::EndsWith("stack overflow"));
    }
    scripts.SetFunction("Host", [](lua_State*) {
        ScriptState::current().Function("Back")();
        return 0;
    });
    EXPECT_THAT(ErrorOfText("function Back() Host() end Back()"), HasSubstr("endlessly"));
    // Copying a table that holds itself would never end, so the reader has to notice it.
    scripts.SetFunction("Nest", [](lua_State* state) {
        script::GetNestedList(state, 1);
        return 0;
    });
    EXPECT_THAT(ErrorOfText("local t = {} t[1] = t Nest(t)"), HasSubstr("contains itself"));
    // This finaliser runs outside any script, while the host creates something.
    scripts.Run("getmetatable(newproxy(true)).__gc = function() finalised = true error('too late') end");
    scripts.Collect();
    EXPECT_TRUE(Eval<bool>("finalised"));
    EXPECT_EQ(Eval<int>("7"), 7);
}

// Runs `work` with a stack as small as that of a phone's threads.
void OnSmallStack(void (*work)()) {
    pthread_attr_t small;
    pthread_attr_init(&small);
    // 1 << 20 bytes are 1 MiB. `std::thread` offers no way to set this, hence pthreads.
    pthread_attr_setstacksize(&small, 1 << 20);
    pthread_t thread;
    // A new pthread receives just one void pointer, so the function pointer travels in it and is
    // cast back here. Without captures the lambda converts to the plain function that pthreads
    // need.
    const auto run = [](void* work) -> void* { return reinterpret_cast<void (*)()>(work)(), nullptr; };
    ASSERT_EQ(pthread_create(&thread, &small, run, reinterpret_cast<void*>(work)), 0);
    pthread_join(thread, nullptr);
}

TEST(ScriptStateTest, InfiniteRecursionThroughLuaFunctionsEndsInErrors) {
    OnSmallStack([] {
        TestWorld world;
        ScriptState scripts;
        // `On` sets a metamethod of the shared table `t`, so that cases can recurse through
        // printing and comparing.
        scripts.Run("t = setmetatable({}, {}) function On(name, call) getmetatable(t)[name] = call end");
        // Sorting, loading, formatting and resuming call back into Lua at each level, and the
        // limit has to strike before the small stack is used up. The last two cases make 20000
        // coroutines first and then let each enter the next, so the depth comes from resuming, not
        // creating. The cases share one state, which has to stay usable after an overflow.
        for (const char* infinite : {
                 "local function f() table.sort({1, 2}, f) end f()",
                 "local function f() assert(load(f)) end f()",
                 "On('__tostring', function() return ('%s'):format(t) end) print(t)",
                 "On('__tostring', function() print(t) end) print(t)",
                 "On('__lt', function() table.sort({t, t}) end) table.sort({t, t})",
                 "local all = {} for i = 1, 20000 do all[i] = coroutine.wrap(function() all[i + 1]() end) end all[1]()",
                 "local all = {} for i = 1, 20000 do all[i] = coroutine.create(function() "
                 "assert(coroutine.resume(all[i + 1])) end) end assert(coroutine.resume(all[1]))",
             }) {
            SCOPED_TRACE(infinite);
            try {
                scripts.Run(infinite);
                // Notes the missing error and, unlike `FAIL()`, lets the remaining cases run.
                ADD_FAILURE() << "no error";
            } catch (const ScriptError& error) {
                EXPECT_THAT(error.what(), testing::EndsWith("stack overflow"));
            }
        }
    });
}

TEST_F(ScriptTest, WrongCoroutineArgumentNamesTheCallersLine) {
    // `Misspelt` is an undefined global and so nil. The message has to point at the script line
    // that made the call.
    EXPECT_THAT(ErrorOfText("coroutine.wrap(Misspelt)"),
                HasSubstr("chunk:1: bad argument #1 to 'wrap' (function expec"));
    EXPECT_THAT(ErrorOfText("coroutine.resume(print)"),
                HasSubstr("chunk:1: bad argument #1 to 'resume' (thread expec"));
}

TEST_F(ScriptTest, HostCallbacksRunInCoroutinesButCannotYield) {
    scripts.SetFunction("Host", [](lua_State* state) {
        ScriptFunction callback = script::Get<ScriptFunction>(state, 1);
        script::Push(state, callback.Call<int>(1) + callback.Call<int>(2));
        return 1;
    });
    // `Host` returns 1 * a + 2 * a, so 3 for co(1) and 30 for co(10). Lua code may yield between
    // host calls, but `coroutine.yield` as the callback would have to suspend the running C++
    // function and is refused. Level 0 keeps the position out of the message, so `inside` arrives
    // bare.
    scripts.Run(R"(
        local co = coroutine.wrap(function(a) while true do a = coroutine.yield(Host(function(x) return x * a end)) end end)
        first, second = co(1), co(10)
        local ok, text = coroutine.resume(coroutine.create(function() Host(coroutine.yield) end))
        paused = ok and 'paused' or text
        ok, text = coroutine.resume(coroutine.create(function() Host(function() error('inside', 0) end) end))
        inside = text)");
    EXPECT_EQ(Eval<int>("first"), 3);
    EXPECT_EQ(Eval<int>("second"), 30);
    EXPECT_THAT(Eval<std::string>("paused"), HasSubstr("attempt to yield"));
    EXPECT_EQ(Eval<std::string>("inside"), "inside");
}

TEST_F(ScriptTest, FunctionHandlesMayOutliveTheirState) {
    Delegate<void()> callback;
    ScriptFunction function;
    {
        // The comma runs the script first, so that `F` exists when it is fetched.
        ScriptFunction released = (scripts.Run("function F() end"), scripts.Function("F"));
        ScriptFunction copy = released;
        // Releasing one handle empties its copies too; the second call finds nothing left to do.
        released.Release();
        released.Release();
        EXPECT_FALSE(copy);
        EXPECT_THROW(copy(), InvalidOperation);
    }
    // The last handle may be let go on another thread; the global `F` stays available in the
    // state.
    std::thread([f = scripts.Function("F")]() mutable { f.Release(); }).join();
    EXPECT_TRUE(scripts.Function("F"));
}

TEST(ScriptStateTest, CallbacksAreEmptyOnceTheirStateHasEnded) {
    TestWorld world;
    ScriptFunction function;
    Delegate<int(int)> callback;
    {
        ScriptState scripts;
        scripts.Run("count = 0 self = {} function F(self, x) count = count + 1 return x * 2 end");
        function = scripts.Function("F");
        // The table is bound as the first argument: callback(4) runs F(self, 4) and gives 8.
        callback = function.As<int(int)>(scripts.Table("self"));
        EXPECT_EQ(callback(4), 8);
        // Equality goes by function and bound table, not by handle: a fresh lookup is equal, the
        // same function without `self` isn't.
        EXPECT_TRUE(callback == scripts.Function("F").As<int(int)>(scripts.Table("self")));
        EXPECT_FALSE(callback == function.As<int(int)>());
    }
    EXPECT_FALSE(callback);
    // An empty delegate gives a default result, here 0, while calling the empty handle throws.
    EXPECT_EQ(callback(4), 0);
    EXPECT_THROW(function(), InvalidOperation);
    function.Release();
    // A new state must not bring the old handle back to life.
    ScriptState again;
    again.Run("x = 1");
    EXPECT_FALSE(function);
}

TEST_F(ScriptTest, TableReadsFollowMetatables) {
    // `Door` finds `kind` through `__index`, while reading a missing key of `bad` calls `error`.
    scripts.Run(
        "Base = {kind = 'door'} Door = setmetatable({width = 2}, {__index = Base}) bad = setmetatable({}, {__index = "
        "error})");
    ScriptTable door = scripts.Table("Door");
    EXPECT_EQ(door.Get<std::string>("kind"), "door");
    EXPECT_EQ(door.Get<int>("width"), 2);
    EXPECT_EQ(door.Get<int>("height"), 0);
    door.Set("height", 3);
    EXPECT_EQ(Eval<int>("Door.height"), 3);
    EXPECT_THROW(scripts.Table("bad").Get<int>("x"), ScriptError);
    // Neither `Game` nor `Settings` exists yet, so the dotted path has to create both tables.
    scripts.Set("Game.Settings.volume", 0.5);
    EXPECT_EQ(Eval<float>("Game.Settings.volume"), 0.5f);
}

TEST_F(ScriptTest, RequireLoadsModulesThroughTheLoader) {
    // The loader gets the name with slashes for dots, while `...` in the module holds the name as
    // it was required. The first source starts with a byte order mark, which has to be skipped
    // before parsing.
    scripts.SetLoader([](const std::string& path) -> std::optional<ScriptState::Module> {
        if (path == "ui/window") return ScriptState::Module{"\xEF\xBB\xBFreturn {title = ...}"};
        if (path == "broken") return ScriptState::Module{"return ="};
        if (path == "compiled") return ScriptState::Module{"\x1bLJ\2\2"};
        return std::nullopt;
    });
    EXPECT_EQ(Eval<std::string>("require('ui.window').title"), "ui.window");
    EXPECT_THAT(ErrorOf([&] { scripts.Require("ui.nothing"); }), HasSubstr("no module \"ui/nothing\""));
    EXPECT_THAT(ErrorOf([&] { scripts.Require("broken"); }), HasSubstr("broken:1: unexpected symbol"));
    EXPECT_THAT(ErrorOf([&] { scripts.Require("compiled"); }), HasSubstr("mode"));
    // The 64-bit literal compiles even though scripts can't require `ffi`.
    scripts.Run("local long = 5LL");
    for (const char* bare : {"ffi", "string.buffer"})
        EXPECT_THAT(ErrorOf([&] { scripts.Require(bare); }), HasSubstr("no module"));
    // `string.dump` yields bytecode, and `loadstring` accepts only source text, so `assert` raises
    // its message.
    EXPECT_THAT(ErrorOfText("assert(loadstring(string.dump(function() end)))()"), HasSubstr("mode"));
    EXPECT_EQ(Eval<int>("require('lpeg').match(require('lpeg').P'ab', 'abc')"), 3);
    EXPECT_EQ(Eval<std::string>("require('cjson').encode({1, 2})"), "[1,2]");
    for (const char* module : {"cjson", "cjson.safe"})
        EXPECT_EQ(Eval<std::string>(fmt::format(R"(require('{}').decode('["\\ud83d\\u5c0f"]')[1])", module)),
                  "\uFFFD小")
            << "a lone surrogate becomes one replacement character";
    EXPECT_TRUE(Eval<bool>("require('pb') ~= nil"));
    // `>I2` is a big-endian 16-bit integer: 258 is stored as the bytes 1 and 2.
    EXPECT_EQ(Eval<int>("require('struct').unpack('>I2s', require('struct').pack('>I2s', 258, 'x'))"), 258);
}

TEST_F(ScriptTest, SixtyFourBitIntegersCompareCalculateAndPrint) {
    // The two differ by 1 above 2^53, where doubles would make them equal.
    EXPECT_TRUE(Eval<bool>("Int64('9007199254740993') > Int64('9007199254740992')"));
    // Both have all 64 bits set, so the comparison has to heed the types: 2^64 - 1 is above -1.
    EXPECT_TRUE(Eval<bool>("UInt64('18446744073709551615') > Int64(-1)"));
    EXPECT_TRUE(Eval<bool>("Int64(5) == UInt64(5) and Int64(5) ~= Int64(6)"));
    EXPECT_EQ(Eval<std::string>("'id ' .. (Int64('9007199254740993') + 1)"), "id 9007199254740994");
    EXPECT_EQ(Eval<int>("(Int64(7) % 4):ToNumber()"), 3);
    EXPECT_THAT(ErrorOfText("return Int64('12x')"), HasSubstr("\"12x\" is no 64-bit integer"));
    EXPECT_THAT(ErrorOfText("return Int64(1) / 0"), HasSubstr("by zero"));
}

}  // namespace
}  // namespace engine
