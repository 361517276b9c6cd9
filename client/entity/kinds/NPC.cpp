#include "client/entity/kinds/NPC.h"

#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/commands/AnyCommand.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/entity/world/EntityDefines.h"
#include "client/files/ConfigHolders.h"
#include "client/tables/EntityTables.h"

namespace client {

void NPCBase::ChangeDir(int dir, bool now) {
    const Command* main = RunningMainCommand();
    if (main && main->CommandTag() == eCommandTag::eTurn) StopMainCommand();
    LivingCreature::ChangeDir(dir, now);
}

void NPCBase::InitProperty() {
    LivingCreature::InitProperty();
    InitLocationAndSpeed(*EntityAttr());
}

void NPCBase::OnInitVisible() {
    m_SupportCameraAction = false;
    LivingCreature::OnInitVisible();
    SetupHUDDisplay(false);
}

void NPCBase::InvakeBodyPartsDirtyPlinthHandler() {
    if (BodyID() != 0) ChangeBody(BodyID());
    RefreshFlowObjects();
}

bool NPCBase::ServerIdle() {
    DoBehavior(eDefaultActionBehaviors::serverNPCIdleID);
    return true;
}

// ---- revival

void NPCBase::Rise(std::function<void()> then) {
    auto relive = CommandPool::Spawn<AnyCommand>();
    relive->Init(*this, eDefaultActionBehaviors::reliveID, CommandDefines::commandPrioritySetting.None, 0);
    relive->SetCompleteCallback([who = Ref<Creature>(this), lying = CurrentAnimationID(), then] {
        if (who) who->StandUp(lying);
        if (who && then) then();
    });
    RunCommand(std::move(relive));
}
bool NPCBase::CommandRelive() {
    // The server may also refill the health of a creature that hasn't died, for example for the next phase of a fight.
    if (!m_HasDied) return LivingCreature::CommandRelive();
    EndDeath();
    Rise();
    return true;
}

// ---- removal

float NPCBase::DespawnTime(const monsterconfig& row, bool disappears) {
    return float(disappears ? row.disappear_time : row.delayRemove) * EntityDefines::MSEC_TO_SEC;
}

void NPCBase::EndBuffs() {
    buffs().StopAllBufferEffect();
    if (EntityAttr()) EntityAttr()->buffs.clear();
}

// ---- NPC

void NPC::InitAIProperty() {
    SelectEffectType = 3;
    m_CampValue = EntityDefines::NeutralCampValue;
}

void NPC::RunCommand(CommandPtr command) {
    if (!m_IsDeadCommandRunning) NPCBase::RunCommand(std::move(command));
}

}  // namespace client
