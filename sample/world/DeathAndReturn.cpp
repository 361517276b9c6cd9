// Death and revival. Heroes revive soon, monsters after a while, and a boss is stronger each time.
#include "sample/world/GameWorld.h"

namespace sample {

// seconds until heroes, monsters and bosses revive
static constexpr float lifeless = 8, beastsStayAway = 50, bossSleeps = 90;
static constexpr int strongestBeast = 10;  // the highest level of monsters, so that newcomers can still escape them

// Kills the creature, which revives later. A monster also drops its items, and its attackers get credit for the kill.
// The message `Leaves` removes the monster at once, but clients show its body for as long as their tables say.
void GameWorld::Die(Being& being, const Being& killer) {
    being.goal = being.place;
    const bool isBeast = being.nature.kind == Kind::Monster;
    being.rest = being.isBoss() ? bossSleeps : isBeast ? beastsStayAway : lifeless;
    Chase(being, 0);
    Escape(being.handle);
    TellAll(being.nature.scene, Dies(being, killer.handle));
    if (!isBeast) return;
    if (!being.isBoss()) LeaveLoot(being);
    Credit(being);
    TellAll(being.nature.scene, Leaves(being));
    const int level = being.nature.level;
    const int learned = std::min(killer.nature.level, strongestBeast);
    Grow(being.nature, being.isBoss() ? level + 1 : std::max(level, learned));
}

void GameWorld::FellHeroes() {
    for (Guest& guest : guests_) {
        Being& hero = guest.hero;
        if (!guest.isHere || !hero.isAlive()) continue;
        hero.hp = 0;
        TellAll(hero.nature.scene, HpChanges(hero));
        Die(hero, hero);
    }
}

void GameWorld::Revive(Being& being) {
    being.hp = being.nature.hp;
    if (const Being* master = Find(being.master)) {
        TellAll(being.nature.scene, Leaves(being));  // removes the companion's body
        being.nature.round = {BesideHim(*master)};
    }
    being.StandAt(being.nature.round[being.next]);
    being.ready.clear();
    being.buffs.clear();
    being.handle = ++lastHandle_;  // clients treat it as a new creature
    TellAll(being.nature.scene, Announce(being, false, now_));
    if (being.isBoss()) TellAll(being.nature.scene, BossIs(being));
}

// Revives a hero where it has entered the map.
void GameWorld::Revive(Guest& guest) {
    Being& hero = guest.hero;
    // Monsters that still fight the companion stop, too, so that the hero revives in peace.
    if (const Being* companion = CompanionOf(guest)) Escape(companion->handle);
    hero.hp = hero.nature.hp;
    Ride(guest, false);  // the hero revives on foot
    StepIn(hero, guest.entry);
    const int scene = hero.nature.scene;
    TellAll(scene, Belongs(hero));
    TellAll(scene, HpChanges(hero));
}

}  // namespace sample
