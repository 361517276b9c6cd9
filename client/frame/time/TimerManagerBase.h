// Entries that are asked again and again until they are over, each in one stage of the frame: script timers, detectors.
//
//     struct Watch : TimerManagerBase::ITimerEntry { bool Update(float now) override { return now > end; } ... };
//     uint32_t id = _StartTimer(std::make_shared<Watch>(NextID()), 1);       // 0 fixed step, 1 update, 2 late
//     _StopTimer(id);                                                        // its next walk takes it out
//
// Entries may start, stop and pause any other; new ones wait for the next walk. One that throws is asked again in the
// next walk, as is the rest of that list.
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
        virtual bool Update(float updatetime) = 0;  // true: over
        virtual void Kill() {}                      // it is out
        virtual void MarkDead() = 0;
        virtual uint32_t ID() const = 0;
        virtual bool IsDead() const = 0;
        virtual bool IsPause() const = 0;
        virtual void SetPause(bool value) = 0;
        // Until then walks pass it by.
        virtual float DueTime() const { return -std::numeric_limits<float>::infinity(); }
    };

    void FixedUpdate() override { Walk(stages_[0]); }
    void Update() override { Walk(stages_[1]); }
    void LateUpdate() override { Walk(stages_[2]); }
    void QuitApplication() override;

    BOOST_DESCRIBE_CLASS(TimerManagerBase, (Component), (), (), ())

protected:
    uint32_t NextID();  // from 1 on
    uint32_t _StartTimer(std::shared_ptr<ITimerEntry> entry, int stage);
    // Unknown numbers are ignored; they count as dead.
    void _StopTimer(uint32_t key);
    void _PauseTimer(uint32_t key, bool flag);
    bool _IsPause(uint32_t key) const;
    bool _IsDead(uint32_t key) const;
    std::vector<uint32_t> _GetRunningID() const;
    void _StopAllTimer();
    virtual void OnRecycle(std::shared_ptr<ITimerEntry> entry) {}

private:
    struct Active;
    // The walk reads nothing but times: a paused entry's is never, a dead one's always.
    struct Stage {
        std::vector<float> due;
        std::vector<Active*> entries;  // none where one ended during the walk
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

    uint32_t TimerID = 0;  // the last one given
    std::array<Stage, 3> stages_;
    OrderedMap<uint32_t, Active> m_ActiveTimerEntry;
};

}  // namespace client
