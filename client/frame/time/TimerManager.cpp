#include "client/frame/time/TimerManager.h"

#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace client {
namespace {

int Milliseconds(float seconds) {
    float milliseconds = seconds * 1000;
    return std::abs(milliseconds) < 2147483648.0f ? int(milliseconds) : std::numeric_limits<int>::min();
}

}  // namespace

TimerObject::TimerObject(int guid, TimerType type, float start, float end, float trigger, TimerTriggerCallback callback)
    : timerType(type),
      Guid(guid),
      startTick(Milliseconds(start)),
      endTick(Milliseconds(end)),
      triggerTick(Milliseconds(trigger)),
      curTick(float(startTick)),
      Callback(std::move(callback)) {}

void TimerObject::Reset() {
    delta = 0;
    isOver = false;
    running = true;
    curTick = float(startTick);
    Trigger();
}

bool TimerObject::UpdateTick(int milliseconds) {
    tickTime = milliseconds;
    if (!running) return false;
    if (timerType == TimerType::Tick) {
        Trigger();
        return isOver;
    }
    const bool down = timerType != TimerType::Delay && startTick > endTick;
    curTick += float(down ? -milliseconds : milliseconds);
    if (down ? curTick <= float(endTick) : curTick >= float(endTick)) isOver = true;
    bool call = isOver || timerType == TimerType::Every;
    if (!isOver && timerType == TimerType::Trigger && (delta += milliseconds) >= triggerTick) {
        delta -= triggerTick;
        call = true;
    }
    const bool over = isOver;
    if (call) Trigger();
    // The callback of a delay timer can keep it running by calling `Reset`. If the callback of any other timer ends
    // that timer, it is called once more and removed at the next update.
    return timerType == TimerType::Delay ? isOver : over;
}

TimerManager& TimerManager::Instance() {
    if (!instance) {
        SceneObject& object = SceneObject::Create("TimerManager");
        object.KeepAcrossScenes();
        object.AddComponent<TimerManager>();
    }
    return *instance;
}

void TimerManager::Awake() {
    if (instance) Destroy(instance->sceneObject());
    instance = this;
    tickTimeCounter = Time::exactTime();
}

int TimerManager::Add(TimerType type, float start, float end, float trigger, Callback callback, bool startTrigger) {
    auto timer = std::make_shared<TimerObject>(GetGuid(), type, start, end, trigger, std::move(callback));
    TimerList.push_back(timer);
    if (startTrigger) timer->Trigger();
    return timer->TimerGuid();
}

int TimerManager::RegisterTimerTrigger(float start, float end, Callback callback, bool startTrigger) {
    return Add(TimerType::Every, start, end, 0, std::move(callback), startTrigger);
}
int TimerManager::RegisterTimerTrigger(float start, float end, float trigger, Callback callback, bool startTrigger) {
    return Add(TimerType::Trigger, start, end, trigger, std::move(callback), startTrigger);
}
int TimerManager::RegisterDelayTimer(float delay, Callback callback, bool startTrigger) {
    return Add(TimerType::Delay, 0, delay, 0, std::move(callback), startTrigger);
}
int TimerManager::RegisterTickTimer(Callback callback) {
    return Add(TimerType::Tick, 0, 0, 0, std::move(callback), false);
}

void TimerManager::RegisterTimer(Timer timer) {
    if (std::find(TimerList.begin(), TimerList.end(), timer) == TimerList.end()) TimerList.push_back(std::move(timer));
}

TimerManager::Timer TimerManager::RemoverTimer(int guid) {
    auto found = std::find_if(TimerList.begin(), TimerList.end(),
                              [guid](const Timer& each) { return each->TimerGuid() == guid; });
    if (found == TimerList.end()) return nullptr;
    Timer removed = *found;
    RemoverTimer(removed);
    return removed;
}

void TimerManager::RemoverTimer(const Timer& timer) {
    if (updating_) removed_.push_back(timer);  // the removed timer may be the one that is being called
    std::erase(TimerList, timer);
}

TimerObject* TimerManager::GetTimerObject(int guid) const {
    auto found = std::find_if(TimerList.begin(), TimerList.end(),
                              [guid](const Timer& each) { return each->TimerGuid() == guid; });
    return found == TimerList.end() ? nullptr : found->get();
}

void TimerManager::Update() {
    const double now = Time::exactTime();
    const int milliseconds = int((now - std::exchange(tickTimeCounter, now)) * 1000 + 1e-6);
    std::vector<const TimerObject*> over;
    updating_ = true;
    // Callbacks may add and remove timers. New ones are updated in the same loop.
    for (size_t i = 0; i < TimerList.size(); ++i) {
        TimerObject& timer = *TimerList[i];
        bool ended;
        try {
            ended = timer.UpdateTick(milliseconds);
        } catch (const std::exception& e) {
            LogException(e, "timer");  // the other timers still run
            ended = timer.IsOver();
        }
        if (ended) over.push_back(&timer);
    }
    updating_ = false;

    std::sort(over.begin(), over.end());
    if (!over.empty())
        for (Timer& timer : TimerList)
            if (std::binary_search(over.begin(), over.end(), timer.get())) removed_.push_back(std::move(timer));
    if (!over.empty()) std::erase(TimerList, nullptr);
    if (!removed_.empty()) std::exchange(removed_, {}).clear();  // destroying a timer may call the manager again
}

}  // namespace client
