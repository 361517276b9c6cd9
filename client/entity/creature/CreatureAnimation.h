// What a creature's model plays, what hangs on it, and where its nodes are. Without a model nothing happens.
#pragma once

#include "client/actor/animation/StateTriggers.h"
#include "client/entity/creature/CreatureAppearance.h"

namespace client {

class EffectObjectBase;

class CreatureAnimation : public CreatureAppearance, public IStateTrigger {
public:
    LATER virtual int CurrentAnimationID() const { return -1; }
    LATER bool IsAnimationIdle() const { return false; }
    LATER int CurrentAnimationPose() const { return 0; }
    LATER virtual void SetAnimatorSpeed(float speed) {}
    LATER void PauseAnimator(bool value) {}
    LATER void SwitchToBornAnimator(int index, float forceUpdateInterval = -1) {}
    LATER void SwitchToNormalAnimator() {}
    LATER void SwitchToAnimator(int id, int mode) {}
    LATER void SwitchToAnimator(const std::string& id, int mode) {}
    LATER virtual void RunAnimator(int animationID, bool bLeaveState, float PlaySpeed) {}
    LATER virtual void RunAnimatorIdle() {}
    LATER virtual void StopAnimator() {}
    LATER void LeaveAnimation() {}  // it may go on to the next
    LATER virtual void ResetAnimation() {}
    LATER void RefreshAnimatorParameters() {}
    LATER virtual void SetRuntimeAnimatorController(int id) {}
    LATER virtual void SetAnimatorOverrideController(int id) {}
    LATER void SetAnimator(int animationID, bool leaving) {}
    LATER void SetAnimatorPose(int iPose, bool trigger) {}
    LATER void PushAnimatorPose(int iPose, int priority, const std::string& heightOffsetName, bool trigger) {}
    LATER void PushAnimatorPose(int iPose, int priority, const Strong<Asset>& heightOffset, bool trigger) {}
    LATER void PopAnimatorPose(int priority) {}
    LATER void SetAnimatorHighestPriorityPose(bool trigger) {}
    LATER void SetAnimatorFlag(int iPose) {}
    LATER void SetAnimatorIdleID(int value) {}
    LATER void ReplaceAnimationID(int keyID, int valueID) {}
    LATER void RemoveAnimationID(int keyID) {}
    LATER void SetClockID(int clockID) {}
    LATER void SetEnableLoadFace(bool flag) {}
    LATER void PlayAppearAnimation(int materialAnimationType, int materialType, float materialTime,
                                   int moveAnimationType, float moveSpeed, float moveTime,
                                   std::function<void()> finishCallBack) {}
    LATER virtual void OnStateTrigger(int triggerType, int arg) {}
    LATER virtual void OnStateMachineBehaviourEvent(int triggerType, int stateID, int extraIntData,
                                                    const std::string& extraStringData) {}

    // Effects
    LATER bool SpawnAndAttachEffect(int effectID, int lodLevel, const Vec3& position, const std::string& hardPointName,
                                    EffectObjectBase*& effectObject) {
        return effectObject = nullptr, false;
    }
    LATER void AttachEffectPositionOnly(EffectObjectBase& effect, const std::string& hpName, const Vec3& offset) {}
    LATER void AttachEffectFollowParent(EffectObjectBase& effect, const std::string& ballisticsName,
                                        int ballisticsIndex) {}
    LATER bool AttachEffectToAttachment(EffectObjectBase& effect, const std::string& hpName, int failedAction) {
        return false;
    }
    LATER void AttachEffectToRoot(EffectObjectBase& effect) {}
    float effectScale = 0;  // of attached effects; 0 leaves them

    // Nodes by name; an empty name is the creature's own.
    LATER bool FindNode(const std::string& name, Transform*& node, bool findAll = false, bool logError = false) {
        return node = nullptr, false;
    }
    LATER virtual bool FindBone(const std::string& name, Transform*& node, bool findAll = false,
                                bool logError = false) {
        return node = nullptr, false;
    }
    LATER float GetBoundHeight() const { return 1; }

    LATER void SwitchMaterial(int id) {}
    LATER void RestoreMaterial() {}
    LATER void SetModelSize(float x, float y, float z) {}
    LATER void SetModelSize_Lerp(float x, float y, float z, float t) {}
    LATER virtual void SetTransparent(int opt) {}

    // The warning area around it, one at a time.
    LATER void ShowAlarmFan(const Vec3& basePos, float radius, float angle) {}
    LATER void ShowAlarmRect(const Vec3& basePos, float width, float height) {}
    LATER void ShowAlarmCircle(const Vec3& basePos, float radius, int color) {}
    LATER void HideAlarm() {}

    BOOST_DESCRIBE_CLASS(CreatureAnimation, (CreatureAppearance), (), (), ())
};

}  // namespace client
