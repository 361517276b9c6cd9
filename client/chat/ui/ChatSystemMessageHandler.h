// Hands the system's notices to whatever shows them outside of the chat.
#pragma once

#include "client/chat/ui/ChatHandlerBase.h"
#include "client/frame/contracts/ChatSystemMessageReceiver.h"

namespace client {

class ChatSystemMessageHandler : public ChatHandlerBase {
public:
    Ref<Component> BriskBehaviour_ChatSystemMessageReceiver;
    int showpos = 0;  // bits; only notices with one of them

    void Awake() override;
    void regEvent() override;
    void unregEvent() override;
    void OnRecvSystemMessage(SystemMessage& o, const std::string& handlerName, bool isServerOfflineMsg) override;
    void OnRecvChatMessage(ChatStruct&, const std::string&, bool) override {}

    BOOST_DESCRIBE_CLASS(ChatSystemMessageHandler, (ChatHandlerBase),
                         (BriskBehaviour_ChatSystemMessageReceiver, showpos), (), ())

private:
    ChatSystemMessageReceiver* receiver() const {
        const Component* named = BriskBehaviour_ChatSystemMessageReceiver.get();  // any of the receiver's object
        return named ? named->GetComponent<ChatSystemMessageReceiver>() : nullptr;
    }
};

}  // namespace client
