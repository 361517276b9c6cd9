// Sits on a virtual camera. Fades out small scenery, such as a lantern or a treetop, between the camera and its follow
// target or directly in front of the camera. Also fades out houses that MapCameraWallGuard can't avoid. Creatures are
// handled by BodiesInTheWay.
#pragma once

#include "client/Common.h"
#include "client/scene/objects/SEFader.h"
#include "engine/physics/Collider.h"
#include "engine/render/rig/RigStages.h"

namespace client {

class MapCameraSeeThrough : public RigExtension {
public:
    float alpha = 0;        // opacity of faded objects
    float fadeTime = 0.2f;  // seconds
    float room = 1.6f;      // radius in metres of the checked sphere in front of the camera
    float body = 0.4f;      // half the width of the follow target in metres

    struct View {
        Vec3 eye, head;  // positions of the camera and of the follow target's head
    };
    // returns the latest positions of camera and target; empty while another virtual camera is active
    static std::optional<View> latest();

    void AfterStage(VirtualCamera& camera, RigStage stage, CameraPose& pose, float delta) override;
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(MapCameraSeeThrough, (RigExtension), (alpha, fadeTime, room, body), (), ())

private:
    struct Known {
        Ref<const Collider> collider;
        Ref<const SceneObject> object;
        bool hasGround = false;
        ptrdiff_t meshes = 0;  // how many the object had when it was last examined
    };
    bool HasGround(const Collider& collider, SceneObject& object);
    SceneObject* SeenWith(const Collider& collider);
    std::vector<SceneObject*> InTheWay(const Vec3& head, const Vec3& eye);
    std::vector<Ref<SEFader>> faded_;
    std::vector<Known> known_;
    static inline View latest_;
    static inline int latestFrame_ = -2;
};

}  // namespace client
