// Weak pointer to a creature, for code that keeps a creature beyond one call. The creature makes a new one each time it
// is taken from the pool and clears it on despawning. Effects, skills and cameras query the creature through it.
//
//     std::shared_ptr<CreaturePtr> target = CreaturePtr::emptyptr();      // stands for no creature; never null
//     if (target->IsVaild()) Shoot(target->hitMassCenter());
#pragma once

#include "client/entity/creature/ICreature.h"
#include "client/frame/base/WeakPtr.h"
#include "client/frame/contracts/IGameEntityPtr.h"

namespace client {

class CreaturePtr : public WeakPtr<ICreature>, public IGameEntityPtr, public ICachedTransform {
public:
    using WeakPtr::WeakPtr;
    static const std::shared_ptr<CreaturePtr>& emptyptr();

    // Returns the type even after the creature is gone; -1 until the creature has received its record.
    int entityType() const;
    void SetEntityType(int type) { m_EntityType = type; }

    // These return 0 or false if there is no creature.
    int64_t handle() const override;
    int64_t entityID() const override;
    bool hasEntityCollider3D() const override;
    bool isEnableCollideEffect() const override;
    bool IsInHitMassRadius(const Vec3& pos) const override;
    bool canPlayHitEffectFromCaster() const override;

    // These throw if there is no creature.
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
