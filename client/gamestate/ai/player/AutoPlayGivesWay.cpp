// What the player does by hand goes before what auto-play wants: the skill that he presses is cast next, the stick
// leads him.
#include "client/action/skill/SkillUsage.h"
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/gamestate/ai/player/AutoPlayStates.h"

namespace client {

std::shared_ptr<SkillUsage> AIStatePlayerBase::Scheduled() const {
    std::shared_ptr<SkillUsage> asked = m_Player->ScheduledSkill();
    return asked && asked->IsUsable() ? asked : nullptr;
}

bool AIStatePlayerBase::IsOverridden() const {
    return Scheduled() || (m_Player->mAIUseAttackOnly && m_Player->FindUsableAttack());
}

bool AIStatePlayerBase::OverrideUsableSkill() {
    if (const std::shared_ptr<SkillUsage> asked = Scheduled()) {
        m_Player->SetUsableSkill(asked);
        m_Player->ScheduleSkill(0);
        return true;
    }
    const std::shared_ptr<SkillUsage> attack = m_Player->mAIUseAttackOnly ? m_Player->FindUsableAttack() : nullptr;
    if (attack) m_Player->SetUsableAttack(attack);
    return attack != nullptr;
}

// He casts from where he is led.
bool AIStateHookSeekAndChase::IsJoyStickMoving() {
    if (!PlayerAvatarControl::IsJoyMove()) return false;
    ChangeState(AIDefines::state_harm, {AIDefines::state_end});
    return true;
}

}  // namespace client
