// Turns objects in the scene towards the camera, scales them up with distance, and raises them a little when they are
// far away.
//
//     const float distance = billboard.OnLateUpdate(camera, display, 1);
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/math/Quat.h"

namespace engine {
class Camera;
}

namespace client {

class IHUD3DDistanceAlpha {
public:
    virtual void SetDisanceAplha(float distanceAlpha) = 0;

protected:
    ~IHUD3DDistanceAlpha() = default;
};

// The common settings of the two classes below.
struct HUD3DBillboardForm {
    bool vertical = false;                                // true: parallel to the screen; false: upright
    Vec3 pointAxis{0, 0, -1}, upAxis{0, 1, 0};            // the object's own axes that point to the viewer and up
    float ScaleDistance = 1, ScaleMin = 1, ScaleMax = 4;  // the scale is distance / ScaleDistance, within the limits
    float PosYMaxDistance = 1, PosYMin = 1, PosYMax = 2;

    Quat Facing(const Quat& viewer) const;
    Quat GetUserLookRotation(const Quat& lookRot) const;
    float ScaleAt(float distance) const;
    Vec3 PlaceAt(float distance) const;
};
BOOST_DESCRIBE_STRUCT(HUD3DBillboardForm, (),
                      (vertical, pointAxis, upAxis, ScaleDistance, ScaleMin, ScaleMax, PosYMaxDistance, PosYMin,
                       PosYMax))

struct HUD3DBillboardLateUpdateModule : HUD3DBillboardForm {
    // Turns, scales and raises the billboard for this camera. Returns its distance to the camera.
    float OnLateUpdate(const Camera& camera, Transform& billboard, float hudMaxScale) const;
};
BOOST_DESCRIBE_STRUCT(HUD3DBillboardLateUpdateModule, (HUD3DBillboardForm), ())

// The billboard as a component, for any object.
class HUD3DBillboardConstraintLateUpdate : public Component, public HUD3DBillboardForm {
public:
    bool useMapCamera = true;
    float lookAtSpeed = 0;  // degrees a second; 0: at once
    Ref<Transform> target;

    HUD3DBillboardConstraintLateUpdate() { pointAxis = {0, 0, 1}; }
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(HUD3DBillboardConstraintLateUpdate, (Component, HUD3DBillboardForm),
                         (useMapCamera, lookAtSpeed, target), (), ())
};

}  // namespace client
