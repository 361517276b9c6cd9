#include "engine/core/SavedEvent.h"

#include "engine/core/FittingCall.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"

namespace engine {

static bool Make(const SavedCall& call, const Variant::List& brought) {
    std::vector<Object*> any{call.target.get()};
    if (auto* object = dynamic_cast<SceneObject*>(call.target.get()))
        for (const std::unique_ptr<Component>& component : object->components()) any.push_back(component.get());
    const bool isGiven = !call.argument.isNil();
    return CallFitting(any, call.operation, isGiven ? Variant::List{call.argument} : brought, !isGiven);
}

// Counts how deeply the calls of events are nested. Two events whose calls trigger each other would never end, so
// beyond a certain depth all calls are stopped.
struct Ringing {
    static inline int depth = 0;
    static inline bool isInfinite = false;
    Ringing() {
        constexpr int most = 100;
        if (++depth <= most || std::exchange(isInfinite, true)) return;
        LogError("the calls of saved events trigger each other endlessly, so they are stopped");
    }
    ~Ringing() { isInfinite = --depth > 0 && isInfinite; }
};

void SavedEvent::Invoke(const Variant::List& arguments) {
    const Ringing ringing;
    for (const SavedCall& call : std::vector<SavedCall>(calls)) {  // a call may destroy the event's owner
        if (Ringing::isInfinite) return;
        if (!call.target) continue;
        try {
            if (!Make(call, arguments))
                LogWarning("\"{}\" has no operation \"{}\" for this event", call.target->name(), call.operation);
        } catch (const std::exception& error) {
            LogException(error, call.operation);
        }
    }
    listeners.Fire();
}

}  // namespace engine
