// What the notices of all kinds have in common, for who feeds them: the hub of messages, and the chat with what the
// server tells everybody.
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
