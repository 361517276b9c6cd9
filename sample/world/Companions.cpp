// The companions of a hero: a stag to ride, and a fox that fights beside the hero. The hero's client controls the fox.
#include "sample/world/GameWorld.h"

namespace sample {
namespace {

using namespace engine;

constexpr int stag = 21;
constexpr float pace = 1.8f;  // factor for the hero's speed on the stag

}  // namespace

// Returns the place beside the hero where the client keeps the fox (petaiconfig.json). If the fox appeared elsewhere,
// it would have to walk there first. Slow devices let it start late, and until then other players would see it in the
// wrong place.
Vec2 GameWorld::BesideHim(const Being& hero) {
    constexpr float angle = 100, away = 1.5f;
    return hero.place + HeadingDirection(hero.heading + angle).xz() * away;
}

void GameWorld::Ride(Guest& guest, bool rides) {
    Being& hero = guest.hero;
    if (rides == (hero.mount != 0) || !hero.isAlive()) return;
    hero.mount = rides ? stag : 0;
    SetSpeed(hero, hero.nature.speed * (rides ? pace : 1 / pace));
    TellAll(hero.nature.scene, Rides(hero));
    KeepPace(guest);
}

// Makes the fox appear beside its hero, on each map that the hero enters.
void GameWorld::BringCompanion(const Guest& guest) {
    SendAwayCompanion(guest);
    if (companion_.name.empty()) return;
    Being& fox = beings_.emplace_back(Being{.nature = companion_, .handle = ++lastHandle_});
    Grow(fox.nature, guest.hero.nature.level);
    fox.hp = fox.nature.hp;
    fox.master = guest.hero.handle;
    fox.ready = guest.own->companionReady;
    fox.nature.scene = guest.hero.nature.scene;
    fox.nature.speed = guest.hero.nature.speed * 1.2f;
    fox.StandAt(BesideHim(guest.hero));
    fox.nature.round = {fox.place};
    TellAll(fox.nature.scene, Announce(fox, false, now_));
}

void GameWorld::SendAwayCompanion(const Guest& guest) {
    std::erase_if(beings_, [&](const Being& being) {
        const bool isHis = being.master == guest.hero.handle;
        if (isHis) guest.own->companionReady = being.ready;
        if (isHis) TellAll(being.nature.scene, Leaves(being));
        return isHis;
    });
}

Being* GameWorld::CompanionOf(const Guest& guest) {
    for (Being& being : beings_)
        if (being.master == guest.hero.handle) return &being;
    return nullptr;
}

void GameWorld::CompanionCasts(Guest& guest, const Wish& wish) {
    Being* companion = CompanionOf(guest);
    if (!companion || !companion->isAlive()) return;
    if (WhyNot(*companion, wish) != 0) {
        if (wish.move.x > 0) PutBack(guest, *companion);
        return;
    }
    companion->heading = float(wish.heading % 360);
    CoolDown(*companion, *skills_.Find(wish.skill));
    Cast(*companion, *skills_.Find(wish.skill), TargetInReach(*companion, wish), wish.move, 0);
    if (wish.move.x > 0) companion->StandAt(wish.move);
}

// Teleports the fox to its hero if it has fallen far behind.
void GameWorld::FetchCompanion(Guest& guest) {
    constexpr float lost = 25;
    Being* companion = CompanionOf(guest);
    if (!companion || !companion->isAlive() || Distance(companion->place, guest.hero.place) < lost) return;
    companion->StandAt(BesideHim(guest.hero));
    TellAll(companion->nature.scene, Jumps(*companion));
}

// Changes the creature's speed. Its client learns of it later, and moves the creature at the former speed until then.
void GameWorld::SetSpeed(Being& being, float speed) const {
    being.formerSpeed = std::exchange(being.nature.speed, speed);
    being.formerUntil = now_ + double(longestStall);
}

// Keeps the fox faster than its hero, so that it can catch up.
void GameWorld::KeepPace(Guest& guest) {
    Being* companion = CompanionOf(guest);
    if (!companion) return;
    SetSpeed(*companion, guest.hero.nature.speed * 1.2f);
    TellAll(companion->nature.scene, Speeds(*companion));
}

}  // namespace sample
