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
    for (size_t i = 0; i < m_DelayCallbacks.size(); ++i) {  // a callback may clear the list
        if (now <= m_DelayCallbacks[i].dueTime || !m_DelayCallbacks[i].callback) continue;
        m_Dirty = true;
        std::exchange(m_DelayCallbacks[i].callback, nullptr)();
    }
    if (std::exchange(m_Dirty, false))
        std::erase_if(m_DelayCallbacks, [](const Callback& each) { return !each.callback; });
}

void Scheduler::Update() {
    Update_Impl();
    if (m_DelayCallbacks.empty() && m_DelayCallbacksAddQueue.empty()) SetEnabled(false);
}

}  // namespace client
