// Creatures between the map's camera and the local player are drawn transparent, and those directly in front of the
// camera are hidden. That includes the local player, if a wall pushes the camera too close.
#pragma once

#include "client/entity/subsystems/ISubSystem.h"
#include "client/scene/camera/SeeThrough.h"

namespace client {

class BodiesInTheWay : public SubSystemBase, public EntitySystem::SubSystem::ILateUpdateEvent {
public:
    void OnEnterEntityWorld(Creature& creature) override {}
    // Does nothing: the creature may stay in the world, because its removal can still be refused.
    void OnRemoveEntity(int64_t handle, float delay, bool isClearing) override {}
    void OnKillAllEntities() override {}
    void OnLateUpdate() override;

private:
    // Returns how much of the creature is drawn, from 0 (hidden) to 1.
    static float ShareOf(const Creature& creature, const MapCameraSeeThrough::View& view, bool isSeenThrough);
    std::vector<int64_t> seenThrough_;
};

}  // namespace client
