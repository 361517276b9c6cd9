/*
 * Checks when components get their lifecycle callbacks, and what happens when a callback changes
 * the objects being worked on. Recorder components write each callback into one shared list; the
 * tests step the world by frames of chosen length and compare the list with the expected order.
 * Hooks in the recorders destroy, move, enable or claim objects in the middle of a callback. Other
 * tests cover delayed calls, component search, fixed steps, time and signals.
 */
#include "engine/core/Component.h"

#include "TestWorld.h"
#include "engine/core/ClaimsByObject.h"
#include "engine/core/Errors.h"
#include "engine/core/Signal.h"

namespace engine {
namespace {

using testing::ElementsAre;

// Shared by all recorders, so the order between different objects can be compared. It outlives a
// single test, which is why the fixture clears it.
std::vector<std::string> calls;

// Each hooked callback is recorded before its hook runs, so whatever the hook causes comes later
// in the list.
struct Recorder : Component {
    std::string tag;
    std::function<void()> onAwake, onStart, onUpdate, onDisable, onDestroy, onRing;
    // A recorder tagged "sword" writes "sword.awake", one without a tag only "awake".
    void Say(const char* what) { calls.push_back(tag.empty() ? what : tag + "." + what); }
    void Awake() override {
        Say("awake");
        if (onAwake) onAwake();
    }
    void OnEnable() override { Say("enable"); }
    void Start() override {
        Say("start");
        if (onStart) onStart();
    }
    void Update() override {
        Say("update");
        if (onUpdate) onUpdate();
    }
    void LateUpdate() override { Say("late"); }
    void OnDisable() override {
        Say("disable");
        if (onDisable) onDisable();
    }
    void OnDestroy() override {
        Say("destroy");
        if (onDestroy) onDestroy();
    }
    // The coroutine owns its copy of the pointer while it waits. Ending the sequence early
    // destroys that copy, which lets a test run code at exactly that moment through the pointer's
    // deleter.
    Sequence Hold(std::shared_ptr<void> held) { co_await Seconds(100); }
    void Ring() {
        Say("ring");
        if (onRing) onRing();
    }
    // Ring is described here because Invoke finds the method by its name.
    BOOST_DESCRIBE_CLASS(Recorder, (Component), (tag, Ring), (), ())
};

// Differs from Recorder only in the execution order -5 that the fixture registers for it.
struct Early : Recorder {
    BOOST_DESCRIBE_CLASS(Early, (Recorder), (), (), ())
};

struct ITarget {
    virtual ~ITarget() = default;
    virtual int Worth() const = 0;
};
struct Prize : Component, ITarget {
    int Worth() const override { return 7; }
    BOOST_DESCRIBE_CLASS(Prize, (Component), (), (), ())
};

struct ComponentTest : testing::Test {
    TestWorld world;
    ComponentTest() {
        calls.clear();
        Register<Recorder>("Test.Recorder");
        Register<Early>("Test.Early").Order(-5);
        Register<Prize>("Test.Prize");
    }
    // The tag is set in the initialiser, which runs before Awake; set on the returned reference,
    // it would be missing from the first "awake".
    Recorder& Add(SceneObject& object, std::string tag) {
        return object.AddComponent<Recorder>([&](Recorder& each) { each.tag = tag; });
    }
};

TEST_F(ComponentTest, LifecycleCallbacksRunInOrder) {
    SceneObject& object = SceneObject::Create("A");
    object.AddComponent<Recorder>();
    EXPECT_THAT(calls, ElementsAre("awake", "enable"));
    world.Frame(0.01f);
    // Destroy waits for the end of the next frame, so the object still gets one more update and
    // late update before it is disabled.
    Destroy(object);
    world.Frame(0.01f);
    EXPECT_THAT(calls,
                ElementsAre("awake", "enable", "start", "update", "late", "update", "late", "disable", "destroy"));
}

TEST_F(ComponentTest, NeverActivatedObjectGetsNoLifecycleCallbacks) {
    SceneObject& object = SceneObject::Create("A");
    object.SetActive(false);
    object.AddComponent<Recorder>();
    world.Frame(0.01f);
    EXPECT_TRUE(calls.empty());
    // OnDestroy is left out too, as it is only due to a component that has had its Awake.
    DestroyImmediate(object);
    EXPECT_TRUE(calls.empty());
}

TEST_F(ComponentTest, ComponentDisabledInAwakeGetsNoOnEnable) {
    SceneObject& object = SceneObject::Create("A");
    // On an active object Awake runs inside AddComponent, so the hook has to be in place from the
    // initialiser on.
    object.AddComponent<Recorder>([](Recorder& each) { each.onAwake = [&each] { each.SetEnabled(false); }; });
    world.Frame(0.01f);
    EXPECT_THAT(calls, ElementsAre("awake"));
}

TEST_F(ComponentTest, AwakeRunsOnlyAfterASuccessfulInitialiser) {
    SceneObject& object = SceneObject::Create("A");
    object.AddComponent<Recorder>([](Recorder& each) {
        each.SetEnabled(false);
        each.tag = "filled";
    });
    EXPECT_THAT(calls, ElementsAre("filled.awake"));
    // The initialiser destroys the new component, yet the returned reference can still be asked
    // whether it is alive.
    EXPECT_FALSE(object.AddComponent<Recorder>([](Recorder& each) { DestroyImmediate(each); }).alive());
    // An error in the initialiser reaches the caller, and the half-made component is removed
    // without any callback.
    EXPECT_THROW(object.AddComponent<Recorder>([](Recorder&) { throw FormatError("no tag"); }), FormatError);
    SceneObject::Create("B").AddComponent<Recorder>([](Recorder& each) { DestroyImmediate(each.sceneObject()); });
    world.Frame(0.01f);
    EXPECT_EQ(calls.size(), 1u);
    // These are the transform and the recorder tagged "filled"; the destroyed and the failed one
    // have left no entry.
    EXPECT_EQ(object.components().size(), 2u);
}

TEST_F(ComponentTest, LifecycleCallbacksRunByExecutionOrderThenOrderOfAdding) {
    SceneObject& object = SceneObject::Create("A");
    Add(object, "1");
    Add(object, "2");
    // Added last but registered with order -5, so it goes first in each phase. The recorders 1 and
    // 2 share an order and keep the order of adding.
    object.AddComponent<Early>([](Early& each) { each.tag = "early"; });
    calls.clear();
    world.Frame(0.01f);
    EXPECT_THAT(calls, ElementsAre("early.start", "1.start", "2.start", "early.update", "1.update", "2.update",
                                   "early.late", "1.late", "2.late"));
}

TEST_F(ComponentTest, ErrorInACallbackIsLoggedAndOtherComponentsStillRun) {
    SceneObject& object = SceneObject::Create("Moon");
    // The complaint names the callback, the type and the object, and the second recorder gets its
    // update all the same.
    Add(object, "1").onUpdate = [] { throw FormatError("oops"); };
    Add(object, "2");
    world.Frame(0.01f);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("Update of Recorder on \"Moon\": oops"));
    EXPECT_THAT(calls, testing::Contains("2.update"));
}

TEST_F(ComponentTest, ObjectMayDestroyItselfInItsOwnCallback) {
    SceneObject& object = SceneObject::Create("A");
    Recorder& recorder = object.AddComponent<Recorder>();
    Ref<Recorder> ref = &recorder;
    Ref<SceneObject> objectRef = &object;
    // The hook is stored in the component it destroys and still runs on afterwards, so the
    // component's memory must last until the callback has returned. "after" at the end of the list
    // proves this, and no late update follows.
    recorder.onUpdate = [&] {
        DestroyImmediate(object);
        EXPECT_FALSE(ref);
        calls.push_back("after");
    };
    // Destroying the object again while it is being destroyed must not start a second round of
    // callbacks.
    recorder.onDestroy = [&] { DestroyImmediate(object); };
    world.Frame(0.01f);
    EXPECT_THAT(calls, ElementsAre("awake", "enable", "start", "update", "disable", "destroy", "after"));
    EXPECT_FALSE(objectRef);
    // A reference to a destroyed object reads as empty, but everSet still tells it from one that
    // never had a target.
    EXPECT_TRUE(objectRef.everSet());
    EXPECT_THROW(objectRef->SetActive(true), MissingObject);
}

TEST_F(ComponentTest, ComponentDestroyedInAwakeDoesNotSkipTheNext) {
    SceneObject& object = SceneObject::Create("pair");
    object.SetActive(false);
    Recorder& first = Add(object, "first");
    // The first component leaves the object's list while its components are being awakened;
    // stepping on by index alone would then pass over the second. It was never enabled, so it gets
    // no OnDisable either.
    first.onAwake = [&] { DestroyImmediate(first); };
    Add(object, "second");
    object.SetActive(true);
    EXPECT_THAT(calls, ElementsAre("first.awake", "first.destroy", "second.awake", "second.enable"));
}

TEST_F(ComponentTest, ObjectsCreatedInOnDestroyGetTheirLifecycleCallbacks) {
    SceneObject& object = SceneObject::Create("thing");
    // The new child hangs below the object that is being destroyed. It gets its Awake and OnEnable
    // and is then destroyed along with its parent.
    Add(object, "old").onDestroy = [&] { Add(SceneObject::Create("late", &object.transform()), "late"); };
    calls.clear();
    DestroyImmediate(object);
    EXPECT_THAT(calls,
                ElementsAre("old.disable", "old.destroy", "late.awake", "late.enable", "late.disable", "late.destroy"));
}

TEST_F(ComponentTest, TransformCannotBeDestroyedAlone) {
    SceneObject& object = SceneObject::Create("thing");
    // Both ways of destroying are refused with one complaint each, and the object keeps its
    // transform.
    DestroyImmediate(object.transform());
    Destroy(object.transform());
    world.Frame(0.02f);
    EXPECT_TRUE(object.transform().alive());
    EXPECT_THAT(world.TakeComplaints(), testing::SizeIs(2));
}

TEST_F(ComponentTest, ObjectMovedBelowAnInactiveParentIsDisabledAtOnce) {
    SceneObject& off = SceneObject::Create("off");
    off.SetActive(false);
    SceneObject& object = SceneObject::Create("A");
    Add(object, "");
    calls.clear();
    // No frame passes here: SetParent itself applies the active state that comes from the new
    // parent.
    object.transform().SetParent(&off.transform());
    EXPECT_THAT(calls, ElementsAre("disable"));
    object.transform().SetParent(nullptr);
    EXPECT_THAT(calls, ElementsAre("disable", "enable"));
}

TEST_F(ComponentTest, DelayedCallsRunOnTimeEvenWhileInactive) {
    SceneObject& object = SceneObject::Create("A");
    Recorder& recorder = object.AddComponent<Recorder>();
    // The first frame ends at 0.04 seconds, before the call is due; the second ends at 0.08 and
    // makes it once. The repeating call only begins at 1 second.
    recorder.Invoke("Ring", 0.05f);
    recorder.InvokeRepeating("Ring", 1, 0.01f);
    // Cancelling a name that has no waiting call leaves the other calls as they are.
    recorder.CancelInvoke("nothing");
    object.SetActive(false);
    calls.clear();
    world.Frame(0.04f);
    EXPECT_TRUE(calls.empty());
    world.Frame(0.04f);
    EXPECT_THAT(calls, ElementsAre("ring"));
    calls.clear();
    world.Frame(0.945f);  // 1.025 seconds in all: three repetitions are due
    EXPECT_THAT(calls, ElementsAre("ring", "ring", "ring"));
    // The name is looked up at once, so a wrong one fails here and not when the call would be due.
    EXPECT_THROW(recorder.Invoke("Sing", 1), BadArgument);
}

TEST_F(ComponentTest, DelayedCallMadeInsideAnotherWaitsForTheNextFrame) {
    Recorder& recorder = Add(SceneObject::Create("bell"), "bell");
    // With a delay of 0 the new call is due immediately. If it ran in the same frame, that frame
    // would never end.
    recorder.onRing = [&] { recorder.Invoke("Ring", 0); };
    recorder.Invoke("Ring", 0);
    world.Frame(0.02f);
    EXPECT_EQ(std::count(calls.begin(), calls.end(), "bell.ring"), 1);
}

TEST_F(ComponentTest, ComponentSearchTakesInterfacesAndSkipsInactiveObjects) {
    SceneObject& parent = SceneObject::Create("P");
    SceneObject& child = SceneObject::Create("C", &parent.transform());
    Prize& prize = child.AddComponent<Prize>();
    // ITarget is no component type itself; the search finds the Prize through its interface.
    ITarget* target = parent.GetComponentInChildren<ITarget>();
    ASSERT_TRUE(target);
    EXPECT_EQ(target->Worth(), 7);
    // A reference made from the interface pointer still follows the component's life and reads as
    // empty once the prize is destroyed.
    Ref<ITarget> ref = target;
    EXPECT_EQ(ref->Worth(), 7);
    EXPECT_EQ(Ref<Component>(&prize), Ref<Component>(prize.GetComponent<Prize>()));
    child.SetActive(false);
    EXPECT_FALSE(parent.GetComponentInChildren<ITarget>());
    EXPECT_TRUE(parent.GetComponentInChildren<ITarget>(true));
    // The search by path skips inactive objects, while Transform::Find below still returns the
    // inactive child.
    EXPECT_FALSE(SceneObject::Find("P/C"));
    EXPECT_EQ(parent.transform().Find("C"), &child.transform());
    DestroyImmediate(prize);
    EXPECT_FALSE(ref);
}

TEST_F(ComponentTest, FixedStepsUseTheirOwnDeltaAndAreCappedPerFrame) {
    int steps = 0;
    world.OnPhase(Phase::Fixed, "count", [&] {
        ++steps;
        EXPECT_FLOAT_EQ(Time::delta(), 0.02f);
    });
    // 0.05 seconds hold two whole steps of 0.02, with 0.01 left over.
    world.Frame(0.05f);
    EXPECT_EQ(steps, 2);
    // Ten seconds would take 500 steps, but one frame makes at most 16.
    world.Frame(10);
    EXPECT_EQ(steps, 2 + 16);
    world.Frame(0.02f);
    // The steps beyond the cap are dropped: the next frame makes at most one, and does not catch
    // up on the rest.
    EXPECT_LE(steps, 2 + 16 + 1);
}

TEST_F(ComponentTest, TimeScaleRefusesNanAndClampsNegativeValues) {
    // NaN fails every comparison, so clamping cannot be relied on to catch it; it is refused
    // instead.
    EXPECT_THROW(Time::SetScale(std::nanf("")), BadArgument);
    Time::SetScale(-1);
    EXPECT_EQ(Time::scale(), 0);
    Time::SetScale(1);
    Time::SetRealTime(12.5);
    EXPECT_EQ(Time::realTime(), 12.5);
}

TEST_F(ComponentTest, QuittingIsSignalledOnceBeforeObjectsAreDestroyed) {
    int heard = 0;
    // Only counts if A can still be found, so a final 1 proves both that the signal fired once and
    // that it came before the destruction.
    Signal<void()>::Listener listener([&] { heard += SceneObject::Find("A") != nullptr; });
    World::quitting.Add(listener);
    SceneObject::Create("A");
    world.Quit();
    world.Quit();
    EXPECT_EQ(heard, 1);
    // The signal is static and the listener refers to a local variable, so it must be taken off
    // before the test returns.
    World::quitting.Remove(listener);
}

TEST_F(ComponentTest, SignalListenersMayChangeWhileTheSignalFires) {
    Signal<void(int)> signal;
    std::vector<int> heard;
    Signal<void(int)>::Listener second([&](int) { heard.push_back(2); });
    // Neither change reaches the round in progress as a call: the second listener is removed
    // before its turn and is skipped, and the new one has to wait for the next Fire.
    signal.Add([&](int) {
        heard.push_back(1);
        signal.Remove(second);
        signal.Add([&](int) { heard.push_back(3); });
    });
    signal.Add(second);
    signal.Fire(0);
    EXPECT_THAT(heard, ElementsAre(1));
    // The second listener was removed during Fire, so it can be added again once; the next attempt
    // finds it there.
    EXPECT_TRUE(signal.AddUnique(second));
    EXPECT_FALSE(signal.AddUnique(second));
}

TEST_F(ComponentTest, ChildReparentedInOnDestroySurvives) {
    Recorder& actor = SceneObject::Create("actor").AddComponent<Recorder>();
    Recorder& sword = SceneObject::Create("sword", &actor.transform()).AddComponent<Recorder>();
    sword.tag = "sword";
    world.Frame(0.01f);
    calls.clear();
    // The sword leaves before its own OnDestroy has run, so it is spared and goes on without a new
    // Awake.
    actor.onDestroy = [&] { sword.transform().SetParent(nullptr); };
    DestroyImmediate(actor.sceneObject());
    EXPECT_EQ(std::count(calls.begin(), calls.end(), "sword.destroy"), 0);
    calls.clear();
    world.Frame(0.01f);
    EXPECT_THAT(calls, testing::Contains("sword.update"));
}

TEST_F(ComponentTest, ChildReparentedAfterItsOnDestroyStartsAnew) {
    SceneObject& actor = SceneObject::Create("actor");
    Recorder& sword = Add(SceneObject::Create("sword", &actor.transform()), "sword");
    Recorder& shield = Add(SceneObject::Create("shield", &actor.transform()), "shield");
    world.Frame(0.01f);
    // The sword comes before the shield and has already had its OnDestroy when it is moved out. It
    // cannot simply go on, so the same component begins again with Awake, OnEnable and Start.
    shield.onDestroy = [&] { sword.transform().SetParent(nullptr); };
    calls.clear();
    DestroyImmediate(actor);
    world.Frame(0.01f);
    EXPECT_THAT(calls, ElementsAre("sword.disable", "shield.disable", "sword.destroy", "shield.destroy", "sword.awake",
                                   "sword.enable", "sword.start", "sword.update", "sword.late"));
}

TEST_F(ComponentTest, ReparentedChildMayReparentSiblingsInItsNewAwake) {
    SceneObject& actor = SceneObject::Create("actor");
    Recorder& belt = Add(SceneObject::Create("belt", &actor.transform()), "belt");
    Recorder& sword = Add(SceneObject::Create("sword", &actor.transform()), "sword");
    Recorder& shield = Add(SceneObject::Create("shield", &actor.transform()), "shield");
    const Ref<SceneObject> old = &actor;
    // Start runs a second time after the sword has begun anew. By then the actor is gone, so the
    // reference has to be checked first.
    sword.onStart = [&] {
        if (old) DestroyImmediate(*old);
    };
    shield.onDestroy = [&] { sword.transform().SetParent(nullptr); };
    // Set after the first Awake, so it runs only in the second one. It moves the belt out while
    // the saved children are being awakened, and the belt has to be awakened as well.
    sword.onAwake = [&] { belt.transform().SetParent(nullptr); };
    calls.clear();
    world.Frame(0.01f);
    // The new starts follow the new order of awakening, sword before belt, but the late updates
    // follow the order of adding, belt before sword. Neither gets an update in this frame.
    EXPECT_THAT(calls,
                ElementsAre("belt.start", "sword.start", "belt.disable", "sword.disable", "shield.disable",
                            "belt.destroy", "sword.destroy", "shield.destroy", "sword.awake", "sword.enable",
                            "belt.awake", "belt.enable", "sword.start", "belt.start", "belt.late", "sword.late"));
}

TEST_F(ComponentTest, ChildDestroyedByItselfIsNotSavedByReparenting) {
    SceneObject& room = SceneObject::Create("room");
    Recorder& curtain = Add(room, "curtain");
    Recorder& lamp = Add(SceneObject::Create("lamp", &room.transform()), "lamp");
    // The lamp component is already being destroyed when it has the whole room destroyed from its
    // OnDisable.
    lamp.onDisable = [&] { DestroyImmediate(room); };
    // Moving the lamp's object out saves the object, but not the component, whose own destruction
    // was asked for directly. Hence "lamp.destroy" still comes, and no new Awake.
    curtain.onDestroy = [&] { lamp.transform().SetParent(nullptr); };
    calls.clear();
    DestroyImmediate(lamp);
    EXPECT_THAT(calls, ElementsAre("lamp.disable", "curtain.disable", "curtain.destroy", "lamp.destroy"));
}

TEST_F(ComponentTest, ComponentEnabledDuringItsDestructionStaysDisabled) {
    SceneObject& object = SceneObject::Create("lamp");
    Recorder& lamp = object.AddComponent<Recorder>();
    Claim<bool> dark;
    ClaimSwitch(dark, lamp, false);
    // Ending the claim would switch the lamp on in the middle of its destruction. The list holds
    // no "enable", and no "disable" either, because the claim had already disabled it.
    lamp.onDestroy = [&] { dark.End(); };
    calls.clear();
    DestroyImmediate(lamp);
    EXPECT_THAT(calls, ElementsAre("destroy"));

    Recorder &second = Add(object, "lamp"), &curtain = Add(object, "curtain");
    ClaimSwitch(dark, second, false);
    curtain.onDestroy = [&] { dark.End(); };
    calls.clear();
    DestroyImmediate(object);
    EXPECT_THAT(calls, ElementsAre("curtain.disable", "lamp.destroy", "curtain.destroy"))
        << "also if another component's OnDestroy enables it";
}

TEST_F(ComponentTest, ObjectReparentedByAnEndingSequenceSurvives) {
    SceneObject& pool = SceneObject::Create("pool");
    Recorder& actor = SceneObject::Create("actor").AddComponent<Recorder>();
    Ref<Recorder> sword = &SceneObject::Create("sword", &actor.transform()).AddComponent<Recorder>();
    // A shared pointer to null still runs its deleter. That happens when the actor's destruction
    // ends the sequence, so the sword is moved to the pool while its old parent is being
    // destroyed.
    actor.StartSequence(
        actor.Hold(std::shared_ptr<void>(nullptr, [&](void*) { sword->transform().SetParent(&pool.transform()); })));
    world.Frame(0.01f);
    DestroyImmediate(actor.sceneObject());
    world.Frame(0.01f);
    ASSERT_EQ(pool.transform().childCount(), 1);
    EXPECT_EQ(pool.transform().Child(0).name(), "sword");
    EXPECT_TRUE(sword);
}

TEST_F(ComponentTest, DestroyedObjectRefusesComponentsChildrenAndParents) {
    SceneObject& object = SceneObject::Create("dead");
    SceneObject& other = SceneObject::Create("other");
    DestroyImmediate(object);
    // The reference to the destroyed object can still be used here; each call answers with an
    // exception.
    EXPECT_THROW(object.AddComponent<Recorder>(), MissingObject);
    EXPECT_THROW(SceneObject::Create("child", &object.transform()), MissingObject);
    EXPECT_THROW(other.transform().SetParent(&object.transform()), MissingObject);
    EXPECT_THROW(object.transform().SetParent(&other.transform()), MissingObject);
    world.Frame(0.01f);
    // Only "other" remains: the refused child was not left behind as an object without a parent.
    EXPECT_EQ(world.objectCount(), 1u);
}

}  // namespace
}  // namespace engine
