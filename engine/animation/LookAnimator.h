// Turns a head toward a target, late in the frame, on top of the animated pose.
//
//     look.leadBone = head;
//     look.SetTarget(&camera.transform());       // and back with SetTarget(nullptr)
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Transform.h"

namespace engine {

class LookAnimator : public Component {
public:
    Ref<Transform> leadBone;   // the bone to turn, which faces along this object's z axis; null: nothing turns
    float leadBoneWeight = 1;  // share of the angle to the target by which the bone turns, 0 to 1
    float maximumAngle = 80;   // larger angles to the target count as this one, in degrees
    float degreesPerSecond = 240;

    Transform* target() const { return target_.get(); }
    // Enables the component if there is a target, and disables it otherwise. `reset`: the head starts from its rest
    // pose.
    void SetTarget(Transform* target, bool reset = false);
    // Returns the angle in degrees between the object's forward direction and the target, seen from the head; 0 without
    // a target.
    float lookAngle() const;

    void LateUpdate() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(LookAnimator, (Component),
                         (leadBone, leadBoneWeight, maximumAngle, degreesPerSecond, SetTarget, lookAngle), (),
                         (target_))

private:
    Ref<Transform> target_;
    Quat turn_;
    std::optional<Quat> rest_;  // the bone's rotation before it was turned
    Quat written_;
};

}  // namespace engine
