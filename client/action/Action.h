// A node of an action graph, such as a step of a skill, a death or a staged scene. The graph file contains the fields
// that are listed in BOOST_DESCRIBE_CLASS, in the same order:
//
//     class WaitMsAction : public Action {
//     public:
//         ActionVariable<int> waitTime;      // shared by the run or private, as the file says
//         BOOST_DESCRIBE_CLASS(WaitMsAction, (Action), (waitTime), (), ())
//     private:
//         void OnStart() override { due = Time::exactTime() + waitTime * 0.001; }
//         ActionStatus OnUpdate() override { return Time::exactTime() > due ? ActionStatus::Success
//                                                                           : ActionStatus::Running; }
//         double due = 0;
//     };
//     RegisterAction<WaitMsAction>(ActionType::WaitMs);
//
// Before the first tick of a run, all nodes of the graph are woken (OnAwake). Only the nodes that are reached are
// ticked. At the end, the completion hook of every node is called, whether it was reached or not. Nodes are reused, so
// OnAwake must reset the state of a run.
#pragma once

#include "client/action/ActionData.h"
#include "engine/core/BlockPool.h"

namespace client {

class ActionRunner;
class Creature;
class Action;

// Returns a node and all its children to the pool of nodes.
struct ReturnAction {
    void operator()(Action* node) const;
};
using ActionPtr = std::unique_ptr<Action, ReturnAction>;

// The part of a runner that nodes access in each tick.
class ActionRunState {
protected:
    friend class Action;
    friend class AnyActionVariable;

    int runNumber_ = 0;  // changes whenever a run begins or is stopped
    ActionSlots m_SharedVariables;
};

// A node and its depth in the graph, for the debug view.
struct ActionView {
    const Action* action;
    int indentLevel;
};

class Action {
public:
    Action() = default;
    Action(const Action&) = delete;
    virtual ~Action() = default;

    const std::string& graph() const;  // name of the graph if this is its root; otherwise empty
    ActionType type() const { return m_Type; }
    ActionStatus actionStatus() const { return m_ActionStatus; }
    ActionRunner* CurrentActionRunner() const;

    // These functions call the node's hooks (OnAwake, OnStart and so on). They are called by the runner and by the
    // parent node. Exceptions at the beginning or end of a run are logged, and the hooks of the other nodes are still
    // called. An exception in a tick ends the run. The result of a tick is ignored if the run ended or was replaced
    // during that tick.
    void DOAwake(ActionRunner* runner, Ref<Creature> creature);
    ActionStatus DOUpdate() {
        if (m_ActionStatus != ActionStatus::Running) {
            if (m_HasActionStarted) return m_ActionStatus;
            m_HasActionStarted = true;
            OnStart();
        }
        const ActionStatus status = OnUpdate();
        // Usually the status stays the same and needn't be written. If m_HasActionStarted is false, the run was
        // restarted during the update, and its new status must be kept.
        if (status != m_ActionStatus && m_HasActionStarted) m_ActionStatus = status;
        return status;
    }
    // Calls `OnEnd`, unless the run is over. To be called when the node has succeeded; for the root, also when it has
    // failed.
    void DOEnd();
    void DOComplete();

    // Adds a child. Only composite nodes can have children; all others throw NotImplemented.
    virtual void Append(ActionPtr child);
    virtual void OnReset();
    // Releases the children.
    virtual void TakeApart() {}
    virtual void GetActionView(std::vector<ActionView>& view, int indentLevel) const;

    // Allocates the nodes of a graph next to each other in memory, because all of them are ticked in each frame.
    static void* operator new(size_t size) { return BlockPool::Take(size); }
    static void operator delete(void* node, size_t size) { BlockPool::Give(node, size); }

    // Returns the node's record in the graph file. Null for nodes that are created by code.
    const ActionData* data() const { return m_Data.get(); }

    BOOST_DESCRIBE_CLASS(Action, (), (), (), ())

protected:
    virtual void OnAwake() {}
    virtual void OnStart() {}
    virtual ActionStatus OnUpdate() = 0;
    virtual void OnEnd() {}
    virtual void OnActionRunnerComplete() {}

    // True if the run ended or was replaced while this node was executing.
    bool IsOver() const { return !m_ActionRunner || m_ActionRunner->runNumber_ != m_RunNumber; }
    // Returns `object`, or the creature's own scene object if `object` is null.
    engine::SceneObject* GetDefaultGameObject(const Ref<engine::SceneObject>& object) const;

    // The fields needed for a tick are placed together and kept small, because all nodes of all graphs are ticked in
    // each frame.
    ActionStatus m_ActionStatus : 8 = ActionStatus::Inactive;
    bool m_HasActionStarted = false;

private:
    friend class ActionPool;
    friend class AnyActionVariable;

    bool CallHook(void (Action::*hook)(), std::string_view moment);

    ActionType m_Type : 8 = ActionType::eNone;
    int m_RunNumber = 0;
    ActionRunState* m_ActionRunner = nullptr;
    ActionDataPtr m_Data;

protected:
    Ref<Creature> m_Creature;
};

// A variable of a node. To save memory, it finds its node by its offset in the node, without storing a pointer.
class AnyActionVariable {
public:
    // Connects the variable to the slot that the node's record specifies.
    void Bind(Action& node, int index);

protected:
    AnyActionVariable() = default;
    AnyActionVariable(const AnyActionVariable&) = delete;

    Action& node() const { return *reinterpret_cast<Action*>(reinterpret_cast<uintptr_t>(this) - place_); }
    const ActionValue* Find() const {
        const ActionRunState* run = node().m_ActionRunner;
        const ActionValue* value = run && key_ >= 0 ? run->m_SharedVariables.Find(key_) : nullptr;
        return value ? value : FindElsewhere();
    }
    void Set(ActionValue value) const;

private:
    const ActionValue* FindElsewhere() const;
    void RequireKey() const;

    int key_ = 0;
    // index_: position in the node's list of variables; place_: offset in the node in bytes
    uint16_t index_ = 0, place_ = 0;
};

// A variable of type T. Its value is 0, false, empty or null if it isn't set.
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
