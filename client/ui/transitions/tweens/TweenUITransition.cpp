#include "client/ui/transitions/tweens/TweenUITransition.h"

namespace client {

void TweenUITransition::Init() {
    if (element_) return;
    element_.emplace(sceneObject());
    if (EntryTweenType == eTweenType::eFadeGroup || ExitTweenType == eTweenType::eFadeGroup) element_->NeedGroup();
    const bool isFull = EntryTweenType == eTweenType::eScale || EntryTweenType == eTweenType::eFadeGroup;
    home_ = isFull ? Vec3::one : element_->Get(EntryTweenType);
}

void TweenUITransition::EntryTransition() {
    if (!element_) return;
    StopTransition();
    const bool fades = EntryTweenType == eTweenType::eFade || EntryTweenType == eTweenType::eFadeGroup;
    element_->Set(EntryTweenType, fades ? Vec3::zero : EntryTweenValue);
    tween_ = element_->To(EntryTweenType, home_, EntryTweenDuration);
    tween_.SetEase(EntryTweenEase).SetDelay(EntryTweenDelay);
}

void TweenUITransition::ExitTransition() {
    if (!element_) return;
    StopTransition();
    const bool leavesItsPlace = ExitTweenType >= eTweenType::eMove;
    if (ExitTweenType == eTweenType::eScale) element_->Set(ExitTweenType, Vec3::one);
    tween_ = element_->To(ExitTweenType, leavesItsPlace ? ExitTweenValue : Vec3::zero, ExitTweenDuration);
    tween_.SetEase(ExitTweenEase).SetDelay(ExitTweenDelay);
}

}  // namespace client
