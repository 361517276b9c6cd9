// A control that can be clicked.
#pragma once

#include "engine/ui/controls/ControlEvent.h"
#include "engine/ui/controls/Selectable.h"

namespace engine {

class Button : public Selectable, public PointerClickHandler, public SubmitHandler {
public:
    ControlEvent<> onClick;
    static inline Signal<void()> anyClick;  // fired before the `onClick` of any button, such as for a click sound

    void OnPointerClick(PointerEventData& event) override {
        if (event.pointerId != PointerEventData::mouseRight && event.pointerId != PointerEventData::mouseMiddle &&
            IsInteractable())
            Click();
    }
    void OnSubmit() override {
        if (IsInteractable()) Click();
    }

    BOOST_DESCRIBE_CLASS(Button, (Selectable), (onClick), (), ())

private:
    void Click() {
        anyClick.Fire();
        onClick.Fire();
    }
};

}  // namespace engine
