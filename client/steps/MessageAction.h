// A word to others, told at the node's turn or at the end of the run, as its settings say, and then not again.
#pragma once

#include "client/action/Action.h"

namespace client {

class MessageAction : public Action {
public:
    BOOST_DESCRIBE_CLASS(MessageAction, (Action), (), (), ())

protected:
    virtual bool onlyAtTheEnd() const = 0;
    virtual bool mustBeSent() const = 0;  // at the end, when the run didn't get here
    // False refuses, which may fail the node.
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
