// Commands of the local player: which are accepted, walks from start to end, and teleports.
#include "client/entity/commands/MoveCommands.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/looks/LoadModule.h"
#include "client/entity/modules/NavModule.h"
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/entity/player/StorySystem.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/entity/world/EntityManager.h"
#include "engine/math/Numbers.h"

namespace client {

// ---- accepting commands

// Returns true for commands that are never refused. Only they end the states dead, teleported and transformed; without
// them the player would be stuck.
static bool ChangesLifePlaceOrBody(eCommandType type) {
    return type == eCommandType::eTeleportCommand || type == eCommandType::eDeadCommand ||
           type == eCommandType::eReliveCommand || type == eCommandType::eAwakeCommand;
}

// Returns true if the command is refused because a cut-scene is playing. A hit may still throw the player, and the
// commands accepted by ChangesLifePlaceOrBody are allowed, too.
static bool IsRefusedInStory(const Creature& player, eCommandType type) {
    return player.GetAbnormalCondition(eAbnormalConditions::eStory) && type != eCommandType::eFlowReactCommand &&
           !ChangesLifePlaceOrBody(type);
}

// Returns true if the command is refused because the player is leaving through a teleport point. Not even a hit
// interrupts that.
static bool IsRefusedOnDeparture(const Creature& player, eCommandType type) {
    const auto* teleport = dynamic_cast<const TeleportCommand*>(player.RunningMainCommand());
    return player.IsTeleporting() && teleport && teleport->isTeleportPoint() && !ChangesLifePlaceOrBody(type);
}

void PlayerAvatar::RunCommand(CommandPtr command) {
    const eCommandType type = command->CommandType();
    if (IsRefusedOnDeparture(*this, type) || IsRefusedInStory(*this, type)) return;
    PlayerAvatarBase::RunCommand(std::move(command));
}

bool PlayerAvatar::CommandIdle() {
    return CommandAny(eDefaultActionBehaviors::playerIdleID, 0) > 0;
}

bool PlayerAvatar::CommandDead(bool kick, int dispear, int64_t killer) {
    RelieveAttack();
    if (PlayerAvatarControl::IsJoyMove()) PlayerAvatarControl::OnJoystickMoveEnd();
    ShowDirectionArrow(false);
    return PlayerAvatarBase::CommandDead(kick, dispear, killer);
}

// Turns the player, unless a buff forbids it.
void PlayerAvatar::ChangeDir(int dir, bool now) {
    if (!GetAbnormalCondition(eAbnormalConditions::eBuffForbidTurnDir)) PlayerAvatarBase::ChangeDir(dir, now);
}

void PlayerAvatar::EnableTrain(bool train) {
    PlayerAvatarBase::EnableTrain(train);
    ShowDirectionArrow(!train && PlayerAvatarControl::IsJoyMove());
}

// ---- walking, from start to end. The marker at the target disappears when the walk ends.

bool PlayerAvatar::RunWalkCommand(const Vec3& target, bool isJoyStickMove, int animatorID) {
    const bool walks = PlayerAvatarBase::RunWalkCommand(target, isJoyStickMove, animatorID);
    if (!walks)
        PlayerAvatarControl::StopGotoEffect();
    else if (std::exchange(ShowGotoMarker, false))
        PlayerAvatarControl::PlayGotoEffect(target);
    return walks;
}

void PlayerAvatar::OnMoveCommandStart(int type, const Vec3& target, float) {
    LoadModule::OthersDressLater();
    PlayerAvatarBase::OnMoveCommandStart(type, target, navModule()->navMeshPathEx().CaculateAllCornersDistance());
}

// Each walk ends with one of two calls: OnMoveCommandStop if it was interrupted (`nextType` is the type of the next
// command, which may be another walk), or OnMoveCommandEnd if the player arrived or couldn't start.
// OnWalkCommandComplete follows in both cases.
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

// Lets other creatures load their clothes without delay again. Called at the end of each walk, after OnMoveCommandStop
// or OnMoveCommandEnd.
void PlayerAvatar::OnWalkCommandComplete() {
    LoadModule::OthersDressAtOnce();
}

void PlayerAvatar::StopMoveCommand(bool restoreIdle) {
    PlayerAvatarControl::StopGotoEffect();
    PlayerAvatarBase::StopMoveCommand(restoreIdle);
}
void PlayerAvatar::StartMoveTween(const Vec3& target, Ease ease, float moveSpeed, bool isOnGround) {
    PlayerAvatarControl::StopGotoEffect();
    PlayerAvatarBase::StartMoveTween(target, ease, moveSpeed, isOnGround);
}

bool PlayerAvatar::IsCastMovingSkill() const {
    const Command* main = CurrentMainCommand();
    return main && main->isSkill() && HasMoveTween();
}

// ---- the walk that waits for the current command to end. Starting an AI cancels it.

void PlayerAvatar::UpdateTailCommand() {
    if (!m_TailCommand || IsRunningMainCommand() || HasAIModuleRunning() >= 0) return;
    const TailCommand command = *m_TailCommand;
    m_TailCommand.reset();
    command.Apply(*this);
}

bool PlayerAvatar::StartAI(const std::string& name, int index) {
    m_TailCommand.reset();
    return PlayerAvatarBase::StartAI(name, index);
}

// ---- positions set by the server and by scripts

void PlayerAvatar::SetLocationXZCMeter(int nx, int nz) {
    float x = float(nx) * EntityDefines::CMETER_TO_METER, z = float(nz) * EntityDefines::CMETER_TO_METER;
    CaculateCanMovePositionInRange(x, z);
    SetLocationXZ(x, z);
}

void PlayerAvatar::ResetLocationFromServer(float x, float z) {
    PlayerAvatarBase::ResetLocationFromServer(x, z);
    OnEntityEvent(eEntityEvent::eResetPosition, x, z);
}

// ---- teleports

bool PlayerAvatar::CheckIfArrivedTeleport() {
    return PlayerAvatarControl::CheckIfArrivedTeleport();
}

// During a cut-scene the player is moved at once: a teleport animation wouldn't be visible, and its end could end the
// cut-scene.
bool PlayerAvatar::CommandTeleport(float x, float y, int extraid, int bid, float dir, float camYaw,
                                   bool isTeleportPoint) {
    if (GetAbnormalCondition(eAbnormalConditions::eStory)) {
        StopMainCommand();  // the player may already be teleporting to another place
        TeleportImmediate(ToInt(dir), x, y, ToInt(camYaw), true);
    } else {
        PlayerAvatarBase::CommandTeleport(x, y, extraid, bid, dir, camYaw, isTeleportPoint);
        isDeparture_ = isTeleportPoint;  // set last, since the call above may complete an earlier teleport
    }
    return true;
}

// Leaving through a teleport point ends the cut-scene that belongs to it. After other teleports a cut-scene continues.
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

}  // namespace client
