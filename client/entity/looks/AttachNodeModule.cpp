#include "client/entity/looks/AttachNodeModule.h"

#include "client/actor/model/Actor.h"
#include "client/actor/model/ModelPoseManager.h"
#include "client/common/components/TransformSync.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityDefines.h"

namespace client {

AttachNodeModule::AttachNodeModule(Creature& owner)
    : m_Owner(owner),
      m_HP_TAG_CAMERA_FOLLOW_Node(owner.transform().Find(EntityDefines::HP_TAG_CAMERA_FOLLOW)),
      m_AttachNodeModuleBehavior(owner.GetComponent<AttachNodeModuleBehavior>()) {
    AddAttachNode(EntityDefines::HP_TAG_CAMERA_FOLLOW, m_HP_TAG_CAMERA_FOLLOW_Node.get());
    if (m_AttachNodeModuleBehavior) m_AttachNodeModuleBehavior->OnCreate(*this);
}

void AttachNodeModule::OnRecycle() {
    m_BillBoardNode = m_FloatingTextNode = nullptr;
    billBoardOffset = {};
    cameraOffset.End();
    // Destroys the node that the camera follows. Otherwise the camera would follow the next creature that reuses this
    // object.
    if (m_CameraFollowTarget) DestroyImmediate(m_CameraFollowTarget->sceneObject());
    m_StandOffset.reset();
    for (int handle : std::exchange(m_AttachedRuntimeEffects, {}))
        if (EffectObjectBase* effect = EffectSystemLocator::effectManager->FindEffect(handle))
            effect->RequestSleep(true);
    if (m_AttachNodeModuleBehavior) m_AttachNodeModuleBehavior->OnRecycle();
}

// ---- positions on the model

Transform* AttachNodeModule::NodeOnModel(const char* name) const {
    return m_Owner.hasActor() ? m_Owner.actor()->GetAttachmentPoint(name, false) : nullptr;
}
Vec3 AttachNodeModule::FloatingTextPosition() const {
    return m_FloatingTextNode ? m_FloatingTextNode->position() + billBoardOffset : m_Owner.GetHitMassCenter();
}
bool AttachNodeModule::FindNode(const std::string& name, Transform*& node) const {
    auto found = m_AttachNodes.find(name);
    node = found == m_AttachNodes.end() ? nullptr : found->second.get();
    return node != nullptr;
}

void AttachNodeModule::OnSkeletonChanged() {
    m_StandOffset.reset();
    cameraOffset.End();  // the animation clip that moved the camera belonged to the old model
    if (m_Owner.hasActor()) SetPosHeightOffset(m_Owner.actor()->poseHeightOffset());
    m_BillBoardNode = NodeOnModel(EntityDefines::HP_TAG_BILLBOARD);
    m_FloatingTextNode = NodeOnModel(EntityDefines::HP_FLOATING_TEXT);
    ReTargetCameraLookTarget();
    if (m_AttachNodeModuleBehavior) m_AttachNodeModuleBehavior->Retarget(m_Owner);
}

// ---- the camera

void AttachNodeModule::FollowWithCamera(Transform* node) {
    m_CameraFollowTarget->m_Source = node;
    m_CameraFollowTarget->SetEnabled(node != nullptr);
}
void AttachNodeModule::ReTargetCameraLookTarget() {
    if (m_CameraFollowTarget) SetCameraLookTarget(EntityDefines::HP_TAG_CAMERA_FOLLOW);
}
void AttachNodeModule::SetCameraLookTarget(const std::string& HP_Name) {
    if (!m_CameraFollowTarget) return;
    Transform* node = nullptr;
    if (!HP_Name.empty() && m_Owner.FindBone(HP_Name, node, true, false))
        FollowWithCamera(node);
    else
        ResetCameraTargetToDefault();
}
Transform* AttachNodeModule::cameraFollowTarget() {
    if (!m_CameraFollowTarget) {
        SceneObject& made = SceneObject::Create("[Runtime]CameraFollowTarget", &m_Owner.transform());
        m_CameraFollowTarget = &made.AddComponent<TransformSync>();
        m_CameraFollowTarget->syncRotation = false;
        ReTargetCameraLookTarget();
    }
    return &m_CameraFollowTarget->transform();
}

// ---- effects at the creature's feet

void AttachNodeModule::AddRuntimeEffectHandle(int handle) {
    if (std::find(m_AttachedRuntimeEffects.begin(), m_AttachedRuntimeEffects.end(), handle) !=
        m_AttachedRuntimeEffects.end())
        return;
    if (m_AttachedRuntimeEffects.size() >= size_t(EffectSystemLocator::MaxAttachedEffectLifeCheck))
        TrimAttachedRuntimeEffects();
    m_AttachedRuntimeEffects.push_back(handle);
}
void AttachNodeModule::TrimAttachedRuntimeEffects() {
    std::erase_if(m_AttachedRuntimeEffects,
                  [](int handle) { return !EffectSystemLocator::effectManager->FindEffect(handle); });
}

// ---- nodes that follow bones

void AttachNodeModuleBehavior::OnCreate(AttachNodeModule& module) {
    for (TransformWorldPositionSyncData& each : m_TransformWorldPositionSyncData)
        if (each.m_Target) module.AddAttachNode(each.m_Target->name(), each.m_Target.get());
}
void AttachNodeModuleBehavior::Retarget(Creature& creature) {
    for (TransformWorldPositionSyncData& each : m_TransformWorldPositionSyncData) {
        Transform* bone = nullptr;
        if (creature.FindBone(each.m_SourceName, bone, true, false))
            each.SetSource(*bone);
        else
            each.ClearSource();
    }
}
void AttachNodeModuleBehavior::SetPoseFootHeight(float height) {
    for (TransformWorldPositionSyncData& each : m_TransformWorldPositionSyncData) each.SetPoseFootHeight(height);
}
void AttachNodeModuleBehavior::OnRecycle() {
    for (TransformWorldPositionSyncData& each : m_TransformWorldPositionSyncData) each.ClearSource();
}
void AttachNodeModuleBehavior::LateUpdate() {
    for (TransformWorldPositionSyncData& each : m_TransformWorldPositionSyncData) each.OnLateUpdate();
}

}  // namespace client
