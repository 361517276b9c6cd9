// Entries that are updated each frame until they end, such as the timers of scripts. Each entry belongs to one stage of
// the frame.
//
//     struct Watch : TimerManagerBase::ITimerEntry { bool Update(float now) override { return now > end; } ... };
//     uint32_t id = _StartTimer(std::make_shared<Watch>(NextID()), 1);       // 0 fixed step, 1 update, 2 late update
//     _StopTimer(id);                                                        // removed at the next update
//
// Entries may start, stop and pause others; new ones wait for the next update. If an entry throws, the rest of its
// stage is skipped in this frame.
#pragma once

#include "client/frame/contracts/IGameStateListener.h"
#include "engine/core/Component.h"
#include "engine/core/OrderedMap.h"

namespace client {

enum class TimerUpdateStage { eFixUpdate = 0, eUpdate = 1, eLateUpdate = 2 };
BOOST_DESCRIBE_ENUM(TimerUpdateStage, eFixUpdate, eUpdate, eLateUpdate)

class TimerManagerBase : public Component, public IGameStateListener {
public:
    class ITimerEntry {
    public:
        virtual ~ITimerEntry() = default;
        virtual bool Update(float updatetime) = 0;  // returns true when the entry has ended
        virtual void Kill() {}                      // called when the entry is removed
        virtual void MarkDead() = 0;
        virtual uint32_t ID() const = 0;
        virtual bool IsDead() const = 0;
        virtual bool IsPause() const = 0;
        virtual void SetPause(bool value) = 0;
        // Updates before this time are skipped.
        virtual float DueTime() const { return -std::numeric_limits<float>::infinity(); }
    };

    void FixedUpdate() override { Walk(stages_[0]); }
    void Update() override { Walk(stages_[1]); }
    void LateUpdate() override { Walk(stages_[2]); }
    void QuitApplication() override;

    BOOST_DESCRIBE_CLASS(TimerManagerBase, (Component), (), (), ())

protected:
    uint32_t NextID();  // never 0
    uint32_t _StartTimer(std::shared_ptr<ITimerEntry> entry, int stage);
    // These functions do nothing for an unknown id; `_IsDead` returns true for it.
    void _StopTimer(uint32_t key);
    void _PauseTimer(uint32_t key, bool flag);
    bool _IsPause(uint32_t key) const;
    bool _IsDead(uint32_t key) const;
    std::vector<uint32_t> _GetRunningID() const;
    void _StopAllTimer();
    virtual void OnRecycle(std::shared_ptr<ITimerEntry> entry) {}

private:
    struct Active;
    // `due` holds the times separately, so that looking for due entries is fast. Paused entries have infinity, dead
    // ones minus infinity.
    struct Stage {
        std::vector<float> due;
        std::vector<Active*> entries;  // null for entries that ended during the update
        bool hasGaps = false;
    };
    struct Active {
        std::shared_ptr<ITimerEntry> entry;
        Stage* stage;
        size_t place;
    };

    static void Schedule(Active& active);
    void Walk(Stage& stage);
    void Remove(uint32_t key);
    static void Compact(Stage& stage);

    uint32_t TimerID = 0;  // last id that was given out
    std::array<Stage, 3> stages_;
    OrderedMap<uint32_t, Active> m_ActiveTimerEntry;
};

}  // namespace client
