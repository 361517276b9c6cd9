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

TEST(Fights, ServerAloneDecidesWhatACastDoes) {
    ValleyPlayer player(duel);
    EXPECT_EQ(AnswerTo(player, 111, player.monster), cantUse) << "the hero never learned this skill";
    EXPECT_EQ(AnswerTo(player, 113, 0), noTarget);
    EXPECT_EQ(AnswerTo(player, 101, player.hero), noTarget) << "the hero is no enemy of himself";
    EXPECT_EQ(AnswerTo(player, 101, player.monster, {50, 51}), cantMove)
        << "a normal attack doesn't move the hero; several small steps at once would carry him far";
    EXPECT_EQ(AnswerTo(player, 113, player.monster), accepted);
    EXPECT_EQ(AnswerTo(player, 113, player.monster), coolsDown);
    auto [attacker, target, change, flags] = player.Hear<int64_t, int64_t, int, uint16_t>(5, 7);
    EXPECT_EQ(attacker, player.hero);
    EXPECT_EQ(target, player.monster);
    EXPECT_EQ(change, flags ? -30 : -24) << "twice the hero's attack, but at most the health that was left";
}

// Our client casts less than twice a second, and dismounts before. Others may not.
TEST(Fights, HeroNeitherAttacksWithoutPauseNorFromTheSaddle) {
    ValleyPlayer player(R"([
        {"kind": "Hero", "scene": 2, "hp": 900, "speed": 3, "blow": 1, "round": [[50, 50]], "skills": [101, 113]},
        {"name": "Slime", "kind": "Monster", "id": 1, "scene": 2, "hp": 9000, "round": [[50, 51.5]]}])");
    const auto casts = [&](int wishes) {
        int accepted = 0;
        for (int i = 0; i < wishes; ++i) accepted += AnswerTo(player, 101, player.monster) == Answer::accepted;
        return accepted;
    };
    player.Say(200, 17);
    player.Pass(20);
    EXPECT_THAT(casts(60), testing::AllOf(testing::Ge(8), testing::Le(12))) << "those of a stalled connection";
    player.Pass(5);
    EXPECT_LE(casts(60), 12);
    EXPECT_EQ(player.HeroOnServer().mount, 0);
}

TEST(Fights, CastsOfAStalledConnectionAreAccepted) {
    ValleyPlayer player(R"([
        {"kind": "Hero", "scene": 2, "hp": 900, "blow": 1, "round": [[50, 50]], "skills": [111, 113]},
        {"name": "Slime", "kind": "Monster", "id": 1, "scene": 2, "hp": 9000, "round": [[50, 51.5]]}])");
    player.Pass(20);
    EXPECT_EQ(AnswerTo(player, 113, player.monster), accepted) << "cast four seconds ago";
    player.Pass(1);
    EXPECT_EQ(AnswerTo(player, 113, player.monster), accepted) << "cast now, when the cooldown of 5 s is over";
    player.Pass(4);
    EXPECT_EQ(AnswerTo(player, 113, player.monster), coolsDown);
    EXPECT_EQ(AnswerTo(player, 111, player.monster), accepted) << "the hero begins to charge the skill";
    player.Pass(4.8f);
    EXPECT_EQ(AnswerTo(player, 115, player.monster), accepted) << "released four seconds ago";
}

TEST(Fights, NewLoginEndsNoCooldown) {
    ValleyPlayer player(R"([
        {"kind": "Hero", "scene": 2, "hp": 30, "blow": 1, "round": [[50, 50]], "skills": [114]},
        {"name": "Fox", "kind": "Pet", "hp": 30, "skills": [212]},
        {"name": "Slime", "kind": "Monster", "id": 1, "scene": 2, "hp": 9000, "round": [[50, 51.5]]}])");
    const auto castsOfFox = [&] {
        player.CastBy({200, 19}, 212, player.hero);
        return player.CountOf({5, 9});
    };
    EXPECT_EQ(AnswerTo(player, 114, 0), accepted);
    EXPECT_EQ(castsOfFox(), 1);
    player.ComeBack("Tester");
    EXPECT_EQ(AnswerTo(player, 114, 0), coolsDown);
    EXPECT_EQ(castsOfFox(), 0);
}

// A client may aim at a creature that has just died, or dash towards one that is out of reach. Whatever it sends, its hero
// hits nobody far away.
TEST(Fights, CastsAtDeadAndDistantTargetsHitNobodyFarAway) {
    constexpr Vec2 stays{-0.01f, -0.01f}, dashes{50, 34};
    const struct {
        int skill;
        Vec2 move;
        bool isDead, isFar;
        Answer answer;
    } cases[] = {
        {112, dashes, false, true, accepted}, {112, dashes, true, true, accepted}, {101, stays, false, true, accepted},
        {300, dashes, false, true, accepted}, {300, dashes, true, true, accepted},  // further actions hit the target
        {113, stays, false, true, tooFar},    {113, stays, true, true, tooFar},    {113, stays, true, false, accepted},
        {117, stays, false, true, tooFar},    {117, stays, true, true, tooFar},    {117, stays, true, false, accepted},
    };
    for (const auto& each : cases) {
        ValleyPlayer player(R"([
            {"kind": "Hero", "scene": 2, "hp": 900, "speed": 9, "blow": 12, "round": [[50, 50]],
             "skills": [101, 112, 113, 117, 300]},
            {"name": "Slime", "kind": "Monster", "id": 1, "scene": 2, "hp": 1, "round": [[50, 55]]},
            {"name": "Boar", "kind": "Monster", "id": 2, "scene": 2, "hp": 900, "round": [[51, 55]]}])",
                            {WithRows("skillconfig", R"({"id": 300, "mActionId": 112, "eActionId": [117, 113],
                                                         "moveDis": 400})")});
        if (each.isDead) {
            player.Cast(113, player.monster);
            player.Hear<>(0, 35);
        }
        player.Pass(5);
        if (each.isFar) player.Say(1, 1, 5000, 3000, 0, 5000, 3000, 0);
        EXPECT_EQ(AnswerTo(player, each.skill, player.monster, each.move), each.answer) << each.skill;
        const auto hits = player.HearWithin<int64_t, int64_t, int>(4, 5, 7);
        const bool hitsOthers = each.skill == 117 && !each.isFar;  // an area around the body
        EXPECT_EQ(!hits.empty(), hitsOthers) << each.skill << (each.isDead ? ", dead" : "");
    }
}

TEST(Fights, AttackedMonsterFightsBackUntilOneDies) {
    ValleyPlayer player(duel);
    ASSERT_EQ(AnswerTo(player, 101, player.monster), accepted);
    auto [caster, skill] = player.Hear<int64_t, uint16_t>(5, 13);
    EXPECT_EQ(caster, player.monster);
    EXPECT_EQ(skill, 201);
    auto [dead, killer] = player.Hear<int64_t, int64_t>(0, 35);
    EXPECT_EQ(dead, player.hero);
    EXPECT_EQ(killer, player.monster);
}

TEST(Fights, MonstersStandApartAroundTheirEnemy) {
    const std::string slime = R"(,{"name": "Slime", "kind": "Monster", "id": 1, "scene": 2, "hp": 300, "speed": 2,
        "blow": 1, "skills": [201], "round": [[50, 55]]})";
    ValleyPlayer player(
        R"([{"kind": "Hero", "scene": 2, "hp": 3000, "speed": 3, "blow": 1, "round": [[50, 50]], "skills": [113]})" +
        slime + slime + slime + slime + "]");
    player.Cast(113, player.monster);
    for (const Vec2& hero : {Vec2{50, 50}, Vec2{50, 46}}) {  // the second time, they follow him
        player.Say(1, 1, int(hero.x * 100), int(hero.y * 100), 0, int(hero.x * 100), int(hero.y * 100), 0);
        player.Pass(10);
        EXPECT_THAT((player.HearWithin<int64_t>(5, 0, 9)), testing::IsEmpty()) << "each has found its place";
        const std::vector<sample::Being> all = player.valley.Everybody();
        for (auto one = all.begin(); one != all.end(); ++one) {
            EXPECT_LT(Distance(one->place, hero), 2) << "it reaches the hero";
            for (auto other = one + 1; other != all.end(); ++other) EXPECT_GT(Distance(one->place, other->place), 0.7f);
        }
    }
}

TEST(Fights, MonstersAttackFromAsFarAwayAsTheirSkillsReach) {
    for (const float reach : {0.9f, 1.4f, 10.0f}) {
        ValleyPlayer player(
            R"([{"kind": "Hero", "scene": 2, "hp": 3000, "speed": 3, "blow": 1, "round": [[50, 50]], "skills": [113]},
                {"name": "Slime", "kind": "Monster", "id": 1, "scene": 2, "hp": 300, "speed": 2, "blow": 1,
                 "skills": [300], "round": [[50, 60]]}])",
            {WithRows("skillconfig", R"({"id": 300, "mActionId": 300, "cooldownTime": [1800]})"),
             WithRows("skillaction", fmt::format(R"({{"id": 300, "distance": {}, "relation": 1}})", reach * 100))});
        player.Cast(113, player.monster);
        player.Pass(10);
        EXPECT_THAT((player.HearWithin<int64_t>(5, 5, 13)), testing::Not(testing::IsEmpty())) << reach;
        EXPECT_GT(Distance(player.valley.Everybody()[0].place, {50, 50}), reach * 0.7f)
            << "it comes no closer than it must";
    }
}

TEST(Fights, NewcomerLearnsOfAHerosBuffs) {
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
    EXPECT_EQ(buff->buff_handle, told->buff_handle) << "with another handle the buff could never be removed";
    EXPECT_LT(buff->reset_time, told->reset_time - 900);
    EXPECT_GT(buff->reset_time, 1000);
}

TEST(Fights, KillIsSavedAndCountsForItsHeroAlone) {
    ValleyPlayer player(R"([
        {"kind": "Hero", "scene": 2, "hp": 30, "blow": 12, "round": [[50, 50]], "skills": [113]},
        {"name": "Slime", "kind": "Monster", "id": 1, "scene": 2, "hp": 10, "round": [[50, 51.5]]}])");
    player.valley.Keep(player.folder.path());
    player.LogIn("Newcomer");
    player.Hear<>(200, 2);
    player.Join("Friend");
    player.Cast(113, player.monster);
    player.Hear<>(0, 35);
    EXPECT_EQ(player.valley.BelongingsOf("Friend").deeds, 1);
    EXPECT_EQ(player.valley.BelongingsOf("Newcomer").deeds, 0) << "this player still chooses a hero";
    EXPECT_TRUE(std::ranges::any_of(FilesBelow(player.folder / "heroes"), [](const fs::path& file) {
        return ReadTextFile(file).find(R"("deeds":1)") != std::string::npos;
    })) << "the kill is saved although nothing was picked up";
}

// Clients show by how much a kill has raised the hero's power.
TEST(Fights, PowerRisesOnlyWithTheLevel) {
    ValleyPlayer player(R"([
        {"kind": "Hero", "scene": 2, "hp": 30, "hpALevel": 10, "blow": 12, "blowALevel": 2, "round": [[50, 50]], "skills": [113]},
        {"name": "Slime", "kind": "Monster", "id": 1, "scene": 2, "hp": 10, "count": 3, "round": [[50, 51.5]]}])");
    std::vector<int64_t> rises;
    for (int64_t slime = player.monster; slime < player.monster + 3; ++slime) {
        player.Cast(113, slime);
        const auto [prey, level, power, before] = player.Hear<std::string, int, int64_t, int64_t>(200, 11);
        rises.push_back(power - before);
        player.Pass(5);
    }
    EXPECT_THAT(rises, testing::ElementsAre(0, 0, 12)) << "the third kill brings level 2";
    const auto [place, type, notice] = player.Hear<uint8_t, uint8_t, std::string>(9, 2);
    EXPECT_THAT(notice, testing::HasSubstr("\u2068Tester\u2069")) << "a Hebrew name must not turn the notice around";
}

TEST(Fights, WhirlThrowsItsTargetIntoTheAir) {
    ValleyPlayer player(R"([
        {"kind": "Hero", "scene": 2, "hp": 300, "speed": 3, "blow": 12, "round": [[50, 50]], "skills": [111]},
        {"name": "Slime", "kind": "Monster", "id": 1, "scene": 2, "hp": 90, "speed": 1, "blow": 8, "skills": [201],
         "round": [[50, 51.5]]}])");
    EXPECT_EQ(AnswerTo(player, 115, player.monster), cantUse) << "the second stage needs the first one";
    ASSERT_EQ(AnswerTo(player, 111, player.monster), accepted) << "the first stage charges the skill";
    player.Pass(0.9f);
    ASSERT_EQ(AnswerTo(player, 115, player.monster), accepted);
    auto [attacker, target, action] = player.Hear<int64_t, int64_t, int>(26, 12);
    EXPECT_EQ(attacker, player.hero);
    EXPECT_EQ(target, player.monster);
    EXPECT_EQ(action, 115);
    EXPECT_EQ(AnswerTo(player, 111, player.monster), coolsDown);
    player.Pass(5.8f);
    EXPECT_EQ(AnswerTo(player, 111, player.monster), accepted)
        << "the cool-down of 7 s counts from the first stage, as the button shows it";
}

TEST(Fights, HeroWhoGainsALevelWhileDeadRevivesWithMoreHealth) {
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
    constexpr uint8_t maxHp = 13;
    EXPECT_THAT((player.HearWithin<int64_t, uint8_t, uint8_t, int>(9, 0, 6)),
                testing::Contains(std::tuple(player.hero, uint8_t(4), maxHp, 40)))
        << "the higher maximum is sent when he revives";
}

// A game with an additional skill, 300, whose effects and targets are defined by the given table rows alone.
struct OtherGame : ValleyPlayer {
    OtherGame(const std::string& skill, const std::string& actions, const std::string& buff = R"({"id": 9})")
        : ValleyPlayer(R"([
        {"kind": "Hero", "scene": 2, "hp": 3000, "speed": 3, "blow": 10, "round": [[50, 50]], "skills": [114, 300]},
        {"name": "Slime", "kind": "Monster", "id": 1, "scene": 2, "hp": 900, "speed": 1, "blow": 8, "skills": [201],
         "round": [[50, 51.5]]},
        {"name": "Boar", "kind": "Monster", "id": 2, "scene": 2, "hp": 900, "speed": 1, "round": [[50, 55]]}])",
                       {WithRows("skillconfig", R"({"id": 300, "mActionId": 300, )" + skill + "}"),
                        WithRows("skillaction", actions), WithRows("buffconfig", buff)}) {}
    const int64_t boar = monster + 1;
    // Casts the skill and returns whose health changes within the next second.
    std::vector<int64_t> Meets(int64_t target) {
        EXPECT_EQ(AnswerTo(*this, 300, target), accepted);
        std::vector<int64_t> met;
        constexpr uint8_t maxHp = 13;  // Attribute 13, the maximum health, is sent before the current health.
        for (auto& [who, count, first] : HearWithin<int64_t, uint8_t, uint8_t>(1, 0, 6))
            if (first == maxHp) met.push_back(who);
        return met;
    }
};

TEST(Fights, SkillHitsTheTargetsThatItsTablesSelect) {
    using testing::ElementsAre;
    {
        OtherGame heals(
            R"("jsonData": {"power": -100})",
            R"({"id": 300, "rangeCenter": 1, "rangeType": 4, "RangeParam": [900], "relation": 2, "targetMax": 9})");
        EXPECT_THAT(heals.Meets(heals.monster), ElementsAre(heals.hero)) << "although the hero targets an enemy";
    }
    {
        OtherGame ring(
            R"("delayTime": [[0, 100]])",
            R"({"id": 300, "rangeCenter": 1, "rangeType": 5, "RangeParam": [600, 300], "relation": 1, "targetMax": 9})");
        EXPECT_THAT(ring.Meets(0), ElementsAre(ring.boar)) << "the slime stands in the hole of the ring";
    }
    OtherGame both(R"("eActionId": [301], "delayTime": [[0, 100], [1, 400]])",
                   R"({"id": 300, "distance": 600, "relation": 1},
                      {"id": 301, "rangeCenter": 1, "rangeType": 1, "relation": 4, "jsonData": {"power": -100}})");
    EXPECT_THAT(both.Meets(both.boar), ElementsAre(both.boar, both.hero));
}

TEST(Fights, DebuffWeakensForTheDurationInItsTable) {
    OtherGame player(R"("jsonData": {"buff": 9})", R"({"id": 300, "distance": 600, "relation": 1})",
                     R"({"id": 9, "duration": 4000, "jsonData": {"blow": -99}})");
    ASSERT_EQ(AnswerTo(player, 300, player.monster), accepted);
    const auto hurts = [&](float seconds) {
        int64_t sum = 0;
        for (auto& [attacker, target, change] : player.HearWithin<int64_t, int64_t, int>(seconds, 5, 7))
            if (target == player.hero) sum -= change;
        return sum;
    };
    EXPECT_EQ(hurts(3.9f), 0);
    EXPECT_GT(hurts(5), 0);
}

TEST(Fights, EachBuffHasItsOwnHandle) {
    using Buff = CountedPtr<otherPlayerbufferStruct>;
    OtherGame player(R"("jsonData": {"power": 0, "buff": 9})",
                     R"({"id": 300, "rangeCenter": 1, "rangeType": 1, "relation": 4})",
                     R"({"id": 9, "duration": 3000})");
    std::map<int, int64_t> handles;
    for (int skill : {114, 300}) {
        ASSERT_EQ(AnswerTo(player, skill, player.hero), accepted);
        const auto [who, buff] = player.Hear<int64_t, Buff>(4, 1);
        handles[int(buff->id)] = buff->buff_handle;
    }
    EXPECT_NE(handles.at(1), handles.at(9));
    EXPECT_EQ(player.Hear<int64_t>(4, 2), std::tuple(player.hero));
}

TEST(Fights, MonsterWithMuchHealthIsNoBoss) {
    ValleyPlayer player(R"([
        {"kind": "Hero", "scene": 2, "hp": 30, "blow": 9999, "round": [[50, 50]], "skills": [101]},
        {"name": "Boar", "kind": "Monster", "id": 1, "scene": 2, "hp": 900, "round": [[50, 51.5]]}])");
    player.Cast(101, player.monster);
    player.Hear<>(200, 11);
    constexpr ValleyPlayer::Kind farewell{200, 25};
    player.Pass(1);
    EXPECT_EQ(player.CountOf(farewell), 0);
}

TEST(Fights, BossKillCountsForHeroesWhoHitItSinceFullHealth) {
    enum class Meanwhile { Nothing, ItHeals, HeLeaves };
    for (const Meanwhile meanwhile : {Meanwhile::Nothing, Meanwhile::ItHeals, Meanwhile::HeLeaves}) {
        ValleyPlayer player(R"([
            {"kind": "Hero", "scene": 2, "hp": 900, "blow": 20, "round": [[50, 50]], "skills": [113]},
            {"name": "Giant", "kind": "Monster", "id": 3, "scene": 2, "boss": true, "hp": 81, "round": [[50, 56]],
             "loot": [{"id": 2003}]}])");
        player.Cast(113, player.monster);  // The attack takes 40 or 80 of the giant's 81 health points.
        player.Pass(2);
        if (meanwhile == Meanwhile::ItHeals) {
            player.Say(9, 1, uint8_t(6), uint8_t(0), uint8_t(0), std::string("@fall"));
            player.Pass(30);
        }
        if (meanwhile == Meanwhile::HeLeaves) player.Leave("Tester");
        for (const char* latecomer : {"Witness", "Friend"}) player.Join(latecomer);
        const auto giantsOf = [&](const char* hero) {
            const auto own = player.valley.BelongingsOf(hero);
            EXPECT_EQ(own.things.contains(2003), own.giants > 0) << "each of them gets the loot, even without a client";
            return own.giants;
        };
        for (int blows = 0; blows < 3 && giantsOf("Friend") == 0; ++blows) {
            player.Cast(113, player.monster);
            player.Pass(5);
        }
        EXPECT_EQ(giantsOf("Friend"), 1);
        EXPECT_EQ(giantsOf("Tester"), meanwhile == Meanwhile::ItHeals ? 0 : 1);
        EXPECT_EQ(giantsOf("Witness"), 0);
        if (meanwhile != Meanwhile::HeLeaves) continue;
        player.Join("Tester");
        player.Hear<>(200, 25);  // the farewell, which he has missed
        player.Say(200, 27);
        player.Settle();
        player.ComeBack("Tester");
        EXPECT_EQ(player.CountOf({200, 25}), 0) << "he has seen it";
    }
}

TEST(Fights, SessionSummaryCountsOnlyKillsSinceTheLastLogin) {
    ValleyPlayer player(R"([
        {"kind": "Hero", "scene": 2, "hp": 900, "blow": 20, "round": [[50, 50]], "skills": [113]},
        {"name": "Giant", "kind": "Monster", "id": 3, "scene": 2, "boss": true, "hp": 10, "round": [[50, 56]]}])");
    for (int evening = 0; evening < 2; ++evening) {
        if (evening > 0) {
            player.Leave("Tester");
            player.valley.Advance(2000);
            player.Join("Tester");
            std::tie(player.monster) = player.Hear<int64_t>(0, 2);
        }
        player.Cast(113, player.monster);
        const auto [seconds, deeds] = player.Hear<int, int>(200, 25);
        EXPECT_LT(seconds, 60);
        EXPECT_EQ(deeds, 1);
    }
}

// A monster rises to the level of its killer, but at most to 10, because the next player who meets it may be a
// newcomer.
TEST(Fights, MonsterLevelIsCappedWhenAStrongPlayerKillsIt) {
    ValleyPlayer player(R"([
        {"kind": "Hero", "scene": 2, "hp": 30, "speed": 3, "blow": 1, "round": [[90, 90]], "skills": [101]},
        {"name": "Champion", "kind": "Player", "id": 9, "scene": 2, "level": 20, "hp": 9000, "speed": 3, "blow": 500,
         "skills": [101], "round": [[50, 50]]},
        {"name": "Slime", "kind": "Monster", "id": 1, "scene": 2, "level": 2, "hp": 30, "speed": 1, "blow": 1,
         "skills": [201], "round": [[50, 51.5]]}])");
    player.Say(9, 1, uint8_t(6), uint8_t(0), uint8_t(0), std::string("@war"));
    player.Pass(5);
    const std::vector<sample::Being> all = player.valley.Everybody();
    const auto slime = std::ranges::find(all, sample::Kind::Monster, [](auto& each) { return each.nature.kind; });
    ASSERT_FALSE(slime->isAlive());
    EXPECT_EQ(slime->nature.level, 10);
}

// A dead rider lies on the ground beside the stag, so the hero must not revive in the saddle.
TEST(Fights, DeadRiderRevivesOnFoot) {
    ValleyPlayer player(R"([
        {"kind": "Hero", "scene": 2, "hp": 30, "speed": 3, "blow": 1, "round": [[50, 50]], "skills": [101]},
        {"name": "Slime", "kind": "Monster", "id": 1, "scene": 2, "hp": 10, "round": [[90, 90]]}])");
    const auto hero = [&] {
        const std::vector<sample::Being> all = player.valley.Everybody();
        return *std::ranges::find(all, player.hero, &sample::Being::handle);
    };
    player.Say(200, 17);
    player.Pass(1);
    ASSERT_NE(hero().mount, 0);
    player.Say(9, 1, uint8_t(6), uint8_t(0), uint8_t(0), std::string("@fall"));
    player.Pass(1);
    ASSERT_FALSE(hero().isAlive());
    player.Pass(9);
    ASSERT_TRUE(hero().isAlive());
    EXPECT_EQ(hero().mount, 0);
    EXPECT_FLOAT_EQ(hero().nature.speed, 3);
}

TEST(Fights, MonstersSpareAHeroWhoRestsAfterTheFarewell) {
    ValleyPlayer player(R"([
        {"kind": "Hero", "scene": 2, "hp": 900, "speed": 9, "blow": 20, "round": [[50, 50]], "skills": [101, 113]},
        {"name": "Giant", "kind": "Monster", "id": 3, "scene": 2, "boss": true, "hp": 10, "round": [[50, 46]]},
        {"name": "Boar", "kind": "Monster", "id": 2, "scene": 2, "hp": 9000, "speed": 3, "blow": 8, "skills": [202],
         "round": [[50, 51.5]]}])");
    const auto isHit = [&] {
        return std::ranges::any_of(player.HearWithin<int64_t, int64_t, int>(8, 5, 7), [&](const auto& blow) {
            // Healing is reported in the same message, as a positive number.
            return std::get<1>(blow) == player.hero && std::get<2>(blow) < 0;
        });
    };
    constexpr uint8_t rest = 27;
    player.Cast(101, player.monster + 1);
    player.Say(200, rest);
    EXPECT_TRUE(isHit()) << "resting has no effect before the farewell";
    player.Cast(113, player.monster);
    player.Hear<>(200, 25);
    player.Say(200, rest);
    EXPECT_FALSE(isHit());
    player.Cast(101, player.monster + 1);
    EXPECT_TRUE(isHit()) << "an attack ends the rest";
    player.Cast(113, player.monster + 1);
    player.Say(200, rest);
    EXPECT_FALSE(isHit()) << "although the hero's fireball lands only now";
    player.Cast(113, player.monster + 1);
    player.Say(200, rest);
    player.Say(1, 1, 5000, 5000, 0, 5000, 4500, 0);
    EXPECT_TRUE(isHit()) << "a hero who walks on before the fireball lands no longer rests";
}

TEST(Fights, MonsterForgetsThePetOfAHeroWhoHasLeft) {
    ValleyPlayer player(R"([
        {"kind": "Hero", "scene": 2, "hp": 900, "blow": 1, "round": [[50, 50]], "skills": [101]},
        {"name": "Fox", "kind": "Pet", "scene": 2, "hp": 900, "speed": 3, "blow": 1, "skills": [211]},
        {"name": "Boar", "kind": "Monster", "id": 2, "scene": 2, "hp": 9000, "speed": 3, "blow": 8, "skills": [202],
         "round": [[50, 51.5]]}])");
    player.CastBy({200, 19}, 211, player.monster);
    player.Hear<>(26, 92);
    player.ComeBack("Friend");
    player.Cast(101, player.monster);
    EXPECT_THAT((player.HearWithin<int64_t, int64_t>(9, 5, 7)),
                testing::Contains(std::tuple(player.monster, player.hero)));
}

TEST(Fights, DeadPetFoxRespawnsAtItsOldPlace) {
    ValleyPlayer player(R"([
        {"kind": "Hero", "scene": 2, "hp": 900, "blow": 1, "round": [[50, 50]], "skills": [101]},
        {"name": "Fox", "kind": "Pet", "scene": 2, "hp": 1, "speed": 3, "blow": 1, "skills": [211]},
        {"name": "Boar", "kind": "Monster", "id": 2, "scene": 2, "hp": 9000, "speed": 3, "blow": 8, "skills": [202],
         "round": [[50, 51.5]]}])");
    const auto fox = [&] {
        const std::vector<sample::Being> all = player.valley.Everybody();
        return *std::ranges::find(all, player.hero, &sample::Being::master);
    };
    const sample::Being before = fox();
    player.CastBy({200, 19}, 211, player.monster);
    player.Pass(15);
    EXPECT_NE(fox().handle, before.handle) << "the fox that comes back is a new creature";
    EXPECT_EQ(fox().place, before.place);
}

TEST(Fights, NewcomerSeesALeapingMonsterAtItsLandingPlace) {
    ValleyPlayer player(R"([
        {"kind": "Hero", "scene": 2, "hp": 900, "blow": 1, "round": [[50, 50]], "skills": [113]},
        {"name": "Giant", "kind": "Monster", "id": 3, "scene": 2, "boss": true, "hp": 9000, "speed": 1, "blow": 8,
         "skills": [204], "round": [[50, 59]]}])");
    player.Cast(113, player.monster);
    const auto [who, skill, level, heading, type, x, z] =
        player.Hear<int64_t, uint16_t, uint8_t, uint16_t, uint8_t, int, int>(5, 13);
    player.Join("Friend");
    const auto there = player.HearAbout<int64_t, std::string, int, int64_t, int, int>(player.monster, 0, 2);
    EXPECT_LT(z, 5500);
    EXPECT_EQ(std::get<5>(there), z);
}

TEST(Fights, MonsterHealsItselfAndNotItsEnemy) {
    for (const char* heal : {"212", "114"}) {
        ValleyPlayer player(fmt::format(R"([
            {{"kind": "Hero", "scene": 2, "hp": 900, "blow": 50, "round": [[50, 50]], "skills": [101]}},
            {{"name": "Boar", "kind": "Monster", "id": 2, "scene": 2, "hp": 900, "speed": 3, "blow": 8,
              "skills": [{}, 202], "round": [[50, 51.5]]}}])",
                                        heal));
        player.Cast(101, player.monster);
        std::set<std::pair<int64_t, bool>> changes;  // the creatures whose health changed, and whether it rose
        for (auto& [attacker, target, change] : player.HearWithin<int64_t, int64_t, int>(9, 5, 7))
            changes.emplace(target, change > 0);
        EXPECT_THAT(changes,
                    testing::UnorderedElementsAre(std::pair(player.monster, false), std::pair(player.monster, true),
                                                  std::pair(player.hero, false)))
            << heal;
    }
}

// The error message must name the creature, skill or text that is wrong.
TEST(Fights, InvalidPeopleAndTablesAreRefusedAtTheStart) {
    const std::string boar = R"([{"name": "Boar", "kind": "Monster", "id": 1, "round": [[50, 50]], "skills": [)";
    const auto skill = [](const std::string& row) { return WithRows("skillconfig", R"({"id": 300, )" + row + "}"); };
    const auto action = [](const std::string& row) { return WithRows("skillaction", R"({"id": 300, )" + row + "}"); };
    const struct {
        std::string people;
        ValleyPlayer::Files files;
        const char* complaint;
    } cases[] = {
        {boar + "999]}]", {}, R"("Boar" has the skill 999, which isn't in skillconfig.json)"},
        {R"([{"name": "Boar", "kind": "Monster"}])", {}, R"(Monster "Boar" needs a "round")"},
        {boar + R"(], "sells": [{"id": 999}]}])", {}, R"("Boar" sells the thing 999, which isn't in things.json)"},
        {boar + R"(], "loot": [{"id": 999}]}])", {}, R"("Boar" drops the thing 999, which isn't in things.json)"},
        {boar + "300]}]",
         {skill(R"("mActionId": 300)"), action(R"("rangeType": 4)")},
         "skill 300: its action 300 needs a RangeParam of 1"},
        {boar + "300]}]",
         {skill(R"("mActionId": 300)"), action(R"("rangeType": 3, "RangeParam": [200])")},
         "RangeParam of 2"},
        {boar + "300]}]",
         {skill(R"("mActionId": 101, "eActionId": [300])")},
         "skill 300: its action 300 isn't in skillaction.json"},
        {boar + "300]}]", {skill(R"("mActionId": 101, "delayTime": [[200]])")}, "skill 300: each delayTime"},
        {boar + "300]}]", {skill(R"("mActionId": 101, "delayTime": [[200, 0]])")}, "skill 300: each delayTime"},
        {boar + "300]}]",
         {skill(R"("mActionId": 201, "alarmRegion": [900])")},
         "skill 300 has an alarmRegion, but would also hit those who leave it in time: its action 201 needs"},
        {boar + "300]}]",
         {skill(R"("mActionId": 203, "eActionId": [201], "alarmRegion": [900])")},
         "its action 201 needs the delayType 1"},
        {boar + "]}]", {WithRows("skillconfig", R"({"id": 65536, "mActionId": 101})")}, "skill 65536: messages only"},
        {R"([{"name": "Boar", "kind": "Monster", "scene": 9, "round": [[50, 50]]}])",
         {},
         "\"Boar\" is on the map 9, which isn't in sceneconfig.json"},
        {R"([{"kind": "Gate", "id": 9, "round": [[50, 50]]}])",
         {},
         "has the id 9, but teleportconfig.json has no such row"},
        {boar + "300]}]", {skill(R"("mActionId": 101, "jsonData": {"buff": 99})")}, "skill 300 gives the buff 99"},
        {boar + "]}]",
         {{"english.json", R"({"欢迎, {}!": "Welcome, {} {}!"})"}},
         "\"Welcome, {} {}!\" must have the same placeholders"},
        {boar + "]}]", {{"english.json", R"({"欢迎, {}!": "Welcome, {!"})"}}, "english.json: \"Welcome, {!\""},
        {boar + "]}]",
         {{"english.json", R"({"{} 战胜了{}!": "{1} was defeated by {}!"})"}},
         "\"{1} was defeated by {}!\" must have the same placeholders"},
        // A hero's name is no number, which would only be noticed when he gains a level.
        {boar + "]}]",
         {{"english.json", R"({"{} 升到了 {} 级": "{:d} {}"})"}},
         "\"{:d} {}\" must have the same placeholders"},
        {boar + "]}]", {{"english.json", R"({"村庄": "Village", "村庄": "Town"})"}}, "\"村庄\" is translated already"},
        {boar + "]}]", {{"things.json", R"([{"id": 1}, {"id": 1}])"}}, "things.json has two things with the id 1"},
    };
    for (const auto& each : cases) {
        ScratchFolder folder;
        const fs::path people = ValleyPlayer::Content(folder.path(), each.people, each.files);
        try {
            sample::GameWorld(people, 0, sample::GameWorld::Clock::Given);
            ADD_FAILURE() << each.complaint;
        } catch (const std::exception& error) {
            EXPECT_THAT(error.what(), testing::HasSubstr(each.complaint));
        }
    }
}

}  // namespace
}  // namespace client
