// Nodes that control the flow of an action graph: waits, tests and behaviour trees.
#include "engine/behaviour/BehaviourTree.h"
#include "tests/entity/ActingWorld.h"

namespace client {
namespace {

struct FlowStepsTest : testing::Test {
    GraphWorld world;

    // Returns the seconds until the graph succeeds, in steps of 0.1, or -1 if it doesn't succeed within 5 seconds.
    float TimeOf(const std::string& graph) {
        world.Run(graph);
        if (world.runner->OnUpdate() == ActionStatus::Success) return 0;
        for (int i = 1; i < 50; ++i)
            if (world.Tick(0.1f) == ActionStatus::Success) return float(i) / 10;
        return -1;
    }
};

TEST_F(FlowStepsTest, WaitNodesLastAsLongAsTheySay) {
    EXPECT_EQ(TimeOf(R"({"Wait": {"waitTime": 0.55}})"), 0.6f);
    EXPECT_EQ(TimeOf(R"({"Wait": {}})"), 0.1f);
    EXPECT_EQ(TimeOf(R"({"Wait": {"waitTime": 9, "randomWait": true, "randomWaitMin": 0.25, "randomWaitMax": 0.28}})"),
              0.3f);
    EXPECT_EQ(TimeOf(R"({"WaitEx": {"waitTime": 1, "waitOffSet": 250}})"), 0.8f);
    EXPECT_EQ(TimeOf(R"({"WaitEx": {"waitTime": 1, "waitOffSet": 2000}})"), 0.1f);
    EXPECT_EQ(TimeOf(R"({"WaitMs": {"waitTime": 450}})"), 0.5f);
    EXPECT_EQ(TimeOf(R"({"WaitMs": {"waitTime": -5}})"), 0.1f);
    EXPECT_EQ(TimeOf(R"({"Idle": {}})"), -1);
    EXPECT_EQ(TimeOf(R"({"StopThisActionRunner": {}})"), -1);
}

TEST_F(FlowStepsTest, FlagIsClearedByTheNodeThatWaitedForIt) {
    world.Run(R"({"UntilTrue": {"BoolValue": "#CAST"}})");
    EXPECT_EQ(world.Tick(), ActionStatus::Running);
    world.runner->SetSharedVariable(B_CAST, true);
    EXPECT_EQ(world.Tick(), ActionStatus::Success);
    EXPECT_FALSE(world.runner->GetSharedVariable<bool>(B_CAST));
    world.Run(R"({"#CAST": true, "IsTrue": {"BoolValue": "#CAST"}})");
    EXPECT_EQ(world.Tick(), ActionStatus::Success);
    world.Run(R"({"IsTrue": {"BoolValue": "#CAST"}})");
    EXPECT_EQ(world.Tick(), ActionStatus::Failure);
}

TEST_F(FlowStepsTest, RandomNumberIsPickedFromTheList) {
    std::set<int> seen;
    for (int i = 0; i < 100; ++i) {
        world.Run(R"({"#N1": 5, "RandomArrayNumber": {"storeResult": "#N1", "ArrayOfInteger": [7, 8, 9]}})");
        EXPECT_EQ(world.runner->OnUpdate(), ActionStatus::Success);
        seen.insert(world.runner->GetSharedVariable<int>(N_N1));
    }
    EXPECT_THAT(seen, testing::ElementsAre(7, 8, 9));
    world.Run(R"({"#N1": 5, "RandomArrayNumber": {"storeResult": "#N1"}})");
    EXPECT_EQ(world.runner->OnUpdate(), ActionStatus::Success);
    EXPECT_EQ(world.runner->GetSharedVariable<int>(N_N1), 5);
}

TEST_F(FlowStepsTest, BehaviourTreesAreStartedByGroupAndAwaited) {
    AddBehaviourKinds();
    engine::SceneObject& wolf = engine::SceneObject::Create("wolf");
    std::vector<BehaviourTree*> trees;
    for (int group : {1, 2, 2}) {
        auto& tree = wolf.AddComponent<BehaviourTree>([](BehaviourTree& made) { made.startWhenEnabled = false; });
        tree.group = group;
        tree.SetExternalBehaviour(MakeAsset<ExternalBehaviour>("rest", R"({"root": {"TaskWait": {"seconds": 0.5}}})"));
        trees.push_back(&tree);
    }
    auto start = [&](int group, bool wait) {
        world.Add("test", R"({"StartBehaviorTree": {"behaviorGameObject": "#INPUT_VALUE0", "group": "#N1",
                              "waitForCompletion": "#CAST"}})");
        world.runner->SetRootAction("test");
        world.runner->SetSharedVariable(G_INPUT_VALUE0, Ref<engine::SceneObject>(&wolf));
        world.runner->SetSharedVariable(N_N1, group);
        world.runner->SetSharedVariable(B_CAST, wait);
        world.runner->Enable();
        return world.runner->OnUpdate();
    };
    auto running = [&] {
        std::vector<bool> each;
        for (BehaviourTree* tree : trees) each.push_back(tree->executionStatus() == TaskStatus::Running);
        return each;
    };
    EXPECT_EQ(start(2, true), ActionStatus::Running);
    world.Frame(0.1f);
    EXPECT_THAT(running(), testing::ElementsAre(false, true, false));
    for (int i = 0; i < 10; ++i) world.Tick();
    EXPECT_EQ(world.runner->CurrentTaskStatus(), ActionStatus::Success);
    EXPECT_FALSE(world.runner->GetSharedVariable<Ref<engine::SceneObject>>(G_INPUT_VALUE0));
    EXPECT_EQ(start(5, false), ActionStatus::Success);
    world.Frame(0.1f);
    EXPECT_THAT(running(), testing::ElementsAre(true, false, false));

    world.runner->SetRootAction("test");
    world.runner->Enable();
    EXPECT_EQ(world.runner->OnUpdate(), ActionStatus::Failure);
}

// The node waits for another action graph of the creature, or for the behaviour tree of a child object.
TEST(FlowOnCreaturesTest, NodeWaitsForTheGraphOrBehaviourTreeItStarted) {
    ActingWorld world;
    world.AddBehaviour(12, R"({"Wait": {"waitTime": 0.5}})");
    auto timeOf = [&](const char* graph) {
        world.Run(graph, &world.hero);
        for (int i = 0; i < 20; ++i)
            if (world.Tick(0.1f) != ActionStatus::Running) return i;
        return -1;
    };
    EXPECT_NEAR(timeOf(R"({"eMakeRuntimeActionManager": {"BehaviorID": 12}})"), 6, 1);
    EXPECT_EQ(timeOf(R"({"eMakeRuntimeActionManager": {"BehaviorID": 13}})"), 0);

    AddBehaviourKinds();
    auto& tree =
        SceneObject::Create("tail", &world.hero.transform()).AddComponent<BehaviourTree>([](BehaviourTree& made) {
            made.startWhenEnabled = false;
        });
    tree.group = 2;
    tree.SetExternalBehaviour(MakeAsset<ExternalBehaviour>("rest", R"({"root": {"TaskWait": {"seconds": 0.5}}})"));
    EXPECT_NEAR(timeOf(R"({"StartBehaviorTreeInChildren": {"group": 2, "waitForCompletion": true}})"), 6, 1);
    EXPECT_EQ(timeOf(R"({"StartBehaviorTreeInChildren": {"group": 3}})"), 0);
    EXPECT_EQ(world.runner->CurrentTaskStatus(), ActionStatus::Failure);
}

}  // namespace
}  // namespace client
