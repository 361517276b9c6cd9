#include "client/entity/commands/PlayerSkillCommand.h"

#include "client/action/ActionDefine.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/entity/skills/CreatureSkills.h"
#include "client/frame/MsgDispatcher.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace client {

// ---- PlayerSkillCommand

void PlayerSkillCommand::OnStart() {
    PlayerAvatar::GetOffToCast(*m_Creature);
    CastSkillCommand::OnStart();
}

void PlayerSkillCommand::DoServer() {
    if (m_Creature->IsEntityOf(TYPE_MAIN_PLAYER) && m_SkillConfig)
        if (Creature* target = Target()) m_Creature->skills().OnCastAt(*target, *m_SkillConfig);
    TellServer();
}

eCommandState PlayerSkillCommand::OnUpdate() {
    if (m_NextSkillID < 1) {
        if (m_ChannelType == SkillChannelType::buffDuration) return eCommandState::eRunning;
        if (m_ChannelType != SkillChannelType::fixedDuration) return OnBehaviorUpdate();
        OnBehaviorTimeUpdate();
        return UpdateChannel();
    }
    if (Time::exactUnscaledTime() > m_NextSkillDueTime) {
        m_Priority = CommandDefines::commandPrioritySetting.None;
        return CastNextSkill();
    }
    OnBehaviorTimeUpdate();
    return eCommandState::eRunning;
}

void PlayerSkillCommand::OnComplete() {
    MsgDispatcher::SendMessage(GlobalEventType::EVT_PLAYER_USESKILL_TIME_END, {m_SkillID, 0.0f});
}

bool PlayerSkillCommand::OnCommandEvent(eCommandEvent event, int) {
    if (event != eCommandEvent::eKickEvent) return true;
    if (m_SkillAction) LogWarning("OnCommandKickEvent Not Impl");
    return m_SkillAction != nullptr;
}

}  // namespace client
