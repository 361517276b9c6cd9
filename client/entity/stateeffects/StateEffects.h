// The visible effects of buffs on creatures, except for changes of materials (see MaterialModifiers.h).
#pragma once

#include "client/effects/play/EffectObjectBase.h"
#include "client/entity/creature/CreatureBody.h"
#include "client/entity/stateeffects/StateEffectBase.h"
#include "client/tables/TableRow.h"

namespace client {

// Plays an effect at a named node of the creature's model, or lets it fly around the creature.
class StateEffectPlayEffect : public StateEffectBase {
public:
    int effectID = 0;
    std::string HPName, ballistics, effectGUID;
    int layerIndex = 0, flightPath = 0;
    AttachToAttachmentFailedAction attachToAttachmentFailedAction =
        AttachToAttachmentFailedAction::AttachToCreatureRoot;

    explicit StateEffectPlayEffect(int slot = 0) : mSlotID(slot) {}
    int mSlotID;
    int slotID() const override { return mSlotID; }
    // Gives up `effect` if this object plays it: the caller takes it over and decides when it ends.
    void GiveAway(const EffectObjectBase& effect) {
        if (mEffectPtr->rawObject() == &effect) mEffectPtr = EffectPtr::emptyptr();
    }
    bool isLook() const override;
    bool isPlaying() const override { return mEffectPtr->IsVaild() && mEffectPtr->rawObject()->IsAwaken(); }
    Interrupted WhenInterrupted(const Creature& creature, float age) const override;
    void FindPlace() override;

private:
    void OnStart(Creature& creature) override;
    void OnStop(bool exit) override;
    std::shared_ptr<EffectPtr> mEffectPtr = EffectPtr::emptyptr();
    bool waitsForPlace_ = false;
};

class StateEffectAnimatorSpeed : public StateEffectBase {
public:
    int slotID() const override { return eAnimatorSpeed; }
    bool Init(const buffconfig& config, bool rebuildBody) override;

private:
    void OnStart(Creature& creature) override;
    void OnStop(bool exit) override;
    float animatorSpeed = 1, before_ = 1;
};

// Runs a scripted behaviour, which is notified when the buff ends.
class StateEffectBehavior : public StateEffectBase {
public:
    int slotID() const override { return eBehavior; }
    bool Init(const buffconfig& config, bool rebuildBody) override;
    Interrupted WhenInterrupted(const Creature& creature, float age) const override;

private:
    void OnStart(Creature& creature) override;
    void OnStop(bool exit) override;
    int m_BehaviorID = 0, m_GUID = 0;
    bool m_IsRebuild = false;
};

// Turns the creature to a given direction, the shorter way round.
class StateEffectChangeDir : public StateEffectBase {
public:
    float ChangeTime = 0.5f, NewDir = 0;
    int slotID() const override { return eChangeDir; }
    bool needUpdate() const override { return true; }
    bool Init(const buffconfig& config, bool rebuildBody) override;
    StateUpdateFlag OnUpdate() override;

private:
    void OnStart(Creature& creature) override;
    void OnStop(bool exit) override;
    void Face(float degrees);
    float OldDir = 0, DeltaDir = 0;
};

class StateEffectScale : public StateEffectBase {
public:
    static constexpr float ScaleTime = 0.5f;
    int slotID() const override { return eScaler; }
    bool needUpdate() const override { return true; }
    bool Init(const buffconfig& config, bool rebuildBody) override;
    StateUpdateFlag OnUpdate() override;
    UpdateStatus OnExitBegin() override;
    UpdateStatus OnExitUpdate() override;

private:
    void OnStart(Creature& creature) override;
    void OnStop(bool exit) override;
    void ChangeTo(const Vec3& scale);
    UpdateStatus Grow();
    Vec3 OldScale, NewScale = Vec3::one;
};

// Gives the creature another model (shape shift), with an animation and a behaviour for it.
class StateEffectTransform : public StateEffectBase {
public:
    int slotID() const override { return eTransform; }
    bool needUpdate() const override { return true; }
    bool Init(const buffconfig& config, bool rebuildBody) override;
    StateUpdateFlag OnUpdate() override;

private:
    void OnStart(Creature& creature) override;
    void OnStop(bool exit) override;
    int m_TransformBodyID = 0, m_StartAnimationID = -1, m_AddBehaviorID = -1;
    float m_StartBehaviorTime = 0;
    bool m_Rebuild = false, m_ChangeBodyOK = false, m_HasAddBehavior = false;
};

// Replaces animations. The list holds pairs: an animation and its replacement.
class StateEffectReplaceAnimation : public StateEffectBase {
public:
    int slotID() const override { return eReplaceAnimation; }
    bool Init(const buffconfig& config, bool rebuildBody) override;
    void OnSkeletonChanged() override { OnStart(creature()); }  // each model has its own list of replacements

private:
    void OnStart(Creature& creature) override;
    void OnStop(bool exit) override;
    SharedList<int> args0;
};

// Plays an animation in a pose. When the buff ends, restores the pose and can play another animation.
class StateEffectRunAnimation : public StateEffectBase {
public:
    int slotID() const override { return eRunAnimation; }
    bool Init(const buffconfig& config, bool rebuildBody) override;
    Interrupted WhenInterrupted(const Creature& creature, float age) const override;

private:
    enum Args {
        Animation,
        Pose,
        RestoreAnimation,
        Priority,
        HeightOffset,
        Trigger,
        Leave,
        Speed,
        RestoreLeave,
        RestoreSpeed
    };
    void OnStart(Creature& creature) override;
    void OnStop(bool exit) override;
    bool hasPriority() const { return args0.size() > Priority; }
    int Arg(Args index, int otherwise) const;
    float SpeedArg(Args index) const { return float(Arg(index, 10000)) / 10000; }
    SharedList<int> args0;
    int m_PosePriority = -1;
};

class StateEffectSwitchMaterial : public StateEffectBase {
public:
    int slotID() const override { return eStateEffectSwitchMaterial; }
    bool isLook() const override { return true; }
    bool Init(const buffconfig& config, bool rebuildBody) override;

private:
    void OnStart(Creature& creature) override;
    void OnStop(bool exit) override;
    SharedList<int> args0;
};

// Makes the creature half transparent for itself and its friends, and invisible to its enemies.
class StateEffectStealth : public StateEffectBase {
public:
    int slotID() const override { return eSlealth; }

private:
    void OnStart(Creature& creature) override;
    void OnStop(bool exit) override;
    static bool IsHiddenFromPlayer(const Creature& creature);
};

// Only reserves the slot for the icon above the creature's head.
class StateOverHeadIcon : public StateEffectBase {
public:
    int overHeadIconIndex = 0;
    int slotID() const override { return eOverheadIcon; }
    bool Init(const buffconfig& config, bool rebuildBody) override;
};

}  // namespace client
