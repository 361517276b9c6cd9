// Passing a received message to a script function: by its description, and by a decoder written for this message.
#include <benchmark/benchmark.h>

#include <lua.hpp>

#include "client/net/NetWorkProtocolParser.h"
#include "engine/lua/ScriptState.h"

namespace client {
namespace {

using enum eDataType;

// Both benchmarks start from a new one of these. The script function adds what it receives to a
// global sum, which lets Check prove afterwards that each message arrived with its values.
struct Fixture {
    ScriptState scripts;
    NetWorkProtocolParser parser;
    NetPacket packet;

    Fixture() {
        // One message adds 1 + 2 + 3 + 4 + 5 = 15. The string counts with its length, so "four"
        // gives 4; sid and pid are left out.
        scripts.Run("sum = 0; function OnRecvPacket(sid, pid, a, b, c, d, e) sum = sum + a + b + c + #d + e end");
        auto info = std::make_unique<NetWorkProtocolInfo>();
        PFunction message{.id = 7};
        // These types stand in the order of the writes below.
        for (eDataType type : {UShort, Int, Int, String, UChar}) message.args.push_back({.type = type});
        info->protos[5].recv.Add(message);
        parser.Use(std::move(info));
        parser.Init();

        packet.BeginWrite_Test();
        packet.WriteUShort(1);
        packet.WriteInt(2);
        packet.WriteInt(3);
        packet.WriteString("four");
        packet.WriteByte(5);
        packet.BeginRead_Test(5, 7);
    }
    // Runs before the members are destroyed, so scripts still exists during this call.
    ~Fixture() { parser.OnLuaQuit(); }

    void Check(benchmark::State& state) {
        scripts.Run("function Sum() return sum end");
        // Whole numbers of this size are exact in a double, so the comparison needs no tolerance:
        // 100 iterations must give 1500.
        if (scripts.Function("Sum").Call<double>() != 15.0 * double(state.iterations()))
            state.SkipWithError("scripts got else");
    }
};

void MessageToScript(benchmark::State& state) {
    Fixture fixture;
    bool isExpensive = false;
    for (auto _ : state) {
        fixture.packet.Seek(SEEK_SET, 0);
        fixture.parser.Parse(5, 7, fixture.packet, isExpensive);
    }
    fixture.Check(state);
}
BENCHMARK(MessageToScript);

void MessageToScript_ByHand(benchmark::State& state) {
    Fixture fixture;
    lua_State* lua = fixture.scripts.main();
    NetPacket& packet = fixture.packet;
    lua_getglobal(lua, "OnRecvPacket");
    // luaL_ref pops the function and keeps it in the registry, so the loop fetches it by number
    // instead of by name.
    int function = luaL_ref(lua, LUA_REGISTRYINDEX);
    for (auto _ : state) {
        packet.Seek(SEEK_SET, 0);
        lua_rawgeti(lua, LUA_REGISTRYINDEX, function);
        lua_pushinteger(lua, packet.SysId);
        lua_pushinteger(lua, packet.MsgId);
        // One statement per field keeps the reads in the order of the writes.
        lua_pushnumber(lua, packet.ReadUShort());
        lua_pushnumber(lua, packet.ReadInt());
        lua_pushnumber(lua, packet.ReadInt());
        std::string text = packet.ReadString();
        lua_pushlstring(lua, text.data(), text.size());
        lua_pushnumber(lua, packet.ReadByte());
        // Two ids and five fields make seven arguments. No results are kept, so a successful call
        // leaves the stack as it was.
        if (lua_pcall(lua, 7, 0, 0) != 0) state.SkipWithError(lua_tostring(lua, -1));
    }
    fixture.Check(state);
}
BENCHMARK(MessageToScript_ByHand);

}  // namespace
}  // namespace client
