// A component that shows the system's messages outside of the chat. It gets them from the chat's
// ChatSystemMessageHandler on the same object.
#pragma once

#include "client/Common.h"

namespace client {

class ChatSystemMessageReceiver {
public:
    virtual void OnRecvSystemMessage(int templateIndex, const std::string& iconName, const std::string& sender,
                                     const std::string& message) = 0;

protected:
    ~ChatSystemMessageReceiver() = default;
};

}  // namespace client
