// A node of an action graph: a step of a skill, a death, a staged scene. Its public fields are what a graph file says
// about it, in the file's order, so that reader and packer need nothing more than their description:
//
//     class WaitMsAction : public Action {
//     public:
//         ActionVariable<int> waitTime;      // a slot of the run, or the node's own, as the file says
//         BOOST_DESCRIBE_CLASS(WaitMsAction, (Action), (waitTime), (), ())
//     private:
//         void OnStart() override { due = Time::exactTime() + waitTime * 0.001; }
//         ActionStatus OnUpdate() override { return Time::exactTime() > due ? ActionStatus::Success
//                                                                           : ActionStatus::Running; }
//         double due = 0;
//     };
//     RegisterAction<WaitMsAction>(ActionType::WaitMs);
//
// A run wakes all nodes of its graph before the first tick, ticks those that it reaches, and at its end calls the
// completion hook of every one, reached or not. Nodes are reused: what belongs to a run is set up anew in `OnAwake`.
#pragma once

#include "client/action/graph/ActionData.h"

namespace client {

class ActionRunner;
class Creature;
class Action;

// Owns a node with all below it. They go back to the pool of nodes.
struct ReturnAction {
    void operator()(Action* node) const;
};
using ActionPtr = std::unique_ptr<Action, ReturnAction>;

// What a graph's nodes look at in each tick of its run.
struct ActionRunState {
    int number = 0;  // changes when a run begins or is stopped
    ActionSlots variables;
};

// A row of the listing for developers.
struct ActionView {
    const Action* action;
    int indentLevel;
};

class Action {
public:
    Action() = default;
    Action(const Action&) = delete;
    virtual ~Action() = default;

    const std::string& graph() const;  // whose root it is; else empty
    ActionType type() const { return m_Type; }
    ActionStatus actionStatus() const { return m_ActionStatus; }
    ActionRunner* CurrentActionRunner() const { return m_ActionRunner; }

    // Called by the runner and by the composite above. An error in a hook at either end of a run is logged with the
    // node, and the others still get theirs; one in a tick ends the run.
    void DOAwake(ActionRunner* runner, Creature* creature);
    ActionStatus DOUpdate() {
        if (!m_HasActionStarted) {
            m_HasActionStarted = true;
            OnStart();
        } else if (m_ActionStatus != ActionStatus::Running) {
            return hasChildren_ ? Told(m_ActionStatus) : m_ActionStatus;
        }
        m_ActionStatus = OnUpdate();
        return hasChildren_ ? Told(m_ActionStatus) : m_ActionStatus;
    }
    void DOEnd();  // it succeeded, or the run ended by itself
    void DOComplete();

    // Throws NotImplemented for all but composites.
    virtual void Append(ActionPtr child);
    virtual void OnReset();
    // Lets go of its children.
    virtual void TakeApart() {}
    virtual void GetActionView(std::vector<ActionView>& view, int indentLevel) const;

    // Its record in the graph file; none in nodes that code puts together.
    const std::shared_ptr<ActionData>& data() const { return m_Data; }
    void SetData(std::shared_ptr<ActionData> data) { m_Data = std::move(data); }

    BOOST_DESCRIBE_CLASS(Action, (), (), (), ())

protected:
    virtual void OnAwake() {}
    virtual void OnStart() {}
    virtual ActionStatus OnUpdate() = 0;
    virtual void OnEnd() {}
    virtual void OnActionRunnerComplete() {}

    // The run ended or gave way to another while this node was at work.
    bool IsOver() const { return !m_ActionRunner || run_->number != m_RunNumber; }
    // The object, or else the creature's own.
    engine::SceneObject* GetDefaultGameObject(const Ref<engine::SceneObject>& object) const;

    bool m_HasActionStarted = false, hasChildren_ = false;
    ActionStatus m_ActionStatus = ActionStatus::Inactive;
    ActionRunner* m_ActionRunner = nullptr;
    Ref<Creature> m_Creature;

private:
    friend class ActionPool;
    friend class AnyActionVariable;

    // By a node with children, whose graph may have ended below it.
    ActionStatus Told(ActionStatus status) const {
        return !m_ActionRunner ? ActionStatus::Failure : IsOver() ? ActionStatus::Success : status;
    }
    bool CallHook(void (Action::*hook)(), std::string_view moment);
    int KeyOf(int index) const {
        if (!m_Data || size_t(index) >= m_Data->sharedVariables.size()) ThrowNoVariable(index);
        return m_Data->sharedVariables[size_t(index)];
    }
    [[noreturn]] void ThrowNoVariable(int index) const;
    const ActionValue* FindVariable(int index) const {
        const int key = KeyOf(index);
        if (key < 0) return m_Data->nonSharedVariables.Find(index);
        if (!m_ActionRunner) return nullptr;
        const ActionValue* value = run_->variables.Find(key);
        return value ? value : FindDefault(key);
    }
    const ActionValue* FindDefault(int key) const;
    void SetVariable(int index, ActionValue value);

    ActionType m_Type = ActionType::eNone;
    int m_RunNumber = 0;
    const ActionRunState* run_ = nullptr;  // while it has a runner
    std::shared_ptr<ActionData> m_Data;
};

// One of a node's variables, by its place in the node's list.
class AnyActionVariable {
public:
    void Bind(Action& node, int index) {
        node_ = &node;
        index_ = index;
    }

protected:
    const ActionValue* Find() const { return node_->FindVariable(index_); }
    void Set(ActionValue value) const { node_->SetVariable(index_, std::move(value)); }

private:
    Action* node_ = nullptr;
    int index_ = 0;
};

// Reads as its value: 0, false or none when nobody set it.
template <class T>
class ActionVariable : public AnyActionVariable {
public:
    T Get() const {
        const ActionValue* value = Find();
        return value ? ReadActionValue<T>(*value) : T();
    }
    operator T() const { return Get(); }
    const ActionVariable& operator=(T value) const {
        Set(ActionValue(std::in_place_type<T>, std::move(value)));
        return *this;
    }
};

}  // namespace client
