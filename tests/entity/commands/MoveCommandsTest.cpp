// Move commands and the messages that they send to the server.
#include "client/entity/commands/MoveCommands.h"

#include "client/entity/modules/NavModule.h"
#include "client/entity/settings/CommandDefaults.h"
#include "tests/entity/ActingWorld.h"

namespace client {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

struct MoveCommandsTest : testing::Test {
    ActingWorld world;
    TestHero& hero = world.hero;

    MoveCommandsTest() {
        hero.SetDefaultMoveSpeed(5);
        hero.SetMoveSpeed(5);
        hero.SetTurnSpeed(0);
        hero.SetLocationXZ(10, 10);
    }
};

TEST_F(MoveCommandsTest, ServerMoveGoesStraightToItsGoal) {
    hero.CommandServerWalk({16, 0, 18}, 1, false);
    EXPECT_TRUE(hero.IsMoving());
    world.Frames(10, 0.1f);
    EXPECT_NEAR(Distance(hero.GetPosition2D(), {10, 10}), 5, 0.01f);
    hero.SetMoveSpeed(50);
    world.Frames(1, 0.1f);
    EXPECT_THAT(hero.TakeDone(), ElementsAre("animation 1 x1.00", "move 2 starts", "x2.00", "animation 0 x1.00",
                                             "move 2 ends in mode 0"));
    EXPECT_EQ(hero.GetPosition2D(), Vec2(16, 18));
    EXPECT_FALSE(hero.IsMoving() || hero.IsWalking());

    hero.CommandServerWalk({16, 0, 18}, 1, false);  // The creature is there already.
    world.Frame(0.1f);
    EXPECT_THAT(hero.TakeDone(), IsEmpty());
}

TEST_F(MoveCommandsTest, LegsKeepPaceWhenTheCreatureComesBackIntoView) {
    hero.SetMoveSpeed(2);
    hero.CommandServerWalk({40, 0, 10}, 1, false);
    world.Frames(2, 0.1f);
    for (const bool isVisible : {false, true}) {
        hero.SetModelVisible(isVisible, 1, false);
        world.Frames(2, 0.1f);
    }
    EXPECT_THAT(hero.TakeDone(), ElementsAre("animation 1 x0.40", "move 2 starts", "animation 1 x0.40"));
}

TEST_F(MoveCommandsTest, WalkIsReportedAtCornersAndRegularly) {
    hero.navModule()->navMeshPathEx().Path().corners = {{10, 0, 10}, {10, 0, 42}, {14, 0, 42}};
    hero.navModule()->navMeshPathEx().ResetPath();
    hero.navModule()->navMeshPathEx().MarkSmoothed();
    auto walk = CommandPool::Spawn<WalkNavMeshCommand>();
    walk->Init(hero, 100, {14, 0, 42});
    hero.RunCommand(std::move(walk));
    EXPECT_TRUE(hero.IsWalkingTo({14.5f, 9, 42}, 0.625f));
    EXPECT_EQ(hero.CommandWalk({14, 0, 42}, 1), eWalkCommandResult::eOK);
    world.Frames(80, 0.1f);
    EXPECT_THAT(hero.TakeDone(),
                ElementsAre("server 10,10 to 10,42", "animation 1 x1.00", "move 17 starts", "server 10,36 to 10,42",
                            "server 10,42 to 14,42", "move 17 ends in mode 1", "animation 0 x1.00"));
    EXPECT_EQ(hero.GetPosition2D(), Vec2(14, 42));
}

TEST_F(MoveCommandsTest, LegsGoOnThroughAChainOfShortWalks) {
    for (int step = 1; step <= 6; ++step) {
        hero.CommandWalk({10 + 0.2f * float(step), 0, 10}, true, 1);
        world.Frame(0.05f);
        ASSERT_FALSE(hero.IsWalking());
    }
    EXPECT_THAT(hero.done, Not(Contains("animation 0 x1.00")));
    world.Frames(3, 0.05f);
    EXPECT_EQ(hero.animation, ActorAnimationID::stand);
}

TEST_F(MoveCommandsTest, StoppedWalkReportsItsPosition) {
    auto begin = [&](float x) {
        EXPECT_EQ(hero.CommandWalk({x, 0, 10}, true, 1), eWalkCommandResult::eOK);
        world.Frame(0.2f);
        hero.TakeDone();
    };
    begin(30);
    EXPECT_EQ(hero.CommandWalk({10, 0, 30}, true, 1), eWalkCommandResult::eOK);
    EXPECT_TRUE(hero.IsMoving());
    EXPECT_THAT(hero.TakeDone(), ElementsAre("move 17 stops for 17"));
    hero.StopMoveCommand(true);
    EXPECT_THAT(hero.TakeDone(),
                ElementsAre("server 11,10 to 11,10 stop", "move 17 stops for -1", "animation 0 x1.00"));
    EXPECT_FALSE(hero.IsMoving());

    begin(30);
    hero.RunningMoveCommand()->supportMove()->syncPositionWhenStoped = false;
    hero.StopMoveCommand(false);
    EXPECT_THAT(hero.TakeDone(), ElementsAre("move 17 stops for -1"));

    begin(30);
    hero.canTeleport = true;
    hero.StopMoveCommand(false);
    EXPECT_THAT(hero.TakeDone(), IsEmpty());
}

TEST_F(MoveCommandsTest, StoppedWalkLeavesTheAnimationOfAnActionAlone) {
    world.AddBehaviour(10, R"({"Wait": {"waitTime": 9}})");
    for (const int acting : {ActorAnimationID::walk, 1040}) {
        hero.CommandWalk({30, 0, 10}, true, 1);
        hero.CommandAny(10, 0);
        world.Frame(0.1f);
        hero.animation = acting;
        hero.StopMoveCommand(true);
        EXPECT_EQ(hero.animation, acting == 1040 ? 1040 : ActorAnimationID::stand) << "must not walk on the spot";
    }
}

TEST_F(MoveCommandsTest, StunnedCreatureStopsAndCannotWalk) {
    hero.CommandWalk({30, 0, 10}, true, 1);
    hero.SetAbnormalCondition(eAbnormalConditions::eBuffDizzy, true, false);
    world.Frame(0.1f);
    EXPECT_THAT(hero.TakeDone(), ElementsAre("server 10,10 to 10,10", "move 17 ends in mode 1"));
    EXPECT_EQ(hero.CommandWalk({30, 0, 10}, true, 1), eWalkCommandResult::eError);
}

TEST_F(MoveCommandsTest, JumpPassesItsParametersToTheBehaviour) {
    world.AddBehaviour(5000, R"({"UntilTrue": {"BoolValue": "#ISMOVE"}})");
    auto jump = CommandPool::Spawn<JumpCommand>();
    jump->Init(hero, 0, {20, 7, 20}, {.poseIDs = {3, 4}, .speed = 6, .startEffect = 12});
    hero.RunCommand(std::move(jump));
    world.Frame(0.1f);
    ActionRunner& runner = *hero.mainActionRunner();
    EXPECT_EQ(runner.GetSharedVariable<Vec3>(V_MOVETO), Vec3(20, 0, 20));
    EXPECT_THAT(runner.GetSharedVariable<std::vector<int>>(M_POSEIDS), ElementsAre(3, 4));
    EXPECT_EQ(runner.GetSharedVariable<int>(N_EFF0), 12);
    runner.SetSharedVariable(B_ISMOVE, true);
    world.Frames(2, 0.1f);
    EXPECT_TRUE(hero.IsIdle());
}

TEST_F(MoveCommandsTest, TeleportArrivesHoweverItsBehaviourEnds) {
    world.AddBehaviour(7, R"({"Idle": {}})");
    hero.CommandTeleport(20, 22, 0, 7, 90, -1, false);
    EXPECT_TRUE(hero.IsTeleporting());
    world.Frame(0.1f);
    EXPECT_EQ(hero.GetPosition2D(), Vec2(10, 10));
    hero.StopMainCommand();
    EXPECT_EQ(hero.GetPosition2D(), Vec2(20, 22));
    EXPECT_FALSE(hero.IsTeleporting());

    hero.CommandTeleport(30, 32, 0, 8, 90, -1, false);  // This behaviour doesn't exist.
    world.Frame(0.1f);
    EXPECT_EQ(hero.GetPosition2D(), Vec2(30, 32));

    hero.CommandTeleport(20, 22, 0, 7, 90, -1, false);
    hero.CommandTeleport(24, 26, 0, 7, 90, -1, false);
    EXPECT_TRUE(hero.IsTeleporting()) << "the end of the first teleport must not end the second";
    hero.mainActionRunner()->Run(7);  // A script may replace the teleport's behaviour by another run of it.
    world.Frame(0.1f);
    EXPECT_EQ(hero.GetPosition2D(), Vec2(24, 26));
    EXPECT_FALSE(hero.IsTeleporting() || hero.CurrentMainCommand());
}

}  // namespace
}  // namespace client
