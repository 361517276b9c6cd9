// The order and number of calls that a cut-scene makes, and what may happen inside them.
#include "engine/sequencer/Director.h"

#include "tests/engine/core/TestWorld.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

std::vector<std::string> calls;
std::function<void(const std::string&, Director&)> inside;  // runs inside each recorded call

void Note(const std::string& call, Director* director) {
    calls.push_back(call);
    if (inside && director) inside(call, *director);
}

struct Teller : ClipBehaviour {
    std::string who;
    bool weights = false;  // records the weight and time of each frame instead of the order of calls
    void Tell(const char* what, ClipNode& node) { Note(who + " " + what, node.director.get()); }

    void OnCreate(ClipNode& node, const CutSceneFrame&, Object*) override { Tell("made", node); }
    void OnGraphStart(ClipNode& node, const CutSceneFrame&, Object*) override { Tell("start", node); }
    void OnEnter(ClipNode& node, const CutSceneFrame&, Object*) override { Tell("enter", node); }
    void BeforeFrame(ClipNode& node, const CutSceneFrame&, Object*) override {
        if (!weights) Tell("before", node);
    }
    void EachFrame(ClipNode& node, const CutSceneFrame& frame, Object*) override {
        if (weights)
            Note(fmt::format("{} {:.2f} at {:.2f}{}{}", who, frame.weight, node.time, node.held ? " held" : "",
                             node.done ? " done" : ""),
                 node.director.get());
        else
            Tell("frame", node);
    }
    void OnLeave(ClipNode& node, const CutSceneFrame&, Object*) override { Tell("leave", node); }
    void OnGraphStop(ClipNode& node, const CutSceneFrame&, Object*) override { Tell("stop", node); }
    void OnDestroy(ClipNode& node, const CutSceneFrame&, Object*) override { Tell("end", node); }
    BOOST_DESCRIBE_CLASS(Teller, (ClipBehaviour), (who, weights), (), ())
};
struct TellerClip : ClipOf<Teller> {
    BOOST_DESCRIBE_CLASS(TellerClip, (ClipOf<Teller>), (), (), ())
};
struct TellerTrack : CutSceneTrack {
    std::shared_ptr<ClipBehaviour> CreateTrackMixer(CutSceneGraph&, SceneObject&, int inputCount) override {
        auto mixer = std::make_shared<Teller>();
        mixer->who = fmt::format("mixer of {}", inputCount);
        return mixer;
    }
    BOOST_DESCRIBE_CLASS(TellerTrack, (CutSceneTrack), (), (), ())
};

struct DirectorTest : testing::Test {
    TestWorld world;
    Strong<CutScene> scene = MakeAsset<CutScene>();
    Director* director = nullptr;

    DirectorTest() {
        calls.clear();
        inside = nullptr;
        Director::Install(world);
        director =
            &SceneObject::Create("stage").AddComponent<Director>([&](Director& made) { made.playOnAwake = false; });
        director->SetAsset(scene);
    }
    CutSceneTrack& Add(Strong<CutSceneTrack> track, const std::string& name = "track") {
        track->SetName(name);
        scene->tracks.push_back(track);
        return *track;
    }
    static CutSceneClip& Add(CutSceneTrack& track, const std::string& who, double start, double duration,
                             bool weights = false) {
        Strong<TellerClip> clip = MakeAsset<TellerClip>();
        clip->template_.who = who;
        clip->template_.weights = weights;
        return track.clips.emplace_back(
            CutSceneClip{.displayName = who, .start = start, .duration = duration, .asset = clip});
    }
    std::vector<std::string> Take() { return std::exchange(calls, {}); }
    std::vector<std::string> Frame(float seconds) {
        world.Frame(seconds);
        return Take();
    }
};

TEST_F(DirectorTest, ClipCallbacksComeInOrder) {
    CutSceneTrack& track = Add(MakeAsset<TellerTrack>());
    Add(track, "a", 0, 1);
    Add(track, "b", 1, 1);
    Add(track, "blink", 1.2, 0.1);
    scene->duration = 2;
    director->Play();
    EXPECT_THAT(Take(), ElementsAre("mixer of 3 made", "a made", "b made", "blink made", "mixer of 3 start", "a start",
                                    "b start", "blink start"));
    EXPECT_THAT(Frame(0.5f), ElementsAre("a enter", "a before", "a frame", "mixer of 3 before", "mixer of 3 frame"));
    EXPECT_EQ(director->time(), 0) << "the first frame starts at time 0";
    EXPECT_THAT(Frame(1), ElementsAre("b enter", "a frame", "a leave", "b before", "b frame", "mixer of 3 before",
                                      "mixer of 3 frame"));
    director->Pause();
    EXPECT_THAT(Take(), ElementsAre("mixer of 3 stop", "a stop", "b stop", "blink stop"));
    EXPECT_THAT(Frame(5), ElementsAre());
    director->Resume();
    EXPECT_THAT(Take(), ElementsAre("mixer of 3 start", "a start", "b start", "blink start"));
    EXPECT_THAT(Frame(0.5f), ElementsAre("b before", "b frame", "mixer of 3 before", "mixer of 3 frame"))
        << "the clip \"blink\" lay between two frames";
    EXPECT_THAT(Frame(1),
                ElementsAre("b frame", "b leave", "mixer of 3 before", "mixer of 3 frame", "mixer of 3 stop", "a stop",
                            "b stop", "blink stop", "blink end", "b end", "a end", "mixer of 3 end"));
    EXPECT_FALSE(director->isPlaying());
    EXPECT_EQ(director->time(), 0);
    EXPECT_THAT(Frame(1), ElementsAre());
}

TEST_F(DirectorTest, ClipWeightsFollowEasesOverlapsAndHolds) {
    CutSceneTrack& track = Add(MakeAsset<CutSceneTrack>());
    CutSceneClip& a = Add(track, "a", 1, 4, true);
    a.easeIn = 2;
    a.clipIn = 10;
    a.speed = 2;
    Add(track, "b", 4, 2, true).easeOut = 1;
    Add(track, "c", 8, 1, true).holdBefore = true;
    track.clips.back().holdAfter = true;
    scene->duration = 20;
    director->clock = DirectorClock::Manual;
    director->Play();
    Take();
    auto at = [&](double time) {
        director->SetTime(time);
        director->Evaluate();
        std::erase_if(calls,
                      [](const std::string& call) { return call.ends_with("enter") || call.ends_with("leave"); });
        return Take();
    };
    EXPECT_THAT(at(0), ElementsAre());
    EXPECT_THAT(at(1), ElementsAre("a 0.00 at 10.00"));
    EXPECT_THAT(at(2), ElementsAre("a 0.50 at 12.00"));
    EXPECT_THAT(at(3.5), ElementsAre("a 1.00 at 15.00"));
    EXPECT_THAT(at(4.25), ElementsAre("a 0.75 at 16.50", "b 0.25 at 0.25"));
    EXPECT_THAT(at(5.75), ElementsAre("a 0.00 at 18.00 done", "b 0.25 at 1.75"));
    EXPECT_THAT(at(7), ElementsAre("b 0.00 at 2.00 done", "c 1.00 at 0.00 held"));
    EXPECT_THAT(at(8.5), ElementsAre("c 1.00 at 0.50"));
    EXPECT_THAT(at(19), ElementsAre("c 1.00 at 1.00 held done"));
}

TEST_F(DirectorTest, ClipMayRewindItsCutScene) {
    CutSceneTrack& track = Add(MakeAsset<CutSceneTrack>());
    Add(track, "wait", 0, 1, true);
    scene->duration = 1;
    int rounds = 0;
    inside = [&](const std::string& call, Director& mine) {
        if (call.ends_with("done") && ++rounds < 3) mine.SetTime(0.5);
    };
    director->Play();
    Take();
    EXPECT_THAT(Frame(0.4f), ElementsAre("wait enter", "wait 1.00 at 0.00"));
    EXPECT_THAT(Frame(1.5f), ElementsAre("wait 1.00 at 1.00 done")) << "it has not left, nor has the cut-scene ended";
    EXPECT_THAT(Frame(0.25f), ElementsAre("wait 1.00 at 0.75"));
    EXPECT_THAT(Frame(1), ElementsAre("wait 1.00 at 1.00 done"));
    EXPECT_THAT(Frame(1), ElementsAre("wait 1.00 at 1.00 done", "wait leave", "wait stop", "wait end"));
}

TEST_F(DirectorTest, PauseInsideAClipLetsTheFrameFinish) {
    CutSceneTrack& track = Add(MakeAsset<CutSceneTrack>());
    Add(track, "a", 0, 9);
    Add(track, "b", 0, 9);
    inside = [](const std::string& call, Director& mine) {
        if (call == "a enter") mine.Pause();
    };
    director->Play();
    Take();
    EXPECT_THAT(Frame(1),
                ElementsAre("a enter", "b enter", "a before", "a frame", "b before", "b frame", "a stop", "b stop"));
    EXPECT_FALSE(director->isPlaying());
    EXPECT_THAT(Frame(1), ElementsAre());
    director->Play();
    EXPECT_THAT(Take(), ElementsAre("a start", "b start")) << "Play resumes after a pause";
    director->Pause();
    Take();
    director->Stop();
    EXPECT_THAT(Take(), ElementsAre("b end", "a end")) << "the stop callbacks already came with the pause";
}

TEST_F(DirectorTest, CutSceneHoldsOrLoopsAtItsEnd) {
    CutSceneTrack& track = Add(MakeAsset<CutSceneTrack>());
    Add(track, "early", 0, 1, true);
    Add(track, "last", 1.1, 0.9, true);
    scene->duration = 2;
    director->endMode = DirectorEnd::Hold;
    director->Play();
    Frame(0);
    Frame(1.5f);
    for (int i = 0; i < 2; ++i) EXPECT_THAT(Frame(1), ElementsAre("last 1.00 at 0.90 held done"));
    EXPECT_TRUE(director->isPlaying());
    EXPECT_EQ(director->time(), 2);
    director->Play();
    EXPECT_EQ(director->time(), 0) << "Play at the end starts from the beginning";
    EXPECT_THAT(Frame(0), testing::Contains("early enter"));
    director->Stop();
    director->endMode = DirectorEnd::Loop;
    director->Play();
    Frame(0);
    Frame(1.5f);
    EXPECT_THAT(Frame(1), ElementsAre("last 1.00 at 0.90 done", "last leave"));
    EXPECT_EQ(director->time(), 0.5);
    EXPECT_THAT(Frame(0.25f), ElementsAre("early enter", "early 1.00 at 0.75"));
}

TEST_F(DirectorTest, CallbacksMayStopReplayOrDestroyTheDirector) {
    Add(Add(MakeAsset<TellerTrack>()), "a", 0, 10);
    const std::vector<std::string> all{"a made",   "mixer of 1 start", "a start", "a enter",
                                       "a before", "mixer of 1 frame", "a stop",  "a end"};
    const std::vector<std::pair<const char*, std::function<void(Director&)>>> ways{
        {"stop", [](Director& mine) { mine.Stop(); }},
        {"pause", [](Director& mine) { mine.Pause(); }},
        {"play on",
         [](Director& mine) {
             mine.Pause();
             mine.Play();
         }},
        {"replay",
         [](Director& mine) {
             mine.Stop();
             mine.Play();
         }},
        {"deactivate", [](Director& mine) { mine.sceneObject().SetActive(false); }},
        {"destroy", [](Director& mine) { DestroyImmediate(mine.sceneObject()); }},
    };
    for (const std::string& where : all)
        for (const auto& [what, act] : ways) {
            SCOPED_TRACE(where + ", " + what);
            Ref<Director> mine =
                &SceneObject::Create("stage").AddComponent<Director>([&](Director& made) { made.playOnAwake = false; });
            mine->SetAsset(scene);
            inside = [&](const std::string& call, Director& now) {
                if (call != where) return;
                inside = nullptr;
                act(now);
            };
            mine->Play();
            for (int i = 0; i < 3; ++i) world.Frame(0.1f);
            if (mine) DestroyImmediate(mine->sceneObject());
            auto count = [&](const std::string& call) { return std::count(calls.begin(), calls.end(), call); };
            EXPECT_EQ(count("a made"), count("a end")) << "each clip that was created ends once";
            EXPECT_EQ(count("mixer of 1 made"), count("mixer of 1 end"));
            EXPECT_EQ(count("mixer of 1 start"), count("mixer of 1 stop"));
            EXPECT_EQ(count("a start"), count("a stop"));
            EXPECT_FALSE(inside) << "the callback was never called";
            Take();
        }
}

TEST_F(DirectorTest, CallbacksOfADestroyedDirectorCannotRestartIt) {
    Add(Add(MakeAsset<CutSceneTrack>()), "a", 0, 10);
    inside = [](const std::string& call, Director& mine) {
        if (call == "a end") mine.Play();
    };
    director->Play();
    DestroyImmediate(director->sceneObject());
    EXPECT_THAT(Take(), ElementsAre("a made", "a start", "a stop", "a end"));
}

TEST_F(DirectorTest, FailingClipDoesNotStopOtherClips) {
    CutSceneTrack& track = Add(MakeAsset<CutSceneTrack>());
    Add(track, "bad", 0, 1);
    Add(track, "good", 0, 1);
    inside = [](const std::string& call, Director&) {
        if (call == "bad frame") throw Failure("no such door");
    };
    director->Play();
    Take();
    EXPECT_THAT(Frame(0),
                ElementsAre("bad enter", "good enter", "bad before", "bad frame", "good before", "good frame"));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("EachFrame of clip \"bad\" on track \"track\"")));
}

TEST_F(DirectorTest, UnscaledClockIgnoresTheTimeScale) {
    Add(Add(MakeAsset<CutSceneTrack>()), "a", 0, 10, true);
    Time::SetScale(0);
    director->Play();
    world.Frame(1);
    world.Frame(1);
    EXPECT_EQ(director->time(), 0);
    director->clock = DirectorClock::Unscaled;
    world.Frame(1);
    EXPECT_EQ(director->time(), 1);
    Time::SetScale(1);
}

// ---- bindings

struct Shelf : Component, CutSceneVariables {
    std::map<std::string, Variant> values;
    std::vector<std::pair<std::string, Delegate<void(const Variant&)>>> watchers;
    const Variant* FindVariable(const std::string& name) const override {
        auto found = values.find(name);
        return found == values.end() ? nullptr : &found->second;
    }
    void WatchVariable(const std::string& name, Delegate<void(const Variant&)> changed) override {
        watchers.emplace_back(name, std::move(changed));
    }
    void SetVariable(const std::string& name, const Variant& value) override {
        values[name] = value;
        for (auto& [watched, call] : std::vector(watchers))
            if (watched == name) call(value);
    }
    BOOST_DESCRIBE_CLASS(Shelf, (Component), (), (), ())
};

TEST_F(DirectorTest, TracksAreBoundByNameByCodeAndByVariable) {
    Register<Shelf>("Test.Shelf");
    Shelf& shelf = director->sceneObject().AddComponent<Shelf>();
    SceneObject &anna = SceneObject::Create("Anna"), &bert = SceneObject::Create("Bert");
    CutSceneTrack &first = Add(MakeAsset<CutSceneTrack>(), "walk"), &second = Add(MakeAsset<CutSceneTrack>(), "walk");
    CutSceneTrack &third = Add(MakeAsset<CutSceneTrack>(), "walk"), &rider = Add(MakeAsset<CutSceneTrack>(), "rider");
    rider.bindingVariable = "player";
    director->bindings = {{"walk", &anna}, {"walk", &bert}};
    EXPECT_EQ(director->GetBinding(first), &anna);
    EXPECT_EQ(director->GetBinding(second), &bert);
    EXPECT_EQ(director->GetBinding(third), &bert);
    director->SetBinding(first, nullptr);
    EXPECT_EQ(director->GetBinding(first), nullptr);

    director->Play();
    EXPECT_EQ(director->GetBinding(rider), nullptr);
    shelf.SetVariable("player", &anna);
    EXPECT_EQ(director->GetBinding(rider), &anna) << "the track is bound as soon as the variable is set";
    shelf.SetVariable("player", 12);
    EXPECT_EQ(director->GetBinding(rider), nullptr);
    shelf.SetVariable("player", &bert);
    director->Stop();
    director->SetBinding(rider, nullptr);
    director->Play();
    EXPECT_EQ(director->GetBinding(rider), &bert);
    EXPECT_EQ(shelf.watchers.size(), 1u) << "playing again adds no second listener";
}

}  // namespace
}  // namespace engine
