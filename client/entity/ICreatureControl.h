// What configuration does to a creature and asks of it. Every answer has a harmless default, so that settings can be
// tried on stand-ins.
#pragma once

#include "client/Common.h"
#include "engine/core/Asset.h"

namespace client {

class EntityLODSettingData;

class ICreatureControl {
public:
    virtual ~ICreatureControl() = default;

    virtual int entityType() const { return 0; }
    virtual int GetAttrInt(int attributeID) const { return 0; }
    virtual bool isAwakeState() const { return false; }
    virtual bool isSwinScene() const { return false; }
    virtual bool isOnTrain() const { return false; }
    virtual bool hasActor() const { return false; }
    // The level of detail it is drawn at.
    virtual const EntityLODSettingData* lodSetting() const { return nullptr; }

    // Appearance objects by model id; 0 removes.
    virtual void ChangeFabao(int id) {}
    virtual void ChangeHalo(int id) {}
    virtual void ChangeRune(int id) {}
    virtual void ChangeFlag(int id, bool changeImmediately) {}
    virtual void ChangeJingLing(int id) {}
    virtual void ChangeThrone(int id) {}
    virtual void ChangeLingZhu(int id) {}
    virtual void ChangeFlowObject(int flowObjectType, int id, bool changeImmediately) {}

    // Animation
    virtual void RunAnimator(int animationID, bool leaveState, float playSpeed) {}
    virtual void SetAnimatorPose(int poseID, bool trigger) {}
    virtual void PushAnimatorPose(int poseID, int priority, const Strong<Asset>& poseHeightOffset, bool trigger) {}
    virtual void SetAnimatorHighestPriorityPose(bool trigger) {}
    virtual void SetAnimationFlag(int flag) {}
    virtual void SetAnimationTrigger() {}

    // Ties this creature to another between two actions, at a named point of its body.
    virtual bool Hook(int srcActionID, ICreatureControl& destination, int dstActionID, const std::string& hardPoint) {
        return false;
    }
};

}  // namespace client
