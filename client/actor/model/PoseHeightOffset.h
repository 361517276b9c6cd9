// What else changes with a model's pose: on a mount or in the air the sign over the head and the camera sit higher.
#pragma once

#include "client/Common.h"
#include "engine/core/Asset.h"

namespace client {

class PoseHeightOffsetScriptableObject;
using PoseHeightOffset = Strong<PoseHeightOffsetScriptableObject>;

class PoseHeightOffsetScriptableObject : public Asset {
public:
    // Metres.
    float billboardOffset = 0, NPCBillboardOffset = 0;
    float cameraDistanceOffset = 0, cameraFrameYOffset = 0;
    float footHeight = 0;
    Strong<Asset> cameraDampConfig;  // a damping curve of the map camera, or none

    // Those of the game configuration, by their names: "default", "stand", "attachment". A plain one for others.
    static PoseHeightOffset Named(const std::string& name);
    static void SetNamed(std::vector<PoseHeightOffset> all) { named_ = std::move(all); }

    BOOST_DESCRIBE_CLASS(PoseHeightOffsetScriptableObject, (Asset),
                         (billboardOffset, NPCBillboardOffset, cameraDistanceOffset, cameraFrameYOffset, footHeight,
                          cameraDampConfig),
                         (), ())

private:
    static inline std::vector<PoseHeightOffset> named_;
};

}  // namespace client
