#include "client/net/NetWorkProtocolParser.h"

#include <lua.hpp>

#include "client/files/DataLoader.h"
#include "client/frame/config/GamePath.h"
#include "client/net/NetworkManager.h"
#include "client/net/ScriptDecoder.h"
#include "client/net/ScriptEncoder.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/lua/ScriptState.h"
#include "engine/math/Numbers.h"

namespace client {

void NetWorkProtocolParser::Load(const std::string& fileName) {
    if (!DataLoader::loadFromBundle &&
        !std::filesystem::exists(std::filesystem::path(GamePath::writablePath) / fileName)) {
        LogError("no protocol description {}: all messages count as undescribed", fileName);
        return;
    }
    Use(NetWorkProtocolInfo::CreateNetWorkProtocolInfo(DataLoader::ReadData(GamePath::writablePath, fileName)));
    LogInfo("ProtocolXMLFileMD5 MD5 <{}>", _info->protocolXMLFileMD5);  // logged for every player, for support
    LogInfo("Proto read Done");
}

// ---- received messages: from the server to the scripts

// Up to this number of fields are passed as separate arguments, more as one list.
static constexpr size_t readunpackcount = 5;

void NetWorkProtocolParser::Init() {
    _OnRecvPacket = ScriptState::current().Function("OnRecvPacket");
    if (!_OnRecvPacket) LogError("the scripts have no function OnRecvPacket");
    NetworkManager::Instance().onSocketReceviePacketDelegate = [this](uint8_t sid, uint8_t pid, NetPacket& packet,
                                                                      bool& isExpensive) {
        return Parse(sid, pid, packet, isExpensive);
    };
}

void NetWorkProtocolParser::OnLuaQuit() {
    _OnRecvPacket.Release();
}

bool NetWorkProtocolParser::Parse(uint8_t sid, uint8_t pid, NetPacket& packet, bool& IsExpensivePacket) {
    if (!_info || !_OnRecvPacket) return false;
    if (ParseAttr(sid, pid, packet)) return IsExpensivePacket = true;
    const PFunction* message = _info->FindRecv(sid, pid);
    if (message) ParseOnePass(*message, packet);
    return message;
}

// Passes a message to the scripts. If one of its fields can't be read, the message is dropped, and the caller doesn't
// fail.
void NetWorkProtocolParser::ParseOnePass(const PFunction& message, NetPacket& packet) {
    ScriptCall call(_OnRecvPacket);
    call.Push(packet.SysId).Push(packet.MsgId);
    ScriptDecoder decoder(*_info, call.state(), packet);
    try {
        if (message.args.size() > readunpackcount)
            decoder.PushTable(message, TableKeyNaming::Index);
        else
            decoder.PushFields(message);
    } catch (const std::exception& e) {
        return LogException(
            e, fmt::format("message {} {} {}, field {}", packet.SysId, packet.MsgId, message.name, decoder.field()));
    }
    NetworkManager::ExpectEnd(packet, decoder.left());
    call.Run(0);
}

void NetWorkProtocolParser::SendEntityToLua(uint8_t sid, uint8_t pid, const CountedPtr<entity_attr>& record) {
    ParesEntityName(*record);
    if (_OnRecvPacket)
        _OnRecvPacket(sid, pid, record->handle(), record->name(), record->id(), record->type(), record,
                      std::to_string(record->handle()));
}

// ---- sent messages: from the scripts to the server

int NetWorkProtocolParser::SendNetPacket(lua_State* state) {
    constexpr int before = 3;  // arguments before the fields: sid, mid, index
    int count = lua_gettop(state);
    if (count < before)
        throw BadArgument(fmt::format("no overload for method '_CreateNetPacket' takes '{}' arguments", count));
    auto sid = LowBits<uint8_t>(lua_tonumber(state, 1)), mid = LowBits<uint8_t>(lua_tonumber(state, 2));
    const NetWorkProtocolInfo* info = Instance().netWorkProtocolInfo();
    const PFunction* message = info ? info->FindSend(sid, mid) : nullptr;
    if (!message)
        throw BadArgument(
            fmt::format("{} {} {}", sid, mid, count == before ? "has no event found" : "no Protocel found"));
    size_t fields = message->args.size();
    if (count == before && fields > 0)
        throw BadArgument(fmt::format("{} {} _CreateNetPacketNoParams should have args {}", sid, mid, fields));
    if (size_t(count - before) != fields)
        throw BadArgument(fmt::format("Protocel {} {} args expected {} get {}", sid, mid, fields, count - before));

    PacketHolder packet = NetworkManager::Instance().CreatePacket(sid, mid);
    ScriptEncoder encoder(*info, state, *packet);
    for (size_t i = 0; i < fields; ++i)
        if (!encoder.Write(int(i) + before + 1, message->args[i]))
            throw BadArgument(fmt::format("Protocel {} {} arg not match", sid, mid));
    NetworkManager::Instance().SendPacket(std::move(packet));
    return 0;
}

}  // namespace client
