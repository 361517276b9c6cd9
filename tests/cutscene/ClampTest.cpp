// Tracks that hold a setting while the cut-scene's time is within one of their clips; one table lists them all.
#include "client/entity/creature/HideEntityReasonFlag.h"
#include "client/entity/looks/FlowObjectModule.h"
#include "client/figures/stage/UIActorScene.h"
#include "client/gui/masks/GUIMasks.h"
#include "client/render/quality/R4OMapSettings.h"
#include "engine/render/Light.h"
#include "tests/cutscene/CutsceneWorld.h"

namespace client {
namespace {

struct ClampTest : testing::Test {
    CutsceneWorld world;
    Director& director = *world.director;
    SceneObject& thing = SceneObject::Create("thing");
    Transform& place = thing.transform();
    Light& lamp = thing.AddComponent<Light>();
    Creature& wolf = world.Spawn(TYPE_MONSTER, {34, 0, 34});
    Creature& pet = world.Spawn(TYPE_PLAYER_PET, {33, 0, 34});

    // `inside` is the value that the track must set during a clip. The fields after it are the values that must remain
    // after the clip, one for each possible `levelState` of the track.
    struct Case {
        const char* track;
        const char* setting;
        Object* bound;
        std::function<std::string()> look;
        const char *inside, *active, *inactive, *revert, *leaveAsIs, *negation;
    };
    void Check(const Case& each) {
        const std::string before = each.look();
        const std::string name = each.track + std::string("Track");
        for (auto [state, expected] : {std::pair{"Active", each.active},
                                       {"Inactive", each.inactive},
                                       {"Revert", each.revert},
                                       {"LeaveAsIs", each.leaveAsIs},
                                       {"Negation", each.negation}}) {
            for (const char* end : {"after its clips", "stopped inside", "destroyed inside"}) {
                SCOPED_TRACE(fmt::format("{} {} {}", each.track, state, end));
                SceneObject& stage = SceneObject::Create("stage");
                Director& player = stage.AddComponent<Director>();
                player.playOnAwake = false;
                // Two overlapping clips and a separate one.
                world.Load(fmt::format(R"({{"{0}": {{"name": "t", "levelState": "{1}", {2}, "clips": [
                    {{"start": 0.2, "duration": 1, "asset": {{"{3}Clip": {{}}}}}}, {{"start": 1, "duration": 0.5, "asset": {{"{3}Clip": {{}}}}}}]}}}})",
                                       name, state, each.setting, each.track),
                           9);
                player.SetAsset(director.asset());
                player.SetBinding(*director.asset()->tracks[0], each.bound);
                player.Play();
                world.Frame(0);
                EXPECT_EQ(each.look(), before) << "the setting must not change before the first clip";
                world.Frame(0.5f);
                EXPECT_EQ(each.look(), each.inside);
                world.Frame(0.75f);
                if (end == std::string("after its clips")) world.Frame(1);
                if (end == std::string("stopped inside")) player.Stop();
                DestroyImmediate(stage);
                EXPECT_EQ(each.look(), expected);
                Reset();
            }
        }
        EXPECT_EQ(each.look(), before);
    }

    void Reset() {
        place.SetLocalPosition({5, 0, 0});
        place.SetLocalEulerAngles({0, 30, 0});
        place.SetLocalScale({3, 3, 3});
        lamp.SetEnabled(true);
        world.eye->cullingMask = 7;
        world.eye->layerCullDistances = {};
        world.eye->layerCullDistances[1] = 20;
        if (auto* blur = world.eye->GetComponent<RadialBlurEffect>()) {
            blur->SetEnabled(false);
            blur->samples = 4;
        }
        brain().defaultBlend = {BlendStyle::Linear, 3, {}};
        world.map->defaultVcam->SetPriority(10);
        for (Creature* each : {&wolf, &pet}) {
            EntityDefines::SetCreatureModelVisible(*each, true, true, true, false, HideEntityReasonFlag::Story);
            EntityDefines::SetCreatureRendererVisible(*each, true, true, true, false, HideEntityReasonFlag::Story);
            each->flowObjectModule()->SetFlowEnabled(true);
        }
        world.entities->cullManager().SetBlockAllEntity(false, false, true);
        world.masks->Reset();
        UIActorScene::SetActorLightActive(true, true);
    }
    CameraBrain& brain() { return world.eye->sceneObject().GetOrAddComponent<CameraBrain>(); }
};

std::string Text(const Vec3& v) {
    return fmt::format("{:g} {:g} {:g}", v.x, v.y, v.z);
}

TEST_F(ClampTest, TracksKeepTheirSettingWhilePlayingAndRestoreTheOldOne) {
    SceneObject& parent = SceneObject::Create("parent");
    parent.transform().SetPosition({1, 0, 0});
    RadialBlurEffect& blur = world.eye->sceneObject().AddComponent<RadialBlurEffect>();
    SceneObject& light = SceneObject::Create("figures' light");
    SceneObject::Create("figures").AddComponent<UIActorScene>(
        [&](UIActorScene& made) { made.lightRoot = &light.transform(); });
    R4OMapSettings& map =
        thing.AddComponent<R4OMapSettings>([&](R4OMapSettings& made) { made.dynamicLightRoot = &place; });
    map.StartSequence(map.AfterSceneLoaded(true));
    world.Frames(9);
    place.SetParent(&parent.transform());  // replaces the parent that the map's settings have given to the light
    GUIMaskByScale& layer = SceneObject::Create("windows").AddComponent<GUIMaskByScale>(
        [](GUIMaskByScale& made) { made.windowType = int(GUIWindowType::WindowUI); });
    Reset();

    auto yaw = [&] { return fmt::format("{:.0f}", place.localEulerAngles().y); };
    auto worldYaw = [&] { return fmt::format("{:.0f}", place.eulerAngles().y); };
    auto isOn = [](bool on) { return std::string(on ? "on" : "off"); };
    auto lit = [&] { return isOn(lamp.enabled()); };
    auto seen = [&] { return isOn(!wolf.IsModelHiddenBy(HideEntityReasonFlag::Story)); };
    const std::vector<Case> cases{
        {"SetLocalPosition", R"("position": [1, 2, 3])", &place, [&] { return Text(place.localPosition()); }, "1 2 3",
         "1 1 1", "0 0 0", "5 0 0", "1 2 3", "1 2 3"},
        {"SetPosition", R"("position": [1, 2, 3])", &place, [&] { return Text(place.position()); }, "1 2 3", "1 1 1",
         "0 0 0", "6 0 0", "1 2 3", "1 2 3"},
        {"SetLocalScale", R"("scale": [2, 2, 2])", &place, [&] { return Text(place.localScale()); }, "2 2 2", "1 1 1",
         "0 0 0", "3 3 3", "2 2 2", "2 2 2"},
        {"SetLocalRotation", R"("angle": [0, 90, 0])", &place, yaw, "90", "0", "90", "30", "90", "90"},
        {"SetRotation", R"("angle": [0, 90, 0])", &place, worldYaw, "90", "0", "90", "30", "90", "90"},
        {"SetComponentEnable", R"("enable": false)", &lamp, lit, "off", "on", "off", "on", "off", "off"},
        {"R4OMapLight", R"("isEnable": false)", nullptr, lit, "off", "on", "off", "on", "off", "off"},
        {"SetCameraCullingMask", R"("cullingLayerMask": 1)", world.eye.get(),
         [&] { return std::to_string(world.eye->cullingMask); }, "1", "7", "7", "7", "7", "7"},
        {"SetCameraLayerCullDistances", R"("layerCullDistances": [5])", world.eye.get(),
         [&] { return fmt::format("{} {}", world.eye->layerCullDistances[0], world.eye->layerCullDistances[1]); },
         "5 0", "5 0", "5 0", "0 20", "5 0", "5 0"},
        {"SetRadialRlurParameter", R"("samples": 12)", &blur,
         [&] { return fmt::format("{} {}", isOn(blur.enabled()), int(blur.samples)); }, "on 12", "on 12", "off 4",
         "off 4", "on 12", "on 12"},
        {"MapCameraEnable", R"("enableMapCamera": false)", nullptr, [&] { return isOn(world.eye->enabled()); }, "off",
         "on", "on", "on", "on", "on"},
        {"SetCinemachineBrainBlend", R"("blendStyle": "Cut", "blendTime": 1)", &brain(),
         [&] { return fmt::format("{}", brain().defaultBlend.seconds); }, "1", "1", "1", "3", "1", "1"},
        {"SetCineVirtualCameraParameter", R"("priority": 50)", world.map->defaultVcam.get(),
         [&] { return std::to_string(world.map->defaultVcam->priority()); }, "50", "50", "50", "50", "50", "50"},
        {"VisibleEntity", R"("visible": false)", &wolf, seen, "off", "on", "off", "on", "off", "off"},
        {"VisibleEntity", R"("visible": true)", &wolf, seen, "on", "on", "off", "on", "on", "on"},
        {"VisibleEntityWithLayer", R"("visible": false)", &wolf, [&] { return isOn(wolf.IsRendererLayerVisible()); },
         "off", "on", "off", "on", "off", "off"},
        {"VisibleFlow", R"("visible": false)", &wolf, [&] { return isOn(wolf.flowObjectModule()->isFlowEnabled()); },
         "off", "on", "off", "on", "off", "off"},
        {"VisibleMainPlayer", R"("visible": false)", nullptr,
         [&] { return isOn(!pet.IsModelHiddenBy(HideEntityReasonFlag::BlockAll)); }, "off", "on", "off", "on", "off",
         "off"},
        {"VisibleAllEntity", R"("visible": false, "exceptPlayer": true)", nullptr,
         [&] {
             return isOn(!wolf.IsModelHiddenBy(HideEntityReasonFlag::BlockAll)) + " " +
                    isOn(!world.hero->IsModelHiddenBy(HideEntityReasonFlag::BlockAll));
         },
         "off on", "on on", "on on", "on on", "on on", "on on"},
        {"UIActorSceneLight", R"("isEnable": false)", nullptr,
         [&] { return isOn(UIActorScene::GetActorLightActiveState()); }, "off", "on", "off", "on", "off", "off"},
        {"SetUIWindowVisible", R"("visible": false, "windowTypes": ["WindowUI"])", nullptr,
         [&] { return isOn(!layer.currentMaskState); }, "off", "on", "off", "on", "off", "off"},
    };
    world.TakeComplaints();  // Discards the log entries of the map.
    for (const Case& each : cases) Check(each);
    for (const std::string& complaint : world.TakeComplaints())
        EXPECT_THAT(complaint, testing::HasSubstr("levelState")) << "two of the tracks have no level state";
}

TEST_F(ClampTest, HiddenThingsStayHiddenUntilTheLastOverlappingCutSceneEnds) {
    const auto hide = [&](const char* track, const char* setting, Object* bound) {
        Director& story = SceneObject::Create("story").AddComponent<Director>();
        world.Load(fmt::format(R"({{"{0}Track": {{{1}, "clips": [{{"duration": 9, "asset": {{"{0}Clip": {{}}}}}}]}}}})",
                               track, setting),
                   9);
        story.SetAsset(director.asset());
        story.SetBinding(*director.asset()->tracks[0], bound);
        story.Play();
        world.Frame(0);
        return &story.sceneObject();
    };
    EntityCullManager& rules = world.entities->cullManager();
    wolf.flowObjectModule();
    const struct {
        const char *track, *setting;
        Object* bound;
        std::function<bool()> isOn;
    } cases[] = {
        {"VisibleEntity", R"("visible": false)", &wolf,
         [&] { return !wolf.IsModelHiddenBy(HideEntityReasonFlag::Story); }},
        {"VisibleFlow", R"("visible": false)", &wolf, [&] { return wolf.flowObjectModule()->isFlowEnabled(); }},
        {"SetComponentEnable", R"("enable": false)", &lamp, [&] { return lamp.enabled(); }},
        {"VisibleAllEntity", R"("visible": false)", nullptr,
         [&] { return !wolf.IsModelHiddenBy(HideEntityReasonFlag::BlockAll); }},
        {"VisibleMainPlayer", R"("visible": false)", nullptr,
         [&] { return !pet.IsModelHiddenBy(HideEntityReasonFlag::BlockAll); }},
    };
    for (const auto& [track, setting, bound, isOn] : cases)
        for (const bool firstEndsFirst : {true, false}) {
            SCOPED_TRACE(fmt::format("{} {}", track, firstEndsFirst));
            SceneObject *first = hide(track, setting, bound), *second = hide(track, setting, bound);
            if (!firstEndsFirst) std::swap(first, second);
            EXPECT_FALSE(isOn());
            DestroyImmediate(*first);
            EXPECT_FALSE(isOn()) << "the other cut-scene is still playing";
            DestroyImmediate(*second);
            EXPECT_TRUE(isOn());
        }
    for (const bool firstEndsFirst : {true, false}) {
        SceneObject *first = hide("VisibleEntity", R"("visible": false)", &wolf),
                    *second = hide("VisibleEntityWithLayer", R"("visible": false)", &wolf);
        if (!firstEndsFirst) std::swap(first, second);
        DestroyImmediate(*first);
        EXPECT_FALSE(wolf.GetHUDEnable() || wolf.GetShadowEnable()) << "its name must not stand in the empty air";
        DestroyImmediate(*second);
        EXPECT_TRUE(wolf.GetHUDEnable() && wolf.GetShadowEnable());
    }
    rules.SetBlockAllEntity(true, true, false);
    DestroyImmediate(*hide("VisibleAllEntity", R"("visible": false)", nullptr));
    DestroyImmediate(*hide("VisibleMainPlayer", R"("visible": true)", nullptr));
    EXPECT_TRUE(wolf.IsModelHiddenBy(HideEntityReasonFlag::BlockAll)) << "a script still hides all creatures";
    EXPECT_TRUE(pet.IsModelHiddenBy(HideEntityReasonFlag::BlockAll));
    rules.SetBlockAllEntity(false, true, false);
    EXPECT_FALSE(wolf.IsModelHiddenBy(HideEntityReasonFlag::BlockAll));
}

TEST_F(ClampTest, WindowShownByCutScenesIsHiddenAgainAfterTheLast) {
    GUIMaskByScale& layer = SceneObject::Create("windows").AddComponent<GUIMaskByScale>(
        [](GUIMaskByScale& made) { made.windowType = int(GUIWindowType::WindowUI); });
    world.Frame(0);
    const auto tell = [&](const char* track) {
        Director& story = SceneObject::Create("story").AddComponent<Director>();
        world.Load(track, 9);
        story.SetAsset(director.asset());
        story.Play();
        world.Frame(0);
        return &story.sceneObject();
    };
    const char* clamp = R"({"SetUIWindowVisibleTrack": {"visible": true, "windowTypes": ["WindowUI"], "clips": [
        {"duration": 9, "asset": {"SetUIWindowVisibleClip": {}}}]}})";
    const char* clip = R"({"UICommonTrack": {"clips": [{"duration": 9, "asset": {"UIWindowVisibleClip":
        {"template": {"windowTypes": ["WindowUI"], "isVisible": true}}}}]}})";
    for (const bool isHidden : {true, false})
        for (const auto& [one, other] : {std::pair(clamp, clip), {clip, clamp}, {clip, clip}, {clamp, clamp}}) {
            if (isHidden) world.masks->MaskWindowWithId(7, int(GUIWindowType::WindowUI));
            SceneObject *first = tell(one), *second = tell(other);
            EXPECT_FALSE(layer.currentMaskState);
            DestroyImmediate(*first);
            EXPECT_FALSE(layer.currentMaskState) << "the other cut-scene is still playing";
            DestroyImmediate(*second);
            EXPECT_EQ(layer.currentMaskState, isHidden);
            world.masks->UnMaskWindowWithId(7);
            EXPECT_FALSE(layer.currentMaskState);
        }
}

TEST_F(ClampTest, TracksTolerateRemovedOrReusedTargets) {
    world.Load(R"({"VisibleEntityTrack": {"name": "t", "clips": [{"duration": 1, "asset": {"VisibleEntityClip": {}}}]}},
                  {"SetLocalScaleTrack": {"name": "t", "clips": [{"duration": 1, "asset": {"SetLocalScaleClip": {}}}]}},
                  {"MapCameraEnableTrack": {"clips": [{"duration": 1, "asset": {"MapCameraEnableClip": {}}}]}})",
               9);
    world.Bind("t", &wolf);
    world.Replay();
    EXPECT_TRUE(wolf.IsModelHiddenBy(HideEntityReasonFlag::Story));
    const Ref<Creature> body = &wolf;
    world.map->StartFollow(wolf.creaturePtr(), true);
    world.Remove(wolf);
    Creature& next = world.Spawn(TYPE_MONSTER, {34, 0, 34});
    ASSERT_EQ(&next, body.get());
    EXPECT_FALSE(world.map->defaultVcam->follow()) << "the camera must not follow a removed creature";
    EntityDefines::SetCreatureModelVisible(next, false, false, false, false, HideEntityReasonFlag::Story);
    DestroyImmediate(world.map->sceneObject());
    world.Frame(2);
    EXPECT_TRUE(next.IsModelHiddenBy(HideEntityReasonFlag::Story)) << "the new creature is hidden by another cut-scene";
}

}  // namespace
}  // namespace client
