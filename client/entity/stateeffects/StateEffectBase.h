// One visible consequence of a buff on a creature: an effect that plays on it, another size or shape, another look.
// Each lies in a numbered slot of the creature's StateEffectManager, which starts, updates and ends it.
//
//     class StateEffectGlow : public StateEffectBase {
//         int slotID() const override { return eShader; }
//         bool Init(const buffconfig& config, bool) override { return strength_ = config.scale, true; }
//         void OnStart(Creature& creature) override { ... }
//         void OnStop(bool exit) override { if (!exit) ... }       // what the creature had comes back
//     };
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"

#include <memory_resource>

namespace client {

class Creature;
struct buffconfig;

// Slots, or where ranges of them begin.
enum StateEffectSlot : int {
    eMin = 10000000,
    eHeadEffect = 10000000,  // and the effect
    eFootEffect = 20000000,  // and the buff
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
    eLayerEffect = 1600000000  // and the buff, and 100000 for each layer
};

enum class StateUpdateFlag { eRunning = 0, eFinish = 1, eDeleteSelf = 2 };  // only the last one frees the slot
enum class UpdateStatus { Start = 0, Running = 1, Finish = 2 };

class StateEffectBase {
public:
    int64_t buffHandle = 0;                  // 0: nobody's
    const buffconfig* buffConfig = nullptr;  // none: it was started directly

    virtual ~StateEffectBase() = default;
    virtual int slotID() const = 0;
    virtual bool needUpdate() const { return false; }
    // False when the row gives nothing to show. `rebuildBody`: the creature had it before and has been dressed anew.
    virtual bool Init(const buffconfig& config, bool rebuildBody) { return false; }

    virtual StateUpdateFlag OnUpdate() { return StateUpdateFlag::eDeleteSelf; }
    // Its end may take a while: `Running` until it has finished.
    virtual UpdateStatus OnExitBegin() { return UpdateStatus::Finish; }
    virtual UpdateStatus OnExitUpdate() { return UpdateStatus::Finish; }

    // Its creature has another model, or wears something else: one that changes how models are drawn begins anew, one
    // that plays on them looks for its place.
    virtual bool isLook() const { return false; }
    virtual bool isPlaying() const { return false; }
    virtual void FindPlace() {}

    void DOStart(Creature& creature);
    // `exit`: the creature's life is over, nothing has to come back.
    void DOStop(bool exit);
    bool isStarted() const { return isStarted_; }

    // Buffs come and go all the time in a crowd; their memory stays.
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
    void GiveUp() { isRunning_ = false; }  // nothing was started: nothing is to be stopped
    Creature& creature() const { return *m_Creature; }
    // Of a row's list, which may be shorter.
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
