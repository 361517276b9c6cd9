// The event types that templates use for presses and clicks, and a component that only fires such events:
//
//     "CSGUI.CSGUIClickHandler": {"OnClickEvent": {"calls": [{"target": "../Door", "operation": "Open"}]}}
#pragma once

#include "client/Common.h"
#include "engine/ui/controls/ControlEvent.h"
#include "engine/ui/events/PointerEventData.h"

namespace client {

using OnDownHandler = ControlEvent<>;
using OnClickHandler = ControlEvent<>;
using OnEventHandler = ControlEvent<>;
using OnNumberHandler = ControlEvent<int>;
using OnClickEventHandler = ControlEvent<PointerEventData&>;

class CSGUIClickHandler : public Component,
                          public PointerDownHandler,
                          public PointerClickHandler,
                          public PointerUpHandler,
                          public PointerExitHandler {
public:
    OnDownHandler OnDownEvent;
    OnClickHandler OnClickEvent;
    OnEventHandler OnUpEvent, OnExitEvent;

    void OnPointerDown(PointerEventData&) override {
        isPressed_ = true;
        OnDownEvent.Fire();
    }
    void OnPointerClick(PointerEventData&) override { OnClickEvent.Fire(); }
    void OnPointerUp(PointerEventData&) override { LetGo(); }
    void OnPointerExit(PointerEventData&) override { OnExitEvent.Fire(); }
    void OnDisable() override { LetGo(); }  // an inactive object doesn't get OnPointerUp

    BOOST_DESCRIBE_CLASS(CSGUIClickHandler, (Component), (OnDownEvent, OnClickEvent, OnUpEvent, OnExitEvent), (), ())

private:
    void LetGo() {
        if (std::exchange(isPressed_, false)) OnUpEvent.Fire();
    }
    bool isPressed_ = false;
};

}  // namespace client
