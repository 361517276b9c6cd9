// How monsters fight: whom they attack, which skills they use, and what happens when they are thrown into the air.
#include "engine/math/Quat.h"
#include "sample/world/GameWorld.h"

namespace sample {
namespace {

using namespace engine;

// Returns where the skill's dash takes the monster: in front of its enemy, or behind it if the dash passes through
// creatures. Returns an empty value if the monster stays.
std::optional<Vec2> WayOf(const Being& being, const Skill& skill, const Being& enemy) {
    constexpr int throughAll = 2;
    constexpr float past = 2;
    const float room = being.isBoss() ? 2.6f : 1.2f;
    const Vec2 way = enemy.place - being.place;
    const float away = way.length(), wished = skill.movePass == throughAll ? away + past : away - room;
    const float length = std::min(skill.way(), wished);
    return length > 0.1f ? std::optional(being.place + way.normalized() * length) : std::nullopt;
}

}  // namespace

// Returns the nearest free place at this distance from the enemy, or in a second row if there is none. However small the
// distance is, the enemy itself doesn't take the place.
Vec2 GameWorld::Beside(const Being& being, const Being& enemy, float distance) const {
    const Vec2 way = being.place - enemy.place;
    const float straight = Heading({way.x, 0, way.y});
    for (;; ++distance)
        for (float aside = 0; aside < 180; aside += 15)
            for (const float heading : {straight + aside, straight - aside}) {
                const Vec2 place = enemy.place + HeadingDirection(heading).xz() * distance;
                if (!IsTaken(place, being, std::min(0.9f, distance * 0.9f))) return place;
            }
}

// Casts the first skill that is ready and in range. Otherwise the monster walks to its enemy, and waits there.
void GameWorld::Fight(Being& being, Being& enemy) {
    if (now_ < being.castsUntil) return;
    constexpr float patience = 18;
    const float away = Distance(being.place, enemy.place);
    if (away > patience) return Chase(being, 0);
    const Skill* ready = nullptr;
    float beside = patience;
    for (int id : being.nature.skills) {
        const Skill* skill = skills_.Find(id);
        const float reach = skill->isForOneself() ? 2 * patience : skill->reach();
        beside = std::min(beside, reach * 0.8f);
        if (!ready && being.rest <= 0 && away <= reach * 0.9f && being.ready[id] <= now_) ready = skill;
    }
    if (!ready) {
        if (Distance(being.goal, enemy.place) <= beside && !IsTaken(being.goal, being, 0.7f)) return;
        // a little nearer than necessary, since the enemy may walk on, but not inside the enemy
        const Vec2 place = Beside(being, enemy, std::max(beside - 0.5f, std::min(beside, 1.0f)));
        if (Distance(place, being.goal) > 0.1f) WalkTo(being, place);
        return;
    }
    if (being.isWalking()) WalkTo(being, being.place);
    const Vec2 way = enemy.place - being.place;
    if (away > 0) being.heading = Heading({way.x, 0, way.y});
    const float lasts = ready->delays().back();
    being.rest = lasts + (being.isBoss() ? 1.6f : 0.8f);  // gives stunned heroes time to recover
    being.castsUntil = now_ + lasts + 0.3;
    being.ready[ready->id] = now_ + ready->cooldown();
    Cast(being, *ready, &enemy, WayOf(being, *ready, enemy).value_or(Vec2{-1, -1}), 0);
}

// Lets the monster and others of its kind nearby chase the attacker, unless they have another enemy.
void GameWorld::Provoke(const Being& monster, const Being& attacker) {
    constexpr float heard = 8;
    for (Being& each : beings_)
        if (each.enemy == 0 && each.nature.name == monster.nature.name && Distance(each.place, monster.place) < heard)
            Chase(each, attacker.handle);
}

void GameWorld::Chase(Being& being, int64_t enemy) {
    if (std::exchange(being.enemy, enemy) != enemy) TellAll(being.nature.scene, Chases(being));
}

void GameWorld::Escape(int64_t prey) {
    for (Being& being : beings_)
        if (being.enemy == prey) Chase(being, 0);
}

// Throws a monster into the air, unless it is a boss. This cancels its pending hits, and it lands where it was.
void GameWorld::Toss(const Being& attacker, Being& target, const Skill& skill) {
    constexpr float landing = 0.4f;
    if (target.nature.kind != Kind::Monster || target.isBoss()) return;
    std::erase_if(blows_, [&](const Blow& blow) { return blow.caster == target.handle; });
    target.castsUntil = 0;
    Daze(target, skill.toss() + landing);
    TellAll(target.nature.scene, Flies(target, attacker.handle, skill.action.id));
}

}  // namespace sample
