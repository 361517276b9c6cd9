#include "sample/world/Messages.h"

namespace sample {
namespace {

// Numbers of the attributes. An attribute of 64 bits takes two numbers, the first for its lower half.
constexpr uint8_t level = 8, hp = 9, speed = 12, maxHp = 13, state = 48, weapon = 60, mount = 61, shield = 201;
int32_t StateOf(const Being& being) {
    constexpr int32_t rides = 1 << 2, fights = 1 << 5;
    return (being.mount ? rides : 0) | (being.fightsUntil > 0 ? fights : 0);
}

bool IsPerson(const Being& being) {
    return being.nature.kind == Kind::Hero || being.nature.kind == Kind::Player;
}

// Writes the attributes in the order of sample/content/config/protocol/protocols.protocol.
void WriteValues(Fields& fields, const Being& being) {
    const Nature& nature = being.nature;
    fields << int64_t(IsPerson(being) ? being.person() : nature.id) << being.place << int32_t(nature.body)
           << int32_t(being.heading) << int32_t(nature.level) << uint64_t(being.hp) << int32_t(nature.speed * 100)
           << uint64_t(nature.hp) << int32_t(nature.weapon);
    if (IsPerson(being)) fields << StateOf(being) << int32_t(being.mount) << int32_t(being.shield);
}

// Returns the number by which clients know the buff; it is different for each creature.
int64_t HandleOf(const Being& being, const Buff& buff) {
    return being.handle << 32 | buff.id;
}
void WriteBuff(Fields& fields, const Being& being, const Buff& buff, double now) {
    fields << being.handle << HandleOf(being, buff) << int32_t(buff.id) << int64_t((buff.until - now) * 1000)
           << uint16_t(0) << uint8_t(1) << uint8_t(1) << uint8_t(0) << uint8_t(0);
}

}  // namespace

Message Announce(const Being& being, bool isOwn, double now) {
    Fields fields;
    fields << being.handle;
    if (isOwn) {
        fields << uint16_t(0);
        WriteValues(fields, being);
        fields << being.nature.name << int32_t(Kind::Hero);
        return {entities, 3, fields};
    }
    const bool isHero = IsPerson(being);  // the hero of another player
    fields << being.nature.name << int32_t(isHero ? Kind::Player : being.nature.kind);
    WriteValues(fields, being);
    if (!isHero) fields << int32_t(being.nature.sign) << being.master;
    fields << uint8_t(being.buffs.size());
    for (const Buff& buff : being.buffs) WriteBuff(fields, being, buff, now);
    return {entities, uint8_t(isHero ? 4 : 2), fields};
}

Message Leaves(const Being& being) {
    return {entities, 5, Fields() << being.handle};
}
Message Moves(const Being& being) {
    return {entities, 9, Fields() << being.handle << being.place << being.goal};
}
Message Stands(const Being& being) {
    return {entities, 8, Fields() << being.handle << being.place};
}
Message Flies(const Being& being, int64_t attacker, int action) {
    return {affairs, 12, Fields() << attacker << being.handle << int32_t(action) << int32_t(0)};
}
Message Belongs(const Being& being) {
    return {entities, 1, Fields() << int32_t(0) << being.place << int32_t(0) << being.handle};
}
Message Jumps(const Being& being) {
    constexpr int32_t unseen = 0;
    return {entities, 27, Fields() << being.handle << unseen << being.place << uint16_t(being.heading) << uint8_t(0)};
}
Message Turns(const Being& being) {
    return {entities, 25, Fields() << being.handle << uint16_t(being.heading)};
}
Message Chases(const Being& being) {
    constexpr uint8_t chase = 3, enters = 92, leaves = 93;
    if (being.enemy == 0) return {affairs, leaves, Fields() << being.handle << chase};
    return {affairs, enters, Fields() << being.handle << chase << being.enemy << int32_t(0)};
}
Message HpChanges(const Being& being) {
    const auto now = uint64_t(being.hp), most = uint64_t(being.nature.hp);
    return {entities, 6,
            Fields() << being.handle << uint8_t(4) << maxHp << uint32_t(most) << uint8_t(maxHp + 1)
                     << uint32_t(most >> 32) << hp << uint32_t(now) << uint8_t(hp + 1) << uint32_t(now >> 32)};
}
Message Rides(const Being& being) {
    return {entities, 6,
            Fields() << being.handle << uint8_t(3) << speed << int32_t(being.nature.speed * 100) << state
                     << StateOf(being) << mount << int32_t(being.mount)};
}
Message Wears(const Being& hero) {
    return {entities, 6,
            Fields() << hero.handle << uint8_t(2) << weapon << int32_t(hero.nature.weapon) << shield
                     << int32_t(hero.shield)};
}
Message Speeds(const Being& being) {
    return {entities, 6, Fields() << being.handle << uint8_t(1) << speed << int32_t(being.nature.speed * 100)};
}
Message Rises(const Being& being) {
    return {entities, 6, Fields() << being.handle << uint8_t(1) << level << int32_t(being.nature.level)};
}
Message Fights(const Being& hero) {
    return {entities, 6, Fields() << hero.handle << uint8_t(1) << state << StateOf(hero)};
}
Message Gets(const Being& being, const Buff& buff, double now) {
    Fields fields;
    fields << being.handle;
    WriteBuff(fields, being, buff, now);
    return {buffs, 1, fields};
}
Message Loses(const Being& being, const Buff& buff) {
    return {buffs, 2, Fields() << being.handle << HandleOf(being, buff)};
}
Message Gathers(const Being& hero, float seconds) {
    return {skills, 11, Fields() << hero.handle << uint16_t(hero.gathers) << uint8_t(1) << int32_t(seconds * 1000)};
}
Message Says(const Being& being, Word word) {
    return {skills, 6, Fields() << being.handle << uint8_t(word)};
}
Message Dies(const Being& being, int64_t killer) {
    return {entities, 35, Fields() << being.handle << killer << int32_t(0)};
}
Message BossIs(const Being& boss) {
    return {valley, Valley::Boss, Fields() << boss.handle};
}

}  // namespace sample
