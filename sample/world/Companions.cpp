// Who goes with a hero: a stag that carries him, and a fox that fights beside him.
#include "sample/world/GameWorld.h"

namespace sample {
namespace {

using namespace engine;

constexpr int stag = 21;
constexpr float pace = 1.8f;  // on the stag's back

}  // namespace

void GameWorld::Ride(Guest& guest, bool rides) {
    Being& hero = guest.hero;
    if (rides == (hero.mount != 0) || !hero.isAlive()) return;
    hero.mount = rides ? stag : 0;
    hero.nature.speed *= rides ? pace : 1 / pace;
    TellAll(hero.nature.scene, Rides(hero));
}

// Comes to every map with its hero.
void GameWorld::BringCompanion(const Guest& guest) {
    SendAwayCompanion(guest);
    if (companion_.name.empty()) return;
    Being& fox = beings_.emplace_back(Being{.nature = companion_, .handle = ++lastHandle_, .hp = companion_.hp});
    fox.master = guest.hero.handle;
    fox.nature.scene = guest.hero.nature.scene;
    fox.place = fox.goal = guest.hero.place + Vec2{1, -1};
    fox.nature.round = {fox.place};
    TellAll(fox.nature.scene, Announce(fox, false));
}

void GameWorld::SendAwayCompanion(const Guest& guest) {
    std::erase_if(beings_, [&](const Being& being) {
        const bool isHis = being.master == guest.hero.handle;
        if (isHis) TellAll(being.nature.scene, Leaves(being));
        return isHis;
    });
}

// Whom its hero strikes is its enemy, too; else it stays by his side.
void GameWorld::Follow(Being& companion, const Being& master) {
    constexpr float beside = 1.6f, lost = 25;
    const float away = Distance(companion.place, master.place);
    if (away > lost) {
        companion.place = companion.goal = master.place;
        return TellAll(companion.nature.scene, Stands(companion));
    }
    companion.nature.speed = std::max(master.nature.speed * 1.1f, 3.0f);
    companion.nature.round = {master.place};  // where it comes back when it falls
    if (away > 2 * beside && companion.rest == 0) {
        companion.rest = 0.3f;
        WalkTo(companion, master.place + (companion.place - master.place).normalized() * beside);
    }
}

}  // namespace sample
