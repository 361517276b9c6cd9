#include "sample/world/Messages.h"

namespace sample {
namespace {

constexpr uint8_t hp = 9;  // an attribute of 64 bits takes two entries, its lower half first

// The values that sample/content/config/protocol/protocols.protocol lists for "being".
void WriteValues(Fields& fields, const Being& being) {
    const Nature& nature = being.nature;
    fields << int64_t(nature.id) << being.place << int32_t(nature.body) << int32_t(being.heading)
           << int32_t(nature.level) << uint64_t(being.hp) << int32_t(nature.speed * 100) << uint64_t(nature.hp)
           << int32_t(nature.weapon);
}

}  // namespace

Message Announce(const Being& being, bool isOwn) {
    Fields fields;
    fields << being.handle;
    if (isOwn) {
        fields << uint16_t(0);
        WriteValues(fields, being);
        fields << being.nature.name << int32_t(Kind::Hero);
        return {entities, 3, fields};
    }
    fields << being.nature.name << int32_t(being.nature.kind);
    WriteValues(fields, being);
    if (being.nature.kind != Kind::Player) fields << int32_t(being.nature.sign);
    fields << uint8_t(0);  // no buffs
    return {entities, uint8_t(being.nature.kind == Kind::Player ? 4 : 2), fields};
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
Message HpChanges(const Being& being) {
    const auto value = uint64_t(being.hp);
    return {
        entities, 6,
        Fields() << being.handle << uint8_t(2) << hp << uint32_t(value) << uint8_t(hp + 1) << uint32_t(value >> 32)};
}
Message Dies(const Being& being, int64_t killer) {
    return {entities, 35, Fields() << being.handle << killer << int32_t(0)};
}

}  // namespace sample
