#include "client/entity/casts/DamageNumbers.h"

#include "client/entity/casts/skillJsonConfig.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/hudrules/HUDHelpers.h"
#include "client/entity/settings/EntityCommonConfig.h"

namespace client {

static int DamageStyle(const Creature& attacker, const Creature& defender) {
    if (defender.IsEntityOf(TYPE_MAIN_PLAYER)) return -20;
    if (defender.IsEntityOf(TYPE_PLAYER_PET)) return -2100 - int(defender.petKind());
    if (attacker.IsEntityOf(TYPE_PLAYER_PET)) return 2100 + int(attacker.petKind());
    return attacker.entityType();
}

void ShowDamageNumber(const Creature& attacker, const Creature& defender, int64_t value, int flags) {
    const auto* rule = EntityDefines::IsEntityShowRecvDamage(defender.entityType())
                           ? skillJsonConfig::GetSkillDamagePrefab(DamageStyle(attacker, defender), flags)
                           : nullptr;
    if (!rule) return;
    const Vec3 away = defender.GetPosition3D() - attacker.GetPosition3D();
    const uint64_t loss = 0 - uint64_t(value);  // unsigned, since the lowest int64_t can't be negated
    HUDHelpers::SimpleFloatTextEntity(rule->retNumber, defender, fmt::format("{}{}", rule->retString, loss),
                                      away.length() > 0.00001f ? away.normalized() : Vec3::zero, 0);
}

}  // namespace client
