// Turns a head towards a target, late in the frame, over what the clips do with it.
//
//     look.leadBone = head;
//     look.SetTarget(&camera.transform());       // and back with SetTarget(nullptr)
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Transform.h"

namespace engine {

class LookAnimator : public Component {
public:
    Ref<Transform> leadBone;   // looks where this object's z axis points; none: nothing turns
    float leadBoneWeight = 1;  // how much of the way it turns
    float maximumAngle = 80;   // no neck turns farther
    float degreesPerSecond = 240;

    Transform* target() const { return target_.get(); }
    // A target switches it on, none switches it off. `reset`: the head starts from where it rests.
    void SetTarget(Transform* target, bool reset = false);
    // Degrees between where the object faces and the target, as the head sees it; 0 without one.
    float lookAngle() const;

    void LateUpdate() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(LookAnimator, (Component),
                         (leadBone, leadBoneWeight, maximumAngle, degreesPerSecond, SetTarget, lookAngle), (),
                         (target_))

private:
    Ref<Transform> target_;
    Quat turn_;
    std::optional<Quat> rest_;  // of the bone, before it was turned
    Quat written_;
};

}  // namespace engine
