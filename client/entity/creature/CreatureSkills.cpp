#include "client/entity/creature/CreatureSkills.h"

#include "client/action/command/PlayerSkillCommand.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/world/eEntityType.h"
#include "client/files/CSTRING.h"
#include "engine/core/Log.h"

namespace client {

CastSkillCommand* CreatureSkills::RunningSkillCommand() const {
    Command* main = RunningMainCommand();
    return main && main->isSkill() ? dynamic_cast<CastSkillCommand*>(main) : nullptr;
}

static void StandStill(Creature& creature) {
    creature.StopCommand(1, nullptr);
    creature.EndMoveTween(false);
}

// Decided here. Who knows nothing of the skill does nothing about it.
bool CreatureSkills::CommandClientSkill(int skillID, int skillLevel, bool isChainSkill, int64_t targetHandle,
                                        float targetX, float targetZ) {
    const std::shared_ptr<SkillUsage> usage = FindUsableSkill(skillID);
    if (!isChainSkill && !usage) return true;
    if (!isChainSkill && !IsSkillUsable(*usage, IsEntityOf(TYPE_MAIN_PLAYER))) return false;
    const skillconfig* skill = SkillModel::GetSkill(skillID);
    if (!skill) return false;
    if (!skill->canMoveCast()) StopCommand(1, nullptr);
    CommandHolder<CastSkillCommand> cast = CastSkillCommand::CreatePlayerSkillCommad(skillID, true);
    cast->Init(self(), skillID, skillLevel, targetHandle, targetX, targetZ, 0);
    RunCommand(std::move(cast));
    return true;
}

// Told by the server. One that is held lets go at the next.
bool CreatureSkills::CommandServerSkill(int skillID, int skillLevel, int64_t targetHandle, float moveX, float moveZ,
                                        float chargeTime, int moveType) {
    const skillconfig* skill = SkillModel::GetSkill(skillID);
    if (!skill) {
        LogError("{}{}", CSTRING::GET_CN(44), skillID);
        return false;
    }
    const bool isTriggered = skill->triggeredSkillBehavior != 0;
    if (auto* held = isTriggered ? nullptr : dynamic_cast<PlayerSkillCharged*>(CurrentMainCommand())) {
        held->ServerChargeEnd(moveX, moveZ);
        return true;
    }
    if (!skill->canMoveCast() && (isTriggered || !IsEntityOf(TYPE_OBJ))) StandStill(self());
    if (isTriggered && skill->behaviorid < 1) return true;
    if (skill->triggeredSkillBehavior == 1) {
        CastTriggeredSkill::Run(self(), skillID);
        return true;
    }
    CommandHolder<CastSkillCommand> cast = CastSkillCommand::CreateSkillCommad(skillID, chargeTime);
    cast->Init(self(), skillID, skillLevel, targetHandle, moveX, moveZ, isTriggered ? 0 : moveType);
    RunCommand(std::move(cast));
    return true;
}

}  // namespace client
