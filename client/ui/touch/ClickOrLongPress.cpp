// Whether a touch is a click, a long press or neither.
#include "client/ui/touch/TouchEvent.h"

namespace client {

constexpr float farthestClick = 15;  // pixels

void TouchEvent::OnPointerDown(PointerEventData& event) {
    isLongClick = false;
    mTouchState = TouchState::TYPE_CLICK;
    longClick_.Stop();
    longClick_ = StartSequence(OnLongClicked());
    watch_.Stop();
    const Ref<TouchEvent> self = this;
    OnTouchEvent(TouchPhase::Began, event.position);
    if (self && activeAndEnabled()) watch_ = StartSequence(TouchEventHandle(event.pointerId));
}

// From this frame on: in a slow one the button comes up again at once.
Sequence TouchEvent::TouchEventHandle(int finger) {
    while (finger >= 0 ? FollowFinger() : FollowMouse()) co_await NextFrame();
}

bool TouchEvent::FollowFinger() {
    const std::vector<Touch>& touches = Input::touches();
    if (touches.size() != 1) {
        ZoomOut();
        return false;
    }
    const Touch touch = touches.front();
    if (touch.phase != TouchPhase::Began) OnTouchEvent(touch.phase, touch.position);
    return touch.phase != TouchPhase::Ended;
}

bool TouchEvent::FollowMouse() {
    const bool isOver = Input::IsMouseUp(0) || Input::IsMouseUp(1);
    if (isOver || Input::mouseDelta() != Vec2())
        OnTouchEvent(isOver ? TouchPhase::Ended : TouchPhase::Moved, Input::mousePosition());
    return !isOver;
}

// A listener may end the component: it is told last, or what follows asks first.
void TouchEvent::OnTouchEvent(TouchPhase phase, const Vec2& position) {
    if (phase == TouchPhase::Began) {
        start = position;
        ZoomIn();
        OnPressDown(&sceneObject());
    } else if (phase == TouchPhase::Moved && Distance(start, position) > farthestClick) {
        longClick_.Stop();
        ZoomOut();
        mTouchState = TouchState::TYPE_CANCEL;
    } else if (phase == TouchPhase::Ended) {
        longClick_.Stop();
        ZoomOut();
        const bool isClick = !std::exchange(isLongClick, false) && mTouchState == TouchState::TYPE_CLICK;
        const Ref<TouchEvent> self = this;
        OnPressUp(&sceneObject());
        if (self && isClick) OnClickListen(&sceneObject());
    } else if (phase == TouchPhase::Canceled) {
        ZoomOut();
    }
}

Sequence TouchEvent::OnLongClicked() {
    co_await Seconds(LongKeyOfTime);
    if (!OnLongKeyListen) co_return;  // however long it is held, it is a click
    mTouchState = TouchState::TYPE_LONGKEY;
    isLongClick = true;
    ZoomOut();
    OnLongKeyListen(&sceneObject());
}

void TouchEvent::ClickInvoke() {
    if (std::exchange(isLongClick, false)) return;
    ZoomOut();
    OnClickListen(&sceneObject());
}

void TouchEvent::OnDisable() {
    longClick_.Stop();
    ZoomOut();
}
void TouchEvent::OnDestroy() {
    if (doZoom) TouchEffect::OnDestroy();
}

}  // namespace client
