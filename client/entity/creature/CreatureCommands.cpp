#include "client/entity/creature/CreatureCommands.h"

#include "client/action/command/AnyCommand.h"
#include "client/action/command/LifeCommands.h"
#include "client/action/graph/ActionSystemConfig.h"
#include "client/entity/ai/AIDefines.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/looks/MountModule.h"
#include "client/entity/modules/ActionModule.h"
#include "client/entity/modules/CommandModule.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/scene/MapHelper.h"

namespace client {

static const CommandPrioritySetting& Priorities() {
    return CommandDefines::commandPrioritySetting;
}

// Who was told of something may have ended its life on the way here.
void CreatureCommands::RunCommand(CommandPtr command) {
    if (isInPool()) return;
    if (CommandModule* commands = commandModule()) commands->RunCommand(std::move(command));
}

// ---- life and death

bool CreatureCommands::CommandDead(bool kick, int dispear, int64_t killer) {
    StopMoveCommand(false);
    EndMoveTween(false);
    if (MountModule* mount = FindModule<MountModule>()) mount->UnMount(true);  // who falls lies beside it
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
    SetShadowEnable(true, HideEntityReasonFlag::Dead);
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

// ---- blows. Who staggers, as the server tells, flinches at each; a monster that stands, now and then.

void CreatureCommands::CommandHitReact(bool) {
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
void CreatureCommands::DOHitReactAnimation() {
    RunAnimator(ActorAnimationID::getHit, false, 1);
}

bool CreatureCommands::GetKickable(const Vec3& dst, float kickout, float& x, float& z) {
    Vec3 end;
    if (!IsKickable() || !MapHelper::PushOrPullPosition(GetPosition3D(), dst, kickout, true, end)) return false;
    x = end.x;
    z = end.z;
    return true;
}

// ---- the states of its mind on the server

static void SetServerAIState(entity_attr& record, uint32_t AIType, bool flag) {
    const uint32_t bit = 1u << (AIType & 31), states = uint32_t(record.entity_ai_state());
    record.set_entity_ai_state(int(flag ? states | bit : states & ~bit));
}

void CreatureCommands::EnterServerAIState(uint32_t AIType, int64_t target, int extra0) {
    if (EntityAttr()) SetServerAIState(*EntityAttr(), AIType, true);
    if (AIType == eServerAIStateType::asTurnRound) CommandTurn(float(extra0));
    if (AIType == eServerAIStateType::asChase) SetCurrentTarget(target, true);
}
void CreatureCommands::LeaveServerAIState(uint32_t AIType) {
    if (EntityAttr()) SetServerAIState(*EntityAttr(), AIType, false);
    if (AIType == eServerAIStateType::asSpawn && RunningMainCommandType() == int(eCommandType::eBornCommand))
        StopMainCommand();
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

template <class T>
void CreatureCommands::SetActionModuleSharedVariable(int key, T value) {
    if (ActionRunner* runner = mainActionRunner()) runner->SetSharedVariable(key, std::move(value));
}
template void CreatureCommands::SetActionModuleSharedVariable(int, int);
template void CreatureCommands::SetActionModuleSharedVariable(int, bool);
template void CreatureCommands::SetActionModuleSharedVariable(int, std::string);
template void CreatureCommands::SetActionModuleSharedVariable(int, Vec3);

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

}  // namespace client
