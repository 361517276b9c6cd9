#include <fcntl.h>
#include <gmock/gmock.h>
#include <unistd.h>

#include "tests/sample/world/ValleyPlayer.h"

namespace client {
namespace {

constexpr uint8_t valley = 200, buy = 14, owns = 13, answered = 15, sell = 22, use = 23;
enum Answer : uint8_t { accepted = 0, tooPoor = 1, notHere = 2, sold = 3, swallowed = 4, isWell = 5, notHis = 6 };
enum Usage : uint8_t { swallow = 1, wear = 2, takeOff = 3 };

constexpr const char* market = R"([
    {"kind": "Hero", "scene": 2, "hp": 30, "speed": 3, "blow": 12, "round": [[50, 50]], "skills": [101]},
    {"name": "Smith", "kind": "Npc", "scene": 2, "round": [[50, 51]], "sells": [{"id": 3001, "price": 150}]},
    {"name": "Baker", "kind": "Npc", "scene": 2, "round": [[90, 90]], "sells": [{"id": 3002, "price": 1}]}])";

TEST(Trade, ServerAloneDecidesWhatAHeroMayBuy) {
    ValleyPlayer player(market);
    auto buying = [&](int thing) {
        player.Say(valley, buy, thing);
        return std::get<1>(player.Hear<int, uint8_t>(valley, answered));
    };
    EXPECT_EQ(buying(3002), notHere) << "the baker is far away";
    EXPECT_EQ(buying(0), notHere) << "nobody sells coins";
    player.Say(valley, buy, 3001);
    EXPECT_EQ((player.Hear<int, int>(valley, owns)), std::tuple(0, 50));
    EXPECT_EQ((player.Hear<int, int>(valley, owns)), std::tuple(3001, 1));
    EXPECT_EQ(std::get<1>(player.Hear<int, uint8_t>(valley, answered)), accepted);
    EXPECT_EQ(buying(3001), tooPoor);
}

TEST(Trade, PurchaseWorksWithAFullDisk) {
    ValleyPlayer player(market);
    player.valley.Keep(player.folder.path());
    fs::remove_all(player.folder / "heroes");
    WriteAtomically(player.folder / "heroes", "");  // A file in the folder's place keeps the server from saving.
    const int errors = dup(STDERR_FILENO), log = open("/dev/full", O_WRONLY | O_CLOEXEC);
    dup2(log, STDERR_FILENO);  // The server can't log the error either.
    player.Say(valley, buy, 3001);
    EXPECT_EQ(std::get<1>(player.Hear<int, uint8_t>(valley, answered)), accepted);
    dup2(errors, STDERR_FILENO);
    close(errors);
    close(log);
    EXPECT_EQ(player.valley.BelongingsOf("Tester").things, (std::map<int, int64_t>{{0, 50}, {3001, 1}}));
    player.Join("Newcomer");
    EXPECT_TRUE(player.valley.IsHere("Newcomer"));
}

TEST(Trade, SellerOffersWaresOnceToAHeroWhoStops) {
    constexpr uint8_t wares = 16;
    ValleyPlayer player(R"([
        {"kind": "Hero", "scene": 2, "hp": 30, "speed": 3, "blow": 12, "round": [[50, 50]], "skills": [101]},
        {"name": "Smith", "scene": 2, "speed": 2, "round": [[50, 52], [50, 56]], "sells": [{"id": 3001, "price": 20}]}])");
    const auto walk = [&](int from, int to) { player.Say(1, 1, from * 100, 5000, 0, to * 100, 5000, 0); };
    walk(50, 47);
    EXPECT_THAT((player.HearWithin<>(1, valley, wares)), testing::IsEmpty()) << "no offer to a hero who only passes";
    walk(47, 50);
    player.Hear<>(valley, wares);
    player.Pass(60);  // Meanwhile the smith walks to and fro.
    player.Say(valley, buy, 3001);
    EXPECT_FALSE(player.HearsBefore({valley, wares}, {valley, answered}));
    EXPECT_EQ(std::get<1>(player.Hear<int, uint8_t>(valley, answered)), accepted) << "wherever the smith is just now";
}

TEST(Trade, HeroesCanOnlyUseWearAndSellTheirOwnItems) {
    constexpr int potion = 3001, shield = 3003, tusk = 2002;
    ValleyPlayer player(
        R"([
        {"kind": "Hero", "scene": 2, "hp": 30, "speed": 3, "blow": 12, "round": [[50, 50]], "skills": [101]},
        {"name": "Smith", "kind": "Npc", "scene": 2, "round": [[50, 51]],
         "sells": [{"id": 3001, "price": 20}, {"id": 3003, "price": 120}]}])",
        {{"things.json", R"([{"id": 3001, "heals": 50}, {"id": 3003, "worth": 60, "shield": 6, "hp": 40}])"}});
    auto wish = [&](uint8_t what, int thing) { player.Say(valley, what, thing); };
    auto answer = [&] { return std::get<1>(player.Hear<int, uint8_t>(valley, answered)); };
    auto owned = [&] { return player.Hear<int, int, int, uint8_t>(valley, owns); };
    const auto own = [&] { return player.valley.BelongingsOf("Tester"); };
    for (uint8_t what : {use, sell})
        for (int thing : {potion, tusk, 999}) {
            wish(what, thing);
            EXPECT_EQ(answer(), notHis) << thing;
        }

    wish(buy, potion);
    wish(buy, shield);
    EXPECT_EQ(answer(), accepted);
    EXPECT_EQ(std::get<0>(owned()), 0);
    EXPECT_EQ(owned(), std::tuple(shield, 1, 60, wear));
    EXPECT_EQ(answer(), accepted);
    wish(use, potion);
    EXPECT_EQ(answer(), isWell) << "a potion isn't wasted";

    wish(use, shield);
    // Others see the shield, and it raises the maximum health.
    EXPECT_EQ((player.Hear<int64_t, uint8_t>(0, 6)), std::tuple(player.hero, 2));
    EXPECT_EQ((player.Hear<int64_t, uint8_t, uint8_t, int>(0, 6)), std::tuple(player.hero, 4, 13, 70));
    EXPECT_EQ(own().worn, std::vector{shield});
    wish(use, potion);
    EXPECT_EQ(answer(), swallowed);
    EXPECT_FALSE(own().things.contains(potion));
    wish(use, potion);
    EXPECT_EQ(answer(), notHis) << "the potion is used up";

    wish(sell, shield);
    EXPECT_EQ(answer(), sold);
    EXPECT_EQ(own().things, (std::map<int, int64_t>{{0, 120}}));
    EXPECT_TRUE(own().worn.empty()) << "a sold thing is no longer worn";
}

}  // namespace
}  // namespace client
