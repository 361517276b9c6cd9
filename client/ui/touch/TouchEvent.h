// Distinguishes clicks from long presses, on any object that receives touches:
//
//     local touch = TouchEvent.Get(icon)
//     touch.OnClickListen = function(icon) ... end
//     touch.OnLongKeyListen = function(icon) ... end     -- held for `LongKeyOfTime` seconds; no click follows
//
// Moving the finger away cancels the press.
#pragma once

#include "client/ui/touch/TouchEffect.h"
#include "engine/core/Delegate.h"
#include "engine/input/Input.h"

namespace client {

enum class TouchState { TYPE_CLICK = 0, TYPE_LONGKEY = 1, TYPE_CANCEL = 2 };
BOOST_DESCRIBE_ENUM(TouchState, TYPE_CLICK, TYPE_LONGKEY, TYPE_CANCEL)

class TouchEvent : public TouchEffect {
public:
    using Listener = Delegate<void(SceneObject* touched)>;

    float LongKeyOfTime = 0.5f;
    bool doZoom = false;
    Listener OnClickListen, OnLongKeyListen, OnPressDown, OnPressUp;
    bool isLongClick = false;  // the present press is a long one
    TouchState mTouchState = TouchState::TYPE_CLICK;
    Vec2 start;  // where the press began

    static TouchEvent* Get(SceneObject& object) { return &object.GetOrAddComponent<TouchEvent>(); }
    // Triggers a click from code.
    void ClickInvoke();
    void OnTouchEvent(TouchPhase phase, const Vec2& position);

    void OnPointerDown(PointerEventData& event) override;
    void OnPointerUp(PointerEventData&) override {}  // TouchEventHandle detects the release
    void OnPointerExit(PointerEventData&) override {}
    void OnApplicationFocus(bool focused) override;
    void OnDisable() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(TouchEvent, (TouchEffect),
                         (LongKeyOfTime, doZoom, OnClickListen, OnLongKeyListen, OnPressDown, OnPressUp, isLongClick,
                          mTouchState, start, Get, ClickInvoke),
                         (), ())

protected:
    void ZoomIn() override {
        if (doZoom) TouchEffect::ZoomIn();
    }
    void ZoomOut() override {
        if (doZoom) TouchEffect::ZoomOut();
    }

private:
    Sequence TouchEventHandle(int finger);
    Sequence OnLongClicked();
    // processes the finger's movement in this frame; returns false once the press is over
    bool FollowFinger(int finger);
    bool FollowMouse();
    void EndPress(bool isClick);

    bool isPressed_ = false;
    SequenceHandle watch_, longClick_;
};

}  // namespace client
