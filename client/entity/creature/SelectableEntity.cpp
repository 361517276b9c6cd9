#include "client/entity/creature/SelectableEntity.h"

#include "client/entity/creature/Creature.h"
#include "client/entity/creature/TellGlobally.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/world/EntityManager.h"
#include "engine/core/Time.h"

namespace client::EntitySystem {

bool SelectableEntity::IsSelectable() const {
    return m_IsSelectable == eIsSelectable::eAll && Time::exactUnscaledTime() > m_SelectableNextTimeCD;
}

void SelectableEntity::SetSelectable(uint32_t condition, bool value, bool checkSelectable) {
    const uint32_t before = m_IsSelectable;
    m_IsSelectable = value ? before | condition : before & ~condition;
    if (m_IsSelectable != before && checkSelectable && !IsSelectable())
        TellGlobally(GlobalEventType::EVT_ENTITY_UNSELECTABLE, {this});
}

void SelectableEntity::TemporaryDisableSelection(float delay) {
    m_SelectableNextTimeCD = Time::exactUnscaledTime() + double(delay);
}
void SelectableEntity::ResetSetSelectable() {
    m_IsSelectable = eIsSelectable::eAll;
    m_SelectableNextTimeCD = 0;
}

void SelectableEntity::DeselectFromPlayerTarget() {
    Creature* player = EntityManager::MainPlayer();
    if (player && player->CurrentTarget() == this) player->SetCurrentTarget(nullptr, true);
    PlayerAvatar* avatar = PlayerAvatar::Instance();
    if (avatar && avatar->GetPreferredTarget() == this) avatar->SetPreferredTarget(nullptr);
}

void SelectableEntity::OnSelected() {
    ShowSelected(true);
}
void SelectableEntity::OnDeselected() {
    ShowSelected(false);
}

}  // namespace client::EntitySystem
