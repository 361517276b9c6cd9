// Which children each composite node runs per tick, and which status it returns.
#include "client/action/Composites.h"

#include "tests/action/GraphWorld.h"

namespace client {
namespace {

using testing::ElementsAre;

// Nodes are named by the statuses that they return: "rs" returns Running in its first tick and Success in its second.
struct CompositesTest : testing::Test {
    GraphWorld world;

    CompositesTest() {
        // Waking a node resets its count, so each run begins with the first letter again.
        for (const char* answers : {"s", "f", "r", "rs", "rf", "rrs"})
            TestNode::scripts[answers] = {.awake = [=, this] { ticks_[answers] = 0; },
                                          .update = [=, this] { return Answer(answers); }};
    }
    ActionStatus Answer(const std::string& answers) {
        // The last letter repeats once the others are used up: "rs" gives r for count 0, then s
        // for count 1 and for all later ones.
        const char answer = answers[std::min(size_t(ticks_[answers]++), answers.size() - 1)];
        return answer == 's' ? ActionStatus::Success : answer == 'f' ? ActionStatus::Failure : ActionStatus::Running;
    }
    // Returns the composite's status in each tick until it finishes, followed by the number of child ticks: "rrs 3".
    std::string Outcome(const std::string& kind, const std::string& settings,
                        const std::vector<std::string>& children) {
        std::string nodes;
        for (const std::string& child : children)
            nodes += fmt::format(R"({}{{"R0": {{"does": "{}"}}}})", nodes.empty() ? "" : ", ", child);
        // The settings are placed right before "children", so they have to end with a comma unless
        // they are empty. Doubled braces are fmt's way to write a single one.
        world.Run(fmt::format(R"({{"{}": {{{}"children": [{}]}}}})", kind, settings, nodes));
        world.TakeDone();
        std::string told;
        // Uses the status as an index into the letters, so their order must match the values of
        // ActionStatus. Six ticks are the limit, which ends the loop even if a composite never
        // finishes.
        for (int i = 0; i < 6 && (told.empty() || told.back() == 'r'); ++i)
            told += "ifsrc"[int(world.runner->OnUpdate())];
        const std::vector<std::string> done = world.TakeDone();
        return fmt::format("{} {}", told, std::count_if(done.begin(), done.end(), [](auto& what) {
                               return what.starts_with("tick");
                           }));
    }

private:
    // Counts by name, not by node. Two children called "rs" in one composite would use up each
    // other's letters.
    std::map<std::string, int> ticks_;
};

// The outcomes show how ticks are spent. A Sequence of "rs", "f", "s" needs two ticks for the
// first child and one for the second, and never reaches the third: "rrf 3". A Parallel of "s" and
// "rrs" ticks both children once and then just the unfinished one twice: "rrs 4". An IFCondition
// that skips its child succeeds if it would use the child's result, and fails otherwise.
TEST_F(CompositesTest, CompositesCombineTheStatusesOfTheirChildren) {
    struct {
        std::string kind, settings;
        std::vector<std::string> children;
        std::string outcome;
    } cases[] = {
        {"Sequence", "", {"s", "s", "s"}, "rrs 3"},
        {"Sequence", "", {"rs", "f", "s"}, "rrf 3"},
        {"Sequence", "", {}, "f 0"},
        {"Selector", "", {"f", "rs", "s"}, "rrs 3"},
        {"Selector", "", {"f", "f"}, "rf 2"},
        {"Parallel", "", {"s", "rrs"}, "rrs 4"},
        {"Parallel", "", {"r", "f", "s"}, "f 3"},
        {"Parallel", "", {}, "s 0"},
        {"Switcher", R"("mCurrentChildActionIndex": 1, )", {"f", "rs"}, "rs 2"},
        {"ReturnSuccess", "", {"rf"}, "rs 2"},
        {"IFCondition", R"("IsTrue": true, )", {"rf"}, "rf 2"},
        {"IFCondition", R"("IsTrue": false, )", {"f"}, "s 0"},
        {"IFCondition", R"("IsTrue": true, "UseChildTaskResult": false, )", {"rf"}, "rs 2"},
        {"IFCondition", R"("IsTrue": true, "UseChildTaskResult": false, "CompareValue": false, )", {"s"}, "f 0"},
    };
    for (const auto& each : cases)
        EXPECT_EQ(Outcome(each.kind, each.settings, each.children), each.outcome) << each.kind << each.settings;

    EXPECT_EQ(Outcome("Selector", "", {}), "f 0");
    // An index of -1 selects no child, so the node fails without a child tick, like the empty
    // Selector.
    EXPECT_EQ(Outcome("Switcher", R"("mCurrentChildActionIndex": -1, )", {"s"}), "f 0");
    EXPECT_THAT(world.TakeComplaints(), testing::SizeIs(2));
}

void Append(Action& parent, const char* does) {
    ActionPtr node = ActionPool::Alloc(ActionType::R0);
    // The cast relies on R0 being registered as TestNode. The name has to be set before the move,
    // which leaves `node` empty.
    static_cast<TestNode&>(*node).does = does;
    parent.Append(std::move(node));
}

// Skills build these composites in code instead of reading them from a file.
TEST_F(CompositesTest, BusySequenceRunsAllFinishedChildrenInOneTick) {
    ActionPtr root = DynamicBusySequenceAction::Create();
    auto group = DynamicParallelAction::Create(false);
    Append(*root, "s");
    Append(*group, "rf");
    Append(*group, "rrs");
    root->Append(std::move(group));
    // The runner only has to be active here. The composite isn't part of its graph, so the test
    // wakes and updates it by hand.
    world.Run(R"({"Idle": {}})");
    root->DOAwake(world.runner.get(), nullptr);
    world.TakeDone();
    // In the first tick s succeeds and the group starts at once. In the second, rf fails but rrs
    // still runs, so the group goes on. In the third, rrs finishes and the group reports the
    // failure.
    EXPECT_EQ(root->DOUpdate(), ActionStatus::Running);
    EXPECT_EQ(root->DOUpdate(), ActionStatus::Running);
    EXPECT_EQ(root->DOUpdate(), ActionStatus::Failure);
    const std::vector<std::string> done = world.TakeDone();
    // The first seven entries all belong to the first tick: three for s and two for each child of
    // the group.
    EXPECT_THAT(std::vector(done.begin(), done.begin() + 7),
                ElementsAre("start s", "tick s", "end s", "start rf", "tick rf", "start rrs", "tick rrs"));
}

TEST_F(CompositesTest, NoFurtherNodeRunsAfterTheRunnerIsDisabled) {
    TestNode::scripts["stop"] = {.update = [&] {
        world.runner->Disable();
        return ActionStatus::Success;
    }};
    ActionPtr sequence = DynamicBusySequenceAction::Create(), group = DynamicParallelAction::Create(false);
    for (Action* root : {sequence.get(), group.get()}) {
        Append(*root, "stop");
        Append(*root, "s");
        world.Run(R"({"Idle": {}})");
        root->DOAwake(world.runner.get(), nullptr);
        world.TakeDone();
        root->DOUpdate();
        // After the node has disabled the runner, neither its own end hook nor the next child
        // runs.
        EXPECT_THAT(world.TakeDone(), ElementsAre("start stop", "tick stop"));
    }
}

TEST_F(CompositesTest, GraphCanReferenceOthersButNotItself) {
    world.Add("part", R"({"#WAIT": 3, "#F1": 1, "Sequence": [{"R0": {"does": "s"}},
                          {"BehaviorTreeReference": {"refActionName": "part"}}]})");
    world.Add("test", R"({"#WAIT": 2, "BehaviorTreeReference": {"refActionName": "part"}})");
    world.runner->SetRootAction("test");
    world.runner->SetSharedVariable(F_F1, 7.0f);
    world.runner->Enable();
    EXPECT_THAT(world.TakeComplaints(),
                ElementsAre("action graph \"part\" refers to itself; this reference is ignored"));
    // Both graphs give WAIT a default, and the referenced graph's 3 wins over 2. F1 keeps the 7
    // set on the runner, since a default doesn't replace a value that was set before.
    EXPECT_EQ(world.runner->GetSharedVariable<float>(F_WAIT), 3);
    EXPECT_EQ(world.runner->GetSharedVariable<float>(F_F1), 7);
    EXPECT_EQ(world.Tick(), ActionStatus::Running);
    // The ignored reference still takes up a tick of the sequence but doesn't make it fail.
    EXPECT_EQ(world.Tick(), ActionStatus::Success);
    EXPECT_THAT(world.TakeDone(), ElementsAre("wake s", "start s", "tick s", "end s", "complete s"));
}

}  // namespace
}  // namespace client
