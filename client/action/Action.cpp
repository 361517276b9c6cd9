/*
 * Takes a graph node through a run and finds the values of its variables. `DOAwake` ties the node
 * to a runner and notes the run number, by which `IsOver` later recognises a run that has ended.
 * The hooks for waking, ending and completion go through `CallHook`, which logs exceptions. A
 * variable must be bound before use; writes go to the runner, never to the node's record.
 */
#include "client/action/Action.h"

#include "client/action/ActionPool.h"
#include "client/action/ActionRunner.h"
#include "engine/core/Component.h"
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

ActionRunner* Action::CurrentActionRunner() const {
    return static_cast<ActionRunner*>(m_ActionRunner);
}

void Action::DOAwake(ActionRunner* runner, Ref<Creature> creature) {
    m_HasActionStarted = false;
    m_ActionRunner = runner;
    m_RunNumber = runner ? runner->runNumber_ : 0;
    m_Creature = creature;
    m_ActionStatus = ActionStatus::Inactive;
    // The fields are set first, so that `OnAwake` can already use the runner and the creature.
    if (!CallHook(&Action::OnAwake, "wake") && runner) runner->FailAtFirstTick();
}

void Action::DOEnd() {
    if (!IsOver()) CallHook(&Action::OnEnd, "end");
}
void Action::DOComplete() {
    // The hook still sees the previous status. The node becomes complete even if the hook throws.
    CallHook(&Action::OnActionRunnerComplete, "completion");
    m_ActionStatus = ActionStatus::Complete;
}

bool Action::CallHook(void (Action::*hook)(), std::string_view moment) {
    try {
        (this->*hook)();
        return true;
    } catch (const std::exception& e) {
        // The runner's name is preferred because `graph()` is empty for nodes below the root.
        const std::string graphName = m_ActionRunner ? CurrentActionRunner()->graphName() : graph();
        LogException(e, fmt::format("{} of {} in graph \"{}\"", moment, KindOf(*this), graphName));
        return false;
    }
}

void Action::Append(ActionPtr) {
    throw NotImplemented(fmt::format("{} nodes take no children", KindOf(*this)));
}

void Action::OnReset() {
    m_ActionStatus = ActionStatus::Inactive;
    m_Creature = nullptr;
    m_ActionRunner = nullptr;
}

void Action::GetActionView(std::vector<ActionView>& view, int indentLevel) const {
    view.push_back({this, indentLevel});
}

engine::SceneObject* Action::GetDefaultGameObject(const Ref<engine::SceneObject>& object) const {
    auto* creature = dynamic_cast<engine::Component*>(m_Creature.object());
    return object ? object.get() : creature ? &creature->sceneObject() : nullptr;
}

// ---- variables of nodes

void AnyActionVariable::Bind(Action& node, int index) {
    // `node()` subtracts this offset to get back to the node, so the variable must be a member of
    // it and lie within its first 65,536 bytes.
    place_ = uint16_t(reinterpret_cast<char*>(this) - reinterpret_cast<char*>(&node));
    index_ = uint16_t(index);
    const ActionData* data = node.m_Data.get();
    key_ = data && size_t(index) < data->sharedVariables.size() ? data->sharedVariables[size_t(index)] : -1;
    // Non-shared variables get a slot number that no other node uses.
    static uint32_t ownSlots = 0;
    // The highest bit makes the key negative, so it can't collide with a shared slot. The first
    // private variable gets 0x80000001, which is -2147483647.
    if (key_ < 0) key_ = int(++ownSlots | 1u << 31);
}

void AnyActionVariable::RequireKey() const {
    const ActionData* data = node().m_Data.get();
    if (!data || size_t(index_) >= data->sharedVariables.size())
        throw OutOfRange(fmt::format("the graph's {} node has no variable {}", KindOf(node()), index_));
}

const ActionValue* AnyActionVariable::FindElsewhere() const {
    RequireKey();
    ActionRunner* runner = node().CurrentActionRunner();
    const ActionValue* value = runner ? runner->FindSharedVariable(key_) : nullptr;
    // A shared variable without a value gives null, which readers turn into the default. A private
    // one falls back to its initial value in the record.
    return value || key_ >= 0 ? value : node().m_Data->nonSharedVariables.Find(index_);
}

void AnyActionVariable::Set(ActionValue value) const {
    RequireKey();
    // Without a runner, the value is dropped.
    if (ActionRunner* runner = node().CurrentActionRunner()) runner->SetSharedVariable(key_, std::move(value));
}

}  // namespace client
