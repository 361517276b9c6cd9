// Calls that designers attach to an object's events. They are stored with the scene or template, and made in order.
//
//     SavedEvent onDestroy;                          // a saved field of a component like any other
//     onDestroy.Invoke();
//     onDestroy.listeners.Add([] { ... });           // code may listen as well
//
//     "onDestroy": {"calls": [{"target": "../Door", "operation": "Open", "argument": 3}]}
//     "onClick": {"calls": [{"target": "/Chat", "operation": "EmotClick", "argument": {"object": "."}}]}
//
// The operation is called on the target itself, or else on its first component that has it. Of several overloads, the
// one is called that accepts the argument (FittingCall.h).
#pragma once

#include "engine/core/Signal.h"
#include "engine/core/Variant.h"

namespace engine {

struct SavedCall {
    Ref<Object> target;
    std::string operation;
    Variant argument;  // nil: passes the event's arguments, if the operation takes them
};
BOOST_DESCRIBE_STRUCT(SavedCall, (), (target, operation, argument))

class SavedEvent {
public:
    std::vector<SavedCall> calls;
    Signal<void()> listeners;  // listeners that code adds; not stored with the event

    // A call that fails is logged, and the others are still made. Events that trigger each other endlessly are broken
    // off with an error in the log.
    void Invoke(const Variant::List& arguments = {});

    BOOST_DESCRIBE_CLASS(SavedEvent, (), (calls), (), ())
};

}  // namespace engine
