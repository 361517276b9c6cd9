#include "client/ui/touch/CSGUIClicker.h"

#include "engine/core/Time.h"

namespace client {

void CSGUIClicker::OnPointerDown(PointerEventData& event) {
    if (fingerId == noFinger) {
        isPressing = true;
        isLongPress = false;  // the last long press may have ended without a click
        fingerId = event.pointerId;
        last_time_press_down = Time::time();
    }
    OnDownEvent.Fire();
}

void CSGUIClicker::Update() {
    if (!isPressing || Time::time() - last_time_press_down < interval) return;
    isLongPress = true;
    Forget();
    OnLongPress.Fire();
}

void CSGUIClicker::OnPointerClick(PointerEventData&) {
    if (!std::exchange(isLongPress, false)) OnClickEvent.Fire();
}

void CSGUIClicker::OnPointerUp(PointerEventData& event) {
    if (event.pointerId == fingerId) Forget();
    OnUpEvent.Fire();
}

void CSGUIClicker::OnPointerExit(PointerEventData&) {
    OnExitEvent.Fire();
}

void CSGUIClicker::OnDisable() {
    CSGUIRect::OnDisable();
    if (!isPressing) return;
    Forget();
    OnUpEvent.Fire();
}

}  // namespace client
