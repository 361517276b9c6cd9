// What the local player does as he is told: which commands he takes, the marker where he walks to, teleports, rides.
#include "client/action/command/MoveCommands.h"
#include "client/effects/sound/SoundManager.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/looks/LoadModule.h"
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/entity/player/StorySystem.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/config/OptionInterface.h"
#include "client/net/Protocols.h"
#include "engine/core/Time.h"
#include "engine/math/Numbers.h"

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

// Some buffs forbid it.
void PlayerAvatar::ChangeDir(int dir, bool now) {
    if (!GetAbnormalCondition(eAbnormalConditions::eBuffForbidTurnDir)) PlayerAvatarBase::ChangeDir(dir, now);
}

// Without its command he would be caught in a state that only that ends: dead, teleported, in a body that isn't his.
static bool ChangesLifePlaceOrBody(eCommandType type) {
    return type == eCommandType::eTeleportCommand || type == eCommandType::eDeadCommand ||
           type == eCommandType::eReliveCommand || type == eCommandType::eAwakeCommand;
}

static bool IsDoneToHim(eCommandType type) {
    return ChangesLifePlaceOrBody(type) || type == eCommandType::eFlowReactCommand;
}

// A story moves him itself; on the way through a teleport point even a blow comes too late.
void PlayerAvatar::RunCommand(CommandPtr command) {
    const eCommandType type = command->CommandType();
    const auto* teleport = dynamic_cast<const TeleportCommand*>(RunningMainCommand());
    const bool departs = IsTeleporting() && teleport && teleport->isTeleportPoint();
    if (departs && !ChangesLifePlaceOrBody(type)) return;
    if (GetAbnormalCondition(eAbnormalConditions::eStory) && !IsDoneToHim(type)) return;
    PlayerAvatarBase::RunCommand(std::move(command));
}

// Nobody would see how he gets there, and the end of a played one could end the story.
bool PlayerAvatar::CommandTeleport(float x, float y, int extraid, int bid, float dir, float camYaw,
                                   bool isTeleportPoint) {
    if (GetAbnormalCondition(eAbnormalConditions::eStory)) {
        StopMainCommand();  // which may be a teleport to somewhere else
        TeleportImmediate(ToInt(dir), x, y, ToInt(camYaw), true);
    } else {
        PlayerAvatarBase::CommandTeleport(x, y, extraid, bid, dir, camYaw, isTeleportPoint);
        isDeparture_ = isTeleportPoint;  // not before: the end of another one may have been played just now
    }
    return true;
}

void PlayerAvatar::OnMoveCommandStart(int type, const Vec3& target, float) {
    LoadModule::intervalScale = 1;
    PlayerAvatarBase::OnMoveCommandStart(type, target, navModule()->navMeshPathEx().CaculateAllCornersDistance());
}

void PlayerAvatar::OnWalkCommandComplete() {
    LoadModule::intervalScale = 0;
}

// What is heard all the while that the local player runs: his feet, or his mount.

void PlayerAvatar::PlayRunAudio() {
    constexpr int riding = 28, onFoot = 39;
    SoundManager* sounds = SoundManager::Instance();
    if (!sounds) return;
    const bool runs = CurrentAnimationID() == ActorAnimationID::walk, rides = IsRiding();
    if (footStepAudio > 0 && runs && rides == isMountBef) return;
    if (footStepAudio > 0) sounds->StopEffect(std::exchange(footStepAudio, 0));
    if (!runs) return;
    footStepAudio = sounds->PlayEffect(rides ? riding : onFoot, true, 0, 0);
    isMountBef = rides;
}

void PlayerAvatar::StopRunAudio() {
    if (SoundManager* sounds = SoundManager::Instance(); sounds && footStepAudio > 0) sounds->StopEffect(footStepAudio);
    footStepAudio = 0;
}

// The player gets on his mount by himself after a long enough way on foot, if his scripts agree, and off it when he
// casts a skill.

void PlayerAvatar::CheckUpMount() {
    const float enough = OptionInterface::playerUpMountDistance;
    const bool counts = enough > 0 && IsMoving() && !isInAttackingAIState && !IsMounting();
    walkDistanceWithoutBattleState = counts ? walkDistanceWithoutBattleState + MoveSpeed() * Time::delta() : 0;
    if (counts && walkDistanceWithoutBattleState >= enough && OnReachUpMountDistance())
        walkDistanceWithoutBattleState = 0;
}

void PlayerAvatar::GetOffToCast(Creature& player) {
    if (player.GetAttrInt(actor_def::P_MOUNT) == 0) return;
    player.UnMountInternal(false);
    Protocols::Protocol_19::Protocol_11_send(0);
}

}  // namespace client
