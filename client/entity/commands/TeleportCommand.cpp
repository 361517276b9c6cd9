// A teleport with an animation, such as a jump or a ride. If it is interrupted, the creature is still moved to the
// destination.
#include "client/action/ActionDefine.h"
#include "client/entity/commands/MoveCommands.h"
#include "client/entity/creature/Creature.h"

namespace client {

void TeleportCommand::Init(Creature& cc, int id, int p, const Vec3& target, int extraID, int dir, int camYaw,
                           bool isTeleportPoint) {
    Begin(cc, p);
    m_ActionID = id;
    m_TargetPosition = target;
    m_ExtraID = extraID;
    m_FinalDir = dir;
    m_CamYaw = camYaw;
    m_IsTeleportPoint = isTeleportPoint;
}

// Sets the condition eTeleported for exactly as long as this command runs.
void TeleportCommand::OnAwake() {
    m_Creature->SetAbnormalCondition(eAbnormalConditions::eTeleported, true, true);
    if (m_Creature->CurrentMainCommand() != this) return;  // a script stopped this command when the condition was set
    ActionRunner* runner = m_Creature->mainActionRunner();
    const bool isLoaded = LoadBehavior(runner, m_ActionID, m_IsTeleportPoint ? 0 : m_ExtraID);
    if (isLoaded) {
        m_Creature->DetectGround(m_TargetPosition.x, m_TargetPosition.z, m_TargetPosition.y);
        if (m_IsTeleportPoint) {
            runner->SetSharedVariable(N_TRAIN_STATION_ID0, m_ExtraID);
            runner->SetSharedVariable(N_TRAIN_ID0, m_Creature->GetAttrInt(actor_def::P_VOCATION));
        }
        runner->SetSharedVariable(B_ISMOVE, true);
        runner->SetSharedVariable(V_MOVETO, m_TargetPosition);
        if (m_FinalDir >= 0) runner->SetSharedVariable(N_ENDMOVEDIR, m_FinalDir);
    }
    StartBehavior(runner, isLoaded);
}

void TeleportCommand::OnComplete() {
    if (m_CommandState != eCommandState::eSuccess)
        m_Creature->TeleportImmediate(m_FinalDir, m_TargetPosition.x, m_TargetPosition.z, m_CamYaw, true);
    m_Creature->OnCommandTeleportComplete();
}

}  // namespace client
