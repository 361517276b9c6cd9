// Calls that designers attach to an object's events: stored with the scene or template, made in order.
//
//     SavedEvent onDestroy;                          // a saved field of a component like any other
//     onDestroy.Invoke();
//     onDestroy.listeners.Add([] { ... });           // code may listen as well
//
//     "onDestroy": {"calls": [{"target": "../Door", "operation": "Open", "argument": 3}]}
//     "onClick": {"calls": [{"target": "/Chat", "operation": "EmotClick", "argument": {"object": "."}}]}
//
// The target's first component that has the operation answers, unless the target itself does. Of several forms the one
// is called that takes the argument (FittingCall.h).
#pragma once

#include "engine/core/Signal.h"
#include "engine/core/Variant.h"

namespace engine {

struct SavedCall {
    Ref<Object> target;
    std::string operation;
    Variant argument;  // nil: what the event brings, if the operation takes it
};
BOOST_DESCRIBE_STRUCT(SavedCall, (), (target, operation, argument))

class SavedEvent {
public:
    std::vector<SavedCall> calls;
    Signal<void()> listeners;  // not stored

    // One that fails is logged, the others are still made. Events that ring each other end with an error in the log.
    void Invoke(const Variant::List& arguments = {});

    BOOST_DESCRIBE_CLASS(SavedEvent, (), (calls), (), ())
};

}  // namespace engine
