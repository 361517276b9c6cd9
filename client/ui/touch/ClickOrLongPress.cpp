// Decides whether a touch is a click, a long press or neither.
#include "client/ui/touch/TouchEvent.h"
#include "engine/core/Attempt.h"
#include "engine/input/TapDistance.h"

namespace client {

// Distance in pixels that a finger may move during a click, even if TapDistance is smaller.
constexpr float farthestClick = 15;

// Begins a press, which belongs to this finger: other fingers are ignored until it ends. The press continues even if a
// listener throws.
void TouchEvent::OnPointerDown(PointerEventData& event) {
    if (isPressed_) return;
    isPressed_ = true;
    isLongClick = false;
    mTouchState = TouchState::TYPE_CLICK;
    longClick_.Stop();
    longClick_ = StartSequence(OnLongClicked());
    watch_.Stop();
    const Ref<TouchEvent> self = this;
    OnTouchEvent(TouchPhase::Began, event.position);
    if (self && isPressed_ && activeAndEnabled()) watch_ = StartSequence(TouchEventHandle(event.pointerId));
}

// Follows the finger or the mouse until the press is over. Begins in the frame of the press itself, since in a slow
// frame the button may be released at once.
Sequence TouchEvent::TouchEventHandle(int finger) {
    while (finger >= 0 ? FollowFinger(finger) : FollowMouse()) co_await NextFrame();
}

// A finger that has disappeared without an event, as after a pause, counts as cancelled.
bool TouchEvent::FollowFinger(int finger) {
    const std::vector<Touch>& touches = Input::touches();
    const auto found = std::ranges::find(touches, finger, &Touch::fingerId);
    const Touch touch = found != touches.end() ? *found : Touch{.fingerId = finger, .phase = TouchPhase::Canceled};
    if (touch.phase != TouchPhase::Began) OnTouchEvent(touch.phase, touch.position);
    return touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Canceled;
}

bool TouchEvent::FollowMouse() {
    const bool isOver = Input::IsMouseUp(0) || Input::IsMouseUp(1);
    const bool isGone = !isOver && !Input::IsMouseHeld(0) && !Input::IsMouseHeld(1);
    if (isOver || isGone || Input::mouseDelta() != Vec2())
        OnTouchEvent(isOver   ? TouchPhase::Ended
                     : isGone ? TouchPhase::Canceled
                              : TouchPhase::Moved,
                     Input::mousePosition());
    return !isOver && !isGone;
}

// Handles one phase of the press and calls the listeners. A listener may destroy this component, so it is called last,
// or the code after it checks for that.
void TouchEvent::OnTouchEvent(TouchPhase phase, const Vec2& position) {
    if (phase == TouchPhase::Began) {
        start = position;
        ZoomIn();
        Attempt("OnPressDown", [this] { OnPressDown(&sceneObject()); });
    } else if (phase == TouchPhase::Moved && Distance(start, position) > std::max(farthestClick, TapDistance())) {
        longClick_.Stop();
        ZoomOut();
        mTouchState = TouchState::TYPE_CANCEL;
    } else if (phase == TouchPhase::Ended || phase == TouchPhase::Canceled) {
        EndPress(phase == TouchPhase::Ended && !isLongClick && mTouchState == TouchState::TYPE_CLICK);
    }
}

void TouchEvent::EndPress(bool isClick) {
    isPressed_ = isLongClick = false;
    longClick_.Stop();
    ZoomOut();
    const Ref<TouchEvent> self = this;
    Attempt("OnPressUp", [this] { OnPressUp(&sceneObject()); });
    if (self && isClick) OnClickListen(&sceneObject());
}

Sequence TouchEvent::OnLongClicked() {
    co_await Seconds(LongKeyOfTime);
    if (!OnLongKeyListen) co_return;  // without a listener for long presses, every press is a click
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

// When the window loses the focus, the press ends without a click, although the button counts as released.
void TouchEvent::OnApplicationFocus(bool focused) {
    if (focused || !isPressed_) return;
    watch_.Stop();
    EndPress(false);
}
// When the object is deactivated, the press ends without a click.
void TouchEvent::OnDisable() {
    watch_.Stop();
    if (isPressed_) return EndPress(false);
    longClick_.Stop();
    TouchEffect::OnDisable();
}
void TouchEvent::OnDestroy() {
    if (doZoom) TouchEffect::OnDestroy();
}

}  // namespace client
