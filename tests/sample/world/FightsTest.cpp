#include <gmock/gmock.h>

#include "tests/sample/world/ValleyPlayer.h"

namespace client {
namespace {

enum Answer : uint16_t { accepted = 0, coolsDown = 1, cantMove = 7, noTarget = 8, cantUse = 9, tooFar = 10 };

constexpr const char* duel = R"([
    {"kind": "Hero", "scene": 2, "hp": 30, "speed": 3, "blow": 12, "round": [[50, 50]], "skills": [101, 113, 114]},
    {"name": "Slime", "kind": "Monster", "id": 1, "scene": 2, "hp": 30, "speed": 1, "blow": 8, "skills": [201],
     "round": [[50, 51.5]]}])";

uint16_t AnswerTo(ValleyPlayer& player, int skill, int64_t target, Vec2 move = {-0.01f, -0.01f}) {
    player.Cast(skill, target, move);
    return std::get<1>(player.Hear<uint16_t, uint16_t>(5, 2));
}

TEST(Fights, TheServerAloneDecidesWhatACastDoes) {
    ValleyPlayer player(duel);
    EXPECT_EQ(AnswerTo(player, 111, player.monster), cantUse) << "he never learned it";
    EXPECT_EQ(AnswerTo(player, 113, 0), noTarget);
    EXPECT_EQ(AnswerTo(player, 101, player.hero), noTarget) << "no foe";
    EXPECT_EQ(AnswerTo(player, 101, player.monster, {58, 50}), cantMove) << "a blow doesn't carry that far";
    EXPECT_EQ(AnswerTo(player, 113, player.monster), accepted);
    EXPECT_EQ(AnswerTo(player, 113, player.monster), coolsDown);
    auto [attacker, target, change, flags] = player.Hear<int64_t, int64_t, int, uint16_t>(5, 7);
    EXPECT_EQ(attacker, player.hero);
    EXPECT_EQ(target, player.monster);
    EXPECT_EQ(change, flags ? -30 : -24) << "twice his blow, and no more than was left";
}

TEST(Fights, WhoIsHitStrikesBackUntilSomebodyFalls) {
    ValleyPlayer player(duel);
    ASSERT_EQ(AnswerTo(player, 101, player.monster), accepted);
    auto [caster, skill] = player.Hear<int64_t, uint16_t>(5, 13);
    EXPECT_EQ(caster, player.monster);
    EXPECT_EQ(skill, 201);
    auto [dead, killer] = player.Hear<int64_t, int64_t>(0, 35);
    EXPECT_EQ(dead, player.hero);
    EXPECT_EQ(killer, player.monster);
}

TEST(Fights, WhoComesLaterHearsWhatStrengthensAHero) {
    using Buff = CountedPtr<otherPlayerbufferStruct>;
    ValleyPlayer player(duel);
    ASSERT_EQ(AnswerTo(player, 114, player.hero), accepted);
    const auto [blessed, told] = player.Hear<int64_t, Buff>(4, 1);
    EXPECT_EQ(blessed, player.hero);
    player.Pass(1.5f);
    player.Join("Friend");
    // Handle, name and kind, then thirteen values that the protocol's description lists.
    const auto heard = player.HearAbout<int64_t, std::string, int, int64_t, int, int, int, int, int, int64_t, int,
                                        int64_t, int, int, int, int, uint8_t, Buff>(blessed, 0, 4);
    const Buff buff = std::get<17>(heard);
    EXPECT_EQ(buff->id, told->id);
    EXPECT_EQ(buff->buff_handle, told->buff_handle) << "else it would never be taken from him again";
    EXPECT_LT(buff->reset_time, told->reset_time - 900);
    EXPECT_GT(buff->reset_time, 1000);
}

TEST(Fights, ADeedIsKeptAndCountsForHimAlone) {
    ValleyPlayer player(R"([
        {"kind": "Hero", "scene": 2, "hp": 30, "blow": 12, "round": [[50, 50]], "skills": [113]},
        {"name": "Slime", "kind": "Monster", "id": 1, "scene": 2, "hp": 10, "round": [[50, 51.5]]}])");
    player.valley.Keep(player.folder / "heroes.json");
    player.LogIn("Newcomer");
    player.Hear<>(200, 2);
    player.Join("Friend");
    player.Cast(113, player.monster);
    player.Hear<>(0, 35);
    EXPECT_EQ(player.valley.BelongingsOf("Friend").deeds, 1);
    EXPECT_EQ(player.valley.BelongingsOf("Newcomer").deeds, 0) << "he still chooses his hero";
    EXPECT_THAT(ReadTextFile(player.folder / "heroes.json"), testing::HasSubstr(R"("deeds":1)"))
        << "though he picks nothing up";
}

TEST(Fights, AWhirlThrowsUpWhomItMeets) {
    ValleyPlayer player(R"([
        {"kind": "Hero", "scene": 2, "hp": 300, "speed": 3, "blow": 12, "round": [[50, 50]], "skills": [111]},
        {"name": "Slime", "kind": "Monster", "id": 1, "scene": 2, "hp": 90, "speed": 1, "blow": 8, "skills": [201],
         "round": [[50, 51.5]]}])");
    EXPECT_EQ(AnswerTo(player, 115, player.monster), cantUse) << "it has to grow";
    ASSERT_EQ(AnswerTo(player, 111, player.monster), accepted) << "he gathers his strength";
    player.Pass(0.9f);
    ASSERT_EQ(AnswerTo(player, 115, player.monster), accepted);
    auto [attacker, target, action] = player.Hear<int64_t, int64_t, int>(26, 12);
    EXPECT_EQ(attacker, player.hero);
    EXPECT_EQ(target, player.monster);
    EXPECT_EQ(action, 115);
    EXPECT_EQ(AnswerTo(player, 111, player.monster), coolsDown);
    player.Pass(5.8f);
    EXPECT_EQ(AnswerTo(player, 111, player.monster), accepted) << "7 s after he began, as his button shows it";
}

TEST(Fights, AHeroRisesWhoFellBeforeHisFoxStruckTheLastBlow) {
    ValleyPlayer player(R"([
        {"kind": "Hero", "scene": 2, "hp": 30, "hpALevel": 10, "speed": 3, "blow": 12, "round": [[50, 50]], "skills": [113]},
        {"name": "Fox", "kind": "Pet", "scene": 2, "hp": 30, "speed": 3, "blow": 12, "skills": [211]},
        {"name": "Slime", "kind": "Monster", "id": 1, "scene": 2, "hp": 10, "round": [[51, 49.5]]},
        {"name": "Slime", "kind": "Monster", "id": 1, "scene": 2, "hp": 10, "count": 2, "round": [[50, 51.5]]}])");
    const int64_t besideTheFox = player.monster;
    for (const int64_t slime : {besideTheFox + 1, besideTheFox + 2}) {
        player.Pass(5);
        ASSERT_EQ(AnswerTo(player, 113, slime), accepted);
        player.Hear<>(200, 11);
    }
    player.CastBy({200, 19}, 211, besideTheFox);
    player.Say(9, 1, uint8_t(6), uint8_t(0), uint8_t(0), std::string("@fall"));
    const auto [prey, level] = player.Hear<std::string, int>(200, 11);
    EXPECT_EQ(level, 2);
    constexpr uint8_t mostHp = 13;
    EXPECT_THAT((player.HearWithin<int64_t, uint8_t, uint8_t, int>(9, 0, 6)),
                testing::Contains(std::tuple(player.hero, uint8_t(4), mostHp, 40)))
        << "when he stands up again";
}

}  // namespace
}  // namespace client
