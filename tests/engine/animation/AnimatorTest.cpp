/*
 * Tests Animator and LookAnimator by running a world frame by frame and comparing transforms,
 * fields, parameters and recorded callbacks with values worked out by hand. The fixture builds a
 * body with a child "hand" and a controller of three states; a test changes that graph, adds the
 * animator, sets parameters and steps time. Clip events and state hooks write to one shared list,
 * so their order can be compared. Many of the numbers rest on one rule: a frame that begins a
 * transition leaves the new state at time 0, and its clip advances from the next frame on.
 */
#include "engine/animation/Animator.h"

#include "../core/TestWorld.h"
#include "engine/animation/LookAnimator.h"
#include "engine/math/Color.h"
#include "engine/math/Random.h"

namespace engine {
namespace {

using testing::ElementsAre;

std::vector<std::string> calls;

// Receives clip events and offers fields for clips to write. The described fields are reached
// directly, whereas "shade" is private and reached through the getter and setter that the fixture
// registers as a property.
struct Steps : Component {
    float glow = 0;
    Color tint;
    int count = 0;
    const Color& shade() const { return shade_; }
    void SetShade(const Color& shade) { shade_ = shade; }
    void Step(int foot) { calls.push_back(fmt::format("step {}", foot)); }
    void Shout() { calls.push_back("shout"); }
    // Switches off the object from within an event, while the animator is still working through
    // the events of that frame.
    void Vanish() {
        calls.push_back("vanish");
        sceneObject().SetActive(false);
    }
    BOOST_DESCRIBE_CLASS(Steps, (Component), (glow, tint, count, Step, Shout, Vanish), (), ())

private:
    // Four different values, so that a clip which writes one channel and spoils another is
    // noticed.
    Color shade_{0.1f, 0.2f, 0.3f, 1};
};

// Records the hooks of a state under the name given to it, in the same list as the events, so that
// the order between the two can be tested.
struct Teller : StateMachineBehaviour {
    std::string name;
    void OnStateEnter(Animator&, const AnimatorStateInfo&, int) override { calls.push_back(name + " enter"); }
    void OnStateExit(Animator&, const AnimatorStateInfo&, int) override { calls.push_back(name + " exit"); }
    void OnDisable(Animator&) override { calls.push_back(name + " disable"); }
    BOOST_DESCRIBE_CLASS(Teller, (StateMachineBehaviour), (name), (), ())
};

// Moves "hand" up from 0 to `height` within a second.
Strong<AnimationClip> Raise(float height, bool loop = false) {
    Strong<AnimationClip> clip = MakeAsset<AnimationClip>();
    clip->length = 1;
    clip->loop = loop;
    clip->ChangeBones().push_back({"hand", {{0, 1}, {{0, 0, 0}, {0, height, 0}}}, {}, {}});
    return clip;
}

std::shared_ptr<StateMachineBehaviour> Tell(std::string name) {
    auto teller = std::make_shared<Teller>();
    teller->name = std::move(name);
    return teller;
}

struct AnimatorTest : testing::Test {
    TestWorld world;
    SceneObject& body = SceneObject::Create("body");
    Transform& hand = SceneObject::Create("hand", &body.transform()).transform();
    Strong<AnimatorController> controller = MakeAsset<AnimatorController>();
    // "idle" does have a curve for the hand, which holds it at 0, so it pulls the height down in a
    // blend. "walk" lifts the hand by 4 a second and starts over after each second.
    Strong<AnimationClip> idle = Raise(0), walk = Raise(4, true);

    AnimatorTest() {
        calls.clear();
        Animator::Install(world);
        Register<Steps>("Test.Steps").Property<&Steps::shade, &Steps::SetShade>("shade");
        Register<Teller>("Test.Teller");
        // A parameter without a type is used as a float here. "attack" is a trigger, which a
        // transition resets when it is taken.
        controller->ChangeParameters() = {{"speed"}, {"attack", ParameterType::Trigger}};
        AnimatorLayer& layer = controller->ChangeLayers().emplace_back();
        layer.machine.initial = "idle";
        // Leaves for "walk" only above a speed of 0.5, so a test that never raises the parameter
        // stays in "idle".
        layer.machine.states.push_back(
            {.name = "idle",
             .clip = idle,
             .transitions = {{.to = "walk", .conditions = {{"speed", ConditionMode::Greater, 0.5f}}, .duration = 0.5f}},
             .behaviours = {Tell("idle")}});
        // Has no transitions of its own: only the any-state transition below leads out of it,
        // unless a test adds another.
        layer.machine.states.push_back({.name = "walk", .tag = "moving", .clip = walk, .behaviours = {Tell("walk")}});
        // Plays the clip of "idle" once, 1 second, and then returns without a blend.
        layer.machine.states.push_back(
            {.name = "attack", .clip = idle, .transitions = {{.to = "idle", .hasExitTime = true, .exitTime = 1}}});
        // Has no duration, so the state becomes the current one in the very frame that takes the
        // transition.
        layer.machine.any = {{.to = "attack", .conditions = {{"attack"}}}};
    }
    Animator& Add() {
        Animator& animator = body.AddComponent<Animator>();
        animator.SetController(controller);
        return animator;
    }
};

TEST_F(AnimatorTest, StatesBlendAndEnterIsCalledBeforeExit) {
    Animator& animator = Add();
    world.Frame(0.1f);
    EXPECT_TRUE(animator.GetCurrentState(0).IsName("idle"));
    animator.SetFloat("speed", 1);
    // The controller has no such parameter. The call must leave the rest of the test unaffected.
    animator.SetFloat("unknown", 1);
    // The blend begins in this frame with "walk" at time 0. After another 0.25 seconds "walk"
    // alone would give 1, and half of it mixed with the 0 of "idle" gives 0.5.
    world.Frame(0.1f);
    EXPECT_TRUE(animator.GetNextState(0).IsTag("moving"));
    world.Frame(0.25f);  // half-way through the blend, a quarter into the clip of "walk"
    EXPECT_NEAR(hand.localPosition().y, 0.5f, 0.01f);
    EXPECT_THAT(calls, ElementsAre("idle enter", "walk enter"));
    // The blend has now had its 0.5 seconds. "walk" is at 0.5 as well, which gives 4 * 0.5 = 2,
    // and only at this point is "idle" told that it was left.
    world.Frame(0.25f);
    EXPECT_FALSE(animator.IsInTransition(0));
    EXPECT_TRUE(animator.GetCurrentState(0).IsName("Base Layer.walk"));
    EXPECT_NEAR(hand.localPosition().y, 2, 0.01f);
    EXPECT_THAT(calls, ElementsAre("idle enter", "walk enter", "idle exit"));
    world.Frame(0.75f);  // The clip loops, so the hand starts from the bottom again.
    EXPECT_NEAR(hand.localPosition().y, 1, 0.01f);
}

TEST_F(AnimatorTest, TriggerIsConsumedAndStateLeavesAtItsExitTime) {
    Animator& animator = Add();
    animator.SetTrigger("attack");
    EXPECT_TRUE(animator.GetBool("attack"));
    // Consumes the trigger and enters "attack" at time 0. The next frame reaches 0.95, short of
    // the exit time of 1, and the one after it 1.05, which is past it.
    world.Frame(0.1f);
    EXPECT_TRUE(animator.GetCurrentState(0).IsName("attack"));
    EXPECT_FALSE(animator.GetBool("attack"));
    world.Frame(0.95f);
    EXPECT_TRUE(animator.GetCurrentState(0).IsName("attack"));
    world.Frame(0.1f);
    EXPECT_TRUE(animator.GetCurrentState(0).IsName("idle"));
}

TEST_F(AnimatorTest, InterruptedBlendStartsTheNewStateWithoutAJump) {
    // Gives the attack a blend that can itself be interrupted; without a duration it would replace
    // the pose at once.
    controller->ChangeLayers()[0].machine.any[0].duration = 0.5f;
    controller->ChangeLayers()[0].machine.any[0].canReenter = true;
    Animator& animator = Add();
    animator.SetFloat("speed", 1);
    world.Frame(0.1f);
    world.Frame(0.25f);  // half-way through the blend to "walk"
    const float before = hand.localPosition().y;
    EXPECT_NEAR(before, 0.5f, 0.01f);
    animator.SetTrigger("attack");
    world.Frame(0.01f);
    EXPECT_TRUE(animator.GetNextState(0).IsName("attack"));
    // The new blend has to start from the mixed pose on show. Starting from either "idle" or
    // "walk" alone would make the hand jump to 0 or about 1.
    EXPECT_NEAR(hand.localPosition().y, before, 0.1f);
    world.Frame(0.2f);
    animator.SetTrigger("attack");  // The attack is triggered again while the first one blends in.
    world.Frame(0.01f);
    // Entering the state again restarts its clip; otherwise about 0.2 seconds of the first attack
    // would show here.
    EXPECT_NEAR(animator.GetNextState(0).normalizedTime, 0, 1e-3f);
    world.Frame(0.5f);
    EXPECT_TRUE(animator.GetCurrentState(0).IsName("attack"));
    EXPECT_NEAR(hand.localPosition().y, 0, 0.01f) << "the clip of \"walk\" no longer affects the pose";
}

TEST_F(AnimatorTest, ObjectThatAppearsAfterTheAnimatorsTurnIsNotShownInItsRestPose) {
    const auto lie = MakeAsset<AnimatorController>();
    lie->ChangeLayers().emplace_back().machine.states.push_back({.name = "lie", .clip = Raise(0)});
    // Sets the first key only, so the hand sinks from 3 or 5 to 0 within a second. Neither start
    // is the rest height of 0, which tells the two apart from an object that was not posed.
    for (const auto& [clip, height] : {std::pair(idle, 3.0f), {lie->layers()[0].machine.states[0].clip, 5.0f}})
        clip->ChangeBones()[0].position.values[0].y = height;
    Animator& animator = Add();
    body.SetActive(false);
    std::function<void()> late = [&] { body.SetActive(true); };
    // Calls whatever `late` holds at that moment, so each assignment below changes what happens in
    // the next frame.
    world.OnPhase(Phase::Sequencer, "late", [&] { late(); });
    world.Frame(0.1f);
    EXPECT_FLOAT_EQ(hand.localPosition().y, 3);
    EXPECT_THAT(calls, ElementsAre()) << "its hooks wait for the animators' turn";
    // This frame first gives "idle" its delayed enter in the animators' turn. Then the swap
    // disables it and must show the new controller's first pose, 5, in the same frame.
    late = [&] { animator.SetController(lie); };
    world.Frame(0.1f);
    EXPECT_FLOAT_EQ(hand.localPosition().y, 5);
    EXPECT_THAT(calls, ElementsAre("idle enter", "idle disable"));
    // A function that does nothing, since calling an empty std::function throws.
    late = [] {};
    // 0.1 seconds at 5 a second take the hand from 5 to 4.5.
    world.Frame(0.1f);
    EXPECT_FLOAT_EQ(hand.localPosition().y, 4.5f) << "the next frame advances it as usual";
    animator.SetEnabled(false);
    late = [&] {
        animator.SetEnabled(true);
        animator.Play("lie");
    };
    world.Frame(0.1f);
    EXPECT_FLOAT_EQ(hand.localPosition().y, 5) << "an effect from a pool must not show its former end";
}

TEST_F(AnimatorTest, AnyStateTransitionCompletesWhileItsConditionHolds) {
    controller->ChangeLayers()[0].machine.any = {
        {.to = "walk", .conditions = {{"speed", ConditionMode::Greater, 2}}, .duration = 0.3f, .canReenter = true}};
    Animator& animator = Add();
    animator.SetFloat("speed", 3);
    // The condition holds in all five frames. A transition that started over in each of them would
    // never get through its 0.3 seconds, and "idle" would remain the current state.
    world.Frames(5, 0.1f);
    EXPECT_TRUE(animator.GetCurrentState(0).IsName("walk"));
}

TEST_F(AnimatorTest, AnimatorPlaybackRepeatsRecordedPosesWithoutEvents) {
    // Lies within the recorded stretch, so a playback that fired events would leave a "shout" in
    // `calls`.
    walk->events = {{0.5f, "Shout", {}, {}}};
    body.AddComponent<Steps>();
    Animator& animator = Add();
    EXPECT_EQ(animator.recorderStartTime(), -1);
    animator.StartRecording(100);
    // Poses the object without letting time pass, so that the recording has a pose for its very
    // start.
    animator.Advance(0);
    animator.SetFloat("speed", 1);
    std::vector<float> heights;
    for (int i = 0; i < 40; ++i) {
        // Read before the frame runs, so heights[i] is the pose at i * 0.05 seconds and heights[0]
        // the one at the start. Forty frames make the recording 2 seconds long.
        heights.push_back(hand.localPosition().y);
        world.Frame(0.05f);
    }
    animator.StopRecording();
    EXPECT_FLOAT_EQ(animator.recorderStopTime(), 2);
    calls.clear();
    animator.StartPlayback();
    // The times go back and forth, for instance from 1.5 to 0.35 seconds, because playback has to
    // find a pose without passing through those before it.
    for (const int at : {30, 7, 12, 0}) {
        animator.SetPlaybackTime(float(at) * 0.05f);
        // The length of this frame must not matter: during playback only SetPlaybackTime chooses
        // the pose.
        world.Frame(0.3f);
        EXPECT_NEAR(hand.localPosition().y, heights[size_t(at)], 1e-3f) << at;
    }
    // A time beyond the recording is limited to its end, 2 seconds.
    animator.SetPlaybackTime(99);
    EXPECT_FLOAT_EQ(animator.playbackTime(), 2);
    EXPECT_TRUE(calls.empty());
    animator.StopPlayback();
    world.Frame(0.1f);
    EXPECT_EQ(animator.recorderMode(), RecorderMode::Offline);
}

TEST_F(AnimatorTest, EntryTransitionsChooseTheFirstStateOfASubMachine) {
    AnimatorStateMachine& machine = controller->ChangeLayers()[0].machine;
    machine.machines.push_back(
        {.name = "fight", .initial = "guard", .states = {{.name = "guard"}, {.name = "strike"}}, .machines = {}});
    // Takes precedence over the initial state when its condition holds: with a speed of 0 the
    // machine starts in "guard", with 3 in "strike".
    machine.machines[0].entry = {{.to = "strike", .conditions = {{"speed", ConditionMode::Greater, 2}}}};
    machine.any = {{.to = "fight", .conditions = {{"attack"}}}};
    Animator& animator = Add();
    // In the second round the animator is already inside "fight", and the transition is taken
    // again because it now leads to another state.
    for (auto [speed, state] : {std::pair(0.0f, "Base Layer.fight.guard"), {3.0f, "Base Layer.fight.strike"}}) {
        animator.SetFloat("speed", speed);
        animator.SetTrigger("attack");
        world.Frame(0.1f);
        EXPECT_TRUE(animator.GetCurrentState(0).IsName(state)) << speed;
    }
}

TEST_F(AnimatorTest, EventsFireOnceAndStopWhenTheObjectIsDeactivated) {
    // "Vanish" at 0.5 cuts the list short, so the events at 0.7 and 0.8 are not reached. The last
    // one names a method that Steps does not have.
    walk->events = {{0.2f, "Step", 1, {}},
                    {0.4f, "Shout", {}, {}},
                    {0.5f, "Vanish", {}, {}},
                    {0.7f, "Step", 2, {}},
                    {0.8f, "Nobody", {}, {}}};
    body.AddComponent<Steps>();
    Animator& animator = Add();
    animator.Play("walk");
    calls.clear();
    // Would cover three runs of the clip, yet nothing may be heard after "vanish" but the disable
    // hook, neither from the rest of this run nor from the next two.
    world.Frame(3.0f);
    EXPECT_THAT(calls, ElementsAre("walk enter", "step 1", "shout", "vanish", "walk disable"));
}

TEST_F(AnimatorTest, ClipsWriteFieldsParametersAndActiveFlags) {
    // A field is named by path, component and field name. An empty path means the animator's own
    // object, "Animator" reaches a parameter, and "active" without a component switches the object
    // itself. The speed of 0.25 stays below the 0.5 that would start "walk".
    idle->ChangeFields() = {{"", "Steps", "glow", AnimationCurve::Linear(0, 0, 1, 10)},
                            {"", "Steps", "tint.g", AnimationCurve::Constant(0, 1, 0.5f)},
                            {"", "Animator", "speed", AnimationCurve::Constant(0, 1, 0.25f)},
                            {"hand", "", "active", AnimationCurve::Constant(0, 1, 0)}};
    Steps& steps = body.AddComponent<Steps>();
    Animator& animator = Add();
    world.Frame(0.5f);
    EXPECT_FLOAT_EQ(steps.glow, 5);
    EXPECT_FLOAT_EQ(steps.tint.g, 0.5f);
    EXPECT_FLOAT_EQ(animator.GetFloat("speed"), 0.25f);
    EXPECT_FALSE(hand.sceneObject().activeSelf());
}

TEST_F(AnimatorTest, ClipsSetSinglePropertyComponentsAndRoundIntegers) {
    controller->ChangeParameters().push_back({"step", ParameterType::Int});
    // The value 2.9999998 must become 3, where cutting off the fraction would give 2. "tint" names
    // a whole colour instead of one channel, so it cannot take a number.
    idle->ChangeFields() = {{"", "Steps", "shade.a", AnimationCurve::Constant(0, 1, 0.5f)},
                            {"hand", "Transform", "localScale.y", AnimationCurve::Constant(0, 1, 3)},
                            {"", "Steps", "count", AnimationCurve::Constant(0, 1, 2.9999998f)},
                            {"", "Animator", "step", AnimationCurve::Constant(0, 1, 2.9999998f)},
                            {"", "Steps", "tint", AnimationCurve::Constant(0, 1, 1)}};
    Steps& steps = body.AddComponent<Steps>();
    // With two components of one type, the values are expected on the first.
    body.AddComponent<Steps>();
    Animator& animator = Add();
    world.Frames(3, 0.1f);
    EXPECT_EQ(steps.shade(), (Color{0.1f, 0.2f, 0.3f, 0.5f}));
    EXPECT_EQ(hand.localScale(), (Vec3{1, 3, 1}));
    EXPECT_EQ(steps.count, 3);
    EXPECT_EQ(animator.GetInteger("step"), 3);
    // Three frames ran, but the field that cannot be animated is reported only once.
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("an animation clip animates the field \"tint\" of Steps on "
                                                    "\"body\", which has no numeric field of that name"));
}

TEST_F(AnimatorTest, ClipsLeavePropertiesTheyDoNotAnimateUntouched) {
    // The body gets keys for its scale only and the hand for its rotation only. Whatever code sets
    // in their other properties has to survive the frame.
    idle->ChangeBones() = {{"", {}, {}, {{0, 1}, {Vec3::one, Vec3::one * 2}}},
                           {"hand", {}, {{0}, {Quat::Euler(0, 90, 0)}}, {}}};
    // The clip of "walk" would otherwise still have a curve for the hand's position, which this
    // test wants to be free of animation.
    walk->ChangeBones() = idle->bones();
    Add();
    for (const float x : {1.0f, 2.0f, 3.0f}) {
        // A different value in each round shows that the animator neither resets the property nor
        // brings back one it saw earlier.
        body.transform().SetPosition({x, 0, 0});
        hand.SetLocalPosition({0, x, 0});
        hand.SetLocalScale(Vec3::one * x);
        world.Frame(0.1f);
        EXPECT_EQ(body.transform().position(), (Vec3{x, 0, 0}));
        EXPECT_EQ(hand.localPosition(), (Vec3{0, x, 0}));
        EXPECT_EQ(hand.localScale(), Vec3::one * x);
        EXPECT_FLOAT_EQ(Angle(hand.localRotation(), Quat::identity), 90);
        EXPECT_GT(body.transform().localScale().x, 1);
        body.SetActive(false);  // A pool does this when it reuses the object at another position.
        body.SetActive(true);
    }
}

TEST_F(AnimatorTest, ExitTimePassedDuringABlendStillCounts) {
    std::vector<AnimatorState>& states = controller->ChangeLayers()[0].machine.states;
    // Without conditions "idle" starts its blend to "walk" in the first frame.
    states[0].transitions[0].conditions.clear();
    states[1].transitions = {{.to = "attack", .hasExitTime = true, .exitTime = 0.2f}};
    Animator& animator = Add();
    // "walk" stands at 0, 0.3 and 0.6 after these frames. It passes its exit time of 0.2 while the
    // blend of 0.5 seconds still runs, so the transition can only be taken in the third frame and
    // must not wait for the next run of the clip.
    world.Frames(3, 0.3f);
    EXPECT_TRUE(animator.GetCurrentState(0).IsName("attack"));
}

TEST_F(AnimatorTest, ChangedClipsAndControllersTakeEffect) {
    Animator& animator = Add();
    animator.SetFloat("speed", 1);
    world.Frames(4, 0.3f);
    EXPECT_TRUE(animator.GetCurrentState(0).IsName("walk"));
    idle->ChangeBones() = {{"hand", {{0}, {{7, 0, 0}}}, {}, {}}};
    // Twenty entries in front move the bone that was there to another index, so anything
    // remembered by position in the list is out of date. The parameters below are shifted in the
    // same way.
    walk->ChangeBones().insert(walk->ChangeBones().begin(), 20, {"foot", {}, {}, {}});
    AnimatorStateMachine& machine = controller->ChangeLayers()[0].machine;
    // Removes the very state that is playing. The animator must go on in the new machine instead
    // of holding on to "walk".
    machine.states = {{.name = "sit", .clip = idle}};
    machine.any.clear();
    controller->ChangeParameters().insert(controller->ChangeParameters().begin(), 20, {"new"});
    world.Frame(0.1f);
    EXPECT_TRUE(animator.GetCurrentState(0).IsName("sit"));
    // The value follows the name of the parameter, though its place in the list moved from 0 to
    // 20.
    EXPECT_EQ(animator.GetFloat("speed"), 1);
    EXPECT_EQ(hand.localPosition().x, 7);
}

// Code may assign the controller first, and fill it and its clips later in the same frame.
TEST_F(AnimatorTest, ControllerFilledLaterInTheSameFrameTakesEffect) {
    // Two layers at first, so that the replacement below also reduces their number while the
    // animator is running.
    controller->ChangeLayers().push_back({.name = "upper", .machine = controller->layers()[0].machine});
    Animator& animator = Add();
    world.Frame(0.1f);
    bool isDone = false;
    world.OnPhase(Phase::Update, "author", [&] {
        // The callback runs in every frame. Without this guard it would fill the controller again
        // after the layers are cleared below.
        if (std::exchange(isDone, true)) return;
        animator.SetFloat("speed", 1);
        idle->ChangeBones() = {{"hand", {{0}, {{7, 0, 0}}}, {}, {}}};
        AnimatorStateMachine machine;
        machine.states = {{.name = "sit", .clip = idle}};
        controller->ChangeLayers() = {{.name = "all", .machine = machine}};
    });
    world.Frame(0.1f);
    EXPECT_TRUE(animator.GetCurrentState(0).IsName("sit"));
    // The new clip already shows in the frame whose Update changed it, not one frame later.
    EXPECT_EQ(hand.localPosition().x, 7);
    controller->ChangeLayers().clear();
    world.Frame(0.1f);
    // Asking for the state of a layer that is gone has to remain possible.
    EXPECT_FALSE(animator.GetCurrentState(0).IsName("sit"));
}

TEST_F(AnimatorTest, EulerAnglesBeyondNinetyDegreesAreApplied) {
    // The angles x and y are separate curves that together make one rotation. A turn of 100
    // degrees about x may read back as 80 with half turns about the other axes, so setting one
    // angle in a rotation that was read back could mix both notations.
    idle->ChangeFields() = {{"hand", "Transform", "localEulerAngles.x", AnimationCurve::Constant(0, 1, 0)},
                            {"hand", "Transform", "localEulerAngles.y", AnimationCurve::Constant(0, 1, 30)}};
    Add();
    for (const float angle : {80.0f, 100.0f, 120.0f, 170.0f}) {
        idle->ChangeFields()[0].curve = AnimationCurve::Constant(0, 1, angle);
        world.Frame(0.1f);
        EXPECT_NEAR(Angle(hand.localRotation(), Quat::Euler(angle, 30, 0)), 0, 0.1f) << angle;
    }
}

TEST_F(AnimatorTest, OverridesSwapClipsAndKeepParameters) {
    Animator& animator = Add();
    // Stays below 0.5, so "idle" keeps playing and its replacement can be measured.
    animator.SetFloat("speed", 0.4f);
    Strong<AnimatorOverrideController> other = MakeAsset<AnimatorOverrideController>();
    other->controller = controller;
    other->overrides = {{idle, Raise(8)}};
    animator.SetController(other);
    EXPECT_FLOAT_EQ(animator.GetFloat("speed"), 0.4f);
    // The replacement rises to 8 within a second, so it stands at 4 after half of one; the
    // original would give 0.
    world.Frame(0.5f);
    EXPECT_NEAR(hand.localPosition().y, 4, 0.01f);
    // Three states share two clips, because "attack" uses that of "idle". The second pair, "walk",
    // has no replacement.
    ASSERT_EQ(other->pairs().size(), 2u);
    EXPECT_FALSE(other->pairs()[1].replacement);
    Strong<AnimatorOverrideController> copy = other->Copy();
    // Changes the copy alone, so the original must keep its one override.
    copy->overrides.clear();
    EXPECT_EQ(other->overrides.size(), 1u);
    // Mixes a height of 0 over the 4 at half weight, which gives 2. Advance(0) applies it without
    // letting the clip move on.
    animator.Mix(Raise(0), 0.5f);
    animator.Advance(0);
    EXPECT_NEAR(hand.localPosition().y, 2, 0.01f);

    Strong<AnimatorController> small = MakeAsset<AnimatorController>();
    small->ChangeLayers().emplace_back().machine.states = {{.name = "wave", .clip = walk}};
    animator.Play("attack");
    // Exchanges the controller inside the override asset without a call to SetController, so the
    // animator has to notice by itself.
    other->controller = small;
    world.Frame(0.1f);
    EXPECT_TRUE(animator.GetCurrentState(0).IsName("wave"))
        << "the new controller starts in its own state, whatever played before";
}

TEST_F(AnimatorTest, SubMachineIsEnteredOnceWhileItsConditionHolds) {
    AnimatorStateMachine& machine = controller->ChangeLayers()[0].machine;
    machine.machines.push_back({.name = "fight", .states = {{.name = "guard", .clip = walk}}, .machines = {}});
    machine.any = {{.to = "fight", .conditions = {{"speed", ConditionMode::Greater, 2}}}};
    Animator& animator = Add();
    animator.SetFloat("speed", 3);
    // The first frame enters "guard" at time 0 and the other five take it to 0.5. Entering it
    // again in each frame would keep the time at 0.
    world.Frames(6, 0.1f);
    EXPECT_NEAR(animator.GetCurrentState(0).normalizedTime, 0.5f, 1e-3f);
}

TEST_F(AnimatorTest, UntakenTransitionIntoASubMachineKeepsItsTrigger) {
    AnimatorStateMachine& machine = controller->ChangeLayers()[0].machine;
    machine.machines.push_back({.name = "fight",
                                .initial = "guard",
                                .states = {{.name = "guard"}, {.name = "strike", .clip = walk}},
                                .machines = {}});
    machine.machines[0].entry = {{.to = "strike", .conditions = {{"attack"}}}};
    machine.any = {{.to = "fight", .conditions = {{"speed", ConditionMode::Greater, 2}}}};
    Animator& animator = Add();
    // A speed of 3 would also let "idle" go to "walk", but the any-state transition is the one
    // taken.
    animator.SetFloat("speed", 3);
    // The first round uses up the trigger in the entry transition. In the second the way leads to
    // the state already playing, so no transition is taken and the trigger has to stay set.
    for (bool stays : {false, true}) {  // In the second round the animator is in "strike" already.
        animator.SetTrigger("attack");
        world.Frame(0.1f);
        EXPECT_TRUE(animator.GetCurrentState(0).IsName("Base Layer.fight.strike"));
        EXPECT_EQ(animator.GetBool("attack"), stays);
    }
}

TEST_F(AnimatorTest, ExitTimeOfZeroLeavesTheStateAtOnce) {
    // An exit time of 0 is met from the start and must not make the state wait for a full run of
    // its clip.
    controller->ChangeLayers()[0].machine.states[0].transitions = {{.to = "walk", .hasExitTime = true, .exitTime = 0}};
    Animator& animator = Add();
    world.Frame(0.1f);
    EXPECT_TRUE(animator.GetCurrentState(0).IsName("walk"));
}

// Joins the names from below `root` down to `at`, such as "b/c" for c in b in the root, and gives
// an empty path for the root itself. `at` must be the root or lie beneath it, since the recursion
// climbs until it meets the root.
std::string PathBetween(const Transform& root, const Transform& at) {
    if (&at == &root) return {};
    const std::string above = PathBetween(root, *at.parent());
    return above.empty() ? at.name() : above + "/" + at.name();
}

// Works out the world matrix from the local values alone, up through the parents, so that it can
// be compared with the one the transform keeps.
Matrix4 Composed(const Transform& at) {
    const Matrix4 own = Matrix4::TRS(at.localPosition(), at.localRotation(), at.localScale());
    return at.parent() ? Composed(*at.parent()) * own : own;
}

// A random hierarchy with three nested animators, whose objects are moved and reparented all the while.
TEST_F(AnimatorTest, WorldMatricesMatchTheHierarchyWhileItIsAnimated) {
    Random random(8);
    std::vector<Transform*> tree{&body.transform()};
    for (int i = 0; i < 40; ++i) {
        // The parent is drawn from the transforms made so far, so the hierarchy gets a random
        // depth and still hangs from the body as a whole.
        Transform* parent = tree[size_t(random.Range(0, int(tree.size())))];
        tree.push_back(&SceneObject::Create(fmt::format("bone{}", i), parent).transform());
    }
    auto clipFor = [&](const Transform& root) {
        Strong<AnimationClip> clip = Raise(1, true);
        // Gives about six in ten of the objects beneath the root a moving position and rotation,
        // under paths relative to that root. Objects below several roots can thus be driven by
        // more than one animator.
        for (const Transform* each : tree)
            if (each->IsChildOf(root) && random.Value() < 0.6f)
                clip->ChangeBones().push_back(
                    {PathBetween(root, *each),
                     {{0, 0.5f, 1}, {random.InsideUnitSphere(), random.InsideUnitSphere(), {}}},
                     {{0, 1}, {Quat::identity, Quat::Euler(0, 170, 30)}},
                     {}});
        return clip;
    };
    for (const size_t root : {size_t(0), size_t(7), size_t(3)}) {
        Strong<AnimatorController> moves = MakeAsset<AnimatorController>();
        moves->ChangeLayers().emplace_back().machine.states.push_back({.name = "move", .clip = clipFor(*tree[root])});
        tree[root]->sceneObject().AddComponent<Animator>().SetController(moves);
    }
    for (int frame = 0; frame < 60; ++frame) {
        Transform& any = *tree[size_t(random.Range(0, int(tree.size())))];
        if (frame % 3 == 1) any.SetPosition(random.InsideUnitSphere() * 5);
        // Skipped when the fifth bone hangs beneath the chosen transform, because the hierarchy
        // would then contain a loop.
        if (frame % 5 == 2 && !tree[5]->IsChildOf(any)) any.SetParent(tree[5], Placement::Local);
        if (frame % 2 == 0)
            // Positions are read only in every other frame, so that cached matrices grow stale in between.
            for (const Transform* each : tree) each->position();
        world.Frame(0.05f);
        for (const Transform* each : tree)
            ASSERT_TRUE(each->localToWorld() == Composed(*each)) << "frame " << frame << ", " << each->name();
    }
}

TEST_F(AnimatorTest, FieldsBlendByTheWeightsOfTheClipsThatAnimateThem) {
    auto shine = [](float glow) {
        Strong<AnimationClip> clip = Raise(0, true);
        clip->ChangeFields() = {{"", "Steps", "glow", AnimationCurve::Constant(0, 1, glow)}};
        return clip;
    };
    std::vector<AnimatorState>& states = controller->ChangeLayers()[0].machine.states;
    controller->ChangeParameters().push_back({"mix", ParameterType::Float, 0.5f});
    controller->ChangeParameters().push_back({"id", ParameterType::Int});
    states[0].clip = nullptr;
    states[0].blendParameter = "mix";
    // The value 0.5 lies between the thresholds 0 and 1, whose clips give 1 and 3, so the result
    // is 2. The clip at 2 takes no part.
    states[0].blend = {{shine(3), 1}, {shine(9), 2}, {shine(1), 0}};  // The thresholds may come in any order.
    states[1].clip = shine(10);
    Steps& steps = body.AddComponent<Steps>();
    Animator& animator = Add();
    world.Frame(0.1f);
    EXPECT_FLOAT_EQ(steps.glow, 2);
    animator.SetFloat("speed", 1);
    // Only begins the transition. The next 0.25 seconds are half of its 0.5.
    world.Frame(0.1f);
    world.Frame(0.25f);
    EXPECT_FLOAT_EQ(steps.glow, 6) << "half-way between the 2 of the blended clips and the 10 of the next state";
    animator.Mix(shine(1), 1);
    world.Frame(0.5f);
    EXPECT_FLOAT_EQ(steps.glow, 1) << "the mixed clip covers the layers below it";

    // The first whole number that a 32-bit float cannot hold, so an integer parameter stored as a
    // float would come back changed.
    animator.SetInteger("id", 16777217);
    EXPECT_EQ(animator.GetInteger("id"), 16777217);
}

TEST_F(AnimatorTest, LookAnimatorTurnsTheHeadToItsTargetAndBack) {
    LookAnimator& look = body.AddComponent<LookAnimator>();
    look.leadBone = &hand;
    Transform& visitor = SceneObject::Create("visitor").transform();
    // As far to the right as ahead, which makes the full turn 45 degrees.
    visitor.SetPosition({5, 0, 5});
    look.SetTarget(&visitor);
    // The angle has no sign, so the checks of forward().x below are what tells left from right.
    auto heading = [&] { return Angle(body.transform().forward(), hand.forward()); };
    world.Frame(0.1f);
    EXPECT_NEAR(heading(), 24, 0.1f) << "the head turns gradually";
    const Ref<SceneObject> guest = &SceneObject::Create("guest");
    guest->transform().SetPosition({-5, 0, 5});
    look.SetTarget(&guest->transform());
    world.Frames(10, 0.1f);
    EXPECT_LT(hand.forward().x, 0);
    // The component still has this transform as its target and must notice that it no longer
    // exists.
    DestroyImmediate(*guest);
    world.Frames(10, 0.1f);
    EXPECT_NEAR(heading(), 0, 0.1f) << "the head turns back once its target is destroyed";
    look.SetTarget(&visitor);
    for (const bool moved : {false, true}) {  // The first round has no clip that rotates the bone, the second has one.
        if (moved) {
            // From now on the clip sets the bone straight in each frame, so the look has to be
            // applied on top of the animated pose to reach 45 degrees again.
            idle->ChangeBones()[0].rotation = {{0}, {Quat::Euler(0, 0, 0)}};
            Add();
        }
        world.Frames(10, 0.1f);
        EXPECT_NEAR(heading(), 45, 0.1f);
        EXPECT_GT(hand.forward().x, 0);
    }
    // Almost behind the body, at about 169 degrees, so the limit decides and not the direction:
    // half of 169 would be about 84, while 40 is half of a largest turn of 80.
    visitor.SetPosition({1, 0, -5});
    look.leadBoneWeight = 0.5f;
    world.Frames(10, 0.1f);
    EXPECT_NEAR(heading(), 40, 0.1f) << "the bone's weight halves the largest turn";
    // No frame runs before the check, so clearing the target has to straighten the bone at once.
    look.SetTarget(nullptr);
    EXPECT_NEAR(heading(), 0, 0.1f);
}

}  // namespace
}  // namespace engine
