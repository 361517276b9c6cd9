// What action graphs do to a real model: its animator, its nodes, and the effects of buffs.
#include "client/assets/bundles/AssetBundleNameLOD.h"
#include "client/tables/BuffEffectTables.h"
#include "tests/action/GraphWorld.h"
#include "tests/actor/ActorWorld.h"
#include "tests/entity/EntityTestWorld.h"

namespace client {
namespace {

struct BodyStepsTest : testing::Test {
    WithGraphs<WithEntities<ActorWorld>> world;
    Creature* wolf = nullptr;
    Animator* animator = nullptr;

    void SetUp() override {
        TableOf<buffconfig>().CreateData(0);
        world.Body(1, "wolf.ab", "HP_RH Tail");
        world.Body(2, "boar.ab", "HP_RH");
        world.Start();
        AssetBundleNameLOD::Instance().Initialize({"wolf.ab", "boar.ab"});
        wolf = &world.Create();
        wolf->InitEntityPropertyForDisplayLogic();
        wolf->actor()->LoadMainAsset(1);
        ASSERT_TRUE(world.Settle(*wolf->actor()));
        animator = wolf->actor()->actorAnimator();
    }
    ~BodyStepsTest() { TableOf<buffconfig>().CreateData(0); }

    ActionStatus Run(const std::string& graph) {
        world.Run(graph, wolf);
        return world.runner->OnUpdate();
    }
    // Gives the wolf an attack animation, and returns a node that plays it and waits for its end.
    std::string LearnToStrike() {
        const auto strikes = MakeAsset<AnimatorController>();
        AnimatorState state;
        state.name = "strike";
        strikes->ChangeLayers().emplace_back().machine.states = {state};
        animator->SetController(strikes);
        return R"({"RunAnimator": {"AnimationID": 5, "AnimationSpeed": 1, "WaitAnimationUtilEnd": true}})";
    }
};

TEST_F(BodyStepsTest, AnimatorParametersAreSetAtOnceOrAtTheEndOfTheGraph) {
    EXPECT_EQ(Run(R"({"Parallel": [{"SetAnimatorIntParam": {"paramKey": "nFlagID", "paramValue": 3}},
                                   {"SetAnimatorBoolParam": {"paramKey": "bLeave", "paramValue": true}},
                                   {"SetAnimatorFloatParam": {"paramKey": "nIdleID", "paramValue": 0.5}},
                                   {"SetAnimatorTriggerParam": {"paramKey": "tMountUp"}},
                                   {"SetAnimatorTriggerParam": {}}]})"),
              ActionStatus::Success);
    EXPECT_EQ(animator->GetInteger("nFlagID"), 3);
    EXPECT_TRUE(animator->GetBool("bLeave") && animator->GetBool("tMountUp"));
    EXPECT_EQ(animator->GetFloat("nIdleID"), 0.5f);

    const std::string later = R"({"SetAnimatorIntParam": {"paramKey": "nFlagID", "paramValue": 4, "exeOnComplete": true,
                                                          "checkEnterStart": true}})";
    Run(fmt::format(R"({{"Sequence": [{{"Idle": {{}}}}, {}]}})", later));
    world.runner->Disable();
    EXPECT_EQ(animator->GetInteger("nFlagID"), 3) << "the node was never reached";
    Run(fmt::format(R"({{"Parallel": [{}, {{"Idle": {{}}}}]}})", later));
    EXPECT_EQ(animator->GetInteger("nFlagID"), 3);
    world.runner->Disable();
    EXPECT_EQ(animator->GetInteger("nFlagID"), 4);
}

TEST_F(BodyStepsTest, PoseIsSetTogetherWithItsAnimation) {
    EXPECT_EQ(Run(R"({"SetAnimatorParams": {"AnimationID": 1, "AnimationSpeed": 1, "poseID": 2, "poseTrigger": true,
                                            "WaitAnimationUtilEnd": true}})"),
              ActionStatus::Running);
    EXPECT_EQ(wolf->CurrentAnimationID(), 1);
    EXPECT_EQ(animator->GetInteger("nPoseID"), 2);
    Run(R"({"SetAnimatorParams": {"AnimationID": -1, "poseID": -1}})");
    EXPECT_EQ(wolf->CurrentAnimationID(), 1);
}

TEST_F(BodyStepsTest, NodeDoesNotWaitForAnAnimationTheNewModelLacks) {
    const std::string strike = LearnToStrike();
    EXPECT_EQ(Run(strike), ActionStatus::Running);
    wolf->actor()->LoadMainAsset(2);
    ASSERT_TRUE(world.Settle(*wolf->actor()));
    world.Frame(0.02f);
    EXPECT_EQ(world.runner->OnUpdate(), ActionStatus::Success);
    EXPECT_EQ(Run(strike), ActionStatus::Running) << "a controller with this animation may still be set";
    world.Frame(0.02f);
    EXPECT_EQ(world.runner->OnUpdate(), ActionStatus::Success)
        << "a model that lacked the animation from the start doesn't wait either";
    wolf->actor()->LoadMainAsset(1);
    ASSERT_TRUE(world.Settle(*wolf->actor()));
    EXPECT_LE(wolf->CurrentAnimationID(), 0) << "the animation is over, also with the old model";
}

TEST_F(BodyStepsTest, AnimationOfAHiddenCreatureEndsAnyway) {
    const std::string strike = LearnToStrike();
    for (const bool isSeen : {true, false}) {
        SCOPED_TRACE(isSeen);
        wolf->actor()->SetVisible(isSeen);
        EXPECT_EQ(Run(strike), ActionStatus::Running);
        world.Frames(5, 1);
        EXPECT_EQ(world.runner->OnUpdate(), isSeen ? ActionStatus::Running : ActionStatus::Success);
    }
}

TEST_F(BodyStepsTest, SpawnAnimationUsesItsOwnAnimatorController) {
    RuntimeAnimatorController* normal = animator->controller();
    const Strong<AnimatorController> born = MakeAsset<AnimatorController>();
    born->SetName("Wolf_Born");
    wolf->actor()->actorAnim()->runtimeAnimatorController = {normal, born};
    Run(R"({"Sequence": [{"Idle": {}}, {"SwitchToBornAnimator": {"mBornAnimatorIndex": 1, "mSpeed": 2, "m_AwakeCall": true}}]})");
    EXPECT_EQ(animator->controller(), born.get());
    EXPECT_EQ(animator->speed, 2);
    Run(R"({"SwitchToNormalAnimator": {}})");
    EXPECT_EQ(animator->controller(), normal);

    animator->SetEnabled(false);
    world.Run(R"({"EnableAnimator": {"InputGameObject": "#INPUT_VALUE0"}})", wolf);
    world.runner->SetSharedVariable(G_INPUT_VALUE0, Ref<SceneObject>(&animator->sceneObject()));
    world.runner->OnUpdate();
    EXPECT_TRUE(animator->enabled());
}

TEST_F(BodyStepsTest, ModelNodeVisibilityAfterTheGraphFollowsItsFlag) {
    const SceneObject& tail = wolf->actor()->FindNode("Tail")->sceneObject();
    auto seen = [&](const char* flag) {
        Run(fmt::format(R"({{"Parallel": [{{"SetCreatureNodeActive": {{"HPName": "Tail", "IsActive": false,
                            "CompleteFlag": "{}"}}}}, {{"Idle": {{}}}}]}})",
                        flag));
        EXPECT_FALSE(tail.activeSelf());
        world.runner->Disable();
        return tail.activeSelf();
    };
    EXPECT_TRUE(seen("eRestore"));
    EXPECT_FALSE(seen("eNone"));
    EXPECT_FALSE(seen("eRestore"));
    EXPECT_TRUE(seen("eTrue"));
}

TEST_F(BodyStepsTest, BuffEffectLastsAsLongAsTheGraph) {
    buffconfig row;
    row.id = 3;
    row.hasStateEffect = true;
    row.animatorSpeed = 50;
    TableOf<buffconfig>().Add(row);
    for (const char* stage : {"eAwake", "eStart"}) {
        Run(fmt::format(
            R"({{"Parallel": [{{"EnableBuff": {{"BuffID": 3, "TriggerStage": "{}"}}}}, {{"Idle": {{}}}}]}})", stage));
        EXPECT_EQ(wolf->actor()->GetSpeed(), 0.5f) << stage;
        world.runner->Disable();
        EXPECT_EQ(wolf->actor()->GetSpeed(), 1) << stage;
    }
    world.TakeComplaints();  // Discards the warning that no script provides the buff's name.
}

}  // namespace
}  // namespace client
