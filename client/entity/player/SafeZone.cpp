// Whom the hero lets be: other people in a safe zone, where they are friends, and beasts that he is too tired for.
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/modules/RegionAttributeModule.h"

namespace client {

static bool IsSafe(const ICreature& creature) {
    constexpr int aaSaft = 1;
    const auto* other = dynamic_cast<const Avatar*>(&creature);
    const RegionAttributeModule* region = other ? other->regionAttributeModule() : nullptr;
    return region && region->IsAreaType(aaSaft);
}
bool PlayerAvatar::IsEnemy(const ICreature& other) const {
    return !IsSafe(other) && PlayerAvatarBase::IsEnemy(other);
}
bool PlayerAvatar::IsFriendly(const ICreature& other) const {
    return IsSafe(other) || PlayerAvatarBase::IsFriendly(other);
}
bool PlayerAvatar::IsAttackable(const EntitySystem::SceneObject& target) const {
    const auto* creature = dynamic_cast<const Creature*>(&target);
    return !IsSafe(target) && PlayerAvatarBase::IsAttackable(target) &&
           !(creature && EntityDefines::IsNotAttackable(*this, *creature));
}

}  // namespace client
