// The creature's second layer, what one sees of it: body, weapon, parts and followers, each asked for by id; what its model
// plays, what hangs on it, and where its nodes are. Without a model nothing happens.
//
// Loads wait their turn (LoadModule), removals (id 0) act at once.
#pragma once

#include "client/actor/animation/StateTriggers.h"
#include "client/common/IHardPointFinder.h"
#include "client/entity/creature/CreatureCore.h"

namespace client {

class AttachmentSlot;
class EffectObject;
class EffectPtr;
enum class eBodyParts : int32_t;
enum class LoadModuleFunctionType;
struct charModelInfo;

enum class StealthShowType { eUnvisible = 0, eTransparent = 1, eOther = 2 };

// What becomes of an effect whose place isn't on the model.
enum class AttachToAttachmentFailedAction { Destroy = 0, AttachToCreatureRoot = 1, AttachToOverHead = 2 };
BOOST_DESCRIBE_ENUM(AttachToAttachmentFailedAction, Destroy, AttachToCreatureRoot, AttachToOverHead)

// What each life begins with.
struct CreatureBodyLife {
    StealthShowType m_StealthShowType = StealthShowType::eOther;
    float m_ShadowScale = 0.4f, m_MountShadowScale = 0, m_SelectionScale = 1;
    // Body parts that don't show: by the options or scripts, and while somebody carries it.
    std::vector<int> m_InvisbleOutfit, hiddenWhileCarried;
    float effectScale = 0;         // of attached effects; 0 leaves them
    int m_DefaultAnimationID = 0;  // what it goes back to with a new body; 0: walking or standing
    int m_SoundHandle = 0;
};

class CreatureBody : public CreatureCore, public CreatureBodyLife, public IHardPointFinder, public IStateTrigger {
public:
    // The flag is always the same one; a bit of the state word tells whether it is shown.
    static inline int stateFlagID = 1001, stateBitForFlag = 0;

    virtual void ChangeBody(int id);
    void ChangeWeapon(int id);
    void ChangeLook(eOutfitParts::Part look, int id, bool changeImmediate = false) override;
    void ChangeFlagByState(int state) { ChangeLook(eOutfitParts::FLAG, state >> stateBitForFlag & 1, true); }
    void ChangeBodyPart(eBodyParts part, int partID);
    void ChangeFlowObject(int flowObjectType, int id, bool changeImmediate) override;
    void ChangeWing(int id);
    void ChangeMask(int id);
    void ChangeHead(int id);
    void ChangePelvisid(int id);
    void ChangeLForearm(int id);
    void ChangeForearm(int id);
    void ChangeShenWen(int id);

    // ---- what the requests come to. A shifted shape keeps its body.
    virtual void ChangeBodyInternal(int bodyID);
    void ChangeBodyPartInternal(eBodyParts part, int partID);
    void RemoveBodyPartInternal(eBodyParts part);
    void ChangeWeaponInternal(int id);
    void ChangeLookInternal(eOutfitParts::Part look, int id);
    void ChangeFlowObjectInternal(int which, int id);

    void SetOutfitInVisible(const std::vector<int>& parts);
    void HideOutfitWhileCarried(const std::vector<int>& parts);
    bool IsOutfitVisible(int index) const;
    virtual void HideBodyPart(bool hide, eBodyParts bodyPart);
    void HideWeapon(bool hide);
    virtual int BodyID() const { return 0; }
    virtual int weaponID() const { return 0; }

    // ---- all at once. Parts as pairs: part, id, part, id.
    virtual void RefreshAllBodyParts(int modelId, int weaponId, const std::vector<int>& bodyParts);
    virtual void RefreshAllBodyParts(int modelId, int weaponId, const std::vector<int>& bodyParts,
                                     float inputModelAssetCacheTime);
    void RefreshWeaponBodyParts(int weaponId, const std::vector<int>& bodyParts);
    void CacheBodyPartAssets(int modelId, const std::vector<int>& bodyParts, float modelAssetCacheTime);
    void SetAllBodyPartsDirty();
    void RefreshBodyParts() { SetAllBodyPartsDirty(); }
    void RefreshVisible();  // with its followers
    void RestoreBody() { ChangeBody(BodyID()); }
    void OnBodyPartsDirty();
    virtual void InvakeBodyPartsDirtyPlinthHandler();

    std::shared_ptr<IAddonEnableData> modelBuilder() const override;
    void SetRendererLayer(int layer);  // of its model
    virtual void FlushStealthState() {}

    // ---- places on it
    bool HasAttachmentPoint(const std::string& HPName, bool isMount) const;
    // The first active node below it with that name; "^HP_" stands for all that begin so.
    bool FindTransform(const std::string& HPName, Transform*& found);
    bool HasTransform(const std::string& HPName) {
        Transform* found = nullptr;
        return FindTransform(HPName, found);
    }

    // ---- from the actor, when a part or the body has come, or goes
    void OnModelGoes() override;
    void OnBodyPartChanged(AttachmentSlot& slot, bool changeSkeleton);
    virtual void OnAfterBodyPartChanged(AttachmentSlot& slot, bool changeSkeleton);
    virtual void OnAttachmentChanged(AttachmentSlot& slot, bool changeSkeleton);
    virtual bool IsBodyPartVisible(const AttachmentSlot& slot) const;
    bool OnMountActorLoadMount(int id, int loadedID) override { return Raise(OnMountActorLoadMount_i, id, loadedID); }

    // ---- followers
    void SetFlowEnabled(bool isActive);
    void SetFlowEnabledWithType(bool isActive, int flowType);
    void DestroyFlowObjectByType(int which);
    void SetFlowObjectChat(int which, const std::string& str);
    void SetFlowObjectChatDialogue(int which, const std::string& str, float time);
    void RefreshFlowObjects();

    // ---- shadow
    void InitializeShadowType(int shadowType) override;
    virtual bool isProjectShadowEnabled() const;
    virtual bool showShadow() const;
    void SetShowShadow(bool value);
    void PauseShadow() { SetShowShadow(false); }
    void ResumeShadow() { SetShowShadow(true); }
    float shadowScale() const { return std::max(m_ShadowScale, m_MountShadowScale); }
    float mountShadowScale() const { return m_MountShadowScale; }
    void SetMountShadowScale(float scale) { m_MountShadowScale = scale; }
    void SetupShadowWhenBodyLoaded(float scale);
    float selectionScale() const { return m_SelectionScale; }

    // ---- attributes that change how it looks
    void OnIntChange(int key, int new_value, int old_value) override;
    void OnUIntChange(int key, uint32_t new_value, uint32_t old_value) override;
    bool IntAttrChangeHandler(int key, int old_value) override;

    // ---- animation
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
        CreatureCore::BeginLife();
        Renew<CreatureBodyLife>(*this);
    }

    BOOST_DESCRIBE_CLASS(CreatureBody, (CreatureCore), (), (), ())

protected:
    void AddActor();
    void InitActor() override;
    void UpdateLoadRequest(LoadModuleFunctionType type, int slot, int id, bool changeImmediate);

private:
    void ApplyOutfitVisibility();
    void SetupColliderModuleAndShadow(int bodyID);
    void SetupColliderModule(const charModelInfo& row);
    bool HangOnModel(EffectObjectBase& effect, const std::string& hpName);
    void ShowAlarm(EffectObjectBase* area);
    std::shared_ptr<EffectPtr> m_AlarmRegion;
};

}  // namespace client
