#include "client/gamestate/ai/pet/AIPetStateManager.h"

#include "client/gamestate/ai/pet/PetCombatStates.h"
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
    AddState<AIStatePetIFollow>(AIDefines::state_follow, slow);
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
    if (std::exchange(m_bPreConditionError, false)) {
        ChangeState(AIDefines::state_idle);
        return false;
    }
    auto does = [this](eAIPetTag tag) { return CurrentState() && CurrentState()->IsTag(tag); };
    _mHealTimePassed += Time::delta();
    if (does(eProcessMessage)) ProcessAIMessage();
    return !(does(eHealThinking) && HealThinking()) && !(does(eAwayOfEnemyThinking) && AwayOfEnemyThinking());
}

}  // namespace client
