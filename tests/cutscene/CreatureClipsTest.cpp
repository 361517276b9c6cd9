// Clips that create, find, dress and turn creatures.
#include "client/actor/model/Actor.h"
#include "client/actor/slots/AttachmentSlot.h"
#include "client/cutscene/tracks/calls/TimeMachine.h"
#include "client/cutscene/tracks/creatures/ModelWaitClips.h"
#include "client/entity/clips/ActorAnimCameraEvents.h"
#include "client/entity/control/MoveControl.h"
#include "client/entity/kinds/Avatar.h"
#include "client/entity/world/EntityPool.h"
#include "engine/animation/Animator.h"
#include "tests/cutscene/CutsceneWorld.h"
#include "tests/entity/ServerWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct CreatureClipsTest : testing::Test {
    CutsceneWorld world;
    Director& director = *world.director;
    TimelineVariables& variables = *world.variables;
    Creature& hero = *world.hero;

    void Play(const std::string& clip, const std::string& values, Creature* bound, bool onCreate = false) {
        world.Load(fmt::format(R"({{"CreatureCommonTrack": {{"name": "who", "getBindingValueOnCreate": {}, "clips": [
            {{"duration": 1, "asset": {{"{}": {{"template": {{{}}}}}}}}}]}}}})",
                               onCreate, clip, values),
                   9);
        world.Bind("who", bound);
        world.Replay();
    }
};

TEST_F(CreatureClipsTest, CutSceneActorsAreCreatedOnceAndInTheirOwnEntityWorld) {
    Play("CreateActorClip", R"("parent": {"name": "nowhere"}, "creatureVariable": "other")", nullptr);
    EXPECT_EQ(variables.FindVariable("other"), nullptr);
    SceneObject& place = SceneObject::Create("place");
    place.SetLayer(5);
    director.SetReferenceValue("place", &place);
    const std::string values = R"("parent": {"name": "place"}, "creatureVariable": "guard", "modelRootVariable": "root",
        "attachmentPartList": [5], "attachmentIdList": [0, 7])";
    Play("CreateActorClip", values, nullptr);
    auto* guard = variables.Get<ActAvatar>("guard");
    ASSERT_NE(guard, nullptr);
    EXPECT_EQ(guard->transform().parent(), &place.transform());
    EXPECT_EQ(guard->name(), "ActorModel");
    EXPECT_EQ(guard->actor()->runtimeRendererLayer(), 5);
    EXPECT_NE(guard->entityWorld(), EntityManager::Instance());
    EXPECT_FALSE(variables.Get<SceneObject>("root")->activeSelf());
    director.Stop();
    EXPECT_EQ(place.transform().childCount(), 1) << "the actor must stay after the cut-scene";
    world.Replay();
    EXPECT_EQ(place.transform().childCount(), 1) << "playing twice must not create a second actor";
    director.SetTime(5);
    world.Frame(0.1f);
    director.SetTime(0);
    world.Frame(0.1f);
    EXPECT_EQ(place.transform().childCount(), 1) << "returning to the clip must not create a second actor";
    auto& again = SceneObject::Create("again").AddComponent<Director>([](Director& made) { made.playOnAwake = false; });
    again.SetReferenceValue("place", &place);
    again.SetAsset(director.asset());
    DestroyImmediate(director.sceneObject());
    again.Play();
    world.Frame(0);
    EXPECT_EQ(place.transform().childCount(), 1) << "another director must not create a second actor";
}

TEST_F(CreatureClipsTest, RelatedObjectsOfACreatureAreStoredOnlyOnceAllExist) {
    const std::string all =
        R"("variableKeys": ["CreatureBodyTr", "Creature", "Creature"], "variables": ["body", "who", "again"])";
    Play("GetRelatedObjectClip", all, &hero, true);
    EXPECT_EQ(variables.FindVariable("who"), nullptr) << "the creature has no model yet";
    SceneObject& body = SceneObject::Create("body");
    hero.actor()->SetMainAsset(body);
    world.Frame(0.1f);
    EXPECT_EQ(variables.Get<Transform>("body"), &body.transform());
    EXPECT_EQ(variables.Get<Creature>("who"), &hero);
    EXPECT_EQ(variables.FindVariable("again"), nullptr);

    Play("GetRelatedObjectClip", R"("variableKeys": ["CreatureAnim"], "variables": ["moves"])", &hero, true);
    EXPECT_NE(hero.GetComponent<Animator>(), nullptr) << "the missing component must be created";
    director.Stop();
    EXPECT_EQ(hero.GetComponent<Animator>(), nullptr);
}

TEST_F(CreatureClipsTest, CreaturesAreFoundEvenWhileTheyAreBeingRemoved) {
    const std::string values =
        R"("id": -1, "entityType": "TYPE_MONSTER", "variableKeys": ["Creature"], "variables": ["wolf"], "executeOnAwake": )";
    Play("FindEntityClip", values + "false", nullptr);
    EXPECT_EQ(variables.FindVariable("wolf"), nullptr);
    Creature& wolf = world.Spawn(TYPE_MONSTER, {30, 0, 30});
    world.Frame(0.1f);
    EXPECT_EQ(variables.Get<Creature>("wolf"), &wolf);
    variables.Set("wolf", nullptr);
    director.Stop();
    world.Remove(wolf, 5);
    world.Load(Clip("CreatureCommonTrack", "FindEntityClip", Template(values + "true")));
    director.Play();
    EXPECT_EQ(variables.Get<Creature>("wolf"), &wolf) << "the creature is still waiting for its removal";
}

TEST_F(CreatureClipsTest, AttachmentPointsArePassedToOtherClips) {
    Play("GetAttachmentPointToVariableClip", R"("executeOnAwake": false, "variable": "self")", &hero);
    EXPECT_EQ(variables.Get<SceneObject>("self"), &hero.sceneObject());
    Play("GetAttachmentPointToVariableClip", R"("variable": "hand", "attachmentPointName": "HP_RH")", &hero, true);
    EXPECT_EQ(variables.FindVariable("hand"), nullptr) << "there is no such attachment point";
    director.SetReferenceValue("hand", &hero);
    Play("GetAttachmentPointSetToOtherClip", R"("propertyName": "hand", "attachmentPointName": "HP_RH")", &hero, true);
    EXPECT_EQ(director.GetReferenceValue("hand"), nullptr);
}

TEST_F(CreatureClipsTest, BodyPartsStayHiddenUntilTheLastCutSceneEnds) {
    const auto isHidden = [&](eBodyParts part) {
        const AttachmentSlot* slot = hero.actor()->GetAttachmentSlot(part);
        return slot && slot->isHidden;
    };
    const std::string parts = R"("visibleBodyParts": ["HP_HAIR", "HP_RH"])";
    Director& other = SceneObject::Create("other story").AddComponent<Director>();
    for (const bool onCreate : {false, true}) {
        Play("VisibleAttchmentClip", parts, &hero, onCreate);
        other.SetAsset(director.asset());
        other.SetBinding(*director.asset()->tracks[0], &hero);
        other.Play();
        world.Frame(0);
        EXPECT_TRUE(isHidden(eBodyParts::HP_HAIR) && isHidden(eBodyParts::HP_RH));
        hero.HideBodyPart(true, eBodyParts::HP_HAIR);  // The player's own hair is hidden by a hat.
        (onCreate ? other : director).Stop();
        EXPECT_TRUE(isHidden(eBodyParts::HP_RH)) << "the other cut-scene is still playing";
        (onCreate ? director : other).Stop();
        EXPECT_FALSE(isHidden(eBodyParts::HP_RH));
        EXPECT_TRUE(isHidden(eBodyParts::HP_HAIR));
        hero.HideBodyPart(false, eBodyParts::HP_HAIR);
        EXPECT_FALSE(isHidden(eBodyParts::HP_HAIR));
    }
    Play("VisibleAttchmentClip", parts + R"(, "isRevertOnEnd": false)", &hero);
    director.Stop();
    EXPECT_TRUE(isHidden(eBodyParts::HP_RH));
}

TEST_F(CreatureClipsTest, AnimationEventsShakeAndMoveTheCamera) {
    auto* source = new ActorAnimEventCinemachineImpulseSource;
    ActorAnimEventCinemachineImpulseSourceScriptableObject shake;
    shake.m_ActorAnimEventCinemachineImpulseSource = source;
    shake.m_Velocity = {0, 1, 0};
    auto shaken = [&] {
        world.Frame(0.1f);
        return ImpulseListener::ShakeAt(hero.GetPosition3D(), 1, false).length() > 0;
    };
    shake.Apply(&hero, hero.transform());
    EXPECT_FALSE(shaken());
    shake.m_CinemachineImpulseSourceMode = CinemachineImpulseSourceMode::CameraXYPlane;
    shake.Apply(nullptr, hero.transform());
    EXPECT_TRUE(shaken());

    ActorAnimEventSetCameraFollowSourceScriptableObject follow;
    follow.sourceBoneName = "head";
    follow.overrideTrackObjectOffset = true;
    follow.trackObjectOffset = {0, 3, 0};
    const FramingFollower& camera = *world.map->defaultVcam->GetComponent<FramingFollower>();
    const Vec3 before = camera.trackedObjectOffset;
    follow.Apply(&hero, hero.transform());
    EXPECT_EQ(camera.trackedObjectOffset, (Vec3{0, 3, 0}));
    follow.sourceBoneName = "";
    follow.Apply(&hero, hero.transform());
    EXPECT_EQ(camera.trackedObjectOffset, before);
}

TEST(SetDirectionClipTest, OnlyThePlayersRotationIsSentToTheServerAndOnlyOnce) {
    WithCutscenes<ServerWorld> world;
    Creature& wolf = world.Spawn(TYPE_MONSTER, {30, 0, 30});
    for (Creature* turned : {&wolf, world.hero.get()}) {
        world.Load(
            Clip("CreatureCommonTrack", "SetDirectionClip", Template(R"("dir": 90, "isExecuteOnEveryFrame": true)")));
        world.Bind("CreatureCommonTrack", turned);
        world.Replay();
        world.Frames(3, 0.1f);
        EXPECT_NEAR(turned->Dir(), 90, 0.01);
    }
    MoveControl::Req_Turn(1);
    EXPECT_THAT(world.Heard(2), ElementsAre("1.3 5a00", "1.3 0100"));
}

TEST_F(CreatureClipsTest, EntityTypeComparisonSetsTheCondition) {
    for (const char* action : {"Equal", "NotEqual"}) {
        world.Load(fmt::format(R"({{"CreatureCommonTrack": {{"name": "who", "clips": [{{"duration": 1, "asset":
            {{"CompareEntityTypeClip": {{"template": {{"compareEntityType": "TYPE_MAIN_PLAYER",
                "conditionCompareAction": "{}", "compareValToTrackName": "Jumps"}}}}}}}}]}}}},
            {{"TimeMachineTrack": {{"name": "Jumps", "clips": [{{"start": 0.5, "duration": 1, "asset": {{"TimeMachineClip": {{
                "action": "JumpToTime", "jumpToTime": 7, "template": {{"conditionCompareAction": "Equal"}}}}}}}}]}}}})",
                               action),
                   9);
        world.Bind("who", &hero);
        world.Replay();
        world.Frame(0.75f);
        EXPECT_EQ(director.time(), action == std::string("Equal") ? 7 : 0.75);
    }
}

TEST_F(CreatureClipsTest, WaitingForModelsEndsWithATimeout) {
    SceneObject& sign = SceneObject::Create("sign");
    director.SetReferenceValue("sign", &sign);
    const std::string wait = R"("target": {"name": "sign"}, "creatureVariables": ["wolf"], "finishStopDirector": true)";
    sign.SetActive(false);
    Play("CheckActorLoadFinishClip", wait, nullptr);
    EXPECT_TRUE(sign.activeSelf()) << "there is no creature to wait for";
    EXPECT_FALSE(director.isPlaying());

    // The clip must also stop waiting for a creature whose model can't load, and for a creature that is removed.
    for (bool goes : {false, true}) {
        sign.SetActive(false);
        Creature& wolf = world.Spawn(TYPE_MONSTER, {30, 0, 30});
        variables.Set("wolf", &wolf);
        world.Load(fmt::format(
            R"({{"CreatureCommonTrack": {{"clips": [{{"duration": 9, "asset": {{"CheckActorLoadFinishClip": {{"template": {{{}}}}}}}}}]}}}})",
            wait));
        world.Replay();
        world.Frames(5, 0.1f);
        EXPECT_FALSE(sign.activeSelf());
        if (goes) world.Remove(wolf);
        world.Frames(goes ? 1 : 40, 0.1f);
        EXPECT_TRUE(sign.activeSelf());
    }

    // While the creature's model loads, the cut-scene repeats the last half second of the clip.
    Creature& wolf = world.Spawn(TYPE_MONSTER, {30, 0, 30});
    world.Load(R"({"CreatureCommonTrack": {"name": "who", "clips": [{"start": 1, "duration": 1, "asset":
        {"CheckActorLoadFinishJumpTimeClip": {"template": {"finishLoadJumpToTime": 5}}}}]}})",
               9);
    world.Bind("who", &wolf);
    world.Replay();
    for (int i = 0; i < 25; ++i) {
        world.Frame(0.1f);
        EXPECT_LE(director.time(), 2);
    }
    world.Remove(wolf);
    world.Frame(0.1f);
    EXPECT_GE(director.time(), 5);
}

}  // namespace
}  // namespace client
