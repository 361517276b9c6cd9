#include "client/gamestate/ai/player/AIStatePlayerBase.h"

#include "client/entity/ai/AIStateManagerGroup.h"

namespace client {

void AIPlayerStateManager::StopAI(bool external) {
    if (m_Owner && m_Owner->currentAIManager() == this)
        static_cast<PlayerAvatar*>(m_Creature)->mAIUseAttackOnly = false;
    AIStateManager::StopAI(external);
}

void AIStatePlayerBase::SetOwner(AIStateManager& manager, const std::string& name) {
    AIState::SetOwner(manager, name);
    m_Player = dynamic_cast<PlayerAvatar*>(m_Creature);
}

bool AIStatePlayerBase::HasAttackableTarget() {
    const Creature* target = m_Player->CurrentTarget();
    if (target && m_Player->IsAttackable(*target)) return true;
    if (target) m_Player->SetCurrentTarget(nullptr, true);
    ErrorLeaveState();
    return false;
}

void AIStatePlayerBase::StopWalking(bool restoreIdle) {
    if (m_Player->IsWalking()) m_Player->StopMove(restoreIdle, true);
}

}  // namespace client
