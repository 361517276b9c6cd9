#include "client/ui/touch/TouchEvent.h"

#include "engine/platform/Platform.h"
#include "engine/tween/Tween.h"

namespace client {

constexpr float kClickReach = 15;  // pixels that a finger may move and still click

void TouchEffect::ZoomIn() {
    Tweens::Scale(transform(), Vec3::one * doActionScale, doDownTime);
}
void TouchEffect::ZoomOut() {
    Tweens::Scale(transform(), Vec3::one * recoverSize, doUpTime);
}
void TouchEffect::KillTweens() {
    Tweens::KillAll({.target = &transform()});
}

// ---- clicks and long presses

void TouchEvent::ZoomIn() {
    if (doZoom) TouchEffect::ZoomIn();
}
void TouchEvent::ZoomOut() {
    if (doZoom) TouchEffect::ZoomOut();
}

void TouchEvent::OnPointerDown(PointerEventData& event) {
    const Ref<TouchEvent> self = this;
    watch_.Stop();
    isLongClick = false;
    mTouchState = TouchState::TYPE_CLICK;
    CancelInvoke("OnLongClicked");
    Invoke("OnLongClicked", LongKeyOfTime);
    OnTouchEvent(TouchPhase::Began, event.position);
    if (self && activeAndEnabled()) watch_ = StartSequence(Watch());
}

Sequence TouchEvent::Watch() {
    touching_ = true;
    while (touching_) {
        TouchEventHandle();
        co_await NextFrame();
    }
}

void TouchEvent::TouchEventHandle() {
    if (Input::touchSupported() && Platform::kind != PlatformKind::WindowsPlayer) {
        if (Input::touches().size() != 1) {
            touching_ = false;
            return ZoomOut();
        }
        const Touch touch = Input::touches()[0];
        touching_ = touch.phase != TouchPhase::Ended;
        OnTouchEvent(touch.phase, touch.position);
    } else if (Input::IsMouseUp(0) || Input::IsMouseUp(1)) {
        touching_ = false;
        OnTouchEvent(TouchPhase::Ended, Input::mousePosition());
    } else if (Input::mouseDelta() != Vec2::zero) {
        OnTouchEvent(TouchPhase::Moved, Input::mousePosition());
    }
}

void TouchEvent::OnTouchEvent(TouchPhase phase, const Vec2& position) {
    switch (phase) {
        case TouchPhase::Began:
            start = position;
            ZoomIn();
            return Tell(OnPressDown);
        case TouchPhase::Moved:
            if ((position - start).length() <= kClickReach) return;
            CancelInvoke("OnLongClicked");
            mTouchState = TouchState::TYPE_CANCEL;
            return ZoomOut();
        case TouchPhase::Ended:
            return Release();
        case TouchPhase::Canceled:
            return ZoomOut();
        case TouchPhase::Stationary:
            return;
    }
}

void TouchEvent::Release() {
    const Ref<TouchEvent> self = this;
    const bool isClick = !std::exchange(isLongClick, false) && mTouchState == TouchState::TYPE_CLICK;
    CancelInvoke("OnLongClicked");
    ZoomOut();
    Tell(OnPressUp);
    if (self && isClick) Tell(OnClickListen);
}

void TouchEvent::OnLongClicked() {
    if (!OnLongKeyListen) return;
    mTouchState = TouchState::TYPE_LONGKEY;
    isLongClick = true;
    ZoomOut();
    Tell(OnLongKeyListen);
}

void TouchEvent::ClickInvoke() {
    if (std::exchange(isLongClick, false)) return;
    ZoomOut();
    Tell(OnClickListen);
}

void TouchEvent::OnDisable() {
    CancelInvoke("OnLongClicked");
    ZoomOut();
}
void TouchEvent::OnDestroy() {
    if (doZoom) KillTweens();
}

}  // namespace client
