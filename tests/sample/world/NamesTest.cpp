// Players who log in under the same name.
#include <gmock/gmock.h>

#include "tests/sample/world/OtherPlayer.h"
#include "tests/sample/world/ValleyPlayer.h"

namespace client {
namespace {

constexpr const char* people = R"([
    {"kind": "Hero", "scene": 2, "hp": 300, "speed": 3, "blow": 1, "round": [[50, 50]], "skills": [101]},
    {"name": "Slime", "kind": "Monster", "id": 1, "scene": 2, "hp": 90, "speed": 1, "blow": 1, "skills": [201],
     "round": [[50, 51.5]]}])";

// Other players see a single hero, who continues from the position of the first login.
TEST(Names, LoginTakesOverTheHeroOfTheSameName) {
    ValleyPlayer player(people);
    OtherPlayer phone(player.valley.port());
    phone.Enter("Ronja");
    const auto [old] = player.Hear<int64_t>(0, 4);
    phone.Say(1, 1, 5000, 5000, 0, 5000, 5600, 0);
    player.HearAbout<int64_t>(old, 0, 9);
    player.Pass(3);
    OtherPlayer tablet(player.valley.port());
    tablet.Enter("Ronja");
    EXPECT_EQ(player.HearAbout<int64_t>(old, 0, 5), std::tuple(old)) << "the old hero leaves";
    const auto [again, name, kind, person, x, z] = player.Hear<int64_t, std::string, int, int64_t, int, int>(0, 4);
    EXPECT_EQ(name, "Ronja");
    EXPECT_NEAR(z, 5600, 50);
    EXPECT_TRUE(WaitUntil([&] { return phone.isSentAway(); }));
    EXPECT_FALSE(tablet.isSentAway());
    player.Pass(1);
    EXPECT_TRUE(player.valley.IsHere("Ronja"));
}

TEST(Names, OnlyOneOfManySimultaneousLoginsStays) {
    ValleyPlayer player(people);
    std::list<OtherPlayer> all;
    for (int i = 0; i < 8; ++i) all.emplace_back(player.valley.port());
    std::vector<std::thread> hands;
    for (OtherPlayer& each : all) hands.emplace_back([&each] { each.Enter("Ronja"); });
    for (std::thread& hand : hands) hand.join();
    const auto stay = [&] { return std::ranges::count_if(all, [](OtherPlayer& each) { return !each.isSentAway(); }); };
    EXPECT_TRUE(WaitUntil([&] { return stay() == 1 && player.valley.IsHere("Ronja"); }));
    player.Pass(1);
    EXPECT_EQ(stay(), 1);
}

TEST(Names, LoginNeedsVisibleCharacters) {
    ValleyPlayer player(people);
    const auto isWelcome = [&](const std::string& name) {
        player.LogIn(name);
        return player.CountOf({200, 2}) == 1;
    };
    for (const char* name :
         {" ", "\u00A0", "\u2003", "\u3000", "\u200B\uFEFF", "\u3164", "\u2800", "\u202E\u2063\uFE0F"})
        EXPECT_FALSE(isWelcome(name)) << testing::PrintToString(name);
    EXPECT_TRUE(isWelcome("\u3000Ronja"));
    EXPECT_FALSE(isWelcome(std::string(33, 'R'))) << "the login window accepts 16 letters";
}

// Nothing tells the server that a connection is dead, but unsent messages pile up.
TEST(Names, UnresponsiveClientIsDisconnected) {
    ValleyPlayer player(people);
    OtherPlayer silent(player.valley.port());
    silent.Enter("Ronja");
    ASSERT_TRUE(WaitUntil([&] { return player.valley.IsHere("Ronja"); }));
    const std::string speech(590, 'o');
    for (int words = 0; words < 60'000 && player.valley.IsHere("Ronja"); ++words) {
        player.Say(9, 1, uint8_t(1), uint8_t(0), uint8_t(0), speech);
        if (words % 20 != 0) continue;
        player.CountOf({0, 0});
        player.valley.Advance(10);  // Whoever speaks faster isn't heard.
    }
    EXPECT_FALSE(player.valley.IsHere("Ronja"));
}

}  // namespace
}  // namespace client
