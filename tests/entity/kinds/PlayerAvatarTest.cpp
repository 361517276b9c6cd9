// The local player: permissions, automatic mounting, and targets.
#include "client/effects/sound/SoundManager.h"
#include "client/entity/casts/SkillCondition.h"
#include "client/entity/commands/MoveCommands.h"
#include "client/entity/player/StorySystem.h"
#include "client/entity/skills/CreatureSkills.h"
#include "client/frame/config/OptionInterface.h"
#include "client/tables/Language.h"
#include "engine/lua/ScriptClass.h"
#include "tests/entity/kinds/KindsWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Drives the local player through commands, target selection, skill checks and script calls, and
// checks what is allowed in each state. The world supplies the player, the tests add wolves as
// enemies, and time passes only through world.Frame and world.Frames. Warnings sent to the user
// arrive through an event listener and are collected in the warnings list. Tests that change the
// story state or the list of monster types set them back at the end, as these are kept outside the
// fixture.
struct PlayerAvatarTest : testing::Test {
    KindsWorld world;
    PlayerAvatar& player = world.player;
    std::vector<std::string> warnings;

    PlayerAvatarTest() {
        for (int id : {1, 50, 3001}) world.Behaviour(id);
        Language::Init();
        // Each key is its own text, so the collected warnings can be compared by key. Init comes
        // first, before entries are added.
        for (const char* text : {"skillUse_SwitchWeapon", "skillUse_Dead", "skillUse_Disabled"})
            Language::langData()[text] = text;
        MsgDispatcher::AddEventListener(GlobalEventType::SYSTEM_WARNING_MSG, [this](const MsgDispatcher::Parms& parms) {
            warnings.push_back(parms[0].As<std::string>());
        });
        // With a range of 10, the wolves placed at z 34 to 38 can be selected and the one at 50
        // can't.
        player.AverageAwareRange = player.AutoSelectEnemyRange = player.AutoDeselectEnemyRange = 10;
    }
    // All wolves stand at x = 32, so z alone decides how near they are. An id other than 0 refers
    // to a monster row, which the test adds beforehand.
    Monster& Wolf(float z, int id = 0) {
        Monster& wolf = world.Make<Monster>(TYPE_MONSTER, {32, 0, z}, [=](monster_attr& record) { record.set_id(id); });
        wolf.SetLocationXZ(32, z);
        return wolf;
    }
};

}  // namespace

TEST_F(PlayerAvatarTest, ScriptsAreAskedToMountThePlayerAfterALongWalk) {
    // The script function reads both globals, so they must exist before the player walks.
    world.scripts.Run("asked, agrees = 0, false");
    player.SetLuaTable(
        world.Script("return {OnReachUpMountDistance = function() asked = asked + 1 return agrees end}"));
    auto asked = [&] { return world.scripts.Table("_G").Get<int>("asked"); };
    player.SetMoveSpeed(5);
    player.SetIsMoving(true);
    // 18 frames of 0.1 s at speed 5 make a distance of 9, which is too short to ask. Four more
    // frames make 11, and by then the script has been asked at least twice.
    world.Frames(18, 0.1f);
    EXPECT_EQ(asked(), 0);
    world.Frames(4, 0.1f);
    EXPECT_GE(asked(), 2) << "must be called every frame until the script agrees";
    world.scripts.Run("agrees = true");
    world.Frame(0.1f);
    // Agreeing starts the distance again. One frame adds 0.5, so the test allows for a single step
    // instead of demanding exactly 0.
    EXPECT_LT(player.walkDistanceWithoutBattleState, 1);
    // Builds up some distance first, otherwise the 0 expected during the fight would prove
    // nothing.
    world.Frames(5, 0.1f);
    player.isInAttackingAIState = true;
    world.Frame(0.1f);
    EXPECT_EQ(player.walkDistanceWithoutBattleState, 0) << "the distance must be reset during a fight";
}

TEST_F(PlayerAvatarTest, PlayerAcceptsNoCommandsDuringCutScenesAndTeleports) {
    player.SetAbnormalCondition(eAbnormalConditions::eStory, true);
    player.CommandAny(50, 0);
    EXPECT_EQ(player.CurrentMainCommand(), nullptr);
    player.SetAbnormalCondition(eAbnormalConditions::eStory, false);
    player.CommandTeleport(40, 40, 0, 50, -1, -1, true);
    player.CommandAny(50, 0);
    EXPECT_EQ(player.RunningMainCommandType(), int(eCommandType::eTeleportCommand));
    // Both teleports have the same command type, so only the guid shows that the second one
    // replaced the first.
    const int first = player.CurrentMainCommand()->guid;
    player.CommandTeleport(20, 20, 0, 50, -1, -1, true);
    EXPECT_NE(player.CurrentMainCommand()->guid, first) << "another teleport must still be possible";
    player.PlayAwakeCommand(false, 0);
    EXPECT_EQ(player.RunningMainCommandType(), int(eCommandType::eAwakeCommand))
        << "changing back to the own body must still be possible";
    // No frame has run, and the awake command has already replaced the second teleport, yet the
    // player must be at its destination.
    EXPECT_EQ(player.GetPosition2D(), Vec2(20, 20));
}

TEST_F(PlayerAvatarTest, CutSceneDoesNotBlockServerCommands) {
    StorySystem& story = StorySystem::Instance();
    player.SetMoveSpeed(5);
    player.CommandTeleport(30, 30, 0, 50, -1, -1, false);
    story.SetStoryState(eStoryState::eRunning);
    // The first teleport is still waiting when the cut-scene starts. The second one must replace
    // it and finish while the story is running.
    player.CommandTeleport(40, 41, 0, 50, -1, -1, false);
    world.Frames(3, 0.05f);
    EXPECT_EQ(player.GetPosition2D(), Vec2(40, 41));
    EXPECT_FALSE(player.IsTeleporting());
    player.EntityAttr()->SetULong(creature_def::P_HP, 0, true);
    player.CommandDead(false, 0, 0);
    EXPECT_EQ(player.RunningMainCommandType(), int(eCommandType::eDeadCommand));
    // Hit points above 0 must end the dead command within a few frames, without a separate command
    // to revive.
    player.EntityAttr()->SetULong(creature_def::P_HP, 30, true);
    world.Frames(3, 0.05f);
    EXPECT_NE(player.RunningMainCommandType(), int(eCommandType::eDeadCommand));
    // Shows that the story was still running, so the teleport and the death above really happened
    // during it.
    EXPECT_TRUE(story.IsPlayStory());
    EXPECT_EQ(player.CanRunWalkCommand(), eWalkCommandResult::eError) << "the player can't walk during a cut-scene";
    story.SetStoryState(eStoryState::eSuccess);
    EXPECT_EQ(player.CanRunWalkCommand(), eWalkCommandResult::eOK);
}

TEST_F(PlayerAvatarTest, ExhaustedPlayerCannotAttackCertainMonsters) {
    Monster& wolf = Wolf(34);
    OptionInterface::SetMonsterTypesAboutTried({wolf.monsterConfig()->monsterType});
    // Asks both ways, because direct attacks and target search have to agree. After the change
    // they are checked one by one, so that one refusal can't hide a wrong answer from the other.
    auto seesWolf = [&] { return player.IsAttackable(wolf) && player.TargetNextEnemy(0, 1); };
    EXPECT_TRUE(seesWolf());
    dynamic_cast<actor_attr&>(*player.EntityAttr()).set_tired_value(3);
    EXPECT_FALSE(player.IsAttackable(wolf));
    EXPECT_FALSE(player.TargetNextEnemy(0, 1));
    const int friends = EntityDefines::MainPlayerAndPetCampValue;
    wolf.SetCampValue(friends);
    auto cure = SkillCondition::GetCollideFilterCondition(player, friends, true, true, 0, -1);
    // Being exhausted only rules out attacks. The filter for friendly targets must still let the
    // same wolf through once its camp has changed.
    EXPECT_FALSE(cure.IsNotCollidable(player, wolf)) << "a friendly creature may still be healed";
    OptionInterface::SetMonsterTypesAboutTried({});
}

TEST_F(PlayerAvatarTest, PlayerIsToldWhyASkillCannotBeCast) {
    EXPECT_TRUE(player.skills().CommandSkillCondition(7));
    player.SwitchingWeapon = true;
    EXPECT_FALSE(player.skills().CommandSkillCondition(7));
    player.SwitchingWeapon = false;
    player.SetAbnormalCondition(eAbnormalConditions::eBuffUnableSkill, true);
    EXPECT_FALSE(player.skills().CommandSkillCondition(7));
    player.SetAbnormalCondition(eAbnormalConditions::eBuffUnableSkill, false);
    player.SetAbnormalCondition(eAbnormalConditions::eTeleported, true);
    EXPECT_FALSE(player.skills().CommandSkillCondition(7));
    // The teleported condition is still set here, so this also shows that being dead takes
    // precedence in the message.
    player.EntityAttr()->SetULong(creature_def::P_HP, 0);
    EXPECT_FALSE(player.skills().CommandSkillCondition(7));
    // Five checks give four warnings, since the first one succeeds and sends nothing. The second
    // and third share a text because both conditions disable skills.
    EXPECT_THAT(warnings,
                ElementsAre("skillUse_SwitchWeapon", "skillUse_Disabled", "skillUse_Disabled", "skillUse_Dead"));
}

TEST_F(PlayerAvatarTest, TargetSelectionCyclesThroughEnemies) {
    EXPECT_FALSE(player.TargetNextEnemy(0, 1));
    Monster &near = Wolf(34), &middle = Wolf(36), &far = Wolf(38);
    // Out of range, so it must not turn up in the cycle.
    Wolf(50);
    std::vector<Creature*> order;
    // Three wolves are in range, so the fourth step has to return to the nearest one.
    for (int i = 0; i < 4; ++i) {
        EXPECT_TRUE(player.TargetNextEnemy(0, 1));
        order.push_back(player.CurrentTarget());
    }
    EXPECT_THAT(order, ElementsAre(&near, &middle, &far, &near));
    EXPECT_EQ(player.mAILockMode, 1);

    // A preferred target is kept until it is too far away, and isn't restored when it comes back.
    EXPECT_EQ(player.GetPreferredTarget(), &near);
    near.SetLocationXZ(32, 42.5f);
    EXPECT_EQ(player.GetPreferredTarget(), nullptr);
    near.SetLocationXZ(32, 34);
    EXPECT_EQ(player.GetPreferredTarget(), nullptr);

    // A creature that can't be selected any more stops being the target.
    near.SetSelectableWithLogic(false);
    // The near wolf was still the current target from the fourth step above, so this is a real
    // change to null.
    EXPECT_EQ(player.CurrentTarget(), nullptr);
}

TEST_F(PlayerAvatarTest, RandomTargetPrefersBosses) {
    world.MonsterType(2).type = EntityDefines::MONSTER_TYPE_BOSS;
    // Row 7 links the monster to type 2, the boss type, and has to exist before the wolf with that
    // id is made.
    world.MonsterRow(7, "{monsterType = 2}");
    Wolf(34);
    Monster& boss = Wolf(38, 7);
    // The boss is further away than the ordinary wolf, so distance can't be the reason for this
    // choice.
    EXPECT_EQ(player.SelectRandomTarget(false, 0), boss.handle());
    EXPECT_EQ(player.CurrentTarget(), &boss);
    player.SetPreferredTarget(&boss);
    EXPECT_EQ(player.SelectRandomTarget(false, 0), 0) << "the preferred target must be kept";
    EXPECT_NE(player.ChangeTargetRandomly(false, 0, 0, 0), boss.handle()) << "expected any other target";
    // Rules out that the boss was passed over merely because it could no longer be selected.
    EXPECT_TRUE(boss.IsSelectable());
}

TEST_F(PlayerAvatarTest, EnemiesInRangeAreFound) {
    world.MonsterRow(7, "{}");
    Wolf(41, 7);
    const int enemy = EntityDefines::EnemyNPCValue;
    // The result is the id from the monster's record, not its handle, and 0 means that nothing was
    // found.
    EXPECT_EQ(player.HasEnemyInRange(enemy, 0, true), 7);
    EXPECT_EQ(player.HasEnemyInRange(enemy, -2, true), 0) << "the range is eight metres";
    // The second argument is added to the base range. 8 + 0 and 10 - 2 both give 8 and reach the
    // wolf, whereas 8 - 2 gives 6 and doesn't.
    EXPECT_EQ(player.HasSpecifiedEntityInRange(enemy, {7}, -2, true), 7) << "the range must be ten metres here";
    EXPECT_EQ(player.HasSpecifiedEntityInRange(enemy, {8}, 0, true), 0);
    // Even a much wider range finds nothing when the camp doesn't match.
    EXPECT_EQ(player.HasEnemyInRange(EntityDefines::EnemyPlayerCampValue, 20, true), 0);
}

TEST_F(PlayerAvatarTest, ScriptsCanUseMembersOfPlayersAndMonsters) {
    BindClass<PlayerAvatar>();
    BindClass<Monster>();
    world.MonsterRow(7, "{}");
    Monster& wolf = Wolf(34, 7);
    // Gives the script a target to clear, so that the null target checked at the end is its doing.
    player.SetTargetAll(wolf.handle(), false);
    world.scripts.Run(R"(function Command(player, wolf)
        player.walkDistanceWithoutBattleState = 3
        local near = player:HasEnemyInRange(-1, 5, true)
        player:ClearTargetAll()
        player:ChangeAvatar(1, 0, {}, 0, 0, false, false, false)  -- as older scripts do; it changes nothing
        wolf.entityName = "Wolf"
        local isItself = wolf.stringHandle == tostring(wolf.handle) and not wolf.IsDead
        return tostring(near) .. " " .. tostring(wolf:GetIsFriendMonster()) .. " " .. player.weaponID .. " " ..
            wolf.entityName .. " " .. tostring(isItself)
    end)");
    // The script joins its results with spaces: the id found nearby, whether the wolf is friendly,
    // the weapon id, the name it has just set, and whether handle and life state agree.
    EXPECT_EQ(world.scripts.Function("Command").Call<std::string>(&player, &wolf), "7 false 0 Wolf true");
    EXPECT_EQ(player.CurrentTarget(), nullptr);
    EXPECT_EQ(player.walkDistanceWithoutBattleState, 3);
}

TEST_F(PlayerAvatarTest, AudioListenerFollowsThePlayer) {
    SoundManager& ear = engine::SceneObject::Create("sounds").AddComponent<SoundManager>();
    player.SetLocationXZ(40, 30);
    // The listener is moved during a frame, not by SetLocationXZ itself.
    world.Frame(0.1f);
    EXPECT_FLOAT_EQ(ear.transform().position().x, 40);
    EXPECT_FLOAT_EQ(ear.transform().position().z, 30);
    // The sound object was created directly in the scene and not through world, so the test
    // removes it at once.
    DestroyImmediate(ear.sceneObject());
}

}  // namespace client
