/*
 * Keeps new callbacks in a queue of their own and moves them to the working list only when an
 * update starts, so that a running callback can add more without disturbing the loop.
 */
#include "client/common/Scheduler.h"

#include "engine/core/Time.h"

namespace client {

void Scheduler::AddDelayCallback(float delay, std::function<void()> evt) {
    SetEnabled(true);
    m_DelayCallbacksAddQueue.push_back({Time::exactTime() + delay, std::move(evt)});
}

void Scheduler::CleanupScheduler() {
    m_DelayCallbacksAddQueue.clear();
    m_DelayCallbacks.clear();
}

void Scheduler::Update_Impl() {
    std::move(m_DelayCallbacksAddQueue.begin(), m_DelayCallbacksAddQueue.end(), std::back_inserter(m_DelayCallbacks));
    m_DelayCallbacksAddQueue.clear();
    const double now = Time::exactTime();
    auto isDue = [now](const Callback& each) { return now > each.dueTime; };
    for (size_t next = 0; next < m_DelayCallbacks.size(); ++next) {  // an index, since a callback may clear the list
        auto due = std::find_if(m_DelayCallbacks.begin() + ptrdiff_t(next), m_DelayCallbacks.end(), isDue);
        if (due == m_DelayCallbacks.end()) break;
        next = size_t(due - m_DelayCallbacks.begin());
        m_Dirty = true;
        // The function is moved out first, so a callback that calls CleanupScheduler doesn't
        // destroy itself while it runs.
        if (std::function<void()> callback = std::exchange(due->callback, nullptr)) callback();
    }
    if (std::exchange(m_Dirty, false))
        std::erase_if(m_DelayCallbacks, [](const Callback& each) { return !each.callback; });
}

void Scheduler::Update() {
    Update_Impl();
    // A callback may just have added another one to the queue, so both lists must be empty.
    if (m_DelayCallbacks.empty() && m_DelayCallbacksAddQueue.empty()) SetEnabled(false);
}

}  // namespace client
