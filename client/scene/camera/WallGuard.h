// On a virtual camera: a wall or a hill between it and whom it follows brings it closer, so that the hero stays in
// view; one right beside it, or the eaves above it, does so gently. What nobody sees, as the box of an obstacle that only
// stops walkers, doesn't count.
#pragma once

#include "client/Common.h"
#include "engine/render/rig/RigStages.h"

namespace client {

class MapCameraWallGuard : public RigExtension {
public:
    float keepOff = 0.3f, closest = 0.8f, room = 0.8f;  // metres
    float closestForHouses = 3;                         // from there on MapCameraSeeThrough takes them away
    float easeTime = 0.15f;                             // seconds

    void AfterStage(VirtualCamera& camera, RigStage stage, CameraPose& pose, float delta) override;
    BOOST_DESCRIBE_CLASS(MapCameraWallGuard, (RigExtension), (keepOff, closest, room, closestForHouses, easeTime), (),
                         ())

private:
    float TooFarForRoom(const Vec3& head, const Vec3& way, float distance, int walls) const;
    float nearer_ = 0, speed_ = 0;
};

}  // namespace client
