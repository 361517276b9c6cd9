// Rows of the behaviour tables start graphs and write their values to the right slots.
#include "client/action/ActionManager.h"
#include "client/action/ActionSystemConfig.h"
#include "client/action/BehaviorActionConfig.h"
#include "tests/action/GraphWorld.h"

namespace client {
namespace {

// Adds rows to the two behaviour tables of the shared configuration and starts them by id, through
// a bare runner, an ActionManager or ActionSystemConfig. The rows refer to the graph "dance",
// which keeps running until its CAST variable becomes true, so a test decides when it ends. The
// table references lead into the configuration that the destructor releases.
struct BehaviourTablesTest : testing::Test {
    GraphWorld world;
    RawDataIntDictionary<common_behavior_config>& common = *BehaviorActionConfig::Instance().commonBehaviorConfig;
    RawDataIntDictionary<skill_behavior_config>& skills = *BehaviorActionConfig::Instance().skillBehaviorConfig;

    BehaviourTablesTest() {
        common.CreateData(0);
        skills.CreateData(0);
        world.Add("dance", R"({"UntilTrue": {"BoolValue": "#CAST"}})");
    }
    ~BehaviourTablesTest() { BehaviorActionConfig::Release(); }
};

TEST_F(BehaviourTablesTest, TableRowValuesSetTheNumberedVariablesOfTheGraph) {
    common_behavior_config row;
    row.id = 7;
    row.behavior = "dance";
    row.num = {5, 6};
    row.str = {"left"};
    row.fval = {0.5f};
    common.Add(row);
    ActionRunner& runner = *world.runner;
    EXPECT_FALSE(runner.Run(8));
    ASSERT_TRUE(runner.Run(7));
    // Integers and strings are numbered from 1 but floats from 0: {5, 6} goes to N1 and N2, and
    // 0.5 to F0. N0 therefore doesn't exist at all, which differs from holding 0.
    EXPECT_EQ(runner.GetSharedVariable<int>(N_N1), 5);
    EXPECT_EQ(runner.GetSharedVariable<int>(N_N2), 6);
    EXPECT_EQ(runner.GetSharedVariable<std::string>(S_S1), "left");
    EXPECT_EQ(runner.GetSharedVariable<float>(F_F0), 0.5f);
    EXPECT_EQ(runner.FindSharedVariable(N_N0), nullptr);

    ActionManager& manager = SceneObject::Create("stage").AddComponent<ActionManager>();
    EXPECT_EQ(manager.CurrentActionStatus(), ActionStatus::Inactive);
    ASSERT_TRUE(manager.Run(7));
    world.Frames(2);
    EXPECT_EQ(manager.CurrentActionStatus(), ActionStatus::Running);
    // The graph checks this variable in each tick, so the next frame ends it.
    manager.SetSharedVariable(B_CAST, true);
    world.Frame(0.1f);
    EXPECT_EQ(manager.CurrentActionStatus(), ActionStatus::Success);
}

TEST_F(BehaviourTablesTest, SkillRowsSetNamedVariablesAndRejectUnknownNames) {
    skill_behavior_config row;
    row.id = 9;
    row.behavior = "dance";
    row.nParam = {{"#ANIM0", 12}};
    row.fParam = {{"#WAIT", 2.0f}};
    skills.Add(row);
    row.id = 10;
    // Ends in the letter O, where the valid name above ends in the digit 0. The row otherwise
    // keeps the values of row 9, so this name alone makes the setup throw.
    row.nParam = {{"#ANIMO", 12}};
    skills.Add(row);
    ActionSystemConfig& config = ActionSystemConfig::Instance();
    ASSERT_TRUE(config.SetupSkill(*world.runner, 1, 9));
    EXPECT_EQ(world.runner->GetSharedVariable<int>(N_ANIM0), 12);
    EXPECT_EQ(world.runner->GetSharedVariable<float>(F_WAIT), 2);
    EXPECT_THROW(config.SetupSkill(*world.runner, 1, 10), KeyNotFound);
    // Id 9 exists in the skill table only, and the two tables don't share their ids.
    EXPECT_FALSE(config.SetupCommon(*world.runner, 9));
}

}  // namespace
}  // namespace client
