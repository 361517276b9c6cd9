// The Enter key opens the chat, and sends what was typed there; Escape closes it, after all that lie behind it could see
// that it was open.
#pragma once

#include "client/chat/ui/ChatWindow.h"

namespace sample {

using namespace engine;

class ChatKeys : public Component {
public:
    Ref<client::ChatWindow> window;
    void LateUpdate() override;  // the field has its last letters
    BOOST_DESCRIBE_CLASS(ChatKeys, (Component), (window), (), ())

private:
    bool wasTyping_ = false;
};

}  // namespace sample
