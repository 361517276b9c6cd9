// Registers the player's input for gestures on the map, and tells scripts which swipes and pinches happened in a frame.
#include "client/entity/player/PlayerInput.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "engine/core/Time.h"

namespace client {

// ---- registration

void PlayerInput::Subscribe() {
    if (instance_) instance_->_Subscribe();
}
void PlayerInput::UnSubcribe() {
    if (instance_) instance_->_Unsubscribe();
}

// Starts listening to gestures. The listener for touches on the UI is never removed by _Unsubscribe, because it also
// shows the effect of these touches.
void PlayerInput::_Subscribe() {
    if (!std::exchange(hearsInterface_, true)) Gestures::interfaceTouchUp.Add({this, &PlayerInput::OnInterfaceTouchUp});
    isHeard_ = true;
}
void PlayerInput::Hear(const bool& gestures) {
    if (!gestures) {  // the touch's end won't be reported any more
        HideFingersArrow();
        PlayerAvatarControl::OnTouchLost();
    }
    ForEachGesture([&](GestureSignal& signal, auto handler) {
        gestures ? signal.Add({this, handler}) : void(signal.Remove({this, handler}));
    });
}

template <class Visit>
void PlayerInput::ForEachGesture(Visit visit) {
    visit(Gestures::doubleTap, &PlayerInput::OnDoubleTap);
    visit(Gestures::touchStart, &PlayerInput::OnTouchStart);
    visit(Gestures::touchDown, &PlayerInput::OnTouchDown);
    visit(Gestures::touchUp, &PlayerInput::OnTouchUp);
    visit(Gestures::pinch, &PlayerInput::OnPinch<PinchEventType::Pinch>);
    visit(Gestures::pinchOut, &PlayerInput::OnPinch<PinchEventType::PinchOut>);
    visit(Gestures::pinchIn, &PlayerInput::OnPinch<PinchEventType::PinchIn>);
    visit(Gestures::pinchEnd, &PlayerInput::OnPinch<PinchEventType::PinchEnd>);
    visit(Gestures::swipeStart, &PlayerInput::OnSwipe<SwipeEventType::SwipeStart>);
    visit(Gestures::swipe, &PlayerInput::OnSwipe<SwipeEventType::Swipe>);
    visit(Gestures::swipeEnd, &PlayerInput::OnSwipe<SwipeEventType::SwipeEnd>);
}

// ---- swipes and pinches of this frame, queried by scripts

// A swipe begins and moves in the same frame. The beginning is kept, otherwise scripts would never see it.
template <PlayerInput::SwipeEventType type>
void PlayerInput::OnSwipe(const Gesture&) {
    if (!MapCameraLocator::hasMapCamera()) return;
    const bool hasJustBegun = m_SwipeEventInThisFrame == SwipeEventType::SwipeStart && type == SwipeEventType::Swipe;
    if (!hasJustBegun) m_SwipeEventInThisFrame = type;
    m_LastSwipeEventTimestamp = Time::realTime();
}
template <PlayerInput::PinchEventType type>
void PlayerInput::OnPinch(const Gesture&) {
    if (!MapCameraLocator::hasMapCamera()) return;
    m_PinchEventInThisFrame = type;
    m_LastPinchEventTimestamp = Time::realTime();
}

int PlayerInput::GetSwipeEventInThisFrame() {
    return instance_ ? int(instance_->m_SwipeEventInThisFrame) : 0;
}
int PlayerInput::GetPinchEventInThisFrame() {
    return instance_ ? int(instance_->m_PinchEventInThisFrame) : 0;
}
void PlayerInput::LastSwipeAndPinchEventUntilNow(float& swipe, float& pinch) {
    const double now = Time::realTime();
    swipe = float(now - (instance_ ? instance_->m_LastSwipeEventTimestamp : 0));
    pinch = float(now - (instance_ ? instance_->m_LastPinchEventTimestamp : 0));
}
void PlayerInput::ResetTouchTempEvents() {
    if (!instance_) return;
    instance_->m_SwipeEventInThisFrame = SwipeEventType::None;
    instance_->m_PinchEventInThisFrame = PinchEventType::None;
}

}  // namespace client
