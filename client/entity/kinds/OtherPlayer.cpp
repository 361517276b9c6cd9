#include "client/entity/kinds/OtherPlayer.h"

#include "client/entity/control/PKModeControl.h"
#include "client/entity/world/EntityManager.h"

namespace client {

// ---- commands

void OtherPlayer::OnCommandTeleportComplete() {
    Avatar::OnCommandTeleportComplete();
    if (EntityManager* world = EntityManager::Instance()) world->OnTeleportFinish(handle());
}

bool OtherPlayer::CommandDead(bool kick, int dispear, int64_t killer) {
    RelieveAttack();
    SetHUDEnable(true, HideEntityReasonFlag::Dead);
    return Avatar::CommandDead(kick, dispear, killer);
}

void OtherPlayer::OnRecycle(bool onDestroy) {
    RelieveAttack();
    Avatar::OnRecycle(onDestroy);
}

// ---- camp, updated when the player's team, guild or stand point changes

void OtherPlayer::InitAIProperty() {
    m_CampValue =
        PKModeControl::handlePKModeInPlinth ? PKModeControl::GetCampType(*this) : EntityDefines::NeutralCampValue;
    m_AIGroupID = EntityDefines::AIGroupOthers;
}

void OtherPlayer::RefreshCamp() {
    if (!PKModeControl::handlePKModeInPlinth) return;
    SetCampValue(PKModeControl::GetCampType(*this));
    PKModeControl::RefreshPets(*this);
}

bool OtherPlayer::IntAttrChangeHandler(int key, int old_value) {
    const bool isDone = Avatar::IntAttrChangeHandler(key, old_value);
    if (key == creature_def::P_STAND_POINT && GetAttrInt(key) != old_value) RefreshCamp();
    return isDone;
}

bool OtherPlayer::UIntAttrChangeHandler(int key, uint32_t old_value) {
    const bool isDone = Avatar::UIntAttrChangeHandler(key, old_value);
    const bool decides = key == actor_def::P_TEAM_ID || key == actor_def::P_SOCIAL;
    if (decides && GetAttrUInt(key) != old_value) RefreshCamp();
    return isDone;
}

void OtherPlayer::OnUlongChange(int key, uint64_t new_value, uint64_t old_value) {
    Avatar::OnUlongChange(key, new_value, old_value);
    if (key == actor_def::P_GUILD_ID && new_value != old_value) RefreshCamp();
}

}  // namespace client
