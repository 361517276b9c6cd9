// The second layer of a creature, its appearance: the model with its weapon, parts and companions, each requested by
// id; animations, attached effects and the positions of nodes. Without a model these operations do nothing.
//
// Loading is queued (LoadModule); removing a part (id 0) takes effect at once.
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

// What happens to an effect if the model lacks the requested attachment point.
enum class AttachToAttachmentFailedAction { Destroy = 0, AttachToCreatureRoot = 1, AttachToOverHead = 2 };
BOOST_DESCRIBE_ENUM(AttachToAttachmentFailedAction, Destroy, AttachToCreatureRoot, AttachToOverHead)

// State that is reset whenever the creature is taken from the pool.
struct CreatureBodyLife {
    StealthShowType m_StealthShowType = StealthShowType::eOther;
    float m_ShadowScale = 0.4f, m_MountShadowScale = 0, m_SelectionScale = 1;
    // Outfit parts hidden by the player's options or by scripts, and those hidden while another creature carries this
    // one.
    std::vector<int> m_InvisbleOutfit, hiddenWhileCarried;
    float effectScale = 0;         // scale of attached effects; 0 leaves their own scale
    int m_DefaultAnimationID = 0;  // played again after a change of the model; 0: walk or stand
    int m_SoundHandle = 0;
};

class CreatureBody : public CreatureCore, public CreatureBodyLife, public IHardPointFinder, public IStateTrigger {
public:
    // Model id of the flag (a banner) that accompanies a creature, and the bit of P_STATE that shows it. Both come from
    // the entity configuration.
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

    // ---- carrying out the requests to change the model. While the creature is shape-shifted, its model stays.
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

    // ---- changing all parts at once. `bodyParts` holds pairs: part, id, part, id.
    virtual void RefreshAllBodyParts(int modelId, int weaponId, const std::vector<int>& bodyParts);
    virtual void RefreshAllBodyParts(int modelId, int weaponId, const std::vector<int>& bodyParts,
                                     float inputModelAssetCacheTime);
    void RefreshWeaponBodyParts(int weaponId, const std::vector<int>& bodyParts);
    void CacheBodyPartAssets(int modelId, const std::vector<int>& bodyParts, float modelAssetCacheTime);
    void SetAllBodyPartsDirty();
    void RefreshBodyParts() { SetAllBodyPartsDirty(); }
    void RefreshVisible();  // updates the outfit parts and the companions
    void RestoreBody() { ChangeBody(BodyID()); }
    void OnBodyPartsDirty();
    virtual void InvakeBodyPartsDirtyPlinthHandler();

    std::shared_ptr<IAddonEnableData> modelBuilder() const override;
    void SetRendererLayer(int layer);  // render layer of the model
    virtual void FlushStealthState() {}

    // ---- attachment points
    bool HasAttachmentPoint(const std::string& HPName, bool isMount) const;
    // Finds the first node with that name among the creature's active nodes; "^HP_" finds the first whose name begins
    // with "HP_".
    bool FindTransform(const std::string& HPName, Transform*& found);
    bool HasTransform(const std::string& HPName) {
        Transform* found = nullptr;
        return FindTransform(HPName, found);
    }

    // ---- callbacks of the actor: the model or a part was loaded or is about to be removed
    void OnModelGoes() override;
    void OnBodyPartChanged(AttachmentSlot& slot, bool changeSkeleton);
    virtual void OnAfterBodyPartChanged(AttachmentSlot& slot, bool changeSkeleton);
    virtual void OnAttachmentChanged(AttachmentSlot& slot, bool changeSkeleton);
    virtual bool IsBodyPartVisible(const AttachmentSlot& slot) const;
    bool OnMountActorLoadMount(int id, int loadedID) override { return Raise(OnMountActorLoadMount_i, id, loadedID); }

    // ---- companions that float beside the creature or follow it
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

    // ---- attributes that change the appearance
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
    // plays the animation; ids below 0 are ignored
    void RunAnimator(int animationID, bool bLeaveState, float PlaySpeed) override;
    void RunAnimatorIdle() override { RunAnimator(0, false, 1); }
    void StopAnimator();
    void LeaveAnimation();  // allows a transition to the next animation
    void ResetAnimation();
    void ResetAnimationID();  // continues the previous animation after a change of the model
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
    // Fades the model in or out and moves it at the same time. `materialAnimationType` and `moveAnimationType` are
    // values of AppearAnimationType, `materialType` is one of MaterialAnimationType.
    void PlayAppearAnimation(int materialAnimationType, int materialType, float materialTime, int moveAnimationType,
                             float moveSpeed, float moveTime, std::function<void()> finishCallBack);
    void OnStateTrigger(int triggerType, int arg) override { Raise(OnAnimatorStateTrigger_i, triggerType, arg); }

    // ---- effects
    // Returns the effect's handle; -1 without a model.
    int PlayEffect(const std::string& hangPoint, int effectID, bool attach);
    bool SpawnAndAttachEffect(int effectID, int lodLevel, const Vec3& position, const std::string& hardPointName,
                              EffectObject*& effectObject);
    void AttachEffectPositionOnly(EffectObjectBase& effect, const std::string& hpName, const Vec3& offset);
    void AttachEffectFollowParent(EffectObjectBase& effect, const std::string& ballisticsName, int ballisticsIndex);
    // Attaches the effect to the model's attachment point `hpName`, or to the creature's root if the name is empty or
    // there is no model. If the model has no such point, returns false, and `failedAction` decides what happens to the
    // effect.
    bool AttachEffectToAttachment(EffectObjectBase& effect, const std::string& hpName,
                                  AttachToAttachmentFailedAction failedAction);
    // Like the function above, with an offset from the attachment point.
    void AttachEffectToAttachment(EffectObjectBase& effect, const std::string& hpName, const Vec3& offset,
                                  AttachToAttachmentFailedAction failedAction);
    void AttachEffectToRoot(EffectObjectBase& effect);
    // returns the node on the body or on an attachment, or null
    Transform* PlaceOnModel(const std::string& hpName) const;

    // ---- nodes of the model by name; an empty name stands for the creature's own transform
    bool FindNode(const std::string& name, Transform*& node, bool findAll = false, bool logError = false) override;
    // Sets `node` to the creature's own transform if there is no such bone, and returns false.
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

    // ---- voice: one sound at a time
    void PlaySound(int id);
    void RemoveSound();

    // ---- materials and size
    void SwitchMaterial(int id);
    void RestoreMaterial();
    void SetModelSize(float x, float y, float z);
    void SetModelSize_Lerp(float x, float y, float z, float t);
    void SetTransparent(float opt) {}

    // ---- warning area on the ground around the creature, one at a time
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
