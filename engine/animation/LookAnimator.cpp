#include "engine/animation/LookAnimator.h"

#include "engine/core/Time.h"

namespace engine {

void LookAnimator::SetTarget(Transform* target, bool reset) {
    target_ = target;
    if (reset) turn_ = Quat::identity;
    SetEnabled(target != nullptr);
}

float LookAnimator::lookAngle() const {
    const Vec3 eyes = leadBone ? leadBone->position() : transform().position();
    return target_ ? Angle(transform().forward(), target_->position() - eyes) : 0;
}

void LookAnimator::LateUpdate() {
    if (!leadBone || (!target_ && !rest_)) return;
    // The bone's rotation is a new rest pose if a clip has changed it since this component last turned the bone.
    if (!rest_ || !(leadBone->localRotation() == written_)) rest_ = leadBone->localRotation();
    const Quat whole = target_ ? Quat::FromTo(transform().forward(), target_->position() - leadBone->position())
                               : Quat::identity;  // the target was destroyed: the head turns back
    const float angle = std::min(Angle(Quat::identity, whole), maximumAngle) * leadBoneWeight;
    turn_ = RotateTowards(turn_, RotateTowards(Quat::identity, whole, angle), degreesPerSecond * Time::delta());
    leadBone->SetLocalRotation(*rest_);
    leadBone->SetRotation(turn_ * leadBone->rotation());
    written_ = leadBone->localRotation();
}

void LookAnimator::OnDisable() {
    if (leadBone && rest_ && leadBone->localRotation() == written_) leadBone->SetLocalRotation(*rest_);
    rest_.reset();
}

}  // namespace engine
