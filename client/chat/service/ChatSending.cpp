#include "client/chat/service/ChatSending.h"

#include "client/chat/service/ChatInterface.h"
#include "client/chat/service/ChatPlayer.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/contracts/PlayerNotices.h"
#include "client/net/NetworkManager.h"
#include "client/net/Protocols.h"
#include "client/tables/Language.h"
#include "client/ui/text/LinkMarkup.h"
#include "engine/core/Time.h"
#include "engine/text/Format.h"
#include "engine/text/Unicode.h"

namespace client {

// ---- limits for the length and frequency of messages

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
    if (!channel) return LogWarning("the chat channel {} isn't configured", channelID), false;
    if (IsTooLong(sourceString, channel->CanSpeakLength) && !LinkMarkup::Find(sourceString))
        return Refuse(channel->CanSpeakLength.notice);
    if (IsTooLong(message, channel->RealSendLength)) return Refuse(channel->RealSendLength.notice);
    // a paid message starts no cooldown, and ignores that of earlier messages
    const bool isPaid = needMoney.value_or(false);
    const int remaining = isPaid ? int(std::nearbyint(float(channel->CDTime) - Time::time())) : GetSpeakCD(channelID);
    if (remaining >= 1) return Refuse(FormatText(channel->CDTimeStr, remaining));
    if (!isPaid) mChannelCD[channelID] = Time::time();
    return true;
}

// ---- public messages

static uint8_t AsByte(int value, const char* what) {
    if (value != uint8_t(value)) throw OverflowError(fmt::format("{} is no {}", value, what));
    return uint8_t(value);
}

bool ChatSending::Req_SendPublicMsg(int channelID, const std::string& msg, bool isNeedMoney, int msgType,
                                    const std::string& sourceString) {
    const bool result = _Req_SendPublicMsg(channelID, msg, sourceString, isNeedMoney, msgType);
    ChatInterface::RaisePublicSend(result, channelID);
    return result;
}

bool ChatSending::_Req_SendPublicMsg(int channelID, const std::string& msg, const std::string& sourceString,
                                     bool isNeedMoney, int msgType) {
    if (!ChatPlayer::Attributes() || msg.empty()) return false;
    const uint8_t channel = isNeedMoney ? 1 : AsByte(channelID, "chat channel"), type = AsByte(msgType, "message type");
    if (msg[0] != '@' && !_ChannelCheck(msg, sourceString, channelID, isNeedMoney)) return false;
    if (!isNeedMoney) mChannelCD[channelID] = Time::time();
    Protocols::Protocol_9::Protocol_1_send(channel, isNeedMoney, type, msg);
    return true;
}

// ---- private messages

CountedPtr<ChatActorInfo> ChatSending::OwnSender() {
    const actor_attr& player = *ChatPlayer::Attributes();
    if (!playerChatActorInfo) {
        playerChatActorInfo = ChatActorInfo::Create();
        playerChatActorInfo->actorID = player.id();
        playerChatActorInfo->actorName = player.name();
        playerChatActorInfo->serverID = player.serverid();
        playerChatActorInfo->IsGuangBo = false;
    }
    playerChatActorInfo->actorlevel = uint16_t(player.level());
    playerChatActorInfo->icon = int(player.icon());
    playerChatActorInfo->Job = player.job();
    const std::initializer_list<uint8_t> vip{uint8_t(player.vipActive()), uint8_t(player.vipLv())};
    playerChatActorInfo->vipinfo = std::make_shared<std::vector<uint8_t>>(vip);
    return playerChatActorInfo->Clone();
}

void ChatSending::ForgetOwnSender() {
    playerChatActorInfo = nullptr;
    _privateMeJson.clear();
    chat1 = nullptr;
    chat2 = nullptr;
    earlier_.clear();
}

CountedPtr<ChatStruct> ChatSending::CreatePrivateChatStruct() {
    CountedPtr<ChatStruct> message = ChatStruct::Create(eChatMessageType::ePrivate);
    message->id = ChatMessageBase::NextId();
    return message;
}

// Sends a private message. Stores its recipient, too: when the server confirms the message, the player may have opened
// another talk.
bool ChatSending::Req_SendPrivateMsg(const std::string& message, ChatActorInfo* specTarget, int msgType,
                                     const std::string& sourceString) {
    ChatInterface* chat = ChatInterface::Instance();
    if (!chat || !ChatPlayer::Attributes()) return false;
    const CountedPtr<ChatActorInfo> target = specTarget ? specTarget : chat->ChosenPartner();
    if (!target) return PlayerNotices::SendPlayerNotify(Language::Translate("请先选择您要发送私聊的好友哦~")), false;
    const int64_t id = target->actorID;
    const std::string name = specTarget ? target->actorName : chat->actorName;
    const bool result = _Req_SendPrivateMsg(id, name, message, msgType, sourceString);
    if (result) {
        const CountedPtr<ChatStruct> sent = ChatStruct::Create(eChatMessageType::ePrivate);
        sent->msg = ChatText::DecodeEmot(message);  // shows emoticons as the recipient sees them
        sent->receiveTime = DateTime::Now();
        sent->SetActorInfo(OwnSender());
        sent->channelID = ePrivate;
        ForgetLost();
        KeepLast();
        chat1 = sent;
        chat2 = target;
    }
    ChatInterface::RaisePrivateSend(result, id, name, message);
    return result;
}

bool ChatSending::_Req_SendPrivateMsg(int64_t actorID, const std::string& actorName, const std::string& message,
                                      int msgType, const std::string& sourceString) {
    const uint8_t type = AsByte(msgType, "message type");
    if (message.empty() || !_ChannelCheck(message, sourceString, ePrivate, std::nullopt)) return false;
    Protocols::Protocol_9::Protocol_2_send(actorID, actorName, type, message);
    return true;
}

// Drops the unconfirmed messages if the connection was lost, since they will never be confirmed.
void ChatSending::ForgetLost() {
    const NetWorkService* service = NetworkManager::Instance().GetNetWorkService();
    const uint32_t now = service ? service->connectionID() : 0;
    if (std::exchange(connection_, now) == now) return;
    chat1 = nullptr;
    chat2 = nullptr;
    std::erase_if(earlier_, [](const Sent& each) { return !each.confirmed; });
}

void ChatSending::KeepLast() {
    if (chat1 && chat2) earlier_.push_back({chat1, chat2});
    chat1 = nullptr;
    chat2 = nullptr;
}

// Handles the server's confirmation of a private message. The server confirms messages in their order, but skips those
// that it refuses, and a confirmation only contains the recipient. So the latest unconfirmed message to this recipient
// counts as confirmed. It is shown once all earlier ones to the same recipient have been confirmed or given up.
void ChatSending::Recv_PrivateMsgConfirm(NetPacket& packet) {
    packet.ReadByte();
    const int64_t partner = packet.ReadInt64();
    const bool isAway = packet.ReadByte() == 1;
    NetworkManager::ExpectEnd(packet);
    if (partner <= 0 || !ChatPlayer::Attributes()) return;
    ForgetLost();
    if (chat2 && chat2->actorID == partner) KeepLast();
    const auto confirmed = std::find_if(earlier_.rbegin(), earlier_.rend(), [&](const Sent& each) {
        return !each.confirmed && each.target->actorID == partner;
    });
    if (confirmed == earlier_.rend()) return;
    confirmed->confirmed = Time::exactUnscaledTime();
    confirmed->message->isPrivateOfflineMsg = isAway;
    ShowConfirmed();
}

void ChatSending::ShowConfirmed() {
    // Seconds to wait for the confirmations of earlier messages. This is enough even on a slow connection, because the
    // confirmations of successive messages arrive shortly after one another.
    constexpr double patience = 3;
    // Recipients with a message that was confirmed more than `patience` seconds ago. Earlier messages to them that are
    // still unconfirmed were refused.
    std::set<int64_t> over;
    for (size_t i = earlier_.size(); i-- > 0;) {
        const Sent& each = earlier_[i];
        if (each.confirmed && *each.confirmed + patience < Time::exactUnscaledTime())
            over.insert(each.target->actorID);
        else if (!each.confirmed && over.contains(each.target->actorID))
            earlier_.erase(earlier_.begin() + ptrdiff_t(i));
    }
    // returns whether the message is confirmed and is the earliest one to its recipient
    const auto isNext = [](const Sent& each) {
        const auto isHis = [&](const Sent& other) { return other.target->actorID == each.target->actorID; };
        return each.confirmed && &*std::ranges::find_if(earlier_, isHis) == &each;
    };
    for (auto next = std::ranges::find_if(earlier_, isNext); next != earlier_.end();
         next = std::ranges::find_if(earlier_, isNext)) {
        const Sent shown = *next;
        earlier_.erase(next);
        Show(shown);
    }
}

void ChatSending::Show(const Sent& sent) {
    const actor_attr* player = ChatPlayer::Attributes();
    if (!player) return;
    // A new id, which is higher than those of replies that have already arrived.
    sent.message->id = ChatMessageBase::NextId();
    sent.message->actorInfo()->SetJson(_privateMeJson);
    sent.message->actorInfo()->actorName = player->name();
    ChatInterface::HandelChatPrivateMessageMain(*sent.message, true, *sent.target);
    MsgDispatcher::SendMessage(GlobalEventType::EVT_RECVPRIVATECHAT, {sent.target->actorID});
}

}  // namespace client
