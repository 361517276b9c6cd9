// Stages with real characters, skills, bundles and behaviour trees.
#include "client/actor/model/Actor.h"
#include "client/cutscene/stage/ActorFakeSkillStage.h"
#include "client/cutscene/stage/ArenaCameraRoot.h"
#include "client/cutscene/stage/MovieStageScene.h"
#include "client/entity/kinds/Avatar.h"
#include "client/entity/player/PlayerInput.h"
#include "client/entity/player/StorySystem.h"
#include "client/entity/trains/Train.h"
#include "client/gamestate/GameStateTypes.h"
#include "client/hud/IHUDTextCanvas.h"
#include "engine/animation/Animation.h"
#include "tests/cutscene/CutsceneWorld.h"
#include "tests/entity/SkillWorld.h"
#include "tests/entity/WolfWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Records the damage numbers that a stage shows: kind, text, HUD root.
struct Numbers : Component, IHUDTextCanvas {
    std::vector<std::string> flown;
    void Awake() override { IHUDTextCanvas::SetInstance(this); }
    void SpawnSpriteText(int which, const Vec3&, const std::string& text, const Vec3&, int root) override {
        flown.push_back(fmt::format("{} {} {}", which, text, root));
    }
    std::vector<std::string> Take() { return std::exchange(flown, {}); }
    BOOST_DESCRIBE_CLASS(Numbers, (Component), (), (), ())
};

// Two characters, "a" and "b"; skill 7 takes one second and hits after half of it.
struct StageTest : testing::Test {
    WithCutscenes<SkillWorld> world;
    Numbers* numbers = nullptr;

    StageTest() {
        RegisterGameStateTypes();
        AddBehaviourKinds();
        Register<Numbers>("Test.Numbers");
        numbers = &SceneObject::Create("numbers").AddComponent<Numbers>();
        world.Skill(7, [](skillconfig& skill, skillaction& action) {
            skill.behaviorTime = 1000;
            skill.delayTime = {{0, 500}};
            action.resultType = 3;
        });
    }
    static std::string Template(const std::string& kind, const std::string& more = "") {
        const char* figure =
            R"({{"name": "{}", "components": {{"ActAvatar": {{}}, "ActionManager": {{}}, "MovieActor": {{}}}}}})";
        return fmt::format(
            R"({{"name": "Stage", "components": {{"{}": {{"Actors": ["plane/a", "plane/b"], "ActorPlane": "plane",
            "StageCamera": "stage eye"{}}}}}, "children": [{{"name": "plane", "children": [{}, {}]}},
            {{"name": "stage eye", "components": {{"Camera": {{}}}}}}]}})",
            kind, more, fmt::format(fmt::runtime(figure), "a"), fmt::format(fmt::runtime(figure), "b"));
    }
    template <class Stage>
    Stage& Make(const std::string& kind, const std::string& more = "") {
        const std::string name = fmt::format("stage{}.ab", ++made_);
        Bundle* bundle = Bundle::Open(PackBundle(name, {{"stage", "template", Template(kind, more)}}), name);
        Stage& stage = *Instantiate(*bundle->Load<engine::Template>("stage")).GetComponent<Stage>();
        world.Frame(0.02f);
        return stage;
    }

private:
    int made_ = 0;
};

Variant Blow(const char* who, const char* whom, int damage, int skill = 7) {
    return Variant::List{who, whom, 1, skill, 0, 1, 0, Variant::List{0, damage}};
}
Variant Death(const char* who) {
    return Variant::List{who, "", 0, 1080, 0, 1, 0};
}

TEST_F(StageTest, StageDisablesOtherCamerasUntilItEnds) {
    CameraStateModule& states = world.map->cameraStateModule();
    Camera& other = SceneObject::Create("other").AddComponent<Camera>();
    other.sceneObject().SetTag("MainCamera");
    for (const char* end : {"Fini", "KillSelf", "destroyed"}) {
        auto& stage = Make<MovieStage>("MovieStage");
        stage.Init();
        EXPECT_FALSE(world.eye->enabled());
        EXPECT_FALSE(other.enabled());
        states.Push(CameraStateType::BlurScreen, false);
        states.Pop(CameraStateType::BlurScreen);
        EXPECT_FALSE(world.eye->enabled()) << "closing a window must not enable the map camera behind the stage";
        if (end == std::string("Fini")) stage.Fini();
        if (end == std::string("KillSelf")) stage.KillSelf();
        if (end == std::string("destroyed")) DestroyImmediate(stage.sceneObject());
        EXPECT_TRUE(world.eye->enabled()) << end;
        EXPECT_TRUE(other.enabled()) << end;
    }

    // The player skips the stage while it shows the map for a moment, so the call that would return to the stage comes
    // too late.
    auto& skipped = Make<MovieStage>("MovieStage");
    skipped.EnableSceneCamera();
    EXPECT_TRUE(world.eye->enabled());
    skipped.Fini();
    skipped.DisableSceneCamera();
    EXPECT_TRUE(world.eye->enabled());

    SceneObject& closed = SceneObject::Create("closed");
    closed.SetActive(false);
    closed.AddComponent<MovieStage>().Init();
    EXPECT_FALSE(world.eye->enabled());
    DestroyImmediate(closed);
    world.Frame(0.02f);
    EXPECT_TRUE(world.eye->enabled()) << "must be restored even if the stage was never activated";
}

TEST_F(StageTest, EndingOneOfTwoStagesKeepsTheOthersSettings) {
    Register<PlayerInput>("Test.PlayerInput");
    SceneObject& hands = SceneObject::Create("hands");
    hands.AddComponent<PlayerInput>();
    const auto hears = [] { return Gestures::doubleTap.size() > 0; };
    Camera& other = SceneObject::Create("other").AddComponent<Camera>();
    other.sceneObject().SetTag("MainCamera");
    for (const bool firstEndsFirst : {true, false}) {
        SCOPED_TRACE(firstEndsFirst);
        auto *first = &Make<MovieStage>("MovieStage"), *second = &Make<MovieStage>("MovieStage");
        first->EnableTouch(true);
        second->EnableTouch(true);
        if (!firstEndsFirst) std::swap(first, second);
        first->KillSelf();
        EXPECT_FALSE(hears() || Gestures::sparesInterface || world.eye->enabled());
        EXPECT_TRUE(second->StageCamera->enabled() && !other.enabled());
        PlayerInput::UnSubcribe();  // A cut-scene has disabled the player's input, too.
        second->KillSelf();
        EXPECT_FALSE(hears()) << "input must stay disabled because of the cut-scene";
        EXPECT_TRUE(Gestures::sparesInterface && world.eye->enabled() && other.enabled());
        PlayerInput::Subscribe();
        EXPECT_TRUE(hears());
    }
}

TEST_F(StageTest, ArenaCameraReplacesTheMapCameraWhileItExists) {
    IMainCameraController* before = GameFrame::mainMapCameraRoot();
    Camera& eye = SceneObject::Create("arena's eye").AddComponent<Camera>();
    ArenaCameraRoot& arena = SceneObject::Create("arena").AddComponent<ArenaCameraRoot>();
    arena.arenaCamera = &eye;
    world.Frame(0.02f);
    EXPECT_EQ(GameFrame::mainMapCamera(), &eye);
    EXPECT_THROW(arena.SetFollowTarget(nullptr, true), NotImplemented);
    ArenaCameraRoot& second = SceneObject::Create("second arena").AddComponent<ArenaCameraRoot>();
    world.Frame(0.02f);
    DestroyImmediate(arena.sceneObject());
    EXPECT_EQ(GameFrame::mainMapCameraRoot(), &second);
    DestroyImmediate(second.sceneObject());
    EXPECT_EQ(GameFrame::mainMapCameraRoot(), before);
}

TEST_F(StageTest, StageCharactersArePlacedDressedAndTurned) {
    auto& stage = Make<MovieStage>("MovieStage");
    stage.SetActorOrgPosition({1, 0, 2, 3, 0, 4});
    EXPECT_THROW(stage.SetActorOrgPosition({0, 0, 0, 0, 0, 0, 0, 0, 0}), OutOfRange);
    stage.SetActorOrgPosition({1, 0, 2, 3, 0, 4});
    stage.CreateModel(1, "wolf", 90, 0, 0, 0, {});
    const MovieActor* wolf = stage.FindActor("wolf");
    ASSERT_NE(wolf, nullptr);
    EXPECT_EQ(wolf->transform().position(), (Vec3{3, 0, 4}));
    EXPECT_NEAR(wolf->creature()->Dir(), 90, 0.1);
    EXPECT_EQ(wolf->GroundY, 0.25f);
    EXPECT_EQ(wolf->creature()->entityWorld(), wolf);
    stage.CreateModel(1, "", -1, 0, 0, 0, {});
    EXPECT_NEAR(wolf->creature()->Dir(), 90, 0.1);
    EXPECT_THROW(stage.CreateModel(2, "", 0, 0, 0, 0, {}), OutOfRange);
    EXPECT_THROW(stage.CreateModel(0, "", 0, 0, 0, 0, {5}), BadArgument);
    EXPECT_GT(Make<MovieStage>("MovieStage").Actors[0]->thisHandle(), wolf->thisHandle())
        << "handles must never be reused";

    world.TakeComplaints();  // Discards the warnings that the tables contain no bodies.

    Transform& plane = *stage.ActorPlane;
    stage.SetAutoRotaion(1, true);
    world.Frame(0.1f);
    EXPECT_NEAR(plane.eulerAngles().y, 10, 1.1);
    stage.SetAutoRotaion(1, false);
    stage.SetRotation(0, 0, 0);
    stage.SetRotationSpeed(2);
    stage.SetRotationSpeed(2);
    Gestures::swipe.Fire({.deltaPosition = {-5, 0}});
    EXPECT_NEAR(plane.eulerAngles().y, 10, 0.1);
    stage.SetAutoRotaion(1, true);
    Gestures::swipe.Fire({.deltaPosition = {0, 0}});
    world.Frame(0.1f);
    EXPECT_NEAR(plane.eulerAngles().y, 10, 0.1) << "the character must not turn by itself while it is dragged";
    Gestures::swipeEnd.Fire({});
    world.Frame(0.1f);
    EXPECT_GT(plane.eulerAngles().y, 11);
}

TEST_F(StageTest, CharacterStaysOnItsStageAfterACharge) {
    Creature& fighter = *Make<MovieStage>("MovieStage").Actors[0]->creature();
    fighter.transform().SetPosition({10, -400, 10});
    fighter.StartMoveTween({12, -400, 10}, Ease::Linear, 10, true);
    world.Frames(5, 0.1f);
    EXPECT_EQ(fighter.GetPosition3D(), Vec3(12, -400, 10)) << "the map's ground must not attract it";
}

TEST_F(StageTest, CharacterWithoutACreatureThrowsInScripts) {
    auto& stage = Make<MovieStage>("MovieStage");
    DestroyImmediate(*stage.Actors[0]->creature());
    for (const char* change : {"SetAnimation", "ChangeModel", "ChangeWeapon", "ChangeWing"})
        EXPECT_THROW(Call(stage, change, {0, 1}), MissingObject) << change;
    EXPECT_THROW(Call(stage, "ChangeBodyComponent", {0, 1, 1}), MissingObject);
}

TEST(StageActorTest, WalkAnimationStartsOnceTheBodyIsLoaded) {
    WolfWorld home;
    RegisterCutsceneTypes();
    SceneObject& object = SceneObject::Create("figure");
    const ActAvatar& figure = object.AddComponent<ActAvatar>();
    MovieActor& staged = object.AddComponent<MovieActor>();
    figure.actor()->LoadMainAsset(1);
    staged.Move({0, 0, 20}, ActorAnimationID::walk, 2, nullptr);
    ASSERT_TRUE(home.world.RunUntil([&] { return figure.actor()->IsBodyReady(); }));
    EXPECT_EQ(figure.actor()->actorAnimator()->GetInteger("nStateID"), ActorAnimationID::walk);
}

TEST_F(StageTest, SkillsShowTheirDamageWhenTheyHit) {
    auto& stage = Make<MovieStage>("MovieStage");
    stage.UseSkill(0, 0, 7, false, {}, stage.FindActorObject("b"), MovieActor::Damage{1, 125});
    world.Frames(4, 0.1f);
    EXPECT_THAT(numbers->Take(), IsEmpty());
    EXPECT_EQ(stage.Actors[0]->actionManager()->CurrentActionStatus(), ActionStatus::Running);
    world.Frames(2, 0.1f);
    EXPECT_THAT(numbers->Take(), ElementsAre("1 暴125 2"));
    stage.UseSkill(0, 0, 99, false, {}, stage.FindActorObject("b"), MovieActor::Damage{0, 1});
    stage.UseSkill(0, 0, 7, false, {}, &SceneObject::Create("stone"), MovieActor::Damage{0, 1});
    world.Frames(9, 0.1f);
    EXPECT_THAT(numbers->Take(), IsEmpty()) << "unknown skills and targets that are no creatures must do no damage";
}

// ---- battles

struct BattleTest : StageTest {
    MovieAnimationStage& stage = Make<MovieAnimationStage>("MovieAnimationStage", R"(, "PreDefineEventList": [
        {"id": "hit", "self": "plane/b", "action": "eDamage", "eventID": 1, "event_param0": 12.7}])");
    std::vector<std::string> told;

    BattleTest() {
        BindClass<MovieAnimationStage>();
        world.scripts.Set("stage", &stage);
        stage.delegatePlayback.Add([this](const MovieAnimationStage::Playback& playback) {
            told.push_back(
                fmt::format("{} {} {}", playback.self, playback.target, playback.damage ? playback.damage->value : -1));
        });
        stage.delegateBattleComplete.Add([this] { told.push_back("over"); });
    }
    std::vector<std::string> Take() { return std::exchange(told, {}); }
};

TEST_F(BattleTest, ScriptedBattleRunsInOrder) {
    world.scripts.Run(R"(
        stage:BindOnPlayback(function(who, whom, kind, value) calls[#calls + 1] = who .. " " .. whom .. " " .. value end)
        stage:BindBattleComplete(function() calls[#calls + 1] = "over" end)
        stage:ScheduleInput({{"a", "b", 1, 7, 0, 1, 0, {0, 10}}, {"b", "a", 1, 7, 0, 1, 0, {1, 20}},
                             {"a", "b", 1, 7, 0, 1, 0, {0, 30}}, {"b", "a", 1, 99, 0, 1, 0},
                             {"b", "", 0, 1080, 0, 1, 0}}, 2, 1)
        stage:RunBattleAnimation())");
    EXPECT_THAT(world.TakeCalls(), ElementsAre("a b 10", "b a 20"));
    world.Frames(11, 0.1f);
    EXPECT_THAT(world.TakeCalls(), ElementsAre("a b 30", "b a 0")) << "each attack must wait for the previous skill";
    EXPECT_THAT(numbers->Take(), ElementsAre("0 10 2", "1 暴20 2"));
    world.Frames(11, 0.1f);
    EXPECT_THAT(world.TakeCalls(), ElementsAre("over")) << "the battle must end once one side has no attacks left";
    EXPECT_EQ(stage.FindActor("b")->actionManager(), nullptr) << "a dead character must not act any more";
    world.Frames(30, 0.1f);
    EXPECT_THAT(world.TakeCalls(), IsEmpty());
    EXPECT_THROW(world.scripts.Run("stage:ScheduleInput({{'a', 'b'}}, 2, 1)"), ScriptError);
}

TEST_F(BattleTest, BattleCompletesOnceHoweverItEnds) {
    stage.ScheduleInput({{}}, 2, 1);
    stage.RunBattleAnimation();
    stage.RunBattleAnimation();
    EXPECT_THAT(Take(), ElementsAre("over")) << "a battle without attacks must end at once";

    stage.ScheduleInput({{Blow("a", "b", 1), Blow("b", "a", 2)}}, 2, 1);
    stage.RunBattleAnimation();
    world.Frames(30, 0.1f);
    EXPECT_THAT(Take(), ElementsAre("a b 1", "b a 2", "over"))
        << "the battle must complete once if both sides end in one frame";
    stage.JumpMovie();
    EXPECT_THAT(Take(), IsEmpty());

    stage.ScheduleInput({{Blow("a", "b", 10), Blow("b", "a", 1), Blow("a", "b", 20), Death("b"),
                          Variant::List{"a", "b", 1, 7, 0, 1, 0}}},
                        2, 1);
    stage.RunBattleAnimation();
    Take();
    stage.JumpMovie();
    EXPECT_THAT(Take(), ElementsAre("a b 20", "over"));
    world.Frames(30, 0.1f);
    EXPECT_THAT(Take(), IsEmpty()) << "nothing must be left for the next battle";

    // A listener may destroy the stage when it is notified of an attack.
    stage.delegatePlayback.Add([this](const auto&) { stage.KillSelf(); });
    stage.ScheduleInput({{Blow("a", "b", 1), Blow("b", "a", 2)}}, 2, 1);
    stage.RunBattleAnimation();
    EXPECT_THAT(Take(), ElementsAre("a b 1"));
    EXPECT_TRUE(world.eye->enabled());
}

TEST_F(BattleTest, DefeatedCharacterFightsInTheNextBattle) {
    for (int battle = 0; battle < 2; ++battle) {
        stage.ScheduleInput({{Blow("b", "a", 1), Death("b")}}, 2, 1);
        stage.RunBattleAnimation();
        ASSERT_TRUE(stage.FindActor("b")->actionManager());
        EXPECT_EQ(stage.FindActor("b")->actionManager()->CurrentActionStatus(), ActionStatus::Running);
        world.Frames(30, 0.1f);
        EXPECT_THAT(Take(), ElementsAre("b a 1", "over"));
        EXPECT_FALSE(stage.FindActor("b")->actionManager());
    }
}

// Saved events, clips and cut-scenes call the stage's operations by these names.
TEST_F(BattleTest, StageOperationsAreCalledByName) {
    stage.ScheduleInput({{Blow("a", "b", 1), Blow("b", "a", 2)}}, 2, 1);
    stage.RunBattleAnimation();
    Take();
    EXPECT_FALSE(world.eye->enabled());
    const std::tuple<const char*, Variant::List, std::function<bool()>> calls[] = {
        {"EnableSceneCamera", {}, [&] { return world.eye->enabled(); }},
        {"DisableSceneCamera", {}, [&] { return !world.eye->enabled(); }},
        {"SetIsRealWorld", {true}, [] { return true; }},
        {"PlayTargetAniamtor",
         {"a", 12, false, 1.0f},
         [&] { return stage.FindActor("a")->creature()->actor()->CurrentAnimationID() == 12; }},
        {"RunNextPlayback", {"a"}, [] { return true; }},
        {"OnBattleComplete", {}, [&] { return Take() == std::vector<std::string>{"over"}; }}};
    for (const auto& [name, arguments, isDone] : calls) {
        EXPECT_TRUE(Call(stage, name, arguments)) << name;
        EXPECT_TRUE(isDone()) << name;
    }
    world.Frames(30, 0.1f);
    EXPECT_THAT(Take(), IsEmpty()) << "the battle is over already";
}

TEST_F(BattleTest, PredefinedEventsRunAndActorsMove) {
    stage.RunPreDefineAction("hit");
    EXPECT_THAT(numbers->Take(), ElementsAre("1 12 1"));
    stage.RunPreDefineAction("miss");
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("RunPreDefineAction unable to find id miss"));
    stage.MoveActor("a", {10, 0, 0}, 1, 3, 7);
    world.Frames(15, 0.1f);
    EXPECT_NEAR(stage.FindActor("a")->transform().position().x, 3, 0.2) << "the actor must only go part of the way";
    EXPECT_EQ(stage.FindActor("a")->actionManager()->CurrentActionStatus(), ActionStatus::Running);
}

// ---- scenes from bundles

struct StageSceneTest : StageTest {
    MovieStageScene* scene = nullptr;
    int finished = 0, failed = 0;

    StageSceneTest() {
        world.BundleWorld::Add("duel.ab", {{"stage", "template", Template("MovieAnimationStage")}});
        world.BundleWorld::Add("forest.ab",
                               {{"ground", "template", R"({"name": "Forest", "components": {"Camera": {}}})"}});
        world.StartBundles();
        scene = MovieStageScene::Create({0, 100, 0}, {});
    }
    ~StageSceneTest() { MovieStageScene::KillAll(); }
    void Load(const char* background, const char* stage) {
        scene->Load(background, stage, [this](bool isThere) { ++(isThere ? finished : failed); });
    }
    bool Finishes(int count) {
        return world.RunUntil([&] { return finished == count; });
    }
};

TEST_F(StageSceneTest, OnlyChangedPartsOfTheStageAreLoaded) {
    Load("forest.ab", "duel.ab");
    Load("forest.ab", "duel.ab");
    EXPECT_EQ(finished, 0) << "both requests are still loading";
    ASSERT_TRUE(Finishes(1));
    const Ref<MovieAnimationStage> stage = scene->GetMovieAnimationStage();
    ASSERT_TRUE(stage);
    EXPECT_EQ(stage->transform().position().y, 100);
    Load("forest.ab", "duel.ab");
    EXPECT_EQ(finished, 2);
    EXPECT_EQ(scene->GetMovieAnimationStage(), stage.get());
    Load("", "duel.ab");
    EXPECT_EQ(finished, 3);
    EXPECT_EQ(scene->transform().Find("Forest(Clone)"), nullptr);
    Load("", "");
    EXPECT_FALSE(stage);
    EXPECT_TRUE(world.eye->enabled());

    Load("", "duel.ab");
    Load("", "");  // An empty request cancels the load that is under way.
    world.Frames(50);
    EXPECT_EQ(scene->GetMovieAnimationStage(), nullptr);
    EXPECT_TRUE(world.eye->enabled());
}

TEST_F(StageSceneTest, FailedStageLoadIsNotReportedAsFinished) {
    for (int i = 0; i < 2; ++i) {
        Load("", "nothing.ab");
        world.Frames(100);
        EXPECT_EQ(finished, 0);
        EXPECT_EQ(failed, i + 1);
        EXPECT_THAT(world.TakeComplaints(), testing::Contains(HasSubstr("the stage piece of bundle \"nothing.ab\"")))
            << i;
    }
    Load("nothing.ab", "duel.ab");
    ASSERT_TRUE(world.RunUntil([&] { return failed == 3; }));
    world.Frames(100);
    EXPECT_TRUE(world.eye->enabled()) << "a stage without its backdrop must not take the view";
    ASSERT_TRUE(scene->GetMovieAnimationStage());
    EXPECT_FALSE(scene->GetMovieAnimationStage()->sceneObject().activeSelf());

    // In both rounds the load fails while a stage is shown, which must then give the view back to the map.
    for (int battle = 1; battle <= 2; ++battle) {
        Load("forest.ab", "duel.ab");
        ASSERT_TRUE(Finishes(battle));
        scene->Show();
        world.Frames(3);
        EXPECT_FALSE(world.eye->enabled());
        Load("nothing.ab", "duel.ab");
        ASSERT_TRUE(world.RunUntil([&] { return failed == 3 + battle; }));
        EXPECT_TRUE(world.eye->enabled());
    }
    Load("", "");
    finished = 0;
    world.TakeComplaints();
    Load("", "duel.ab");
    EXPECT_TRUE(Finishes(1));
    StorySystem::Instance().LeaveGameState();
    EXPECT_EQ(SceneObject::Find("MovieStageScene"), nullptr) << "no stage must be left for the next character";
}

// ---- cut-scene state

TEST_F(StageTest, PlayerIsInCutSceneStateUntilTheCutSceneEnds) {
    StorySystem& story = StorySystem::Instance();
    Creature& hero = *world.fighter;
    story.SetStoryState(eStoryState::eRunning);
    EXPECT_TRUE(hero.GetAbnormalCondition(eAbnormalConditions::eStory));
    EXPECT_TRUE(Actor::IsPlayStory());
    Creature& next = *world.hero;
    PlayerAvatarControl::SetPlayerAvatar(&next);
    EXPECT_TRUE(next.GetAbnormalCondition(eAbnormalConditions::eStory))
        << "a player who is created later must be held, too";
    Train& train = SceneObject::Create("train").AddComponent<Train>();
    train.GetOn(next);
    story.LeaveGameState();
    EXPECT_FALSE(next.GetAbnormalCondition(eAbnormalConditions::eStory) || next.isOnTrain());

    story.FroceEndTrain();
    story.SetTrain(&train);
    story.FroceEndTrain();
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("FroceEndTrain error"));
    story.SetJumpPositon(90, 20, 24, 45);
    train.GetOn(next);
    story.FroceEndTrain();
    EXPECT_FALSE(next.isOnTrain());
    EXPECT_EQ(next.GetPosition2D(), (Vec2{20, 24}));
}

// ---- behaviour trees

TEST_F(StageTest, BehaviourTreesPerformTheirQueuedActions) {
    auto& stage = Make<ActorFakeSkillStage>("ActorFakeSkillStage");
    stage.InitBehaviors(2);
    EXPECT_THROW(stage.EnableBehavior(2), OutOfRange);
    for (const Ref<BehaviorTreeProxy>& each : stage.Behaviors) {
        each->SetExternalBehaviour(new ExternalBehaviour(
            "fight", R"({"variables": {"#QID": 0, "#ACTIONID": 0}, "root": {"TaskSequence": {"tasks": [
            {"ProcessMovieActorSkillQueue": {"QueueID": {"variable": "#QID"}}},
            {"MovieActorUseSkill": {"SkillID": {"variable": "#ACTIONID"}, "InputGameObject": {"variable": "#SELF"},
                                    "TargetGameObject": {"variable": "#TARGET"}}}]}}})"));
        each->restartWhenComplete = true;
    }
    auto value = [&](int tree, const char* name) { return stage.Behaviors[size_t(tree)]->GetVariable(name).ToText(); };
    const Variant::List place{1, 2, 3};
    stage.ScheduleInput(
        {{Variant::List{0, "a", "b", 90, 0, 7, -1}, Variant::List{0, "a", "b", 90, 0, 7, 1.5, 4, 1, 25, place},
          Variant::List{1, "b", "a", 270, 3}}},
        2, -1);
    EXPECT_EQ(value(0, "#COUNT"), "2");
    world.Frame(0.02f);
    EXPECT_EQ(value(0, "#ACTION_TIME"), "1") << "must take as long as the skill";
    EXPECT_EQ(value(0, "#BRANCH1"), "-1");
    EXPECT_EQ(value(1, "#BRANCH0") + value(1, "#ACTION_TIME"), "3") << "a short record contains no action";
    EXPECT_EQ(stage.Actors[0]->SkillID, 7);
    EXPECT_EQ(stage.Actors[0]->actionManager()->CurrentActionStatus(), ActionStatus::Running);
    world.Frames(3);
    EXPECT_EQ(value(0, "#ACTION_TIME") + value(0, "#DMG") + value(0, "#BRANCH1"), "1.5254");
    EXPECT_EQ(stage.Behaviors[0]->GetVariable("#MOVETO").As<Vec3>(), (Vec3{1, 2, 3}));
    world.Frames(3);
    EXPECT_NE(stage.GetBehaviorState(0), int(TaskStatus::Running)) << "the queue must be empty";
    for (const Variant::List& wrong : {Variant::List{0, "a", "b", 0, 0, 7}, Variant::List{5, "a", "b", 0, 0}})
        EXPECT_ANY_THROW(stage.ScheduleInput({{wrong}}, 2, -1));

    stage.EnableBehavior(0);
    const Ref<BehaviorTreeProxy> earlier = stage.Behaviors[0];
    stage.InitBehaviors(2);
    EXPECT_NE(earlier->GetBehaviorState(), int(TaskStatus::Running))
        << "it must not perform actions of the next battle";
}

}  // namespace
}  // namespace client
