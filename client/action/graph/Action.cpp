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

void Action::DOAwake(ActionRunner* runner, Creature* creature) {
    m_HasActionStarted = false;
    m_ActionRunner = runner;
    m_RunNumber = runner ? runner->runNumber() : 0;
    m_Creature = creature;
    m_ActionStatus = ActionStatus::Inactive;
    if (!CallHook(&Action::OnAwake, "wake") && runner) runner->FailAtFirstTick();
}

ActionStatus Action::DOUpdate() {
    if (!m_HasActionStarted) {
        m_HasActionStarted = true;
        OnStart();
    } else if (m_ActionStatus != ActionStatus::Running) {
        return m_ActionStatus;
    }
    return m_ActionStatus = OnUpdate();
}

void Action::DOEnd() {
    if (!IsOver()) CallHook(&Action::OnEnd, "end");
}
void Action::DOComplete() {
    CallHook(&Action::OnActionRunnerComplete, "completion");
    m_ActionStatus = ActionStatus::Complete;
}

bool Action::CallHook(void (Action::*hook)(), std::string_view moment) {
    try {
        (this->*hook)();
        return true;
    } catch (const std::exception& e) {
        const std::string graph = m_ActionRunner ? m_ActionRunner->graphName() : name;
        LogException(e, fmt::format("{} of {} in graph \"{}\"", moment, KindOf(*this), graph));
        return false;
    }
}

bool Action::IsOver() const {
    return !m_ActionRunner || m_ActionRunner->runNumber() != m_RunNumber;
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
    return object ? object.get() : m_Creature ? &m_Creature->sceneObject() : nullptr;
}

int Action::KeyOf(int index) const {
    if (!m_Data || size_t(index) >= m_Data->sharedVariables.size())
        throw OutOfRange(fmt::format("the graph gives its {} node no variable {}", KindOf(*this), index));
    return m_Data->sharedVariables[size_t(index)];
}

const ActionValue* Action::FindVariable(int index) const {
    const int key = KeyOf(index);
    if (key < 0) return m_Data->nonSharedVariables.Find(index);
    return m_ActionRunner ? m_ActionRunner->FindSharedVariable(key) : nullptr;
}

void Action::SetVariable(int index, ActionValue value) {
    const int key = KeyOf(index);
    if (key < 0)
        m_Data->nonSharedVariables.Set(index, std::move(value));
    else if (m_ActionRunner)
        m_ActionRunner->SetSharedVariable(key, std::move(value));
}

}  // namespace client
