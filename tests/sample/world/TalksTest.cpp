#include <gmock/gmock.h>

#include "tests/sample/world/OtherPlayer.h"
#include "tests/sample/world/ValleyPlayer.h"

namespace client {
namespace {

// Names appear in news for everybody and in what villagers say, where markup of a player would look like the game's
// own. Clients split names at backslashes.
TEST(Talks, MarkupInPlayerNamesIsEscaped) {
    ValleyPlayer player(R"([
        {"kind": "Hero", "scene": 2, "hp": 30, "speed": 3, "blow": 12, "round": [[50, 50]], "skills": [101]},
        {"name": "Slime", "kind": "Monster", "id": 1, "scene": 2, "hp": 30, "speed": 1, "blow": 8, "skills": [201],
         "round": [[90, 90]]}])");
    player.Join("<size=600>\\X");
    constexpr uint8_t toNeighbours = 6;
    player.Say(9, 1, toNeighbours, uint8_t(0), uint8_t(0), std::string("hello"));
    const auto [level, channel, isBroadcast, speaker, server, name] =
        player.Hear<uint16_t, uint8_t, uint8_t, int64_t, int, std::string>(9, 1);
    EXPECT_EQ(name, "＜size=600＞＼X");
}

struct Village : ValleyPlayer {
    Village()
        : ValleyPlayer(R"([
        {"kind": "Hero", "hp": 900, "speed": 3, "blow": 999, "round": [[60, 60]], "skills": [101]},
        {"name": "Elder", "round": [[60, 62]], "says": ["Good day"], "thanks": ["Well done, {name}"]},
        {"name": "Hermit", "round": [[60, 70]], "says": ["Go away"]},
        {"name": "Giant", "kind": "Monster", "id": 1, "boss": true, "hp": 700, "round": [[61, 60]]}])") {}
    std::vector<std::string> Answers(int64_t whom, int times = 1) {
        constexpr uint8_t ask = 26;
        for (int i = 0; i < times; ++i) Say(200, ask, whom);
        std::vector<std::string> words;
        for (auto& line : HearWithin<uint16_t, uint8_t, uint8_t, int64_t, int, std::string, uint16_t, uint8_t, int,
                                     int64_t, uint8_t, uint8_t, std::string, std::string>(2, 9, 1))
            words.push_back(std::get<13>(line));
        return words;
    }
};

TEST(Talks, VillagersAnswerOnlyHeroesNearby) {
    Village village;
    const int64_t elder = village.monster, hermit = elder + 1, giant = elder + 2;
    EXPECT_THAT(village.Answers(elder, 10), testing::ElementsAre("Good day"));
    EXPECT_THAT(village.Answers(hermit), testing::IsEmpty()) << "the hermit is far away";
    village.Cast(101, giant);
    village.HearAbout<int64_t>(giant, 0, 35);
    EXPECT_THAT(village.Answers(elder), testing::ElementsAre("Well done, Tester"));
}

TEST(Talks, PrivateMessageIsKeptAmongManyOfAStranger) {
    ValleyPlayer player(R"([{"kind": "Hero", "hp": 30, "round": [[59, 37]]},
                            {"name": "Slime", "kind": "Monster", "id": 1, "round": [[80, 80]]}])");
    const auto write = [&](int64_t whom, const std::string& text, int times = 1) {
        for (int i = 0; i < times; ++i) {
            player.Say(9, 3, whom, std::string(), uint8_t(0), text);
            player.Pass(0.5f);  // Whoever writes faster isn't heard.
        }
    };
    player.Join("Friend");
    int64_t person = 0;
    for (const sample::Being& each : player.valley.Everybody())
        if (each.nature.name == "Friend") person = each.person();
    player.Leave("Friend");
    constexpr int64_t nobody = 7;
    player.Join("Stranger");
    write(nobody, "Where are you?", 120);
    player.Leave("Stranger");
    player.Join("Writer");
    write(person, "Welcome back");
    player.Join("Stranger");
    write(nobody, "Where are you?", 120);
    player.Join("Friend");
    EXPECT_EQ(player.CountOf({9, 3}), 1);
}

// A flood would throw out players with slow connections, and keep the server busy with saving.
TEST(Talks, FloodOfMessagesIsIgnored) {
    const std::function<void(ValleyPlayer&)> speaks = [](ValleyPlayer& player) {
        player.Say(9, 1, uint8_t(1), uint8_t(0), uint8_t(0), std::string("Hello!"));
    };
    const std::function<void(ValleyPlayer&)> buys = [](ValleyPlayer& player) { player.Say(200, 14, 3001); };
    const std::function<void(ValleyPlayer&)> rides = [](ValleyPlayer& player) { player.Say(200, 17); };
    for (const auto& [acts, answer, most] : {std::tuple(speaks, ValleyPlayer::Kind(9, 1), 21),
                                             {buys, ValleyPlayer::Kind(200, 15), 101},
                                             {rides, ValleyPlayer::Kind(0, 6), 2501}}) {
        ValleyPlayer player(R"([{"kind": "Hero", "hp": 30, "round": [[59, 37]]},
                                {"name": "Slime", "kind": "Monster", "id": 1, "round": [[80, 80]]}])");
        const auto heard = [&, acts = acts, answer = answer](int times) {
            for (int i = 0; i < times; ++i) acts(player);
            return player.CountOf(answer);
        };
        EXPECT_EQ(heard(10), 10);
        EXPECT_LE(heard(5000), most);
        player.ComeBack("Tester");
        EXPECT_LE(heard(5000), most / 10) << "a new login changes nothing";
        player.Pass(6);
        EXPECT_EQ(heard(10), 10);
    }
}

// The commands of tests would let everybody kill all heroes.
TEST(Talks, PlayersOfARealServerHaveNoCommands) {
    ScratchFolder folder;
    sample::GameWorld valley(
        ValleyPlayer::Content(folder.path(), R"([{"kind": "Hero", "hp": 30, "round": [[59, 37]]}])"));
    OtherPlayer ronja(valley.port());
    ronja.Enter("Ronja");
    ronja.Say(9, 1, uint8_t(6), uint8_t(0), uint8_t(0), std::string("@fall"));
    ronja.Say(200, 17);
    EXPECT_TRUE(WaitUntil([&] {
        const std::vector<sample::Being> all = valley.Everybody();
        return !all.empty() && all.back().mount != 0;
    })) << "a dead hero can't mount";
}

// The server sends missed public messages as new ones, because a client accepts offline messages only once for each
// channel.
TEST(Talks, MissedMessagesAreSentOnceAfterAReturn) {
    ValleyPlayer player(R"([{"kind": "Hero", "hp": 30, "round": [[59, 37]]},
                            {"name": "Slime", "kind": "Monster", "id": 1, "round": [[80, 80]]}])");
    constexpr uint8_t toWorld = 1;
    const auto speak = [&] { player.Say(9, 1, toWorld, uint8_t(0), uint8_t(0), std::string("Is anybody there?")); };
    speak();
    player.Hear<>(9, 1);
    player.Say(200, 9, 1);  // The hero goes through the gate to the other map.
    player.Hear<>(200, 3);
    speak();
    player.Say(200, 4);
    EXPECT_EQ(player.CountOf({9, 1}), 1) << "only the message that the player missed";
    player.ComeBack("Tester");
    EXPECT_EQ(player.CountOf({9, 1}), 0) << "the player received it before";
    speak();
    player.Hear<>(9, 1);
    player.Join("Friend");
    EXPECT_EQ(player.CountOf({9, 1}), 3);
}

}  // namespace
}  // namespace client
