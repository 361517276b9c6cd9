#include "engine/tween/Tween.h"

#include "TweenWorld.h"
#include "engine/core/Errors.h"
#include "engine/tween/TweensBelow.h"

namespace engine {
namespace {

using testing::ElementsAre;

struct TweenTest : TweenWorld {};

TEST_F(TweenTest, DelayMoveAndCompletionRunInOrder) {
    Tween move = Tweens::MoveLocal(box, {4, 0, 0}, 1).SetEase(Ease::Linear).SetDelay(0.5f);
    move.OnStart(Say("start")).OnComplete(Say("complete")).OnKill(Say("kill"));
    world.Frame(0.25f);
    EXPECT_TRUE(calls.empty());
    box.SetLocalPosition({2, 0, 0});  // The tween takes its start value at the end of the delay.
    world.Frame(0.75f);
    EXPECT_EQ(box.localPosition(), (Vec3{3, 0, 0}));
    world.Frame(0.5f);
    EXPECT_EQ(box.localPosition(), (Vec3{4, 0, 0}));
    EXPECT_THAT(calls, ElementsAre("start", "complete", "kill"));
    EXPECT_FALSE(move.isActive());
    EXPECT_FALSE(move.Restart());
}

TEST_F(TweenTest, LoopTypesRestartReverseOrAddUp) {
    struct Case {
        LoopType type;
        float at1, at2;  // the expected position after 1.25 and 2 seconds
    };
    for (Case each : {Case{LoopType::Restart, 1, 4}, Case{LoopType::Yoyo, 3, 0}, Case{LoopType::Incremental, 5, 8}}) {
        box.SetLocalPosition({});
        Tweens::MoveLocal(box, {4, 0, 0}, 1).SetEase(Ease::Linear).SetLoops(2, each.type);
        world.Frame(1.25f);
        EXPECT_FLOAT_EQ(box.localPosition().x, each.at1) << int(each.type);
        world.Frame(0.75f);
        EXPECT_FLOAT_EQ(box.localPosition().x, each.at2) << int(each.type);
    }
}

TEST_F(TweenTest, TweensCanRunBackToTheStartAtAGivenSpeedOrBlended) {
    Tweens::MoveLocal(box, {4, 0, 0}, 1).From().SetEase(Ease::Linear);
    world.Frame(0.25f);
    EXPECT_FLOAT_EQ(box.localPosition().x, 3);
    Tweens::KillAll({.target = &box}, true);
    EXPECT_FLOAT_EQ(box.localPosition().x, 0);

    Tweens::MoveLocal(box, {4, 0, 0}, 2).SetSpeedBased().SetEase(Ease::Linear);
    world.Frame(1);
    EXPECT_FLOAT_EQ(box.localPosition().x, 2);
    Tweens::Clear();

    box.SetLocalEulerAngles({0, 350, 0});
    Tweens::RotateLocal(box, {0, 10, 0}, 1).SetEase(Ease::Linear);
    world.Frame(0.5f);
    EXPECT_NEAR(DeltaAngle(0, box.localEulerAngles().y), 0, 0.01f);
    Tweens::Clear();

    Tweens::BlendMove(box, {0, 1, 0}, 1, true);
    Tweens::BlendMove(box, {0, 2, 0}, 1, true);
    world.Frame(1);
    EXPECT_NEAR(box.localPosition().y, 3, 1e-5f);
}

TEST_F(TweenTest, TweensWithoutAutoKillCanBeReplayedAndReversed) {
    Tween move =
        Tweens::MoveLocal(box, {4, 0, 0}, 1).SetEase(Ease::Linear).SetAutoKill(false).SetId(std::string("door"));
    move.OnRewind(Say("rewound")).OnKill(Say("kill"));
    world.Frame(1);
    EXPECT_TRUE(move.isComplete());
    EXPECT_EQ(Tweens::PlayBackwardAll({.id = std::string("door")}), 1);
    world.Frame(0.25f);
    EXPECT_FLOAT_EQ(box.localPosition().x, 3);
    world.Frame(1);
    EXPECT_THAT(calls, ElementsAre("rewound"));
    move.Restart();
    world.Frame(0.5f);
    EXPECT_FLOAT_EQ(box.localPosition().x, 2);
    EXPECT_EQ(Tweens::KillAll(), 1);
    EXPECT_THAT(calls, ElementsAre("rewound", "kill"));
}

TEST_F(TweenTest, SequencePlaysItsPartsInOrder) {
    SceneObject& other = SceneObject::Create("other");
    Tween all = Tweens::NewSequence();
    all.Append(Tweens::MoveLocal(box, {4, 0, 0}, 1).SetEase(Ease::Linear).OnComplete(Say("moved")));
    all.Join(Tweens::MoveLocal(other.transform(), {0, 4, 0}, 0.5f).SetEase(Ease::Linear));
    all.AppendInterval(0.5f)
        .AppendCallback(Say("called"))
        .Append(Tweens::MoveLocal(box, {0, 0, 0}, 1).SetEase(Ease::Linear));
    all.SetLoops(2).OnStepComplete(Say("step")).OnComplete(Say("done"));
    EXPECT_FLOAT_EQ(all.duration(false), 2.5f);
    world.Frame(0.25f);
    EXPECT_FLOAT_EQ(box.localPosition().x, 1);
    EXPECT_FLOAT_EQ(other.transform().localPosition().y, 2);
    world.Frame(1.75f);
    EXPECT_FLOAT_EQ(box.localPosition().x, 2);
    EXPECT_THAT(calls, ElementsAre("moved", "called"));
    world.Frame(0.75f);  // The sequence is now in its second loop.
    EXPECT_FLOAT_EQ(box.localPosition().x, 1);
    world.Frame(5);
    EXPECT_THAT(calls, ElementsAre("moved", "called", "step", "moved", "called", "step", "done"));
    EXPECT_TRUE(Tweens::Matching().empty());
}

TEST_F(TweenTest, EaseOfASequenceAppliesToTheWhole) {
    Tweens::NewSequence().Append(Tweens::MoveLocal(box, {4, 0, 0}, 1).SetEase(Ease::Linear)).SetEase(Ease::InQuad);
    Tweens::DelayedCall(-1, Say("at once"));
    world.Frame(0.5f);
    EXPECT_FLOAT_EQ(box.localPosition().x, 1);
    EXPECT_THAT(calls, ElementsAre("at once"));
    world.Frame(0.5f);
    EXPECT_FLOAT_EQ(box.localPosition().x, 4);
}

TEST_F(TweenTest, TweenEndsWithItsTargetAndSurvivesFailingCallbacks) {
    Tweens::MoveLocal(box, {4, 0, 0}, 1).OnComplete(Say("complete")).OnKill(Say("kill"));
    Tweens::NewSequence().Append(Tweens::MoveLocal(box, {4, 0, 0}, 1)).OnComplete(Say("sequence"));
    Tweens::DelayedCall(0.1f, [] { throw FormatError("bad callback"); });
    Tweens::To([] { return Vec4{}; }, [](const Vec4&) { throw FormatError("bad target"); }, Vec4{1}, 1);
    DestroyImmediate(object);
    world.Frame(2);
    EXPECT_THAT(calls, ElementsAre("kill", "sequence"));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("callback of a tween: bad callback", "a tween: bad target"));
}

TEST_F(TweenTest, PunchesAndShakesEndWhereTheyBegan) {
    box.SetLocalPosition({1, 2, 3});
    Tweens::Punch(box, Tweens::Channel::LocalPosition, {0, 5, 0}, 1);
    world.Frame(0.1f);
    EXPECT_GT(box.localPosition().y, 4);
    world.Frame(1);
    EXPECT_EQ(box.localPosition(), (Vec3{1, 2, 3}));
    Tweens::Shake(box, Tweens::Channel::LocalPosition, {1, 1, 1}, 1);
    world.Frame(0.13f);
    EXPECT_FALSE(box.localPosition() == (Vec3{1, 2, 3}));
    box.SetLocalPosition({1, 2, 3});  // The box's layout may run again in the middle of the tween.
    world.Frame(1);
    EXPECT_EQ(box.localPosition(), (Vec3{1, 2, 3}));
    Tweens::Shake(box, Tweens::Channel::LocalPosition, {1, 1, 1}, 1e9f, 1000000000).Kill(true);
    EXPECT_EQ(box.localPosition(), (Vec3{1, 2, 3})) << "a huge number of swings must not exhaust the memory";
}

TEST_F(TweenTest, OverlappingShakesEndWhereTheyBegan) {
    for (const Tweens::Channel channel : {Tweens::Channel::LocalPosition, Tweens::Channel::LocalRotation})
        for (const float second : {0.3f, 2.0f}) {
            SCOPED_TRACE(fmt::format("{} {}", int(channel), second));
            Tweens::Shake(box, channel, {1, 1, 1}, 1);
            world.Frame(0.13f);
            Tweens::Shake(box, channel, {3, 3, 3}, second);
            for (int i = 0; i < 30; ++i) world.Frame(0.1f);
            EXPECT_LT(box.localPosition().length(), 1e-4f);
            EXPECT_LT(Angle(box.localRotation(), Quat::identity), 0.01f);
        }
}

TEST_F(TweenTest, ScalePunchKeepsAHiddenObjectHidden) {
    for (const bool isHidden : {false, true}) {
        Tweens::Punch(box, Tweens::Channel::LocalScale, Vec3::one, 1);
        world.Frame(0.1f);
        if (isHidden) box.SetLocalScale(Vec3::zero);
        Tweens::Punch(box, Tweens::Channel::LocalScale, Vec3::one, 1);
        world.Frame(0.1f);
        EXPECT_EQ(box.localScale() == Vec3::zero, isHidden);
        world.Frame(1);
        EXPECT_LT((box.localScale() - (isHidden ? Vec3::zero : Vec3::one)).length(), 1e-4f);
    }
}

TEST_F(TweenTest, SequenceWithAHeldObjectGoesOnInTheEnd) {
    for (const std::string end : {"released", "completed", "recycled", "destroyed"}) {
        SCOPED_TRACE(end);
        SceneObject& window = SceneObject::Create("window");
        Tween both = Tweens::NewSequence().Append(Tweens::MoveLocal(window.transform(), {4, 0, 0}, 1));
        both.Join(Tweens::MoveLocal(box, {4, 0, 0}, 1)).AppendCallback(Say("callback")).OnComplete(Say("complete"));
        both.Pause();
        HoldTweens(window.transform());
        HoldTweens(box);
        ReleaseTweens(box);
        both.Play();
        world.Frame(2);
        EXPECT_EQ(window.transform().localPosition(), Vec3::zero);
        EXPECT_THAT(calls, ElementsAre());
        if (end == "released") ReleaseTweens(window.transform());
        if (end == "completed") both.Complete();
        if (end == "recycled") {
            window.SetActive(false);
            KillTweensBelow(window.transform());
        }
        if (end == "destroyed") DestroyImmediate(window);
        world.Frame(2);
        EXPECT_THAT(std::exchange(calls, {}), ElementsAre("callback", "complete"));
        EXPECT_FALSE(both.isActive());
    }
}

TEST_F(TweenTest, HeldObjectFollowsWhenItIsReleased) {
    for (const bool isInSequence : {false, true}) {
        SCOPED_TRACE(isInSequence);
        box.SetLocalPosition({});
        Tween move = Tweens::MoveLocal(box, {4, 0, 0}, 1).SetEase(Ease::Linear);
        if (isInSequence) move = Tweens::NewSequence().Append(move);
        move.SetAutoKill(false);
        world.Frame(0.5f);
        HoldTweens(box);
        EXPECT_EQ(box.localPosition(), (Vec3{4, 0, 0}));
        move.Rewind();
        EXPECT_EQ(box.localPosition(), (Vec3{4, 0, 0}));
        ReleaseTweens(box);
        EXPECT_EQ(box.localPosition(), Vec3::zero);
        move.Play();
        world.Frame(0.5f);
        EXPECT_EQ(box.localPosition(), (Vec3{2, 0, 0}));
        move.Kill();
    }
}

TEST_F(TweenTest, PathsAreFollowedAtEvenSpeed) {
    struct Case {
        PathType type;
        std::vector<Vec3> points;
        Vec3 half;  // the expected position after half the time
        float length;
    };
    for (const Case& each : {Case{PathType::Linear, {{1, 0, 0}, {1, 3, 0}}, {1, 1, 0}, 4},
                             Case{PathType::CatmullRom, {{1, 0, 0}, {4, 0, 0}}, {2, 0, 0}, 4},
                             Case{PathType::CubicBezier,
                                  {{4, 0, 0}, {1, 3, 0}, {3, 3, 0}, {8, 0, 0}, {5, -3, 0}, {7, -3, 0}},
                                  {4, 0, 0},
                                  12.75f}}) {
        box.SetLocalPosition({});
        Tween walk = Tweens::MoveAlong(box, each.points, 2, each.type).SetEase(Ease::Linear).SetLoops(-1);
        EXPECT_FALSE(walk.path());
        world.Frame(1);
        EXPECT_LT(Distance(box.position(), each.half), 0.03f) << int(each.type);
        EXPECT_NEAR(walk.path()->length(), each.length, 0.01f);
        world.Frame(1.5f);  // The path is now a quarter into its next round.
        EXPECT_LT(Distance(box.position(), walk.path()->PointAt(0.25f)), 1e-4f);
        walk.GotoWaypoint(1);
        EXPECT_EQ(box.position(), each.points[0]);
        EXPECT_FALSE(walk.isPlaying());
        walk.Kill();
    }
    box.SetLocalPosition({});
    Tween bySpeed = Tweens::MoveAlong(box, {{}, {0, 0, 3}, {4, 0, 3}}, 2).SetSpeedBased().SetEase(Ease::Linear);
    world.Frame(3);
    EXPECT_EQ(box.position(), (Vec3{3, 0, 3}));
    EXPECT_FLOAT_EQ(bySpeed.duration(), 3.5f);
}

TEST_F(TweenTest, ChangedEndValueIsReachedInTime) {
    Tween flight = Tweens::MoveLocal(box, {4, 0, 0}, 2).SetEase(Ease::Linear);
    flight.OnUpdate([&] { flight.ChangeEndValue({8, 2, 0, 0}); }).OnComplete(Say("there"));
    world.Frames(4, 0.5f);
    EXPECT_EQ(box.localPosition(), (Vec3{8, 2, 0}));
    EXPECT_THAT(calls, ElementsAre("there"));

    Tween detour = Tweens::MoveLocal(box, {0, 0, 0}, 1).SetEase(Ease::Linear);
    world.Frame(0.5f);
    // With a duration, the tween starts anew from the current position, (4, 1, 0).
    detour.ChangeEndValue({4, 5, 0, 0}, 4);
    world.Frame(2);
    EXPECT_EQ(box.localPosition(), (Vec3{4, 3, 0}));
}

TEST_F(TweenTest, JumpsAndBlendedMovesAddUp) {
    Tweens::Jump(box, {4, 0, 0}, 2, 2, 1);
    Tweens::BlendMove(box, {0, 0, 3}, 1, false).SetEase(Ease::Linear);
    world.Frame(0.25f);
    EXPECT_EQ(box.position(), (Vec3{1, 2, 0.75f})) << "the top of the first hop";
    world.Frame(0.75f);
    EXPECT_EQ(box.position(), (Vec3{4, 0, 3}));

    Tweens::Jump(box, {8, 0, 3}, 2, 1, 1).SetLoops(2, LoopType::Incremental);
    world.Frame(1.5f);
    EXPECT_EQ(box.position(), (Vec3{10, 2, 3})) << "incremental loops continue from the last place";
    Tweens::Clear();

    Tweens::BlendRotate(box, {30, 90, 0}, 1, true);
    world.Frames(10, 0.1f);
    EXPECT_NEAR(Angle(box.rotation(), Quat::Euler(30, 90, 0)), 0, 0.1f);
}

TEST_F(TweenTest, WorldSpaceMoveStaysStraightBelowATurningParent) {
    Transform& cart = SceneObject::Create("cart").transform();
    cart.SetLocalScale(Vec3::one * 2);
    box.SetParent(&cart, Placement::Local);
    Tweens::BlendMove(box, {4, 0, 0}, 1, false).SetEase(Ease::Linear);
    world.Frame(0.5f);
    EXPECT_EQ(box.position(), Vec3(2, 0, 0));
    cart.SetEulerAngles({0, 0, 90});
    EXPECT_EQ(box.position(), Vec3(0, 2, 0));
    world.Frame(0.5f);
    EXPECT_EQ(box.position(), Vec3(2, 2, 0));
}

TEST_F(TweenTest, LookAtTurnsOnlyAboutTheGivenAxis) {
    Tweens::LookAt(box, {5, 5, 0}, 1, AxisConstraint::Y);
    world.Frame(1);
    EXPECT_NEAR(Angle(box.forward(), Vec3::right), 0, 0.1f);
    Tweens::LookAt(box, {5, 5, 0}, 1);
    world.Frame(1);
    EXPECT_NEAR(Angle(box.forward(), Vec3{1, 1, 0}), 0, 0.1f);
}

TEST(EaseTest, EveryEaseBeginsAtZeroAndEndsAtOne) {
    for (int ease = 0; ease < int(Ease::Flash); ++ease) {
        EXPECT_NEAR(Evaluate(Ease(ease), 0), 0, 1e-3f) << ease;
        EXPECT_NEAR(Evaluate(Ease(ease), 1), 1, 1e-3f) << ease;
    }
    EXPECT_FLOAT_EQ(Evaluate(Ease::Unset, 0.5f), 0.75f);
    EXPECT_LT(Evaluate(Ease::InBack, 0.3f), 0);
    EXPECT_FLOAT_EQ(Evaluate(Ease::InOutCubic, 0.25f), 0.0625f);
}

}  // namespace
}  // namespace engine
