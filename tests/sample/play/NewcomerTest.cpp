// One client lives a random evening. Then all come to rest, a second client comes into the same world, and both must
// hold the same. Each number is another evening, the same each time: EVENING_SEED=40 begins with that one,
// EVENING_DEEDS=200 makes them longer.
#include <sys/wait.h>
#include <unistd.h>

#include "client/scene/loading/MapLoader.h"
#include "engine/jobs/ThreadPool.h"
#include "tests/sample/play/Holdings.h"
#include "tests/sample/play/RandomPlayer.h"

namespace client {
namespace {

using sample::Hand;

constexpr auto Run = RandomPlayer::Run;

// What a client holds once nothing changes any more: a moment's work may have been under way.
std::vector<std::string> HoldingsAtRest(ValleyGame& game) {
    std::vector<std::string> before, now = Holdings::Now();
    for (int looks = 0; looks < 10 && now != before; ++looks) {
        game.Pass(1);
        before = std::exchange(now, Holdings::Now());
    }
    return now;
}

// The second client, in a process of his own. The two leave word for each other in a folder.
class Newcomer {
public:
    static constexpr const char* name = "Traveller2";

    // He waits before the door, so that nobody waits for his start.
    explicit Newcomer(uint16_t server) : process_(StartOther("Newcomer.DISABLED_Comes", server, folder_.path())) {}
    ~Newcomer() {
        if (hasEnded()) return;
        kill(process_, SIGKILL);
        waitpid(process_, nullptr, 0);
    }
    bool hasEnded() { return ended_ = ended_ || waitpid(process_, nullptr, WNOHANG) != 0; }

    enum class Word { ComeIn, AllRest, Holdings, Thanks };  // Holdings: his answer
    void Say(Word word) { WriteAtomically(Note(folder_.path(), word), ""); }
    bool HasAnswered() { return fs::exists(Note(folder_.path(), Word::Holdings)); }
    std::vector<std::string> Answer() {
        std::vector<std::string> lines;
        std::istringstream text(ReadTextFile(Note(folder_.path(), Word::Holdings)));
        for (std::string line; std::getline(text, line);) lines.push_back(line);
        return lines;
    }

    // ---- in his process
    static bool Hears(Word word) { return fs::exists(Note(getenv("VALLEY_MEETING"), word)); }
    static void Tell(const std::vector<std::string>& holdings) {
        WriteAtomically(Note(getenv("VALLEY_MEETING"), Word::Holdings), fmt::format("{}", fmt::join(holdings, "\n")));
    }

private:
    static fs::path Note(const fs::path& folder, Word word) { return folder / std::to_string(int(word)); }

    const ScratchFolder folder_;
    const pid_t process_;
    bool ended_ = false;
};

constexpr double untilAllStand = 25;  // seconds, since the villagers finish their ways

struct LivedEvening {
    ValleyGame game;
    RandomPlayer player;
    Newcomer newcomer{game.valley->port()};

    explicit LivedEvening(int seed) : player(game, seed) {
        game.waitsForOthers = true;
        game.valley->SetHome(1, {55, 63.6f});  // beside the smith
        game.Play(sample::Evening::Login());
        constexpr int shield = 3003, buy = 14;
        Run(fmt::format("CS.SendNetPacket(200, {}, 0, {})", buy, shield));
        game.Pass(1);
    }

    bool IsThere() const {
        const Creature* hero = EntityManager::MainPlayer();
        return hero && !hero->IsDead() && !MapLoader::Instance()->IsLoadingMap() && game.valley->IsHere("Traveller");
    }
    // Larger steps will do where nobody plays.
    void Rest(double seconds) {
        for (const double end = game.now + seconds; game.now < end;) game.Frame(0.1f);
    }
    static int Map() { return Scenes::active().name() == "Village" ? 1 : 2; }
    // Who falls on the way sets out again.
    void GoTo(int map, const Vec2& place) {
        const auto isThere = [&] {
            return IsThere() && Map() == map && Distance(EntityManager::MainPlayer()->GetPosition2D(), place) < 2;
        };
        for (int attempt = 0; attempt < 20 && !isThere(); ++attempt) {
            Run(fmt::format("require('lua.travel').To({}, {}, {})", map, place.x, place.y));
            for (const double end = game.now + 10; game.now < end && !isThere();) game.Frame(0.1f);
        }
        EXPECT_TRUE(isThere());
    }
    // He closes his windows and gets off. In the village every fight ends; on the meadow he stands where no gate takes
    // him along and no beast comes. And everybody who fell comes back.
    void ComeToRest() {
        Run("require('lua.travel').GiveUp()");
        Rest(15);
        ASSERT_TRUE(game.Until([this] { return IsThere(); }));
        Run("require('lua.fight').PlayAlone(false)");
        Run("for window = 1, 9 do CloseInFront() end");
        RandomPlayer::Choose(1);
        if (EntityManager::MainPlayer()->IsRiding()) Run("require('lua.windows.menu').OnRide()");
        const int last = Map();
        GoTo(1, {60, 51});
        if (last == 2) GoTo(2, {46, 42});
        Rest(50);
        ASSERT_TRUE(IsThere());
    }

    // His process takes its own time.
    template <class Condition>
    void Await(Condition isSo) {
        while (!isSo() && !newcomer.hasEnded()) {
            game.Frame();
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
    }
    // What the newcomer holds, and the first one at that moment. Until he has told it, he stays.
    std::vector<std::string> Ask(std::vector<std::string>& own) {
        const Vec3 place = EntityManager::MainPlayer()->GetPosition3D();
        game.valley->SetHome(Map(), {place.x, place.z});
        newcomer.Say(Newcomer::Word::ComeIn);
        Await([&] { return game.valley->IsHere(Newcomer::name); });
        Rest(20);
        std::unique_ptr<sample::GameWorld> still = std::move(game.valley);  // answers, but nothing happens there
        newcomer.Say(Newcomer::Word::AllRest);
        Rest(untilAllStand);
        own = HoldingsAtRest(game);
        Await([&] { return newcomer.HasAnswered(); });
        EXPECT_TRUE(newcomer.HasAnswered());
        std::vector<std::string> theirs = newcomer.Answer();
        newcomer.Say(Newcomer::Word::Thanks);
        Await([] { return false; });
        game.valley = std::move(still);
        return theirs;
    }
};

TEST(Newcomer, DISABLED_Comes) {
    using Word = Newcomer::Word;
    ValleyGame game;
    game.Play(Hand::Touch("Login/Panel/Field"));
    game.Play(Hand::Type(Newcomer::name));
    while (!Newcomer::Hears(Word::ComeIn)) std::this_thread::sleep_for(std::chrono::milliseconds(10));
    game.Play(sample::Evening::Login());
    ASSERT_TRUE(game.Until([] { return Newcomer::Hears(Word::AllRest); }, 2000));
    game.Pass(untilAllStand);
    Newcomer::Tell(HoldingsAtRest(game));
    game.Until([] { return Newcomer::Hears(Word::Thanks); }, 2000);  // he is seen until then
}

struct RandomEvenings : testing::TestWithParam<int> {};

TEST_P(RandomEvenings, NewcomerHasTheSameStateAsTheFirstClient) {
    if (ValleyGame::wasPlayed) GTEST_SKIP() << "one process, one game";
    const int seed = Wish("EVENING_SEED", 1) + GetParam();
    // Neither chance nor other threads decide anything.
    Random::Shared().Seed(uint64_t(seed));
    ThreadPool::Shared().WorkAtOnce();
    LivedEvening evening(seed);
    evening.player.Live(Wish("EVENING_DEEDS", 12));
    evening.ComeToRest();
    std::vector<std::string> hisOwn, more, less;
    const std::vector<std::string> newcomers = evening.Ask(hisOwn);
    const std::vector<std::string> own = Holdings::Without(hisOwn, newcomers);
    const std::vector<std::string> theirs = Holdings::Without(newcomers, hisOwn);
    std::set_difference(own.begin(), own.end(), theirs.begin(), theirs.end(), std::back_inserter(more));
    std::set_difference(theirs.begin(), theirs.end(), own.begin(), own.end(), std::back_inserter(less));
    EXPECT_FALSE(theirs.empty());
    EXPECT_TRUE(more.empty()) << "only the first client holds\n" << fmt::format("{}\n", fmt::join(more, "\n"));
    EXPECT_TRUE(less.empty()) << "only the newcomer holds\n" << fmt::format("{}\n", fmt::join(less, "\n"));
    EXPECT_THAT(evening.game.errors, testing::IsEmpty());
    if (!HasFailure()) return;
    fmt::print("{}", evening.player.deeds);
    evening.game.TakePicture(fmt::format("evening{}", seed));
}
INSTANTIATE_TEST_SUITE_P(Newcomer, RandomEvenings, testing::Range(0, 3));

}  // namespace
}  // namespace client
