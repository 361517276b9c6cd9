// Picks up what its creature comes near to, one after the other. Scripts put it on their hero
// (DropObjectInterface::Create_DropObjectCollector).
#pragma once

#include "client/entity/drops/DropObject.h"

namespace client {

class DropObjectCollector : public Component {
public:
    // True when the last one is long enough ago.
    bool IsCollectCooldown() const;
    // The nearest that it may take. One full bag keeps it from all others, and the player hears why.
    bool ClosestDropObject(DropObject*& drop) const;
    void PickupDropObject(DropObject& drop);

    void Awake() override;
    void Update() override;
    BOOST_DESCRIBE_CLASS(DropObjectCollector, (Component), (), (), ())

private:
    Ref<Creature> m_Owner;
    double m_LastPickupTimeStamp = 0;  // unscaled
    float m_CollectCooldown = 0;
};

}  // namespace client
