// Casts and their hits. Clients are notified of a cast at once, but its hits land later. An area that can be left in
// time (`Skill::isOpen`) only hits those who are still there.
#include "client/tables/SkillTables.h"
#include "sample/world/GameWorld.h"

namespace sample {
namespace {

using namespace engine;

// The server's replies to a request to cast.
enum Answer : uint16_t { Accepted = 0, CoolsDown = 1, CantMove = 7, NoTarget = 8, CantUse = 9, TooFar = 10 };

constexpr float slack = 1.5f;    // metres by which a client may be ahead of the server
constexpr int anySkill = 0;      // in `Being::ready`: the cooldown that all skills share
constexpr float pause = 0.5f;    // its seconds; a client casts less often, although single casts may follow at once
constexpr int secondWind = 118;  // a skill that the server casts, see FindSecondWind

bool IsPeaceful(const Being& being) {
    return being.nature.kind == Kind::Npc || being.nature.kind == Kind::Gate || being.nature.kind == Kind::Plant;
}
bool IsFoe(const Being& one, const Being& other) {
    return (one.nature.kind == Kind::Monster) != (other.nature.kind == Kind::Monster) && !IsPeaceful(other);
}
bool IsMeant(const Being& caster, const Skill& skill, const Being& other) {
    constexpr int himself = 4;
    if (skill.action.relation == himself) return &other == &caster;
    return !IsPeaceful(other) && IsFoe(caster, other) == skill.isForFoes();
}

// Returns the centre of the skill's area.
Vec2 Middle(const Being& caster, const Skill& skill, const Being* target, const std::optional<Vec2>& carries) {
    using Center = client::skillaction;
    const int center = skill.action.rangeCenter;
    if (center == Center::selfPosition) return carries.value_or(caster.place);
    return center != Center::self && target ? target->place : caster.place;
}

// Returns the message that shows the skill's action. The one to the caster's own client doesn't name the caster.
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

// ---- casts that clients request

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
    const Skill* gathered = now_ <= caster.gathersUntil ? skills_.Find(caster.gathers) : nullptr;
    const bool isGrown = skill && gathered && gathered->grown() == skill->id;
    if (!skill || (!isGrown && std::find(own.begin(), own.end(), skill->id) == own.end())) return CantUse;
    const auto coolsDown = [&](int id) {
        const auto ready = caster.ready.find(id);
        return ready != caster.ready.end() && now_ < ready->second;
    };
    if (coolsDown(anySkill) || (!isGrown && coolsDown(skill->id))) return CoolsDown;
    // Only dashes move the caster: a quick series of attacks with small steps would carry a cheater across the map.
    const bool isDash = skill->way() > 0 && Distance(wish.move, caster.place) <= skill->way() + slack;
    if (wish.move.x > 0 && !isDash) return CantMove;
    const Being* target = Find(wish.target);
    const int center = skill->action.rangeCenter;
    const bool isAroundHim = center == client::skillaction::self || center == client::skillaction::selfPosition;
    // A skill that heals those around its caster ignores the target, which may be an enemy.
    const bool ignoresTarget = skill->isForOneself() || (isAroundHim && !skill->isForFoes());
    if (ignoresTarget || !target) return center == client::skillaction::target ? NoTarget : Accepted;
    if (!IsMeant(caster, *skill, *target)) return NoTarget;
    return isAroundHim || TargetInReach(caster, wish) ? Accepted : TooFar;
}

// Returns the target that a client has chosen for a cast. It may have died a moment ago. Returns null if it is too far away:
// the skill then only hits those around its caster.
const Being* GameWorld::TargetInReach(const Being& caster, const Wish& wish) {
    const Being* target = Find(wish.target);
    const Skill& skill = *skills_.Find(wish.skill);
    const bool isNear = target && target->nature.scene == caster.nature.scene &&
                        Distance(target->place, caster.place) <= skill.reach() + skill.way() + 2 * slack;
    return isNear ? target : nullptr;
}

// Starts the cooldowns of a cast that a client has requested. After a stalled connection, several casts arrive at once,
// although the client has kept their cooldowns. So a cooldown begins when the one before has ended, which may be up to
// `longestStall` seconds ago.
void GameWorld::CoolDown(Being& caster, const Skill& skill) const {
    const double earliest = now_ - double(longestStall);
    for (const auto& [id, seconds] : {std::pair(skill.id, skill.cooldown()), {anySkill, pause}}) {
        double& ready = caster.ready.try_emplace(id, earliest).first->second;
        ready = std::max(ready, earliest) + double(seconds);
    }
}

void GameWorld::HeroCasts(Guest& guest, const Wish& wish) {
    Being& hero = guest.hero;
    hero.isOnTrain = false;
    hero.restsAt.reset();
    const uint16_t answer = WhyNot(hero, wish);
    Tell(guest, {skills, 2, Fields() << wish.skill << answer});
    if (answer != Accepted) {
        if (wish.move.x > 0) PutBack(guest, hero);  // the client has already moved the hero to the end of the dash
        return;
    }
    // Our client has asked for that already, unless it doesn't know yet that the hero is mounted.
    if (now_ >= hero.formerUntil) Ride(guest, false);
    const Skill& skill = *skills_.Find(wish.skill);
    const Skill* gathered = skills_.Find(std::exchange(hero.gathers, 0));
    const bool isReleased = gathered && gathered->grown() == skill.id && now_ <= hero.gathersUntil;
    if (skill.isGathered() && !isReleased) {
        CoolDown(hero, skill);  // the client's cooldown begins with the charging, too
        hero.gathers = skill.id;
        hero.gathersUntil = now_ + double(skill.gatherTime() + longestStall);
        return TellAll(hero.nature.scene, Gathers(hero, skill.gatherTime()), &guest);
    }
    hero.heading = float(wish.heading % 360);
    CoolDown(hero, skill);
    Cast(hero, skill, TargetInReach(hero, wish), wish.move, wish.moveType);
    if (wish.move.x > 0) hero.StandAt(wish.move);
}

void GameWorld::BeginWar() {
    for (Being& being : beings_) {
        if (being.nature.skills.empty()) continue;
        float nearest = 18;
        for (const Being& other : beings_) {
            const float away = Distance(other.place, being.place);
            if (other.nature.scene != being.nature.scene || !IsFoe(being, other) || away > nearest) continue;
            nearest = away;
            Chase(being, other.handle);
        }
    }
}

// ---- what a cast does

void GameWorld::Cast(Being& caster, const Skill& skill, const Being* target, const Vec2& move, uint8_t moveType) {
    const std::optional<Vec2> carries = move.x > 0 ? std::optional(move) : std::nullopt;
    for (const Guest& guest : guests_)
        if (guest.isHere && guest.hero.nature.scene == caster.nature.scene && &guest.hero != &caster &&
            guest.hero.handle != caster.master)
            Tell(guest, {skills, 13,
                         Fields() << caster.handle << uint16_t(skill.id) << uint8_t(1) << uint16_t(caster.heading)
                                  << moveType << carries.value_or(Vec2())});
    Act(caster, skill, target, carries);
    for (const Skill& further : skill.further) Act(caster, further, target, carries);
}

void GameWorld::Act(const Being& caster, const Skill& skill, const Being* target, const std::optional<Vec2>& carries) {
    const Vec2 from = Middle(caster, skill, target, carries);
    std::vector<int64_t> hits;
    if (skill.isForOneself())
        hits = {caster.handle};
    else if (skill.isArea() || skill.action.rangeCenter != client::skillaction::target)
        hits = Targets(caster, skill, from, caster.heading);
    else if (target && IsMeant(caster, skill, *target))
        hits = {target->handle};
    else if (!skill.isForFoes())
        hits = {caster.handle};  // a monster heals itself, although its target is its enemy
    // Actions with a delay type are shown when they land, by the message that reports the hit.
    if (skill.action.delayType == 0)
        for (const Guest& guest : guests_)
            if (guest.isHere && guest.hero.nature.scene == caster.nature.scene)
                Tell(guest, Shows(caster, skill, from, skill.isOpen() ? std::vector<int64_t>() : hits,
                                  &guest.hero == &caster));
    const float flight = target ? skill.FlightTime(Distance(caster.place, target->place)) : 0;
    for (float delay : skill.delays())
        blows_.push_back({now_ + delay + flight, &skill, caster.handle, hits, from, caster.heading, carries});
}

// Returns the creatures in the skill's area, the nearest first, at most `targetMax`.
std::vector<int64_t> GameWorld::Targets(const Being& caster, const Skill& skill, const Vec2& from, float heading) {
    std::vector<const Being*> near;
    auto look = [&](const Being& other) {
        if (other.canBeHit() && other.nature.scene == caster.nature.scene && IsMeant(caster, skill, other) &&
            skill.Reaches(from, heading, other.place))
            near.push_back(&other);
    };
    for (const Being& being : beings_) look(being);
    for (const Guest& guest : guests_)
        if (guest.isHere) look(guest.hero);
    std::stable_sort(near.begin(), near.end(), [&](const Being* a, const Being* b) {
        return Distance(a->place, from) < Distance(b->place, from);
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
    for (const Blow& blow : landing)
        Works(fmt::format("computing a hit of skill {}", blow.skill->id), [&] { Land(blow); });
}

void GameWorld::Land(const Blow& blow) {
    Being* caster = Find(blow.caster);
    if (!caster || !caster->isAlive()) return;
    if (blow.carries && caster->nature.kind == Kind::Monster) caster->place = caster->goal = *blow.carries;
    const bool isOpen = blow.skill->isOpen();
    const std::vector<int64_t> hits = isOpen ? Targets(*caster, *blow.skill, blow.from, blow.heading) : blow.targets;
    for (int64_t handle : hits) {
        Being* target = Find(handle);
        if (target && target->canBeHit() && target->nature.scene == caster->nature.scene)
            Hit(*caster, *target, *blow.skill);
    }
    if (!blow.skill->comesLate()) return;
    // Shows "missed" over the targets that have left the area in time.
    for (int64_t handle : blow.targets) {
        const Being* target = Find(handle);
        const bool isHit = std::find(hits.begin(), hits.end(), handle) != hits.end();
        if (!isHit && target && target->canBeHit()) TellAll(target->nature.scene, Says(*target, Word::Missed));
    }
}

void GameWorld::Hit(Being& attacker, Being& target, const Skill& skill) {
    constexpr uint16_t plain = 0, hard = 1;
    const bool isHard = !skill.heals() && !skill.comesLate() && chance_.Range(0, 6) == 0;
    const int64_t change = -int64_t(attacker.blow()) * skill.jsonData.power * (isHard ? 2 : 1) / 100;
    const int64_t before = target.hp;
    target.hp = std::clamp<int64_t>(target.hp + change, 0, target.nature.hp);
    const int scene = target.nature.scene;
    const Fields blow = Fields() << attacker.handle << target.handle << int32_t(target.hp - before)
                                 << (isHard ? hard : plain);
    // The message of a delayed hit contains the action's id, because clients show the effects of such an action when it
    // hits, not when it is cast.
    if (skill.comesLate())
        TellAll(scene, {skills, 29, Fields(blow) << int32_t(skill.action.id)});
    else if (!skill.heals() || target.hp != before)
        TellAll(scene, {skills, 7, blow});
    TellAll(scene, HpChanges(target));
    if (skill.jsonData.buff != 0) GiveBuff(target, skills_.Buff(skill.jsonData.buff));
    if (skill.heals()) return;
    NoteStriker(target, attacker, before == target.nature.hp);
    for (Being* each : {&attacker, &target}) KeepFighting(*each);
    if (target.nature.kind == Kind::Monster) Provoke(target, attacker);
    if (!target.isAlive()) {
        if (target.nature.kind == Kind::Monster) TellAll(scene, Stands(target));  // clients may still show it walking
        return Die(target, attacker);
    }
    if (skill.jsonData.dazes > 0) Daze(target, skill.jsonData.dazes);
    if (skill.toss() > 0) Toss(attacker, target, skill);
    if (isHard && attacker.nature.kind == Kind::Hero) FindSecondWind(attacker);
}

// Remembers who gets credit for the kill. For a boss, these are all heroes who have hit it since it last had full
// health; for other monsters, only the last attacker. Hits of a companion count for its owner.
void GameWorld::NoteStriker(Being& prey, const Being& attacker, bool wasWhole) {
    if (wasWhole || !prey.isBoss()) prey.strikers.clear();
    if (const Being* hero = attacker.master ? Find(attacker.master) : &attacker) prey.strikers.insert(hero->person());
}

// Counts the kill for everybody in `strikers`, including heroes who have disconnected.
void GameWorld::Credit(const Being& prey) {
    for (const int64_t striker : prey.strikers) {
        const auto own = belongings_.find(int(striker));
        if (own == belongings_.end()) continue;
        const auto guest = std::ranges::find(guests_, &own->second, &Guest::own);
        ChangeBelongings(own->first, [&] {
            if (guest != guests_.end() && guest->hero.nature.scene != 0)
                Reward(*guest, prey);
            else
                own->second.Count(prey);
        });
    }
}

// After a critical hit, a wounded hero regains some health. The client plays this skill beside the hero's current
// action.
void GameWorld::FindSecondWind(Being& hero) {
    const Skill* skill = skills_.Find(secondWind);
    if (!skill || !hero.isAlive() || hero.hp == hero.nature.hp || now_ < hero.ready[secondWind]) return;
    hero.ready[secondWind] = now_ + skill->cooldown();
    for (const Guest& guest : guests_)
        if (&guest.hero == &hero) Tell(guest, {skills, 2, Fields() << uint16_t(secondWind) << uint16_t(Accepted)});
    Hit(hero, hero, *skill);
}

void GameWorld::KeepFighting(Being& being) {
    if (being.nature.kind != Kind::Hero) return;
    if (std::exchange(being.fightsUntil, now_ + 5) == 0) TellAll(being.nature.scene, Fights(being));
}

}  // namespace sample
