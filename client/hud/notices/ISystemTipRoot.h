// Base classes of the components that show notices. They receive the notices from SystemMsgTip, and the server's
// messages from the chat.
#pragma once

#include "client/frame/contracts/ChatSystemMessageReceiver.h"
#include "engine/core/Component.h"

namespace client {

class ISystemTipRoot {
public:
    virtual void AddTip(const std::string& tips, bool mergeFlag) = 0;
    virtual void ClearMsg() = 0;

protected:
    ~ISystemTipRoot() = default;
};

class SystemMessageTipBase : public Component, public ChatSystemMessageReceiver {
public:
    virtual void AddTip(const std::string& msg, bool merge) {}
    virtual void ClearMsg() {}
    void OnRecvSystemMessage(int prefabIndex, const std::string& iconname, const std::string& sender,
                             const std::string& message) override {}

    BOOST_DESCRIBE_CLASS(SystemMessageTipBase, (Component), (AddTip, ClearMsg), (), ())
};

}  // namespace client
