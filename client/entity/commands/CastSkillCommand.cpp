#include "client/entity/commands/CastSkillCommand.h"

#include "client/action/ActionDefine.h"
#include "client/action/ActionSystemConfig.h"
#include "client/effects/play/EffectAlarmRegion.h"
#include "client/effects/sound/SoundManager.h"
#include "client/entity/casts/SkillControl.h"
#include "client/entity/casts/SkillDebug.h"
#include "client/entity/commands/PlayerSkillCommand.h"
#include "client/entity/modules/StateModule.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/entity/skills/CreatureSkills.h"
#include "client/entity/world/IEntityWorld.h"
#include "client/frame/MsgDispatcher.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace client {

static double Now() {
    return Time::exactUnscaledTime();
}

// ---- creation

CommandHolder<CastSkillCommand> CastSkillCommand::CreateSkillCommad(int skillID, float chargeTime) {
    if (chargeTime > 0) {
        auto charged = CommandPool::Spawn<PlayerSkillCharged>();
        charged->IsClient = false;
        return charged;
    }
    const skillconfig* skill = SkillModel::GetSkill(skillID);
    if (skill && skill->skillResultType == int(eSkillResultType::channelSkill))
        return CommandPool::Spawn<CastSkillWithTimeCommand>();
    return CommandPool::Spawn<CastSkillCommand>();
}

CommandHolder<CastSkillCommand> CastSkillCommand::CreatePlayerSkillCommad(int skillID, bool isClient) {
    const skillconfig* skill = SkillModel::GetSkill(skillID);
    if (!skill || !skill->IsChargeSkill()) return CommandPool::Spawn<PlayerSkillCommand>();
    auto charged = CommandPool::Spawn<PlayerSkillCharged>();
    charged->IsClient = isClient;
    return charged;
}

void CastSkillCommand::Init(Creature& creature, int skillID, int skillLevel, int64_t targetHandle, float targetX,
                            float targetZ, int moveType) {
    const CommandPrioritySetting& priorities = CommandDefines::commandPrioritySetting;
    Begin(creature, SkillModel::GetSkillUsingPriority(skillID) > 0 ? priorities.RunningSkill : priorities.None);
    m_SkillID = skillID;
    m_SkillLevel = std::max(skillLevel, 1);
    m_TargetHandle = targetHandle;
    m_TargetPosition = {targetX, targetZ};
    m_MoveType = moveType;
    m_BehaviorTime = 0;
    m_BehaviorTimeStart = 0;
    if (StateModule* state = creature.stateModule()) state->OnUseSkill();
}

void CastSkillCommand::SetMove(Vec2 to) {
    m_IsMoving = to.x > 0 || to.y > 0;
    m_MovePosition = to;
}

void CastSkillCommand::Reset() {
    m_IsMoving = false;
    m_NextSkillID = 0;
    m_NextSkillDueTime = 0;
    m_ChannelType = SkillChannelType::none;
    m_ChannelDuration = -1;
    mChannelEndTime = -1;
    m_Targets.clear();
    Command::Reset();
}

void CastSkillCommand::LoadSkillConfig(int skillID) {
    m_SkillID = skillID;
    m_SkillConfig = SkillModel::GetSkill(skillID);
    m_SkillAction =
        m_SkillConfig && m_SkillConfig->mActionId >= 1 ? SkillModel::GetSkillAction(m_SkillConfig->mActionId) : nullptr;
}

void CastSkillCommand::OnAwake() {
    LoadSkillConfig(m_SkillID);
}

void CastSkillCommand::OnStart() {
    DoPrepare();
    DoServer();
    DoBehavior();
    if (m_SkillAction) SkillDebug::OnCast(*m_Creature, *m_SkillAction);
}

void CastSkillCommand::TellServer() {
    SkillControl::SendUseSkillServer(*m_Creature, {.skillID = m_SkillID,
                                                   .targetHandle = m_TargetHandle,
                                                   .target = m_TargetPosition,
                                                   .move = m_IsMoving ? std::optional(m_MovePosition) : std::nullopt,
                                                   .moveType = m_MoveType,
                                                   .hits = m_Targets});
    m_Targets.clear();
}

void CastSkillCommand::OnStop(Command*) {
    PlaceAtMoveTarget();
    DOStopActionManager();
    m_Creature->OnSkillCommandStop(int(CommandType()), m_SkillID);
}
void CastSkillCommand::OnEnd() {
    PlaceAtMoveTarget();
    m_Creature->OnSkillCommandEnd(int(CommandType()), m_SkillID);
}

// ---- preparing casts ordered by the server

void CastSkillCommand::DoPrepare() {
    if (m_SkillConfig) SetBehaviorTime();
    Vec3 base = m_Creature->GetPosition3D();
    if (m_SkillAction && m_SkillAction->rangeCenter == skillaction::self) base = Ahead(base);
    ShowAlarmRegion(base);
}

void CastSkillCommand::SetBehaviorTime() {
    m_BehaviorTime = float(m_SkillConfig->behaviorTime) * EntityDefines::MSEC_TO_SEC;
    m_Creature->skills().skillBehaviorTime = m_BehaviorTime;
}

Vec3 CastSkillCommand::Ahead(const Vec3& base) const {
    return base + m_Creature->GetForward() *
                      (float(std::max(m_SkillAction->centerOffset, 0)) * EntityDefines::CMETER_TO_METER);
}

void CastSkillCommand::ShowAlarmRegion(const Vec3& basePos) const {
    if (!m_SkillConfig || m_SkillConfig->alarmRegion.empty()) return;
    const SharedList<int>& region = m_SkillConfig->alarmRegion;
    EffectAlarmRegion* area = nullptr;
    if (region.size() > 1)
        area = SkillControl::CreateAlarmRegion(region, basePos, m_Creature->Dir(), 2);
    else if (m_SkillAction)
        area = SkillControl::CreateAlarmRegion(*m_SkillAction, region[0], basePos, m_Creature->Dir());
    if (area) area->caster = m_Creature->handle();
}

// ---- behaviour

ActionRunner* CastSkillCommand::SetupBehavior() {
    ActionRunner* runner = m_Creature->mainActionRunner();
    if (!LoadBehavior(runner, m_SkillConfig->behaviorid, m_SkillID)) {
        m_CommandState = eCommandState::eFail;
        return nullptr;
    }
    m_ActionRunner = ActionRun(*runner);
    if (m_IsMoving) TellMove(m_MovePosition);
    return runner;
}

void CastSkillCommand::TellMove(Vec2 to) {
    Vec3 target{to.x, m_Creature->GetPosition3D().y, to.y};
    m_Creature->DetectGround(target.x, target.z, target.y);
    SetVariable(V_MOVETO, target);
    SetVariable(m_MoveType != 0 ? B_ISRUSH : B_ISMOVE, true);
}

void CastSkillCommand::DoBehavior() {
    if (!m_SkillConfig || m_SkillConfig->behaviorid == 0) return;
    ActionRunner* runner = SetupBehavior();
    if (!runner) return;
    runner->SetSharedVariable(B_END_CHARGE, true);  // skips the graph's charging phase
    runner->SetSharedVariable(N_SOUNDID, m_SkillConfig->soundId);
    runner->SetSharedVariable(B_MASK_PLAYER, SoundManager::sMaskWithoutPlayerSkillSound);
    runner->SetSharedVariable(B_MASK_PLAYER_PET, SoundManager::sMaskWithoutPlayerPetSkillSound);
    runner->Enable();
}

eCommandState CastSkillCommand::OnBehaviorUpdate() {
    if (m_CommandState == eCommandState::eFail) return m_CommandState;
    OnBehaviorTimeUpdate();
    switch (m_ActionRunner.status()) {
        case ActionStatus::Failure:
            return m_CommandState = eCommandState::eFail;
        case ActionStatus::Running:
            return m_CommandState = eCommandState::eRunning;
        case ActionStatus::Success:
            return m_CommandState = m_IsReadyForNextCommand ? eCommandState::eSuccess : eCommandState::eRunning;
        default:
            return m_CommandState = eCommandState::eSuccess;
    }
}

void CastSkillCommand::OnBehaviorTimeUpdate() {
    const bool lastsWithItsBehavior =
        m_SkillConfig && m_SkillConfig->behaviorTimeType == int(SkillChannelType::waitUntilActionEnd);
    if (lastsWithItsBehavior && m_ActionRunner.status() == ActionStatus::Running) return;
    if (Now() - m_BehaviorTimeStart <= m_BehaviorTime) return;
    m_IsReadyForNextCommand = true;
    m_Priority = CommandDefines::commandPrioritySetting.None;
}

eCommandState CastSkillCommand::UpdateChannel() {
    if (m_ChannelDuration > 0) {
        if (m_Creature->IsEntityOf(TYPE_MAIN_PLAYER))
            MsgDispatcher::SendMessage(GlobalEventType::EVT_PLAYER_USESKILL_CHANNEL, {m_SkillID, m_ChannelDuration});
        mChannelEndTime = Now() + std::exchange(m_ChannelDuration, -1) + 0.5;
    } else if (mChannelEndTime > 0 && Now() > mChannelEndTime) {
        SetVariable(B_BREAK_CHANNEL, true);
        mChannelEndTime = -1;
        return eCommandState::eSuccess;
    }
    return eCommandState::eRunning;
}

eCommandState CastSkillCommand::CastNextSkill() {
    const int next = std::exchange(m_NextSkillID, 0);
    const int64_t target = Target() ? m_TargetHandle : 0;
    return m_Creature->skills().CommandSkill(next, m_SkillLevel, true, target, -1, -1) ? eCommandState::eRunning
                                                                                       : eCommandState::eFail;
}

bool CastSkillCommand::SendMessage(eCommandMessage message, eCommandType, int id, int param) {
    if (id != m_SkillID) return true;
    if (message == eCommandMessage::eStopCast && param == 1) SetVariable(B_BREAK_CHANNEL, true);
    if (message == eCommandMessage::eStopCast && param == 0) SetVariable(B_BREAK_CHARGE, true);
    if (message == eCommandMessage::eChargeCast) SetVariable(B_END_CHARGE, true);
    return true;
}

void CastSkillCommand::OnRemoveBuff(int buffID) {
    if (m_ChannelType != SkillChannelType::buffDuration || buffID != m_ChannelBuffID) return;
    m_ChannelBuffID = 0;
    m_IsReadyForNextCommand = true;
    SetVariable(B_BUFF_END, true);
}

// ---- CastSkillWithTimeCommand

void CastSkillWithTimeCommand::DoBehavior() {
    if (!m_SkillConfig || m_SkillConfig->behaviorid == 0) return;
    m_MoveType = 0;
    if (ActionRunner* runner = SetupBehavior()) runner->Enable();
}

// ---- CastTriggeredSkill

void CastTriggeredSkill::Run(Creature& creature, int skillID) {
    const skillconfig* skill = SkillModel::GetSkill(skillID);
    ActionRunner* runner = skill && skill->behaviorid >= 1 ? creature.GetRuntimeActionRunner(0) : nullptr;
    if (runner && ActionSystemConfig::Instance().SetupSkill(*runner, skillID, skill->behaviorid)) runner->Enable();
}

}  // namespace client
