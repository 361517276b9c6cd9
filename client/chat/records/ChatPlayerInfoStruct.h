// The sender's data as they are contained in a chat message.
//
//     PacketCursor in(packet);
//     CountedPtr<ChatActorInfo> sender = ChatPlayerInfoStruct::CreateChatPlayInfoStruct(in).ToActorInfo();
#pragma once

#include "client/chat/records/ChatActorInfo.h"
#include "client/common/PlayerText.h"
#include "client/net/PacketCursor.h"

namespace client {

struct ChatPlayerInfoStruct {
    int64_t ActorID = 0;
    int32_t ServerID = 0;
    std::string_view ActorName;  // like `Json`, valid only as long as the packet, whose memory it refers to
    uint16_t ActorLevel = 0;
    uint8_t Job = 0;
    int32_t Icon = 0;
    int64_t GuidID = 0;
    uint8_t VIPAct = 0, VIPLevel = 0;
    std::string_view Json;

    static ChatPlayerInfoStruct CreateChatPlayInfoStruct(PacketCursor& in) {
        ChatPlayerInfoStruct sender;
        sender.ActorID = in.Read<int64_t>();
        sender.ServerID = in.Read<int32_t>();
        sender.ActorName = in.ReadText();
        sender.ActorLevel = in.Read<uint16_t>();
        sender.Job = in.Read<uint8_t>();
        sender.Icon = in.Read<int32_t>();
        sender.GuidID = in.Read<int64_t>();
        sender.VIPAct = in.Read<uint8_t>();
        sender.VIPLevel = in.Read<uint8_t>();
        sender.Json = in.ReadText();
        return sender;
    }

    CountedPtr<ChatActorInfo> ToActorInfo() const {
        CountedPtr<ChatActorInfo> info = ChatActorInfo::Create();
        info->actorID = ActorID;
        info->actorName = PlayerText::Plain(ActorName);  // without markup, for both views and scripts
        info->actorlevel = ActorLevel;
        info->icon = Icon;
        info->serverID = ServerID;
        info->Job = Job;
        info->IsGuangBo = false;
        info->vipinfo = std::make_shared<std::vector<uint8_t>>(std::initializer_list<uint8_t>{VIPAct, VIPLevel});
        info->SetJson(Json);
        return info;
    }
};

}  // namespace client
