// Character previews in windows: bodies, effects, mounts and rotation.
#include "client/action/ActionManager.h"
#include "client/actor/slots/AttachmentSlot.h"
#include "client/entity/looks/MountModule.h"
#include "client/figures/stage/players/UIActorPlayerLoader.h"
#include "client/figures/stage/templates/UIActorStageSettings.h"
#include "client/figures/windows/RawImageRenderCreature.h"
#include "client/gui/kit/CSGUIWidgetBase.h"
#include "client/render/image/Bloom_ImageEffect.h"
#include "client/ui/touch/CSGUIDragMoveItem.h"
#include "engine/lua/ScriptOffers.h"
#include "tests/action/GraphWorld.h"
#include "tests/figures/StageWorld.h"

namespace client {
namespace {

using testing::ElementsAre;

struct PlayerTest : testing::Test {
    static constexpr int lostBody = 9;  // has an effect, but no bundle
    StageWorld world;
    std::vector<std::string> news;

    PlayerTest() {
        world.Body(lostBody, "lost.ab", "").Effects = {{"", 1}};
        world.Build();
        world.scene->onBodyModelChanged = [this](int player, int id) {
            news.push_back(fmt::format("{} is {}", player, id));
        };
        world.scene->onAttachmentChanged = [this](int player, int part, int id) {
            news.push_back(fmt::format("{} wears {} on {}", player, id, part));
        };
    }
    UIActorPlayer& Show(int body) {
        UIActorPlayer& player = world.scene->FindOrCreatePlayer(0);
        player.ShowPlayer(true);
        player.ChangeModel(body, 0, 0, 0);
        EXPECT_TRUE(world.RunUntil([&] { return player.HasLoadBodyFinish(); }));
        world.Frame(0.02f);
        return player;
    }
    static bool IsArmed(const UIActorPlayer& player) {
        const Renderer* bow = player.actor()->GetAttachmentRenderer(eBodyParts::HP_RH);
        return bow && bow->sceneObject().activeInHierarchy();
    }
    std::vector<std::string> TakeNews() { return std::exchange(news, {}); }
};

TEST_F(PlayerTest, OldBodyIsShownUntilTheNewOneIsReady) {
    UIActorPlayer& player = Show(1);
    EXPECT_EQ(player.actor()->runtimeRendererLayer(), SceneDefault::LAYER_3DGUI);
    player.ChangeModel(1, 0, 0, 0);
    EXPECT_THAT(TakeNews(), ElementsAre("0 is 1", "0 is 1")) << "the callback must be called again for the same body";

    const Ref<Actor> wolf = player.actor();
    player.ChangeModel(2, 0, 0, 0);
    EXPECT_NE(wolf, player.actor());
    EXPECT_TRUE(wolf->IsBodyReady() && wolf->sceneObject().activeInHierarchy());
    player.ChangeModel(2, 0, 0, 0);
    EXPECT_THAT(TakeNews(), ElementsAre()) << "the new body isn't ready yet";
    ASSERT_TRUE(world.RunUntil([&] { return player.HasLoadBodyFinish(); }));
    world.Frame(0.02f);
    EXPECT_FALSE(wolf);
    EXPECT_THAT(TakeNews(), ElementsAre("0 is 2"));

    player.ChangeModel(1, 0, 0, 0);
    player.ChangeModel(0, 0, 0, 0);
    world.Frames(5);
    EXPECT_EQ(player.actorRoot()->childCount(), 1) << "neither the old nor the new body must be left";
    EXPECT_FALSE(player.actor()->sceneObject().activeSelf());
    Show(1);
    EXPECT_TRUE(player.actor()->sceneObject().activeSelf());
    player.ChangeModel(0, 0, 0, 0);
    player.ChangeBody(1);
    EXPECT_TRUE(player.HasLoadBodyFinish()) << "a body that is ready must not be loaded again";
    EXPECT_TRUE(player.actor()->sceneObject().activeSelf()) << "a new body ends the hiding";

    const Ref<SceneObject> object = &player.sceneObject();
    world.scene->ClearPlayers();
    world.Frame(0.02f);
    EXPECT_FALSE(object);
    EXPECT_FALSE(world.scene->FindPlayer(0));
}

TEST_F(PlayerTest, WeaponReturnsWhenThePreviewIsShownAgain) {
    UIActorPlayer& player = Show(1);
    UIActorScene::LoadWeapon(player, 5);
    const auto isSeen = [&] { return IsArmed(player); };
    ASSERT_TRUE(world.RunUntil(isSeen));
    player.ShowPlayer(false);
    EXPECT_FALSE(isSeen());
    player.ShowPlayer(true);
    EXPECT_TRUE(isSeen());
}

TEST_F(PlayerTest, PreviewRidesUntilItsMountIsRemoved) {
    UIActorPlayer& player = Show(1);
    UIActorScene::LoadWeapon(player, 5);
    const auto isArmed = [&] { return IsArmed(player); };
    const auto rides = [&] { return player.actor()->hasActiveMountActor(); };
    ASSERT_TRUE(world.RunUntil(isArmed));
    player.LoadMount(0);
    EXPECT_TRUE(isArmed()) << "dismounting without a mount must keep the weapon";
    for (int mount : {1, 1, 2}) {
        player.LoadMount(mount);
        player.avatar()->PlayAwakeCommand(true, 1);
        ASSERT_TRUE(world.RunUntil(rides)) << "a transformed character must be able to ride, too";
        player.avatar()->PlayAwakeCommand(false, 1);
        world.Frames(5);
        EXPECT_TRUE(rides());
        player.avatar()->PlayAwakeCommand(mount == 1, 1);
        player.LoadMount(0);
        EXPECT_FALSE(rides() || isArmed());
        player.avatar()->PlayAwakeCommand(false, 1);
        player.avatar()->HideWeapon(false);
        EXPECT_TRUE(isArmed()) << "a script has requested the weapon again";
        // Creates the load module, which queues all later changes of the preview's parts.
        player.avatar()->loadModule();
    }
    world.TakeComplaints();  // Discards the warnings about each mount.
}

TEST_F(PlayerTest, LoadMountZeroCancelsAMountThatIsStillLoading) {
    UIActorPlayer& player = Show(1);
    player.avatar()->mount().Mount(2);
    player.LoadMount(0);
    world.Frames(5);
    EXPECT_EQ(player.actor()->mountID, 0);
    player.avatar()->mount().Mount(2);
    EXPECT_TRUE(world.RunUntil([&] { return player.actor()->hasActiveMountActor(); }));
    world.TakeComplaints();  // Discards the warnings about each mount.
}

TEST_F(PlayerTest, LoadMountReplacesAMountThatIsStillLoading) {
    UIActorPlayer& player = Show(1);
    player.avatar()->mount().Mount(2);
    player.LoadMount(1);
    world.Frames(5);
    EXPECT_EQ(player.actor()->mountID, 1);
    world.TakeComplaints();  // Discards the warnings about each mount.
}

TEST_F(PlayerTest, AttachedEffectWaitsForTheBodyAndEndsWithIt) {
    UIActorPlayer& player = world.scene->FindOrCreatePlayer(0);
    player.PlayEffect("HP_RH", 9, {});
    player.PlayEffect("HP_RH", 1, {0, 2, 0});
    EXPECT_FALSE(player.GetEffect("HP_RH"));
    Show(1);
    EffectObjectBase* glow = player.GetEffect("HP_RH");
    ASSERT_TRUE(glow);
    EXPECT_EQ(glow->transform().parent()->name(), "HP_RH");
    EXPECT_EQ(glow->transform().localPosition(), Vec3(0, 2, 0));
    const int before = glow->Handle();
    player.PlayEffect("HP_RH", 1, {});
    EXPECT_NE(player.GetEffect("HP_RH")->Handle(), before) << "the new effect must replace the old one";
    player.PlayRootEffect({1, 9});
    player.ClearRootEffect();
    EXPECT_FALSE(player.GetEffect("HP_RH"));
    EXPECT_EQ(player.playerRoot()->Find("EffectRoot")->childCount(), 1) << "effects at the root must stay";
    player.Unload(false);
    player.PlayEffect("HP_RH", 1, {});
    EXPECT_FALSE(player.GetEffect("HP_RH")) << "there is no body any more";
    world.TakeComplaints();
}

TEST_F(PlayerTest, EffectsRemovedBeforeTheBodyLoadsNeverShow) {
    UIActorPlayer& player = world.scene->FindOrCreatePlayer(0);
    player.PlayEffect("HP_RH", 1, {});
    player.StopEffect("HP_RH");
    player.AddBuff(5);
    player.RemoveBuff();
    Show(1);
    EXPECT_FALSE(player.GetEffect("HP_RH"));
    EXPECT_TRUE(player.actor()->GetComponent<Avatar>()->NetBufferInfo()->empty());
}

TEST_F(PlayerTest, PreviewCanBeCarriedByAnotherModel) {
    UIActorPlayer& player = Show(1);
    EXPECT_FALSE(player.LoadParentNode(2, "Saddle"));
    ASSERT_TRUE(world.RunUntil([&] { return !player.IsLoading(UIActorPlayer::LoadType::parentNode); }));
    Transform* saddle = player.actorRoot()->Find("model(Clone)/Saddle");
    ASSERT_TRUE(saddle);
    saddle->SetLocalPosition({0, 3, 0});
    world.Frame(0.02f);
    EXPECT_EQ(player.actor()->transform().position().y, 3);
    EXPECT_TRUE(player.LoadParentNode(2, ""));
    world.Frame(0.02f);
    EXPECT_EQ(player.actor()->transform().position().y, 0);
    player.LoadParentNode(0, "");
    EXPECT_FALSE(player.actorRoot()->Find("model(Clone)"));
}

TEST_F(PlayerTest, CarrierThatFailedIsLoadedAgainAndLeavesNoEffects) {
    UIActorPlayer& player = Show(1);
    const auto effects = [&] {
        world.Frames(20);
        return player.playerRoot()->Find("EffectRoot")->childCount();
    };
    for (const bool unloads : {false, true}) {
        for (int attempt : {1, 2}) {
            EXPECT_FALSE(player.LoadParentNode(lostBody, "")) << "must be loaded at attempt " << attempt;
            EXPECT_EQ(player.parentObjectID(), lostBody);
            EXPECT_EQ(effects(), 1);
            EXPECT_EQ(player.parentObjectID(), 0);
        }
        if (unloads)
            player.Unload(false);
        else
            player.LoadParentNode(0, "");
        EXPECT_EQ(effects(), 0) << unloads;
    }
    world.TakeComplaints();  // Discards the warnings about the missing bundle.
}

TEST_F(PlayerTest, DraggingAndSwipingTurnThePreview) {
    UIActorPlayer& player = Show(1);
    CSGUIDragListeners& listeners = SceneObject::Create("drag").AddComponent<CSGUIDragListeners>();
    auto& window = SceneObject::Create("window").AddComponent<CSGUIWidgetBase>();
    window.ChildTransformArray = {&listeners.transform()};
    for (ScriptOffer bind : ScriptOffers())
        if (bind != OfferStage) bind();  // OfferStage() has been called already.
    world.scripts.Set("w", &window);
    world.scripts.Run("w:SetChildOnDragRotate(0, 0)");
    PointerEventData drag;
    drag.delta = {10, 0};
    listeners.OnDrag(drag);
    EXPECT_NEAR(player.playerRoot()->localEulerAngles().y, 330, 0.01f);
    Gesture swipe;
    swipe.deltaPosition = {10, 0};
    Gestures::swipe.Fire(swipe);
    EXPECT_NEAR(player.playerRoot()->localEulerAngles().y, 330, 0.01f) << "swipes must not turn it unless requested";
    player.SetRotateSpeed(-1);
    Gestures::swipe.Fire(swipe);
    EXPECT_NEAR(player.playerRoot()->localEulerAngles().y, 340, 0.01f);
    // This controller accepts any animation.
    player.actor()->actorAnimator()->SetController(MakeAsset<AnimatorController>());
    player.SetAnimation(9001);
    Gestures::swipe.Fire(swipe);
    EXPECT_NEAR(player.playerRoot()->localEulerAngles().y, 340, 0.01f) << "this animation always faces the player";
    world.scene->ClearPlayers();
    world.Frame(0.02f);
    Gestures::swipe.Fire(swipe);
}

TEST_F(PlayerTest, HeadLooksAtTheStagesTargetWhileItExists) {
    UIActorPlayer& player = Show(1);
    auto& head = player.bodySlot()->gameObject()->AddComponent<LookAnimator>();
    player.InitLookAnimator();
    EXPECT_EQ(head.target(), world.scene->lookAtNode.get());
    SceneObject& stage = SceneObject::Create("stage");
    stage.AddComponent<UIActorStageSettings>(
        [&](UIActorStageSettings& made) { made.fLookAnimatorLookAtNode = &stage.transform(); });
    world.Frame(0.02f);
    EXPECT_EQ(head.target(), &stage.transform());
    DestroyImmediate(stage);
    EXPECT_EQ(head.target(), world.scene->lookAtNode.get());
}

// Skill 7 takes 0.2 seconds on the stage, and 9 seconds elsewhere.
struct SkillWorld : WithGraphs<StageWorld> {
    SkillWorld() {
        CreatureBehind::creatureOn = [](const SceneObject& object) { return object.GetComponent<Creature>(); };
        Register<Bloom_ImageEffect>("Bloom_ImageEffect");
        Build();
        Add("swing", R"({"Wait": {"waitTime": 0.2}})");
        Add("fight", R"({"Sequence": [{"RunAnimator": {"AnimationID": 1}}, {"Wait": {"waitTime": 9}}]})");
        BehaviorActionConfig::Instance().skillBehaviorConfig->CreateData(2);
        for (const auto& [id, graph] : {std::pair(5, "swing"), {6, "fight"}}) {
            skill_behavior_config behaviour;
            behaviour.id = id;
            behaviour.behavior = graph;
            BehaviorActionConfig::Instance().skillBehaviorConfig->Add(behaviour);
        }
        skillconfig skill;
        skill.id = 7;
        skill.show_behaviorid = 5;
        skill.behaviorid = 6;
        skill.behaviorTime = 1500;
        TableOf<skillconfig>().Add(skill);
    }
};

TEST(PlayerSkillTest, PreviewPlaysASkillOnceItsBodyIsLoaded) {
    SkillWorld world;
    UIActorPlayer& player = world.scene->FindOrCreatePlayer(0);
    std::vector<int> ends;
    player.onSkillComplete = [&](int status) { ends.push_back(status); };
    player.ChangeModel(1, 0, 0, 0);
    player.UseSkill(0, 7, true);
    EXPECT_FALSE(player.CheckSkillIsRunning()) << "the body hasn't loaded yet";
    ASSERT_TRUE(world.RunUntil([&] { return player.HasLoadBodyFinish(); }));
    player.UseSkill(0, 7, true);
    world.Frame(0.1f);
    EXPECT_TRUE(player.CheckSkillIsRunning());
    world.Frames(3, 0.1f);
    EXPECT_THAT(ends, ElementsAre(int(ActionStatus::Success)));
    player.SetAnimation(ActorAnimationID::jump);
    player.RemoveSkillAction();
    EXPECT_EQ(player.actor()->CurrentAnimationID(), ActorAnimationID::jump) << "a script has chosen it since";
    EXPECT_FALSE(player.PlaySkillAction(8));
    EXPECT_FLOAT_EQ(player.GetSkillBehaviorTreeRunTime(7), 1.5f);
    EXPECT_EQ(player.GetSkillBehaviorTreeRunTime(8), 0);
    world.scripts.Run("stage.ChangeModelAndPlaySkill(0, 2, 0, 0, 7)");
    EXPECT_TRUE(world.RunUntil([&] { return player.CheckSkillIsRunning(); }));
    player.ShowPlayer(false);
    EXPECT_FALSE(player.CheckSkillIsRunning());
}

TEST(PlayerSkillTest, SkillEndsWithTheModelItIsMeantFor) {
    SkillWorld world;
    UIActorPlayer& player = world.scene->FindOrCreatePlayer(0);
    for (const bool isUnloaded : {false, true}) {
        world.scripts.Run("stage.ChangeModelAndPlaySkill(0, 1, 0, 0, 7)");
        ASSERT_TRUE(world.RunUntil([&] { return player.CheckSkillIsRunning(); }));
        isUnloaded ? player.UnloadModel(false) : player.ChangeModel(0, 0, 0, 0);
        EXPECT_FALSE(player.CheckSkillIsRunning()) << isUnloaded;
    }
    world.scripts.Run("stage.ChangeModelAndPlaySkill(0, 1, 0, 0, 7)");
    player.ChangeBody(2);
    ASSERT_TRUE(world.RunUntil([&] { return player.HasLoadBodyFinish(); }));
    EXPECT_FALSE(player.CheckSkillIsRunning());
    player.PlaySkillAction(7);
    player.ChangeBody(2);
    EXPECT_TRUE(player.CheckSkillIsRunning()) << "it is the same body";
    player.ChangeBody(1);
    EXPECT_FALSE(player.CheckSkillIsRunning());
}

TEST(PlayerSkillTest, ViewPlaysASkillOnlyOnTheModelItIsMeantFor) {
    SkillWorld world;
    auto& view = SceneObject::Create("view").AddComponent<RawImageRenderCreature>();
    view.SetTarget(1, 1, 0, 0, 0, 0);
    ASSERT_TRUE(world.Settle(*view.displayActor()));
    const auto fights = [&] {
        const auto* manager = view.displayActor()->GetComponent<ActionManager>();
        return manager && manager->CurrentActionStatus() == ActionStatus::Running;
    };
    view.SetTarget(2, 1, 0, 0, 0, 0);
    view.UseSkill(7);
    EXPECT_FALSE(fights()) << "the view still shows the old body";
    EXPECT_TRUE(world.RunUntil(fights));
    world.Frame(0.05f);
    ASSERT_EQ(view.displayActor()->CurrentAnimationID(), ActorAnimationID::walk);
    view.SetTarget(1, 1, 0, 0, 0, 0);
    EXPECT_FALSE(fights()) << "the next model isn't meant";
    ASSERT_TRUE(world.Settle(*view.displayActor()));
    EXPECT_EQ(view.displayActor()->CurrentAnimationID(), ActorAnimationID::stand);
    view.SetTarget(77, 1, 0, 0, 0, 0);
    view.UseSkill(7);
    EXPECT_TRUE(fights()) << "model 1, which is already there, replaces the unknown one";
    world.Frames(100, 0.1f);
    ASSERT_FALSE(fights());
    view.SetTarget(2, 1, 0, 0, 0, 0);
    ASSERT_TRUE(world.Settle(*view.displayActor()));
    EXPECT_EQ(view.displayActor()->CurrentAnimationID(), ActorAnimationID::stand) << "the skill has ended by itself";
    world.TakeComplaints();
}

TEST_F(PlayerTest, QueuedPartsLoadInOrder) {
    UIActorPlayer& player = world.scene->CreatePlayer(0, SceneDefault::LAYER_3DGUI, 0);
    player.loader = std::make_shared<UIActorPlayerLoader>(player);
    UIActorPlayerLoader& loader = *player.loader;
    const auto told = [this](int code, int part, int id) { news.push_back(fmt::format("{} {} {}", code, part, id)); };
    world.scene->onBodyModelChanged = nullptr;
    world.scene->onAttachmentChanged = nullptr;

    EXPECT_EQ(loader.LoadRequests(told), 0);
    EXPECT_THAT(TakeNews(), ElementsAre("5 0 0"));

    EXPECT_FALSE(loader.RequestTableNode(""));
    EXPECT_TRUE(loader.RequestTableNode("missing.ab"));
    EXPECT_TRUE(loader.RequestTableNode("table.ab"));  // This request replaces the previous one.
    EXPECT_TRUE(loader.RequestParentNode(77, ""));     // This model doesn't exist.
    EXPECT_TRUE(loader.RequestBody(1));
    EXPECT_TRUE(loader.RequestAttachment(int(eBodyParts::HP_WING), 3));
    EXPECT_TRUE(loader.RequestEffect("HP_RH", 9, {}));  // This effect doesn't exist.
    EXPECT_TRUE(loader.RequestEffect("HP_RH", 1, {}));
    EXPECT_EQ(loader.LoadRequests(told), 6);
    EXPECT_EQ(loader.LoadRequests(told), -1);
    ASSERT_TRUE(world.RunUntil([&] { return !news.empty() && news.back() == "5 0 0"; }));
    EXPECT_THAT(TakeNews(), ElementsAre("0 0 0", "3 0 1", "3 6 3", "4 0 0", "5 0 0"));
    EXPECT_FALSE(player.onBodyModelChanged || player.onNodeLoad || player.onEffectLoad);
    EXPECT_FALSE(loader.RequestBody(1));
    EXPECT_FALSE(loader.RequestTableNode("table.ab"));
    EXPECT_FALSE(loader.RequestAttachment(int(eBodyParts::HP_WING), 3));

    EXPECT_TRUE(loader.RequestAttachment(int(eBodyParts::HP_WING), 0));
    loader.LoadRequests(told);
    ASSERT_TRUE(world.RunUntil([&] { return !news.empty() && news.back() == "5 0 0"; }))
        << "removed parts must count as finished, too";
    TakeNews();

    loader.RequestBody(2);
    loader.LoadRequests([&](int code, int part, int id) {
        told(code, part, id);
        if (code == 3 && part == 0) loader.RequestAttachment(int(eBodyParts::HP_RH), 5);
    });
    ASSERT_TRUE(world.RunUntil([&] { return !news.empty() && news.back() == "5 0 0"; }));
    EXPECT_THAT(TakeNews(), ElementsAre("3 0 2", "3 5 5", "5 0 0")) << "a part requested during loading must load, too";

    EXPECT_TRUE(loader.RequestBody(1));
    EXPECT_FALSE(loader.RequestBody(2));
    EXPECT_TRUE(loader.RequestAttachment(int(eBodyParts::HP_RH), 0));
    EXPECT_FALSE(loader.RequestAttachment(int(eBodyParts::HP_RH), 5));
    EXPECT_EQ(loader.LoadRequests(told), 0) << "the last requests ask for what is already there";
    TakeNews();

    loader.RequestBody(1);
    loader.LoadRequests(told);
    player.Unload(false);
    world.Frames(20);
    EXPECT_THAT(TakeNews(), ElementsAre()) << "a cancelled queue must not report its end";
    loader.RequestAttachment(int(eBodyParts::HP_WING), 3);
    loader.LoadRequests(told);
    world.Frames(5);
    EXPECT_THAT(TakeNews(), ElementsAre("5 0 0")) << "without a body, the part would be awaited forever";
    world.TakeComplaints();
}

}  // namespace
}  // namespace client
