// Timers for scripts, one-shot or repeating.
//
//     local id = Lua.TimerHelper.StartTimer(1, 2.0, 3, true, function(id, now, left) ... end)
//
// calls the function three times, every 2 s of game time. `1` is the part of the frame in which it is called: 0 fixed
// step, 1 update, 2 late update. Callbacks may start and stop any timer; new timers run from the next update on. If a
// callback fails, its timer ends, and the remaining timers of that update wait for the next one.
#pragma once

#include "client/frame/time/TimerManagerBase.h"
#include "engine/lua/ScriptCall.h"

namespace client {

class TimerHelper : public TimerManagerBase {
public:
    static TimerHelper* Instance() { return _instance.get(); }

    // Starts a timer and returns its id, or 0 if it can't be started. A count below 1 repeats forever. With `ignore`,
    // periods missed in a long frame are skipped.
    static uint32_t StartTimer(int type, float time, int count, bool ignore, const ScriptFunction& callback);
    static void StopTimer(uint32_t key);
    static void PauseTimer(uint32_t key, bool flag);
    static bool IsPause(uint32_t key);
    static bool IsDead(uint32_t key);
    static std::vector<uint32_t> GetRunningID();
    static void StopAllTimer();

    void Awake() override;

    BOOST_DESCRIBE_CLASS(TimerHelper, (TimerManagerBase),
                         (StartTimer, StopTimer, PauseTimer, IsPause, IsDead, GetRunningID, StopAllTimer), (), ())

private:
    struct TimerEntry : ITimerEntry {
        uint32_t id = 0;
        float duetime = 0, duration = 0;
        int count = 0;  // remaining calls
        bool pause = false, ignoreIfPass = true, errorFlag = false;
        ScriptFunction callback;

        bool Update(float updatetime) override;
        void Kill() override { *this = {}; }
        void MarkDead() override { count = 0; }
        uint32_t ID() const override { return id; }
        bool IsDead() const override { return count < 1; }
        bool IsPause() const override { return pause; }
        void SetPause(bool value) override { pause = value; }
        float DueTime() const override { return duetime; }
    };

    std::shared_ptr<TimerEntry> NewTimeEntry(float time, int count, const ScriptFunction& callback, float now,
                                             bool ignoreIfPass);
    void OnRecycle(std::shared_ptr<ITimerEntry> entry) override;

    static inline Ref<TimerHelper> _instance;
    std::vector<std::shared_ptr<TimerEntry>> TimerEntryPool;
};

}  // namespace client
