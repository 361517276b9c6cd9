// Lines of other windows that look like the small panel's.
#pragma once

#include "client/chat/ui/CSGUIChatBoxSimpleTMP.h"

namespace client {

// Shows the text in the sender's JSON instead of the message, and no name.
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
