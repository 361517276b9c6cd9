// A part of a window that is pressed: it grows under the finger, and tells a click from a long press.
//
//     TouchEvent& touch = TouchEvent::Get(microphone);
//     touch.OnPressDown = [](SceneObject*) { StartSpeaking(); };
//     touch.OnClickListen = ...;     // unless the finger moved away or stayed for `LongKeyOfTime` seconds
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/input/Input.h"
#include "engine/ui/events/PointerEventData.h"

namespace client {

class TouchEffect : public Component, public PointerDownHandler, public PointerUpHandler, public PointerExitHandler {
public:
    float doActionScale = 1.2f, recoverSize = 1;
    float doUpTime = 0.1f, doDownTime = 0.1f;

    void OnPointerDown(PointerEventData&) override { ZoomIn(); }
    void OnPointerUp(PointerEventData&) override { ZoomOut(); }
    void OnPointerExit(PointerEventData&) override { ZoomOut(); }
    void OnDisable() override { ZoomOut(); }
    void OnDestroy() override { KillTweens(); }

    BOOST_DESCRIBE_CLASS(TouchEffect, (Component),
                         (doActionScale, recoverSize, doUpTime, doDownTime, OnPointerDown, OnPointerUp, OnPointerExit),
                         (), ())

protected:
    virtual void ZoomIn();
    virtual void ZoomOut();
    void KillTweens();
};

enum class TouchState { TYPE_CLICK = 0, TYPE_LONGKEY = 1, TYPE_CANCEL = 2 };
BOOST_DESCRIBE_ENUM(TouchState, TYPE_CLICK, TYPE_LONGKEY, TYPE_CANCEL)

class TouchEvent : public TouchEffect {
public:
    using Listener = Delegate<void(SceneObject* object)>;

    float LongKeyOfTime = 0.5f;
    bool doZoom = false;
    Listener OnClickListen, OnLongKeyListen, OnPressDown, OnPressUp;

    static TouchEvent& Get(SceneObject& object) { return object.GetOrAddComponent<TouchEvent>(); }
    // By hand.
    void ClickInvoke();
    TouchState touchState() const { return mTouchState; }

    void OnPointerDown(PointerEventData& event) override;
    // It watches the finger itself, wherever that goes.
    void OnPointerUp(PointerEventData&) override {}
    void OnPointerExit(PointerEventData&) override {}
    void OnDisable() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(TouchEvent, (TouchEffect),
                         (LongKeyOfTime, doZoom, OnClickListen, OnLongKeyListen, OnPressUp, Get, ClickInvoke), (),
                         (OnLongClicked))

private:
    void ZoomIn() override;
    void ZoomOut() override;
    void Tell(Listener listener) { listener(&sceneObject()); }
    void OnTouchEvent(TouchPhase phase, const Vec2& position);
    void Release();
    void OnLongClicked();
    Sequence Watch();
    void TouchEventHandle();

    TouchState mTouchState = TouchState::TYPE_CLICK;
    bool isLongClick = false, touching_ = false;
    Vec2 start;
    SequenceHandle watch_;
};

}  // namespace client
