#include "engine/input/Gestures.h"

#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/input/TapDistance.h"

namespace engine {

GestureSignal Gestures::touchStart, Gestures::touchDown, Gestures::touchUp, Gestures::simpleTap, Gestures::doubleTap,
    Gestures::swipeStart, Gestures::swipe, Gestures::swipeEnd, Gestures::pinch, Gestures::pinchIn, Gestures::pinchOut,
    Gestures::pinchEnd, Gestures::interfaceTouchUp;
Claimed<bool> Gestures::alwaysSendsSwipes = false;
bool Gestures::twistEnabled = true;
float Gestures::tapTime = 0.35f, Gestures::doubleTapTime = 0.3f;

static SwipeDirection DirectionOf(const Vec2& way) {
    if (way.sqrLength() == 0) return SwipeDirection::None;
    using enum SwipeDirection;
    static constexpr SwipeDirection byEighth[] = {Right, UpRight, Up, UpLeft, Left, DownLeft, Down, DownRight};
    return byEighth[int(std::lround(Repeat(std::atan2(way.y, way.x) * kRadToDeg, 360) / 45)) % 8];
}

std::vector<Touch> Gestures::FingersNow() const {
    if (!Input::touches().empty()) return Input::touches();
    // If the mouse button is pressed and released within one frame, the release is reported in the next one, as for a
    // touch.
    if (!Input::IsMouseHeld(0) && !Input::IsMouseUp(0) && fingers_.empty()) return {};
    Touch mouse;
    mouse.position = Input::mousePosition();
    mouse.delta = Input::mouseDelta();
    mouse.phase = Input::IsMouseDown(0)   ? TouchPhase::Began
                  : Input::IsMouseHeld(0) ? TouchPhase::Moved
                                          : TouchPhase::Ended;
    return {mouse};
}

Gesture Gestures::Of(const Finger& finger) const {
    Gesture gesture;
    gesture.position = finger.position;
    gesture.fingerId = finger.id;
    gesture.fingerCount =
        int(std::count_if(fingers_.begin(), fingers_.end(), [](const Finger& each) { return !each.spared; }));
    gesture.deltaPosition = finger.delta;
    gesture.pickedInterface = finger.pickedInterface;
    return gesture;
}

void Gestures::Update() {
    current_ = this;
    for (const Touch& touch : FingersNow()) {
        const auto find = [&] {
            return std::find_if(fingers_.begin(), fingers_.end(),
                                [&](const Finger& each) { return each.id == touch.fingerId; });
        };
        auto finger = find();
        const bool ends = touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled;
        if (finger == fingers_.end()) {
            if (!ends) Begin(touch);
            continue;
        }
        if (ends && !finger->moved && Distance(finger->start, touch.position) > TapDistance()) {
            // In a slow frame, the whole movement may arrive together with the release. It still counts as a swipe, not
            // as a tap.
            Hold(*finger, touch);
            finger = find();
            if (finger == fingers_.end()) continue;
        }
        if (ends) {
            const size_t index = size_t(finger - fingers_.begin());
            finger->position = touch.position;
            finger->delta = touch.delta;
            Finger ended = *finger;  // a copy, since listeners may change the list
            if (ended.swiping) EndSwipe(ended);
            End(ended, touch.phase == TouchPhase::Canceled);
            if (index < fingers_.size() && fingers_[index].id == ended.id)
                fingers_.erase(fingers_.begin() + ptrdiff_t(index));
        } else {
            Hold(*finger, touch);
        }
    }
    Pinch();
    if (lastTap_ && Time::exactUnscaledTime() - lastTapTime_ > doubleTapTime) {
        const Gesture tap = *lastTap_;
        lastTap_.reset();
        simpleTap.Fire(tap);
    }
}

void Gestures::Hold(Finger& finger, const Touch& touch) {
    finger.delta = touch.position - finger.position;
    finger.position = touch.position;
    if (finger.spared) return;
    const bool single = Of(finger).fingerCount == 1;
    if (!finger.moved && (finger.position - finger.start).length() > TapDistance()) finger.moved = true;
    Gesture gesture = Of(finger);
    gesture.swipe = DirectionOf(finger.delta);
    const bool starts = single && finger.moved && !finger.swiping;
    const bool swipes = single && finger.swiping && (alwaysSendsSwipes || finger.delta.sqrLength() > 0);
    if (starts) finger.swiping = true;
    touchDown.Fire(gesture);
    if (starts) swipeStart.Fire(gesture);
    if (starts || swipes) swipe.Fire(gesture);
}

void Gestures::EndSwipe(Finger& finger) {
    finger.swiping = false;
    Gesture gesture = Of(finger);
    gesture.swipe = DirectionOf(finger.position - finger.start);
    swipeEnd.Fire(gesture);
}

void Gestures::End(const Finger& finger, bool canceled) {
    if (finger.pickedInterface) interfaceTouchUp.Fire(Of(finger));
    if (finger.spared) return;
    Gesture up = Of(finger);
    up.canceled = canceled;
    touchUp.Fire(up);
    if (!canceled && !finger.moved && fingers_.size() == 1 && Time::exactUnscaledTime() - finger.since <= tapTime)
        Tap(finger);
}

void Gestures::Tap(const Finger& finger) {
    const Gesture tap = Of(finger);
    const std::optional<Gesture> first = std::exchange(lastTap_, std::nullopt);
    if (first && (first->position - tap.position).length() < 4 * TapDistance()) return doubleTap.Fire(tap);
    // the two taps were in different places, so the first one was a single tap
    if (first) simpleTap.Fire(*first);
    if (doubleTap.size() == 0) return simpleTap.Fire(tap);  // no need to wait for a second tap
    lastTap_ = tap;
    lastTapTime_ = Time::exactUnscaledTime();
}

void Gestures::Pinch() {
    std::vector<size_t> pair;
    for (size_t i = 0; i < fingers_.size() && pair.size() < 2; ++i)
        if (!fingers_[i].spared) pair.push_back(i);
    if (pair.size() < 2) {
        if (std::exchange(pinchDistance_, -1.0f) < 0) return;
        Gesture gesture;
        if (!pair.empty()) gesture = Of(fingers_[pair[0]]);
        return pinchEnd.Fire(gesture);
    }
    for (size_t index : pair)
        if (index < fingers_.size() && fingers_[index].swiping) EndSwipe(fingers_[index]);
    if (pair[1] >= fingers_.size()) return;
    const Finger &a = fingers_[pair[0]], &b = fingers_[pair[1]];
    const float distance = (a.position - b.position).length(), before = std::exchange(pinchDistance_, distance);
    if (before < 0 || distance == before) return;
    Gesture gesture = Of(a);
    gesture.position = (a.position + b.position) * 0.5f;
    gesture.deltaPinch = distance - before;
    gesture.deltaPosition = (a.delta + b.delta) * 0.5f;
    pinch.Fire(gesture);
    (gesture.deltaPinch < 0 ? pinchIn : pinchOut).Fire(gesture);
}

void Gestures::OnDisable() {
    fingers_.clear();
    lastTap_.reset();
    pinchDistance_ = -1;
    if (current_ == this) current_ = nullptr;
}

}  // namespace engine
