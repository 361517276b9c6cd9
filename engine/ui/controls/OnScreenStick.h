// An on-screen joystick.
//
//     OnScreenStick* stick = SceneObject::Find("Joystick")->GetComponent<OnScreenStick>();
//     stick->onMove.Add({this, &Walker::Steer});      // in every frame while it is held, even if it doesn't move
//
// A dynamic stick is hidden until its area is touched. It then appears under the finger.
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
    Ref<RectTransform> base, thumb;  // the images; `thumb` is a child of `base`
    bool dynamic = true;
    float radius = 80;       // units from the centre to the full deflection
    float deadZone = 0.05f;  // share of the radius in which the value stays 0

    // `onMove` passes the deflection: x to the right, y up, with a length of at most 1.
    ControlEvent<> onMoveStart, onMoveEnd;
    ControlEvent<Vec2> onMove;
    const Vec2& value() const { return value_; }
    bool held() const { return held_; }

    // The last time when nobody touched the area of an enabled dynamic stick, in seconds of real time. Code that
    // handles pinching near the stick can check it.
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
    void LookAtBase();  // applies changes of the fields `base` and `dynamic`
    void Show(bool visible);
    void Release();

    Seen<Ref<RectTransform>, bool> seen_;
    Vec2 value_, home_;
    int finger_ = 0;
    bool held_ = false;
    static inline float idleTimestamp_ = -1e9f;
};

}  // namespace engine
