// The skills that a creature can cast: the list from the server, the choice of its AI, and cool-downs.
#include "client/entity/commands/CastSkillCommand.h"
#include "client/entity/models/SkillModel.h"
#include "client/entity/modules/StateModule.h"
#include "client/entity/settings/EntityCommonConfig.h"
#include "client/entity/skills/CreatureSkills.h"
#include "client/entity/skills/SkillUsage.h"
#include "client/frame/MsgDispatcher.h"
#include "client/tables/Language.h"
#include "engine/navigation/Navigation.h"
#include "tests/entity/EntityTestWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Has fixed health and mana for the cost checks, and a skill module that notes the casts instead
// of carrying them out.
struct Caster : Creature {
    std::vector<int> casts;
    int64_t HP() const override { return 100; }
    int64_t MP() const override { return 50; }
    struct Skills : CreatureSkills {
        using CreatureSkills::CreatureSkills;
        // Returning true makes the calling code go on as after an accepted command, so the
        // selection and cool-down logic around it is still tested.
        bool CommandSkill(int skillID, int, bool, int64_t, float, float) override {
            dynamic_cast<Caster&>(m_Creature).casts.push_back(skillID);
            return true;
        }
    };
    // Only the skill module is replaced; the other kinds still come from the base class.
    std::unique_ptr<IEntityModule> NewModule(EntityModuleType kind) override {
        return kind == EntityModuleType::CreatureSkills ? std::make_unique<Skills>(*this) : Creature::NewModule(kind);
    }
    BOOST_DESCRIBE_CLASS(Caster, (Creature), (), (), ())
};

// Has a model and a battle state that the test can switch, and records the animator flags in the
// order in which they are set.
struct Fights : Creature {
    bool isFighting = true;
    std::vector<int> flags;
    bool hasActor() const override { return true; }
    bool IsNetworkStateBattle() const override { return isFighting; }
    void SetAnimatorFlag(int flag) override { flags.push_back(flag); }
    BOOST_DESCRIBE_CLASS(Fights, (Creature), (), (), ())
};

struct CreatureSkillsTest : testing::Test {
    EntityTestWorld world;
    Caster* hero = nullptr;
    std::vector<std::string> warnings;

    // The type has to be registered and the tables created before the hero and its skills use
    // them.
    CreatureSkillsTest() {
        Register<Caster>("Caster");
        TableOf<skillconfig>().CreateData(0);
        TableOf<skillaction>().CreateData(0);
        TableOf<skill_common_config>().CreateData(0);
        Language::Init();
        // Each text is its own key, so the warnings can be compared by key, whatever the language.
        for (const char* text : {"skillUse_cantUse", "skillUse_CoolDown", "skillUse_NoMP", "skillUse_cantMove"})
            Language::langData()[text] = text;
        MsgDispatcher::AddEventListener(GlobalEventType::SYSTEM_WARNING_MSG, [this](const MsgDispatcher::Parms& parms) {
            warnings.push_back(parms[0].As<std::string>());
        });
        hero = &world.Create<Caster>();
        world.Frames(3, 1);  // At time 0 all skills would still count as cooling down.
    }
    // The listener from the constructor captures this fixture, so the dispatcher must not keep it
    // beyond the fixture's life.
    ~CreatureSkillsTest() { MsgDispatcher::Instance().OnDestroy(); }

    // Adds a skill with a single level and a cool-down of 4800 ms. The callback runs before
    // DoneRead, so it can override any of these values.
    void Skill(int id, int priority, SharedList<int> tags, const std::function<void(skillconfig&)>& more = {}) {
        skillconfig row;
        row.id = id;
        row.AIPriority = priority;
        row.AITags = tags;
        row.maxLv = 1;
        row.cooldownTime = {4800};
        if (more) more(row);
        row.DoneRead("");
        TableOf<skillconfig>().Add(std::move(row));
    }
    // Returns a row of the skill list: slot type, id, level, remaining cool-down, unused, usable, type, group,
    // priority, cool-down.
    static std::vector<int> Row(int slot, int id, int rest = 0, int cooldown = 0) {
        return {slot, id, 1, rest, 0, 1, 0, 0, 0, cooldown};
    }
    // Returns 0 if no skill fits, so the ids used in the tests must not be 0.
    int Choose(const std::vector<int>& tags, bool inOrder = false) {
        const auto usage = hero->skills().GetUsableSkillByTags(tags, false, inOrder);
        return usage ? usage->ID : 0;
    }
    // Returns the seconds until the skill can be cast again, rounded up to quarter seconds.
    float ReadyAfter(int id) {
        float passed = 0;
        // Checks before each step, so a skill that is ready at once gives 0. A cool-down of 4.8
        // seconds takes 20 steps and gives 5. The limit of 60 seconds ends the loop for a skill
        // that never gets ready. The skill must be in the list, as the result of the search is
        // dereferenced.
        for (; !hero->skills().IsSkillUsable(*hero->skills().FindUsableSkill(id), false) && passed < 60;
             passed += 0.25f)
            world.Frame(0.25f);
        return passed;
    }
};

TEST_F(CreatureSkillsTest, AiChoosesSkillsByPriorityOrInOrder) {
    Skill(1, 5, {13});
    Skill(2, 3, {13, 1});
    Skill(3, 1, {10});
    // Id 99 has no table row. It must be reported and left out without spoiling the rest of the
    // list.
    hero->skills().InitWithNetSkillList({Row(2, 1), Row(2, 2), Row(2, 3), Row(2, 99)}, 0);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("skill.id = 99 is missing in config"));
    // Skills 1 and 2 both have tag 13, with priorities 5 and 3: the lower number wins.
    EXPECT_EQ(Choose({13}), 2);
    EXPECT_EQ(Choose({10}), 3);
    EXPECT_EQ(Choose({7}), 0);
    // From here on the position in the list decides, not the priority: position 0 is skill 1
    // although skill 2 has the better priority.
    hero->skills().SetUseSkillInOrder({1, 2}, 0);
    EXPECT_EQ(Choose({13}, true), 1);
    hero->skills().SetUseSkillInOrderIndex(1);
    EXPECT_EQ(Choose({13}, true), 2);
    // Position 2 is past the end of the two skills. The first request finds nothing and sets the
    // position back, so the next one gets skill 1.
    hero->skills().SetUseSkillInOrderIndex(2);
    EXPECT_EQ(Choose({13}, true), 0);
    EXPECT_EQ(Choose({13}, true), 1);  // The order starts again with the first skill.

    // The selected skill is removed before it is run. Running must then fail instead of casting a
    // skill the creature no longer has.
    hero->skills().SetUsableSkill(hero->skills().FindUsableSkill(2));
    hero->skills().RemoveSkillUsage(2);
    EXPECT_FALSE(hero->skills().RunUsableSkill(-1, -1));
    // Skill 1 still has tag 13, so it is the condition alone that leaves the AI without a choice.
    hero->SetAbnormalCondition(eAbnormalConditions::eBuffUnableSkill, true);
    EXPECT_EQ(Choose({13}), 0);
}

TEST_F(CreatureSkillsTest, PlayerIsToldWhyASkillCannotBeCast) {
    Skill(1, 0, {1});
    // The condition asks for 60, but the caster has only 50 MP.
    Skill(2, 0, {1}, [](skillconfig& row) { row.selfConds = {{{1, 60, 0, 1}}}; });
    Skill(3, 0, {1}, [](skillconfig& row) { row.moveDis = 300; });
    Skill(4, 0, {1}, [](skillconfig& row) { row.specialBuffCond = 2; });
    hero->skills().InitWithNetSkillList({Row(2, 1), Row(2, 2), Row(2, 3), Row(2, 4)}, 0);
    // Clears the warnings first, so the result holds just those caused by this one attempt.
    auto isRefused = [&](int id) {
        warnings.clear();
        EXPECT_FALSE(hero->skills().IsSkillUsable(*hero->skills().FindUsableSkill(id), true));
        return warnings;
    };
    EXPECT_TRUE(hero->skills().IsSkillUsable(*hero->skills().FindUsableSkill(1), true));
    EXPECT_THAT(isRefused(2), ElementsAre("skillUse_NoMP"));
    hero->SetAbnormalCondition(eAbnormalConditions::eBuffSlient, true);
    EXPECT_THAT(isRefused(1), ElementsAre("skillUse_cantUse"));
    // Skill 4 differs from skill 1 only in specialBuffCond, and that exempts it from the silence
    // that has just stopped skill 1.
    EXPECT_TRUE(hero->skills().IsSkillUsable(*hero->skills().FindUsableSkill(4), true));
    hero->SetAbnormalCondition(eAbnormalConditions::eBuffForbidMove, true);
    // The silence is still in force, yet only the ban on moving is reported: a refusal gives one
    // warning, and this reason is checked first.
    EXPECT_THAT(isRefused(3), ElementsAre("skillUse_cantMove"));
    // A listener tries another skill when it is notified, which causes another warning.
    bool hasTried = false;
    MsgDispatcher::AddEventListener(GlobalEventType::SYSTEM_WARNING_MSG, [&](const MsgDispatcher::Parms&) {
        // The attempt below sends the same kind of message again. The flag is set before the
        // attempt, or the listener would keep triggering itself.
        if (!std::exchange(hasTried, true)) hero->skills().IsSkillUsable(*hero->skills().FindUsableSkill(3), true);
    });
    // Only the first warning has arrived. The one sent from within the listener is delivered
    // later, when the dispatcher is updated, and then comes second.
    EXPECT_THAT(isRefused(1), ElementsAre("skillUse_cantUse"));
    world.Frames(2, 0.05f);
    MsgDispatcher::Instance().OnUpdate();
    EXPECT_THAT(warnings, ElementsAre("skillUse_cantUse", "skillUse_cantMove"));
    hero->skills().OnRecvSkillUseSuccess(1);
    // The cool-down is reported ahead of the silence, which still applies.
    EXPECT_THAT(isRefused(1), ElementsAre("skillUse_CoolDown"));
    hero->skills().SetSkillUsageCD(1, 0);
    // The function replaces the built-in checks: skill 1 becomes usable in spite of the silence,
    // and skill 2 is refused without a warning. The function has to inform the player itself if
    // that is wanted.
    hero->skills().SetIsSkillUsable([](int id, int, uint32_t) { return id == 1; });
    EXPECT_TRUE(hero->skills().IsSkillUsable(*hero->skills().FindUsableSkill(1), true));
    EXPECT_THAT(isRefused(2), IsEmpty());
}

TEST_F(CreatureSkillsTest, ServerDeterminesTheCoolDown) {
    Skill(1, 0, {1});
    hero->skills().InitWithNetSkillList({Row(2, 1)}, 0);
    hero->skills().OnRecvSkillUseError(1, 10);
    // The server asked for 10 seconds, but the table allows 4.8, which ReadyAfter rounds up to 5.
    EXPECT_EQ(ReadyAfter(1), 5) << "must not exceed the skill's own cool-down";
    hero->skills().OnRecvSkillUseError(1, 1);
    EXPECT_NEAR(ReadyAfter(1), 3, 0.3f);
    hero->skills().SetSkillUsageCD(1, 2);
    // The row says that no cool-down remains, but a refresh keeps the 2 seconds that are running.
    // Without the flag, as in the next call, the remaining time is taken from the row: 1000 ms.
    hero->skills().InitWithNetSkillList({Row(2, 1)}, int(SkillInitFlag::eRefresh));
    EXPECT_NEAR(ReadyAfter(1), 2, 0.3f);
    hero->skills().InitWithNetSkillList({Row(2, 1, 1000, 4000)}, 0);
    EXPECT_NEAR(ReadyAfter(1), 1.1f, 0.2f);
    constexpr int aboveItsTable = 3;
    // Written out instead of using Row, because it leaves out the tenth value, the cool-down. The
    // time must then come from the table, which has an entry for level 1 only.
    hero->skills().InitWithNetSkillList({{2, 1, aboveItsTable, 0, 0, 1, 0, 0, 0}}, 0);
    hero->skills().OnRecvSkillUseSuccess(1);
    EXPECT_NEAR(ReadyAfter(1), 4.9f, 0.2f) << "a level above the table's last must use the cool-down of level 1";
}

TEST_F(CreatureSkillsTest, SkillsShareACommonCoolDown) {
    // Before the skill list has arrived, the common cool-down counts as running, so nothing can be
    // cast yet.
    EXPECT_TRUE(hero->skills().IsInCommonCD());
    Skill(1, 0, {1});
    Skill(2, 0, {1}, [](skillconfig& row) { row.notCheckCommonCd = 1; });
    hero->skills().InitWithNetSkillList({Row(2, 1), Row(2, 2)}, 0);
    EXPECT_FALSE(hero->skills().IsInCommonCD());
    // Sets the common cool-down to one second, so the frames of 1.2 seconds below are just long
    // enough to end it.
    hero->skills().skillBehaviorTime = 1;
    hero->skills().SetUsableSkill(hero->skills().FindUsableSkill(1));
    EXPECT_TRUE(hero->skills().RunUsableSkill(-1, -1));
    // The second attempt follows within the same frame and must not reach CommandSkill, so only
    // one cast is recorded.
    EXPECT_FALSE(hero->skills().RunUsableSkill(-1, -1));
    EXPECT_THAT(hero->casts, ElementsAre(1));
    EXPECT_TRUE(hero->skills().IsInCommonCD(1));
    // Skill 2 has notCheckCommonCd set, so the same running cool-down doesn't hold it back.
    EXPECT_FALSE(hero->skills().IsInCommonCD(2));
    world.Frame(1.2f);
    EXPECT_FALSE(hero->skills().IsInCommonCD());

    hero->skills().OnRecvSkillUseError(1);
    world.Frame(1.2f);
    EXPECT_TRUE(hero->skills().IsInCommonCD());  // The refusal extends the common cool-down by half a second.
    // After a success the extension is gone again: 1.2 seconds outlast the plain second, but would
    // not outlast 1.5.
    hero->skills().OnRecvSkillUseSuccess(1);
    world.Frame(1.2f);
    EXPECT_FALSE(hero->skills().IsInCommonCD());

    hero->SetAbnormalCondition(eAbnormalConditions::eBuffSkillNoCD, true);
    hero->skills().SetSkillUsageCD(1, 0);
    hero->skills().OnSkillUseCommandSuccess(1, true);
    world.Frame(100);
    EXPECT_TRUE(hero->skills().IsInCommonCD());  // The common cool-down lasts until the server has answered.
    // Skill 1 counts as usable although the common cool-down is still running, so a caller has to
    // ask about both.
    EXPECT_EQ(ReadyAfter(1), 0);
}

TEST_F(CreatureSkillsTest, NormalAttacksFollowEachOtherInACombo) {
    // Each pause below is at least a second, longer than these 900 ms, so the cool-down never
    // decides which attack comes next.
    for (int id : {1, 2, 3}) Skill(id, 0, {1}, [](skillconfig& row) { row.cooldownTime = {900}; });
    hero->skills().InitWithNetSkillList({Row(1, 1), Row(1, 2), Row(1, 3)}, 0);
    std::vector<int> chain;
    // The pause follows the attack, so it affects the choice of the next one. Reporting the
    // successful command is what moves the combo on; just searching for an attack doesn't.
    auto attack = [&](float pause) {
        const int id = hero->skills().FindUsableAttack()->ID;
        chain.push_back(id);
        hero->skills().OnSkillUseCommandSuccess(id, true);
        world.Frame(pause);
    };
    // A pause of more than two seconds breaks the combo.
    for (float pause : {1.0f, 1.5f, 1.0f, 1.0f, 3.0f, 1.0f}) attack(pause);
    // After 3 the combo starts over with 1. The fifth pause, 3 seconds, comes after attack 2, so
    // the sixth attack is 1 again instead of 3.
    EXPECT_THAT(chain, ElementsAre(1, 2, 3, 1, 2, 1));
    EXPECT_FALSE(hero->skills().IsNormalAttackComboComplete());
    // The combo would go on with attack 2, which the new list no longer has. The search must
    // settle for what is left, and return null when the list is empty.
    hero->skills().InitWithNetSkillList({Row(1, 3)}, int(SkillInitFlag::eRefresh));
    EXPECT_EQ(hero->skills().FindUsableAttack()->ID, 3);
    hero->skills().InitWithNetSkillList({}, 0);
    EXPECT_EQ(hero->skills().FindUsableAttack(), nullptr);
}

TEST_F(CreatureSkillsTest, DashIsUsedToCloseTheGapToTheTarget) {
    Navigation::Install(world);
    // Two triangles form a ground that reaches from 0 to 64 in x and from 0 to 30 in z.
    Navigation::Add(NavMeshData::Build({{{0, 0, 0}, {64, 0, 0}, {64, 0, 30}, {0, 0, 30}}, {0, 2, 1, 0, 3, 2}}));
    skillaction action;
    action.id = 1;
    TableOf<skillaction>().Add(std::move(action));
    SkillModel::ProvideTables();
    Skill(1, 0, {1});
    Skill(2, 0, {SkillModel::AIDartTag}, [](skillconfig& row) {
        row.mActionId = 1;
        // 600 centimetres, so the dash covers 6 m.
        row.moveDis = 600;
    });
    hero->skills().InitWithNetSkillList({Row(2, 1), Row(2, 2)}, 0);
    Creature& wolf = world.Create();
    hero->SetLocationXZ(10, 10);
    hero->SetCurrentTarget(&wolf, false);
    hero->skills().SetUsableSkill(hero->skills().FindUsableSkill(1));
    hero->skills().UsableSkill()->AICastAndAffectDistance = 4;
    // The hero stands at (10, 10) and its selected skill reaches 4 m. A wolf 4 m away needs no
    // dash. At 6 m and 9 m the dash leaves at most 3 m, which is within reach. At 15 m and 21 m it
    // would leave 9 m and 15 m, which is too far.
    const std::pair<Vec2, bool> cases[] = {
        {{14, 10}, false}, {{16, 10}, true}, {{25, 10}, false}, {{10, 19}, true}, {{10, 31}, false}};
    for (auto [place, canDash] : cases) {
        wolf.SetLocationXZ(place.x, place.y);
        EXPECT_EQ(hero->skills().UseDartSkill(), canDash) << place.x << " " << place.y;
    }
    // The wolf is still at (10, 31), 6 m away, so the distance alone would justify a dash. The
    // ground ends at z = 30, though.
    hero->SetLocationXZ(10, 25);
    EXPECT_FALSE(hero->skills().UseDartSkill()) << "a dash must not lead over the edge of the ground";
    hero->SetLocationXZ(10, 10);
    wolf.SetLocationXZ(16, 10);
    // Has to succeed for the test to go on, since it is this call that selects the skill
    // dereferenced in the next line.
    ASSERT_TRUE(hero->skills().UseDartSkill());
    EXPECT_TRUE(hero->skills().RunDartSkill(*hero->skills().UsableDartSkill()));
    // Running the dash uses up its selection, so the same dash can't be started twice.
    EXPECT_EQ(hero->skills().UsableDartSkill(), nullptr);
    EXPECT_THAT(hero->casts, ElementsAre(2));
}

TEST_F(CreatureSkillsTest, BattleStateEndsAWhileAfterTheLastCast) {
    Register<Fights>("Fights");
    EntityBooleanOperation battle;
    // The wolf sets flag 1 at a cast, and flag 0 once three seconds have passed and the battle is
    // over.
    battle.delay = {3};
    battle.onTrueAction.resize(1);
    battle.onTrueAction[0].args = {EntityOperation::nFlagID, 1, 0};
    battle.onFalseAction.resize(1);
    battle.onFalseAction[0].args = {EntityOperation::nFlagID, 0, 0};
    // A reference to the settings shared by all entities, so the test has to empty the map again
    // at its end.
    auto& states = EntityDefines::entityCommonConfig().UseSkillSwitchBattleState;
    states = {{TYPE_MONSTER, battle}};
    Fights& wolf = world.Create<Fights>();
    auto Cast = [&] { CastSkillCommand::CreateSkillCommad(1, 0)->Init(wolf, 1, 1, 0, -1, -1, 0); };
    Cast();
    world.Frames(2, 1);
    Cast();
    // The casts are at 0 and 2 seconds, so the delay is over at 5 and the clock now shows 7. Flag
    // 0 is still missing, because the network state says that the wolf is fighting.
    world.Frames(5, 1);
    EXPECT_THAT(wolf.flags, ElementsAre(1, 1));
    wolf.isFighting = false;
    world.Frames(2, 1);
    // Two casts have set flag 1 twice, but the end of the battle is signalled just once.
    EXPECT_THAT(wolf.flags, ElementsAre(1, 1, 0));
    states.clear();
}

}  // namespace
}  // namespace client
