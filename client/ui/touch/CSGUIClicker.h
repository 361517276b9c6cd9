// An invisible area that reports presses. Holding it for a moment is a long press; the click at its end is ignored.
//
//     widget:SetClickerEvent("Card", nil, function() ... end, nil, nil)      -- down, click, up, exit
#pragma once

#include "client/ui/touch/CSGUIRect.h"
#include "client/ui/touch/PointerEvents.h"

namespace client {

class CSGUIClicker : public CSGUIRect,
                     public PointerDownHandler,
                     public PointerClickHandler,
                     public PointerUpHandler,
                     public PointerExitHandler {
public:
    OnDownHandler OnDownEvent;
    OnClickHandler OnClickEvent;
    OnEventHandler OnUpEvent, OnExitEvent, OnLongPress;
    float interval = 0.5f;  // seconds until a press is a long one

    void OnPointerDown(PointerEventData& event) override;
    void OnPointerClick(PointerEventData& event) override;
    void OnPointerUp(PointerEventData& event) override;
    void OnPointerExit(PointerEventData& event) override;
    void Update() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(CSGUIClicker, (CSGUIRect),
                         (OnDownEvent, OnClickEvent, OnUpEvent, OnExitEvent, OnLongPress, interval), (), ())

private:
    static constexpr int noFinger = -10;
    void Forget() {
        isPressing = false;
        fingerId = noFinger;
    }

    bool isPressing = false;
    bool isLongPress = false;  // true during a long press, and until the click at its end has been ignored
    int fingerId = noFinger;   // the pressing finger; further ones don't affect the long press
    float last_time_press_down = 0;
};

}  // namespace client
