// Riding: a second actor on the same object is the mount, and the rider's model follows its seat.
#include "client/actor/animation/ActorAnimationID.h"
#include "client/actor/animation/ActorStateMachineControllerBase.h"
#include "client/actor/animation/AppearAnimationBase.h"
#include "client/actor/model/Actor.h"
#include "client/actor/model/ActorModelBuilder.h"
#include "client/tables/CommonTables.h"
#include "engine/core/Log.h"

namespace client {

void Actor::Mount(int id, bool playMountAction) {
    mountID = id;
    m_ShowMountAction = playMountAction;
    if (id == 0) return UnMount_Impl();
    if (!m_MountActor) {
        m_MountActor = &sceneObject().AddComponent<Actor>();
        ListenToMount();
    }
    if (m_Owner) m_MountActor->SetOwner(*m_Owner);
    m_MountActor->InitializeRendererLayer(m_RuntimeRendererLayer);
    m_MountActor->EnableShadow(m_CastProjectShadow && !m_HidesShadow, m_RecvProjectShadow);
    if (m_Owner && m_Owner->OnMountActorLoadMount(id, m_LoadedMountID)) return;
    if (id != m_LoadedMountID) return MountActorLoadMainAsset(id, true);
    if (m_MountActor->IsBodyReady()) PlayMountAnimation();
}
void Actor::UnMount() {
    mountID = 0;
    UnMount_Impl();
}

void Actor::ListenToMount() {
    if (!m_MountActor) return;
    m_MountActor->SetBodyLoadCallback(
        [this](AttachmentSlot&, bool) {
            if (mountID != 0)
                PlayMountAnimation();
            else
                m_MountActor->SetSelfVisible(false);  // the rider has dismounted in the meantime
            // loading the mount has changed the height offset; this restores the one of the rider's pose
            SetAnimatorHighestPriorityPose(false);
        },
        nullptr);
}

void Actor::MountActorLoadMainAsset(int id, bool unMountOldFirst) {
    if (!m_MountActor) return;
    if (unMountOldFirst) UnMount_Impl();
    m_MountActor->SetToLoadBodyID(id);
    m_LoadedMountID = id;
    m_MountActor->LoadMainAsset(id);
}
void Actor::MountActorLoadAttachment(eBodyParts part, int id) {
    if (m_MountActor) m_MountActor->LoadAttachment(part, id);
}

// Puts the rider onto the seat. The animation isn't changed here: the owner does that in `mountCallBack`, by calling
// ApplyMountAnimation.
void Actor::PlayMountAnimation() {
    if (m_MountActor) MountActor(*m_MountActor);
}

void Actor::MountActor(Actor& mount) {
    const AttachmentSlot* body = mount.m_ModelBuilder->mainSlot();
    if (!body || body->HasError()) return;  // can't ride a mount whose model couldn't be loaded
    const commonconfig* common = FindRow<commonconfig>(0);
    Transform* seat;
    if (!mount.GetAttachmentPoint(common ? common->HP_MOUNT : "", seat, true))
        return LogError("{}: Not Exit HP_MOUNT!,mountId:{}", mount.name(), mountID);
    m_MountHP = seat;
    if (m_ActiveMountActor) return;
    m_ActiveMountActor = &mount;
    mount.SetSelfVisible(true);
    if (mainAsset())  // if the rider is still walking into view, it is moved to the end of that walk at once
        for (AppearAnimationBase* walk : mainAsset()->GetComponents<AppearAnimationBase>()) walk->EndMove();
    m_BeforeMountLocalPostion = modelRoot().localPosition();
    m_BeforeMountLocalRotation = modelRoot().localRotation();
    if (const auto call = mountCallBack) call(*mount.m_ModelBuilder->mainSlot(), true);
}

void Actor::FollowSeat() {
    if (!m_ActiveMountActor || !m_MountHP) return;
    modelRoot().SetPosition(m_MountHP->position());
    if (isCtrModelRootRotation) modelRoot().SetRotation(m_MountHP->rotation());
}

void Actor::ApplyMountAnimation(Actor& mount) {
    const PoseConfig& pose = mount.currentPoseConfig();
    m_MountPosePriority = pose.priority;
    const bool isOtherPose = m_ModelBuilder->modelPoseMgr.PushPose(pose.priority, pose.poseID, pose.poseHeightOffset);
    const bool walks = (m_Owner && m_Owner->StateIsMoving()) || ModelAniamtionID() == ActorAnimationID::walk;
    const int animation = walks ? ActorAnimationID::walk : ActorAnimationID::stand;
    const float speed = GetSpeed();
    SetAnimator(animation, false);
    mount.RunAnimator(animation, false, speed);
    SetAnimatorHighestPriorityPose(isOtherPose);  // the height offset may differ even if the pose is the same
    if (std::exchange(m_ShowMountAction, false))
        m_ModelBuilder->SetTrigger(ActorStateMachineControllerBase::mountUpHash);
    mount.SetSelfVisible(!m_Owner || m_Owner->IsVisible());
}

void Actor::UnMount_Impl() {
    m_MountHP = nullptr;
    if (!m_MountActor) return;
    if (!std::exchange(m_ActiveMountActor, nullptr)) {
        const auto* leaving =
            m_MountActor->mainAsset() ? m_MountActor->mainAsset()->GetComponent<MountAnimation>() : nullptr;
        // A mount with a MountAnimation hides itself at the end of that animation.
        if (!leaving || !leaving->enabled()) m_MountActor->SetSelfVisible(false);
        return;
    }
    SetAnimatorHighestPriorityPose(m_ModelBuilder->modelPoseMgr.PopPose(std::exchange(m_MountPosePriority, 0)));
    modelRoot().SetLocalPosition(m_BeforeMountLocalPostion);
    modelRoot().SetLocalRotation(m_BeforeMountLocalRotation);
    if (const auto call = unMountCallBack)
        call();
    else
        m_MountActor->SetSelfVisible(false);
}

bool Actor::GetMountAttachmentPoint(const std::string& key, Transform*& node, bool) const {
    node = nullptr;
    return m_ActiveMountActor && m_ActiveMountActor->GetAttachmentPoint(key, node, false);
}

void Actor::RecycleMountActor() {
    m_ActiveMountActor = nullptr;
    m_MountHP = nullptr;
    m_ShowMountAction = false;
    mountID = m_LoadedMountID = m_MountPosePriority = 0;
    if (!m_MountActor) return;
    m_MountActor->SetBodyLoadCallback(nullptr, nullptr);
    m_MountActor->RecycleSelf();
}

}  // namespace client
