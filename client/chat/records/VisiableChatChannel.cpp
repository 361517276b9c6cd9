#include "client/chat/records/VisiableChatChannel.h"

#include "engine/json/Json.h"
#include "engine/text/Text.h"

namespace client {

namespace {

// Scripts sometimes write numbers as texts.
int WholeNumber(const boost::json::value& value) {
    std::optional<double> number;
    if (const auto* text = value.if_string())
        number = ParseNumber<int>(std::string_view(*text));
    else if (value.is_number())
        number = value.to_number<double>();
    if (!number || *number != std::trunc(*number) || std::abs(*number) > double(INT32_MAX))
        throw FormatError(fmt::format("{} is no whole number", WriteJson(value)));
    return int(*number);
}

const boost::json::array& ListOf(const boost::json::object& config, std::string_view key) {
    const boost::json::value* value = config.if_contains(key);
    if (!value || !value->is_array()) throw FormatError(fmt::format("a chat channel lacks its \"{}\"", key));
    return value->get_array();
}

ChatLengthLimit LimitOf(const boost::json::object& config, std::string_view key) {
    const boost::json::array& pair = ListOf(config, key);
    if (pair.size() < 2 || !pair[1].is_string())
        throw FormatError(fmt::format(
            "\"{}\" of a chat channel has to be a list of a number and a text: the limit and its notice", key));
    return {WholeNumber(pair[0]), std::string(pair[1].get_string())};
}

int NumberOf(const boost::json::object& config, std::string_view key) {
    const boost::json::value* value = config.if_contains(key);
    return value && !value->is_null() ? WholeNumber(*value) : 0;
}

}  // namespace

std::shared_ptr<VisiableChatChannel> VisiableChatChannel::Read(const boost::json::object& config) {
    auto channel = std::make_shared<VisiableChatChannel>();
    channel->ChannelID = NumberOf(config, "channel");
    channel->MaxBuf = NumberOf(config, "MaxBuf");
    channel->CDTime = NumberOf(config, "cdTime");
    ReadMember(config, "isShow", channel->IsShow);
    ReadMember(config, "canSpeak", channel->CanSpeak);
    ReadMember(config, "hasRedpointInChatWin", channel->HasRedpointInChatWin);
    ReadMember(config, "cdTimeStr", channel->CDTimeStr);
    ReadMember(config, "channelicon", channel->ChannelIcon);
    channel->CanSpeakLength = LimitOf(config, "CanSpeakLength");
    channel->RealSendLength = LimitOf(config, "RealSendLength");
    for (const boost::json::value& id : ListOf(config, "receiveChannelId"))
        channel->AcceptChannels.push_back(WholeNumber(id));
    return channel;
}

void VisiableChatChannel::Enqueue(ChatMessageBase& o) {
    if (MaxBuf == 0) return;
    CountedPtr<ChatMessageBase> keep(&o);
    if (mMessageList.Count() > 0 && mMessageList.Count() >= MaxBuf) mMessageList.RemoveAt(0);
    mMessageList.Add(o);
}

void VisiableChatChannel::RemoveByActorID(int64_t actorid) {
    for (int i = mMessageList.Count(); i-- > 0;) {
        const auto* message = dynamic_cast<const ChatStruct*>(mMessageList[i].get());
        if (message && message->actorInfo() && message->actorInfo()->actorID == actorid) mMessageList.RemoveAt(i);
    }
}

}  // namespace client
