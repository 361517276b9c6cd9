#include "client/action/ActionRunner.h"

#include "client/action/ActionGroupPool.h"
#include "client/action/ActionSystemConfig.h"
#include "client/frame/config/CSTRING.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace client {

// ---- pool

ActionRunnerPtr ActionRunner::Alloc(Ref<Creature> owner) {
    ActionRunnerPtr runner(ObjectRecyclablePool<ActionRunner>::Get().release());
    runner->SetOwner(owner);
    return runner;
}

void ReturnActionRunner::operator()(ActionRunner* runner) const {
    if (runner->inUse_ == 0) return runner->ReturnToPool();
    runner->EndRun();
    runner->hasLeftovers_ = runner->isReturned_ = true;
}

void ActionRunner::SetOwner(Ref<Creature> creature) {
    m_Creature = creature;
}

void ActionRunner::ReturnToPool() {
    ObjectRecyclablePool<ActionRunner>::Recycle(std::unique_ptr<ActionRunner>(this));
}

void ActionRunner::ClearLeftovers() {
    hasLeftovers_ = false;
    while (!leftGraphs_.empty()) {
        ActionPtr graph = std::move(leftGraphs_.back());
        leftGraphs_.pop_back();
        ActionGroupPool::Instance().Free(std::move(graph));
    }
    if (std::exchange(isReturned_, false)) ReturnToPool();
}

void ActionRunner::OnRecycle() {
    OnDestroy();
    m_Creature = nullptr;
}

void ActionRunner::OnDestroy() {
    EndRun();
    DropGraph();
    m_SharedVariables.Clear();
    m_OnCompleteAction = nullptr;
}

// ---- the graph

void ActionRunner::SetRootAction(const std::string& graph) {
    InUse use(*this);
    Disable();
    // Disable() calls the completion callback, which may start a new run. That run is stopped, too, but without calling
    // the callback again.
    Action* begun = m_IsUpdating ? m_RootAction.get() : nullptr;
    EndRun();
    if (begun) begun->DOComplete();
    m_SharedVariables.Clear();
    DropGraph();
    ActionGroupPool& graphs = ActionGroupPool::Instance();
    m_RootAction = graphs.Get(graph);
    if (m_RootAction) m_ActionSource = graphs.GetActionDataSource(graph);
}

void ActionRunner::DropGraph() {
    ++graphNumber_;
    m_ActionSource = nullptr;
    if (!m_RootAction) return;
    if (inUse_ > 0) {
        leftGraphs_.push_back(std::move(m_RootAction));
        hasLeftovers_ = true;
    } else {
        ActionGroupPool::Instance().Free(std::move(m_RootAction));
    }
}

void ActionRunner::SetRunnerCompleteAction(OnComplete callback) {
    m_OnCompleteAction = callback ? std::make_shared<const OnComplete>(std::move(callback)) : nullptr;
}

const ActionValue* ActionRunner::FindSharedVariable(int key) {
    if (const ActionValue* own = m_SharedVariables.Find(key)) return own;
    const ActionValue* given = m_ActionSource ? m_ActionSource->defaultSharedValues.Find(key) : nullptr;
    if (!given) return nullptr;
    m_SharedVariables.Set(key, *given);
    return m_SharedVariables.Find(key);
}

void ActionRunner::AddDefaults(const ActionSlots& defaults) {
    for (size_t i = 0; i < defaults.size(); ++i)
        if (!m_SharedVariables.Find(defaults.keyAt(i))) m_SharedVariables.Set(defaults.keyAt(i), defaults.valueAt(i));
}

// ---- running

void ActionRunner::Enable() {
    if (m_IsUpdating) return;
    m_EnableTime = Time::exactUnscaledTime();
    Start(m_Creature);
}

void ActionRunner::Start(Ref<Creature> creature) {
    InUse use(*this);
    ++runNumber_;
    m_IsUpdating = true;
    m_CurrentTaskStatus = ActionStatus::Running;
    hasWakeFailed_ = false;
    if (m_RootAction) m_RootAction->DOAwake(this, creature);
}

void ActionRunner::EndRun() {
    ++runNumber_;
    m_IsUpdating = false;
    m_CurrentTaskStatus = ActionStatus::Inactive;
}

void ActionRunner::Disable() {
    InUse use(*this);
    const bool isRunning = m_CurrentTaskStatus == ActionStatus::Running;
    const bool hasGraph = m_RootAction && m_RootAction->CurrentActionRunner();
    EndRun();
    if (!isRunning || !hasGraph) return;
    const auto callback = m_OnCompleteAction;
    if (m_RootAction->actionStatus() != ActionStatus::Complete) m_RootAction->DOComplete();
    Tell(callback, ActionStatus::Running);
}

ActionStatus ActionRunner::OnUpdate() {
    return m_IsUpdating ? OnUpdate_Internal() : ActionStatus::Inactive;
}

ActionStatus ActionRunner::OnUpdate_Internal() {
    if (m_CurrentTaskStatus != ActionStatus::Running) return m_CurrentTaskStatus;
    InUse use(*this);
    const int run = runNumber_;
    const ActionStatus answer = SafeOnUpdate();
    if (run != runNumber_) return m_CurrentTaskStatus;  // the graph ended or replaced its own run
    m_CurrentTaskStatus = answer;
    if (answer == ActionStatus::Failure || answer == ActionStatus::Success) OnActionUpdateComplete();
    return answer;
}

ActionStatus ActionRunner::SafeOnUpdate() {
    if (!m_RootAction || hasWakeFailed_) return ActionStatus::Failure;
    try {
        return m_RootAction->DOUpdate();
    } catch (const std::exception& e) {
        LogException(e, fmt::format("graph \"{}\"", graphName()));
        return ActionStatus::Failure;
    }
}

void ActionRunner::OnActionUpdateComplete() {
    const ActionStatus status = m_CurrentTaskStatus;
    const auto callback = m_OnCompleteAction;
    m_IsUpdating = false;
    if (Action* root = m_RootAction.get()) {
        root->DOEnd();
        if (!m_IsUpdating) root->DOComplete();  // not if OnEnd has restarted the graph
    }
    Tell(callback, status);
}

void ActionRunner::Tell(const std::shared_ptr<const OnComplete>& callback, ActionStatus status) {
    if (!callback) return;
    try {
        (*callback)(status);
    } catch (const std::exception& e) {
        LogException(e, fmt::format("end of graph \"{}\"", graphName()));
    }
}

bool ActionRunner::Run(int behaviorID) {
    if (!ActionSystemConfig::Instance().SetupCommon(*this, behaviorID)) return false;
    Enable();
    return true;
}

bool ActionRunner::Eval(Ref<Creature> creature) {
    InUse use(*this);
    Disable();
    m_Creature = creature;
    Enable();
    for (int tick = 0; tick < 15; ++tick) {
        OnUpdate();
        if (m_CurrentTaskStatus != ActionStatus::Running) return m_CurrentTaskStatus == ActionStatus::Success;
    }
    LogError("{}", CSTRING::GET_CN(BuiltInText::GraphWithoutEnd));
    return false;
}

void ActionRunner::GetActionView(std::vector<ActionView>& view) const {
    if (m_RootAction) m_RootAction->GetActionView(view, 0);
}

}  // namespace client
