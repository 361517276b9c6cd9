// What everybody else holds of a creature. The creature makes one for each of its lives and cleans it when that life
// ends; effects, skills and cameras ask it about the creature and need nothing more.
//
//     std::shared_ptr<CreaturePtr> target = CreaturePtr::emptyptr();      // nobody; never none
//     if (target->IsVaild()) Shoot(target->hitMassCenter());
#pragma once

#include "client/common/IGameEntityPtr.h"
#include "client/entity/creature/ICreature.h"
#include "client/frame/base/WeakPtr.h"

namespace client {

class CreaturePtr : public WeakPtr<ICreature>, public IGameEntityPtr, public ICachedTransform {
public:
    using WeakPtr::WeakPtr;
    static const std::shared_ptr<CreaturePtr>& emptyptr();

    // Known from the time the creature gets its record, and still when the pointer is empty. -1 before.
    int entityType() const;
    void SetEntityType(int type) { m_EntityType = type; }

    // 0 and false of nobody.
    int64_t handle() const override;
    int64_t entityID() const override;
    bool hasEntityCollider3D() const override;
    bool isEnableCollideEffect() const override;
    bool IsInHitMassRadius(const Vec3& pos) const override;
    bool canPlayHitEffectFromCaster() const override;

    // These need a creature.
    Vec3 localHitMassCenter() const override { return Creature().localHitMassCenter(); }
    Vec3 hitMassCenter() const override { return Creature().GetHitMassCenter(); }
    int effectLODLevel() const override;
    Transform* cameraFollowTarget() const override { return Creature().cameraFollowTarget(); }
    Transform* cachedTransform() const override { return Creature().thisTransform(); }

private:
    ICreature& Creature() const {
        ICreature* creature = rawObject();
        if (!creature) ObjectSlots::ThrowMissing(true, typeid(ICreature));
        return *creature;
    }

    int m_EntityType = -1;
};

}  // namespace client
