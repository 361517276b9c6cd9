#include "client/entity/world/DefineEntityEvalFunction.h"

#include "client/entity/player/PlayerAvatarControl.h"
#include "client/entity/world/EntityDefines.h"
#include "client/entity/world/EntityManager.h"
#include "client/net/IEntityReceiver.h"
#include "client/net/eEntityType.h"
#include "tests/engine/core/TestWorld.h"
#include "tests/entity/StandInCreature.h"

namespace client {
namespace {

using testing::ElementsAre;

struct EntityRules : testing::Test {
    TestWorld world;
    StandInCreature& creature = StandInCreature::Create("creature");
    StandInCreature& player = StandInCreature::Create("player");

    EntityRules() {
        EntityEvalFunction::Release();
        DefineEntityEvalFunction::Intialize();
        EntityDefines::Init();
        player.camp = int(EntityDefines::MainPlayerAndPetCampValue);
    }
    ~EntityRules() { EntityManager::onHUDStyleRefresh = nullptr; }
    bool Ask(const char* rule) { return EntityEvalFunction::Instance().GetEvalFunction<bool>(rule)(creature); }
    void BeMonster(int type) { creature.config.emplace().monsterType = type; }
};

}  // namespace

TEST_F(EntityRules, MonsterRulesDependOnTypeAndOwner) {
    struct {
        int type;
        const char* rule;
    } cases[] = {{1, "eval_hide_normal_monster"}, {19, "eval_hide_human_monster"}, {27, "eval_block_doppelganger"}};
    for (auto& [type, rule] : cases) {
        creature.config.reset();
        EXPECT_FALSE(Ask(rule)) << rule;
        for (int each : {1, 19, 27}) {
            BeMonster(each);
            EXPECT_EQ(Ask(rule), each == type) << rule << each;
        }
    }

    // The rule hides doppelgangers of other players, but not the local player's own.
    struct World : IEntityReceiver {
        int64_t MainPlayerHandle() override { return 7; }
    } receiver;
    IEntityReceiver::Provide(&receiver);
    auto record = EntityAttribute::Get<monster_attr>();
    creature.record = record;
    EXPECT_TRUE(Ask("eval_block_doppelganger"));
    record->set_owner(7);
    EXPECT_FALSE(Ask("eval_block_doppelganger"));
    IEntityReceiver::Provide(nullptr);

    creature.pet = PET_KIND::eHunShi;
    EXPECT_TRUE(Ask("eval_hide_hunshi") && !Ask("eval_hide_pet"));
}

TEST_F(EntityRules, RulesMatchNoMonsterAfterScriptsHaveRemovedTheirLists) {
    BeMonster(1);
    EvalFunctionGlobalVariable::Instance().InitGlobalVariableCount(4);
    EXPECT_FALSE(Ask("eval_hide_normal_monster"));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(testing::HasSubstr("under 1")));
}

TEST_F(EntityRules, FriendlyPlayersShareATeamOrGuild) {
    EXPECT_FALSE(Ask("eval_block_friendly_1"));
    EXPECT_THAT(world.TakeComplaints(),
                ElementsAre("eval_block_friendly_1 expected TYPE_OTHER_PLAYER got TYPE_MONSTER"));
    creature.kind = TYPE_OTHER_PLAYER;
    auto mine = EntityAttribute::Get<actor_attr>(), theirs = EntityAttribute::Get<actor_attr>();
    player.record = mine;
    creature.record = theirs;
    EXPECT_FALSE(Ask("eval_block_friendly_1")) << "there is no local player yet";
    PlayerAvatarControl::SetPlayerAvatar(&player);
    EXPECT_FALSE(Ask("eval_block_friendly_1")) << "two players without a team aren't in the same team";
    mine->set_guildId(5);
    theirs->set_guildId(6);
    mine->set_teamId(3);
    theirs->set_teamId(3);
    EXPECT_TRUE(Ask("eval_block_friendly_1"));
}

TEST_F(EntityRules, DisplayStylesAndEnemiesFollowTheRules) {
    EXPECT_EQ(EntityManager::onHUDStyleRefresh(creature), -1) << "there is no local player yet";
    PlayerAvatarControl::SetPlayerAvatar(&player);
    EXPECT_EQ(EntityManager::onHUDStyleRefresh(creature), 10001);
    creature.camp = int(EntityDefines::EnemyNPCValue);
    EXPECT_EQ(EntityManager::onHUDStyleRefresh(creature), -1);
    EXPECT_TRUE(player.IsEnemy(creature));
    EXPECT_FALSE(creature.IsEnemy(player)) << "there is no such rule until scripts add one";
    constexpr int ownedByThePlayer = 0x08000000;
    EntityDefines::SetEntityRelationFlags(7, creature.camp, ownedByThePlayer);
    EXPECT_FALSE(creature.IsEnemy(player));
    player.camp |= ownedByThePlayer;
    EXPECT_TRUE(creature.IsEnemy(player)) << "scripts may use any bit of the camp value";
    EntityDefines::SetEntityRelationFlags(7, creature.camp, 0);

    EntityEvalFunction& rules = EntityEvalFunction::Instance();
    EXPECT_EQ(rules.DefineFunction<int>("evalFunc_HUDStyle", 60000, [](ICreature&) { return 1; }), 60001);
    EXPECT_EQ(EntityManager::onHUDStyleRefresh(creature), -1);
    rules.DefineFunction<int>("evalFunc_HUDStyle", 60001, [](ICreature&) { return 2; });
    EXPECT_EQ(EntityManager::onHUDStyleRefresh(creature), 2);
}

TEST_F(EntityRules, RuleCanReplaceItselfWhileItRuns) {
    EntityEvalFunction& rules = EntityEvalFunction::Instance();
    std::string kept(100, 'x');
    rules.DefineFunction<int>("evalFunc_HUDStyle", 60001, [&rules, kept](ICreature&) {
        rules.DefineFunction<int>("evalFunc_HUDStyle", 60002, [](ICreature&) { return 2; });
        return int(kept.size());
    });
    EXPECT_EQ(EntityManager::onHUDStyleRefresh(creature), 100);
    EXPECT_EQ(EntityManager::onHUDStyleRefresh(creature), 2);
}

}  // namespace client
