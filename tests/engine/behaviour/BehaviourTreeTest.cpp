#include "engine/behaviour/BehaviourTree.h"

#include "../core/TestWorld.h"
#include "engine/core/Errors.h"

namespace engine {
namespace {

using testing::ElementsAre;

std::vector<std::string> calls;

// Records its callbacks and runs for `ticks` ticks.
struct Say : Task {
    std::string word;
    TreeValue ticks = 1;
    bool fails = false;
    int left = 0, runs = 0;
    void Note(const char* what) { calls.push_back(fmt::format("{} {}", word, what)); }
    void SetUp() override { Note("set up"); }
    void Begin() override {
        left = ticks.As<int>();
        Note(fmt::format("begin {}", ++runs).c_str());
    }
    TaskStatus Tick() override {
        if (word == "throw") throw FormatError("no word");
        return --left > 0 ? TaskStatus::Running : fails ? TaskStatus::Failure : TaskStatus::Success;
    }
    void Stop() override { Note("stop"); }
    void TreeEnd() override { Note("end"); }
    BOOST_DESCRIBE_CLASS(Say, (Task), (word, ticks, fails), (), ())
};

struct Leave : Task {
    TaskStatus Tick() override {
        tree().DisableBehaviour();
        return TaskStatus::Success;
    }
    BOOST_DESCRIBE_CLASS(Leave, (Task), (), (), ())
};

struct Change : Task {
    void SetUp() override { tree().SetExternalBehaviour(nullptr); }
    BOOST_DESCRIBE_CLASS(Change, (Task), (), (), ())
};

struct BehaviourTreeTest : testing::Test {
    TestWorld world;
    SceneObject& wolf = SceneObject::Create("wolf");
    BehaviourTree& tree = AddTree();

    BehaviourTree& AddTree() {
        AddBehaviourKinds();
        Register<Say>("Test.Say");
        Register<Leave>("Test.Leave");
        Register<Change>("Test.Change");
        return wolf.AddComponent<BehaviourTree>([](BehaviourTree& made) { made.startWhenEnabled = false; });
    }
    BehaviourTreeTest() {
        calls.clear();
        tree.started.Add([](BehaviourTree&) { calls.push_back("started"); });
        tree.ended.Add([](BehaviourTree&) { calls.push_back("ended"); });
    }
    void Use(const char* root, const char* variables = "{}") {
        tree.SetExternalBehaviour(
            MakeAsset<ExternalBehaviour>("test", fmt::format(R"({{"root": {}, "variables": {}}})", root, variables)));
    }
    std::vector<std::string> TakeCalls() { return std::exchange(calls, {}); }
};

TEST_F(BehaviourTreeTest, TreeStartsInTheNextFrameAndCanRunAgain) {
    Use(R"({"TaskSequence": {"tasks": [{"Say": {"word": "a", "ticks": 2}}, {"Say": {"word": "b", "fails": true}}, {"Say": {"word": "c"}}]}})");
    tree.EnableBehaviour();
    EXPECT_THAT(TakeCalls(), ElementsAre("a set up", "b set up", "c set up", "started"));
    world.Frame(0.1f);
    EXPECT_THAT(TakeCalls(), ElementsAre("a begin 1"));
    EXPECT_EQ(tree.executionStatus(), TaskStatus::Running);
    world.Frame(0.1f);
    EXPECT_THAT(TakeCalls(), ElementsAre("a stop", "b begin 1", "b stop", "a end", "b end", "c end", "ended"));
    EXPECT_EQ(tree.executionStatus(), TaskStatus::Failure);
    tree.EnableBehaviour();
    world.Frame(0.1f);
    // SetUp isn't called again, and fields keep their values
    EXPECT_THAT(TakeCalls(), ElementsAre("started", "a begin 2"));
}

TEST_F(BehaviourTreeTest, ReplacedTreeIsStoppedAndTheNewOneSetUp) {
    Use(R"({"Say": {"word": "a", "ticks": 9}})");
    tree.ended.Add([](BehaviourTree& ended) { ended.EnableBehaviour(); });
    tree.EnableBehaviour();
    world.Frame(0.1f);
    TakeCalls();
    Use(R"({"Say": {"word": "b", "ticks": 9}})");
    world.Frame(0.1f);
    EXPECT_THAT(TakeCalls(), ElementsAre("a stop", "a end", "ended", "started", "b set up", "b begin 1"));
    Use(R"({"TaskSequence": {"tasks": [{"Change": {}}, {"Say": {"word": "c"}}]}})");
    world.Frame(0.1f);
    EXPECT_FALSE(tree.externalBehaviour()) << "the tree's first task removed the tree";
}

TEST_F(BehaviourTreeTest, TreeRunsOnWhenItsBundleIsUnloaded) {
    Use(R"({"Say": {"word": "a", "ticks": 3}})", R"({"prey": 7})");
    tree.EnableBehaviour();
    world.Frame(0.1f);
    TakeCalls();
    DestroyImmediate(*tree.externalBehaviour());
    world.Frame(0.1f);
    EXPECT_EQ(tree.executionStatus(), TaskStatus::Running);
    EXPECT_EQ(tree.GetVariable("prey").As<int>(), 7);
    world.Frame(0.1f);
    EXPECT_THAT(TakeCalls(), ElementsAre("a stop", "a end", "ended"));
}

TEST_F(BehaviourTreeTest, TreePausesResumesAndStopsWithItsObject) {
    Use(R"({"TaskParallel": {"tasks": [{"Say": {"word": "a", "ticks": 3}}, {"Say": {"word": "b", "ticks": 9}}]}})");
    tree.EnableBehaviour();
    world.Frame(0.1f);
    tree.DisableBehaviour(true);
    world.Frames(5);
    EXPECT_EQ(tree.executionStatus(), TaskStatus::Inactive);
    TakeCalls();
    tree.EnableBehaviour();
    world.Frames(2);
    EXPECT_THAT(TakeCalls(), ElementsAre("a stop"));
    wolf.SetActive(false);
    EXPECT_THAT(TakeCalls(), ElementsAre("b stop", "a end", "b end", "ended"));

    wolf.SetActive(true);
    Use(R"({"TaskSequence": {"tasks": [{"Leave": {}}, {"Say": {"word": "never"}}]}})");
    tree.EnableBehaviour();
    world.Frames(2);
    EXPECT_THAT(TakeCalls(), ElementsAre("never set up", "started", "never end", "ended"));
}

TEST_F(BehaviourTreeTest, PausedWaitTaskResumesWithItsRemainingTime) {
    Use(R"({"TaskWait": {"seconds": 1}})");
    tree.EnableBehaviour();
    world.Frames(5, 0.1f);
    tree.DisableBehaviour(true);
    world.Frames(20, 0.1f);
    tree.EnableBehaviour();
    world.Frames(4, 0.1f);
    EXPECT_EQ(tree.executionStatus(), TaskStatus::Running);
    world.Frames(4, 0.1f);
    EXPECT_EQ(tree.executionStatus(), TaskStatus::Success);
}

TEST_F(BehaviourTreeTest, BuiltInTasksCombineTheResultsOfTheirChildren) {
    struct Case {
        const char* root;
        TaskStatus result;
    };
    const char *good = R"({"Say": {}})", *bad = R"({"Say": {"fails": true}})";
    for (const auto& [kind, first, second, result] : {std::tuple("TaskSequence", good, bad, TaskStatus::Failure),
                                                      {"TaskSequence", good, good, TaskStatus::Success},
                                                      {"TaskSelector", bad, good, TaskStatus::Success},
                                                      {"TaskSelector", bad, bad, TaskStatus::Failure},
                                                      {"TaskParallel", good, good, TaskStatus::Success},
                                                      {"TaskParallel", bad, good, TaskStatus::Failure},
                                                      {"TaskInverter", good, bad, TaskStatus::Failure},
                                                      {"TaskInverter", bad, good, TaskStatus::Success}}) {
        Use(fmt::format(R"({{"{}": {{"tasks": [{}, {}]}}}})", kind, first, second).c_str());
        tree.EnableBehaviour();
        world.Frame(0.1f);
        EXPECT_EQ(tree.executionStatus(), result) << kind << first << second;
    }
    Use(R"({"Say": {"word": "throw"}})");
    tree.EnableBehaviour();
    world.Frame(0.1f);
    EXPECT_EQ(tree.executionStatus(), TaskStatus::Failure);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("Say of BehaviourTree on \"wolf\": no word"));
}

TEST_F(BehaviourTreeTest, TasksShareVariablesAndEventsSetThem) {
    tree.SetVariable("pause", 0.25f);  // This variable is set before a tree is assigned.
    Use(R"({"TaskSequence": {"tasks": [{"TaskWait": {"seconds": {"variable": "pause"}}},
            {"TaskWaitForEvent": {"event": "prey", "first": {"variable": "count"}}},
            {"Say": {"word": "hunt", "ticks": {"variable": "count"}}}]}})",
        R"({"pause": 5, "count": 1, "home": {"x": 1, "y": 2, "z": 3}, "friends": ["fox", "owl"]})");
    EXPECT_EQ(tree.GetVariable("home").As<Vec3>(), (Vec3{1, 2, 3}));
    EXPECT_EQ(tree.GetVariable("friends").As<std::vector<std::string>>()[1], "owl");
    EXPECT_TRUE(tree.GetVariable("unknown").isNil());
    tree.EnableBehaviour();
    tree.SendEvent("prey", 7);  // No task waits for the event yet.
    world.Frames(4, 0.1f);
    EXPECT_EQ(tree.GetVariable("count").As<int>(), 1);
    tree.SendEvent("prey", 2);
    world.Frame(0.1f);
    EXPECT_EQ(tree.executionStatus(), TaskStatus::Running);
    world.Frame(0.1f);
    EXPECT_EQ(tree.executionStatus(), TaskStatus::Success);
}

TEST_F(BehaviourTreeTest, EmptyTreeEndsInTheNextFrame) {
    SceneObject::Create("fox").AddComponent<BehaviourTree>().ended.Add(
        [](BehaviourTree&) { calls.push_back("fox ended"); });
    tree.EnableBehaviour();
    EXPECT_EQ(tree.executionStatus(), TaskStatus::Running);
    world.Frames(2);
    EXPECT_THAT(calls, ElementsAre("started", "ended", "fox ended"));
    EXPECT_THROW(ExternalBehaviour("x", R"({"root": {"Nothing": {}}})").Initialise(), FormatError);
}

}  // namespace
}  // namespace engine
