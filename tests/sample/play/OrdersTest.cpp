// What the hero does if the player presses several keys in a row: lua/orders.lua.
#include "client/entity/commands/CastSkillCommand.h"
#include "client/entity/control/FindCreature.h"
#include "client/entity/creature/Creature.h"
#include "engine/input/Input.h"
#include "engine/lua/ScriptState.h"
#include "tests/sample/play/ValleyGame.h"
#include "tests/sample/world/ValleyPlayer.h"

namespace client {
namespace {

constexpr int whirl = 115, firstAttack = 101;

void Press(InputEvent::Kind kind, KeyCode key) {
    Input::Take({.kind = kind, .id = int64_t(key)});
}

struct Outcome {
    std::set<int> casts;  // those that weren't broken off before their hit
    float way = 0;        // metres between his first and his last place
    bool rides = false;
};
struct Story {
    const char* keys;  // pressed at intervals of a quarter of a second; a capital letter or '_' is held to the end
    const char* what;
    bool (*isTrue)(const Outcome&);
};
const Story stories[] = {
    {"_..1........", "the attack key is held, but doesn't break off the whirl",
     [](const Outcome& seen) { return seen.casts.contains(whirl); }},
    {"_..S........", "he leaves a fight", [](const Outcome& seen) { return seen.way > 5; }},
    {"2.1S........", "he leaves after the thrust, without the whirl",
     [](const Outcome& seen) { return seen.way > 3 && !seen.casts.contains(whirl); }},
    {"1. ..........", "he strikes after the whirl",
     [](const Outcome& seen) { return seen.casts.contains(whirl) && seen.casts.contains(firstAttack); }},
    {"2.r..............", "he mounts after the thrust and its second hit",
     [](const Outcome& seen) { return seen.rides; }},
};

Outcome Play(ValleyGame& game, std::string_view keys) {
    const Creature& hero = *EntityManager::MainPlayer();
    const Vec2 from = hero.GetPosition2D();
    Outcome seen;
    std::vector<KeyCode> held;
    std::map<int, int> frames;  // by skill
    for (const char key : keys) {
        const bool isHeld = key == '_' || std::isupper(key);
        const KeyCode code = key == '_' ? KeyCode::Space : KeyCode(std::tolower(key));
        if (key != '.') Input::Take({.kind = InputEvent::KeyDown, .id = int64_t(code)});
        for (int frame = 0; frame < 5; ++frame) {
            game.Frame();
            const CastSkillCommand* cast = hero.RunningSkillCommand();
            if (cast && ++frames[cast->SkillID()] > 5) seen.casts.insert(cast->SkillID());
        }
        if (isHeld) held.push_back(code);
        if (key != '.' && !isHeld) Input::Take({.kind = InputEvent::KeyUp, .id = int64_t(code)});
    }
    seen.way = Distance(hero.GetPosition2D(), from);
    seen.rides = hero.IsRiding();
    for (const KeyCode code : held) Input::Take({.kind = InputEvent::KeyUp, .id = int64_t(code)});
    return seen;
}

TEST(HeroOrders, HeroFollowsSeveralOrdersInTurn) {
    ValleyGame game;
    game.Play(sample::Evening::Login());
    for (const Story& story : stories) {
        const Outcome seen = Play(game, story.keys);
        EXPECT_TRUE(story.isTrue(seen)) << story.keys << ": " << story.what << "; casts "
                                        << fmt::format("{}, way {}", fmt::join(seen.casts, " "), seen.way);
        game.Pass(12);  // the skills cool down
    }
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(HeroOrders, ErrorInAHintDoesNotStopTheHero) {
    ValleyGame game;
    game.Play(sample::Evening::Login());
    ScriptState::current().Run("require('lua.hints').Watch = function() error 'a mistake' end");
    EXPECT_TRUE(Play(game, "1........").casts.contains(whirl));
    EXPECT_THAT(game.errors, testing::Contains(testing::HasSubstr("a mistake")));
}

// The player lets go of the steering key in the moment in which he taps the ground.
TEST(HeroOrders, TapReplacesASkillThatWaitsWhileTheHeroIsSteered) {
    ValleyGame game;
    game.Play(sample::Evening::Login());
    for (const KeyCode key : {KeyCode::Alpha1, KeyCode::S, KeyCode::Alpha2}) {
        Input::Take({.kind = InputEvent::KeyDown, .id = int64_t(key)});
        game.Pass(0.2);
    }
    const Vec2 ground{400, 300};
    Input::Take({.kind = InputEvent::MouseDown, .position = ground});
    game.Pass(0.1);
    Input::Take({.kind = InputEvent::KeyUp, .id = int64_t(KeyCode::S)});
    Input::Take({.kind = InputEvent::MouseUp, .position = ground});
    const auto thrusts = [] {
        const CastSkillCommand* cast = EntityManager::MainPlayer()->RunningSkillCommand();
        return cast && cast->SkillID() == 112;
    };
    EXPECT_FALSE(game.Until(thrusts, 3));
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(HeroOrders, HeroIsSteeredForAsLongAsThePlayerLikesAlthoughTheAttackKeyIsHeld) {
    ValleyGame game;
    game.valley->SetHome(2, {50, 62});  // among slimes
    game.Play(sample::Evening::Login());
    const Creature& hero = *EntityManager::MainPlayer();
    Press(InputEvent::KeyDown, KeyCode::Space);
    ASSERT_TRUE(game.Until([&] { return hero.RunningSkillCommand(); }, 10));
    Press(InputEvent::KeyDown, KeyCode::S);
    ASSERT_TRUE(game.Until([&] { return hero.IsMoving() && !hero.RunningSkillCommand(); }, 3));
    EXPECT_FALSE(game.Until([&] { return hero.RunningSkillCommand(); }, 6));
    Press(InputEvent::KeyUp, KeyCode::S);
    EXPECT_TRUE(game.Until([&] { return hero.RunningSkillCommand(); }, 10)) << "then he returns to the fight";
    Press(InputEvent::KeyUp, KeyCode::Space);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// The hero dashes to his distant enemy for the skill, but doesn't get near enough, since he is steered away.
TEST(HeroOrders, SkillThatWaitsForAnEnemyIsForgottenWhileTheHeroIsSteered) {
    const ScratchFolder folder;
    ValleyGame game({}, Device::OffScreen(1280, 720), ValleyPlayer::Content(folder.path(), R"([
        {"kind": "Hero", "body": 11, "weapon": 1, "hp": 300, "speed": 4, "round": [[62, 54]], "skills": [101]},
        {"kind": "Hero", "body": 12, "weapon": 4, "hp": 300, "speed": 2, "round": [[62, 54]], "skills": [101, 111, 112]},
        {"name": "Boar", "kind": "Monster", "id": 2, "scene": 2, "body": 102, "hp": 9000, "round": [[50, 86]]}])"));
    game.valley->SetHome(2, {50, 80});
    game.Play(sample::Evening::Login());
    Creature& hero = *EntityManager::MainPlayer();
    ForEachOfKind(TYPE_MONSTER, [&](Creature& boar) { hero.SetCurrentTarget(&boar, true); });
    Press(InputEvent::KeyDown, KeyCode::S);
    game.Pass(0.3);
    Press(InputEvent::KeyDown, KeyCode::Alpha1);
    ASSERT_TRUE(game.Until([&] { return hero.RunningSkillCommand(); }, 3)) << "he dashes";
    game.Pass(5);
    Press(InputEvent::KeyUp, KeyCode::S);
    EXPECT_FALSE(game.Until([&] { return hero.RunningSkillCommand(); }, 6));
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(HeroOrders, AutomaticPlayThatWasAskedForBeforeLeavesTheRiderMounted) {
    ValleyGame game;
    game.valley->SetHome(2, {50, 62});
    game.Play(sample::Evening::Login());
    const Outcome seen = Play(game, "4\tr....................");
    EXPECT_TRUE(seen.rides);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(HeroOrders, HeroWhoWasSentToTheTrainRidesItOnce) {
    ValleyGame game;
    game.valley->SetHome(2, {90, 71.5f});
    game.Play(sample::Evening::Login());
    ScriptState::current().Run("require('lua.travel').To(2, 94.5, 71.5)");
    game.Play(sample::Hand::See("/Railway/Station/Ride"));
    game.Play(sample::Hand::Miss("/Railway/Station/Ride"));
    EXPECT_FALSE(game.Until([] { return sample::Hand::Sees("/Railway/Station/Ride"); }, 3));
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

}  // namespace
}  // namespace client
