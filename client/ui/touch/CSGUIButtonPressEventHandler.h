// A button that fires repeatedly while it is held, with growing steps (1, 1, ... 10, 10, ... 20), for choosing amounts.
#pragma once

#include "client/ui/touch/PointerEvents.h"

namespace client {

class CSGUIButtonPressEventHandler : public Component,
                                     public PointerDownHandler,
                                     public PointerUpHandler,
                                     public PointerExitHandler {
public:
    OnNumberHandler OnPressingCallback;  // called with the step: by how much to change the amount
    float press_delay_interval = 0;      // seconds before the first repetition
    float event_interval = 0.1f;         // seconds between repetitions
    float multi_interval = 1;            // seconds between two increases of the step
    int multiplier_factor = 10;

    void Reset();
    void ProcessPressing();

    void OnPointerDown(PointerEventData& event) override;
    void OnPointerUp(PointerEventData&) override { is_updating = false; }
    void OnPointerExit(PointerEventData&) override { is_updating = false; }
    void OnDisable() override { is_updating = false; }
    void Update() override;

    BOOST_DESCRIBE_CLASS(CSGUIButtonPressEventHandler, (Component),
                         (OnPressingCallback, press_delay_interval, event_interval, multi_interval, multiplier_factor),
                         (), ())

private:
    float start_press_time = 0, start_multiplier_time = 0, press_delay = 0;
    int multiplier = 1, multiplier_count = 1;
    bool is_updating = false;
};

}  // namespace client
