// When a pet heals, and whom.
#include "client/action/skill/SkillModel.h"
#include "client/entity/ai/AITeam.h"
#include "client/gamestate/ai/pet/AIPetStateManager.h"
#include "client/gamestate/ai/pet/AIStatePetBase.h"
#include "client/gamestate/ai/pet/PetCombatStates.h"
#include "client/tables/EntityTables.h"

namespace client {

// Looks for a wounded teammate once per interval and sends the pet to him. The interval is in
// milliseconds and the timer in seconds: 2000 means that 2 seconds must have passed.
bool AIPetStateManager::HealThinking() {
    const pet_common_config* common = AIStatePetBase::Common();
    if (!common || _mHealTimePassed < float(common->heal_hp_interval) * EntityDefines::MSEC_TO_SEC) return false;
    // Reset before the search, so a search that finds nobody also waits a full interval before the
    // next.
    _mHealTimePassed = 0;
    if (!m_Creature->GetUsableSkillByTags(SkillModel::s_AIHealTags, false, true)) return false;
    const AITeam* team = AITeam::GetTeam(m_Creature->m_AIGroupID);
    Creature* wounded = team ? team->FindTeammateByHPRate(*m_Creature, common->heal_hp_rate) : nullptr;
    if (!wounded) return false;
    // The target must be set before the change of state, because
    // AIStatePetHealFollow::PreCondition refuses to enter without one.
    m_Creature->SetCurrentTarget(wounded, true);
    ChangeState(AIDefines::state_heal_follow);
    return true;
}

bool AIStatePetHealFollow::PreCondition(AIState*, const AIArgs&) {
    const Creature* target = m_Creature->CurrentTarget();
    if (!CanCast() || !target || m_Creature->IsEnemy(*target)) return false;
    // If no healing skill is usable, the skill chosen earlier is kept. SelfUpdate returns to idle
    // if there is none at all.
    if (auto skill = m_Creature->GetUsableSkillByTags(SkillModel::s_AIHealTags, false, true))
        m_Creature->SetUsableSkill(skill);
    return true;
}
// The walk command is repeated with the target's current position, so the pet keeps up with a
// teammate who moves. The state's own name goes along because AIStatePetUseSkill refuses empty
// arguments.
void AIStatePetHealFollow::SelfUpdate() {
    const Creature* target = m_Creature->CurrentTarget();
    if (!target || !m_Creature->UsableSkill())
        ChangeState(AIDefines::state_idle);
    else if (IsInCastRange(*target))
        ChangeState(AIDefines::state_heal, {GetName()});
    else
        m_Creature->CommandWalk(target->GetPosition3D(), 1);
}

// ---- who asks for it

bool AIStatePetBase::OnAIMessage(AIMessage& message) {
    // Only these two requests are handled here; false tells the caller that the message was of
    // another type.
    if (message.type == eAIMessageType::eRequestLowHP)
        AskForHelp(SkillModel::s_AILiveSavingTags, AIDefines::state_heal_follow);
    else if (message.type == eAIMessageType::eRequestPurge)
        AskForHelp(SkillModel::s_AIPurgeTags, AIDefines::state_purge_follow);
    else
        return false;
    return true;
}

// Who in the team can, prepares for it.
void AIStatePetBase::AskForHelp(const std::vector<int>& tags, const char* state) {
    const AITeam* team = AITeam::GetTeam(m_Creature->m_AIGroupID);
    const AITeam::Helper helper = team ? team->FindSkillOfTeamMember(*m_Creature, tags) : AITeam::Helper{};
    // Covers both a pet without a team and a team in which nobody has a suitable skill.
    if (!helper.member) return;
    helper.member->SetUsableSkill(helper.skill);
    ChangeState(state);
}

}  // namespace client
