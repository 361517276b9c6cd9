// One visible effect of a buff on a creature, such as a particle effect, another size, another model or another
// material. Each occupies a numbered slot of the creature's StateEffectManager, which starts, updates and ends it.
//
//     class StateEffectGlow : public StateEffectBase {
//         int slotID() const override { return eShader; }
//         bool Init(const buffconfig& config, bool) override { return strength_ = config.scale, true; }
//         void OnStart(Creature& creature) override { ... }
//         void OnStop(bool exit) override { if (!exit) ... }       // restores the previous state
//     };
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"

#include <memory_resource>

namespace client {

class Creature;
struct buffconfig;

// Numbers of the slots that state effects occupy on a creature. An entry with a comment is the start of a range: the
// slot's number is the entry plus the numbers that the comment names.
enum StateEffectSlot : int {
    eMin = 10000000,
    eHeadEffect = 10000000,  // plus effect id
    eFootEffect = 20000000,  // plus buff id
    eGroundEffect = 30000000,
    eAnyEffect = 40000000,
    eScaler = 100000000,
    eTransform = 200000000,
    eBehavior = 300000000,
    eRunAnimation = 300000000,
    eReplaceAnimation = 400000000,
    eStateEffectSwitchMaterial = 500000000,
    eOverheadIcon = 600000000,
    eFlashModifier = 700000000,
    eShader = 800000000,
    eMaterial = 800000000,
    eSlealth = 900000000,
    eChangeDir = 1000000000,
    eStartEffect = 1100000000,
    eGridFade = 1200000000,
    eAnimatorSpeed = 1300000000,
    eHaloEffect = 1400000000,
    eRuneEffect = 1500000000,
    eLayerEffect = 1600000000  // plus buff id, plus 100000 per layer
};

// returned by OnUpdate; only eDeleteSelf ends the effect
enum class StateUpdateFlag { eRunning = 0, eFinish = 1, eDeleteSelf = 2 };
enum class UpdateStatus { Start = 0, Running = 1, Finish = 2 };

// What happens to an effect that a script shows (see ShowBuff) when the effects of buffs stop for a while, because the
// creature is hidden, in stealth or in a crowd, or gets another model. Those of the creature's own buffs always begin
// anew afterwards.
enum class Interrupted {
    BeginsAnew,  // what lasts: an aura, a pose, sitting until the buff ends
    GoesOn,      // a gesture that the creature is still making: it isn't stopped
    IsOver       // a flash, a greeting, a gesture that has ended: nothing returns
};

class StateEffectBase {
public:
    int64_t buffHandle = 0;                  // 0: not started by a buff
    const buffconfig* buffConfig = nullptr;  // null: not started by a buff

    virtual ~StateEffectBase() = default;
    virtual int slotID() const = 0;
    virtual bool needUpdate() const { return false; }
    // Reads the settings of the effect from the buff's row. Returns false if the row defines nothing to show.
    // `rebuildBody`: the buff isn't new; its effects are only rebuilt for a new model.
    virtual bool Init(const buffconfig& config, bool rebuildBody) { return false; }

    virtual StateUpdateFlag OnUpdate() { return StateUpdateFlag::eDeleteSelf; }
    // For effects that take a while to end. Both functions return `Running` until the effect has ended.
    virtual UpdateStatus OnExitBegin() { return UpdateStatus::Finish; }
    virtual UpdateStatus OnExitUpdate() { return UpdateStatus::Finish; }

    // Returns whether the effect changes how the model is drawn. Such effects restart when the model or outfit has
    // changed.
    virtual bool isLook() const { return false; }
    virtual bool isPlaying() const { return false; }
    // `age`: seconds since the script has shown the effect
    virtual Interrupted WhenInterrupted(const Creature& creature, float age) const { return Interrupted::BeginsAnew; }
    // Moves the effect to its node on the model. Called when the model or outfit has changed.
    virtual void FindPlace() {}
    // Called when the creature has another skeleton, if the effect lasts longer than the old one.
    virtual void OnSkeletonChanged() {}

    void DOStart(Creature& creature);
    // `exit`: the creature is going back to the pool, so nothing needs to be restored.
    void DOStop(bool exit);
    bool isStarted() const { return isStarted_; }

    // Creates an effect of class T. Uses a memory pool, because buffs start and end constantly in a crowd.
    template <class T>
    static std::shared_ptr<T> AllocEffectState(int64_t handle = 0, const buffconfig* config = nullptr) {
        auto made = std::allocate_shared<T>(std::pmr::polymorphic_allocator<T>(Memory()));
        made->buffHandle = handle;
        made->buffConfig = config;
        return made;
    }

protected:
    virtual void OnStart(Creature& creature) {}
    virtual void OnStop(bool exit) {}
    // OnStart calls this if the effect can't be shown; OnStop won't be called then
    void GiveUp() { isRunning_ = false; }
    Creature& creature() const { return *m_Creature; }
    // Returns an element of a row's list, or `otherwise` if the list is shorter.
    template <class List>
    static int ValueAt(const List& list, size_t index, int otherwise = 0) {
        return index < list.size() ? list[index] : otherwise;
    }
    bool isRunning() const { return isRunning_; }

    float m_TimePass = 0;
    bool isStarted_ = false;

private:
    static std::pmr::memory_resource* Memory();

    Ref<Creature> m_Creature;
    bool isRunning_ = false;
};
using StateEffectPtr = std::shared_ptr<StateEffectBase>;

}  // namespace client
