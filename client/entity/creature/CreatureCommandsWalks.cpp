// Walks ordered by this client, moves ordered by the server, and immediate teleports.
#include "client/entity/commands/AnyCommand.h"
#include "client/entity/commands/MoveCommands.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/modules/NavModule.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/contracts/IMapCamera.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "client/scene/ground/PhysicsUtil.h"
#include "engine/math/Numbers.h"

namespace client {

eWalkCommandResult Creature::CommandWalk(const Vec3& pos, bool isJoyStickMove, int animatorID) {
    if (Position2DEquals(pos) && !IsMoving()) return eWalkCommandResult::eArrived;
    if (IsWalkingTo(pos, 0.625f)) {
        SteppingCommand::SetPace(self(), MoveSpeed());
        return eWalkCommandResult::eOK;
    }
    const eWalkCommandResult allowed = CanRunWalkCommand();
    if (allowed != eWalkCommandResult::eOK) return allowed;
    return RunWalkCommand(pos, isJoyStickMove, animatorID) ? eWalkCommandResult::eOK : eWalkCommandResult::eError;
}

bool Creature::Walk(const Vec3& pos, int animatorID) {
    const eWalkCommandResult result = CommandWalk(pos, false, animatorID);
    return result == eWalkCommandResult::eArrived || result == eWalkCommandResult::eOK;
}

eWalkCommandResult Creature::CommandWalkXZ(float x, float y, float z, int animatorID) {
    DetectGround(x, z, y);
    return CommandWalk({x, y, z}, false, animatorID);
}

bool Creature::RunWalkCommand(const Vec3& target, bool isJoyStickMove, int) {
    if (isJoyStickMove)
        navModule()->SetDirectPathTarget(target);
    else if (!FindPath(PhysicsUtil::GetTerrainPosition(target), true))
        return false;
    auto walk = CommandPool::Spawn<WalkNavMeshCommand>();
    walk->Init(self(), CommandDefines::commandPrioritySetting.Walk, target);
    RunCommand(std::move(walk));
    return true;
}

// Starts a move ordered by the server. Distant creatures aren't updated in every frame, so a pending update is carried
// out first: its time belongs to the previous command. A creature that receives moves all the time gets no other
// updates, and would never become visible without this one. Traps keep their main command while they move.
bool Creature::ServerMove(const Vec3& pos) {
    if (m_UpdateTimePassed > 0) {
        m_LocalDeltaTime = std::exchange(m_UpdateTimePassed, 0);
        if (RunUpdateEvents() && RunLateUpdateEvents()) TurnAndStand();
    }
    const Command* main = CurrentMainCommand();
    if (!IsEntityOf(TYPE_OBJ) && (!main || !main->CanWalk())) StopMainCommand();
    auto move = CommandPool::Spawn<AnyCommandMove>();
    move->Init(self(), CommandDefines::commandPrioritySetting.Walk, pos);
    RunCommand(std::move(move));
    return true;
}

void Creature::SendNextPosToServer(const Vec3& start) {
    if (auto* walk = dynamic_cast<WalkNavMeshCommand*>(RunningMoveCommand())) walk->SendToServer(start);
}

void Creature::RunWalkAnimator() {
    const float factor =
        Command::WalkFactor(self(), CommandDefines::cMinAnimtorSpeed, CommandDefines::cMaxAnimtorSpeed);
    RunAnimator(CommandDefines::cWalkAnimationID, false, factor);
}
void Creature::RunIdleAnimator() {
    SetAnimatorHighestPriorityPose(true);
    RunAnimator(CommandDefines::cIdleAnimationID, false, 1);
}

// ---- target of the current walk

static const ICommandSupportMove* MoveOf(Command* command) {
    return command ? command->supportMove() : nullptr;
}
static bool LeadsTo(const ICommandSupportMove* move, const Vec3& pos, float srqMagnitude) {
    return move && SqrDistance(move->moveTargetPosition().xz(), pos.xz()) <= srqMagnitude;
}

Vec3 Creature::moveTargetPosition() const {
    const ICommandSupportMove* move = MoveOf(RunningMoveCommand());
    return move ? move->moveTargetPosition() : Vec3::zero;
}
bool Creature::IsWalkingTo(const Vec3& pos, float srqMagnitude) const {
    return LeadsTo(MoveOf(RunningMoveCommand()), pos, srqMagnitude);
}
bool Creature::IsMovingTo(const Vec3& pos, float srqMagnitude) const {
    const ICommandSupportMove* main = MoveOf(RunningMainCommand());
    return IsWalkingTo(pos, srqMagnitude) || (main && main->isMoving() && LeadsTo(main, pos, srqMagnitude));
}

// ---- teleports

bool Creature::CommandTeleport(float x, float y, int extraid, int bid, float dir, float camYaw, bool isTeleportPoint) {
    auto teleport = CommandPool::Spawn<TeleportCommand>();
    teleport->Init(self(), bid, 0, {x, 0, y}, extraid, ToInt(dir), ToInt(camYaw), isTeleportPoint);
    RunCommand(std::move(teleport));
    return true;
}

void Creature::OnCommandTeleportComplete() {
    SetAbnormalCondition(eAbnormalConditions::eTeleported, false, true);
}

void Creature::TeleportImmediate(int dir, float x, float z, int camYaw, bool resetCameraPositionNow) {
    auto* world = dynamic_cast<EntityManager*>(entityWorld());
    if (world && world->OnTeleportFinish(handle())) return;
    SetAbnormalCondition(eAbnormalConditions::eTeleported, true);
    if (dir >= 0) ChangeDir(dir, true);
    ResetLocationFromServer(x, z);
    SetAbnormalCondition(eAbnormalConditions::eTeleported, false);
    IMapCamera* camera = IsEntityOf(TYPE_MAIN_PLAYER) ? MapCameraLocator::mapCamera() : nullptr;
    if (!camera) return;
    if (resetCameraPositionNow) camera->ResetCameraPositionNow();
    if (camYaw >= 0) camera->SetXAxisValue(float(camYaw));
}

}  // namespace client
