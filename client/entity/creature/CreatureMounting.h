// Riding: mounts that a creature sits on, and creatures that carry each other at named points.
#pragma once

#include "client/entity/creature/CreatureCommands.h"

namespace client {

class TransformHook;

// What each life begins with.
struct CreatureMountingLife {
    int m_MountID = 0;           // the mount asked for; 0: none
    Claim<bool> hangsStraight_;  // while somebody carries it
};

class CreatureMounting : public CreatureCommands, public CreatureMountingLife {
public:
    // A bit of its state says that it rides; an attribute, what.
    bool IsRiding() const { return IsMounting() || IsBoating(); }
    virtual bool IsBoating() const { return false; }
    bool IsMounting() const;
    void OnStateChangeCheckMount(int newValue, int oldValue);
    virtual void MountByAttribute(int oldValue);
    virtual void Mount(int id);  // waits its turn; below 1 it gets off
    void UnMount(bool isRestoreWeanpon);
    virtual void MountInternal(int id);
    virtual void UnMountInternal(bool isRestoreWeanpon);
    void ShowMount(bool show);
    virtual void EnableTrain(bool train);
    bool isOnTrain() const override { return GetAbnormalCondition(eAbnormalConditions::eOnTrain); }
    bool supportDetectGroundXZRotation() const override;  // with its mount it lies on the slope

    // ---- from the actor, when the mount has come or is left
    void OnMountCallback(AttachmentSlot& slot);
    void OnUnMountCallback();
    virtual void CheckMountHpCtrRotation(bool isSet);

    // ---- scripts may load the mount themselves
    bool OnMountActorLoadMount(int id, int loadedID) override;
    void MountActorLoadMainAsset(int id, bool unMountOldFirst);
    void MountActorLoadAttachment(int partID, int id);
    void PlayMountAnimation();
    bool HasAttachmentPoint(const std::string& HPName, bool isMount) const;
    // The first active node below it with that name; "^HP_" stands for all that begin so.
    bool FindTransform(const std::string& HPName, Transform*& found);
    bool HasTransform(const std::string& HPName) {
        Transform* found = nullptr;
        return FindTransform(HPName, found);
    }

    // ---- at named points of its body it carries others. Letting go answers false.
    bool Hook(int srcActionID, ICreature& dst, int dstActionID, const std::string& HP) override;
    bool Hook(int srcActionID, int dstID, int dstActionID, const std::string& HP);
    bool UnHook(int srcActionID, int dstActionID, const std::string& HP);
    void UnHookAll(int srcActionID, int dstActionID);
    void OnHook(TransformHook& hook, ICreature& owner) override;
    void OnUnHook(ICreature& owner) override;
    void OnLostTransformHook(int id, int flag);  // its scripts hear of it

    void BeginLife() override {
        CreatureCommands::BeginLife();
        Renew<CreatureMountingLife>(*this);
    }

    BOOST_DESCRIBE_CLASS(CreatureMounting, (CreatureCommands), (), (), ())
};

}  // namespace client
