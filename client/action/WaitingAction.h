// A step that only lets game time pass. Its own kinds say in OnStart how much.
#pragma once

#include "client/action/Action.h"
#include "engine/core/Time.h"

namespace client {

class WaitingAction : public Action {
public:
    BOOST_DESCRIBE_CLASS(WaitingAction, (Action), (), (), ())

protected:
    void WaitFor(double seconds) { due_ = Time::exactTime() + std::max(seconds, 0.0); }
    ActionStatus OnUpdate() override {
        return due_ < Time::exactTime() ? ActionStatus::Success : ActionStatus::Running;
    }

private:
    double due_ = 0;
};

}  // namespace client
