// Passes system notices to components that show them outside of the chat.
#pragma once

#include "client/chat/ui/ChatHandlerBase.h"
#include "client/frame/contracts/ChatSystemMessageReceiver.h"

namespace client {

class ChatSystemMessageHandler : public ChatHandlerBase {
public:
    Ref<Component> BriskBehaviour_ChatSystemMessageReceiver;
    int showpos = 0;  // bit mask; only notices with one of these bits are passed on

    void Awake() override;
    void regEvent() override;
    void unregEvent() override;
    void OnRecvSystemMessage(SystemMessage& o, const std::string& handlerName, bool isServerOfflineMsg) override;
    void OnRecvChatMessage(ChatStruct&, const std::string&, bool) override {}

    BOOST_DESCRIBE_CLASS(ChatSystemMessageHandler, (ChatHandlerBase),
                         (BriskBehaviour_ChatSystemMessageReceiver, showpos), (), ())

private:
    ChatSystemMessageReceiver* receiver() const {
        // The template may refer to any component of the object that has the receiver.
        const Component* named = BriskBehaviour_ChatSystemMessageReceiver.get();
        return named ? named->GetComponent<ChatSystemMessageReceiver>() : nullptr;
    }
};

}  // namespace client
