/*
 * Carries a graph node through its run and gives it access to its variables. DOAwake ties the node
 * to a runner and notes the run's number; IsOver compares that number later, so waking must come
 * before ticks and DOEnd. The hooks for waking, ending and completion go through CallHook, which
 * logs standard exceptions instead of passing them on. OnReset cuts the ties again.
 */
#include "client/action/graph/Action.h"

#include "client/action/graph/ActionPool.h"
#include "client/action/graph/ActionRunner.h"
#include "client/entity/creature/Creature.h"
#include "engine/core/Log.h"
#include "engine/core/Type.h"

namespace client {
namespace {

std::string KindOf(const Action& node) {
    return TypeOf<ActionType>().EnumName(int64_t(node.type()));
}

}  // namespace

void ReturnAction::operator()(Action* node) const {
    ActionPool::Free(node);
}

const std::string& Action::graph() const {
    static const std::string none;
    return m_Data ? m_Data->graph : none;
}

void Action::DOAwake(ActionRunner* runner, Creature* creature) {
    m_HasActionStarted = false;
    m_ActionRunner = runner;
    run_ = runner ? &runner->state() : nullptr;
    m_RunNumber = run_ ? run_->number : 0;
    m_Creature = creature;
    m_ActionStatus = ActionStatus::Inactive;
    // A failed wake is not thrown here but left with the runner, so the remaining nodes can still
    // be woken.
    if (!CallHook(&Action::OnAwake, "wake") && runner) runner->FailAtFirstTick();
}

void Action::DOEnd() {
    // Skipped once the run's number has changed, so a node does not act for a run that is no
    // longer its own.
    if (!IsOver()) CallHook(&Action::OnEnd, "end");
}
void Action::DOComplete() {
    CallHook(&Action::OnActionRunnerComplete, "completion");
    // Reached even when the hook threw, because CallHook swallows the exception.
    m_ActionStatus = ActionStatus::Complete;
}

bool Action::CallHook(void (Action::*hook)(), std::string_view moment) {
    try {
        (this->*hook)();
        return true;
    } catch (const std::exception& e) {
        // The runner's name comes first, since graph() is empty for a node without a record.
        const std::string graphName = m_ActionRunner ? m_ActionRunner->graphName() : graph();
        LogException(e, fmt::format("{} of {} in graph \"{}\"", moment, KindOf(*this), graphName));
        return false;
    }
}

void Action::Append(ActionPtr) {
    throw NotImplemented(fmt::format("{} nodes take no children", KindOf(*this)));
}

void Action::OnReset() {
    // run_ keeps its old value, which is why IsOver and FindVariable test m_ActionRunner before
    // they read it.
    m_ActionStatus = ActionStatus::Inactive;
    m_Creature = nullptr;
    m_ActionRunner = nullptr;
}

void Action::GetActionView(std::vector<ActionView>& view, int indentLevel) const {
    view.push_back({this, indentLevel});
}

engine::SceneObject* Action::GetDefaultGameObject(const Ref<engine::SceneObject>& object) const {
    return object ? object.get() : m_Creature ? &m_Creature->sceneObject() : nullptr;
}

void Action::ThrowNoVariable(int index) const {
    throw OutOfRange(fmt::format("the graph gives its {} node no variable {}", KindOf(*this), index));
}

// Needs a runner; FindVariable has checked that and calls this only when the run's own slots lack
// the key.
const ActionValue* Action::FindDefault(int key) const {
    return m_ActionRunner->FindSharedVariable(key);
}

void Action::SetVariable(int index, ActionValue value) {
    // A negative key marks a value of the node's own, stored in its graph record; other keys go to
    // the runner. Without a runner a shared value is dropped. KeyOf throws if the record or the
    // index is missing.
    const int key = KeyOf(index);
    if (key < 0)
        m_Data->nonSharedVariables.Set(index, std::move(value));
    else if (m_ActionRunner)
        m_ActionRunner->SetSharedVariable(key, std::move(value));
}

}  // namespace client
