#include "client/ui/transitions/tweens/TweenUITransition.h"

namespace client {

void TweenUITransition::Init() {
    if (element_) return;
    element_.emplace(sceneObject());
    if (EntryTweenType == eTweenType::eFadeGroup || ExitTweenType == eTweenType::eFadeGroup) element_->NeedGroup();
    home_ = element_->Home(EntryTweenType);
    beforeExit_ = element_->Home(ExitTweenType);
}

void TweenUITransition::EntryTransition() {
    if (!element_) return;
    StopTransition();
    if (std::exchange(hasLeft_, false)) element_->Set(ExitTweenType, beforeExit_);
    const bool fades = EntryTweenType == eTweenType::eFade || EntryTweenType == eTweenType::eFadeGroup;
    element_->Set(EntryTweenType, fades ? Vec3::zero : EntryTweenValue);
    entry_ = element_->To(EntryTweenType, home_, EntryTweenDuration);
    entry_.SetEase(EntryTweenEase).SetDelay(EntryTweenDelay);
}

void TweenUITransition::ExitTransition() {
    if (!element_) return;
    StopTransition();
    hasLeft_ = true;
    const bool leavesItsPlace = ExitTweenType >= eTweenType::eMove;
    if (ExitTweenType == eTweenType::eScale) element_->Set(ExitTweenType, Vec3::one);
    exit_ = element_->To(ExitTweenType, leavesItsPlace ? ExitTweenValue : Vec3::zero, ExitTweenDuration);
    exit_.SetEase(ExitTweenEase).SetDelay(ExitTweenDelay);
}

void TweenUITransition::StopTransition() {
    entry_.Kill();
    exit_.Kill();
}

void TweenUITransition::MoveHome(const Vec2& by, const Vec2& grown) {
    home_ += UIElementTweens::MovedHome(EntryTweenType, by, grown);
    beforeExit_ += UIElementTweens::MovedHome(ExitTweenType, by, grown);
    UIElementTweens::Redirect(entry_, home_);
}

}  // namespace client
