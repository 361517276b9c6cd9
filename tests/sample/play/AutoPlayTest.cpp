#include <malloc.h>

#include "client/entity/commands/CastSkillCommand.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/models/SkillModel.h"
#include "client/entity/world/EntityManager.h"
#include "client/gamestate/ai/player/AutoPlayLoot.h"
#include "client/scene/camera/CineMapCamera.h"
#include "engine/render/rig/CameraPostProcessing.h"
#include "tests/sample/play/ValleyGame.h"

#if defined(__has_feature) && __has_feature(address_sanitizer)
#include <sanitizer/allocator_interface.h>
#endif

namespace client {
namespace {

size_t HeapInUse() {
#if defined(__has_feature) && __has_feature(address_sanitizer)
    return __sanitizer_get_current_allocated_bytes();
#else
    return mallinfo2().uordblks;
#endif
}

// Next() returns the skill of each cast once; null if the creature has begun no new cast.
struct Casts {
    int last = 0;
    const skillconfig* Next(const Creature& creature) {
        const CastSkillCommand* cast = creature.RunningSkillCommand();
        const bool isNew = cast && std::exchange(last, cast->guid) != cast->guid;
        return isNew ? SkillModel::GetSkill(cast->SkillID()) : nullptr;
    }
};

// Counts what happened while the hero fought on his own, and measures how long he stood idle.
struct Diary {
    std::map<std::string, int> times{
        {"he found a monster", 0},  {"he used a skill", 0}, {"he healed himself", 0},  {"he dashed at one", 0},
        {"he picked up a drop", 0}, {"he died", 0},         {"his sight narrowed", 0}, {"he went on after a death", 0},
        {"his pet followed", 0},    {"his pet fought", 0},  {"his pet healed him", 0}, {"his pet came back", 0}};
    float idle = 0, longestIdle = 0;  // in seconds: how long the hero has been idle now, and the longest time so far

    void Write(float seconds, const sample::GameWorld::Belongings& own) {
        Creature* hero = EntityManager::MainPlayer();
        if (!hero) return;
        WriteHero(*hero, own);
        const bool stands = !hero->IsDead() && !hero->IsRunningMainCommand() && hero->Distance2D(place_) < 0.05f;
        idle = stands && HasSomethingToDo(*hero) ? idle + seconds : 0;
        longestIdle = std::max(longestIdle, idle);
        place_ = hero->GetPosition3D();
        for (auto& [handle, each] : EntityManager::Instance()->entities())
            if (each && each->IsEntityOf(TYPE_PLAYER_PET)) return WritePet(*each, *hero);
    }

private:
    void WriteHero(const Creature& hero, const sample::GameWorld::Belongings& own) {
        const Creature* target = hero.CurrentTarget();
        if (target && std::exchange(target_, target->handle()) != target->handle()) ++times["he found a monster"];
        if (const skillconfig* skill = heroCasts_.Next(hero)) {
            ++times[skill->isHealSkill ? "he healed himself" : "he used a skill"];
            const int thrust = 112;
            if (skill->id == thrust) ++times["he dashed at one"];
            if (std::exchange(hasDied_, false)) ++times["he went on after a death"];
        }
        int64_t things = 0;
        for (auto& [id, count] : own.things) things += count;
        if (std::exchange(things_, things) < things) ++times["he picked up a drop"];
        if (hero.IsDead() && !wasDead_) ++times["he died"];
        if (hero.IsDead() && Edges() > 0.3f) ++times["his sight narrowed"];
        hasDied_ |= wasDead_ = hero.IsDead();
    }
    // Returns how dark the edges of the picture are.
    static float Edges() {
        const CineMapCamera* camera = CineMapCamera::Instance();
        return camera ? camera->cameraOffset->GetComponent<CameraPostProcessing>()->profile->vignette->intensity.value
                      : 0;
    }
    void WritePet(const Creature& pet, const Creature& hero) {
        const std::string state = pet.CurrentAIState();
        if (std::exchange(petState_, state) != state && state == "follow") ++times["his pet followed"];
        if (const skillconfig* skill = petCasts_.Next(pet)) {
            if (!skill->isHealSkill)
                ++times["his pet fought"];
            else if (pet.CurrentTarget() == &hero)
                ++times["his pet healed him"];
            petWasInFight_ = true;
        }
        const bool isBeside = state == "idle" && pet.Distance2D(hero) < 2.5f;
        if (isBeside && std::exchange(petWasInFight_, false)) ++times["his pet came back"];
    }
    // Returns whether there is something to fight or to pick up within the reach of the auto-play settings.
    static bool HasSomethingToDo(Creature& hero) {
        constexpr float aware = 10;
        if (AutoPlayLoot::LookForClosestDropObject(hero)) return true;
        for (auto& [handle, each] : EntityManager::Instance()->entities())
            if (each && each->IsEntityOf(TYPE_MONSTER) && !each->IsDead() && hero.IsAttackable(*each) &&
                each->Distance2D(hero) < aware)
                return true;
        return false;
    }

    Casts heroCasts_, petCasts_;
    Vec3 place_;
    int64_t target_ = 0, things_ = std::numeric_limits<int64_t>::max();
    std::string petState_;
    bool wasDead_ = false, hasDied_ = false, petWasInFight_ = false;
};

}  // namespace

// Plays for ten minutes, or for AUTOPLAY_MINUTES. Memory use must not grow, however long it takes.
TEST(AutoPlay, HeroFightsAloneWithoutGettingStuckOrLeaking) {
    const char* wish = getenv("AUTOPLAY_MINUTES");
    const int minutes = wish ? std::atoi(wish) : 10;
    ScratchFolder folder;  // In this copy of the world the hero has few hit points, so that he dies now and then.
    fs::create_directory_symlink(fs::absolute("sample/content/config"), folder / "config");
    std::vector<sample::Nature> people = People();
    people[1].hp = 12;
    WriteAtomically(folder / "people.json", WriteJson(people));
    ValleyGame game({}, Device::OffScreen(1280, 720), folder / "people.json");
    game.valley->SetHome(2, {50, 51});
    game.Play(sample::Evening::Login());
    game.Play(sample::Hand::Touch("skillbar/Alone"));

    Diary diary;
    size_t first = 0;
    for (int minute = 1; minute <= minutes && game.errors.empty(); ++minute) {
        constexpr float step = 0.1f;
        for (const double end = game.now + 60; game.now < end;) {
            game.Frame(step);
            diary.Write(step, game.valley->BelongingsOf("Traveller"));
            if (!sample::Hand::Sees("Farewell/Panel/Stay")) continue;
            // Auto-play pauses once the golem is dead, so it is switched on again.
            game.Play(sample::Hand::Touch("Farewell/Panel/Stay"));
            game.Play(sample::Hand::Touch("skillbar/Alone"));
        }
        if (minute % 10 != 0) continue;
        if (first == 0) first = HeapInUse();
        fmt::print("after {} minutes: {:.1f} MB\n", minute, double(HeapInUse()) / 1e6);
        std::fflush(stdout);
    }
    for (auto& [what, count] : diary.times) {
        fmt::print("{}: {}\n", what, count);
        EXPECT_GT(count, 0) << what;
    }
    fmt::print("he stood about for {:.1f} s at most\n", diary.longestIdle);
    EXPECT_LT(diary.longestIdle, 10);
    EXPECT_THAT(game.errors, testing::IsEmpty());
    if (minutes > 10) EXPECT_LT(double(HeapInUse()), double(first) * 1.05);
}

}  // namespace client
