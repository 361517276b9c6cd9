// A frame that ticks 1,000 running action graphs of ten nodes, compared with the same trees written by hand.
#include <benchmark/benchmark.h>

#include "bench/Ratio.h"
#include "client/action/ActionDefine.h"
#include "client/action/ActionGroupPool.h"
#include "client/action/ActionRunner.h"
#include "client/action/ActionTypes.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"
#include "tools/packing/ActionGraphSource.h"

namespace client {
namespace {

// Has MeasureRatio compare ten ticks of 1,000 graph runners with ten ticks of 1,000 handwritten
// trees. Graphs and PlainTrees offer the same two calls: Tick advances each tree once and returns
// how many still run, and End sets the flag that the flag-testing nodes wait for. No tree may end
// while it is measured, because a finished tree has less to do. Afterwards both sides are ended,
// the world's clock moves on and nothing may run any more. A change to the graph text has to be
// repeated in AllNode, or the two sides no longer do the same work.
constexpr int count = 1000;

// Three waits behind a flag that is set, and three nodes that test a flag that isn't.
constexpr const char* graph = R"({"#CAST": true, "#END_CHARGE": false, "Parallel": [
    {"IFCondition": {"IsTrue": "#CAST", "children": [{"Wait": {"waitTime": 1000}}]}},
    {"IFCondition": {"IsTrue": "#CAST", "children": [{"Wait": {"waitTime": 1000}}]}},
    {"IFCondition": {"IsTrue": "#CAST", "children": [{"Wait": {"waitTime": 1000}}]}},
    {"UntilTrue": {"BoolValue": "#END_CHARGE", "IsTrigger": false}},
    {"UntilTrue": {"BoolValue": "#END_CHARGE", "IsTrigger": false}},
    {"UntilTrue": {"BoolValue": "#END_CHARGE", "IsTrigger": false}}]})";

struct Graphs {
    std::vector<ActionRunnerPtr> runners;

    Graphs() {
        RegisterActionTypes();
        ActionGroupPool& pool = ActionGroupPool::Instance();
        pool.CreateActionDataSources({});
        // The name must match the one passed to SetRootAction below; this one source serves all
        // runners.
        pool.SetActionDataSource(ActionDataSource::Read(packing::WriteActionGraph(graph, "bench"), "bench"));
        for (int i = 0; i < count; ++i) {
            ActionRunner& runner = *runners.emplace_back(ActionRunner::Alloc());
            runner.SetRootAction("bench");
            runner.Enable();
        }
    }
    void End() {
        for (ActionRunnerPtr& runner : runners) runner->SetSharedVariable(B_END_CHARGE, true);
    }
    int Tick() {
        int running = 0;
        // Each comparison adds 0 or 1, so the sum is the number of graphs still running.
        for (ActionRunnerPtr& runner : runners) running += runner->OnUpdate() == ActionStatus::Running;
        return running;
    }
};

// ---- the baseline: the same trees written by hand

struct Variables {
    bool isCast = true, isOver = false;
};

struct Node {
    virtual ~Node() = default;
    virtual void Start(const Variables&) {}
    virtual ActionStatus Update(const Variables& variables) = 0;

    // The first call runs Start and then goes straight on to Update. Later calls run Update only
    // while the last answer was Running; after that the stored answer is returned and the node
    // does no more work.
    ActionStatus Tick(const Variables& variables) {
        if (!isStarted) {
            isStarted = true;
            Start(variables);
        } else if (status != ActionStatus::Running) {
            return status;
        }
        return status = Update(variables);
    }
    bool isStarted = false;
    ActionStatus status = ActionStatus::Inactive;
};
using NodePtr = std::unique_ptr<Node>;

struct WaitNode : Node {
    double due = 0;
    void Start(const Variables&) override { due = Time::exactTime() + 1000; }
    ActionStatus Update(const Variables&) override {
        // The comparison is strict, so a wait still runs at the very moment it is due.
        return due < Time::exactTime() ? ActionStatus::Success : ActionStatus::Running;
    }
};
struct IfNode : Node {
    NodePtr child = std::make_unique<WaitNode>();
    bool isCast = false;
    // The flag is copied once at the start, so a later change to the variables doesn't reach this
    // node.
    void Start(const Variables& variables) override { isCast = variables.isCast; }
    ActionStatus Update(const Variables& variables) override {
        return isCast ? child->Tick(variables) : ActionStatus::Success;
    }
};
struct UntilNode : Node {
    ActionStatus Update(const Variables& variables) override {
        // The flag is read anew in each update, so End takes effect with the next tick.
        return variables.isOver ? ActionStatus::Success : ActionStatus::Running;
    }
};
struct AllNode : Node {
    std::vector<NodePtr> children;
    AllNode() {
        for (int i = 0; i < 3; ++i) children.push_back(std::make_unique<IfNode>());
        for (int i = 0; i < 3; ++i) children.push_back(std::make_unique<UntilNode>());
    }
    ActionStatus Update(const Variables& variables) override {
        bool isDone = true;
        for (NodePtr& child : children) {
            const ActionStatus answer = child->Tick(variables);
            // A failure ends the round at once, and the children after it aren't ticked. Otherwise
            // each child has its turn: if the three UntilNodes have succeeded and the waits still
            // run, isDone is false and the answer is Running.
            if (answer == ActionStatus::Failure) return answer;
            isDone &= answer == ActionStatus::Success;
        }
        return isDone ? ActionStatus::Success : ActionStatus::Running;
    }
};

struct PlainTrees {
    struct Tree {
        Variables variables;
        AllNode root;
    };
    std::vector<std::unique_ptr<Tree>> trees;

    PlainTrees() {
        for (int i = 0; i < count; ++i) trees.push_back(std::make_unique<Tree>());
    }
    void End() {
        for (auto& tree : trees) tree->variables.isOver = true;
    }
    int Tick() {
        int running = 0;
        for (auto& tree : trees) {
            // The try block is inside the loop, so a tree that throws is logged, isn't counted as
            // running, and the next tree still gets its tick.
            try {
                running += tree->root.Tick(tree->variables) == ActionStatus::Running;
            } catch (const std::exception& e) {
                LogException(e);
            }
        }
        return running;
    }
};

void ActionGraphsBesidePlainTrees(benchmark::State& state) {
    // Declared first, so that it outlives both sets of trees.
    World world;
    Graphs graphs;
    PlainTrees trees;
    // Each measurement covers several frames, so that the nodes stay in the processor's cache as in a real frame.
    auto frames = [](auto& all) {
        int running = 0;
        for (int i = 0; i < 10; ++i) running += all.Tick();
        return running;
    };
    MeasureRatio(state, [&] { return frames(graphs); }, [&] { return frames(trees); });
    if (graphs.Tick() != count) state.SkipWithError("a graph ended");
    // When the remaining waits are over, every tree must have succeeded.
    graphs.End();
    trees.End();
    // 1,100 frames with a step of 1 exceed the 1000 that each wait asks for.
    for (int i = 0; i < 1100; ++i) world.Frame(1);
    // Neither count can be negative, so the sum is 0 only if both sides have finished.
    if (graphs.Tick() + trees.Tick() != 0) state.SkipWithError("a tree still runs");
}
// With manual time the library reports what SetIterationTime is given, and MeasureRatio is the
// only place that can do that here.
BENCHMARK(ActionGraphsBesidePlainTrees)->UseManualTime();

}  // namespace
}  // namespace client
