// Calls that designers attach to an object's events: stored with the scene or template, made in order.
//
//     SavedEvent onDestroy;                          // a field of a component, filled from the scene
//     onDestroy.Invoke();
//     onDestroy.listeners.Add([] { ... });           // code may listen as well
#pragma once

#include "engine/core/Log.h"
#include "engine/core/Signal.h"
#include "engine/core/Type.h"

namespace engine {

struct SavedCall {
    Ref<Object> target;
    std::string operation;
    Variant argument;  // nil: what the event brings, if anything
};
BOOST_DESCRIBE_STRUCT(SavedCall, (), (target, operation, argument))

class SavedEvent {
public:
    std::vector<SavedCall> calls;
    Signal<void()> listeners;  // not stored

    // One that fails is logged, the others are still made.
    void Invoke(const Variant::List& arguments = {}) {
        for (const SavedCall& call : std::vector<SavedCall>(calls)) {
            if (!call.target) continue;
            try {
                Call(*call.target, call.operation, call.argument.isNil() ? arguments : Variant::List{call.argument});
            } catch (const std::exception& e) {
                LogException(e, call.operation);
            }
        }
        listeners.Fire();
    }

    BOOST_DESCRIBE_CLASS(SavedEvent, (), (calls), (), ())
};

}  // namespace engine
