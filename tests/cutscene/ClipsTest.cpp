// Clips that find and move objects, blend cameras, fog and time scale, and control the user interface.
#include <thread>

#include "client/actor/model/Actor.h"
#include "client/actor/slots/AttachmentSlot.h"
#include "client/common/VideoSettingFromLua.h"
#include "client/common/components/BulletTimeObj.h"
#include "client/effects/sound/SoundManager.h"
#include "client/gui/kit/CSGUIManager.h"
#include "client/gui/masks/GUIMasks.h"
#include "engine/animation/Animator.h"
#include "engine/render/Light.h"
#include "engine/render/RenderSettings.h"
#include "tests/cutscene/CutsceneWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct ClipsTest : testing::Test {
    CutsceneWorld world;
    Director& director = *world.director;
    TimelineVariables& variables = *world.variables;
    SceneObject& house = SceneObject::Create("house");
    SceneObject& lamp = SceneObject::Create("lamp", &house.transform());
    Light& light = lamp.AddComponent<Light>();

    void Play(const std::string& track, const std::string& clip, const std::string& values, Object* bound = nullptr,
              const std::string& more = "") {
        world.Load(Clip(track, clip, Template(values), 0, 1, more), 9);
        world.Bind(track, bound);
        world.Replay();
    }
};

// ---- finding objects

TEST_F(ClipsTest, FinderClipsStoreTheObjectsTheyFind) {
    const std::string track = "FindObjectToTrackBindingTrack";
    director.SetReferenceValue("house", &house.transform());
    Play(track, "FindGameObjectToVariableClip", R"("findPath": "house/lamp", "targetVariable": "it")");
    EXPECT_EQ(variables.Get<SceneObject>("it"), &lamp);
    Play(track, "FindGameObjectToVariableClip",
         R"("parent": {"name": "house"}, "findPath": "cellar", "targetVariable": "it")");
    EXPECT_EQ(variables.Get<SceneObject>("it"), &lamp) << "an object finder must keep the variable if it finds nothing";
    Play(track, "FindCompomentToVariableClip",
         R"("parentVariable": "it", "componentName": "Light", "targetVariable": "light")");
    EXPECT_EQ(variables.Get<Light>("light"), &light);
    Play(track, "FindCompomentToVariableClip",
         R"("parentVariable": "it", "componentName": "Ghost", "targetVariable": "light")");
    EXPECT_TRUE(variables.FindVariable("light")->isNil())
        << "a component finder must clear the variable if it finds nothing";

    Play(track, "FindGameObjectToExposedReferenceClip",
         R"("executeOnAwake": false, "findPath": "lamp", "propertyName": "p")");
    EXPECT_EQ(director.GetReferenceValue("p"), &lamp);
    Play(track, "FindComponentToTrackBindingClip",
         R"("findPath": "lamp", "componentName": "Light", "setToTrackName": "FindObjectToTrackBindingTrack")");
    EXPECT_EQ(director.GetBinding(*director.asset()->tracks[0]), &light);

    Play(track, "FindOrCreateCompomentToVariableClip",
         R"("findPath": "house", "componentName": "Animator", "targetVariable": "moves")");
    EXPECT_NE(house.GetComponent<Animator>(), nullptr);
    director.Stop();
    EXPECT_EQ(house.GetComponent<Animator>(), nullptr);

    Play("DestoryGameObjectTrack", "DestoryGameObjectClip", "", nullptr);
    const Ref<SceneObject> gone = &lamp;
    Play("DestoryGameObjectTrack", "DestoryGameObjectClip", "", &lamp);
    EXPECT_FALSE(gone);
}

// ---- moving objects

TEST_F(ClipsTest, TransformClipsApplyOnceOrEveryFrame) {
    Transform& place = lamp.transform();
    const std::string track = "TransformCommonTrack";
    house.transform().SetPosition({10, 0, 0});
    Play(track, "SetTransformLocalPositionClip", R"("position": [1, 0, 0])", &place);
    EXPECT_EQ(place.position(), (Vec3{11, 0, 0}));
    place.SetPosition(Vec3::zero);
    world.Frame(0.1f);
    EXPECT_EQ(place.position(), Vec3::zero) << "the position must be set only once";
    Play(track, "SetTransformPositionClip", R"("position": [1, 0, 0], "isExecuteOnEveryFrame": true)", &place);
    place.SetPosition(Vec3::zero);
    world.Frame(0.1f);
    EXPECT_EQ(place.position(), (Vec3{1, 0, 0}));
    world.Bind(track, nullptr);  // Unbinds the object, as when a bound creature is removed.
    place.SetPosition(Vec3::zero);
    world.Frame(0.1f);
    EXPECT_EQ(place.position(), Vec3::zero);
    Play(track, "SetTransformLocalRotationClip", R"("angle": [0, 90, 0])", &place);
    EXPECT_NEAR(place.forward().x, 1, 1e-5);
    Play(track, "SetTransformLocalScaleClip", R"("scale": [2, 2, 2])", &place);
    EXPECT_EQ(place.localScale().x, 2);
    Play(track, "SetTransformParentClip", "", &place);
    EXPECT_EQ(place.parent(), nullptr);
    EXPECT_EQ(place.position(), place.localPosition());
}

TEST_F(ClipsTest, FollowersEaseTowardsTheirTargets) {
    Transform& follower = lamp.transform();
    follower.SetParent(nullptr);
    Transform &a = SceneObject::Create("a").transform(), &b = SceneObject::Create("b").transform();
    director.SetReferenceValue("a", &a);
    director.SetReferenceValue("b", &b);
    auto clip = [](const char* target, double start, const char* more) {
        return fmt::format(
            R"({{"start": {}, "duration": 2{}, "asset": {{"PositionFollowClip": {{"target": {{"name": "{}"}}}}}}}})",
            start, more, target);
    };
    follower.SetPosition({4, 0, 0});
    world.Load(R"({"PositionFollowTrack": {"name": "f", "clips": [)" + clip("a", 0, R"(, "easeIn": 2)") + "]}}");
    world.Bind("f", &follower);
    world.Replay();
    world.Frame(0.5f);
    EXPECT_NEAR(follower.position().x, 3, 1e-3) << "expected a quarter of the way";

    b.SetPosition({2, 0, 0});
    b.SetRotation({0, 0, 0, -1});  // This quaternion has the opposite sign, but means the same rotation as that of `a`.
    world.Load(R"({"PositionFollowTrack": {"name": "f", "clips": [)" + clip("a", 0, "") + "," + clip("b", 1, "") + "," +
               clip("nobody", 5, "") + "]}}");
    world.Bind("f", &follower);
    world.Replay();
    world.Frame(1.5f);
    EXPECT_NEAR(follower.position().x, 1, 1e-3) << "expected the middle between both targets";
    EXPECT_EQ(follower.rotation(), Quat::identity);
    world.Frame(4);
    EXPECT_NEAR(follower.position().x, 1, 1e-3) << "a missing target must have no weight";

    // Quaternions with opposite signs would cancel each other.
    follower.SetRotation({0, 0, 0, -1});
    world.Load(R"({"PositionFollowTrack": {"name": "f", "clips": [)" + clip("a", 0, R"(, "easeIn": 2)") + "]}}");
    world.Bind("f", &follower);
    world.Replay();
    world.Frame(1);
    EXPECT_NEAR(TimelineUtility::QuaternionMagnitude(follower.rotation()), 1, 1e-3);
    EXPECT_EQ(TimelineUtility::NormalizeQuaternion({0, 0, 0, 0}), Quat::identity);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("不能标准化identity(0,0,0,0)值"));
}

// ---- fog and time scale

TEST_F(ClipsTest, FogBlendsAndIsRestored) {
    RenderSettings& air = RenderSettings::active();
    auto settings = [&] {
        return fmt::format("{} {:g} {:g}", air.fog.get(), air.fogStartDistance.get(), air.fogColor.get().r);
    };
    air.fog = true;
    air.fogStartDistance = 10;
    air.fogColor = Color{1, 1, 1, 1};
    const std::string before = settings();
    const std::string fog = R"("fogProperties": {"isFog": true, "color": [0, 0, 0, 1], "start": 20}, "levelState": )";
    for (auto [state, after] :
         {std::pair{"Revert", "true 10 1"}, {"LeaveAsIs", "true 15 0.5"}, {"Inactive", "false 15 0.5"}}) {
        Play("FogControlTrack", "FogControlClip", fog + "\"" + state + "\"", nullptr, R"(, "easeIn": 1)");
        world.Frame(0.5f);
        EXPECT_EQ(settings(), "true 15 0.5");
        director.Stop();
        EXPECT_EQ(settings(), after);
        air.fog = true;
        air.fogStartDistance = 10;
        air.fogColor = Color{1, 1, 1, 1};
    }
    Play("FogControlTrack", "FogControlClip", fog + "\"Revert\"");
    air.fogStartDistance = 30;  // The map changes the fog meanwhile, as when the player walks into a valley.
    world.Frame(0.5f);
    EXPECT_EQ(settings(), "true 20 0");
    director.Stop();
    EXPECT_EQ(settings(), "true 30 1");
    air.fogStartDistance = 10;
    Play("FogControlTrack", "FogControlClip", "");
    EXPECT_FALSE(air.fog);
    world.Frame(2);
    EXPECT_EQ(settings(), before) << "the fog must be restored after the clip";
    director.Stop();

    // The clips are visited in order, and the one with the highest weight so far decides whether fog is on. A clip's
    // distances only count if fog is on when the clip is visited.
    auto clip = [](int start, const char* fog) {
        return fmt::format(
            R"({{"start": {}, "duration": 2, "asset": {{"FogControlClip": {{"template": {{"fogProperties": {{{}}}}}}}}}}})",
            start, fog);
    };
    const std::string foggy = clip(0, R"("isFog": true, "start": 20)"), clear = clip(1, R"("start": 40)");
    for (bool fogFirst : {true, false}) {
        world.Play(R"({"FogControlTrack": {"clips": [)" + (fogFirst ? foggy + "," + clear : clear + "," + foggy) +
                   "]}}");
        world.Frame(1.4f);
        EXPECT_TRUE(air.fog);
        EXPECT_NEAR(air.fogStartDistance, fogFirst ? 28 : 12, 1e-3);
        director.Stop();
    }
}

TEST_F(ClipsTest, TimeScaleIsRestoredAfterSlowMotion) {
    director.clock = DirectorClock::Unscaled;
    Play("TimeScaleTrack", "TimeScaleClip", R"("timeScale": 0)", nullptr, R"(, "easeIn": 1)");
    world.Frame(0.25f);
    EXPECT_NEAR(Time::scale(), 0.75f, 1e-3);
    director.Pause();
    EXPECT_EQ(Time::scale(), 1);
    director.Resume();
    world.Frame(0.25f);
    EXPECT_NEAR(Time::scale(), 0.5f, 1e-3);
    director.Stop();
    EXPECT_EQ(Time::scale(), 1);

    for (const bool killEndsFirst : {true, false}) {
        SCOPED_TRACE(killEndsFirst);
        BulletTimeObj& kill = SceneObject::Create("kill").AddComponent<BulletTimeObj>();
        kill.StartBulletTime(0.2f, 9);
        Play("TimeScaleTrack", "TimeScaleClip", R"("timeScale": 0.5)");
        world.Frame(0.25f);
        EXPECT_EQ(Time::scale(), 0.5f);
        killEndsFirst ? kill.SetEnabled(false) : director.Stop();
        EXPECT_EQ(Time::scale(), killEndsFirst ? 0.5f : 0.2f);
        killEndsFirst ? director.Stop() : kill.SetEnabled(false);
        EXPECT_EQ(Time::scale(), 1);
    }
}

// ---- cameras

TEST_F(ClipsTest, CameraClipsRestoreTheirSettingsWithTheCutScene) {
    Camera& eye = SceneObject::Create("other eye").AddComponent<Camera>();
    Animator& animator = lamp.AddComponent<Animator>();
    for (bool revert : {true, false}) {
        const char* state = revert ? "Revert" : "LeaveAsIs";
        eye.depth = 1;
        eye.SetEnabled(true);
        animator.cullingMode = 1;
        Play("CameraTrack", "SetCameraEnableClip", fmt::format(R"("levelState": "{}")", state), &eye);
        world.Frame(2);
        EXPECT_FALSE(eye.enabled()) << "the camera must stay disabled after the clip, until the cut-scene ends";
        director.Stop();
        EXPECT_EQ(eye.enabled(), revert);
        Play("CameraTrack", "SetCameraParameterClip", fmt::format(R"("levelState": "{}")", state), &eye);
        EXPECT_EQ(eye.depth, 100);
        director.Stop();
        EXPECT_EQ(eye.depth, revert ? 1 : 100);
        Play("AnimatorTrack", "AnimatorSetCullingModeClip",
             fmt::format(R"("cullingMode": 2, "isRevertOnEnd": {})", revert), &animator);
        EXPECT_EQ(animator.cullingMode, 2);
        director.Stop();
        EXPECT_EQ(animator.cullingMode, revert ? 1 : 2);
    }
    eye.fieldOfView = 33;
    Play("CameraTrack", "AddCineVirtualCameraClip", R"("priority": 70)", &eye);
    director.Stop();
    EXPECT_EQ(eye.GetComponent<VirtualCamera>()->priority(), 70);
    EXPECT_EQ(eye.GetComponent<VirtualCamera>()->lens.fieldOfView, 33);
}

// Two clips of each kind play in a loop: the first must act in every round, and the last one determines what stays.
TEST_F(ClipsTest, LastClipOfATrackDecidesWhatStaysAfterTheCutScene) {
    Camera& eye = SceneObject::Create("other eye").AddComponent<Camera>();
    Animator& animator = lamp.AddComponent<Animator>();
    const auto track = [](const char* track, const char* clip, const char* first, const char* second) {
        return fmt::format(R"({{"{0}": {{"name": "{1}", "clips": [
            {{"start": 0, "duration": 1, "asset": {{"{1}": {{"template": {{{2}}}}}}}}},
            {{"start": 1, "duration": 1, "asset": {{"{1}": {{"template": {{{3}}}}}}}}}]}}}})",
                           track, clip, first, second);
    };
    world.Load(track("CameraTrack", "SetCameraEnableClip", R"("enableCamera": false)", R"("enableCamera": true)") +
                   "," + track("CameraTrack", "SetCameraParameterClip", R"("depth": 5)", R"("depth": 7)") + "," +
                   track("AnimatorTrack", "AnimatorSetCullingModeClip", R"("cullingMode": 2)", R"("cullingMode": 0)") +
                   "," +
                   track("CreatureCommonTrack", "VisibleAttchmentClip", R"("visibleBodyParts": ["HP_RH"])",
                         R"("visibleBodyParts": ["HP_RH"], "isVisible": true, "isRevertOnEnd": false)"),
               2);
    director.endMode = DirectorEnd::Loop;
    for (const char* each : {"SetCameraEnableClip", "SetCameraParameterClip"}) world.Bind(each, &eye);
    world.Bind("AnimatorSetCullingModeClip", &animator);
    world.Bind("VisibleAttchmentClip", world.hero.get());
    world.Replay();
    const auto lookAt = [&](double time) {
        do world.Frame(0.25f);
        while (director.time() != time);
        const AttachmentSlot* hand = world.hero->actor()->GetAttachmentSlot(eBodyParts::HP_RH);
        return fmt::format("{} {} {} {}", eye.enabled(), eye.depth, animator.cullingMode, hand && hand->isHidden);
    };
    for (int round = 0; round < 3; ++round) {
        EXPECT_EQ(lookAt(0.5), "false 5 2 true") << round;
        EXPECT_EQ(lookAt(1.5), "true 7 0 false") << round;
    }
    director.Stop();
    EXPECT_EQ(lookAt(0), "true 7 0 false");
}

TEST_F(ClipsTest, UnknownNamesInClipsAreReportedOnce) {
    for (int times : {1, 2}) {
        Play("ReflectionComponentTrack", "ReflectionComponentClip", R"("componentName": "Lamb")", &lamp);
        Play("ReflectionComponentTrack", "ReflectionComponentClip", R"("methodName": "Burn")", &lamp);
        world.Bind("Sond", &lamp);
        TimelineManager::StartWithTag("overtrue");
        EXPECT_THAT(world.TakeComplaints(),
                    times == 1 ? testing::Matcher<std::vector<std::string>>(
                                     ElementsAre(HasSubstr("finds no Lamb at \"lamp\""), HasSubstr("Transform.Burn"),
                                                 HasSubstr("no track \"Sond\""), HasSubstr("\"overtrue\"")))
                               : testing::IsEmpty());
    }
}

TEST_F(ClipsTest, OverlappingClipsRestoreOnlyTheirOwnSettings) {
    Camera& eye = SceneObject::Create("other eye").AddComponent<Camera>();
    auto& brain = eye.sceneObject().AddComponent<CameraBrain>();
    eye.cullingMask = 7;
    brain.defaultBlend.seconds = 3;
    std::string tracks;
    for (int each : {1, 2})
        for (auto [name, setting] : {std::pair{"SetCameraCullingMask", R"("cullingLayerMask": {})"},
                                     {"SetCinemachineBrainBlend", R"("blendTime": {})"},
                                     {"SetCameraLayerCullDistances", R"("layerCullDistances": [{}])"},
                                     {"SetLocalScale", R"("scale": [{}, 1, 1])"}})
            tracks += fmt::format(R"({0}{{"{1}Track": {{"name": "{1}{2}", {3}, "clips": [
                                      {{"start": {2}, "duration": 2, "asset": {{"{1}Clip": {{}}}}}}]}}}})",
                                  tracks.empty() ? "" : ",", name, each, fmt::format(fmt::runtime(setting), each));
    world.Load(tracks, 9);
    for (const auto& track : director.asset()->tracks) director.SetBinding(*track, &eye);
    world.Replay();
    const auto look = [&] {
        return fmt::format("{} {} {} {}", eye.cullingMask, brain.defaultBlend.seconds, eye.layerCullDistances[0],
                           eye.transform().localScale().x);
    };
    for (const char* expected : {"7 3 0 1", "1 1 1 1", "2 2 2 2", "2 2 2 2", "7 3 0 1"}) {
        EXPECT_EQ(look(), expected);
        world.Frame(expected[0] == '7' ? 1.5f : 1);
    }
    world.Replay();
    world.Frame(1.5f);
    eye.layerCullDistances[0] = 50;  // The player selects another quality meanwhile.
    world.Frame(5);
    EXPECT_EQ(look(), "7 3 50 1");
}

TEST_F(ClipsTest, MapCameraClipsSwitchAndRestoreTheMapCamera) {
    const std::string track = "MapCameraTrack";
    Play(track, "MapCameraClip", R"("methodName": "SetDistance", "parameters": ["7"])");
    EXPECT_EQ(world.map->distance(), 7);
    for (const char* awake : {"true", "false"}) {
        Play(track, "GetMapCameraToVariableClip", fmt::format(R"("variable": "eye{0}", "executeOnAwake": {0})", awake));
        EXPECT_EQ(variables.Get<Camera>(fmt::format("eye{}", awake)), world.eye.get());
    }
    Play(track, "GetMapVirtualCameraToVariableClip", R"("variable": "view")");
    EXPECT_EQ(variables.Get<VirtualCamera>("view"), world.map->defaultVcam.get());

    for (const char* state : {"Active", "Inactive", "Revert", "LeaveAsIs", "Negation"}) {
        Play(track, "SetMapCameraEnableClip", fmt::format(R"("levelState": "{}")", state));
        world.Frame(3);
        EXPECT_FALSE(world.eye->enabled());
        director.Stop();
        EXPECT_TRUE(world.eye->enabled()) << state;
    }
    // A clip that ends must not release another request to hide the map camera.
    world.map->cameraStateModule().Push(CameraStateType::CutScene, world.hero->instanceId(), false);
    Play(track, "SetMapCameraEnableClip", "");
    director.Stop();
    EXPECT_FALSE(world.eye->enabled());
    world.map->cameraStateModule().Pop(CameraStateType::CutScene, world.hero->instanceId());
    // A clip that never started must not release another cut-scene's request.
    world.map->cameraStateModule().Push(CameraStateType::CutScene, false);
    world.Play(Clip(track, "SetMapCameraEnableClip", "", 5), 9);
    director.Stop();
    EXPECT_FALSE(world.eye->enabled());
    world.map->cameraStateModule().Pop(CameraStateType::CutScene);
    // The map changes while the cut-scene plays.
    world.Play(Clip(track, "SetMapCameraEnableClip", "", 0, 5), 9);
    DestroyImmediate(world.map->sceneObject());
    world.MakeMapCamera();
    world.Frame(0.1f);
    EXPECT_FALSE(world.eye->enabled());
    director.Stop();
    EXPECT_TRUE(world.eye->enabled());

    Camera& from = SceneObject::Create("from").AddComponent<Camera>();
    from.transform().SetPosition({1, 2, 3});
    director.SetReferenceValue("from", &from);
    for (bool must : {false, true}) {
        world.map->defaultVcam->SetPriority(10);
        world.Play(Clip(track, "BlendFromCameraClip",
                        Template(fmt::format(R"("target": {{"name": "from"}}, "isMustExecute": {})", must)), 5),
                   9);
        director.Stop();
        EXPECT_EQ(world.map->defaultVcam->priority(), must ? 0 : 10)
            << "a clip that must execute has to blend back even if it was skipped";
    }
}

// ---- user interface

TEST_F(ClipsTest, WindowsAndTouchInputAreRestoredAfterACutScene) {
    GUIMaskByScale& layer = SceneObject::Create("windows").AddComponent<GUIMaskByScale>(
        [](GUIMaskByScale& made) { made.windowType = int(GUIWindowType::WindowUI); });
    world.Frame(0);
    for (bool revert : {true, false}) {
        Play("UICommonTrack", "UIWindowVisibleClip",
             fmt::format(R"("windowTypes": ["WindowUI"], "isRevertOnEnd": {})", revert));
        EXPECT_TRUE(layer.currentMaskState);
        director.SetTime(5);
        world.Frame(0.1f);
        director.SetTime(0);
        world.Frame(0.1f);
        director.Stop();
        EXPECT_EQ(layer.currentMaskState, !revert);
    }

    // The cut-scene hides the windows and then shows them again, also while something else hides them.
    const std::string clip = R"({{"start": {}, "duration": 1, "asset": {{"UIWindowVisibleClip":
        {{"template": {{"windowTypes": ["WindowUI"], "isVisible": {}}}}}}}}})";
    const std::string story =
        fmt::format(R"({{"UICommonTrack": {{"clips": [{}, {}]}}}})", fmt::format(fmt::runtime(clip), 0, false),
                    fmt::format(fmt::runtime(clip), 2, true));
    world.masks->Reset();
    for (bool isHiddenBefore : {false, true}) {
        if (isHiddenBefore) world.masks->MaskWindowWithId(7, int(GUIWindowType::WindowUI));
        world.Play(story, 9);
        EXPECT_TRUE(layer.currentMaskState);
        world.Frame(2.5f);
        EXPECT_FALSE(layer.currentMaskState);
        director.Stop();
        EXPECT_EQ(layer.currentMaskState, isHiddenBefore);
    }
    world.masks->UnMaskWindowWithId(7);
    EXPECT_FALSE(layer.currentMaskState);

    CSGUIManager& interface = SceneObject::Create("interface").AddComponent<CSGUIManager>();
    SceneObject& shield = SceneObject::Create("shield");
    interface.UICanvas.resize(size_t(interface.UITouchMaskID) + 1, &shield.transform());
    shield.SetActive(false);
    Play("UICommonTrack", "TouchActiveClip", "");
    EXPECT_TRUE(shield.activeSelf());
    director.Stop();
    EXPECT_FALSE(shield.activeSelf());
}

TEST_F(ClipsTest, VideosLoadPlayAndAreWaitedFor) {
    SceneObject& screen = SceneObject::Create("screen");
    VideoPlayer& player = screen.AddComponent<VideoPlayer>();
    SceneObject &ready = SceneObject::Create("ready"), &failed = SceneObject::Create("failed");
    for (auto [name, object] : {std::pair{"film", &screen}, {"ready", &ready}, {"failed", &failed}})
        director.SetReferenceValue(name, object);
    const std::string film = R"("videoPlayerReference": {"name": "film"}, )";
    Play("VideoTrack", "LoadVideoClip", film + R"("pathType": "absoluteURL", "videoSubPath": "/own.mp4")");
    EXPECT_EQ(player.url, "/own.mp4");
    VideoSettingFromLua::Set("pathType", "3");
    VideoSettingFromLua::Set("needPlaySourcePath", "/other.mp4");
    director.Stop();
    world.Replay();
    EXPECT_EQ(player.url, "/other.mp4");
    VideoSettingFromLua::Clear();
    director.Stop();
    world.Replay();
    EXPECT_EQ(player.url, "/own.mp4") << "the clip's own path must be used without a setting from Lua";

    // This video never loads.
    director.endMode = DirectorEnd::Hold;
    ready.SetActive(false);
    failed.SetActive(false);
    world.Load(Clip("VideoTrack", "CheckVideoLoadFinishClip", Template(film + R"("finishStopDirector": true,
        "finishActiveGameObjectReference": {"name": "ready"}, "loadFailActiveGameObjectReference": {"name": "failed"})")) +
               "," + Clip("VideoTrack", "SetVideoPlayerStateClip", Template(film + R"("isMustExecute": true)")));
    world.Replay();
    world.Frame(0.5f);
    EXPECT_FALSE(failed.activeSelf());
    EXPECT_FALSE(player.isPlaying());
    world.Frame(1);
    EXPECT_TRUE(failed.activeSelf());
    EXPECT_FALSE(ready.activeSelf());
    EXPECT_FALSE(director.isPlaying());
    EXPECT_TRUE(player.isPlaying()) << "the video must start as soon as it can";
    player.Stop();
    world.TakeComplaints();
}

TEST_F(ClipsTest, VideoPlaysAgainInEachRoundOfALoop) {
    SceneObject& screen = SceneObject::Create("screen");
    VideoPlayer& player = screen.AddComponent<VideoPlayer>();
    director.SetReferenceValue("film", &screen);
    const ScratchFolder folder;
    player.url = (folder / "film.png").string();
    WriteAtomically(player.url, EncodePng(Image(2, 2)));
    player.loop = true;
    player.Prepare();
    while (!player.isPrepared() && !player.hasFailed()) std::this_thread::yield();
    director.endMode = DirectorEnd::Loop;
    Play("VideoTrack", "SetVideoPlayerStateClip", R"("videoPlayerReference": {"name": "film"})");
    EXPECT_TRUE(player.isPlaying());
    player.Pause();
    world.Frames(19, 0.5f);
    EXPECT_TRUE(player.isPlaying());
}

}  // namespace
}  // namespace client
