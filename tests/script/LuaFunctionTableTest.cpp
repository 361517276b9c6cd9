#include "client/script/LuaFunctionTable.h"

#include "engine/lua/ScriptState.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

enum class Event { onHit = 0, onDie = 1, onGone = 2 };
BOOST_DESCRIBE_ENUM(Event, onHit, onDie, onGone)

struct LuaFunctionTableTest : testing::Test {
    TestWorld world;
    ScriptState scripts;
    LuaFunctionTableTest() {
        scripts.Run(R"(
            events = {log = ""}
            function events.onHit(a, b) last = tostring(a == events) .. " " .. tostring(b) return 7 end
            function events:onDie() error("dead") end)");
    }
    std::string last() { return scripts.Table("_G").Get<std::string>("last"); }
};

TEST_F(LuaFunctionTableTest, MembersAreBoundToScriptFunctionsOfTheSameName) {
    LuaFunctionTable plain(scripts.Table("events"), 3);
    plain.BindMethods<Event>();
    EXPECT_TRUE(plain.Call(0, 1, 2));
    EXPECT_EQ(last(), "false 2");
    EXPECT_EQ(plain.CallIntRet(0, 1), 7);
    EXPECT_FALSE(plain.Call(2));
    EXPECT_THROW(plain.CallIntRet(2), InvalidOperation);
    EXPECT_THROW(plain.Call(3), OutOfRange);
    EXPECT_THROW(plain.Call(1), ScriptError);
    EXPECT_TRUE(plain.Call(0, 1, 3));
    plain.SetMethod(0, "unknown");
    EXPECT_TRUE(plain.Callable(0));
    plain.Dispose();
    plain.Dispose();
    EXPECT_THROW(LuaFunctionTable(ScriptTable(), 1).SetMethod(0, "onHit"), InvalidOperation);
}

TEST_F(LuaFunctionTableTest, MethodsReceiveTheirTableAsSelf) {
    LuaMethodTable methods(scripts.Table("events"), 3);
    methods.BindMethods<Event>();
    IScriptIntKeyObject& object = methods;
    EXPECT_TRUE(object.Call(0, 5));
    EXPECT_EQ(last(), "true 5");

    LuaStringMethodTable byName(scripts.Table("events"));
    EXPECT_FALSE(byName.Call("onLater"));
    scripts.Run("function events:onLater(other) last = tostring(other == self) end");
    // A method table that is passed as an argument arrives as its Lua table.
    EXPECT_TRUE(byName.Call("onLater", methods));
    EXPECT_EQ(last(), "true");
    IScriptFunction hit = byName.GetFunction("onHit");
    hit.BeginPCall();
    hit.Push(byName);
    hit.Push(12);
    hit.PCall();
    EXPECT_EQ(hit.Result<int>(), 7);
    hit.EndPCall();
    EXPECT_EQ(last(), "true 12");
    EXPECT_FALSE(byName.GetFunction("nothing"));
}

}  // namespace
}  // namespace client
