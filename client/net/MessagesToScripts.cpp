// How messages of the server reach the scripts: up to five fields one by one, more as one list.
#include "client/net/NetWorkProtocolParser.h"
#include "client/net/NetworkManager.h"
#include "client/net/ScriptDecoder.h"
#include "engine/core/Log.h"
#include "engine/lua/ScriptState.h"

namespace client {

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

// Fields that can't be read cost the message, not the caller.
void NetWorkProtocolParser::ParseOnePass(const PFunction& message, NetPacket& packet) {
    ScriptCall call(_OnRecvPacket);
    call.Push(packet.SysId).Push(packet.MsgId);
    try {
        ScriptDecoder decoder(*_info, call.state(), packet);
        if (message.args.size() > readunpackcount)
            decoder.PushTable(message, TableKeyNaming::Index);
        else
            decoder.PushFields(message);
    } catch (const std::exception& e) {
        return LogException(e, fmt::format("message {} {}", packet.SysId, packet.MsgId));
    }
    call.Run(0);
}

void NetWorkProtocolParser::SendEntityToLua(uint8_t sid, uint8_t pid, const CountedPtr<entity_attr>& record) {
    ParesEntityName(*record);
    if (_OnRecvPacket)
        _OnRecvPacket(sid, pid, record->handle(), record->name(), record->id(), record->type(), record,
                      std::to_string(record->handle()));
}

}  // namespace client
