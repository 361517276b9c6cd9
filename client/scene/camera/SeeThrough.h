// On a virtual camera: small scenery between it and whom it follows or right before it, a lantern or the crown of a tree,
// vanishes meanwhile, and so does a house that MapCameraWallGuard can't avoid. Creatures are BodiesInTheWay's matter.
#pragma once

#include "client/Common.h"
#include "client/scene/objects/SEFader.h"
#include "engine/render/rig/RigStages.h"

namespace client {

class MapCameraSeeThrough : public RigExtension {
public:
    float alpha = 0;        // of what is seen through
    float fadeTime = 0.2f;  // seconds
    float room = 1.6f;      // metres, of a ball right before the camera
    float body = 0.4f;      // metres, half as wide as whom it follows

    struct View {
        Vec3 eye, head;  // of whom it follows
    };
    static std::optional<View> latest();  // none while another camera leads

    void AfterStage(VirtualCamera& camera, RigStage stage, CameraPose& pose, float delta) override;
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(MapCameraSeeThrough, (RigExtension), (alpha, fadeTime, room, body), (), ())

private:
    std::vector<SceneObject*> InTheWay(const Vec3& head, const Vec3& eye) const;
    std::vector<Ref<SEFader>> faded_;
    static inline View latest_;
    static inline int latestFrame_ = -2;
};

}  // namespace client
