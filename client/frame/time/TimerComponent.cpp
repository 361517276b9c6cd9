#include "client/frame/time/TimerComponent.h"

#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace client {

uint32_t TimerComponent::StartTimer(float interval, uint32_t count, TimeDelegate callback) {
    if (count == 0) count = std::numeric_limits<uint32_t>::max();
    mRunningTimers.push_back({++mTimerGUID, count, interval, interval, std::move(callback)});
    return mTimerGUID;
}

void TimerComponent::StopTimer(uint32_t id) {
    auto found = std::find_if(mRunningTimers.begin(), mRunningTimers.end(),
                              [id](const TimerEntry& each) { return each.mId == id; });
    if (id == 0 || found == mRunningTimers.end()) return;
    *found = {};
    mMarkRemoved = true;
}

void TimerComponent::StopAllTimers() {
    for (TimerEntry& entry : mRunningTimers) entry = {};
    mMarkRemoved = true;
}

void TimerComponent::Update() {
    if (std::exchange(mMarkRemoved, false))
        std::erase_if(mRunningTimers, [](const TimerEntry& each) { return each.mId == 0; });
    const float delta = Time::delta();
    const size_t count = mRunningTimers.size();  // timers that are started by a callback wait for the next frame
    for (size_t i = 0; i < count; ++i) {
        TimerEntry& entry = mRunningTimers[i];
        if (entry.mId == 0 || (entry.mPasstime -= delta) > 0) continue;
        entry.mPasstime = entry.mDelay;
        const uint32_t id = entry.mId, left = entry.mCount--;
        TimeDelegate callback = entry.mCallback;  // the callback may start timers, which moves the entries
        if (left == 1) {
            entry = {};
            mMarkRemoved = true;
        }
        try {
            callback(id, Time::time(), left);
        } catch (const std::exception& e) {
            LogException(e, "timer");  // the other timers still run
        }
    }
}

}  // namespace client
