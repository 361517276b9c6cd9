#include "client/entity/creature/CreatureCommands.h"

#include "client/action/command/AnyCommand.h"
#include "client/action/command/LifeCommands.h"
#include "client/action/command/MoveCommands.h"
#include "client/action/graph/ActionSystemConfig.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/modules/ActionModule.h"
#include "client/entity/modules/CommandModule.h"
#include "client/entity/modules/NavModule.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/contracts/IMapCamera.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "client/scene/MapHelper.h"
#include "client/scene/ground/PhysicsUtil.h"
#include "engine/math/Numbers.h"

namespace client {

static const CommandPrioritySetting& Priorities() {
    return CommandDefines::commandPrioritySetting;
}

// Who was told of something may have ended its life on the way here.
void CreatureCommands::RunCommand(CommandPtr command) {
    if (isInPool()) return;
    if (CommandModule* commands = commandModule()) commands->RunCommand(std::move(command));
}

// ---- walks

eWalkCommandResult CreatureCommands::CommandWalk(const Vec3& pos, bool isJoyStickMove, int animatorID) {
    if (Position2DEquals(pos) && !IsMoving()) return eWalkCommandResult::eArrived;
    if (IsWalkingTo(pos, 0.625f)) return eWalkCommandResult::eOK;
    const eWalkCommandResult allowed = CanRunWalkCommand();
    if (allowed != eWalkCommandResult::eOK) return allowed;
    return RunWalkCommand(pos, isJoyStickMove, animatorID) ? eWalkCommandResult::eOK : eWalkCommandResult::eError;
}

bool CreatureCommands::Walk(const Vec3& pos, int animatorID) {
    const eWalkCommandResult result = CommandWalk(pos, false, animatorID);
    return result == eWalkCommandResult::eArrived || result == eWalkCommandResult::eOK;
}

eWalkCommandResult CreatureCommands::CommandWalkXZ(float x, float y, float z, int animatorID) {
    DetectGround(x, z, y);
    return CommandWalk({x, y, z}, false, animatorID);
}

bool CreatureCommands::RunWalkCommand(const Vec3& target, bool isJoyStickMove, int) {
    if (isJoyStickMove)
        navModule()->SetDirectPathTarget(target);
    else if (!FindPath(PhysicsUtil::GetTerrainPosition(target), true))
        return false;
    auto walk = CommandPool::Spawn<WalkNavMeshCommand>();
    walk->Init(self(), Priorities().Walk, target);
    RunCommand(std::move(walk));
    return true;
}

bool CreatureCommands::ServerMove(const Vec3& pos) {
    const Command* main = CurrentMainCommand();
    if (!main || !main->CanWalk()) StopMainCommand();
    auto move = CommandPool::Spawn<AnyCommandMove>();
    move->Init(self(), Priorities().Walk, pos);
    RunCommand(std::move(move));
    return true;
}

void CreatureCommands::RunWalkAnimator() {
    const float factor =
        Command::WalkFactor(self(), CommandDefines::cMinAnimtorSpeed, CommandDefines::cMaxAnimtorSpeed);
    RunAnimator(CommandDefines::cWalkAnimationID, false, factor);
}
void CreatureCommands::RunIdleAnimator() {
    SetAnimatorHighestPriorityPose(true);
    RunAnimator(CommandDefines::cIdleAnimationID, false, 1);
}

void CreatureCommands::SendNextPosToServer(const Vec3& start) {
    if (auto* walk = dynamic_cast<WalkNavMeshCommand*>(RunningMoveCommand())) walk->SendToServer(start);
}

// ---- teleports

bool CreatureCommands::CommandTeleport(float x, float y, int extraid, int bid, float dir, float camYaw,
                                       bool isTeleportPoint) {
    auto teleport = CommandPool::Spawn<TeleportCommand>();
    teleport->Init(self(), bid, 0, {x, 0, y}, extraid, ToInt(dir), ToInt(camYaw), isTeleportPoint);
    RunCommand(std::move(teleport));
    return true;
}

void CreatureCommands::OnCommandTeleportComplete() {
    SetAbnormalCondition(eAbnormalConditions::eTeleported, false, true);
}

void CreatureCommands::TeleportImmediate(int dir, float x, float z, int camYaw, bool resetCameraPositionNow) {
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

// ---- life and death

bool CreatureCommands::CommandDead(bool kick, int dispear, int64_t killer) {
    StopMoveCommand(false);
    EndMoveTween(false);
    self().UnMount(true);  // who falls lies beside his mount
    DoNormalCommandDead(kick, dispear, false, 0, killer);
    m_IsDeadCommandRunning = true;
    return true;
}

void CreatureCommands::DoNormalCommandDead(bool, int dispear, bool isBaiShi, float delayRemove, int64_t killer) {
    const int usual = dispear ? eDefaultActionBehaviors::disappearID : eDefaultActionBehaviors::deadID;
    const int own = dispear ? m_DisappearBehavior : m_DeadBehavior;
    auto death = CommandPool::Spawn<DeadCommand>();
    death->Init(self(), own == -1 ? usual : own, Priorities().Dead,
                {.isBaiShi = isBaiShi, .delayRemove = delayRemove, .killer = killer});
    RunCommand(std::move(death));
}

void CreatureCommands::OnCommandDeadComplete() {
    SetCurrentTarget(nullptr, true);
    m_IsDeadCommandRunning = false;
}

bool CreatureCommands::CommandRelive() {
    SetShowShadow(true);
    return true;
}

bool CreatureCommands::CommandBeCapture(int bid, int) {
    CommandAny(bid, 0);
    return true;
}

// ---- what scripts, buffs and blows make it do

int CreatureCommands::CommandAny(int id, int p, std::function<bool(AnyCommand&)> update, std::function<void()> end,
                                 std::function<void()> complete) {
    auto any = CommandPool::Spawn<AnyCommand>();
    const int guid = any->guid;
    any->Init(self(), id, p, 0);
    any->SetUpdateCallback(std::move(update));
    any->SetEndCallback(std::move(end));
    any->SetCompleteCallback(std::move(complete));
    RunCommand(std::move(any));
    return guid;
}

void CreatureCommands::CommandCollection(int nActionID) {
    auto collect = CommandPool::Spawn<CollectCommand>();
    collect->Init(self(), nActionID, 0, 0);
    RunCommand(std::move(collect));
}

bool CreatureCommands::CommandTurn(float dir) {
    SetTargetDir(dir);
    StopMainCommand();
    auto turn = CommandPool::Spawn<AnyCommand>();
    turn->Init(self(), eDefaultActionBehaviors::serverNPCTurnaroundID, Priorities().None, 0);
    turn->SetCommandTag(eCommandTag::eTurn);
    RunCommand(std::move(turn));
    return true;
}

// ---- stopping

bool CreatureCommands::StopCommand(int layer, Command* stopBy) {
    CommandModule* commands = FindModule<CommandModule>();
    return commands && commands->StopCommand(layer, stopBy);
}

void CreatureCommands::StopMoveCommand(bool restoreIdle) {
    StopCommand(1, nullptr);
    if (restoreIdle && !IsDead() && !IsRunningMainCommand() && CurrentAnimationID() > 0)
        RunAnimator(ActorAnimationID::stand, false, 1);
}

void CreatureCommands::StopMove(bool restoreIdle, bool stopTween) {
    StopMoveCommand(restoreIdle);
    if (stopTween) EndMoveTween(false);
}

void CreatureCommands::StopAllCommands() {
    StopMainCommand();
    StopMove(true, true);
}

// ---- word for those that run

bool CreatureCommands::OnCommandEvent(eCommandEvent event, int paramID) {
    CommandModule* commands = FindModule<CommandModule>();
    return commands && commands->OnCommandEvent(event, paramID);
}
void CreatureCommands::SendCommandMessage(eCommandType type, eCommandMessage msg, int id, int param) {
    if (CommandModule* commands = FindModule<CommandModule>()) commands->SendCommandMessage(type, msg, id, param);
}

// ---- what runs

Command* CreatureCommands::CurrentMainCommand() const {
    const CommandModule* commands = FindModule<CommandModule>();
    return commands ? commands->CurrentMainCommand() : nullptr;
}
int CreatureCommands::RunningMainCommandType() const {
    const Command* running = RunningMainCommand();
    return running ? int(running->CommandType()) : -1;
}

static const ICommandSupportMove* MoveOf(Command* command) {
    return command ? command->supportMove() : nullptr;
}
static bool LeadsTo(const ICommandSupportMove* move, const Vec3& pos, float srqMagnitude) {
    return move && SqrDistance(move->moveTargetPosition().xz(), pos.xz()) <= srqMagnitude;
}

Vec3 CreatureCommands::moveTargetPosition() const {
    const ICommandSupportMove* move = MoveOf(RunningMoveCommand());
    return move ? move->moveTargetPosition() : Vec3::zero;
}
bool CreatureCommands::IsWalkingTo(const Vec3& pos, float srqMagnitude) const {
    return LeadsTo(MoveOf(RunningMoveCommand()), pos, srqMagnitude);
}
bool CreatureCommands::IsMovingTo(const Vec3& pos, float srqMagnitude) const {
    const ICommandSupportMove* main = MoveOf(RunningMainCommand());
    return IsWalkingTo(pos, srqMagnitude) || (main && main->isMoving() && LeadsTo(main, pos, srqMagnitude));
}

bool CreatureCommands::GetKickable(const Vec3& dst, float kickout, float& x, float& z) {
    Vec3 end;
    if (!IsKickable() || !MapHelper::PushOrPullPosition(GetPosition3D(), dst, kickout, true, end)) return false;
    x = end.x;
    z = end.z;
    return true;
}

// ---- behaviours on action runners

ActionRunner* CreatureCommands::mainActionRunner() {
    ActionModule* actions = actionModule();
    return actions ? &actions->mainActionRunner() : nullptr;
}
ActionRunner* CreatureCommands::GetRuntimeActionRunner(int) {
    ActionModule* actions = actionModule();
    return actions ? &actions->GetRuntimeActionRunner() : nullptr;
}
void CreatureCommands::DisableRuntimeActionRunner() {
    if (ActionModule* actions = FindModule<ActionModule>()) actions->DisableRuntimeActionRunner();
}

ActionRunner* CreatureCommands::SetupActionManager(int btype, int behaviorid) {
    ActionRunner* runner = mainActionRunner();
    if (runner && ActionSystemConfig::Instance().SetupCommon(*runner, behaviorid)) return runner;
    LogError("unable to load behavoir {} {}", btype, behaviorid);
    return nullptr;
}

bool CreatureCommands::DoBehavior(int btype, int behaviorid) {
    ActionRunner* runner = SetupActionManager(btype, behaviorid);
    if (runner) runner->Enable();
    return runner;
}
bool CreatureCommands::DoBehavior(int behaviorid) {
    ActionRunner* runner = GetRuntimeActionRunner(0);
    return runner && runner->Run(behaviorid);
}

// Who flinches when he is hit: who staggers, as the server tells, at each blow; a monster that stands, now and then.
// And whose body flashes.

void CreatureCommands::CommandHitReact(bool) {
    if (Command* main = RunningMainCommand()) {
        Command::InUse use(*main);
        main->OnCommandEvent(eCommandEvent::eHitRecat, 0);
        return;
    }
    auto react = CommandPool::Spawn<HitReactCommand>();
    react->Init(self(), eDefaultActionBehaviors::getHitID, CommandDefines::commandPrioritySetting.None, 0);
    react->SetCommandTag(eCommandTag::eHitReact);
    RunCommand(std::move(react));
}

void CreatureCommands::DOHitReactAnimation() {
    RunAnimator(ActorAnimationID::getHit, false, 1);
}

}  // namespace client
