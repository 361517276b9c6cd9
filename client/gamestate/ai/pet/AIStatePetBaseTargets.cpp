// Which enemy a pet fights: the one that its owner fights, the owner's selected target, or any enemy nearby. The player
// chooses between them by an option.
#include "client/entity/world/IEntityWorld.h"
#include "client/gamestate/ai/pet/AIStatePetBase.h"

namespace client {

bool AIStatePetBase::AwareEnemyInRange() {
    const PlayerAvatar* owner = Owner();
    if (!owner) return false;
    const int option = m_FSM->GetAIOption(AIDefines::option_aggressive);
    if (option == 0) return TakeAttacked(*owner);
    if (option == 2) return owner->RunningSkillCommand() && TakeAttacked(*owner);
    const Creature* selected = owner->CurrentTarget();
    if (!selected) return option != 1 && TakeAnyInRange();
    return TakeSelected(*selected);
}

// Makes the creature that the owner fights the pet's target, if the pet may attack it. Returns whether the owner fights
// a creature at all.
bool AIStatePetBase::TakeAttacked(const PlayerAvatar& owner) {
    Creature* attacked = nullptr;
    if (!owner.IsNetworkStateBattle() || owner.lastAttackedTargetHandle == 0 || !m_Creature->entityWorld() ||
        !m_Creature->entityWorld()->FindEntity(owner.lastAttackedTargetHandle, attacked))
        return false;
    if (m_Creature->IsAttackable(*attacked)) m_Creature->SetCurrentTarget(attacked, true);
    return true;
}
bool AIStatePetBase::TakeSelected(const Creature& target) {
    if (m_Creature->IsAttackable(target) && m_Creature->Distance2D(target) < m_FSM->AverageAwareRange)
        m_Creature->SetCurrentTargetPtr(target.creaturePtr(), true);
    return true;
}
bool AIStatePetBase::TakeAnyInRange() {
    CollectEnemies(m_Creature->GetPosition3D(), m_FSM->AverageAwareRange, CollideSort::None);
    if (m_Targets.empty()) return false;
    m_FSM->GetPreferedTarget(m_Targets);
    m_Creature->SetCurrentTarget(m_Targets.front().entity, true);
    return true;
}

}  // namespace client
