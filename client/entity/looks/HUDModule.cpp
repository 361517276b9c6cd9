#include "client/entity/looks/HUDModule.h"

#include "client/entity/creature/Creature.h"
#include "client/entity/creature/EntityRecord.h"
#include "client/hud/HUDDisplays.h"
#include "engine/core/Time.h"

namespace client {

IHUDComponent* HUDModule::CreateHUD() {
    if (m_HudHP || !m_Owner.EntityAttr()) return display();
    const HUDTypeID type = RecordOf(m_Owner).hud_type() == 1 ? HUDTypeID::Type3D : HUDTypeID::Type2D;
    m_HudHP = HUDDisplays::Link(type, *this, m_Owner.m_HUDPrefabIndex);
    if (m_HudHP) m_Owner.RefreshHUDCondition();
    return display();
}

// It is forgotten first: what it does at its end can't reach it through the creature any more.
void HUDModule::Unlink() {
    const Ref<IHUDComponent> last = std::exchange(m_HudHP, nullptr);
    if (last) last->UnlinkActor();
}

void HUDModule::OnRecycle() {
    CoolChatDialogue();
    Unlink();
}

// ---- what it says

bool HUDModule::IsChatDialogueCool() const {
    return Time::exactTime() < m_ChatDialogueCoolEnd;
}
void HUDModule::SetChatDialogueCoolTime(float t) {
    m_ChatDialogueCoolEnd = Time::exactTime() + double(t);
}

// ---- whom the display follows

Vec3 HUDModule::BillBoardPosition() const {
    return m_Owner.BillBoardPosition();
}
float HUDModule::distance2CameraSQ() const {
    return m_Owner.distance2CameraSQ;
}
float HUDModule::distance2PlayerSQ() const {
    return m_Owner.distance2PlayerSQ;
}
int HUDModule::effectQualityLevel() const {
    return m_Owner.effectQualityLevel();
}

}  // namespace client
