// Checks whether a new command may replace the running one: its priority must be at least as high. A walk may interrupt
// a cast only if the skill allows walking or is ready for the next command.
#include "client/entity/commands/Command.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/models/SkillModel.h"
#include "client/entity/modules/StateModule.h"
#include "client/entity/settings/CommandDefaults.h"

namespace client {

bool Creature::CanOverrideCommand(int p) const {
    const Command* running = RunningMainCommand();
    return !running || p >= running->GetPriority();
}
bool Creature::CanOverrideCommand(int p, int skillID) const {
    const int own = SkillModel::GetSkillPreUsePriority(skillID);
    return CanOverrideCommand(own >= 1 ? own : p);
}

eWalkCommandResult Creature::CanRunWalkCommand() {
    if (!CanWalk()) return eWalkCommandResult::eError;
    const Command* main = CurrentMainCommand();
    if (main && main->isSkill()) {
        if (!main->IsReadyForNextCommand() && !main->CanWalk()) return eWalkCommandResult::eBlockBySkill;
        if (!main->CanWalk()) StopMainCommand();
    } else if (!CanOverrideCommand(CommandDefines::commandPrioritySetting.Walk)) {
        return eWalkCommandResult::eError;
    }
    return MoveSpeed() == 0 ? eWalkCommandResult::eError : eWalkCommandResult::eOK;
}

bool Creature::CanWalk() const {
    const StateModule* state = FindModule<StateModule>();
    return !IsDead() && (!state || state->CanWalk());
}

bool Creature::CanUseSkill() const {
    const StateModule* state = FindModule<StateModule>();
    return !IsDead() && (!state || state->CanUseSkill());
}

bool Creature::CanAttack() const {
    const StateModule* state = FindModule<StateModule>();
    return !IsDead() && (!state || state->CanAttack());
}

}  // namespace client
