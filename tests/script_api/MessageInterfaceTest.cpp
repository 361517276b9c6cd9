#include "client/script_api/MessageInterface.h"

#include "client/assets/patch/UpdateDefines.h"
#include "client/script/ReflectionInterface.h"
#include "tests/script/ScriptWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct ScriptApiTest : testing::Test {
    ScriptWorld client;
    ScriptApiTest() {
        client.Start();
        client.Run("M = Lua.MessageInterface log = ''");
    }
};

TEST_F(ScriptApiTest, ScriptsListenToAndSendMessages) {
    client.Run(R"(
        function Hear(a, b) log = log .. tostring(a) .. tostring(b) .. " " end
        window = {title = "shop"}
        function window:Hear(a) log = log .. self.title .. tostring(a) .. " " end
        M.AddEventListener(500, Hear)
        M.AddEventListener(500, Hear)
        M.AddEventListener(500, Callback(window.Hear, window))
        M.SendMessage(500, {12, "x"})
        M.SendMessageDelay(500, {{}})
        M.RemoveEventListener(500, Callback(window.Hear, window))
        M.SendMessage(500))");
    EXPECT_EQ(client.Eval("log"), "12x shop12 nilnil ");
    MsgDispatcher::SendMessage(500, {3, int64_t(7)});
    EXPECT_THAT(client.Eval("log"), HasSubstr("37 "));
    client.Run(
        "M.AddEventListener(501, function() error('listener') end) M.AddEventListener(501, Hear) log = '' "
        "M.SendMessage(501)");
    EXPECT_EQ(client.Eval("log"), "nilnil ");
    EXPECT_THAT(client.world.TakeComplaints(), ElementsAre(HasSubstr("listener")));
}

// Scripts often hold references to destroyed objects.
TEST_F(ScriptApiTest, DestroyedObjectArrivesAsNilInMessagesAndItsUseThrows) {
    client.Run(R"(
        function Hear(object, more) log = log .. tostring(object) .. more .. " " end
        M.AddEventListener(500, Hear)
        object = SceneObject.Create("lamp", nil)
        part = object:transform())");
    DestroyImmediate(*SceneObject::Find("lamp"));
    client.world.Frames(2);
    client.Run("M.SendMessage(500, {object, 2}) M.SendMessage(500, {part, 3})");
    EXPECT_EQ(client.Eval("log"), "nil2 nil3 ");
    const std::pair<const char*, const char*> uses[] = {
        {"GetFieldValue('engine.SceneObject', 'name', 20, object)", "a destroyed engine.SceneObject was used"},
        {"SetPropertyValue('engine.SceneObject', 'name', 20, object, 'x', 'string')",
         "a destroyed engine.SceneObject was used"},
        {"GetPropertyValue('engine.Transform', 'position', 20, part)", "a destroyed engine.Transform was used"},
        {"InvokeMethod('engine.SceneObject', 'SetActive', 20, object, {'bool', true})",
         "a destroyed engine.SceneObject was used"},
        {"GetPropertyValue('engine.Transform', 'position', 20, nil)", "is not static, but no object was given"}};
    for (const auto& [use, error] : uses)
        EXPECT_THAT(client.Eval(fmt::format("select(2, pcall(function() return Lua.ReflectionInterface.{} end))", use)),
                    HasSubstr(error))
            << use;
}

TEST_F(ScriptApiTest, ScriptsAreToldOfDownloadProgress) {
    client.Run(
        "Events = {onDownloadGroupProgress = function(group, amount) log = group .. '=' .. amount end}"
        "Lua.ApplicationInterface.SetEventHandleTable('Events')");
    UpdateDefines::groupDownloadProgress(3, 50);
    EXPECT_EQ(client.Eval("log"), "3=50");
    ScriptEventInterface::Instance().OnPerformanceLevelChange(30);
    LuaManager::Singleton()->DOApplicationQuit();
    UpdateDefines::groupDownloadProgress(3, 60);
    UpdateDefines::groupDownloadProgress = nullptr;
}

TEST_F(ScriptApiTest, UrlsAreEscaped) {
    EXPECT_EQ(client.Eval("Lua.ApplicationInterface.EscapeURL('a b&c')"), "a%20b%26c");
    EXPECT_EQ(client.Eval("Lua.ApplicationInterface.UnEscapeURL('a%20b')"), "a b");
}

TEST_F(ScriptApiTest, ReflectionReachesPrivateMembers) {
    client.Run("R = Lua.ReflectionInterface");
    EXPECT_EQ(client.Eval<int>("R.InvokeMethod('Lua.ReflectionInterface', 'PrivateStatieMethod_1', 32 + 8, nil, nil)"),
              0);
    client.Run("R.SetFieldValue('Lua.ReflectionInterface', 's_PrivateField', 32 + 8, nil, 3.9, 'int')");
    EXPECT_EQ(client.Eval<int>("R.GetFieldValue('Lua.ReflectionInterface', 's_PrivateField', 16 + 8, nil)"),
              3);  // Once a member is cached, the lookup flags no longer matter.
    EXPECT_EQ(client.Eval("R.InvokeOverloadMethod('Lua.ApplicationInterface', 'EscapeURL', nil, {'string', '&'})"),
              "%26");
    EXPECT_TRUE(client.Eval<bool>("R.GetFieldValue('Nobody', 'x', 8, nil) == nil"));
    EXPECT_THROW(client.Run("R.InvokeMethod('Lua.ReflectionInterface', 'PrivateStatieMethod_2', 40, nil, {'int'})"),
                 ScriptError);
    EXPECT_THROW(client.Run("R.SetFieldValue('Lua.ReflectionInterface', 's_PrivateField', 40, nil, 'x', 'int')"),
                 ScriptError);
    EXPECT_THROW(client.Run("R.InvokeMethod('Lua.LuaManager', 'ConnectEmmyLua', 4 + 16, nil, nil)"), ScriptError);
    client.world.TakeComplaints();
    ReflectionInterface::UnitTest();
    std::vector<std::string> lines = client.world.TakeComplaints();
    EXPECT_THAT(lines, testing::Contains("[Plinth] [PrivateReflectionTestObject] Call PrivateMethod_2(1,test)"));
    EXPECT_THAT(lines, testing::Contains("100"));
    EXPECT_THAT(lines, testing::Contains("200"));
}

}  // namespace
}  // namespace client
