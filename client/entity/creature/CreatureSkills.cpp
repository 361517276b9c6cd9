/*
 * Turns an order to cast a skill into a command that the creature runs. CommandClientSkill checks
 * first whether the skill may be used, whereas CommandServerSkill takes the server's word and
 * needs only the skill's configuration. Both stop the creature's movement first if the skill can't
 * be cast while moving, then create the cast, initialise it and hand it to RunCommand. Triggered
 * skills from the server may take a shorter way without a command.
 */
#include "client/entity/creature/CreatureSkills.h"

#include "client/action/command/PlayerSkillCommand.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/creature/Later.h"
#include "client/entity/world/eEntityType.h"
#include "client/files/CSTRING.h"
#include "engine/core/Log.h"

namespace client {

// Asks isSkill() before casting the type, so any other main command, or none at all, gives null.
CastSkillCommand* CreatureSkills::RunningSkillCommand() const {
    Command* main = RunningMainCommand();
    return main && main->isSkill() ? dynamic_cast<CastSkillCommand*>(main) : nullptr;
}

// Ends both ways of moving, the command and the tween. Skills decided on the client stop the
// command alone.
static void StandStill(Creature& creature) {
    creature.StopCommand(1, nullptr);
    creature.EndMoveTween(false);
}

// Decided here. Who knows nothing of the skill does nothing about it.
bool CreatureSkills::CommandClientSkill(int skillID, int skillLevel, bool isChainSkill, int64_t targetHandle,
                                        float targetX, float targetZ) {
    // A chain skill passes both tests below, even if no usage was found for it.
    const std::shared_ptr<SkillUsage> usage = FindUsableSkill(skillID);
    // Must come before the next line, which dereferences `usage`. True here means that the order
    // is settled, not that a cast has begun.
    if (!isChainSkill && !usage) return true;
    // The second argument asks for errors to be logged, which is wanted for the main player and
    // not for other creatures.
    if (!isChainSkill && !IsSkillUsable(*usage, IsEntityOf(TYPE_MAIN_PLAYER))) return false;
    const skillconfig* skill = SkillModel::GetSkill(skillID);
    if (!skill) return false;
    // Movement is stopped only after all the tests, so a refused skill doesn't halt the creature.
    if (!skill->canMoveCast()) StopCommand(1, nullptr);
    CommandHolder<CastSkillCommand> cast = CastSkillCommand::CreatePlayerSkillCommad(skillID, true);
    cast->Init(self(), skillID, skillLevel, targetHandle, targetX, targetZ, 0);
    // The command is moved away and must not be touched after this; Init therefore has to come
    // first.
    RunCommand(std::move(cast));
    return true;
}

// Told by the server. One that is held lets go at the next.
bool CreatureSkills::CommandServerSkill(int skillID, int skillLevel, int64_t targetHandle, float moveX, float moveZ,
                                        float chargeTime, int moveType) {
    const skillconfig* skill = SkillModel::GetSkill(skillID);
    // Without a configuration nothing below can be decided, so the order is refused before
    // anything is stopped or released.
    if (!skill) {
        LogError("{}{}", CSTRING::GET_CN(44), skillID);
        return false;
    }
    // Any value but 0 marks a skill as triggered; the value 1 gets its own treatment further down.
    const bool isTriggered = skill->triggeredSkillBehavior != 0;
    // A triggered skill never looks for a held one, so it can't end a charge by accident. For any
    // other skill, a charged skill that is the current main command is released towards the given
    // place, and the order is used up by that: no new cast begins, whatever `skillID` says.
    if (auto* held = isTriggered ? nullptr : dynamic_cast<PlayerSkillCharged*>(CurrentMainCommand())) {
        held->ServerChargeEnd(moveX, moveZ);
        return true;
    }
    // A triggered skill halts every kind of creature, an ordinary one all but TYPE_OBJ. If the
    // skill can be cast while moving, nobody is halted.
    if (!skill->canMoveCast() && (isTriggered || !IsEntityOf(TYPE_OBJ))) StandStill(self());
    // A triggered skill without a behaviour has nothing to run, but it has already stopped the
    // movement above and counts as done.
    if (isTriggered && skill->behaviorid < 1) return true;
    // Behaviour 1 runs directly, without RunCommand, so it doesn't go through the command that is
    // running. A triggered skill with another value, such as 2, continues below as a normal cast.
    if (skill->triggeredSkillBehavior == 1) {
        CastTriggeredSkill::Run(self(), skillID);
        return true;
    }
    CommandHolder<CastSkillCommand> cast = CastSkillCommand::CreateSkillCommad(skillID, chargeTime);
    // `moveType` is passed on for ordinary skills only: with moveType 3 an ordinary skill gets 3,
    // a triggered one 0.
    cast->Init(self(), skillID, skillLevel, targetHandle, moveX, moveZ, isTriggered ? 0 : moveType);
    RunCommand(std::move(cast));
    return true;
}

LATER void CreatureSkills::InitWithNetSkillList(const std::vector<std::vector<int>>& datalist, int refresh) {}
LATER void CreatureSkills::UpdateWithNetSkillList(const std::vector<std::vector<int>>& datalist) {}
LATER void CreatureSkills::InitializeSkillModule() {}
LATER void CreatureSkills::CacheSkillAssets() {}
LATER std::shared_ptr<SkillUsage> CreatureSkills::SetupSkillUsage(int SkillID, int skillLevel, int cdtime, bool usable,
                                                                  int slotType) {
    return nullptr;
}
LATER void CreatureSkills::RemoveSkillUsage(int skillId) {}
LATER void CreatureSkills::InitNormalAttack(const std::vector<int>& skills) {}
LATER void CreatureSkills::SetUseSkillInOrder(const std::vector<int>& order, int index) {}
LATER void CreatureSkills::SetUseSkillInOrderIndex(int index) {}
LATER std::shared_ptr<SkillUsage> CreatureSkills::FindUsableSkill(int skillid) {
    return nullptr;
}
LATER std::shared_ptr<SkillUsage> CreatureSkills::FindUsableAttack() {
    return nullptr;
}
LATER std::shared_ptr<SkillUsage> CreatureSkills::GetUsableSkillByTags(const std::vector<int>& skillTypes, bool random,
                                                                       bool inOrder) {
    return nullptr;
}
LATER bool CreatureSkills::IsSkillUsable(const SkillUsage& usage, bool logError) {
    return false;
}
LATER void CreatureSkills::SetUsableSkill(std::shared_ptr<SkillUsage> usage) {}
LATER void CreatureSkills::SetUsableAttack(std::shared_ptr<SkillUsage> usage) {}
LATER std::shared_ptr<SkillUsage> CreatureSkills::UsableSkill() const {
    return nullptr;
}
LATER bool CreatureSkills::IsInCastRange(const Vec3& pos, float targetRadius, float& dist) {
    return false;
}
LATER float CreatureSkills::UsableSkillCastRange() const {
    return 0;
}
LATER bool CreatureSkills::UseDartSkill() {
    return false;
}
LATER std::shared_ptr<SkillUsage> CreatureSkills::UsableDartSkill() const {
    return nullptr;
}
LATER void CreatureSkills::SetUsableDartSkill(std::shared_ptr<SkillUsage> usage) {}
LATER bool CreatureSkills::RunDartSkill(const SkillUsage& usage) {
    return false;
}
LATER bool CreatureSkills::RunUsableSkill(float targetX, float targetZ) {
    return false;
}
LATER bool CreatureSkills::CommandSkill(int skillID, int skillLevel, bool isChainSkill, int64_t targetHandle,
                                        float targetX, float targetZ) {
    return false;
}
LATER bool CreatureSkills::CommandSkillCondition(int skillID) {
    return true;
}
LATER void CreatureSkills::ScheduleSkill(int skillID) {}
LATER bool CreatureSkills::AwareTargetsInRange(const skillconfig& skill) {
    return false;
}
LATER void CreatureSkills::OnCastAt(Creature& target, const skillconfig& skill) {}
LATER void CreatureSkills::SetAttackTarget(Creature& target) {}
LATER void CreatureSkills::SetLastSkillUseOnMe(int64_t caster, int skillID, int actionID, float x, float z) {}
LATER float CreatureSkills::averageAttackRange() const {
    return 1;
}
LATER int CreatureSkills::AwakeEnterSkillId() const {
    return 0;
}
LATER int CreatureSkills::GetEffectID(int id) const {
    return id;
}
LATER bool CreatureSkills::IsInCommonCD() const {
    return false;
}
// Falls back to the answer that holds for all skills. CheckCommonCD asks through here, so an
// override that exempts a skill changes both answers.
LATER bool CreatureSkills::IsInCommonCD(int skillID) const {
    return IsInCommonCD();
}
LATER bool CreatureSkills::CheckCommonCD(int skillID) const {
    return IsInCommonCD(skillID);
}
LATER void CreatureSkills::OnRecvSkillUseSuccess(int skillID) {}
LATER void CreatureSkills::OnRecvSkillUseError(int skillID) {}
LATER void CreatureSkills::OnSkillUseReset(int skillID, double time, bool withCommonCD) {}
LATER void CreatureSkills::EnableTrain(bool enable) {}
LATER float CreatureSkills::AttackSpeed() const {
    return 0;
}
LATER int64_t CreatureSkills::HP() const {
    return 0;
}
LATER int64_t CreatureSkills::MAXHP() const {
    return 0;
}
LATER int64_t CreatureSkills::MP() const {
    return 0;
}
LATER float CreatureSkills::HPRatio() const {
    return 0;
}

}  // namespace client
