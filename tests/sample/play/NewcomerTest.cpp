// A client plays a random evening. Then everything comes to rest, a second client joins the same world, and both must
// have the same state. Each seed gives another evening. In the environment, EVENING_SEED=40 starts with seed 40, and
// EVENING_DEEDS=200 makes the evenings longer.
#include <sys/wait.h>
#include <unistd.h>

#include "client/scene/loading/MapLoader.h"
#include "client/script_api/options/PerformanceInterface.h"
#include "engine/jobs/ThreadPool.h"
#include "tests/sample/play/Holdings.h"
#include "tests/sample/play/RandomPlayer.h"

namespace client {
namespace {

using sample::Hand;

constexpr auto Run = RandomPlayer::Run;

// Returns the client's state once nothing changes any more: some work may have been under way.
std::vector<std::string> HoldingsAtRest(ValleyGame& game) {
    std::vector<std::string> before, now = Holdings::Now();
    for (int looks = 0; looks < 10 && now != before; ++looks) {
        game.Pass(1);
        before = std::exchange(now, Holdings::Now());
    }
    return now;
}

// The second client, in a process of its own. The two clients exchange messages by files in a folder.
class Newcomer {
public:
    static constexpr const char* name = "Traveller2";

    // Starts the second client at once. It waits before the login, so that its start-up doesn't delay the comparison
    // later.
    explicit Newcomer(uint16_t server)
        : process_(StartOther("Newcomer.DISABLED_SecondClientsProcess", server, folder_.path())) {}
    ~Newcomer() {
        if (hasEnded()) return;
        kill(process_, SIGKILL);
        waitpid(process_, nullptr, 0);
    }
    bool hasEnded() { return ended_ = ended_ || waitpid(process_, nullptr, WNOHANG) != 0; }

    // the messages between the clients; only Holdings comes from the newcomer
    enum class Word { ComeIn, AllRest, Holdings, Thanks };
    void Say(Word word) { WriteAtomically(Note(folder_.path(), word), ""); }
    bool HasAnswered() { return fs::exists(Note(folder_.path(), Word::Holdings)); }
    std::vector<std::string> Answer() {
        std::vector<std::string> lines;
        std::istringstream text(ReadTextFile(Note(folder_.path(), Word::Holdings)));
        for (std::string line; std::getline(text, line);) lines.push_back(line);
        return lines;
    }

    // ---- called in the newcomer's process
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

constexpr double untilAllStand = 25;  // in seconds: how long the villagers may need to finish their walks

struct LivedEvening {
    ValleyGame game;
    RandomPlayer player;
    Newcomer newcomer{game.valley->port()};

    explicit LivedEvening(int seed) : player(game, seed) {
        game.waitsForOthers = true;
        game.BeginBesideTheSmith();
        game.Until([] { return Hand::Sees("Login/Panel"); });
        Run(fmt::format("math.randomseed({})", seed));  // the scripts' numbers depend on the time of the start
        game.Play(sample::Evening::Login());
        // Otherwise the client would take the long frames of Rest() for a slow device, and leave out the others' finery.
        PerformanceInterface::Instance()->Pause();
        constexpr int shield = 3003, buy = 14;
        Run(fmt::format("CS.SendNetPacket(200, {}, 0, {})", buy, shield));
        game.Pass(1);
    }

    bool IsThere() const {
        const Creature* hero = EntityManager::MainPlayer();
        return hero && !hero->IsDead() && !MapLoader::Instance()->IsLoadingMap() && game.valley->IsHere("Traveller");
    }
    // Lets time pass in larger steps than usual, since nobody plays.
    void Rest(double seconds) {
        for (const double end = game.now + seconds; game.now < end;) game.Frame(0.1f);
    }
    static int Map() { return Scenes::active().name() == "Village" ? 1 : 2; }
    // Sends the hero to a place. A hero who dies on the way sets out again.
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
    // Closes the windows and dismounts. In the village every fight ends; on the meadow the hero stands away from gates
    // and monsters. Meanwhile everybody who died revives.
    void ComeToRest() {
        Run("require('lua.travel').GiveUp()");
        Rest(15);
        ASSERT_TRUE(game.Until([this] { return IsThere(); }));
        Run("require('lua.fight').PlayAlone(false)");
        Run("for window = 1, 9 do CloseInFront() end");
        RandomPlayer::Choose(1);
        const int last = Map();
        GoTo(1, {60, 51});
        // He couldn't dismount during the elder's tale.
        if (EntityManager::MainPlayer()->IsRiding()) Run("require('lua.windows.menu').OnRide()");
        if (last == 2) GoTo(2, {46, 42});
        Rest(50);
        ASSERT_TRUE(IsThere());
    }

    // Plays until the condition is true or the newcomer's process has ended. Sleeps between the frames, because that
    // process runs in real time.
    template <class Condition>
    void Await(Condition isSo) {
        while (!isSo() && !newcomer.hasEnded()) {
            game.Frame();
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
    }
    // Lets the newcomer join, and waits until its process has ended. Returns the newcomer's state, and in `own` the
    // first client's state at the same time.
    std::vector<std::string> Ask(std::vector<std::string>& own) {
        const Vec3 place = EntityManager::MainPlayer()->GetPosition3D();
        game.valley->SetHome(Map(), {place.x, place.z});
        newcomer.Say(Newcomer::Word::ComeIn);
        Await([&] { return game.valley->IsHere(Newcomer::name); });
        Rest(20);
        // While `game.valley` is null, frames don't advance the server's world, but the server still answers.
        std::unique_ptr<sample::GameWorld> still = std::move(game.valley);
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

TEST(Newcomer, DISABLED_SecondClientsProcess) {
    using Word = Newcomer::Word;
    ValleyGame game;
    game.Play(Hand::Touch("Login/Panel/Field"));
    game.Play(Hand::Type(Newcomer::name));
    while (!Newcomer::Hears(Word::ComeIn)) std::this_thread::sleep_for(std::chrono::milliseconds(10));
    game.Play(sample::Evening::Login());
    ASSERT_TRUE(game.Until([] { return Newcomer::Hears(Word::AllRest); }, 2000));
    game.Pass(untilAllStand);
    Newcomer::Tell(HoldingsAtRest(game));
    // The second client's hero must stay visible until that client is done.
    game.Until([] { return Newcomer::Hears(Word::Thanks); }, 2000);
}

struct RandomEvenings : testing::TestWithParam<int> {};

TEST_P(RandomEvenings, NewcomerHasTheSameStateAsTheFirstClient) {
    const int seed = Wish("EVENING_SEED", 1) + GetParam();
    // Neither chance nor other threads may influence the run.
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
