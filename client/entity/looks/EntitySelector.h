// The ring under a selected creature. It follows the creature and turns with the camera.
//
//     selector.SetTarget(wolf.creaturePtr());
//     selector.ClearTarget();                       // happens by itself when the creature is removed
#pragma once

#include "client/effects/play/SharedEffects.h"
#include "client/entity/creature/CreaturePtr.h"

namespace client {

class EntitySelector : public Component {
public:
    float AngleOffset = 0;  // angle between the ring and the camera's direction, in degrees
    Vec3 PositionOffset;
    bool m_DetectGroundNormal = false;  // aligns the ring with slopes

    void SetTarget(std::shared_ptr<CreaturePtr> target);
    void ClearTarget() { TargetPtr = CreaturePtr::emptyptr(); }
    bool IsTarget(const ICreature& creature) const { return TargetPtr->rawObject() == &creature; }

    void Awake() override { TargetEffect = GetComponent<SingletonEffectController>(); }
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(EntitySelector, (Component), (AngleOffset, PositionOffset, m_DetectGroundNormal), (), ())

private:
    Ref<SingletonEffectController> TargetEffect;
    std::shared_ptr<CreaturePtr> TargetPtr = CreaturePtr::emptyptr();
};

}  // namespace client
