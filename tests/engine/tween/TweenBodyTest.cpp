// What callbacks may do to tweens, and how sequences go through their loops.
#include "TweenWorld.h"
#include "engine/core/Errors.h"
#include "engine/tween/Tween.h"

namespace engine {
namespace {

using testing::ElementsAre;

struct TweenBodyTest : TweenWorld {};

TEST_F(TweenBodyTest, TweenMayBeReplacedInItsOwnSetter) {
    Tween slide;
    const std::string held(100, 'x');
    size_t after = 0;
    auto write = [&, held](const Vec4&) {
        slide.Kill();
        slide = Tweens::MoveLocal(box, {1, 0, 0}, 1).SetEase(Ease::Linear);
        after = held.size();
    };
    slide = Tweens::To([] { return Vec4{}; }, write, Vec4{1}, 1);
    world.Frames(2, 0.5f);
    EXPECT_EQ(after, 100u);
    EXPECT_FLOAT_EQ(box.localPosition().x, 0.5f);
}

TEST_F(TweenBodyTest, CallbacksMayClearCompleteOrRestart) {
    Tween again = Tweens::NewSequence();
    int rounds = 0;
    again.AppendCallback([&] {
        calls.push_back("first");
        if (++rounds < 3) again.Restart();
    });
    again.AppendCallback(Say("second")).AppendInterval(1);
    world.Frames(4, 0.1f);
    EXPECT_THAT(std::exchange(calls, {}), ElementsAre("first", "first", "first", "second"));

    Tween move = Tweens::MoveLocal(box, {1, 0, 0}, 1).SetAutoKill(false).OnComplete(Say("complete"));
    move.OnUpdate([&] { move.Complete(true); });
    world.Frame(0.5f);
    EXPECT_THAT(std::exchange(calls, {}), ElementsAre("complete"));

    for (int i = 0; i < 3; ++i)
        Tweens::DelayedCall(0.1f, [&] {
            Tweens::Clear();
            calls.push_back("clear");
        });
    Tweens::NewSequence().Append(Tweens::MoveLocal(box, {1, 0, 0}, 1).OnKill(Say("kill")));
    world.Frames(2, 0.5f);
    EXPECT_THAT(calls, ElementsAre("clear"));
}

TEST_F(TweenBodyTest, PausedTweenEndsWithItsTarget) {
    Tweens::MoveLocal(box, {5, 0, 0}, 1).OnKill(Say("kill")).Pause();
    DestroyImmediate(object);
    world.Frame(1);
    EXPECT_THAT(calls, ElementsAre("kill"));
}

TEST_F(TweenBodyTest, TargetDestroyedInOnStartEndsOnlyItsOwnTween) {
    Tweens::MoveLocal(box, {5, 0, 0}, 1).OnStart([&] { DestroyImmediate(object); }).OnKill(Say("kill"));
    Transform& other = SceneObject::Create("other").transform();
    Tweens::MoveLocal(other, {5, 0, 0}, 1);
    Tweens::CompleteAll();
    EXPECT_THAT(calls, ElementsAre("kill"));
    EXPECT_EQ(other.localPosition().x, 5);
}

TEST_F(TweenBodyTest, CallbackAtTheStartFiresOncePerStart) {
    Tween all = Tweens::NewSequence().AppendCallback(Say("called")).AppendInterval(1);
    world.Frames(3, 0);  // No time passes in these frames.
    world.Frame(0.1f);
    EXPECT_THAT(calls, ElementsAre("called"));
    all.Restart();
    world.Frames(2, 0.1f);
    EXPECT_THAT(calls, ElementsAre("called", "called"));
}

TEST_F(TweenBodyTest, CallbackFiresInEveryLoopOfASequence) {
    Tweens::NewSequence().AppendInterval(0.5f).AppendCallback(Say("tick")).AppendInterval(0.5f).SetLoops(-1);
    for (const auto& [seconds, ticks] : {std::pair(3.25f, 3u), {0.5f, 4u}, {0.125f, 4u}, {1, 5u}}) {
        world.Frame(seconds);
        EXPECT_EQ(calls.size(), ticks);
    }
}

TEST_F(TweenBodyTest, ZeroLengthChildrenPlayInEveryLoop) {
    Tween all = Tweens::NewSequence();
    all.Append(Tweens::MoveLocal(box, {5, 0, 0}, 0).OnComplete(Say("there"))).AppendInterval(0.5f);
    all.Append(Tweens::MoveLocal(box, {7, 0, 0}, 0).OnComplete(Say("further"))).AppendInterval(0.5f).SetLoops(2);
    world.Frame(0.25f);
    for (float x : {5, 7, 5, 7}) {
        EXPECT_EQ(box.localPosition().x, x);
        world.Frame(0.5f);
    }
    EXPECT_THAT(calls, ElementsAre("there", "further", "there", "further"));
}

TEST_F(TweenBodyTest, FailingChildDoesNotStopItsSequence) {
    Tween all = Tweens::NewSequence().OnComplete(Say("done"));
    all.Append(Tweens::To([] { return Vec4{}; }, [](const Vec4&) { throw FormatError("bad target"); }, Vec4{1}, 1));
    all.Join(Tweens::MoveLocal(box, {4, 0, 0}, 1));
    world.Frame(1.5f);
    EXPECT_EQ(box.position(), (Vec3{4, 0, 0}));
    EXPECT_THAT(calls, ElementsAre("done"));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("a tween: bad target"));
}

TEST_F(TweenBodyTest, SequenceStaysFiniteDespiteInfiniteOrCyclicChildren) {
    Tween all = Tweens::NewSequence().AppendInterval(1).OnComplete(Say("done"));
    all.Prepend(Tweens::ScaleAxis(box, 0, 2, 1).SetLoops(-1));
    Tween outer = Tweens::NewSequence().Append(all);
    all.Append(all).Append(outer);
    EXPECT_FLOAT_EQ(outer.duration(), 2);
    world.Frame(3);
    EXPECT_THAT(calls, ElementsAre("done"));
}

TEST_F(TweenBodyTest, SmoothRewindContinuesFromTheCurrentValue) {
    for (LoopType type : {LoopType::Restart, LoopType::Yoyo, LoopType::Incremental}) {
        box.SetLocalPosition({});
        Tween move = Tweens::MoveLocal(box, {4, 0, 0}, 1).SetEase(Ease::Linear).SetLoops(4, type);
        world.Frame(1.25f);
        const float before = box.localPosition().x;
        move.SmoothRewind();
        world.Frame(0.125f);
        EXPECT_FLOAT_EQ(box.localPosition().x, before - 0.5f) << int(type);
        move.Kill();
    }
}

}  // namespace
}  // namespace engine
