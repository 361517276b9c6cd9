#include "client/gamestate/ai/pet/AIPetStateManager.h"

#include "client/entity/ai/AITeam.h"
#include "client/entity/models/PetModel.h"
#include "client/entity/models/SkillModel.h"
#include "client/entity/skills/CreatureSkills.h"
#include "client/gamestate/ai/pet/AIStatePetBase.h"
#include "client/gamestate/ai/pet/PetCombatStates.h"
#include "client/tables/EntityTables.h"
#include "engine/core/Time.h"

namespace client {

void AIPetStateManager::InitAI(Creature& creature) {
    AIStateManager::InitAI(creature);
    _mbattleRangePassed = _mHealTimePassed = 0;
}

void AIPetStateManager::InitStates() {
    constexpr float perFrame = 0, slow = 0.2f;
    AddState<AIStatePetIdle>(AIDefines::state_idle, perFrame).SetTags({eHealThinking});
    AddState<AIStatePetChase>(AIDefines::state_chase, perFrame)
        .SetTags({eProcessMessage, eHealThinking, eAwayOfEnemyThinking});
    AddState<AIStatePetIFollow>(AIDefines::state_follow, perFrame);
    AddState<AIStatePetIFollow>(AIDefines::state_escape_follow, slow);
    AddState<AIStatePetUseSkill>(AIDefines::state_useskill, perFrame);
    AddState<AIStatePetHarm>(AIDefines::state_harm, slow);
    AddState<AIStatePetAway>(AIDefines::state_away, slow);
    AddState<AIStatePetHealFollow>(AIDefines::state_heal_follow, slow).SetTags({eProcessMessage});
    AddState<AIStatePetHeal>(AIDefines::state_heal, slow);
    AddState<AIStatePetLostTarget>(AIDefines::state_lost_target, perFrame);
    AddState<AIStatePetDummy>(AIDefines::state_panic, perFrame);
    AddState<AIStatePetMove>(AIDefines::state_reposition, slow);
    AddState<AIStateError>(AIDefines::state_error, perFrame);
}

bool AIPetStateManager::OnRecvAIMessage(const CountedPtr<AIMessage>& message) {
    if (message->type != eAIMessageType::eAlarmArea) m_AIMessages.push_back(message);
    return true;
}

bool AIPetStateManager::Think() {
    // A pet has no dead state, only a command that plays its death.
    if (m_Creature->m_IsDeadCommandRunning) return false;
    if (std::exchange(m_bPreConditionError, false)) {
        ChangeState(AIDefines::state_idle);
        return false;
    }
    auto does = [this](eAIPetTag tag) { return CurrentState() && CurrentState()->IsTag(tag); };
    _mHealTimePassed += Time::delta();
    if (does(eProcessMessage)) ProcessAIMessage();
    return !(does(eHealThinking) && HealThinking()) && !(does(eAwayOfEnemyThinking) && AwayOfEnemyThinking());
}

bool AIPetStateManager::HealThinking() {
    const pet_common_config* common = AIStatePetBase::Common();
    if (!common || _mHealTimePassed < float(common->heal_hp_interval) * EntityDefines::MSEC_TO_SEC) return false;
    _mHealTimePassed = 0;
    if (!m_Creature->skills().GetUsableSkillByTags(SkillModel::s_AIHealTags, false, true)) return false;
    const AITeam* team = AITeam::GetTeam(m_Creature->m_AIGroupID);
    Creature* wounded = team ? team->FindTeammateByHPRate(*m_Creature, PetModel::GetAIHealRatio()) : nullptr;
    if (!wounded) return false;
    m_Creature->SetCurrentTarget(wounded, true);
    ChangeState(AIDefines::state_heal_follow);
    return true;
}

bool AIPetStateManager::AwayOfEnemyThinking() {
    _mbattleRangePassed += Time::delta();
    const PetAIParams& params = PetAIParams::Of(*m_Creature);
    if (_mbattleRangePassed <= params.Get_battleRangeDelay()) return false;
    const Creature* target = m_Creature->CurrentTarget();
    const float range = params.Get_battleRange();
    if (!target || m_Creature->Distance2DSqr(*target) >= range * range) return false;
    _mbattleRangePassed = 0;
    ChangeState(AIDefines::state_away);
    return true;
}

}  // namespace client
