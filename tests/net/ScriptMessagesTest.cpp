#include <gmock/gmock.h>

#include "client/net/NetPoolManager.h"
#include "client/net/NetTypes.h"
#include "client/net/NetWorkProtocolParser.h"
#include "client/net/NetWorkService.h"
#include "client/net/NetworkManager.h"
#include "engine/files/Checksum.h"
#include "engine/lua/ScriptState.h"
#include "sample/server/GameServer.h"
#include "tests/WaitUntil.h"
#include "tests/engine/core/TestWorld.h"
#include "tests/net/SampleProtocol.h"

namespace client {

using enum eDataType;
using testing::ElementsAre;
using testing::HasSubstr;

// These scripts write each received message to the global `got`, with the contents of all tables.
constexpr const char* scripts = R"(
    local function show(value)
        if type(value) ~= "table" then return tostring(value) end
        local keys, parts = {}, {}
        for key in pairs(value) do keys[#keys + 1] = key end
        table.sort(keys, function(a, b) return tostring(a) < tostring(b) end)
        for _, key in ipairs(keys) do parts[#parts + 1] = key .. "=" .. show(value[key]) end
        return "{" .. table.concat(parts, " ") .. "}"
    end
    function OnRecvPacket(...)
        got = ""
        for i = 1, select("#", ...) do got = got .. show((select(i, ...))) .. " " end
        if got == "9 9 " then error("script failed") end
    end
)";

struct ScriptMessagesTest : testing::Test, SampleProtocol {
    TestWorld world;
    ScriptState script;
    NetWorkService service;
    NetWorkProtocolParser& parser = NetWorkProtocolParser::Instance();

    static ProtocelParams StructField(std::string name, int id) {
        return {.name = std::move(name), .type = Struct, .typename_id = id};
    }
    static ProtocelParams ArrayField(eDataType of, int count = 0, int id = 0) {
        return {.name = "list", .type = Array, .count = int16_t(count), .subtype = of, .typename_id = id};
    }

    void Start() {
        RegisterNetTypes();
        BindNetTypes();
        script.Run(scripts);
        parser.Use(Loaded());
        parser.Init();
        NetworkManager::Instance().SetNetWorkService(&service);
    }
    ~ScriptMessagesTest() {
        parser.OnLuaQuit();
        NetWorkProtocolParser::Release();
        NetworkManager::Release();
    }

    std::string Text(const std::string& global) {
        script.Run("function Read() return " + global + " end");
        return script.Function("Read").Call<std::string>();
    }
    std::string Got(uint8_t sid, uint8_t pid, std::initializer_list<int> bytes) {
        NetPacket packet;
        packet.BeginWrite_Test();
        for (int byte : bytes) packet.WriteByte(uint8_t(byte));
        packet.BeginRead_Test(sid, pid);
        script.Run("got = 'nothing'");
        bool isExpensive = false;
        EXPECT_TRUE(parser.Parse(sid, pid, packet, isExpensive));
        EXPECT_EQ(script.stackTop(), 0);
        return Text("got");
    }
};

TEST_F(ScriptMessagesTest, FieldsArePassedAsArgumentsOrAsOneTable) {
    Receive(1, 1, "", {});
    Receive(1, 2, "", {Field("", Bool), Field("", Char), Field("", Int64), Field("", String), Field("", UShort)});
    Receive(1, 3, "", std::vector<ProtocelParams>(6, Field("", UChar)));
    Start();
    EXPECT_EQ(Got(1, 1, {}), "1 1 ");
    EXPECT_EQ(Got(1, 2, {2, 255, 255, 255, 255, 255, 255, 255, 255, 255, 2, 0, 'h', 'i', 0, 1, 1}),
              "1 2 true -1 -1 hi 257 ");
    EXPECT_EQ(Got(1, 3, {1, 2, 3, 4, 5, 6}), "1 3 {1=1 2=2 3=3 4=4 5=5 6=6} ");
}

TEST_F(ScriptMessagesTest, StructsArraysAndUnionsBecomeTables) {
    info.netstruct.recv.Add({.name = "place", .id = 1, .args = {Field("x", UChar), Field("", UChar)}});
    info.netstruct.recv.Add({.name = "other", .id = 10002, .args = {Field("text", String)}});
    info.gameattr.recv.Add({.name = "short", .id = 3000, .args = {Field("", UShort), Field("", Short)}});
    Receive(1, 1, "", {StructField("", 1), StructField("", 3000), Field("", UChar, 1), ArrayField(None, 0, 1)});
    Receive(1, 2, "", {Field("", Char, 1), ArrayField(UShort), ArrayField(UChar, 2)});
    Receive(1, 3, "", {Field("", UChar, 1), ArrayField(None, 0, 3000)});
    Receive(1, 4, "",
            {If(eSkipMethod::eCompareValue, 0, {}, Field("", UChar)),
             If(eSkipMethod::eSwitchStruct, 0, {9, 10002}, StructField("", 1))});
    Start();
    EXPECT_EQ(Got(1, 1, {7, 8, 1, 0, 2, 0, 2, 1, 2, 3, 4}), "1 1 {1=8 x=7} {0=1 1=2} 2 {1={1=2 x=1} 2={1=4 x=3}} ");
    EXPECT_EQ(Got(1, 2, {-1, 5, 6}), "1 2 -1 nil {1=5 2=6} ");
    EXPECT_EQ(Got(1, 3, {2, 1, 5, 0, 0, 6, 0}), "1 3 2 {0=6 1=5} ");
    EXPECT_EQ(Got(1, 4, {0, 3, 4}), "1 4 0 {1=4 x=3} ") << "small ids must select the field's own struct";
    EXPECT_EQ(Got(1, 4, {1, 1, 0, 'a', 0}), "1 4 1 {text=a} ");
}

TEST_F(ScriptMessagesTest, FieldsAfterAFailedConditionAreNotRead) {
    Receive(1, 1, "",
            {If(eSkipMethod::eCompareValue, 0, {}, Field("", UChar)),
             If(eSkipMethod::eGreater, 0, {3}, Field("", UChar)), Field("", UChar)});
    Receive(1, 2, "",
            {If(eSkipMethod::eLess, 0, {0}, Field("", UChar)), If(eSkipMethod::eEqual, 0, {0}, Field("", UChar))});
    Start();
    EXPECT_EQ(Got(1, 1, {3, 1, 2}), "1 1 3 ");
    EXPECT_EQ(Got(1, 1, {4, 1, 2}), "1 1 4 1 2 ");
    EXPECT_EQ(Got(1, 2, {5, 6}), "1 2 5 ") << "a missing value must compare as the smallest number";
}

TEST_F(ScriptMessagesTest, MalformedMessagesAreDroppedAndScriptErrorsThrown) {
    info.netstruct.recv.Add({.name = "endless", .id = 1, .args = {StructField("", 1)}});
    Receive(1, 1, "Welcome", {Field("text", String), Field("time", Int)});
    Receive(1, 2, "", {StructField("", 1)});
    Receive(1, 3, "", {StructField("", 77)});
    Receive(9, 9, "", {});
    Start();
    EXPECT_EQ(Got(1, 1, {0, 0, 0, 1, 2}), "nothing");
    EXPECT_EQ(Got(1, 2, {}), "nothing");
    EXPECT_EQ(Got(1, 3, {}), "nothing");
    EXPECT_THAT(world.TakeComplaints(),
                ElementsAre(AllOf(HasSubstr("message 1 1 Welcome, field time"), HasSubstr("read excess")),
                            HasSubstr("too deep"), HasSubstr("unable to find struct 77")));
    EXPECT_THROW(Got(9, 9, {}), ScriptError);
    EXPECT_EQ(script.stackTop(), 0);
    NetPacket packet;
    bool isExpensive = false;
    EXPECT_FALSE(parser.Parse(1, 99, packet, isExpensive)) << "must be left to the C++ handlers";
}

TEST_F(ScriptMessagesTest, MessagesThatAreTooLongArriveWithAWarning) {
    Receive(1, 1, "Yes", {Field("", UChar)});
    Start();
    for (int i = 0; i < 9; ++i) EXPECT_EQ(Got(1, 1, {7, 8, 9}), "1 1 7 ");
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("message 1 1 is 2 bytes longer than expected"));
}

TEST_F(ScriptMessagesTest, ScriptsSendMessagesAsDescribed) {
    info.netstruct.send.Add({.name = "place", .id = 1, .args = {Field("x", UChar), Field("y", Char)}});
    Send(2, 1, "", {});
    Send(2, 2, "",
         {Field("on", Bool), Field("n", UInt), Field("s", String), StructField("at", 1), Field("count", UChar),
          ArrayField(Short)});
    Send(2, 3, "", {Field("big", Int64)});
    Send(2, 4, "",
         {Field("count", UChar, 1), Field("kind", UChar), StructField("at", 1), ArrayField(Short), Field("n", UChar),
          ArrayField(UChar)});
    Start();
    std::vector<std::string> atServer;
    std::atomic<int> arrived = 0;
    sample::GameServer server({.received = [&](auto&, const sample::GameServer::Message& message) {
        atServer.push_back(fmt::format("{}.{} {}", message.sysId, message.msgId, ToHex(AsBytes(message.fields))));
        ++arrived;
    }});
    service.Connect("127.0.0.1", server.port());
    auto framesUntil = [&](auto ready) { return WaitUntil(ready, [&] { service.OnUpdate(); }); };
    ASSERT_TRUE(framesUntil([&] { return service.isCommunicating(); }));
    struct Case {
        std::string call, error;
    } cases[] = {
        {"SendNetPacket(2, 1, 0)", ""},
        {"SendNetPacket(258, 2, 0, 1, -1, 'a', {1, -1}, 2, {5, 6, 7})", ""},
        {"SendNetPacket(2, 4, 0, 2, 0, {0, 0}, {5, 6}, 1, {7})", ""},
        {"SendNetPacket(2, 4, 0, 0, 3, {4, 0}, {}, 0, {})", ""},
        {"SendNetPacket(2)", "no overload for method '_CreateNetPacket' takes '1' arguments"},
        {"SendNetPacket(2, 9, 0)", "2 9 has no event found"},
        {"SendNetPacket(2, 9, 0, 1)", "2 9 no Protocel found"},
        {"SendNetPacket(2, 2, 0)", "2 2 _CreateNetPacketNoParams should have args 6"},
        {"SendNetPacket(2, 1, 0, 1)", "Protocel 2 1 args expected 0 get 1"},
        {"SendNetPacket(2, 2, 0, true, 1, 'a', {1, 1}, 0, {})", "Protocel 2 2 arg not match"},
        {"SendNetPacket(2, 2, 0, 1, 1, 'a', {x = 1, y = 1}, 0, {})", "Protocel 2 2 arg not match"},
        {"SendNetPacket(2, 3, 0, 5)", "Protocel 2 3 arg not match"},
    };
    for (auto& c : cases) {
        std::string error;
        try {
            script.Run("CS." + c.call);
        } catch (const ScriptError& e) {
            error = e.what();
        }
        EXPECT_EQ(error, c.error) << c.call;
    }
    EXPECT_TRUE(framesUntil([&] { return arrived == 4; }));
    EXPECT_THAT(atServer, ElementsAre("2.1 ",
                                      "2.2 00ffffffff01006100"
                                      "01ff"
                                      "02"
                                      "050006000700",
                                      "2.4 0200000005000600"
                                      "0107",
                                      "2.4 0003040000"))
        << "a number must be sent as false for a bool, and lists in full";
    EXPECT_THAT(
        world.TakeComplaints(),
        ElementsAre(
            "not match struct place",
            "[NetPacket.Write] sysid=2 msgid=3 stack.index=4 param.name=big expected type Int64 got LUA_TNUMBER"));
}

}  // namespace client
