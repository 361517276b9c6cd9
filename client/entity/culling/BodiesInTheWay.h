// Whoever stands between the map's camera and the hero is seen through, and whoever is right before it vanishes: so does
// the hero himself when a wall pushes it close to his neck.
#pragma once

#include "client/entity/subsystems/ISubSystem.h"
#include "client/scene/camera/SeeThrough.h"

namespace client {

class BodiesInTheWay : public SubSystemBase, public EntitySystem::SubSystem::ILateUpdateEvent {
public:
    void OnEnterEntityWorld(Creature& creature) override {}
    void OnRemoveEntity(int64_t handle, float delay, bool isClearing) override {}  // some are kept
    void OnKillAllEntities() override {}
    void OnLateUpdate() override;

private:
    // How much of somebody is left.
    static float ShareOf(const Creature& creature, const MapCameraSeeThrough::View& view, bool isSeenThrough);
    std::vector<int64_t> seenThrough_;
};

}  // namespace client
