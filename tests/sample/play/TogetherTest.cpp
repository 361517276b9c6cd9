// Several players in one valley, each with a whole client in a process of its own, do random things. Every screen must
// show creatures as the server has them. TOGETHER_SECONDS=600 lets them play for longer, TOGETHER_SEED=40 gives another
// run.
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include "client/actor/model/Actor.h"
#include "client/entity/control/FindCreature.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityManager.h"
#include "client/scene/loading/MapLoader.h"
#include "engine/json/Records.h"
#include "tests/sample/play/RandomPlayer.h"

namespace client {
namespace {

using sample::Hand;

constexpr int players = 3;

// Keeps the clocks of all processes within one frame of each other.
class CommonTime {
public:
    explicit CommonTime(const fs::path& folder) {
        const int file = open((folder / "time").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
        EXPECT_EQ(ftruncate(file, sizeof(Clocks)), 0);
        clocks_ = static_cast<Clocks*>(mmap(nullptr, sizeof(Clocks), PROT_READ | PROT_WRITE, MAP_SHARED, file, 0));
        close(file);
    }
    ~CommonTime() { munmap(clocks_, sizeof(Clocks)); }
    void Reach(int player, double time) {
        (*clocks_)[size_t(player)] = time;
        const auto enough = std::chrono::steady_clock::now() + std::chrono::minutes(5);
        while (std::ranges::any_of(*clocks_, [&](const auto& each) { return each < time; })) {
            if (std::chrono::steady_clock::now() > enough) throw std::runtime_error("another player's clock stands");
            std::this_thread::sleep_for(std::chrono::microseconds(100));
        }
    }
    void Leave(int player) { (*clocks_)[size_t(player)] = std::numeric_limits<double>::infinity(); }

private:
    using Clocks = std::array<std::atomic<double>, players>;
    Clocks* clocks_;
};

// The state of a living creature on the server.
struct Told {
    int64_t handle = 0;
    int scene = 0;
    Vec2 place;
    int hp = 0, level = 0, mount = 0;
    bool isHero = false, isOnTrain = false;
    BOOST_DESCRIBE_CLASS(Told, (), (handle, scene, place, hp, level, mount, isHero, isOnTrain), (), ())
};

void Tell(sample::GameWorld& valley, const fs::path& file) {
    std::vector<Told> all;
    for (const sample::Being& each : valley.Everybody())
        if (each.isAlive())
            all.push_back({each.handle, each.nature.scene, each.place, int(each.hp), each.nature.level, each.mount,
                           each.nature.kind == sample::Kind::Hero, each.isOnTrain});
    WriteAtomically(file, WriteJson(all));
}

struct Player {
    int number;
    fs::path folder;
    CommonTime time{folder};
    ValleyGame game;
    RandomPlayer mind{game, Wish("TOGETHER_SEED", 1) * players + number};
    // For each creature and property: the server's value, and for how many seconds in a row this screen has shown
    // another one.
    std::map<std::pair<int64_t, std::string>, std::pair<std::string, int>> wrong;
    std::vector<std::string> faults;
    int looks = 0;
    const int seconds = Wish("TOGETHER_SECONDS", 90);

    Player(int which, fs::path meeting) : number(which), folder(std::move(meeting)) {
        game.world.OnPhase(Phase::EndOfFrame, "together", [this] {
            const bool isDue = game.now >= looks;
            looks += isDue;
            if (isDue && game.valley) Tell(*game.valley, folder / "all");
            time.Reach(number, game.now);
            if (isDue) Look();
        });
    }
    ~Player() { time.Leave(number); }

    void Check(int64_t whom, const char* what, bool isRight, const std::string& told, int patience) {
        auto& [before, seconds] = wrong[{whom, what}];
        seconds = isRight ? 0 : before == told ? seconds + 1 : 1;
        before = told;
        const Creature* seen = FindCreature(whom);
        if (seconds == patience)
            faults.push_back(fmt::format("{:.0f}: player {} doesn't see that {} #{} {} {}", game.now, number,
                                         seen ? seen->entityName() : "somebody", whom, what, told));
    }
    void Look() {
        constexpr int moment = 3;
        // in seconds: how long the screen may show an old position; creatures out of sight are moved only now and then
        constexpr int untilSeen = 8;
        // in seconds: how long a client may show the wrong map, or a hero without the right mount; a new mount loads
        // late while the client's own hero walks
        constexpr int untilMounted = 30;
        const Creature* own = EntityManager::MainPlayer();
        if (game.now > seconds || !fs::exists(folder / "all") || !own || MapLoader::Instance()->IsLoadingMap())
            return wrong.clear();
        const auto all = ReadJson<std::vector<Told>>(ReadTextFile(folder / "all"));
        const int map = Scenes::active().name() == "Village" ? 1 : 2;
        const bool isKnown = std::ranges::any_of(
            all, [&](const Told& each) { return each.handle == own->handle() && each.scene == map; });
        Check(own->handle(), "isn't on map", isKnown || own->IsDead(), std::to_string(map), untilMounted);
        for (const Told& each : all) {
            if (each.scene != map || !isKnown) continue;
            const Creature* seen = FindCreature(each.handle);
            const auto check = [&](const char* what, bool isRight, auto told, int patience = moment) {
                Check(each.handle, what, isRight, fmt::format("{}", told), patience);
            };
            check("is there", seen != nullptr, "");
            if (!seen) continue;
            const bool isNear = seen->Distance2D(Vec3{each.place.x, 0, each.place.y}) < 0.5f;
            check("stands at", isNear || each.isOnTrain, fmt::format("{:.2f} {:.2f}", each.place.x, each.place.y),
                  untilSeen);
            check("has health", int(seen->GetAttrULong(creature_def::P_HP)) == each.hp, each.hp);
            check("has level", seen->GetAttrInt(actor_def::P_LEVEL) == each.level, each.level);
            if (!each.isHero) continue;
            const Actor* actor = seen->IsVisible() && seen->hasActor() ? seen->actor() : nullptr;
            check("rides", !actor || actor->hasActiveMountActor() == (each.mount != 0), each.mount, untilMounted);
        }
    }

    void Play() {
        game.Play(Hand::Touch("Login/Panel/Field"));
        game.Play(Hand::Type(fmt::format("Traveller{}", number + 1)));
        game.Play(sample::Evening::Login());
        while (game.now < seconds && game.errors.empty()) mind.Live(1);
        EXPECT_THAT(faults, testing::IsEmpty()) << mind.deeds;
        EXPECT_THAT(game.errors, testing::IsEmpty()) << mind.deeds;
    }
};

// Runs in a process of its own: another player in the first player's valley.
TEST(Together, DISABLED_AnotherPlayersProcess) {
    Player(Wish("VALLEY_PLAYER", 1), getenv("VALLEY_MEETING")).Play();
}

TEST(Together, EveryClientShowsWhatTheServerHas) {
    const ScratchFolder meeting;
    Player first(0, meeting.path());
    std::vector<pid_t> others;
    for (int number = 1; number < players; ++number) {
        setenv("VALLEY_PLAYER", std::to_string(number).c_str(), true);
        others.push_back(
            StartOther("Together.DISABLED_AnotherPlayersProcess", first.game.valley->port(), meeting.path()));
    }
    first.Play();
    for (pid_t other : others) {
        int answer = -1;
        while (waitpid(other, &answer, WNOHANG) == 0) first.game.Frame();
        EXPECT_EQ(answer, 0) << "the other process reports its failures above";
    }
}

}  // namespace
}  // namespace client
