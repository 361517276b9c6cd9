#include "client/entity/looks/MountModule.h"

#include "client/actor/animation/AppearAnimationBase.h"
#include "client/actor/model/Actor.h"
#include "client/actor/slots/AttachmentSlot.h"
#include "client/common/components/TransformHook.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/groundevents/SoundPlayer.h"
#include "client/tables/ActorTables.h"
#include "client/tables/SharedTable.h"

namespace client {

void MountModule::OnMountCallback(AttachmentSlot& slot) {
    PlayMountEffect(true, nullptr);
    m_Creature.SetMountShadowScale(s_DefaultShadowScale);
    m_Creature.CheckMountHpCtrRotation(true);
    FindMountSeat(slot.GetConfigID());
    if (!m_Creature.IsVisible()) MountRootUnVisible();
    Actor* mount = m_Creature.hasActor() ? m_Creature.actor()->mountActor() : nullptr;
    if (!mount) return;
    if (engine::SceneObject* body = mount->mainAsset()) body->GetOrAddComponent<SoundPlayer>();  // for its hooves
    m_Creature.actor()->ApplyMountAnimation(*mount);
}

void MountModule::OnUnMountCallback() {
    m_Creature.CheckMountHpCtrRotation(false);
    if (!PlayMountEffect(false, [this] { MountRootUnVisible(); })) MountRootUnVisible();
    m_MountSeatList.clear();
    m_Creature.SetMountShadowScale(0);
}

bool MountModule::PlayMountEffect(bool appears, std::function<void()> finished) {
    Actor* mount = m_Creature.hasActor() ? m_Creature.actor()->mountActor() : nullptr;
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
void MountModule::MountRootUnVisible() {
    if (Actor* mount = m_Creature.hasActor() ? m_Creature.actor()->mountActor() : nullptr) mount->SetVisible(false);
}

void MountModule::FindMountSeat(int modelid) {
    const multimountconfig* row = FindRow<multimountconfig>(modelid);
    const Actor* mount = m_Creature.hasActor() ? m_Creature.actor()->mountActor() : nullptr;
    if (!row || !mount) return;
    if (m_TempSeatList.empty())
        for (TransformHook* hook : m_Creature.sceneObject().GetComponentsInChildren<TransformHook>(true))
            m_TempSeatList.push_back(&hook->transform());
    m_MountSeatList.clear();
    for (size_t i = 0; i < row->SeatPoints.size(); ++i)
        m_MountSeatList.push_back(mount->GetAttachmentPoint(row->SeatPoints[i], true));
}
void MountModule::ClearMountSeat() {
    m_MountSeatList.clear();
    m_TempSeatList.clear();
}

void MountModule::OnUpdate() {
    for (size_t i = 0; i < m_TempSeatList.size() && i < m_MountSeatList.size(); ++i) {
        if (!m_TempSeatList[i] || !m_MountSeatList[i]) continue;
        m_TempSeatList[i]->SetPosition(m_MountSeatList[i]->position());
        m_TempSeatList[i]->SetRotation(m_MountSeatList[i]->rotation());
    }
}

}  // namespace client
