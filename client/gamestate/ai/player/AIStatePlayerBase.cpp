/*
 * Gives the player's machines a common way to let input override the chosen skill. IsOverridden
 * only looks, while OverrideUsableSkill takes the request over and changes the player's skills.
 */
#include "client/gamestate/ai/player/AIStatePlayerBase.h"

#include "client/entity/ai/AIStateManagerGroup.h"
#include "client/entity/skills/CreatureSkills.h"
#include "client/entity/skills/SkillUsage.h"
#include "client/gamestate/ai/player/AutoPlayStates.h"

namespace client {

void AIPlayerStateManager::StopAI(bool external) {
    // The flag belongs to the player, so stopping a machine that isn't the current one must leave
    // it alone.
    if (m_Owner && m_Owner->currentAIManager() == this)
        static_cast<PlayerAvatar*>(m_Creature)->mAIUseAttackOnly = false;
    AIStateManager::StopAI(external);
}

void AIStatePlayerBase::SetOwner(AIStateManager& manager, const std::string& name) {
    AIState::SetOwner(manager, name);
    // Null for any other creature. The methods below use it unchecked, so these states fit only a
    // player's machine.
    m_Player = dynamic_cast<PlayerAvatar*>(m_Creature);
}

// After false the state has already been left, so the caller should return at once.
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

// ---- the user's input takes precedence over auto-play: a skill that is pressed is cast next

std::shared_ptr<SkillUsage> AIStatePlayerBase::Scheduled() const {
    std::shared_ptr<SkillUsage> asked = m_Player->skills().ScheduledSkill();
    // A pressed skill that isn't usable yet is passed over but stays scheduled.
    return asked && asked->IsUsable() ? asked : nullptr;
}

bool AIStatePlayerBase::IsOverridden() const {
    return Scheduled() || (m_Player->mAIUseAttackOnly && m_Player->skills().FindUsableAttack());
}

bool AIStatePlayerBase::OverrideUsableSkill() {
    if (const std::shared_ptr<SkillUsage> asked = Scheduled()) {
        m_Player->skills().SetUsableSkill(asked);
        // Withdraws the request, which would otherwise override the next choice too.
        m_Player->skills().ScheduleSkill(0);
        return true;
    }
    const std::shared_ptr<SkillUsage> attack =
        m_Player->mAIUseAttackOnly ? m_Player->skills().FindUsableAttack() : nullptr;
    // Without a usable attack the chosen skill stays as it is.
    if (attack) m_Player->skills().SetUsableAttack(attack);
    return attack != nullptr;
}

}  // namespace client
