// Where the player's message goes: to the channel that is shown, and on the private one to whom he has chosen there.
#include "client/chat/service/ChatInterface.h"
#include "client/chat/ui/ChatMessageHandler.h"

namespace client {

bool ChatMessageHandler::Req_SendAnyMessage(const std::string& message, const std::string& sourceString, int type,
                                            int len) {
    ChatInterface* chat = ChatInterface::Instance();
    if (!chat || (type != 1 && type != 2)) return false;
    const bool isPublic = CurrentChannel() != ePrivate;
    ChatActorInfo* target = isPublic ? nullptr : chat->CurrentPrivateChatTarget();
    if (type == 2) return chat->StartVoiceHand(len, isPublic, CurrentChannel(), target), true;
    return isPublic
               ? ChatInterface::Req_SendPublicMsg(CurrentChannel(), message, false, ChatSending::Typed, sourceString)
               : ChatInterface::Req_SendPrivateMsg(message, nullptr, ChatSending::Typed, sourceString);
}

bool ChatMessageHandler::Req_SendPublicMessage(int channelID, const std::string& msg, bool isNeedMoney) {
    return ChatInterface::Req_SendPublicMsg(channelID, msg, isNeedMoney, ChatSending::Typed, "");
}

}  // namespace client
