// Base class for steps that send a message once: when the step is reached or at the end of the run, depending on its
// settings.
#pragma once

#include "client/action/Action.h"

namespace client {

class MessageAction : public Action {
public:
    BOOST_DESCRIBE_CLASS(MessageAction, (Action), (), (), ())

protected:
    virtual bool onlyAtTheEnd() const = 0;
    virtual bool mustBeSent() const = 0;  // true: sends the message at the end of the run if the step wasn't reached
    // Sends the message. Returns false if the receiver refuses it; the step then fails if `mayFail` is set.
    virtual bool Send() = 0;
    virtual bool mayFail() const { return false; }

    void OnAwake() override { isSent_ = false; }
    ActionStatus OnUpdate() override {
        if (onlyAtTheEnd()) return ActionStatus::Success;
        isSent_ = true;
        return Send() || !mayFail() ? ActionStatus::Success : ActionStatus::Failure;
    }
    void OnActionRunnerComplete() override {
        if ((onlyAtTheEnd() || mustBeSent()) && !std::exchange(isSent_, true)) Send();
    }

private:
    bool isSent_ = false;
};

}  // namespace client
