// The local player's AI. One state machine walks into a skill's range, one repeats the normal attack, one is automatic
// play.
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

// ---- starting and stopping any of the state machines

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

// ---- repeating the normal attack

// Starts the AI that repeats the normal attack. Scripts may call this once or in each frame while the button is held. Each
// press gives at least one more attack, even if the button is released before the present cast ends: the AI starts anew
// then, but not while the player is on the way to an enemy. Automatic play isn't stopped for this, but only uses normal
// attacks from now on, unless the option PlayerAI_BreakAI_OnNormalAttack is set.
int PlayerAvatar::StartNormalAttack() {
    AIStateManagerGroup* mind = AIState();
    if (!mind) return AIManagerType::eNone;
    const bool isPressed = !std::exchange(mAIUseAttackOnly, true);
    if (OptionInterface::PlayerAI_BreakAI_OnNormalAttack || mind->currentAIManagerIndex() <= AIManagerType::eAttack) {
        if (mind->ChangeManager(AIManagerType::eAttack,
                                isPressed && CurrentAIState() != AIDefines::state_seek_and_chase)) {
            mAIUseAttackOnly = true;  // set again, because stopping the previous state machine has cleared it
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
