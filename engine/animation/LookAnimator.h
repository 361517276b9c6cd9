// Turns a head towards a target. Keeps its true values; the bones don't follow yet.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Transform.h"

namespace engine {

class LookAnimator : public Component {
public:
    float leadBoneWeight = 1;

    Transform* target() const { return target_.get(); }
    // A target switches it on, none switches it off. `reset`: the head starts from where it rests.
    void SetTarget(Transform* target, bool reset = false) {
        target_ = target;
        SetEnabled(target != nullptr);
    }
    // Degrees between where it faces and the target; 0 without one.
    float lookAngle() const {
        return target_ ? Angle(transform().forward(), target_->position() - transform().position()) : 0;
    }

    BOOST_DESCRIBE_CLASS(LookAnimator, (Component), (leadBoneWeight, SetTarget, lookAngle), (), (target_))

private:
    Ref<Transform> target_;
};

}  // namespace engine
