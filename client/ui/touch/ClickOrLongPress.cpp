// Whether a touch is a click, a long press or neither.
#include "client/ui/touch/TouchEvent.h"
#include "engine/core/Attempt.h"
#include "engine/input/TapDistance.h"

namespace client {

// At least, in pixels.
constexpr float farthestClick = 15;

// A press belongs to the finger that began it, whatever others do meanwhile, and goes on though a listener fails.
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

// From this frame on: in a slow one the button comes up again at once.
Sequence TouchEvent::TouchEventHandle(int finger) {
    while (finger >= 0 ? FollowFinger(finger) : FollowMouse()) co_await NextFrame();
}

// One that is gone without a word, as after a pause, has let go, too.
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

// A listener may end the component: it is told last, or what follows asks first.
void TouchEvent::OnTouchEvent(TouchPhase phase, const Vec2& position) {
    if (phase == TouchPhase::Began) {
        start = position;
        ZoomIn();
        Attempt("who hears of a press", [this] { OnPressDown(&sceneObject()); });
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
    Attempt("who hears that a press is over", [this] { OnPressUp(&sceneObject()); });
    if (self && isClick) OnClickListen(&sceneObject());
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

// Whoever looks at another window clicks nothing, though his button counts as let go here.
void TouchEvent::OnApplicationFocus(bool focused) {
    if (focused || !isPressed_) return;
    watch_.Stop();
    EndPress(false);
}
// Whoever holds it while its window goes has let go.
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
