// Skills of heroes and monsters on the meadow. The server decides what they do; effects, sounds and camera moves show
// it.
#include <boost/json/serialize.hpp>

#include "client/actor/ghosts/EffectGhostMotion.h"
#include "client/actor/model/Actor.h"
#include "client/effects/play/EffectAlarmRegion.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/entity/commands/CastSkillCommand.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityManager.h"
#include "client/gui/controls/CSGUICoolDown.h"
#include "client/hud/floating/CSGUIHUDPassiveSkill.h"
#include "client/scene/camera/CineMapCamera.h"
#include "client/scene/ground/GridMap.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/json/Json.h"
#include "engine/lua/ScriptState.h"
#include "engine/render/rig/Impulse.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/text/TextMeshGraphic.h"
#include "tests/sample/play/ValleyGame.h"

namespace client {
namespace {

using sample::Hand;
using testing::Contains;
using testing::IsSupersetOf;

// Records which skills, effects, texts, sounds and camera moves occurred during the game.
struct Sights {
    // ids of the skills that heroes cast, that monsters cast, and that moved their caster
    std::set<int> casts, beastsCasts, carried;
    std::set<std::string> effects, words;
    size_t ghosts = 0;
    int numbers = 0, sounds = 0, shakes = 0, buffs = 0, warnings = 0;
    float cameraMoves = 0;

    void Look() {
        const Creature& hero = *EntityManager::MainPlayer();
        for (auto& [handle, each] : EntityManager::Instance()->entities())
            if (const CastSkillCommand* cast = each ? each->RunningSkillCommand() : nullptr) {
                (each->IsEntityOf(TYPE_MONSTER) ? beastsCasts : casts).insert(cast->SkillID());
                if (cast->isMoving()) carried.insert(cast->SkillID());
            }
        for (const EffectGhostMotion* each : SceneObject::FindComponents<EffectGhostMotion>())
            ghosts = std::max(ghosts, each->ghostCount());
        for (const EffectObjectBase* each : SceneObject::FindComponents<EffectObjectBase>())
            if (each->effectInfo) effects.insert(each->effectInfo->assetbundleName);
        for (const CSGUIHUDController* each : SceneObject::FindComponents<CSGUIHUDController>()) {
            ++numbers;
            if (each->HUDText) words.insert(each->HUDText->text());
        }
        for (const AudioSource* each : SceneObject::FindComponents<AudioSource>())
            // sound group 102: hits
            sounds += each->isPlaying() && each->name().starts_with("Sound2D_102");
        shakes += ImpulseListener::ShakeAt(hero.GetPosition3D(), 1, false) != Vec3::zero;
        buffs += !hero.EntityAttr()->buffs.empty();
        warnings += int(EffectAlarmRegion::GetActiveAlarms().size());
        if (const CineMapCamera* camera = CineMapCamera::Instance())
            cameraMoves = std::max(cameraMoves, camera->cameraOffset->offset.length());
    }
};

// Writes a list of people with the heroes, their companion and one kind of monster, and returns its path.
fs::path Only(const ScratchFolder& folder, const std::string& beast) {
    const fs::path content = fs::absolute("sample/content");
    fs::create_directory_symlink(content / "config", folder / "config");
    fs::create_symlink(content / "english.json", folder / "english.json");
    const boost::json::value people = ParseJson(ReadTextFile(content / "people.json"), "people");
    boost::json::array chosen;
    for (const boost::json::value& each : people.as_array()) {
        auto has = [&](const char* field, std::string_view word) {
            const boost::json::value* value = each.as_object().if_contains(field);
            return value && value->as_string() == word;
        };
        if (has("kind", "Hero") || has("kind", "Pet") || has("name", beast)) chosen.push_back(each);
    }
    WriteAtomically(folder / "people.json", boost::json::serialize(chosen));
    return folder / "people.json";
}

struct SkilledGame : ValleyGame {
    Sights seen;
    explicit SkilledGame(Vec2 home, const fs::path& people = "sample/content/people.json")
        : ValleyGame({}, Device::OffScreen(1280, 720), people) {
        valley->SetHome(2, home);
    }
    // Enters the game with one of the three heroes, counted from 1.
    void Enter(int hero) {
        Play(Hand::Touch("Login/Panel/Enter"));
        Play(Hand::Touch(fmt::format("Heroes/Hero{}", hero)));
        Pass(1);
        Play(Hand::Touch("Heroes/Enter"));
        Play(Hand::See("skillbar"));
        Play(Hand::Miss("MapLoadingScreen"));
        Pass(2);
    }
    void Watch(double seconds) {
        for (const double end = now + seconds; now < end;) {
            Frame();
            seen.Look();
        }
    }
    // Uses a skill and returns how far it moved the hero.
    float Use(int slot) {
        const Vec3 from = EntityManager::MainPlayer()->GetPosition3D();
        Play(Hand::Touch(fmt::format("skillbar/Slot{}", slot)));
        Watch(3.5);
        return Distance(EntityManager::MainPlayer()->GetPosition3D(), from);
    }
};

Creature* TheBeast() {
    for (auto& [handle, each] : EntityManager::Instance()->entities())
        if (each && each->IsEntityOf(TYPE_MONSTER) && !each->IsDead()) return each.get();
    return nullptr;
}

TEST(HeroSkills, EachSkillShowsItsEffects) {
    SkilledGame game({46, 52});  // some steps away from the monsters
    game.Enter(2);
    EXPECT_GT(game.Use(2), 1) << "the dash moves the hero";
    EXPECT_GE(game.seen.ghosts, 2u) << "the dash leaves ghosts of the hero and his weapon behind";
    // In a fight a cast may fail: the hero is thrown, the cure cools down, or the target was just hit. So each skill is
    // tried several times.
    struct Wanted {
        int slot, skill;
        const char* effect;
    };
    for (const Wanted& each :
         {Wanted{3, 113, "effect/blaze.ab"}, {1, 111, "effect/whirl.ab"}, {4, 114, "effect/heal.ab"}})
        for (int i = 0; i < 20 && !(game.seen.casts.contains(each.skill) && game.seen.effects.contains(each.effect));
             ++i)
            game.Use(each.slot);
    const Sights& seen = game.seen;
    EXPECT_THAT(seen.casts, IsSupersetOf({111, 112, 113, 114}));
    EXPECT_THAT(seen.casts, Contains(115)) << "the whirl grows while it is held";
    EXPECT_THAT(seen.effects, IsSupersetOf({"effect/whirl.ab", "effect/dash.ab", "effect/fireball.ab",
                                            "effect/blaze.ab", "effect/hit.ab", "effect/heal.ab"}));
    EXPECT_GT(seen.sounds, 0);
    EXPECT_GT(seen.shakes, 0);
    EXPECT_GT(seen.buffs, 0) << "healing also strengthens the hero";

    ScriptState::current().Run("HoldAttack(true)");
    auto isChain = [&] {
        game.seen.Look();
        return seen.casts.contains(101) && seen.casts.contains(102) && seen.casts.contains(103);
    };
    EXPECT_TRUE(game.Until(isChain, 30)) << "holding the attack gives a chain of three attacks";
    ScriptState::current().Run("HoldAttack(false)");
    game.Watch(1);
    EXPECT_GT(seen.numbers, 0);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(HeroSkills, KnightLeapsAmongTheMonsters) {
    SkilledGame game({50, 51});
    game.Enter(1);
    EXPECT_NEAR(EntityManager::MainPlayer()->Dir(), 20, 1) << "as the meadow's row says";
    float highest = 0;
    game.Play(Hand::Touch("skillbar/Slot3"));
    for (const double end = game.now + 6; game.now < end;) {
        game.Watch(0.05);
        const Vec3 place = EntityManager::MainPlayer()->GetPosition3D();
        float ground = place.y;
        GridMap::Instance().DetectGround(place.x, place.z, ground);
        highest = std::max(highest, place.y - ground);
    }
    EXPECT_THAT(game.seen.casts, Contains(116));
    EXPECT_GT(highest, 0.4f) << "the hero flies through the air";
    EXPECT_THAT(game.seen.effects, Contains("effect/slam.ab"));
    EXPECT_GT(game.seen.cameraMoves, 0.1) << "the camera dips when he lands";
    EXPECT_GT(game.seen.numbers, 0);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(HeroSkills, MageCallsDownStarsWithACastBar) {
    SkilledGame game({50, 51});
    game.Enter(3);
    game.Play(Hand::Touch("skillbar/Slot1"));
    ASSERT_TRUE(game.Until([] { return Hand::Sees("chant/Panel"); }, 10));
    const auto* bar = SceneObject::Find("chant/Panel/Fill")->GetComponent<UIImage>();
    game.Watch(0.5);
    const float before = bar->fillAmount();
    game.Watch(1);
    EXPECT_GT(before, bar->fillAmount() + 0.2f) << "the cast bar runs down";
    game.Watch(3);
    EXPECT_FALSE(Hand::Sees("chant/Panel"));
    EXPECT_EQ(EntityManager::MainPlayer()->actor()->actorAnimator()->speed, 1) << "he stands as usual again";
    EXPECT_THAT(game.seen.effects, Contains("effect/star.ab"));
    EXPECT_GT(game.seen.cameraMoves, 1) << "the camera shows more of the sky";
    EXPECT_GT(game.seen.numbers, 0);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// Returns how much brighter this pixel gets within half a second after an effect has begun at `place`, from 0 to 1.
float FlashOf(ValleyGame& game, int effectID, const Vec3& place) {
    const Vec3 pixel = Camera::main()->WorldToScreen(place);
    const auto light = [&] {
        Render::draws = true;
        game.Frame();
        Render::draws = false;
        return Render::screen().Read().At(int(pixel.x), int(pixel.y)).g;
    };
    const float before = light();
    float brightest = before;
    EffectObject* effect = nullptr;
    EXPECT_TRUE(EffectSystemLocator::effectManager->PlayEffect(effect, effectID, 0, place));
    for (int i = 0; i < 10; ++i) brightest = std::max(brightest, light());
    return brightest - before;
}

// Hits burst in the middle of the body, which mustn't hide them.
TEST(HeroSkills, HitsAreSeenOnTheGiant) {
    const ScratchFolder folder;
    const fs::path people = Only(folder, "苔石巨人");
    WriteAtomically(people, R"([
        {"kind": "Hero", "body": 11, "weapon": 1, "hp": 300, "speed": 3.4, "blow": 12, "round": [[50, 51]], "skills": [101]},
        {"kind": "Hero", "body": 12, "weapon": 4, "hp": 300, "speed": 3.4, "blow": 12, "round": [[50, 51]], "skills": [101]},
        {"name": "Golem", "kind": "Monster", "id": 3, "scene": 2, "body": 103, "hp": 150, "round": [[54, 58]]}])");
    SkilledGame game({50, 51}, people);
    game.Enter(2);
    game.Pass(12);  // the golem's cut-scene has to end first
    const Vec3 middle = TheBeast()->GetHitMassCenter();
    game.TakePicture("golem");
    for (const int hit : {3, 5}) EXPECT_GT(FlashOf(game, hit, middle), 0.2f) << "effect " << hit;
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// ---- monsters

const creature_attr& Life(const Creature& creature) {
    return dynamic_cast<const creature_attr&>(*creature.EntityAttr());
}

// The boar's lane is shown before it charges, and it runs past the hero.
TEST(MonsterSkills, BoarChargesThroughAHeroInItsLane) {
    const ScratchFolder folder;
    SkilledGame game({60, 78}, Only(folder, "野猪"));
    game.Enter(2);
    game.Play(Hand::Touch("skillbar/Slot3"));
    const Creature& hero = *EntityManager::MainPlayer();
    const Creature* runner = nullptr;
    auto charges = [&] {
        game.seen.Look();
        for (auto& [handle, each] : EntityManager::Instance()->entities())
            if (const CastSkillCommand* cast = each ? each->RunningSkillCommand() : nullptr;
                cast && cast->SkillID() == 205 && Distance(each->GetPosition3D(), hero.GetPosition3D()) < 6)
                runner = each.get();
        return runner != nullptr;
    };
    // A hit by the hero or his fox may stop the boar, so the test watches up to ten charges.
    bool isBehindHim = false;
    for (int i = 0; i < 10 && !isBehindHim; ++i) {
        runner = nullptr;
        if (!game.Until(charges, 20)) game.Use(3);
        if (!runner) continue;
        game.Watch(0.3);
        const uint64_t health = Life(hero).hp();
        const Vec3 from = runner->GetPosition3D();
        game.Watch(1.3);
        isBehindHim =
            Distance(runner->GetPosition3D(), from) > Distance(hero.GetPosition3D(), from) && Life(hero).hp() < health;
    }
    EXPECT_TRUE(isBehindHim);
    EXPECT_GT(game.seen.warnings, 0);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(MonsterSkills, SecondStunLastsUntilItsOwnEnd) {
    ValleyGame game;
    game.Play(sample::Evening::Login());
    constexpr uint32_t dizzy = 1 << 21;
    const auto isDazed = [] { return EntityManager::MainPlayer()->GetAbnormalCondition(dizzy); };
    for (int blow = 0; blow < 2; ++blow) {
        ScriptState::current().Run("OnRecvPacket(200, 20, 1)");
        game.Pass(0.6);
        EXPECT_TRUE(isDazed());
    }
    game.Pass(0.6);
    EXPECT_FALSE(isDazed());
}

// The thrust and the blow that follows it take more than a second, in which the hero can't cast anything else.
TEST(HeroSkills, SkillPressedDuringAThrustFollowsIt) {
    SkilledGame game({46, 52});
    game.Enter(2);
    const auto press = [&](int slot) { ScriptState::current().Run(fmt::format("UseSkill({})", slot)); };
    press(2);
    game.Watch(0.5);
    press(4);
    press(2);  // The thrust cools down, so that this press changes nothing.
    game.Watch(3);
    EXPECT_THAT(game.seen.casts, IsSupersetOf({112, 114}));
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// Players press the attack key again and again, also right after the key of a skill.
TEST(HeroSkills, AttackPressedAfterAWaitingSkillFollowsIt) {
    SkilledGame game({50, 56});  // among the monsters
    game.Enter(2);
    const auto run = [&](const char* order, double seconds) {
        ScriptState::current().Run(order);
        game.Watch(seconds);
    };
    run("UseSkill(2)", 0.9);
    run("UseSkill(1)", 0.2);
    for (int i = 0; i < 3; ++i) run("HoldAttack(true) HoldAttack(false)", 0.2);
    game.Watch(5);
    EXPECT_THAT(game.seen.casts, IsSupersetOf({112, 111, 101}));
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(HeroSkills, HeroWhoHealsOnHisWayWalksOn) {
    SkilledGame game({46, 52});
    game.Enter(2);
    const auto arrives = [&](const Vec2& place) {
        game.Watch(7);
        return Distance(EntityManager::MainPlayer()->GetPosition3D().xz(), place) < 1;
    };
    ScriptState::current().Run("UseSkill(2)");
    game.Watch(0.5);
    ScriptState::current().Run("UseSkill(4) require('lua.travel').To(2, 48, 42)");
    EXPECT_TRUE(arrives({48, 42})) << "he casts the heal after the thrust, when he is on his way already";
    EXPECT_THAT(game.seen.casts, IsSupersetOf({112, 114}));

    game.Watch(8);  // the heal cools down
    game.seen.casts.clear();
    ScriptState::current().Run("require('lua.travel').To(2, 46, 52)");
    game.Watch(0.5);
    ScriptState::current().Run("UseSkill(4)");
    EXPECT_TRUE(arrives({46, 52}));
    EXPECT_THAT(game.seen.casts, Contains(114));
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// The client creates the hero anew on each map. A cast that the server refuses would start the whole cooldown again.
TEST(HeroSkills, SkillStillCoolsDownOnTheNextMap) {
    SkilledGame game({44, 46});
    game.Enter(2);
    const auto heal = [&] {
        game.seen.casts.clear();
        ScriptState::current().Run("UseSkill(4)");
        game.Watch(0.5);
        return game.seen.casts.contains(114);
    };
    EXPECT_TRUE(heal());
    ScriptState::current().Run("require('lua.travel').To(1, 60, 41)");
    game.Play(Hand::See("MapLoadingScreen", 10));
    game.Play(Hand::Miss("MapLoadingScreen"));
    EXPECT_FALSE(heal());
    const auto* button = SceneObject::Find("skillbar/Slot4")->GetComponent<CSGUICoolDown>();
    EXPECT_TRUE(game.Until([&] { return !button->IsCoolingDown(); }, 10));
    EXPECT_TRUE(heal());
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// A hero who leaves the ring on the ground isn't hit.
TEST(MonsterSkills, GiantLeapsToWhereTheHeroStood) {
    const ScratchFolder folder;
    SkilledGame game({66, 99}, Only(folder, "苔石巨人"));
    game.Enter(2);
    game.Pass(8);  // The giant needs this time to wake up.
    // The giant may be too far away at first.
    for (int i = 0; i < 8 && game.seen.beastsCasts.empty(); ++i) game.Use(3);
    const Creature& giant = *TheBeast();
    auto leaps = [&] {
        game.seen.Look();
        const CastSkillCommand* cast = giant.RunningSkillCommand();
        return cast && cast->SkillID() == 204 && !EffectAlarmRegion::GetActiveAlarms().empty();
    };
    const Creature& hero = *EntityManager::MainPlayer();
    // The hero can't step aside while another hit throws him or has killed him; then the next leap counts.
    bool isMissed = false;
    for (int i = 0; i < 10 && !isMissed; ++i) {
        game.Use(3);  // The giant doesn't look for a hero who has revived, so the hero attacks again.
        game.Until([&] { return !leaps(); }, 10);
        if (!game.Until(leaps, 20)) continue;
        const Vec3 place = hero.GetPosition3D();
        const Vec3 ring = EffectAlarmRegion::GetActiveAlarms().back()->transform().position();
        EXPECT_LT(Distance(ring.xz(), place.xz()), 3);
        const uint64_t health = Life(hero).hp();
        game.seen.words.clear();
        ScriptState::current().Run(fmt::format("require('lua.travel').To(2, {}, {})", place.x - 7, place.z - 3));
        game.Watch(3);
        isMissed = game.seen.words.contains("MISS");
        if (!isMissed) continue;
        EXPECT_GE(Life(hero).hp(), health);
        EXPECT_LT(Distance(giant.GetPosition3D().xz(), ring.xz()), 3);
    }
    EXPECT_TRUE(isMissed);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// The giant dies from the second hit, before it leaps.
TEST(MonsterSkills, WarningRingVanishesWhenTheGiantDies) {
    const ScratchFolder folder;
    const fs::path people = Only(folder, "苔石巨人");
    WriteAtomically(people, R"([
        {"kind": "Hero", "body": 11, "weapon": 1, "hp": 9000, "speed": 3.4, "blow": 60, "round": [[50, 51]], "skills": [101]},
        {"name": "Golem", "kind": "Monster", "id": 3, "scene": 2, "body": 103, "boss": true, "hp": 150, "speed": 0.9,
         "blow": 1, "skills": [204], "round": [[50, 56]]}])");
    SkilledGame game({50, 51}, people);
    game.Enter(1);
    game.Pass(8);
    const Creature& giant = *TheBeast();
    game.Play(Hand::Press(KeyCode::Space));
    const auto rings = [] { return EffectAlarmRegion::GetActiveAlarms().size(); };
    ASSERT_TRUE(game.Until([&] { return rings() > 0; }, 20));
    const double begin = game.now;
    while (!giant.IsDead() && game.now < begin + 2.2) game.Play(Hand::Press(KeyCode::Space));
    ASSERT_TRUE(giant.IsDead()) << "the giant leapt before it died";
    EXPECT_EQ(rings(), 0u);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// On auto-play, once the player has attacked the giant, the hero stays in the red ring and dies.
TEST(MonsterSkills, GiantDefeatsAHeroOnAutoPlay) {
    const ScratchFolder folder;
    SkilledGame game({66, 99}, Only(folder, "苔石巨人"));
    game.valley->SetHomeFor("Boss");
    game.Enter(2);
    game.Pass(14);                      // Waits for the end of the giant's cut-scene.
    game.valley->SetHome(2, {62, 82});  // The hero revives here.
    game.Play(Hand::Press(KeyCode::Space));
    game.Play(Hand::Touch("skillbar/Alone"));
    const auto isDead = [] { return EntityManager::MainPlayer() && EntityManager::MainPlayer()->IsDead(); };
    EXPECT_TRUE(game.Until(isDead, 120));
    game.Pass(150);
    EXPECT_EQ(game.valley->BelongingsOf("Traveller").giants, 0);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// A hero of level 3 needs a minute for the giant, and all his skills.
TEST(MonsterSkills, FightWithTheGiantIsLongAndDangerous) {
    const ScratchFolder folder;
    SkilledGame game({66, 99}, Only(folder, "苔石巨人"));
    game.valley->SetHomeFor("Boss");
    game.Enter(2);
    game.Pass(8);
    const auto boss =
        std::ranges::find(sample::Evening::scenes(), std::string_view("Boss"), &sample::Evening::Scene::name);
    const SequenceHandle fight = RunSequence(boss->play());
    const double begin = game.now;
    double least = 1;
    bool takesHeart = false, isWarned = false;
    auto isOver = [&] {
        game.seen.Look();
        if (const Creature* hero = EntityManager::MainPlayer())
            least = std::min(least, double(Life(*hero).hp()) / double(Life(*hero).maxHP()));
        for (const CSGUIHUDPassiveSkill* each : SceneObject::FindComponents<CSGUIHUDPassiveSkill>())
            takesHeart |= each->sceneObject().activeInHierarchy();
        for (const TextMeshGraphic* each : SceneObject::FindComponents<TextMeshGraphic>())
            isWarned |= each->text().find("leave the red ring") != std::string::npos;
        return game.valley->BelongingsOf("Traveller").giants > 0;
    };
    ASSERT_TRUE(game.Until(isOver, 300));
    fmt::print("he fell after {:.0f} s and left the hero {:.0f} % at the least\n", game.now - begin, least * 100);
    EXPECT_GT(game.now - begin, 40);
    EXPECT_LT(game.now - begin, 240);
    EXPECT_LT(least, 0.8);
    EXPECT_THAT(game.seen.beastsCasts, IsSupersetOf({203, 204}));
    EXPECT_THAT(game.seen.carried, Contains(211))
        << "the fox leaps; the giant leaps only at heroes who aren't beside it already";
    EXPECT_TRUE(isWarned) << "scripts warn of the first leap";
    EXPECT_TRUE(takesHeart) << "a hard hit gives the hero new strength";
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

}  // namespace
}  // namespace client
