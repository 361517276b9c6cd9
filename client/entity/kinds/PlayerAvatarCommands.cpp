// What the local player does as he is told: which commands he takes, the marker where he walks to, teleports, rides.
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/entity/player/StorySystem.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/entity/world/EntityManager.h"

namespace client {

bool PlayerAvatar::IsCastMovingSkill() const {
    const Command* main = CurrentMainCommand();
    return main && main->isSkill() && HasMoveTween();
}

// ---- his commands

bool PlayerAvatar::CommandIdle() {
    return CommandAny(eDefaultActionBehaviors::playerIdleID, 0) > 0;
}

bool PlayerAvatar::RunWalkCommand(const Vec3& target, bool isJoyStickMove, int animatorID) {
    const bool walks = PlayerAvatarBase::RunWalkCommand(target, isJoyStickMove, animatorID);
    if (!walks)
        PlayerAvatarControl::StopGotoEffect();
    else if (std::exchange(ShowGotoMarker, false))
        PlayerAvatarControl::PlayGotoEffect(target);
    return walks;
}

void PlayerAvatar::StopMoveCommand(bool restoreIdle) {
    PlayerAvatarControl::StopGotoEffect();
    PlayerAvatarBase::StopMoveCommand(restoreIdle);
}
void PlayerAvatar::StartMoveTween(const Vec3& target, Ease ease, float moveSpeed, bool isOnGround) {
    PlayerAvatarControl::StopGotoEffect();
    PlayerAvatarBase::StartMoveTween(target, ease, moveSpeed, isOnGround);
}
void PlayerAvatar::OnMoveCommandStop(int type, int nextType) {
    PlayerAvatarControl::StopGotoEffect();
    PlayerAvatarBase::OnMoveCommandStop(type, nextType);
}
void PlayerAvatar::OnMoveCommandEnd(int type, int endMode) {
    if (endMode == int(eMoveCommandEndMode::WalkCommandEnd) && !PlayerAvatarControl::IsJoyMove())
        RunAnimator(CommandDefines::cIdleAnimationID, false, 1);
    walkDistanceWithoutBattleState = 0;
    PlayerAvatarControl::StopGotoEffect();
    PlayerAvatarBase::OnMoveCommandEnd(type, endMode);
}

void PlayerAvatar::SetLocationXZCMeter(int nx, int nz) {
    float x = float(nx) * EntityDefines::CMETER_TO_METER, z = float(nz) * EntityDefines::CMETER_TO_METER;
    CaculateCanMovePositionInRange(x, z);
    SetLocationXZ(x, z);
}

void PlayerAvatar::ResetLocationFromServer(float x, float z) {
    PlayerAvatarBase::ResetLocationFromServer(x, z);
    OnEntityEvent(eEntityEvent::eResetPosition, x, z);
}

bool PlayerAvatar::CheckIfArrivedTeleport() {
    return PlayerAvatarControl::CheckIfArrivedTeleport();
}

// A departure ends the story that goes with it. One that began while somebody threw him goes on.
void PlayerAvatar::OnCommandTeleportComplete() {
    PlayerAvatarBase::OnCommandTeleportComplete();
    StorySystem& story = StorySystem::Instance();
    if (isDeparture_ || !story.IsPlayStory()) story.SetStoryState(eStoryState::eSuccess);
    if (EntityManager* world = EntityManager::Instance()) world->OnPlayerTeleportFinish();
}
void PlayerAvatar::HandleTeleportFinish(uint32_t type, int actionid) {
    constexpr uint32_t byPoint = 1, byKick = 3;
    if (type == byPoint || type == byKick) OnTeleportEvent(true, uint8_t(type), actionid);
}

bool PlayerAvatar::CommandDead(bool kick, int dispear, int64_t killer) {
    RelieveAttack();
    if (PlayerAvatarControl::IsJoyMove()) PlayerAvatarControl::OnJoystickMoveEnd();
    return PlayerAvatarBase::CommandDead(kick, dispear, killer);
}

void PlayerAvatar::EnableTrain(bool train) {
    PlayerAvatarBase::EnableTrain(train);
    ShowDirectionArrow(!train);
}

}  // namespace client
