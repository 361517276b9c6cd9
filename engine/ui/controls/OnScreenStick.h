// A stick for the thumb.
//
//     OnScreenStick* stick = SceneObject::Find("Joystick")->GetComponent<OnScreenStick>();
//     stick->onMove.Add({this, &Walker::Steer});      // every frame while it is held, also when it rests
//
// A dynamic one is hidden until its area is touched, and then stands under the finger.
#pragma once

#include "engine/ui/Seen.h"
#include "engine/ui/controls/ControlEvent.h"
#include "engine/ui/controls/Selectable.h"

namespace engine {

class OnScreenStick : public Component,
                      public PointerDownHandler,
                      public PointerUpHandler,
                      public InitializeDragHandler,
                      public DragHandler {
public:
    Ref<RectTransform> base, thumb;  // the pictures; the thumb's parent is the base
    bool dynamic = true;
    float radius = 80;       // units from the middle to the full way
    float deadZone = 0.05f;  // of the way that counts as none

    // x to the right, y up, at most 1 long.
    ControlEvent<> onMoveStart, onMoveEnd;
    ControlEvent<Vec2> onMove;
    const Vec2& value() const { return value_; }
    bool held() const { return held_; }

    // When a hidden, active stick last was left alone, in seconds of real time: who pinches near it may ask.
    static float idleTimestamp() { return idleTimestamp_; }

    void OnPointerDown(PointerEventData& event) override;
    void OnPointerUp(PointerEventData& event) override;
    void OnInitializeDrag(PointerEventData& event) override { event.useDragThreshold = false; }
    void OnDrag(PointerEventData& event) override;
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;

    BOOST_DESCRIBE_CLASS(OnScreenStick, (Component),
                         (base, thumb, dynamic, radius, deadZone, onMoveStart, onMove, onMoveEnd), (), ())

private:
    void LookAtBase();  // anybody may give another one
    void Show(bool visible);
    void Release();

    Seen<Ref<RectTransform>, bool> seen_;
    Vec2 value_, home_;
    int finger_ = 0;
    bool held_ = false;
    static inline float idleTimestamp_ = -1e9f;
};

}  // namespace engine
