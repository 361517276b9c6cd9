// What a creature's model plays, what hangs on it, and where its nodes are. Without a model nothing happens.
#pragma once

#include "client/actor/animation/StateTriggers.h"
#include "client/common/IHardPointFinder.h"
#include "client/entity/creature/CreatureAppearance.h"

namespace client {

class EffectObject;
class EffectPtr;

// What becomes of an effect whose place isn't on the model.
enum class AttachToAttachmentFailedAction { Destroy = 0, AttachToCreatureRoot = 1, AttachToOverHead = 2 };
BOOST_DESCRIBE_ENUM(AttachToAttachmentFailedAction, Destroy, AttachToCreatureRoot, AttachToOverHead)

// What each life begins with.
struct CreatureAnimationLife {
    float effectScale = 0;         // of attached effects; 0 leaves them
    int m_DefaultAnimationID = 0;  // what it goes back to with a new body; 0: walking or standing
    int m_SoundHandle = 0;
};

class CreatureAnimation : public CreatureAppearance,
                          public CreatureAnimationLife,
                          public IHardPointFinder,
                          public IStateTrigger {
public:
    virtual int CurrentAnimationID() const;
    bool IsAnimationIdle() const;
    int CurrentAnimationPose() const;
    virtual void SetAnimatorSpeed(float speed);
    void PauseAnimator(bool value) { SetAnimatorSpeed(value ? 0 : 1); }
    void SwitchToBornAnimator(int index, float forceUpdateInterval = -1);
    void SwitchToNormalAnimator();
    void SwitchToAnimator(int id, int mode);
    void SwitchToAnimator(const std::string& id, int mode);
    void RunAnimator(int animationID, bool bLeaveState, float PlaySpeed) override;  // nothing below 0
    void RunAnimatorIdle() override { RunAnimator(0, false, 1); }
    void StopAnimator();
    void LeaveAnimation();  // it may go on to the next
    void ResetAnimation();
    void ResetAnimationID();  // back to what it played before its body changed
    void RefreshAnimatorParameters();
    void SetRuntimeAnimatorController(int id);
    void SetAnimatorOverrideController(int id) { SetRuntimeAnimatorController(id); }
    void SetAnimator(int animationID, bool leaving);
    void SetAnimatorPose(int iPose, bool trigger) override;
    void PushAnimatorPose(int iPose, int priority, const std::string& heightOffsetName, bool trigger);
    void PushAnimatorPose(int iPose, int priority, const Strong<Asset>& heightOffset, bool trigger) override;
    void PopAnimatorPose(int priority);
    void SetAnimatorHighestPriorityPose(bool trigger) override;
    void SetAnimatorFlag(int flag) override;
    void SetAnimatorIdleID(float value);
    void ReplaceAnimationID(int keyID, int valueID);
    void RemoveAnimationID(int keyID);
    void SetClockID(const std::string& clockID);
    void SetEnableLoadFace(bool flag) { SetIsFaceModelVisible(flag); }
    // The kinds are AppearAnimationType and MaterialAnimationType.
    void PlayAppearAnimation(int materialAnimationType, int materialType, float materialTime, int moveAnimationType,
                             float moveSpeed, float moveTime, std::function<void()> finishCallBack);
    void OnStateTrigger(int triggerType, int arg) override { Raise(OnAnimatorStateTrigger_i, triggerType, arg); }

    // ---- effects
    int PlayEffect(const std::string& hangPoint, int effectID, bool attach);  // its handle; -1 without a model
    bool SpawnAndAttachEffect(int effectID, int lodLevel, const Vec3& position, const std::string& hardPointName,
                              EffectObject*& effectObject);
    void AttachEffectPositionOnly(EffectObjectBase& effect, const std::string& hpName, const Vec3& offset);
    void AttachEffectFollowParent(EffectObjectBase& effect, const std::string& ballisticsName, int ballisticsIndex);
    // True when its model has the place; without a name it is the creature's own.
    bool AttachEffectToAttachment(EffectObjectBase& effect, const std::string& hpName,
                                  AttachToAttachmentFailedAction failedAction);
    // The same, at an offset from the place.
    void AttachEffectToAttachment(EffectObjectBase& effect, const std::string& hpName, const Vec3& offset,
                                  AttachToAttachmentFailedAction failedAction);
    void AttachEffectToRoot(EffectObjectBase& effect);
    Transform* PlaceOnModel(const std::string& hpName) const;  // on its body or what it wears

    // ---- places: of the model by name; an empty name is the creature itself
    bool FindNode(const std::string& name, Transform*& node, bool findAll = false, bool logError = false) override;
    // The creature itself when there is none.
    bool FindBone(const std::string& name, Transform*& node, bool findAll = false, bool logError = false) override;
    bool FindAttachNode(const std::string& nodeName, Transform*& node) override;
    void SetPosHeightOffset(const PoseHeightOffset& heightOffset) override;
    Transform* cameraFollowTarget() const override;
    virtual Vec3 BillBoardPosition() const;
    Vec3 FloatingTextPosition() const override;
    Transform* ModelRoot() const override;
    Transform& bodyTransform() const;
    Vec3 GetHitMassCenter() const override { return GetPosition3D() + m_HitMassCenter; }
    float GetBoundWidth() const override;
    float GetBoundHeight() const;
    Vec3 GetBoundTop() const override { return GetPosition3D() + Vec3{0, GetBoundHeight(), 0}; }

    // ---- its voice: one sound at a time
    void PlaySound(int id);
    void RemoveSound();

    // ---- its materials and size
    void SwitchMaterial(int id);
    void RestoreMaterial();
    void SetModelSize(float x, float y, float z);
    void SetModelSize_Lerp(float x, float y, float z, float t);
    void SetTransparent(float opt) {}

    // ---- the warning area around it, one at a time
    void ShowAlarmFan(const Vec3& basePos, float radius, float angle);
    void ShowAlarmRect(const Vec3& basePos, float width, float height);
    void ShowAlarmCircle(const Vec3& basePos, float radius, int color);
    void HideAlarm();

    void BeginLife() override {
        CreatureAppearance::BeginLife();
        Renew<CreatureAnimationLife>(*this);
    }

    BOOST_DESCRIBE_CLASS(CreatureAnimation, (CreatureAppearance), (), (), ())

private:
    bool HangOnModel(EffectObjectBase& effect, const std::string& hpName);
    void ShowAlarm(EffectObjectBase* area);
    std::shared_ptr<EffectPtr> m_AlarmRegion;
};

}  // namespace client
