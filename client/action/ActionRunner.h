// Runs one action graph at a time for a creature: behaviours, skills, deaths.
//
//     ActionRunnerPtr runner = ActionRunner::Alloc(&creature);       // goes back to its pool by itself
//     runner->SetRootAction("skill_slash");
//     runner->SetSharedVariable(V_MOVETO, target);
//     runner->Enable();
//     runner->OnUpdate();                                            // by its owner, once a frame
//
// Whatever a graph does in its own tick, also to its runner (stop it, give it another graph, send its creature away),
// takes effect at once; graph and runner stay whole until the tick has returned, and its answer counts no more.
#pragma once

#include "client/action/ActionDataSource.h"
#include "client/assets/pools/ObjectPool.h"

namespace client {

class ActionRunner;
struct ReturnActionRunner {
    void operator()(ActionRunner* runner) const;
};
using ActionRunnerPtr = std::unique_ptr<ActionRunner, ReturnActionRunner>;

// Graphs pass their creature on and never look inside. What they need to know is answered by the room that does.
struct CreatureBehind {
    static inline std::function<Ref<Creature>(const engine::SceneObject& object)> creatureOn = [](auto&) {
        return nullptr;
    };
    // Layer 0 is its main runner, each other one of the free ones.
    static inline std::function<ActionRunner*(Ref<Creature> creature, int layer)> runnerOf = [](auto, int) {
        return nullptr;
    };
};

class ActionRunner : public IRecyclable, public ActionRunState {
public:
    // Told the status at the end: of a run that was stopped, that is `Running`.
    using OnComplete = std::function<void(ActionStatus status)>;

    static ActionRunnerPtr Alloc(Ref<Creature> owner = nullptr);
    virtual ~ActionRunner() = default;

    void SetOwner(Ref<Creature> creature);
    // Stops what runs and clears the slots. Without a graph of that name the next run fails at its first tick.
    void SetRootAction(const std::string& graph);
    void SetRunnerCompleteAction(OnComplete callback);
    // Loads a common behaviour and starts it; false without such a row.
    bool Run(int behaviorID);

    // The slots of the run: what nobody set has the graph's own value, or none.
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
    // For those that nobody has set yet.
    void AddDefaults(const ActionSlots& defaults);

    // Nothing when it runs already.
    virtual void Enable();
    // Completes a running graph.
    void Disable();
    virtual ActionStatus OnUpdate();
    // The verdict of a graph that decides something: at most 15 ticks at once.
    bool Eval(Ref<Creature> creature);

    bool isUpdating() const { return m_IsUpdating; }
    ActionStatus CurrentTaskStatus() const { return m_CurrentTaskStatus; }
    double enableTime() const { return m_EnableTime; }  // unscaled
    Action* RootAction() const { return m_RootAction.get(); }
    const std::shared_ptr<ActionDataSource>& ActionSource() const { return m_ActionSource; }
    std::string graphName() const { return m_RootAction ? m_RootAction->graph() : ""; }
    void GetActionView(std::vector<ActionView>& view) const;
    // Changes with every new graph; whoever shares a runner remembers it.
    int graphNumber() const { return graphNumber_; }

    // For nodes whose start failed.
    void FailAtFirstTick() { hasWakeFailed_ = true; }

    // Its creature goes: slots and graph, too. Nobody is told.
    void OnDestroy();
    void OnRecycle() override;

protected:
    friend struct ReturnActionRunner;

    // Keeps graphs and runner whole while one of their operations is under way.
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
    // What was given up inside its own tick: graphs, or the runner itself.
    bool hasLeftovers_ = false, isReturned_ = false;
    std::vector<ActionPtr> leftGraphs_;
    std::shared_ptr<ActionDataSource> m_ActionSource;
    Ref<Creature> m_Creature;
    std::shared_ptr<const OnComplete> m_OnCompleteAction;
    double m_EnableTime = 0;
    int graphNumber_ = 0;
};

// One use of a runner that others may take over later.
class ActionRun {
public:
    ActionRun() = default;
    explicit ActionRun(ActionRunner& runner) : runner_(&runner), number_(runner.graphNumber()) {}

    // None once it serves somebody else.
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
