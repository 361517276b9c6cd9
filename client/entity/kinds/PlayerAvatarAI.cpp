// The local player fights by himself: one machine brings him to where a skill reaches, one repeats his normal attack,
// one plays alone.
#include "client/entity/ai/AIStateManagerGroup.h"
#include "client/entity/ai/PetAIParams.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/models/PetModel.h"
#include "client/frame/config/OptionInterface.h"

namespace client {

void PlayerAvatar::SetupAIParams() {
    SetupAIConfig(PetModel::Instance().GetAIConfig(AIConfigID, -1));
    AverageAwareRange = GetAIConfig()->Get_awareRange();
    const petaiconfig* row = GetAIConfig()->mAIConfig;
    AutoSelectEnemyRange = row ? float(row->autoSelectRange) * EntityDefines::CMETER_TO_METER : 0;
    AutoDeselectEnemyRange = row ? float(row->autoDeSelectRange) * EntityDefines::CMETER_TO_METER : 0;
}

void PlayerAvatar::ChangeAverageAwareRange(int machineID, const std::string& stateName, int range) {
    AIStateManager* machine = AIState() ? AIState()->GetManager(machineID) : nullptr;
    if (!machine) return;
    const float usual = GetAIConfig() ? GetAIConfig()->Get_awareRange() : AverageAwareRange;
    machine->ChangeAverageAwareRange(stateName, range == -1 ? usual : float(range) * EntityDefines::CMETER_TO_METER);
}

// ---- any machine

int PlayerAvatar::StartAIModule(int machineID, const std::string& stateName, bool forceUpdate,
                                const std::string& errorState) {
    AIStateManagerGroup* mind = AIState();
    if (!mind || !mind->GetManager(machineID) || !mind->ChangeManager(machineID, true)) return eNoSuchMachine;
    if (!mind->StartAI(stateName) && (errorState.empty() || !mind->StartAI(errorState))) return eRefused;
    if (forceUpdate) mind->ForceUpdate();
    return eStarted;
}

void PlayerAvatar::StopAIModule() {
    if (AIState()) AIState()->ChangeManager(AIManagerType::eNone, true);
}

// ---- the one that repeats his normal attack

// While he plays alone, only the kind of his attacks changes, unless the scripts want it otherwise.
int PlayerAvatar::StartNormalAttack() {
    AIStateManagerGroup* mind = AIState();
    if (!mind) return AIManagerType::eNone;
    mAIUseAttackOnly = true;
    if (OptionInterface::PlayerAI_BreakAI_OnNormalAttack || mind->currentAIManagerIndex() <= AIManagerType::eAttack) {
        if (mind->ChangeManager(AIManagerType::eAttack, false)) {
            mAIUseAttackOnly = true;  // stopping the other machine cleared it
            mind->StartAI(AIDefines::state_start);
            mind->ForceUpdate();
        }
        mind->SetManagerExecutionCount(AIManagerType::eAttack, 1);
    }
    return mind->currentAIManagerIndex();
}

void PlayerAvatar::StopNormalAttack() {
    mAIUseAttackOnly = false;
    if (AIState()) AIState()->SetManagerExecutionCount(AIManagerType::eAttack, 0);
}

}  // namespace client
