// Values that depend on a model's pose. On a mount or in the air, for example, the overhead display and the camera are
// higher.
#pragma once

#include "client/Common.h"
#include "engine/core/Asset.h"

namespace client {

class PoseHeightOffsetScriptableObject;
using PoseHeightOffset = Strong<PoseHeightOffsetScriptableObject>;

class PoseHeightOffsetScriptableObject : public Asset {
public:
    // All offsets and heights are in metres.
    float billboardOffset = 0, NPCBillboardOffset = 0;
    float cameraDistanceOffset = 0, cameraFrameYOffset = 0;
    float footHeight = 0;
    Strong<Asset> cameraDampConfig;  // optional damping curve of the map camera

    // Returns an entry of the game configuration ("default", "stand", "attachment"), or a default object if the name is
    // unknown.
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
