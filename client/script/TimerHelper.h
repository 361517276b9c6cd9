// Script callbacks that are due at a time, once or again and again.
//
//     local id = Lua.TimerHelper.StartTimer(1, 2.0, 3, true, function(id, now, left) ... end)
//
// runs three times, every 2 s of game time, in the frame's update. Callbacks may start and stop any timer; new ones
// wait for the next walk. A callback that fails ends its timer, and the rest of that walk waits for the next.
#pragma once

#include "client/frame/contracts/IGameStateListener.h"
#include "engine/core/Component.h"
#include "engine/core/OrderedMap.h"
#include "engine/lua/ScriptCall.h"

namespace client {

enum class TimerUpdateStage { eFixUpdate = 0, eUpdate = 1, eLateUpdate = 2 };
BOOST_DESCRIBE_ENUM(TimerUpdateStage, eFixUpdate, eUpdate, eLateUpdate)

class TimerHelper : public Component, public IGameStateListener {
public:
    static TimerHelper* Instance() { return _instance.get(); }

    // A count below 1 means for ever. `ignore` passes over periods that a long frame missed. 0 when it can't start.
    static uint32_t StartTimer(int type, float time, int count, bool ignore, const ScriptFunction& callback);
    static void StopTimer(uint32_t key);
    static void PauseTimer(uint32_t key, bool flag);
    static bool IsPause(uint32_t key);
    static bool IsDead(uint32_t key);
    static std::vector<uint32_t> GetRunningID();
    static void StopAllTimer();

    void Awake() override;
    void FixedUpdate() override { Walk(stages_[0]); }
    void Update() override { Walk(stages_[1]); }
    void LateUpdate() override { Walk(stages_[2]); }
    void QuitApplication() override;

    BOOST_DESCRIBE_CLASS(TimerHelper, (Component),
                         (StartTimer, StopTimer, PauseTimer, IsPause, IsDead, GetRunningID, StopAllTimer), (), ())

private:
    struct Stage;
    struct TimerEntry {
        uint32_t id = 0;
        float duetime = 0, duration = 0;
        int count = 0;  // calls left
        bool pause = false, ignoreIfPass = true, errorFlag = false;
        ScriptFunction callback;
        Stage* stage = nullptr;
        size_t place = 0;
    };
    // The walk reads nothing but times: a paused timer's is never, a dead one's always.
    struct Stage {
        std::vector<float> due;
        std::vector<std::shared_ptr<TimerEntry>> entries;  // none where one ended during the walk
        bool hasGaps = false;
    };

    static TimerEntry* Find(uint32_t key);
    void Walk(Stage& stage);
    // False when the entry has ended.
    bool Run(TimerEntry& entry, float now);
    void Remove(Stage& stage, size_t place);
    static void Schedule(TimerEntry& entry);
    static void Compact(Stage& stage);

    static inline Ref<TimerHelper> _instance;
    std::array<Stage, 3> stages_;
    OrderedMap<uint32_t, std::shared_ptr<TimerEntry>> m_ActiveTimerEntry;
    std::vector<std::shared_ptr<TimerEntry>> TimerEntryPool;
    uint32_t TimerID = 0;
};

}  // namespace client
