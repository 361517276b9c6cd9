// Runs one action graph at a time for a creature, such as a behaviour, a skill or a death.
//
//     ActionRunnerPtr runner = ActionRunner::Alloc(&creature);       // returns to its pool when destroyed
//     runner->SetRootAction("skill_slash");
//     runner->SetSharedVariable(V_MOVETO, target);
//     runner->Enable();
//     runner->OnUpdate();                                            // called by its owner in each frame
//
// During its tick, a graph may do anything, even stop its own runner, replace the graph or remove the creature. This
// takes effect immediately, but graph and runner aren't destroyed until the tick has returned. The result of that tick
// is ignored.
#pragma once

#include "client/action/ActionDataSource.h"
#include "client/assets/pools/ObjectPool.h"

namespace client {

class ActionRunner;
struct ReturnActionRunner {
    void operator()(ActionRunner* runner) const;
};
using ActionRunnerPtr = std::unique_ptr<ActionRunner, ReturnActionRunner>;

// Functions that need the class Creature, which this module doesn't know. A higher module provides them.
struct CreatureBehind {
    static inline std::function<Ref<Creature>(const engine::SceneObject& object)> creatureOn = [](auto&) {
        return nullptr;
    };
    // Returns the creature's main runner for layer 0, and a free runner for other layers.
    static inline std::function<ActionRunner*(Ref<Creature> creature, int layer)> runnerOf = [](auto, int) {
        return nullptr;
    };
};

class ActionRunner : public IRecyclable, public ActionRunState {
public:
    // Called at the end of a run with its status: `Running` if it was stopped.
    using OnComplete = std::function<void(ActionStatus status)>;

    static ActionRunnerPtr Alloc(Ref<Creature> owner = nullptr);
    virtual ~ActionRunner() = default;

    void SetOwner(Ref<Creature> creature);
    // Sets the graph for the next run. Stops the current run and clears the shared variables. If there is no such
    // graph, the next run fails in its first tick.
    void SetRootAction(const std::string& graph);
    void SetRunnerCompleteAction(OnComplete callback);
    // Loads and starts a behaviour from the table of common behaviours. Returns false if the table has no such row.
    bool Run(int behaviorID);

    // Shared variables of the run. If one isn't set, its value is the graph's default, or else 0, false, empty or null.
    template <class T>
        requires isActionValue<T>
    void SetSharedVariable(int key, T value) {
        m_SharedVariables.Set(key, ActionValue(std::in_place_type<T>, std::move(value)));
    }
    void SetSharedVariable(int key, ActionValue value) { m_SharedVariables.Set(key, std::move(value)); }
    template <class T>
    T GetSharedVariable(int key) {
        const ActionValue* value = FindSharedVariable(key);
        return value ? ReadActionValue<T>(*value) : T();
    }
    const ActionValue* FindSharedVariable(int key);
    // Sets the given variables, except those that have a value already.
    void AddDefaults(const ActionSlots& defaults);

    // Starts the graph. Does nothing if it is already running.
    virtual void Enable();
    // Stops the graph; its completion hooks are called.
    void Disable();
    virtual ActionStatus OnUpdate();
    // Runs the graph for `creature` at once instead of frame by frame, with at most 15 ticks. Returns whether it has
    // succeeded.
    bool Eval(Ref<Creature> creature);

    bool isUpdating() const { return m_IsUpdating; }
    ActionStatus CurrentTaskStatus() const { return m_CurrentTaskStatus; }
    double enableTime() const { return m_EnableTime; }  // when the run was started, in seconds of unscaled time
    Action* RootAction() const { return m_RootAction.get(); }
    const std::shared_ptr<ActionDataSource>& ActionSource() const { return m_ActionSource; }
    std::string graphName() const { return m_RootAction ? m_RootAction->graph() : ""; }
    void GetActionView(std::vector<ActionView>& view) const;
    // Changes whenever a new graph is set. Used to detect that a shared runner was taken over by someone else.
    int graphNumber() const { return graphNumber_; }

    // Makes the run fail in its first tick, because a node's OnAwake has failed.
    void FailAtFirstTick() { hasWakeFailed_ = true; }

    // Called when the creature is removed. Ends the run, without calling the callback, and releases the graph.
    void OnDestroy();
    void OnRecycle() override;

protected:
    friend struct ReturnActionRunner;

    // Keeps the runner and its graphs from being destroyed as long as this object exists.
    class InUse {
    public:
        explicit InUse(ActionRunner& runner) : runner_(runner) { ++runner_.inUse_; }
        ~InUse() {
            if (--runner_.inUse_ == 0 && runner_.hasLeftovers_) runner_.ClearLeftovers();
        }

    private:
        ActionRunner& runner_;
    };

    void Start(Ref<Creature> creature);
    ActionStatus OnUpdate_Internal();
    virtual void OnActionUpdateComplete();
    virtual void ReturnToPool();

    ActionPtr m_RootAction;

private:
    ActionStatus SafeOnUpdate();
    void Tell(const std::shared_ptr<const OnComplete>& callback, ActionStatus status);
    void DropGraph();
    void EndRun();
    void ClearLeftovers();

    ActionStatus m_CurrentTaskStatus = ActionStatus::Inactive;
    int inUse_ = 0;
    bool m_IsUpdating = false, hasWakeFailed_ = false;
    // Whether replaced graphs, or the runner itself, have to be released after the current tick.
    bool hasLeftovers_ = false, isReturned_ = false;
    std::vector<ActionPtr> leftGraphs_;
    std::shared_ptr<ActionDataSource> m_ActionSource;
    Ref<Creature> m_Creature;
    std::shared_ptr<const OnComplete> m_OnCompleteAction;
    double m_EnableTime = 0;
    int graphNumber_ = 0;
};

// Refers to one run on a runner that other code may take over later.
class ActionRun {
public:
    ActionRun() = default;
    explicit ActionRun(ActionRunner& runner) : runner_(&runner), number_(runner.graphNumber()) {}

    // Returns the run's runner, or null if other code has taken it over.
    ActionRunner* runner() const { return runner_ && runner_->graphNumber() == number_ ? runner_ : nullptr; }
    ActionStatus status() const { return runner() ? runner_->CurrentTaskStatus() : ActionStatus::Inactive; }
    void Stop() {
        if (ActionRunner* own = runner()) own->Disable();
    }
    explicit operator bool() const { return runner_ != nullptr; }

private:
    ActionRunner* runner_ = nullptr;
    int number_ = 0;
};

}  // namespace client
