// Gives a virtual camera its own post-processing profile, which fades in and out together with the camera.
//
//     close.sceneObject().AddComponent<CameraPostProcessing>().profile = blurredBackground;
//
// The real camera needs a PostProcessLayer.
#pragma once

#include "engine/render/image/PostProcess.h"
#include "engine/render/rig/CameraRig.h"

namespace engine {

class CameraPostProcessing : public RigExtension {
public:
    Strong<PostProcessProfile> profile;
    BOOST_DESCRIBE_CLASS(CameraPostProcessing, (RigExtension), (profile), (), ())
};

}  // namespace engine
