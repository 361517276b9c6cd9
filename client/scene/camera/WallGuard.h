// Sits on a virtual camera. If a wall or hill is between the camera and its follow target, moves the camera closer at
// once, so that the target stays in view. Moves it smoothly away from a wall or roof that is merely close to it, and back
// when nothing is in the way any more. Invisible colliders that only block walking are ignored.
#pragma once

#include "client/Common.h"
#include "engine/render/rig/RigStages.h"

namespace engine {
class Collider;
}

namespace client {

// Returns whether nobody can see through a collider. Obstacles that only block walking are invisible, or as low as a
// hedge.
bool HidesWhatIsBehind(const Collider* wall);

class MapCameraWallGuard : public RigExtension {
public:
    // metres: distance kept from walls, smallest distance to the target, radius of the free space in front of the
    // camera
    float keepOff = 0.3f, closest = 0.8f, room = 0.8f;
    // houses don't push the camera closer than this; MapCameraSeeThrough fades them out instead
    float closestForHouses = 3;
    // approximate seconds that the camera takes for its smooth movements
    float easeTime = 0.15f;

    void AfterStage(VirtualCamera& camera, RigStage stage, CameraPose& pose, float delta) override;
    BOOST_DESCRIBE_CLASS(MapCameraWallGuard, (RigExtension), (keepOff, closest, room, closestForHouses, easeTime), (),
                         ())

private:
    float TooFarForRoom(const Vec3& head, const Vec3& way, float distance, int walls) const;
    float Approach(float length, float free, float wanted, float delta);

    float limit_ = kInfinity;  // distance to the target while walls shorten it; infinite: they don't
    float speed_ = 0;          // metres per second at which it moves away from the target
};

}  // namespace client
