// Requested animations, animation clips and state machine behaviours of models.
#include "client/actor/animation/AnimationGroupArray.h"
#include "client/actor/animation/StateMachineBehaviourEventReceivers.h"
#include "client/actor/animation/StateTriggers.h"
#include "client/entity/clips/ActorAnimEventHandler.h"
#include "client/scene/groundevents/GroundEffects.h"
#include "tests/actor/ActorWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Records what the state machine behaviours of a model report to its creature.
struct Witness : Component, IStateTrigger, IBuffTriggerOnAnimator {
    std::vector<std::string> news;
    void OnStateTrigger(int type, int arg) override { news.push_back(fmt::format("state {} {}", type, arg)); }
    int64_t AddBuffOnStateEnter(int buffID, bool) override {
        news.push_back(fmt::format("buff {}", buffID));
        return 77;
    }
    void RemoveBuffOnStateExit(int64_t handle) override { news.push_back(fmt::format("no {}", handle)); }
    BOOST_DESCRIBE_CLASS(Witness, (Component), (), (), ())
};
struct Ground : Component, MapEventGroundEffectControllerBase {
    std::vector<std::string> steps;
    void ShowFootEffect(int type, const IGroundEffectTranslator&) override { steps.push_back(fmt::format("{}", type)); }
    void ShowFootEffect(float forward, float right, const IGroundEffectTranslator&, int type) override {
        steps.push_back(fmt::format("{} {} {}", forward, right, type));
    }
    BOOST_DESCRIBE_CLASS(Ground, (Component), (), (), ())
};

struct AnimationTest : testing::Test {
    ActorWorld world;

    void SetUp() override {
        Register<Witness>("Witness");
        Register<Ground>("Ground");
    }
    Actor& Wolf(const char* moves = nullptr) {
        world.Body(1, "wolf.ab", moves ? "" : "HP_RH");
        if (moves) world.Add("wolf.ab", {Body(), {"moves", "data", moves, "engine.AnimatorController"}});
        world.Start();
        Actor& actor = world.NewActor();
        actor.LoadMainAsset(1);
        EXPECT_TRUE(world.Settle(actor));
        return actor;
    }
    static PackedItem Body() {
        return {"wolf", "template", R"({"components": {"Animator": {"controller": "moves"}, "ActorAnimControl": {},
            "AttachmentBehavior": {"hasActorAnimControl": true, "RendererArray": ["Glow"],
                "m_StateMachineBehaviourEventReceiver": ["."]},
            "StateMachineBehaviourEventReceiverEffectControl": {"stateKey": "drawn",
                "eventState": 2,
                "m_GameObjectIntializeState": 2,
                "m_GameObjectActions": [{"m_ActionState": 1, "m_ControlGameObjects": ["Glow"]}]}},
            "children": [{"name": "Glow", "components": {"MeshRenderer": {}}}]})"};
    }
};

TEST_F(AnimationTest, RequestedAnimationsSetControllerParametersAndSurviveDisabling) {
    Actor& actor = Wolf(R"({"engine.AnimatorController": {
        "parameters": [{"name": "nStateID", "type": 3}, {"name": "nPoseID", "type": 3}, {"name": "nFlagID", "type": 3},
            {"name": "tBreak", "type": 9}, {"name": "bLeave", "type": 4}],
        "layers": [{"machine": {"initial": "any", "states": [{"name": "any"}]}}]}})");
    ActorAnimControl& control = *actor.actorAnim();
    Animator& animator = *control.thisAnimator();
    const SceneObject& model = animator.sceneObject();
    control.ReplaceAnimationID(5, 8);
    control.SetAnimationState(5, true, 2, false);
    EXPECT_EQ(animator.GetInteger("nStateID"), 8);
    EXPECT_EQ(control.AnimationID(), 5);
    EXPECT_TRUE(animator.GetBool("bLeave"));
    EXPECT_EQ(animator.speed, 2);
    control.RemoveAnimationID(5);
    control.SetAnimationState(5, false, 3, false);
    EXPECT_EQ(animator.speed, 2) << "an animation that plays already must keep its speed";
    control.SetAnimationState(5, false, 3, true);
    EXPECT_EQ(animator.GetInteger("nStateID"), 5);

    control.SetAnimationPose(4);
    animator.SetInteger("nStateID", 0);
    actor.SetSelfVisible(false);
    actor.SetSelfVisible(true);
    EXPECT_EQ(animator.GetInteger("nStateID"), 5) << "must continue with the requested animation";

    control.ReplaceAnimationID(1, 9);
    control.SetAnimationFlag(3);
    control.StopAnimator();
    actor.OnRecycle();
    actor.LoadMainAsset(1);
    ASSERT_TRUE(world.Settle(actor));
    ASSERT_EQ(actor.mainAsset(), &model) << "expected the same pooled copy for another creature";
    const Animator& next = *actor.actorAnimator();
    EXPECT_EQ(next.speed, 1);
    EXPECT_TRUE(next.enabled()) << "the previous user had disabled the animator";
    EXPECT_EQ(next.GetInteger("nFlagID"), 0);
    actor.actorAnim()->SetAnimationState(1, false, 1, true);
    EXPECT_EQ(next.GetInteger("nStateID"), 1);
}

TEST_F(AnimationTest, ControllersAreSelectedByTagAndIndex) {
    Actor& actor = Wolf();
    ActorAnimControl& control = *actor.actorAnim();
    auto named = [](const char* name) {
        Strong<AnimatorController> made = MakeAsset<AnimatorController>();
        made->SetName(name);
        return made;
    };
    RuntimeAnimatorController* normal = control.thisAnimator()->controller();
    control.runtimeAnimatorController = {normal, named("Wolf_Born"), named("Wolf_UIActorScene")};
    EXPECT_FALSE(control.SetRuntimeAnimatorController(AnimatorControllerNameTags::Default))
        << "the default controller is active already";
    EXPECT_TRUE(control.SetRuntimeAnimatorController(AnimatorControllerNameTags::Born));
    EXPECT_TRUE(control.SetRuntimeAnimatorController(AnimatorControllerNameTags::Born));
    EXPECT_EQ(control.thisAnimator()->controller()->name(), "Wolf_Born")
        << "requesting a controller twice must keep it";
    control.SetRuntimeAnimatorController(7);
    control.SetRuntimeAnimatorController(2);
    EXPECT_EQ(control.thisAnimator()->controller()->name(), "Wolf_UIActorScene");
    EXPECT_TRUE(control.SetRuntimeAnimatorController("nobody"));
    EXPECT_EQ(control.thisAnimator()->controller(), normal);
    control.runtimeAnimatorController[1] = nullptr;
    control.SetRuntimeAnimatorController("nobody");
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(testing::HasSubstr("第:2个内容为空")));
}

TEST_F(AnimationTest, StateBehavioursNotifyTheCreatureAndTheModel) {
    Actor& actor = Wolf(R"({"engine.AnimatorController": {
        "parameters": [{"name": "nStateID", "type": 3}, {"name": "tBreak", "type": 9}, {"name": "nPoseID", "type": 3}, {"name": "bLeave", "type": 4}],
        "layers": [{"machine": {"initial": "stand", "states": [{"name": "stand"}, {"name": "draw", "behaviours": [
                {"StateTriggerWhenClipChange": {"triggerType": 3, "arg": 7}},
                {"BuffTriggerWhenClipStateChange": {"buffID": 12}},
                {"StateMachineBehaviourEventDispatcher": {"m_OnStateEnterID": "drawn", "m_OnStateExitID": "drawn"}},
                {"EndAnimationWhenStateExit": {"EndOfAnimationStateID": 0}}]}],
            "any": [{"to": "draw", "conditions": [{"parameter": "tBreak"}, {"parameter": "nStateID", "mode": 6, "threshold": 5}]},
                    {"to": "stand", "conditions": [{"parameter": "tBreak"}, {"parameter": "nStateID", "mode": 6, "threshold": 0}]}]}}]}})");
    auto& witness = actor.sceneObject().AddComponent<Witness>();
    const SceneObject& glow = actor.FindNode("Glow")->sceneObject();
    EXPECT_FALSE(glow.activeSelf());
    actor.RunAnimator(5, false, 1);
    world.Frames(2);
    EXPECT_THAT(witness.news, ElementsAre("state 3 7", "buff 12"));
    EXPECT_TRUE(glow.activeSelf());
    witness.news.clear();
    actor.RunAnimator(0, false, 1);
    world.Frames(2);
    EXPECT_THAT(witness.news, ElementsAre("state -3 7", "no 77"));
    EXPECT_FALSE(glow.activeSelf());
    EXPECT_EQ(actor.ModelAniamtionID(), 0);
}

TEST_F(AnimationTest, RepeatedAttackKeepsTheBuffOfItsState) {
    Actor& actor = Wolf(R"({"engine.AnimatorController": {
        "parameters": [{"name": "nStateID", "type": 3}, {"name": "tBreak", "type": 9}, {"name": "nPoseID", "type": 3}, {"name": "bLeave", "type": 4}],
        "layers": [{"machine": {"initial": "stand", "states": [{"name": "stand"}, {"name": "strike",
                "transitions": [{"to": "stand", "hasExitTime": true, "duration": 0.1}],
                "behaviours": [{"BuffTriggerWhenClipStateChange": {"buffID": 12}},
                    {"StateMachineBehaviourEventDispatcher": {"m_OnStateEnterID": "drawn", "m_OnStateExitID": "drawn"}}]}],
            "any": [{"to": "strike", "duration": 0.1, "canReenter": true,
                     "conditions": [{"parameter": "tBreak"}, {"parameter": "nStateID", "mode": 6, "threshold": 5}]}]}}]}})");
    const auto& witness = actor.sceneObject().AddComponent<Witness>();
    const SceneObject& glow = actor.FindNode("Glow")->sceneObject();
    for (int blow = 0; blow < 2; ++blow) {
        actor.RunAnimator(5, false, 1);
        world.Frames(8, 0.05f);
    }
    EXPECT_EQ(witness.news.back(), "buff 12") << "leaving the first attack must not remove the buff of the second";
    EXPECT_TRUE(glow.activeSelf());
    world.Frames(20, 0.05f);
    EXPECT_EQ(witness.news.back(), "no 77");
    EXPECT_FALSE(glow.activeSelf());
}

TEST_F(AnimationTest, InterruptedAnimationIsNotReportedAsEnded) {
    Actor& actor = Wolf(R"({"engine.AnimatorController": {
        "parameters": [{"name": "nStateID", "type": 3}, {"name": "tBreak", "type": 9}, {"name": "nPoseID", "type": 3}, {"name": "bLeave", "type": 4}],
        "layers": [{"machine": {"initial": "stand", "states": [{"name": "stand"}, {"name": "walk"}, {"name": "strike",
                "transitions": [{"to": "stand", "hasExitTime": true, "exitTime": 0.9, "duration": 0.12}],
                "behaviours": [{"EndAnimationWhenStateExit": {"EndOfAnimationStateID": 0}}]}],
            "any": [{"to": "walk", "duration": 0.2, "canReenter": false,
                     "conditions": [{"parameter": "tBreak"}, {"parameter": "nStateID", "mode": 6, "threshold": 1}]},
                    {"to": "strike", "duration": 0.1, "canReenter": true,
                     "conditions": [{"parameter": "tBreak"}, {"parameter": "nStateID", "mode": 6, "threshold": 5}]}]}}]}})");
    constexpr int walk = 1, strike = 5;
    const auto playing = [&] { return std::pair(actor.CurrentAnimationID(), actor.ModelAniamtionID()); };
    for (const int next : {walk, strike})
        // The next animation starts at the attack's beginning, in its middle, and while the attack blends into
        // standing.
        for (const int framesLater : {2, 10, 19}) {
            actor.RunAnimator(strike, false, 1);
            world.Frames(framesLater, 0.05f);
            actor.RunAnimator(next, false, 1);
            world.Frames(8, 0.05f);
            EXPECT_EQ(playing(), std::pair(next, next)) << framesLater;
        }
    world.Frames(20, 0.05f);
    EXPECT_EQ(playing(), std::pair(0, 0)) << "the last animation must end once it has played to its end";

    actor.sceneObject().SetActive(false);
    std::function<void()> late = [&] {
        actor.sceneObject().SetActive(true);
        actor.RunAnimator(strike, false, 1);
    };
    world.OnPhase(Phase::Sequencer, "late", [&] { std::exchange(late, [] {})(); });
    world.Frame(0.05f);
    actor.RunAnimator(walk, false, 1);
    world.Frames(8, 0.05f);
    EXPECT_EQ(playing(), std::pair(walk, walk)) << "appeared after the animators' turn, and walked in the next frame";
}

TEST_F(AnimationTest, AnimationEndsWhenTheNewBodyLacksIt) {
    world.Body(2, "boar.ab", "HP_RH");  // This body can only stand and walk.
    world.Body(3, "bear.ab", "");
    const char* moves = R"({"engine.AnimatorController": {
        "parameters": [{"name": "nStateID", "type": 3}, {"name": "tBreak", "type": 9}, {"name": "bLeave", "type": 4}],
        "layers": [{"machine": {"initial": "stand", "states": [{"name": "stand"}, {"name": "strike"}],
            "any": [{"to": "strike", "conditions": [{"parameter": "tBreak"}, {"parameter": "nStateID", "mode": 6, "threshold": 5}]}]}}]}})";
    world.Add("bear.ab", {Body(), {"moves", "data", moves, "engine.AnimatorController"}});
    Actor& actor = Wolf(moves);
    const auto become = [&](int body) {
        actor.LoadMainAsset(body);
        ASSERT_TRUE(world.Settle(actor));
    };
    constexpr int strike = 5;
    actor.RunAnimator(strike, true, 1);
    become(3);
    EXPECT_EQ(actor.CurrentAnimationID(), strike) << "the bear has this animation, too";
    const Strong<RuntimeAnimatorController> entrance = actor.actorAnimator()->controller();
    EXPECT_TRUE(actor.actorAnimator()->GetBool("bLeave")) << "the new body must play it only once, as requested";
    become(2);
    world.Frame(0.02f);
    EXPECT_LE(actor.CurrentAnimationID(), 0) << "callers that wait for its end would wait forever";
    actor.RunAnimator(strike, true, 1);
    world.Frame(0.02f);
    EXPECT_LE(actor.CurrentAnimationID(), 0);
    actor.RunAnimator(strike, true, 1);
    actor.RunAnimator(1, false, 1);
    world.Frame(0.02f);
    EXPECT_EQ(actor.CurrentAnimationID(), 1);
    actor.actorAnim()->runtimeAnimatorController = {actor.actorAnimator()->controller(), entrance};
    actor.RunAnimator(strike, false, 1);
    actor.SwitchToBornAnimator(1);
    world.Frame(0.02f);
    EXPECT_EQ(actor.CurrentAnimationID(), strike) << "the entrance controller has this animation";
}

// An animator enters the next state before it leaves the current one.
TEST_F(AnimationTest, ConsecutiveStatesKeepTheEffectTheyShare) {
    Actor& actor = Wolf(R"({"engine.AnimatorController": {
        "parameters": [{"name": "nStateID", "type": 3}, {"name": "tBreak", "type": 9}, {"name": "bLeave", "type": 4}],
        "layers": [{"machine": {"initial": "stand", "states": [{"name": "stand"},
                {"name": "slash", "behaviours": [{"StateTriggerWhenClipChange": {"triggerType": 3, "arg": 7}},
                    {"StateMachineBehaviourEventDispatcher": {"m_OnStateEnterID": "drawn", "m_OnStateExitID": "drawn"}}]},
                {"name": "stab", "behaviours": [{"StateTriggerWhenClipChange": {"triggerType": 3, "arg": 7}},
                    {"StateMachineBehaviourEventDispatcher": {"m_OnStateEnterID": "drawn", "m_OnStateExitID": "drawn"}}]}]}}]}})");
    const SceneObject& glow = actor.FindNode("Glow")->sceneObject();
    Animator& animator = *actor.actorAnimator();
    const auto& witness = actor.sceneObject().AddComponent<Witness>();
    animator.Play("slash");
    world.Frames(2, 0.05f);
    ASSERT_TRUE(glow.activeSelf());
    for (const char* next : {"stab", "slash", "slash"}) {
        animator.CrossFade(next, 0.2f);
        world.Frames(8, 0.05f);
        EXPECT_TRUE(glow.activeSelf()) << next;
        EXPECT_EQ(witness.news.back(), "state 3 7") << next;
    }
    animator.CrossFade("stand", 0.2f);
    world.Frames(8, 0.05f);
    EXPECT_FALSE(glow.activeSelf());
    EXPECT_EQ(witness.news.back(), "state -3 7");
}

TEST_F(AnimationTest, OneStateCanEndWhatAnotherHasBegun) {
    Actor& actor = Wolf(R"({"engine.AnimatorController": {
        "parameters": [{"name": "nStateID", "type": 3}, {"name": "tBreak", "type": 9}, {"name": "bLeave", "type": 4}],
        "layers": [{"machine": {"initial": "stand", "states": [{"name": "stand"},
                {"name": "draw", "behaviours": [{"StateMachineBehaviourEventDispatcher": {"m_OnStateEnterID": "drawn"}}]},
                {"name": "sheathe", "behaviours": [{"StateMachineBehaviourEventDispatcher": {"m_OnStateExitID": "drawn",
                    "m_OnDisableAction": 1}}]}]}}]}})");
    const SceneObject& glow = actor.FindNode("Glow")->sceneObject();
    for (const char* next : {"draw", "stand", "sheathe", "draw", "sheathe"}) {
        actor.actorAnimator()->CrossFade(next, 0.2f);
        world.Frames(8, 0.05f);
        EXPECT_TRUE(glow.activeSelf()) << next;
    }
    actor.actorAnimator()->CrossFade("stand", 0.2f);
    world.Frames(8, 0.05f);
    EXPECT_FALSE(glow.activeSelf());

    actor.actorAnimator()->CrossFade("draw", 0.2f);
    world.Frames(8, 0.05f);
    EXPECT_TRUE(glow.activeSelf());
    for (bool isSeen : {false, true}) actor.SetVisible(isSeen);
    EXPECT_FALSE(glow.activeSelf()) << "a hidden model's animator begins again with its first state";
}

TEST_F(AnimationTest, AssignedAnimatorControllerIsRestoredAfterTheSpawnAnimation) {
    Actor& actor = Wolf();
    ActorAnimControl& control = *actor.actorAnim();
    RuntimeAnimatorController* normal = control.thisAnimator()->controller();
    control.runtimeAnimatorController = {normal, MakeAsset<AnimatorController>()};
    const auto given = MakeAsset<AnimatorController>();
    control.SetRuntimeAnimatorController(*given);
    actor.SwitchToBornAnimator(1);
    EXPECT_NE(control.thisAnimator()->controller(), given.get());
    actor.SwitchToNormalAnimator(0);
    EXPECT_EQ(control.thisAnimator()->controller(), given.get());
    control.RestoreOwnController();
    EXPECT_EQ(control.thisAnimator()->controller(), normal);
}

TEST_F(AnimationTest, DelayedActionsAreCancelledByTheNextStateEvent) {
    SceneObject& thing = SceneObject::Create("thing");
    thing.SetActive(false);
    auto& receiver = SceneObject::Create("model").AddComponent<StateMachineBehaviourEventReceiverEffectControl>();
    receiver.stateKey = "on";
    receiver.eventState = StateMachineBehaviourState::OnStateEnterAndExitToggleValue;
    GameObjectActiveAction action;
    action.m_ActionState = ActionState::SetActive;
    action.m_ActionDelay = 0.5f;
    action.m_ControlGameObjects = {&thing};
    receiver.m_GameObjectActions = {action};
    receiver.OnStateMachineBehaviourEvent({StateMachineBehaviourState::OnStateEnter, "ON"});
    receiver.OnStateMachineBehaviourEvent({StateMachineBehaviourState::OnStateEnter, "on"});
    world.Frame(0.2f);
    receiver.OnStateMachineBehaviourEvent({StateMachineBehaviourState::OnStateExit, "on"});
    world.Frames(4, 0.2f);
    EXPECT_FALSE(thing.activeSelf()) << "the state was left before the delay had passed";
    receiver.OnStateMachineBehaviourEvent({StateMachineBehaviourState::OnStateEnter, "on"});
    world.Frames(4, 0.2f);
    EXPECT_TRUE(thing.activeSelf());
}

TEST_F(AnimationTest, AnimationClipsLoadWhenAStateNeedsThem) {
    world.Add("clips.ab", {{"walks", "data", R"({"AnimationClipList": {}})", "AnimationClipList"}});
    Register<AnimationClipList>("AnimationClipList");
    Wolf();
    auto loader = MakeAsset<ExtendAnimationGroupLoader>();
    loader->m_GroupKeyValue = {ExtendAnimationGroupLoader::GetID(0, 1), 2, ExtendAnimationGroupLoader::GetID(1, 0), 3};
    loader->m_GroupLoaders = {{"clips.ab", "walks", 2, false}, {"clips.ab", "gone", 1, true}};
    EXPECT_EQ(loader->GetGroupID(0, 1), 2);
    EXPECT_EQ(loader->GetGroupID(1, 0), 3);
    EXPECT_EQ(loader->GetGroupID(4, 4), 0);

    std::vector<int> arrived;
    ExtendAnimationGroupLoaderImpl clips(*loader, [&](int group, AnimationClipList&) { arrived.push_back(group); });
    EXPECT_TRUE(clips.IsAnimationReady(4, 4, false)) << "a state without clips to load must be ready at once";
    EXPECT_FALSE(clips.IsAnimationReady(0, 1, false));
    ASSERT_TRUE(world.RunUntil([&] { return clips.IsAnimationReady(0, 1, false); }));
    EXPECT_THAT(arrived, ElementsAre(2));
    clips.IsAnimationReady(0, 1, true);
    ASSERT_TRUE(world.RunUntil([&] { return clips.IsAnimationReady(0, 1, true); }))
        << "a missing clip list must end the wait, too";
    EXPECT_THAT(arrived, ElementsAre(2, 1)) << "listeners must be notified of a missing list, too";
    world.TakeComplaints();
}

TEST_F(AnimationTest, AnimationNotFoundInItsClipBundleEndsOnce) {
    world.Add("clips.ab", {{"strikes", "data", R"({"AnimationClipList": {}})", "AnimationClipList"}});
    Register<AnimationClipList>("AnimationClipList");
    world.Start();
    constexpr int walk = 1, strike = 5;
    auto moves = MakeAsset<AnimatorController>();
    moves->ChangeParameters() = {{.name = "nStateID", .type = ParameterType::Int}};
    AnimatorStateMachine& machine = moves->ChangeLayers().emplace_back().machine;
    machine.initial = "stand";
    machine.states = {{.name = "stand"}, {.name = "walk"}};
    machine.any = {
        {.to = "walk", .conditions = {{.parameter = "nStateID", .mode = ConditionMode::Equals, .threshold = walk}}}};
    SceneObject& body = SceneObject::Create("body");
    body.AddComponent<Animator>().SetController(moves);
    auto& control = body.AddComponent<ActorAnimControl>([](ActorAnimControl& made) {
        made.m_ExtendAnimationGroupLoader = MakeAsset<ExtendAnimationGroupLoader>();
        made.m_ExtendAnimationGroupLoader->m_GroupKeyValue = {ExtendAnimationGroupLoader::GetID(0, strike), 2};
        // The second list isn't loaded, since there is no idle value. Otherwise it would be reported as missing.
        made.m_ExtendAnimationGroupLoader->m_GroupLoaders = {{"clips.ab", "strikes", 2, false},
                                                             {"idles.ab", "idles", 1, true}};
    });
    int ended = 0;
    control.onEndOfAnimation = [&](int) { ++ended; };
    control.SetAnimationState(strike, true, 1, false);
    EXPECT_TRUE(world.RunUntil([&] { return ended > 0; })) << "callers that wait for its end would wait forever";
    world.Frames(3, 0.02f);
    EXPECT_EQ(ended, 1);
}

TEST_F(AnimationTest, FootstepEventsReachTheGroundEffects) {
    Actor& actor = Wolf();
    auto& ground = actor.sceneObject().AddComponent<Ground>();
    ActorAnimControl& control = *actor.actorAnim();
    control.OnGroundEffectEventBack(4);
    for (const char* text : {"0.5,1", "0.5,1,3", "", "1", "a,b", "1,2,x"}) control.OnGroundEffectEventBackEx(text);
    EXPECT_THAT(ground.steps, ElementsAre("4", "0.5 1 0", "0.5 1 3"));
}

TEST(AnimationGroups, GroupEntriesMapToPosesAndActions) {
    TestWorld world;
    auto group = MakeAsset<AnimationGroup>();
    group->groupID = 3;
    group->actionIDs = {"a#action1203", "#pose7", "#pose7", "walk", "#action"};
    AnimationGroupArray groups;
    groups.groups = {group, nullptr};
    groups.Initialize();
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("#pose7 is in two animation groups; only the first one is used"));
    EXPECT_EQ(groups.GetGroupID(0, 1203), 3);
    EXPECT_EQ(groups.GetGroupID(7, 5), 3);
    EXPECT_EQ(groups.GetGroupID(8, 5), -1);
}

}  // namespace
}  // namespace client
