// Several play in one valley, each with a client like anybody's in a process of his own, and do whatever comes to their
// minds. Who stands on the server stands there on every screen. TOGETHER_SECONDS=600 lets them play for longer,
// TOGETHER_SEED=40 another time.
#include <sys/mman.h>
#include <sys/prctl.h>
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

int Wish(const char* name, int otherwise) {
    const char* wish = getenv(name);
    return wish ? std::atoi(wish) : otherwise;
}

// Nobody's clock is ahead of another's by more than a frame, in whichever process it runs.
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
        const auto enough = std::chrono::steady_clock::now() + std::chrono::minutes(2);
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

// Who lives on the server and how, as he has been for so many seconds.
struct Told {
    int64_t handle = 0;
    int scene = 0;
    float x = 0, z = 0;
    int hp = 0, level = 0, mount = 0;
    bool isHero = false;
    int stands = 0, same = 0;
    BOOST_DESCRIBE_CLASS(Told, (), (handle, scene, x, z, hp, level, mount, isHero, stands, same), (), ())
};

class Server {
public:
    void Tell(sample::GameWorld& valley, const fs::path& folder) {
        std::vector<Told> all;
        for (const sample::Being& each : valley.Everybody()) {
            if (!each.isAlive()) continue;
            Told now{each.handle,  each.nature.scene, each.place.x, each.place.y,
                     int(each.hp), each.nature.level, each.mount,   each.nature.kind == sample::Kind::Hero};
            const Told& before = before_[now.handle];
            const bool stands = Distance(Vec2{now.x, now.z}, Vec2{before.x, before.z}) < 0.01f && !each.isOnTrain;
            now.stands = stands ? before.stands + 1 : 0;
            now.same = std::tie(now.hp, now.level, now.mount) == std::tie(before.hp, before.level, before.mount)
                           ? before.same + 1
                           : 0;
            all.push_back(now);
        }
        before_.clear();
        for (const Told& each : all) before_[each.handle] = each;
        WriteAtomically(folder / "all", WriteJson(all));
    }

private:
    std::map<int64_t, Told> before_;
};

struct Player {
    static constexpr float near = 0.5f;

    int number;
    fs::path folder;
    CommonTime time{folder};
    ValleyGame game;
    RandomPlayer mind{game, Wish("TOGETHER_SEED", 1) * players + number};
    Server server;
    std::set<std::pair<int64_t, std::string>> wrong;
    std::map<int64_t, int> looked;  // at whom for so many seconds, as he is
    std::vector<std::string> faults;
    int looks = 0, here = 0, lost = 0;

    Player(int which, fs::path meeting) : number(which), folder(std::move(meeting)) {
        game.world.OnPhase(Phase::EndOfFrame, "together", [this] {
            const bool isDue = game.now >= looks;
            looks += isDue;
            if (isDue && game.valley) server.Tell(*game.valley, folder);
            time.Reach(number, game.now);
            if (isDue) Look();
        });
    }
    ~Player() { time.Leave(number); }

    // What takes a moment to load isn't wrong yet.
    void Look() {
        constexpr int moment = 2, loaded = 8;  // seconds
        std::vector<Told> all;
        if (fs::exists(folder / "all")) ReadJson(ReadTextFile(folder / "all"), all);
        const Creature* own = EntityManager::MainPlayer();
        const int map = Scenes::active().name() == "Village" ? 1 : 2;
        const bool isThere = own && !MapLoader::Instance()->IsLoadingMap();
        const bool isKnown = std::ranges::any_of(
            all, [&](const Told& each) { return own && each.handle == own->handle() && each.scene == map; });
        here = isThere && isKnown ? here + 1 : 0;
        lost = isThere && !isKnown && !own->IsDead() ? lost + 1 : 0;
        if (lost == 20) faults.push_back(fmt::format("{:.0f}: player {} is on map {} alone", game.now, number, map));
        if (here < loaded) return;
        for (const Told& each : all) {
            if (each.scene != map || each.same < moment) continue;
            const Creature* seen = FindCreature(each.handle);
            const auto check = [&](const char* what, auto shown, auto told) {
                if (shown != told && wrong.emplace(each.handle, what).second)
                    faults.push_back(fmt::format("{:.0f}: player {} sees {} #{}: {} is {}, not {}", game.now, number,
                                                 seen ? seen->entityName() : "nobody", each.handle, what, shown, told));
                if (shown == told) wrong.erase({each.handle, what});
            };
            check("presence", seen != nullptr, true);
            if (!seen) continue;
            const float off = seen->Distance2D(Vec3{each.x, 0, each.z});
            if (each.stands >= moment) check("distance from his place", off < near ? 0 : off, 0.0f);
            check("health", int(seen->GetAttrULong(creature_def::P_HP)), each.hp);
            check("level", seen->GetAttrInt(actor_def::P_LEVEL), each.level);
            int& seconds = looked[each.handle];
            seconds = each.isHero && each.same > 0 && seen->IsVisible() ? seconds + 1 : 0;
            if (seconds < loaded) continue;
            check("on a mount", seen->actor()->hasActiveMountActor(), each.mount != 0);
            check("in a wreath", seen->actor()->GetAttachmentID("HP_HAT") > 0, each.level > 1);
        }
    }

    void Play() {
        game.Play(Hand::Touch("Login/Panel/Field"));
        game.Play(Hand::Type(fmt::format("Traveller{}", number + 1)));
        game.Play(sample::Evening::Login());
        while (game.now < Wish("TOGETHER_SECONDS", 90) && game.errors.empty()) mind.Live(1);
        EXPECT_THAT(faults, testing::IsEmpty()) << mind.deeds;
        EXPECT_THAT(game.errors, testing::IsEmpty()) << mind.deeds;
    }
};

// Somebody else in the first one's valley.
TEST(Together, DISABLED_Plays) {
    Player(Wish("VALLEY_PLAYER", 1), getenv("VALLEY_MEETING")).Play();
}

TEST(Together, EachSeesTheOthersWhereTheyStand) {
    if (ValleyGame::wasPlayed) GTEST_SKIP() << "one process, one game";
    const ScratchFolder meeting;
    Player first(0, meeting.path());
    setenv("VALLEY_SERVER", std::to_string(first.game.valley->port()).c_str(), true);
    setenv("VALLEY_MEETING", meeting.path().c_str(), true);
    std::vector<pid_t> others;
    for (int number = 1; number < players; ++number) {
        setenv("VALLEY_PLAYER", std::to_string(number).c_str(), true);
        others.push_back(fork());
        if (others.back() != 0) continue;
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        execl("/proc/self/exe", "together", "--gtest_filter=Together.DISABLED_Plays", "--gtest_also_run_disabled_tests",
              nullptr);
        _exit(127);
    }
    first.Play();
    first.time.Leave(0);
    for (pid_t other : others) {
        int answer = -1;
        waitpid(other, &answer, 0);
        EXPECT_EQ(answer, 0) << "he tells above";
    }
}

}  // namespace
}  // namespace client
