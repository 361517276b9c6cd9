/*
 * Tests the Animation component by stepping a small world by hand and reading back the transforms
 * that its clips move. Lift builds simple clips with round numbers, so that an expected height
 * follows from the time that has passed. The tests install the animators into the world before
 * they add a component, and clip events reach a Gate on the animated object, which keeps what it
 * heard.
 */
#include "engine/animation/Animation.h"

#include "../core/TestWorld.h"
#include "engine/animation/Animator.h"
#include "engine/core/TransformClaim.h"

namespace engine {
namespace {

using testing::ElementsAre;

struct Gate : Component {
    std::vector<std::string> heard;
    void Creak(const std::string& how) { heard.push_back(how); }
    // A clip event names its method by a string, so Creak has to be described here and the type
    // registered before an event can find it.
    BOOST_DESCRIBE_CLASS(Gate, (Component), (Creak), (), ())
};

// Moves "bar" from 0 to `height` in 2 seconds: with a height of 4 it stands at 2 after one second.
// The event at 0 passes the clip's name, the one at 1.5 passes "late".
Strong<AnimationClip> Lift(const char* name, float height, bool loop = false) {
    Strong<AnimationClip> clip = MakeAsset<AnimationClip>();
    clip->SetName(name);
    clip->length = 2;
    clip->loop = loop;
    clip->ChangeBones() = {{"bar", {{0, 2}, {{0, 0, 0}, {0, height, 0}}}, {}, {}}};
    clip->events = {{0, "Creak", name, {}}, {1.5f, "Creak", "late", {}}};
    return clip;
}

TEST(AnimationTest, PlayingAClipByNameStopsTheOthers) {
    TestWorld world;
    Animator::Install(world);
    Register<Gate>("Test.Gate");
    SceneObject& object = SceneObject::Create("gate");
    Transform& bar = SceneObject::Create("bar", &object.transform()).transform();
    Gate& gate = object.AddComponent<Gate>();
    // Nothing calls Play for "open": the first clip of the list starts on its own.
    Animation& animation =
        object.AddComponent<Animation>([](Animation& made) { made.clips = {Lift("open", 4), Lift("sway", 1, true)}; });
    world.Frame(1);
    EXPECT_TRUE(animation.IsPlaying("open"));
    EXPECT_FLOAT_EQ(bar.localPosition().y, 2);
    EXPECT_TRUE(animation.Play("sway"));
    EXPECT_FALSE(animation.Play("unknown"));
    EXPECT_FALSE(animation.IsPlaying("open"));
    // Three seconds into a loop of 2 is one second into its second run, so the height is 1 * 1 / 2
    // = 0.5.
    world.Frame(3);
    EXPECT_FLOAT_EQ(bar.localPosition().y, 0.5f);
    animation.Play("open");  // The clip was stopped, so it starts from the beginning.
    world.Frame(1);
    // Without the rewind the next frame would reach 2 seconds and show 4. With it the clip stands
    // at 1 second again and shows 2.
    animation.Rewind("open");
    world.Frame(1);
    EXPECT_FLOAT_EQ(bar.localPosition().y, 2);
    world.Frame(1.5f);
    EXPECT_FLOAT_EQ(bar.localPosition().y, 4);  // The clip holds its last pose.
    EXPECT_FALSE(animation.IsPlaying());
    EXPECT_THAT(gate.heard, ElementsAre("open", "sway", "late", "open", "open", "late"));
}

TEST(AnimationTest, ObjectThatAppearsLateInAFrameIsShownAtTheStartOfItsClip) {
    TestWorld world;
    Animator::Install(world);
    SceneObject& object = SceneObject::Create("gate");
    Transform& bar = SceneObject::Create("bar", &object.transform()).transform();
    Strong<AnimationClip> close = Lift("close", 0);
    // The first key becomes 4 and the last stays 0, so the bar sinks by 2 a second, and the start
    // of the clip differs from the bar's rest height of 0.
    close->ChangeBones()[0].position.values[0].y = 4;
    object.AddComponent<Animation>([&](Animation& made) { made.clip = close; });
    for (int i = 0; i < 2; ++i) {  // the second time, its clip has already been played
        object.SetActive(false);
        // The object appears after the animators had their turn, so this frame must show the first
        // key, 4, without counting its 0.5 seconds. The next frame then gives 4 - 0.5 * 2 = 3.
        world.OnPhase(Phase::Sequencer, "appears", [&] { object.SetActive(true); });
        world.Frame(0.5f);
        EXPECT_FLOAT_EQ(bar.localPosition().y, 4);
        world.Frame(0.5f);
        EXPECT_FLOAT_EQ(bar.localPosition().y, 3);
    }
}

TEST(AnimationTest, HiddenWindowStaysHiddenWhileItsScaleIsAnimated) {
    TestWorld world;
    Animator::Install(world);
    SceneObject& window = SceneObject::Create("window");
    Strong<AnimationClip> open = MakeAsset<AnimationClip>();
    open->length = 2;
    // An empty path names the animated object itself, and only its scale has keys.
    open->ChangeBones() = {{"", {}, {}, {{0, 2}, {Vec3::zero, Vec3::one}}}};
    Animation& animation = window.AddComponent<Animation>([&](Animation& made) { made.clip = open; });
    // The window is hidden half-way through the clip, or before the clip starts.
    for (const float before : {1.0f, 0.0f}) {
        SCOPED_TRACE(before);
        animation.Play();
        world.Frame(before);
        // The clip runs on beneath the claim. At least 3 seconds pass before the claim ends, more
        // than the clip's 2, so the scale found then is that of the last key.
        ScaleClaim gone;
        gone.Set(window.transform(), Vec3::zero);
        for (int i = 0; i < 3; ++i) {
            world.Frame(1);
            EXPECT_EQ(window.transform().localScale(), Vec3::zero);
        }
        gone.End();
        EXPECT_EQ(window.transform().localScale(), Vec3::one);
    }
}

TEST(AnimationTest, ClipPlaysBackwardsAndUnanimatedBonesKeepTheirPose) {
    TestWorld world;
    Animator::Install(world);
    SceneObject& object = SceneObject::Create("gate");
    Transform& bar = SceneObject::Create("bar", &object.transform()).transform();
    Transform& bell = SceneObject::Create("bell", &object.transform()).transform();
    Strong<AnimationClip> swing = Lift("swing", 1);
    swing->ChangeBones()[0].path = "bell";
    Animation& animation = object.AddComponent<Animation>([&](Animation& made) {
        made.clips = {Lift("open", 4), swing};
        // At a speed of -1 a clip starts from its end: after 0.5 seconds "open" is at 1.5 and the
        // bar at 4 * 1.5 / 2 = 3.
        made.speed = -1;
    });
    world.Frame(0.5f);
    EXPECT_FLOAT_EQ(bar.localPosition().y, 3);
    animation.Play("swing");
    world.Frame(1);
    EXPECT_FLOAT_EQ(bar.localPosition().y, 3);
    EXPECT_FLOAT_EQ(bell.localPosition().y, 0.5f);
    // Only 1 second of "swing" is left on its way back, so this frame passes the beginning, where
    // the clip stops and holds its first key.
    world.Frame(1.5f);
    EXPECT_FLOAT_EQ(bell.localPosition().y, 0);
    EXPECT_FALSE(animation.IsPlaying());
    // Moment takes a count of clip lengths and returns seconds: a quarter of 2 seconds is 0.5. The
    // quarter survives only in double precision, since floats near 1e9 are 64 apart.
    EXPECT_FLOAT_EQ(Lift("turn", 1, true)->Moment(1e9 + 0.25), 0.5f) << "a looping clip, sampled after days";
}

}  // namespace
}  // namespace engine
