// Action graphs that test what a creature is and has.
#include "client/action/ActionEvalManagerGroup.h"
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/script_api/ActionEvalInterface.h"
#include "client/steps/ActionEvalVariable.h"
#include "tests/entity/ActingWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::SizeIs;

const int level = creature_def::P_LEVEL;

struct EvalStepsTest : testing::Test {
    ActingWorld world;
    TestHero& hero = world.hero;

    EvalStepsTest() { hero.EntityAttr()->SetInt(level, 10); }
    ~EvalStepsTest() { PlayerAvatarControl::SetPlayerAvatar(nullptr); }

    bool Holds(const std::string& kind, const std::string& settings) {
        world.Run(fmt::format(R"({{"{}": {{{}}}}})", kind, settings), &hero);
        return world.runner->OnUpdate() == ActionStatus::Success;
    }
    // Returns the comparison operators for which the node succeeds, one character each: "=" equal, "!" not equal, ...,
    // "b" common bits.
    std::string Operators(const std::string& kind, const std::string& settings) {
        std::string holding;
        for (int i = 0; i < 7; ++i)
            if (Holds(kind, fmt::format(R"("flag": {}, "dataType": "Int", "src_key": {}, {})", i, level, settings)))
                holding += "=!>G<Lb"[i];
        return holding;
    }
};

TEST_F(EvalStepsTest, ReferenceValueIsTheLeftOperandOfComparisons) {
    const char* kind = "EvalCompareEntityAttrToValue";
    EXPECT_EQ(Operators(kind, R"("localVar": 20)"), "!>G");
    EXPECT_EQ(Operators(kind, R"("localVar": 10)"), "=GLb");
    EXPECT_EQ(Operators(kind, R"("localVar": 5)"), "!<L");
    ActionEvalVariable::Set(7, 20);
    EXPECT_EQ(Operators(kind, R"("globalVarID": 7, "localVar": 2)"), "!>Gb");
    EXPECT_FALSE(Holds(kind, R"("globalVarID": 8, "dataType": "Int")"));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(testing::HasSubstr("no global variable 8")));
}

TEST_F(EvalStepsTest, AttributesNeverEqualThoseOfAMissingPlayer) {
    EXPECT_EQ(Operators("EvalComparePlayerAttrToValue", R"("localVar": 10)"), "!<L");
    EXPECT_EQ(Operators("EvalCompareEntityAttrToPlayer", fmt::format(R"("dst_key": {})", level)), "!<L");
    EXPECT_TRUE(Holds("EvalIsFriendly", R"("flag": false)") && Holds("EvalIsEnemy", R"("flag": false)"));

    TestHero& player = world.Create<TestHero>();
    player.EntityAttr()->SetInt(level, 4);
    PlayerAvatarControl::SetPlayerAvatar(&player);
    EXPECT_EQ(Operators("EvalComparePlayerAttrToValue", R"("localVar": 4)"), "=GLb");
    EXPECT_EQ(Operators("EvalCompareEntityAttrToPlayer", fmt::format(R"("dst_key": {})", level)), "!>G");
}

TEST_F(EvalStepsTest, GraphsCanTestAttributesKindsAndBuffs) {
    ActionEvalVariable::Set(7, std::vector<int>{3, 10});
    EXPECT_TRUE(Holds("EvalCompareEntityAttrToList",
                      fmt::format(R"("dataType": "Int", "src_key": {}, "globalVarID": 7)", level)));
    EXPECT_FALSE(Holds("EvalIsMonsterType", R"("globalVarID": 7)"));
    hero.config.emplace().monsterType = 3;
    EXPECT_TRUE(Holds("EvalIsMonsterType", R"("globalVarID": 7)"));
    EXPECT_TRUE(Holds("EvalIsEntityType", fmt::format(R"("entity_type": {})", int(TYPE_MONSTER))));
    EXPECT_FALSE(Holds("EvalHasBuff", R"("BuffID": 4)"));
    EXPECT_FALSE(Holds("EvalIsPetKind", R"("petKind": 0)"));
}

TEST_F(EvalStepsTest, EachAttributeTypeComparesByItsOwnRules) {
    NetAttributeBase one, other;
    using V = ActionEvalVariable;
    for (auto type : {eDataType::String, eDataType::Float}) EXPECT_EQ(V::EvalAttr2Number(type, one, 1, 0), -1);
    EXPECT_EQ(V::EvalAttr(eDataType::String, one, 1, other, 1), 1);
    one.SetString(1, "abc");
    EXPECT_EQ(V::EvalAttr(eDataType::String, one, 1, other, 1), -1);
    other.SetString(1, "abd");
    EXPECT_EQ(V::EvalAttr(eDataType::String, one, 1, other, 1), -1);
    EXPECT_EQ(V::EvalAttr2Value(eDataType::Float, one, 1, 99), 1);
    other.SetInt(2, -1);
    EXPECT_FALSE(V::EvalAttrBand(eDataType::Int, other, 2, 1ll << 32));
    EXPECT_TRUE(V::EvalAttrBand(eDataType::Int, other, 2, 4));
    other.SetULong(3, ~0ull);
    V::Set<uint64_t>(5, 7);
    EXPECT_EQ(V::EvalAttr2Value(eDataType::UInt64, other, 3, 5), -1);
}

TEST_F(EvalStepsTest, ScriptsChooseTheGraphThatMakesADecision) {
    auto& group = SceneObject::Create("world").AddComponent<ActionEvalManagerGroup>();
    world.Add("worthy", fmt::format(R"({{"Sequence": [{{"EvalIsEntityType": {{"entity_type": 1}}}},
        {{"EvalCompareEntityAttrToValue": {{"flag": "less", "dataType": "Int", "src_key": {}, "localVar": 5}}}}]}})",
                                    level));
    ActionEvalInterface::Set_ActionEvalManager("fight", "worthy");
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("use EvalFunctionGeneric instead"));
    EXPECT_TRUE(group.GetEvalManager("fight").Eval(&hero));
    hero.EntityAttr()->SetInt(level, 2);
    EXPECT_FALSE(group.GetEvalManager("fight").Eval(&hero));
    EXPECT_THROW(group.GetEvalManager("flee"), KeyNotFound);
}

}  // namespace
}  // namespace client
