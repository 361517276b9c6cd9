// Where a hero stands when he comes into the game: the first time at home, later where he was last.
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

void GameWorld::Remember(const Guest& guest) const {
    guest.own->scene = guest.hero.nature.scene;
    guest.own->place = guest.hero.place;
    guest.own->seen = now_;
    guest.own->heard = said_;
}

// To where he was last, if he was anywhere: he comes back to the game, or his client can't show him where he was sent.
void GameWorld::SendBack(Guest& guest) {
    if (guest.isHere) return;
    for (const Guest& each : guests_)  // he may be back before the news that his old line broke
        if (each.own == guest.own && each.isHere) Remember(each);
    const Belongings& own = *guest.own;
    Send(guest, own.scene ? own.scene : guest.hero.nature.scene, own.scene ? own.place : guest.hero.place);
}

}  // namespace sample
