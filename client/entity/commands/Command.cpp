#include "client/entity/commands/Command.h"

#include "client/action/ActionSystemConfig.h"
#include "client/actor/model/Actor.h"
#include "client/entity/commands/CommandPool.h"
#include "client/entity/creature/Creature.h"
#include "engine/core/Log.h"

namespace client {

void ReturnCommand::operator()(Command* command) const {
    if (command->inUse_ > 0)
        command->isReturned_ = true;
    else
        CommandPool::Despawn(std::unique_ptr<Command>(command));
}

Command::InUse::~InUse() {
    if (--command_.inUse_ == 0 && std::exchange(command_.isReturned_, false)) ReturnCommand()(&command_);
}

eCommandState Command::Update() {
    InUse use(*this);
    if (!std::exchange(m_IsStarted, true)) OnStart();
    return isReturned_ ? eCommandState::eNone : OnUpdate();
}

void Command::Reset() {
    m_IsReadyForNextCommand = false;
    m_IsStarted = false;
    m_Creature = nullptr;
    m_ActionRunner = {};
    m_CommandState = eCommandState::eNone;
}

// OnComplete is called even if the first hook throws, because creatures rely on it.
void Command::OnCommandStop(Command* stopByCommand) {
    InUse use(*this);
    CallHook([&] { OnStop(stopByCommand); });
    CallHook([&] { OnComplete(); });
}
void Command::OnCommandComplete() {
    InUse use(*this);
    CallHook([&] { OnEnd(); });
    CallHook([&] { OnComplete(); });
}

void Command::CallHook(const std::function<void()>& hook) const {
    try {
        hook();
    } catch (const std::exception& e) {
        LogException(e, fmt::format("command of kind {}", int(m_Type)));
    }
}

void Command::Begin(Creature& creature, int priority) {
    m_Creature = &creature;
    m_Priority = priority;
}

void Command::OnEnd() {
    m_Creature->OnCommandEnd(int(m_Type));
}

void Command::OnStop(Command*) {
    DOStopActionManager();
    m_Creature->OnCommandStop(int(m_Type));
}

void Command::DOStopActionManager() {
    std::exchange(m_ActionRunner, {}).Stop();
}

bool Command::LoadBehavior(ActionRunner* runner, int behaviorID, int skillID) {
    ActionSystemConfig& behaviours = ActionSystemConfig::Instance();
    if (!runner) return false;
    return skillID < 1 ? behaviours.SetupCommon(*runner, behaviorID)
                       : behaviours.SetupSkill(*runner, skillID, behaviorID);
}

void Command::StartBehavior(ActionRunner* runner, bool isLoaded) {
    if (!isLoaded) {
        m_CommandState = eCommandState::eFail;
        return;
    }
    m_ActionRunner = ActionRun(*runner);
    runner->Enable();
}

eCommandState Command::OnBehaviorUpdate() {
    if (m_CommandState == eCommandState::eFail) return m_CommandState;
    if (!m_ActionRunner) return eCommandState::eSuccess;
    switch (m_ActionRunner.status()) {
        case ActionStatus::Running:
            return m_CommandState = eCommandState::eRunning;
        case ActionStatus::Success:
            m_IsReadyForNextCommand = true;
            return m_CommandState = eCommandState::eSuccess;
        // The behaviour failed, was stopped, or has lost its runner to another behaviour. It will never finish.
        default:
            m_IsReadyForNextCommand = true;
            return m_CommandState = eCommandState::eFail;
    }
}

float Command::WalkFactor(const Creature& creature, float slowest, float fastest) {
    // A smaller model takes shorter strides.
    const Transform* body = creature.hasActor() ? creature.actor()->bodyTransform() : nullptr;
    const float usual = creature.DefaultMoveSpeed() * (body ? body->localScale().z : 1);
    return usual > 0 ? std::clamp(creature.MoveSpeed() / usual, slowest, fastest) : 1;
}

}  // namespace client
