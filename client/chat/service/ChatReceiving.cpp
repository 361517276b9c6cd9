#include "client/chat/service/ChatReceiving.h"

#include "client/chat/records/ChatPlayerInfoStruct.h"
#include "client/chat/service/ChatInterface.h"
#include "client/chat/service/ChatPlayer.h"
#include "client/chat/service/TellViews.h"
#include "client/chat/ui/ChatHandlerBase.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/contracts/IChatWindow.h"
#include "client/net/NetworkManager.h"
#include "client/net/Protocols.h"
#include "client/tables/Language.h"
#include "client/ui/text/LinkMarkup.h"
#include "engine/text/Format.h"
#include "engine/text/Text.h"

namespace client {

void ChatReceiving::RegisterMessages() {
    NetworkManager& network = NetworkManager::Instance();
    network.Register(9, 1, &Recv_PublicChatMsg);
    network.Register(9, 2, &Recv_SystemMsg);
    network.Register(9, 3, &Recv_PrivateMsg);
    network.Register(9, 7, &ChatInterface::Recv_PrivateMsgConfirm);
    network.Register(9, 11, &Recv_OfflineMsg);
    network.Register(9, 13, &Recv_9_13Msg);
    network.Register(9, 14, &Recv_9_14Msg);
}

// ---- public messages

Recv_PublicChatMsg_Model ChatReceiving::ReadPublicMessage(PacketCursor& in) {
    Recv_PublicChatMsg_Model model{.info = ChatStruct::Create(eChatMessageType::ePublic)};
    model.info->receiveTime = DateTime::Now();
    model.showLevel = in.Read<uint16_t>();
    model.info->channelID = in.Read<uint8_t>();
    model.flag = in.Read<uint8_t>();
    CountedPtr<ChatActorInfo> sender = ChatPlayerInfoStruct::CreateChatPlayInfoStruct(in).ToActorInfo();
    sender->IsGuangBo = model.flag == 1;
    model.info->SetActorInfo(std::move(sender));
    model.info->msg = in.ReadText();
    return model;
}

void ChatReceiving::Recv_PublicChatMsg(NetPacket& packet) {
    if (!ChatInterface::Instance() || !ChatPlayer::Attributes()) return;
    PacketCursor in(packet);
    const Recv_PublicChatMsg_Model model = ReadPublicMessage(in);
    NetworkManager::ExpectEnd(packet, in.left());
    HandlePublicMessage(model, false);
}

// Returns the text that the sender of an invitation sees. If the invitation has a link whose value contains
// "fengxianview", the rest of this value is the text; otherwise, the sender sees the same text as everybody.
static std::string OwnInvitation(const std::string& text) {
    constexpr std::string_view view = "fengxianview";
    for (std::optional<LinkMarkup> link = LinkMarkup::Find(text); link; link = LinkMarkup::Find(text, link->end))
        if (link->value.find(view) != link->value.npos) return ReplaceAll(link->value, fmt::format("{},", view), "");
    return text;
}

// Shows a public message and passes it to the scripts. Drops it if its sender is blocked or the local player's level is
// too low.
void ChatReceiving::HandlePublicMessage(const Recv_PublicChatMsg_Model& model, bool isOffline) {
    ChatStruct& message = *model.info;
    ChatActorInfo& sender = *message.actorInfo();
    sender.safeJsonData().SetExpirationTime();
    const bool isBroadcast = model.flag != 0;
    if (!isBroadcast && engine::Contains(ChatInterface::BlackList, sender.actorID)) return;
    const actor_attr* player = ChatPlayer::Attributes();
    if (!player || player->level() < model.showLevel) return;
    message.id = ChatMessageBase::NextId();
    if (!isBroadcast && sender.safeJsonData().IsDecodeEmot()) message.msg = ChatText::DecodeEmot(message.msg);
    if (sender.actorID == player->id()) message.msg = OwnInvitation(message.msg);
    if (!isBroadcast) HandelChatPublicMessage(message, isOffline);
    ChatInterface::RaisePublicReceive(message, model.flag, isOffline);
}

void ChatReceiving::HandelChatPublicMessage(ChatStruct& message, bool isOffline) {
    const ChatActorInfo& sender = *message.actorInfo();
    for (auto& [id, channel] : ChatInterface::mChatMessageBuffer) {
        if (!channel->Accepts(message.channelID)) continue;
        channel->Enqueue(message);
        if (!channel->HasRedpointInChatWin) continue;
        if (IChatWindow* window = IChatWindow::Instance()) {
            if (window->CurrentChannel() != id || window->isContentHidden()) window->SetChannelMarker(id, true);
        } else if (sender.actorID != ChatPlayer::Id()) {
            ChatInterface::Instance()->UpdateChannelMessageSendTime(message.channelID, sender.safeJsonData().sendTime);
        }
    }
    TellChatHandlers(message, isOffline);
    KeepForBottomPanel({.Type = MessageType::Public, .ChatStruct = &message});
}

void ChatReceiving::TellChatHandlers(ChatStruct& message, bool isOffline) {
    TellViews(ChatMessageHandlers, [&](ChatHandlerBase& handler) {
        const VisiableChatChannel* channel = ChatInterface::FindChannel(handler.CurrentChannel());
        if (channel && channel->Accepts(message.channelID))
            handler.OnRecvChatMessage(message, NameOf(handler), isOffline);
    });
}

// ---- private messages

void ChatReceiving::Recv_PrivateMsg(NetPacket& packet) {
    ChatInterface* chat = ChatInterface::Instance();
    if (!chat || !ChatPlayer::Attributes()) return;
    const CountedPtr<ChatStruct> message = ChatSending::CreatePrivateChatStruct();
    PacketCursor in(packet);
    message->SetActorInfo(ChatPlayerInfoStruct::CreateChatPlayInfoStruct(in).ToActorInfo());
    // Decodes emoticons before the date is added, since the date's colour code may look like an emoticon.
    message->msg = ChatText::DecodeEmot(std::string(in.ReadText()));
    const int32_t sent = in.Read<int32_t>();
    NetworkManager::ExpectEnd(packet, in.left());
    if (sent > 0) {
        const DateTime time = DateTime::Of(2010, 1, 1) + std::chrono::seconds(sent);
        const std::string date = time.Text(Language::Get("chat_recvTime_format").value_or("yyyy/MM/dd HH:mm:ss"));
        message->msg = FormatText(Language::Get("chat_recvTime_new").value_or("{0} ({1})"), message->msg, date);
    }
    if (chat->RefusesPrivateChat()) return;
    message->receiveTime = DateTime::Now();
    message->channelID = ePrivate;
    const CountedPtr<ChatActorInfo> sender(message->actorInfo());
    ChatContacts::AddNewReceiver(&*message);
    HandelChatPrivateMessageMain(*message, false, *sender);
    MsgDispatcher::SendMessage(GlobalEventType::EVT_RECVPRIVATECHAT, {sender->actorID});
    ChatInterface::RaisePrivateReceive(*message);
}

void ChatReceiving::HandelChatPrivateMessageMain(ChatStruct& info, bool IsPlayer, ChatActorInfo& partner) {
    ChatInterface& chat = *ChatInterface::Instance();
    if (!IsPlayer) chat.RememberPartner(partner);
    ChatInterface::PrivateTalk& talk = chat.TalkWith(partner.actorID);
    for (auto& [id, channel] : ChatInterface::mChatMessageBuffer) {
        if (!channel->Accepts(info.channelID)) continue;
        if (id == ePrivate)
            talk.Append(info, ChatInterface::privateTalkSize());
        else
            channel->Enqueue(info);
        if (!IsPlayer) MarkChannel(*channel);
    }
    TellChatHandlers(info, false);
    KeepForBottomPanel({.Type = MessageType::Private, .ChatStruct = &info});
    if (IChatWindow* window = IChatWindow::Instance()) window->OnRecentChatActorRefresh();
}

// ---- system notices, which are shown in a dialog, in the chat or elsewhere on the screen

void ChatReceiving::Recv_SystemMsg(NetPacket& packet) {
    if (!ChatInterface::Instance()) return;
    uint8_t level, type;
    std::string text, json;
    Protocols::Protocol_9::Protocol_2_recv(packet, level, type, text, json);
    HandleSystemMessage(level, type, text, json);
}

void ChatReceiving::LocalSystemMessage(uint8_t level, uint8_t type, const std::string& text, const std::string& jsonstr,
                                       int) {
    HandleSystemMessage(level, type, text, jsonstr);
}

void ChatReceiving::PutSystemMessageMySelf(int level, int noticeType, const std::string& message,
                                           const std::string& jsonstr) {
    if (level != uint8_t(level) || noticeType != uint8_t(noticeType))
        throw OverflowError(
            fmt::format("the level {} and type {} of a notice have to be between 0 and 255", level, noticeType));
    HandleSystemMessage(uint8_t(level), uint8_t(noticeType), message, jsonstr);
}

void ChatReceiving::HandleSystemMessage(uint8_t level, uint8_t type, const std::string& text,
                                        const std::string& jsonstr) {
    const actor_attr* player = ChatPlayer::Attributes();
    const auto* known = ChatInterface::NoticeTypeDic.Find(type);
    if (!player || player->level() < level || !known) return;
    const int16_t place = (*known)->Pos;
    if (place & NoticeType::inDialog) return ChatInterface::RaiseShowDialog(place, text);
    const CountedPtr<SystemMessage> message = SystemMessage::Create(type, text, jsonstr);
    message->show_pos = place;
    message->id = ChatMessageBase::NextId();
    if (place & NoticeType::inChat)
        for (auto& [id, channel] : ChatInterface::mChatMessageBuffer) {
            if (!channel->Accepts(eSystem)) continue;
            channel->Enqueue(*message);
            MarkChannel(*channel);
        }
    TellViews(SystemMessageHandlers,
              [&](ChatHandlerBase& handler) { handler.OnRecvSystemMessage(*message, NameOf(handler), false); });
    KeepForBottomPanel({.Type = MessageType::System, .SystemMessage = message});
}

// ---- messages that the server removes

// A player was banned: removes all messages of that player.
void ChatReceiving::Recv_9_13Msg(NetPacket& packet) {
    ChatInterface* chat = ChatInterface::Instance();
    if (!chat) return;
    const int64_t actor = packet.ReadInt64();
    NetworkManager::ExpectEnd(packet);
    for (auto& [id, channel] : ChatInterface::mChatMessageBuffer) channel->RemoveByActorID(actor);
    chat->EmptyTalk(actor);
    if (IChatWindow* window = IChatWindow::Instance())
        Attempt("the chat window", [&] {
            // If the messages are hidden, the player hasn't read the new ones, so the channel isn't marked as read.
            window->isContentHidden() ? window->RereadChannel()
                                      : window->SetCurrentChannelMain(window->CurrentChannel(), true);
        });
    TellViews(ChatMessageHandlers, [&](ChatHandlerBase& handler) {
        if (handler.isBottomPanel()) handler.RecycleLinesOf(actor);
    });
    ChatInterface::RaiseBan(actor);
}

void ChatReceiving::Recv_9_14Msg(NetPacket& packet) {
    ChatInterface* chat = ChatInterface::Instance();
    if (!chat) return;
    for (int left = packet.ReadByte(); left > 0; --left) {
        const int64_t actor = packet.ReadInt64();
        chat->mLianXiRenList.Remove(actor);
        chat->RemovePartner(actor);
        chat->EmptyTalk(actor);
    }
    NetworkManager::ExpectEnd(packet);
    ChatInterface::ClearCurrentPrivate();
}

// ---- views

static void Join(std::vector<Ref<ChatHandlerBase>>& handlers, ChatHandlerBase& handler) {
    RemoveDead(handlers);
    if (ChatInterface::Instance()) handlers.emplace_back(&handler);
}
void ChatReceiving::RegisterSystemMessageHandlers(ChatHandlerBase& o) {
    Join(SystemMessageHandlers, o);
}
void ChatReceiving::RegisterChatMessageHandlers(ChatHandlerBase& o) {
    Join(ChatMessageHandlers, o);
}
void ChatReceiving::UnRegisterSystemMessageHandlers(ChatHandlerBase& o) {
    engine::RemoveFirst(SystemMessageHandlers, Ref<ChatHandlerBase>(&o));
}
void ChatReceiving::UnRegisterChatMessageHandlers(ChatHandlerBase& o) {
    engine::RemoveFirst(ChatMessageHandlers, Ref<ChatHandlerBase>(&o));
}
void ChatReceiving::ForgetHandlers() {
    ChatMessageHandlers.clear();
    SystemMessageHandlers.clear();
}

}  // namespace client
