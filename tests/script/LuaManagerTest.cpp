#include "client/script/LuaManager.h"

#include "ScriptWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

TEST(LuaManagerTest, ScriptsStartStepByStepAndRunTheEntryModule) {
    struct Reference : ILuaReference {
        std::string calls;
        void AttachLuaReference(ScriptState&) override { calls += "attach "; }
        void DestroyLuaReference() override { calls += "destroy "; }
    } reference;
    ScriptWorld client({{"main", R"(
        local util = require("lib.util")
        steps = {}
        function Main() util.Note(steps, "Main") end
        function OnLevelWasLoaded(level) util.Note(steps, "level " .. level) end
        function OnApplicationQuit() LogText("scripts quit") end
        LuaApplication = {onAppStart = function() util.Note(steps, "start") end}
        UpdateBeat:Add(function(delta, unscaled) beat = delta + unscaled end)
        FixedUpdateBeat:Add(function(delta) fixed = delta end)
    )"},
                        {"lib/util", "return {Note = function(list, text) list[#list + 1] = text end}"}});
    LuaManager::Create(SceneObject::Create("root").transform());
    LuaManager* host = LuaManager::Singleton();
    LuaManager::Create(SceneObject::Create("other").transform());
    EXPECT_EQ(LuaManager::Singleton(), host);
    EXPECT_THROW(host->ConnectEmmyLua(), ScriptError) << "the scripts haven't started yet";
    host->AddLuaReference(reference);
    client.Start();
    EXPECT_EQ(client.Eval("table.concat(steps, ' ')"), "Main start");
    client.world.Frame(0.04f);
    EXPECT_FLOAT_EQ(client.Eval<float>("beat"), 0.08f);
    EXPECT_FLOAT_EQ(client.Eval<float>("fixed"), 0.02f);
    Scenes::Load("nowhere");
    Scenes::AddSource([](const std::string& name) { return name == "here" ? Scenes::Builder([] {}) : nullptr; });
    Scenes::Load("here", LoadMode::Added);
    client.world.Frames(2);
    EXPECT_EQ(client.Eval("table.concat(steps, ' ')"), "Main start level -1");
    client.world.TakeComplaints();
    host->DOApplicationQuit();
    host->DOApplicationQuit();
    EXPECT_EQ(reference.calls, "attach destroy destroy ");
    EXPECT_TRUE(GameFrame::isLuaQuitted);
    EXPECT_FALSE(ScriptState::exists());
    EXPECT_THROW(host->ConnectEmmyLua(), ScriptError);
    client.world.Frames(3);
}

TEST(LuaManagerTest, FailingEntryModuleIsLoggedAndTheGameGoesOn) {
    ScriptWorld client({{"main", "local t = nil\nt.x = 1"}});
    client.Start();
    client.world.Frames(3);
    EXPECT_THAT(client.world.TakeComplaints(), ElementsAre(HasSubstr("main:2: attempt to index local 't'")));
    EXPECT_TRUE(client.isUp());
}

TEST(LuaManagerTest, FailingListenersAreLoggedAndTheOthersRun) {
    ScriptWorld client;
    client.Start();
    client.Run(R"(
        count = 0
        UpdateBeat:Add(function() error("first") end)
        UpdateBeat:Add(function() count = count + 1 end)
        local function once() count = count + 100 UpdateBeat:Remove(once) end
        UpdateBeat:Add(once))");
    client.world.Frames(2);
    EXPECT_EQ(client.Eval<int>("count"), 102);
    EXPECT_EQ(client.world.TakeComplaints().size(), 2u);
    client.Run("local function f() return 1 + tostring(setmetatable({}, {__tostring = f})) end UpdateBeat:Add(f)");
    for (int i = 0; i < 10; ++i) {
        client.world.Frame(0.02f);
        EXPECT_THAT(client.world.TakeComplaints(), ElementsAre(HasSubstr("first"), HasSubstr("stack overflow")));
    }
    EXPECT_THROW(client.Run("UpdateBeat:Add(window_without_this_function)"), ScriptError);
}

TEST(LuaManagerTest, LeftoversOnTheLuaStackAreReportedAndRemoved) {
    ScriptWorld client;
    client.Start();
    lua_State* state = ScriptState::running();
    script::Push(state, 12);
    script::Push(state, "left");
    script::PushNil(state);
    client.world.Frame(0.02f);
    EXPECT_THAT(client.world.TakeComplaints(),
                ElementsAre("lua stack top error 3", HasSubstr("1: number 12\n2: string \"left\"\n3: nil")));
    EXPECT_EQ(ScriptState::current().stackTop(), 0);
}

TEST(LuaManagerTest, CoroutinesWaitForTimeFramesAndConditions) {
    ScriptWorld client;
    client.Start();
    client.Run(R"(
        log = ""
        local function Note(text) log = log .. text .. " " end
        work = StartCoroutine(function(name)
            Note(name)
            WaitForSeconds(0.05)
            Note("later")
            WaitForEndOfFrame()
            WaitForFixedUpdate()
            WaitUntil(function() return ready end)
            Note("ready")
        end, "go")
        stopped = StartCoroutine(function() WaitForNextFrame() Note("never") end)
        StopCoroutine(stopped)
        itself = StartCoroutine(function() WaitForNextFrame() StopCoroutine(itself) WaitForNextFrame() Note("never") end)
        broken = StartCoroutine(function() WaitForNextFrame() error("broken") end)
        local window = {}
        held = setmetatable({window}, {__mode = "v"})
        StopCoroutine(StartCoroutine(function() WaitForSeconds(600) window.isClosed = true end)))");
    EXPECT_EQ(client.Eval("log"), "go ");
    client.world.Frames(6);
    EXPECT_EQ(client.Eval("log"), "go later ");
    client.Run("ready = true");
    client.world.Frames(2);
    EXPECT_EQ(client.Eval("log"), "go later ready ");
    EXPECT_TRUE(client.Eval<bool>("work.isDone and broken.isDone and itself.isDone"));
    EXPECT_THAT(client.world.TakeComplaints(), ElementsAre(HasSubstr("broken")));
    LuaManager::Singleton()->Collect();
    EXPECT_TRUE(client.Eval<bool>("held[1] == nil"))
        << "a stopped coroutine must not hold its objects until its wait ends";
}

TEST(LuaManagerTest, QuittingFromAScriptEndsTheStateAfterwards) {
    ScriptWorld client;
    client.Start();
    ScriptState::current().SetFunction("QuitNow", [](lua_State*) {
        LuaManager::Singleton()->DOApplicationQuit();
        return 0;
    });
    client.Run("QuitNow() after = 1");
    EXPECT_TRUE(ScriptState::exists());
    client.world.Frames(2);
    EXPECT_FALSE(ScriptState::exists());
}

// ---- property bags

TEST(DataPropTest, LuaTablesArePassedAsPropertyBagsValidForOneFrame) {
    ScriptWorld client;
    client.Start();
    static std::shared_ptr<DataProp> bag;
    ScriptState::current().SetFunction("Take", [](lua_State* state) {
        bag = script::Get<std::shared_ptr<DataProp>>(state, 1);
        return 0;
    });
    client.Run("Take({1.5, '7', true, {{[1001] = 12}, 5}, [1002] = Int64(5), ['8'] = 3, name = 'x'})");
    int value = -1;
    EXPECT_TRUE(bag->GetInt32(1, value));
    EXPECT_EQ(value, 2);
    EXPECT_TRUE(bag->GetInt32(2, value));
    EXPECT_EQ(value, 7);
    EXPECT_TRUE(bag->GetInt32(3, value));
    EXPECT_EQ(value, 1);
    EXPECT_TRUE(bag->GetInt32(8, value));
    EXPECT_EQ(value, 3);
    EXPECT_FALSE(bag->GetInt32(9, value));
    EXPECT_EQ(value, 0);
    EXPECT_EQ(bag->GetSingle(1, 0), 1.5f);
    EXPECT_EQ(bag->GetSingle(9, 3), 3);
    EXPECT_FALSE(bag->GetArray(1));
    ASSERT_EQ(bag->GetArray(4)->size(), 2u);
    EXPECT_TRUE((*bag->GetArray(4))[0]->GetInt32(DataPropKey::eItemID, value));
    EXPECT_EQ((*bag->GetArray(4))[1], nullptr);
    EXPECT_THROW(client.Run("Take({[1] = 1, [1.5] = 2})"), ScriptError);
    EXPECT_THROW(client.Run("local t = {} t[1] = {t} Take(t)"), ScriptError);
    client.Run("Take(5)");
    EXPECT_THAT(client.world.TakeComplaints(), ElementsAre("CheckStringDict type error"));
    client.world.Frame(0.02f);
    for (int i = 0; i < 12; ++i) LuaManager::GetDataProp();
    client.world.Frame(0.02f);
    EXPECT_EQ(LuaManager::pooledDataProps(), 8u);
}

}  // namespace
}  // namespace client
