#include "client/entity/ai/AIStateManagerGroup.h"
#include "client/entity/ai/PetAIParams.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/models/PetModel.h"
#include "client/entity/player/TailCommand.h"
#include "client/frame/config/OptionInterface.h"
#include "client/tables/SkillTables.h"

namespace client {

void PlayerAvatar::SetupAIParams() {
    SetupAIConfig(PetModel::Instance().GetAIConfig(AIConfigID, -1));
    AverageAwareRange = GetAIConfig()->Get_awareRange();
    const petaiconfig* row = GetAIConfig()->mAIConfig;
    AutoSelectEnemyRange = row ? float(row->autoSelectRange) * EntityDefines::CMETER_TO_METER : 0;
    AutoDeselectEnemyRange = row ? float(row->autoDeSelectRange) * EntityDefines::CMETER_TO_METER : 0;
}

void PlayerAvatar::OnCastAt(Creature& target, const skillconfig& skill) {
    if (skill.isHarmSkill && IsEnemy(target)) lastAttackedTargetHandle = target.handle();
    if (skill.isHealSkill && IsFriendly(target)) lastHealedTargetHandle = target.handle();
}

bool PlayerAvatar::CommandSkill(int skillID, int skillLevel, bool isChainSkill, int64_t targetHandle, float targetX,
                                float targetZ) {
    return CommandSkillCondition(skillID) &&
           PlayerAvatarBase::CommandSkill(skillID, skillLevel, isChainSkill, targetHandle, targetX, targetZ);
}

// ---- machines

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

void PlayerAvatar::ChangeAverageAwareRange(int machineID, const std::string& stateName, int range) {
    AIStateManager* machine = AIState() ? AIState()->GetManager(machineID) : nullptr;
    if (!machine) return;
    const float usual = GetAIConfig() ? GetAIConfig()->Get_awareRange() : AverageAwareRange;
    machine->ChangeAverageAwareRange(stateName, range == -1 ? usual : float(range) * EntityDefines::CMETER_TO_METER);
}

void PlayerAvatar::UpdateTailCommand() {
    if (!m_TailCommand || IsRunningMainCommand() || HasAIModuleRunning() >= 0) return;
    const TailCommand command = *m_TailCommand;
    m_TailCommand.reset();
    command.Apply(*this);
}

bool PlayerAvatar::StartAI(const std::string& name, int index) {
    m_TailCommand.reset();
    return PlayerAvatarBase::StartAI(name, index);
}

}  // namespace client
