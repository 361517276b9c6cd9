// On a virtual camera: a wall or a hill between it and whom it follows brings it closer, so that the hero stays in
// view. What nobody sees, as the box of an obstacle that only stops walkers, doesn't count.
#pragma once

#include "client/Common.h"
#include "engine/render/rig/RigStages.h"

namespace client {

class MapCameraWallGuard : public RigExtension {
public:
    float keepOff = 0.3f, closest = 0.8f;  // metres

    void AfterStage(VirtualCamera& camera, RigStage stage, CameraPose& pose, float delta) override;
    BOOST_DESCRIBE_CLASS(MapCameraWallGuard, (RigExtension), (keepOff, closest), (), ())
};

}  // namespace client
