// Clips that control the time of their cut-scene.
#include "client/cutscene/tracks/calls/TimeMachine.h"
#include "client/cutscene/tracks/calls/TriggerBaceBehaviour.h"
#include "tests/cutscene/CutsceneWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// Checks clips that move, pause or stop the cut-scene they belong to, and triggers that fire when
// the time passes a point. Tests play a short JSON scene, advance it by chosen frame lengths and
// read the director's time or a counter. A jump clip acts only if its condition holds. Conditions
// are set per director and outlast a stop, so a shared asset can behave differently for each
// director.
struct FlowTest : testing::Test {
    CutsceneWorld world;
    Director& director = *world.director;
};

// Returns a track with a clip that jumps at 1 s, and markers at 6 and 7 s.
std::string Jump(const std::string& action, const std::string& condition = "Always") {
    // The action is passed as bare JSON members. Both markers have the same label, to show which
    // one is chosen, and jumpToTime is present in each case, so 4 means the time was used and 6
    // the first marker.
    return fmt::format(R"({{"TimeMachineTrack": {{"name": "Jumps", "clips": [
        {{"start": 6, "duration": 0.3, "asset": {{"TimeMachineClip": {{"action": "Marker", "markerLabel": "fight"}}}}}},
        {{"start": 7, "duration": 0.3, "asset": {{"TimeMachineClip": {{"action": "Marker", "markerLabel": "fight"}}}}}},
        {{"start": 1, "duration": 0.5, "displayName": "jump", "asset": {{"TimeMachineClip": {{{}, "jumpToTime": 4,
            "template": {{"conditionCompareAction": "{}"}}}}}}}}]}}}})",
                       action, condition);
}

TEST_F(FlowTest, JumpAndPauseClipsControlTheTime) {
    // The frame ends at 1.25 s, inside the jump clip from 1 to 1.5 s. A result of 1.25 therefore
    // means that no jump happened; the value is exact in binary, so it can be compared directly.
    auto timeAfter = [&](const std::string& action, const std::string& condition) {
        world.Play(Jump(action, condition), 9);
        world.Frame(1.25f);
        return director.time();
    };
    EXPECT_EQ(timeAfter(R"("action": "JumpToTime")", "Always"), 4);
    EXPECT_EQ(timeAfter(R"("action": "JumpToMarker", "jumpToMark": "fight")", "Always"), 6);
    EXPECT_EQ(timeAfter(R"("action": "Marker")", "Always"), 1.25);
    // No marker is called "rest", so the clip complains and falls back to jumpToTime.
    EXPECT_EQ(timeAfter(R"("action": "JumpToMarker", "jumpToMark": "rest")", "Always"), 4);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("没有找到要跳转的标志:rest"));
    // No condition value has been set for this director, so none of these comparisons may let the
    // jump through.
    for (const char* never : {"Never", "Greater", "GEqual", "Equal", "NotEqual", "Less", "LEqual"})
        EXPECT_EQ(timeAfter(R"("action": "JumpToTime")", never), 1.25) << never;
    timeAfter(R"("action": "Pause")", "Always");
    EXPECT_FALSE(director.isPlaying());

    // Hold keeps the time at the end, where the full duration of 9 can be read.
    director.endMode = DirectorEnd::Hold;
    EXPECT_EQ(timeAfter(R"("action": "JumpToEnd")", "Always"), 9);
}

TEST_F(FlowTest, ClipConditionsSetByCodeApplyToLaterPlaysToo) {
    world.Play(Jump(R"("action": "JumpToTime")", "Equal"), 9);
    // Looks clips up by track name and display name; the markers have no display name "jump" and
    // are left alone.
    for (auto* clip : TimelineUtility::GetClipsOnTrack<ConditionBaseClip>(&director, "Jumps", "jump"))
        clip->SetConditionClipValue(director, true);
    world.Frame(1.25f);
    EXPECT_EQ(director.time(), 4);
    // Replays the same asset without loading it again, and the condition is not set a second time.
    director.Stop();
    world.Replay();
    world.Frame(1.25f);
    EXPECT_EQ(director.time(), 4) << "the condition must be kept for later plays";
}

TEST_F(FlowTest, EachDirectorHasItsOwnConditions) {
    world.Load(Jump(R"("action": "JumpToTime")", "Equal"), 9);
    Director& other = SceneObject::Create("other").AddComponent<Director>([](auto& made) { made.playOnAwake = false; });
    // Both directors play the same asset object, so a condition stored in the clip alone would
    // affect both.
    other.SetAsset(director.asset());
    for (int plays = 0; plays < 2; ++plays) {
        director.Play();
        other.Play();
        world.Frame(0);
        // Set only in the first round and only for one director. The second round shows that the
        // value lasts and still doesn't reach the other.
        if (plays == 0)
            for (auto* clip : TimelineUtility::GetClipsOnTrack<ConditionBaseClip>(&director, "Jumps", "jump"))
                clip->SetConditionClipValue(director, true);
        // One frame advances both directors: the first jumps to 4, the other stays at 1.25.
        world.Frame(1.25f);
        EXPECT_EQ(director.time(), 4);
        EXPECT_EQ(other.time(), 1.25);
        director.Stop();
        other.Stop();
    }
}

TEST_F(FlowTest, ClipsPauseAndStopTheDirector) {
    // The clip names no target and the track has no binding, so it acts on the director that plays
    // it.
    world.Play(Clip("PlayableDirectorTrack", "PauseResumePlayableDirectorClip", Template(R"("pause": true)"), 1), 9);
    world.Frame(1.5f);
    EXPECT_FALSE(director.isPlaying());
    world.Play(Clip("PlayableDirectorTrack", "PlayStopPlayableDirectorClip", Template(R"("play": false)"), 1), 9);
    world.Frame(1.5f);
    EXPECT_EQ(director.time(), 0);
}

// Counts how often the trigger fires. The counter is static because the cut-scene creates the
// instances from JSON and the test holds none of them. OnTrigger sets isTriggered itself, to
// record that it has fired.
struct Bell : TriggerBaceBehaviour {
    static inline int rung = 0;
    bool remembers = true;
    void OnTrigger(ClipNode&) override {
        ++rung;
        isTriggered = remembers;
    }
    BOOST_DESCRIBE_CLASS(Bell, (TriggerBaceBehaviour), (remembers), (), ())
};

TEST_F(FlowTest, TriggersFireWhenTheirTimeIsPassed) {
    // The JSON below names the clip by this registered name.
    Register<ClipOf<Bell>>("BellClip");
    // Each case: the durations of its frames, and how often a trigger at 1 s of a 2 s clip must fire.
    const std::vector<std::tuple<const char*, std::vector<float>, int>> cases{
        {"a normal frame", {0.9f, 0.2f}, 1},
        {"the very moment, once", {1, 0.5f, 0.4f}, 1},
        {"over the end", {0.5f, 9}, 1},
        {"not yet", {0.9f}, 0}};
    for (const auto& [what, frames, times] : cases) {
        Bell::rung = 0;
        world.Play(Clip("CutSceneTrack", "BellClip", Template(R"("triggerTime": 1)"), 0, 2), 3);
        for (float seconds : frames) world.Frame(seconds);
        EXPECT_EQ(Bell::rung, times) << what;
    }
    director.endMode = DirectorEnd::Loop;
    for (bool once : {false, true}) {
        Bell::rung = 0;
        world.Play(Clip("CutSceneTrack", "BellClip",
                        Template(fmt::format(R"("triggerTime": 0.1, "isTriggerOnce": {})", once)), 0, 2),
                   2);
        // Sixteen frames of 0.25 s make 4 s, two rounds of the 2 s scene. The trigger at 0.1 s is
        // passed once per round, giving 2, or 1 if it may fire only once.
        world.Frames(16, 0.25f);
        EXPECT_EQ(Bell::rung, once ? 1 : 2);
    }
}

}  // namespace
}  // namespace client
