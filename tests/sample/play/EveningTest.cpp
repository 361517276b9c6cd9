// One evening in the valley, from the first start to the last click, by touches and keys alone; and the same evening on
// a bad day.
#include "client/assets/bundles/AssetBundleRef.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityManager.h"
#include "engine/lua/ScriptState.h"
#include "tests/sample/play/ValleyGame.h"

namespace client {
namespace {

using sample::Hand;

constexpr const char* hero = "Traveller";

struct Evening : testing::Test {
    void SetUp() override {
        if (ValleyGame::wasPlayed) GTEST_SKIP() << "one process, one game";
    }
};

TEST_F(Evening, IsPlayedToItsEnd) {
    {
        ValleyGame game;
        game.Play(sample::Evening::Play("Login"));
        EXPECT_THAT(game.errors, testing::IsEmpty());
        EXPECT_TRUE(game.world.quitAsked()) << "the last touch leaves the valley";
        const auto own = game.valley->BelongingsOf(hero);
        EXPECT_GE(own.deeds, 3) << "he fought";
        EXPECT_EQ(own.things.at(3002), 1) << "he bought bread";
    }
    EXPECT_LE(AssetBundleRef::count(), 2u) << "only behaviours and styles last as long as the process";
}

TEST_F(Evening, ABrokenConnectionBringsHimBackWhereHeWas) {
    ValleyGame game;
    game.valley->SetHome(2, {50, 51});
    game.Play(sample::Evening::Login());
    game.Play(Hand::Touch("skillbar/Alone"));
    game.Pass(8);
    ASSERT_TRUE(game.valley->IsHere(hero));
    EXPECT_EQ(EntityManager::MainPlayer()->entityName(), hero);
    const int64_t coins = game.valley->BelongingsOf(hero).things.at(0);
    game.valley->SetHome(1, {62.4f, 54.6f});
    game.valley->server().BreakConnections();
    ASSERT_TRUE(game.Until([&] { return !game.valley->IsHere(hero); }));
    ASSERT_TRUE(game.Until([&] { return game.valley->IsHere(hero); })) << "the client tries again";
    EXPECT_EQ(game.valley->BelongingsOf(hero).scene, 2);
    EXPECT_GE(game.valley->BelongingsOf(hero).things.at(0), coins);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST_F(Evening, AServerThatStopsHasForgottenNothing) {
    ValleyGame game;
    game.valley->SetHome(1, {55, 62.5f});  // beside the smith
    game.Play(sample::Evening::Login());
    game.Play(Hand::Touch("Shop/Ware1/Buy"));
    ASSERT_TRUE(game.Until([&] { return game.valley->BelongingsOf(hero).things.contains(3001); }));
    const uint16_t port = game.valley->port();
    game.valley.reset();
    EXPECT_TRUE(game.Until([] { return Hand::Sees("/Hint/Panel"); })) << "he is told what happened";
    game.Pass(12);
    game.StartServer(port);
    ASSERT_TRUE(game.Until([&] { return game.valley->IsHere(hero); }));
    const auto own = game.valley->BelongingsOf(hero);
    EXPECT_EQ(own.things.at(0), 180);
    EXPECT_EQ(own.things.at(3001), 1);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST_F(Evening, DamagedFilesAreNotInstalled) {
    ValleyGame game;
    game.files.SetFaults({.spoilFiles = true});
    game.Pass(20);
    EXPECT_FALSE(Hand::Sees("Login")) << "the village isn't here";
    game.files.SetFaults({});
    game.endsWithErrors = false;
    game.Play(sample::Evening::Login());
    EXPECT_TRUE(game.valley->IsHere(hero));
}

TEST_F(Evening, AScriptWithAnErrorLeavesTheRestPlayable) {
    ValleyGame game;
    game.Play(sample::Evening::Login());
    ScriptState::current().Run("ToggleHero = function() error('somebody forgot a word') end");
    game.endsWithErrors = false;
    game.Play(Hand::Touch("Menu/Hero"));
    ASSERT_THAT(game.errors, testing::ElementsAre(testing::HasSubstr("somebody forgot a word")));
    game.Play(Hand::Touch("Menu/Bag"));
    game.Play(Hand::See("Bag"));
    EXPECT_EQ(game.errors.size(), 1u);
}

// Runs in a process of its own, started by the next test.
TEST_F(Evening, DISABLED_IsKilled) {
    ValleyGame game;
    game.Play(Hand::Touch("Login/Panel/Field"));
    game.Play(Hand::Press(KeyCode::End));
    game.Play(Hand::Type("!"));
    game.Play(sample::Evening::Login());
    fs::copy(game.folder / "data", getenv("VALLEY_DEVICE"), fs::copy_options::recursive);
    _exit(9);
}

TEST_F(Evening, AfterAKillTheNextStartKnowsWhoHeIs) {
    ScratchFolder device;
    setenv("VALLEY_DEVICE", (device / "data").c_str(), true);
    setenv("VALLEY_CONTENT", ValleyContent().c_str(), true);
    const std::string order =
        fmt::format("TMPDIR='{}' '{}' --gtest_filter=*IsKilled --gtest_also_run_disabled_tests > /dev/null 2>&1",
                    device.path().string(), fs::read_symlink("/proc/self/exe").string());
    const int ended = std::system(order.c_str());
    ASSERT_EQ(WEXITSTATUS(ended), 9);
    ValleyGame game(device / "data");
    game.Play(sample::Evening::Login());
    EXPECT_TRUE(game.valley->IsHere("Traveller!"));
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

}  // namespace
}  // namespace client
