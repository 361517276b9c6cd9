// A component that shows the system's notices outside of the chat. The chat's ChatSystemMessageHandler beside it brings
// them.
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
