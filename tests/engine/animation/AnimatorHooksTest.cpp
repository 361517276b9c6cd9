// Which callbacks state behaviours and clip events receive, in which order, and what they may do to their animator.
#include "../core/TestWorld.h"
#include "engine/animation/Animator.h"
#include "engine/core/Errors.h"

namespace engine {
namespace {

using testing::ElementsAre;

// Outlives the single test, as `inside` does, so the fixture resets both before a test uses them.
std::vector<std::string> calls;
std::function<void(const std::string&, Animator&)> inside;  // runs inside each recorded callback

struct Ear : Component {
    void Step(int foot) {
        calls.push_back(fmt::format("step {}", foot));
        // An event brings no animator along, so it is looked up on the object. That is done before
        // `inside` runs, which may destroy it.
        if (inside) inside(calls.back(), *sceneObject().GetComponent<Animator>());
    }
    BOOST_DESCRIBE_CLASS(Ear, (Component), (Step), (), ())
};

struct Voice : StateMachineBehaviour {
    std::string name;
    int told = 0;
    // Records first and acts afterwards, so that calls caused by the action stand behind the one
    // that caused them.
    void Tell(const char* what, Animator& animator) {
        calls.push_back(name + " " + what);
        if (inside) inside(calls.back(), animator);
        ++told;  // Writes to the behaviour, which must still exist, whatever the callback did to the animator.
    }
    void OnStateEnter(Animator& animator, const AnimatorStateInfo&, int) override { Tell("enter", animator); }
    void OnStateUpdate(Animator& animator, const AnimatorStateInfo&, int) override { Tell("update", animator); }
    void OnStateExit(Animator& animator, const AnimatorStateInfo&, int) override { Tell("exit", animator); }
    void OnStateMachineExit(Animator& animator, int) override { Tell("left", animator); }
    void OnDisable(Animator& animator) override { Tell("disable", animator); }
    BOOST_DESCRIBE_CLASS(Voice, (StateMachineBehaviour), (name), (), ())
};

std::shared_ptr<StateMachineBehaviour> Speak(std::string name) {
    auto voice = std::make_shared<Voice>();
    voice->name = std::move(name);
    return voice;
}

// Prepares a controller with a single looping state of 1 second, "walk". Tests extend the
// controller first and then call Add, which creates a new figure with an Ear for the events and an
// animator.
struct AnimatorHooksTest : testing::Test {
    TestWorld world;
    Strong<AnimationClip> walk = MakeAsset<AnimationClip>();
    Strong<AnimatorController> controller = MakeAsset<AnimatorController>();

    AnimatorHooksTest() {
        calls.clear();
        inside = nullptr;
        Animator::Install(world);
        Register<Ear>("Test.Ear");
        Register<Voice>("Test.Voice");
        walk->length = 1;
        walk->loop = true;
        controller->ChangeLayers().emplace_back().machine.states = {
            {.name = "walk", .clip = walk, .behaviours = {Speak("walk")}}};
    }
    Animator& Add() {
        SceneObject& figure = SceneObject::Create("figure");
        figure.AddComponent<Ear>();
        Animator& animator = figure.AddComponent<Animator>();
        animator.SetController(controller);
        return animator;
    }
};

// Tries nine ways of interfering from within eight different callbacks, with a new figure for each
// pair.
TEST_F(AnimatorHooksTest, CallbacksMayDisableReplaceOrDestroyTheAnimator) {
    AnimatorStateMachine& machine = controller->ChangeLayers()[0].machine;
    // The initial name is that of a sub-machine, so the animator starts in "guard" inside it. The
    // later transition to "walk" leaves the sub-machine, which is what tells "gate left".
    machine.initial = "gate";
    machine.machines.push_back({.name = "gate",
                                .states = {{.name = "guard",
                                            .clip = walk,
                                            .transitions = {{.to = "walk", .hasExitTime = true}},
                                            .behaviours = {Speak("guard")}}},
                                .machines = {},
                                .behaviours = {Speak("gate")}});
    walk->events = {{0.5f, "Step", 1, {}}};
    walk->ChangeBones() = {{.path = "hand"}};
    Strong<AnimatorController> other = MakeAsset<AnimatorController>();
    other->ChangeLayers().emplace_back().machine.states.push_back({.name = "other", .clip = walk});
    const std::vector<std::pair<const char*, std::function<void(Animator&)>>> ways{
        {"deactivate", [](Animator& mine) { mine.sceneObject().SetActive(false); }},
        {"blink",
         [](Animator& mine) {
             mine.sceneObject().SetActive(false);
             mine.sceneObject().SetActive(true);
         }},
        {"swap", [&](Animator& mine) { mine.SetController(other); }},
        {"take away", [](Animator& mine) { mine.SetController(nullptr); }},
        {"destroy", [](Animator& mine) { DestroyImmediate(mine.sceneObject()); }},
        {"destroy it alone", [](Animator& mine) { DestroyImmediate(mine); }},
        {"begin anew", [](Animator& mine) { mine.Rebind(); }},
        {"advance", [](Animator& mine) { mine.Advance(0.1f); }},
        {"play", [](Animator& mine) { mine.Play("walk"); }},
    };
    for (const std::string where : {"guard enter", "gate enter", "guard update", "step 1", "guard exit", "gate left",
                                    "walk enter", "guard disable"})
        for (const auto& [what, act] : ways) {
            SCOPED_TRACE(where + ", " + what);
            // Some of the ways destroy the figure. The Ref is null afterwards, which a plain
            // pointer could not tell.
            Ref<SceneObject> figure = &Add().sceneObject();
            inside = [&](const std::string& call, Animator& mine) {
                if (call != where) return;
                inside = nullptr;
                act(mine);
            };
            // These are 2.4 seconds, enough for "guard" to pass the event at 0.5, finish its clip
            // of 1 second and go on to "walk".
            world.Frames(8, 0.3f);
            auto first = [](const char* call) { return std::find(calls.begin(), calls.end(), call); };
            // A call that never came counts as the end of the list. An update without an enter
            // therefore fails, while the check passes if neither was told.
            EXPECT_LE(first("walk enter"), first("walk update"));
            // If the animator survived, swapping its controller is what makes its behaviours hear
            // "disable". The rounds that wait for "guard disable" may get their call only here.
            if (auto* left = figure ? figure->GetComponent<Animator>() : nullptr) left->SetController(other);
            // The swap above may itself have run the action and destroyed the figure, so the Ref
            // is asked again.
            if (figure) DestroyImmediate(*figure);
            EXPECT_FALSE(inside) << "the callback was never called";
            // Asks nothing of a behaviour that was never entered, such as "walk" when the figure
            // is destroyed in "guard enter". One that was entered must have been disabled, however
            // its animator ended.
            for (const char* who : {"guard", "walk"})
                if (testing::Value(calls, testing::Contains(std::string(who) + " enter")))
                    EXPECT_THAT(calls, testing::Contains(std::string(who) + " disable"));
            // Cleared last, because destroying the figure can add calls as well.
            calls.clear();
        }
}

TEST_F(AnimatorHooksTest, ReenteredStateExitsOnceAfterItsLastRun) {
    controller->ChangeParameters() = {{"strike", ParameterType::Trigger}};
    AnimatorStateMachine& machine = controller->ChangeLayers()[0].machine;
    // Without its behaviour, "walk" adds no exits of its own to the lists compared below.
    machine.states[0].behaviours.clear();
    // The empty target of the transition leaves "fight" altogether, hence the "fight left" at the
    // very end.
    machine.machines.push_back({.name = "fight",
                                .states = {{.name = "blow",
                                            .transitions = {{.to = "", .hasExitTime = true, .duration = 0.2f}},
                                            .behaviours = {Speak("blow")}}},
                                .machines = {},
                                .behaviours = {Speak("fight")}});
    machine.any = {{.to = "fight", .conditions = {{"strike"}}, .duration = 0.1f, .canReenter = true}};
    Animator& animator = Add();
    world.Frame(0.05f);
    // Runs the given time in steps of 0.05 seconds, 6 frames for 0.3, and returns the exits told
    // since the last call. Taking the list out of `calls` makes the next count start empty.
    const auto ends = [&](float secondsBefore) {
        world.Frames(int(secondsBefore / 0.05f), 0.05f);
        std::vector<std::string> told = std::exchange(calls, {});
        std::erase_if(told, [](const std::string& each) { return !each.ends_with("exit") && !each.ends_with("left"); });
        return told;
    };
    // Seconds before each attack: the second interrupts the first in its middle, the third comes at the start of the
    // second, the fourth while the third blends out.
    for (const float later : {0.0f, 0.3f, 0.05f, 1.1f}) {
        // An attack that interrupts an earlier one enters "blow" again, but the earlier run must
        // not report an exit, because the state is still in use.
        EXPECT_THAT(ends(later), testing::IsEmpty()) << later;
        animator.SetTrigger("strike");
    }
    // Four attacks end in a single exit: the state's own behaviour is told first, then that of its
    // machine, and then that the machine was left.
    EXPECT_THAT(ends(1.5f), ElementsAre("blow exit", "fight exit", "fight left"));
}

TEST_F(AnimatorHooksTest, EventsFireInTimeOrderAcrossTheLoopEnd) {
    walk->events = {{0, "Step", 0, {}}, {0.25f, "Step", 1, {}}, {0.75f, "Step", 2, {}}, {1, "Step", 3, {}}};
    controller->ChangeLayers()[0].machine.states[0].behaviours.clear();
    Add();
    // The event at 0 must neither fire here nor be lost: it comes with the first frame in which
    // time passes.
    world.Frames(2, 0);  // No time passes in these frames.
    EXPECT_THAT(std::exchange(calls, {}), ElementsAre());
    world.Frame(0.5f);
    EXPECT_THAT(std::exchange(calls, {}), ElementsAre("step 0", "step 1"));
    // Goes from 0.5 to 1.375: the events at 0.75 and 1 belong to the first run, those at 0 and
    // 0.25 to the second. The end of one run and the start of the next are the same moment, and
    // the end comes first.
    world.Frame(0.875f);
    EXPECT_THAT(std::exchange(calls, {}), ElementsAre("step 2", "step 3", "step 0", "step 1"));
}

}  // namespace
}  // namespace engine
