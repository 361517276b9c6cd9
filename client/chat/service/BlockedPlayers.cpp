// Whose messages the player doesn't get to see: those of players whom he has blocked, those for higher levels, and
// private ones if he wants none.
#include "client/chat/service/ChatInterface.h"
#include "client/chat/service/ChatPlayer.h"
#include "client/chat/service/ChatReceiving.h"
#include "client/script/UserLocalSetting.h"
#include "client/ui/text/LinkMarkup.h"
#include "engine/text/Text.h"

namespace client {
namespace {

// Some invitations hide their text from who sent them: he sees what it leads to.
std::string OwnInvitation(const std::string& text) {
    constexpr std::string_view view = "fengxianview";
    for (std::optional<LinkMarkup> link = LinkMarkup::Find(text); link; link = LinkMarkup::Find(text, link->end))
        if (link->value.find(view) != link->value.npos) return ReplaceAll(link->value, fmt::format("{},", view), "");
    return text;
}

}  // namespace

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

bool ChatPartners::GetShieldPrivateChat() const {
    const int64_t player = ChatInterface::Instance()->m_MainPlayerID;
    if (player == 0) return false;
    const std::optional<std::string> setting = UserLocalSetting(std::to_string(player)).Get("ShieldPrivateChat");
    return setting && ParseBool(*setting).value_or(false);
}

void ChatPartners::SetShieldPrivateChat(bool isShieldPrivateChat) {
    _isShieldPrivateChat = isShieldPrivateChat;
    const int64_t player = ChatInterface::Instance()->m_MainPlayerID;
    if (player == 0) return;
    UserLocalSetting settings(std::to_string(player));
    settings.Set("ShieldPrivateChat", isShieldPrivateChat ? "True" : "False");
    settings.SaveChange();
}

bool ChatPartners::RefusesPrivateChat() {
    if (!_isShieldPrivateChat) _isShieldPrivateChat = GetShieldPrivateChat();
    return *_isShieldPrivateChat;
}

}  // namespace client
