// Rules from data files determine the appearance of overhead displays.
#include "client/entity/hudrules/ComponentConditions.h"
#include "client/entity/hudrules/HPBarColours.h"
#include "client/entity/hudrules/HUDCanvasConditionConfig.h"
#include "client/entity/hudrules/NameColours.h"
#include "client/entity/hudrules/NamesAndLevels.h"
#include "client/entity/kinds/CollectableCreature.h"
#include "client/entity/kinds/OtherPlayer.h"
#include "client/entity/looks/HUDModule.h"
#include "client/entity/world/EntityManager.h"
#include "client/scene/SceneModel.h"
#include "tests/entity/SignStandIn.h"
#include "tests/entity/kinds/KindsWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct Counting_Condition : HUDCondition {
    static inline std::vector<int64_t> asked;
    static inline std::function<void(Creature&)> then;
    bool Apply(Creature& so) override {
        asked.push_back(so.handle());
        if (then) then(so);
        return true;
    }
    BOOST_DESCRIBE_CLASS(Counting_Condition, (HUDCondition), (), (), ())
};

template <class Rule>
Strong<HUDCondition> Make(const std::type_identity_t<std::function<void(Rule&)>>& fill = {}) {
    Strong<Rule> rule = new Rule;
    if (fill) fill(*rule);
    return rule;
}
constexpr Color Red(float r) {
    return {r, 0, 0, 1};  // The stand-in displays only record the red component.
}

struct HUDRulesTest : testing::Test {
    std::vector<Ref<Sign>> signs;
    KindsWorld world;
    HUDCanvasConditionConfig* rules;
    Strong<HUDConditionAsset> monsters = new HUDConditionAsset, others = new HUDConditionAsset;

    HUDRulesTest() {
        Sign::Provide(signs);
        monsters->entityType = TYPE_MONSTER;
        others->entityType = TYPE_OTHER_PLAYER;
        rules = &SceneObject::Create("rules").AddComponent<HUDCanvasConditionConfig>(
            [this](HUDCanvasConditionConfig& made) { made.HUDConditionGroupConfig = {monsters, others}; });
        world.Frames(1);
    }
    ~HUDRulesTest() {
        EntityManager::onHUDStyleRefresh = nullptr;
        Counting_Condition::then = nullptr;
        Counting_Condition::asked.clear();
        Sign::ProvideNone();
    }

    // Returns the calls that the creature's display gets when the rules are applied.
    std::vector<std::string> Apply(Creature& creature) {
        creature.SetHUDName("x", false);
        world.Frames(2);
        Sign& sign = dynamic_cast<Sign&>(*creature.sign().display());
        sign.Take();
        creature.RefreshHUDCondition();
        world.Frames(1);
        auto heard = sign.Take();
        std::erase_if(heard, [](const std::string& each) { return each.starts_with("culled"); });
        return heard;
    }
    OtherPlayer& Other(const std::function<void(actor_attr&)>& fill = {}) {
        return world.MakePerson<OtherPlayer>(TYPE_OTHER_PLAYER, {32, 0, 34}, fill);
    }
    Monster& Wolf() { return world.Make<Monster>(TYPE_MONSTER, {32, 0, 35}); }
};

TEST_F(HUDRulesTest, RulesRunOncePerFrameHoweverOftenRequested) {
    Creature &wolf = Wolf(), &boar = Wolf();
    monsters->nameConditions = {Make<Counting_Condition>()};
    world.Frames(1);
    Counting_Condition::asked.clear();
    for (int i = 0; i < 3; ++i) wolf.RefreshHUDCondition();
    world.Frames(2);
    EXPECT_THAT(Counting_Condition::asked, ElementsAre(wolf.handle()));
    Counting_Condition::asked.clear();
    rules->RefreshHUDCondition();
    wolf.RefreshHUDCondition();
    world.Frames(2);
    EXPECT_THAT(Counting_Condition::asked, ElementsAre(wolf.handle(), boar.handle()));

    // Rules may request another refresh, remove creatures and throw.
    Counting_Condition::asked.clear();
    const int64_t first = wolf.handle(), second = boar.handle();
    Counting_Condition::then = [&](Creature& so) {
        if (so.handle() != first) return;
        so.RefreshHUDCondition();
        Counting_Condition::then = nullptr;
        throw BadArgument("a rule fails");
    };
    rules->RefreshHUDCondition();
    world.Frames(2);
    EXPECT_THAT(Counting_Condition::asked, ElementsAre(first, second, first));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(testing::HasSubstr("a rule fails")));
}

TEST_F(HUDRulesTest, MatchingRuleSkipsTheRemainingRulesOfItsList) {
    others->nameConditions = {Make<AttackState_Condition>([](auto& rule) {
                                  rule.AttackColor = Red(0.25f);
                                  rule.nameColor = Red(0.5f);
                              }),
                              Make<NameColor_Condition>([](auto& rule) { rule.nameColor = Red(0.75f); })};
    others->hpBarConditions = {Make<VisibleComponentCompareAttrValue_Condition>([](auto& rule) {
        rule.attrKey = actor_def::P_PK_VALUE;
        rule.compareValue = 3;
        rule.compareMode = CompareMode::lessEqual;
        rule.visibleComponentNames = {"flag"};
    })};
    EXPECT_THAT(Apply(Other([](actor_attr& record) { record.set_socialMask(1 << 7); })),
                ElementsAre("color 0.25", "shows flag false"));
    EXPECT_THAT(Apply(Other([](actor_attr& record) { record.set_pkValue(4); })),
                ElementsAre("color 0.5", "color 0.75"));
    rules->EnableHUDNameCondition(TYPE_OTHER_PLAYER, {{int(HUDConditionType::NameColor_Condition), false}});
    EXPECT_THAT(Apply(Other([](actor_attr& record) { record.set_pkValue(4); })), ElementsAre("color 0.5"));
    rules->ResetHUDCondition();
    others->nameConditions = {Make<GoodEvil_Condition>([](auto& rule) { rule.nameColor = Red(0.125f); }),
                              Make<NameColor_Condition>([](auto& rule) { rule.nameColor.a = 0; })};
    OtherPlayer& other = Other([](actor_attr& record) { record.set_pkValue(4); });
    other.m_EntityNameColor = Red(0.375f);
    EXPECT_THAT(Apply(other), ElementsAre("color 0.375")) << "a rule without a colour must use the player's own";
}

TEST_F(HUDRulesTest, DisplayShowsOnceNeitherARuleNorACutSceneHidesIt) {
    for (bool visible : {false, true})
        others->nameConditions.push_back(Make<VisibleComponentCompareAttrValue_Condition>([visible](auto& rule) {
            rule.attrKey = actor_def::P_PK_VALUE;
            rule.compareValue = visible ? 0 : 4;
            rule.compareMode = CompareMode::equal;
            rule.visible = visible;
        }));
    OtherPlayer& other = Other([](actor_attr& record) { record.set_pkValue(4); });
    Apply(other);
    Sign& sign = dynamic_cast<Sign&>(*other.sign().display());
    const auto last = [&] {
        world.Frames(3);
        const auto heard = sign.Take();
        const auto found = std::find_if(heard.rbegin(), heard.rend(),
                                        [](const std::string& each) { return each.starts_with("visible"); });
        return found == heard.rend() ? "" : *found;
    };
    other.SetHUDEnable(false, HideEntityReasonFlag::Story);
    EXPECT_EQ(last(), "visible false");
    other.SetHUDEnable(true, HideEntityReasonFlag::Story);
    EXPECT_EQ(last(), "visible false") << "the rule still hides it";
    other.SetHUDEnable(false, HideEntityReasonFlag::Story);
    last();
    other.EntityAttr()->SetInt(actor_def::P_PK_VALUE, 0);
    other.RefreshHUDCondition();
    EXPECT_NE(last(), "visible true") << "the cut-scene still hides it";
    other.SetHUDEnable(true, HideEntityReasonFlag::Story);
    EXPECT_EQ(last(), "visible true");
}

TEST_F(HUDRulesTest, StyleDoesNotShowADisplayHiddenByAScript) {
    others->m_InvokeHUDStyleRefreshFirst = true;
    EntityManager::onHUDStyleRefresh = [](ICreature&) { return 10001; };
    world.config->entityHUDStyleArray[0].isHUDHide = true;  // Despite the field's name, true shows the display.
    OtherPlayer& other = Other();
    Apply(other);
    EXPECT_TRUE(other.GetHUDEnable());
    other.SetHUDEnable(false, HideEntityReasonFlag::DontCare);
    world.Frames(4);
    EXPECT_FALSE(other.GetHUDEnable());
}

TEST_F(HUDRulesTest, HealthBarsDistinguishFriendsAndEnemies) {
    auto picture = [](const char* name) {
        Strong<Sprite> made = new Sprite;
        made->SetName(name);
        return made;
    };
    const auto byRelation = Make<HPBar_FriendCondition>([&](auto& rule) {
        rule.enemyHPSprite = picture("enemy");
        rule.neutralHPSprite = picture("neutral");
        rule.friendHPSprite = picture("friend");
    });
    monsters->hpBarConditions = {byRelation};
    others->hpBarConditions = {Make<HPBar_TeamCondition>([&](auto& rule) { rule.sameTeamHPSprite = picture("team"); }),
                               byRelation};
    Monster& wolf = Wolf();
    wolf.SetCampValue(EntityDefines::EnemyNPCValue);
    const std::string seen = world.player.IsEnemy(wolf)      ? "enemy"
                             : world.player.IsFriendly(wolf) ? "friend"
                                                             : "neutral";
    EXPECT_THAT(Apply(wolf), ElementsAre("hp sprite " + seen));
    dynamic_cast<actor_attr&>(*world.player.EntityAttr()).set_teamId(9);
    EXPECT_THAT(Apply(Other([](actor_attr& record) { record.set_teamId(9); })), ElementsAre("hp sprite team"));
    PlayerAvatarControl::SetPlayerAvatar(nullptr);
    EXPECT_THAT(Apply(wolf), IsEmpty()) << "without a local player there must be no relation";
}

TEST_F(HUDRulesTest, PartsAreHiddenOnlyWhileTheirRuleIsEnabled) {
    monsters->nameConditions = {
        Make<HideComponentNode_Condition>([](auto& rule) { rule.hideComponentNames = {"crown"}; }),
        Make<NameColor_CampCondition>(), Make<Monster_HideCondition>([](auto& rule) { rule.hidenTypeList = {4}; })};
    world.MonsterType(0).type = 4;
    Monster& wolf = Wolf();
    EXPECT_THAT(Apply(wolf), ElementsAre("shows crown true", "visible false"));
    rules->ResetHUDCondition();
    rules->EnableHUDNameCondition(TYPE_MONSTER, {{int(HUDConditionType::Monster_HideCondition), false}});
    EXPECT_THAT(Apply(wolf), ElementsAre("shows crown false"));
    EXPECT_TRUE(wolf.GetHUDEnable()) << "must be visible again when the rule is disabled";
}

TEST_F(HUDRulesTest, NameShownOnSelectionDisappearsAfterwards) {
    auto& herb = world.Make<CollectableCreature>(TYPE_COLLECTABLE, {32, 0, 35});
    herb.SetEntityName("Mint");
    const auto shown = [&] {
        std::string last;
        for (const std::string& each : dynamic_cast<Sign&>(*herb.sign().display()).Take())
            if (each.starts_with("name ")) last = each;
        return last;
    };
    herb.HUD_Name_DisplayFlag = eHUD_DisplayFlag::eOnSelect;
    herb.OnSelected();
    EXPECT_EQ(shown(), "name Mint false");
    herb.OnDeselected();
    EXPECT_EQ(shown(), "name  false");

    herb.HUD_Name_DisplayFlag = eHUD_DisplayFlag::eDontCare;
    herb.RefreshHUDDisplay(eHUD_DisplayFlag::eAlways, eHUD_DisplayFlag::eNever);
    EXPECT_EQ(shown(), "name Mint false");
    herb.RefreshHUDDisplay(eHUD_DisplayFlag::eOnHarm, eHUD_DisplayFlag::eOnHarm);
    EXPECT_EQ(shown(), "") << "must change nothing until the creature is hurt";
    herb.RefreshHUDDisplay(eHUD_DisplayFlag::eOnSelect, eHUD_DisplayFlag::eNever);
    EXPECT_EQ(shown(), "name  false") << "the creature isn't selected";
}

TEST_F(HUDRulesTest, StyleIsUndoneWhenItNoLongerApplies) {
    static int style;
    style = 10001;
    others->m_InvokeHUDStyleRefreshFirst = true;
    EntityManager::onHUDStyleRefresh = [](ICreature&) { return style; };
    EntityHUDStyle& known = world.config->entityHUDStyleArray[0];
    known.component = {{EntityHUDStyle::Operation::SetText, "crown", "king"}};
    OtherPlayer& other = Other();
    Apply(other);
    EXPECT_FALSE(other.GetHUDEnable());
    style = 0;
    EXPECT_THAT(Apply(other), IsEmpty()) << "0 must change nothing";
    style = -1;
    EXPECT_THAT(Apply(other), testing::Contains("shows crown false"));
    EXPECT_TRUE(other.GetHUDEnable());
}

TEST_F(HUDRulesTest, PlayersOfTheOtherSideShareOneNameOnSomeMaps) {
    others->nameConditions = {Make<Scene_StandPointCondition>([](auto& rule) {
                                  rule.sceneIds = {SceneModel::Instance().currentEnterSceneID()};
                                  rule.otherStandPointPlayerName = "Stranger";
                              }),
                              Make<Name_RestoreCondition>()};
    dynamic_cast<actor_attr&>(*world.player.EntityAttr()).set_standPoint(1);
    OtherPlayer& other = Other([](actor_attr& record) {
        record.set_standPoint(2);
        record.set_name("Ann");
    });
    EXPECT_THAT(Apply(other), ElementsAre("name Stranger false"));
    rules->EnableHUDNameCondition(TYPE_OTHER_PLAYER, {{int(HUDConditionType::Scene_StandPointCondition), false}});
    EXPECT_THAT(Apply(other), ElementsAre("name Ann false"));
}

}  // namespace
}  // namespace client
