// What players find again after their server has ended, or on another server of the same machine.
#include <gmock/gmock.h>

#include "engine/json/Records.h"
#include "engine/text/DateTime.h"
#include "tests/FullDisk.h"
#include "tests/ReadOnly.h"
#include "tests/sample/world/OtherPlayer.h"
#include "tests/sample/world/ValleyPlayer.h"

namespace client {
namespace {

using sample::GameWorld;
using Things = std::map<int, int64_t>;

constexpr uint8_t buy = 14, sell = 22;
constexpr int coins = 0, bread = 3002, sword = 3004;

// Two servers that keep the same heroes. The player uses the first one.
struct TwoMarkets : ValleyPlayer {
    GameWorld other{folder / "people.json", 0, GameWorld::Clock::Given};

    TwoMarkets()
        : ValleyPlayer(
              R"([
        {"kind": "Hero", "scene": 2, "hp": 30, "speed": 3, "blow": 12, "round": [[50, 50]], "skills": [101]},
        {"name": "Smith", "kind": "Npc", "scene": 2, "round": [[50, 51]],
         "sells": [{"id": 3002, "price": 5}, {"id": 3004, "price": 180}]}])",
              {{"things.json", R"([{"id": 3002, "worth": 2}, {"id": 3004, "worth": 90}])"}}) {
        valley.Keep(folder.path());
        other.Keep(folder.path());
    }
    // Returns the file of the hero, who must be the only one that was saved.
    fs::path FileOfHero() const {
        std::vector<fs::path> files = FilesBelow(folder / "heroes");
        std::erase_if(files, [](const fs::path& each) { return each.extension() != ".json"; });
        EXPECT_EQ(files.size(), 1);
        return files.at(0);
    }
    Things ThingsOf(const std::string& hero) { return valley.BelongingsOf(hero).things; }
    void Trade(uint8_t what, int thing) {
        Say(200, what, thing);
        Settle();
    }
    // A friend trades on the other server.
    void Trade(OtherPlayer& friendly, const std::string& hero, uint8_t what, int thing) {
        EXPECT_TRUE(WaitUntil([&] { return other.IsHere(hero); }));
        const Things before = other.BelongingsOf(hero).things;
        friendly.Say(200, what, thing);
        EXPECT_TRUE(WaitUntil([&] { return other.BelongingsOf(hero).things != before; }));
    }
};

TEST(Saving, HeroPlaysOnTwoServers) {
    TwoMarkets player;
    player.Join("Ronja");
    player.Trade(buy, bread);
    player.Leave("Ronja");
    OtherPlayer tablet(player.other.port());
    tablet.Enter("Ronja");
    player.Trade(tablet, "Ronja", buy, bread);
    player.Join("Ronja");
    EXPECT_EQ(player.ThingsOf("Ronja"), (Things{{coins, 190}, {bread, 2}}));
    // The hero is on both servers now. What one of them saves must not undo what has happened on the other.
    player.Trade(tablet, "Ronja", buy, sword);
    player.Trade(buy, bread);
    player.Trade(tablet, "Ronja", sell, bread);
    player.ComeBack("Ronja");
    EXPECT_EQ(player.ThingsOf("Ronja"), (Things{{coins, 7}, {bread, 2}, {sword, 1}}));
}

TEST(Saving, HeroOnTwoServersSpendsEachCoinOnce) {
    TwoMarkets player;
    player.Join("Ronja");
    OtherPlayer tablet(player.other.port());
    tablet.Enter("Ronja");
    player.Trade(tablet, "Ronja", buy, sword);
    const auto answer = [&](uint8_t what, int thing) {
        player.Say(200, what, thing);
        return std::get<1>(player.Hear<int, uint8_t>(200, 15));
    };
    constexpr uint8_t tooPoor = 1, sold = 3, notHis = 6;
    EXPECT_EQ(answer(buy, sword), tooPoor);
    EXPECT_EQ(answer(sell, sword), sold);
    tablet.Say(200, sell, sword);
    EXPECT_EQ(answer(sell, sword), notHis);
    player.ComeBack("Ronja");
    EXPECT_EQ(player.ThingsOf("Ronja"), (Things{{coins, 110}}));
}

TEST(Saving, HeroesOfTheFormerCommonFileAreKept) {
    TwoMarkets player;
    player.Join("Ronja");
    player.Trade(buy, sword);
    const fs::path file = player.FileOfHero();
    WriteAtomically(player.folder / "heroes.json",
                    fmt::format(R"({{"{}": {}}})", file.stem().string(), ReadTextFile(file)));
    fs::remove_all(player.folder / "heroes");
    for (int start = 0; start < 2; ++start) {
        GameWorld later(player.folder / "people.json", 0, GameWorld::Clock::Given);
        later.Keep(player.folder.path());
        OtherPlayer ronja(later.port());
        ronja.Enter("Ronja");
        EXPECT_TRUE(WaitUntil([&] { return later.IsHere("Ronja"); }));
        EXPECT_EQ(later.BelongingsOf("Ronja").things, (Things{{coins, 20}, {sword, 1}}));
    }
}

TEST(Saving, ServersThatSaveAtOnceLoseNothing) {
    TwoMarkets player;
    OtherPlayer ronja(player.valley.port()), birk(player.other.port());
    ronja.Enter("Ronja");
    birk.Enter("Birk");
    EXPECT_TRUE(WaitUntil([&] { return player.valley.IsHere("Ronja") && player.other.IsHere("Birk"); }));
    constexpr int count = 30;
    for (int i = 0; i < count; ++i)
        for (OtherPlayer* each : {&ronja, &birk}) each->Say(200, buy, bread);
    const auto hasAll = [](GameWorld& server, const std::string& hero) {
        return server.BelongingsOf(hero).things[bread] == count;
    };
    EXPECT_TRUE(WaitUntil([&] { return hasAll(player.valley, "Ronja") && hasAll(player.other, "Birk"); }));
    player.Join("Birk");
    player.Join("Ronja");
    for (const char* hero : {"Ronja", "Birk"}) EXPECT_EQ(player.ThingsOf(hero), (Things{{coins, 50}, {bread, count}}));
}

// A server that is killed leaves the file as it was at that moment.
TEST(Saving, FileNeverContainsHalfATrade) {
    TwoMarkets player;
    OtherPlayer ronja(player.valley.port());
    ronja.Enter("Ronja");
    EXPECT_TRUE(WaitUntil([&] { return player.valley.IsHere("Ronja"); }));
    const sample::SharedFile<GameWorld::Belongings> file(player.FileOfHero());
    constexpr int count = 40;
    for (int i = 0; i < count; ++i) ronja.Say(200, buy, bread);
    std::set<int64_t> sums;  // of the coins and the price of the bread
    EXPECT_TRUE(WaitUntil([&] {
        Things things = file.Read().things;
        sums.insert(things[coins] + 5 * things[bread]);
        return things[bread] == count;
    }));
    EXPECT_EQ(sums, std::set<int64_t>{200});
}

TEST(Saving, HeroWithADamagedFileSpendsEachCoinOnce) {
    TwoMarkets player;
    player.Join("Ronja");
    WriteAtomically(player.FileOfHero(), "{");
    player.Trade(buy, sword);
    OtherPlayer tablet(player.other.port());
    tablet.Enter("Ronja");
    EXPECT_TRUE(WaitUntil([&] { return player.other.IsHere("Ronja"); }));
    EXPECT_EQ(player.other.BelongingsOf("Ronja").things, (Things{{coins, 20}, {sword, 1}}));
}

TEST(Saving, HeroWhoseFileCantBeReadHasWhatItsCopyContains) {
    TwoMarkets player;
    player.Join("Ronja");
    player.Trade(buy, sword);
    const fs::path file = player.FileOfHero();
    fs::remove(file);
    fs::create_directory(file);
    OtherPlayer tablet(player.other.port());
    tablet.Enter("Ronja");
    EXPECT_TRUE(WaitUntil([&] { return player.other.IsHere("Ronja"); }));
    EXPECT_EQ(player.other.BelongingsOf("Ronja").things, (Things{{coins, 20}, {sword, 1}}));
}

TEST(Saving, GainsDuringAnErrorAreSavedLater) {
    TwoMarkets player;
    player.Join("Ronja");
    const fs::path file = player.FileOfHero(), folder = file.parent_path();
    fs::remove_all(folder);
    WriteAtomically(folder, "");  // A file in the folder's place keeps the server from saving.
    player.Trade(buy, bread);
    player.Leave("Ronja");
    fs::remove(folder);
    player.valley.Advance(60);
    ASSERT_TRUE(fs::exists(file));
    EXPECT_THAT(ReadTextFile(file), testing::HasSubstr(R"("3002":1)"));
}

TEST(Saving, HeroWithADamagedFileIsSavedAgain) {
    TwoMarkets player;
    player.Join("Ronja");
    const fs::path file = player.FileOfHero();
    const std::string first = R"({"level": 7, )", second = R"({"level": 8, )";
    for (const std::string& half : {first, second}) {
        WriteAtomically(file, half);
        GameWorld later(player.folder / "people.json", 0, GameWorld::Clock::Given);
        later.Keep(player.folder.path());
        OtherPlayer ronja(later.port());
        ronja.Enter("Ronja");
        ronja.Say(200, buy, bread);
        EXPECT_TRUE(WaitUntil([&] { return later.BelongingsOf("Ronja").things.contains(bread); }));
    }
    EXPECT_THAT(ReadTextFile(file), testing::HasSubstr(R"("3002":2)"));
    EXPECT_EQ(ReadTextFile(file.string() + ".damaged"), first) << "somebody may still repair it";
    EXPECT_EQ(ReadTextFile(file.string() + ".damaged+"), second);
}

TEST(Saving, DamagedFileCostsNeitherOfTwoServersItsGains) {
    TwoMarkets player;
    player.Join("Ronja");
    OtherPlayer tablet(player.other.port());
    tablet.Enter("Ronja");
    player.Trade(tablet, "Ronja", buy, sword);
    const fs::path file = player.FileOfHero();
    WriteAtomically(file, ReadTextFile(file).substr(1));
    player.Trade(buy, bread);
    player.valley.Advance(60);
    player.Trade(tablet, "Ronja", buy, bread);
    player.ComeBack("Ronja");
    EXPECT_EQ(player.ThingsOf("Ronja"), (Things{{coins, 10}, {bread, 2}, {sword, 1}}));
}

TEST(Saving, HeroWhoseCopyBelongsToSomebodyElseLosesNothing) {
    TwoMarkets player;
    player.Join("Ronja");
    const fs::path file = player.FileOfHero();
    for (const fs::path& path : {player.folder.path(), file.parent_path(), file.parent_path() / ".lock"})
        fs::permissions(path, fs::perms::all);
    {
        const ReadOnly fromAStartAsRoot(file.string() + ".copy");
        player.Trade(buy, bread);
    }
    WriteAtomically(file, "{");
    player.ComeBack("Ronja");
    player.valley.Advance(60);
    EXPECT_EQ(player.ThingsOf("Ronja"), (Things{{coins, 195}, {bread, 1}}));
}

TEST(Saving, HeroWithADamagedFileReturnsWithEverything) {
    TwoMarkets player;
    player.Join("Ronja");
    const fs::path file = player.FileOfHero(), copy = file.string() + ".copy";
    const std::string earlier = ReadTextFile(copy);
    player.Trade(buy, sword);
    WriteAtomically(copy, earlier);  // The server was killed before it changed the copy.
    player.ComeBack("Ronja");
    for (int time = 0; time < 2; ++time) {
        WriteAtomically(file, "");
        GameWorld later(player.folder / "people.json", 0, GameWorld::Clock::Given);
        later.Keep(player.folder.path());
        OtherPlayer tablet(later.port());
        tablet.Enter("Ronja");
        EXPECT_TRUE(WaitUntil([&] { return later.IsHere("Ronja"); }));
        EXPECT_TRUE(later.BelongingsOf("Ronja").things.contains(sword)) << "damaged for the " << time + 1 << ". time";
    }
}

TEST(Saving, HeroWhoseFileIsDeletedKeepsNameAndBelongings) {
    TwoMarkets player;
    player.Join("Ronja");
    player.Trade(buy, sword);
    fs::remove(player.FileOfHero());
    OtherPlayer newcomer(player.other.port()), tablet(player.other.port());
    newcomer.Say(200, 28, std::string("Ronja"));  // a name that the player hasn't chosen
    newcomer.Say(200, 5, uint8_t(0));
    newcomer.Say(200, 4);
    EXPECT_TRUE(WaitUntil([&] { return player.other.IsHere("Ronja 2"); }));
    tablet.Enter("Ronja");
    EXPECT_TRUE(WaitUntil([&] { return player.other.IsHere("Ronja"); }));
    EXPECT_EQ(player.other.BelongingsOf("Ronja").things, (Things{{coins, 20}, {sword, 1}}));
}

// While a disk is full, only half of the copy may have been written.
TEST(Saving, HeroWithTwoDamagedFilesIsSavedAgain) {
    TwoMarkets player;
    player.Join("Ronja");
    const fs::path file = player.FileOfHero();
    for (const char* ending : {"", ".copy"}) WriteAtomically(file.string() + ending, "{");
    player.Trade(buy, sword);
    player.valley.Advance(60);
    EXPECT_THAT(ReadTextFile(file), testing::HasSubstr(R"("3004":1)"));
}

TEST(Saving, DamagedPrivateMessagesDoNotStopTheServer) {
    TwoMarkets player;
    WriteAtomically(player.folder / "letters.json", "[{");
    GameWorld later(player.folder / "people.json", 0, GameWorld::Clock::Given);
    later.Keep(player.folder.path());
    later.Advance(60);
    EXPECT_EQ(ReadTextFile(player.folder / "letters.json.damaged"), "[{");
}

TEST(Saving, PrivateMessageDuringAnErrorIsSavedLater) {
    TwoMarkets player;
    player.Join("Birk");
    const fs::path file = player.folder / "letters.json";
    fs::create_directory(file);  // A folder in the file's place keeps the server from saving.
    player.Say(9, 3, int64_t(1'000'000), std::string(), uint8_t(0), std::string("See you at the pond"));
    player.Settle();
    fs::remove(file);
    player.valley.Advance(60);
    ASSERT_TRUE(fs::exists(file));
    EXPECT_THAT(ReadTextFile(file), testing::HasSubstr("See you at the pond"));
}

TEST(Saving, PrivateMessageReachesItsReaderOnAnotherServer) {
    TwoMarkets player;
    player.Join("Ronja");
    const std::vector<sample::Being> all = player.valley.Everybody();
    const int64_t ronja = std::ranges::find(all, player.hero, &sample::Being::handle)->person();
    player.Leave("Ronja");
    OtherPlayer writer(player.other.port());
    writer.Enter("Birk");
    writer.Say(9, 3, ronja, std::string(), uint8_t(0), std::string("See you at the pond"));
    EXPECT_TRUE(WaitUntil([&] { return fs::exists(player.folder / "letters.json.copy"); }));
    fs::remove(player.folder / "letters.json");
    {
        const FullDisk full;
        player.Join("Ronja");
        EXPECT_EQ(player.CountOf({9, 3}), 0) << "it can't be removed from the file, so it would come again";
    }
    player.ComeBack("Ronja");
    EXPECT_EQ(player.CountOf({9, 3}), 1);
    player.ComeBack("Ronja");
    EXPECT_EQ(player.CountOf({9, 3}), 0) << "it was delivered";
    player.Leave("Ronja");
    writer.Say(9, 3, ronja, std::string(), uint8_t(0), std::string("Are you there?"));
    EXPECT_TRUE(WaitUntil([&] { return ReadTextFile(player.folder / "letters.json") != "[]"; }));
    player.Join("Ronja");
    const auto letter = player.Hear<int64_t, int, std::string, uint16_t, uint8_t, int, int64_t, uint8_t, uint8_t,
                                    std::string, std::string, int>(9, 3);
    EXPECT_EQ(std::get<2>(letter), "Birk");
    EXPECT_EQ(std::get<10>(letter), "Are you there?");
    const DateTime sent = DateTime::Of(2010, 1, 1) + std::chrono::seconds(std::get<11>(letter));
    EXPECT_LT(DateTime::Now() - sent, std::chrono::minutes(1)) << "clients show this time as it is";
    EXPECT_GE(DateTime::Now(), sent);
}

}  // namespace
}  // namespace client
