// How action graphs move creatures.
#include "client/entity/creature/OffGroundReason.h"
#include "client/entity/settings/CommandDefaults.h"
#include "engine/tween/Tween.h"
#include "tests/entity/ActingWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Records the requested move tweens instead of playing them. They last until the test ends them.
class Mover : public TestHero {
public:
    void StartMoveTween(const Vec3& target, Ease ease, float speed, bool isOnGround) override {
        Write("move to {:.0f},{:.0f} ease {} speed {:.0f}{}", target.x, target.z, int(ease), speed,
              isOnGround ? "" : " in the air");
    }
    void StartJumpTween(const Vec3& target, float power, int times, Ease, float speed, bool) override {
        Write("jump to {:.0f},{:.0f} power {:.0f} times {} speed {:.0f}", target.x, target.z, power, times, speed);
    }
    void StartSink(float depth, Ease, float speed) override { Write("sink {:.0f} speed {:.1f}", depth, speed); }
    void SetAnimatorPose(int pose, bool) override { Write("pose {}", pose); }
    void SetAnimatorHighestPriorityPose(bool) override { Write("usual pose"); }
    BOOST_DESCRIBE_CLASS(Mover, (TestHero), (), (), ())
};

struct MoveStepsTest : testing::Test {
    ActingWorld world;
    Mover& hero = MakeHero();

    Mover& MakeHero() {
        Register<Mover>("Mover");
        Mover& made = world.Create<Mover>();
        made.SetLocationXZ(10, 10);
        made.SetTurnSpeed(300);
        return made;
    }
    ActionStatus Run(const std::string& graph) {
        world.Run(graph, &hero);
        return world.runner->OnUpdate();
    }
};

TEST_F(MoveStepsTest, MoveNodesPassTheirTargetSpeedAndEaseToTheCreature) {
    EXPECT_EQ(Run(R"({"MoveTo": {"TargetPoint": [20, 0, 10], "MoveSpeed": 4}})"), ActionStatus::Success);
    EXPECT_EQ(Run(R"({"MoveTo": {"TargetPoint": [20, 0, 10], "MoveSpeed": 0}})"), ActionStatus::Success);
    EXPECT_EQ(Run(R"({"MoveTweenTo": {"TargetPoint": [20, 0, 10], "MoveSpeed": 4, "EaseType": "OutQuad",
                      "IsOnGround": false}})"),
              ActionStatus::Success);
    EXPECT_EQ(Run(R"({"JumpTween": {"TargetPoint": [10, 0, 20], "MoveSpeed": 5, "JumpPower": 2, "JumpTimes": 3}})"),
              ActionStatus::Success);
    EXPECT_EQ(Run(R"({"Sink": {"SinkSpeed": 50}})"), ActionStatus::Success);
    EXPECT_EQ(Run(R"({"MoveTweenToVarSpeed": {"TargetPoint": [20, 0, 10], "MoveSpeed": 7}})"), ActionStatus::Success);
    EXPECT_THAT(hero.TakeDone(), ElementsAre("move to 20,10 ease 1 speed 4", "move to 20,10 ease 6 speed 4 in the air",
                                             "jump to 10,20 power 2 times 3 speed 5", "sink 1 speed 0.5",
                                             "move to 20,10 ease 1 speed 7"));
}

TEST_F(MoveStepsTest, TurnSpeedOfAMoveEndsWithTheGraph) {
    EXPECT_EQ(Run(R"({"Parallel": [{"MoveTweenTo": {"TargetPoint": [20, 0, 10], "MoveSpeed": 4, "TurnSpeed": 90,
                      "FaceToTarget": "eSrcDontWaitForStopMove"}}, {"Idle": {}}]})"),
              ActionStatus::Running);
    EXPECT_NEAR(hero.TargetDir(), 270, 0.1f);
    hero.SetTurnSpeed(200);                   // A script sets the turn speed for later moves.
    hero.FaceToXZ(20, 10, hero.TurnSpeed());  // Each walk turns the creature like this.
    EXPECT_EQ(hero.TurnSpeed(), 90);
    world.runner->Disable();
    EXPECT_EQ(hero.TurnSpeed(), 200);
    Run(R"({"Parallel": [{"JumpTween": {"TargetPoint": [20, 0, 10], "MoveSpeed": 4, "TurnSpeed": 90,
            "DirectionMode": "eTargetPoint"}}, {"Idle": {}}]})");
    EXPECT_EQ(hero.TurnSpeed(), 90);
    world.runner->Disable();
    EXPECT_EQ(hero.TurnSpeed(), 200);

    EXPECT_EQ(Run(R"({"MoveTweenToChangeDirectionAction": {"TargetPoint": [20, 0, 10], "TargetDirection": 45,
                      "MoveSpeed": 4, "TurnSpeed": -1, "SetPosToTargetOnComplete": true}})"),
              ActionStatus::Success);
    EXPECT_NEAR(hero.Dir(), 45, 0.1f);
    world.runner->Disable();
    EXPECT_EQ(hero.GetPosition3D(), Vec3(20, 0, 10));
}

TEST_F(MoveStepsTest, InterruptedMoveDoesNotHoldUpTheGraph) {
    Tweens::Install(world);
    Creature& wolf = world.Create();
    world.Run(R"({"MoveTweenTo": {"TargetPoint": [20, 0, 0], "MoveSpeed": 4}})", &wolf);
    EXPECT_EQ(world.Tick(), ActionStatus::Running);
    wolf.StopMove(true, true);
    EXPECT_EQ(world.Tick(), ActionStatus::Success);
}

TEST_F(MoveStepsTest, GraphSetsPositionsAndWaitsForADistance) {
    world.LayGround([](float, float) { return 3.0f; });
    hero.SetOnGround(false, 1);  // as after a Sink
    Run(R"({"SetCreaturePosition": {"TargetPoint": [30, 5, 30], "IsDetectGroud": true}})");
    EXPECT_EQ(hero.GetPosition3D(), Vec3(30, 3, 30));
    const std::string near = R"({"IsCloseToTargetPosition": {"TargetPoint": [30, 3, 32], "CompareDistance": 2}})";
    EXPECT_EQ(Run(near), ActionStatus::Running);
    hero.SetLocationXZ(30, 30.5f);
    EXPECT_EQ(world.runner->OnUpdate(), ActionStatus::Success);
}

TEST_F(MoveStepsTest, JumpFollowsAnArcAndLands) {
    world.LayGround([](float, float) { return 3.0f; });
    hero.SetLocationXZ(10, 10);
    hero.SetOnGround(false, 2);  // Something else keeps the creature off the ground, too.
    world.Run(R"({"JumpToTarget": {"TargetPoint": [20, 3, 10], "PoseIDs": [1, 2, 3], "RandomPose": true,
                  "SwitchTime": 0.3, "ForwardSpeed": 5}})",
              &hero);
    float highest = 0, last = 0, seconds = 0;
    while (world.Tick(0.05f) == ActionStatus::Running && seconds < 5) {
        seconds += 0.05f;
        last = hero.GetPosition3D().y;
        highest = std::max(highest, last);
        EXPECT_GE(hero.GetPosition3D().y, 3) << "below the ground";
    }
    EXPECT_NEAR(seconds, 2, 0.1f);
    EXPECT_NEAR(highest, 3 + 4.9f, 0.5f);
    EXPECT_LT(last, 5) << "down again before it lands";
    EXPECT_EQ(hero.GetPosition3D(), Vec3(20, 3, 10));
    EXPECT_FALSE(hero.isOnGround());
    hero.SetOnGround(true, 2);
    EXPECT_TRUE(hero.isOnGround());

    EXPECT_EQ(Run(R"({"JumpToTarget": {"TargetPoint": [10, 3, 10]}})"), ActionStatus::Success);
    EXPECT_EQ(hero.GetPosition3D(), Vec3(10, 3, 10));
    Run(R"({"JumpToTarget": {"TargetPoint": [20, 3, 10], "ForwardSpeed": 5}})");
    EXPECT_FALSE(hero.isOnGround());
    hero.TakeDone();
    world.runner->Disable();
    EXPECT_TRUE(hero.isOnGround());
    EXPECT_THAT(hero.TakeDone(), ElementsAre("usual pose", "animation 0 x1.00")) << "it must not go on as if it jumped";

    Run(R"({"Sequence": [{"JumpToTarget": {"TargetPoint": [20, 3, 10], "ForwardSpeed": 5}},
                          {"Wait": {"waitTime": 9}}]})");
    const Vec3 caughtAt = hero.GetPosition3D();
    hero.SetOnGround(false, OffGroundReason::Hook);
    world.Tick();
    hero.SetOnGround(true, OffGroundReason::Hook);
    world.Tick();
    EXPECT_EQ(hero.GetPosition2D(), caughtAt.xz()) << "whoever was caught in the air must not fly on";
    EXPECT_TRUE(hero.isOnGround());
}

TEST_F(MoveStepsTest, CharacterInAWindowJumpsWithoutTheMapsGround) {
    hero.SetEntityWorld(&SceneObject::Create("set").AddComponent<EntityLookup>());
    hero.SetOnGround(false, 1);
    hero.transform().SetPosition({10, -400, 10});
    world.Run(R"({"JumpToTarget": {"TargetPoint": [12, -400, 10], "ForwardSpeed": 5}})", &hero);
    for (int i = 0; i < 20 && world.Tick(0.05f) == ActionStatus::Running; ++i)
        EXPECT_NEAR(hero.GetPosition3D().y, -400, 1);
    EXPECT_EQ(hero.GetPosition3D(), Vec3(12, -400, 10));
    EXPECT_FALSE(hero.isOnGround()) << "the map's ground doesn't attract it";
}

TEST_F(MoveStepsTest, CharacterInAWindowStaysThereAfterACharge) {
    Tweens::Install(world);
    world.LayGround([](float, float) { return 3.0f; });
    Creature& shown = world.Create();
    shown.InitEntityPropertyForDisplayLogic();
    shown.transform().SetPosition({10, -400, 10});
    for (const char* isOnGround : {"true", "false"})
        for (int ticks : {2, 40}) {  // interrupted, and to its end
            world.Run(fmt::format(R"({{"MoveTweenTo": {{"TargetPoint": [14, -400, 10], "MoveSpeed": 4,
                                      "IsOnGround": {}, "DetectGround": true}}}})",
                                  isOnGround),
                      &shown);
            for (int i = 0; i < ticks; ++i) world.Tick(0.05f);
            world.runner->Disable();
            world.Frame(0.05f);
            EXPECT_EQ(shown.GetPosition3D(), Vec3(14, -400, 10));
            shown.transform().SetPosition({10, -400, 10});
        }
}

TEST_F(MoveStepsTest, WideTurnPlaysItsAnimationTwice) {
    hero.SetDir(10);
    hero.SetTargetDir(200);
    hero.SetTurnSpeed(100);
    world.Run(R"({"LockToTargetDir": {"TurnLeftAnim": 11, "TurnRightAnim": 12, "IdleAnim": 0, "TurnOnceAnimAngle": 10,
                  "TurnTwiceAnimAngle": 120}})",
              &hero);
    for (int i = 0; i < 40 && world.Tick() == ActionStatus::Running; ++i) {
    }
    EXPECT_EQ(world.runner->CurrentTaskStatus(), ActionStatus::Success);
    EXPECT_THAT(hero.TakeDone(), ElementsAre("animation 12 x1.00", "animation 12 x1.00", "animation 0 x1.00"));
    hero.SetTargetDir(hero.Dir() + 360);
    EXPECT_EQ(Run(R"({"LockToTargetDir": {"IdleAnim": 0}})"), ActionStatus::Success);
}

}  // namespace
}  // namespace client
