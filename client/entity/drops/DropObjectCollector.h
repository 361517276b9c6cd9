// Component that picks up drops near its creature, one after the other. Scripts add it to the local player
// (DropObjectInterface::Create_DropObjectCollector).
#pragma once

#include "client/entity/drops/DropObject.h"

namespace client {

class DropObjectCollector : public Component {
public:
    // True if enough time has passed since the last pickup.
    bool IsCollectCooldown() const;
    // Finds the nearest drop that may be picked up. If the bag for any of the drops is full, the player is notified and
    // nothing is picked up.
    bool ClosestDropObject(DropObject*& drop) const;
    void PickupDropObject(DropObject& drop);

    void Awake() override;
    void Update() override;
    BOOST_DESCRIBE_CLASS(DropObjectCollector, (Component), (), (), ())

private:
    Ref<Creature> m_Owner;
    double m_LastPickupTimeStamp = 0;  // unscaled time in seconds
    float m_CollectCooldown = 0;
};

}  // namespace client
