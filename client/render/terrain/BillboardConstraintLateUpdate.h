// Turns its object towards the camera, immediately or at a limited speed.
#pragma once

#include "client/Common.h"
#include "engine/core/Transform.h"

namespace client {

class BillboardConstraintLateUpdate : public Component {
public:
    // Follow the camera's pitch and roll; otherwise the object stays upright.
    bool vertical = false;
    bool useMapCamera = true;  // turns to the map camera instead of `target`
    float lookAtSpeed = 0;     // degrees per second; 0: immediately
    // the object's own axes; `pointAxis` is turned towards the camera
    Vec3 pointAxis = Vec3::forward, upAxis = Vec3::up;
    Ref<Transform> target;

    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(BillboardConstraintLateUpdate, (Component),
                         (vertical, useMapCamera, lookAtSpeed, pointAxis, upAxis, target), (), ())

private:
    Quat Wanted() const;
};

// Keeps its object turned towards the root of the map camera.
class R4OGameObjectLookAt : public Component {
public:
    void Update() override;
    BOOST_DESCRIBE_CLASS(R4OGameObjectLookAt, (Component), (), (), ())
};

}  // namespace client
