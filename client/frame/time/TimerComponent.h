// Interval timers of one scene object.
//
//     uint32_t id = timers.StartTimer(0.5f, 3, [](uint32_t id, float time, uint32_t left) { ... });   // left: 3, 2, 1
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/core/Delegate.h"

namespace client {

class TimerComponent : public Component {
public:
    // `id` is the timer's id, `time` the game time, and `count` the number of calls that are left, including this one.
    using TimeDelegate = Delegate<void(uint32_t id, float time, uint32_t count)>;

    // Returns the timer's id, which is never 0. With a `count` of 0 the timer runs until it is stopped.
    uint32_t StartTimer(float interval, uint32_t count, TimeDelegate callback);
    void StopTimer(uint32_t id);
    void StopAllTimers();

    void Update() override;

    BOOST_DESCRIBE_CLASS(TimerComponent, (Component), (), (), ())

private:
    struct TimerEntry {
        uint32_t mId;  // 0: free entry
        uint32_t mCount;
        float mDelay, mPasstime;
        TimeDelegate mCallback;
    };
    std::vector<TimerEntry> mRunningTimers;
    uint32_t mTimerGUID = 0;
    bool mMarkRemoved = false;
};

}  // namespace client
