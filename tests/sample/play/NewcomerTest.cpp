// One client lives a random evening. Then all come to rest, a second client comes into the same world, and both must
// hold the same. Each number is another evening: EVENING_SEED=40 begins with that one, EVENING_DEEDS=200 makes them
// longer.
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include "client/scene/loading/MapLoader.h"
#include "engine/lua/ScriptState.h"
#include "engine/math/Random.h"
#include "tests/sample/play/Holdings.h"
#include "tests/sample/play/ValleyGame.h"

namespace client {
namespace {

using sample::Hand;

void Run(const std::string& script) {
    ScriptState::current().Run(script);
}

int Wish(const char* name, int otherwise) {
    const char* wish = getenv(name);
    return wish ? std::atoi(wish) : otherwise;
}

// Where the two leave word for each other.
struct Meeting {
    fs::path folder;
    fs::path theirs() const { return folder / "holdings"; }
    fs::path rest() const { return folder / "rest"; }  // is there when the world stands still
};

constexpr double untilAllStand = 25;  // seconds, since the villagers finish their ways

std::vector<std::string> LinesOf(const fs::path& file) {
    std::vector<std::string> lines;
    std::istringstream text(ReadTextFile(file));
    for (std::string line; std::getline(text, line);) lines.push_back(line);
    return lines;
}

struct LivedEvening {
    ValleyGame game;
    Random chance;
    std::string deeds;  // so far

    explicit LivedEvening(int seed) : chance(uint64_t(seed)) {
        game.valley->SetHome(1, {55, 63.6f});  // beside the smith
        game.Play(sample::Evening::Login());
        constexpr int shield = 3003, buy = 14;
        Run(fmt::format("CS.SendNetPacket(200, {}, 0, {})", buy, shield));
        game.Pass(1);
    }

    struct Deed {
        const char* name;
        void (*happens)(LivedEvening&);
    };
    static const std::vector<Deed>& all() {
        static const std::vector<Deed> deeds{
            {"walks", [](auto& his) { his.Press("wasd", 2); }},
            {"strikes", [](auto& his) { his.Press(" ", 1.5f); }},
            {"casts", [](auto& his) { his.Press("1234", 0.1f); }},
            {"gets on or off", [](auto&) { Run("require('lua.windows.menu').OnRide()"); }},
            {"falls", [](auto& his) { his.Say("@fall"); }},
            {"says something", [](auto& his) { his.Say("Hello! #1"); }},
            {"goes to the other map",
             [](auto&) { Run("local t = require 'lua.travel' t.To(3 - t.scene, t.scene == 1 and 50 or 60, 51)"); }},
            {"goes to the elder", [](auto&) { Run("require('lua.travel').To(1, 61.3, 67.7)"); }},
            {"goes to the train", [](auto&) { Run("require('lua.travel').To(2, 94.5, 71.5)"); }},
            {"takes or puts down his shield", [](auto&) { Run("CS.SendNetPacket(200, 23, 0, 3003)"); }},
            {"chooses a quality", [](auto& his) { his.Choose(his.chance.Range(1, 4)); }},
            {"opens or closes a window",
             [](auto& his) {
                 const char* windows[] = {"ToggleHero()", "ToggleMap()", "ToggleSettings()",
                                          "require('lua.windows').Toggle('Bag')"};
                 Run(windows[his.chance.Range(0, 4)]);
             }},
            {"fights alone or stops", [](auto&) { Run("ToggleAutoPlay()"); }},
            {"loses the connection", [](auto& his) { his.game.valley->server().BreakConnections(); }},
            {"waits", [](auto& his) { his.game.Pass(10); }},
        };
        return deeds;
    }
    void Press(std::string_view keys, float seconds) {
        const KeyCode key{uint8_t(keys[size_t(chance.Range(0, int(keys.size())))])};
        game.Play(Hand::Press(key, chance.Range(0.05f, seconds)));
    }
    void Say(const std::string& text) {
        game.Play(Hand::Press(KeyCode::Return));
        game.Play(Hand::Type(text));
        game.Play(Hand::Press(KeyCode::Return));
    }
    static void Choose(int quality) {
        Run(fmt::format("require('lua.memory').quality = {} require('lua.windows.settings').Apply()", quality));
    }

    void Live(int count) {
        for (int i = 0; i < count && game.errors.empty(); ++i) {
            const Deed& deed = all()[size_t(chance.Range(0, int(all().size())))];
            deeds += fmt::format("{:.1f} he {}\n", game.now, deed.name);
            deed.happens(*this);
            game.Pass(chance.Range(0, 4) == 0 ? chance.Range(3.0f, 12.0f) : chance.Range(0.0f, 1.5f));
        }
    }

    bool IsThere() const {
        const Creature* hero = EntityManager::MainPlayer();
        return hero && !hero->IsDead() && !MapLoader::Instance()->IsLoadingMap() && game.valley->IsHere("Traveller");
    }
    // He closes his windows, gets off and leaves the gates alone, and everybody who fell comes back.
    void Rest() {
        Run("require('lua.travel').GiveUp()");
        game.Pass(30);
        ASSERT_TRUE(game.Until([this] { return IsThere(); }));
        Run("require('lua.fight').PlayAlone(false) require('lua.hero').Close()");
        Run("for _, name in ipairs {'Bag', 'Settings', 'Shop', 'Farewell'} do require('lua.windows').Close(name) end");
        if (Hand::Sees("areamap")) Run("ToggleMap()");
        if (Hand::Sees("Chat/Window/Close")) game.Play(Hand::Touch("Chat/Window/Close"));
        Choose(1);
        if (EntityManager::MainPlayer()->IsRiding()) Run("require('lua.windows.menu').OnRide()");
        Run("local t = require 'lua.travel' t.To(t.scene, t.scene == 1 and 60 or 50, 51)");
        game.Pass(95);
        ASSERT_TRUE(IsThere());
    }

    // What the newcomer holds. Until he has told it, he stays.
    std::vector<std::string> Ask(std::vector<std::string>& own) {
        const ScratchFolder folder;
        const Meeting meeting{folder.path()};
        const Vec3 place = EntityManager::MainPlayer()->GetPosition3D();
        game.valley->SetHome(Scenes::active().name() == "Village" ? 1 : 2, {place.x, place.z});
        setenv("VALLEY_SERVER", std::to_string(game.valley->port()).c_str(), true);
        setenv("VALLEY_MEETING", folder.path().c_str(), true);
        const pid_t newcomer = fork();
        if (newcomer == 0) {
            prctl(PR_SET_PDEATHSIG, SIGKILL);
            execl("/proc/self/exe", "newcomer", "--gtest_filter=Newcomer.DISABLED_Comes",
                  "--gtest_also_run_disabled_tests", nullptr);
            _exit(127);
        }
        unsetenv("VALLEY_SERVER");
        const auto hasEnded = [&] { return waitpid(newcomer, nullptr, WNOHANG) != 0; };
        EXPECT_TRUE(game.Until([&] { return game.valley->IsHere("Traveller2") || hasEnded(); }, 2000));
        game.Pass(20);
        std::unique_ptr<sample::GameWorld> still = std::move(game.valley);  // answers, but nothing happens there
        WriteAtomically(meeting.rest(), "");
        game.Pass(untilAllStand);
        own = Holdings::Now();
        EXPECT_TRUE(game.Until([&] { return fs::exists(meeting.theirs()) || hasEnded(); }, 2000));
        std::vector<std::string> theirs = LinesOf(meeting.theirs());
        WriteAtomically(folder / "thanks", "");
        while (!hasEnded()) game.Frame();
        game.valley = std::move(still);
        return theirs;
    }
};

// In a process of his own.
TEST(Newcomer, DISABLED_Comes) {
    const Meeting meeting{getenv("VALLEY_MEETING")};
    ValleyGame game;
    game.Play(Hand::Touch("Login/Panel/Field"));
    game.Play(Hand::Press(KeyCode::End));
    game.Play(Hand::Type("2"));
    game.Play(sample::Evening::Login());
    ASSERT_TRUE(game.Until([&] { return fs::exists(meeting.rest()); }, 2000));
    game.Pass(untilAllStand);
    WriteAtomically(meeting.theirs(), fmt::format("{}", fmt::join(Holdings::Now(), "\n")));
    game.Until([&] { return fs::exists(meeting.folder / "thanks"); }, 2000);  // he is seen until then
}

struct Evenings : testing::TestWithParam<int> {};

TEST_P(Evenings, LeaveNothingThatANewcomerLacks) {
    if (ValleyGame::wasPlayed) GTEST_SKIP() << "one process, one game";
    const int seed = Wish("EVENING_SEED", 1) + GetParam();
    LivedEvening evening(seed);
    evening.Live(Wish("EVENING_DEEDS", 20));
    evening.Rest();
    std::vector<std::string> hisOwn, more, less;
    const std::vector<std::string> newcomers = evening.Ask(hisOwn);
    const std::vector<std::string> own = Holdings::Without(hisOwn, newcomers);
    const std::vector<std::string> theirs = Holdings::Without(newcomers, hisOwn);
    std::set_difference(own.begin(), own.end(), theirs.begin(), theirs.end(), std::back_inserter(more));
    std::set_difference(theirs.begin(), theirs.end(), own.begin(), own.end(), std::back_inserter(less));
    EXPECT_FALSE(theirs.empty());
    EXPECT_TRUE(more.empty()) << "he alone holds\n" << fmt::format("{}\n", fmt::join(more, "\n"));
    EXPECT_TRUE(less.empty()) << "the newcomer alone holds\n" << fmt::format("{}\n", fmt::join(less, "\n"));
    EXPECT_THAT(evening.game.errors, testing::IsEmpty());
    if (!HasFailure()) return;
    fmt::print("{}", evening.deeds);
    evening.game.TakePicture(fmt::format("evening{}", seed));
}
INSTANTIATE_TEST_SUITE_P(Newcomer, Evenings, testing::Range(0, 3));

}  // namespace
}  // namespace client
