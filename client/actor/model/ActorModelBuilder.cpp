#include "client/actor/model/ActorModelBuilder.h"

#include "client/actor/animation/ActorAnimControl.h"
#include "client/actor/slots/AttachmentMainSlot.h"
#include "client/actor/slots/AttachmentPartSlot.h"
#include "client/actor/slots/AttachmentSlot.h"
#include "client/actor/slots/HPNodeConfig.h"
#include "client/common/KilnUtility.h"
#include "client/common/TransformUtil.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"

namespace client {

IActorOwner& ActorModelBuilder::owner() const {
    return m_Owner ? *m_Owner : IActorOwner::Nobody();
}
std::string ActorModelBuilder::tag() const {
    const std::string given = owner().tag();
    return given.empty() ? KilnUtility::TAG_Untagged : given;
}

void ActorModelBuilder::SetCallbacks(SlotCallback body, SlotCallback part) {
    onMainAssetLoad = std::move(body);
    onAttachmentLoad = std::move(part);
}

// ---- the body

bool ActorModelBuilder::LoadMainAsset(const IAttachment& config) {
    if (config.GetABName().empty()) return false;
    toLoadBodyID = config.GetID();
    if (!m_MainSlot) m_MainSlot = std::make_shared<AttachmentMainSlot>(*this);
    m_MainSlot->StartLoad(config);
    return true;
}

void ActorModelBuilder::OnSlotLoaded(AttachmentSlot& slot, bool skeletonHasChanged) {
    if (&slot != m_MainSlot.get()) {
        if (const SlotCallback call = onAttachmentLoad) call(slot, true);
        return;
    }
    m_BodyID = slot.GetConfigID();
    m_MainAsset = slot.gameObject();
    LoadRemainAttachmentLoadQueue();
    if (const SlotCallback call = onMainAssetLoad) call(slot, skeletonHasChanged);
}

void ActorModelBuilder::ReparentBody(const AttachmentSlot& body) {
    const SharedList<std::string> drops = body.currentAttachmentConfig()->GetDropNodes();
    const auto placeOf = [&](const std::string& name) {
        Transform* place = nullptr;
        return !Contains(drops, name) && GetHardPoint(name, place, false, true) ? place : nullptr;
    };
    for (auto& [key, part] : m_Attachments) {
        const std::shared_ptr<AttachmentSlot> slot = part;
        const bool isToCome = slot->isLoading() || !slot->hasObjects();
        if (isToCome && !placeOf(slot->GetHPName())) slot->MarkRemoved();  // the new body has no node for this part
        if (!slot->hasObjects()) continue;
        Transform* place = slot->bodyPartID == eBodyParts::COMMON ? nullptr : placeOf(slot->GetShownHPName());
        if (place)
            slot->Reparent(*place);
        else
            slot->RemoveShown();
    }
}

void ActorModelBuilder::RemoveSkinOnlyParts() {
    for (auto& [key, slot] : m_Attachments)
        if (slot->isSkinOnly()) slot->RemoveShown();
}

// ---- attached parts

void ActorModelBuilder::LoadAttachment(eBodyParts part, const std::string& key, int id, int wantedBody) {
    if (id < 1) return RemoveAttachmentSlot(key);
    auto find = [&](int row) {
        return part == eBodyParts::COMMON ? ActorModelConfig::GetCommonConfig(row)
                                          : ActorModelConfig::GetAttachmentConfig(key, row);
    };
    const attachmentInfo* row = find(id);
    if (!row) row = find(1);
    if (!row) return;
    Transform* place;
    if (GetHardPoint(row->HPName, place, true, false)) return LoadAttachment(part, key, *row);
    // no error if the body has changed since the request: after a shape shift, the body needs no nodes for the usual
    // equipment
    if (wantedBody == m_BodyID)
        LogError("主模型上找不到{}部件挂点，主模型id是{}，部件id是{},挂点是:{}.请添加挂点",
                 ActorModelConfig::GetPartName(part), m_BodyID, id, row->HPName);
}
void ActorModelBuilder::LoadAttachment(eBodyParts part, const std::string& key, const IAttachment& row) {
    GetOrCreateAttachmentPartSlot(part, key).StartLoad(row);
}

AttachmentSlot& ActorModelBuilder::GetOrCreateAttachmentPartSlot(eBodyParts part, const std::string& key) {
    if (auto* known = m_Attachments.Find(key)) return **known;
    auto made = std::make_shared<AttachmentPartSlot>(*this, part, key);
    m_Attachments.Add(key, made);
    return *made;
}

void ActorModelBuilder::RemoveAttachment(const std::string& key) {
    m_TakenOff.erase(ActorModelConfig::GetPartEnum(key));
    std::erase_if(m_AttachmentLoadQueue, [&](const AttachmentLoadQueueItem& item) { return item.key == key; });
    RemoveAttachmentSlot(key);
}
void ActorModelBuilder::RemoveAttachmentSlot(const std::string& key) {
    if (AttachmentSlot* slot = GetAttachment(key)) slot->MarkRemoved();
}

AttachmentSlot* ActorModelBuilder::GetAttachment(const std::string& key) const {
    const auto* found = m_Attachments.Find(key);
    return found ? found->get() : nullptr;
}
AttachmentSlot* ActorModelBuilder::GetAttachmentSlot(eBodyParts part) const {
    return part == eBodyParts::BODY ? mainSlot() : GetAttachment(ActorModelConfig::GetPartName(part));
}
int ActorModelBuilder::GetAttachmentID(const std::string& key) const {
    const AttachmentSlot* slot = key == "BODY" ? mainSlot() : GetAttachment(key);
    return slot ? slot->GetConfigID() : 0;
}
bool ActorModelBuilder::CheckAllAttachmentsIsLoadFinish() const {
    for (auto& [key, slot] : m_Attachments)
        if (slot->isLoading()) return false;  // an empty slot counts as finished
    return true;
}
void ActorModelBuilder::ForeachAttachment(const std::function<void(AttachmentSlot&)>& call) const {
    if (const std::shared_ptr<AttachmentSlot> body = m_MainSlot) call(*body);
    for (auto& [key, slot] : m_Attachments) {
        const std::shared_ptr<AttachmentSlot> part = slot;
        call(*part);
    }
}

// ---- visibility and shadows

static void Hide(AttachmentSlot& slot, bool hide) {
    slot.isHidden = hide;
    if (slot.isRenderBodyReady()) hide ? slot.MarkHide() : slot.MarkShow();
}
void ActorModelBuilder::HideAttachment(bool hide, eBodyParts part, const std::string& key) {
    Hide(GetOrCreateAttachmentPartSlot(part, key), hide);
}
void ActorModelBuilder::HideAllAttachment(bool hide) {
    for (auto& [key, slot] : m_Attachments) Hide(*slot, hide);
}
void ActorModelBuilder::SetVisible(bool flag) {
    transform->sceneObject().SetActive(flag);
}
void ActorModelBuilder::EnableShadow(bool cast) {
    if (m_MainSlot) ForeachAttachment([cast](AttachmentSlot& slot) { slot.EnableRuntimeShadow(cast); });
}
Renderer* ActorModelBuilder::targetMainRenderer() const {
    return m_MainSlot && !m_MainSlot->mainRenderers().empty() ? m_MainSlot->mainRenderers()[0].get() : nullptr;
}
bool ActorModelBuilder::MakeMaterialPrivate(const Renderer& renderer) {
    bool isPrivate = false;
    ForeachAttachment([&](AttachmentSlot& slot) {
        slot.GetRendererProxy([&](RendererProxy& each) {
            if (each.renderer() != &renderer) return;
            each.BeginModify();
            // false if the renderer uses an entirely different material
            isPrivate = each.material() == renderer.sharedMaterial();
        });
    });
    return isPrivate;
}

// ---- nodes for attaching parts

bool ActorModelBuilder::GetHardPoint(const std::string& key, Transform*& node, bool findAll, bool logError) {
    return (m_MainSlot && m_MainSlot->GetHardPoint(key, node)) || GetHardPointFromRoot(key, node);
}

bool ActorModelBuilder::GetHardPointFromRoot(const std::string& key, Transform*& node) {
    if (owner().FindAttachNode(key, node)) return true;
    if (!m_HP_Config) m_HP_Config = transform->sceneObject().GetComponentInParent<HPNodeConfig>(true);
    node = *m_HP_Config ? (*m_HP_Config)->Find(key) : nullptr;
    return node;
}

// ---- animation

void ActorModelBuilder::SetAnimator(int animationID, bool leave, float speed, bool forceChange) {
    m_AnimationSpeed = speed;
    m_AnimationID = animationID;
    m_AnimationLeaves = leave;
    if (!isSkeleteonReady()) return;
    // Sets the animation even while a new skin is loading, since the current model may stay and must then play it.
    ForEachAnimControl(false,
                       [=](ActorAnimControl& each) { each.SetAnimationState(animationID, leave, speed, forceChange); });
}
void ActorModelBuilder::SetSpeed(float speed, bool updateAnimator) {
    m_AnimationSpeed = speed;
    ForEachAnimControlWithResting([=](ActorAnimControl& each) { each.SetSpeed(speed, updateAnimator); });
}
void ActorModelBuilder::RunAnimatorWithName(const std::string& state, int layer, bool reset) {
    if (reset) {
        m_AnimationID = 0;
        m_AnimationSpeed = 1;
        m_AnimationLeaves = false;
    }
    ForEachAnimControl([&](ActorAnimControl& each) {
        if (reset) each.ResetAnimatorParameters();
        each.RunAnimatorWithName(state, layer);
    });
}

void ActorModelBuilder::SetAnimatorPose(int poseID) {
    if (!isSkeleteonReady()) return;
    owner().SetPosHeightOffset(modelPoseMgr.heightOffset());
    ForEachAnimControl(false, [poseID](ActorAnimControl& each) { each.SetAnimationPose(poseID); });
}
void ActorModelBuilder::SetAnimatorHighestPriorityPose(bool trigger) {
    SetAnimatorPose(modelPoseMgr.currentPoseID());
    if (trigger) ForEachAnimControl([](ActorAnimControl& each) { each.SetTrigger(); });
}
bool ActorModelBuilder::PushAnimatorPose(int priority, int pose, const PoseHeightOffset& heightOffset, bool trigger) {
    const PoseHeightOffset before = modelPoseMgr.heightOffset();
    const bool isOther = modelPoseMgr.PushPose(priority, pose, heightOffset);
    if (isOther || modelPoseMgr.heightOffset() != before) SetAnimatorHighestPriorityPose(isOther && trigger);
    return isOther;
}
bool ActorModelBuilder::PopAnimatorPose(int priority, bool trigger) {
    const PoseHeightOffset before = modelPoseMgr.heightOffset();
    const bool isOther = modelPoseMgr.PopPose(priority);
    if (isOther || modelPoseMgr.heightOffset() != before) SetAnimatorHighestPriorityPose(isOther && trigger);
    return isOther;
}
void ActorModelBuilder::SetTrigger(int hash) {
    if (hash != 0 && isMainSlotVaild())
        m_MainSlot->ForEachAnimControl([hash](ActorAnimControl& each) { each.SetTrigger(hash); });
}

// ---- lifecycle

void ActorModelBuilder::OnDestroy() {
    SetCallbacks(nullptr, nullptr);
    for (auto& [key, slot] : m_Attachments) slot->OnDestroy();
    m_Attachments.Clear();
    m_AttachmentLoadQueue.clear();
    m_MainAsset = nullptr;
    if (const std::shared_ptr<AttachmentSlot> body = std::exchange(m_MainSlot, nullptr)) body->OnDestroy();
}

void ActorModelBuilder::OnRecycle() {
    const SlotCallback body = onMainAssetLoad, part = onAttachmentLoad;
    modelPoseMgr.Reset();  // must come first: the poses that end with the models would otherwise notify their listeners
    OnDestroy();
    SetCallbacks(body, part);
    toLoadBodyID = m_BodyID = 0;
    m_AnimationID = 0;
    m_AnimationSpeed = 1;
    m_AnimationLeaves = false;
    clockID.clear();
    m_KindsNotWorn.clear();
    m_TakenOff.clear();
    m_HP_Config.reset();  // the next life may have other parent objects
    AttachmentSlot::EndEffectsBelow(*transform);
    TransformUtil::DestroyAllChildren(transform.get());
}

}  // namespace client
