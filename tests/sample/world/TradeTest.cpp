#include <gmock/gmock.h>

#include "tests/sample/world/ValleyPlayer.h"

namespace client {
namespace {

constexpr uint8_t valley = 200, buy = 14, owns = 13, bought = 15;
enum Answer : uint8_t { accepted = 0, tooPoor = 1, notHere = 2 };

constexpr const char* market = R"([
    {"kind": "Hero", "scene": 2, "hp": 30, "speed": 3, "blow": 12, "round": [[50, 50]], "skills": [101]},
    {"name": "Smith", "kind": "Npc", "scene": 2, "round": [[50, 51]], "sells": [{"id": 3001, "price": 150}]},
    {"name": "Baker", "kind": "Npc", "scene": 2, "round": [[90, 90]], "sells": [{"id": 3002, "price": 1}]}])";

TEST(Trade, TheServerAloneDecidesWhatSomebodyGets) {
    ValleyPlayer player(market);
    auto buying = [&](int thing) {
        player.Say(valley, buy, thing);
        return std::get<1>(player.Hear<int, uint8_t>(valley, bought));
    };
    EXPECT_EQ(buying(3002), notHere) << "the baker is far away";
    EXPECT_EQ(buying(0), notHere) << "nobody sells coins";
    player.Say(valley, buy, 3001);
    EXPECT_EQ((player.Hear<int, int>(valley, owns)), std::tuple(0, 50));
    EXPECT_EQ((player.Hear<int, int>(valley, owns)), std::tuple(3001, 1));
    EXPECT_EQ(std::get<1>(player.Hear<int, uint8_t>(valley, bought)), accepted);
    EXPECT_EQ(buying(3001), tooPoor);
}

}  // namespace
}  // namespace client
