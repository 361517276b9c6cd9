// Timers for the whole game, in whole milliseconds of game time.
//
//     int guid = TimerManager::Instance().RegisterDelayTimer(1.5f, [](TimerObject&) { ... }, false);
//     TimerManager::Instance().RegisterTimerTrigger(10, 0, 1, ShowSecond, true);      // 10 down to 0, each second
//     TimerManager::Instance().RemoverTimer(guid);
//
// Fractions of a millisecond are lost at each update.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace client {

enum class TimerType {
    Every = 0,    // called at every update between start and end
    Trigger = 1,  // called each time the period has passed, between start and end
    Delay = 2,    // called once, at the end
    Tick = 3      // called at every update until it is removed
};

class TimerObject {
public:
    using TimerTriggerCallback = std::function<void(TimerObject& timer)>;

    TimerObject(int guid, TimerType type, float start, float end, float trigger, TimerTriggerCallback callback);

    int TimerGuid() const { return Guid; }
    TimerType timerType;
    // These return whole seconds: the current time is rounded up, the others are rounded down.
    int StartTick() const { return startTick / 1000; }
    int EndTick() const { return endTick / 1000; }
    int TriggerTick() const { return triggerTick / 1000; }
    int CurTick() const { return int(std::nearbyint((curTick + 499.9f) / 1000)); }
    float TickTime() const { return float(tickTime) / 1000; }  // seconds by which the last update advanced the timer
    float Rate() const { return endTick < 1 ? 0 : std::min(curTick / float(endTick), 1.0f); }
    bool IsOver() const { return isOver; }

    void Play() { running = true; }
    void Pause() { running = false; }
    void Stop() { curTick = float(endTick); }  // ends at the next update
    void Over() { isOver = true; }             // the next update calls the callback and removes the timer
    void Reset();                              // starts again and calls the callback at once
    void Trigger() {
        if (Callback) Callback(*this);
    }
    // Advances the timer and returns whether it has ended.
    bool UpdateTick(int milliseconds);

private:
    int Guid, startTick, endTick, triggerTick;
    int tickTime = 0, delta = 0;
    float curTick;
    bool isOver = false, running = true;
    TimerTriggerCallback Callback;
};

class TimerManager : public Component {
public:
    using Callback = TimerObject::TimerTriggerCallback;
    using Timer = std::shared_ptr<TimerObject>;

    static TimerManager& Instance();

    // Start a timer and return its id. Times are in seconds. RegisterTimerTrigger calls the callback at every update
    // from `start` to `end` or, if `trigger` is given, each time this period has passed. With `startTrigger`, the
    // callback is also called at once.
    int RegisterTimerTrigger(float start, float end, Callback callback, bool startTrigger);
    int RegisterTimerTrigger(float start, float end, float trigger, Callback callback, bool startTrigger);
    int RegisterDelayTimer(float delay, Callback callback, bool startTrigger);
    int RegisterTickTimer(Callback callback);
    int GetGuid() { return GuidIndex++; }
    void RegisterTimer(Timer timer);
    // Removes a timer and returns it, or null if there is no such timer.
    Timer RemoverTimer(int guid);
    void RemoverTimer(const Timer& timer);
    TimerObject* GetTimerObject(int guid) const;
    size_t count() const { return TimerList.size(); }

    void Awake() override;
    void Update() override;
    void OnDestroy() override { TimerList.clear(); }

    BOOST_DESCRIBE_CLASS(TimerManager, (Component), (), (), ())

private:
    int Add(TimerType type, float start, float end, float trigger, Callback callback, bool startTrigger);

    static inline Ref<TimerManager> instance;
    int GuidIndex = 0;
    std::vector<Timer> TimerList, removed_;  // removed timers are kept until the update ends
    bool updating_ = false;
    double tickTimeCounter = 0;  // game time of the last update
};

}  // namespace client
