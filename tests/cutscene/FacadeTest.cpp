// How scripts control cut-scenes, and the variables through which clips pass objects to each other.
#include "client/cutscene/tracks/calls/ComponentCallClips.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/text/Text.h"
#include "tests/cutscene/CutsceneWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Checks how scripts and C++ code steer cut-scenes through TimelineManager, how variables feed
// track bindings, and how clips call scripts, buttons and component operations. Tests usually load
// JSON tracks into the shared world, run frames, and compare the recorded calls and complaints
// with exact lists. Taking a list also empties it, so each comparison covers what happened since
// the last one. The two references point into the stage of the world, which must be declared
// before them, and they dangle once a test destroys that stage.
struct FacadeTest : testing::Test {
    CutsceneWorld world;
    Director& director = *world.director;
    TimelineVariables& variables = *world.variables;
};

// Two tracks share the name "Boss" so that the test can tell operations on the first match from
// operations on all matches.
TEST_F(FacadeTest, ScriptsControlCutScenesByTagAndPath) {
    world.Load(R"({"CutSceneTrack": {"name": "Boss"}}, {"CutSceneTrack": {"name": "Boss"}})", 5);
    world.scripts.Run(R"(
        durations = {TimelineManager.GetDuration("Stage"), TimelineManager.GetDuration("nobody"),
                     TimelineManager.GetDurationWithPath("Stage"), TimelineManager.GetDurationWithPath("/nobody")}
        TimelineManager.StartWithTag("Stage")
        TimelineManager.StartWithTag("nobody")
        TimelineManager.SetTime("Stage", 2)
        TimelineManager.SetTrackMuted("Stage", "Boss", true))");
    const ScriptTable durations = world.scripts.Table("durations");
    EXPECT_EQ(durations.Get<double>(1), 5);
    // A missing cut-scene yields -1, which keeps it apart from an existing one of length 0.
    EXPECT_EQ(durations.Get<double>(2), -1);
    EXPECT_EQ(durations.Get<double>(3), 5);
    EXPECT_EQ(durations.Get<double>(4), -1);
    // Three calls above miss their target, two by tag and one by path, but exactly one complaint
    // may result.
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(testing::HasSubstr("\"nobody\"")));
    EXPECT_TRUE(director.isPlaying());
    // No frame has run since SetTime, so the time is still exactly 2.
    EXPECT_EQ(director.time(), 2);
    EXPECT_TRUE(director.asset()->tracks[0]->muted);
    EXPECT_FALSE(director.asset()->tracks[1]->muted) << "only the first track of that name must be muted";
    world.scripts.Run(R"(TimelineManager.PauseWithPath("Stage"))");
    EXPECT_FALSE(director.isPlaying());
    // A paused cut-scene has not ended; further down, Stop returns the time to 0 and does count as
    // the end.
    EXPECT_FALSE(TimelineManager::HasEnded("Stage"));
    world.scripts.Run(R"(TimelineManager.ResumeWithPath("Stage") TimelineManager.Stop("Stage"))");
    EXPECT_EQ(director.time(), 0);
    EXPECT_TRUE(TimelineManager::HasEnded("Stage"));

    // Unlike SetTrackMuted, which stops at the first track of that name, this binds both.
    TimelineManager::SetGenericBinding("Stage", "Boss", world.hero.get());
    for (const auto& track : director.asset()->tracks) EXPECT_EQ(director.GetBinding(*track), world.hero.get());
}

// Several behaviours may share a tag. The newest one answers, and when it is destroyed control
// falls back to one that is still registered.
TEST_F(FacadeTest, LatestCutSceneWithATagIsControlled) {
    SceneObject& other = SceneObject::Create("Other");
    other.AddComponent<Director>();
    // This object is not called "Stage", so it needs the tag set explicitly to compete for it.
    other.AddComponent<TimelineBehaviour>([](TimelineBehaviour& made) { made.tag = "Stage"; });
    world.Load("", 5);
    // The stage's own cut-scene lasts 5 s, but "Other" registered later and has no asset, so 0 is
    // the answer.
    EXPECT_EQ(TimelineManager::GetDuration("Stage"), 0);
    SceneObject& again = SceneObject::Create("Stage");
    again.AddComponent<Director>().SetAsset(director.asset());
    again.AddComponent<TimelineBehaviour>();
    // From here on the fixture's director reference must not be used.
    DestroyImmediate(director.sceneObject());
    EXPECT_EQ(TimelineManager::GetDuration("Stage"), 5) << "destroying one must not unregister the other";
    DestroyImmediate(again);
    // Only "Other" is left under the tag, so its 0 shows again. Once it is gone too, the result is
    // -1.
    EXPECT_EQ(TimelineManager::GetDuration("Stage"), 0);
    DestroyImmediate(other);
    EXPECT_EQ(TimelineManager::GetDuration("Stage"), -1);
}

TEST_F(FacadeTest, ScriptsSetTextsAndVisibilityOfChildren) {
    SceneObject& line = SceneObject::Create("line");
    Text& text = line.AddComponent<Text>();
    director.GetComponent<TimelineBehaviour>()->childs = {&line, &SceneObject::Create("empty")};
    // Only index 0 has a Text. Index 1 is a child without one, and -1 and 2 lie outside the list
    // of two; all of them must be tolerated.
    for (int index : {-1, 0, 1, 2}) {
        TimelineManager::SetChildText("Stage", index, "hello");
        TimelineManager::SetChildActive("Stage", index, false);
    }
    EXPECT_EQ(text.text(), "hello");
    EXPECT_FALSE(line.activeSelf());
}

// Covers storing values, telling listeners, and tracks whose binding is looked up in a variable by
// name.
TEST_F(FacadeTest, VariablesNotifyListenersAndBindTracks) {
    std::vector<std::string> heard;
    variables.SetAction("boss", [&](const Variant& value) { heard.push_back(value.ToText()); });
    variables.Set("boss", 1);
    variables.Set("boss", nullptr);
    variables.Set("", 3);
    EXPECT_THAT(heard, ElementsAre("1", ""));
    // Starts as a real creature, so finding null afterwards proves that TryGet wrote the stored
    // null into it.
    Creature* boss = world.hero.get();
    EXPECT_TRUE(variables.TryGet("boss", boss)) << "a stored null counts as a value";
    EXPECT_EQ(boss, nullptr);
    EXPECT_FALSE(variables.TryGet("other", boss));
    variables.Set("boss", "a text");
    // Asking for the wrong type throws instead of returning null, so the mistake can't pass for an
    // unset variable.
    EXPECT_THROW(variables.Get<Creature>("boss"), WrongType);
    EXPECT_THROW(variables.Get(""), BadArgument);

    world.Load(R"({"CutSceneTrack": {"name": "Boss", "bindingVariable": "wolf"}})", 5);
    director.Play();
    const CutSceneTrack& track = *director.asset()->tracks[0];
    // The variable "wolf" has no value yet, so the track plays unbound.
    EXPECT_EQ(director.GetBinding(track), nullptr);
    Creature& wolf = world.Spawn(TYPE_MONSTER, {30, 0, 30});
    variables.Set("wolf", &wolf);
    // Setting the variable binds the track at once: no frame runs between Set and this check.
    EXPECT_EQ(director.GetBinding(track), &wolf);
    Component* found = nullptr;
    EXPECT_TRUE(TimelineUtility::TryGetTimelineComponentVariable(&director, "wolf", found));

    // The creature returns to the pool, and another creature reuses its object.
    const Ref<Creature> body = &wolf;
    world.Remove(wolf);
    world.Frame(0.05f);
    Creature& next = world.Spawn(TYPE_MONSTER, {30, 0, 30});
    // If the pool handed out a different object, the two checks below would prove nothing about
    // reuse.
    ASSERT_EQ(&next, body.get());
    // The address is the same, but the wolf that was stored is gone. Neither the binding nor the
    // variable may pass on the creature that now lives in its object.
    EXPECT_EQ(director.GetBinding(track), nullptr);
    EXPECT_EQ(variables.Get<Creature>("wolf"), nullptr);
}

// ---- calls to scripts and components

TEST_F(FacadeTest, ArgumentsAreConvertedForScripts) {
    // The clips below name "who" as their target, and the director resolves that name to the
    // hero's transform. Cases of type 1 look up their argument from there.
    world.director->SetReferenceValue("who", &world.hero->transform());
    // Plays a clip with a single argument and returns the recorded call, or "dropped" if the clip
    // made none.
    auto call = [&](int type, const std::string& value) {
        world.Play(Clip("LuaCommonTrack", "InvokeLuaMethodClip",
                        Template(fmt::format(R"("target": {{"name": "who"}}, "tableName": "T", "functionName": "f",
                            "args": [{{"type": {}, "value": "{}"}}])",
                                             type, value))));
        const auto calls = world.TakeCalls();
        return calls.empty() ? "dropped" : calls[0];
    };
    // Each case holds the type code, the text in the clip and what Lua must receive. Type 3
    // ignores case and outer spaces, so " True " gives true. Type 4 turns exactly one character
    // into its code, "A" into 65, and refuses two. Numbers outside a type's range are refused as
    // well: type 5 takes -128 but not 128. The last three cases have codes with no conversion; the
    // call is still made, with nil.
    const std::vector<std::tuple<int, const char*, const char*>> cases{{1, "", "object"},
                                                                       {1, "Creature", "object"},
                                                                       {1, "Nobody", "nil"},
                                                                       {3, " True ", "true"},
                                                                       {3, "yes", "dropped"},
                                                                       {4, "A", "65"},
                                                                       {4, "龙", "40857"},
                                                                       {4, "AB", "dropped"},
                                                                       {5, "-128", "-128"},
                                                                       {5, "128", "dropped"},
                                                                       {6, "255", "255"},
                                                                       {7, "-32769", "dropped"},
                                                                       {8, "65535", "65535"},
                                                                       {9, "12", "12"},
                                                                       {9, "1.5", "dropped"},
                                                                       {10, "-1", "dropped"},
                                                                       {11, "-9000000000", "-9000000000"},
                                                                       {12, "9000000000", "9000000000"},
                                                                       {13, "0.5", "0.5"},
                                                                       {14, "0.25", "0.25"},
                                                                       {18, "12", "\"12\""},
                                                                       {15, "12", "nil"},
                                                                       {0, "12", "nil"},
                                                                       {200, "", "nil"}};
    for (const auto& [type, value, expected] : cases) {
        // Puts the expected argument in the recorder's format, so 65 becomes "T.f 65".
        const std::string wanted = std::string(expected) == "dropped" ? expected : "T.f " + std::string(expected);
        EXPECT_EQ(call(type, value), wanted) << type << " " << value;
        // One bad argument cancels the whole call and leaves one complaint, which is taken here so
        // that it can't spill into the next case.
        if (wanted == "dropped") EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("is no argument of type")));
        // Arguments pushed for a call must be off the Lua stack again, also when the conversion
        // failed and the call was dropped.
        EXPECT_EQ(world.scripts.stackTop(), 0);
    }
}

TEST_F(FacadeTest, ClassesAndOperationsAreFoundByName) {
    // Stands for a type outside the assembly of CutSceneTrack, whose list of names must not
    // contain it.
    const Type& type = TypeOf<Transform>();
    EXPECT_TRUE(ReflectionUtility::CreateInstance("InvokeLuaActionClip"));
    EXPECT_FALSE(ReflectionUtility::CreateInstance("Nobody"));
    EXPECT_THAT(ReflectionUtility::GetAssemblyAllTypeName(&TypeOf<CutSceneTrack>(), {}),
                testing::AllOf(testing::Contains("LuaCommonTrack"), testing::Not(testing::Contains(type.fullName))));
    // An unknown assembly name gives an empty list and no error.
    EXPECT_THAT(ReflectionUtility::GetAssemblyAllTypeName(nullptr, {"nowhere"}), IsEmpty());
    // Name and parameter types together pick the operation, as overloads may share a name.
    const Operation* mute = ReflectionUtility::GetValidMethodInfo(TypeOf<TimelineBehaviour>(), "SetChildActive",
                                                                  {&TypeOf<int>(), &TypeOf<bool>()});
    ASSERT_TRUE(mute);
    SceneObject& line = SceneObject::Create("line");
    auto& behaviour = *director.GetComponent<TimelineBehaviour>();
    behaviour.childs = {&line};
    // The operation takes two parameters, so a single text is refused. With two, the texts are
    // converted to 0 and false, which hides the first child.
    EXPECT_FALSE(ReflectionUtility::InvokeMethod(behaviour, mute, {"0"}));
    EXPECT_TRUE(ReflectionUtility::InvokeMethod(behaviour, mute, {"0", "false"}));
    EXPECT_FALSE(line.activeSelf());
}

TEST_F(FacadeTest, ClipsCallScriptsOnceOrEachFrameAndEvenIfSkippedOnDemand) {
    // The text in "how" is put in front of the fixed members, so it must end with a comma. The
    // clip lasts from 1 to 2 s.
    auto clip = [](const std::string& how) {
        return Clip("MessageTrack", "MessageClip",
                    Template(how + R"("isSendSelf": true, "tableName": "T", "functionName": "f")"), 1, 1);
    };
    world.Play(clip(""), 9);
    // These frames end at 0.5, 1, 1.5, 2 and 2.5 s. Two of them fall inside the clip, but it calls
    // just once.
    world.Frames(5, 0.5f);
    EXPECT_THAT(world.TakeCalls(), ElementsAre("T:f"));
    world.Play(clip(R"("isExecuteOnEveryFrame": true, )"), 9);
    // The same clip now calls on each frame it is active: at 1 and at 1.5 s, not at 0.5.
    world.Frames(3, 0.5f);
    EXPECT_THAT(world.TakeCalls(), ElementsAre("T:f", "T:f"));
    for (bool must : {true, false}) {
        world.Play(clip(must ? R"("isMustExecute": true, )" : ""), 9);
        // Jumps from 0 over the whole clip, so it is never active in a frame. Stopping before the
        // count includes a call made on stop and shows that none is made twice.
        director.SetTime(5);
        world.Frame(0.1f);
        director.Stop();
        EXPECT_EQ(world.TakeCalls().size(), must ? 1u : 0u)
            << "only a clip that must execute may call when it was skipped";
    }
    // The called script may stop the cut-scene.
    world.scripts.Run(R"(function onCall() TimelineManager.Stop("Stage") end)");
    world.Play(clip(R"("isMustExecute": true, )"), 9);
    world.Frame(1.5f);
    EXPECT_FALSE(director.isPlaying());
    EXPECT_THAT(world.TakeCalls(), ElementsAre("T:f"));
    // With no action installed, a clip that calls a script must still play through. There is
    // nothing to compare; getting past the last frame is the test.
    TimelineManager::SetInvokeLuaMethodAction({});
    world.Play(clip(""), 9);
    world.Frame(1.5f);
}

TEST_F(FacadeTest, ScriptsCanSetAClipsAction) {
    world.Load(Clip("LuaCommonTrack", "InvokeLuaActionClip", Template(R"("arg": "door")")));
    // The action has to be set between Load and Replay, because the clip starts at 0 and acts in
    // the first frame. The function writes to the recorder's table directly, so the text arrives
    // without quotes.
    world.scripts.Run(
        R"(TimelineManager.SetClipAction("Stage", "LuaCommonTrack", "", function(arg) calls[1] = arg end))");
    world.Replay();
    EXPECT_THAT(world.TakeCalls(), ElementsAre("door"));
}

TEST_F(FacadeTest, ButtonsCallScriptsAndSwitchObjects) {
    SceneObject &panel = SceneObject::Create("panel"), &lamp = SceneObject::Create("lamp");
    // The clips are given the panel, not the button, so they have to find the button among its
    // children.
    Button& button = SceneObject::Create("button", &panel.transform()).AddComponent<Button>();
    director.SetReferenceValue("panel", &panel);
    director.SetReferenceValue("lamp", &lamp);
    const std::string buy = R"("buttonGameObject": {"name": "panel"}, "tableName": "Shop", "functionName": "Buy")";
    world.Load(Clip("UICommonTrack", "ListenerButtonAndInvokeLuaClip", Template(buy)));
    // Each play could add another listener. The tap comes after the last Stop, so the listener
    // must also outlive the play.
    for (int play = 0; play < 2; ++play) {
        world.Replay();
        director.Stop();
    }
    button.onClick.Fire();
    EXPECT_THAT(world.TakeCalls(), ElementsAre("Shop.Buy")) << "after playing twice, one tap must still call once";
    // Removes the first clip's listener, or its calls would be counted along with those of the
    // next clip.
    button.onClick.Clear();

    world.Play(Clip("UICommonTrack", "ListenerButtonAndInvokeLuaClip", Template(buy + R"(, "isExecutedOnce": true)")));
    // The listener must keep working after the director has let go of the cut-scene. Of the two
    // taps, only the first may call, as isExecutedOnce is set.
    director.SetAsset(nullptr);
    button.onClick.Fire();
    button.onClick.Fire();
    EXPECT_THAT(world.TakeCalls(), ElementsAre("Shop.Buy"));

    world.Play(Clip("UICommonTrack", "ListenerButtonAndSetGoStateClip",
                    Template(R"("buttonGameObject": {"name": "panel"}, "inactiveGameObject": {"name": "lamp"})")));
    button.onClick.Fire();
    EXPECT_FALSE(lamp.activeSelf());
}

// A component with overloads and typed parameters that notes which operation ran and with what
// values.
struct Gate : Component {
    std::vector<std::string> heard;
    void Open() { heard.push_back("open"); }
    void Open(int degrees) { heard.push_back(fmt::format("open {}", degrees)); }
    void Say(const std::string& text, bool loud) { heard.push_back(text + (loud ? "!" : "")); }
    // Open is overloaded, so each version is listed with its signature; the bare name would be
    // ambiguous.
    BOOST_DESCRIBE_CLASS(Gate, (Component), ((void())Open, (void(int))Open, Say), (), ())
};

TEST_F(FacadeTest, ComponentOperationsAreCalledByName) {
    // Registered as "Test.Gate", while the clips below ask for plain "Gate".
    Register<Gate>("Test.Gate");
    SceneObject& wall = SceneObject::Create("wall");
    Gate& gate = SceneObject::Create("gate", &wall.transform()).AddComponent<Gate>();
    auto call = [&](const std::string& method, const std::string& parameters) {
        world.Load(Clip("ReflectionComponentTrack", "ReflectionComponentClip",
                        Template(fmt::format(R"("componentName": "Gate", "methodName": "{}", "parameters": [{}])",
                                             method, parameters))));
        // The binding goes to tracks of the loaded asset, so it is repeated after each Load and
        // before the clip acts. The wall has no Gate itself; it is found on the child.
        world.Bind("ReflectionComponentTrack", &wall);
        world.Replay();
        // Hands out what was heard and empties the list, so each call starts from nothing.
        return std::exchange(gate.heard, {});
    };
    EXPECT_THAT(call("Open", ""), ElementsAre("open"));
    // The number of parameters selects the overload: none runs Open(), one runs Open(int) with the
    // text converted to 90.
    EXPECT_THAT(call("Open", R"("90")"), ElementsAre("open 90"));
    EXPECT_THAT(call("Open", R"("")"), IsEmpty());
    EXPECT_THAT(call("Say", R"("", "true")"), ElementsAre("!"));
    EXPECT_THAT(call("Say", R"("hm")"), IsEmpty());
    EXPECT_THAT(call("Open", R"("wide")"), IsEmpty());
    // Say was given one text instead of two, and "wide" is no int. Both calls are skipped with a
    // complaint, in this order.
    EXPECT_THAT(world.TakeComplaints(),
                ElementsAre("a cut-scene can't call Test.Gate.Say with 1 texts", "无法转换类型 值:wide,目标类型:int"));

    world.Load(Clip("KilnEventTrack", "KilnEventClip", Template(R"("eventIndex": 1)")));
    // The first play creates the receiver, before the test has filled in its events.
    world.Replay();
    auto* receiver = director.GetComponent<KilnEventReceiver>();
    ASSERT_NE(receiver, nullptr) << "the receiver must be created and bound";
    // The clip fires index 1, so the list needs at least two entries.
    receiver->events.resize(2);
    receiver->events[1].calls = {{&gate, "Open", {}}};
    // Stops first so that the replay starts over at 0 and meets the clip again, this time with an
    // event to fire.
    director.Stop();
    world.Replay();
    EXPECT_THAT(gate.heard, ElementsAre("open"));
}

}  // namespace
}  // namespace client
