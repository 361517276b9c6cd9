// Assembles the model of an actor below its "modelRoot": the body, and slots for everything attached to it.
//
// Requests for parts are queued until the body is loaded; only the latest one for each part counts. They are then
// loaded in descending order of their part numbers. A new body takes over the parts for which it has nodes. Animations
// are applied to the body and to parts with an animator of their own.
#pragma once

#include "client/actor/model/ActorModelConfig.h"
#include "client/actor/model/IActorOwner.h"
#include "client/actor/model/ModelPoseManager.h"
#include "client/actor/slots/AttachmentSlot.h"
#include "client/effects/material/IAddonEnableData.h"
#include "engine/core/OrderedMap.h"

namespace client {

class HPNodeConfig;

class ActorModelBuilder : public IAddonEnableData {
public:
    using SlotCallback = AttachmentSlot::OnAttachmentSlotLoad;

    explicit ActorModelBuilder(Transform& modelRoot) : transform(&modelRoot) {}
    // Sets the functions that are called when the body or a part has finished loading.
    void SetCallbacks(SlotCallback body, SlotCallback part);

    const Ref<Transform> transform;
    int rendererLayer = 0, rendererLOD = -1;
    std::string clockID;  // id of the clock that controls the speed of its animations
    bool preloadExtendAnimations = false;
    ModelPoseManager modelPoseMgr;

    IActorOwner& owner() const;  // returns a neutral default if no owner is set
    void SetOwner(IActorOwner& owner) { m_Owner = &owner; }
    std::string tag() const;

    // ---- the body

    int toLoadBodyID = 0;  // the body requested last
    int bodyID() const { return m_BodyID; }
    bool LoadMainAsset(const IAttachment& config);
    AttachmentSlot* mainSlot() const { return m_MainSlot.get(); }
    SceneObject* mainAsset() const { return m_MainAsset.get(); }
    bool isMainSlotVaild() const { return m_MainSlot && m_MainSlot->isShown(); }
    bool isMainSlotRenderBodyReady() const { return m_MainSlot && m_MainSlot->isRenderBodyReady(); }
    bool isMainSlotReady() const { return toLoadBodyID == m_BodyID && isMainSlotRenderBodyReady(); }
    bool isSkeleteonReady() const { return m_MainSlot && m_MainSlot->isSkeleteonReady(); }

    // ---- parts, by number. If a part can occur several times, by key ("COMMON_2").

    void LoadAttachment(eBodyParts part, int id);
    // Loads the part immediately onto the current body, which may differ from the body `wantedBody` for which it was
    // requested.
    void LoadAttachment(eBodyParts part, const std::string& key, int id, int wantedBody);
    void LoadAttachment(eBodyParts part, const std::string& key, const IAttachment& row);
    // Takes off the parts of these kinds, and keeps parts of these kinds that are requested later from being shown.
    // With `mayDress`, also puts on again what earlier calls have taken off, except for the kinds listed now.
    void WearAllBut(const std::vector<int>& kinds, bool mayDress);
    void RequestLoadCommonComponents(const SharedList<int>& components);
    void RemoveAttachment(const std::string& key);      // removes the part, and a queued request for it
    void RemoveAttachmentSlot(const std::string& key);  // removes the part; a queued request for it stays
    AttachmentSlot& GetOrCreateAttachmentPartSlot(eBodyParts part, const std::string& key);

    int GetAttachmentID(const std::string& key) const;
    AttachmentSlot* GetAttachment(const std::string& key) const;
    AttachmentSlot* GetAttachmentSlot(eBodyParts part) const;
    const OrderedMap<std::string, std::shared_ptr<AttachmentSlot>>& attachmentPartSlots() const {
        return m_Attachments;
    }
    bool CheckAllAttachmentsIsLoadFinish() const;
    // Calls the function for the body and then for each part.
    void ForeachAttachment(const std::function<void(AttachmentSlot&)>& call) const;

    void HideAttachment(bool hide, eBodyParts part, const std::string& key);
    void HideAllAttachment(bool hide);
    void SetVisible(bool flag);
    void EnableShadow(bool cast);
    Renderer* targetMainRenderer() const override;
    bool MakeMaterialPrivate(const Renderer& renderer) override;

    // ---- nodes: searched in the body, then in the owner, then in the HPNodeConfig above the actor

    bool GetHardPoint(const std::string& key, Transform*& node, bool findAll, bool logError) override;
    bool GetHardPointFromRoot(const std::string& key, Transform*& node);

    // ---- animation

    int animationID() const { return m_AnimationID; }
    float animationSpeed() const { return m_AnimationSpeed; }
    bool animationLeaves() const { return m_AnimationLeaves; }  // true: returns to idle after playing once
    void SetAnimator(int animationID, bool leave, float speed, bool forceChange);
    void SetSpeed(float speed, bool updateAnimator);
    void RunAnimatorWithName(const std::string& state, int layer, bool reset);
    void OnEndOFAnimation(int id) {
        m_AnimationID = std::max(id, 0);
        m_AnimationLeaves = false;
    }
    void SetAnimatorPose(int poseID);
    void SetAnimatorHighestPriorityPose(bool trigger);
    bool PushAnimatorPose(int priority, int pose, const PoseHeightOffset& heightOffset, bool trigger);
    bool PopAnimatorPose(int priority, bool trigger);
    void SetTrigger(int hash);  // sets the trigger in the body's animator, but not in those of the parts
    // Calls the function for the body and all parts with an animator of their own.
    template <class Call>
    void ForEachAnimControl(Call call) const {
        if (isMainSlotVaild()) ForEachAnimControl(false, call);
    }
    // Like ForEachAnimControl, but works as soon as the skeleton has loaded, and includes parts that aren't shown.
    template <class Call>
    void ForEachAnimControlWithResting(Call call) const {
        if (isSkeleteonReady()) ForEachAnimControl(true, call);
    }

    // ---- called by the slots

    void OnSlotLoaded(AttachmentSlot& slot, bool skeletonHasChanged);
    // The body has a new model: moves the parts to its nodes, and removes those without a node.
    void ReparentBody(const AttachmentSlot& body);
    void RemoveSkinOnlyParts();

    void OnRecycle();
    void OnDestroy();

private:
    struct AttachmentLoadQueueItem {
        eBodyParts bodyPart;
        std::string key;
        int id, wantedBody;
    };
    void AddAttachmentLoadQueue(eBodyParts part, const std::string& key, int id);
    void LoadRemainAttachmentLoadQueue();
    template <class Call>
    void ForEachAnimControl(bool withResting, Call call) const;

    Ref<IActorOwner> m_Owner;
    std::shared_ptr<AttachmentSlot> m_MainSlot;
    OrderedMap<std::string, std::shared_ptr<AttachmentSlot>> m_Attachments;
    std::vector<AttachmentLoadQueueItem> m_AttachmentLoadQueue;
    std::vector<int> m_KindsNotWorn;
    std::map<eBodyParts, int> m_TakenOff;
    Ref<SceneObject> m_MainAsset;
    int m_BodyID = 0;
    std::optional<Ref<HPNodeConfig>> m_HP_Config;  // empty: not searched yet
    int m_AnimationID = 0;
    float m_AnimationSpeed = 1;
    bool m_AnimationLeaves = false;
    SlotCallback onMainAssetLoad, onAttachmentLoad;
};

template <class Call>
void ActorModelBuilder::ForEachAnimControl(bool withResting, Call call) const {
    m_MainSlot->ForEachAnimControl(call);
    for (auto& [key, slot] : m_Attachments) {
        const std::shared_ptr<AttachmentSlot> each = slot;
        if (!each->hasActorAnimControl()) continue;
        if (withResting || each->isShown()) each->ForEachAnimControl(call);
    }
}

}  // namespace client
