#include "client/script/TimerHelper.h"

#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace client {

constexpr float never = std::numeric_limits<float>::infinity(), always = -never;

void TimerHelper::Awake() {
    if (!_instance) _instance = this;
}

// ---- for scripts

TimerHelper::TimerEntry* TimerHelper::Find(uint32_t key) {
    auto* entry = _instance ? _instance->m_ActiveTimerEntry.Find(key) : nullptr;
    return entry ? entry->get() : nullptr;
}

uint32_t TimerHelper::StartTimer(int type, float time, int count, bool ignore, const ScriptFunction& callback) {
    if (!_instance) return 0;
    if (type < 0 || type > 2) {
        LogError("a timer was asked for stage {}, and there is none", type);
        return 0;
    }
    TimerHelper& self = *_instance;
    auto entry = std::make_shared<TimerEntry>();
    if (!self.TimerEntryPool.empty()) {
        entry = std::move(self.TimerEntryPool.back());
        self.TimerEntryPool.pop_back();
    }
    do ++self.TimerID;
    while (self.TimerID == 0 || self.m_ActiveTimerEntry.Contains(self.TimerID));
    Stage& stage = self.stages_[size_t(type)];
    *entry = {self.TimerID, Time::time() + time,
              time,         count < 1 ? std::numeric_limits<int>::max() : count,
              false,        ignore,
              false,        callback,
              &stage,       stage.due.size()};
    self.m_ActiveTimerEntry.Add(entry->id, entry);
    stage.due.push_back(entry->duetime);
    stage.entries.push_back(std::move(entry));
    return self.TimerID;
}

void TimerHelper::StopTimer(uint32_t key) {
    TimerEntry* entry = Find(key);
    if (!entry) return;
    entry->count = 0;
    Schedule(*entry);
}

void TimerHelper::PauseTimer(uint32_t key, bool flag) {
    TimerEntry* entry = Find(key);
    if (!entry) return;
    entry->pause = flag;
    Schedule(*entry);
}

bool TimerHelper::IsPause(uint32_t key) {
    TimerEntry* entry = Find(key);
    return entry && entry->pause;
}

bool TimerHelper::IsDead(uint32_t key) {
    TimerEntry* entry = Find(key);
    return !entry || entry->count < 1;
}

std::vector<uint32_t> TimerHelper::GetRunningID() {
    std::vector<uint32_t> ids;
    if (_instance)
        for (auto& [id, entry] : _instance->m_ActiveTimerEntry)
            if (entry->count > 0) ids.push_back(id);
    return ids;
}

void TimerHelper::StopAllTimer() {
    for (uint32_t id : GetRunningID()) StopTimer(id);
}

void TimerHelper::QuitApplication() {
    for (auto& [id, entry] : m_ActiveTimerEntry) *entry = {};
    m_ActiveTimerEntry.Clear();
    for (Stage& stage : stages_) stage = {};
}

// ---- the walk

void TimerHelper::Schedule(TimerEntry& entry) {
    if (!entry.stage) return;
    bool isOver = entry.count < 1 || entry.errorFlag;
    entry.stage->due[entry.place] = entry.pause ? never : isOver ? always : entry.duetime;
}

static size_t NextDue(const std::vector<float>& due, size_t from, size_t count, float now) {
    const float* times = due.data();
    for (count = std::min(count, due.size()); from < count && !(times[from] <= now);) ++from;
    return from;
}

void TimerHelper::Walk(Stage& stage) {
    struct Tidy {
        Stage& stage;
        ~Tidy() { Compact(stage); }
    } tidy{stage};
    float now = Time::time();
    // Callbacks may end all timers; new ones wait for the next walk.
    for (size_t i = 0, count = stage.due.size();
         (i = NextDue(stage.due, i, count, now)) < std::min(count, stage.due.size()); ++i) {
        std::shared_ptr<TimerEntry> entry = stage.entries[i];
        if (entry && !Run(*entry, now)) Remove(stage, i);
    }
}

bool TimerHelper::Run(TimerEntry& entry, float now) {
    if (entry.count < 1 || entry.errorFlag) return false;
    uint32_t id = entry.id;
    int left = entry.count--;
    entry.errorFlag = true;
    Schedule(entry);  // should the callback fail, the next walk ends the timer
    ScriptFunction callback = entry.callback;
    callback(id, now, left);
    if (entry.id != id) return true;  // all timers ended inside
    entry.errorFlag = false;
    float late = entry.duration > 0 ? std::fmod(now - entry.duetime, entry.duration) : entry.duration;
    entry.duetime = entry.ignoreIfPass ? now + entry.duration - late : entry.duetime + entry.duration;
    Schedule(entry);
    return entry.count > 0;
}

void TimerHelper::Remove(Stage& stage, size_t place) {
    std::shared_ptr<TimerEntry> entry = std::move(stage.entries[place]);
    m_ActiveTimerEntry.Remove(entry->id);
    stage.due[place] = never;
    stage.hasGaps = true;
    *entry = {};
    TimerEntryPool.push_back(std::move(entry));
}

void TimerHelper::Compact(Stage& stage) {
    if (!std::exchange(stage.hasGaps, false)) return;
    size_t kept = 0;
    for (size_t i = 0; i < stage.entries.size(); ++i) {
        if (!stage.entries[i]) continue;
        stage.entries[i]->place = kept;
        if (kept != i) {
            stage.entries[kept] = std::move(stage.entries[i]);
            stage.due[kept] = stage.due[i];
        }
        ++kept;
    }
    stage.entries.resize(kept);
    stage.due.resize(kept);
}

}  // namespace client
