// What ends a hero's fights: the farewell window, monsters that were left behind, and new orders of the player.
#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityDefines.h"
#include "client/entity/world/EntityManager.h"
#include "engine/json/Records.h"
#include "engine/lua/ScriptState.h"
#include "tests/sample/play/ValleyGame.h"

namespace client {
namespace {

using sample::Hand;

// Returns how far the hero moves within that time.
float Way(ValleyGame& game, double seconds) {
    const Vec2 from = EntityManager::MainPlayer()->GetPosition2D();
    game.Pass(seconds);
    return Distance(from, EntityManager::MainPlayer()->GetPosition2D());
}

TEST(EndOfFights, FarewellWindowReturnsUntilItIsAnswered) {
    ValleyGame game;
    game.Play(sample::Evening::Login());
    const auto isRead = [] { return Hand::Sees("Farewell/Panel/Stay"); };
    const auto learn = [] { ScriptState::current().Run("OnRecvPacket(200, 25, 600, 9, 3)"); };
    learn();
    game.Play(sample::Evening::GoTo(4));  // The farewell window must also come back after a change of map.
    ASSERT_TRUE(game.Until(isRead, 60));
    ScriptState::current().Run("require('lua.chat').Say('@fall')");
    ASSERT_TRUE(game.Until([&] { return !isRead(); }, 10)) << "the farewell is hidden while the hero is dead";
    ASSERT_TRUE(game.Until(isRead, 30));
    EXPECT_FALSE(EntityManager::MainPlayer()->IsDead());
    game.Play(Hand::Touch("Farewell/Panel/Stay"));
    learn();
    game.Pass(10);
    EXPECT_FALSE(isRead()) << "the farewell comes only once an evening";
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// The hero kills it from afar, and many players leave after the farewell.
TEST(EndOfFights, GolemsRewardFliesToTheHeroBeforeTheFarewell) {
    ScratchFolder folder;
    fs::create_directory_symlink(fs::absolute("sample/content/config"), folder / "config");
    auto people = ReadJson<std::vector<sample::Nature>>(ReadTextFile("sample/content/people.json"), "people");
    const auto golem = std::ranges::find_if(people, &sample::Nature::boss);
    golem->hp = 1;
    WriteAtomically(folder / "people.json", WriteJson(people));
    ValleyGame game({}, Device::OffScreen(1280, 720), folder / "people.json");
    game.valley->SetHome(golem->scene, golem->round[0] - Vec2{2, 8});
    game.Play(sample::Evening::Login());
    const auto flying = [] {
        int count = 0;
        for (const auto& [handle, each] : EntityManager::Instance()->entities())
            count += each && each->IsEntityOf(TYPE_DROPBAG_CLIENT);
        return count;
    };
    ASSERT_TRUE(game.Until([&] {
        game.Play(Hand::Press(KeyCode::Alpha3));  // He throws a fireball from where he stands.
        return flying() > 0;
    }));
    EXPECT_EQ(flying(), std::ssize(golem->loot));
    game.TakePicture("reward");
    EXPECT_TRUE(game.Until([&] { return flying() == 0; }, 5));
    EXPECT_FALSE(Hand::Sees("Farewell/Panel"));
    EXPECT_TRUE(game.Until([] { return Hand::Sees("Farewell/Panel"); }, 15));
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(EndOfFights, AttackKeyDoesNotSendTheHeroToADistantTarget) {
    ValleyGame game;
    game.valley->SetHome(2, {50, 51});
    game.Play(sample::Evening::Login());
    Creature* slime = nullptr;  // the farthest slime in reach
    for (const auto& [handle, each] : EntityManager::Instance()->entities()) {
        const float away = each ? each->Distance2D(*EntityManager::MainPlayer()) : 0;
        const bool isMet = each && each->IsEntityOf(TYPE_MONSTER) && away < 14;
        if (isMet && (!slime || away > slime->Distance2D(*EntityManager::MainPlayer()))) slime = each.get();
    }
    ASSERT_TRUE(slime);
    EntityManager::MainPlayer()->SetCurrentTarget(slime, true);
    game.Pass(0.5);
    ScriptState::current().Run("require('lua.travel').To(2, 45, 40)");
    ASSERT_TRUE(game.Until([&] { return slime->Distance2D(*EntityManager::MainPlayer()) > 16; }, 20));
    game.Pass(4);
    game.Play(Hand::Press(KeyCode::Space));
    EXPECT_LT(Way(game, 3), 3);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// Returns whether the hero on auto-play fights the golem within some seconds. With `isBegun`, the player attacks it
// first.
bool FightsTheGolemAlone(bool isBegun) {
    ValleyGame game;
    game.valley->SetHome(2, {66, 100});
    game.Play(sample::Evening::Login());
    game.Pass(14);  // Waits for the end of the golem's cut-scene.
    if (isBegun) game.Play(Hand::Press(KeyCode::Space));
    game.Play(Hand::Touch("skillbar/Alone"));
    game.Pass(1);
    const bool fights = game.Until(
        [] {
            const Creature* target = EntityManager::MainPlayer()->CurrentTarget();
            return target && !EntityDefines::IsCommonMonsterUnsafe(*target);
        },
        3);
    EXPECT_THAT(game.errors, testing::IsEmpty());
    return fights;
}

TEST(EndOfFights, AutoPlayDoesNotWakeTheGolem) {
    EXPECT_FALSE(FightsTheGolemAlone(false));
}
TEST(EndOfFights, AutoPlayContinuesThePlayersFightWithTheGolem) {
    EXPECT_TRUE(FightsTheGolemAlone(true));
}

TEST(EndOfFights, ElderDoesNotWarnOfADefeatedGolem) {
    ValleyGame game;
    game.Play(sample::Evening::Login());
    ScriptState::current().Run("OnRecvPacket(200, 25, 600, 9, 3) require('lua.travel').To(1, 61.3, 67)");
    const auto isBesideHim = [] { return Distance(EntityManager::MainPlayer()->GetPosition2D(), {61.3f, 67}) < 1; };
    ASSERT_TRUE(game.Until(isBesideHim, 20));
    EXPECT_FALSE(game.Until([] { return SceneObject::Find("Duel(Clone)"); }, 3));
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(EndOfFights, StoppingAutoPlayStopsTheWalkToTheNextMonster) {
    ValleyGame game;
    game.valley->SetHome(2, {43, 42});
    game.Play(sample::Evening::Login());
    game.Play(Hand::Touch("skillbar/Alone"));
    ASSERT_TRUE(game.Until([] { return EntityManager::MainPlayer()->IsMoving(); }, 30))
        << "the hero walks, since no monster is near";
    game.Play(Hand::Touch("skillbar/Alone"));
    EXPECT_LT(Way(game, 3), 1);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(EndOfFights, StoppingAutoPlayStopsTheWalkToLoot) {
    ValleyGame game;
    game.valley->SetHome(2, {50, 51});
    game.Play(sample::Evening::Login());
    game.Play(Hand::Touch("skillbar/Alone"));
    const Creature& hero = *EntityManager::MainPlayer();
    ASSERT_TRUE(game.Until([&] { return hero.CurrentAIState() == "pickup" && hero.IsMoving(); }, 60));
    ScriptState::current().Run("ToggleAutoPlay()");
    EXPECT_LT(Way(game, 1), 0.3f);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(EndOfFights, HintsAreHiddenByWindowsAndEndWithAMapChange) {
    ValleyGame game;
    game.Play(sample::Evening::Login());
    ScriptState::current().Run("require('lua.hints').Say('The well is deep', 60)");
    const auto reads = [](const char* words) {
        const SceneObject* hint = SceneObject::Find("/Hint/Panel/Text");
        return hint && hint->GetComponent<Text>()->text().starts_with(words);
    };
    const auto isRead = [&] { return reads("The well is deep"); };
    ASSERT_TRUE(game.Until(isRead, 5));
    ScriptState::current().Run("require('lua.windows').Open('Bag')");
    EXPECT_TRUE(game.Until([&] { return !isRead(); }, 2)) << "the window would cover half of the hint";
    ScriptState::current().Run("require('lua.windows').Close('Bag')");
    EXPECT_TRUE(game.Until(isRead, 2));
    ScriptState::current().Run("MapInput.onAreaEvent(1, 2)");
    EXPECT_TRUE(game.Until([&] { return reads("The thorns"); }, 2))
        << "the hedge's hint is shown, since only the meadow's hedge can be open";
    ScriptState::current().Run("require('lua.hints').Say('The well is deep', 60)");
    game.Play(sample::Evening::GoTo(4));
    game.Play(Hand::See("MapLoadingScreen"));
    EXPECT_FALSE(game.Until([&] { return isRead() && !Hand::Sees("MapLoadingScreen"); }, 20));
}

}  // namespace
}  // namespace client
