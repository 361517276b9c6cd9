#include "client/chat/service/ChatReceiving.h"

#include "client/chat/records/ChatPlayerInfoStruct.h"
#include "client/chat/service/ChatInterface.h"
#include "client/chat/service/ChatPlayer.h"
#include "client/chat/service/TellViews.h"
#include "client/chat/ui/ChatHandlerBase.h"
#include "client/frame/MsgDispatcher.h"
#include "client/frame/contracts/IChatWindow.h"
#include "client/net/NetworkManager.h"
#include "client/tables/Language.h"
#include "engine/text/Format.h"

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

// ---- to all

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
    HandlePublicMessage(ReadPublicMessage(in), false);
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

// ---- to the player alone

void ChatReceiving::Recv_PrivateMsg(NetPacket& packet) {
    ChatInterface* chat = ChatInterface::Instance();
    if (!chat || !ChatPlayer::Attributes()) return;
    const CountedPtr<ChatStruct> message = ChatSending::CreatePrivateChatStruct();
    PacketCursor in(packet);
    message->SetActorInfo(ChatPlayerInfoStruct::CreateChatPlayInfoStruct(in).ToActorInfo());
    message->msg = in.ReadText();
    if (const int32_t sent = in.Read<int32_t>(); sent > 0) {
        const DateTime time = DateTime::Of(2010, 1, 1) + std::chrono::seconds(sent);
        const std::string date = time.Text(Language::Get("chat_recvTime_format").value_or("yyyy/MM/dd HH:mm:ss"));
        message->msg = FormatText(Language::Get("chat_recvTime_new").value_or("{0} ({1})"), message->msg, date);
    }
    if (chat->RefusesPrivateChat()) return;
    message->receiveTime = DateTime::Now();
    message->msg = ChatText::DecodeEmot(message->msg);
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
        MarkChannel(*channel);
    }
    TellChatHandlers(info, false);
    KeepForBottomPanel({.Type = MessageType::Private, .ChatStruct = &info});
    if (IChatWindow* window = IChatWindow::Instance()) window->OnRecentChatActorRefresh();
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
