// Messages that action graphs send, each of them once.
#include "client/action/ActionManager.h"
#include "client/entity/player/PlayerInput.h"
#include "client/frame/MsgDispatcher.h"
#include "client/steps/Steps.h"
#include "tests/entity/ActingWorld.h"
#include "tests/entity/ServerWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct MessageStepsTest : testing::Test {
    ActingWorld world;
    TestHero& hero = world.hero;
    std::vector<std::string> told;

    ~MessageStepsTest() {
        ActionCallbacks::entityBehaviorEvent = nullptr;
        ActionCallbacks::invokeLuaMethod = nullptr;
    }
    std::vector<std::string> TakeTold() { return std::exchange(told, {}); }
    // Returns the messages that the node sends in three cases, separated by "|": when the run reaches the node, when
    // this run ends, and when a run ends that never reached the node.
    std::vector<std::string> Moments(const std::string& node) {
        world.Run(fmt::format(R"({{"Parallel": [{}, {{"Idle": {{}}}}]}})", node), &hero);
        world.runner->OnUpdate();
        std::vector<std::string> moments = TakeTold();
        moments.push_back("|");
        world.runner->Disable();
        for (std::string& each : TakeTold()) moments.push_back(each);
        moments.push_back("|");
        world.Run(fmt::format(R"({{"Sequence": [{{"Idle": {{}}}}, {}]}})", node), &hero);
        world.runner->OnUpdate();
        world.runner->Disable();
        for (std::string& each : TakeTold()) moments.push_back(each);
        return moments;
    }
};

TEST_F(MessageStepsTest, MessageIsSentOncePerRun) {
    MsgDispatcher::EventHandler listener(
        [&](const MsgDispatcher::Parms& parms) { told.push_back(std::to_string(parms[0].As<int>())); });
    MsgDispatcher::Instance().AddEvent(4242, listener);
    auto node = [](const char* more) {
        return fmt::format(R"({{"SendGameMessage": {{"Message": 4242, "nParam": 7{}}}}})", more);
    };
    EXPECT_THAT(Moments(node("")), ElementsAre("7", "|", "|"));
    EXPECT_THAT(Moments(node(R"(, "OnCompleteOnly": true)")), ElementsAre("|", "7", "|", "7"));
    EXPECT_THAT(Moments(node(R"(, "MustSend": true)")), ElementsAre("7", "|", "|", "7"));
    MsgDispatcher::Instance().RemoveEvent(4242, listener);
}

TEST_F(MessageStepsTest, ScriptsMayRefuseAnEvent) {
    ActionCallbacks::entityBehaviorEvent = [&](int event, int data, int id, int64_t handle) {
        EXPECT_TRUE(id == hero.objectLookupID && handle == hero.handle());
        told.push_back(fmt::format("{} {}", event, data));
        return false;
    };
    auto run = [&](const char* more) {
        world.Run(fmt::format(R"({{"SendEntityEvent": {{"eventType": 3, "behaviorData": 4{}}}}})", more), &hero);
        return world.runner->OnUpdate();
    };
    EXPECT_EQ(run(""), ActionStatus::Success);
    EXPECT_EQ(run(R"(, "checkResult": true)"), ActionStatus::Failure);
    EXPECT_THAT(TakeTold(), ElementsAre("3 4", "3 4"));
    ActionCallbacks::entityBehaviorEvent = nullptr;
    EXPECT_EQ(run(""), ActionStatus::Failure);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(testing::HasSubstr("no script listens")));
}

TEST_F(MessageStepsTest, ScriptCallsOmitEmptyParameters) {
    ActionCallbacks::invokeLuaMethod = [&](bool self, const std::vector<std::string>& arguments) {
        told.push_back(fmt::format("{} {}", self, fmt::join(arguments, ",")));
    };
    auto node = [](const char* more) {
        return fmt::format(R"({{"InvokeLuaMethod": {{"tableName": "Gate", "functionName": "Open", "param2": "wide",
                               "isSendSelf": true{}}}}})",
                           more);
    };
    EXPECT_THAT(Moments(node("")), ElementsAre("true Gate,Open,wide", "|", "|"));
    EXPECT_THAT(Moments(node(R"(, "isMustExecute": true)")),
                ElementsAre("true Gate,Open,wide", "|", "|", "true Gate,Open,wide"));
}

TEST_F(MessageStepsTest, PlayerInputIsRestoredByTheGraph) {
    Register<Gestures>("engine.Gestures");
    PlayerInput& input = SceneObject::Create("input").AddComponent<PlayerInput>();
    const std::string node = R"({"EnablePlayerInput": {"enableInput": true}})";
    for (const std::string& graph : {node, fmt::format(R"({{"Sequence": [{{"Idle": {{}}}}, {}]}})", node)}) {
        PlayerInput::UnSubcribe();
        world.Run(graph, &hero);
        world.runner->OnUpdate();
        world.runner->Disable();
        EXPECT_TRUE(input.isHeard()) << graph;
    }
}

TEST_F(MessageStepsTest, PlayerInputIsRestoredWhenTheActorDisappears) {
    Register<Gestures>("engine.Gestures");
    PlayerInput& input = SceneObject::Create("input").AddComponent<PlayerInput>();
    world.Add("speech", R"({"Sequence": [{"EnablePlayerInput": {"enableInput": false}}, {"Idle": {}},
                                         {"EnablePlayerInput": {"enableInput": true}}]})");
    hero.mainActionRunner()->SetRootAction("speech");
    hero.mainActionRunner()->Enable();
    hero.mainActionRunner()->OnUpdate();
    EXPECT_FALSE(input.isHeard());
    hero.OnDespawn();
    EXPECT_TRUE(input.isHeard());

    // An object that gets its action while it is inactive, and is destroyed in the middle of it.
    SceneObject& figure = SceneObject::Create("figure");
    figure.SetActive(false);
    ActionManager& manager = figure.AddComponent<ActionManager>();
    manager.SetRootAction("speech");
    manager.EnableAction();
    figure.SetActive(true);
    world.Frames(2);
    EXPECT_FALSE(input.isHeard());
    DestroyImmediate(figure);
    EXPECT_TRUE(input.isHeard());
}

TEST_F(MessageStepsTest, GraphStartedDuringADespawnEndsToo) {
    int held = 0;
    TestNode::scripts["hold"] = {
        .awake = [&] { ++held; }, .complete = [&] { --held; }, .update = [] { return ActionStatus::Running; }};
    world.Add("hold", R"({"R0": {"does": "hold"}})");
    ActionRunner& runner = *hero.mainActionRunner();
    const auto hold = [&] {
        runner.SetRootAction("hold");
        runner.Enable();
    };
    runner.SetRunnerCompleteAction([&](ActionStatus) {
        runner.SetRunnerCompleteAction(nullptr);
        hold();
    });
    hold();
    EXPECT_EQ(held, 1);
    hero.OnDespawn();
    EXPECT_EQ(held, 0);
}

TEST_F(MessageStepsTest, HitAndMarkerNodesEndAtOnceWithSuccess) {
    hero.CommandHitReact(false);
    world.Run(R"({"OnCommandHit": {"HitEvent": true, "KickEvent": true}})", &hero);
    EXPECT_EQ(world.runner->OnUpdate(), ActionStatus::Success);
    for (const char* mark : {"StoryStart", "StoryEnd", "OnAIManagerEvent"}) {
        world.Run(fmt::format(R"({{"{}": {{}}}})", mark), &hero);
        EXPECT_EQ(world.runner->OnUpdate(), ActionStatus::Success) << mark;
    }
}

TEST(MessagesOutTest, GraphSendsAnEmptyMessageToTheServer) {
    WithGraphs<ServerWorld> world;
    world.Run(R"({"SendServerMessage": {"Pid": 7, "Sid": 9}})");
    EXPECT_EQ(world.runner->OnUpdate(), ActionStatus::Success);
    EXPECT_THAT(world.Heard(1), ElementsAre("7.9 "));
}

}  // namespace
}  // namespace client
