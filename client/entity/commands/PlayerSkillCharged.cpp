// A skill that is charged in stages while its button is held, until the player or the last stage releases it.
#include "client/action/ActionDefine.h"
#include "client/entity/casts/SkillControl.h"
#include "client/entity/commands/PlayerSkillCommand.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/frame/MsgDispatcher.h"
#include "engine/core/Time.h"

namespace client {

PlayerSkillCharged* PlayerSkillCharged::HeldBy(const Creature& creature) {
    auto* charged = dynamic_cast<PlayerSkillCharged*>(creature.CurrentMainCommand());
    return charged && charged->mIsCharging ? charged : nullptr;
}

void PlayerSkillCharged::Reset() {
    ChainSkills.clear();
    mIsCharging = false;
    CastSkillWithTimeCommand::Reset();
}

void PlayerSkillCharged::OnStart() {
    if (!m_SkillConfig) return;
    if (IsClient) PlayerAvatar::GetOffToCast(*m_Creature);
    m_FirstSkillID = m_SkillID;
    DoRedirectTarget();
    DoBehavior();
    mIsCharging = true;
    m_Priority = CommandDefines::commandPrioritySetting.None;
    m_SkillConfig->ParseChargeTime(ChainSkills, m_SkillLevel);
    mStartChargeTime = Time::exactUnscaledTime();
    if (!IsClient) return;
    m_IsMoving = false;
    m_Targets.clear();
    SkillControl::SendUseSkillServer(*m_Creature, {.skillID = m_SkillID});
}

void PlayerSkillCharged::DoBehavior() {
    if (m_SkillConfig->behaviorid == 0) return;
    ActionRunner* runner = SetupBehavior();
    if (!runner) return;
    runner->SetSharedVariable(N_SWITCH, ChargeIndex);
    ShowChargeTime(m_SkillConfig->GetChargeTime(m_SkillLevel));
    runner->Enable();
}

eCommandState PlayerSkillCharged::OnUpdate() {
    if (m_CommandState == eCommandState::eFail) return m_CommandState;
    // The runner is inactive if another behaviour has taken it.
    if (mIsCharging && m_ActionRunner && m_ActionRunner.status() == ActionStatus::Inactive) BreakOff();
    if (mIsCharging) {
        Charge();
        m_IsReadyForNextCommand = false;
        return eCommandState::eRunning;
    }
    if (m_NextSkillID >= 1 && Time::exactUnscaledTime() > m_NextSkillDueTime) return CastNextSkill();
    return m_NextSkillID < 1 && IsChannelCommand() ? UpdateChannel() : OnBehaviorUpdate();
}

// Changes to the next stage of the charge when its time has come. Each stage is a skill of its own; after the last one,
// the charge is released.
void PlayerSkillCharged::Charge() {
    if (ChainSkills.empty() || Time::exactUnscaledTime() - mStartChargeTime <= ChainSkills.front().skillduetime) return;
    const int skill = ChainSkills.front().skillid;
    ChainSkills.erase(ChainSkills.begin());
    ++ChargeIndex;
    if (ChainSkills.empty()) {
        if (IsClient) ChargeCast();
        return;
    }
    LoadSkillConfig(skill);
    if (m_SkillConfig)
        DoBehavior();
    else
        m_CommandState = eCommandState::eFail;
}

void PlayerSkillCharged::ChargeCast() {
    mIsCharging = false;
    m_Priority = CommandDefines::commandPrioritySetting.CastSkill;
    PrepareHere();
    if (m_IsMoving) TellMove(m_MovePosition);
    SetVariable(B_END_CHARGE, true);
    TellServer();
    MsgDispatcher::SendMessage(GlobalEventType::EVT_PLAYER_USESKILL_TIME_END, {m_SkillID, 0.0f});
}

// Cancels the charge without casting. The behaviour may continue, but other commands are accepted.
void PlayerSkillCharged::BreakOff() {
    mIsCharging = false;
    m_IsReadyForNextCommand = true;
    ShowChargeTime(0);
}

// Handles messages about this charge. The server always sends the id of the first stage's skill, so it is replaced by
// that of the current stage.
bool PlayerSkillCharged::SendMessage(eCommandMessage message, eCommandType type, int id, int param) {
    constexpr int stopsCharge = 0;
    if (id == m_FirstSkillID) id = m_SkillID;
    const bool isOver = CastSkillWithTimeCommand::SendMessage(message, type, id, param);
    if (mIsCharging && id == m_SkillID && message == eCommandMessage::eStopCast && param == stopsCharge) BreakOff();
    return isOver;
}

void PlayerSkillCharged::ServerChargeEnd(float x, float z) {
    mIsCharging = false;
    SetMove({x, z});
    if (m_IsMoving) TellMove(m_MovePosition);
    SetVariable(B_END_CHARGE, true);
}

void PlayerSkillCharged::OnComplete() {
    ShowChargeTime(0);
}
void PlayerSkillCharged::ShowChargeTime(float seconds) const {
    if (m_Creature->IsEntityOf(TYPE_MAIN_PLAYER))
        MsgDispatcher::SendMessage(GlobalEventType::UIEVT_SET_ENERGY_TIME, {seconds});
}

}  // namespace client
