// A client with scripts, a player in the world, and functions that stand in for the server's chat messages.
#pragma once

#include "client/chat/service/ChatInterface.h"
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/net/NetworkManager.h"
#include "client/tables/Language.h"
#include "engine/render/RenderTypes.h"
#include "engine/tween/Tween.h"
#include "engine/ui/InterfaceTypes.h"
#include "tests/entity/StandInCreature.h"
#include "tests/script/ScriptWorld.h"

namespace client {

struct ChatWorld : ScriptWorld {
    NetWorkService service;  // This service has no connection, so packets that are sent are dropped.
    ChatInterface& chat;
    StandInCreature* player;

    explicit ChatWorld(const std::string& script = "")
        : ScriptWorld({{"chat", script}}), chat(managers->AddComponent<ChatInterface>()), player(nullptr) {
        RegisterRenderTypes();
        RegisterInterfaceTypes();
        Tweens::Install(world);
        NetworkManager::Instance().SetNetWorkService(&service);
        Language::Init();
        for (auto& [key, text] : std::map<std::string, std::string>{{"chat_recvTime_new", "{0} [{1}]"},
                                                                    {"chat_recvTime_format", "MM-dd HH:mm:ss"},
                                                                    {"ChatSystem.ChatInputLevelLimit", ""},
                                                                    {"ChatSystem.RecvOfflineMsg", "away"},
                                                                    {"relation_0", "stranger"}})
            Language::langData()[key] = text;
        Configure(0, "[0]");
        Configure(1, "[1]");
        Configure(4, "[4]", R"(, "MaxPrivateChatBuf": 50)");
        Configure(100, "[0, 1, 4]");
        ChatInterface::InitSysShowPos({3, 4, 5}, {1, 2, 1}, {0x20, 0x20, 0x30}, {true, true, true}, {0, 0, 0});
        Enter(1);
    }
    ~ChatWorld() {
        PlayerAvatarControl::Reset();
        Destroy(chat, true);
        NetworkManager::Release();
        Language::Init();
    }

    static void Configure(int channel, const std::string& accepts, const std::string& more = "") {
        ChatInterface::InitChannelFromLua(fmt::format(
            R"({{"config": [{{"channel": {}, "receiveChannelId": {}, "MaxBuf": 20, "CanSpeakLength": [5, "typed too much"],
                 "RealSendLength": [40, "sent too much"], "cdTimeStr": "wait {{0}}" {}}}]}})",
            channel, accepts, more));
    }

    void Enter(int64_t id) {
        player = &StandInCreature::Create("player");
        CountedPtr<actor_attr> record = EntityAttribute::Get<actor_attr>();
        record->set_id(id);
        record->set_name("Me");
        record->set_level(30);
        record->set_serverid(2);
        player->record = record;
        player->number = id;
        LocalPlayer::SetCreature(player);
        chat.OnPlayerCreated(id);
    }

    // ---- messages from the server
    NetPacket packet;
    NetPacket& Begin() {
        packet.Reset();
        packet.BeginWrite_Test();
        return packet;
    }
    void WriteSender(int64_t id, const std::string& name, const std::string& json = "") {
        packet.WriteInt64(id);
        packet.WriteInt(2);
        packet.WriteString(name);
        packet.WriteUShort(12);
        packet.WriteByte(1);
        packet.WriteInt(301);
        packet.WriteInt64(0);
        packet.WriteByte(1);
        packet.WriteByte(3);
        packet.WriteString(json);
    }
    void WritePublic(int channel, int64_t sender, const std::string& text, int flag, const std::string& json,
                     int level) {
        packet.WriteUShort(uint16_t(level));
        packet.WriteByte(uint8_t(channel));
        packet.WriteByte(uint8_t(flag));
        WriteSender(sender, "Anna", json);
        packet.WriteString(text);
    }
    void Public(int channel, int64_t sender, const std::string& text, int flag = 0, const std::string& json = "",
                int level = 0) {
        Begin();
        WritePublic(channel, sender, text, flag, json, level);
        packet.BeginRead_Test(9, 1);
        ChatInterface::Recv_PublicChatMsg(packet);
    }
    void Private(int64_t sender, const std::string& text, int sent = 0, const std::string& name = "Anna") {
        Begin();
        WriteSender(sender, name);
        packet.WriteString(text);
        packet.WriteInt(sent);
        packet.BeginRead_Test(9, 3);
        ChatInterface::Recv_PrivateMsg(packet);
    }
    void Confirm(int64_t partner, bool isAway = false) {
        Begin().WriteByte(0);
        packet.WriteInt64(partner);
        packet.WriteByte(isAway);
        packet.BeginRead_Test(9, 7);
        ChatInterface::Recv_PrivateMsgConfirm(packet);
    }

    // ---- messages that the client keeps
    static std::string Texts(const auto& messages) {
        std::string all;
        for (const auto& message : messages) {
            const auto* said = dynamic_cast<const ChatStruct*>(message.get());
            all += (said ? said->msg : static_cast<const SystemMessage&>(*message).msg) + "|";
        }
        return all;
    }
    static std::string Channel(int id) { return Texts(ChatInterface::FindChannel(id)->GetMessageList()); }
    std::string Talk(int64_t partner) const {
        const auto* talk = chat.FindTalk(partner);
        return talk ? Texts(*talk) : "none";
    }
};

}  // namespace client
