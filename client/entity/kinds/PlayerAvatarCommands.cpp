// What the local player does as he is told: which commands he takes, his walks from start to end, and teleports.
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

// ---- which commands he takes

// Without its command he would be caught in a state that only that ends: dead, teleported, in a body that isn't his.
static bool ChangesLifePlaceOrBody(eCommandType type) {
    return type == eCommandType::eTeleportCommand || type == eCommandType::eDeadCommand ||
           type == eCommandType::eReliveCommand || type == eCommandType::eAwakeCommand;
}

// A story moves him itself. What the server does to him counts as ever.
static bool IsRefusedInStory(const Creature& player, eCommandType type) {
    return player.GetAbnormalCondition(eAbnormalConditions::eStory) && type != eCommandType::eFlowReactCommand &&
           !ChangesLifePlaceOrBody(type);
}

// On the way through a teleport point even a blow comes too late.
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

// Some buffs forbid it.
void PlayerAvatar::ChangeDir(int dir, bool now) {
    if (!GetAbnormalCondition(eAbnormalConditions::eBuffForbidTurnDir)) PlayerAvatarBase::ChangeDir(dir, now);
}

void PlayerAvatar::EnableTrain(bool train) {
    PlayerAvatarBase::EnableTrain(train);
    ShowDirectionArrow(!train && PlayerAvatarControl::IsJoyMove());
}

// ---- a walk, from its start to its end. The marker that shows where to goes with it.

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

// A walk ends with one of two: Stop, when it was broken off (`nextType` tells by what, perhaps the next walk), or End,
// when he arrived or never got away. `OnWalkCommandComplete` comes after either, each time.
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

// The last that is heard of a walk, whether he arrived, was stopped, or already walks on somewhere else.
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

// ---- the walk that waits until he is free. What he does by himself makes him forget it.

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

// ---- where the server and the scripts place him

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

// In a story nobody would see how he gets there, and the end of a played one could end the story.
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

}  // namespace client
