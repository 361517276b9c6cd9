#include "client/entity/ai/AIStateManager.h"

#include "client/entity/ai/AIStateManagerGroup.h"
#include "client/entity/creature/Creature.h"
#include "engine/core/Errors.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace client {
namespace {

// Sets a flag for the lifetime of this object, so that it is also cleared when a hook throws.
struct Mark {
    bool& flag;
    explicit Mark(bool& flag) : flag(flag) { flag = true; }
    ~Mark() { flag = false; }
};

}  // namespace

// ---- lifecycle

void AIStateManager::InitAI(Creature& creature) {
    m_Creature = &creature;
    if (m_States.empty()) InitStates();
    for (const auto& state : m_States) state->SetOwner(*this, state->GetName());
}

void AIStateManager::FiniAI() {
    ++m_Run;
    m_CurrentState = nullptr;
    m_Waiting = {};
    m_AIMessages.clear();
    m_AIOption.clear();
    m_bPreConditionError = Breakable = false;
    m_ExecutionCount = std::numeric_limits<int>::max();
    for (const auto& state : m_States) state->eventObject = {};
}

// Stops the machine if it is still the group's current one. A state may call this after its machine was replaced; that
// must not stop the new machine.
void AIStateManager::StopAI(bool external) {
    if (!m_Owner || m_Owner->currentAIManager() != this) return;
    const int index = m_Owner->ForgetCurrent();
    Halt();
    m_Waiting = {};
    m_AIMessages.clear();
    if (external) return;
    m_Owner->UnRegister();
    m_Creature->OnEntityEvent(eEntityEvent::eAIStopEvent, int(eAIStopReason::eInternal), index);
}

void AIStateManager::Update() {
    RunWaitingChanges();
    if (Think() && m_CurrentState) m_CurrentState->Update();
}
bool AIStateManager::Think() {
    ProcessAIMessage();
    return true;
}

// ---- states

AIState& AIStateManager::AddState(const std::string& name, std::unique_ptr<AIState> state) {
    if (FindState(name)) throw DuplicateKey(fmt::format("AI state {} is there already", name));
    state->SetOwner(*this, name);
    return *m_States.emplace_back(std::move(state));
}

AIState* AIStateManager::FindState(std::string_view name) const {
    for (const auto& state : m_States)
        if (state->GetName() == name) return state.get();
    return nullptr;
}

// ---- changing states
//
// Hooks and scripts that run during a change may request another state, which is kept in m_Waiting until the current
// change is complete. They may also stop the machine, which takes effect at once: it increments m_Run, by which the
// interrupted functions notice that they must return.

bool AIStateManager::ChangeState(std::string_view name, const AIArgs& args) {
    AIState* state = FindState(name);
    if (!state) LogWarning("Unable to find state {}", name);
    return state && state != m_CurrentState && DoChangeState(state, args);
}

bool AIStateManager::DoChangeState(AIState* newstate, const AIArgs& args) {
    if (m_Owner && m_Owner->currentAIManager() != this) return false;
    if (newstate && (m_IsEntering || m_Leaving)) {
        m_Waiting = {newstate, args};
        return true;
    }
    if (!newstate)
        Halt();
    else if (!Enter(*newstate, args))
        return false;
    RunWaitingChanges();
    return true;
}

bool AIStateManager::Enter(AIState& newstate, const AIArgs& args) {
    const auto isStopped = [this, run = m_Run] { return run != m_Run; };
    m_bPreConditionError = !newstate.PreCondition(m_CurrentState, args);
    if (m_bPreConditionError || isStopped()) return false;
    const Mark entering(m_IsEntering);
    AIState* old = m_CurrentState;
    if (old) Leave(*old, &newstate);
    if (isStopped()) return false;
    if (!old) OnStart();
    if (m_Owner) m_Owner->enabled = true;
    m_CurrentState = &newstate;
    newstate.Enter(old, args);
    return true;
}

// The state is left even if its Leave function throws.
void AIStateManager::Leave(AIState& oldstate, AIState* newstate) {
    m_Leaving = &oldstate;
    try {
        oldstate.Leave(newstate);
    } catch (const std::exception& e) {
        LogException(e, "leaving AI state " + oldstate.GetName());
    }
    m_Leaving = nullptr;
}

void AIStateManager::Halt() {
    ++m_Run;
    m_Waiting = {};
    AIState* old = m_CurrentState;
    if (old && old != m_Leaving) Leave(*old, nullptr);
    m_CurrentState = nullptr;
    OnStop();
    if (m_Owner) m_Owner->enabled = false;
}

// Limits the number of changes per frame, in case states replace each other endlessly.
void AIStateManager::RunWaitingChanges() {
    for (int i = 0; i < 8 && m_Waiting.state && !m_IsEntering && !m_Leaving; ++i) {
        const auto next = std::exchange(m_Waiting, {});
        if (next.state != m_CurrentState) Enter(*next.state, next.args);
    }
}

void AIStateManager::ErrorLeaveState() {
    if (m_ErrorLeaveStateName.empty())
        StopAI(false);
    else
        ChangeState(m_ErrorLeaveStateName);
}

// ---- messages: passed to the current state until it has handled them or they expire

void AIStateManager::ProcessAIMessage() {
    if (m_NextMessageTick <= MESSAGE_TICK) {
        m_NextMessageTick += Time::delta();
        return;
    }
    m_NextMessageTick = 0;
    const double now = Time::exactTime();
    const auto isStopped = [this, run = m_Run] { return run != m_Run; };
    for (size_t i = 0; i < m_AIMessages.size() && m_CurrentState;) {
        const CountedPtr<AIMessage> message = m_AIMessages[i];
        const bool isDue = now > message->delay, isTooOld = now - message->timeStamp > MESSAGE_TIMELIFE;
        const bool isDone = isDue && (isTooOld || m_CurrentState->OnAIMessage(*message));
        if (isStopped()) return;  // the message stopped the machine, which cleared the queue
        if (!isDone || !RemoveFirst(m_AIMessages, message)) ++i;
    }
}

// ---- targets, options and hooks

void AIStateManager::GetPreferedTarget(std::vector<CollideInfo>& hits) {
    if (m_Owner) m_Owner->GetPreferedTarget(hits);
}

void AIStateManager::ChangeAverageAwareRange(std::string_view stateName, float range) {
    if (FindState(stateName)) AverageAwareRange = range;
}

int AIStateManager::GetAIOption(int key) const {
    auto found = m_AIOption.find(key);
    return found == m_AIOption.end() ? 0 : found->second;
}

void AIStateManager::SetAIStateEventCallback(std::string_view stateName, AIStateEvent callbacks) {
    if (AIState* state = FindState(stateName)) state->eventObject = std::move(callbacks);
}

}  // namespace client
