#include "client/ui/touch/CSGUIButtonPressEventHandler.h"

#include "engine/core/Time.h"

namespace client {

void CSGUIButtonPressEventHandler::Reset() {
    start_press_time = start_multiplier_time = press_delay = 0;
    multiplier = multiplier_count = 1;
}

void CSGUIButtonPressEventHandler::OnPointerDown(PointerEventData&) {
    Reset();
    is_updating = true;
    OnPressingCallback.Fire(1);
}

void CSGUIButtonPressEventHandler::Update() {
    if (!is_updating) return;
    press_delay += Time::unscaledDelta();
    if (press_delay >= press_delay_interval) ProcessPressing();
}

void CSGUIButtonPressEventHandler::ProcessPressing() {
    const int step = multiplier;
    start_multiplier_time += Time::unscaledDelta();
    if (start_multiplier_time > multi_interval) {
        start_multiplier_time = 0;
        multiplier = multiplier_count * multiplier_factor;
        ++multiplier_count;
    }
    start_press_time += Time::unscaledDelta();
    if (start_press_time <= event_interval) return;
    start_press_time = 0;
    OnPressingCallback.Fire(step);  // last, since a listener may destroy the button
}

}  // namespace client
