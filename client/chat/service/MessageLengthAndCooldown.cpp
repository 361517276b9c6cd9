// How long a message may be, and how soon the next one may follow. Each channel has limits of its own.
#include "client/chat/service/ChatInterface.h"
#include "client/frame/contracts/PlayerNotices.h"
#include "client/ui/text/LinkMarkup.h"
#include "engine/core/Time.h"
#include "engine/text/Format.h"
#include "engine/text/Unicode.h"

namespace client {
namespace {

bool Refuse(const std::string& notice) {
    if (!notice.empty()) PlayerNotices::SendPlayerNotify(notice);
    return false;
}

bool IsTooLong(const std::string& text, const ChatLengthLimit& limit) {
    return !text.empty() && Utf16Length(text) > size_t(std::max(limit.limit, 0));
}

}  // namespace

int ChatSending::GetSpeakCD(int channelID) {
    const VisiableChatChannel* channel = ChatConfiguration::FindChannel(channelID);
    if (!channel) return 0;
    auto last = mChannelCD.find(channelID);
    const float free = (last == mChannelCD.end() ? 0 : last->second) + float(channel->CDTime);
    return int(std::nearbyint(free - Time::time()));
}

bool ChatSending::_ChannelCheck(const std::string& message, const std::string& sourceString, int channelID,
                                std::optional<bool> needMoney) {
    const VisiableChatChannel* channel = ChatConfiguration::FindChannel(channelID);
    if (!channel) return LogWarning("nobody has set up the chat channel {}", channelID), false;
    if (IsTooLong(sourceString, channel->CanSpeakLength) && !LinkMarkup::Find(sourceString))
        return Refuse(channel->CanSpeakLength.notice);
    if (IsTooLong(message, channel->RealSendLength)) return Refuse(channel->RealSendLength.notice);
    const bool isPaid = needMoney.value_or(false);  // earlier messages don't count then
    const int remaining = isPaid ? int(std::nearbyint(float(channel->CDTime) - Time::time())) : GetSpeakCD(channelID);
    if (remaining >= 1) return Refuse(FormatText(channel->CDTimeStr, remaining));
    if (!isPaid) mChannelCD[channelID] = Time::time();
    return true;
}

}  // namespace client
