#include "client/entity/creature/Creature.h"

#include "client/action/ActionSystemConfig.h"
#include "client/entity/ai/AIDefines.h"
#include "client/entity/commands/AnyCommand.h"
#include "client/entity/commands/CommandModule.h"
#include "client/entity/commands/LifeCommands.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/looks/MountModule.h"
#include "client/entity/modules/ActionModule.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/scene/MapHelper.h"

namespace client {

static const CommandPrioritySetting& Priorities() {
    return CommandDefines::commandPrioritySetting;
}

// Ignores the command if a script has returned the creature to its pool in the meantime.
void Creature::RunCommand(CommandPtr command) {
    if (isInPool()) return;
    if (CommandModule* commands = commandModule()) commands->RunCommand(std::move(command));
}

// ---- life and death

bool Creature::CommandDead(bool kick, int dispear, int64_t killer) {
    StopMoveCommand(false);
    EndMoveTween(false);
    // Dismounts, so that the dead rider lies beside the mount.
    if (MountModule* mount = FindModule<MountModule>()) mount->UnMount(true);
    DoNormalCommandDead(kick, dispear, false, 0, killer);
    m_IsDeadCommandRunning = m_HasDied = true;
    return true;
}

void Creature::DoNormalCommandDead(bool, int dispear, bool isBaiShi, float delayRemove, int64_t killer) {
    const int usual = dispear ? eDefaultActionBehaviors::disappearID : eDefaultActionBehaviors::deadID;
    const int own = dispear ? m_DisappearBehavior : m_DeadBehavior;
    auto death = CommandPool::Spawn<DeadCommand>();
    death->Init(self(), own == -1 ? usual : own, Priorities().Dead,
                {.isBaiShi = isBaiShi, .delayRemove = delayRemove, .killer = killer});
    RunCommand(std::move(death));
}

void Creature::OnCommandDeadComplete() {
    SetCurrentTarget(nullptr, true);
    m_IsDeadCommandRunning = false;
}

bool Creature::CommandRelive() {
    SetShadowEnable(true, HideEntityReasonFlag::Dead);
    return true;
}

void Creature::StandUp(int lying) {
    if (CurrentAnimationID() < 0 || CurrentAnimationID() == lying) RunIdleAnimator();
}

bool Creature::CommandBeCapture(int bid, int) {
    CommandAny(bid, 0);
    return true;
}

// ---- actions started by scripts, buffs and hits

int Creature::CommandAny(int id, int p, std::function<bool(AnyCommand&)> update, std::function<void()> end,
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

void Creature::CommandCollection(int nActionID) {
    auto collect = CommandPool::Spawn<CollectCommand>();
    collect->Init(self(), nActionID, 0, 0);
    RunCommand(std::move(collect));
}

bool Creature::CommandTurn(float dir) {
    SetTargetDir(dir);
    StopMainCommand();
    auto turn = CommandPool::Spawn<AnyCommand>();
    turn->Init(self(), eDefaultActionBehaviors::serverNPCTurnaroundID, Priorities().None, 0);
    turn->SetCommandTag(eCommandTag::eTurn);
    RunCommand(std::move(turn));
    return true;
}

// ---- reactions to hits

void Creature::CommandHitReact(bool) {
    if (Command* main = RunningMainCommand()) {
        Command::InUse use(*main);
        main->OnCommandEvent(eCommandEvent::eHitRecat, 0);
        return;
    }
    auto react = CommandPool::Spawn<HitReactCommand>();
    react->Init(self(), eDefaultActionBehaviors::getHitID, Priorities().None, 0);
    react->SetCommandTag(eCommandTag::eHitReact);
    RunCommand(std::move(react));
}
void Creature::DOHitReactAnimation() {
    RunAnimator(ActorAnimationID::getHit, false, 1);
}

bool Creature::GetKickable(const Vec3& dst, float kickout, float& x, float& z) {
    Vec3 end;
    if (!IsKickable() || !MapHelper::PushOrPullPosition(GetPosition3D(), dst, kickout, true, end)) return false;
    x = end.x;
    z = end.z;
    return true;
}

// ---- states of the server's AI

static void SetServerAIState(entity_attr& record, uint32_t AIType, bool flag) {
    const uint32_t bit = 1u << (AIType & 31), states = uint32_t(record.entity_ai_state());
    record.set_entity_ai_state(int(flag ? states | bit : states & ~bit));
}

void Creature::EnterServerAIState(uint32_t AIType, int64_t target, int extra0) {
    if (EntityAttr()) SetServerAIState(*EntityAttr(), AIType, true);
    if (AIType == eServerAIStateType::asTurnRound) CommandTurn(float(extra0));
    if (AIType == eServerAIStateType::asChase) SetCurrentTarget(target, true);
}
void Creature::LeaveServerAIState(uint32_t AIType) {
    if (EntityAttr()) SetServerAIState(*EntityAttr(), AIType, false);
    if (AIType == eServerAIStateType::asSpawn && RunningMainCommandType() == int(eCommandType::eBornCommand))
        StopMainCommand();
}

// ---- stopping commands

bool Creature::StopCommand(int layer, Command* stopBy) {
    CommandModule* commands = FindModule<CommandModule>();
    return commands && commands->StopCommand(layer, stopBy);
}

void Creature::StopMoveCommand(bool restoreIdle) {
    const bool walked = IsWalking();
    StopCommand(1, nullptr);
    if (!restoreIdle || IsDead() || CurrentAnimationID() <= 0) return;
    // The animation of a main command goes on, unless it is that of the walk.
    const bool isOfWalk = walked && CurrentAnimationID() == ActorAnimationID::walk;
    if (isOfWalk || !IsRunningMainCommand()) RunAnimator(ActorAnimationID::stand, false, 1);
}

void Creature::StopMove(bool restoreIdle, bool stopTween) {
    StopMoveCommand(restoreIdle);
    if (stopTween) EndMoveTween(false);
}

void Creature::StopAllCommands() {
    StopMainCommand();
    StopMove(true, true);
}

// ---- events and messages for running commands

bool Creature::OnCommandEvent(eCommandEvent event, int paramID) {
    CommandModule* commands = FindModule<CommandModule>();
    return commands && commands->OnCommandEvent(event, paramID);
}
void Creature::SendCommandMessage(eCommandType type, eCommandMessage msg, int id, int param) {
    if (CommandModule* commands = FindModule<CommandModule>()) commands->SendCommandMessage(type, msg, id, param);
}

// ---- running commands

Command* Creature::CurrentMainCommand() const {
    const CommandModule* commands = FindModule<CommandModule>();
    return commands ? commands->CurrentMainCommand() : nullptr;
}
int Creature::RunningMainCommandType() const {
    const Command* running = RunningMainCommand();
    return running ? int(running->CommandType()) : -1;
}

// ---- behaviours, played by action runners

ActionRunner* Creature::mainActionRunner() {
    ActionModule* actions = actionModule();
    return actions ? &actions->mainActionRunner() : nullptr;
}
ActionRunner* Creature::GetRuntimeActionRunner(int) {
    ActionModule* actions = actionModule();
    return actions ? &actions->GetRuntimeActionRunner() : nullptr;
}
void Creature::DisableRuntimeActionRunner() {
    if (ActionModule* actions = FindModule<ActionModule>()) actions->DisableRuntimeActionRunner();
}

template <class T>
void Creature::SetActionModuleSharedVariable(int key, T value) {
    if (ActionRunner* runner = mainActionRunner()) runner->SetSharedVariable(key, std::move(value));
}
template void Creature::SetActionModuleSharedVariable(int, int);
template void Creature::SetActionModuleSharedVariable(int, bool);
template void Creature::SetActionModuleSharedVariable(int, std::string);
template void Creature::SetActionModuleSharedVariable(int, Vec3);

ActionRunner* Creature::SetupActionManager(int btype, int behaviorid) {
    ActionRunner* runner = mainActionRunner();
    if (runner && ActionSystemConfig::Instance().SetupCommon(*runner, behaviorid)) return runner;
    LogError("unable to load behavoir {} {}", btype, behaviorid);
    return nullptr;
}

bool Creature::DoBehavior(int btype, int behaviorid) {
    ActionRunner* runner = SetupActionManager(btype, behaviorid);
    if (runner) runner->Enable();
    return runner;
}
bool Creature::DoBehavior(int behaviorid) {
    ActionRunner* runner = GetRuntimeActionRunner(0);
    return runner && runner->Run(behaviorid);
}

}  // namespace client
