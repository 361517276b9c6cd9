// A control that can be clicked.
#pragma once

#include "engine/ui/controls/ControlEvent.h"
#include "engine/ui/controls/Selectable.h"

namespace engine {

class Button : public Selectable, public PointerClickHandler, public SubmitHandler {
public:
    ControlEvent<> onClick;

    void OnPointerClick(PointerEventData& event) override {
        if (event.pointerId != PointerEventData::mouseRight && event.pointerId != PointerEventData::mouseMiddle &&
            IsInteractable())
            onClick.Fire();
    }
    void OnSubmit() override {
        if (IsInteractable()) onClick.Fire();
    }

    BOOST_DESCRIBE_CLASS(Button, (Selectable), (onClick), (), ())
};

}  // namespace engine
