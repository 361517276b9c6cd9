// Turns its object to the camera, at once or at a speed.
#pragma once

#include "client/Common.h"
#include "engine/core/Transform.h"

namespace client {

class BillboardConstraintLateUpdate : public Component {
public:
    bool vertical = false;                              // leans with the camera; else it stays upright
    bool useMapCamera = true;                           // else `target`
    float lookAtSpeed = 0;                              // degrees a second; 0: at once
    Vec3 pointAxis = Vec3::forward, upAxis = Vec3::up;  // its own: which one points at the viewer
    Ref<Transform> target;

    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(BillboardConstraintLateUpdate, (Component),
                         (vertical, useMapCamera, lookAtSpeed, pointAxis, upAxis, target), (), ())

private:
    Quat Wanted() const;
};

// Looks at the map camera's root.
class R4OGameObjectLookAt : public Component {
public:
    void Update() override;
    BOOST_DESCRIBE_CLASS(R4OGameObjectLookAt, (Component), (), (), ())
};

}  // namespace client
