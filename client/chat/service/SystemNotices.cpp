// Who gets to see a notice of the system, and where: in a dialog, in the chat, over the game.
#include "client/chat/service/ChatInterface.h"
#include "client/chat/service/ChatPlayer.h"
#include "client/chat/service/ChatReceiving.h"
#include "client/chat/service/TellViews.h"
#include "client/net/Protocols.h"

namespace client {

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
        throw OverflowError(fmt::format("a notice of level {} and type {}", level, noticeType));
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

}  // namespace client
