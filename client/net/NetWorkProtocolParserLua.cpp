// Received messages on their way to the scripts.
#include <lua.hpp>

#include "client/net/NetWorkProtocolParser.h"
#include "client/net/NetworkManager.h"
#include "client/net/ScriptDecoder.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"

namespace client {

void NetWorkProtocolParser::Init(IScriptBridge& bridge) {
    bridge_ = &bridge;
    lua_getglobal(bridge.state(), "OnRecvPacket");
    if (!lua_isfunction(bridge.state(), -1)) LogError("the scripts have no function OnRecvPacket");
    _OnRecvPacket = luaL_ref(bridge.state(), LUA_REGISTRYINDEX);
    NetworkManager::Instance().onSocketReceviePacketDelegate = [this](uint8_t sid, uint8_t pid, NetPacket& packet,
                                                                      bool& isExpensive) {
        return Parse(sid, pid, packet, isExpensive);
    };
}

void NetWorkProtocolParser::OnLuaQuit() {
    if (bridge_) luaL_unref(bridge_->state(), LUA_REGISTRYINDEX, std::exchange(_OnRecvPacket, LUA_NOREF));
    bridge_ = nullptr;
}

bool NetWorkProtocolParser::Parse(uint8_t sid, uint8_t pid, NetPacket& packet, bool& IsExpensivePacket) {
    if (!_info || !bridge_) return false;
    if (ParseAttr(sid, pid, packet)) return IsExpensivePacket = true;
    const PFunction* message = _info->FindRecv(sid, pid);
    if (message) ParseOnePass(*message, packet);
    return message;
}

// Calls the script with what `pushArguments` pushes. Fields that can't be read cost the message, not the caller.
template <class F>
void NetWorkProtocolParser::CallOnRecvPacket(uint8_t sid, uint8_t pid, F pushArguments) {
    if (!bridge_) return;
    lua_State* state = bridge_->state();
    int top = lua_gettop(state);
    lua_checkstack(state, 16);
    lua_rawgeti(state, LUA_REGISTRYINDEX, _OnRecvPacket);
    lua_pushinteger(state, sid);
    lua_pushinteger(state, pid);
    try {
        pushArguments(state);
    } catch (const std::exception& e) {
        lua_settop(state, top);
        LogException(e, fmt::format("message {} {}", sid, pid));
        return;
    }
    if (lua_pcall(state, lua_gettop(state) - top - 1, 0, 0) == 0) return;
    const char* text = lua_tostring(state, -1);
    std::string error = text ? text : "an error without text";
    lua_settop(state, top);
    throw ScriptError(error);
}

void NetWorkProtocolParser::ParseOnePass(const PFunction& message, NetPacket& packet) {
    CallOnRecvPacket(packet.SysId, packet.MsgId, [&](lua_State*) {
        ScriptDecoder decoder(*_info, *bridge_, packet);
        if (message.args.size() > readunpackcount)
            decoder.PushTable(message, TableKeyNaming::Index);
        else
            decoder.PushFields(message);
    });
}

void NetWorkProtocolParser::SendEntityToLua(uint8_t sid, uint8_t pid, const CountedPtr<entity_attr>& record) {
    ParesEntityName(*record);
    CallOnRecvPacket(sid, pid, [&](lua_State* state) {
        std::string name = record->name(), handle = std::to_string(record->handle());
        bridge_->PushInt64(state, record->handle());
        lua_pushlstring(state, name.data(), name.size());
        bridge_->PushInt64(state, record->id());
        lua_pushinteger(state, record->type());
        bridge_->PushRecord(state, record);
        lua_pushlstring(state, handle.data(), handle.size());
    });
}

}  // namespace client
