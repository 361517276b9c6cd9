// Gives a virtual camera a profile of its own: it shows while the camera does, and fades with it.
//
//     close.sceneObject().AddComponent<CameraPostProcessing>().profile = blurredBackground;
//
// The picture's camera needs a PostProcessLayer.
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
