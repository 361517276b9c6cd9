// Base class for steps that wait for some game time. Derived classes set the duration in OnStart.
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
