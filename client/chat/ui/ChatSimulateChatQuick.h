// Chat messages that are shown in windows other than the chat, as single lines like those of the chat's bottom panel.
#pragma once

#include "client/chat/ui/CSGUIChatBoxSimpleTMP.h"

namespace client {

// Shows the text in the sender's JSON data instead of the message, without a name.
class ChatSimulateChatQuick : public CSGUIChatBoxSimpleTMP {
public:
    void SetMessageData(ChatStruct* message) override;
    BOOST_DESCRIBE_CLASS(ChatSimulateChatQuick, (CSGUIChatBoxSimpleTMP), (), (), ())
};

class CSGUIChatSecurity : public ChatMessageBox {
public:
    BOOST_DESCRIBE_CLASS(CSGUIChatSecurity, (ChatMessageBox), (), (), ())
};

}  // namespace client
