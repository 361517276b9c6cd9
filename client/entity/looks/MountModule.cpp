/*
 * Carries a creature's ride state and mount attribute over to its actor. A wish to mount waits in
 * the LoadModule, which later calls MountInternal; dismounting skips that queue and takes effect
 * at once. When the actor reports the result, the two callbacks start the fade, adjust the shadow
 * and fill or clear the list of seats. OnUpdate then moves the passengers' nodes to these seats
 * and also makes up for a mount that was postponed on a train.
 */
#include "client/entity/looks/MountModule.h"

#include "client/actor/animation/AppearAnimationBase.h"
#include "client/actor/model/Actor.h"
#include "client/actor/model/ModelPoseManager.h"
#include "client/actor/slots/AttachmentSlot.h"
#include "client/common/components/TransformHook.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/groundevents/SoundPlayer.h"
#include "client/entity/looks/LoadModule.h"
#include "client/entity/stateeffects/StateEffectManager.h"
#include "client/tables/ActorTables.h"
#include "client/tables/SharedTable.h"

namespace client {

Actor* MountModule::mountActor() const {
    return m_Creature.hasActor() ? m_Creature.actor()->mountActor() : nullptr;
}

// ---- mounting and dismounting

void MountModule::OnStateChangeCheckMount(int newValue, int oldValue) {
    // The XOR leaves the bits that differ, so a change of other state bits doesn't touch the
    // mount.
    if (!((newValue ^ oldValue) & eEntityState::esStateRide)) return;
    if (newValue & eEntityState::esStateRide)
        MountByAttribute(0);
    else
        UnMount(true);
}

void MountModule::MountByAttribute(int oldValue) {
    const int id = m_Creature.GetAttrInt(actor_def::P_MOUNT);
    if (id == 0) return UnMount(true);
    // A change from one mount to another dismounts first. This must come before Mount, because
    // UnMount also deletes the queued request and would cancel the new one. The state change above
    // passes 0 and so skips this step.
    if (oldValue != 0) UnMount(false);
    Mount(id);
}
void MountModule::Mount(int id) {
    if (id < 1) return UnMount(true);
    if (m_Creature.IsMounting()) MountWhenSeen(id);
}
// A dead creature doesn't mount. It mounts when it is revived.
void MountModule::MountWhenSeen(int id) {
    if (m_Creature.IsDead()) return;
    m_Creature.loadModule()->AddLoadRequest(LoadModuleFunctionType::loadMount, 0, id);
}
void MountModule::UnMount(bool isRestoreWeanpon) {
    LoadModule* waiting = m_Creature.FindModule<LoadModule>();
    if (!waiting) return;
    // Without this, a mount that is still queued would appear after the creature has dismounted.
    waiting->RemoveLoadRequest(LoadModuleFunctionType::loadMount);
    UnMountInternal(isRestoreWeanpon);
}

// While the creature is on a train, the train carries it, and mounting is postponed.
void MountModule::MountInternal(int id) {
    // Also clears an earlier postponed id. With id 2001 on a train, 2001 is stored and the actor
    // isn't called; after the train, OnUpdate calls this method again, which stores 0 and mounts.
    waitsForTrain_ = m_Creature.isOnTrain() ? id : 0;
    if (m_Creature.hasActor() && !waitsForTrain_) m_Creature.actor()->Mount(id, true);
}
void MountModule::UnMountInternal(bool) {
    // Forgets a postponed mount, which OnUpdate would otherwise load when the creature leaves the
    // train.
    waitsForTrain_ = 0;
    if (m_Creature.hasActor()) m_Creature.actor()->UnMount();
}

void MountModule::MountActorLoadMainAsset(int id, bool unMountOldFirst) {
    if (m_Creature.hasActor()) m_Creature.actor()->MountActorLoadMainAsset(id, unMountOldFirst);
}
void MountModule::MountActorLoadAttachment(int partID, int id) {
    if (m_Creature.hasActor()) m_Creature.actor()->MountActorLoadAttachment(eBodyParts(partID), id);
}
void MountModule::PlayMountAnimation() {
    if (m_Creature.hasActor()) m_Creature.actor()->PlayMountAnimation();
}

// ---- effects of mounting

// A mount is hidden together with its rider, whatever hides the rider, and also while the rider is in stealth.
static bool IsHiddenWith(const Creature& rider) {
    return rider.m_StealthShowType == StealthShowType::eTransparent || rider.IsModelHiddenBy(~0);
}

void MountModule::OnMountCallback(AttachmentSlot& slot) {
    // If the rider is drawn transparent, the mount must be, too: now, and again when its fade-in has ended.
    const auto seeThrough = [this] {
        if (StateEffectManager* effects = m_Creature.FindModule<StateEffectManager>()) effects->OnModelChanged();
    };
    seeThrough();
    // The result can be ignored here: if no fade is played, the call above has already done the
    // work.
    PlayMountEffect(true, seeThrough);
    m_Creature.SetMountShadowScale(s_DefaultShadowScale);
    if (m_Creature.hasActor()) m_Creature.actor()->isCtrModelRootRotation = true;
    FindMountSeat(slot.GetConfigID());
    Actor* mount = mountActor();
    if (!mount) return;
    // plays the sounds of the mount's steps
    if (engine::SceneObject* body = mount->mainAsset()) body->GetOrAddComponent<SoundPlayer>();
    // The rider's actor needs no further check, because mountActor() returns null without it.
    m_Creature.actor()->ApplyMountAnimation(*mount);
    if (IsHiddenWith(m_Creature)) MountRootUnVisible();
}

void MountModule::OnUnMountCallback() {
    if (m_Creature.hasActor()) m_Creature.actor()->isCtrModelRootRotation = false;
    // The mount stays visible until its fade-out ends. If there is no fade, the callback is never
    // called, so the mount is hidden right away.
    if (!PlayMountEffect(false, [this] { MountRootUnVisible(); })) MountRootUnVisible();
    // Stops OnUpdate from moving passengers to the mount that was left. Their own nodes stay in
    // m_TempSeatList for the next ride.
    m_MountSeatList.clear();
    m_Creature.SetMountShadowScale(0);
}

// If this returns false, `finished` is dropped without being called, and the caller must do that
// work itself. A mount that appears just fades in, while one that disappears also gets a move
// animation.
bool MountModule::PlayMountEffect(bool appears, std::function<void()> finished) {
    Actor* mount = mountActor();
    if (!mount || !mount->IsBodyReady() || !EntityDefines::IsEntitySupportMountAnimation(m_Creature.entityType()))
        return false;
    auto* appear = mount->GetAppearComponent<MountAnimation>();
    if (!appear) return false;
    using enum AppearAnimationType;
    appear->PlayAnimation({.fade = appears ? APPEAR : DISAPPEAR,
                           .material = MaterialAnimationType::Fade,
                           .move = appears ? NONE : DISAPPEAR,
                           .moveParent = m_Creature.transform().parent()},
                          *mount, std::move(finished));
    return true;
}
void MountModule::ShowMount(bool show) {
    Actor* mount = mountActor();
    if (!mount) return;
    mount->SetVisible(show && !IsHiddenWith(m_Creature) && m_Creature.actor()->hasActiveMountActor());
    // A mount that is shown sets the height offset of its own pose. This restores the one of the rider's pose.
    m_Creature.SetPosHeightOffset(m_Creature.actor()->poseHeightOffset());
}
void MountModule::MountRootUnVisible() {
    if (Actor* mount = mountActor()) mount->SetVisible(false);
}

// ---- seats for passengers

void MountModule::FindMountSeat(int modelid) {
    const multimountconfig* row = FindRow<multimountconfig>(modelid);
    const Actor* mount = mountActor();
    if (!row || !mount) return;
    // The passengers' nodes belong to the creature and not to the mount, so they are collected
    // once and kept until ClearMountSeat.
    if (m_TempSeatList.empty())
        for (TransformHook* hook : m_Creature.sceneObject().GetComponentsInChildren<TransformHook>(true))
            m_TempSeatList.push_back(&hook->transform());
    m_MountSeatList.clear();
    // A seat whose node is missing is still added, as null. Otherwise the later seats would move
    // up and passengers would sit in the wrong places.
    for (size_t i = 0; i < row->SeatPoints.size(); ++i)
        m_MountSeatList.push_back(mount->GetAttachmentPoint(row->SeatPoints[i], true));
}
void MountModule::OnRecycle() {
    waitsForTrain_ = 0;
    ClearMountSeat();
}
void MountModule::ClearMountSeat() {
    m_MountSeatList.clear();
    m_TempSeatList.clear();
}

void MountModule::OnUpdate() {
    if (waitsForTrain_ && !m_Creature.isOnTrain()) MountInternal(waitsForTrain_);
    // Node i belongs to seat i, and the shorter list sets the limit: with two nodes and three
    // seats, the third seat stays empty.
    for (size_t i = 0; i < m_TempSeatList.size() && i < m_MountSeatList.size(); ++i) {
        if (!m_TempSeatList[i] || !m_MountSeatList[i]) continue;
        m_TempSeatList[i]->SetPosition(m_MountSeatList[i]->position());
        m_TempSeatList[i]->SetRotation(m_MountSeatList[i]->rotation());
    }
}

}  // namespace client
