#include "client/frame/time/TimerManagerBase.h"

#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace client {

constexpr float never = std::numeric_limits<float>::infinity(), always = -never;

uint32_t TimerManagerBase::NextID() {
    do ++TimerID;  // after 2^32 ids, the counter begins again
    while (TimerID == 0 || m_ActiveTimerEntry.Contains(TimerID));
    return TimerID;
}

uint32_t TimerManagerBase::_StartTimer(std::shared_ptr<ITimerEntry> entry, int stage) {
    const uint32_t id = entry->ID();
    if (stage < 0 || stage > 2) {
        LogError("a timer can't be started in stage {}: there are only stages 0 to 2", stage);
        return 0;
    }
    Stage& own = stages_[size_t(stage)];
    Active& active = m_ActiveTimerEntry.Add(id, {std::move(entry), &own, own.due.size()});
    own.due.push_back(never);
    own.entries.push_back(&active);
    Schedule(active);
    return id;
}

void TimerManagerBase::_StopTimer(uint32_t key) {
    Active* active = m_ActiveTimerEntry.Find(key);
    if (!active) return;
    active->entry->MarkDead();
    Schedule(*active);
}

void TimerManagerBase::_PauseTimer(uint32_t key, bool flag) {
    Active* active = m_ActiveTimerEntry.Find(key);
    if (!active) return;
    active->entry->SetPause(flag);
    Schedule(*active);
}

bool TimerManagerBase::_IsPause(uint32_t key) const {
    const Active* active = m_ActiveTimerEntry.Find(key);
    return active && active->entry->IsPause();
}

bool TimerManagerBase::_IsDead(uint32_t key) const {
    const Active* active = m_ActiveTimerEntry.Find(key);
    return !active || active->entry->IsDead();
}

std::vector<uint32_t> TimerManagerBase::_GetRunningID() const {
    std::vector<uint32_t> ids;
    for (const auto& [id, active] : m_ActiveTimerEntry)
        if (!active.entry->IsDead()) ids.push_back(id);
    return ids;
}

void TimerManagerBase::_StopAllTimer() {
    for (uint32_t id : _GetRunningID()) _StopTimer(id);
}

void TimerManagerBase::QuitApplication() {
    for (auto& [id, active] : m_ActiveTimerEntry) active.entry->Kill();
    m_ActiveTimerEntry.Clear();
    for (Stage& stage : stages_) stage = {};
}

// ---- updating the entries of one stage of the frame

void TimerManagerBase::Schedule(Active& active) {
    const ITimerEntry& entry = *active.entry;
    active.stage->due[active.place] = entry.IsDead() ? always : entry.IsPause() ? never : entry.DueTime();
}

static size_t NextDue(const std::vector<float>& due, size_t from, size_t count, float now) {
    const float* times = due.data();
    for (count = std::min(count, due.size()); from < count && !(times[from] <= now);) ++from;
    return from;
}

void TimerManagerBase::Walk(Stage& stage) {
    struct Tidy {
        Stage& stage;
        ~Tidy() { Compact(stage); }
    } tidy{stage};
    const float now = Time::time();
    // An entry may end all others. New entries wait for the next update.
    for (size_t i = 0, count = stage.due.size();
         (i = NextDue(stage.due, i, count, now)) < std::min(count, stage.due.size()); ++i) {
        if (!stage.entries[i]) continue;
        const std::shared_ptr<ITimerEntry> entry = stage.entries[i]->entry;
        const uint32_t id = entry->ID();
        const bool isOver = entry->Update(now);
        Active* active = m_ActiveTimerEntry.Find(id);
        if (!active || active->entry != entry) continue;  // the entry's update has ended all entries
        isOver ? Remove(id) : Schedule(*active);
    }
}

void TimerManagerBase::Remove(uint32_t key) {
    const Active active = *m_ActiveTimerEntry.Find(key);
    active.stage->due[active.place] = never;
    active.stage->entries[active.place] = nullptr;
    active.stage->hasGaps = true;
    m_ActiveTimerEntry.Remove(key);
    active.entry->Kill();
    OnRecycle(active.entry);
}

void TimerManagerBase::Compact(Stage& stage) {
    if (!std::exchange(stage.hasGaps, false)) return;
    size_t kept = 0;
    for (size_t i = 0; i < stage.entries.size(); ++i) {
        if (!stage.entries[i]) continue;
        stage.entries[i]->place = kept;
        stage.entries[kept] = stage.entries[i];
        stage.due[kept++] = stage.due[i];
    }
    stage.entries.resize(kept);
    stage.due.resize(kept);
}

}  // namespace client
