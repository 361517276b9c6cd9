// How heroes move, as the server decides it.
#include <gmock/gmock.h>

#include "client/common/UnixHelper.h"
#include "tests/sample/world/OtherPlayer.h"
#include "tests/sample/world/ValleyPlayer.h"

namespace client {
namespace {

constexpr const char* meadow = R"([
    {"kind": "Hero", "scene": 2, "hp": 30, "speed": 6, "blow": 12, "round": [[50, 50]]},
    {"name": "Slime", "kind": "Monster", "id": 1, "scene": 2, "hp": 12, "speed": 1, "round": [[50, 51.5]]}])";

void Walk(ValleyPlayer& player, Vec2 from, Vec2 to) {
    player.Say(1, 1, int(from.x * 100), int(from.y * 100), 0, int(to.x * 100), int(to.y * 100), 0);
}

TEST(Travel, ServerRefusesPositionsThatAreTooFarAhead) {
    ValleyPlayer player(meadow);
    Walk(player, {50, 50}, {50, 20});
    player.Pass(1);  // After this second, the server has the hero six metres further on.
    Walk(player, {50, 49}, {20, 49});
    Walk(player, {20, 49}, {10, 49});
    auto [unused, x, z, height, who] = player.Hear<int, int, int, int, int64_t>(0, 1);
    EXPECT_EQ(who, player.hero);
    EXPECT_GT(x, 4500) << "only the second position is refused";
    EXPECT_NEAR(z, 4900, 1);
}

// Each report may be a little ahead of the server's position, but not further than the one before. A new login doesn't
// change that.
TEST(Travel, ManyReportsAtOnceCarryNobodyAway) {
    ValleyPlayer player(meadow);
    for (int login = 0; login < 20; ++login) {
        for (float x = player.HeroOnServer().place.x, end = x + 60 * 2.4f; x < end; x += 2.4f)
            Walk(player, {x, 50}, {x, 50});
        player.Settle();
        player.ComeBack("Tester");
    }
    EXPECT_LT(player.HeroOnServer().place.x, 50 + 2.5f);
}

// A player who steers the hero through a gate still does so while the next map appears.
TEST(Travel, LateReportsFromThePreviousMapAreIgnored) {
    ValleyPlayer player(R"([
        {"kind": "Hero", "scene": 2, "hp": 30, "speed": 6, "round": [[42, 40]]},
        {"name": "Slime", "kind": "Monster", "id": 1, "scene": 2, "hp": 9, "round": [[50, 50]]}])");
    Walk(player, {42, 40}, {42, 10});
    player.Say(200, 9, 2);
    player.Hear<int>(200, 3);
    player.Pass(4);
    player.Say(200, 4);
    player.Settle();
    const Vec2 entry = player.HeroOnServer().place;
    player.CountOf({0, 0});
    player.Pass(4);  // The connection stalls.
    Walk(player, {42, 39}, {42, 10});
    EXPECT_EQ(player.CountOf({0, 1}), 0);
    EXPECT_EQ(player.HeroOnServer().place, entry);
}

TEST(Travel, CompanionRunsFasterThanItsSpeedToCatchUp) {
    ValleyPlayer player(R"([
        {"kind": "Hero", "scene": 2, "hp": 30, "speed": 5, "round": [[50, 50]]},
        {"name": "Fox", "kind": "Pet", "hp": 30, "skills": [211]},
        {"name": "Slime", "kind": "Monster", "id": 1, "scene": 2, "hp": 12, "round": [[90, 90]]}])");
    const std::vector<sample::Being> all = player.valley.Everybody();
    const sample::Being fox = *std::ranges::find(all, player.hero, &sample::Being::master);
    const int x = int(fox.place.x * 100), z = int(fox.place.y * 100);
    for (int way = 0; way < 2000; way += 80) {
        player.Pass(0.1f);
        player.Say(1, 4, fox.handle, x + way, z, 0, x + way + 80, z, 0);
    }
    EXPECT_EQ(player.CountOf({0, 1}), 0);
}

// The client's clock is a little faster than the server's, and the network delays each report by another time.
TEST(Travel, HeroWalksForMinutesOnAnUnsteadyConnection) {
    ValleyPlayer player(meadow);
    Random chance(1);
    float now = 0;
    for (int second = 0; second < 600; ++second) {
        const float arrives = float(second) + chance.Range(0.0f, 0.3f), x = 50 + 1.03f * 6 * float(second);
        player.Pass(arrives - std::exchange(now, arrives));
        Walk(player, {x, 50}, {x + 60, 50});
    }
    EXPECT_EQ(player.CountOf({0, 1}), 0);
}

// The messages of a stalled connection arrive all at once.
TEST(Travel, HeroIsNotPutBackAfterAStalledConnection) {
    ValleyPlayer player(meadow);
    for (float x : {50.0f, 40.0f}) {
        Walk(player, {x, 50}, {x, 20});
        player.Pass(2.5f);
        player.CountOf({0, 1});
        Walk(player, {x, 47}, {20, 47});         // The hero turns after half a second.
        Walk(player, {x - 6, 47}, {x - 6, 60});  // The hero turns again a second later.
        Walk(player, {x - 6, 50}, {20, 50});
        Walk(player, {x - 10, 50}, {x - 10, 50});
        EXPECT_EQ(player.CountOf({0, 1}), 0);
    }
    Walk(player, {10, 50}, {10, 40});
    EXPECT_EQ(player.CountOf({0, 1}), 1) << "no hero is that fast";
}

// Everybody waits while another server has locked the heroes' files. The clients' heroes walk on.
TEST(Travel, HeroIsNotPutBackAfterAPauseOfTheServer) {
    ScratchFolder folder;
    sample::GameWorld valley(ValleyPlayer::Content(folder.path(), meadow));
    valley.Keep(folder.path());
    OtherPlayer ronja(valley.port()), birk(valley.port());
    ronja.Enter("Ronja");
    EXPECT_TRUE(WaitUntil([&] { return valley.IsHere("Ronja"); }));
    ronja.Walks({50, 50}, {70, 50});
    {
        const sample::FileLock pause(folder / "heroes");
        birk.Enter("Birk");  // The server reads his file.
        std::this_thread::sleep_for(std::chrono::milliseconds(2100));
        ronja.Walks({62, 50}, {62, 50});
    }
    const auto hasArrived = [](const sample::Being& each) { return each.nature.name == "Ronja" && each.place.x == 62; };
    EXPECT_TRUE(WaitUntil([&] { return std::ranges::any_of(valley.Everybody(), hasArrived); }));
}

// The hero turns four and six seconds after the last message that arrived in time. The server gets the messages about
// both turns only when the stall ends.
TEST(Travel, HeroMayTurnTwiceWhileTheConnectionStallsOnALongWay) {
    ValleyPlayer player(meadow);
    Walk(player, {50, 50}, {50, 10});
    player.Pass(6);
    player.CountOf({0, 1});
    Walk(player, {50, 26}, {70, 26});
    Walk(player, {62, 26}, {62, 10});
    EXPECT_EQ(player.CountOf({0, 1}), 0);
    Walk(player, {72, 26}, {72, 10});
    EXPECT_EQ(player.CountOf({0, 1}), 1) << "no hero is that fast";
}

// Clients report a walk every second. Where the reports end, the connection has broken.
TEST(Travel, HeroStopsWhenHisClientIsSilent) {
    ValleyPlayer player(meadow);
    const int64_t runner = player.hero;
    Walk(player, {50, 50}, {50, 10});
    player.Settle();
    player.Join("Friend");
    const auto [who, x, z, goalX, goalZ] = player.HearAbout<int64_t, int, int, int, int>(runner, 0, 9);
    EXPECT_GT(goalZ, 3000) << "other clients only learn the next metres of his way";
    player.Pass(9);
    const auto all = player.valley.Everybody();
    const Vec2 place = std::ranges::find(all, runner, &sample::Being::handle)->place;
    EXPECT_NEAR(place.y, 32, 1);
}

TEST(Travel, HeroRunsOnAfterAStallOfNineSeconds) {
    ValleyPlayer player(meadow);
    Walk(player, {50, 50}, {110, 50});
    player.Pass(9);
    player.CountOf({0, 1});
    for (float second = 1; second < 9; ++second) Walk(player, {50 + 6 * second, 50}, {110, 50});
    Walk(player, {104, 50}, {104, 50});
    EXPECT_EQ(player.CountOf({0, 1}), 0);
}

// The client learns late that the hero is slower now, and has reported a second of the ride meanwhile.
TEST(Travel, HeroIsNotPutBackWhenHeDismounts) {
    ValleyPlayer player(meadow);
    constexpr uint8_t rideOrWalk = 17;
    player.Say(200, rideOrWalk);
    Walk(player, {50, 50}, {50, 10});
    player.Pass(1);
    player.Say(200, rideOrWalk);
    player.Pass(0.6f);
    player.CountOf({0, 1});
    Walk(player, {50, 50 - 1.6f * 10.8f}, {50, 10});
    EXPECT_EQ(player.CountOf({0, 1}), 0);
}

TEST(Travel, CorrectedPositionCountsForEverybody) {
    ValleyPlayer player(meadow);
    player.Join("Friend");
    Walk(player, {50, 50}, {50, 20});
    player.Pass(1);
    Walk(player, {20, 44}, {10, 44});  // This way begins too far from the hero.
    const auto [who, x, z] = player.HearAbout<int64_t, int, int>(player.hero, 0, 8);
    player.Pass(1);
    for (const sample::Being& each : player.valley.Everybody())
        if (each.handle == player.hero) EXPECT_LT(Distance(each.place, Vec2(float(x), float(z)) * 0.01f), 0.01f);
}

TEST(Travel, StunnedHeroStopsAtTheSamePlaceForOthers) {
    ValleyPlayer player(R"([
        {"kind": "Hero", "scene": 2, "hp": 3000, "speed": 1, "blow": 1, "round": [[50, 50]], "skills": [101]},
        {"name": "Giant", "kind": "Monster", "id": 3, "scene": 2, "hp": 9000, "speed": 1, "blow": 3, "skills": [203],
         "round": [[50, 51.5]]}])");
    player.Cast(101, player.monster);
    Walk(player, {50, 50}, {50, 20});
    const auto [who, x, z] = player.HearAbout<int64_t, int, int>(player.hero, 0, 8);
    EXPECT_NEAR(z, 4850, 100);
}

TEST(Travel, VillagersStopBeforeAHeroInTheirWay) {
    ValleyPlayer player(R"([
        {"kind": "Hero", "hp": 30, "round": [[60, 60]]},
        {"name": "Mara", "speed": 2, "round": [[60, 64], [60, 56]]}])");
    const auto ways = player.HearWithin<int64_t, int, int, int, int>(30, 0, 9);
    EXPECT_GT(ways.size(), 3) << "the villager goes elsewhere instead";
    for (const auto& [who, x, z, goalX, goalZ] : ways) {
        EXPECT_GT(z, 6100);
        EXPECT_TRUE(goalZ > 6100 || z > 6200) << "from afar she may still set out towards the hero";
    }
}

TEST(Travel, DeadHeroIsNotCarriedAwayByTheTrain) {
    ValleyPlayer player(R"([
        {"kind": "Hero", "scene": 2, "hp": 5, "speed": 3, "blow": 1, "round": [[50, 50]], "skills": [101]},
        {"name": "Slime", "kind": "Monster", "id": 1, "scene": 2, "hp": 90, "speed": 1, "blow": 30, "skills": [201],
         "round": [[50, 51.5]]}])");
    player.Say(0, 27, 3);  // There is no station here.
    auto [one, action, x, z] = player.Hear<int64_t, int, int, int>(0, 27);
    EXPECT_EQ(one, player.hero);
    EXPECT_EQ(x, 5000);
    player.Cast(101, player.monster);
    auto [hunter, state, prey] = player.Hear<int64_t, uint8_t, int64_t>(26, 92);
    EXPECT_EQ(hunter, player.monster);
    EXPECT_EQ(prey, player.hero);
    player.Hear<int64_t>(0, 35);
    player.Say(0, 27, 3);
    auto [unused, deadX, deadZ, height, who] = player.Hear<int, int, int, int, int64_t>(0, 1);
    EXPECT_EQ(who, player.hero);
    EXPECT_EQ(deadX, 5000);
}

// A boar stands at the station.
struct Platform : ValleyPlayer {
    Platform()
        : ValleyPlayer(R"([
        {"kind": "Hero", "scene": 2, "hp": 500, "speed": 3, "blow": 1, "round": [[94, 71]], "skills": [101]},
        {"name": "Boar", "kind": "Monster", "id": 1, "scene": 2, "hp": 90, "speed": 3, "blow": 30, "skills": [202],
         "round": [[94, 72]]}])") {}
    void TakeTheTrain() { Say(0, 27, 3); }
    bool IsHitWithin(float seconds) {
        return std::ranges::any_of(HearWithin<int64_t, int64_t>(seconds, 5, 7),
                                   [&](const auto& blow) { return std::get<1>(blow) == hero; });
    }
};

TEST(Travel, MonstersCannotHitAHeroOnTheTrain) {
    Platform player;
    player.Cast(101, player.monster);  // The attack lands during the ride.
    player.TakeTheTrain();
    EXPECT_FALSE(player.IsHitWithin(10));
    Walk(player, {91, 70}, {91, 69});
    player.Cast(101, player.monster);
    EXPECT_TRUE(player.IsHitWithin(10)) << "the hero has got off";
}

TEST(Travel, HeroCanBoardTheTrainAfterAStalledConnection) {
    Platform player;
    const auto isRefusedFrom = [&](Vec2 from) {
        Walk(player, from, {94, 71});
        player.TakeTheTrain();
        return player.CountOf({0, 27}) == 1;
    };
    EXPECT_FALSE(isRefusedFrom({94, 71}));
    player.Pass(3);
    EXPECT_FALSE(isRefusedFrom({86, 70})) << "the hero's walk to the station arrives late";
    player.Pass(3);
    Walk(player, {86, 70}, {80, 70});
    player.Pass(3);
    EXPECT_TRUE(isRefusedFrom({80, 70})) << "the station is too far away";
}

TEST(Travel, MonsterHealsAndFightsOthersWhileItsEnemyIsOnTheTrain) {
    Platform player;
    player.Cast(101, player.monster);  // The attack lands during the ride.
    player.TakeTheTrain();
    player.Hear<int64_t, int64_t>(5, 7);
    constexpr uint8_t maxHp = 13;  // Attribute 13, the maximum health, is sent before the current health.
    EXPECT_THAT((player.HearWithin<int64_t, uint8_t, uint8_t>(3, 0, 6)),
                testing::Contains(std::tuple(player.monster, uint8_t(4), maxHp)));
    player.Join("Friend");
    player.Cast(101, player.monster);
    EXPECT_TRUE(player.IsHitWithin(10));
}

TEST(Travel, MountStaysOutsideTheTrain) {
    Platform player;
    const auto carrier = [&] {  // Returns the creature or train that carries the hero.
        return std::get<7>(player.Hear<int64_t, uint8_t, uint8_t, int, uint8_t, int, uint8_t, int>(0, 6));
    };
    player.Say(200, 17);
    EXPECT_NE(carrier(), 0);
    player.TakeTheTrain();
    EXPECT_EQ(carrier(), 0);
}

TEST(Travel, HeroRegeneratesHealthAfterAFight) {
    Platform player;
    player.Cast(101, player.monster);
    EXPECT_TRUE(player.IsHitWithin(10));
    player.TakeTheTrain();         // On the train, nothing can hit the hero any more.
    constexpr uint8_t maxHp = 13;  // Attribute 13, the maximum health, is sent before the current health.
    const auto changes = [&](float seconds) {
        const auto all = player.HearWithin<int64_t, uint8_t, uint8_t>(seconds, 0, 6);
        return std::ranges::count(all, std::tuple(player.hero, uint8_t(4), maxHp));
    };
    EXPECT_GE(changes(10), 2);
    changes(1250);  // Long enough to regain all health: the hero regains two points every five seconds.
    EXPECT_EQ(changes(10), 0) << "the health is full again";
}

TEST(Travel, DropsStayBehindOnAMapChange) {
    ValleyPlayer player(R"([
        {"kind": "Hero", "scene": 2, "hp": 30, "speed": 6, "blow": 12, "round": [[42, 40]], "skills": [101]},
        {"name": "Slime", "kind": "Monster", "id": 1, "scene": 2, "hp": 9, "speed": 1, "blow": 3, "skills": [201],
         "round": [[42, 41]], "loot": [{"id": 2001}]}])");
    player.Cast(101, player.monster);
    auto [drop] = player.Hear<int64_t>(15, 2);
    player.Say(200, 9, 2);  // The hero goes through the gate to the other map.
    auto [gone] = player.Hear<int64_t>(15, 3);
    EXPECT_EQ(gone, drop);
}

TEST(Travel, EachMapHasItsOwnHedges) {
    ValleyPlayer player(R"([
        {"kind": "Hero", "scene": 2, "hp": 30, "speed": 6, "blow": 12, "round": [[42, 40]]},
        {"name": "Slime", "kind": "Monster", "id": 1, "scene": 2, "hp": 9, "speed": 1, "round": [[50, 50]]}])");
    player.Say(20, 10);
    auto [count, hedge] = player.Hear<uint8_t, int>(20, 10);
    EXPECT_EQ(count, 1);
    for (bool stands : {false, true}) {
        player.Pass(60.5f);
        auto [changed, grows] = player.Hear<int, uint8_t>(20, 11);
        EXPECT_EQ(changed, hedge);
        EXPECT_EQ(grows, stands);
    }
    player.Say(200, 9, 2);  // The hero goes through the gate to the other map.
    player.Hear<int>(200, 3);
    player.Say(20, 10);
    EXPECT_EQ(player.Hear<uint8_t>(20, 10), std::tuple(0)) << "the village has none";
    player.Say(200, 4);
    EXPECT_EQ(player.Hear<uint8_t>(20, 10), std::tuple(0)) << "a client that still has the map doesn't ask";
}

TEST(Travel, ReconnectedHeroStaysOnHisMap) {
    ValleyPlayer player(R"([
        {"kind": "Hero", "scene": 2, "hp": 30, "speed": 6, "blow": 12, "round": [[42, 40]]},
        {"name": "Slime", "kind": "Monster", "id": 1, "scene": 2, "hp": 9, "speed": 1, "round": [[50, 50]]}])");
    player.Say(200, 9, 2);  // The hero goes through the gate to the other map.
    player.Say(200, 4);
    player.Hear<int64_t>(0, 3);
    player.ComeBack("Tester");
    player.Say(20, 10);
    EXPECT_EQ(player.Hear<uint8_t>(20, 10), std::tuple(0)) << "the village has no hedges";
}

// Otherwise, players would break their connection to win a fight.
TEST(Travel, NewLoginHealsNobody) {
    ValleyPlayer player(R"([
        {"kind": "Hero", "scene": 2, "hp": 300, "speed": 3, "blow": 1, "round": [[50, 50]], "skills": [101]},
        {"name": "Slime", "kind": "Monster", "id": 1, "scene": 2, "hp": 90, "speed": 1, "blow": 100, "skills": [201],
         "round": [[50, 51.5]]}])");
    const auto hero = [&] {
        const auto all = player.valley.Everybody();
        return *std::ranges::find(all, player.hero, &sample::Being::handle);
    };
    player.Cast(101, player.monster);
    player.Hear<int64_t, int64_t>(5, 7);
    ASSERT_TRUE(WaitUntil([&] { return hero().hp < 300; }, [&] { player.Pass(0.1f); }));
    const int64_t hurt = hero().hp;
    player.ComeBack("Tester");
    EXPECT_EQ(hero().hp, hurt);
    player.Leave("Tester");
    player.valley.Advance(50);
    player.Join("Tester");
    EXPECT_EQ(hero().hp, std::min<int64_t>(hurt + 20, 300)) << "he recovers while he is away";

    const Vec2 entry = hero().place;
    Walk(player, entry, entry + Vec2{0, 1});
    player.Cast(101, player.monster);
    ASSERT_TRUE(WaitUntil([&] { return !hero().isAlive(); }, [&] { player.Pass(0.1f); }));
    player.ComeBack("Tester");
    EXPECT_EQ(hero().hp, 300);
    EXPECT_LT(Distance(hero().place, entry), 0.1f) << "a dead hero is back where he would have revived";
}

TEST(Travel, WoundsDoNotDependOnTheChosenHero) {
    ValleyPlayer player(R"([
        {"kind": "Hero", "scene": 2, "hp": 200, "round": [[50, 50]]},
        {"kind": "Hero", "scene": 2, "hp": 300, "round": [[50, 50]]},
        {"name": "Slime", "kind": "Monster", "id": 1, "scene": 2, "round": [[90, 90]]}])");
    player.Leave("Tester");
    player.Join("Tester", 1);
    const auto all = player.valley.Everybody();
    EXPECT_EQ(std::ranges::find(all, player.hero, &sample::Being::handle)->hp, 300);
}

TEST(Travel, ServerTellsTheTime) {
    ValleyPlayer player(meadow);
    player.Say(26, 5);
    auto [now] = player.Hear<uint32_t>(26, 8);
    EXPECT_NEAR(now, Helpers::UnixHelper::UnixShortTimestamp(), 5);
}

}  // namespace
}  // namespace client
