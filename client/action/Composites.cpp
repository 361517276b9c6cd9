#include "client/action/Composites.h"

#include "client/action/ActionGroupPool.h"
#include "client/action/ActionKind.h"
#include "client/action/ActionPool.h"
#include "client/action/ActionSystemConfig.h"
#include "engine/core/Leads.h"
#include "engine/core/Log.h"

namespace client {

// ---- ParentAction

void ParentAction::Append(ActionPtr child) {
    if (data()) m_ChildActions.reserve(data()->children.size());
    m_ChildActions.push_back(std::move(child));
}

void ParentAction::OnAwake() {
    for (size_t i = 0; i < m_ChildActions.size() && (i == 0 || !IsOver()); ++i)
        m_ChildActions[i]->DOAwake(CurrentActionRunner(), m_Creature);
}

void ParentAction::OnActionRunnerComplete() {
    for (Action* child : m_ChildActions) child->DOComplete();
}

void ParentAction::OnReset() {
    for (Action* child : m_ChildActions) child->OnReset();
    Action::OnReset();
}

void ParentAction::GetActionView(std::vector<ActionView>& view, int indentLevel) const {
    Action::GetActionView(view, indentLevel);
    for (Action* child : m_ChildActions) child->GetActionView(view, indentLevel + 1);
}

void ParentAction::ThrowNoChild(int index) const {
    throw OutOfRange(fmt::format("a {} node with {} children can't run child number {}",
                                 TypeOf<ActionType>().EnumName(int64_t(type())), m_ChildActions.size(), index));
}

// ---- sequences and selectors

ActionStatus SequenceAction::OnUpdate() {
    if (size_t(mCurrentChildActionIndex) >= m_ChildActions.size()) return ActionStatus::Failure;
    const ActionStatus status = Update(*m_ChildActions[size_t(mCurrentChildActionIndex)]);
    if (status == ActionStatus::Failure) return status;
    if (status == ActionStatus::Success) ++mCurrentChildActionIndex;
    return size_t(mCurrentChildActionIndex) == m_ChildActions.size() ? ActionStatus::Success : ActionStatus::Running;
}

std::unique_ptr<DynamicBusySequenceAction, ReturnAction> DynamicBusySequenceAction::Create() {
    return ActionPool::Alloc<DynamicBusySequenceAction>(ActionType::DynamicBusySequence);
}

ActionStatus DynamicBusySequenceAction::OnUpdate() {
    for (size_t i = size_t(mCurrentChildActionIndex); i < m_ChildActions.size() && !IsOver(); ++i) {
        const ActionStatus status = Update(*m_ChildActions[i]);
        if (status == ActionStatus::Failure || status == ActionStatus::Running) return status;
        if (status == ActionStatus::Success) ++mCurrentChildActionIndex;
    }
    return ActionStatus::Success;
}

ActionStatus SelectorAction::OnUpdate() {
    const ActionStatus status = Update(Child(mCurrentChildActionIndex));
    if (status == ActionStatus::Success) return status;
    if (status == ActionStatus::Failure && size_t(++mCurrentChildActionIndex) == m_ChildActions.size()) return status;
    return ActionStatus::Running;
}

// ---- nodes that run one child

ActionStatus SwitcherAction::OnUpdate() {
    const ActionStatus status = Child(mCurrentChildActionIndex).DOUpdate();
    const bool isOver = status == ActionStatus::Failure || status == ActionStatus::Success;
    return isOver ? status : ActionStatus::Running;
}

ActionStatus IFConditionAction::OnUpdate() {
    if (mIsTrue != CompareValue) return UseChildTaskResult ? ActionStatus::Success : ActionStatus::Failure;
    const ActionStatus status = Child(0).DOUpdate();
    if (UseChildTaskResult) return status;
    return status == ActionStatus::Running ? status : ActionStatus::Success;
}

ActionStatus ReturnSuccessAction::OnUpdate() {
    const ActionStatus status = Child(0).DOUpdate();
    return status == ActionStatus::Failure ? ActionStatus::Success : status;
}

// ---- parallel nodes

ActionStatus ParallelAction::OnUpdate() {
    bool hasFailed = false, isDone = true;
    for (Action* child : m_ChildActions) {
        if (IsOver()) break;
        if (child->actionStatus() == ActionStatus::Success) continue;
        const ActionStatus status = Update(*child);
        if (status != ActionStatus::Success) isDone = false;
        if (status == ActionStatus::Failure) hasFailed = true;
    }
    return hasFailed ? ActionStatus::Failure : isDone ? ActionStatus::Success : ActionStatus::Running;
}

std::unique_ptr<DynamicParallelAction, ReturnAction> DynamicParallelAction::Create(bool stopWhenAnyChildFailure) {
    auto node = ActionPool::Alloc<DynamicParallelAction>(ActionType::DynamicParallel);
    node->m_StopWhenAnyChildFailure = stopWhenAnyChildFailure;
    return node;
}

ActionStatus DynamicParallelAction::OnUpdate() {
    return m_StopWhenAnyChildFailure ? ParallelAction::OnUpdate() : OnUpdateUntilAllChildFinish();
}

ActionStatus DynamicParallelAction::OnUpdateUntilAllChildFinish() {
    bool hasFailed = false, isDone = true;
    for (Action* child : m_ChildActions) {
        if (IsOver()) break;
        ActionStatus status = child->actionStatus();
        if (status != ActionStatus::Success && status != ActionStatus::Failure) status = Update(*child);
        hasFailed |= status == ActionStatus::Failure;
        isDone &= status == ActionStatus::Success || status == ActionStatus::Failure;
    }
    return !isDone ? ActionStatus::Running : hasFailed ? ActionStatus::Failure : ActionStatus::Success;
}

// ---- references to other graphs

namespace {

// References whose nodes are being woken at the moment, from the outermost to the innermost.
struct OpenReference {
    const ActionRunner* runner;
    const ActionDataSource* source;
};
std::vector<OpenReference> openReferences;

bool IsOpenAbove(const ActionRunner* runner, const ActionDataSource* source) {
    return (runner && runner->ActionSource().get() == source) ||
           std::any_of(openReferences.begin(), openReferences.end(),
                       [&](const OpenReference& open) { return open.runner == runner && open.source == source; });
}

}  // namespace

void BehaviorTreeReferenceAction::Build() {
    auto source = ActionGroupPool::Instance().GetActionDataSource(refActionName);
    if (!source) return;
    if (IsOpenAbove(CurrentActionRunner(), source.get()))
        return LogError("action graph \"{}\" refers to itself; this reference is ignored", refActionName);
    Append(source->Create());
    m_RefActionDataSource = std::move(source);
}

void BehaviorTreeReferenceAction::OnAwake() {
    if (!m_RefActionDataSource) Build();
    if (!m_RefActionDataSource) return;
    ActionRunner* runner = CurrentActionRunner();
    if (runner) runner->AddDefaults(m_RefActionDataSource->defaultSharedValues);
    openReferences.push_back({runner, m_RefActionDataSource.get()});
    ParentAction::OnAwake();
    openReferences.pop_back();
}

ActionStatus BehaviorTreeReferenceAction::OnUpdate() {
    return m_ChildActions.empty() ? ActionStatus::Success : m_ChildActions[0]->DOUpdate();
}

void BehaviorTreeReferenceAction::TakeApart() {
    m_RefActionDataSource = nullptr;
    ParentAction::TakeApart();
}

void MakeRuntimeActionManagerAction::OnStart() {
    run_ = {};
    ActionRunner* runner = CreatureBehind::runnerOf(m_Creature, 1);
    if (!runner || !ActionSystemConfig::Instance().SetupCommon(*runner, BehaviorID)) return;
    run_ = ActionRun(*runner);
    runner->Enable();
}

ActionStatus MakeRuntimeActionManagerAction::OnUpdate() {
    const ActionStatus status = run_.status();
    return status == ActionStatus::Running || status == ActionStatus::Success ? status : ActionStatus::Failure;
}

void RegisterComposites() {
    RegisterAction<SequenceAction>(ActionType::Sequence);
    RegisterAction<SelectorAction>(ActionType::Selector);
    RegisterAction<ParallelAction>(ActionType::Parallel);
    RegisterAction<SwitcherAction>(ActionType::Switcher);
    RegisterAction<IFConditionAction>(ActionType::IFCondition);
    RegisterAction<ReturnSuccessAction>(ActionType::ReturnSuccess);
    RegisterAction<BehaviorTreeReferenceAction>(ActionType::BehaviorTreeReference);
    Leads<BehaviorTreeReferenceAction>("action graph", {"refActionName"});
    RegisterAction<MakeRuntimeActionManagerAction>(ActionType::eMakeRuntimeActionManager);
    Leads<MakeRuntimeActionManagerAction>("behaviour", {"BehaviorID"});
    RegisterAction<DynamicBusySequenceAction>(ActionType::DynamicBusySequence);
    RegisterAction<DynamicParallelAction>(ActionType::DynamicParallel);
}

}  // namespace client
