// One evening in the valley from the first start to quitting, by touches and keys alone; and evenings with broken
// connections, server restarts and script errors.
#include "client/assets/bundles/AssetBundleRef.h"
#include "client/entity/commands/CommandPool.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityManager.h"
#include "engine/input/Input.h"
#include "engine/lua/ScriptState.h"
#include "engine/ui/text/Text.h"
#include "tests/sample/play/Census.h"
#include "tests/sample/play/ValleyGame.h"

namespace client {
namespace {

using sample::Hand;

constexpr const char* hero = "Traveller";

size_t LivingObjects() {
    const auto* first = ObjectSlots::slots;
    return size_t(std::count_if(first, first + ObjectSlots::Count(), [](auto& slot) { return slot.object; }));
}

TEST(Evening, WholeEveningCanBePlayedAndLeavesNothingBehind) {
    {
        ValleyGame game;
        game.Play(sample::Evening::Login());
    }
    // the number of objects and bundles that remain after one short game
    const size_t objects = LivingObjects(), bundles = AssetBundleRef::count();
    {
        ValleyGame game;
        ASSERT_TRUE(game.Until([] { return Hand::Sees("Login/Panel"); }));
        Census census(game);
        std::vector<std::string> named;
        const int listener = Log::AddListener([&](const std::string& line, const std::string&, LogType) {
            if (line.find(hero) != line.npos) named.push_back(line);
        });
        for (const sample::Evening::Scene& scene : sample::Evening::scenes()) {
            game.Play(scene.play());
            if (&scene == &sample::Evening::scenes().front()) census.DisturbTheHero(game);
        }
        Log::RemoveListener(listener);
        EXPECT_THAT(named, testing::IsEmpty()) << "who reads the player's log could play the hero";
        EXPECT_THAT(game.errors, testing::IsEmpty());
        census.Check();
        EXPECT_TRUE(game.world.quitAsked()) << "the last touch quits the game";
        const auto own = game.valley->BelongingsOf(hero);
        EXPECT_GE(own.deeds, 3) << "the hero fought";
        EXPECT_TRUE(own.things.contains(3002)) << "the hero bought bread";
    }
    EXPECT_LE(LivingObjects(), objects);
    EXPECT_LE(AssetBundleRef::count(), bundles);
    EXPECT_EQ(CommandPool::countActive(), 0);
    EXPECT_EQ(AudioMixer::voiceCount(), 0);
}

// The hero starts in the village, like a player who went back through the gate. He may also die on his way to the golem
// and revive at the other end of the meadow.
TEST(Evening, HeroDefeatsTheGolem) {
    ValleyGame game;
    game.valley->SetHomeFor("Boss");
    game.valley->SetHome(1, {59.6f, 42});
    game.Play(sample::Evening::Play("Boss"));
    EXPECT_THAT(game.errors, testing::IsEmpty());
    EXPECT_GE(game.valley->BelongingsOf(hero).giants, 1);
}

TEST(Evening, ReconnectedHeroIsWhereHeWas) {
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
    // whether the message about the broken connection was shown; the next hint may replace it at once
    bool isTold = false;
    auto isHere = [&] {
        isTold |= TellsOfTrouble("/Hint/Panel/Text");
        return game.valley->IsHere(hero);
    };
    ASSERT_TRUE(game.Until([&] { return !isHere(); }));
    ASSERT_TRUE(game.Until(isHere)) << "the client reconnects";
    EXPECT_TRUE(isTold);
    EXPECT_EQ(game.valley->BelongingsOf(hero).scene, 2);
    EXPECT_GE(game.valley->BelongingsOf(hero).things.at(0), coins);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// After a reconnect, the hero still follows the player's last order: a held key, or a tap on the map or on the ground.
TEST(Evening, HeroWalksOnAfterAReconnect) {
    ValleyGame game;
    game.valley->SetHome(1, {62, 50});
    game.Play(sample::Evening::Login());
    const auto place = [] { return EntityManager::MainPlayer()->GetPosition2D(); };
    const auto walksOn = [&] {
        const Vec2 from = place();
        game.Pass(0.6);
        EXPECT_GT(Distance(from, place()), 1) << "the hero has set out";
        game.valley->server().BreakConnections();
        EXPECT_TRUE(game.Until([&] { return !EntityManager::MainPlayer(); }, 20));
        EXPECT_TRUE(game.Until([] { return EntityManager::MainPlayer(); }, 20));
        const Vec2 back = place();
        game.Pass(2);
        return Distance(back, place());
    };
    Input::Take({.kind = InputEvent::KeyDown, .id = int64_t(KeyCode::S)});
    EXPECT_GT(walksOn(), 3) << "by a key";
    Input::Take({.kind = InputEvent::KeyUp, .id = int64_t(KeyCode::S)});
    game.Pass(0.5);
    ScriptState::current().Run("require('lua.travel').To(1, 60, 64)");
    EXPECT_GT(walksOn(), 3) << "to a place of the map";
    game.Pass(6);
    game.Play(Hand::Rest({640, 500}));
    EXPECT_GT(walksOn(), 3) << "to where he was sent by a tap on the ground";
    game.valley->server().BreakConnections();
    EXPECT_TRUE(game.Until([&] { return !EntityManager::MainPlayer(); }, 20));
    ScriptState::current().Run("require('lua.travel').To(1, 62, 46)");
    EXPECT_TRUE(game.Until([&] { return EntityManager::MainPlayer() && Distance(place(), {62, 46}) < 1.5f; }, 30))
        << "to a place that was chosen while disconnected";
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(Evening, RestartedServerRemembersTheHero) {
    ValleyGame game;
    game.BeginBesideTheSmith();
    game.Play(sample::Evening::Login());
    game.Play(Hand::Touch("Shop/Ware1/Buy"));
    ASSERT_TRUE(game.Until([&] { return game.valley->BelongingsOf(hero).things.contains(3001); }));
    const auto things = game.valley->BelongingsOf(hero).things;
    const uint16_t port = game.valley->port();
    game.valley.reset();
    EXPECT_TRUE(game.Until([] { return TellsOfTrouble("/Hint/Panel/Text"); }));
    game.Pass(12);
    game.StartServer(port);
    ASSERT_TRUE(game.Until([&] { return game.valley->IsHere(hero); }));
    EXPECT_EQ(game.valley->BelongingsOf(hero).things, things);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// After an outage, all players log in at once. Those who gave up too soon and logged in again would add to the server's
// work.
TEST(Evening, OverloadedServerGetsOneLogin) {
    ValleyGame game;
    game.Play(sample::Evening::Login());
    const uint16_t port = game.valley->port();
    game.valley.reset();
    game.Pass(20);
    std::atomic<int> logins = 0;
    {
        const sample::GameServer overloaded(
            {.joined = nullptr,
             .received = [&](auto&, const auto& message) { logins += message.msgId == 1; },
             .left = nullptr},
            port);
        game.Pass(20);
        game.world.Pause(true);  // the player looks at another program
        game.world.Pause(false);
        game.Pass(40);
    }
    EXPECT_EQ(logins, 1);
    EXPECT_FALSE(Hand::Sees("Goodbye/Panel")) << "the player isn't asked to log in again either";
    game.StartServer(port);
    EXPECT_TRUE(game.Until([&] { return game.valley->IsHere(hero); }, 5)) << "the pauses between attempts stay short";
}

TEST(Evening, ServerIsFoundByItsName) {
    ValleyGame game;
    game.Play(Hand::See("Login/Panel"));
    ScriptState::current().Run(fmt::format(R"(
        address = "127.0.0.2"
        ConfigData.AppDataModel.AppConfig_GetString = function() return "valley.example:{}" end
        Lua.NetworkHelper.FindFirstIPFromDomain = function(name, found)
            assert(name == "valley.example")
            if address then found(address) end
        end)",
                                           game.valley->port()));
    game.Play(Hand::Touch("Login/Panel/Enter"));
    game.Pass(1);
    EXPECT_TRUE(TellsOfTrouble("Login/Panel/Message"));
    ScriptState::current().Run("address = '127.0.0.1'");
    game.Play(Hand::See("Heroes/Hero2", 20));
    EXPECT_TRUE(Hand::Sees("Heroes/Hero2")) << "the server has moved to another address";
    ScriptState::current().Run("address = nil");
    game.valley->server().BreakConnections();
    EXPECT_TRUE(game.Until([] { return TellsOfTrouble("Heroes/Title"); }, 5));
    EXPECT_TRUE(game.Until([] { return !TellsOfTrouble("Heroes/Title"); }, 10)) << "the name server doesn't answer";
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// A server that answers AreYouThere, but ignores the login.
TEST(Evening, PlayerWhomTheServerIgnoresMayLogInAgain) {
    ValleyGame game;
    game.Play(sample::Evening::Login());
    const uint16_t port = game.valley->port();
    game.valley.reset();
    const sample::GameServer stranger({.joined = nullptr,
                                       .received =
                                           [](auto& player, const auto& message) {
                                               if (message.msgId == 7) player.Send(200, 8, "");
                                           },
                                       .left = nullptr},
                                      port);
    game.Play(Hand::See("Goodbye/Panel", 40));
    ScriptState::current().Run("OnRecvPacket(200, 2, '', 0, 'Traveller')");
    game.Pass(1);
    EXPECT_FALSE(Hand::Sees("Goodbye/Panel")) << "the server has accepted the login after all";
    game.Play(Hand::See("Goodbye/Panel", 40));
    game.Play(Hand::Touch("Goodbye/Panel/Stay"));
    game.Play(Hand::See("Login/Panel", 5));
    EXPECT_TRUE(Hand::Sees("Login/Panel"));
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// Otherwise, the player would get the hero of the old name, and another one at the next login.
TEST(Evening, NameThatIsCorrectedWhileTheServerIsBusyCounts) {
    ValleyGame game;
    ASSERT_TRUE(game.Until([] { return Hand::Sees("Login/Panel"); }));
    const uint16_t port = game.valley->port();
    game.valley.reset();
    std::atomic<bool> isCorrected = false;
    const sample::GameServer busy({.joined = nullptr,
                                   .received =
                                       [&](auto&, const auto& message) {
                                           isCorrected = isCorrected || message.fields.find("Bea") != std::string::npos;
                                       },
                                   .left = nullptr},
                                  port);
    const auto login = [&](const char* name) {
        game.Play(Hand::Touch("Login/Panel/Field"));
        game.Play(Hand::Type(name));
        game.Play(Hand::Touch("Login/Panel/Enter"));
        game.Pass(3);
    };
    login("Ann");
    EXPECT_FALSE(isCorrected);
    login("Bea");
    EXPECT_TRUE(isCorrected);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// Returns how many creatures of each kind the client has.
std::map<int, int> Company() {
    std::map<int, int> company;
    for (auto& [handle, each] : EntityManager::Instance()->entities())
        if (each) ++company[each->entityType()];
    return company;
}

// First only the connection breaks, and the hero returns to the same map. Then the server restarts: it no longer knows
// where the hero was, and puts him on another map.
TEST(Evening, ReconnectShowsNoCreatureTwice) {
    ValleyGame game;
    game.valley->SetHome(2, {50, 51});
    game.Play(sample::Evening::Login());
    const auto comesBack = [&] {
        ASSERT_TRUE(game.Until([&] { return !game.valley->IsHere(hero); }));
        ASSERT_TRUE(game.Until([&] { return game.valley->IsHere(hero); }));
        game.Pass(3);
        for (const sample::Being& each : game.valley->Everybody())
            if (each.master) EXPECT_EQ(each.place, each.nature.round[0]) << "the hero's fox appears where it belongs";
    };
    const std::map<int, int> before = Company();
    ASSERT_EQ(before.at(TYPE_MAIN_PLAYER), 1);
    ASSERT_EQ(before.at(TYPE_PLAYER_PET), 1);
    ASSERT_GT(before.at(TYPE_MONSTER), 3);
    for (int times = 0; times < 2; ++times) {
        game.valley->server().BreakConnections();
        comesBack();
        EXPECT_EQ(Company(), before);
    }
    const uint16_t port = game.valley->port();
    game.valley.reset();
    game.Pass(1);
    game.StartServer(port);
    game.valley->SetHome(1, {62.4f, 54.6f});
    comesBack();
    std::map<int, int> village = Company();
    EXPECT_EQ(village[TYPE_MAIN_PLAYER], 1);
    EXPECT_EQ(village[TYPE_PLAYER_PET], 1);
    EXPECT_EQ(village[TYPE_MONSTER], 0) << "monsters live only on the meadow";
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(Evening, HeroChoiceReportsConnectionProblems) {
    ValleyGame game;
    game.Play(Hand::Touch("Login/Panel/Enter"));
    game.Play(Hand::See("Heroes/Enter"));
    const auto title = [] { return SceneObject::Find("Heroes/Title")->GetComponent<Text>()->text(); };
    const std::string question = title();
    game.valley->server().BreakConnections();
    EXPECT_TRUE(game.Until([] { return TellsOfTrouble("Heroes/Title"); }, 20));
    EXPECT_TRUE(game.Until([&] { return title() == question; }, 20)) << title();
    const uint16_t port = game.valley->port();
    game.valley.reset();
    game.Play(Hand::Touch("Heroes/Enter"));
    EXPECT_TRUE(TellsOfTrouble("Heroes/Title")) << title();
    game.Play(Hand::Touch("Heroes/Hero3"));  // Changes the choice to the mage.
    game.StartServer(port);
    EXPECT_TRUE(game.Until([&] { return game.valley->IsHere(hero); })) << "the choice is sent once the server is back";
    const std::string health = fmt::format("{0} / {0}", People()[2].hp);
    EXPECT_TRUE(game.Until([&] { return TextOf("Status/Health/Text") == health; }, 20));
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(Evening, ManyTapsOnEnterStartTheGameOnce) {
    ValleyGame game;
    game.Play(Hand::Touch("Login/Panel/Enter"));
    game.Play(Hand::Touch("Heroes/Hero2"));
    game.Pass(1);
    game.Play(Hand::Touch("Heroes/Enter"));
    const Vec2 sword{1195, 105};  // The attack button will appear here.
    for (int taps = 0; taps < 40; ++taps) game.Play(Hand::Rest(taps % 2 ? sword : Vec2{640, 60}, 0.05f));
    EXPECT_TRUE(game.Until([&] { return game.valley->IsHere(hero); }));
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(Evening, ScriptErrorLeavesTheRestPlayable) {
    ValleyGame game;
    game.Play(sample::Evening::Login());
    ScriptState::current().Run("require('lua.windows.menu').OnHero = function() error('somebody forgot a word') end");
    game.endsWithErrors = false;
    game.Play(Hand::Touch("Menu/Hero"));
    ASSERT_THAT(game.errors, testing::ElementsAre(testing::HasSubstr("somebody forgot a word")));
    game.Play(Hand::Touch("Menu/Bag"));
    game.Play(Hand::See("Bag"));
    EXPECT_EQ(game.errors.size(), 1u);
}

TEST(Evening, ScriptsGetOtherRandomNumbersAtEachStart) {
    ValleyGame game;
    ASSERT_TRUE(game.Until([] { return Hand::Sees("Login/Panel"); }));
    // Without a seed, the numbers begin as with the seed 0.
    ScriptState::current().Run("now = math.random() math.randomseed(0) assert(now ~= math.random())");
}

TEST(Evening, SwordUsesTheMaterialOfItsTableRow) {
    ValleyGame game;
    game.valley->SetHome(1, {62, 50});  // Tobias, a villager, passes by here.
    game.Play(sample::Evening::Login());
    // Reloads all tables, and throws if one of them can't be loaded.
    ScriptState::current().Run("Lua.ResourceHelper.ReloadAllRawData()");
    EXPECT_TRUE(game.Until([] {
        const std::vector<MeshRenderer*> all = SceneObject::FindComponents<MeshRenderer>();
        return std::any_of(all.begin(), all.end(), [](const MeshRenderer* each) {
            const Material* worn = each->sharedMaterial();
            return each->name().starts_with("Sword") && worn->shader()->name() == "Custom/Character/CH_Coated";
        });
    }));
}

// Saves pictures of one scene:
//
//     VALLEY_SHOTS=/tmp VALLEY_SCENE=Boss test_sample_play --gtest_filter=*Photographed --gtest_also_run_disabled_tests
TEST(Evening, DISABLED_ChosenSceneIsPhotographed) {
    const char* asked = getenv("VALLEY_SCENE");
    const std::string scene = asked ? asked : "Login";
    ValleyGame game;
    game.valley->SetHomeFor(scene);
    game.Play(sample::Evening::Play(scene));
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// Runs in a process of its own, started by the next test.
TEST(Evening, DISABLED_ProcessThatIsKilled) {
    ValleyGame game;
    game.Play(Hand::Touch("Login/Panel/Field"));
    game.Play(Hand::Type("Traveller!"));
    game.Play(sample::Evening::Login());
    fs::copy(game.folder / "data", getenv("VALLEY_DEVICE"), fs::copy_options::recursive);
    _exit(9);
}

TEST(Evening, RestartAfterAKillRemembersTheHerosName) {
    ScratchFolder device;
    setenv("VALLEY_DEVICE", (device / "data").c_str(), true);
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
