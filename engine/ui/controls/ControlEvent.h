// An event of a control. It first makes the calls that are saved in the control's template, then notifies the listeners
// that were added by code.
//
//     button.onClick.Add({this, &Shop::Buy});
//     other.onClick = button.onClick;         // the same listeners
//
//     "Button": {"onClick": {"calls": [{"target": "../Door", "operation": "Open", "argument": 3}]}}
#pragma once

#include "engine/core/SavedEvent.h"

namespace engine {

template <class... A>
class ControlEvent : public Signal<void(A...)> {
public:
    std::vector<SavedCall> calls;

    void Fire(A... arguments) {
        if (!calls.empty()) {
            SavedEvent saved;
            saved.calls = calls;
            saved.Invoke({Held(arguments)...});
        }
        Signal<void(A...)>::Fire(arguments...);
    }
    void RemoveAllListeners() { this->Clear(); }

    BOOST_DESCRIBE_CLASS(ControlEvent, (), (calls), (), ())

private:
    template <class T>
    static Variant Held(T& argument) {
        if constexpr (std::is_base_of_v<Object, std::remove_const_t<T>>)
            return &argument;
        else
            return argument;
    }
};

}  // namespace engine
