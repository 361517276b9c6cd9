#include "client/chat/ui/ChatSimulateChatQuick.h"

#include "client/chat/records/ChatMessageBase.h"

namespace client {

void ChatSimulateChatQuick::SetMessageData(ChatStruct* message) {
    const ChatActorInfo* sender = message ? message->actorInfo() : nullptr;
    if (!sender || sender->safeJsonData().msg.empty()) return CSGUIChatBoxSimpleTMP::SetMessageData(message);
    // Changes a copy, since other lists show the original message.
    const CountedPtr<ChatStruct> shown = ChatStruct::Create(message->_msgType);
    shown->channelID = message->channelID;
    shown->receiveTime = message->receiveTime;
    shown->msg = sender->safeJsonData().msg;
    const CountedPtr<ChatActorInfo> nameless = sender->Clone();
    nameless->actorName.clear();
    shown->SetActorInfo(nameless);
    CSGUIChatBoxSimpleTMP::SetMessageData(shown.get());
}

}  // namespace client
