// What templates hang on presses and clicks, and the component that only passes them on:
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
    void OnPointerUp(PointerEventData&) override {
        isPressed_ = false;
        OnUpEvent.Fire();
    }
    void OnPointerExit(PointerEventData&) override { OnExitEvent.Fire(); }
    // Nobody tells what is off that the finger has gone.
    void OnDisable() override {
        if (std::exchange(isPressed_, false)) OnUpEvent.Fire();
    }

    BOOST_DESCRIBE_CLASS(CSGUIClickHandler, (Component), (OnDownEvent, OnClickEvent, OnUpEvent, OnExitEvent), (), ())

private:
    bool isPressed_ = false;
};

}  // namespace client
