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

#include "client/action/ActionData.h"
#include "engine/core/BlockPool.h"

namespace client {

class ActionRunner;
class Creature;
class Action;

// Owns a node with all below it. They go back to the pool of nodes.
struct ReturnAction {
    void operator()(Action* node) const;
};
using ActionPtr = std::unique_ptr<Action, ReturnAction>;

// The side of a runner that its nodes look at in each tick.
class ActionRunState {
protected:
    friend class Action;
    friend class AnyActionVariable;

    int runNumber_ = 0;  // changes when a run begins or is stopped
    ActionSlots m_SharedVariables;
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
    ActionRunner* CurrentActionRunner() const;

    // Called by the runner and by the composite above. An error in a hook at either end of a run is logged with the
    // node, and the others still get theirs; one in a tick ends the run. Nobody hears what a tick answers in which the
    // run ended or gave way to another.
    void DOAwake(ActionRunner* runner, Ref<Creature> creature);
    ActionStatus DOUpdate() {
        if (m_ActionStatus != ActionStatus::Running) {
            if (m_HasActionStarted) return m_ActionStatus;
            m_HasActionStarted = true;
            OnStart();
        }
        const ActionStatus status = OnUpdate();
        // Most go on running, and nothing has to be written. Without a start its run began anew in there.
        if (status != m_ActionStatus && m_HasActionStarted) m_ActionStatus = status;
        return status;
    }
    void DOEnd();  // it succeeded, or the run ended by itself
    void DOComplete();

    // Throws NotImplemented for all but composites.
    virtual void Append(ActionPtr child);
    virtual void OnReset();
    // Lets go of its children.
    virtual void TakeApart() {}
    virtual void GetActionView(std::vector<ActionView>& view, int indentLevel) const;

    // A graph's nodes lie side by side, since all of them are ticked in each frame.
    static void* operator new(size_t size) { return BlockPool::Take(size); }
    static void operator delete(void* node, size_t size) { BlockPool::Give(node, size); }

    // Its record in the graph file; none in nodes that code puts together.
    const ActionData* data() const { return m_Data.get(); }

    BOOST_DESCRIBE_CLASS(Action, (), (), (), ())

protected:
    virtual void OnAwake() {}
    virtual void OnStart() {}
    virtual ActionStatus OnUpdate() = 0;
    virtual void OnEnd() {}
    virtual void OnActionRunnerComplete() {}

    // The run ended or gave way to another while this node was at work.
    bool IsOver() const { return !m_ActionRunner || m_ActionRunner->runNumber_ != m_RunNumber; }
    // The object, or else the creature's own.
    engine::SceneObject* GetDefaultGameObject(const Ref<engine::SceneObject>& object) const;

    // All nodes of all graphs are ticked in each frame: what that needs stands together, and takes little room.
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

// One of a node's variables. Its node begins `place_` bytes before it: a pointer to it would take more room.
class AnyActionVariable {
public:
    // To the key that the node's record gives it.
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
    uint16_t index_ = 0, place_ = 0;  // in the node's list of variables; in the node, in bytes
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
