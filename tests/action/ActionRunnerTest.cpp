// Which hooks of its nodes an action graph calls from its start to its end, also if it is stopped, replaced or fails.
#include "client/frame/config/CSTRING.h"
#include "tests/action/GraphWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Plays small graphs of scripted R0 nodes, each named by its "does" setting, and compares the
// recorded hook calls with the expected order. A test sets scripts, lets the world run a graph,
// drives the runner by Enable, OnUpdate and Disable, and then takes the calls made since it last
// asked. The statuses given to the completion callback gather in `told`, unless a test installs
// its own callback in place of the fixture's.
struct ActionRunnerTest : testing::Test {
    GraphWorld world;
    ActionRunner& runner = *world.runner;
    std::vector<ActionStatus> told;

    ActionRunnerTest() {
        runner.SetRunnerCompleteAction([&](ActionStatus status) { told.push_back(status); });
    }
};

TEST_F(ActionRunnerTest, AwakeAndCompleteRunForAllNodesButStartOnlyForReachedOnes) {
    world.Run(R"({"Sequence": [{"R0": {"does": "a"}}, {"R0": {"does": "b"}}]})");
    EXPECT_THAT(world.TakeDone(), ElementsAre("wake a", "wake b"));
    // The graph runs already, so this call must change nothing: no second wake shows up in the
    // next list.
    runner.Enable();
    EXPECT_EQ(runner.OnUpdate(), ActionStatus::Running);
    EXPECT_THAT(world.TakeDone(), ElementsAre("start a", "tick a", "end a"));
    // The sequence moves on by one child per tick, so b starts only now. The complete hooks wait
    // for the end of the whole graph, which is why a's comes after b's end.
    EXPECT_EQ(runner.OnUpdate(), ActionStatus::Success);
    EXPECT_THAT(world.TakeDone(), ElementsAre("start b", "tick b", "end b", "complete a", "complete b"));
    EXPECT_THAT(told, ElementsAre(ActionStatus::Success));
    EXPECT_EQ(runner.OnUpdate(), ActionStatus::Inactive);

    runner.Enable();
    world.TakeDone();
    // Stopping before the first tick completes both nodes though neither has started, and the
    // callback gets Running as the sign of a run that was cut short. A second Disable finds
    // nothing to stop and reports nothing.
    runner.Disable();
    EXPECT_THAT(world.TakeDone(), ElementsAre("complete a", "complete b"));
    EXPECT_THAT(told, ElementsAre(ActionStatus::Success, ActionStatus::Running));
    runner.Disable();
    EXPECT_EQ(told.size(), 2u);
}

TEST_F(ActionRunnerTest, NodeCallbackErrorsAreLoggedAndATickErrorFailsTheRun) {
    auto fail = [] { throw InvalidOperation("no luck"); };
    // Here a throws in its complete hook and b in its tick. The tick error decides the run's
    // status; the completion error is just logged, and it must not keep b and c from being
    // completed.
    TestNode::scripts["a"] = {.complete = fail};
    TestNode::scripts["b"] = {.update = []() -> ActionStatus { throw InvalidOperation("bad tick"); }};
    world.Run(R"({"Parallel": [{"R0": {"does": "a"}}, {"R0": {"does": "b"}}, {"R0": {"does": "c"}}]})");
    EXPECT_EQ(runner.OnUpdate(), ActionStatus::Failure);
    EXPECT_THAT(world.TakeDone(), testing::IsSupersetOf({"complete a", "complete b", "complete c"}));
    EXPECT_THAT(world.TakeComplaints(),
                ElementsAre(HasSubstr("bad tick"), HasSubstr("completion of R0 in graph \"test\"")));

    // Assigning whole scripts also removes a's completion error and b's bad tick, so the wake
    // error is the only one left in the second run.
    TestNode::scripts["a"] = {.awake = fail};
    TestNode::scripts["b"] = {};
    runner.Enable();
    EXPECT_THAT(world.TakeDone(), ElementsAre("wake a", "wake b", "wake c"));
    // The error in a's wake didn't stop b and c from waking, but it fails the run at its first
    // tick, before a node starts.
    EXPECT_EQ(runner.OnUpdate(), ActionStatus::Failure);
    EXPECT_THAT(world.TakeDone(), ElementsAre("complete a", "complete b", "complete c"));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("wake of R0 in graph \"test\"")));
}

TEST_F(ActionRunnerTest, GraphCanBeReplacedFromItsOwnTick) {
    world.Add("next", R"({"R0": {"does": "next"}})");
    bool again = true;
    // std::exchange returns the old value, so the first call picks "test" and the second picks
    // "next".
    TestNode::scripts["a"] = {.update = [&] {
        // The first call sets the graph that is running already, the second call sets another one.
        runner.SetRootAction(std::exchange(again, false) ? "test" : "next");
        runner.Enable();
        return ActionStatus::Success;
    }};
    world.Run(R"({"Parallel": [{"R0": {"does": "a"}}, {"R0": {"does": "b"}}]})");
    world.TakeDone();
    EXPECT_EQ(runner.OnUpdate(), ActionStatus::Running);
    // Replacing the graph inside a's tick completes the old nodes and wakes the new ones at once.
    // The rest of the old tick is dropped: a gets no end, b never starts, and a's Success doesn't
    // become the result of OnUpdate.
    EXPECT_THAT(world.TakeDone(), ElementsAre("start a", "tick a", "complete a", "complete b", "wake a", "wake b"));
    EXPECT_EQ(runner.OnUpdate(), ActionStatus::Running);
    EXPECT_EQ(runner.OnUpdate(), ActionStatus::Success);
    EXPECT_THAT(world.TakeDone(), ElementsAre("start a", "tick a", "complete a", "complete b", "wake next",
                                              "start next", "tick next", "end next", "complete next"));
    // Each of the two replaced runs reports Running, and "next" reports Success.
    EXPECT_THAT(told, ElementsAre(ActionStatus::Running, ActionStatus::Running, ActionStatus::Success));
    EXPECT_EQ(ActionGroupPool::Instance().countInactive(), 2);
}

TEST_F(ActionRunnerTest, RunnerCanReturnToItsPoolFromItsOwnTick) {
    const int active = ObjectRecyclablePool<ActionRunner>::pool().countActive();
    TestNode::scripts["a"] = {.update = [&] {
        // Giving up this reference returns the runner to its pool while its OnUpdate is still on
        // the call stack. A runner allocated at this moment must therefore be a different object,
        // or two users would share one.
        world.runner = nullptr;
        EXPECT_NE(ActionRunner::Alloc().get(), &runner);
        return ActionStatus::Success;
    }};
    world.Run(R"({"R0": {"does": "a"}})");
    // The tick ends as Inactive, not with the node's Success, and the callback isn't called for a
    // runner that has been returned.
    EXPECT_EQ(runner.OnUpdate(), ActionStatus::Inactive);
    EXPECT_EQ(ObjectRecyclablePool<ActionRunner>::pool().countActive(), active - 1);
    EXPECT_THAT(told, IsEmpty());
}

TEST_F(ActionRunnerTest, CompletionCallbackCanRestartTheGraph) {
    runner.SetRunnerCompleteAction([&](ActionStatus) {
        // Restarts just once, as `told` is empty only in the first call; the status read
        // afterwards is Running because of the restart, and Success the second time.
        if (told.empty()) runner.Enable();
        told.push_back(runner.CurrentTaskStatus());
    });
    world.Run(R"({"R0": {"does": "a"}})");
    runner.OnUpdate();
    EXPECT_EQ(runner.OnUpdate(), ActionStatus::Success);
    EXPECT_THAT(told, ElementsAre(ActionStatus::Running, ActionStatus::Success));
}

TEST_F(ActionRunnerTest, RestartInCompletionCallbackDoesNotBlockTheNextGraph) {
    world.Add("next", R"({"R0": {"does": "next"}})");
    runner.SetRunnerCompleteAction([&](ActionStatus status) {
        told.push_back(status);
        if (status != ActionStatus::Running) return;
        runner.SetRootAction("test");
        runner.Enable();
    });
    world.Run(R"({"R0": {"does": "a"}})");
    world.TakeDone();
    // Setting "next" completes a with Running, and the callback then starts "test" again in the
    // middle of this call. That restarted run has to be completed as well before "next" can wake,
    // hence the second "complete a".
    runner.SetRootAction("next");
    runner.Enable();
    EXPECT_EQ(runner.OnUpdate(), ActionStatus::Success);
    EXPECT_THAT(world.TakeDone(), ElementsAre("complete a", "wake a", "complete a", "wake next", "start next",
                                              "tick next", "end next", "complete next"));
    // Running is told once only. If the restarted run were reported too, the callback would start
    // "test" yet another time.
    EXPECT_THAT(told, ElementsAre(ActionStatus::Running, ActionStatus::Success));
}

TEST_F(ActionRunnerTest, EvalFailsAfterFifteenTicksWithoutAResult) {
    int ticks = 0;
    // The remainder is nonzero for ticks 1 to 14 and zero for tick 15, so the node succeeds in the
    // last tick that Eval allows.
    TestNode::scripts["slow"] = {
        .update = [&] { return ++ticks % 15 ? ActionStatus::Running : ActionStatus::Success; }};
    world.Run(R"({"R0": {"does": "slow"}})");
    EXPECT_TRUE(runner.Eval(nullptr));
    EXPECT_EQ(ticks, 15);
    TestNode::scripts["slow"] = {.update = [&] {
        ++ticks;
        return ActionStatus::Running;
    }};
    // This node never finishes, so Eval gives up after another 15 ticks, which makes 30, and logs
    // a complaint.
    EXPECT_FALSE(runner.Eval(nullptr));
    EXPECT_EQ(ticks, 30);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(CSTRING::GET_CN(BuiltInText::GraphWithoutEnd)));
}

TEST_F(ActionRunnerTest, RunWithoutAGraphFails) {
    runner.SetRootAction("nobody");
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("unable to find ActionDataSource nobody"));
    runner.Enable();
    // Enabling without a graph is accepted; the failure comes with the first tick and reaches the
    // callback like that of any other run.
    EXPECT_EQ(runner.OnUpdate(), ActionStatus::Failure);
    EXPECT_THAT(told, ElementsAre(ActionStatus::Failure));
}

TEST_F(ActionRunnerTest, UnusedPooledGraphsAreFreedGradually) {
    ActionGroupPool& graphs = ActionGroupPool::Instance();
    world.Add("a", R"({"Idle": {}})");
    world.Add("b", R"({"Idle": {}})");
    for (const char* name : {"a", "b", "test"}) {
        world.Add(name, R"({"Idle": {}})");
        graphs.Free(graphs.Get(name));
    }
    // Takes the copy of "test" out of the pool and gives it back after the long frame, so it
    // counts as recently used while a and b have been idle since the start.
    ActionPtr running = graphs.Get("test");
    Action* same = running.get();
    world.Frame(33.3f);
    graphs.Free(std::move(running));
    graphs.OnUpdate();
    EXPECT_EQ(graphs.countInactive(), 3);
    world.Frame(0.1f);
    graphs.OnUpdate();
    // One idle copy is freed per update, so the count falls from 3 to 2 and then to 1. The update
    // after that frees nothing, as "test" was used too recently.
    EXPECT_EQ(graphs.countInactive(), 2);
    graphs.OnUpdate();
    graphs.OnUpdate();
    EXPECT_EQ(graphs.countInactive(), 1);
    running = graphs.Get("test");
    EXPECT_EQ(running.get(), same);

    world.Add("test", R"({"Wait": {}})");  // The graph is replaced, so the running copy isn't reused.
    graphs.Free(std::move(running));
    // Get had emptied the pool, so 0 means that the outdated copy was discarded when it was given
    // back.
    EXPECT_EQ(graphs.countInactive(), 0);
}

}  // namespace
}  // namespace client
