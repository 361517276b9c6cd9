// The built-in tracks, a cut-scene from a bundle, and a kind of track that a game defines.
#include "engine/animation/Animation.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioMixer.h"
#include "engine/content/Bundle.h"
#include "engine/core/ClaimsByObject.h"
#include "engine/sequencer/AnimationTrack.h"
#include "engine/sequencer/AudioTrack.h"
#include "engine/sequencer/ControlTrack.h"
#include "engine/sequencer/CutSceneGraph.h"
#include "tests/engine/content/PackBundle.h"
#include "tests/engine/core/TestWorld.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// ---- a kind of track that a game defines: it sets the time scale

struct Slowness : ClipBehaviour {
    float timeScale = 1;
    BOOST_DESCRIBE_CLASS(Slowness, (ClipBehaviour), (timeScale), (), ())
};
struct SlownessClip : ClipOf<Slowness> {
    BOOST_DESCRIBE_CLASS(SlownessClip, (ClipOf<Slowness>), (), (), ())
};
struct SlownessMixer : ClipBehaviour {
    float before = 1;
    void OnGraphStart(ClipNode&, const CutSceneFrame&, Object*) override { before = Time::scale(); }
    void EachFrame(ClipNode& node, const CutSceneFrame&, Object*) override {
        float scale = 0, rest = 1;
        for (const ClipNode::Input& input : node.inputs) {
            scale += input.weight * dynamic_cast<Slowness&>(*input.behaviour).timeScale;
            rest -= input.weight;
        }
        Time::SetScale(scale + rest * before);
    }
    void OnGraphStop(ClipNode&, const CutSceneFrame&, Object*) override { Time::SetScale(before); }
};
struct SlownessTrack : CutSceneTrack {
    std::shared_ptr<ClipBehaviour> CreateTrackMixer(CutSceneGraph&, SceneObject&, int) override {
        return std::make_shared<SlownessMixer>();
    }
    BOOST_DESCRIBE_CLASS(SlownessTrack, (CutSceneTrack), (), (), ())
};

struct Bell : Component {
    std::vector<std::string> heard;
    float loudness = 0;
    void Ring(const std::string& how) { heard.push_back(how); }
    BOOST_DESCRIBE_CLASS(Bell, (Component), (loudness, Ring), (), ())
};

struct TracksTest : testing::Test {
    TestWorld world;
    Director* director = nullptr;
    std::vector<Ref<Bundle>> bundles;

    TracksTest() {
        AddContentKinds();
        AudioMixer::Install(world, AudioMixer::Output::Silence);
        Animator::Install(world);
        Director::Install(world);
        Register<SlownessClip>("Test.SlownessClip");
        Register<SlownessTrack>("Test.SlownessTrack");
        Register<Bell>("Test.Bell");
        director =
            &SceneObject::Create("stage").AddComponent<Director>([&](Director& made) { made.playOnAwake = false; });
    }
    ~TracksTest() {
        for (Bundle* bundle : Bundle::All()) bundle->Unload(UnloadAssets::Yes);
        Time::SetScale(1);
    }
    CutScene* Load(const std::string& tracks, const std::vector<PackedItem>& others = {}) {
        std::vector<PackedItem> items = others;
        items.push_back({"show", "data", R"({"engine.CutScene": {"tracks": [)" + tracks + "]}}", "engine.CutScene"});
        Bundle* bundle = Bundle::Open(PackBundle("show.ab", items), "show.ab");
        CutScene* scene = bundle ? bundle->Load<CutScene>("show") : nullptr;
        if (scene) director->SetAsset(scene);
        return scene;
    }
    void Bind(SceneObject& object) { director->SetBinding(*director->asset()->outputs()[0], &object); }
};

TEST_F(TracksTest, GameDefinedTrackLoadsFromABundle) {
    CutScene* scene = Load(R"({"SlownessTrack": {"name": "Time", "clips": [
        {"displayName": "slow", "start": 1, "duration": 4, "easeIn": 2, "asset": {"SlownessClip": {"template": {"timeScale": 0.5}}}}]}},
        {"CutSceneTrack": {"name": "Quiet", "muted": true, "tracks": [{"Test.SlownessTrack": {"name": "Stop", "clips": [
            {"duration": 9, "asset": {"SlownessClip": {"template": {"timeScale": 0}}}}]}}]}},
        {"Test.FogTrack": {"name": "Fog"}}, {"Test.FogTrack": {}})");
    ASSERT_TRUE(scene);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("no CutSceneTrack \"Test.FogTrack\"")))
        << "an unknown class is logged once";
    ASSERT_EQ(scene->outputs().size(), 3u);
    EXPECT_EQ(scene->outputs()[0]->clips[0].displayName, "slow");
    EXPECT_EQ(scene->outputs()[2]->name(), "Stop");
    EXPECT_EQ(scene->length(), 9);

    director->clock = DirectorClock::Unscaled;
    director->Play();
    world.Frame(0);
    world.Frame(2);
    EXPECT_FLOAT_EQ(Time::scale(), 0.75f) << "half-way through easing in";
    world.Frame(1.5f);
    EXPECT_FLOAT_EQ(Time::scale(), 0.5f);
    director->Stop();
    EXPECT_FLOAT_EQ(Time::scale(), 1);
}

TEST_F(TracksTest, BrokenCutScenesAreRefusedWithAMessage) {
    const std::vector<std::pair<std::string, std::string>> cases{
        {R"({"SlownessTrack": {"clips": [{"start": "soon"}]}})", "show"},
        {R"({"SlownessTrack": {}, "AudioTrack": {}})", "a second class"},
        {R"({})", "without a class name"},
        {R"({"SlownessTrack": {"tracks": [)", "show"},
    };
    for (const auto& [tracks, complaint] : cases) {
        EXPECT_FALSE(Load(tracks)) << tracks;
        EXPECT_THAT(world.TakeComplaints(), testing::Contains(HasSubstr(complaint))) << tracks;
        for (Bundle* bundle : Bundle::All()) bundle->Unload(UnloadAssets::Yes);
    }
    // Valid JSON with absurd values loads and does no harm.
    ASSERT_TRUE(
        Load(R"({"SlownessTrack": {"clips": [{"start": 5, "duration": -9, "easeIn": -1, "asset": {"SlownessClip": {}}},
        {"start": -1e300, "duration": 1e300, "speed": 1e300, "asset": {"Test.Unknown": {}}}, {"duration": 2}]}}, null)"));
    EXPECT_EQ(world.TakeComplaints().size(), 1u);
    director->Play();
    world.Frames(3);
    EXPECT_FLOAT_EQ(Time::scale(), 1);
}

// ---- animations

const char* ride = R"({"engine.AnimationClip": {"length": 4,
    "bones": [{"position": {"times": [0, 4], "values": [[0, 0, 0], [8, 0, 0]]}}],
    "fields": [{"path": "flag", "field": "active", "curve": {"keys": [{"time": 0, "value": 0}, {"time": 4, "value": 1}]}},
               {"component": "Bell", "field": "loudness", "curve": {"keys": [{"time": 0, "value": 0}, {"time": 4, "value": 1}]}}],
    "events": [{"time": 0, "function": "Ring", "argument": "leave"}, {"time": 4, "function": "Ring", "argument": "arrive"}]}})";

TEST_F(TracksTest, AnimationTrackMovesTheBoundObjectAndFiresEvents) {
    ASSERT_TRUE(Load(
        R"({"AnimationTrack": {"name": "Train", "clips": [{"start": 1, "duration": 4, "asset": {"AnimationTrackClip": {"clip": "ride"}}}]}})",
        {{"ride", "data", ride, "engine.AnimationClip"}}));
    SceneObject& train = SceneObject::Create("Train");
    SceneObject& flag = SceneObject::Create("flag", &train.transform());
    Bell& bell = train.AddComponent<Bell>();
    train.transform().SetPosition({-1, 0, 0});
    Bind(train);
    director->Play();
    world.Frame(0);
    world.Frame(0.5f);
    EXPECT_EQ(train.transform().position().x, -1);
    world.Frame(1.5f);
    EXPECT_FLOAT_EQ(train.transform().position().x, 2);
    EXPECT_FLOAT_EQ(bell.loudness, 0.15625f) << "the curve eases in";
    EXPECT_FALSE(flag.activeSelf());
    EXPECT_THAT(bell.heard, ElementsAre("leave"));
    world.Frame(10);
    EXPECT_FLOAT_EQ(train.transform().position().x, 8) << "the object stays where the clip ends";
    EXPECT_TRUE(flag.activeSelf());
    EXPECT_THAT(bell.heard, ElementsAre("leave", "arrive"));
    EXPECT_FALSE(director->isPlaying());

    bell.heard.clear();
    director->Play();
    world.Frame(0);
    director->SetTime(4.9);
    world.Frame(0.05f);
    EXPECT_FLOAT_EQ(train.transform().position().x, 7.9f);
    EXPECT_THAT(bell.heard, ElementsAre()) << "events that a jump passes over aren't fired";
    director->SetTime(0.9);
    world.Frame(0.2f);
    EXPECT_THAT(bell.heard, ElementsAre("leave"));
}

TEST_F(TracksTest, AnimationTrackBlendsOverTheAnimatorsPose) {
    ASSERT_TRUE(Load(
        R"({"AnimationTrack": {"clips": [{"duration": 4, "easeIn": 4, "asset": {"AnimationTrackClip": {"clip": "far"}}}]}})",
        {{"far", "data",
          R"({"engine.AnimationClip": {"length": 1, "bones": [{"path": "hand", "position": {"times": [0], "values": [[8, 0, 0]]}}]}})",
          "engine.AnimationClip"}}));
    for (bool animated : {false, true}) {
        SceneObject& body = SceneObject::Create("body");
        Transform& hand = SceneObject::Create("hand", &body.transform()).transform();
        if (animated) {
            Strong<AnimationClip> up = MakeAsset<AnimationClip>();
            up->length = 4;
            up->ChangeBones() = {{"hand", {{0, 4}, {{0, 0, 0}, {0, 4, 0}}}, {}, {}}};
            body.AddComponent<Animation>().clips = {up};
            body.GetComponent<Animation>()->Play();
        }
        Bind(body);
        director->Play();
        for (int i = 0; i < 9; ++i) world.Frame(i == 0 ? 0 : 0.25f);
        EXPECT_FLOAT_EQ(hand.localPosition().x, 4) << "half of the weight after half of the easing";
        EXPECT_FLOAT_EQ(hand.localPosition().y, animated ? 1 : 0);
        director->Stop();
    }
}

TEST_F(TracksTest, ActorThatACutSceneActivatesIsNeverShownInItsRestPose) {
    const std::string shows =
        R"({"ControlTrack": {"clips": [{"duration": 4, "asset": {"ControlClip": {"sourceGameObject": {"name": "body"}}}}]}})";
    const struct {
        bool isShownFirst, hasAnimator;
        int easeIn;
        float x;  // 8 in the clip of the cut-scene, 1 in the idle clip
    } cases[] = {{true, true, 0, 8},  {false, true, 0, 8}, {true, true, 4, 1},
                 {false, true, 4, 1}, {true, false, 0, 8}, {false, false, 0, 8}};
    for (const auto& [isShownFirst, hasAnimator, easeIn, x] : cases) {
        const std::string moves = fmt::format(
            R"({{"AnimationTrack": {{"clips": [{{"duration": 4, "easeIn": {}, "asset": {{"AnimationTrackClip": {{"clip": "far"}}}}}}]}}}})",
            easeIn);
        ASSERT_TRUE(Load(
            isShownFirst ? shows + "," + moves : moves + "," + shows,
            {{"far", "data",
              R"({"engine.AnimationClip": {"length": 1, "bones": [{"path": "hand", "position": {"times": [0], "values": [[8, 0, 0]]}}]}})",
              "engine.AnimationClip"}}));
        SceneObject &group = SceneObject::Create("group"), &body = SceneObject::Create("body", &group.transform());
        Transform& hand = SceneObject::Create("hand", &body.transform()).transform();
        const auto idle = MakeAsset<AnimationClip>();
        idle->ChangeBones() = {{"body/hand", {{0}, {{1, 0, 0}}}, {}, {}}};
        const auto controller = MakeAsset<AnimatorController>();
        controller->ChangeLayers().emplace_back().machine.states.push_back({.name = "idle", .clip = idle});
        if (hasAnimator)
            group.AddComponent<Animator>().SetController(controller);
        else
            group.AddComponent<Animation>().clip = idle;
        group.SetActive(false);
        director->SetReferenceValue("body", &group);
        director->SetBinding(*director->asset()->outputs()[isShownFirst], &body);
        director->Play();
        world.Frame(0.1f);
        EXPECT_TRUE(group.activeSelf());
        EXPECT_NEAR(hand.localPosition().x, x, 0.001f) << isShownFirst << hasAnimator << easeIn;
        director->Stop();
        for (Bundle* bundle : Bundle::All()) bundle->Unload(UnloadAssets::Yes);
    }
}

// ---- sounds

TEST_F(TracksTest, AudioTrackPlaysThroughTheBoundSource) {
    Strong<AudioClip> tone = AudioClip::FromSamples(std::vector<float>(8000 * 10, 0.1f), 1, 8000);
    Strong<CutScene> scene = MakeAsset<CutScene>();
    Strong<AudioTrack> track = MakeAsset<AudioTrack>();
    scene->tracks = {track};
    for (double start : {0.0, 2.0}) {
        Strong<AudioTrackClip> clip = MakeAsset<AudioTrackClip>();
        clip->clip = tone;
        track->clips.push_back({.start = start, .duration = 4, .asset = clip});
    }
    director->SetAsset(scene);
    AudioSource& source = SceneObject::Create("speaker").AddComponent<AudioSource>();
    Bind(source.sceneObject());
    TimelineExtensions::audioSoundVolume = 0.5f;
    director->Play();
    TimelineExtensions::audioSoundVolume = 1;  // The volume counts only for cut-scenes that start later.
    EXPECT_EQ(source.volume, 0.5f);
    world.Frame(0);
    EXPECT_EQ(AudioMixer::voiceCount(), 1);
    world.Frame(2.5f);
    std::vector<AudioSource*> voices = source.sceneObject().GetComponents<AudioSource>();
    ASSERT_EQ(voices.size(), 3u);
    EXPECT_FLOAT_EQ(voices[1]->volume, 0.375f);
    EXPECT_FLOAT_EQ(voices[2]->volume, 0.125f);
    director->SetTime(3);
    world.Frame(0.5f);
    EXPECT_NEAR(voices[1]->time(), 3.5f, 0.02f) << "the sound jumps along";
    Time::SetScale(0.5f);
    world.Frame(0.5f);
    EXPECT_NEAR(voices[1]->time(), 3.75f, 0.02f) << "sounds follow the time scale";
    source.groupMute = true;
    world.Frame(0);
    EXPECT_TRUE(voices[1]->groupMute) << "the track's voices follow the source's groupMute";
    director->Pause();
    const float heard = voices[1]->time();
    world.Frame(1);
    EXPECT_EQ(voices[1]->time(), heard);
    director->Stop();
    EXPECT_EQ(source.sceneObject().GetComponents<AudioSource>().size(), 1u);
    world.Frame(0);
    EXPECT_EQ(AudioMixer::voiceCount(), 0);
}

// ---- shown objects

TEST_F(TracksTest, ControlTrackShowsObjectsDuringTheirClips) {
    ASSERT_TRUE(Load(R"({"ControlTrack": {"clips": [
            {"start": 1, "duration": 1, "asset": {"ControlClip": {"sourceGameObject": {"name": "gate"}}}},
            {"start": 2, "duration": 1, "asset": {"ControlClip": {"sourceGameObject": {"name": "gate"}}}},
            {"start": 1, "duration": 3, "asset": {"ControlClip": {"sourceGameObject": {"name": "hand"}, "prefabGameObject": "torch"}}}]}})",
                     {{"torch", "template", R"({"name": "Torch", "position": [0, 1, 0]})", ""}}));
    SceneObject &gate = SceneObject::Create("Gate"), &hand = SceneObject::Create("Hand");
    hand.transform().SetPosition({5, 0, 0});
    director->SetReferenceValue("gate", &gate);
    director->SetReferenceValue("hand", &hand.transform());
    std::vector<std::pair<bool, bool>> seen;
    director->Play();
    ASSERT_EQ(hand.transform().childCount(), 1);
    Ref<SceneObject> torch = &hand.transform().Child(0).sceneObject();
    EXPECT_EQ(torch->transform().position(), (Vec3{5, 1, 0}));
    world.Frame(0);
    for (int i = 0; i < 4; ++i) {
        seen.emplace_back(gate.activeSelf(), torch && torch->activeSelf());
        world.Frame(1);
    }
    EXPECT_THAT(seen, ElementsAre(std::pair(false, false), std::pair(true, true), std::pair(true, true),
                                  std::pair(false, true)));
    EXPECT_FALSE(director->isPlaying());
    EXPECT_TRUE(gate.activeSelf()) << "the object's active state is restored";
    EXPECT_FALSE(torch);
}

TEST_F(TracksTest, PooledObjectReusedDuringACutSceneIsVisible) {
    ASSERT_TRUE(Load(R"({"ControlTrack": {"clips": [
            {"start": 1, "duration": 1, "asset": {"ControlClip": {"sourceGameObject": {"name": "guard"}}}}]}})"));
    SceneObject& guard = SceneObject::Create("Guard");
    director->SetReferenceValue("guard", &guard);
    director->Play();
    world.Frame(0.1f);
    EXPECT_FALSE(guard.activeSelf());
    DropClaims(guard);  // A pool does this when the object is returned.
    guard.SetActive(true);
    world.Frame(0.1f);
    EXPECT_TRUE(guard.activeSelf());
}

}  // namespace
}  // namespace engine
