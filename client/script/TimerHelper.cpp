#include "client/script/TimerHelper.h"

#include "engine/core/Errors.h"
#include "engine/core/Time.h"

namespace client {

void TimerHelper::Awake() {
    if (!_instance) _instance = this;
}

uint32_t TimerHelper::StartTimer(int type, float time, int count, bool ignore, const ScriptFunction& callback) {
    if (!callback) throw BadArgument("a timer needs a function to call");
    if (!_instance) return 0;
    const int calls = count < 1 ? std::numeric_limits<int>::max() : count;
    return _instance->_StartTimer(_instance->NewTimeEntry(time, calls, callback, Time::time(), ignore), type);
}

void TimerHelper::StopTimer(uint32_t key) {
    if (_instance) _instance->_StopTimer(key);
}

void TimerHelper::PauseTimer(uint32_t key, bool flag) {
    if (_instance) _instance->_PauseTimer(key, flag);
}

bool TimerHelper::IsPause(uint32_t key) {
    return _instance && _instance->_IsPause(key);
}

bool TimerHelper::IsDead(uint32_t key) {
    return !_instance || _instance->_IsDead(key);
}

std::vector<uint32_t> TimerHelper::GetRunningID() {
    return _instance ? _instance->_GetRunningID() : std::vector<uint32_t>();
}

void TimerHelper::StopAllTimer() {
    if (_instance) _instance->_StopAllTimer();
}

std::shared_ptr<TimerHelper::TimerEntry> TimerHelper::NewTimeEntry(float time, int count,
                                                                   const ScriptFunction& callback, float now,
                                                                   bool ignoreIfPass) {
    auto entry = TimerEntryPool.empty() ? std::make_shared<TimerEntry>() : std::move(TimerEntryPool.back());
    if (!TimerEntryPool.empty()) TimerEntryPool.pop_back();
    entry->id = NextID();
    entry->duetime = now + time;
    entry->duration = time;
    entry->count = count;
    entry->ignoreIfPass = ignoreIfPass;
    entry->callback = callback;
    return entry;
}

// Calls the timer's function when it is due. After a long frame, the timer either catches up on the missed calls or
// skips them. If its function fails, the timer ends.
bool TimerHelper::TimerEntry::Update(float updatetime) {
    if (count < 1 || errorFlag) return true;
    if (updatetime < duetime) return false;
    const uint32_t own = id;
    const int left = count--;
    errorFlag = true;  // if the callback throws, this stays set and the next update removes the timer
    const ScriptFunction called = callback;
    called(own, updatetime, left);
    if (id != own) return false;  // the callback has stopped all timers
    errorFlag = false;
    const float late = duration > 0 ? std::fmod(updatetime - duetime, duration) : duration;
    duetime = ignoreIfPass ? updatetime + duration - late : duetime + duration;
    return count < 1;
}

void TimerHelper::OnRecycle(std::shared_ptr<ITimerEntry> entry) {
    TimerEntryPool.push_back(std::static_pointer_cast<TimerEntry>(std::move(entry)));
}

}  // namespace client
