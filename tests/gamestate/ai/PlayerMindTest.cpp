#include "client/entity/drops/DropObject.h"
#include "client/entity/drops/DropObjectInterface.h"
#include "client/entity/skills/CreatureSkills.h"
#include "client/frame/config/OptionInterface.h"
#include "client/script_api/SkillInterface.h"
#include "client/script_api/game/GameTargets.h"
#include "client/tables/Language.h"
#include "client/tables/TableHost.h"
#include "tests/gamestate/ai/MindWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

// The player has the skills 7 and 9 and the attack 8, which reach five metres.
struct PlayerMindTest : testing::Test {
    MindWorld world;
    PlayerAvatar& player = world.player;
    AIStateManagerGroup& mind = *player.AIState();

    PlayerMindTest() { world.Teach(player); }

    std::vector<int> Casts(float seconds) { return world.Casts(player, seconds); }
};

}  // namespace

TEST_F(PlayerMindTest, PlayerWalksIntoTheRangeOfASkill) {
    Creature& wolf = world.Wolf({32, 0, 46});
    player.SetCurrentTarget(&wolf, false);
    EXPECT_FALSE(SkillControl::PlayerUseSkillSlot(*player.skills().FindUsableSkill(7), player));
    EXPECT_EQ(player.CurrentAIState(), "seek_and_chase");
    EXPECT_THAT(Casts(6), ElementsAre(7));
    EXPECT_LT(player.Distance2D(wolf), 7);
    EXPECT_EQ(player.HasAIModuleRunning(), -1);
    player.PauseAI();
    player.ResumeAI();
    EXPECT_EQ(player.HasAIModuleRunning(), -1)
        << "the AI must not restart, or it would delay the next skill without a reason";

    // A skill requested on the way must be cast next.
    wolf.SetLocationXZ(32, player.GetPosition3D().z - 8);
    SkillControl::PlayerUseSkillSlot(*player.skills().FindUsableSkill(7), player);
    player.skills().ScheduleSkill(9);
    EXPECT_THAT(Casts(8), ElementsAre(7, 9));
    player.SetCurrentTarget(nullptr, false);
    world.Remove(wolf);
    EXPECT_FALSE(player.StartAI("seek_and_chase", 0)) << "there is no target";
}

TEST_F(PlayerMindTest, AttackButtonAttacksOncePerPressOrWhileHeld) {
    Creature& near = world.Wolf({32, 0, 35});
    Creature& far = world.Wolf({32, 0, 40});
    EXPECT_EQ(player.StartNormalAttack(), 1);
    player.StopNormalAttack();
    EXPECT_THAT(Casts(4), ElementsAre(8));
    EXPECT_EQ(player.CurrentTarget(), &near);
    EXPECT_EQ(player.HasAIModuleRunning(), -1);

    player.SetCurrentTarget(&far, false);
    player.mAILockMode = 1;
    player.StartNormalAttack();
    EXPECT_GE(Casts(8).size(), 3u);
    EXPECT_EQ(player.CurrentTarget(), &far) << "the target that the player has selected must be kept";
    player.StopNormalAttack();
    EXPECT_LE(Casts(4).size(), 1u);
    EXPECT_EQ(player.HasAIModuleRunning(), -1);
}

TEST_F(PlayerMindTest, AttackRequestedDuringACastFollowsIt) {
    for (int skill : {7, 8}) SkillModel::GetSkill(skill)->behaviorTime = 1000;
    player.SetCurrentTarget(&world.Wolf({32, 0, 35}), false);
    const auto press = [&] {
        player.StartNormalAttack();
        player.StopNormalAttack();
    };
    SkillControl::PlayerUseSkillSlot(*player.skills().FindUsableSkill(7), player);
    EXPECT_THAT(Casts(0.5f), ElementsAre(7));
    press();
    EXPECT_THAT(Casts(1), ElementsAre(7, 8));
    press();
    EXPECT_THAT(Casts(4), ElementsAre(8, 8));
    EXPECT_EQ(player.HasAIModuleRunning(), -1);
}

TEST_F(PlayerMindTest, WalkRequestedAfterAnAttackReplacesIt) {
    SkillModel::GetSkill(7)->behaviorTime = 1000;
    player.SetCurrentTarget(&world.Wolf({32, 0, 35}), false);
    SkillControl::PlayerUseSkillSlot(*player.skills().FindUsableSkill(7), player);
    Casts(0.7f);
    player.StartNormalAttack();
    player.StopNormalAttack();
    PlayerAvatarControl::CallWalkCommand({28, 0, 32}, false, true);
    EXPECT_THAT(Casts(3), ElementsAre(7));
    EXPECT_LT(player.GetPosition3D().x, 29);
}

TEST_F(PlayerMindTest, ScriptMayReportTheHeldAttackButtonInEachFrame) {
    SkillModel::GetSkill(8)->behaviorTime = 1000;
    Creature& first = world.Wolf({32, 0, 36});
    player.StartNormalAttack();
    world.Wolf({32, 0, 34});
    world.Live(2.5f, [&] { player.StartNormalAttack(); });
    EXPECT_EQ(player.CurrentTarget(), &first) << "only a new press chooses the nearest enemy";
    ASSERT_TRUE(player.RunningSkillCommand());
    player.StopNormalAttack();
    EXPECT_THAT(Casts(4), ElementsAre(8)) << "the running attack is the last one";
}

TEST_F(PlayerMindTest, SkillsRequestedByScriptsAreCastInEveryAiMode) {
    player.SetCurrentTarget(&world.Wolf({32, 0, 35}), false);
    for (auto use : {&SkillInterface::PlayerUseSkillSlot, &GameTargets::PlayerUseSkillSlot})
        for (int mind : {AIManagerType::eNone, AIManagerType::eAttack, AIManagerType::eAuto}) {
            if (mind == AIManagerType::eAttack) player.StartNormalAttack();
            if (mind == AIManagerType::eAuto) player.StartAI("", mind);
            Casts(0.5f);
            ASSERT_EQ(player.HasAIModuleRunning(), mind);
            EXPECT_GE(use(9, false), 0) << mind;
            EXPECT_THAT(Casts(4), testing::Contains(9)) << mind;
            player.StopNormalAttack();
            player.StopAI();
            Casts(3);
        }
    EXPECT_EQ(GameTargets::PlayerUseSkillSlot(12, false), -1) << "the player doesn't have this skill";
}

TEST_F(PlayerMindTest, AutomaticPlayFindsAndFightsEnemies) {
    player.SetLuaTable(
        world.Script("bored = 0 return {OnEntityEvent = function(self, id) "
                     "if id == 9 then bored = bored + 1 end end}"));
    player.StartAI("", AIManagerType::eAuto);
    EXPECT_THAT(Casts(1), IsEmpty());
    EXPECT_GT(world.scripts.Table("_G").Get<int>("bored"), 1);

    Creature* wolf = &world.Wolf({32, 0, 44});
    EXPECT_THAT(Casts(12), testing::Contains(7));
    world.Remove(*wolf);
    wolf = &world.Wolf({20, 0, 32});
    EXPECT_THAT(Casts(12), testing::Contains(7)) << "must go on to the next enemy";

    // During auto-play, the attack button must only change which skills are used.
    EXPECT_EQ(player.StartNormalAttack(), 2);
    Casts(3);
    EXPECT_THAT(Casts(5), testing::Each(8));
    player.StopNormalAttack();

    // While the joystick moves the player, the AI must go on casting skills, but not choose the way.
    wolf->SetLocationXZ(32, 50);
    const Vec3 place = player.GetPosition3D();
    std::vector<int> casts;
    PlayerAvatarControl::OnJoystickMoveStart();
    for (int i = 0; i < 80; ++i) {
        PlayerAvatarControl::OnJoystickMove(0, -1);
        for (int cast : Casts(0.04f)) casts.push_back(cast);
    }
    PlayerAvatarControl::OnJoystickMoveEnd();
    EXPECT_LT(player.GetPosition3D().z, place.z - 3);
    EXPECT_THAT(casts, Not(IsEmpty()));
    player.StopAI();
}

TEST_F(PlayerMindTest, AutomaticPlayFetchesLootUnlessTheUserSteers) {
    world.Options(TYPE_DROPBAG);
    auto& loot = dynamic_cast<DropObject&>(*EntityManager::CreateEntity(world.Record(TYPE_DROPBAG, {32, 0, 38})));
    loot.SetLocationXZ(32, 38);
    DropObjectInterface::SetAutoPickupSettingWithAllColor(loot.dropType, true);
    player.StartAI("", AIManagerType::eAuto);
    PlayerAvatarControl::OnJoystickMoveStart();
    world.Live(2, [&] { PlayerAvatarControl::OnJoystickMove(0, -1); });
    EXPECT_LT(player.GetPosition3D().z, 22);
    PlayerAvatarControl::OnJoystickMoveEnd();
    world.Live(4);
    EXPECT_LT(player.Distance2D(loot), 1);
    player.StopAI();
}

TEST_F(PlayerMindTest, AutomaticPlayDoesNotWarnTheUser) {
    TableHost::GetLanguage = [](const std::string& key) { return std::optional(key); };
    Language::Init();
    int warnings = 0;
    MsgDispatcher::AddEventListener(GlobalEventType::SYSTEM_WARNING_MSG, [&](const auto&) { ++warnings; });
    player.skills().FindUsableSkill(8)->CDTime = 0.5f;
    world.Wolf({32, 0, 35});
    player.StartAI("", AIManagerType::eAuto);
    EXPECT_THAT(Casts(3), testing::Contains(8));
    EXPECT_EQ(warnings, 0) << "about an attack that cools down";
    player.SetAbnormalCondition(EntityDefines::entityCommonConfig().CanNotAttackFlag, true, true);
    Casts(2);
    EXPECT_EQ(warnings, 0) << "about skills that the stunned player can't use";
    player.StopAI();
    TableHost::GetLanguage = nullptr;
}

}  // namespace client
