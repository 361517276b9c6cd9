#include "client/chat/service/PrivateChatFile.h"

#include "client/script/Serialzer.h"
#include "engine/core/Log.h"

namespace client {
namespace {

void WriteSender(Serialzer& out, const ChatActorInfo& sender) {
    out.WriteLong(sender.actorID);
    out.WriteUShort(sender.actorlevel);
    out.WriteString(sender.actorName);
    out.WriteInt(sender.icon);
    out.WriteInt(sender.Job);
    out.WriteBool(sender.online);
    out.WriteInt(sender.serverID);
    out.WriteInt(int32_t(sender.vipinfo->size()));
    for (uint8_t each : *sender.vipinfo) out.WriteByte(each);
    out.WriteString(sender.json());
}

CountedPtr<ChatActorInfo> ReadSender(BinaryReader& in) {
    CountedPtr<ChatActorInfo> sender = ChatActorInfo::Create();
    sender->actorID = in.Read<int64_t>();
    sender->actorlevel = in.Read<uint16_t>();
    sender->actorName = in.ReadText();
    sender->icon = in.Read<int32_t>();
    sender->Job = in.Read<int32_t>();
    sender->online = in.Read<bool>();
    sender->serverID = in.Read<int32_t>();
    const ByteView vip = in.ReadBytes(in.ReadCount(1));
    sender->vipinfo->assign(vip.begin(), vip.end());
    sender->IsGuangBo = false;
    sender->SetJson(in.ReadText());
    return sender;
}

// Returns the id of a stored message, and makes sure that later messages get higher ids. Ids that are too high to be
// real are damaged and replaced.
uint32_t TakeOver(uint32_t id) {
    constexpr uint32_t highest = 1u << 31;
    if (id >= highest) return ChatMessageBase::NextId();
    ChatMessageBase::guid = std::max(ChatMessageBase::guid, id);
    return id;
}

}  // namespace

Bytes PrivateChatSerializer::GetBytes(const RefList<ChatMessageBase>& data) {
    static const auto& nobody = *new CountedPtr<ChatActorInfo>(ChatActorInfo::Create());
    Serialzer out(2048);
    const int count = std::clamp(data.Count(), 0, std::max(OfflinePrivateChatNum, 0));
    out.WriteInt(count);
    for (int i = data.Count() - count; i < data.Count(); ++i) {
        const auto& message = static_cast<const ChatStruct&>(*data[i]);
        out.WriteUInt(message.id);
        out.WriteString(message.msg);
        out.WriteBool(message.read);
        out.WriteByte(message.channelID);
        out.WriteDateTime(message.receiveTime);
        out.WriteBool(message.isPrivateOfflineMsg);
        WriteSender(out, message.actorInfo() ? *message.actorInfo() : *nobody);
    }
    return out.GetBuffer();
}

std::vector<CountedPtr<ChatStruct>> PrivateChatDeSerializer::GetObject(ByteView data) {
    constexpr size_t smallestRecord = 38;
    BinaryReader in(data, "a private talk");
    std::vector<CountedPtr<ChatStruct>> messages(in.ReadCount(smallestRecord));
    for (CountedPtr<ChatStruct>& message : messages) {
        message = ChatStruct::Create(eChatMessageType::ePrivate);
        message->id = TakeOver(in.Read<uint32_t>());
        message->msg = in.ReadText();
        message->read = in.Read<bool>();
        message->channelID = in.Read<uint8_t>();
        message->receiveTime = DateTime::Parse(in.ReadText()).value_or(DateTime());
        message->isPrivateOfflineMsg = in.Read<bool>();
        message->SetActorInfo(ReadSender(in));
    }
    return messages;
}

std::vector<CountedPtr<ChatStruct>> PrivateChatDeSerializer::ReadTalk(const fs::path& file) {
    try {
        return GetObject(ReadFile(file));
    } catch (const FileNotFound&) {
        return {};
    } catch (const std::exception& e) {
        LogException(e, fmt::format("the private chat in {} can't be read and is renamed to .damaged", file.string()));
        std::error_code ignored;
        fs::rename(file, file.string() + ".damaged", ignored);
        return {};
    }
}

}  // namespace client
