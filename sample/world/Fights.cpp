// Who hits whom. A cast is told at once, its blow lands later: who has left the place by then is not hit.
#include "engine/math/Quat.h"
#include "engine/math/Random.h"
#include "sample/world/GameWorld.h"

namespace sample {
namespace {

using namespace engine;

// The server's answers to a cast.
constexpr uint8_t Dazed = 20;  // of the valley's messages
enum Answer : uint16_t { Accepted = 0, CoolsDown = 1, CantMove = 7, NoTarget = 8, CantUse = 9, TooFar = 10 };

constexpr float slack = 1.5f;   // metres that a client may be ahead
constexpr float blessing = 20;  // seconds of more strength

bool IsPeaceful(const Being& being) {
    return being.nature.kind == Kind::Npc || being.nature.kind == Kind::Gate || being.nature.kind == Kind::Plant;
}
bool IsFoe(const Being& one, const Being& other) {
    return (one.nature.kind == Kind::Monster) != (other.nature.kind == Kind::Monster) && !IsPeaceful(other);
}

// Each has a side of its own, so that they don't stand in one another.
Vec2 Beside(const Being& being, const Being& enemy, float distance) {
    const Vec2 way = being.place - enemy.place;
    const float aside = float(being.handle % 7 - 3) * 42;
    return enemy.place + HeadingDirection(Heading({way.x, 0, way.y}) + aside).xz() * distance;
}

// To its caster the skill comes with its action; to others also with who cast it.
Message Shows(const Being& caster, const Skill& skill, const Vec2& place, const std::vector<int64_t>& targets,
              bool isOwn) {
    Fields fields;
    fields << int32_t(skill.id) << int32_t(skill.action.id);
    if (!isOwn) fields << caster.handle << uint16_t(caster.heading);
    fields << place << int32_t(targets.size());
    for (int64_t target : targets) fields << target;
    return {skills, uint8_t(isOwn ? 8 : 9), fields};
}

}  // namespace

// ---- heroes cast when their players wish, companions when they think so

GameWorld::Wish::Wish(Reader& in)
    : skill(in.Read<uint16_t>()),
      target(in.Read<int64_t>()),
      aim(in.ReadPlace()),
      move(in.ReadPlace()),
      heading(in.Read<uint16_t>()),
      moveType(in.Read<uint8_t>()) {}

uint16_t GameWorld::WhyNot(const Being& caster, const Wish& wish) {
    const Skill* skill = skills_.Find(wish.skill);
    const std::vector<int>& own = caster.nature.skills;
    if (!skill || std::find(own.begin(), own.end(), skill->id) == own.end()) return CantUse;
    if (auto ready = caster.ready.find(skill->id); ready != caster.ready.end() && now_ < ready->second - 0.3)
        return CoolsDown;
    if (wish.move.x > 0 && Distance(wish.move, caster.place) > float(skill->moveDis) / 100 + slack) return CantMove;
    const Being* target = Find(wish.target);
    if (skill->isForOneself() || !target) return skill->action.rangeCenter == 0 ? NoTarget : Accepted;
    if (!target->isAlive() || IsFoe(caster, *target) == skill->heals()) return NoTarget;
    const bool isNear =
        target->nature.scene == caster.nature.scene &&
        Distance(target->place, caster.place) <= skill->reach() + float(skill->moveDis) / 100 + 2 * slack;
    return isNear ? Accepted : TooFar;
}

void GameWorld::HeroCasts(Guest& guest, const Wish& wish) {
    Being& hero = guest.hero;
    const uint16_t answer = WhyNot(hero, wish);
    Tell(guest, {skills, 2, Fields() << wish.skill << answer});
    if (answer != Accepted) return;
    const Skill& skill = *skills_.Find(wish.skill);
    const bool hasGathered = std::exchange(hero.gathers, 0) == skill.id && now_ <= hero.gathersUntil;
    if (skill.isGathered() && !hasGathered) {
        hero.gathers = skill.id;
        hero.gathersUntil = now_ + skill.gatherTime() + 2;
        return;
    }
    hero.heading = float(wish.heading % 360);
    Cast(hero, skill, Find(wish.target), wish.move, wish.moveType);
    if (wish.move.x > 0) hero.place = hero.goal = wish.move;
}

// ---- monsters when they can

void GameWorld::Fight(Being& being, Being& enemy) {
    const float away = Distance(being.place, enemy.place);
    if (away > 18) return void(being.enemy = 0);  // it gives up
    const Skill* ready = nullptr;
    float reach = 0;
    for (int id : being.nature.skills) {
        const Skill* skill = skills_.Find(id);
        reach = std::max(reach, skill->reach() * 0.8f);
        if (!ready && away <= skill->reach() * 0.9f && being.ready[id] <= now_) ready = skill;
    }
    if (away > reach) {
        if (Distance(being.goal, enemy.place) > reach) WalkTo(being, Beside(being, enemy, reach * 0.75f));
        return;
    }
    if (being.isWalking()) WalkTo(being, being.place);
    if (!ready || being.rest > 0) return;
    const Vec2 way = enemy.place - being.place;
    if (away > 0) being.heading = Heading({way.x, 0, way.y});
    being.rest = ready->delay() + 0.8f;
    Cast(being, *ready, &enemy, {-1, -1}, 0);
}

void GameWorld::BeginWar() {
    for (Being& being : beings_) {
        if (being.nature.skills.empty()) continue;
        float nearest = 18;
        for (const Being& other : beings_) {
            const float away = Distance(other.place, being.place);
            if (other.nature.scene != being.nature.scene || !IsFoe(being, other) || away > nearest) continue;
            nearest = away;
            being.enemy = other.handle;
        }
    }
}

// ---- what a cast does

void GameWorld::Cast(Being& caster, const Skill& skill, const Being* target, const Vec2& move, uint8_t moveType) {
    caster.ready[skill.id] = now_ + skill.cooldown();
    const std::vector<int64_t> hits = Targets(caster, skill, target);
    const Vec2 from = caster.place;
    for (const Guest& guest : guests_) {
        if (!guest.isHere || guest.hero.nature.scene != caster.nature.scene) continue;
        const bool isOwn = &guest.hero == &caster;
        if (!isOwn && guest.hero.handle != caster.master)
            Tell(guest, {skills, 13,
                         Fields() << caster.handle << uint16_t(skill.id) << uint8_t(1) << uint16_t(caster.heading)
                                  << moveType << (move.x > 0 ? move : Vec2())});
        // What one can still step out of is shown when it lands.
        if (skill.action.delayType == 0) Tell(guest, Shows(caster, skill, target ? target->place : from, hits, isOwn));
    }
    const float flight = target ? skill.FlightTime(Distance(from, target->place)) : 0;
    blows_.push_back({now_ + skill.delay() + flight, &skill, caster.handle, hits, from, caster.heading});
}

// The nearest first, as many as it can meet.
std::vector<int64_t> GameWorld::Targets(const Being& caster, const Skill& skill, const Being* target) {
    if (skill.isForOneself()) return {caster.handle};
    if (skill.action.rangeCenter == 0) return target ? std::vector{target->handle} : std::vector<int64_t>();
    std::vector<const Being*> near;
    auto look = [&](const Being& other) {
        if (other.isAlive() && other.nature.scene == caster.nature.scene && IsFoe(caster, other) &&
            skill.Reaches(caster.place, caster.heading, other.place))
            near.push_back(&other);
    };
    for (const Being& being : beings_) look(being);
    for (const Guest& guest : guests_)
        if (guest.isHere) look(guest.hero);
    std::stable_sort(near.begin(), near.end(), [&](const Being* a, const Being* b) {
        return Distance(a->place, caster.place) < Distance(b->place, caster.place);
    });
    std::vector<int64_t> handles;
    for (const Being* each : near)
        if (int(handles.size()) < skill.action.targetMax) handles.push_back(each->handle);
    return handles;
}

void GameWorld::LandBlows() {
    std::vector<Blow> landing;
    std::erase_if(blows_, [&](Blow& blow) {
        const bool lands = blow.due <= now_;
        if (lands) landing.push_back(std::move(blow));
        return lands;
    });
    for (const Blow& blow : landing) Land(blow);
}

void GameWorld::Land(const Blow& blow) {
    Being* caster = Find(blow.caster);
    if (!caster || !caster->isAlive()) return;
    for (int64_t handle : blow.targets) {
        Being* target = Find(handle);
        if (!target || !target->isAlive() || target->nature.scene != caster->nature.scene) continue;
        const bool isArea = blow.skill->action.delayType != 0;
        if (!isArea || blow.skill->Reaches(blow.from, blow.heading, target->place)) Hit(*caster, *target, *blow.skill);
    }
}

void GameWorld::Hit(Being& attacker, Being& target, const Skill& skill) {
    constexpr uint16_t plain = 0, hard = 1;
    const bool isHard = !skill.heals() && Random::Shared().Range(0, 6) == 0;
    const int strength = attacker.nature.blow + (now_ < attacker.blessedUntil ? 10 : 0);
    const int64_t change = -int64_t(strength) * skill.jsonData.power * (isHard ? 2 : 1) / 100;
    const int64_t before = target.hp;
    target.hp = std::clamp<int64_t>(target.hp + change, 0, target.nature.hp);
    const int scene = target.nature.scene;
    const Fields blow = Fields() << attacker.handle << target.handle << int32_t(target.hp - before)
                                 << (isHard ? hard : plain);
    // A late one brings its own effects.
    if (skill.action.delayType != 0)
        TellAll(scene, {skills, 29, Fields(blow) << int32_t(skill.action.id)});
    else
        TellAll(scene, {skills, 7, blow});
    TellAll(scene, HpChanges(target));
    if (skill.jsonData.buff != 0) {
        target.blessedUntil = now_ + blessing;
        TellAll(scene, Blesses(target, skill.jsonData.buff, blessing));
    }
    if (skill.heals()) return;
    for (Being* each : {&attacker, &target}) KeepFighting(*each);
    if (target.nature.kind == Kind::Monster) Provoke(target, attacker);
    if (!target.isAlive()) return Die(target, attacker);
    if (skill.jsonData.dazes > 0) Daze(target, skill.jsonData.dazes);
    if (skill.toss() > 0) Toss(attacker, target, skill);
}

// Small ones only. They stay over the place where it caught them.
void GameWorld::Toss(const Being& attacker, Being& target, const Skill& skill) {
    constexpr float landing = 0.4f;
    if (target.nature.kind != Kind::Monster || target.isBoss()) return;
    WalkTo(target, target.place);
    Daze(target, skill.toss() + landing);
    TellAll(target.nature.scene, Flies(target, attacker.handle, skill.action.id));
}

// Its kind comes to help.
void GameWorld::Provoke(const Being& monster, const Being& attacker) {
    constexpr float heard = 8;
    for (Being& each : beings_)
        if (each.enemy == 0 && each.nature.name == monster.nature.name && Distance(each.place, monster.place) < heard)
            each.enemy = attacker.handle;
}

void GameWorld::Daze(Being& being, float seconds) {
    being.goal = being.place;
    being.dazedUntil = now_ + double(seconds);
    for (const Guest& guest : guests_)
        if (&guest.hero == &being) Tell(guest, {valley, Dazed, Fields() << seconds});
}

void GameWorld::KeepFighting(Being& being) {
    if (being.nature.kind != Kind::Hero) return;
    if (std::exchange(being.fightsUntil, now_ + 5) == 0) TellAll(being.nature.scene, Fights(being));
}

}  // namespace sample
