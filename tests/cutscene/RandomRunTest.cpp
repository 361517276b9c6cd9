// Plays, seeks, pauses, skips and destroys a cut-scene with nearly all kinds of clips at random, while its creatures
// die and its scripts fail. Afterwards everything must be as before.
#include <random>

#include "client/entity/creature/HideEntityReasonFlag.h"
#include "client/entity/player/StorySystem.h"
#include "client/gui/kit/CSGUIManager.h"
#include "client/gui/masks/GUIMasks.h"
#include "engine/core/Scene.h"
#include "engine/render/Light.h"
#include "engine/render/RenderSettings.h"
#include "tests/cutscene/CutsceneWorld.h"

namespace client {
namespace {

const char* everything = R"(
    {"CreatureCommonTrack": {"name": "Wolf", "bindingVariable": "wolf", "getBindingValueOnCreate": true, "clips": [
        {"duration": 1, "asset": {"CreateActorClip": {"template": {"parent": {"name": "place"}, "creatureVariable": "actor"}}}},
        {"duration": 2, "asset": {"GetRelatedObjectClip": {"template": {"variableKeys": ["Creature", "CreatureAnim"], "variables": ["who", "moves"]}}}},
        {"start": 1, "duration": 2, "asset": {"VisibleAttchmentClip": {"template": {"visibleBodyParts": ["HP_RH"]}}}},
        {"start": 2, "duration": 1, "asset": {"CheckActorLoadFinishClip": {"template": {"creatureVariables": ["wolf", "actor"]}}}},
        {"start": 3, "duration": 1, "asset": {"CheckActorLoadFinishJumpTimeClip": {"template": {"finishLoadJumpToTime": 4}}}},
        {"start": 4, "duration": 1, "asset": {"SetDirectionClip": {"template": {"dir": 45, "isExecuteOnEveryFrame": true}}}}]}},
    {"VisibleEntityTrack": {"name": "Wolf", "bindingVariable": "wolf", "clips": [{"start": 1, "duration": 3, "asset": {"VisibleEntityClip": {}}}]}},
    {"VisibleAllEntityTrack": {"clips": [{"start": 2, "duration": 4, "asset": {"VisibleAllEntityClip": {}}}]}},
    {"TimeMachineTrack": {"name": "Jumps", "clips": [
        {"start": 7, "duration": 0.5, "asset": {"TimeMachineClip": {"action": "Marker", "markerLabel": "end"}}},
        {"start": 5, "duration": 0.5, "asset": {"TimeMachineClip": {"action": "JumpToMarker", "jumpToMark": "end", "template": {"conditionCompareAction": "Always"}}}}]}},
    {"CameraTrack": {"name": "Eye", "clips": [{"start": 1, "duration": 3, "asset": {"SetCameraEnableClip": {"template": {"levelState": "Revert"}}}},
        {"start": 2, "duration": 3, "asset": {"SetCameraParameterClip": {"template": {"levelState": "Revert"}}}}]}},
    {"MapCameraTrack": {"clips": [{"start": 1, "duration": 5, "asset": {"SetMapCameraEnableClip": {}}},
        {"start": 6, "duration": 1, "asset": {"BlendFromCameraClip": {"template": {"target": {"name": "eye"}, "isMustExecute": true}}}}]}},
    {"FogControlTrack": {"clips": [{"start": 1, "duration": 5, "easeIn": 1, "asset": {"FogControlClip": {"template": {"fogProperties": {"isFog": true, "end": 9}}}}}]}},
    {"TimeScaleTrack": {"clips": [{"start": 2, "duration": 3, "easeOut": 1, "asset": {"TimeScaleClip": {"template": {"timeScale": 0.5}}}}]}},
    {"SetLocalScaleTrack": {"name": "Lamp", "scale": [2, 2, 2], "clips": [{"start": 1, "duration": 1, "asset": {"SetLocalScaleClip": {}}}, {"start": 4, "duration": 1, "asset": {"SetLocalScaleClip": {}}}]}},
    {"SetComponentEnableTrack": {"name": "Light", "clips": [{"start": 1, "duration": 4, "asset": {"SetComponentEnableClip": {}}}]}},
    {"SetUIWindowVisibleTrack": {"windowTypes": ["WindowUI"], "clips": [{"start": 1, "duration": 1, "asset": {"SetUIWindowVisibleClip": {}}}, {"start": 3, "duration": 1, "asset": {"SetUIWindowVisibleClip": {}}}]}},
    {"UICommonTrack": {"clips": [{"start": 4.5, "duration": 1, "asset": {"UIWindowVisibleClip": {"template": {"windowTypes": ["TopUI"]}}}},
        {"start": 1, "duration": 2, "asset": {"TouchActiveClip": {}}}]}},
    {"ControlTrack": {"clips": [{"start": 1, "duration": 2, "asset": {"ControlClip": {"sourceGameObject": {"name": "place"}}}}]}},
    {"LuaCommonTrack": {"clips": [{"start": 1, "duration": 1, "asset": {"InvokeLuaMethodClip": {"template": {"tableName": "T", "functionName": "f", "isMustExecute": true}}}},
        {"start": 3, "duration": 1, "asset": {"InvokeLuaMethodClip": {"template": {"tableName": "T", "functionName": "g", "isExecuteOnEveryFrame": true}}}}]}})";

struct RandomRunTest : testing::Test {
    CutsceneWorld world;
    std::mt19937 chance;
    SceneObject& place = SceneObject::Create("place");
    SceneObject& lamp = SceneObject::Create("lamp");
    Light& light = lamp.AddComponent<Light>();
    Camera& other = SceneObject::Create("other eye").AddComponent<Camera>();
    SceneObject& shield = SceneObject::Create("shield");
    std::vector<GUIMaskBase*> layers;
    Ref<Creature> wolf;
    Strong<CutScene> scene;

    RandomRunTest() {
        for (GUIWindowType type : {GUIWindowType::WindowUI, GUIWindowType::TopUI})
            layers.push_back(&SceneObject::Create("windows").AddComponent<GUIMaskByScale>(
                [type](GUIMaskByScale& made) { made.windowType = int(type); }));
        CSGUIManager& interface = SceneObject::Create("interface").AddComponent<CSGUIManager>();
        interface.UICanvas.resize(size_t(interface.UITouchMaskID) + 1, &shield.transform());
        shield.SetActive(false);
        scene = world.Load(everything, 8);
        Dress(*world.director);
    }
    int Pick(int count) { return int(chance() % unsigned(count)); }

    void Dress(Director& director) {
        director.clock = DirectorClock::Unscaled;
        director.SetAsset(scene);
        director.SetReferenceValue("place", &place);
        director.SetReferenceValue("eye", &other);
        for (const auto& [track, object] : std::initializer_list<std::pair<const char*, Object*>>{
                 {"Eye", &other}, {"Lamp", &lamp}, {"Light", &light}})
            TimelineUtility::SetPlayableDirectorBinding(&director, track, object);
        if (wolf) director.GetComponent<TimelineVariables>()->Set("wolf", wolf.get());
    }
    // Creates a new director if the last one was destroyed.
    Director& Stage() {
        if (world.director) return *world.director;
        SceneObject& stage = SceneObject::Create("Stage");
        world.director = &stage.AddComponent<Director>([](Director& made) { made.playOnAwake = false; });
        world.variables = &stage.AddComponent<TimelineVariables>();
        stage.AddComponent<TimelineBehaviour>();
        Dress(*world.director);
        return *world.director;
    }

    std::string Look() {
        const RenderSettings& air = RenderSettings::active();
        std::string look =
            fmt::format("fog {} {} time {} map {} eye {} {} lamp {} {} place {} touch {}", air.fog.get(),
                        air.fogEndDistance.get(), Time::scale(), world.eye->enabled(), other.enabled(), other.depth,
                        light.enabled(), lamp.transform().localScale().x, place.activeSelf(), !shield.activeSelf());
        for (GUIMaskBase* layer : layers) look += layer->currentMaskState ? " masked" : " shown";
        for (auto& [handle, creature] : world.entities->entities())
            look += creature->IsModelHiddenBy(HideEntityReasonFlag::Story | HideEntityReasonFlag::BlockAll) ? " hidden"
                                                                                                            : "";
        return look;
    }

    void Act() {
        Director& director = Stage();
        switch (Pick(12)) {
            case 0:
            case 1:
            case 2:
                director.Play();
                break;
            case 3:
                director.Pause();
                break;
            case 4:
                director.Resume();
                break;
            case 5:
                director.SetTime(double(Pick(90)) / 10);
                break;
            case 6:
                director.Stop();
                break;
            case 7:
                DestroyImmediate(director.sceneObject());
                break;
            case 8:
                director.endMode = DirectorEnd(Pick(3));
                break;
            case 9:
                if (wolf && !wolf->isInPool()) world.Remove(*wolf);
                break;
            case 10:
                wolf = &world.Spawn(TYPE_MONSTER, {30, 0, 30});
                world.variables->Set("wolf", wolf.get());
                break;
            default: {
                const char* inside[] = {"",
                                        "error('oops')",
                                        "TimelineManager.Stop('Stage')",
                                        "TimelineManager.StartWithTag('Stage')",
                                        "TimelineManager.SetTime('Stage', 0)",
                                        "TimelineManager.Pause('Stage')"};
                world.scripts.Run(fmt::format("function onCall() {} end", inside[Pick(6)]));
            }
        }
    }
};

TEST_F(RandomRunTest, RandomlyInterruptedCutSceneRestoresEverything) {
    world.Frame(0);
    const std::string before = Look();
    for (unsigned round = 0; round < 60; ++round) {
        chance.seed(round);
        for (int step = 0; step < 60; ++step) {
            Act();
            world.Frame(float(Pick(6)) * 0.1f);
        }
        world.scripts.Run("onCall = nil");
        Stage().Stop();
        place.transform().DetachChildren();
        if (wolf && !wolf->isInPool()) world.Remove(*wolf);
        world.Frame(0.02f);
        ASSERT_EQ(Look(), before) << "round " << round;
        world.TakeCalls();
        for (const std::string& complaint : world.TakeComplaints()) EXPECT_THAT(complaint, testing::HasSubstr("oops"));
    }
}

TEST_F(RandomRunTest, EverythingIsRestoredHoweverTheCutSceneEnds) {
    wolf = &world.Spawn(TYPE_MONSTER, {30, 0, 30});
    world.variables->Set("wolf", wolf.get());
    world.Frame(0);
    const std::string before = Look();
    const std::vector<std::pair<const char*, std::function<void()>>> ends{
        {"played out", [&] { world.Frames(100, 0.2f); }},
        {"skipped", [&] { world.scripts.Run("TimelineManager.Stop('Stage')"); }},
        {"logged out",
         [&] {
             StorySystem::Instance().LeaveGameState();
             world.director->Stop();
         }},
        {"its map has gone", [&] { DestroyImmediate(world.director->sceneObject()); }},
        {"switched off", [&] { world.director->sceneObject().SetActive(false); }},
    };
    for (const auto& [how, end] : ends) {
        for (float moment : {0.1f, 1.5f, 2.5f, 4.2f}) {
            Stage().sceneObject().SetActive(true);
            StorySystem::Instance().SetStoryState(eStoryState::eRunning);
            world.director->Play();
            world.Frame(0);
            world.Frame(moment);
            end();
            StorySystem::Instance().SetStoryState(eStoryState::eNone);
            EXPECT_EQ(Look(), before) << how << " at " << moment;
        }
    }
}

}  // namespace
}  // namespace client
