// Assembles the model of one actor below its "modelRoot": a body, and slots for what it wears and carries.
//
// Parts wait until the body stands, the last wish for each counts; then they come from the highest number down. A new
// body takes the parts over that it has places for. Animations reach the body and those parts that move by themselves.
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
    // Who hears of a finished body, and of a finished part.
    void SetCallbacks(SlotCallback body, SlotCallback part);

    const Ref<Transform> transform;
    int rendererLayer = 0, rendererLOD = -1;
    std::string clockID;  // the clock that its models follow
    bool preloadExtendAnimations = false;
    ModelPoseManager modelPoseMgr;

    IActorOwner& owner() const;  // a neutral one until there is one
    void SetOwner(IActorOwner& owner) { m_Owner = &owner; }
    std::string tag() const;

    // ---- body

    int toLoadBodyID = 0;  // asked for last
    int bodyID() const { return m_BodyID; }
    bool LoadMainAsset(const IAttachment& config);
    AttachmentSlot* mainSlot() const { return m_MainSlot.get(); }
    SceneObject* mainAsset() const { return m_MainAsset.get(); }
    bool isMainSlotVaild() const { return m_MainSlot && m_MainSlot->isShown(); }
    bool isMainSlotRenderBodyReady() const { return m_MainSlot && m_MainSlot->isRenderBodyReady(); }
    bool isMainSlotReady() const { return toLoadBodyID == m_BodyID && isMainSlotRenderBodyReady(); }
    bool isSkeleteonReady() const { return m_MainSlot && m_MainSlot->isSkeleteonReady(); }

    // ---- parts: by number, or by key where a part has several ("COMMON_2")

    void LoadAttachment(eBodyParts part, int id);
    // Now, on the present body, which may be another one than its owner wanted by then.
    void LoadAttachment(eBodyParts part, const std::string& key, int id, int wantedBody);
    void LoadAttachment(eBodyParts part, const std::string& key, const IAttachment& row);
    // Of these kinds nothing is worn for now; what was, or is asked for meanwhile, is put on once they show again.
    void WearAllBut(const std::vector<int>& kinds, bool mayDress);
    void RequestLoadCommonComponents(const SharedList<int>& components);
    void RemoveAttachment(const std::string& key);      // and what waits for its turn
    void RemoveAttachmentSlot(const std::string& key);  // what is there
    AttachmentSlot& GetOrCreateAttachmentPartSlot(eBodyParts part, const std::string& key);

    int GetAttachmentID(const std::string& key) const;
    AttachmentSlot* GetAttachment(const std::string& key) const;
    AttachmentSlot* GetAttachmentSlot(eBodyParts part) const;
    const OrderedMap<std::string, std::shared_ptr<AttachmentSlot>>& attachmentPartSlots() const {
        return m_Attachments;
    }
    bool CheckAllAttachmentsIsLoadFinish() const;
    // The body first.
    void ForeachAttachment(const std::function<void(AttachmentSlot&)>& call) const;

    void HideAttachment(bool hide, eBodyParts part, const std::string& key);
    void HideAllAttachment(bool hide);
    void SetVisible(bool flag);
    void EnableShadow(bool cast);
    Renderer* targetMainRenderer() const override;
    bool MakeMaterialPrivate(const Renderer& renderer) override;

    // ---- places: of the body, of the owner, then of what stands above the actor

    bool GetHardPoint(const std::string& key, Transform*& node, bool findAll, bool logError) override;
    bool GetHardPointFromRoot(const std::string& key, Transform*& node);

    // ---- animation

    int animationID() const { return m_AnimationID; }
    float animationSpeed() const { return m_AnimationSpeed; }
    bool animationLeaves() const { return m_AnimationLeaves; }  // it plays once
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
    void SetTrigger(int hash);  // of the body alone
    // Any other wish, for the body and the parts that move by themselves.
    template <class Call>
    void ForEachAnimControl(Call call) const {
        if (isMainSlotVaild()) ForEachAnimControl(false, call);
    }
    // As soon as there is a skeleton; resting parts, too.
    template <class Call>
    void ForEachAnimControlWithResting(Call call) const {
        if (isSkeleteonReady()) ForEachAnimControl(true, call);
    }

    // ---- for the slots

    void OnSlotLoaded(AttachmentSlot& slot, bool skeletonHasChanged);
    // The body has another model: parts go there, or away.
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
    std::optional<Ref<HPNodeConfig>> m_HP_Config;  // none: not looked for yet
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
