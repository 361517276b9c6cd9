// How heroes get about: on foot, as far as their clients can be believed, and from map to map, by gates and by train.
// What they see when they come, and lose when they go.
#include "sample/world/GameWorld.h"

namespace sample {

static constexpr uint8_t Travel = 3;  // of the valley's messages

static float DistanceToWay(const Vec2& point, const Vec2& from, const Vec2& to) {
    const Vec2 way = to - from;
    const float length = way.sqrLength();
    const float share = length > 0 ? std::clamp(Dot(point - from, way) / length, 0.0f, 1.0f) : 0;
    return Distance(point, from + way * share);
}

// Accepts a position that the client reports if the creature can have reached it. The client is ahead of the server by
// the time that its message took. After a stalled connection, all its messages arrive at once: then the creature may
// have walked during the whole time for which the server has no report yet. The client may also be behind, since a slow
// device loses time.
void GameWorld::Walks(Guest& guest, Being& walker, Reader& in) {
    constexpr float slack = 2.5f;
    constexpr double longestSilence = 3;  // seconds; a longer time without reports counts as this long
    const Vec2 from = in.ReadPlace();
    in.Read<int32_t>();
    const Vec2 to = in.ReadPlace();
    if (!walker.isAlive()) return;
    // Its client may hear of what dazes it a moment later.
    const bool isDazed = now_ < walker.dazedUntil - 0.5;
    const double toldUntil = std::max(walker.toldUntil, now_ - longestSilence);
    const float speed = walker.nature.speed, gone = Distance(from, walker.start);
    const bool isPossible = gone <= slack + speed * float(now_ - toldUntil);
    if (isDazed || (!isPossible && DistanceToWay(from, walker.start, walker.place) > slack))
        return PutBack(guest, walker);
    walker.toldUntil = std::min(now_, toldUntil + double(gone / speed));
    walker.StandAt(from);
    walker.goal = to;
    TellAll(walker.nature.scene, Moves(walker), &guest);
}

// Where the valley has it, and there it stays: its client has stopped it, and says nothing of that.
void GameWorld::PutBack(Guest& guest, Being& being) {
    being.goal = being.place;
    Tell(guest, Belongs(being));
    TellAll(being.nature.scene, Stands(being), &guest);
}

// To another place, of this map or another. Nobody sees him until his client has the map.
void GameWorld::Send(Guest& guest, int scene, const Vec2& place) {
    Leave(guest);
    guest.hero.nature.scene = scene;
    guest.hero.StandAt(guest.entry = place);
    for (const Map& map : maps_)
        if (map.id == scene) guest.hero.heading = float(map.defaultDirection);
    Tell(guest, {valley, Travel, Fields() << int32_t(scene) << place.x << place.y});
}

void GameWorld::Arrive(Guest& guest) {
    if (std::exchange(guest.isHere, true)) return;
    StepIn(guest);
    const int scene = guest.hero.nature.scene;
    Tell(guest, StandingHedges(scene));  // who comes back to a map that he still has doesn't ask
    Tell(guest, Announce(guest.hero, true, now_));
    for (const Buff& buff : guest.hero.buffs) Tell(guest, Gets(guest.hero, buff, now_));
    for (const Being& being : beings_)
        if (being.nature.scene == scene && being.isAlive()) Show(guest, being);
    for (const Guest& other : guests_)
        if (&other != &guest && other.isHere && other.hero.nature.scene == scene) Show(guest, other.hero);
    for (const Drop& drop : drops_)
        if (drop.scene == scene) Tell(guest, Lies(drop));
    TellAll(scene, Announce(guest.hero, false, now_), &guest);
    Tell(guest, Weather());
    BringCompanion(guest);
    Greet(guest);
}

void GameWorld::Leave(Guest& guest) {
    if (!guest.isHere) return;
    SendAwayCompanion(guest);  // he sees it go, too
    guest.isHere = false;
    const int scene = guest.hero.nature.scene;
    Remember(guest);
    Escape(guest.hero.handle);
    for (const Being& being : beings_)
        if (being.nature.scene == scene) Tell(guest, Leaves(being));  // he sees them no more
    for (const Guest& other : guests_)
        if (other.isHere && other.hero.nature.scene == scene) Tell(guest, Leaves(other.hero));
    for (const Drop& drop : drops_)
        if (drop.scene == scene) Tell(guest, Gone(drop));
    TellAll(scene, Leaves(guest.hero));
}

// None when he isn't there.
const GameWorld::Gate* GameWorld::GateUnder(const Being& hero, int teleport) const {
    for (const Gate& gate : gates_) {
        const Vec2 place{float(gate.posx), float(gate.posy)};
        if (gate.id == teleport && gate.fromSceneid == hero.nature.scene &&
            Distance(hero.place, place) < gate.clientRange + 1.5f)
            return &gate;
    }
    return nullptr;
}

void GameWorld::Pass(Guest& guest, int teleport) {
    const Gate* gate = GateUnder(guest.hero, teleport);
    if (gate) Send(guest, gate->toSceneid, {float(gate->toPosx), float(gate->toPosy)});
}

// His client plays the ride. For the others he is where it ends, and nobody reaches him before. Who fell or went away
// before the train left has to get off again.
void GameWorld::RideTrain(Guest& guest, int teleport) {
    Being& hero = guest.hero;
    const Gate* gate = GateUnder(hero, teleport);
    if (!hero.isAlive()) return Tell(guest, Belongs(hero));
    if (!gate) return Tell(guest, Jumps(hero));
    if (gate->toSceneid != hero.nature.scene) return;
    Ride(guest, false);  // a stag has no room in it
    hero.isOnTrain = true;
    Escape(hero.handle);
    hero.StandAt({float(gate->toPosx), float(gate->toPosy)});
    TellAll(hero.nature.scene, Stands(hero), &guest);
}

}  // namespace sample
