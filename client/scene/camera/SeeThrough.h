// On a virtual camera: small scenery between it and whom it follows or right beside it, a lantern or the crown of a tree,
// is seen through meanwhile. Walls and hills are MapCameraWallGuard's matter.
#pragma once

#include "client/Common.h"
#include "client/scene/objects/SEFader.h"
#include "engine/render/rig/RigStages.h"

namespace client {

class MapCameraSeeThrough : public RigExtension {
public:
    float alpha = 0.3f;     // of what is seen through
    float fadeTime = 0.2f;  // seconds
    float room = 1;         // metres around the camera

    void AfterStage(VirtualCamera& camera, RigStage stage, CameraPose& pose, float delta) override;
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(MapCameraSeeThrough, (RigExtension), (alpha, fadeTime, room), (), ())

private:
    std::vector<SceneObject*> InTheWay(const Vec3& head, const Vec3& eye) const;
    std::vector<Ref<SEFader>> faded_;
};

}  // namespace client
