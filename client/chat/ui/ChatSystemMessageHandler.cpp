#include "client/chat/ui/ChatSystemMessageHandler.h"

#include "client/chat/service/ChatInterface.h"
#include "client/ui/text/LinkMarkup.h"
#include "client/ui/text/TextMeshProOspreyChatBox.h"

namespace client {

void ChatSystemMessageHandler::Awake() {
    if (!receiver() && BriskBehaviour_ChatSystemMessageReceiver)
        LogError("{} can't receive notices: it is no ChatSystemMessageReceiver",
                 BriskBehaviour_ChatSystemMessageReceiver->name());
}

void ChatSystemMessageHandler::regEvent() {
    if (!std::exchange(registerEvent, true) && receiver()) ChatInterface::RegisterSystemMessageHandlers(*this);
}
void ChatSystemMessageHandler::unregEvent() {
    if (std::exchange(registerEvent, false)) ChatInterface::UnRegisterSystemMessageHandlers(*this);
}

void ChatSystemMessageHandler::OnRecvSystemMessage(SystemMessage& o, const std::string&, bool) {
    ChatSystemMessageReceiver* shows = receiver();
    if (!shows || !(o.show_pos & showpos)) return;
    shows->OnRecvSystemMessage(0, "", "",
                               LinkMarkup::Find(o.msg) ? TextPreprocessor::CommonPreprocessTextWithEmot(o.msg) : o.msg);
}

}  // namespace client
