/*
 * Answers queries about a creature that may be gone: most fall back to 0, false or the remembered
 * type, while effectLODLevel needs the creature to exist.
 */
#include "client/entity/creature/CreaturePtr.h"

#include "client/render/quality/EntityQuality.h"

namespace client {

// One object shared by all callers. Giving it an entity type would change what every empty pointer
// reports.
const std::shared_ptr<CreaturePtr>& CreaturePtr::emptyptr() {
    static const auto nobody = std::make_shared<CreaturePtr>();
    return nobody;
}

int CreaturePtr::entityType() const {
    const ICreature* creature = rawObject();
    // A living creature answers for itself; the stored type serves once it is gone.
    return creature ? creature->entityType() : m_EntityType;
}
int64_t CreaturePtr::handle() const {
    const ICreature* creature = rawObject();
    return creature ? creature->handle() : 0;
}
int64_t CreaturePtr::entityID() const {
    const ICreature* creature = rawObject();
    return creature ? creature->entityID() : 0;
}
bool CreaturePtr::hasEntityCollider3D() const {
    const ICreature* creature = rawObject();
    return creature && creature->hasEntityCollider3D();
}
bool CreaturePtr::isEnableCollideEffect() const {
    ICreature* creature = rawObject();
    return creature && creature->IsEnableCollideEffect();
}
bool CreaturePtr::IsInHitMassRadius(const Vec3& pos) const {
    const ICreature* creature = rawObject();
    return creature && creature->IsInHitMassRadius(pos);
}
bool CreaturePtr::canPlayHitEffectFromCaster() const {
    const ICreature* creature = rawObject();
    const EntityLODSettingData* level = creature ? creature->lodSetting() : nullptr;
    return level && level->canPlayHitEffectFromCaster();
}
// Two different absences: a missing creature throws, a creature without a LOD setting gives -1.
int CreaturePtr::effectLODLevel() const {
    const EntityLODSettingData* level = Creature().lodSetting();
    return level ? level->effectQuality() : -1;
}

}  // namespace client
