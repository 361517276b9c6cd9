// How heroes move: on foot, with a check of the positions that their clients report, and to other maps by gates or by
// train. Also notifies the clients of what appears and disappears on a change of map.
#include "sample/world/GameWorld.h"

namespace sample {

// Accepts a position that the client reports if the creature can have reached it. The client is ahead of the server by
// the time that its message took. After a stalled connection, all its messages arrive at once: then the creature may
// have walked during the whole time for which the server has no report yet. The client may also be behind, since a slow
// device loses time.
void GameWorld::Walks(Guest& guest, Being& walker, Reader& in) {
    constexpr float slack = 2.5f;
    const Vec2 from = in.ReadPlace();
    in.Read<int32_t>();
    const Vec2 to = in.ReadPlace();
    if (!walker.isAlive()) return;
    // In the last half second of a stun, movement is accepted again.
    const bool isDazed = now_ < walker.dazedUntil - 0.5;
    // Where it has arrived, the creature stands. Of that time, it may have walked on for at most `longestStall`
    // seconds.
    const double toldUntil = walker.toldUntil + std::max(0.0, now_ - walker.arrives - double(longestStall));
    const float speed = std::max(walker.nature.speed, now_ < walker.formerUntil ? walker.formerSpeed : 0);
    const float gone = Distance(from, walker.start);
    const bool isHero = walker.master == 0;
    // Until the client learns that the hero has arrived, it may still report where he was on the previous map. Its first
    // report from this one begins where he stands.
    if (isHero && now_ < guest.arrivesUntil && gone > slack) return;
    if (isDazed || gone > slack + speed * float(now_ - toldUntil)) return PutBack(guest, walker);
    if (isHero) guest.arrivesUntil = 0;
    const double lasted = double(gone / speed);
    walker.toldUntil = std::min(now_, toldUntil + lasted);
    // A hero's may be later than now, by the slack that is used up: if each report got it anew, many at once would carry a
    // cheater anywhere. The tolerance of a tenth gives it back to those who walk on. Companions run faster than their speed
    // to catch up with their heroes, but never get far from them.
    if (isHero) walker.toldUntil = std::max(walker.toldUntil, toldUntil + 0.9 * lasted);
    walker.StandAt(from);
    // The reported way may lead to the end of the map, but the client repeats its reports every second. Without them,
    // the connection has broken, and the creature must not walk on, neither here nor on the other clients.
    constexpr float clientGivesUp = 10;  // seconds of silence after which clients connect again
    constexpr float foreseen = 3;        // seconds for which the creature walks on without a report
    const Vec2 way = to - from;
    walker.arrives = walker.toldUntil + double(std::min(way.length() / speed, clientGivesUp));
    walker.goal = from + way.normalized() * std::min(way.length(), speed * foreseen);
    TellAll(walker.nature.scene, Moves(walker), &guest);
}

// Stops the creature at the server's position. The client that controls it doesn't report this stop, so the server
// notifies the other clients itself.
void GameWorld::PutBack(Guest& guest, Being& being) {
    being.goal = being.place;
    Tell(guest, Belongs(being));
    TellAll(being.nature.scene, Stands(being), &guest);
}

// Moves the hero to another place, on this map or another one. The hero is invisible until the client has loaded the
// map.
void GameWorld::Send(Guest& guest, int scene, const Vec2& place) {
    Leave(guest);
    guest.hero.nature.scene = scene;
    guest.hero.StandAt(guest.entry = place);
    for (const Map& map : maps_)
        if (map.id == scene) guest.hero.heading = float(map.defaultDirection);
    Tell(guest, {valley, Valley::Travel, Fields() << int32_t(scene) << place.x << place.y});
}

void GameWorld::Arrive(Guest& guest) {
    if (std::exchange(guest.isHere, true)) return;
    guest.arrivesUntil = now_ + double(longestStall);
    guest.hero.arrives = now_;
    guest.hero.toldUntil = std::max(guest.hero.toldUntil, now_);
    StepIn(guest.hero, guest.entry);
    const int scene = guest.hero.nature.scene;
    Tell(guest, StandingHedges(scene));  // a client that returns to the same map doesn't request the hedges itself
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
    if (guest.own->awaitsFarewell) SayFarewell(guest);  // the player was away when the boss was defeated
}

void GameWorld::Leave(Guest& guest) {
    if (!guest.isHere) return;
    SendAwayCompanion(guest);  // before `isHere` is cleared, so that the leaving player is notified, too
    guest.isHere = false;
    const int scene = guest.hero.nature.scene;
    Remember(guest);
    Escape(guest.hero.handle);
    for (const Being& being : beings_)
        // removes the creature from the leaving player's client
        if (being.nature.scene == scene) Tell(guest, Leaves(being));
    for (const Guest& other : guests_)
        if (other.isHere && other.hero.nature.scene == scene) Tell(guest, Leaves(other.hero));
    for (const Drop& drop : drops_)
        if (drop.scene == scene) Tell(guest, Gone(drop));
    TellAll(scene, Leaves(guest.hero));
}

// Returns the gate with this id, or null if the hero isn't there. After a stalled connection, the client's hero may
// have arrived while the server's is still walking to the gate.
const GameWorld::Gate* GameWorld::GateUnder(const Being& hero, int teleport) const {
    for (const Gate& gate : gates_) {
        const auto isAt = [&](const Vec2& place) {
            return Distance(place, {float(gate.posx), float(gate.posy)}) < gate.clientRange + 1.5f;
        };
        if (gate.id == teleport && gate.fromSceneid == hero.nature.scene && (isAt(hero.place) || isAt(hero.goal)))
            return &gate;
    }
    return nullptr;
}

void GameWorld::Pass(Guest& guest, int teleport) {
    const Gate* gate = GateUnder(guest.hero, teleport);
    if (gate) Send(guest, gate->toSceneid, {float(gate->toPosx), float(gate->toPosy)});
}

// Lets the hero ride the train. The clients play the ride; on the server, the hero is already at its end and can't be
// hit on the way. If the hero has died or left the station before the departure, a message with the true position ends
// the ride.
void GameWorld::RideTrain(Guest& guest, int teleport) {
    Being& hero = guest.hero;
    const Gate* gate = GateUnder(hero, teleport);
    if (!hero.isAlive()) return Tell(guest, Belongs(hero));
    if (!gate) return Tell(guest, Jumps(hero));
    if (gate->toSceneid != hero.nature.scene) return;
    Ride(guest, false);  // the hero dismounts, since the stag can't ride the train
    hero.isOnTrain = true;
    Escape(hero.handle);
    const Vec2 end{float(gate->toPosx), float(gate->toPosy)};
    StepIn(hero, end);
    hero.start = end;  // where the hero's own client lets him get off
    // The other clients play the ride as a skill, whose behaviour is the same as that of the teleport. Each of these
    // skills has a train of its own, so that several heroes can ride at once.
    constexpr uint16_t firstRide = 401, trains = 4;
    const auto rides = uint16_t(firstRide + departures_++ % trains);
    TellAll(hero.nature.scene,
            {skills, 13,
             Fields() << hero.handle << rides << uint8_t(1) << uint16_t(hero.heading) << uint8_t(0) << hero.place},
            &guest);
}

// Called when the hero's client lets him get off the train. If somebody stands there, the hero moves beside him.
void GameWorld::LeaveTrain(Guest& guest) {
    if (guest.hero.isOnTrain && guest.hero.start != guest.hero.place) Tell(guest, Belongs(guest.hero));
}

}  // namespace sample
