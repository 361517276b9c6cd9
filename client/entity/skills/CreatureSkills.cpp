#include "client/entity/skills/CreatureSkills.h"

#include "client/entity/casts/SkillControl.h"
#include "client/entity/commands/PlayerSkillCommand.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/entity/skills/AttackModule.h"
#include "client/entity/skills/SkillAssetCacheModule.h"
#include "client/frame/config/CSTRING.h"
#include "client/net/eEntityType.h"
#include "engine/core/Log.h"

namespace client {

// ---- list of skills

SkillModule& CreatureSkills::Skills() {
    if (!m_SkillModule) m_SkillModule = std::make_shared<SkillModule>();
    return *m_SkillModule;
}
AttackModule& CreatureSkills::Attacks() {
    if (!m_AttackModule) m_AttackModule = std::make_shared<AttackModule>();
    return *m_AttackModule;
}

// Replaces the list of skills and clears the skills chosen from the old list. With SkillInitFlag::eRefresh, running
// cooldowns continue.
void CreatureSkills::InitWithNetSkillList(const std::vector<std::vector<int>>& datalist, int refresh) {
    std::shared_ptr<SkillModule> older = m_SkillModule;
    if (refresh == int(SkillInitFlag::eRefresh)) m_SkillModule.reset();
    Skills().m_SkillUseInfo.Clear();
    SetUsableSkill(nullptr);
    SetUsableDartSkill(nullptr);
    Attacks().m_NormalAttackIDList.clear();
    AddSkillRows(datalist);
    if (older && older != m_SkillModule) m_SkillModule->Merge(*older);
    m_SkillModule->Initialize();
}

void CreatureSkills::UpdateWithNetSkillList(const std::vector<std::vector<int>>& datalist) {
    m_AttackModule = std::make_shared<AttackModule>();
    AddSkillRows(datalist);
    Skills().Initialize();
}

void CreatureSkills::AddSkillRows(const std::vector<std::vector<int>>& datalist) {
    for (const std::vector<int>& row : datalist) {
        const Usage usage = SkillControl::UpdateEntitySkill(m_Creature, row);
        if (!usage) continue;
        if (usage->slotType == SkillSlotType::eAwakeEnter) Skills().AwakeEnterSkillId = usage->ID;
        if (usage->slotType == SkillSlotType::eAttack) Attacks().m_NormalAttackIDList.push_back(usage->ID);
    }
}

CreatureSkills::Usage CreatureSkills::SetupSkillUsage(int SkillID, int skillLevel, int cdtime, bool usable,
                                                      int slotType) {
    skillconfig* skill = SkillModel::GetSkill(SkillID);
    if (!skill) return nullptr;
    Usage& usage = Skills().m_SkillUseInfo[SkillID];
    if (!usage) {
        usage = SkillControl::CreateSkillUsage(*skill);
        usage->slotType = SkillSlotType(slotType);
        usage->priority = skill->AIPriority;
    }
    if (skillLevel > 0)
        usage->CDTime =
            cdtime != 0 ? skillconfig::GetCDTimeMSECWithLatency(cdtime) : skill->GetCDTimeWithLatency(skillLevel - 1);
    usage->Level = uint8_t(skillLevel);
    usage->enabled = usable;
    usage->type = skill->isHarmSkill ? SkillType::eHarmful : SkillType::eHelpful;
    return usage;
}

void CreatureSkills::RemoveSkillUsage(int skillId) {
    const Usage usage = Own(skillId);
    if (!usage) return;
    if (usage->slotType == SkillSlotType::eAttack) Attacks().Remove(skillId);
    m_SkillModule->Remove(skillId);
}

void CreatureSkills::InitializeSkillModule() {
    if (m_SkillModule) m_SkillModule->Initialize();
}
void CreatureSkills::CacheSkillAssets() {
    SkillAssetCacheModule* cache = m_SkillModule ? m_Creature.skillAssetCacheModule() : nullptr;
    if (cache) cache->CacheAssets(*m_SkillModule);
}
void CreatureSkills::InitNormalAttack(const std::vector<int>& skills) {
    Attacks().m_NormalAttackIDList = skills;
}
void CreatureSkills::SetUseSkillInOrder(const std::vector<int>& order, int index) {
    if (!m_SkillModule) return;
    m_SkillModule->useSkillInOrder = order;
    m_SkillModule->useSkillInOrderIndex = index;
}
void CreatureSkills::SetUseSkillInOrderIndex(int index) {
    if (m_SkillModule) m_SkillModule->useSkillInOrderIndex = index;
}
float CreatureSkills::averageAttackRange() const {
    return m_SkillModule ? m_SkillModule->averageAttackRange : 1;
}
int CreatureSkills::AwakeEnterSkillId() const {
    return m_SkillModule ? m_SkillModule->AwakeEnterSkillId : -1;
}

// ---- casting

bool CreatureSkills::RunUsableSkill(float targetX, float targetZ) {
    const Usage usage = UsableSkill();
    if (!usage) return false;
    const bool started = CommandSkill(usage->ID, 0, false, m_Creature.currentTargetHandle(), targetX, targetZ);
    if (started) OnSkillUseCommandSuccess(usage->ID, true);
    if (started && PlayerAvatarControl::IsJoyMove()) PlayerAvatarControl::ResetWalkToAngleSet();
    SetUsableSkill(nullptr);
    return started;
}

bool CreatureSkills::CommandSkill(int, int, bool, int64_t, float, float) {
    return true;
}

static void StandStill(Creature& creature) {
    creature.StopCommand(1, nullptr);
    creature.EndMoveTween(false);
}

// Starts a cast decided by this client. Does nothing and returns true if the creature doesn't have the skill.
bool CreatureSkills::CommandClientSkill(int skillID, int skillLevel, bool isChainSkill, int64_t targetHandle,
                                        float targetX, float targetZ) {
    const std::shared_ptr<SkillUsage> usage = FindUsableSkill(skillID);
    if (!isChainSkill && !usage) return true;
    if (!isChainSkill && !IsSkillUsable(*usage, m_Creature.IsEntityOf(TYPE_MAIN_PLAYER))) return false;
    const skillconfig* skill = SkillModel::GetSkill(skillID);
    if (!skill) return false;
    if (!skill->canMoveCast()) m_Creature.StopCommand(1, nullptr);
    CommandHolder<CastSkillCommand> cast = CastSkillCommand::CreatePlayerSkillCommad(skillID, true);
    cast->Init(m_Creature, skillID, skillLevel, targetHandle, targetX, targetZ, 0);
    m_Creature.RunCommand(std::move(cast));
    return true;
}

// Carries out a cast reported by the server. If the creature is charging a skill, this message releases it.
bool CreatureSkills::CommandServerSkill(int skillID, int skillLevel, int64_t targetHandle, float moveX, float moveZ,
                                        float chargeTime, int moveType) {
    const skillconfig* skill = SkillModel::GetSkill(skillID);
    if (!skill) {
        LogError("{}{}", CSTRING::GET_CN(BuiltInText::UnknownSkill), skillID);
        return false;
    }
    const bool isTriggered = skill->triggeredSkillBehavior != 0;
    if (PlayerSkillCharged* held = isTriggered ? nullptr : PlayerSkillCharged::HeldBy(m_Creature)) {
        held->ServerChargeEnd(moveX, moveZ);
        return true;
    }
    if (!skill->canMoveCast() && (isTriggered || !m_Creature.IsEntityOf(TYPE_OBJ))) StandStill(m_Creature);
    if (isTriggered && skill->behaviorid < 1) return true;
    if (skill->triggeredSkillBehavior == 1) {
        CastTriggeredSkill::Run(m_Creature, skillID);
        return true;
    }
    CommandHolder<CastSkillCommand> cast = CastSkillCommand::CreateSkillCommad(skillID, chargeTime);
    cast->Init(m_Creature, skillID, skillLevel, targetHandle, moveX, moveZ, isTriggered ? 0 : moveType);
    if (chargeTime <= 0) cast->SetMove({moveX, moveZ});  // a charged skill moves its caster when it is released
    m_Creature.RunCommand(std::move(cast));
    return true;
}

}  // namespace client
