// Where heroes appear: at first at their home, later where they were last. If somebody stands there, they appear nearby.
#include "engine/math/Quat.h"
#include "sample/world/GameWorld.h"

namespace sample {

using namespace engine;

void GameWorld::SetHome(int scene, const Vec2& place) {
    std::scoped_lock guard(lock_);
    for (Nature& hero : heroes_) {
        hero.scene = scene;
        hero.round = {place};
    }
}

void GameWorld::SetHomeFor(const std::string& eveningScene) {
    static const std::map<std::string, Vec2> homes{{"Fight", {50, 51}}, {"Ride", {50, 51}}, {"Boss", {65, 100}}};
    if (auto home = homes.find(eveningScene); home != homes.end()) SetHome(2, home->second);
    if (eveningScene == "Boss") newcomersLevel_ = 3;
}

// Stores what the hero finds again after a new login. A dead hero is back where and as he would have revived.
void GameWorld::Remember(const Guest& guest) const {
    const Being& hero = guest.hero;
    guest.own->scene = hero.nature.scene;
    guest.own->place = hero.isAlive() ? hero.place : guest.entry;
    guest.own->wounds = hero.isAlive() ? hero.nature.hp - hero.hp : 0;
    guest.own->seen = now_;
    guest.own->ready = hero.ready;
    guest.own->toldUntil = hero.toldUntil;
    guest.own->heard = said_;
}

// Moves the hero to where it last left a map, or to its home if it has never been on one. Used after a login, and if
// the client can't show the map to which the hero was sent.
void GameWorld::SendBack(Guest& guest) {
    if (guest.isHere) return;
    const Belongings& own = *guest.own;
    Send(guest, own.scene ? own.scene : guest.hero.nature.scene, own.scene ? own.place : guest.hero.place);
}

// Returns the place near the hero where heroes enter the map, or nullopt if there is none within 3 metres. Around such
// a place there is room for several heroes; elsewhere a place beside the hero may be inside a wall.
std::optional<Vec2> GameWorld::EntryNear(const Being& hero) const {
    constexpr float near = 3;
    const auto isNear = [&](int scene, const Vec2& place) {
        return scene == hero.nature.scene && Distance(place, hero.place) < near;
    };
    for (const Nature& each : heroes_)
        if (isNear(each.scene, each.round[0])) return each.round[0];
    for (const Gate& gate : gates_)
        if (const Vec2 place{float(gate.toPosx), float(gate.toPosy)}; isNear(gate.toSceneid, place)) return place;
    return std::nullopt;
}

// Puts the hero at this place. If somebody stands there, looks for a free place around the nearby entry of the map.
void GameWorld::StepIn(Being& hero, const Vec2& place) {
    constexpr float apart = 0.8f;
    constexpr int most = 20;
    hero.StandAt(place);
    const std::optional<Vec2> middle = EntryNear(hero);
    for (int i = 1; middle && i < most && IsTaken(hero.place, hero, apart); ++i)
        hero.StandAt(*middle + HeadingDirection(137.5f * float(i)).xz() * (0.65f * std::sqrt(float(i + 1))));
}

}  // namespace sample
